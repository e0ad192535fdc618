// The settings for the codes, for the generation and distribution of loads, and for the design of shear walls.
#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>

#include "building/structure/WStructure.h"
#include "common/edition/CodeEditions.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/text/TextTools.h"
#include "common/units/NumberText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using namespace DesignPage;

namespace {

constexpr int KeepDeflectionText = 23010, MakeAlikeText = 23011;

using Settings = LayoutDesignSettings;
template <class T>
auto Of(T Settings::*member) {
  return [member](auto& s) -> auto& {
    return s.design.*member;
  };
}

// --- rows for the codes and the wind method ---

std::vector<CanadianCodes> ListCodes() {
  std::vector<CanadianCodes> offered;
  std::ranges::copy_if(GetCanadianCodes(), std::back_inserter(offered), &CanadianCodes::inTolvane);
  return offered;
}

// Adapts the moisture content of lumber after a change of edition: later editions also call wetter lumber
// dry. If the content is the usual one for dry lumber, it becomes that of the new edition. Any other
// percentage stays if deflections are calculated. Otherwise the program only distinguishes dry and wet
// lumber, and the lumber stays dry or wet.
void FollowMoistureLimit(Settings& design, const Settings& former) {
  constexpr auto time = Settings::AtFabrication;
  const bool dry = former.IsDry(time);
  const bool isUsual = dry && AreEqual(former.moisture[time], former.GetUsualMoisture(time, true));
  const bool isOther = !design.calculateDeflection && design.IsDry(time) != dry;
  if (isUsual || isOther) design.moisture[time] = design.GetUsualMoisture(time, dry);
}

// Keeps choices that only some editions offer, and restores them when such an edition is chosen again. The
// first time, they are as in a new project.
void KeepChoicesOfCodes(LayoutSettingsDraft& draft, const Settings& former) {
  Settings &design = draft.settings.design, &kept = draft.ofOtherCodes;
  const auto keep = [&](auto Settings::*choice, const auto& isOffered) {
    if (isOffered(former))
      kept.*choice = former.*choice;
    else if (isOffered(design))
      design.*choice = kept.*choice;
  };
  const auto since2020 = [](const Settings& codes) { return codes.IsNbcAtLeast(2020); };
  const auto since2019 = [](const Settings& codes) { return codes.IsO86AtLeast(2019); };
  const auto only2010 = [](const Settings& codes) { return codes.nbcEdition == 2010; };
  keep(&Settings::logLogSpectrum, since2020);
  keep(&Settings::douglasFirPlywood, since2019);
  keep(&Settings::dragStrutBasis, only2010);
  keep(&Settings::holddownBasis, only2010);
}

SettingRow CodesRow() {
  return {.control = Codes,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                const Settings& design = draft.settings.design;
                ChoiceList list;
                for (const CanadianCodes& codes : ListCodes())
                  list.Add(GetCanadianCodesName(codes.o86, codes.nbc),
                           codes.o86 == design.o86Edition && codes.nbc == design.nbcEdition);
                return ShowChoices(Codes, std::move(list));
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            const std::vector<CanadianCodes> offered = ListCodes();
            if (entry.index < 0 || entry.index >= std::ssize(offered)) return {};
            Settings& design = draft.settings.design;
            const Settings former = design;
            design.o86Edition = offered[entry.index].o86;
            design.nbcEdition = offered[entry.index].nbc;
            KeepChoicesOfCodes(draft, former);
            FollowMoistureLimit(design, former);
            draft.settings.buildingDefaults.FollowEdition(design.nbcEdition);
            return {};
          }};
}

// Makes the note on the edition O86-09: the program knows only one row of its table for wood panels.
SettingRow CodesNoteRow() {
  return SettingRow{.control = CodesNote,
                    .describe =
                        [](const LayoutSettingsDraft&) {
                          return ShowText(CodesNote,
                                          "O86-09: the program can design only wood panels of 7.5 mm, with nails of at "
                                          "least 2.84 mm. Choose a later edition for other panels.");
                        }}
      .ShownIf([](const LayoutSettingsDraft& draft) { return draft.settings.design.o86Edition == 2009; });
}

