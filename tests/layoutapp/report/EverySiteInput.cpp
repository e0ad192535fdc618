// Goes through the controls of the site dialog and of the form for openings. Each has to change the design of a house
// or a line of its report, or is listed here with the reason why it doesn't.
#include <gtest/gtest.h>

#include <set>

#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "tests/layoutapp/report/EveryInput.h"

namespace {

class EveryHouseInput : public EveryInput {};
INSTANTIATE_TEST_SUITE_P(Countries, EveryHouseInput, testing::Values(REGION::USA, REGION::Canada));

// Returns an entry that differs from the one shown. Nothing for fields that only show something, and for
// the chosen one of several radio buttons.
std::optional<FieldEntry> MakeOtherEntry(const FieldState& field) {
  if (field.checked) return FieldEntry{.control = field.control, .checked = !*field.checked};
  if (field.choices && !field.editable) {
    const int other = field.choices->selected == 0 ? 1 : 0;
    if (std::ssize(field.choices->texts) <= other) return {};
    return FieldEntry{
        .control = field.control, .text = field.choices->texts[static_cast<size_t>(other)], .index = other};
  }
  if (!field.text) return {};
  const bool leastWind = field.control == SiteForm::MinimumWall || field.control == SiteForm::MinimumRoof;
  const char* text = leastWind                                 ? "20"
                     : field.control == SiteForm::InternalGust ? "1.4"
                     : field.control == SiteForm::Case2Share   ? "70"
                                                               : "0.7";
  return FieldEntry{.control = field.control, .text = text};
}

TEST_P(EveryHouseInput, OfTheSiteChangesTheReport) {
  // These controls only enable or fill another field, or load generation overwrites their values.
  const std::set<int> onlyHelp{SiteForm::ComputeOpenings, SiteForm::Openings,  SiteForm::EnteredFa,
                               SiteForm::EnteredFv,       SiteForm::DesignRun, SiteForm::FrequentRun};
  ReportHouse house;
  WBuildingSite& site = house.content.structure.site;
  site.wind.topography = Topography::Escarpment;  // several fields are offered only with an escarpment
  site.wind.flexible = IsUSA();
  if (IsCanada()) site.wind.exposure = 1;  // rough terrain, whose extent can be entered
  site.seismic.periodByProgram = false;
  site.seismic.period = {0.3f, 0.3f};
  settings_.design = house.settings;
  const std::string before = Print(house);
  int entries = 0;
  for (const SiteRows& rows : {GetWindRows(), GetSeismicRows()})
    for (const SiteRow& row : rows) {
      SiteDraft draft(house.content.structure, settings_);
      const FieldState field = *FindField(DescribeSite(rows, draft), row.control);
      const auto entry = row.apply && field.IsOffered() ? MakeOtherEntry(field) : std::nullopt;
      if (!entry || onlyHelp.contains(row.control)) continue;
      const Refusal refusal = ApplySite(rows, draft, *entry);
      EXPECT_FALSE(refusal) << row.control << ": " << refusal.value_or("");
      if (draft.GetResult() == site) continue;  // this radio button was chosen already
      ReportHouse changed = house;
      changed.content.structure.site = draft.GetResult();
      EXPECT_TRUE(Describe(changed.Write()) != before || Print(changed) != before) << row.control;
      ++entries;
    }
  EXPECT_GT(entries, IsUSA() ? 40 : 15);
}

TEST_P(EveryHouseInput, OfOpeningsChangesTheReport) {
  // A control of the form for openings, and the entry that is tried in it. The list below has all controls except
  // NotCounted, which only changes how the enclosure of the building is found.
  struct Input {
    int control;
    const char* text;  // what is entered; "+" ticks a box
  };
  const Input inputs[] = {{OpeningForm::Start, IsUSA() ? "5" : "1.5"},
                          {OpeningForm::Width, IsUSA() ? "2" : "0.6"},
                          {OpeningForm::Bottom, IsUSA() ? "1" : "0.3"},
                          {OpeningForm::Height, IsUSA() ? "2" : "0.6"},
                          {OpeningForm::AsWallEnds, "+"},
                          {OpeningForm::EndStuds[0], "4"},
                          {OpeningForm::EndStuds[1], "4"},
                          {OpeningForm::Holddown[0], "None"},
                          {OpeningForm::Holddown[1], "None"},
                          {OpeningForm::ThroughFloor[0], "+"},
                          {OpeningForm::ThroughFloor[1], "+"}};
  ReportHouse house;
  int wall = 0;
  while (house.content.structure.walls[wall]->openings.empty()) ++wall;
  house.SetWallTypes(WallType::Segmented);
  house.content.structure.walls[wall]->SetOpeningsFollowHolddowns(false);
  for (WOpeningSide& side : house.content.structure.walls[wall]->openings[0].sides) side.holddown = DefaultRestraint;
  house.holddown.id = 1;
  house.holddown.displacements = {{.capacity = 1e6f, .displacement = 2}};
  // The end of the wall has no hold-down, but the sides of the opening have one. Otherwise, the
  // control AsWallEnds would change nothing.
  house.content.structure.walls[wall]->ends[0].holddown = NoRestraint;
  ReportHouse first = house;
  const std::string before = Print(first);
  for (const Input& each : inputs) {
    ReportHouse changed = house;
    LayoutEditor editor(changed.content);
    editor.Select({.walls = {wall}, .opening = 0});
    LayoutInput input{editor, settings_, GetLayoutFeatures()};
    OpeningChoices choices;
    const FieldEntry entry = Enter(DescribeOpenings(input, choices), each.control, each.text);
    const Refusal refusal = ApplyOpenings(input, choices, entry);
    EXPECT_FALSE(refusal) << each.control << ": " << refusal.value_or("");
    EXPECT_TRUE(Print(changed) != before) << each.control;
  }
}

}  // namespace
