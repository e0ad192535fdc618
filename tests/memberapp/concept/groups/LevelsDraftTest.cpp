// Tests the dialog of levels without its window.
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/groups/LevelsDraft.h"
#include "memberapp/files/ConceptFiles.h"
#include "platform/core/AskUser.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using namespace LevelsForm;

IN_BOTH_COUNTRIES(LevelsForms);

TEST_P(LevelsForms, AChangeThatMovesOrDeletesMembersIsConfirmedFirst) {
  DrawHouse();
  LevelsDraft draft(plan, 0);
  const auto beamsByLevel = [&] {
    std::vector<size_t> counts;
    for (int level = 0; level < draft.plan.GetLevelCount(); ++level)
      counts.push_back(draft.plan.GetSlots(PlanItemKind::Beam, level).size());
    return counts;
  };
  const auto press = [&](int button, const char* feet, const char* metres, Answer answer) {
    EXPECT_EQ(draft.Apply({Elevation, IsUSA() ? feet : metres}), Refusal());
    EXPECT_EQ(draft.Apply({.control = Copy, .checked = false}), Refusal());
    ScriptedUser user{answer};
    draft.Apply({button});
    return user.asked.empty() ? "" : user.asked[0].text;
  };
  const char* moving =
      "Inserting a level changes the level of some members. You can undo this only with Cancel in the window of "
      "levels, because later you can delete only the top level. Continue anyway?";
  EXPECT_EQ(press(Add, "5", "1.5", Answer::Cancel), moving);
  EXPECT_EQ(beamsByLevel(), (std::vector<size_t>{1, 1}));
  EXPECT_EQ(press(Add, "5", "1.5", Answer::Ok), moving);
  EXPECT_EQ(beamsByLevel(), (std::vector<size_t>{0, 1, 1}));
  EXPECT_EQ(press(Add, "30", "9", Answer::Cancel), "");
  EXPECT_EQ(beamsByLevel(), (std::vector<size_t>{0, 1, 1, 0}));
  EXPECT_EQ(press(Delete, "30", "9", Answer::Cancel), "");
  EXPECT_TRUE(press(Delete, "20", "6", Answer::Cancel).starts_with("Building members on the deleted level"));
  EXPECT_EQ(beamsByLevel(), (std::vector<size_t>{0, 1, 1}));
}

// If users enter millimetres instead of metres, a level may be at 12 km. Such a building was
// once saved, and then couldn't be opened.
TEST_P(LevelsForms, LevelsTooHighForTheFileAreRefused) {
  Start({0, 4}, {0, 5});
  const char *most = IsUSA() ? "833333" : "10000", *tooMuch = IsUSA() ? "840000" : "10001";
  const ScriptedUser user{Answer::Ok, Answer::Ok, Answer::Ok};

  PlanEditor editor(content, Workspace().settings.preferences, [] {});
  const auto enter = [&](std::vector<int> gridlines, int control) {
    editor.Select(std::move(gridlines));
    EXPECT_NE(ApplyConceptBar(editor, {control, tooMuch}), Refusal());
    EXPECT_EQ(ApplyConceptBar(editor, {control, most}), Refusal());
  };
  enter({At("B.2").northSouth}, ConceptBarForm::Position);
  enter({At("B.2").northSouth, At("B.2").eastWest}, ConceptBarForm::Elevation);

  LevelsDraft draft(plan, 0);
  EXPECT_NE(draft.Apply({Elevation, tooMuch}), Refusal());
  EXPECT_EQ(draft.Apply({Elevation, most}), Refusal());
  EXPECT_EQ(draft.Apply({Add}), Refusal());
  plan = draft.plan;

  SaveConceptDocument(content, folder_ / "Far.qza");
  const ConceptPlan opened = OpenConceptDocument(folder_ / "Far.qza", Workspace().settings, log_).value().plan;
  EXPECT_EQ(opened.levels, plan.levels);
  EXPECT_EQ(opened.GetGridPoint(At("B.2")).x, plan.GetGridPoint(At("B.2")).x);
}

}  // namespace