std::vector<WWindMethod> GetOffered(const Settings& design) {
  std::vector<WWindMethod> offered;
  for (const WWindMethod method :
       {WWindMethod::General, WWindMethod::LowRise, WWindMethod::AsceGeneral, WWindMethod::AsceLowRise})
    if (design.OffersWindMethod(method)) offered.push_back(method);
  return offered;
}

SettingRow WindMethodRow() {
  return {.control = DesignPage::WindMethod,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                const Settings& design = draft.settings.design;
                ChoiceList list;
                for (const WWindMethod method : GetOffered(design))
                  list.Add(GetWindMethodText(design, method), method == design.windMethod);
                return ShowChoices(DesignPage::WindMethod, std::move(list));
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            Settings& design = draft.settings.design;
            const auto offered = GetOffered(design);
            if (entry.index >= 0 && entry.index < std::ssize(offered)) design.windMethod = offered[entry.index];
            return {};
          }};
}

// --- rows for the moisture content of lumber ---

// If deflections are calculated, the moisture content is chosen in percent, up to this value. Otherwise the
// user only chooses whether the lumber is dry.
constexpr int MostPercent = static_cast<int>(100 * SettingLimits::MostMoisture + 0.5f);

FieldState DescribeMoisture(int control, const Settings& design, Settings::MoistureTime time) {
  ChoiceList list;
  if (!design.calculateDeflection) {
    list.Add(GetMoistureWord(design, time, false), !design.IsDry(time));
    list.Add(GetMoistureWord(design, time, true), design.IsDry(time));
    return ShowChoices(control, std::move(list));
  }
  const float percent = design.moisture[time] * 100;
  for (int whole = 0; whole <= MostPercent; ++whole)
    list.Add(Format(whole == MostPercent ? ">= %d" : "%d", whole),
             std::abs(percent - static_cast<float>(whole)) < 0.005f);
  FieldState field = ShowEditableChoices(control, std::move(list), FormatNumber(percent, 2));
  return std::move(field).WithUnit(Format("%% (%s)", ToLower(GetMoistureWord(design, time, design.IsDry(time)))));
}

Refusal TakeMoisture(Settings& design, Settings::MoistureTime time, const FieldEntry& entry) {
  if (!design.calculateDeflection) {
    const bool dry = entry.index == 1;
    if (dry != design.IsDry(time)) design.moisture[time] = design.GetUsualMoisture(time, dry);
    return {};
  }
  float percent = static_cast<float>(entry.index);
  if (entry.index < 0)
    if (Refusal refusal = TakeQuantity(entry, {.atLeast = 0, .atMost = 100}, percent)) return refusal;
  design.moisture[time] = std::min(percent, static_cast<float>(MostPercent)) / 100;
  return {};
}

SettingRow MoistureRow(int control, Settings::MoistureTime time) {
  return {.control = control,
          .describe = [=](const auto& draft) { return DescribeMoisture(control, draft.settings.design, time); },
          .apply = [=](auto& draft, const auto& entry) { return TakeMoisture(draft.settings.design, time, entry); }};
}

// --- rows for deflections and the distribution of forces ---

// Returns a row that also switches on the setting `dependent` when the user changes the setting of the row:
// the former choice may have switched it off.
SettingRow WithIt(SettingRow row, bool Settings::*dependent) {
  row.apply = [take = row.apply, dependent](LayoutSettingsDraft& draft, const FieldEntry& entry) {
    Settings& design = draft.settings.design;
    const Settings former = design;
    const Refusal refusal = take(draft, entry);
    if (design != former) design.*dependent = true;
    return refusal;
  };
  return row;
}

// Makes the row that switches the calculation of deflections. It can't be switched off if there are proprietary walls:
// forces would then be distributed by capacity, which these walls don't have.
SettingRow DeflectionRow() {
  SettingRow row = CheckSetting(Deflection, Of(&Settings::calculateDeflection));
  row.apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    Settings& design = draft.settings.design;
    if (!entry.checked && draft.HasProprietaryWalls()) return LoadText(KeepDeflectionText);
    design.calculateDeflection = entry.checked;
    if (entry.checked) design.distribution = ForceSharing::ByStiffness, design.distributeInLine = true;
    return {};
  };
  return row;
}

