// Tests load generation and design of whole buildings without opening a window. Also tests what a run leaves behind: a
// copy of the project, messages and an exit code.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <regex>
#include <set>
#include <tuple>

#include "building/generation/LoadSources.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/site/FollowSite.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/NewWalls.h"
#include "building/structure/Restraints.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallConstruction.h"
#include "common/app/OXRApp.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/edition/SuiteBuild.h"
#include "common/units/Lengths.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/BuildingLoadFields.h"
#include "layoutapp/choices/walls/StandardWallDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/DeleteGeneratedLoads.h"
#include "layoutapp/editor/NextStep.h"
#include "layoutapp/editor/OpeningEdits.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/run/AddedWalls.h"
#include "layoutapp/run/HiddenLayoutRun.h"
#include "layoutapp/run/LayoutRun.h"
#include "layoutapp/run/OldWindLoads.h"
#include "layoutapp/run/OwnProducts.h"
#include "layoutapp/run/Remedy.h"
#include "member/records/FromRecords.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/building/House.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/houses/FollowAdvice.h"
#include "tests/layoutapp/files/OlderLayoutFile.h"
#include "tests/layoutapp/report/FirstPage.h"
#include "tests/platform/core/TestFolder.h"

namespace {

class TolvaneWithoutWindow : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
  int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
};

class LayoutRuns : public testing::TestWithParam<REGION> {
 protected:
  LayoutRuns() {
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
    app_.InitInstance({GetParam(), OXRCustomer::Standard});
    workspace_ = LayoutWorkspace::Start(app_);
    content_ = workspace_->MakeNewContent();
    const WBuildingSite site = content_.structure.site;
    content_.structure = MakeHouse();
    content_.structure.site = site;
    for (WShearWall* wall : content_.structure.walls)
      wall->sides[0].sheathing.material = SheathingMaterial::SoftwoodPlywood;
  }
  ~LayoutRuns() override {
    unsetenv("SUITE_DATA");
    SetProgramStrings("membrix");
  }
  LayoutRunPlace Place() const { return {*workspace_, JoinPath(folder_.path, "House")}; }
  bool HasBackup(LayoutWorkspace::Backup which) const { return FileExists(workspace_->GetBackupPath(which)); }

  ScriptedUser user_;
  const TestFolder folder_;
  const RegionScope region_{GetParam()};
  const SetRevert<ProgramId> program_{RunningProgram, RunningProgram};
  TolvaneWithoutWindow app_;
  std::unique_ptr<LayoutWorkspace> workspace_;
  LayoutContent content_;
};
INSTANTIATE_TEST_SUITE_P(Countries, LayoutRuns, testing::Values(REGION::USA, REGION::Canada));

std::string GetExamplePath() {
  return SourcePath("examples/tolvane/house-") + (IsUSA() ? "usa.qswu" : "canada.qswc");
}

using Backup = LayoutWorkspace::Backup;

TEST_P(LayoutRuns, GeneratingLoadsIsOneUndoStep) {
  LayoutEditor editor(content_);
  const int before = editor.GetStructure().loads.GetSize();
  const RunReport report = GenerateLayoutLoads(editor, Place());
  ASSERT_EQ(report.outcome, LateralOutcome::Done) << report.message;
  EXPECT_TRUE(HasBackup(Backup::BeforeRun) && HasBackup(Backup::AfterRun));
  EXPECT_TRUE(editor.GetContent().progress.loadsGenerated) << report.message;
  EXPECT_TRUE(editor.GetResults().generation);
  editor.Undo();
  EXPECT_EQ(editor.GetStructure().loads.GetSize(), before);
  EXPECT_FALSE(editor.GetContent().progress.loadsGenerated);
}

// The first page of the report names the checks with the highest ratios. The message after a design doesn't repeat
// them.
TEST_P(LayoutRuns, TheFirstPageNamesTheChecksWithTheHighestRatios) {
  LayoutContent example = OpenBuilding(GetExamplePath(), *workspace_).content;
  LayoutEditor editor(example);
  const RunReport run = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(run.passed);
  EXPECT_EQ(run.message.find("% used"), std::string::npos) << run.message;
  const ReportDocument report =
      BuildBuildingReport(BuildingReportInput(editor.GetContent(), editor.GetResults(), ReportChoice()));
  const char* closest = IsUSA() ? "Hold-downs | 55 % | wall 2-1, level 1, " : "Hold-downs | 94 % | wall 2-1, level 1, ";
  EXPECT_PRED_FORMAT2(testing::IsSubstring, closest, Describe(report));
  ExpectFirstPageToFollowTables(report);
}

// After a design for earthquakes and rigid diaphragms only, the drawings must not show wind and flexible diaphragms.
TEST_P(LayoutRuns, TheDrawingsShowOnlyForcesThatWereCalculated) {
  content_.structure.loads.RemoveAll();
  content_.generationPreferences.SelectKind(WLoadType::WindShear, false);
  content_.structure.flexibleAnalysis = false;
  LayoutEditor editor(content_);
  const RunReport loads = GenerateLayoutLoads(editor, Place());
  const LoadDisplay& display = editor.GetContent().settings.loadDisplay;
  for (const LoadDisplay::Group view : {LoadDisplay::Plan, LoadDisplay::Elevation}) {
    EXPECT_TRUE(display.Shows(view, LoadOption::Seismic) && !display.Shows(view, LoadOption::Wind)) << loads.message;
    EXPECT_TRUE(display.Shows(view, LoadOption::RigidDiaphragm) && !display.Shows(view, LoadOption::FlexibleDiaphragm));
  }
  RunLayoutDesign(editor, Place());
  EXPECT_FALSE(editor.Change(LayoutHint::ModelChanged,
                             [&](LayoutContent& content) { return TakeDesigns(content, editor.GetResults()); }));
  EXPECT_GT(editor.GetStructure().walls[0]->sides[0].fastening.edgeSpacing, 0);
}

// UBC table 16-K: hazardous facilities have factors of their own, which other codes don't have.
TEST_P(LayoutRuns, OnlyTheUbcHasHazardousFacilities) {
  if (IsCanada()) return;
  LayoutContent content = OpenBuilding(GetExamplePath(), *workspace_).content;
  content.structure.site.general.importance = Importance::Hazardous;
  const SetRevert running(RunningProgram, ProgramId::Pavrel);  // only Pavrel still offers the UBC
  const std::string path = JoinPath(folder_.path, "Hazardous.qswu");
  for (const LateralCode code : {LateralCode::UBC, LateralCode::US}) {
    content.settings.design.designCode = code;
    WriteLayoutFile(path, content);
    EXPECT_EQ(OpenBuilding(path, *workspace_).content.structure.site.general.importance,
              code == LateralCode::UBC ? Importance::Hazardous : Importance::High);
  }
}

// NBC 2020 has a load case for partial wind, which an older program didn't add to wind that the user had entered. The
// building gets this case when it is opened.
TEST_P(LayoutRuns, AnOlderBuildingGetsThePartialWindCase) {
  if (IsUSA()) return;  // in the US, partial wind loads need three storeys
  for (const int edition : {2015, 2020}) {
    LayoutContent house = content_;
    house.structure.blocks.RemoveAll();
    house.structure.holddowns.clear();
    house.structure.loads.RemoveAll();
    house.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered))->SetMagnitudes(10);
    house.structure.walls[2]->pinnedLine.reset();
    house.settings.design.windMethod = WWindMethod::General;
    house.settings.design.nbcEdition = edition;
    house.pictures.assign(8, {});
    const std::string path = Place().baseName + ".qsw";
    WriteLayoutFile(path, house);
    SaveFile(path, MakeOlder(ReadFile(path), house.settings, 14));
    const OpenedLayout opened = OpenBuilding(path, *workspace_);
    const WLoadArray& loads = opened.content.structure.loads;
    ASSERT_EQ(loads.GetSize(), edition == 2020 ? 2 : 1) << edition;
    EXPECT_EQ(loads.HasPartialWindCase(), edition == 2020);
  }
}

// The library of another computer may have a different floor assembly of the same name. The joists keep
// the one that is saved with the building.
TEST_P(LayoutRuns, JoistsKeepTheFloorAssemblyOfTheirBuilding) {
  if (IsUSA()) return;
  const SetRevert running(RunningProgram, ProgramId::ShearWalls);
  SetProgramStrings("tolvane", "membrix");
  const SetRevert<WFloorArray> library(GetFloorAssemblies(), WFloorArray(1));
  const std::string name = GetFloorAssemblies().front().name;
  WMember& entered = content_.structure.joistAreas[0]->GetJoistModel();
  entered.data.usage = Usage::FloorJoist;
  entered.data.databaseType = MapUsageToDatabaseType(Usage::FloorJoist);
  entered.SetMaterial("I-joist generic");
  entered.iJoist.floorName = name;
  const std::string path = Place().baseName + ".qsw";
  WriteLayoutFile(path, content_);
  const float thickness = std::exchange(GetFloorAssemblies().front().subfloor.thickness, 28.5f);
  const OpenedLayout opened = OpenBuilding(path, *workspace_);
  const WMember& joist = opened.content.structure.joistAreas[0]->GetJoistModel();
  ASSERT_TRUE(joist.iJoist.GetFloor(false)) << joist.iJoist.floorName;
  EXPECT_EQ(joist.iJoist.GetFloor(false)->subfloor.thickness, thickness);
  EXPECT_TRUE(std::ranges::any_of(opened.notes, [&](const std::string& note) {
    return note.find("\"" + name + "\" of this file differs") != std::string::npos;
  }));
}

TEST_P(LayoutRuns, OpeningABuildingNamesStudsThatNoDatabaseHas) {
  const std::string path = Place().baseName + ".qsw";
  for (const char* species : {"S-P-F", "Barn oak"}) {
    for (WShearWall* wall : content_.structure.walls) wall->studModel.SetSpecies(species);
    WriteLayoutFile(path, content_);
    const bool told = std::ranges::any_of(OpenBuilding(path, *workspace_).notes, [](const std::string& note) {
      return note.find("databases: Barn oak (Lumber-soft). The design") != std::string::npos;
    });
    EXPECT_EQ(told, species[0] == 'B');
  }
}

// Before the program ends, it asks whether to keep standard walls that other buildings have changed.
// Opening a building must not save them earlier.
TEST_P(LayoutRuns, OpeningABuildingSavesNoStandardWalls) {
  for (const bool waits : {false, true}) {
    const int before = workspace_->standardWalls.walls.GetSize();
    workspace_->standardWallsChanged = waits;
    LayoutContent house = content_;
    WShearWall& wall = *house.structure.walls[0];
    wall.standardWall = 0;
    wall.standardWallName = "Of this house";
    wall.spacing = ToInternalLength(waits ? 12 : 16, Imperial, Scale::Inch);
    const std::string path = Place().baseName + ".qsw";
    WriteLayoutFile(path, house);
    OpenBuilding(path, *workspace_);
    EXPECT_GT(workspace_->standardWalls.walls.GetSize(), before);
    EXPECT_EQ(workspace_->standardWallsChanged, waits);
  }
}

// A building from somebody else must not change the walls of other buildings. The user may keep its standard walls, or
// change them, which also keeps them.
TEST_P(LayoutRuns, StandardWallsOfABuildingLeaveWithIt) {
  const auto open = [&](const char* name, float inches) {
    LayoutContent house = content_;
    for (WShearWall* wall : house.structure.walls) wall->LeaveDesignGroup();
    WShearWall& wall = *house.structure.walls[0];
    wall.standardWall = 0;
    wall.standardWallName = name;
    wall.spacing = ToInternalLength(inches, Imperial, Scale::Inch);
    const std::string path = Place().baseName + ".qsw";
    WriteLayoutFile(path, house);
    LayoutContent opened = OpenBuilding(path, *workspace_).content;
    workspace_->DropFormerStandardWalls(opened.structure.walls);
    const WShearWall& now = *opened.structure.walls[0];
    EXPECT_EQ(workspace_->standardWalls.Find(name), now.standardWall);
    return now.standardWall;
  };
  const auto isSaved = [&](const char* name) {
    return StandardWallsFile(app_.GetUserDataFolder()).Load(2019).Find(name) != -1;
  };
  const int own = workspace_->standardWalls.walls.GetSize();
  open("First", 11);
  workspace_->SaveStandardWalls();
  EXPECT_FALSE(isSaved("First"));

  open("Second", 12);
  EXPECT_EQ(workspace_->standardWalls.walls.GetSize(), own + 1);
  EXPECT_EQ(workspace_->standardWalls.Find("First"), -1);
  workspace_->standardWalls.walls[own]->spacing *= 2;
  workspace_->SaveStandardWalls();
  EXPECT_TRUE(isSaved("Second"));

  for (const Answer answer : {Answer::No, Answer::Yes}) {
    open("Third", 13);
    ScriptedUser user{answer};
    workspace_->OfferStandardWallsOfBuilding();
    ASSERT_EQ(user.asked.size(), 1u);
    EXPECT_NE(user.asked[0].text.find("Third"), std::string::npos);
    EXPECT_EQ(user.asked[0].text.find("Second"), std::string::npos);
    workspace_->SaveStandardWalls();
    EXPECT_EQ(isSaved("Third"), answer == Answer::Yes);
  }

  // The former building stays open if the user cancels.
  const int third = open("Third", 13);
  const LayoutWorkspace::StateInUse before = workspace_->GetStateInUse();
  LayoutContent next = content_;
  next.structure.walls[0]->standardWall = 0;
  next.structure.walls[0]->standardWallName = "Fourth";
  next.structure.walls[0]->spacing = ToInternalLength(14, Imperial, Scale::Inch);
  workspace_->MatchStandardWalls(next.structure.walls);
  EXPECT_NE(workspace_->standardWalls.Find("Fourth"), -1);
  workspace_->PutBack(before);
  EXPECT_EQ(workspace_->standardWalls.Find("Fourth"), -1);
  EXPECT_EQ(workspace_->standardWalls.Find("Third"), third);
}

