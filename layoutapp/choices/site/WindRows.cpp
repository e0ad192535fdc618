#include "building/site/SiteLimits.h"
#include "building/site/SiteTexts.h"
#include "common/edition/Program.h"
#include "common/text/TextLists.h"
#include "common/units/FieldLimits.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/TypedShare.h"
#include "layoutapp/choices/site/SiteRowKinds.h"
#include "platform/core/Text.h"

SiteRow TextRow(int control, std::function<std::string(const SiteDraft&)> write) {
  return {.control = control, .describe = [=, write = std::move(write)](const SiteDraft& draft) {
            return ShowText(control, write(draft));
          }};
}

using namespace SiteLimits;

namespace {

const QuantityField ThreeDecimals{.style = {.precision = 3}};

constexpr float percent = 100;

std::vector<ListLine> ListImportance(const SiteDraft& draft) {
  std::vector<ListLine> lines;
  for (const CodedText& category : GetImportanceCategories(GetSiteKind(draft.site)))
    lines.push_back({category.text, category.code});
  return lines;
}

std::vector<ListLine> ListOpenings(const SiteDraft& draft) {
  // The kinds of enclosure that can be chosen, numbered from 0 (closed) to 3 (open). Kind 3 isn't offered
  // for ASCE 7, where it means an open building, nor in Canada, where it means the same as kind 2. UBC 1997
  // lacks kind 2, and BOCA lacks kinds 2 and 3.
  const LayoutDesignSettings& design = draft.settings.design;
  std::vector<int> kinds{0, 1, 2};
  if (design.HasOlderWind()) kinds = design.designCode == LateralCode::UBC ? std::vector{0, 1, 3} : std::vector{0, 1};
  std::vector<ListLine> lines;
  for (const int kind : kinds) lines.push_back({GetOpeningsText(kind, draft.settings.design.nbcEdition, true), kind});
  return lines;
}

std::vector<ListLine> ListExposures(const SiteDraft& draft) {
  if (IsCanada()) return {{"Open terrain", 0}, {"Rough terrain", 1}};
  std::vector<ListLine> lines{{"Exposure B", 1}, {"Exposure C", 2}, {"Exposure D", 3}};
  const LayoutDesignSettings& design = draft.settings.design;
  if (design.HasOlderWind() && design.designCode == LateralCode::BOCA) lines.insert(lines.begin(), {"Exposure A", 0});
  return lines;
}

std::vector<ListLine> ListTopography(const SiteDraft&) {
  std::vector<ListLine> lines;
  for (const std::string& text : GetTextList("topography")) lines.push_back({text, static_cast<int>(lines.size())});
  return lines;
}

// True if the code has factors for hills and for the ground elevation, and minimum pressures.
bool HasNewerWind(const SiteDraft& draft) {
  return !draft.settings.design.HasOlderWind();
}
bool IsHilly(const SiteDraft& draft) {
  return draft.site.wind.topography != Topography::None && HasNewerWind(draft);
}
bool IsFlexible(const SiteDraft& draft) {
  return draft.site.wind.flexible;
}
bool IsEscarpment(const SiteDraft& draft) {
  return draft.site.wind.topography == Topography::Escarpment && HasNewerWind(draft);
}
bool HasWindCases(const SiteDraft& draft) {
  return draft.settings.design.HasWindCases();
}

// Makes the row for a wind speed, in mph or km/h depending on the displayed units.
SiteRow SpeedRow(int control, const char* nameInMiles, const char* nameInKilometres, float WWindData::*speed) {
  const auto get = [=](auto& site) -> auto& {
    return site.wind.*speed;
  };
  const SiteRow miles = ScaledRow(control, Speed(nameInMiles), MilesPerHour, get),
                kilometres = ScaledRow(control, Speed(nameInKilometres), KilometresPerHour, get);
  return {.control = control,
          .describe =
              [=](const SiteDraft& draft) {
                return IsMetric() ? kilometres.describe(draft).WithUnit("km/h") : miles.describe(draft).WithUnit("mph");
              },
          .apply = [=](SiteDraft& draft,
                       const FieldEntry& entry) { return (IsMetric() ? kilometres : miles).apply(draft, entry); }};
}

SiteRow PercentRow(SiteRow row) {
  row.apply = [take = row.apply](SiteDraft& draft, const FieldEntry& entry) {
    const Refusal refusal = RefuseShare(entry);
    return refusal ? refusal : take(draft, entry);
  };
  return row;
}

// Makes the row for the eccentricity of the wind: a length for flexible
// buildings, a percentage of the width for others.
SiteRow EccentricityRow(int control, size_t direction) {
  QuantityField entered = LimitedField::Distance(), ofWidth = Percent;
  entered.name = ofWidth.name = direction == 0 ? "The eccentricity north-south" : "The eccentricity east-west";
  const auto length = NumberRow(
      control, entered, [=](auto& site) -> auto& { return site.wind.eccentricity[direction]; });
  const auto share = PercentRow(ScaledRow(
      control, ofWidth, percent, [=](auto& site) -> auto& { return site.wind.eccentricityRatio[direction]; }));
  return {.control = control,
          .describe =
              [=](const SiteDraft& draft) {
                return IsFlexible(draft) ? length.describe(draft) : share.describe(draft).WithUnit("%");
              },
          .apply = [=](SiteDraft& draft,
                       const FieldEntry& entry) { return (IsFlexible(draft) ? length : share).apply(draft, entry); }};
}

// Makes the row for the distance upwind, in kilometres, over which the terrain is the same.
SiteRow TerrainRow() {
  constexpr float far = SameTerrain;
  static const std::string farText = "> 1 km";
  return {.control = SiteForm::TerrainDistance,
          .describe =
              [](const SiteDraft& draft) {
                const WWindData& wind = draft.site.wind;
                const bool isFar = wind.terrainDistance == far || (wind.exposure != 0 && wind.terrainDistance == 0);
                ChoiceList list;
                list.Add(farText, isFar);
                return ShowEditableChoices(SiteForm::TerrainDistance, list,
                                           isFar ? farText : ThreeDecimals.Write(wind.terrainDistance));
              },
          .apply = [](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
            QuantityField distance = Terrain;
            if (draft.site.wind.exposure != 0) distance.above = 0;  // 0 is possible only in open terrain
            if (entry.text != farText) return TakeQuantity(entry, distance, draft.site.wind.terrainDistance);
            draft.site.wind.terrainDistance = far;
            return {};
          }};
}

// Makes the row that chooses how the program for braced walls judges the bracing in a braced wall band: by the length
// of its panels, or by their percentage of the band.
SiteRow BracingRow() {
  SiteRow row = ListRow(
      SiteForm::Bracing,
      [](const SiteDraft&) {
        return std::vector<ListLine>{{"By percentage of the band", 0}, {"By length of the panels", 1}};
      },
      [](auto& site) -> auto& { return site.general.bracedByLength; });
  row.describe = [shown = row.describe](const SiteDraft& draft) { return shown(draft).ShownIf(IsForBracedWalls()); };
  return row;
}

// Adds the rows for the frequency and the damping of the building. Only the loads-only
// program has the dynamic procedure for wind.
void AddDynamicRows(SiteRows& rows) {
  const auto isAsked = [](const SiteDraft& draft) { return IsPavrel() && draft.settings.design.dynamicWind; };
  const auto add = [&](SiteRow row) {
    row.describe = [=, shown = row.describe](const SiteDraft& draft) { return shown(draft).ShownIf(isAsked(draft)); };
    rows.push_back(std::move(row));
  };
  add({.control = SiteForm::DynamicWind,
       .describe = [](const SiteDraft&) { return ShowControl(SiteForm::DynamicWind); }});
  for (const auto& [frequency, damping, direction] :
       {std::tuple(SiteForm::FrequencyNS, SiteForm::DampingNS, 0), {SiteForm::FrequencyEW, SiteForm::DampingEW, 1}}) {
    add(NumberRow(
        frequency, Frequency, [direction = direction](auto& site) -> auto& { return site.wind.frequency[direction]; }));
    add(NumberRow(
        damping, Damping, [direction = direction](auto& site) -> auto& { return site.wind.damping[direction]; }));
  }
}

SiteRows GetCommonRows() {
  SiteRows rows;
  rows.push_back(ListRow(
                     SiteForm::Importance, ListImportance, [](auto& site) -> auto& { return site.general.importance; })
                     .Then(SiteEntry::Importance));
  rows.push_back(ListRow(
                     SiteForm::Exposure, ListExposures, [](auto& site) -> auto& { return site.wind.exposure; })
                     .Then(SiteEntry::Exposure));
  rows.push_back(ListRow(
      SiteForm::Openings, ListOpenings, [](auto& site) -> auto& { return site.wind.openings; }));
  rows.push_back(ListRow(
                     SiteForm::Topography, ListTopography, [](auto& site) -> auto& { return site.wind.topography; })
                     .EnabledIf(HasNewerWind));
  rows.push_back(
      NumberRow(
          SiteForm::HillHeight, LimitedField::Distance(), [](auto& site) -> auto& { return site.wind.hillHeight; })
          .EnabledIf(IsHilly));
  rows.push_back(
      NumberRow(
          SiteForm::HillLength, LimitedField::Distance(), [](auto& site) -> auto& { return site.wind.hillLength; })
          .EnabledIf(IsHilly));
  rows.push_back(NumberRow(
                     SiteForm::CrestDistance, LimitedField::Distance(),
                     [](auto& site) -> auto& { return site.wind.crestDistance; })
                     .EnabledIf(IsHilly));
  rows.push_back(CheckRow(
                     SiteForm::Upwind, [](auto& site) -> auto& { return site.wind.upwindOfCrest; })
                     .EnabledIf(IsEscarpment));
  rows.push_back(TextRow(SiteForm::WindMethod,
                         [](const SiteDraft& draft) { return GetWindProcedureText(draft.settings.design); }));
  return rows;
}

}  // namespace

