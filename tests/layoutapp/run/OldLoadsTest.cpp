// Goes through the controls of the forms with a house that has loads. If new loads would be greater after an entry, or
// would hold down less, no design may pass with the existing ones.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <set>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/FollowSite.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/document/ApplySettings.h"
#include "platform/core/AskUser.h"
#include "tests/building/PlainHouse.h"
#include "tests/common/text/OwnFields.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

class OldLoads : public testing::TestWithParam<REGION> {
 protected:
  OldLoads() {
    LayoutContent& content = first_;
    content.structure = Build({.levels = 2, .roof = WRoofStyle::Gable, .overhang = 12});
    WStructure& house = content.structure;
    const LayoutDesignSettings& design = content.settings.design;
    house.site = WBuildingSite();
    if (IsCanada())
      FollowSite(house.site, SiteEntry::Location, {design, SiteFacts(), FindLocation("Vancouver (City Hall)")});
    house.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
    house.site.wind.exposure = IsUSA() ? 2 : 0;
    house.site.wind.pressure = 0.45f;
    house.site.seismic.R.fill(IsUSA() ? 6.5f : 3);
    house.site.seismic.Cd.fill(4);
    for (int i = 0; i < house.walls.GetSize(); ++i) {
      WShearWall& wall = *house.walls[i];
      wall.sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;
      wall.sides[1].sheathing.material = SheathingMaterial::NoSheathing;
      const WLine base = wall.GetBaseLine();
      const auto at = [&](float distance, float height) {
        WPoint place = base.GetPointAtPlanDistance(ToInternalLength(distance, Imperial, Scale::Inch));
        place.z = wall.GetBaseElevation() + ToInternalLength(height, Imperial, Scale::Inch);
        return place;
      };
      wall.AddOpening(at(100, 80), at(136, 36), {WOpeningSide(1), WOpeningSide(1)});
    }
    content.generationPreferences = WLoadGenerationPreferences(content.settings.buildingDefaults.gravity);
    content.generationPreferences.levels = {1, 2};
    content.progress.wallsSetUp = content.progress.roofsSetUp = content.progress.allLevelsSetUp = true;
    content.progress.hasBlocks = true;
    content.level = 1;
    Generate(content);
    content.progress.loadsGenerated = true;
    EXPECT_TRUE(FindUnsafe(content).empty() && Passes(content));
  }

  static void Generate(LayoutContent& content) {
    GenerationInput input{.settings = content.settings, .preferences = content.generationPreferences};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(content.structure, input, progress);
    content.structure = *made.structure;
    content.settings.design.woodOnlySeismic = made.woodOnlySeismic;
  }

  // Returns the dead load on each line of each level.
  static std::map<std::tuple<int, WLineOrientation, long>, double> SumDead(const WStructure& structure) {
    std::map<std::tuple<int, WLineOrientation, long>, double> sums;
    for (const WLoad* load : structure.loads)
      if (load->GetLoadType() == WLoadType::Dead)
        sums[{load->GetLevel(), load->GetLineOrientation(), std::lround(load->GetConstant())}] += load->GetTotal();
    return sums;
  }
  // The greatest force on each face of each level.
  using Forces = std::map<std::tuple<WLoadType, int, WFaceIndex>, double>;
  static Forces Sum(const WStructure& structure) {
    std::map<std::tuple<WLoadType, int, WFaceIndex, WWindSide, WLateralCase, WLoadPattern>, double> sums;
    for (const WLoad* load : structure.loads)
      if (load->GetLoadType() == WLoadType::WindShear || load->GetLoadType() == WLoadType::Seismic ||
          load->GetLoadType() == WLoadType::WindCladding)
        sums[{load->GetLoadType(), load->GetLevel(), load->GetFace(), load->GetWindSide(), load->GetCaseSlot(),
              load->GetPattern()}] += load->GetTotal();
    Forces forces;
    for (const auto& [key, sum] : sums) {
      double& most = forces[{std::get<0>(key), std::get<1>(key), std::get<2>(key)}];
      most = std::max(most, std::abs(sum));
    }
    return forces;
  }