// Each building opens in a separate program window, and all windows share the standard walls.
TEST_P(LayoutRuns, StandardWallsFromAnotherWindowAreKept) {
  const std::unique_ptr<LayoutWorkspace> other = LayoutWorkspace::Start(app_);
  const std::string dropped = workspace_->standardWalls.walls[0]->name;
  const auto add = [](LayoutWorkspace& workspace, const char* name) {
    workspace.standardWalls.walls.AddNew()->name = name;
    workspace.SaveStandardWalls();
  };
  add(*other, "Party wall");
  workspace_->standardWalls.walls.DeleteAt(0);
  add(*workspace_, "Garage");
  const StandardWalls saved = LayoutWorkspace::Start(app_)->standardWalls;
  EXPECT_NE(saved.Find("Party wall"), -1);
  EXPECT_NE(saved.Find("Garage"), -1);
  EXPECT_EQ(saved.Find(dropped), -1);
}

// A window must not undo changes that another window has saved. If both have changed
// the same wall, the later window says so.
TEST_P(LayoutRuns, ChangesOfStandardWallsInAnotherWindowAreKept) {
  const std::unique_ptr<LayoutWorkspace> other = LayoutWorkspace::Start(app_);
  const auto change = [](LayoutWorkspace& workspace, int wall, float spacing) {
    workspace.standardWalls.walls[wall]->spacing = spacing;
    workspace.SaveStandardWalls();
  };
  const auto getSaved = [&](int wall) { return LayoutWorkspace::Start(app_)->standardWalls.walls[wall]->spacing; };
  const float former = getSaved(0);
  change(*other, 0, former / 2);
  for (const float spacing : {former / 2, former / 4}) {
    change(*workspace_, 1, spacing);
    EXPECT_EQ(getSaved(0), former / 2);
    EXPECT_EQ(getSaved(1), spacing);
  }
  EXPECT_EQ(workspace_->standardWalls.walls[0]->spacing, former);
  EXPECT_TRUE(user_.asked.empty());
  change(*workspace_, 0, former / 3);
  EXPECT_EQ(getSaved(0), former / 3);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find(workspace_->standardWalls.walls[0]->name), std::string::npos);
}

// The file of standard walls stores fewer values of a wall than the file of a building. The program must not take that
// difference for a change by another window.
TEST_P(LayoutRuns, AStandardWallMadeFromADrawnOneCanBeChanged) {
  const WShearWall& drawn = *content_.structure.walls[0];
  StandardWallDraft draft(workspace_->standardWalls, 0);
  draft.AddFor({&drawn}, drawn);
  workspace_->standardWalls.walls = draft.GetLibrary().walls;
  const StandardWalls& library = workspace_->standardWalls;
  WShearWall& standard = *library.walls.GetAt(draft.GetChosen());
  EXPECT_NE(StandardWalls::Read(library.Write()).Write(), library.Write()) << "else this shows nothing";
  for (const float inches : {16, 12, 24}) {
    standard.spacing = ToInternalLength(inches, Imperial, Scale::Inch);
    workspace_->SaveStandardWalls();
  }
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
}

// If a wall gets the construction of another wall, its new studs must also be in the saved file.
TEST_P(LayoutRuns, TheFileHasTheStudsOfAWallThatWasCopied) {
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  const WWallArray& walls = house.structure.walls;
  walls[0]->studModel.SetWidth(ToInternalLength(2.5f, Imperial, Scale::Inch), SizeForm::Actual);
  walls[0]->studModel.SetDepth(ToInternalLength(7.25f, Imperial, Scale::Inch), SizeForm::Actual);
  SetConstruction(*walls[1], GetConstruction(*walls[0]));
  const std::string path = Place().baseName + ".qsw";
  WriteLayoutFile(path, house);
  const LayoutContent read = ReadLayoutFile(path, workspace_->settings).content;
  EXPECT_EQ(read.structure.walls[1]->studModel.GetWidthValue(), walls[0]->studModel.GetWidthValue());
  EXPECT_EQ(read.structure.walls[1]->studModel.GetDepthValue(), walls[0]->studModel.GetDepthValue());
}

// A building that can't be analysed shows no forces at all, not a part of them.
TEST_P(LayoutRuns, ABuildingThatCannotBeAnalysedShowsNoForces) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  UpdateForces(editor);
  EXPECT_TRUE(editor.GetShownResults());
  editor.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    content.structure.flexibleAnalysis = content.structure.rigidAnalysis = false;
    return {};
  });
  UpdateForces(editor);
  EXPECT_FALSE(editor.GetShownResults());
}

// Forces keep the redundancy factor of the last design. Otherwise, forces that are shown after a change, or after
// opening a file, would be 30 % less than those of the design.
TEST_P(LayoutRuns, ForcesKeepTheRedundancyOfTheLastDesign) {
  if (IsCanada()) return;
  WSeismicData& seismic = content_.structure.site.seismic;
  seismic.acceleration = {1.5f, 0, 0.8f, 0, 0};
  seismic.SetIrregularity(SiteIrregularity::PlanShape);
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  const auto getFactor = [&] {
    UpdateForces(editor);
    const BuildingDesignResults* shown = editor.GetShownResults();
    return shown ? shown->redundancy(0, WDiaphragmMode::Flexible) : 0;
  };
  EXPECT_EQ(getFactor(), 1);
  ASSERT_EQ(RunLayoutDesign(editor, Place()).outcome, LateralOutcome::Done);
  EXPECT_EQ(getFactor(), 1.3f);
  editor.ChangeBeside(LayoutHint::LoadsChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.gravityIntensities[0] *= 2;  // doubles a weight, which doesn't change the drawing
    return {};
  });
  ASSERT_FALSE(editor.AreResultsCurrent());
  EXPECT_EQ(getFactor(), 1.3f);
  editor.Change(LayoutHint::ModelChanged, [](LayoutContent&) -> Refusal { return {}; });
  ASSERT_FALSE(editor.AreResultsCurrent());
  EXPECT_EQ(getFactor(), 1.3f);

  const std::string path = Place().baseName + ".qswu";
  WriteLayoutFile(path, editor.GetContent());
  EXPECT_EQ(ReadLayoutFile(path, workspace_->settings).content.structure.generation.redundancyFactor, 1.3f);
}

// Older files have wind loads at allowable level. The program divides them by 0.6 to get the strength level.
TEST_P(LayoutRuns, OldWindLoadsAreRaised) {
  WLoad wind;
  wind.SetLoadType(WLoadType::WindShear);
  wind.SetOrigin(WLoadOrigin::Entered);
  wind.SetMagnitude(WLoadEnd::Start, 60);
  wind.SetMagnitude(WLoadEnd::End, 60);
  content_.structure.loads.RemoveAll();
  content_.structure.loads.AddCopy(wind);
  const float speed = content_.structure.site.wind.speed;
  LayoutEditor editor(content_);
  const ScriptedUser anew{Answer::Yes};
  AskAboutOldWindLoads(editor, Place());
  ASSERT_EQ(editor.GetStructure().loads.GetSize(), 1);
  EXPECT_FLOAT_EQ(editor.GetStructure().loads[0]->GetMagnitude(WLoadEnd::Start), 100);
  EXPECT_FLOAT_EQ(editor.GetStructure().site.wind.speed, speed * std::sqrt(1 / 0.6f));
}

// All old wind loads are generated again, also those that the form no longer selects. Otherwise roofs and
// cladding would have no wind, without a message.
TEST_P(LayoutRuns, AllOldWindLoadsAreGeneratedAgain) {
  if (IsCanada()) return;
  using enum WLoadType;
  LayoutContent old = OpenBuilding(GetExamplePath(), *workspace_).content;
  old.generationPreferences.SetAll(true);
  LayoutEditor editor(old);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const auto count = [&](WLoadType kind) {
    return std::ranges::count_if(editor.GetStructure().loads,
                                 [&](const WLoad* load) { return load->GetLoadType() == kind; });
  };
  const auto cladding = count(WindCladding), shear = count(WindShear), seismic = count(Seismic);
  ASSERT_TRUE(cladding > 0 && shear > 0 && seismic > 0);
  editor.ChangeBeside(LayoutHint::LoadsChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.SelectKind(WindCladding, false);
    content.generationPreferences.surfaces = {true, false, false};
    content.generationPreferences.levels = {1, 1};
    return {};
  });
  const ScriptedUser anew{Answer::Yes};
  AskAboutOldWindLoads(editor, Place());
  EXPECT_EQ(count(WindCladding), cladding);
  EXPECT_EQ(count(WindShear), shear);
  EXPECT_EQ(count(Seismic), seismic);
  EXPECT_FALSE(editor.GetContent().generationPreferences.IsKindSelected(WindCladding));
}

// Dead load compresses the end of a wall that wind overturns. Without it, a weak end would pass.
TEST_P(LayoutRuns, DeletingSeismicLoadsKeepsTheDeadLoadsForWind) {
  using enum WLoadType;
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  house.generationPreferences.levels = {1, house.structure.GetLevelCount()};
  LayoutEditor editor(house);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const auto count = [&](WLoadType kind) {
    return std::ranges::count_if(editor.GetStructure().loads,
                                 [&](const WLoad* load) { return load->GetLoadType() == kind; });
  };
  const auto remove = [&](WLoadType kind) {
    editor.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences.kinds.fill(false);
      content.generationPreferences.SelectKind(kind, true);
      return DeleteGeneratedLoads(content) ? Refusal() : "";
    });
  };
  const auto dead = count(Dead), masses = count(BuildingMass);
  ASSERT_TRUE(dead > 0 && masses > 0 && count(Seismic) > 0 && count(WindShear) > 0);
  remove(Seismic);
  EXPECT_EQ(count(Seismic), 0);
  EXPECT_EQ(count(Dead), dead);
  EXPECT_EQ(count(BuildingMass), masses);
  remove(WindCladding);
  remove(WindShear);
  EXPECT_EQ(count(Dead) + count(BuildingMass) + count(WindShear), 0);
}

// Without wind on the roofs, the walls below would be designed for only a part of the wind, and might pass.
TEST_P(LayoutRuns, TheMessageNamesRoofsWithoutWindLoads) {
  const char* told = "Wind loads on some surfaces are missing";
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  house.generationPreferences.levels = {1, house.structure.GetLevelCount()};
  LayoutEditor editor(house);
  const auto design = [&] { return RunLayoutDesign(editor, Place()).message; };
  const auto select = [&](bool roofs) {
    editor.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences.surfaces = {!roofs, roofs, roofs};
      return {};
    });
  };
  EXPECT_EQ(design().find(told), std::string::npos);
  select(/*roofs=*/true);
  editor.Change(LayoutHint::LoadsChanged,
                [](LayoutContent& content) -> Refusal { return DeleteGeneratedLoads(content) ? Refusal() : ""; });
  EXPECT_NE(design().find(told), std::string::npos);
  select(/*roofs=*/false);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  EXPECT_NE(design().find(told), std::string::npos);
  select(/*roofs=*/true);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  EXPECT_EQ(design().find(told), std::string::npos);
}

TEST_P(LayoutRuns, TheMessageNamesStoreysWithoutWindOnCladding) {
  const char* told = "no wind pressures on the cladding of some exterior walls";
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  house.generationPreferences.levels = {1, house.structure.GetLevelCount()};
  LayoutEditor editor(house);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  EXPECT_EQ(RunLayoutDesign(editor, Place()).message.find(told), std::string::npos);
  editor.Change(LayoutHint::LoadsChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.kinds.fill(false);
    content.generationPreferences.SelectKind(WLoadType::WindCladding, true);
    content.generationPreferences.levels = {2, 2};
    return DeleteGeneratedLoads(content) ? Refusal() : "";
  });
  EXPECT_NE(RunLayoutDesign(editor, Place()).message.find(told), std::string::npos);
}

// If the user deletes the seismic loads of one direction, those of the other direction must stay. Without them, the
// walls in that direction would pass as if there were no earthquakes.
TEST_P(LayoutRuns, DeletingSeismicLoadsOfOneDirectionKeepsTheOther) {
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  house.generationPreferences.levels = {1, house.structure.GetLevelCount()};
  LayoutEditor editor(house);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const auto count = [&](WFaceIndex face) {
    return std::ranges::count_if(editor.GetStructure().loads, [&](const WLoad* load) {
      return load->GetLoadType() == WLoadType::Seismic && load->GetFace() == face;
    });
  };
  const auto eastWest = count(WFaceIndex::West);
  ASSERT_TRUE(eastWest > 0 && count(WFaceIndex::South) > 0);
  editor.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    content.generationPreferences.joistFilter = 0;  // selects north-south loads only
    return DeleteGeneratedLoads(content) ? Refusal() : "";
  });
  EXPECT_EQ(count(WFaceIndex::South), 0);
  EXPECT_EQ(count(WFaceIndex::West), eastWest);
  editor.Change(LayoutHint::LoadsChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.joistFilter = AnyDirection;
    return DeleteGeneratedLoads(content) ? Refusal() : "";
  });
  EXPECT_EQ(count(WFaceIndex::West), 0);
}

