// Tests that undo takes back whatever the user does and redo repeats it, and that refused changes leave no trace.
#include <gtest/gtest.h>

#include <random>

#include "building/blocks/BlockEdits.h"
#include "building/generation/LoadSources.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/WallMoves.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/files/LayoutArchive.h"
#include "platform/core/StringTable.h"

namespace {

class LayoutEditing : public testing::TestWithParam<REGION> {
 protected:
  void SetUp() override {
    SetProgramStrings("tolvane", "membrix");
    content_.settings = LayoutSavedSettings();
    ResetStoreys(content_.structure, Storeys());
    editor_.onChanged = [this](LayoutHint) { ++told_; };
    editor_.getWallModels = [] { return WallModels(); };
  }
  void TearDown() override { SetProgramStrings("membrix"); }

  StoreyDefaults Storeys() const {
    return GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns);
  }
  float Foot() const { return IsMetric() ? 305 : 12; }

  Refusal DrawBlock(float x, float y, float length, float width, int levels = 2) {
    return editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      WStructure& structure = content.structure;
      const WPoint low(x * Foot(), y * Foot()), high((x + length) * Foot(), (y + width) * Foot());
      const WRoofDefaults roof = GetRoofDefaults(content.settings.buildingDefaults);
      if (!structure.blocks.AddNewBlock(low, high, structure.storeys, 1, roof)) return "It must touch another block.";
      SetLevelCount(structure, structure.blocks.GetSize() - 1, levels, Storeys());
      return {};
    });
  }

  Refusal SetHeight(int level, float feet) {
    return editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      SetWallHeight(content.structure, level, feet * Foot());
      return {};
    });
  }

  // Returns the content of the file, except for the current step and level: choosing these is no change.
  std::vector<uint8_t> Picture() const {
    std::vector<uint8_t> file;
    LayoutContent content = content_;
    content.level = 1;
    content.action = LayoutAction::Blocks;
    StructureArchiving archiving;
    CArchive archive(file);
    LayoutArchive().Serialize(archive, content, archiving);
    return file;
  }

  Refusal MakeRandomGesture(const std::function<int(int)>& pick);

  const RegionScope region_{GetParam()};
  LayoutContent content_;
  LayoutEditor editor_{content_};
  int told_ = 0;
};

Refusal LayoutEditing::MakeRandomGesture(const std::function<int(int)>& pick) {
  const WStructure& structure = content_.structure;
  const WallMoveRules rules = GetWallMoveRules(content_.settings.design);
  const int wall = pick(structure.walls.GetSize()), level = 1 + pick(structure.GetLevelCount());
  const auto place = [&] { return WPoint(pick(60) * Foot(), pick(40) * Foot()); };
  const auto change = [&](const LayoutEditor::Edit& edit) { return editor_.Change(LayoutHint::ModelChanged, edit); };
  switch (pick(12)) {
    case 0: return SetHeight(level, 7 + pick(5));
    case 1: return editor_.SetAction(static_cast<LayoutAction>(std::array{1, 2, 5, 6}[pick(4)]));
    case 2: return editor_.CopyLevelUp();
    case 3: editor_.SetLevel(level); return {};
    case 4:
      return content_.progress.wallsSetUp ? Refusal()
                                          : DrawBlock(pick(50), pick(40), 4 + pick(20), 4 + pick(20), level);
    default: break;
  }
  if (structure.walls.IsEmpty()) return {};
  switch (pick(5)) {
    case 0:
    case 1: {
      const float coordinate = pick(60) * Foot();
      return change([&](LayoutContent& content) { return MoveAcross(content.structure, wall, coordinate, rules); });
    }
    case 2: {
      const auto end = static_cast<WallEnd>(pick(2));
      const float coordinate = pick(60) * Foot();
      return change([&](LayoutContent& content) { return MoveEnd(content.structure, wall, end, coordinate, rules); });
    }
    case 3: {
      const WPoint from = place(), to = place();
      return change([&](LayoutContent& content) -> Refusal {
        NewWallPlace found;
        if (FindPlaceForWall(content.structure, content.level, from, to, Foot() / 2, found) != NoWallReason::None)
          return "No wall can stand there.";
        editor_.Select({.walls = {DrawWall(content.structure, content.level, found, WShearWall())}});
        return {};
      });
    }
    default:
      return change([&](LayoutContent& content) -> Refusal {
        editor_.Select({});
        return DeleteWall(content.structure, wall) ? Refusal() : "Nothing can take its place.";
      });
  }
}

