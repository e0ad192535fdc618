// The settings for what the views and the report show besides loads.
#include <algorithm>
#include <optional>
#include <utility>

#include "common/edition/Program.h"
#include "common/text/Spelling.h"
#include "layoutapp/choices/settings/SettingForms.h"

using namespace OptionsPage;

namespace {

constexpr PlanSwitch planSwitches[] = {PlanSwitch::WallNames,     PlanSwitch::Key,         PlanSwitch::RoofOutline,
                                       PlanSwitch::StandardWall,  PlanSwitch::DesignGroup, PlanSwitch::LoadCentre,
                                       PlanSwitch::RigidityCentre};
constexpr ElevationSwitch elevationSwitches[] = {
    ElevationSwitch::WallNames,         ElevationSwitch::Sheathing,    ElevationSwitch::ForceKey,
    ElevationSwitch::Framing,           ElevationSwitch::BlockRoofs,   ElevationSwitch::RoofPanels,
    ElevationSwitch::StandardWall,      ElevationSwitch::DesignGroup,  ElevationSwitch::Dimensions,
    ElevationSwitch::OpeningDimensions, ElevationSwitch::SegmentNames, ElevationSwitch::SegmentValues};
constexpr ElevationSwitch forceTransferSwitches[] = {ElevationSwitch::ForceTransferRegions, ElevationSwitch::Straps};
constexpr ReportSwitch reportSwitches[] = {ReportSwitch::DesignSettings,
                                           ReportSwitch::Site,
                                           ReportSwitch::Storeys,
                                           ReportSwitch::Blocks,
                                           ReportSwitch::Materials,
                                           ReportSwitch::ShearLines,
                                           ReportSwitch::Cladding,
                                           ReportSwitch::ShearResults,
                                           ReportSwitch::Pieces,
                                           ReportSwitch::Deflection,
                                           ReportSwitch::HolddownDisplacement,
                                           ReportSwitch::WindDrift,
                                           ReportSwitch::SeismicDrift};

// Returns the option that is switched off when `name` is switched on: a view shows either the
// standard wall or the design group of a wall.
template <class Name>
std::optional<Name> GetOther(Name name) {
  if (name == Name::StandardWall) return Name::DesignGroup;
  if (name == Name::DesignGroup) return Name::StandardWall;
  return {};
}

// Makes the row for one option of a view or of the report. `get` returns all options of that view or report.
template <class Name, class Get>
SettingRow SwitchRow(int first, Name name, Get get) {
  SettingRow row =
      CheckSetting(first + static_cast<int>(name), [=](auto& s) -> decltype(auto) { return get(s)[name]; });
  row.apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    auto& switches = get(draft.settings);
    switches[name] = entry.checked;
    if constexpr (requires { Name::DesignGroup; })
      if (const auto other = GetOther(name); other && entry.checked) switches[*other] = false;
    if constexpr (std::is_same_v<Name, ElevationSwitch>)
      // The roofs of blocks are drawn by their panels, so the panels have to be on.
      if (name == Name::BlockRoofs && entry.checked) switches[Name::RoofPanels] = true;
    return {};
  };
  return row;
}

// The options that the program for braced walls hides, because it has neither loads nor results.
constexpr int NotForBracedWalls[] = {FirstPlan + static_cast<int>(PlanSwitch::DesignGroup),
                                     FirstPlan + static_cast<int>(PlanSwitch::LoadCentre),
                                     FirstPlan + static_cast<int>(PlanSwitch::RigidityCentre),
                                     FirstPlan + static_cast<int>(PlanSwitch::Columns),
                                     FirstElevation + static_cast<int>(ElevationSwitch::Members),
                                     FirstElevation + static_cast<int>(ElevationSwitch::DesignGroup),
                                     FirstElevation + static_cast<int>(ElevationSwitch::SegmentNames),
                                     FirstElevation + static_cast<int>(ElevationSwitch::SegmentValues),
                                     FirstReport + static_cast<int>(ReportSwitch::DesignSettings),
                                     FirstReport + static_cast<int>(ReportSwitch::ShearResults),
                                     FirstReport + static_cast<int>(ReportSwitch::Cladding),
                                     FirstReport + static_cast<int>(ReportSwitch::Pieces),
                                     FirstReport + static_cast<int>(ReportSwitch::Deflection),
                                     FirstReport + static_cast<int>(ReportSwitch::HolddownDisplacement),
                                     FirstReport + static_cast<int>(ReportSwitch::SeismicDrift),
                                     FirstReport + static_cast<int>(ReportSwitch::WindDrift),
                                     LoadSigns};

