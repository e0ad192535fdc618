// Tries every control of the settings sheet. Each one has to change the design of a house, a line of its report or a
// drawing, or to be listed here with the reason why it doesn't. The part of the report that repeats the settings
// doesn't count. A new control on the sheet fails this test until some code reads its setting.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/site/FollowSite.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/report/BuildingReport.h"
#include "platform/core/AskUser.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

std::string Print(const WPoint& point) {
  return Format("%g,%g,%g ", point.x, point.y, point.z);
}
std::string Print(const ItemStyle& style) {
  return Format("%d/%d ", static_cast<int>(style.colour), static_cast<int>(style.shade));
}
std::string Print(const ShownKey& key) {
  std::string text;
  for (const KeyBlock& block : key)
    for (const KeyEntry& entry : block.entries) text += entry.text + "\n";
  return text;
}
std::string Print(const ShownDrawing& drawing) {
  std::string text = Print(drawing.above) + Print(drawing.below);
  for (const ShownShape& shape : drawing.picture.shapes) {
    text += Print(shape.style) + Format("%d ", static_cast<int>(shape.line));
    for (const WPoint& point : shape.points) text += Print(point);
  }
  for (const ShownArrow& arrow : drawing.picture.arrows)
    text += Print(arrow.from) + Print(arrow.to) + Print(arrow.style);
  for (const ShownMarker& marker : drawing.picture.markers) text += Print(marker.at) + Print(marker.style);
  for (const ShownDimension& dimension : drawing.picture.dimensions) text += Print(dimension.from) + dimension.text;
  for (const ShownText& shown : drawing.picture.texts) text += Print(shown.anchor) + shown.text + "\n";
  return text;
}

// Makes a house with two storeys. It has openings next to narrow wall segments, gypsum board on the inner side, two
// walls close to each other, and loads entered by a user.
WStructure MakeDetailedHouse() {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  WStructure house = Build({.levels = 2});
  AddWall(house, {0, inches(60)}, {inches(480), inches(60)});
  house.holddowns.resize(1);
  house.holddowns[0].id = 7;
  house.holddowns[0].slippageIncluded = true;
  const WShearWall model(0, LayoutDesignSettings().o86Edition);
  for (int i = 0; i < house.walls.GetSize(); ++i) {
    WShearWall& wall = *house.walls[i];
    wall.CopyConstruction(model);
    if (i % 2 == 1) wall.sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
    wall.type = i == 0 && IsUSA() ? WallType::ForceTransfer : WallType::Segmented;
    wall.sides[1].sheathing.material = i > 0 ? SheathingMaterial::GypsumWallboard : SheathingMaterial::NoSheathing;
    wall.spacing = inches(16);
    wall.studModel.SetSpecies("S-P-F");
    if (i == 0) wall.standardWall = 0, wall.standardWallName = "Of the library";
    if (i == 1) wall.ends[0].holddown = wall.ends[1].holddown = 7;
    const WLine base = wall.GetBaseLine();
    const auto add = [&](float start, float sill, float head) {
      const auto at = [&](float distance, float height) {
        WPoint place = base.GetPointAtPlanDistance(inches(distance));
        place.z = wall.GetBaseElevation() + inches(height);
        return place;
      };
      wall.AddOpening(at(start, head), at(start + 72, sill), {WOpeningSide(1), WOpeningSide(1)});
    };
    add(36, 36, 80);
    add(144, 24, 72);
  }
  AddLineForce(house, WLoadType::WindShear, WLineOrientation::ConstantY, 0,
               ToInternalForce(8000, Imperial, Scale::Pound));
  const float uplift = -ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
  AddFaceLoad(house, {.type = WLoadType::WindUplift, .end = inches(480), .atStart = uplift, .atEnd = uplift})
      .SetExtentKind(WExtentKind::ShearLine);
  return house;
}

struct Made {
  LayoutContent content;
  LayoutResults results;

