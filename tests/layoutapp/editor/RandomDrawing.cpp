// Tests random actions with the mouse and in the forms: the building has to stay valid, and undo has to take back each
// change. SUITE_SEED=2038 test_layoutapp --gtest_filter='*RandomDrawing*' draws other buildings.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <random>
#include <set>
#include <sstream>
#include <tuple>

#include "building/generation/gravity/GravityLoads.h"
#include "building/structure/StoreyEdits.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/PlanTools.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"
#include "tests/common/text/OwnFields.h"
#include "tests/layoutapp/TolvaneTexts.h"

namespace {

class RandomDrawing : public testing::TestWithParam<REGION> {
 protected:
  RandomDrawing() { Begin(); }
  void Begin() {
    content_ = LayoutContent();
    ResetStoreys(content_.structure,
                 GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns));
    editor_.Reset();
    const float low = static_cast<float>(Pick(10)) * Foot(), size = static_cast<float>(20 + Pick(20)) * Foot();
    tools_.Press({.position = {low, low}, .tolerance = Foot() / 2});
    tools_.Release({.position = {low + size, low + size / 2}, .tolerance = Foot() / 2});
    if (Pick(4) != 0) editor_.SetAction(LayoutAction::Walls);
  }
  int Pick(int count) { return count < 1 ? 0 : static_cast<int>(random_() % static_cast<unsigned>(count)); }
  float Foot() const { return IsMetric() ? 305 : 12; }

  PlanMouse PickPlace() {
    const float x = static_cast<float>(Pick(120)) / 2 * Foot(), y = static_cast<float>(Pick(80)) / 2 * Foot();
    return {.position = {x, y}, .tolerance = Foot() / 2, .shift = Pick(3) == 0, .ctrl = Pick(6) == 0};
  }
  // Returns a place that is often on a wall, where most changes occur.
  PlanMouse PickStart() {
    PlanMouse mouse = PickPlace();
    const WShearWall* wall = content_.structure.walls[Pick(CountWalls())];
    if (!wall || wall->level != content_.level || Pick(3) == 0) return mouse;
    const float share = static_cast<float>(Pick(5)) / 4;
    mouse.position = (wall->GetLowEnd() + wall->GetBaseDirection() * share).InPlan();
    return mouse;
  }
  int CountWalls() const { return content_.structure.walls.GetSize(); }

  void Drag() {
    const PlanMouse from = PickStart();
    PlanMouse to = Pick(4) == 0 ? from : PickStart();
    if (Pick(2) == 0) (Pick(2) == 0 ? to.position.x : to.position.y) = Pick(2) == 0 ? from.position.x : from.position.y;
    last_ = Format("drag %g %g to %g %g shift %d ctrl %d", from.position.x, from.position.y, to.position.x,
                   to.position.y, int(from.shift), int(from.ctrl));
    tools_.Press(from);
    tools_.Move(to);
    tools_.GetPreview();
    tools_.GetCursor(to);
    if (Pick(20) == 0) tools_.Abort();
    tools_.Release(to);
  }

