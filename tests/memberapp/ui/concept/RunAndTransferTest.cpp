// Tests the questions, refusals and Cancel when a concept is run, and when one of its
// members is opened as a separate document.
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/concept/ConceptDialogs.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/concept/ConceptWindowTest.h"

namespace {

using testing::IsSubstring;
using Kind = PlanItemKind;

class RunAndTransfer : public ConceptWindowTest {
 protected:
  RunAndTransfer() {
    DrawGrid();
    DrawFraming();
    DrawAreaLoad("Live", "10");
  }

  template <class Edit>
  void Change(Edit edit) {
    ConceptPlan plan = Plan();
    edit(plan);
    Concept().ReplacePlan(plan, 0);
  }
  void Select(const char* mode, std::vector<int> slots) {
    Window().Press("Alt+O").Press(mode);
    Concept().GetEditor().Select(std::move(slots));
  }
  // Presses the key, and gives these answers to the questions that follow. Returns the last message or
  // question, or an empty text if there was none.
  std::string Press(const char* key, std::initializer_list<Answer> answers) {
    ScriptedUser user(answers);
    Window().Press(key);
    EXPECT_EQ(user.GetAnswersLeft(), 0u);
    return GetLastMessage(user);
  }
  void CancelProgress() {
    Window().InProgress([](Driver& progress) {
      progress.Grab(BuildPath("concept-progress.png"));
      EXPECT_EQ(progress.FindClipped(), std::vector<std::string>());
      progress.Click(ProgressForm::Cancel);
    });
  }
  bool HasMemberDocument() {
    return !app_->GetDocuments(DocumentKind::Beam).empty() || !app_->GetDocuments(DocumentKind::Column).empty();
  }
};

TEST_F(RunAndTransfer, CancelLeavesNoResultsAndNoDocument) {
  CancelProgress();
  EXPECT_EQ(Press("Ctrl+R", {}), "Design Incomplete");
  EXPECT_FALSE(Window().IsOffered(ConceptCommand::ResultsByGroup));

  Select("Ctrl+B", {0});
  CancelProgress();
  EXPECT_EQ(Press("Alt+B", {}), "");
  EXPECT_FALSE(HasMemberDocument());

  EXPECT_EQ(Press("Ctrl+R", {}), "");
  EXPECT_TRUE(Window().IsOffered(ConceptCommand::ResultsByGroup));
}

// The message about a beam without a section sends the user to its design group.
TEST_F(RunAndTransfer, TheGroupsOpenWithTheOneThatFailed) {
  Change([](ConceptPlan& plan) {
    DesignGroupRecord& beams = plan.groups[FindDesignGroup(plan, "Beam1", Kind::Beam)];
    beams.widthFrom = beams.widthTo = 1.5f;
    beams.depthFrom = beams.depthTo = 3.5f;
  });
  const auto getGroup = [&] { return Plan().groups[Concept().GetEditor().GetGroupToEdit()].name; };
  Window().Press("Ctrl+Alt+C");
  EXPECT_EQ(getGroup(), "Column1");
  Press("Ctrl+R", {});
  EXPECT_EQ(getGroup(), "Beam1");
  Select("Ctrl+L", {});
  EXPECT_EQ(getGroup(), "Beam1") << "loads have no groups";
  Select("Ctrl+Alt+C", {});
  EXPECT_EQ(getGroup(), "Column1") << "the user has chosen columns";
}

TEST_F(RunAndTransfer, ANewProjectTitleAppearsInTheResults) {
  Press("Ctrl+R", {});
  WSSavedSettings settings = Concept().GetDocumentSettings();
  settings.project.Lines[0] = "Job 17";
  Window().Run([&] { Concept().TakeSettings(settings); });
  EXPECT_PRED_FORMAT2(IsSubstring, "Job 17", Concept().GetResultText(ResultFile::DesignReport));
}

TEST_F(RunAndTransfer, AFileWithoutAGroupOfEachKindGetsThemAndAsksToBeSaved) {
  ConceptContent content = Concept().GetContent();
  for (const bool complete : {true, false}) {
    if (!complete)
      for (const int group : content.plan.groups.Slots())
        if (content.plan.groups[group].kind == Usage::RoofPanel) content.plan.groups.Remove(group);
    SaveConceptDocument(content, PathOf("House.qzau"));
    Start({PathOf("House.qzau")});
    EXPECT_EQ(Concept().IsModified(), !complete);
  }
}

TEST_F(RunAndTransfer, TheUserIsAskedWhenASelectionCannotBeTransferred) {
  const struct {
    const char* mode;
    std::vector<int> slots;
    const char *key, *question;
  } cases[] = {{"Ctrl+B", {0, 1}, "Alt+B", "Cannot transfer more than one Beam at a time. Continue?"},
               {"Ctrl+B", {0}, "Alt+C", "Can't copy Beam to Column mode. Continue?"},
               {"Ctrl+J", {0}, "Alt+C", "Can't copy joists to Column mode. Continue?"},
               {"Ctrl+C", {1}, "Alt+B", "Can't copy columns to Beam mode. Continue?"},
               {"Ctrl+L", {0}, "Alt+B", "Can't copy loads to Beam mode. Continue?"}};
  for (const auto& each : cases) {
    Select(each.mode, each.slots);
    EXPECT_EQ(Press(each.key, {Answer::Cancel}),
              std::string(each.question) + "\nIf you continue, only the mode changes: nothing is transferred.");
  }
  Change([](ConceptPlan& plan) {
    plan.groups[plan.GetGroup({Kind::Wall, 0})].designed = false;
    DeletePlanItem(plan, {Kind::Column, 1});
  });
  Select("Ctrl+W", {0});
  EXPECT_EQ(Press("Alt+C", {Answer::Cancel}), "Member from Wall1 group is not to be designed. Continue?");
  Select("Ctrl+B", {1});
  EXPECT_EQ(Press("Alt+B", {Answer::Ok, Answer::No}), "Beam cannot be transferred. Go to beam mode anyway?");
  EXPECT_FALSE(HasMemberDocument());
  Press("Alt+B", {Answer::Ok, Answer::Yes});
  ASSERT_TRUE(HasMemberDocument());
  EXPECT_EQ(Doc().conceptMember, "");
}

// The member has the loads of the plan. When these change, its design is outdated, even if it passed.
TEST_F(RunAndTransfer, AMemberTakenFromThePlanIsOutdatedWhenThePlanChanges) {
  const auto title = [this] { return ActiveView().GetParentFrame()->GetWindowText(); };
  Select("Ctrl+B", {0});
  Press("Alt+B", {});
  WSMemberDoc& taken = Doc();
  Window().Press("Ctrl+R");
  Press("Alt+O", {});
  Press("Ctrl+R", {});  // runs the unchanged plan again
  EXPECT_EQ(taken.GetOutdatedNotice(), "");

  const int load = Plan().loads.Slots().front();
  const float magnitude = Plan().loads[load].startMagnitude;
  const auto setLoad = [&](float factor) {
    Change([&](ConceptPlan& plan) { plan.loads[load].startMagnitude = factor * magnitude; });
  };
  setLoad(2);
  EXPECT_PRED_FORMAT2(IsSubstring, "the plan has changed", taken.GetOutdatedNotice());
  EXPECT_PRED_FORMAT2(IsSubstring, "outdated", taken.GetFrame()->GetWindowText());
  Window().Run([&] { taken.ActivateInputFrame(); });
  Window().Press("Ctrl+R");  // the loads are still those of the former plan
  EXPECT_PRED_FORMAT2(IsSubstring, "outdated", title());
  EXPECT_PRED_FORMAT2(IsSubstring, "OUTDATED", Print("taken-results"));

  Window().Run([&] { taken.ActivateInputFrame(); });
  setLoad(1);
  EXPECT_EQ(taken.GetOutdatedNotice(), "");  // the design of the member is valid again
  setLoad(2);
  Select("Ctrl+B", {0});
  Press("Alt+B", {});
  EXPECT_NE(&Doc(), &taken);
  EXPECT_EQ(Doc().GetPlanNotice(), "");
}

TEST_F(RunAndTransfer, AFileThatCannotBeOpenedLeavesThePlanOpen) {
  SaveTextFile(PathOf("Broken.qzau"), "no plan");
  SaveConceptDocument(Concept().GetContent(), PathOf("House.qzau"));
  WSConceptDoc* const plan = &Concept();
  ScriptedUser user{Answer::Ok, Answer::Cancel, Answer::No};
  Window().DropFiles({PathOf("Broken.qzau")});
  ASSERT_EQ(user.asked.size(), 1u);
  EXPECT_PRED_FORMAT2(IsSubstring, "Broken.qzau", user.asked[0].text);
  EXPECT_EQ(&Concept(), plan);
  Window().DropFiles({PathOf("House.qzau")});
  EXPECT_EQ(&Concept(), plan);
  EXPECT_EQ(app_->GetDocuments(DocumentKind::Concept).size(), 1u);
  Window().DropFiles({PathOf("House.qzau")});
  EXPECT_EQ(Concept().GetPathName(), PathOf("House.qzau"));
  EXPECT_EQ(app_->GetDocuments(DocumentKind::Concept).size(), 1u);
}

// One joist area has three supports. A heavy load covers a strip of it that none of its outer joists carries.
TEST_F(RunAndTransfer, LoadsArePatternedAndAGoverningInnerJoistIsOffered) {
  Change([&](ConceptPlan& plan) {
    const int group = plan.joistAreas[0].group;
    DeletePlanItems(plan, std::array{PlanItem{Kind::JoistArea, 0}, PlanItem{Kind::JoistArea, 1}});
    for (float bays : {0.5f, 0.75f}) EXPECT_TRUE(AddGridline(plan, GridAxis::EastWest, Bays(bays), 0));
    const auto points = [&](const char* list) { return ParseGridpointList(plan, list, 4, 4).value(); };
    EXPECT_TRUE(PlaceJoistArea(plan, points("A.1, C.1, C.2, A.2"), group, 0));
    EXPECT_TRUE(AddAreaLoad(plan, {WMemberLoadType::Live, 10 / 144.0f}, points("A.3, C.3, C.4, A.4"), 0));
  });
  const auto transfer = [&](std::initializer_list<Answer> answers) {
    Select("Ctrl+J", {0});
    Window().InDialog([](Driver& side) { side.Click(IDOK); });
    EXPECT_PRED_FORMAT2(IsSubstring, "the joist 6.00 ft from side A.1 - C.1 governs", Press("Alt+B", answers));
    for (const WLoad* load : Member().data.loads) EXPECT_TRUE(load->MakeRecord().patterned);
    return Member().data.loads.GetSize();
  };
  EXPECT_EQ(transfer({Answer::No}), 1);
  EXPECT_EQ(transfer({Answer::Yes}), 2);
}

}  // namespace
