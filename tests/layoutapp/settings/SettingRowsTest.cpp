#include <gtest/gtest.h>

#include "building/generation/LoadSources.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteRules.h"
#include "building/structure/StoreyEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/Program.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/units/AreaLoads.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/NewBuilding.h"
#include "layoutapp/document/SettingsParts.h"
#include "layoutapp/files/LayoutFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"
#include "tests/building/SmallBuilding.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/platform/core/TestFolder.h"

namespace {

struct Page {
  unsigned part;
  SettingRows rows;
};
std::vector<Page> GetPages() {
  return {{SettingsPart::Design, GetDesignRows()},
          {SettingsPart::Defaults, GetDefaultsRows()},
          {SettingsPart::Holddowns, GetHolddownRows()},
          {SettingsPart::Loads, GetLoadRows()},
          {SettingsPart::PlanView, GetViewRows(LayoutViewSettings::Plan)},
          {SettingsPart::ElevationView, GetViewRows(LayoutViewSettings::Elevation)},
          {SettingsPart::Options, GetOptionRows()}};
}

// Returns all entries by which a user can change the value of this control.
std::vector<FieldEntry> GetEntries(const FieldState& field) {
  std::vector<FieldEntry> entries;
  if (field.checked) entries.push_back({.control = field.control, .checked = !*field.checked});
  if (field.choices)
    for (int i = 0; i < std::ssize(field.choices->texts); ++i)
      if (i != field.choices->selected) entries.push_back({field.control, field.choices->texts[i], i});
  if (!field.choices && field.text)
    for (const char* typed : {"1", "2", "10", "100", "500"})
      entries.push_back({.control = field.control, .text = typed});
  return entries;
}

// True if another control can switch this one off. That is so for radio buttons, and for
// options of which at least one has to stay on.
bool CanBeSwitchedOff(const SettingRows& rows, const LayoutSettingsDraft& first, int control) {
  for (const FieldState& other : Describe(rows, first))
    for (const FieldEntry& entry : GetEntries(other)) {
      LayoutSettingsDraft draft = first;
      if (!Apply(rows, draft, entry) && FindField(Describe(rows, draft), control)->checked == false) return true;
    }
  return false;
}

class SettingPages : public testing::TestWithParam<REGION> {
 protected:
  RegionScope region_{GetParam()};
  SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  TolvaneTexts texts_;
};
INSTANTIATE_TEST_SUITE_P(Countries, SettingPages, testing::Values(REGION::Canada, REGION::USA));

// Every enabled control has to change the settings of its own page, and no others. The form then has to show the
// change, and the next start of the program has to restore it.
TEST_P(SettingPages, EachControlChangesASettingThatIsRestored) {
  ScriptedUser user;
  const LayoutSettings initial;
  for (const Page& page : GetPages()) {
    const LayoutSettingsDraft first{.standardWalls = {"Exterior", "Interior"}};
    for (const FieldState& field : Describe(page.rows, first)) {
      const bool takes = std::ranges::any_of(
          page.rows, [&](const SettingRow& row) { return row.control == field.control && row.apply; });
      if (!field.IsOffered() || !takes || GetEntries(field).empty()) continue;  // a button has no value
      bool changed = false;
      for (const FieldEntry& entry : GetEntries(field)) {
        LayoutSettingsDraft draft = first;
        if (Apply(page.rows, draft, entry) || draft.settings == initial) continue;
        changed = true;
        const FieldStates after = Describe(page.rows, draft);
        EXPECT_NE(*FindField(after, field.control), field) << field.control;

        LayoutSettings others = draft.settings, read = initial;
        CopyParts(page.part, initial, others);
        others.elevation.gridSpacing = initial.elevation.gridSpacing;
        others.plan.gridSpacing = initial.plan.gridSpacing;
        others.plan.gridInterval = initial.plan.gridInterval,
        others.elevation.gridInterval = initial.elevation.gridInterval;
        EXPECT_EQ(others, initial) << field.control;

        Profile profile("/nowhere.ini");
        SaveParts(page.part, draft.settings, profile);
        read.LoadAllFromProfile(profile);
        LayoutSettingsDraft next = first;
        next.settings = read;
        EXPECT_EQ(*FindField(Describe(page.rows, next), field.control), *FindField(after, field.control))
            << field.control << " " << entry.text;
        break;
      }
      EXPECT_TRUE(changed || (field.checked == true && CanBeSwitchedOff(page.rows, first, field.control)))
          << field.control;
    }
  }
  EXPECT_TRUE(user.asked.empty());
}

// A building with a wall height of 32,768 ft could once be saved, but not opened again.
TEST_P(SettingPages, WhateverIsTypedCanBeSavedAndOpened) {
  const TestFolder folder;
  const std::string path = folder / "House.qsw";
  for (const Page& page : GetPages())
    for (const FieldState& field : Describe(page.rows, {}))
      for (const char* typed : {"32768", "1e9", "1e-30", "-7"}) {
        LayoutSettingsDraft draft;
        if (!field.text || Apply(page.rows, draft, {.control = field.control, .text = typed})) continue;
        LayoutContent content;
        content.settings = draft.settings.GetSaved();
        WriteLayoutFile(path, content);
        EXPECT_NO_THROW(ReadLayoutFile(path, {})) << field.control << ": " << typed;
      }
}

TEST_P(SettingPages, TheLoadProgramHasOtherSettings) {
  LayoutSettingsDraft draft;
  draft.features.design = false;
  const SettingRows rows = GetDesignRows();
  EXPECT_TRUE(FindField(Describe(rows, draft), DesignPage::WholeNorthSouth)->shown);
  EXPECT_TRUE(FindField(Describe(rows, draft), DesignPage::WindMethod)->shown);
  for (const int ofWalls : {DesignPage::Deflection, DesignPage::WallsGroup, DesignPage::MoistureInService})
    EXPECT_FALSE(FindField(Describe(rows, draft), ofWalls)->shown) << ofWalls;
  if (IsCanada()) return;
  Apply(rows, draft, {.control = DesignPage::CodeOfLoads, .index = 1});
  const LayoutDesignSettings& design = draft.settings.design;
  EXPECT_EQ(design.windMethod, WWindMethod::General);
  EXPECT_EQ(design.seismicStandard, LoadStandard::UBC);
  EXPECT_EQ(design.deadLoadFactor, (ByForce{1, 0.9f}));
  EXPECT_FALSE(FindField(Describe(rows, draft), DesignPage::WindCase1)->enabled);
  EXPECT_FLOAT_EQ(draft.settings.buildingDefaults.gravity.snowShare, 0.25f);
  const SettingRows defaults = GetDefaultsRows();
  EXPECT_EQ(FindField(Describe(defaults, draft), DefaultsPage::Importance)->choices->texts[0], "Category 1. Essential");
  Apply(defaults, draft, {.control = DefaultsPage::Importance, .index = 1});
  Apply(rows, draft, {.control = DesignPage::CodeOfLoads, .index = 0});
  EXPECT_EQ(draft.settings.buildingDefaults.importance, 2);  // High, since only the UBC has the category Hazardous

  // For rigid diaphragms, the plan shows the chosen wind load case. For flexible ones, it always shows full loads.
  const SettingRows loads = GetLoadRows();
  const auto inPlan = [](LoadOption option) { return LoadsPage::FirstOption + static_cast<int>(option); };
  const auto showsPartial = [&] { return draft.settings.loadDisplay.Shows(LoadDisplay::Plan, LoadOption::Partial); };
  Apply(rows, draft, {.control = DesignPage::WindCase2, .checked = true});
  EXPECT_FALSE(showsPartial());
  Apply(loads, draft, {.control = inPlan(LoadOption::RigidDiaphragm), .checked = true});
  EXPECT_TRUE(showsPartial());
  Apply(rows, draft, {.control = DesignPage::WindCase1, .checked = true});
  EXPECT_FALSE(showsPartial());
  Apply(loads, draft, {.control = inPlan(LoadOption::Partial), .checked = true});
  EXPECT_TRUE(FindField(Describe(rows, draft), DesignPage::WindCase2)->checked.value());
  Apply(loads, draft, {.control = inPlan(LoadOption::FlexibleDiaphragm), .checked = true});
  EXPECT_FALSE(showsPartial());
  const WStructure low;  // too low for partial wind loads
  draft.structure = &low;
  Apply(loads, draft, {.control = inPlan(LoadOption::RigidDiaphragm), .checked = true});
  EXPECT_FALSE(showsPartial());
}

// Defaults for loads and framing are only shown in programs that use them.
TEST_P(SettingPages, DefaultsForLoadsAndFramingAreShownInTheirProgramsOnly) {
  LayoutSettingsDraft draft{.standardFraming = {{{"Beam 1", "Beam 2"}, {"Column 1"}, {"Area 1", "Area 2"}}}};
  const SettingRows rows = GetDefaultsRows();
  EXPECT_FALSE(FindField(Describe(rows, draft), DefaultsPage::StandardBeam)->shown);
  draft.features.framing = draft.features.seventhLoadKind = true;
  EXPECT_EQ(FindField(Describe(rows, draft), DefaultsPage::ComponentArea)->shown, IsCanada());
  EXPECT_EQ(FindField(Describe(rows, draft), DefaultsPage::StandardBeam)->choices->selected, 0);
  EXPECT_FALSE(Apply(rows, draft, {DefaultsPage::StandardArea, "Area 2", 1}));
  EXPECT_EQ(draft.settings.buildingDefaults.standardAreas[0], "Area 2");
  EXPECT_EQ(FindField(Describe(rows, draft), DefaultsPage::StandardArea)->choices->selected, 1);
}

TEST_P(SettingPages, SavingOnePageAsDefaultLeavesTheOthers) {
  Profile profile("/nowhere.ini");
  SaveParts(SettingsPart::Holddowns, {}, profile);
  for (const char* section : {"Shearwall Design", "Building Defaults", "Load Display", "Plan View", "Layout Options",
                              "Company", "Project", "Format"})
    EXPECT_TRUE(profile.GetKeys(section).empty()) << section;
  EXPECT_FALSE(profile.GetKeys("Hold-downs").empty());
}

FieldState Enter(const SettingRows& rows, LayoutSettingsDraft& draft, int control, const std::string& text) {
  const FieldStates before = Describe(rows, draft);
  const Refusal refusal = Apply(rows, draft, MakeEntry(*FindField(before, control), text));
  EXPECT_FALSE(refusal) << refusal.value_or("");
  return *FindField(Describe(rows, draft), control);
}

// Standards write 0.2 for 20 %. The field takes percentages, so it refuses 0.2.
TEST_P(SettingPages, PercentagesRefuseFractions) {
  LayoutSettingsDraft draft;
  EXPECT_TRUE(Apply(GetDefaultsRows(), draft, {.control = DefaultsPage::SnowShare, .text = "0.2"}));
  EXPECT_FALSE(Apply(GetDefaultsRows(), draft, {.control = DefaultsPage::SnowShare, .text = "25"}));
  EXPECT_FLOAT_EQ(draft.settings.buildingDefaults.gravity.snowShare, 0.25f);
}

// The form takes the factor for the capacity of walls as a number like 0.8. So 80 is
// refused, although the report shows 80 %.
TEST_P(SettingPages, CapacityFactorsRefusePercentages) {
  LayoutSettingsDraft draft;
  const SettingRows rows = GetDesignRows();
  for (const int control : {DesignPage::WindCapacity, DesignPage::SeismicCapacity}) {
    EXPECT_TRUE(Apply(rows, draft, {.control = control, .text = "80"}));
    EXPECT_FALSE(Apply(rows, draft, {.control = control, .text = "0.8"}));
  }
  EXPECT_FLOAT_EQ(draft.settings.design.capacityFactor.wind, 0.8f);
}

TEST_P(SettingPages, RoofSlopesCanBeTypedAsARiseIn12) {
  LayoutSettingsDraft draft;
  Enter(GetDefaultsRows(), draft, DefaultsPage::RoofSlope, "6/12");
  EXPECT_NEAR(draft.settings.buildingDefaults.roofSlope, 26.565f, 0.001f);
}

class SettingsOfABuilding : public testing::Test {
 protected:
  TolvaneTexts texts_;
};

TEST_F(SettingsOfABuilding, DependentSettingsChangeTogether) {
  RegionScope canada(REGION::Canada);
  const SettingRows rows = GetDesignRows();
  LayoutSettingsDraft draft;
  const LayoutDesignSettings& design = draft.settings.design;
  EXPECT_FALSE(Apply(rows, draft, {.control = DesignPage::Deflection, .checked = false}));
  EXPECT_EQ(design.distribution, ForceSharing::ByCapacity);
  EXPECT_FALSE(design.distributeInLine);
  EXPECT_FALSE(FindField(Describe(rows, draft), DesignPage::ByStiffness)->enabled);

  Enter(rows, draft, DesignPage::Codes, "CSA O86-09 / NBC 2010");
  EXPECT_FALSE(design.douglasFirPlywood || design.logLogSpectrum);
  EXPECT_TRUE(FindField(Describe(rows, draft), DesignPage::DragStrutByCapacity)->shown);
  Enter(rows, draft, DesignPage::Codes, "CSA O86-24 / NBC 2020");
  EXPECT_TRUE(design.logLogSpectrum);
  EXPECT_FALSE(design.douglasFirPlywood);  // stays off: this option makes walls stronger, so only users may choose it
  EXPECT_FALSE(Apply(rows, draft, {.control = DesignPage::Deflection, .checked = true}));
  EXPECT_EQ(Enter(rows, draft, DesignPage::MoistureAtFabrication, "35").GetText(), ">= 28");
  EXPECT_FLOAT_EQ(design.moisture[LayoutDesignSettings::AtFabrication], 0.28f);
}

// After trying another option and returning to the first, the design settings have to be the same as before.
TEST_P(SettingPages, ReturningToAnOptionRestoresWhatTheOtherSwitchedOff) {
  const SettingRows rows = GetDesignRows();
  LayoutSettingsDraft draft;
  if (IsCanada())  // ticks two options that only recent Canadian codes have
    for (const int control : {DesignPage::LinearSpectrum, DesignPage::DouglasFir})
      Apply(rows, draft, {.control = control, .checked = true});
  const LayoutDesignSettings before = draft.settings.design;
  for (const int control : {DesignPage::ByCapacity, DesignPage::ByStiffness})
    Apply(rows, draft, {.control = control, .checked = true});
  if (IsUSA())
    for (const bool allowed : {false, true})
      Apply(rows, draft, {.control = DesignPage::AllowNarrow, .checked = allowed});
  if (IsCanada())
    for (const std::string& codes : {GetCanadianCodesName(2014, 2015), GetCanadianCodesName(2014, 2010),
                                     GetCanadianCodesName(before.o86Edition, before.nbcEdition)})
      Enter(rows, draft, DesignPage::Codes, codes);
  EXPECT_EQ(draft.settings.design, before);

  draft.settings.holddowns.addJoistDepth = false;
  Apply(GetHolddownRows(), draft, {.control = HolddownPage::AddJoistDepth, .checked = true});
  EXPECT_TRUE(draft.settings.holddowns.addJoistDepth);

  const auto tick = [&](bool on) {
    Apply(GetHolddownRows(), draft, {.control = HolddownPage::OwnShrinkage, .checked = on});
  };
  tick(true);
  draft.settings.holddowns.shrinkage = 0.03f;
  tick(false);
  EXPECT_FALSE(draft.settings.holddowns.shrinkage);
  tick(true);
  EXPECT_EQ(*draft.settings.holddowns.shrinkage, 0.03f);
}

// A moisture of 18 % is unseasoned by O86-09, but dry by later editions. If the user enters no moisture, the
// program assumes dry lumber for each edition.
TEST_F(SettingsOfABuilding, AnotherEditionKeepsTheMoistureThatWasChosen) {
  RegionScope canada(REGION::Canada);
  const SettingRows rows = GetDesignRows();
  constexpr auto AtFabrication = LayoutDesignSettings::AtFabrication;
  LayoutSettingsDraft draft;
  const LayoutDesignSettings& design = draft.settings.design;
  Enter(rows, draft, DesignPage::Codes, "CSA O86-09 / NBC 2010");
  EXPECT_FLOAT_EQ(design.moisture[AtFabrication], 0.15f);
  Enter(rows, draft, DesignPage::Codes, "CSA O86-19 / NBC 2020");
  EXPECT_FLOAT_EQ(design.moisture[AtFabrication], 0.19f);
  Enter(rows, draft, DesignPage::MoistureAtFabrication, "18");
  Enter(rows, draft, DesignPage::Codes, "CSA O86-09 / NBC 2010");
  EXPECT_FLOAT_EQ(design.moisture[AtFabrication], 0.18f);
  Enter(rows, draft, DesignPage::Codes, "CSA O86-19 / NBC 2020");

  Apply(rows, draft, {.control = DesignPage::Deflection, .checked = false});
  for (const bool dry : {true, false}) {
    Enter(rows, draft, DesignPage::MoistureAtFabrication, dry ? "Dry" : "Green");
    for (const char* codes : {"CSA O86-09 / NBC 2010", "CSA O86-14 / NBC 2010"}) {
      Enter(rows, draft, DesignPage::Codes, codes);
      EXPECT_EQ(design.IsDry(AtFabrication), dry) << codes;
    }
    Enter(rows, draft, DesignPage::Codes, "CSA O86-09 / NBC 2010");
    Enter(rows, draft, DesignPage::MoistureAtFabrication, dry ? "Unseasoned" : "Seasoned");
    Enter(rows, draft, DesignPage::Codes, "CSA O86-14 / NBC 2010");
    EXPECT_EQ(design.IsDry(AtFabrication), !dry);
  }
}

TEST_F(SettingsOfABuilding, TheVisibleAreaAndTheGridAreChecked) {
  RegionScope usa(REGION::USA);
  const SettingRows rows = GetViewRows(LayoutViewSettings::Plan);
  LayoutSettingsDraft draft;
  LayoutViewSettings& plan = draft.settings.plan;
  // The left limit of the visible area is -12 ft, so the area is now 96 ft wide. Its height has
  // to be 5/8 of the width, as in the window.
  Enter(rows, draft, ViewPage::Right, "84");
  EXPECT_FLOAT_EQ(plan.top, 48 * 12);
  plan.left = plan.right = plan.bottom = plan.top = 0;  // older files have no limits of the visible area
  Enter(rows, draft, ViewPage::Right, "80");
  EXPECT_FLOAT_EQ(plan.top, 50 * 12);

  // The limits of the visible area are typed one after the other, so they are
  // only compared when the user leaves the page.
  const auto findFault = [&] {
    const auto fault = FindFaultOfArea(draft, LayoutViewSettings::Plan);
    return fault ? fault->control : 0;
  };
  Enter(rows, draft, ViewPage::Left, "100");
  EXPECT_EQ(findFault(), ViewPage::Right);
  Enter(rows, draft, ViewPage::Right, "180");
  EXPECT_EQ(findFault(), 0);
  EXPECT_FLOAT_EQ(plan.top, 50 * 12);
  Enter(rows, draft, ViewPage::Bottom, "60");
  EXPECT_EQ(findFault(), ViewPage::Right);  // the new bottom has moved the right side beyond the left one
  Enter(rows, draft, ViewPage::Top, "110");
  EXPECT_EQ(findFault(), 0);
  plan.left = plan.right = plan.bottom = plan.top = 0;
  EXPECT_EQ(findFault(), 0);

  draft.gridOfBuilding = plan.gridSpacing = 2;
  const auto refuse = [&](const char* spacing) {
    const FieldStates fields = Describe(rows, draft);
    return Apply(rows, draft, MakeEntry(*FindField(fields, ViewPage::GridSpacing), spacing)).has_value();
  };
  ScriptedUser user{Answer::Cancel, Answer::Ok};
  EXPECT_TRUE(refuse("0.75") && refuse("3") && refuse("0.4"));
  EXPECT_TRUE(refuse("1"));  // refused: the user answers with Cancel
  EXPECT_FALSE(refuse("1"));
  EXPECT_EQ(plan.gridInterval, 120);
  EXPECT_FLOAT_EQ(draft.settings.elevation.gridSpacing, 1);
  // The former grid is allowed again, because nothing has been drawn on the finer one yet.
  EXPECT_FALSE(refuse("2"));
  EXPECT_EQ(plan.gridInterval, 60);

  // Resetting the page restores the original grid of 1 ft, unless something was drawn that isn't on this grid.
  for (const auto& [drawn, spacing] : {std::pair{0.5f, 0.5f}, {2.f, 1.f}, {1.5f, 1.5f}, {0.f, 1.f}}) {
    draft.gridOfBuilding = drawn;
    SetGridSpacing(plan, drawn > 0 ? drawn : 3);
    draft.Reset(SettingsPart::PlanView);
    EXPECT_FLOAT_EQ(plan.gridSpacing, spacing);
    EXPECT_FLOAT_EQ(plan.gridSpacing * plan.gridInterval, 60);
  }
}

// --- changes of the building by new settings ---

struct Applied {
  explicit Applied(const WStructure& structure) { content.structure = structure; }