  explicit Made(const LayoutSettings& settings) {
    content.structure = MakeDetailedHouse();
    content.progress.roofsSetUp = true;
    WBuildingSite& site = content.structure.site;
    if (IsCanada())
      FollowSite(site, SiteEntry::Location, {settings.design, SiteFacts(), settings.buildingDefaults.location});
    site.wind.speed = settings.buildingDefaults.windSpeed;
    site.wind.exposure = IsUSA() ? 2 : 0;
    ApplySettings(content, settings.GetSaved(), [](const std::string&) {});
    UpdateShearLines(content.structure, content.settings.design);
    GenerationInput generation;
    generation.settings = content.settings;
    generation.preferences = WLoadGenerationPreferences(content.settings.buildingDefaults.gravity, /*all=*/true);
    generation.preferences.levels = {1, 7};
    WProgress progress;
    results.generation = std::make_shared<LoadGenerationResult>(GenerateLoads(content.structure, generation, progress));
    if (results.generation->structure) content.structure = *results.generation->structure;
    DesignInput input;
    input.settings = content.settings;
    results.design = std::make_shared<BuildingDesignResults>(DesignBuilding(content.structure, input, progress));
    results.settings = results.generationSettings = settings;
  }

  std::string Show(LayoutSettings shown) {
    shown.options.report[ReportSwitch::DesignSettings] = false;
    std::string text = Describe(BuildBuildingReport(BuildingReportInput(content, results, {shown})));
    content.settings = shown.GetSaved();
    LayoutView view;
    for (const LayoutAction action :
         {LayoutAction::Walls, LayoutAction::Roofs, LayoutAction::Generation, LayoutAction::Loads}) {
      content.action = action;
      for (const int wall : {0, 1}) {
        const LayoutSelection selection{.walls = {wall}};
        const DrawingInput input{content, selection, shown.options, view, results.design.get()};
        if (wall == 0) text += Print(DescribePlan(input));
        for (const int last : {1, 2}) {
          view.elevationLevels = {1, last};
          text += Print(DescribeElevation(input));
        }
      }
    }
    return text;
  }
};

class EverySetting : public testing::TestWithParam<REGION> {
 protected:
  Country country_{GetParam()};
  TolvaneTexts texts_;
  ScriptedUser user_;
};
INSTANTIATE_TEST_SUITE_P(Countries, EverySetting, testing::Values(REGION::USA, REGION::Canada));

// --- settings that a design depends on ---

struct Entry {
  SettingRows (*page)();
  int control;
  const char* text;  // what is entered; "+" ticks a box, "-" clears it
};
struct Input {
  Entry change;
  std::vector<Entry> given = {};  // entries made first, since the setting has no effect without them
};
constexpr auto Design = GetDesignRows, Holddowns = GetHolddownRows, Defaults = GetDefaultsRows;