  // Enters a random value in a random field of the form.
  void EnterInForm() {
    const LayoutSettings settings;
    LayoutInput input{editor_, settings, GetLayoutFeatures()};
    const bool roofs = content_.action == LayoutAction::Roofs, walls = content_.action == LayoutAction::Walls;
    const bool openings = content_.action == LayoutAction::Openings;
    const FieldStates fields = walls          ? DescribeWalls(input, wallChoices_)
                               : openings     ? DescribeOpenings(input, openingChoices_)
                               : roofs        ? RoofInput.describe(input)
                               : Pick(2) == 0 ? BlockInput.describe(input)
                                              : LevelInput.describe(input);
    const FieldState& field = fields[Pick(static_cast<int>(fields.size()))];
    const char* file = walls ? "tolvane/forms/walls" : openings ? "tolvane/forms/openings" : "tolvane/forms/structure";
    if (!field.IsOffered() || field.control == 0 || !IsInput({file}, field)) return;
    FieldEntry entry{.control = field.control, .checked = Pick(2) == 0};
    if (field.choices)
      entry = {.control = field.control, .index = Pick(static_cast<int>(field.choices->texts.size()))};
    else if (!field.checked)
      entry.text = Format("%d", Pick(60) - 5);
    last_ = Format("entry %d %s %d %d", entry.control, entry.text, entry.index, int(entry.checked));
    const bool isLevel = std::ranges::any_of(LevelInput.describe(input),
                                             [&](const FieldState& each) { return each.control == entry.control; });
    if (walls)
      ApplyWalls(input, wallChoices_, entry);
    else if (openings)
      ApplyOpenings(input, openingChoices_, entry);
    else if (roofs)
      RoofInput.apply(input, entry);
    else
      (isLevel ? LevelInput : BlockInput).apply(input, entry);
  }

  void MakeGesture() {
    static constexpr LayoutAction Actions[] = {LayoutAction::Blocks, LayoutAction::Walls, LayoutAction::Openings,
                                               LayoutAction::Roofs};
    const int kind = Pick(16);
    last_ = "kind " + std::to_string(kind);
    switch (kind) {
      case 0: editor_.SetAction(Actions[Pick(4)]); break;
      case 1: editor_.CopyLevelUp(); break;
      case 2: editor_.SetLevel(1 + Pick(3)); break;
      case 3: tools_.Delete(); break;
      case 4: Pick(2) == 0 ? tools_.SelectAll() : tools_.JoinWalls(); break;
      case 5:
      case 6: EnterInForm(); break;
      default: Drag(); break;
    }
  }

  // Expects the outer walls to form a closed outline: each end of an outer wall has to lie on another one.
  void ExpectClosedOutline() const {
    const WWallArray& walls = content_.structure.walls;
    for (const WShearWall* wall : walls) {
      if (wall->IsInterior()) continue;
      for (const WPoint& end : {wall->GetLowEnd(), wall->GetHighEnd()}) {
        const auto meets = [&](const WShearWall& other) {
          return &other != wall && !other.IsInterior() && other.level == wall->level &&
                 other.IsPointOn(end.InPlan(), Foot() / 100);
        };
        ASSERT_TRUE(walls.FindMatch(meets)) << "level " << wall->level << " at " << end.x << ", " << end.y;
      }
    }
  }

  void ExpectWhole() const {
    const WStructure& structure = content_.structure;
    const LayoutSelection& selection = editor_.GetSelection();
    for (const int wall : selection.walls) ASSERT_LT(wall, structure.walls.GetSize());
    ASSERT_LT(selection.block, structure.blocks.GetSize());
    for (const WBlock* block : structure.blocks) {
      ASSERT_GT(block->GetWidthX(), 0);
      ASSERT_GT(block->GetDepthY(), 0);
      ASSERT_LE(block->GetTopStoreyIndex(), structure.storeys.GetTopIndex());
    }
    for (const WShearWall* wall : structure.walls) {
      ASSERT_EQ(wall->GetVertexCount(), 4);
      ASSERT_GT(wall->GetLength(), 0);
      ASSERT_GE(wall->level, 1);
      ASSERT_LE(wall->level, structure.GetLevelCount());
      ASSERT_LT(wall->blockIndex, structure.blocks.GetSize());
      ASSERT_NEAR(wall->GetBaseElevation(), structure.GetStorey(wall->level).elevation, Foot() / 100);
      for (const WOpening& opening : wall->openings) {
        ASSERT_GE(opening.GetStart(), wall->GetStart() - Foot() / 100);
        ASSERT_LE(opening.GetEnd(), wall->GetEnd() + Foot() / 100);
      }
    }
    ASSERT_TRUE(structure.blocks.AreAllLinked());
    ExpectClosedOutline();
  }