  LayoutContent content;
  std::vector<std::string> told;

  void Apply(const std::function<void(LayoutSavedSettings&)>& change) {
    LayoutSavedSettings settings = content.settings;
    change(settings);
    ApplySettings(content, settings, [&](const std::string& notice) { told.push_back(notice); });
  }
};

TEST_F(SettingsOfABuilding, OnlyTheDefaultGridChangesWithTheUnits) {
  RegionScope canada(REGION::Canada);
  LayoutSettings settings, chosen;
  ASSERT_FLOAT_EQ(settings.plan.gridSpacing, 25);
  chosen.format.UnitSystem = Imperial;
  CopyParts(SettingsPart::Format, chosen, settings);
  EXPECT_FLOAT_EQ(settings.plan.gridSpacing, 3 * 25.4f);
  EXPECT_EQ(settings.elevation.gridSpacing, settings.plan.gridSpacing);
  settings.plan.gridSpacing = 50.8f;
  CopyParts(SettingsPart::Format, LayoutSettings(), settings);
  EXPECT_FLOAT_EQ(settings.plan.gridSpacing, 50.8f);
  // The plan and the elevation share one grid. So resetting the page of the elevation also resets the grid of the plan.
  CopyParts(SettingsPart::ElevationView, LayoutSettings(), settings);
  EXPECT_FLOAT_EQ(settings.plan.gridSpacing, 25);

  RegionScope us(REGION::USA);
  LayoutSettings american;
  ASSERT_FLOAT_EQ(american.plan.gridSpacing, 1);
  chosen.format.UnitSystem = Metric;
  CopyParts(SettingsPart::Format, chosen, american);
  EXPECT_FLOAT_EQ(american.plan.gridSpacing, 25 / 25.4f);
}

// Users often enter their defaults before they draw a new building. Its first storey and its site must then have
// the new defaults, and not the former ones.
TEST_F(SettingsOfABuilding, NewDefaultsApplyToABuildingThatIsNotDrawnYet) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    RegionScope scope(region);
    Applied applied({});
    WStructure& structure = applied.content.structure;
    BeginBuilding(applied.content);
    if (IsCanada())
      applied.Apply([](auto& settings) {
        settings.buildingDefaults.location = FindLocation("Québec");
        settings.design.nbcEdition = 2015;
      });
    const auto change = [&](float times) {
      applied.Apply([=](auto& settings) {
        BuildingDefaults& defaults = settings.buildingDefaults;
        for (float* value : {&defaults.wallHeight, &defaults.floorDepth, &defaults.windSpeed}) *value *= times;
        defaults.importance = static_cast<int>(times > 1 ? Importance::PostDisaster : Importance::Normal);
      });
    };
    change(1.25f);
    LayoutContent begun;
    begun.settings = applied.content.settings;
    BeginBuilding(begun);
    EXPECT_TRUE(structure.storeys == begun.structure.storeys && structure.site == begun.structure.site);
    EXPECT_FLOAT_EQ(structure.storeys[0].height, 1.25f * BuildingDefaults().wallHeight);
    EXPECT_EQ(structure.site.general.importance, Importance::PostDisaster);
    EXPECT_EQ(applied.told.size(), 0u);

