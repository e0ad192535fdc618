// The settings with which new blocks, walls, openings and sites start.
#include <algorithm>
#include <cmath>

#include "common/edition/Program.h"
#include "common/settings/SettingLimits.h"
#include "common/text/TextLists.h"
#include "common/text/TypedSlope.h"
#include "common/units/AreaLoads.h"
#include "common/units/FieldLimits.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/TypedShare.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using namespace DefaultsPage;

namespace {

constexpr int NoRoomForOpeningText = 20459, ResetWallsText = 20352;
namespace BracedLoadText {
enum : int { TooHeavy = 20719, HeavyFloor = 20720, HeavyRoof = 20723 };
}

using Defaults = BuildingDefaults;
template <class T>
auto Of(T Defaults::*member) {
  return [member](auto& s) -> auto& {
    return s.buildingDefaults.*member;
  };
}
auto Of(float Defaults::Gravity::*load) {
  return [load](auto& s) -> auto& {
    return s.buildingDefaults.gravity.*load;
  };
}

// Makes the row for a wall, opening or sill height. The wall has to be high enough for the sill and the opening.
SettingRow HeightRow(int control, float Defaults::*height, QuantityField field) {
  SettingRow row = NumberSetting(control, field, Of(height));
  row.apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    Defaults& defaults = draft.settings.buildingDefaults;
    if (Refusal refusal = TakeQuantity(entry, field, defaults.*height)) return refusal;
    if (defaults.wallHeight < defaults.openingHeight + defaults.sillHeight - 0.00001f)
      return LoadText(NoRoomForOpeningText);
    return {};
  };
  return row;
}

// --- rows for the default weights and snow load ---

// Refuses weights that are too great for braced walls: the tables for these cover light buildings only.
Refusal CheckBracedLoads(const Defaults::Gravity& loads) {
  const auto exceeds = [&](float load, float limit) {
    return load > Kilopascals(limit) && !AreEqual(load, Kilopascals(limit));
  };
  const auto write = [&](float limit) { return FormatAreaLoad(Kilopascals(limit), {.precision = 2, .label = true}); };
  constexpr struct {
    float Defaults::Gravity::*load;
    const char* of;
    float most;
  } limits[] = {{&Defaults::Gravity::floor, "floor", 1.5f},
                {&Defaults::Gravity::roof, "roof", 1},
                {&Defaults::Gravity::exteriorWall, "exterior wall", 1.2f},
                {&Defaults::Gravity::interiorWall, "partition wall", 0.5f}};
  for (const auto& [load, of, most] : limits)
    if (exceeds(loads.*load, most)) return Format(LoadText(BracedLoadText::TooHeavy), of, write(most));
  constexpr float light = 0.5f, lightWall = 0.32f;
  const bool heavyRoof = exceeds(loads.roof, light), heavyWall = exceeds(loads.exteriorWall, lightWall);
  if (exceeds(loads.floor, light) && (heavyRoof || heavyWall))
    return Format(LoadText(BracedLoadText::HeavyFloor), write(light), write(lightWall));
  if (heavyRoof && heavyWall) return Format(LoadText(BracedLoadText::HeavyRoof), write(light), write(lightWall));
  return {};
}

SettingRow LoadRow(int control, float Defaults::Gravity::*load) {
  SettingRow row = NumberSetting(control, LimitedField::Weight(), Of(load));
  row.apply = [take = row.apply](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    if (Refusal refusal = take(draft, entry)) return refusal;
    return IsForBracedWalls() ? CheckBracedLoads(draft.settings.buildingDefaults.gravity) : Refusal();
  };
  return row;
}

// --- rows for the default site ---

// Returns the importance categories of the chosen code.
std::vector<CodedText> ListImportance(const LayoutDesignSettings& design) {
  constexpr int byAsce = 5;
  const bool isAsce = design.windMethod >= WWindMethod::AsceGeneral;
  return GetImportanceCategories(isAsce ? byAsce : static_cast<int>(design.designCode), true);
}