INSTANTIATE_TEST_SUITE_P(Countries, LayoutEditing, testing::Values(REGION::USA, REGION::Canada));

// Wind acts on the whole south side, and a weight on the east wall. If the east wall is moved outwards, the wind acts
// on the longer south side, and the weight moves with the wall.
TEST_P(LayoutEditing, EnteredLoadsMoveWithTheirWalls) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const WStructure& building = editor_.GetStructure();
  const WFace south = building.GetStorey(1).faces[static_cast<size_t>(WFaceIndex::South)];
  const WFace east = building.GetStorey(1).faces[static_cast<size_t>(WFaceIndex::East)];
  ASSERT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (const auto& [type, face] : {std::pair(WLoadType::WindShear, &south), {WLoadType::Dead, &east}}) {
      WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(type);
      load.PlaceOnLine(*face, static_cast<WFaceIndex>(face->GetIndex()), true);
    }
    return {};
  }));
  const float coordinate = 50 * Foot();
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return MoveAcross(content.structure, east.GetWalls().front(), coordinate,
                      GetWallMoveRules(content.settings.design));
  }));
  EXPECT_FLOAT_EQ(building.loads[0]->GetStart(), 0);
  EXPECT_FLOAT_EQ(building.loads[0]->GetEnd(), coordinate);
  EXPECT_FLOAT_EQ(building.loads[1]->GetConstant(), coordinate);
  EXPECT_FLOAT_EQ(building.loads[1]->GetLength(), 24 * Foot());
  editor_.Undo();
  EXPECT_FLOAT_EQ(building.loads[1]->GetConstant(), 40 * Foot());
}

// Wind acts on the last 10 ft of a side of 40 ft. If this end of the side is moved inwards beyond the load, the load
// moves with it. When the side is long enough again, the load begins where it was entered.
TEST_P(LayoutEditing, ALoadRegainsItsEnteredLengthWhenItsFaceIsRestored) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const WStructure& building = editor_.GetStructure();
  ASSERT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(WLoadType::WindShear);
    load.PlaceOnLine(building.GetStorey(1).faces[static_cast<size_t>(WFaceIndex::South)], WFaceIndex::South, true);
    load.SetStart(30 * Foot());
    return {};
  }));
  struct Step {
    WFaceIndex side;
    float to, start, end;
  };
  for (const Step& step : {Step{WFaceIndex::West, 30, 30, 40},
                           {WFaceIndex::West, 0, 30, 40},
                           {WFaceIndex::East, 20, 10, 20},
                           {WFaceIndex::East, 25, 15, 25},
                           {WFaceIndex::East, 44, 30, 44}}) {
    const int wall = building.GetStorey(1).faces[static_cast<size_t>(step.side)].GetWalls().front();
    ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
      return MoveAcross(content.structure, wall, step.to * Foot(), GetWallMoveRules(content.settings.design));
    }));
    EXPECT_FLOAT_EQ(building.loads[0]->GetStart(), step.start * Foot()) << step.to;
    EXPECT_FLOAT_EQ(building.loads[0]->GetEnd(), step.end * Foot()) << step.to;
  }
}

// Two walls are on one line, each with a load. The first wall is moved inwards, and its load has to move with it:
// otherwise the load would act where there is no wall.
TEST_P(LayoutEditing, ALoadMovesOnlyWithItsOwnWall) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  std::array<int, 2> walls{};
  const float middle = 12 * Foot(), place = 6 * Foot();
  ASSERT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (const int i : {0, 1}) {
      const float from = static_cast<float>(5 + 10 * i) * Foot(), to = from + 10 * Foot();
      walls[static_cast<size_t>(i)] = AddWall(content.structure, 1, {from, middle}, {to, middle}, WShearWall());
      WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(WLoadType::WindUplift);
      load.PlaceOnLine(WLine({from, middle}, {to, middle}), WFaceIndex::None, true);
    }
    return {};
  }));
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return MoveAcross(content.structure, walls[0], place, GetWallMoveRules(content.settings.design));
  }));
  EXPECT_FLOAT_EQ(editor_.GetStructure().loads[0]->GetConstant(), place);
  EXPECT_FLOAT_EQ(editor_.GetStructure().loads[1]->GetConstant(), middle);
}