    structure.blocks.AddNewBlock({0, 0}, {5000, 5000}, structure.storeys, 1, {});
    change(0.8f);
    EXPECT_TRUE(structure.storeys == begun.structure.storeys && structure.site == begun.structure.site);
    EXPECT_EQ(applied.told.size(), 1u);
  }
}

TEST_F(SettingsOfABuilding, NewFloorDepthRulesChangeAllButTypedBoltLengths) {
  RegionScope usa(REGION::USA);
  Applied applied(SmallBuilding(2).structure);
  WStructure& structure = applied.content.structure;
  structure.storeys[0].shrinkageLength = 13.75f, structure.storeys[0].boltLength = 20;
  structure.storeys[1].boltLength = 14.5f;
  applied.Apply([](auto& settings) { settings.holddowns.floorDepthAddend = 6; });
  // The shrinkage length is 0.925 x the floor depth of 10 in, plus 6 in from the settings.
  EXPECT_FLOAT_EQ(structure.storeys[0].shrinkageLength, 15.25f);
  EXPECT_FLOAT_EQ(structure.storeys[0].boltLength, 20);
  EXPECT_FLOAT_EQ(structure.storeys[1].boltLength, 16);  // 3/4 in more than the shrinkage length

  SetFloorDepth(structure, 1, 12);
  applied.Apply([](auto& settings) { settings.holddowns.floorDepthAddend = 8; });
  // The shrinkage length is 0.925 x 10 in, plus 8 in from the settings, plus 2 in for the deeper floor.
  EXPECT_FLOAT_EQ(structure.storeys[0].shrinkageLength, 19.25f);
  EXPECT_FLOAT_EQ(structure.storeys[0].boltLength, 22);  // the entered 20 in, and 2 in for the deeper floor
  for (const float factor : {0.1f, 0.925f})
    applied.Apply([=](auto& settings) { settings.holddowns.floorDepthFactor = factor; });
  EXPECT_FLOAT_EQ(structure.storeys[0].shrinkageLength, 19.25f);
}

