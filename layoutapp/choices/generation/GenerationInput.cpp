#include "layoutapp/choices/generation/GenerationInput.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "building/generation/gravity/GravityLoads.h"
#include "building/site/FollowSite.h"
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using Preferences = WLoadGenerationPreferences;

constexpr int AnyAxis = -2;

constexpr const char* WindDirections[] = {"All", "South to north", "West to east", "North to south", "East to west"};
constexpr const char* SeismicDirections[] = {"Both", "North - south", "East - west"};
// The faces on which wind loads can be generated: one row for each entry of WindDirections. If the wind has a single
// direction, the leeward face comes before the windward one.
constexpr const char* Faces[][3] = {{"All", "East and west", "North and south"},
                                    {"Both", "North", "South"},
                                    {"Both", "East", "West"},
                                    {"Both", "South", "North"},
                                    {"Both", "West", "East"}};

int FindIndex(std::span<const int> controls, int control) {
  const auto found = std::ranges::find(controls, control);
  return found == controls.end() ? -1 : static_cast<int>(found - controls.begin());
}

// Returns the option that a check box switches; null if the control isn't such a check box.
bool* FindSwitch(Preferences& chosen, int control) {
  const auto surface = [&](WindSurface which) { return &chosen.surfaces[static_cast<size_t>(which)]; };
  switch (control) {
    case GenerationForm::Walls: return surface(WindSurface::Walls);
    case GenerationForm::Roofs: return surface(WindSurface::Roofs);
    case GenerationForm::GableEnds: return surface(WindSurface::GableEnds);
    case GenerationForm::UncoveredRoofs: return &chosen.excludesCoveredRoofs;
    case GenerationForm::KeepWeights: return &chosen.keepGravityLoads;
    case GenerationForm::RoofAtEaves: return &chosen.simpleRoofLoads;
    case GenerationForm::OnWalls: return &chosen.wallSelfWeightOnWalls;
    case GenerationForm::EnteredOnWalls: return &chosen.wallLineDeadLoads;
    default: break;
  }
  const int kind = FindIndex(GenerationForm::Weight, control);
  return kind == -1 ? nullptr : &chosen.gravityKinds[kind];
}

bool HasWind(const Preferences& chosen) {
  return chosen.IsKindSelected(WLoadType::WindShear) || chosen.IsKindSelected(WLoadType::WindCladding);
}

bool WeighsWalls(const Preferences& chosen) {
  return chosen.IsGravityKindSelected(GravityKind::ExteriorWall) ||
         chosen.IsGravityKindSelected(GravityKind::InteriorWall);
}

template <class Texts>
FieldState ShowList(int control, const Texts& texts, int selected) {
  ChoiceList list;
  for (const char* text : texts) list.Add(text);
  list.selected = selected;
  return ShowChoices(control, std::move(list));
}

FieldState ShowLevels(int control, int chosen, int count) {
  ChoiceList levels;
  for (int level = 1; level <= count; ++level) levels.Add(FormatInteger(level), level == std::clamp(chosen, 1, count));
  return ShowChoices(control, std::move(levels));
}

std::string NameSnow(const LayoutInput& input) {
  const double share = GetSeismicSnowShare(input.GetStructure().site, input.settings);
  return Format("Snow, %g %% of", std::round(10000 * share) / 100);
}

// The area of one wall or roof component. The pressure on components depends on it.
const QuantityField ComponentArea{.kind = Quantity::Area, .above = 0};

// Adds the choice how wind acts on hip ends. The figures of the envelope procedure show only gables;
// the commentary on ASCE 7 also shows hips.
void DescribeHips(const LayoutInput& input, const Preferences& chosen, FieldStates& fields) {
  const bool offered = HasWind(chosen) && chosen.IsSurfaceSelected(WindSurface::Roofs) &&
                       input.settings.design.windMethod == WWindMethod::AsceLowRise &&
                       input.GetStructure().blocks.HasHipRoof();
  const bool modelled = offered && chosen.hipEndsModelled;
  fields.push_back(ShowCheck(GenerationForm::HipsAsSides, !modelled).EnabledIf(offered).ShownIf(IsUSA()));
  fields.push_back(ShowCheck(GenerationForm::HipsWithZones, modelled).EnabledIf(offered).ShownIf(IsUSA()));
}