// One load acts on a whole wall, and another on a part of it. Both stay the same if the wall is
// split, and if its parts are joined again.
TEST_P(LayoutEditing, ASplitWallKeepsTheWholeLoad) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const WStructure& building = editor_.GetStructure();
  const float cut = 10 * Foot(), end = 40 * Foot();
  ASSERT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (const float to : {cut, end}) {
      WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(WLoadType::Dead);
      load.PlaceOnLine(WLine({0, 0}, {to, 0}), WFaceIndex::None, true);
    }
    return {};
  }));
  const auto expectLoads = [&](int walls) {
    EXPECT_EQ(building.walls.GetSize(), walls);
    EXPECT_FLOAT_EQ(building.loads[0]->GetEnd(), cut);
    EXPECT_FLOAT_EQ(building.loads[1]->GetEnd(), end);
  };
  PlanTools tools(editor_);
  editor_.Select({});
  tools.Press({.position = {0, 0}, .tolerance = Foot() / 12});
  tools.Release({.position = {cut, 0}, .tolerance = Foot() / 12});
  expectLoads(5);
  editor_.Select({.walls = building.walls.MatchIndices([&](const WShearWall& wall) {
    return wall.GetOrientation() == WLineOrientation::ConstantY && wall.GetPlaneCoordinate() == 0;
  })});
  tools.JoinWalls();
  expectLoads(4);
}

// A load that has the name of its shear line is renamed with the line: a new wall between lines 1 and 2 turns line 2
// into line 3. A name that the user entered stays.
TEST_P(LayoutEditing, EnteredLoadsHaveTheCurrentNameOfTheirShearLine) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const WStructure& building = editor_.GetStructure();
  ASSERT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (const char* name : {"", "Tank"}) {
      WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(WLoadType::Dead);
      load.PlaceOnLine(content.structure.lines[1], WFaceIndex::None, true);
      load.SetDefaultName(content.structure.lines[1].name);
      if (*name) load.SetName(name);
    }
    return {};
  }));
  ASSERT_EQ(building.loads[0]->GetName(), "Line 2");
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddWall(content.structure, 1, {20 * Foot(), 0}, {20 * Foot(), 24 * Foot()}, WShearWall());
    return {};
  }));
  EXPECT_EQ(building.loads[0]->GetName(), "Line 3");
  EXPECT_EQ(building.loads[1]->GetName(), "Tank");
}

// Two walls are too far apart to share a line by themselves, but the second is put on the line of the first.
TEST_P(LayoutEditing, AChosenShearLineMovesWithItsWallsOrIsRemoved) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 60, 1));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  const float near = content_.settings.design.lineTolerance, high = 20 * Foot(), low = high - 1.5f * near;
  std::array<int, 2> walls{};
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (const int i : {0, 1}) {
      const float y = i == 0 ? low : high;
      walls[static_cast<size_t>(i)] = AddWall(content.structure, 1, {(2 + 20.0f * static_cast<float>(i)) * Foot(), y},
                                              {(12 + 20.0f * static_cast<float>(i)) * Foot(), y}, WShearWall());
    }
    content.structure.walls[walls[1]]->pinnedLine = low;
    return {};
  }));
  const auto move = [&](int which, float to) {
    return editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
      return MoveAcross(content.structure, walls[static_cast<size_t>(which)], to,
                        GetWallMoveRules(content.settings.design));
    });
  };
  const auto getChosen = [&] { return editor_.GetStructure().walls[walls[1]]->pinnedLine; };
  ASSERT_FALSE(move(0, low + near / 2));
  ASSERT_TRUE(getChosen());
  EXPECT_FLOAT_EQ(*getChosen(), low + near / 2);
  ASSERT_FALSE(move(1, 40 * Foot()));
  EXPECT_FALSE(getChosen());
  editor_.Undo();
  EXPECT_TRUE(getChosen());
}