// Older files have the wind speed for allowable loads. The program raises it to the speed for strength level, whether
// the old wind loads stay, are deleted, or don't exist: wind loads that are made later need this speed.
TEST_P(LayoutRuns, OldWindSpeedsAreRaisedWithAnyAnswer) {
  WLoad wind;
  wind.SetLoadType(WLoadType::WindShear);
  wind.SetOrigin(WLoadOrigin::Entered);
  wind.SetMagnitude(WLoadEnd::Start, 60);
  const float speed = content_.structure.site.wind.speed;
  struct Case {
    bool loaded;
    Answer answer;
    int loadsLeft;
  };
  for (const auto& [loaded, answer, loadsLeft] :
       {Case{true, Answer::No, 0}, {true, Answer::Cancel, 1}, {false, Answer::Ok, 0}}) {
    content_.structure.loads.RemoveAll();
    if (loaded) content_.structure.loads.AddCopy(wind);
    content_.structure.site.wind.speed = speed;
    LayoutEditor editor(content_);
    const ScriptedUser user{answer};
    AskAboutOldWindLoads(editor, Place());
    EXPECT_FLOAT_EQ(editor.GetStructure().site.wind.speed, speed * std::sqrt(1 / 0.6f));
    ASSERT_EQ(editor.GetStructure().loads.GetSize(), loadsLeft);
    if (loadsLeft > 0) EXPECT_EQ(editor.GetStructure().loads[0]->GetMagnitude(WLoadEnd::Start), 60);
    EXPECT_FALSE(editor.CanUndo());
    ASSERT_EQ(user.asked.size(), loaded ? 2u : 1u);
    EXPECT_NE(user.asked.back().text.find(IsMetric() ? "km/h" : "168 mph"), std::string::npos)
        << user.asked.back().text;
  }
}

// Wind loads from older files are 40 % too small for the present load factor. If the user leaves them as they are, no
// design passes, even after the file has been saved and opened again.
TEST_P(LayoutRuns, NoDesignPassesWithOldWindLoads) {
  if (IsCanada()) return;
  WLoad wind(WLoadOrigin::Entered);
  wind.SetLoadType(WLoadType::WindShear);
  wind.SetMagnitudes(60);
  content_.structure.loads.RemoveAll();
  content_.structure.loads.AddCopy(wind, true);
  WStructure& structure = content_.structure;
  const WPoint start(0, 100, 30), end(120, 100, 30);
  structure.joistAreas.AddRectangularArea(start, {120, 200, 30}, WDiaphragm(FloorArea));
  structure.beams.Add(std::make_unique<WBeam>(start, end));
  structure.columns.Add(std::make_unique<WColumn>(WPoint(0, 100, 0), start));
  using enum FramingKind;
  constexpr FramingPart parts[] = {{Wall, 0}, {Beam, 0}, {Column, 0}, {JoistArea, 0}};
  for (const FramingPart part : parts) GetLoadsOn(structure, part).AddCopy(wind, true);
  const auto fails = [](const LayoutContent& content) {
    return std::ranges::any_of(
        CheckGeneratedLoads(content.structure, content.settings.design), [&](const RunFinding& finding) {
          return finding.severity == RunFinding::Severity::Failure &&
                 DescribeFinding(finding, content.structure).find("40 % too small") != std::string::npos;
        });
  };
  LayoutContent raised = content_;
  EXPECT_FALSE(fails(raised));
  {
    LayoutEditor editor(raised);
    const ScriptedUser anew{Answer::Yes};
    AskAboutOldWindLoads(editor, Place());
    EXPECT_FALSE(fails(raised));
    for (const FramingPart part : parts)
      EXPECT_FLOAT_EQ(GetLoadsOn(raised.structure, part)[0]->GetMagnitude(WLoadEnd::Start), 100);
  }
  LayoutEditor editor(content_);
  const ScriptedUser asBefore{Answer::Cancel};
  AskAboutOldWindLoads(editor, Place());
  const std::string path = JoinPath(folder_.path, "Old.qswu");
  WriteLayoutFile(path, content_);
  LayoutContent reopened = ReadLayoutFile(path, workspace_->settings).content;
  EXPECT_TRUE(fails(reopened));
  for (const FramingPart part : parts)  // no form of this program can change the loads on framing
    EXPECT_FLOAT_EQ(GetLoadsOn(reopened.structure, part)[0]->GetMagnitude(WLoadEnd::Start), 100);
  ApplyLoadField(*reopened.structure.loads[0], {.control = LoadForm::StartMagnitude, .text = "100"});
  EXPECT_FALSE(fails(reopened));
}

// If the user stops a run, at once or later, the building, the results and the copy of an earlier run stay the same.
TEST_P(LayoutRuns, AStoppedRunChangesNothing) {
  struct Impatient : WProgress {
    explicit Impatient(int patience) : patience(patience) {}
    bool Advance(float) override { return patience-- > 0; }
    int patience;
  };
  LayoutEditor editor(content_);
  LayoutRunPlace place = Place();
  const int state = editor.GetDrawingState();
  for (const auto& [run, patience] : {std::pair{&GenerateLayoutLoads, 0}, std::pair{&GenerateLayoutLoads, 2},
                                      std::pair{&RunLayoutDesign, 0}, std::pair{&RunLayoutDesign, 60}}) {
    place.openProgress = [&](const std::string&) { return std::make_unique<Impatient>(patience); };
    const RunReport report = run(editor, place);
    EXPECT_EQ(report.outcome, LateralOutcome::Cancelled) << patience;
    EXPECT_EQ(report.message, "");
  }
  EXPECT_EQ(editor.GetDrawingState(), state);
  EXPECT_FALSE(editor.GetResults().design || editor.GetResults().generation || editor.CanUndo());
  EXPECT_TRUE(HasBackup(Backup::BeforeRun));
  EXPECT_FALSE(HasBackup(Backup::AfterRun));
}

TEST_P(LayoutRuns, ResultsAreOutdatedAfterAChangeOfTheBuilding) {
  LayoutEditor editor(content_);
  const RunReport report = RunLayoutDesign(editor, Place());
  ASSERT_EQ(report.outcome, LateralOutcome::Done) << report.message;
  EXPECT_TRUE(editor.AreResultsCurrent());
  EXPECT_TRUE(editor.GetContent().progress.designed);
  ASSERT_FALSE(editor.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    SetWallHeight(content.structure, 1, 100);
    return {};
  }));
  EXPECT_FALSE(editor.AreResultsCurrent());
  EXPECT_TRUE(editor.GetResults().design);
  editor.Undo();
  EXPECT_TRUE(editor.AreResultsCurrent());
}

// If wind can't be generated, older wind loads are deleted, and no design passes without wind, even after saving.
TEST_P(LayoutRuns, NoDesignPassesIfWindCannotBeGenerated) {
  content_.structure.site.wind.speed = content_.structure.site.wind.pressure = 0;
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  for (const WLoad* load : editor.GetStructure().loads)
    EXPECT_FALSE(load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Generated);
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Refused.qswu" : "Refused.qswc");
  WriteLayoutFile(path, editor.GetContent());
  LayoutContent read = ReadLayoutFile(path, workspace_->settings).content;
  LayoutEditor reopened(read);
  EXPECT_FALSE(RunLayoutDesign(reopened, Place()).passed);
  EXPECT_TRUE(HasFinding(reopened.GetResults().design->findings, FindingCode::KindMissing));
}

TEST_P(LayoutRuns, LoadsForAnotherEditionAreOutdated) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Older.qswu" : "Older.qswc");
  WriteLayoutFile(path, editor.GetContent());
  const WStructure structure = ReadLayoutFile(path, workspace_->settings).content.structure;
  LayoutDesignSettings settings = content_.settings.design;
  EXPECT_FALSE(AreLoadsOutdated(structure, settings));
  if (IsUSA())
    settings.SetCode(LateralCode::UBC);
  else
    settings.nbcEdition = settings.nbcEdition == 2020 ? 2015 : 2020;
  EXPECT_TRUE(AreLoadsOutdated(structure, settings));
}

// If the loads are for another edition of the code, the design generates new
// ones, and says which loads could not be made.
TEST_P(LayoutRuns, ADesignSaysWhichNewLoadsCouldNotBeMade) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  editor.Change(LayoutHint::SettingsChanged, [](LayoutContent& content) -> Refusal {
    if (IsUSA())
      content.settings.design.SetCode(LateralCode::UBC);
    else
      content.settings.design.nbcEdition = content.settings.design.nbcEdition == 2020 ? 2015 : 2020;
    content.structure.site.wind.speed = content.structure.site.wind.pressure = 0;
    return {};
  });
  const ScriptedUser anew{Answer::Ok};
  const RunReport report = RunLayoutDesign(editor, Place());
  ASSERT_EQ(report.outcome, LateralOutcome::Done) << report.message;
  const RunFindings& findings = editor.GetResults().generation->findings;
  ASSERT_TRUE(::HasFailure(findings));
  EXPECT_NE(report.message.find(DescribeFindings(findings, editor.GetStructure())), std::string::npos)
      << report.message;
}

// A log next to the project is shown when the project is opened again, so it must not describe deleted loads.
TEST_P(LayoutRuns, LogsOfDeletedLoadsAreDeleted) {
  LayoutEditor editor(content_);
  const std::string log = Place().baseName + ".tvw";
  const auto generate = [&](const std::function<void(LayoutContent&)>& change) {
    editor.ChangeBeside(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
      change(content);
      return {};
    });
    EXPECT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
    return FileExists(log);
  };
  EXPECT_TRUE(generate([](LayoutContent&) {}));
  EXPECT_TRUE(generate([](LayoutContent& content) {  // wind isn't selected, so its loads stay
    content.generationPreferences.SelectKind(WLoadType::WindShear, false);
  }));
  EXPECT_FALSE(generate([](LayoutContent& content) {
    content.generationPreferences.SelectKind(WLoadType::WindShear, true);
    content.structure.site.wind.speed = content.structure.site.wind.pressure = 0;
  }));

  // If a building is saved under another name, its logs go with it, and those of the replaced building are deleted.
  LayoutRunPlace other = Place();
  other.baseName = JoinPath(folder_.path, "Other");
  for (const char* extension : {".tvw", ".tvs"}) SaveTextFile(other.baseName + extension, "of another building");
  WriteRunLogs(editor.GetResults(), other, Place().baseName);
  EXPECT_FALSE(FileExists(other.baseName + ".tvw"));
  EXPECT_EQ(ReadTextFile(other.baseName + ".tvs"), ReadTextFile(Place().baseName + ".tvs"));
}

// Two windows must not replace each other's copies. After a crash, the next window finds those of the first one.
TEST_P(LayoutRuns, EachWindowHasItsOwnCopies) {
  constexpr auto copy = LayoutWorkspace::Backup::AfterRun;
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  EXPECT_TRUE(HasBackup(copy));
  EXPECT_FALSE(FileExists(LayoutWorkspace::Start(app_)->GetBackupPath(copy)));
  workspace_.reset();
  workspace_ = LayoutWorkspace::Start(app_);
  EXPECT_TRUE(HasBackup(copy));
}

// After undo, the log has to describe the loads that the drawing has.
TEST_P(LayoutRuns, UndoBringsBackTheLogsOfTheLoads) {
  constexpr const char* fromFile = "of loads that came with the project";
  LayoutEditor editor(content_);
  editor.Reset({{".tvs", fromFile}});
  const auto getLog = [&] {
    WriteRunLogs(editor.GetResults(), Place(), Place().baseName);
    return ReadTextFile(Place().baseName + ".tvs");
  };
  GenerateLayoutLoads(editor, Place());
  const std::string first = getLog();
  editor.ChangeBeside(LayoutHint::SelectionChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.SelectKind(WLoadType::Seismic, false);
    return {};
  });
  GenerateLayoutLoads(editor, Place());  // generates wind only, so the seismic loads stay
  EXPECT_EQ(getLog(), first);
  editor.ChangeBeside(LayoutHint::SelectionChanged, [](LayoutContent& content) -> Refusal {
    content.generationPreferences.SelectKind(WLoadType::Seismic, true);
    content.generationPreferences.gravityIntensities.fill(2 * content.generationPreferences.gravityIntensities[0]);
    return {};
  });
  GenerateLayoutLoads(editor, Place());
  const std::string last = getLog();
  EXPECT_NE(last, first);
  editor.Undo();
  EXPECT_EQ(getLog(), first);
  editor.Undo();
  editor.Undo();
  EXPECT_EQ(getLog(), fromFile);
  for (int i = 0; i < 3; ++i) editor.Redo();
  EXPECT_EQ(getLog(), last);
}

// The program recognises loads of another wind method, even if the building was saved and opened before its design.
TEST_P(LayoutRuns, LoadsForAnotherWindMethodAreOutdated) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  LayoutContent content = editor.GetContent();
  content.settings.design.windMethod = IsUSA() ? WWindMethod::AsceLowRise : WWindMethod::General;
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Method.qswu" : "Method.qswc");
  WriteLayoutFile(path, content);
  LayoutContent read = OpenBuilding(path, *workspace_).content;
  LayoutEditor reopened(read);
  RunLayoutDesign(reopened, Place());
  EXPECT_TRUE(HasFinding(reopened.GetResults().design->findings, FindingCode::LoadsOutdated));
}

// If the user enters another weight of the floor, the next design would fail with the existing loads. So the results of
// the last design are outdated, until the former weight is entered again.
TEST_P(LayoutRuns, ResultsAreOutdatedIfTheWeightOfTheFloorChanges) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  RunLayoutDesign(editor, Place());
  ASSERT_TRUE(editor.AreResultsCurrent());
  const LayoutSettings settings;
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  GenerationChoices choices;
  constexpr int floor = GenerationForm::WeightLoad[0];
  const auto enter = [&](const std::string& weight) {
    EXPECT_FALSE(ApplyGeneration(input, choices, {.control = floor, .text = weight}));
  };
  const FieldStates fields = DescribeGeneration(input);
  const std::string former = FindField(fields, floor)->GetText();
  enter("4");
  EXPECT_FALSE(editor.AreResultsCurrent());
  enter(former);
  EXPECT_TRUE(editor.AreResultsCurrent());
}