void DescribeWind(const LayoutInput& input, const Preferences& chosen, FieldStates& fields) {
  const bool wind = HasWind(chosen), cladding = chosen.IsKindSelected(WLoadType::WindCladding);
  const int blocks = input.GetStructure().blocks.GetSize();
  Preferences copy = chosen;
  fields.push_back(ShowCheck(GenerationForm::Wind, wind));
  for (const int control : {GenerationForm::Walls, GenerationForm::Roofs, GenerationForm::GableEnds})
    fields.push_back(ShowCheck(control, *FindSwitch(copy, control)).EnabledIf(wind));
  fields.push_back(ShowCheck(GenerationForm::Cladding, cladding).EnabledIf(wind));
  fields.push_back(ShowQuantity(GenerationForm::CladdingArea, ComponentArea, chosen.wallWindLength)
                       .EnabledIf(cladding && input.settings.design.IsEnvelope())
                       .ShownIf(IsCanada() && input.features.seventhLoadKind));
  DescribeHips(input, chosen, fields);
  fields.push_back(ShowCheck(GenerationForm::UncoveredRoofs, chosen.excludesCoveredRoofs)
                       .EnabledIf(wind && blocks > 1 && chosen.AnySurface()));
  const int direction = std::clamp<int>(chosen.directionSelector, 0, std::size(WindDirections) - 1);
  fields.push_back(ShowList(GenerationForm::WindDirection, WindDirections, direction).EnabledIf(wind));
  fields.push_back(ShowList(GenerationForm::Faces, Faces[direction], chosen.axisSelector).EnabledIf(wind));
  const bool area = chosen.distribution == WDistribution::Area;
  fields.push_back(ShowCheck(GenerationForm::LineLoads, !area).EnabledIf(wind));
  fields.push_back(ShowCheck(GenerationForm::AreaLoads, area).EnabledIf(wind));
}

void DescribeSeismic(const LayoutInput& input, const Preferences& chosen, FieldStates& fields) {
  const WBuildingSite& site = input.GetStructure().site;
  const LayoutDesignSettings& settings = input.settings.design;
  const bool seismic = chosen.IsKindSelected(WLoadType::Seismic), weighs = seismic && !chosen.keepGravityLoads;
  const int direction = chosen.joistFilter == 0 ? 1 : chosen.joistFilter == 1 ? 2 : 0;
  fields.push_back(ShowCheck(GenerationForm::Seismic, seismic));
  fields.push_back(ShowList(GenerationForm::SeismicDirection, SeismicDirections, direction).EnabledIf(seismic));
  const bool offered = OffersFrequentRun(site, settings);
  const bool frequent = offered && site.seismic.chosenRun == SeismicRun::Frequent;
  fields.push_back(ShowCheck(GenerationForm::FrequentRun, frequent)
                       .EnabledIf(seismic && (frequent || (offered && input.GetContent().progress.loadsGenerated)))
                       .ShownIf(IsCanada() && settings.IsNbcAtLeast(2020)));
  fields.push_back(ShowCheck(GenerationForm::KeepWeights, chosen.keepGravityLoads).EnabledIf(seismic));

  const bool countsSnow = CountsSnow(site, settings);
  for (int kind = 0; kind < std::ssize(GenerationForm::Weight); ++kind) {
    const bool isSnow = kind == static_cast<int>(GravityKind::Snow), offers = weighs && (!isSnow || countsSnow);
    const bool on = chosen.gravityKinds[kind] && (!isSnow || countsSnow);
    FieldState check = ShowCheck(GenerationForm::Weight[kind], on).EnabledIf(offers);
    if (isSnow) check.caption = NameSnow(input);
    const bool shown = kind != static_cast<int>(GravityKind::Live) || input.features.seventhLoadKind;
    fields.push_back(std::move(check).ShownIf(shown));
    fields.push_back(
        ShowQuantity(GenerationForm::WeightLoad[kind], LimitedField::Weight(), chosen.gravityIntensities[kind])
            .EnabledIf(offers && on)
            .ShownIf(shown));
  }
  fields.push_back(ShowCheck(GenerationForm::RoofAtEaves, chosen.simpleRoofLoads)
                       .EnabledIf(weighs && chosen.IsGravityKindSelected(GravityKind::Roof)));
}

}  // namespace

FieldStates DescribeGeneration(const LayoutInput& input) {
  const LayoutContent& content = input.GetContent();
  const Preferences& chosen = content.generationPreferences;
  const int levels = content.structure.GetLevelCount();
  const bool hasGenerated = content.progress.loadsGenerated;
  FieldStates fields{ShowLevels(GenerationForm::FirstLevel, chosen.GetFirstLevel(), levels),
                     ShowLevels(GenerationForm::LastLevel, chosen.GetLastLevel(), levels)};
  DescribeWind(input, chosen, fields);
  DescribeSeismic(input, chosen, fields);
  // Walls without weight have no dead load. The user's choice comes back when they have weight again.
  const bool onWalls = WeighsWalls(chosen);
  fields.push_back(ShowCheck(GenerationForm::OnWalls, onWalls && chosen.wallSelfWeightOnWalls).EnabledIf(onWalls));
  fields.push_back(ShowCheck(GenerationForm::EnteredOnWalls, onWalls && chosen.wallLineDeadLoads).EnabledIf(onWalls));
  fields.push_back(ShowControl(GenerationForm::GenerateAnew).EnabledIf(hasGenerated));
  fields.push_back(ShowControl(GenerationForm::Delete).EnabledIf(hasGenerated));
  return fields;
}