TEST_P(LayoutEditing, FiveChangesCanBeUndoneAndRedone) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  std::vector<std::vector<uint8_t>> states;
  for (int i = 0; i < 6; ++i) {
    states.push_back(Picture());
    ASSERT_FALSE(SetHeight(1, 8 + i));
  }
  const std::vector<uint8_t> last = Picture();
  int undone = 0;
  for (; editor_.CanUndo(); ++undone) editor_.Undo();
  EXPECT_EQ(undone, 5);
  EXPECT_EQ(Picture(), states[1]);
  while (editor_.CanRedo()) editor_.Redo();
  EXPECT_EQ(Picture(), last);
  editor_.Undo();
  ASSERT_FALSE(SetHeight(1, 20));
  EXPECT_FALSE(editor_.CanRedo());
}

// Undo must not bring back the wind of a town that the settings no longer name.
TEST_P(LayoutEditing, ChangesOfTheBuildingBySettingsAreNotUndone) {
  const auto change = [&](auto edit) {
    return editor_.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
      edit(content);
      return {};
    });
  };
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  ASSERT_FALSE(change([](LayoutContent& content) { content.settings.buildingDefaults.sillHeight *= 2; }));
  EXPECT_TRUE(editor_.CanUndo());
  ASSERT_FALSE(change([](LayoutContent& content) { ++content.structure.site.wind.exposure; }));
  EXPECT_FALSE(editor_.CanUndo());
}

// After a change of the hold-down products nothing can be undone: undo would
// bring back a design with the former products.
TEST_P(LayoutEditing, UndoDoesNotRestoreResultsOfFormerProducts) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  ASSERT_FALSE(editor_.Change(LayoutHint::ProductsChanged, [](LayoutContent&) -> Refusal { return {}; }));
  EXPECT_FALSE(editor_.CanUndo());
}

// Braced walls that passed under little snow must not pass again after undo, since the settings now have more snow.
TEST_P(LayoutEditing, UndoDoesNotRestoreBracedWallResultsOfFormerSettings) {
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  ASSERT_FALSE(editor_.Change(LayoutHint::SettingsChanged, [](LayoutContent& content) -> Refusal {
    content.settings.buildingDefaults.gravity.snow += 1;
    return {};
  }));
  EXPECT_FALSE(editor_.CanUndo());
}

// Undo restores the drawing, but not the fire method or the grade list with which its members were designed.
TEST_P(LayoutEditing, FramingDesignedByFormerSettingsIsNotCurrentAfterUndo) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  const auto changeAndUndo = [&](auto edit) {
    LayoutResults results = editor_.GetResults();
    results.framingState = editor_.GetDrawingState();
    editor_.SetResults(std::move(results), LayoutHint::Designed);
    EXPECT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      edit(content);
      return {};
    }));
    editor_.Undo();
    return editor_.GetResults().framingState == editor_.GetDrawingState();
  };
  EXPECT_TRUE(changeAndUndo([](LayoutContent& content) { content.structure.blocks[0]->panels[2].overhang += 1; }));
  EXPECT_FALSE(changeAndUndo([](LayoutContent& content) { ++content.settings.preferences.GlulamGradeType; }));
  EXPECT_FALSE(changeAndUndo([](LayoutContent& content) { ++content.settings.gravity.FireMethod; }));
}

TEST_P(LayoutEditing, ABuildingLargerThanAnyIsRefused) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  const std::vector<uint8_t> before = Picture();
  for (const float beyond : {1e9f, INFINITY, NAN}) {
    EXPECT_TRUE(SetHeight(1, beyond));
    EXPECT_TRUE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.blocks[0]->panels[2].overhang = beyond;
      return {};
    }));
  }
  EXPECT_TRUE(DrawBlock(0, 24, 1e9f, 24));
  EXPECT_TRUE(editor_.Change(LayoutHint::Generated, [&](LayoutContent& content) -> Refusal {
    content.structure.loads.Add(std::make_unique<WLoad>())->SetMagnitudes(0, 1e11f);
    return {};
  }));
  EXPECT_EQ(Picture(), before);
}