  static std::string FindUnsafe(const LayoutContent& content) {
    LayoutContent anew = content;
    Generate(anew);
    const Forces then = Sum(content.structure), now = Sum(anew.structure);
    for (const auto& [key, force] : now) {
      const auto found = then.find(key);
      const double former = found == then.end() ? 0 : found->second;
      if (force > 1.02 * former + 1)
        return Format("%s on level %d, face %d: %.0f, now %.0f", GetLoadKindName(std::get<0>(key)), std::get<1>(key),
                      static_cast<int>(std::get<2>(key)), former, force);
    }
    const auto weights = SumDead(anew.structure);
    for (const auto& [place, weight] : SumDead(content.structure)) {
      const auto found = weights.find(place);
      if (weight > 1.02 * (found == weights.end() ? 0 : found->second) + 1)
        return Format("dead load of %.0f on level %d", weight, std::get<0>(place));
    }
    return {};
  }

  static bool Passes(const LayoutContent& content) {
    DesignInput input{.settings = content.settings};
    WProgress progress;
    const RunFindings ofLoads = CheckGeneratedLoads(content.structure, content.settings.design);
    return std::ranges::none_of(
        DesignBuilding(content.structure, input, progress).findings, [&](const RunFinding& finding) {
          return finding.severity == RunFinding::Severity::Failure && HasFinding(ofLoads, finding.code);
        });
  }

  void Check(const LayoutContent& content, const std::string& what) {
    const std::string unsafe = FindUnsafe(content);
    if (unsafe.empty()) return;
    ++unsafe_;
    EXPECT_FALSE(Passes(content)) << what << ": " << unsafe;
  }

  // Returns entries that differ from the one shown.
  static std::vector<FieldEntry> MakeEntries(const FieldState& field) {
    std::vector<FieldEntry> entries;
    if (!field.IsOffered() || field.control == 0) return entries;
    if (field.checked) return {{.control = field.control, .checked = !*field.checked}};
    if (field.choices && !field.editable.value_or(false)) {
      for (int i = 0; i < std::min<int>(static_cast<int>(field.choices->texts.size()), 6); ++i)
        if (i != field.choices->selected)
          entries.push_back(
              {.control = field.control, .text = field.choices->texts[static_cast<size_t>(i)], .index = i});
      return entries;
    }
    if (field.text)
      for (const char* text : {"0.5", "3", "50"}) entries.push_back({.control = field.control, .text = text});
    return entries;
  }

  // Tries other entries in each field of a form while the given objects are selected. If the existing loads are too
  // small after an entry, no design may pass with them.
  void CheckForm(const char* name, const LayoutSelection& selection, LayoutAction action,
                 const std::function<FieldStates(LayoutInput&)>& describe,
                 const std::function<Refusal(LayoutInput&, const FieldEntry&)>& apply) {
    first_.action = action;
    LayoutContent shown = first_;
    LayoutEditor showing(shown);
    showing.Select(selection);
    const LayoutSettings settings = SettingsFor(LayoutSettings(), first_.settings);
    LayoutInput showingInput{showing, settings, GetLayoutFeatures()};
    const FormFiles files{action == LayoutAction::Walls        ? "tolvane/forms/walls"
                          : action == LayoutAction::Openings   ? "tolvane/forms/openings"
                          : action == LayoutAction::Generation ? "tolvane/forms/loads"
                                                               : "tolvane/forms/structure"};
    for (const FieldState& field : describe(showingInput))
      for (const FieldEntry& entry : IsInput(files, field) ? MakeEntries(field) : std::vector<FieldEntry>()) {
        LayoutContent content = first_;
        LayoutEditor editor(content);
        editor.Select(selection);
        LayoutInput input{editor, settings, GetLayoutFeatures()};
        if (apply(input, entry)) continue;
        Check(content, Format("%s %d %s %d %d", name, entry.control, entry.text, entry.index, int(entry.checked)));
      }
  }