std::vector<CodedText> ListExposures(const LayoutDesignSettings& design) {
  std::vector<CodedText> exposures{{1, "Exposure B"}, {2, "Exposure C"}, {3, "Exposure D"}};
  const bool hasCities = design.HasOlderWind() && design.designCode == LateralCode::BOCA;
  if (hasCities) exposures.insert(exposures.begin(), {0, "Exposure A"});
  return exposures;
}

SettingRow SiteRow(int control, std::vector<CodedText> (*getLines)(const LayoutDesignSettings&), int Defaults::*code) {
  return {.control = control,
          .describe =
              [=](const LayoutSettingsDraft& draft) {
                ChoiceList list;
                for (const CodedText& line : getLines(draft.settings.design))
                  list.Add(line.text, line.code == draft.settings.buildingDefaults.*code);
                FieldState shown = ShowChoices(control, std::move(list));
                return IsUSA() && control == DefaultsPage::Importance ? std::move(shown).WithCaption("Risk category")
                                                                      : shown;
              },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            const std::vector<CodedText> lines = getLines(draft.settings.design);
            if (entry.index >= 0 && entry.index < std::ssize(lines))
              draft.settings.buildingDefaults.*code = lines[static_cast<size_t>(entry.index)].code;
            return {};
          }};
}

// Returns the unit in which wind speeds are typed: miles or kilometres per hour.
float GetSpeedUnit() {
  return ToInternalLength(1, DisplayUnitSystem, IsMetric() ? Scale::Kilometre : Scale::Mile) / 3600;
}
SettingRow WindSpeedRow() {
  const char* name = IsMetric() ? "The wind speed in km/h" : "The wind speed in mph";
  const QuantityField field{
      .style = {.precision = 1}, .above = 0, .atMost = SettingLimits::MostWindSpeed, .name = name};
  return {.control = WindSpeed,
          .describe =
              [=](const LayoutSettingsDraft& draft) {
                return ShowQuantity(WindSpeed, field, draft.settings.buildingDefaults.windSpeed / GetSpeedUnit())
                    .WithUnit(IsMetric() ? "km/h" : "mph");
              },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            float speed = 0;
            if (Refusal refusal = TakeQuantity(entry, field, speed)) return refusal;
            draft.settings.buildingDefaults.windSpeed = speed * GetSpeedUnit();
            return {};
          }};
}

// The city that is shown first when a province is chosen.
constexpr const char* capitals[] = {"Vancouver (City Hall)",
                                    "Edmonton",
                                    "Regina",
                                    "Winnipeg",
                                    "Toronto (City Hall)",
                                    "Québec",
                                    "Fredericton",
                                    "Halifax",
                                    "Charlottetown",
                                    "St. John's",
                                    "Whitehorse",
                                    "Yellowknife",
                                    "Iqaluit"};

void MoveTo(LayoutSettingsDraft& draft, LocationIndex location) {
  Defaults& defaults = draft.settings.buildingDefaults;
  if (location == defaults.location) return;
  defaults.location = location;
  defaults.FollowLocation(draft.settings.design.nbcEdition);
}

ChoiceList MakeList(const std::vector<std::string>& names, int selected) {
  ChoiceList list{.texts = names};
  if (selected < std::ssize(names)) list.selected = selected;
  return list;
}

SettingRow ProvinceRow() {
  return {.control = Province,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                return ShowChoices(Province,
                                   MakeList(GetProvinceNames(), draft.settings.buildingDefaults.location.province));
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            Defaults& defaults = draft.settings.buildingDefaults;
            if (entry.index < 0 || entry.index == defaults.location.province) return {};
            const LocationIndex capital = FindLocation(entry.text, capitals[entry.index]);
            MoveTo(draft, {entry.index, std::max(capital.location, 0)});
            return {};
          }};
}

SettingRow LocationRow() {
  return {.control = Location,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                const LocationIndex location = draft.settings.buildingDefaults.location;
                return ShowChoices(Location, MakeList(GetLocationNames(location.province), location.location));
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            Defaults& defaults = draft.settings.buildingDefaults;
            if (entry.index >= 0) MoveTo(draft, {defaults.location.province, entry.index});
            return {};
          }};
}