// A roof without height gets no wind. When the building is opened, the program names this
// roof, and no design passes with its loads.
TEST_P(LayoutRuns, RoofsWithoutHeightAreNamed) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  LayoutContent content = editor.GetContent();
  WBlock& wing = *content.structure.blocks[0];
  for (const Side side : Sides) {
    const bool plane = wing.IsPlaneSide(side), high = Sign(side) > 0;
    wing.panels[side].type = plane ? WRoofPanelType::Plane : high ? WRoofPanelType::Joined : WRoofPanelType::Gable;
    wing.panels[side].slope = plane || high ? 0 : WRoofPanel::Vertical;
  }
  wing.rise = 0;
  content.structure.generation.shape = GetLoadShape(content.structure);
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Low.qswu" : "Low.qswc");
  WriteLayoutFile(path, content);
  const OpenedLayout opened = OpenBuilding(path, *workspace_);
  EXPECT_TRUE(std::ranges::any_of(opened.notes, [&](const std::string& note) {
    return note.find("without their height") != std::string::npos && note.find(wing.name) != std::string::npos;
  }));
  EXPECT_TRUE(HasShapeChanged(opened.content.structure));
}

// In older programs, suction on the leeward side could be entered as negative, which relieves the building.
TEST_P(LayoutRuns, NegativeLeewardWindOfOlderFilesIsReported) {
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1, WWindSide::Both}) {
    const bool relieves = side != WWindSide::Side1;  // on Side1, negative wind is the suction on a low roof
    LayoutContent content = content_;
    WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(WLoadType::WindShear);
    load.SetWindSide(side);
    load.SetMagnitude(WLoadEnd::Start, -1);
    load.SetMagnitude(WLoadEnd::End, -1);
    const std::string path = JoinPath(folder_.path, IsUSA() ? "Leeward.qswu" : "Leeward.qswc");
    WriteLayoutFile(path, content);
    const OpenedLayout opened = OpenBuilding(path, *workspace_);
    const auto names = [](const std::string& note) { return note.find("leeward") != std::string::npos; };
    EXPECT_EQ(std::ranges::any_of(opened.notes, names), relieves);
    const RunFindings findings = CheckGeneratedLoads(opened.content.structure, opened.content.settings.design);
    EXPECT_EQ(HasFinding(findings, FindingCode::LeewardWindNegative), relieves);
  }
}

// Loads that an older program made too small don't count until they are generated again.
TEST_P(LayoutRuns, LoadsThatAnOlderProgramMadeTooSmallAreReported) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Rules.qswu" : "Rules.qswc");
  const auto reopen = [&](const LayoutContent& content) {
    WriteLayoutFile(path, content);
    return OpenBuilding(path, *workspace_);
  };
  EXPECT_EQ(NameLoadsOfOlderRules(reopen(editor.GetContent()).content.structure), "");
  LayoutContent old = editor.GetContent();
  old.structure.generation.ofOlderRules.fill(true);
  old.structure.generation.sources = {};
  OpenedLayout opened = reopen(old);
  EXPECT_TRUE(std::ranges::count(opened.notes, LoadText(LayoutText::LoadsOfOlderRules)));
  LayoutEditor reopened(opened.content);
  EXPECT_EQ(GetNextStep(reopened, {}), LoadText(LayoutText::LoadsOfOlderRules));
  EXPECT_FALSE(RunLayoutDesign(reopened, Place()).passed);
  EXPECT_TRUE(HasFinding(reopened.GetResults().design->findings, FindingCode::LoadsOfOlderRules));
  GenerateLayoutLoads(reopened, Place());
  RunLayoutDesign(reopened, Place());
  EXPECT_FALSE(HasFinding(reopened.GetResults().design->findings, FindingCode::LoadsOfOlderRules));
}

// OSB in a building with wet lumber has no strength, before and after saving.
TEST_P(LayoutRuns, OsbHasNoStrengthInWetService) {
  content_.settings.design.moisture[LayoutDesignSettings::InService] = 0.28f;
  WShearWall& wall = *content_.structure.walls[0];
  wall.sides[0].sheathing.material = IsUSA() ? SheathingMaterial::StructuralSheathing : SheathingMaterial::Osb;
  wall.sides[0].sheathing.variant = true;  // US: structural sheathing made of OSB
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Wet.qswu" : "Wet.qswc");
  WriteLayoutFile(path, content_);
  for (LayoutContent content : {content_, OpenBuilding(path, *workspace_).content}) {
    EXPECT_FALSE(content.settings.design.IsDry(LayoutDesignSettings::InService));
    LayoutEditor editor(content);
    GenerateLayoutLoads(editor, Place());
    const RunReport report = RunLayoutDesign(editor, Place());
    EXPECT_FALSE(report.passed);
    EXPECT_NE(report.message.find("must stay dry"), std::string::npos) << report.message;
    const RunFindings& findings = editor.GetResults().design->findings;
    EXPECT_TRUE(std::ranges::any_of(findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::NoPublishedValue && finding.wall == 0;
    })) << DescribeFindings(findings, editor.GetStructure(), 99);
  }
}

// Confirmed entries aren't reported again, even after saving. An entry that has changed is reported again.
TEST_P(LayoutRuns, ConfirmedDefaultsAreNotReportedAgain) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  RunLayoutDesign(editor, Place());
  const auto getAsNew = [](const LayoutEditor& from) {
    std::vector<ConfirmedEntry> entries;
    for (const RunFinding& finding : from.GetResults().design->findings)
      if (finding.code == FindingCode::EntriesAsNew) entries.push_back(finding.values);
    return entries;
  };
  const std::vector<ConfirmedEntry> asNew = getAsNew(editor);
  ASSERT_FALSE(asNew.empty());
  ConfirmEntries(editor, asNew);
  EXPECT_TRUE(getAsNew(editor).empty());
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Confirmed.qswu" : "Confirmed.qswc");
  WriteLayoutFile(path, editor.GetContent());
  for (const bool isOther : {false, true}) {
    LayoutContent opened = OpenBuilding(path, *workspace_).content;
    ASSERT_EQ(opened.confirmedEntries, asNew);
    if (isOther) opened.confirmedEntries[0].push_back(1);
    LayoutEditor reopened(opened);
    RunLayoutDesign(reopened, Place());
    EXPECT_EQ(getAsNew(reopened).size(), isOther ? 1u : 0u);
  }
}

// The building has a hold-down with other data than the list of products, where it was corrected later. The user
// chooses which data count, and the message says if the old data were used.
TEST_P(LayoutRuns, HolddownsThatDifferFromTheProductListAreNamed) {
  WHolddown old = *workspace_->GetProducts().GetDefaultHolddown();
  for (WHolddownDisplacement& row : old.displacements) row.capacity *= 2;
  old.anchor = old.anchor == HolddownAnchor::Bolt ? HolddownAnchor::NoBolt : HolddownAnchor::Bolt;
  content_.structure.holddowns = {old};
  content_.structure.walls[0]->ends[0].holddown = old.id;
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Old.qswu" : "Old.qswc");
  WriteLayoutFile(path, content_);
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    ScriptedUser user{answer};
    LayoutContent opened = OpenBuilding(path, *workspace_).content;
    LayoutEditor editor(opened);
    AskAboutOwnProducts(editor, *workspace_);
    ASSERT_EQ(user.asked.size(), 1u);
    EXPECT_NE(user.asked[0].text.find(old.name), std::string::npos);
    const float capacity = editor.GetStructure().holddowns[0].displacements[0].capacity;
    EXPECT_FLOAT_EQ(capacity, old.displacements[0].capacity / (answer == Answer::Yes ? 2 : 1));
    const RunReport report = RunLayoutDesign(editor, Place());
    const bool told = report.message.find("designed with the data saved in the building") != std::string::npos;
    EXPECT_EQ(told, answer == Answer::No) << report.message;
    // Walls that name this hold-down product, and walls that use it as the default, are designed with the same data.
    const WHolddown usual = MakeDesignInput(editor.GetContent(), RunExtent::Design).defaultHolddown;
    EXPECT_FLOAT_EQ(usual.displacements[0].capacity, capacity);
    EXPECT_EQ(usual.anchor == HolddownAnchor::Bolt, KnowsAnchorBolts(editor.GetStructure())(DefaultRestraint));
  }
}

// Draws two storeys as a new user would, with a window in the middle of each wall. `window`: its width in feet.
// `width`, `depth`: of the house in feet.
void DrawHouse(LayoutEditor& editor, const LayoutWorkspace& workspace, float window, float width = 36,
               float depth = 28) {
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  editor.getWallModels = [&] { return workspace.MakeWallModels(editor.GetContent()); };
  PlanTools tools(editor);
  tools.Press({.position = {0, 0}, .tolerance = 1});
  tools.Release({.position = {width * foot, depth * foot}, .tolerance = 1});
  LayoutInput input{editor, workspace.settings, GetLayoutFeatures()};
  LevelInput.apply(input, {.control = BlockForm::Levels, .index = 1});
  editor.SetAction(LayoutAction::Walls);
  editor.SetAction(LayoutAction::Openings);
  for (int wall = 0; wall < editor.GetStructure().walls.GetSize(); ++wall) {
    const WLine base = editor.GetStructure().walls[wall]->GetBaseLine();
    const float middle = editor.GetStructure().walls[wall]->GetLength() / 2, half = window * foot / 2;
    CutOpening(editor, wall, base.GetPointAtPlanDistance(middle - half), base.GetPointAtPlanDistance(middle + half));
  }
  editor.CopyLevelUp();
}

// Enters what a message advises. Returns false if the forms don't accept it.
bool FollowAdvice(const std::string& message, LayoutEditor& editor, const LayoutWorkspace& workspace) {
  return AdviceFollower(editor, workspace).EnterChanges(message);
}

// The first design passes, or says what to enter so that the next one passes.
TEST_P(LayoutRuns, AHouseWithWindowsPassesWithWhatTheDesignAdvises) {
  for (const bool isWide : {false, true}) {
    LayoutContent content = workspace_->MakeNewContent();
    LayoutEditor editor(content);
    DrawHouse(editor, *workspace_, isWide ? 14 : 5);
    const ScriptedUser engineer{Answer::Yes};  // US: gypsum board counts against earthquakes
    const RunReport loads = GenerateLayoutLoads(editor, Place());
    ASSERT_EQ(loads.outcome, LateralOutcome::Done);
    EXPECT_EQ(loads.message, LoadText(LayoutText::LoadsGenerated)) << "nothing is left to enter";
    const RunReport first = RunLayoutDesign(editor, Place());
    ASSERT_NE(first.passed, isWide) << first.message;
    if (!isWide) continue;
    EXPECT_TRUE(FollowAdvice(first.message, editor, *workspace_)) << first.message;
    const RunReport second = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(second.passed) << second.message;
    // Hold-downs that are anchored through the floor elongate twice as far, but the service wind lifts few wall ends.
    LayoutInput input{editor, workspace_->settings, GetLayoutFeatures()};
    WallFormChoices choices{.products = &workspace_->GetProducts()};
    editor.SetLevel(1);
    PlanTools(editor).SelectAll();
    ApplyWalls(input, choices, {.control = WallForm::ThroughFloor[0], .checked = true});
    const RunReport third = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(third.passed) << third.message;
  }
}

// Draws a Canadian house with windows or doors, in metres. `openings`: for the north, east, south and west wall.
using InWall = std::vector<std::pair<float, float>>;
void DrawHouse(LayoutEditor& editor, const LayoutWorkspace& workspace, float length, float width, float height,
               const std::array<InWall, 4>& openings) {
  const auto metres = [](float value) { return ToInternalLength(value, Metric, Scale::Metre); };
  editor.getWallModels = [&] { return workspace.MakeWallModels(editor.GetContent()); };
  PlanTools tools(editor);
  tools.Press({.position = {0, 0}, .tolerance = 1});
  tools.Release({.position = {metres(length), metres(width)}, .tolerance = 1});
  LayoutInput input{editor, workspace.settings, GetLayoutFeatures()};
  EXPECT_FALSE(LevelInput.apply(input, {.control = BlockForm::WallHeight[0], .text = Format("%g m", height)}));
  editor.SetAction(LayoutAction::Walls);
  editor.SetAction(LayoutAction::Openings);
  for (int wall = 0; wall < 4; ++wall)
    for (const auto& [from, to] : openings[static_cast<size_t>(wall)]) {
      const WLine base = editor.GetStructure().walls[wall]->GetBaseLine();
      CutOpening(editor, wall, base.GetPointAtPlanDistance(metres(from)), base.GetPointAtPlanDistance(metres(to)));
    }
}

// Between the large windows of the south wall, the segments are so slender that the weight of the roof increases drift
// and force beyond the resistance (P-delta). The design then chooses closer nails, or advises to leave them open.
TEST_P(LayoutRuns, ChoosesCloserNailsAgainstPDelta) {
  if (IsUSA()) return;
  LayoutContent content = workspace_->MakeNewContent();
  content.structure.site.seismic.acceleration = {0.718f, 0.578f, 0.348f, 0.167f, 0.0471f};
  LayoutEditor editor(content);
  const InWall door{{3.6f, 4.5f}};
  DrawHouse(editor, *workspace_, 14.4f, 8.4f, 2.7f,
            {InWall{{2.4f, 3.3f}, {5.4f, 6.3f}, {9, 10.2f}, {12, 12.9f}}, door,
             InWall{{1.2f, 4.8f}, {5.4f, 9}, {9.6f, 13.2f}}, door});
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const RunReport open = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(open.passed) << open.message;
  ASSERT_FALSE(editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& changed) -> Refusal {
    const Refusal refusal = TakeDesigns(changed, editor.GetResults());
    for (WShearWall* wall : changed.structure.walls) wall->sides[0].fastening.edgeSpacing = 150;
    return refusal;
  }));
  const RunReport entered = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(HasFinding(editor.GetResults().design->findings, FindingCode::StoreyLeans)) << entered.message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "edge spacing \"(unknown)\"", entered.message);
}