class LoadedBuilding : public LayoutEditing {
 protected:
  void SetUp() override {
    LayoutEditing::SetUp();
    DrawBlock(0, 0, 30, 20);
    editor_.SetAction(LayoutAction::Walls);
    WLoadGenerationPreferences& chosen = content_.generationPreferences;
    chosen = WLoadGenerationPreferences(content_.settings.buildingDefaults.gravity);
    chosen.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = true;
    // So much snow that it counts as seismic mass.
    chosen.gravityIntensities[static_cast<size_t>(GravityKind::Snow)] = 1;
    content_.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::Seismic);
    content_.progress.loadsGenerated = true;
    RecordLoadSources(content_.structure, WLoadType::Seismic, content_.settings, chosen);
  }
  bool AreDoubted() const {
    return editor_.GetStructure().generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)];
  }
  void Weigh(float times) {
    editor_.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences.gravityIntensities[static_cast<size_t>(GravityKind::Floor)] *= times;
      return {};
    });
  }
  void CountSnow(float share) {
    editor_.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
      content.settings.buildingDefaults.gravity.snowShare = share;
      return {};
    });
  }
  void Enter(WLoadType type, float weight) {
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      WLoad& load = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetLoadType(type);
      load.SetMagnitudes(weight);
      return {};
    });
  }
};

// Weights and settings are not undone. Loads are up to date only while
// everything that they were made from is unchanged.
TEST_P(LoadedBuilding, LoadsAreOutdatedUntilTheirChangeIsUndone) {
  ASSERT_FALSE(SetHeight(1, 9));
  ASSERT_FALSE(AreDoubted());
  const float share = content_.settings.buildingDefaults.gravity.snowShare;
  const auto tryAllElse = [&] {
    EXPECT_TRUE(AreDoubted());
    editor_.Undo();
    EXPECT_TRUE(AreDoubted());
    editor_.Redo();
    EXPECT_TRUE(AreDoubted());
  };
  Weigh(2);
  tryAllElse();
  CountSnow(share + 0.3f);
  tryAllElse();
  Weigh(0.5f);
  tryAllElse();
  CountSnow(share);
  EXPECT_FALSE(AreDoubted());
  editor_.Undo();
  EXPECT_FALSE(AreDoubted());

  // The loads are now marked as outdated for another reason: they come from a file with older rules.
  content_.structure.generation.sources = {};
  content_.structure.generation.ofOlderRules.fill(true);
  Weigh(2);
  Weigh(0.5f);
  EXPECT_TRUE(AreDoubted());
}

// A machine that is entered after the seismic loads were made adds to them too. It doesn't affect wind.
TEST_P(LoadedBuilding, SeismicLoadsAreOutdatedWhileMassesDiffer) {
  Enter(WLoadType::WindShear, 10);
  Enter(WLoadType::Dead, 10);
  EXPECT_FALSE(AreDoubted());
  Enter(WLoadType::BuildingMass, 10);
  EXPECT_TRUE(AreDoubted());
  const auto weigh = [&](float weight) {
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.loads.GetAt(content.structure.loads.GetSize() - 1)->SetMagnitudes(weight);
      return {};
    });
  };
  RecordLoadSources(content_.structure, WLoadType::Seismic, content_.settings, content_.generationPreferences);
  weigh(5);
  EXPECT_TRUE(AreDoubted());
  weigh(10);
  EXPECT_FALSE(AreDoubted());
  editor_.Undo();
  EXPECT_TRUE(AreDoubted());
}
INSTANTIATE_TEST_SUITE_P(Countries, LoadedBuilding, testing::Values(REGION::USA, REGION::Canada));

TEST_P(LayoutEditing, ARefusedChangeLeavesNoTrace) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  ASSERT_FALSE(SetHeight(1, 9));
  editor_.Undo();
  const std::vector<uint8_t> before = Picture();
  const int told = told_, state = editor_.GetDrawingState();
  const auto spoil = [&](LayoutContent& content) {
    content.structure.RemoveBlock(0);
    content.settings.design.sameMaterials = true;
    content.level = 7;
    editor_.Select({.walls = {3}});
    editor_.Tell("This is not to be heard.");
  };
  EXPECT_EQ(editor_.Change(LayoutHint::ModelChanged,
                           [&](LayoutContent& content) -> Refusal {
                             spoil(content);
                             return "No.";
                           }),
            "No.");
  EXPECT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    spoil(content);
    return "";  // a refusal without text: the change is undone without a message
  }));
  EXPECT_THROW(editor_.Change(LayoutHint::ModelChanged,
                              [&](LayoutContent& content) -> Refusal {
                                spoil(content);
                                throw std::runtime_error("full");
                              }),
               std::runtime_error);
  EXPECT_EQ(Picture(), before);
  EXPECT_EQ(editor_.GetSelection(), LayoutSelection());
  EXPECT_FALSE(content_.settings.design.sameMaterials);
  EXPECT_EQ(told_, told);
  EXPECT_EQ(editor_.GetDrawingState(), state);
  EXPECT_TRUE(editor_.CanUndo() && editor_.CanRedo());
}