bool MayChooseSharing(const LayoutSettingsDraft& draft) {
  return !draft.HasProprietaryWalls();
}
bool CalculatesDeflection(const LayoutSettingsDraft& draft) {
  return draft.settings.design.calculateDeflection;
}
bool SharesByStiffness(const LayoutSettingsDraft& draft) {
  return IsUSA() || draft.settings.design.distribution == ForceSharing::ByStiffness;
}
bool FollowsNbc2010(const LayoutSettingsDraft& draft) {
  return draft.settings.design.nbcEdition == 2010;
}

// Makes the row for the same materials along each shear line. Switching it on changes the walls of the open building.
SettingRow SameMaterialsRow() {
  SettingRow row = CheckSetting(DesignPage::SameMaterials, Of(&Settings::sameMaterials));
  row.apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    const bool asks = entry.checked && draft.HasMixedLines();
    if (asks && AskUser({LoadText(MakeAlikeText), Severity::Question, Buttons::OkCancel}) != Answer::Ok)
      return Refusal("");
    draft.settings.design.sameMaterials = entry.checked;
    return {};
  };
  return std::move(row).ShownIf([](const auto& draft) { return draft.features.designsEachWall; });
}

SettingRow Caption(int control) {
  return {.control = control, .describe = [control](const auto&) { return ShowControl(control); }};
}

// --- rows that only the loads-only program shows ---

bool MakesLoadsAlone(const LayoutSettingsDraft& draft) {
  return !draft.features.design;
}

// The settings that influence the generation of loads. The loads-only program hides all others,
// which are for the design of shear walls.
constexpr int ofLoads[] = {Codes,
                           DesignPage::WindMethod,
                           Spectrum,
                           LinearSpectrum,
                           DesignPage::LogLogSpectrum,
                           DesignPage::WindHeight,
                           EaveHeight,
                           MeanHeight,
                           RidgeHeight,
                           RatioOf,
                           RatioOfBlocks,
                           RatioOfBuilding,
                           LineTolerance,
                           LevelOffset};

void HideFromLoadsAlone(SettingRows& rows) {
  for (SettingRow& row : rows)
    if (std::ranges::find(ofLoads, row.control) == std::end(ofLoads))
      row = std::move(row).ShownIf([](const auto& draft) { return !MakesLoadsAlone(draft); });
}

SettingRow LoadCodeRow() {
  SettingRow row = ChoiceSetting<LateralCode>(
      CodeOfLoads, {{"ASCE 7-16", LateralCode::US}, {"UBC 1997", LateralCode::UBC}, {"BOCA-NBC", LateralCode::BOCA}},
      Of(&Settings::designCode));
  row.apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    constexpr std::array codes{LateralCode::US, LateralCode::UBC, LateralCode::BOCA};
    if (entry.index >= 0 && entry.index < std::ssize(codes))
      draft.settings.design.SetCode(codes[static_cast<size_t>(entry.index)]);
    BuildingDefaults& defaults = draft.settings.buildingDefaults;
    const LateralCode code = draft.settings.design.designCode;
    defaults.gravity.snowShare = code == LateralCode::US ? 0.2f : 0.25f;
    // The importance category for hazardous buildings has another number in UBC 1997 than in the
    // other codes. Exposure 0 exists only in BOCA.
    constexpr int hazardousOfUbc = 4, hazardous = 2;
    if (code != LateralCode::UBC && defaults.importance == hazardousOfUbc) defaults.importance = hazardous;
    if (code != LateralCode::BOCA) defaults.exposure = std::max(defaults.exposure, 1);
    return {};
  };
  return row;
}

// Makes the row for the wind case of ASCE 7, 27.3.5, that the plan shows for rigid diaphragms.
SettingRow WindCaseRow(int control, int windCase) {
  SettingRow row = RadioSetting(control, windCase, Of(&Settings::windCase));
  row.apply = [take = row.apply, windCase](LayoutSettingsDraft& draft, const FieldEntry& entry) {
    LoadDisplay& display = draft.settings.loadDisplay;
    if (display.Shows(LoadDisplay::Plan, LoadOption::RigidDiaphragm))
      display.Set(LoadDisplay::Plan,
                  windCase == 1 && draft.MayHavePartialLoads() ? LoadOption::Partial : LoadOption::Full, true);
    return take(draft, entry);
  };
  return row;
}