// The walls have hold-downs only where they need them. Large windows make the lower storey weaker than the storey
// above, which the code forbids here. Closer nails alone don't help, so the design adds hold-downs.
TEST_P(LayoutRuns, AddsHolddownsToAStoreyThatIsWeakerThanTheNext) {
  if (IsUSA()) return;
  LayoutContent content = workspace_->MakeNewContent();
  content.structure.site.seismic.acceleration = {0.1f, 0.11f, 0.07f, 0.035f, 0.01f};
  content.structure.site.wind.pressure *= 0.4f;  // so weak that all walls resist the wind with any hold-downs
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 10.8f, 8.4f, 2.4f, {InWall{}, {}, InWall{{1.2f, 4.2f}, {5.4f, 9.4f}}, {}});
  LayoutInput input{editor, workspace_->settings, GetLayoutFeatures()};
  LevelInput.apply(input, {.control = BlockForm::Levels, .index = 1});
  editor.CopyLevelUp();
  for (WShearWall* wall : content.structure.walls) {
    wall->holddownArrangement = HolddownArrangement::WhereRequired;
    if (wall->level == 2) wall->openings.clear();
  }
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const RunReport report = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(report.passed) << report.message;
  const BuildingDesignResults& results = *editor.GetResults().design;
  const auto holdsMore = [&](int level) {
    for (size_t wall = 0; wall < results.walls.size(); ++wall)
      if (results.structure->walls[static_cast<int>(wall)]->level == level)
        for (const WallDesign& design : results.walls[wall].designs)
          if (design.construction.holddownArrangement != HolddownArrangement::WhereRequired) return true;
    return false;
  };
  EXPECT_TRUE(holdsMore(1));
  EXPECT_FALSE(holdsMore(2));
}

// If partitions and panels are selected together, or two kinds of panels, the form offers no nail spacings. So the
// design advises to select one kind after the other.
TEST_P(LayoutRuns, AdvisedNailsCanBeEnteredForEachKindOfPanel) {
  if (IsCanada()) return;  // the advice has the same texts in Canada
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 6);
  editor.Change(LayoutHint::ModelChanged, [](LayoutContent& changed) -> Refusal {
    changed.structure.site.wind.speed = ToInternalLength(170, Imperial, Scale::Mile) / 3600;
    for (WShearWall* wall : changed.structure.walls) {
      wall->sides[0].fastening.edgeSpacing = 6;
      if (wall->GetOrientation() == WLineOrientation::ConstantY)  // only walls on the long sides
        wall->sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;
    }
    WShearWall partition(3, changed.settings.design.o86Edition);
    partition.type = WallType::NotShearWall;
    for (const int level : {1, 2}) AddWall(changed.structure, level, {216, 0}, {216, 336}, partition);
    return {};
  });
  const ScriptedUser engineer{Answer::Yes, Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const RunReport first = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(FollowAdvice(first.message, editor, *workspace_)) << first.message;
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << first.message << second.message;
}

// If a wall without studs is selected too, such as the back of a daylight basement, the
// form takes neither studs nor hold-downs.
TEST_P(LayoutRuns, AdviceCanBeFollowedInAHouseWithAConcreteWall) {
  if (IsCanada()) return;  // in Canada, one stiff side causes torsion, and stronger ends don't help
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 14);
  WShearWall& back = *content.structure.walls.GetAt(0);
  back.openings.clear();
  back.type = WallType::Proprietary;
  back.proprietary.capacity.fill(ToInternalForce(60000, Imperial, Scale::Pound));
  back.proprietary.deflection.fill(ToInternalLength(0.05f, Imperial, Scale::Inch));
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const RunReport first = RunLayoutDesign(editor, Place());
  ASSERT_FALSE(first.passed);
  EXPECT_TRUE(FollowAdvice(first.message, editor, *workspace_)) << first.message;
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << second.message;
}

// The nail spacing was entered and is too large, so that a wall is too weak or the wind pulls out its nails. The design
// advises to leave it open, so that it can choose a closer one: that costs less than stronger ends and sheathing on
// both sides.
TEST_P(LayoutRuns, AdvisesToLeaveTheNailSpacingOpenIfItIsTooLarge) {
  for (const bool pullsNails : {false, true}) {
    LayoutContent content = workspace_->MakeNewContent();
    LayoutEditor editor(content);
    DrawHouse(editor, *workspace_, 5);
    const ScriptedUser engineer{Answer::Yes};
    ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
    if (!pullsNails)
      AddLineForce(content.structure, WLoadType::WindShear, WLineOrientation::ConstantY, 0,
                   ToInternalForce(14500, Imperial, Scale::Pound));
    for (WLoad* load : content.structure.loads)
      if (pullsNails && load->GetLoadType() == WLoadType::WindCladding)
        load->SetMagnitudes(3.5f * load->GetMagnitude(WLoadEnd::Start));
    for (WShearWall* wall : content.structure.walls) {
      wall->sides[0].fastening.edgeSpacing = ToInternalLength(6, Imperial, Scale::Inch);
      wall->sides[0].fastening.fieldSpacing = ToInternalLength(12, Imperial, Scale::Inch);
    }
    const std::string message = RunLayoutDesign(editor, Place()).message;
    const char* const spacing = pullsNails ? "give all walls field" : "edge";
    EXPECT_PRED_FORMAT2(testing::IsSubstring, Format("%s spacing \"(unknown)\" (tab Sheathing).", spacing), message);
    EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
    const RunReport second = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(second.passed) << second.message;
  }
}

// The search for advice designs the building many times. If the user ends it, the design itself stays.
TEST_P(LayoutRuns, TheDesignStaysIfTheUserEndsTheSearchForAdvice) {
  struct Impatient : WProgress {
    void Show(RunStage stage, int) override { ended = stage == RunStage::Advising; }
    bool Advance(float) override { return !ended; }
    bool ended = false;
  };
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 21);
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  for (const bool waits : {false, true}) {
    LayoutRunPlace place = Place();
    if (!waits) place.openProgress = [](const std::string&) { return std::make_unique<Impatient>(); };
    const RunReport report = RunLayoutDesign(editor, place);
    EXPECT_EQ(report.outcome, LateralOutcome::Done);
    EXPECT_FALSE(report.passed);
    EXPECT_TRUE(editor.AreResultsCurrent());
    EXPECT_EQ(report.message.find("Suggested change") != std::string::npos, waits) << report.message;
  }
}

// The message names only changes that the building lacks: whoever has entered all but the narrower openings is told
// about the openings alone.
TEST_P(LayoutRuns, AdvisesStrongerWallEndsOnlyOnce) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 21);
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const std::string first = RunLayoutDesign(editor, Place()).message;
  ASSERT_PRED_FORMAT2(testing::IsSubstring, "openings that are at most", first);
  const std::regex openings("openings that are at most .*? stay as they are\\)");
  EXPECT_TRUE(FollowAdvice(std::regex_replace(first, openings, ""), editor, *workspace_)) << first;
  const std::string second = RunLayoutDesign(editor, Place()).message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "openings that are at most", second);
  EXPECT_EQ(second.find("hold-downs \""), std::string::npos) << second;
}

// A door can't get narrower, so the advice is only about windows. The house passes with what the advice says.
TEST_P(LayoutRuns, DoorsKeepTheirWidthIfOpeningsAreTooWide) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 21);
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  editor.SetLevel(1);
  for (int i = 0; i < content.structure.walls.GetSize(); ++i) {
    WShearWall* wall = content.structure.walls[i];
    if (wall->level > 1 || wall->GetLength() < 30 * foot) continue;
    const WLine base = wall->GetBaseLine();
    CutOpening(editor, i, base.GetPointAtPlanDistance(2 * foot), base.GetPointAtPlanDistance(5 * foot));
    wall = content.structure.walls[i];
    ASSERT_EQ(wall->openings.size(), 2u);
    wall->ChangeOpening(0, WOpeningDimension::BottomOffset, 0);
  }
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "doors of rooms may stay", message);
  EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << message << second.message;
}

// In Canada, the default wind method doesn't apply to houses that are higher than wide. The design says whether such a
// house passes with the other method, or what else it needs.
TEST_P(LayoutRuns, AdvisesOnTheWindMethodForANarrowHouse) {
  if (IsUSA()) return;
  for (const bool hasLargeWindows : {false, true}) {
    LayoutContent content = workspace_->MakeNewContent();
    LayoutEditor editor(content);
    DrawHouse(editor, *workspace_, hasLargeWindows ? 12 : 5, 20);
    ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
    const std::string message = RunLayoutDesign(editor, Place()).message;
    EXPECT_PRED_FORMAT2(testing::IsSubstring,
                        hasLargeWindows ? "If you choose the wind method for buildings of all heights"
                                        : "(the building then passes): choose the wind method",
                        message);
    editor.Change(LayoutHint::ModelChanged, [](LayoutContent& changed) -> Refusal {
      LayoutSavedSettings settings = changed.settings;
      settings.design.windMethod = WWindMethod::General;
      ApplySettings(changed, settings, [](const std::string&) {});
      return {};
    });
    ASSERT_EQ(GenerateLayoutLoadsAnew(editor, Place()).outcome, LateralOutcome::Done);
    EXPECT_NE(RunLayoutDesign(editor, Place()).passed, hasLargeWindows);
    if (!hasLargeWindows) continue;
    EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
    const RunReport second = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(second.passed) << message << second.message;
  }
}

// A house that is higher than long gets no wind loads by the default wind method. The design says why, and what to do.
TEST_P(LayoutRuns, SaysWhyWindLoadsAreMissing) {
  if (IsUSA()) return;
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 3, 18, 18);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  ASSERT_FALSE(HasGenerated(content.structure, WLoadType::WindShear));
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "missing: wind loads.\nThe height of the building", message);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "hoose the wind method for buildings of all heights (Settings", message);
}

// Only the front and the back resist the wind on the long sides of a narrow house, and their windows leave little wall.
// The design says at once how many shear walls the house needs inside, and what else.
TEST_P(LayoutRuns, AdvisesHowManyWallsANarrowHouseNeeds) {
  LayoutContent content = workspace_->MakeNewContent();
  if (IsCanada()) content.settings.design.windMethod = WWindMethod::General;
  content.structure.site.wind.method = content.settings.design.windMethod;
  content.structure.site.wind.speed *= 1.4f;
  content.structure.site.wind.pressure *= 1.4f;
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 8, 20, 56);
  const ScriptedUser engineer{Answer::Yes, Answer::Yes};  // US: gypsum board counts against earthquakes
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_GT(AdviceFollower(editor, *workspace_).DrawWalls(message), 0) << message;
  ASSERT_EQ(GenerateLayoutLoadsAnew(editor, Place()).outcome, LateralOutcome::Done);
  if (message.find("To enter it") != std::string::npos)
    EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << message << second.message;
}

// The first inner wall stands beside the line that lacks most resistance, not beside one with several small failures.
TEST_P(LayoutRuns, InnerWallsAreAdvisedWhereMostResistanceIsMissing) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 5, 60);
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& changed) -> Refusal {
    DrawWall(changed.structure, 1, {.from = {30 * foot, 0}, .to = {30 * foot, 28 * foot}},
             workspace_->MakeWallModels(changed).interior);
    return {};
  });
  BuildingDesignResults failed;
  failed.structure = std::make_shared<WStructure>(content.structure);
  const auto fail = [&](const std::string& name, float ratio) {
    const auto line = std::ranges::find(content.structure.lines, name, &WShearLine::name);
    failed.findings.push_back({.code = FindingCode::HolddownFailed,
                               .severity = RunFinding::Severity::Failure,
                               .level = 1,
                               .line = static_cast<int>(line - content.structure.lines.begin()),
                               .values = {ratio, 1}});
  };
  fail("1", 1.1f);
  fail("1", 1.1f);
  fail("3", 2.5f);
  AddedWalls added(content, *workspace_);
  ASSERT_TRUE(added.AddFor(failed));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "east of line 2", added.Describe());
}

// US: the front has large windows, so the house rotates. Then SDS must not be limited as for a regular building, and
// the loads get larger. The design says at once what the house needs with these loads.
TEST_P(LayoutRuns, AdvisesOnTheLargerLoadsOfAHouseThatRotates) {
  if (IsCanada()) return;
  LayoutContent content = workspace_->MakeNewContent();
  WSeismicData& site = content.structure.site.seismic;
  site.acceleration = {1.97f, 0, 0.7f, 0, 0};
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 14, 24, 24);
  for (WShearWall* wall : content.structure.walls)
    if (wall->GetPlaneCoordinate() > 1 || wall->GetOrientation() != WLineOrientation::ConstantY) wall->openings.clear();
  const ScriptedUser engineer{Answer::Yes, Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "generate the loads again. The building also needs another change",
                      message);
  site.torsionByProgram = false;
  site.SetIrregularity(SiteIrregularity::Torsional);
  ASSERT_EQ(GenerateLayoutLoadsAnew(editor, Place()).outcome, LateralOutcome::Done);
  EXPECT_FALSE(RunLayoutDesign(editor, Place()).passed);
  EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << message << second.message;
}

// The front of a garage is set back by 2 ft, so it is a shear line of its own. With flexible diaphragms it gets the
// force on the front of the house, too, and fails. The house passes if both fronts form one line, as the design
// advises.
TEST_P(LayoutRuns, AdvisesToJoinTheFrontsOfHouseAndGarage) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  const float foot = IsUSA() ? Inches(12) : Millimetres(300);  // a length on the drawing's grid
  editor.getWallModels = [&] { return workspace_->MakeWallModels(content); };
  PlanTools tools(editor);
  const auto drag = [&](float x, float y, float toX, float toY) {
    tools.Press({.position = {x * foot, y * foot}, .tolerance = 1});
    tools.Release({.position = {toX * foot, toY * foot}, .tolerance = 1});
  };
  drag(0, 0, 50, 28);
  drag(50, 2, 72, 26);
  editor.SetAction(LayoutAction::Walls);
  drag(50, 2, 50, 26);
  editor.SetAction(LayoutAction::Openings);
  const std::vector<int> front = content.structure.walls.MatchIndices([&](const WShearWall& wall) {
    return wall.GetOrientation() == WLineOrientation::ConstantY && AreEqual(wall.GetPlaneCoordinate(), 2 * foot);
  });
  ASSERT_EQ(front.size(), 1u);
  const WLine base = content.structure.walls[front[0]]->GetBaseLine();
  CutOpening(editor, front[0], base.GetPointAtPlanDistance(3 * foot), base.GetPointAtPlanDistance(19 * foot));
  const ScriptedUser engineer{Answer::Yes};  // US: gypsum board counts against earthquakes
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "let walls with an offset of up to 4 ft (1.2 m) form one line", message);
  editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& changed) -> Refusal {
    LayoutSavedSettings settings = changed.settings;
    settings.design.lineTolerance = ToInternalLength(4, Imperial, Scale::Foot);
    ApplySettings(changed, settings, [](const std::string&) {});
    return {};
  });
  const RunReport second = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(second.passed) << message << second.message;
}