const std::vector<Input> InBoth{
    {{Design, DesignPage::ByCapacity, "+"}},
    {{Design, DesignPage::ShareInLine, "-"}},
    {{Design, DesignPage::WoodOnlySeismic, "+"}},
    {{Design, DesignPage::Deflection, "-"}},
    {{Design, DesignPage::MoistureInService, "25"}},
    {{Design, DesignPage::MoistureAtFabrication, "25"}},
    {{Holddowns, HolddownPage::AutoOffset, "-"}},
    {{Holddowns, HolddownPage::Offset, "100"}, {{Holddowns, HolddownPage::AutoOffset, "-"}}},
    {{Holddowns, HolddownPage::TensionRule, "None"}},
    {{Holddowns, HolddownPage::CompressionRule, "None"}},
    {{Holddowns, HolddownPage::TensionFactor, "0.1"},
     {{Holddowns, HolddownPage::TensionRule, "Over a part of the wall height"}}},
    {{Holddowns, HolddownPage::CompressionFactor, "0.1"},
     {{Holddowns, HolddownPage::CompressionRule, "Over a part of the wall height"}}},
    {{Holddowns, HolddownPage::CounteractedAsHalf, "-"},
     {{Holddowns, HolddownPage::TensionRule, "Over half the stud spacing"}, {Defaults, DefaultsPage::RoofLoad, "50"}}},
    {{Holddowns, HolddownPage::OwnDisplacement, "+"}},
    {{Holddowns, HolddownPage::Displacement, "3"}, {{Holddowns, HolddownPage::OwnDisplacement, "+"}}},
    {{Holddowns, HolddownPage::OwnShrinkage, "+"}},
    {{Holddowns, HolddownPage::Shrinkage, "3"}, {{Holddowns, HolddownPage::OwnShrinkage, "+"}}},
    {{Holddowns, HolddownPage::BoltSlip, "2"}},
    {{Holddowns, HolddownPage::ExtraDeformation, "2"}},
    {{Holddowns, HolddownPage::FloorDepthFactor, "2"}},
    {{Holddowns, HolddownPage::FloorDepthAddend, "2"}},
};
const std::vector<Input> US{
    {{Design, DesignPage::WindMethod, "ASCE 7-16 Envelope (Low-rise)"}},
    {{Design, DesignPage::AllowNarrow, "-"}},
    {{Design, DesignPage::IgnoreBesideNarrow, "-"}},
    {{Design, DesignPage::FullLengthStraps, "-"}},
    {{Design, DesignPage::WindCapacity, "0.5"}},
    {{Design, DesignPage::SeismicCapacity, "0.5"}},
    {{Design, DesignPage::FourTerms, "+"}},
    {{Design, DesignPage::CheckWindDrift, "-"}},
    {{Design, DesignPage::WindDriftLimit, "100"}},
    {{Design, DesignPage::Temperature, "125F<T<=150F"}},
    {{Design, DesignPage::LineTolerance, "400"}, {{Design, DesignPage::LevelOffset, "100"}}},
    {{Design, DesignPage::LevelOffset, "100"}, {{Design, DesignPage::LineTolerance, "400"}}},
    {{Holddowns, HolddownPage::AddJoistDepth, "-"}},
    {{Holddowns, HolddownPage::OwnElongation, "+"}},
    {{Holddowns, HolddownPage::Elongation, "3"}, {{Holddowns, HolddownPage::OwnElongation, "+"}}},
    {{Holddowns, HolddownPage::OwnSlippage, "+"}},
    {{Holddowns, HolddownPage::Slippage, "3"}, {{Holddowns, HolddownPage::OwnSlippage, "+"}}},
};
const std::vector<Input> Canada{
    {{Design, DesignPage::Codes, "CSA O86-14 / NBC 2015"}},
    {{Design, DesignPage::WindMethod, "All heights (NBC 4.1.7.5)"}},
    {{Design, DesignPage::DouglasFir, "+"}},
    {{Design, DesignPage::LineTolerance, "2000"}, {{Design, DesignPage::LevelOffset, "100"}}},
    {{Design, DesignPage::LevelOffset, "100"}, {{Design, DesignPage::LineTolerance, "2000"}}},
    {{Holddowns, HolddownPage::SubtractOffsets, "-"}},
};
// Settings that aren't tested here. Equal walls, the limits of the wind method and the spectrum have
// tests of their own. The setting for the worst diaphragm has no effect, because this house gets the same
// walls for rigid and flexible diaphragms.
const std::set<int> TestedElsewhere{DesignPage::WorstDiaphragm, DesignPage::SameMaterials, DesignPage::RatioOfBlocks,
                                    DesignPage::EaveHeight,     DesignPage::RidgeHeight,   DesignPage::LinearSpectrum};
// The radio buttons that are on at first. Their settings are tested with the other button of the pair.
const std::set<int> OnAtFirst{DesignPage::ByStiffness, DesignPage::RatioOfBuilding, DesignPage::MeanHeight,
                              DesignPage::LogLogSpectrum, DesignPage::ThreeTerms};

void Enter(const Entry& entry, LayoutSettingsDraft& draft) {
  const SettingRows rows = entry.page();
  const FieldStates fields = Describe(rows, draft);
  const FieldState& field = *FindField(fields, entry.control);
  EXPECT_TRUE(field.IsOffered()) << entry.control;
  FieldEntry entered = MakeEntry(field, entry.text);
  entered.checked = entry.text[0] == '+';
  const Refusal refusal = Apply(rows, draft, entered);
  EXPECT_FALSE(refusal) << entry.control << ": " << refusal.value_or("");
}

std::string DesignWith(const std::vector<Entry>& entries) {
  LayoutSettingsDraft draft;
  for (const Entry& entry : entries) Enter(entry, draft);
  return Made(draft.settings).Show(LayoutSettings());
}