TEST_F(SettingsOfABuilding, SnowLoadsFollowTheEditionUnlessTheyWereEntered) {
  RegionScope canada(REGION::Canada);
  LayoutSettingsDraft draft;
  BuildingDefaults& defaults = draft.settings.buildingDefaults;
  defaults.location = FindLocation("Wakefield");
  defaults.FollowLocation(2020);
  const auto getSnowOf2015 = [&] {
    Enter(GetDesignRows(), draft, DesignPage::Codes, "CSA O86-14 / NBC 2015");
    return InKilopascals(defaults.gravity.snow);
  };
  EXPECT_NEAR(getSnowOf2015(), 2.88, 0.001);
  Profile profile("/nowhere.ini");
  draft.settings.SaveAllToProfile(profile);
  draft.settings.LoadAllFromProfile(profile);
  EXPECT_NEAR(getSnowOf2015(), 2.88, 0.001);
  defaults.gravity.snow *= 2;
  EXPECT_NEAR(getSnowOf2015(), 2 * 2.88, 0.001);
}

// A user may save only the page with the code editions as defaults. The default snow
// load then has to follow the new edition.
TEST_F(SettingsOfABuilding, TheDefaultSnowLoadFollowsTheDefaultEdition) {
  RegionScope canada(REGION::Canada);
  LayoutSettings usual, chosen;
  usual.buildingDefaults.location = FindLocation("Wakefield");
  usual.buildingDefaults.FollowLocation(2020);
  chosen.design.nbcEdition = 2015;
  CopyParts(SettingsPart::Design, chosen, usual);
  EXPECT_NEAR(InKilopascals(usual.buildingDefaults.gravity.snow), 2.88, 0.001);
}