TEST_P(LayoutEditing, EqualOpeningEndsStayWithTheirWallWhenOthersAreDeleted) {
  DrawBlock(0, 0, 40, 24, 1);
  editor_.SetAction(LayoutAction::Walls);
  editor_.wallOfLikeOpenings = 2;
  const auto remove = [&](int wall) {
    EXPECT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.RemoveWall(wall);
      return {};
    }));
  };
  remove(0);
  EXPECT_EQ(editor_.wallOfLikeOpenings, 1);
  remove(1);
  EXPECT_EQ(editor_.wallOfLikeOpenings, -1);
  editor_.wallOfLikeOpenings = 0;
  editor_.Reset();  // as if another building were opened
  EXPECT_EQ(editor_.wallOfLikeOpenings, -1);
}

TEST_P(LayoutEditing, DeletedLoadsAreNoLongerSelected) {
  const auto resize = [&](int loads) {
    EXPECT_FALSE(editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      WLoadArray& all = content.structure.loads;
      while (all.GetSize() > loads) all.DeleteAt(0);
      while (all.GetSize() < loads) all.Add(std::make_unique<WLoad>());
      return {};
    }));
  };
  resize(3);
  editor_.Select({.loads = {2}});
  resize(4);
  EXPECT_EQ(editor_.GetSelection().loads, std::vector<int>{2});
  resize(2);
  EXPECT_TRUE(editor_.GetSelection().loads.empty());
}

TEST_P(LayoutEditing, OptionsOfRoofInputAreUndone) {
  DrawBlock(0, 0, 40, 24, 1);
  const int drawing = editor_.GetDrawingState();
  editor_.SetRoofChoices({.sameSlopes = false});
  editor_.SetRoofChoices({.matchOverhangs = false, .sameSlopes = false});
  EXPECT_EQ(editor_.GetDrawingState(), drawing);  // the building is the same
  editor_.Undo();
  EXPECT_EQ(editor_.GetRoofChoices(), RoofChoices{.sameSlopes = false});
  editor_.Undo();
  EXPECT_EQ(editor_.GetRoofChoices(), RoofChoices());
  editor_.Redo();
  EXPECT_EQ(editor_.GetRoofChoices(), RoofChoices{.sameSlopes = false});
  EXPECT_EQ(editor_.GetDrawingState(), drawing);
}

TEST_P(LayoutEditing, UndoOfTheFrequentEarthquakeRestoresTheChoiceOfWeights) {
  WLoadGenerationPreferences& chosen = content_.generationPreferences;
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.site.seismic.chosenRun = SeismicRun::Frequent;
    chosen.keepGravityLoads = true;
    return {};
  });
  editor_.Undo();
  EXPECT_FALSE(chosen.keepGravityLoads);
  editor_.Redo();
  EXPECT_TRUE(chosen.keepGravityLoads);
}

TEST_P(LayoutEditing, TheGenerationStepShowsLoadsInsteadOfGoverningForces) {
  DrawBlock(0, 0, 40, 24, 1);
  LoadDisplay& display = content_.settings.loadDisplay;
  const auto expectInstead = [&](LoadOption kind) {
    editor_.SetAction(LayoutAction::Loads);
    for (const auto drawing : {LoadDisplay::Plan, LoadDisplay::Elevation})
      display.Set(drawing, LoadOption::Governing, true);
    editor_.SetAction(LayoutAction::Generation);
    for (const auto drawing : {LoadDisplay::Plan, LoadDisplay::Elevation})
      EXPECT_TRUE(display.Shows(drawing, kind) && !display.Shows(drawing, LoadOption::Governing));
  };
  expectInstead(LoadOption::Wind);
  content_.structure.loads.AddNew()->SetLoadType(WLoadType::Seismic);  // seismic loads, but no wind loads
  expectInstead(LoadOption::Seismic);
}