SettingRow CallIf(SettingRow::Condition condition, const char* caption, SettingRow row) {
  row.describe = [=, describe = row.describe](const LayoutSettingsDraft& draft) {
    return condition(draft) ? describe(draft).WithCaption(caption) : describe(draft);
  };
  return row;
}

// Captions that are spelled differently in the two countries. The form itself can hold only one spelling.
constexpr std::pair<int, const char*> SpelledCaptions[] = {
    {FirstPlan + static_cast<int>(PlanSwitch::LoadCentre), "Center of loads"},
    {FirstPlan + static_cast<int>(PlanSwitch::RigidityCentre), "Center of rigidity"},
    {FirstReport + static_cast<int>(ReportSwitch::Storeys), "Storey data"},
    {FirstReport + static_cast<int>(ReportSwitch::WindDrift), "Storey drift - wind"},
    {FirstReport + static_cast<int>(ReportSwitch::SeismicDrift), "Storey drift - seismic"}};

SettingRow Spell(SettingRow row) {
  for (const auto& [control, caption] : SpelledCaptions)
    if (row.control == control)
      row.describe = [caption = caption, describe = row.describe](const LayoutSettingsDraft& draft) {
        return describe(draft).WithCaption(SpellForCountry(caption));
      };
  return row;
}

bool DrawsFraming(const LayoutSettingsDraft& draft) {
  return draft.features.framing;
}
// True if there are columns to show: drawn ones, or those that the design of the walls asks for.
bool HasPosts(const LayoutSettingsDraft& draft) {
  return draft.features.framing || draft.features.design;
}

}  // namespace

SettingRows GetOptionRows() {
  const auto plan = [](auto& s) -> auto& {
    return s.options.plan;
  };
  const auto elevation = [](auto& s) -> auto& {
    return s.options.elevation;
  };
  const auto report = [](auto& s) -> auto& {
    return s.options.report;
  };
  SettingRows rows;
  for (const PlanSwitch name : planSwitches) rows.push_back(Spell(SwitchRow(FirstPlan, name, plan)));
  for (const ElevationSwitch name : elevationSwitches)
    rows.push_back(SwitchRow(FirstElevation, name, elevation).EnabledIf([name](const LayoutSettingsDraft& draft) {
      return name != ElevationSwitch::RoofPanels || !draft.settings.options.elevation[ElevationSwitch::BlockRoofs];
    }));
  for (const ElevationSwitch name : forceTransferSwitches)
    rows.push_back(SwitchRow(FirstElevation, name, elevation).In(IsUSA));
  rows.push_back(CallIf(DrawsFraming, "Columns", SwitchRow(FirstPlan, PlanSwitch::Columns, plan)).ShownIf(HasPosts));
  rows.push_back(
      CallIf(DrawsFraming, "Beams and columns", SwitchRow(FirstElevation, ElevationSwitch::Members, elevation))
          .ShownIf(HasPosts));
  for (const ReportSwitch name : reportSwitches) {
    SettingRow row = Spell(SwitchRow(FirstReport, name, report));
    rows.push_back(name == ReportSwitch::Pieces ? std::move(row).In(IsUSA)
                                                : std::move(row));  // the Canadian report always lists wall segments
  }
  rows.push_back(CheckSetting(
      LoadSigns, [](auto& s) -> auto& { return s.options.showLoadSigns; }));
  rows.push_back(CheckSetting(
      StepHelp, [](auto& s) -> auto& { return s.options.stepHelp; }));
  for (SettingRow& row : rows)
    if (std::ranges::find(NotForBracedWalls, row.control) != std::end(NotForBracedWalls))
      row = std::move(row).ShownIf([](const auto&) { return !IsForBracedWalls(); });
  return rows;
}