// The snow load of a new location has to be included in the next seismic loads, unless
// the user has entered another one for these.
TEST_F(SettingsOfABuilding, NewSnowLoadsAreUsedForTheNextSeismicLoads) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  LayoutContent& content = applied.content;
  content.generationPreferences = WLoadGenerationPreferences(content.settings.buildingDefaults.gravity);
  auto& weights = content.generationPreferences.gravityIntensities;
  const float entered = weights[0] = 2 * weights[0];
  applied.Apply([](auto& settings) {
    BuildingDefaults& defaults = settings.buildingDefaults;
    defaults.location = FindLocation("Québec");
    defaults.FollowLocation(2020);
    defaults.gravity.floor *= 3;
    defaults.gravity.area *= 2;
  });
  EXPECT_FLOAT_EQ(content.generationPreferences.wallWindLength, content.settings.buildingDefaults.gravity.area);
  const float snow = weights[static_cast<size_t>(GravityKind::Snow)];
  EXPECT_NEAR(InKilopascals(snow), 0.8 * 3.6 + 0.6, 0.001);
  EXPECT_FLOAT_EQ(weights[0], entered);
}

TEST_F(SettingsOfABuilding, ANewSnowShareOutdatesSeismicLoadsThatIncludeSnow) {
  RegionScope usa(REGION::USA);
  for (const bool weighed : {true, false}) {
    Applied applied(SmallBuilding().structure);
    LayoutContent& content = applied.content;
    WLoadGenerationPreferences& chosen = content.generationPreferences;
    chosen.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = weighed;
    chosen.gravityIntensities[static_cast<size_t>(GravityKind::Snow)] = 1;
    content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::Seismic);
    RecordLoadSources(content.structure, WLoadType::Seismic, content.settings, chosen);
    const float share = content.settings.buildingDefaults.gravity.snowShare;
    const auto isDoubtedWith = [&](float other) {
      applied.Apply([=](auto& settings) { settings.buildingDefaults.gravity.snowShare = other; });
      return content.structure.generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)];
    };
    EXPECT_EQ(isDoubtedWith(0.5f), weighed);
    EXPECT_FALSE(isDoubtedWith(share));
  }
}