// --- taking what the user enters in the form ---

namespace {

// Switches wind loads on or off. `cladding`: includes wind on components. Uplift has no check box of its
// own: it is generated if wind on roofs is.
void SelectWind(Preferences& chosen, bool on, bool cladding) {
  chosen.SelectKind(WLoadType::WindShear, on);
  chosen.SelectKind(WLoadType::WindCladding, on && cladding);
  chosen.SelectKind(WLoadType::WindUplift, on && chosen.IsSurfaceSelected(WindSurface::Roofs));
}

void SelectLevel(Preferences& chosen, int control, int level, int levels) {
  int first = std::clamp(chosen.GetFirstLevel(), 1, levels), last = std::clamp(chosen.GetLastLevel(), 1, levels);
  (control == GenerationForm::FirstLevel ? first : last) = level;
  if (first > last) (control == GenerationForm::FirstLevel ? last : first) = level;
  chosen.levels = {first, last};
}

Refusal ApplyTo(Preferences& chosen, GenerationChoices& choices, const FieldEntry& entry, int levels) {
  if (bool* on = FindSwitch(chosen, entry.control)) {
    *on = entry.checked;
    if (entry.control == GenerationForm::Roofs) chosen.SelectKind(WLoadType::WindUplift, entry.checked);
    return {};
  }
  if (const int kind = FindIndex(GenerationForm::WeightLoad, entry.control); kind != -1) {
    // Names of the weights in messages, by GravityKind: these fields have no caption.
    static constexpr const char* names[] = {"The weight of floors",
                                            "The weight of exterior walls",
                                            "The weight of interior walls",
                                            "The weight of ceilings below roofs",
                                            "The weight of roofs",
                                            "The snow load",
                                            "The live load"};
    QuantityField weight = LimitedField::Weight();
    weight.name = names[kind];
    return TakeTyped(entry, weight, chosen.gravityIntensities[kind]);
  }
  switch (entry.control) {
    case GenerationForm::FirstLevel:
    case GenerationForm::LastLevel: SelectLevel(chosen, entry.control, entry.index + 1, levels); break;
    case GenerationForm::Wind: SelectWind(chosen, entry.checked, choices.cladding); break;
    case GenerationForm::Cladding:
      choices.cladding = entry.checked;
      chosen.SelectKind(WLoadType::WindCladding, entry.checked);
      break;
    case GenerationForm::WindDirection:
      chosen.directionSelector = entry.index;
      chosen.axisSelector = 0;
      break;
    case GenerationForm::Faces: chosen.axisSelector = entry.index; break;
    case GenerationForm::HipsAsSides:
    case GenerationForm::HipsWithZones: chosen.hipEndsModelled = entry.control == GenerationForm::HipsWithZones; break;
    case GenerationForm::CladdingArea: return TakeTyped(entry, ComponentArea, chosen.wallWindLength);
    case GenerationForm::LineLoads: chosen.distribution = WDistribution::Line; break;
    case GenerationForm::AreaLoads: chosen.distribution = WDistribution::Area; break;
    case GenerationForm::Seismic: chosen.SelectKind(WLoadType::Seismic, entry.checked); break;
    case GenerationForm::SeismicDirection: chosen.joistFilter = entry.index == 0 ? AnyAxis : entry.index - 1; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

}  // namespace

Refusal ApplyGeneration(LayoutInput& input, GenerationChoices& choices, const FieldEntry& entry) {
  if (entry.control == GenerationForm::FrequentRun)
    return input.Change([&](LayoutContent& content) -> Refusal {
      content.structure.site.seismic.chosenRun = entry.checked ? SeismicRun::Frequent : SeismicRun::Design;
      // The frequent earthquake acts on the same weights as the design
      // earthquake, so the generated dead loads are kept.
      content.generationPreferences.keepGravityLoads = entry.checked;
      return {};
    });
  return input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) {
    return ApplyTo(content.generationPreferences, choices, entry, content.structure.GetLevelCount());
  });
}

Refusal CheckGeneration(const WLoadGenerationPreferences& preferences) {
  const bool nothingToActOn = preferences.IsKindSelected(WLoadType::WindShear) && !preferences.AnySurface() &&
                              !preferences.IsKindSelected(WLoadType::WindCladding);
  if (nothingToActOn) return LoadText(LayoutText::NoWindSurfaces);
  return {};
}