TEST_P(LayoutEditing, TheGenerationStepShowsMassesIfDeadLoadsAreHidden) {
  DrawBlock(0, 0, 40, 24, 1);
  LoadDisplay& display = content_.settings.loadDisplay;
  const auto shows = [&](LoadOption option) { return display.Shows(LoadDisplay::Plan, option); };
  editor_.SetAction(LayoutAction::Walls);
  editor_.SetAction(LayoutAction::Generation);
  EXPECT_TRUE(shows(LoadOption::Dead) && !shows(LoadOption::Masses));
  display.options[LoadDisplay::Plan][LoadOption::Dead] = false;
  editor_.SetAction(LayoutAction::Loads);
  EXPECT_FALSE(shows(LoadOption::Masses));
  display.options[LoadDisplay::Plan][LoadOption::Dead] = true;
  editor_.SetAction(LayoutAction::Generation);
  EXPECT_TRUE(!shows(LoadOption::Dead) && shows(LoadOption::Masses));
  editor_.SetAction(LayoutAction::Loads);
  EXPECT_TRUE(shows(LoadOption::Dead) && !shows(LoadOption::Masses));
}

// If diaphragms become rigid again, torsion has to be found again: otherwise redundancy and
// collectors would treat the building as regular.
TEST_P(LayoutEditing, TorsionIsDeterminedAgainForRigidDiaphragms) {
  const LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  WSeismicData& seismic = content_.structure.site.seismic;
  for (const bool rigid : {false, true}) {
    DiaphragmInput.apply(input, {.control = BlockForm::Rigid, .checked = rigid});
    EXPECT_EQ(seismic.torsionByProgram, rigid);
  }
  seismic.torsionByProgram = false;  // an engineer has entered the torsion
  for (const bool flexible : {false, true})
    DiaphragmInput.apply(input, {.control = BlockForm::Flexible, .checked = flexible});
  EXPECT_FALSE(seismic.torsionByProgram);

  std::vector<std::string> notices;
  editor_.onNotice = [&](const std::string& notice) { notices.push_back(notice); };
  seismic.SetIrregularity(SiteIrregularity::Torsional);
  for (const bool rigid : {false, true, false})
    DiaphragmInput.apply(input, {.control = BlockForm::Rigid, .checked = rigid});
  EXPECT_EQ(notices.size(), 1u) << "of what an engineer had entered";
}

// A building that is left with one storey loses the irregularity of a weak storey. This irregularity needs several
// storeys, and the form for the site doesn't offer it for one.
TEST_P(LayoutEditing, ABuildingOfOneStoreyHasNoWeakStorey) {
  DrawBlock(0, 0, 40, 24, 2);
  WSeismicData& seismic = content_.structure.site.seismic;
  seismic.SetIrregularity(SiteIrregularity::WeakStorey);
  seismic.SetIrregularity(SiteIrregularity::PlanShape);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetLevelCount(content.structure, 0, 1, Storeys());
    return {};
  });
  EXPECT_FALSE(seismic.HasIrregularity(SiteIrregularity::WeakStorey));
  EXPECT_TRUE(seismic.HasIrregularity(SiteIrregularity::PlanShape));
  editor_.Undo();
  EXPECT_TRUE(seismic.HasIrregularity(SiteIrregularity::WeakStorey));
}

// Loads are also generated for a storey that is added later: otherwise it would have no wind.
TEST_P(LayoutEditing, LoadsAreGeneratedForAddedStoreys) {
  DrawBlock(0, 0, 40, 24, 2);
  content_.progress.loadsGenerated = true;
  auto& levels = content_.generationPreferences.levels;
  for (const auto& [chosen, expected] : {std::pair(std::array{1, 2}, std::array{1, 3}), {{2, 2}, {2, 2}}}) {
    levels = chosen;
    for (const int count : {3, 2}) {
      editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
        SetLevelCount(content.structure, 0, count, Storeys());
        return {};
      });
      EXPECT_EQ(levels, count == 3 ? expected : chosen);
    }
  }
}