TEST_F(SettingsOfABuilding, LoadsAreUpToDateAgainAfterReturningToTheirSettings) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  WStructure& structure = applied.content.structure;
  structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::Seismic);
  LayoutContent& content = applied.content;
  RecordLoadSources(structure, WLoadType::Seismic, content.settings, content.generationPreferences);
  const auto areOldWith = [&](bool logLog, bool pDelta) {
    applied.Apply([=](auto& settings) { settings.design.logLogSpectrum = logLog, settings.design.pDelta = pDelta; });
    return AreLoadsOutdated(structure, content.settings.design);
  };
  const LayoutDesignSettings made = content.settings.design;
  EXPECT_TRUE(areOldWith(!made.logLogSpectrum, made.pDelta));
  EXPECT_TRUE(areOldWith(!made.logLogSpectrum, !made.pDelta));
  EXPECT_TRUE(areOldWith(made.logLogSpectrum, !made.pDelta));
  EXPECT_FALSE(areOldWith(made.logLogSpectrum, made.pDelta));
}

TEST_F(SettingsOfABuilding, WindPressuresFollowTheEditionUnlessTheyWereEntered) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  WWindData& wind = applied.content.structure.site.wind;
  const auto choose = [&](int edition) {
    applied.Apply([=](auto& settings) {
      settings.buildingDefaults.location = FindLocation("Montréal (City Hall)");
      settings.design.nbcEdition = edition;
    });
  };
  choose(2015);
  EXPECT_FLOAT_EQ(wind.pressure, 0.42f);
  choose(2020);
  EXPECT_FLOAT_EQ(wind.pressure, 0.44f);
  float& acceleration = applied.content.structure.site.seismic.acceleration[0];
  EXPECT_FLOAT_EQ(acceleration, 0.802f);  // acceleration for site class D
  wind.pressure = 0.6f;
  applied.told.clear();
  choose(2015);
  EXPECT_FLOAT_EQ(wind.pressure, 0.6f);
  EXPECT_TRUE(applied.told.empty());
  acceleration = 1.5f;
  choose(2020);
  EXPECT_FLOAT_EQ(acceleration, 0.802f);
  EXPECT_EQ(applied.told.size(), 1u);  // a message that the entered acceleration is no longer used
  applied.Apply([](auto& settings) { settings.buildingDefaults.location = FindLocation("Québec"); });
  EXPECT_LT(wind.pressure, 0.6f);
  EXPECT_EQ(applied.told.size(), 2u);
}

// Who looks at the loads by another edition of the code and returns to the former one finds the entered accelerations.
TEST_F(SettingsOfABuilding, EnteredAccelerationsReturnWithTheirEdition) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  WSeismicData& seismic = applied.content.structure.site.seismic;
  const auto choose = [&](int edition, const char* place) {
    applied.Apply([=](auto& settings) {
      settings.buildingDefaults.location = FindLocation(place);
      settings.design.nbcEdition = edition;
    });
  };
  constexpr const char *Montreal = "Montréal (City Hall)", *Quebec = "Québec";
  choose(2020, Montreal);
  const WSeismicData::ByPeriod of2020 = seismic.acceleration, typed{0.7f, 0.6f, 0.4f, 0.2f, 0.05f},
                               typedFrequent{0.3f, 0.2f, 0.1f, 0.05f, 0.01f};
  seismic.acceleration = typed;
  seismic.frequentAcceleration = typedFrequent;
  choose(2015, Montreal);
  const WSeismicData::ByPeriod of2015 = seismic.acceleration;
  EXPECT_NE(of2015, typed);
  choose(2020, Montreal);
  EXPECT_EQ(seismic.acceleration, typed);
  EXPECT_EQ(seismic.frequentAcceleration, typedFrequent);

  // They were entered for this place and site class.
  choose(2015, Montreal);
  seismic.siteClass = SiteClass::C;
  choose(2020, Montreal);
  EXPECT_NE(seismic.acceleration, typed);
  seismic.siteClass = SiteClass::D;
  seismic.acceleration = typed;
  choose(2015, Quebec);
  choose(2020, Quebec);
  EXPECT_NE(seismic.acceleration, typed);
  choose(2020, Montreal);
  EXPECT_EQ(seismic.acceleration, of2020);
}