SiteRows GetWindRows() {
  SiteRows rows = GetCommonRows();
  const auto add = [&](SiteRow row) { rows.push_back(std::move(row)); };
  if (IsCanada()) {
    add(TextRow(SiteForm::Location,
                [](const SiteDraft& draft) { return GetLocationName(draft.settings.buildingDefaults.location); }));
    add(NumberRow(
        SiteForm::Pressure, Pressure, [](auto& site) -> auto& { return site.wind.pressure; }));
    add(NumberRow(
        SiteForm::InternalGust, InternalGustFactor, [](auto& site) -> auto& { return site.wind.internalGustFactor; }));
    add(TextRow(SiteForm::WindImportance,
                [](const SiteDraft& draft) { return ThreeDecimals.Write(draft.site.wind.importanceFactor); }));
    add(TerrainRow());
    add(BracingRow());
    AddDynamicRows(rows);
    return rows;
  }
  add(SpeedRow(SiteForm::Speed, "The design wind speed in mph", "The design wind speed in km/h", &WWindData::speed));
  add(SpeedRow(SiteForm::ServiceSpeed, "The service wind speed in mph", "The service wind speed in km/h",
               &WWindData::serviceSpeed));
  add(CheckRow(
          SiteForm::Flexible, [](auto& site) -> auto& { return site.wind.flexible; })
          .Then(SiteEntry::FlexibleBuilding)
          .EnabledIf(HasWindCases));
  add(NumberRow(
          SiteForm::GustFactor, GustFactor, [](auto& site) -> auto& { return site.wind.gustFactor; })
          .EnabledIf(IsFlexible));
  add(PercentRow(ScaledRow(
                     SiteForm::Case2Share, Percent, percent, [](auto& site) -> auto& { return site.wind.case2Share; }))
          .EnabledIf(HasWindCases));
  add(EccentricityRow(SiteForm::EccentricityNS, 0).EnabledIf(HasWindCases));
  add(EccentricityRow(SiteForm::EccentricityEW, 1).EnabledIf(HasWindCases));
  add(NumberRow(
          SiteForm::MinimumWall, LeastPressure("The minimum pressure on walls in psf", 16),
          [](auto& site) -> auto& { return site.wind.minimumWallPressure; })
          .EnabledIf(HasNewerWind));
  add(NumberRow(
          SiteForm::MinimumRoof, LeastPressure("The minimum pressure on roofs in psf", 8),
          [](auto& site) -> auto& { return site.wind.minimumRoofPressure; })
          .EnabledIf(HasNewerWind));
  add(NumberRow(
          SiteForm::GroundElevation, Elevation, [](auto& site) -> auto& { return site.wind.groundElevation; })
          .Then(SiteEntry::Elevation)
          .EnabledIf(HasNewerWind));
  add(TextRow(SiteForm::ElevationFactor,
              [](const SiteDraft& draft) { return Format("%.5f", draft.site.wind.elevationFactor); }));
  add({.control = SiteForm::ComputeOpenings,
       .describe = [](const SiteDraft&) { return ShowControl(SiteForm::ComputeOpenings); },
       .apply = [](SiteDraft& draft, const FieldEntry&) -> Refusal {
         const std::optional<int> found = draft.GetFacts().enclosure;
         if (!found) return "The building has no exterior walls yet.";
         draft.site.wind.openings = *found;
         return {};
       }});
  return rows;
}