  // Returns everything that the plan shows.
  std::string Picture() const {
    std::ostringstream text;
    const ShownPicture picture = DescribePlan({content_, LayoutSelection(), options_, LayoutView()}).picture;
    for (const ShownShape& shape : picture.shapes)
      for (const WPoint& point : shape.points) text << point.x << ',' << point.y << ' ';
    for (const ShownText& each : picture.texts) text << each.text << ' ';
    for (const WStorey& storey : content_.structure.storeys) text << storey.elevation << ' ';
    return text.str();
  }

  const TolvaneTexts texts_;
  const RegionScope region_{GetParam()};
  ScriptedUser user_;
  std::mt19937 random_{getenv("SUITE_SEED") ? static_cast<unsigned>(atoi(getenv("SUITE_SEED"))) : 20261227};
  LayoutContent content_;
  LayoutEditor editor_{content_};
  PlanTools tools_{editor_};
  WallFormChoices wallChoices_;
  OpeningChoices openingChoices_;
  const LayoutOptions options_;
  std::string last_;  // describes the last action, for messages of failed tests
};
INSTANTIATE_TEST_SUITE_P(Countries, RandomDrawing, testing::Values(REGION::USA, REGION::Canada));

// After every change, the weights on the walls must be the same as if they were generated anew.
TEST_P(RandomDrawing, KeepsTheWeightsOnTheWalls) {
  const auto getWeights = [](const WStructure& structure) {
    std::multiset<std::tuple<int, WLoadSource, long, long, long, std::string>> weights;
    for (const WLoad* load : structure.loads) {
      const WLoadSource source = load->GetSourceKind();
      if (load->GetLoadType() == WLoadType::Dead || source == WLoadSource::WallSelfWeight ||
          source == WLoadSource::WallAbove)
        weights.emplace(load->GetLevel(), source, std::lround(load->GetConstant()), std::lround(load->GetStart()),
                        std::lround(load->GetEnd()), load->GetName());
    }
    return weights;
  };
  const auto generate = [&](WStructure& structure) {
    MakeWallDeadLoads(structure, content_.generationPreferences);
    MakeSurfaceLoads(structure, {content_.generationPreferences});
  };
  size_t most = 0;
  for (int i = 0; i < 1500; ++i) {
    SCOPED_TRACE("gesture " + std::to_string(i));
    if (i % 100 == 0) {
      Begin();
      editor_.SetAction(LayoutAction::Walls);
      content_.generationPreferences.gravityIntensities.fill(1);
      content_.progress.loadsGenerated = true;
      generate(content_.structure);
    }
    MakeGesture();
    SCOPED_TRACE(last_);
    WStructure anew = content_.structure;
    generate(anew);
    ASSERT_EQ(getWeights(content_.structure), getWeights(anew));
    most = std::max(most, getWeights(anew).size());
  }
  // Some building had weights on more than four walls of each of its two levels.
  EXPECT_GT(most, 8);
}

TEST_P(RandomDrawing, KeepsTheBuildingValid) {
  int changes = 0;
  constexpr int Gestures = 3000;
  for (int i = 0; i < Gestures; ++i) {
    SCOPED_TRACE("gesture " + std::to_string(i));
    if (i % 150 == 0) Begin();
    const int state = editor_.GetDrawingState();
    const std::string before = Picture();
    const LayoutAction action = content_.action;
    MakeGesture();
    SCOPED_TRACE(last_ + " action " + std::to_string(static_cast<int>(content_.action)));
    ExpectWhole();
    if (HasFatalFailure()) return;
    if (editor_.GetDrawingState() == state || content_.action != action || !editor_.CanUndo()) continue;
    ++changes;
    const std::string after = Picture();
    editor_.Undo();
    ASSERT_EQ(Picture(), before);
    editor_.Redo();
    ASSERT_EQ(Picture(), after);
  }
  EXPECT_GT(changes, Gestures / 15);
}

}  // namespace