// If even the strongest ends don't suffice, the program must not advise stronger ends. Otherwise the user would find
// out only after the strongest hold-down and three more designs.
TEST_P(LayoutRuns, AdvisesMoreWallsIfTheStrongestEndsDoNotSuffice) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 5);
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  AddLineForce(content.structure, WLoadType::WindShear, WLineOrientation::ConstantY, 0,
               ToInternalForce(150000, Imperial, Scale::Pound));
  const std::string message = RunLayoutDesign(editor, Place()).message;
  EXPECT_NE(message.find("Add or lengthen shear walls on line(s) A"), std::string::npos) << message;
  EXPECT_EQ(message.find("choose stronger hold-downs"), std::string::npos) << message;
}

// A partition of gypsum board gets half of the wind, and fails. The user may not have meant it to resist anything, and
// the house passes if it doesn't. So the design must not advise longer or more walls.
TEST_P(LayoutRuns, AdvisesThatAPartitionResistsNothing) {
  if (IsCanada()) return;  // in Canada, new interior walls have wood panels
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 5);
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  for (const int level : {1, 2})
    editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& changed) -> Refusal {
      DrawWall(changed.structure, level, {.from = {18 * foot, 0}, .to = {18 * foot, 28 * foot}},
               workspace_->MakeWallModels(changed).interior);
      return {};
    });
  content.structure.site.wind.speed *= 1.2f;
  const ScriptedUser engineer{Answer::No};  // gypsum board doesn't count against earthquakes
  const auto design = [&] {
    GenerateLayoutLoads(editor, Place());
    return RunLayoutDesign(editor, Place());
  };
  const std::string message = design().message;
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "on level(s) 1 and 2 give wall(s) 2-1 the type \"Non-shearwall\"", message);
  EXPECT_TRUE(FollowAdvice(message, editor, *workspace_)) << message;
  const RunReport report = design();
  EXPECT_TRUE(report.passed) << report.message;
}

// A partition was removed downstairs, or stands beside the one above, so the end of the upper wall has nothing to hold
// it down. The house doesn't need this wall, so the design advises that it resists nothing.
TEST_P(LayoutRuns, AdvisesThatAPartitionResistsNothingIfNoneStandsBelow) {
  const float above = 18, beside = 22;  // feet
  for (const std::optional<float> below : {std::optional<float>(), std::optional(beside), std::optional(above)}) {
    LayoutContent content = workspace_->MakeNewContent();
    LayoutEditor editor(content);
    DrawHouse(editor, *workspace_, 5);
    const auto draw = [&](int level, float at) {
      const float foot = ToInternalLength(1, Imperial, Scale::Foot);
      WShearWall withPanels = workspace_->MakeWallModels(content).interior;
      withPanels.sides = workspace_->MakeWallModels(content).exterior.sides;
      AddWall(content.structure, level, {at * foot, 0}, {at * foot, 28 * foot}, withPanels);
    };
    draw(2, above);
    if (below) draw(1, *below);
    const ScriptedUser engineer{Answer::Yes};  // US: gypsum board counts against earthquakes
    ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
    const RunReport first = RunLayoutDesign(editor, Place());
    ASSERT_EQ(first.passed, below == above) << first.message;
    if (first.passed) continue;
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "on level(s) 2 give wall(s) 2-1 the type \"Non-shearwall\"",
                        first.message);
    EXPECT_TRUE(FollowAdvice(first.message, editor, *workspace_)) << first.message;
    const RunReport second = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(second.passed) << second.message;
  }
}

TEST_P(LayoutRuns, AHouseThatIsMovedKeepsItsLoads) {
  LayoutContent content = workspace_->MakeNewContent();
  LayoutEditor editor(content);
  DrawHouse(editor, *workspace_, 5);
  const ScriptedUser engineer{Answer::Yes};
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  editor.SetAction(LayoutAction::Walls);
  const float foot = ToInternalLength(1, Imperial, Scale::Foot), before = content.structure.walls[0]->GetStart();
  PlanTools tools(editor);
  tools.SelectAll();
  tools.Press({.position = {0, 0}, .tolerance = 1, .shift = true});
  tools.Release({.position = {10 * foot, -6 * foot}, .tolerance = 1, .shift = true});
  ASSERT_NE(content.structure.walls[0]->GetStart(), before);
  const RunReport report = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(report.passed) << report.message;
}

// The user who opens a building may have another default hold-down, or a newer one. The hold-downs of its walls stay.
TEST_P(LayoutRuns, WallsKeepTheDefaultHolddownFromTheirFile) {
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Default.qswu" : "Default.qswc");
  const std::string usual = workspace_->GetProducts().GetDefaultHolddown()->name;
  workspace_->AdoptUsualProducts(content_.structure);
  content_.structure.walls[0]->ends[0].holddown = DefaultRestraint;
  WriteLayoutFile(path, content_);
  for (const bool isOther : {false, true}) {
    HolddownProducts products = workspace_->GetProducts();
    if (isOther) products.defaultHolddown = products.holddowns.front().id;
    workspace_->SetProducts(products);
    const std::string own = products.GetDefaultHolddown()->name;
    ASSERT_EQ(own != usual, isOther);
    const OpenedLayout opened = OpenBuilding(path, *workspace_);
    const WStructure& structure = opened.content.structure;
    EXPECT_EQ(FindHolddown(structure, DefaultRestraint)->name, own) << "of new walls";
    EXPECT_EQ(FindHolddown(structure, structure.walls[0]->ends[0].holddown)->name, usual);
    for (const std::string& note : opened.notes) EXPECT_EQ(note.find(usual), std::string::npos) << note;
  }
}

TEST_P(LayoutRuns, SnowLoadFollowsTheCodeOfTheBuilding) {
  if (!IsCanada()) return;
  BuildingDefaults& defaults = content_.settings.buildingDefaults;
  defaults.location = FindLocation("Campbell River");
  defaults.FollowLocation(2020);
  content_.settings.design.nbcEdition = 2015;
  content_.generationPreferences = WLoadGenerationPreferences(defaults.gravity);
  content_.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::Seismic);
  RecordLoadSources(content_.structure, WLoadType::Seismic, content_.settings, content_.generationPreferences);
  const std::string path = JoinPath(folder_.path, "Snow.qswc");
  WriteLayoutFile(path, content_);
  const OpenedLayout opened = OpenBuilding(path, *workspace_);
  defaults.FollowLocation(2015);
  const LayoutContent& content = opened.content;
  EXPECT_FLOAT_EQ(content.settings.buildingDefaults.gravity.snow, defaults.gravity.snow);
  EXPECT_FLOAT_EQ(content.generationPreferences.GetGravityIntensity(GravityKind::Snow), defaults.gravity.snow);
  EXPECT_TRUE(content.structure.generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)]);
  EXPECT_TRUE(std::ranges::any_of(
      opened.notes, [](const std::string& note) { return note.find("another edition") != std::string::npos; }));
}

// The values from which loads were generated are stored with the loads. So neither saving nor generating another kind
// of load hides a later change of these values. If the user undoes the change, the loads are up to date again.
TEST_P(LayoutRuns, TheValuesBehindLoadsAreStored) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  ASSERT_TRUE(HasGenerated(content_.structure, WLoadType::Seismic));
  const std::string path = JoinPath(folder_.path, IsUSA() ? "Made.qswu" : "Made.qswc");
  const float made = content_.generationPreferences.GetGravityIntensity(GravityKind::ExteriorWall);
  const auto isSeismicOld = [](const WStructure& structure) {
    return structure.generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)];
  };
  const auto choose = [&](LayoutEditor& of, float weight, bool seismic) {
    of.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences.gravityIntensities[static_cast<size_t>(GravityKind::ExteriorWall)] = weight;
      content.generationPreferences.SelectKind(WLoadType::Seismic, seismic);
      return {};
    });
  };
  choose(editor, 2 * made, false);
  EXPECT_TRUE(isSeismicOld(editor.GetStructure()));
  GenerateLayoutLoads(editor, Place());  // generates wind only
  EXPECT_TRUE(isSeismicOld(editor.GetStructure()));
  WriteLayoutFile(path, editor.GetContent());
  LayoutContent reopened = OpenBuilding(path, *workspace_).content;
  LayoutEditor other(reopened);
  EXPECT_TRUE(isSeismicOld(reopened.structure));
  choose(other, made, true);
  EXPECT_FALSE(isSeismicOld(reopened.structure));
}

// If the user has entered another enclosure category than the program finds, and keeps it, the program doesn't ask
// again. One more window doesn't make the loads outdated.
TEST_P(LayoutRuns, AnEnclosureThatTheUserConfirmedStays) {
  if (IsCanada()) return;
  constexpr int Question = 20771;
  const int computed = ClassifyEnclosure(content_.structure).value(), entered = (computed + 1) % 3,
            another = (computed + 2) % 3;
  content_.structure.site.wind.openings = entered;
  content_.structure.generation.enclosureClassified = true;
  LayoutEditor editor(content_);
  const std::string start = LoadText(Question).substr(0, 30);
  class KeepsAll : public UserPort {
   public:
    Answer Ask(const UserQuestion& question) override {
      asked.push_back(question.text);
      return Answer::No;
    }
    std::vector<std::string> asked;
  } user;
  const UserPortScope scope(user);
  const auto countQuestions = [&] {
    user.asked.clear();
    GenerateLayoutLoads(editor, Place());
    return std::ranges::count_if(user.asked, [&](const std::string& text) { return text.starts_with(start); });
  };
  EXPECT_EQ(countQuestions(), 1);
  EXPECT_EQ(countQuestions(), 0);
  EXPECT_EQ(editor.GetStructure().site.wind.openings, entered);
  WStructure other = editor.GetStructure();
  other.generation.enclosure = another;  // as if other openings led to another enclosure category
  const auto isOld = [&] {
    return HasFinding(CheckGeneratedLoads(other, content_.settings.design), FindingCode::LoadsOutdated);
  };
  EXPECT_FALSE(isOld());
  other.generation.keptEnclosure = -1;
  EXPECT_TRUE(isOld());
  editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.site.wind.openings = another;
    return {};
  });
  EXPECT_EQ(countQuestions(), 1);
}

// Generating loads replaces only loads of the selected kinds. Otherwise a design could pass without seismic loads.
TEST_P(LayoutRuns, LoadsThatAreNotGeneratedAgainStay) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  const auto count = [&](WLoadType type) {
    return std::ranges::count_if(editor.GetStructure().loads,
                                 [&](const WLoad* load) { return load->GetLoadType() == type; });
  };
  const auto seismic = count(WLoadType::Seismic), masses = count(WLoadType::BuildingMass);
  ASSERT_TRUE(seismic > 0 && masses > 0);
  const auto choose = [&](bool earthquakes, bool keepsMasses) {
    editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences.SelectKind(WLoadType::Seismic, earthquakes);
      content.generationPreferences.keepGravityLoads = keepsMasses;
      return {};
    });
  };
  choose(false, false);
  GenerateLayoutLoadsAnew(editor, Place());
  EXPECT_EQ(count(WLoadType::Seismic), seismic);
  EXPECT_EQ(count(WLoadType::BuildingMass), masses);

  editor.Change(LayoutHint::LoadsChanged, [](LayoutContent& content) -> Refusal {
    for (WLoad* load : content.structure.loads)
      if (load->GetLoadType() == WLoadType::BuildingMass) load->Scale(3);
    return {};
  });
  choose(true, true);
  const float before = editor.GetStructure().generation.totalDeadWeight;
  GenerateLayoutLoadsAnew(editor, Place());
  EXPECT_EQ(count(WLoadType::BuildingMass), masses);
  EXPECT_NEAR(editor.GetStructure().generation.totalDeadWeight / before, 3, 0.01);
  EXPECT_FALSE(editor.GetStructure().generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)]);
  choose(true, false);
  GenerateLayoutLoadsAnew(editor, Place());
  EXPECT_NEAR(editor.GetStructure().generation.totalDeadWeight / before, 1, 0.01);
}

// No design passes with loads for a weaker earthquake or wind than that of the present site.
TEST_P(LayoutRuns, NoDesignPassesWithLoadsForAWeakerSite) {
  LayoutEditor editor(content_);
  GenerateLayoutLoads(editor, Place());
  WStructure structure = editor.GetStructure();
  structure.site.seismic.Cd = {5, 5};
  EXPECT_FALSE(HasSiteChanged(structure, WLoadType::Seismic) || HasSiteChanged(structure, WLoadType::WindShear));
  structure.generation.unlimitedSDS = 1.5f;         // SDS without the upper limit for regular buildings
  structure.site.seismic.torsionByProgram = false;  // as in a design without rigid diaphragms
  EXPECT_FALSE(HasSiteChanged(structure, WLoadType::Seismic));
  structure.site.seismic.SetIrregularity(SiteIrregularity::PlanShape);
  if (IsUSA()) EXPECT_TRUE(HasSiteChanged(structure, WLoadType::Seismic) && HasRegularityChanged(structure));

  ASSERT_FALSE(editor.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    for (float& acceleration : content.structure.site.seismic.acceleration) acceleration *= 2;
    content.generationPreferences.SelectKind(WLoadType::Seismic, false);
    return {};
  }));
  RunLayoutDesign(editor, Place());
  const BuildingDesignResults& design = *editor.GetResults().design;
  EXPECT_FALSE(design.passed);
  EXPECT_TRUE(HasFinding(design.findings, FindingCode::LoadsOutdated));
  // Generating wind for the new site doesn't make the seismic loads valid.
  GenerateLayoutLoads(editor, Place());
  EXPECT_FALSE(editor.GetStructure().loads.HasLoadType(WLoadType::Seismic));
  EXPECT_TRUE(editor.GetStructure().loads.HasLoadType(WLoadType::WindShear));
  EXPECT_TRUE(editor.GetStructure().generation.missing[static_cast<size_t>(WLoadType::Seismic)]);
}