// Makes the row for the dynamic procedure for wind. It needs the general method:
// the low-rise method has no such procedure.
SettingRow DynamicWindRow() {
  SettingRow row = CheckSetting(DynamicWind, Of(&Settings::dynamicWind));
  row.apply = [take = row.apply](LayoutSettingsDraft& draft, const FieldEntry& entry) {
    if (entry.checked) draft.settings.design.windMethod = WWindMethod::General;
    return take(draft, entry);
  };
  return row;
}

void AddLoadRows(SettingRows& rows) {
  const auto hasCases = [](const LayoutSettingsDraft& draft) {
    return draft.settings.design.windMethod == WWindMethod::AsceGeneral;
  };
  const auto wholeBuilding = [](size_t direction) {
    return [direction](auto& s) -> auto& {
      return s.design.wholeBuilding[direction];
    };
  };
  SettingRows own{Caption(LoadOptions),
                  LoadCodeRow().In(IsUSA),
                  WindCaseRow(WindCase1, 0).In(IsUSA).EnabledIf(hasCases),
                  WindCaseRow(WindCase2, 1).In(IsUSA).EnabledIf(hasCases),
                  CheckSetting(WholeNorthSouth, wholeBuilding(0)),
                  CheckSetting(WholeEastWest, wholeBuilding(1)),
                  CheckSetting(PDelta, Of(&Settings::pDelta)).In(IsCanada),
                  DynamicWindRow().In(IsCanada)};
  for (SettingRow& row : own) rows.push_back(std::move(row).ShownIf(MakesLoadsAlone));
}

}  // namespace

