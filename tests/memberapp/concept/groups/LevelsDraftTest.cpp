// The dialog of levels, without its window.
#include "memberapp/concept/groups/LevelsDraft.h"
#include "platform/core/AskUser.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using namespace LevelsForm;

IN_BOTH_COUNTRIES(LevelsForms);

TEST_P(LevelsForms, WhoMovesOrDeletesMembersIsAsked) {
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
  const char* moving = "Inserting a level changes the level that some members are on. Continue anyway?";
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

}  // namespace