// On upper storeys, a hold-down with an anchor bolt stands on another one below the floor, and both elongate.
TEST_P(LayoutRuns, UpperHolddownsElongateWithTheOneBelowTheFloor) {
  LayoutContent content = workspace_->MakeNewContent();
  WStructure& structure = content.structure;
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  structure.blocks.AddNewBlock({0, 0}, {inches(480), inches(360)}, structure.storeys, 0, {});
  SetLevelCount(structure, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
  const WallModels models = workspace_->MakeWallModels(content);
  SetUpLevel(structure, 1, models);
  WShearWall& wall = *structure.walls[0];
  WPoint from = wall.GetBaseLine().GetPointAtPlanDistance(inches(100)),
         to = wall.GetBaseLine().GetPointAtPlanDistance(inches(140));
  from.z = wall.GetBaseElevation();
  to.z = from.z + inches(60);
  ASSERT_TRUE(wall.AddOpening(from, to, wall.GetNewOpeningSides(KnowsAnchorBolts(structure))));
  CopyLevelUp(structure, 1, 2, models);
  ASSERT_EQ(structure.walls.GetSize(), 8);
  for (const WShearWall* each : structure.walls) {
    const int code = each->level == 1 ? 1 : 2;
    for (const WOpeningSide& end : each->ends) EXPECT_EQ(end.attachmentCode, code);
    for (const WOpening& opening : each->openings)
      for (const WOpeningSide& side : opening.sides) EXPECT_EQ(side.attachmentCode, code);
  }
}

// Canada: new exterior walls of the highest storey are copies of the standard wall that the settings name for them,
// adapted to the O86 edition of the building.
TEST_P(LayoutRuns, TheTopStoreyMayHaveItsOwnStandardWall) {
  constexpr int ExteriorWithoutHolddowns = 1;
  const std::string own = LoadText(GetStandardWallText(ExteriorWithoutHolddowns));
  const float usual = workspace_->settings.buildingDefaults.wallHeight;
  const struct {
    std::string chosen;
    float height;
    bool applies;
  } cases[] = {{"", usual, false}, {own, usual, IsCanada()}, {own, 2 * usual, false}, {"No such wall", usual, false}};
  for (const auto& [chosen, height, applies] : cases) {
    LayoutContent content = workspace_->MakeNewContent();
    content.settings.buildingDefaults.topStoreyWall = chosen;
    content.settings.buildingDefaults.wallHeight = height;
    content.settings.design.o86Edition = 2009;
    WStructure& structure = content.structure;
    structure.blocks.AddNewBlock({0, 0}, {usual * 5, usual * 4}, structure.storeys, 0, {});
    SetLevelCount(structure, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    const WallModels models = workspace_->MakeWallModels(content);
    SetUpLevel(structure, 1, models);
    CopyLevelUp(structure, 1, 2, models);
    ASSERT_EQ(structure.walls.GetSize(), 8);
    for (const WShearWall* wall : structure.walls) {
      const bool where = wall->holddownArrangement == HolddownArrangement::WhereRequired;
      EXPECT_EQ(where, applies && wall->level == 2) << chosen << " " << height;
      EXPECT_EQ(wall->sides[0], structure.walls[0]->sides[0]);
    }
  }
}

// If a wall moves, the load from its weight moves too. The weight of a removed wall
// must not hold down the ends of other walls.
TEST_P(LayoutRuns, WeightsOfWallsMoveWithTheWalls) {
  content_.generationPreferences.levels = {1, 2};
  LayoutEditor editor(content_);
  ASSERT_EQ(GenerateLayoutLoads(editor, Place()).outcome, LateralOutcome::Done);
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  const auto getWeights = [&](const WStructure& structure) {
    std::multiset<std::tuple<int, int, long, long, long, long>> weights;
    for (const WLoad* load : structure.loads)
      if (load->GetOrigin() == WLoadOrigin::Generated &&
          (load->GetLoadType() == WLoadType::Dead || load->GetLoadType() == WLoadType::BuildingMass))
        weights.emplace(load->GetLevel(), static_cast<int>(load->GetSourceKind()), std::lround(load->GetConstant()),
                        std::lround(load->GetStart()), std::lround(load->GetEnd()), std::lround(load->GetTotal()));
    return weights;
  };
  const auto change = [&](const std::function<void(WStructure&)>& edit) {
    ASSERT_FALSE(editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      edit(content.structure);
      return {};
    }));
    LayoutContent anew = editor.GetContent();
    LayoutEditor other(anew);
    GenerateLayoutLoads(other, Place());
    EXPECT_EQ(getWeights(editor.GetStructure()), getWeights(other.GetStructure()));
  };
  const auto isHeavier = [&] {
    RunLayoutDesign(editor, Place());
    return std::ranges::any_of(editor.GetResults().design->findings,
                               [](const RunFinding& finding) { return finding.subject == "weight of the building"; });
  };
  EXPECT_FALSE(isHeavier());
  int wall = -1;
  const WShearWall model = *editor.GetStructure().walls[0];
  change([&](WStructure& structure) {
    wall = AddWall(structure, 2, {inches(200), 0, 0}, {inches(200), inches(360), 0}, model);
    structure.walls[wall]->openings.clear();
    structure.walls[wall]->faceIndex = WFaceIndex::None;
  });
  EXPECT_TRUE(isHeavier());
  change([&](WStructure& structure) { EXPECT_FALSE(MoveAcross(structure, wall, inches(100), {})); });
  change([&](WStructure& structure) { structure.walls[wall]->lineLoad = 2; });
  change([&](WStructure& structure) { MoveBuilding(structure, {inches(100), 0, 0}); });
  change([&](WStructure& structure) { structure.RemoveWall(wall); });
  EXPECT_FALSE(isHeavier());
}

// Draws a house as a new user would: a block of two storeys with the walls that the program makes. Its design has to
// pass. All sides and levels are alike, so by NBC 2015 the house is regular, although its lower storey is stronger. By
// NBC 2020, the lower storey needs closer nails to limit its drift, but no thicker panels.
TEST_P(LayoutRuns, ANewHousePasses) {
  for (const int nbc : IsCanada() ? std::vector{2020, 2015} : std::vector{0}) {
    LayoutContent house = workspace_->MakeNewContent();
    if (IsCanada()) {
      house.settings.design.nbcEdition = nbc;
      FollowSite(house.structure.site, SiteEntry::Location,
                 {house.settings.design, SiteFacts(), house.settings.buildingDefaults.location});
    }
    WStructure& structure = house.structure;
    const BuildingDefaults& defaults = house.settings.buildingDefaults;
    const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
    structure.blocks.AddNewBlock({0, 0}, {feet(40), feet(28)}, structure.storeys, 1,
                                 {static_cast<WRoofStyle>(defaults.roof), defaults.roofSlope, defaults.roofOverhang});
    SetLevelCount(structure, 0, 2, GetStoreyDefaults(defaults, house.settings.holddowns));
    const WallModels models = workspace_->MakeWallModels(house);
    SetUpLevel(structure, 1, models);
    CopyLevelUp(structure, 1, 2, models);
    UpdateShearLines(structure, house.settings.design);
    house.generationPreferences.levels = {1, 2};
    const ScriptedUser lowerR{Answer::Yes};  // US: accepts a lower R because of gypsum board inside
    LayoutEditor editor(house);
    const RunReport loads = GenerateLayoutLoads(editor, Place());
    EXPECT_TRUE(editor.GetStructure().loads.HasLoadType(WLoadType::Seismic)) << loads.message;
    const RunReport design = RunLayoutDesign(editor, Place());
    EXPECT_TRUE(design.passed) << design.message;
    EXPECT_LT(editor.GetResults().design->largestTorsion, 1.3f);
    const auto getThickness = [](const WallResults& wall) {
      return wall.designs.begin()->construction.sides[0].sheathing.thickness;
    };
    const std::vector<WallResults>& walls = editor.GetResults().design->walls;
    for (const WallResults& wall : walls) EXPECT_EQ(getThickness(wall), getThickness(walls.front()));

    // A design fails if a level has no wind loads.
    editor.Change(LayoutHint::Everything, [](LayoutContent& content) -> Refusal {
      WLoadArray& all = content.structure.loads;
      for (int i = all.GetSize(); i-- > 0;)
        if (all[i]->GetLoadType() == WLoadType::WindShear && all[i]->GetLevel() == 2) all.DeleteAt(i);
      return {};
    });
    const RunReport lower = RunLayoutDesign(editor, Place());
    EXPECT_FALSE(lower.passed);
    EXPECT_NE(lower.message.find("Level 2: This level has no wind loads"), std::string::npos) << lower.message;
  }
}

// Next to windows, hold-downs begin to lift at about the force that their segments get. So the stiffness of these walls
// changes from one iteration to the next, but the forces of rigid diaphragms have to converge.
TEST_P(LayoutRuns, ForcesOfRigidDiaphragmsConvergeInAHouseWithWindows) {
  if (IsCanada()) return;
  LayoutContent house = workspace_->MakeNewContent();
  WStructure& structure = house.structure;
  const auto feet = [](float length) { return ToInternalLength(length, Imperial, Scale::Foot); };
  const BuildingDefaults& defaults = house.settings.buildingDefaults;
  structure.blocks.AddNewBlock({0, 0}, {feet(38), feet(26)}, structure.storeys, 1,
                               {static_cast<WRoofStyle>(defaults.roof), defaults.roofSlope, defaults.roofOverhang});
  SetLevelCount(structure, 0, 2, GetStoreyDefaults(defaults, house.settings.holddowns));
  structure.site.wind.speed *= 98.0f / 130;
  structure.site.wind.exposure = 1;
  structure.site.seismic.acceleration[0] = 0.88f;
  FollowSite(structure.site, SiteEntry::Accelerations, {house.settings.design, SiteFacts(), {}});
  house.generationPreferences.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = true;
  const WallModels models = workspace_->MakeWallModels(house);
  SetUpLevel(structure, 1, models);
  LayoutEditor editor(house);
  const std::pair<float, float> openings[4][3] = {
      {{8, 14}, {23.5f, 29.5f}, {}}, {{10, 16}, {}, {}}, {{5, 8}, {14, 19.5f}, {27.5f, 33.5f}}, {{10, 16}, {}, {}}};
  for (int wall = 0; wall < 4; ++wall)
    for (const auto& [from, to] : openings[wall]) {
      if (to <= 0) continue;
      const WLine base = editor.GetStructure().walls[wall]->GetBaseLine();
      EXPECT_FALSE(
          CutOpening(editor, wall, base.GetPointAtPlanDistance(feet(from)), base.GetPointAtPlanDistance(feet(to))));
    }
  editor.Change(LayoutHint::Everything, [&](LayoutContent& content) -> Refusal {
    CopyLevelUp(content.structure, 1, 2, models);
    UpdateShearLines(content.structure, content.settings.design);
    content.generationPreferences.levels = {1, 2};
    return {};
  });
  const ScriptedUser withoutGypsum{Answer::No};
  GenerateLayoutLoads(editor, Place());
  const RunReport design = RunLayoutDesign(editor, Place());
  EXPECT_FALSE(HasFinding(editor.GetResults().design->findings, FindingCode::NotConverged)) << design.message;
}

// Canada: other walls have to resist what gypsum board may not. If there are none, the design fails without asking the
// user for other seismic factors, which wouldn't help.
TEST_P(LayoutRuns, SaysThatGypsumBoardNeedsOtherWalls) {
  if (IsUSA()) return;
  content_.structure.loads.RemoveAll();
  for (WShearWall* wall : content_.structure.walls) {
    SheathingSide& side = wall->sides[0];
    wall->type = WallType::Segmented;
    wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
    side.sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    side.sheathing.thickness = 12.5f;
    side.fastening.kind = FastenerKind::DrywallScrew;
    side.fastening.size = 1;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = 150;
  }
  for (const int level : {1, 2})
    AddFaceLoad(content_.structure, {.end = 12000, .atStart = 0.01f, .atEnd = 0.01f, .level = level});
  LayoutEditor editor(content_);
  const size_t asked = user_.asked.size();
  const RunReport report = RunLayoutDesign(editor, Place());
  EXPECT_NE(report.message.find(LoadText(LayoutText::OthersLackStrength)), std::string::npos) << report.message;
  EXPECT_EQ(user_.asked.size(), asked);
}