SettingRows GetDesignRows() {
  const auto factor = [](const char* name) {
    QuantityField field = SettingLimits::CapacityFactor();
    field.name = name;
    return field;
  };
  const auto strutBasis = Of(&Settings::dragStrutBasis), holddownBasis = Of(&Settings::holddownBasis);
  const auto sharing = Of(&Settings::distribution);
  const SettingRow stiffness = RadioSetting(ByStiffness, ForceSharing::ByStiffness, sharing);
  QuantityField heightOverDrift = SettingLimits::HeightOverDrift();
  heightOverDrift.name = "\"Limit drift due to wind to height /\"";
  SettingRows rows{
      CodesRow().In(IsCanada),
      CodesNoteRow().In(IsCanada),
      WindMethodRow(),
      Caption(Spectrum).In(IsCanada),
      RadioSetting(LinearSpectrum, false, Of(&Settings::logLogSpectrum)).In(IsCanada).EnabledIf([](const auto& draft) {
        return draft.settings.design.IsNbcAtLeast(2020);
      }),
      RadioSetting(DesignPage::LogLogSpectrum, true, Of(&Settings::logLogSpectrum))
          .In(IsCanada)
          .EnabledIf([](const auto& draft) { return draft.settings.design.IsNbcAtLeast(2020); }),
      Caption(DesignPage::WindHeight).In(IsCanada),
      RadioSetting(EaveHeight, ::WindHeight::Eave, Of(&Settings::heightForWind)).In(IsCanada),
      RadioSetting(MeanHeight, ::WindHeight::MeanRoof, Of(&Settings::heightForWind)).In(IsCanada),
      RadioSetting(RidgeHeight, ::WindHeight::Ridge, Of(&Settings::heightForWind)).In(IsCanada),
      Caption(RatioOf).In(IsUSA),
      RadioSetting(RatioOfBlocks, false, Of(&Settings::wholeBuildingRatio)).In(IsUSA),
      RadioSetting(RatioOfBuilding, true, Of(&Settings::wholeBuildingRatio)).In(IsUSA),

      RadioSetting(ByCapacity, ForceSharing::ByCapacity, sharing).EnabledIf(MayChooseSharing),
      (IsCanada() ? WithIt(stiffness, &Settings::distributeInLine) : SettingRow(stiffness))
          .EnabledIf(MayChooseSharing)
          .EnabledIf(CalculatesDeflection),
      CheckSetting(ShareInLine, Of(&Settings::distributeInLine)).EnabledIf(SharesByStiffness),
      NumberSetting(LineTolerance, SettingLimits::LineTolerance(), Of(&Settings::lineTolerance)),
      NumberSetting(LevelOffset, SettingLimits::LevelOffset(), Of(&Settings::levelOffsetFactor)),
      SameMaterialsRow(),
      CheckSetting(DesignPage::WorstDiaphragm, Of(&Settings::worstDiaphragm)).EnabledIf([](const auto& draft) {
        return !draft.structure || (draft.structure->rigidAnalysis && draft.structure->flexibleAnalysis);
      }),

      CheckSetting(WoodOnlySeismic, Of(&Settings::woodOnlySeismic)),
      WithIt(CheckSetting(AllowNarrow, Of(&Settings::allowNarrow)), &Settings::ignoreBesideNarrow).In(IsUSA),
      CheckSetting(IgnoreBesideNarrow, Of(&Settings::ignoreBesideNarrow)).In(IsUSA).EnabledIf([](const auto& draft) {
        return draft.settings.design.allowNarrow;
      }),
      CheckSetting(IgnoreWithoutWood, Of(&Settings::ignoreWithoutWood)).In(IsUSA).EnabledIf([](const auto&) {
        return false;
      }),
      CheckSetting(DouglasFir, Of(&Settings::douglasFirPlywood)).In(IsCanada).EnabledIf([](const auto& draft) {
        return draft.settings.design.IsO86AtLeast(2019);
      }),
      CheckSetting(FullLengthStraps, Of(&Settings::fullLengthStraps)).In(IsUSA),
      Caption(CapacityFactors).In(IsUSA),
      NumberSetting(
          WindCapacity, factor("The factor for the capacity in wind"),
          [](auto& s) -> auto& { return s.design.capacityFactor.wind; })
          .In(IsUSA),
      NumberSetting(
          SeismicCapacity, factor("The factor for the seismic capacity"),
          [](auto& s) -> auto& { return s.design.capacityFactor.seismic; })
          .In(IsUSA),
      Caption(DragStrutBasis).ShownIf(FollowsNbc2010),
      RadioSetting(DragStrutByCapacity, ForceBasis::WallCapacity, strutBasis).ShownIf(FollowsNbc2010),
      RadioSetting(DragStrutByForce, ForceBasis::Required, strutBasis).ShownIf(FollowsNbc2010),
      Caption(HolddownBasis).ShownIf(FollowsNbc2010),
      RadioSetting(HolddownByCapacity, ForceBasis::WallCapacity, holddownBasis).ShownIf(FollowsNbc2010),
      RadioSetting(HolddownByForce, ForceBasis::Required, holddownBasis).ShownIf(FollowsNbc2010),

      DeflectionRow(),
      Caption(Equation).In(IsUSA),
      RadioSetting(ThreeTerms, false, Of(&Settings::fourTerm)).In(IsUSA).EnabledIf(CalculatesDeflection),
      RadioSetting(FourTerms, true, Of(&Settings::fourTerm)).In(IsUSA).EnabledIf(CalculatesDeflection),
      CheckSetting(CheckWindDrift, Of(&Settings::checkWindDrift)).In(IsUSA).EnabledIf(CalculatesDeflection),
      NumberSetting(WindDriftLimit, heightOverDrift, Of(&Settings::windDriftLimit))
          .In(IsUSA)
          .EnabledIf(CalculatesDeflection)
          .EnabledIf([](const auto& draft) { return draft.settings.design.checkWindDrift; }),

      MoistureRow(MoistureInService, Settings::InService),
      MoistureRow(MoistureAtFabrication, Settings::AtFabrication),
      ChoiceSetting<int>(Temperature,
                         {{GetTemperatureText(0), 0}, {GetTemperatureText(1), 1}, {GetTemperatureText(2), 2}},
                         Of(&Settings::temperatureRange))
          .In(IsUSA),
      Caption(SharingGroup),
      Caption(WallsGroup),
      Caption(DeflectionGroup),
      Caption(LumberGroup),
  };
  HideFromLoadsAlone(rows);
  AddLoadRows(rows);
  return rows;
}