TEST_P(LayoutEditing, EachStepIsOfferedOnceThePreviousOneIsDone) {
  const LayoutView view;
  const LayoutOptions options;
  const auto offers = [&](int command) { return GetCommandState(command, editor_, view, options).enabled; };
  EXPECT_TRUE(editor_.SetAction(LayoutAction::Walls));  // SetAction returns a refusal, since there is no block
  EXPECT_EQ(content_.action, LayoutAction::Blocks);
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  EXPECT_FALSE(offers(LayoutCommand::Openings) || offers(LayoutCommand::CopyLevelUp));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  EXPECT_EQ(content_.structure.walls.GetSize(), 4);
  EXPECT_FALSE(editor_.CanUndo());
  EXPECT_TRUE(offers(LayoutCommand::Openings) && offers(LayoutCommand::CopyLevelUp));
  EXPECT_FALSE(offers(LayoutCommand::Roofs));
  ASSERT_FALSE(editor_.CopyLevelUp());
  EXPECT_EQ(content_.structure.walls.GetSize(), 8);
  EXPECT_EQ(content_.level, 2);
  float length = 0;
  for (const WShearWall* wall : content_.structure.walls) length += wall->GetLength();
  EXPECT_NEAR(length, 2 * 2 * (40 + 24) * Foot(), 0.1);
  EXPECT_FALSE(offers(LayoutCommand::CopyLevelUp) || offers(LayoutCommand::Generation));
  ASSERT_TRUE(offers(LayoutCommand::Roofs));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  EXPECT_TRUE(offers(LayoutCommand::Generation));
  EXPECT_FALSE(offers(LayoutCommand::Design) || offers(LayoutCommand::ResultsView));
  editor_.SetLevel(1);
  EXPECT_EQ(content_.level, 1);
}

// A basement may be entered by making the design group of its walls proprietary. The user's standard wall then is
// proprietary too, but the walls above the basement are of wood.
TEST_P(LayoutEditing, TheStoreyAboveABasementIsNotProprietary) {
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24));
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Walls));
  WallModels models;
  for (WShearWall* wall : {&models.exterior, &models.interior}) wall->type = WallType::Proprietary;
  editor_.getWallModels = [&] { return models; };
  for (WShearWall* wall : content_.structure.walls) wall->type = WallType::Proprietary;
  ASSERT_FALSE(editor_.CopyLevelUp());
  ASSERT_EQ(content_.structure.walls.GetSize(), 8);
  for (const WShearWall* wall : content_.structure.walls)
    EXPECT_EQ(wall->type, wall->level == 1 ? WallType::Proprietary : WallType::Segmented);
}

// Makes random changes to a growing building, and compares the states that undo can reach with the former ones.
TEST_P(LayoutEditing, UndoAndRedoRestoreEveryStateAfterRandomChanges) {
  std::mt19937 random(7);
  const auto pick = [&](int count) { return static_cast<int>(random() % std::max(count, 1)); };
  ASSERT_FALSE(DrawBlock(0, 0, 40, 24, 3));
  std::vector<std::vector<uint8_t>> states{Picture()};  // the last one is the present state
  const auto begin = [&] { states = {states.back()}; };
  int done = 0;
  for (int i = 0; i < 2000; ++i) {
    const int state = editor_.GetDrawingState();
    const Refusal refusal = MakeRandomGesture(pick);
    const bool changed = editor_.GetDrawingState() != state;
    std::vector<uint8_t> now = Picture();
    ASSERT_TRUE(changed || now == states.back()) << "gesture " << i << " " << refusal.value_or("");
    if (changed) {
      states.push_back(std::move(now));
      ++done;
    }
    if (!editor_.CanUndo()) begin();
    if (pick(10) != 0) continue;
    int back = 0;
    while (editor_.CanUndo()) {
      editor_.Undo();
      ASSERT_EQ(Picture(), states[states.size() - 1 - ++back]) << "gesture " << i;
    }
    ASSERT_LE(back, 5);
    const int forward = pick(back + 1);
    for (int j = 0; j < forward; ++j, --back) editor_.Redo();
    ASSERT_EQ(Picture(), states[states.size() - 1 - back]);
    states.resize(states.size() - back);
  }
  EXPECT_GT(done, 500);
}

}  // namespace