TEST_F(SettingsOfABuilding, ThatChangeTheSiteOutdateGeneratedLoads) {
  RegionScope canada(REGION::Canada);
  LayoutContent content;
  content.settings.buildingDefaults.location = FindLocation("Montréal (City Hall)");
  content.structure = SmallBuilding().structure;
  content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::WindShear);
  content.structure.generation.site = content.structure.site;
  RecordLoadCodes(content.structure.generation, content.settings.design);
  const auto outdates = [&](const std::function<void(LayoutSavedSettings&)>& change) {
    LayoutSavedSettings settings = content.settings;
    change(settings);
    return WouldOutdateLoads(content, settings);
  };
  const auto move = [](LayoutSavedSettings& settings) { settings.buildingDefaults.location = FindLocation("Québec"); };
  EXPECT_FALSE(outdates(move));  // no loads have been generated
  content.progress.loadsGenerated = true;
  EXPECT_TRUE(outdates(move));
  EXPECT_TRUE(outdates([](auto& settings) { settings.design.nbcEdition = 2010; }));
  EXPECT_FALSE(outdates([](auto& settings) { settings.buildingDefaults.wallHeight *= 2; }));
  content.structure.site.wind.pressure = 0.9f;  // the loads are outdated already, and the user knows
  EXPECT_FALSE(outdates([](auto& settings) { settings.buildingDefaults.wallHeight *= 2; }));
  EXPECT_TRUE(outdates(move));
}

TEST_F(SettingsOfABuilding, SwitchingALoadRuleOutdatesTheLoadsThatUseIt) {
  RegionScope canada(REGION::Canada);
  using Settings = LayoutDesignSettings;
  struct Case {
    WLoadType loads;
    bool Settings::*rule;
    bool outdated;
  };
  const Case cases[] = {{WLoadType::WindShear, &Settings::dynamicWind, true},
                        {WLoadType::Seismic, &Settings::dynamicWind, false},
                        {WLoadType::Seismic, &Settings::pDelta, true},
                        {WLoadType::Seismic, &Settings::logLogSpectrum, true},
                        {WLoadType::WindShear, &Settings::logLogSpectrum, false}};
  for (const Case& each : cases) {
    Applied applied(SmallBuilding().structure);
    WStructure& structure = applied.content.structure;
    structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(each.loads);
    RecordLoadCodes(structure.generation, applied.content.settings.design);
    applied.Apply([&](auto& settings) { settings.design.*each.rule = !(settings.design.*each.rule); });
    EXPECT_EQ(AreLoadsOutdated(structure, applied.content.settings.design), each.outdated) << &each - cases;
  }
}

// Canada: the house has four storeys. Its height is 19.7 m at the eaves, and 20.4 m at the ridge. The low-rise
// method is only for buildings up to 20 m.
TEST_F(SettingsOfABuilding, LowRiseWindLoadsAreOutdatedIfTheMeasuredHeightExceedsTheLimit) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding(4, 44, {WRoofStyle::Gable, 5}).structure);
  WStructure& structure = applied.content.structure;
  structure.site.wind.pressure = 0.5f;
  structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::WindShear);
  RecordLoadCodes(structure.generation, applied.content.settings.design);
  const auto measure = [&](WindHeight height) {
    applied.Apply([=](auto& settings) { settings.design.heightForWind = height; });
    return AreLoadsOutdated(structure, applied.content.settings.design);
  };
  EXPECT_FALSE(measure(WindHeight::Eave));
  EXPECT_TRUE(measure(WindHeight::Ridge));

  // With the general wind method, loads don't depend on how the height is measured. After a change to the
  // low-rise method they do, so they are outdated.
  measure(WindHeight::Eave);
  RecordLoadCodes(structure.generation, applied.content.settings.design);
  for (const WWindMethod method : {WWindMethod::General, WWindMethod::LowRise}) {
    applied.Apply([=](auto& settings) { settings.design.windMethod = method; });
    EXPECT_EQ(measure(WindHeight::Ridge), method == WWindMethod::LowRise);
  }
}

// US: a tower next to a wide house counts as low if both are one building, but not on its own.
TEST_F(SettingsOfABuilding, LowRiseWindLoadsAreOutdatedIfATowerIsJudgedAlone) {
  RegionScope usa(REGION::USA);
  for (const bool hasTower : {false, true}) {
    Applied applied(SmallBuilding().structure);
    WStructure& structure = applied.content.structure;
    if (hasTower) structure.blocks.AddNewBlock({480, 0}, {580, 80}, structure.storeys, 1, {});
    LayoutDesignSettings& design = applied.content.settings.design;
    design.windMethod = structure.site.wind.method = WWindMethod::AsceLowRise;
    structure.site.wind.speed = BuildingDefaults().windSpeed;
    structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::WindShear);
    RecordLoadCodes(structure.generation, design);
    applied.Apply([](auto& settings) { settings.design.wholeBuildingRatio = false; });
    EXPECT_EQ(AreLoadsOutdated(structure, design), hasTower);
  }
}