// A hospital is designed for two earthquakes, the stronger one first. Its file says for which one the loads are,
// and a design for one doesn't pass for both.
TEST_P(LayoutRuns, HospitalsAreDesignedForTwoEarthquakes) {
  if (IsUSA()) return;
  WBuildingSite& site = content_.structure.site;
  const SiteFacts facts;
  const auto follow = [&](SiteEntry entry) {
    FollowSite(site, entry, {content_.settings.design, facts, content_.settings.buildingDefaults.location});
  };
  site.general.importance = Importance::PostDisaster;
  follow(SiteEntry::Importance);
  const std::string path = JoinPath(folder_.path, "Hospital.qswc");
  const auto getSeismicLoad = [](const WStructure& structure) {
    double sum = 0;
    for (const WLoad* load : structure.loads)
      if (load->GetLoadType() == WLoadType::Seismic) sum += load->GetTotal();
    return sum;
  };
  double stronger = 0;
  for (const SeismicRun earthquake : {SeismicRun::Design, SeismicRun::Frequent}) {
    const bool frequent = earthquake == SeismicRun::Frequent;
    content_.structure.site.seismic.chosenRun = earthquake;
    if (frequent) content_.structure.site.seismic.frequentAcceleration = {0.3f, 0.3f, 0.2f, 0.1f, 0.04f};
    LayoutEditor editor(content_);
    const RunReport report = GenerateLayoutLoads(editor, Place());
    WriteLayoutFile(path, editor.GetContent());
    LayoutContent read = OpenBuilding(path, *workspace_).content;
    LayoutEditor opened(read);
    const WStructure& structure = opened.GetStructure();
    EXPECT_EQ(structure.generation.earthquake, earthquake) << report.message;
    EXPECT_EQ(structure.site.seismic.chosenRun, earthquake);
    const double load = getSeismicLoad(structure);
    EXPECT_GT(load, 0) << report.message;
    if (frequent) EXPECT_LT(load, stronger);
    stronger = load;
    const RunReport design = RunLayoutDesign(opened, Place());
    const std::string other = Format("also generate the seismic loads of earthquakes with a probability of %s",
                                     frequent ? "2% in 50 years" : "5% in 50 years");
    EXPECT_NE(design.message.find(other), std::string::npos) << design.message;
    const std::string table = RenderResultsCsv(opened.GetContent(), opened.GetResults(), opened.GetResults().settings);
    EXPECT_NE(table.find("Shear Results (Flexible Seismic design)"), std::string::npos);
    EXPECT_EQ(table.find("Drag Strut Forces (Flexible Seismic design)") == std::string::npos, frequent);
  }
  // A house is always designed for the design earthquake, even if its seismic loads
  // were generated for the weaker earthquake.
  content_.structure.generation.earthquake = SeismicRun::Frequent;
  const auto getRun = [&] { return MakeDesignInput(content_, RunExtent::Design).seismicRun; };
  EXPECT_EQ(getRun(), SeismicRun::Frequent);
  site.general.importance = Importance::Normal;
  EXPECT_EQ(getRun(), SeismicRun::Design);
}

// Each design chooses unknown nail spacings anew, and a weaker earthquake needs fewer nails. So the engineer has to
// accept the walls of a hospital between its two designs.
TEST_P(LayoutRuns, TheSameWallsOfAHospitalPassBothEarthquakes) {
  if (IsUSA()) return;
  LayoutContent hospital = OpenBuilding(GetExamplePath(), *workspace_).content;
  hospital.structure.site.general.importance = Importance::PostDisaster;
  WSeismicData& seismic = hospital.structure.site.seismic;
  std::ranges::transform(seismic.acceleration, seismic.frequentAcceleration.begin(),
                         [](float Sa) { return 0.3f * Sa; });
  const auto design = [&](LayoutEditor& editor) {
    EXPECT_EQ(GenerateLayoutLoadsAnew(editor, Place()).outcome, LateralOutcome::Done);
    return RunLayoutDesign(editor, Place());
  };
  const auto getSpacings = [](const LayoutEditor& editor) {
    std::vector<float> spacings;
    for (const WallResults& wall : editor.GetResults().design->walls)
      spacings.push_back(wall.cladding.construction.sides[0].fastening.edgeSpacing);
    return spacings;
  };
  LayoutEditor editor(hospital);
  ASSERT_TRUE(FollowAdvice(design(editor).message, editor, *workspace_));
  const RunReport first = design(editor);
  ASSERT_TRUE(first.passed) << first.message;
  const size_t accept = first.message.find("Design > Accept Designed Walls");
  EXPECT_LT(accept, first.message.find("generate the seismic loads of earthquakes")) << first.message;
  for (const bool accepts : {false, true}) {
    LayoutContent next = editor.GetContent();
    if (accepts) ASSERT_FALSE(TakeDesigns(next, editor.GetResults()));
    next.structure.site.seismic.chosenRun = SeismicRun::Frequent;
    LayoutEditor second(next);
    EXPECT_TRUE(design(second).passed);
    EXPECT_EQ(getSpacings(second) == getSpacings(editor), accepts);
  }
}

// Checks the first building that a new user opens: it passes, but fails without any one of its outer walls.
TEST_P(LayoutRuns, TheExampleHouseNeedsEachOfItsOuterWalls) {
  const LayoutContent whole = OpenBuilding(GetExamplePath(), *workspace_).content;
  LayoutContent house = whole;
  LayoutEditor editor(house);
  const RunReport report = RunLayoutDesign(editor, Place());
  EXPECT_TRUE(report.passed) << report.message;
  for (int wall = 0; wall < whole.structure.walls.GetSize(); ++wall) {
    if (whole.structure.walls[wall]->IsInterior()) continue;
    LayoutContent open = whole;
    open.structure.RemoveWall(wall);
    UpdateShearLines(open.structure, open.settings.design);
    LayoutEditor without(open);
    const RunReport fails = RunLayoutDesign(without, Place());
    EXPECT_FALSE(fails.passed) << wall;
    EXPECT_NE(fails.message.find("the only shear line in its direction"), std::string::npos) << fails.message;
  }
}

// The example is built as a new building would be. The manual's worked-examples.md has
// the hand calculation of the Canadian one.
TEST_P(LayoutRuns, TheExampleAgreesWithItsHandCalculation) {
  LayoutContent house = OpenBuilding(GetExamplePath(), *workspace_).content;
  for (const WShearWall* wall : house.structure.walls) {
    const auto isAsNew = [&](const WOpeningSide& side) {
      return side.attachmentCode == GetAttachmentCode(house.structure, side.holddown, wall->level);
    };
    EXPECT_TRUE(std::ranges::all_of(wall->ends, isAsNew)) << wall->name;
    for (const WOpening& opening : wall->openings) EXPECT_TRUE(std::ranges::all_of(opening.sides, isAsNew));
  }
  if (!IsCanada()) return;
  LayoutEditor editor(house);
  RunLayoutDesign(editor, Place());
  LayoutSettings settings;
  settings.format.UnitSystem = DisplayUnitSystem;
  const std::vector<std::string> lines = Split(RenderResultsCsv(house, editor.GetResults(), settings), '\n');
  for (const auto& [place, figures] : {std::pair("Level 1,2,Wall 2-1,N->S,", ",7.91,1.00,-,7.91,7.91,0.54"),
                                       {"Level 1,Line 2,2-1,R End,", ",22.94,Generic hold-down 24 kN,24.47,0.94"},
                                       {"Level 1,2,2-1|1,S->N,Ext,", ",3.61,7.12"},
                                       {"1,S->N,2.40,5.10,", ",30.62,2.65,66.35,0.46"}})
    EXPECT_TRUE(std::ranges::any_of(lines, [&](const std::string& line) {
      return line.starts_with(place) && Trim(line).ends_with(figures);
    })) << place;
}

// A run without a window reads the materials again, as a newly started program does. So the
// test writes all files before the first run.
TEST_P(LayoutRuns, ARunWithoutWindowReturnsItsVerdict) {
  const std::string ending = IsUSA() ? ".qswu" : ".qswc";
  const auto path = [&](const char* name) { return JoinPath(folder_.path, name + ending); };
  WriteLayoutFile(path("House"), content_);
  LayoutEditor generated(content_);
  GenerateLayoutLoads(generated, Place());
  LayoutContent older = generated.GetContent();
  older.settings.design.nbcEdition = older.settings.design.nbcEdition == 2020 ? 2015 : 2020;
  WriteLayoutFile(path("Older"), older);
  content_.structure.loads.RemoveAll();
  content_.structure.walls.RemoveAll();
  WriteLayoutFile(path("Empty"), content_);
  SaveTextFile(path("Text"), "no building");
  // A program window stores a copy of the building after each run. After a crash this may be the only copy, so a
  // run without a window must not replace it.
  const std::string copy = workspace_->GetBackupPath(LayoutWorkspace::Backup::AfterRun);
  const std::vector<uint8_t> file = ReadFile(path("House")), ofWindow = ReadFile(copy);

  const SuiteBuild build{GetParam(), OXRCustomer::Standard};
  const std::optional<int> exitCode = RunHiddenLayout({"-r", "-e", path("House")}, build);
  EXPECT_TRUE(exitCode == ExitCode::Passes || exitCode == ExitCode::Fails) << *exitCode;
  EXPECT_EQ(ReadFile(path("House")), file);
  EXPECT_EQ(ReadFile(copy), ofWindow);
  // There are files for the results, and for the results under eight other settings.
  const std::vector<std::string> results = ListFiles(folder_.path, "House*Results*.csv");
  EXPECT_EQ(results.size(), 9u);
  EXPECT_EQ(RunHiddenLayout({"-R", "-e", path("Empty")}, build), ExitCode::NoResult);
  for (const char* name : {"Missing", "Text"})
    EXPECT_EQ(RunHiddenLayout({"-r", path(name)}, build), ExitCode::NoResult);
  if (IsCanada()) {
    EXPECT_EQ(RunHiddenLayout({"-r", path("Older")}, build), ExitCode::NoResult);
    EXPECT_NE(user_.asked.back().text.find("generate its loads again"), std::string::npos) << user_.asked.back().text;
  }
  ASSERT_TRUE(CopyMissingFile(GetExamplePath(), path("Example")));
  EXPECT_EQ(RunHiddenLayout({"-r", path("Example")}, build), ExitCode::Passes);
}

TEST(LayoutCommandLine, TakesOneFile) {
  const SuiteBuild build{REGION::USA, OXRCustomer::Standard};
  const std::vector<std::string> wrong[] = {
      {"-r"}, {"-e"}, {"-e", "a.qswu"}, {"-r", "a.qswu", "b.qswu"}, {"-r", "-x", "a.qswu"}};
  for (const auto& arguments : wrong) EXPECT_EQ(RunHiddenLayout(arguments, build), ExitCode::WrongCommandLine);
  EXPECT_EQ(RunHiddenLayout({}, build), std::nullopt);
  EXPECT_EQ(RunHiddenLayout({"a.qswu"}, build), std::nullopt);
  EXPECT_TRUE(ParseLayoutCommandLine({"-R", "-E", "a.qswu"})->extended);
}

TEST(FindingText, ShowsWhatRoundingHides) {
  const RegionScope usa(REGION::USA);
  const RunFinding hardly{.code = FindingCode::HolddownFailed, .values = {1000.2f, 1000}},
      clearly{.code = FindingCode::HolddownFailed, .values = {2000, 1000}},
      post{.code = FindingCode::PostUnchecked, .values = {1000.2f, 1000}, .detail = FindingDetail::LintelPulled};
  EXPECT_TRUE(DescribeFinding(hardly, {}).ends_with("Their ratio is 1.0002.")) << DescribeFinding(hardly, {});
  for (const RunFinding& other : {clearly, post})
    EXPECT_EQ(DescribeFinding(other, {}).find("ratio"), std::string::npos) << DescribeFinding(other, {});
}

// The text says where a post stands, since the wall may be long.
TEST(FindingText, NamesThePlaceOfAPost) {
  const RegionScope canada(REGION::Canada);
  SmallBuilding building(1, 25.4f);
  building.structure.lines[0].name = "4";
  const RunFinding post{.code = FindingCode::PostUnchecked, .level = 1, .line = 0, .values = {7870, 0, 4240}};
  const bool northSouth = building.structure.lines[0].GetOrientation() == WLineOrientation::ConstantX;
  EXPECT_EQ(DescribeFinding(post, building.structure),
            std::string("Level 1, line 4, 4.24 m from its ") + (northSouth ? "south" : "west") +
                " end: Design a post for 7.87 kN downward. Gravity loads of floors, walls and roof come in addition to "
                "the downward force.");
}

// The design warns of a wall that may be missing between house and garage, but only where a check fails on this line,
// on a level that both blocks have, and if walls stand along less than half of the common side of 20 ft.
TEST_P(LayoutRuns, AMissingWallIsNamedWhereBlocksTouch) {
  if (IsCanada()) return;  // the rule is the same in Canada
  struct Case {
    const char* name;
    float wall;  // length of the wall between the blocks, ft
    int level;
    bool onLine, told;
  };
  for (const Case& each : {Case{"no wall", 0, 1, true, true},
                           {"short wall", 9.5f, 1, true, true},
                           {"long wall", 10.5f, 1, true, false},
                           {"upper storey", 0, 2, true, false},
                           {"other line", 0, 1, false, false}}) {
    SCOPED_TRACE(each.name);
    SmallBuilding house(2);  // 40 x 30 ft
    WStructure& structure = house.structure;
    structure.blocks.AddNewBlock({480, 0}, {720, 240}, structure.storeys, 1, {WRoofStyle::Flat});
    house.GetWall(WFaceIndex::East).SetFromCorners({480, 240, 34}, {480, 360, 130}, structure.points);
    if (each.wall > 0) AddWall(structure, {480, 0}, {480, 12 * each.wall});
    house.Update();
    const auto east = std::ranges::find_if(structure.lines, [](const WShearLine& line) {
      return line.GetOrientation() == WLineOrientation::ConstantX && line.GetConstant() > 400;
    });
    ASSERT_NE(east, structure.lines.end());
    BuildingDesignResults failed;
    failed.findings = {{.code = FindingCode::HolddownFailed,
                        .severity = RunFinding::Severity::Failure,
                        .level = each.level,
                        .line = static_cast<int>(east - structure.lines.begin()) + (each.onLine ? 0 : -1)}};
    const std::string text = FindMissingWall(structure, failed);
    EXPECT_EQ(!text.empty(), each.told) << text;
  }
}

TEST(FindingText, ExistsForEveryFinding) {
  const RegionScope usa(REGION::USA);
  for (int code = static_cast<int>(FindingCode::NoLoads); code <= static_cast<int>(FindingCode::WindLimitExceeded);
       ++code)
    EXPECT_NE(DescribeFinding({.code = FindingCode{code}, .subject = "W1"}, {}), "W1") << code;
}
}  // namespace