SettingRow LocationWindRow() {
  return {.control = LocationWind, .describe = [](const LayoutSettingsDraft& draft) {
            const LayoutSettings& settings = draft.settings;
            const float pressure = settings.buildingDefaults.GetLocationWind(settings.design.nbcEdition);
            return ShowText(LocationWind, pressure > 0 ? Format("1/50 wind pressure %.2f kPa", pressure) : "");
          }};
}

SettingRow StandardWallRow(int control, size_t which) {
  return {.control = control,
          .describe =
              [=](const LayoutSettingsDraft& draft) {
                ChoiceList list;
                const std::string& own = draft.settings.buildingDefaults.standardWalls[which];
                const bool known = std::ranges::find(draft.standardWalls, own) != draft.standardWalls.end();
                for (const std::string& name : draft.standardWalls)
                  list.Add(name, name == (known ? own : draft.usualStandardWalls[which]));
                return ShowChoices(control, std::move(list));
              },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            if (entry.index >= 0) draft.settings.buildingDefaults.standardWalls[which] = entry.text;
            return {};
          }};
}

// Makes the row for walls of the top storey. Its first choice is to build them like the other exterior walls.
SettingRow TopStoreyWallRow() {
  return {.control = TopStoreyWall,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                ChoiceList list;
                for (const std::string& name : draft.standardWalls)
                  list.Add(name, name == draft.settings.buildingDefaults.topStoreyWall);
                list.texts.insert(list.texts.begin(), "Like the others");
                ++list.selected;
                return ShowChoices(TopStoreyWall, std::move(list));
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            if (entry.index >= 0) draft.settings.buildingDefaults.topStoreyWall = entry.index == 0 ? "" : entry.text;
            return {};
          }};
}

// Makes the row for the standard that new members are built like, in programs that draw framing. If none
// is chosen, it is the first of the library.
SettingRow StandardMemberRow(int control, size_t kind, std::string& (*get)(Defaults&)) {
  return {.control = control,
          .describe =
              [=](const LayoutSettingsDraft& draft) {
                Defaults defaults = draft.settings.buildingDefaults;
                ChoiceList list{.texts = draft.standardFraming.at(kind), .selected = draft.features.framing ? 0 : -1};
                const auto own = std::ranges::find(list.texts, get(defaults));
                if (own != list.texts.end()) list.selected = static_cast<int>(own - list.texts.begin());
                return ShowChoices(control, std::move(list)).ShownIf(draft.features.framing);
              },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            if (entry.index >= 0) get(draft.settings.buildingDefaults) = entry.text;
            return {};
          }};
}

SettingRow ResetWallsRow() {
  return {.control = ResetWalls,
          .describe =
              [](const LayoutSettingsDraft& draft) {
                return ShowControl(ResetWalls).EnabledIf(!draft.resetsStandardWalls);
              },
          .apply = [](LayoutSettingsDraft& draft, const FieldEntry&) -> Refusal {
            if (AskUser({LoadText(ResetWallsText), Severity::Question, Buttons::OkCancel}) != Answer::Ok)
              return Refusal("");
            draft.resetsStandardWalls = true;
            draft.settings.buildingDefaults.standardWalls = {};
            draft.settings.buildingDefaults.topStoreyWall = "";
            return {};
          }};
}

SettingRow SlopeRow() {
  SettingRow row = NumberSetting(RoofSlope, SettingLimits::RoofSlope(), Of(&Defaults::roofSlope));
  row.apply = [take = row.apply](LayoutSettingsDraft& draft, const FieldEntry& entry) {
    return take(draft, InDegrees(entry));
  };
  return row;
}

}  // namespace