TEST_F(SettingsOfABuilding, PDeltaEffectsSelectLiveLoads) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  applied.Apply([](auto& settings) { settings.design.pDelta = true; });
  EXPECT_TRUE(applied.content.generationPreferences.IsGravityKindSelected(GravityKind::Live));
}

TEST_F(SettingsOfABuilding, GypsumIsIgnoredForSeismicLoadsWhileLumberIsGreen) {
  RegionScope usa(REGION::USA);
  Applied applied(SmallBuilding().structure);
  applied.content.structure.walls[0]->sides[1].sheathing.material = SheathingMaterial::GypsumWallboard;
  const LayoutDesignSettings& design = applied.content.settings.design;
  applied.Apply([](auto& settings) { settings.design.moisture = {0.25f, 0.25f}; });
  EXPECT_TRUE(design.woodOnlySeismic && design.woodOnlyForGreen);
  EXPECT_FLOAT_EQ(design.moisture[LayoutDesignSettings::InService], 0.19f);
  EXPECT_EQ(applied.told.size(), 2u);
  applied.Apply([](auto& settings) { settings.design.moisture[LayoutDesignSettings::AtFabrication] = 0.1f; });
  EXPECT_TRUE(design.woodOnlySeismic && !design.woodOnlyForGreen);
  EXPECT_EQ(applied.told.size(), 3u);
}

TEST_F(SettingsOfABuilding, GypsumIsIgnoredIfAnOlderEditionCallsTheLumberGreen) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  applied.content.structure.walls[0]->sides[1].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
  const LayoutDesignSettings& design = applied.content.settings.design;
  FollowLocation(applied.content.structure.site, applied.content.settings.buildingDefaults.location, design.nbcEdition);
  ASSERT_TRUE(design.IsDry(LayoutDesignSettings::AtFabrication) && !design.woodOnlySeismic);
  // O86-09 calls lumber with a moisture of 19 % unseasoned.
  applied.Apply([](auto& settings) { settings.design.o86Edition = 2009, settings.design.nbcEdition = 2010; });
  EXPECT_TRUE(design.woodOnlySeismic);
  applied.Apply([](auto& settings) { settings.design.woodOnlySeismic = false; });
  EXPECT_TRUE(design.woodOnlySeismic);
  EXPECT_EQ(applied.told.size(), 2u);
}

TEST_F(SettingsOfABuilding, NailsThatTheEditionDoesNotKnowAreReplacedAndReported) {
  RegionScope canada(REGION::Canada);
  Applied applied(SmallBuilding().structure);
  for (WShearWall* wall : applied.content.structure.walls) wall->CopyConstruction(WShearWall(0, 2019));
  const INailing& nails = applied.content.structure.walls[0]->sides[0].fastening;
  const auto choose = [&](int edition) {
    applied.Apply([=](auto& settings) { settings.design.o86Edition = edition; });
  };
  choose(2009);
  EXPECT_TRUE(applied.told.empty());
  choose(2019);
  applied.content.structure.walls[0]->sides[0].fastening.kind = FastenerKind::SpiralNail;
  choose(2009);
  EXPECT_EQ(nails.kind, FastenerKind::CommonNail);
  EXPECT_EQ(applied.told.size(), 1u);

  choose(2019);
  applied.content.structure.walls[0]->sides[0].fastening.edgeSpacing = 140;
  choose(2009);
  EXPECT_EQ(nails.edgeSpacing, 0);
  EXPECT_EQ(nails.fieldSpacing, 300);
  EXPECT_EQ(applied.told.size(), 2u);
}

TEST_F(SettingsOfABuilding, ANewCodeSetsItsOwnSeismicResponseFactor) {
  RegionScope usa(REGION::USA);
  Applied applied(SmallBuilding().structure);
  applied.content.structure.site.seismic.R.fill(6.5f);
  applied.Apply([](auto& settings) { settings.design.temperatureRange = 1; });
  EXPECT_FLOAT_EQ(applied.content.structure.site.seismic.R[1], 6.5f);
  applied.Apply([](auto& settings) { settings.design.SetCode(LateralCode::UBC); });
  EXPECT_FLOAT_EQ(applied.content.structure.site.seismic.R[1], 5.5f);
  applied.content.structure.site.general.importance = Importance::Hazardous;  // only the UBC has this category
  applied.Apply([](auto& settings) { settings.design.SetCode(LateralCode::US); });
  EXPECT_EQ(applied.content.structure.site.general.importance, Importance::High);
  EXPECT_FLOAT_EQ(applied.content.structure.site.seismic.R[1], 6.5f);
}

TEST_F(SettingsOfABuilding, WallsOfAShearLineGetTheSameMaterials) {
  RegionScope usa(REGION::USA);
  SmallBuilding building;
  AddWall(building.structure, {100, 2}, {200, 2});  // next to the southern wall
  building.Update();
  Applied applied(building.structure);
  WWallArray& walls = applied.content.structure.walls;
  const int line = FindLineOfWall(applied.content.structure.lines, 4);
  ASSERT_EQ(line, FindLineOfWall(applied.content.structure.lines, 2));
  const int first = applied.content.structure.lines[static_cast<size_t>(line)].walls.front();
  walls[first]->sides[0].fastening.edgeSpacing = 3;
  const LayoutSettingsDraft draft{.structure = &applied.content.structure};
  EXPECT_TRUE(draft.HasMixedLines());
  applied.Apply([](auto& settings) { settings.design.sameMaterials = true; });
  EXPECT_FLOAT_EQ(walls[2]->sides[0].fastening.edgeSpacing, 3);
  EXPECT_FLOAT_EQ(walls[4]->sides[0].fastening.edgeSpacing, 3);
  EXPECT_FALSE(draft.HasMixedLines());
}

}  // namespace