  Country country_{GetParam()};
  TolvaneTexts texts_;
  ScriptedUser user_;
  LayoutContent first_;
  int unsafe_ = 0;  // number of entries after which the loads are too small
};
INSTANTIATE_TEST_SUITE_P(Countries, OldLoads, testing::Values(REGION::USA, REGION::Canada));

TEST_P(OldLoads, FailAfterAnEntryForTheSite) {
  const LayoutSettings settings = SettingsFor(LayoutSettings(), first_.settings);
  for (const SiteRows& rows : {GetWindRows(), GetSeismicRows()})
    for (const SiteRow& row : rows) {
      const SiteDraft shown(first_.structure, settings);
      for (const FieldEntry& entry : MakeEntries(*FindField(DescribeSite(rows, shown), row.control))) {
        SiteDraft draft(first_.structure, settings);
        if (!row.apply || ApplySite(rows, draft, entry)) continue;
        LayoutContent content = first_;
        LayoutEditor editor(content);
        editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& changed) -> Refusal {
          changed.structure.site = draft.GetResult();
          return {};
        });
        Check(content, Format("site %d %s %d", entry.control, entry.text, int(entry.checked)));
      }
    }
  EXPECT_GT(unsafe_, 10);
}

TEST_P(OldLoads, FailAfterAChangeOfTheSettings) {
  for (const auto page : {GetDesignRows, GetHolddownRows, GetDefaultsRows}) {
    LayoutSettingsDraft shown{.settings = SettingsFor(LayoutSettings(), first_.settings)};
    shown.structure = &first_.structure;
    for (const FieldState& field : Describe(page(), shown))
      for (const FieldEntry& entry : MakeEntries(field)) {
        LayoutSettingsDraft draft = shown;
        if (Apply(page(), draft, entry)) continue;
        LayoutContent content = first_;
        LayoutEditor editor(content);
        editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& changed) -> Refusal {
          ApplySettings(changed, draft.settings.GetSaved(), [](const std::string&) {});
          return {};
        });
        Check(content, Format("setting %d %s %d %d", entry.control, entry.text, entry.index, int(entry.checked)));
      }
  }
  EXPECT_GT(unsafe_, 5);
}

TEST_P(OldLoads, FailAfterAnEntryInAForm) {
  const auto checkSubject = [&](const char* name, const LayoutSubject& subject, const LayoutSelection& selection,
                                LayoutAction action) {
    CheckForm(
        name, selection, action, [&](LayoutInput& input) { return subject.describe(input); },
        [&](LayoutInput& input, const FieldEntry& entry) { return subject.apply(input, entry); });
  };
  checkSubject("block", BlockInput, {.block = 0}, LayoutAction::Blocks);
  checkSubject("level", LevelInput, {.block = 0}, LayoutAction::Blocks);
  checkSubject("diaphragm", DiaphragmInput, {.block = 0}, LayoutAction::Blocks);
  checkSubject("roof", RoofInput, {.block = 0}, LayoutAction::Roofs);
  WallFormChoices walls;
  CheckForm(
      "wall", {.walls = {0}}, LayoutAction::Walls, [&](LayoutInput& input) { return DescribeWalls(input, walls); },
      [&](LayoutInput& input, const FieldEntry& entry) { return ApplyWalls(input, walls, entry); });
  OpeningChoices openings;
  CheckForm(
      "opening", {.walls = {0}, .opening = 0}, LayoutAction::Openings,
      [&](LayoutInput& input) { return DescribeOpenings(input, openings); },
      [&](LayoutInput& input, const FieldEntry& entry) { return ApplyOpenings(input, openings, entry); });
  GenerationChoices generation;
  CheckForm(
      "generation", {}, LayoutAction::Generation, [&](LayoutInput& input) { return DescribeGeneration(input); },
      [&](LayoutInput& input, const FieldEntry& entry) { return ApplyGeneration(input, generation, entry); });
  EXPECT_GT(unsafe_, 30);
}

}  // namespace