SettingRows GetDefaultsRows() {
  using Gravity = Defaults::Gravity;
  const QuantityField height = LimitedField::Height();
  QuantityField sill = height;
  sill.above = {}, sill.atLeast = 0;
  const SettingRow::Condition isForShearWalls = [](const auto&) { return !IsForBracedWalls(); };
  const SettingRow::Condition generatesAlone = [](const auto& draft) { return draft.features.seventhLoadKind; };
  const SettingRow::Condition hasStandardWalls = [](const auto& draft) {
    return draft.features.standardMembers && !draft.standardWalls.empty();
  };
  return {
      ChoiceSetting<Defaults::Roof>(
          Roof, {{"Gable", Defaults::Roof::Gable}, {"Hip", Defaults::Roof::Hip}, {"Flat", Defaults::Roof::Flat}},
          Of(&Defaults::roof)),
      SlopeRow().EnabledIf(
          [](const auto& draft) { return draft.settings.buildingDefaults.roof != Defaults::Roof::Flat; }),
      NumberSetting(RoofOverhang, LimitedField::Measure(), Of(&Defaults::roofOverhang)),
      HeightRow(WallHeight, &Defaults::wallHeight, height),
      NumberSetting(WallThickness, SettingLimits::WallThickness(), Of(&Defaults::wallThickness)),
      NumberSetting(FloorDepth, LimitedField::Measure(), Of(&Defaults::floorDepth)),
      HeightRow(OpeningHeight, &Defaults::openingHeight, height),
      HeightRow(SillHeight, &Defaults::sillHeight, sill),

      LoadRow(FloorLoad, &Gravity::floor),
      LoadRow(ExteriorWallLoad, &Gravity::exteriorWall),
      LoadRow(InteriorWallLoad, &Gravity::interiorWall),
      LoadRow(CeilingLoad, &Gravity::ceiling).ShownIf(isForShearWalls),
      LoadRow(RoofLoad, &Gravity::roof),
      LoadRow(SnowLoad, &Gravity::snow),
      SettingRow{.control = SnowShare,
                 .describe =
                     [](const auto& draft) {
                       return ShowText(SnowShare,
                                       Format("%g", draft.settings.buildingDefaults.gravity.snowShare * 100));
                     },
                 .apply = [](auto& draft, const auto& entry) -> Refusal {
                   float percent = 0;
                   if (Refusal refusal = RefuseShare(entry)) return refusal;
                   if (Refusal refusal = TakeQuantity(entry, {.atLeast = 0, .atMost = 100}, percent)) return refusal;
                   draft.settings.buildingDefaults.gravity.snowShare = percent / 100;
                   return {};
                 }}
          .In(IsUSA),

      LoadRow(LiveLoad, &Gravity::floorLive).In(IsCanada).ShownIf(generatesAlone),
      NumberSetting(ComponentArea, {.kind = Quantity::Area, .above = 0}, Of(&Gravity::area))
          .In(IsCanada)
          .ShownIf(generatesAlone),

      SiteRow(DefaultsPage::Importance, ListImportance, &Defaults::importance).EnabledIf(isForShearWalls),
      WindSpeedRow().In(IsUSA),
      SiteRow(Exposure, ListExposures, &Defaults::exposure).In(IsUSA),
      ProvinceRow().In(IsCanada),
      LocationRow().In(IsCanada),
      LocationWindRow().In(IsCanada),
      ResetWallsRow().ShownIf(hasStandardWalls),
      StandardWallRow(StandardWall, 0).ShownIf(hasStandardWalls).ShownIf(isForShearWalls),
      TopStoreyWallRow().ShownIf(hasStandardWalls).ShownIf(isForShearWalls).In(IsCanada),
      StandardWallRow(InteriorStandardWall, 1).ShownIf(hasStandardWalls).In(IsCanada),
      StandardMemberRow(
          StandardBeam, 0, [](Defaults & own) -> auto& { return own.standardBeams[0]; }),
      StandardMemberRow(
          StandardColumn, 1, [](Defaults & own) -> auto& { return own.standardColumn; }),
      StandardMemberRow(
          StandardArea, 2, [](Defaults & own) -> auto& { return own.standardAreas[0]; }),
  };
}