TEST_P(EverySetting, OfTheDesignChangesTheResults) {
  std::vector<Input> inputs = GetParam() == REGION::USA ? US : Canada;
  inputs.insert(inputs.end(), InBoth.begin(), InBoth.end());
  std::set<std::pair<SettingRows (*)(), int>> tested;
  std::map<std::string, std::string> before;
  for (const Input& input : inputs) {
    std::string key;
    for (const Entry& given : input.given) key += std::to_string(given.control) + given.text;
    if (!before.contains(key)) before[key] = DesignWith(input.given);
    std::vector<Entry> entries = input.given;
    entries.push_back(input.change);
    EXPECT_TRUE(DesignWith(entries) != before[key]) << input.change.control << ": " << input.change.text;
    tested.insert({input.change.page, input.change.control});
  }
  for (SettingRows (*page)() : {Design, Holddowns})
    for (const FieldState& field : Describe(page(), {})) {
      const bool takes = field.checked || field.choices || (field.text && field.control != HolddownPage::OffsetUse);
      const bool excused =
          page == Design && (TestedElsewhere.contains(field.control) || OnAtFirst.contains(field.control));
      if (field.IsOffered() && takes && !excused) EXPECT_TRUE(tested.contains({page, field.control})) << field.control;
    }
}

// The format of distances must not affect other numbers. Deflections of a tenth of an inch were once written as 0,
// because distances were displayed in halves.
TEST_P(EverySetting, OfDistanceFormatsKeepsOtherNumbers) {
  LayoutSettings shown;
  shown.format.UnitSystem = Imperial;
  shown.format.LengthUnits = Scale::Inch;
  const Made made(shown);
  const auto report = [&](FRACTION_FORMAT distances) {
    shown.format.DistanceFormat = distances;
    return Describe(BuildBuildingReport(BuildingReportInput(made.content, made.results, {shown})));
  };
  EXPECT_EQ(report(FRACTION_FORMAT::Fractions), report(FRACTION_FORMAT::Decimal));
}

// --- settings that change what the views and the report show ---

// Settings without an effect on these drawings and reports. One opens the window that explains the next steps, and one
// adds the report's section on settings, which is left out here. The others need something that this house lacks, such
// as uplift in the plan or partial wind loads.
const std::set<int> OfNoDrawing{OptionsPage::StepHelp,
                                OptionsPage::LoadSigns,
                                OptionsPage::FirstReport + static_cast<int>(ReportSwitch::DesignSettings),
                                OptionsPage::FirstElevation + static_cast<int>(ElevationSwitch::Members),
                                LoadsPage::FirstOption + static_cast<int>(LoadOption::Uplift),
                                LoadsPage::FirstOption + static_cast<int>(LoadOption::Partial)};

TEST_P(EverySetting, OfTheDisplayChangesDrawingsOrReport) {
  Made made{LayoutSettings()};
  std::set<int> unseen, seen;
  for (const LoadOption kind : {LoadOption::Wind, LoadOption::Seismic})
    for (const LoadOption diaphragm : {LoadOption::FlexibleDiaphragm, LoadOption::RigidDiaphragm}) {
      LayoutSettingsDraft first;
      for (LoadDisplay::Group group : {LoadDisplay::Plan, LoadDisplay::Elevation})
        for (const LoadOption option : {kind, diaphragm}) first.settings.loadDisplay.Set(group, option, true);
      const std::string before = made.Show(first.settings);
      for (const SettingRows& rows : {GetLoadRows(), GetOptionRows()})
        for (const FieldState& field : Describe(rows, first)) {
          if (!field.IsOffered() || !field.checked || seen.contains(field.control)) continue;
          LayoutSettingsDraft draft = first;
          Apply(rows, draft, {.control = field.control, .checked = !*field.checked});
          if (draft.settings == first.settings) continue;  // the only option that is on can't be switched off
          const bool changed = made.Show(draft.settings) != before;
          (changed ? seen : unseen).insert(field.control);
        }
    }
  for (const int control : unseen) EXPECT_TRUE(seen.contains(control) || OfNoDrawing.contains(control)) << control;
}

}  // namespace
