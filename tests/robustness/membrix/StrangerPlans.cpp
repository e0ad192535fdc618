// In the file of a concept building with a member that fails, one number is changed, as if the file came from a
// stranger. If all members then pass, the reports must show the reason: in their lists of the plan and its groups.
#include "common/errors/MError.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/ui/app/WSApp.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/PlantedChange.h"
#include "tests/robustness/ProgramInRounds.h"

namespace {

class StrangerPlans : ProgramInRounds<WSApp> {
 public:
  StrangerPlans(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    const std::string example = IsUSA() ? "concept-usa.qzau" : "concept-canada.qzac";
    MErrorArray log;
    ConceptContent content =
        OpenConceptDocument(SourcePath("examples/membrix/") + example, app->GetSettings(), log).value();
    // The sections for the loads of the example, and stronger ones.
    ConceptContent strong = content;
    ScaleLoads(strong, 2);
    for (ConceptContent* designed : {&content, &strong}) RunConcept(*designed, app->GetSettings(), "", log);
    for (const int slot : content.plan.groups.Slots()) AddFailing(content, strong, slot);
    if (plans_.size() < 2) throw SuiteError("Too few groups of the plan fail");
  }

  void ChangeNumbers(Round& round) {
    constexpr int ChangesInARound = 50;
    for (int change = 0; change < ChangesInARound; ++change) ChangeNumber(round);
  }

  // Reduces the loads of the plan, and takes the input out of what the reports list.
  void HideNumbers(Round& round) {
    listsInput_ = false;
    MErrorArray log;
    for (const FailingPlan& plan : plans_) {
      const std::string path = round.Write(Name(), plan.file);
      ConceptContent content = OpenConceptDocument(path, app->GetSettings(), log).value();
      ScaleLoads(content, 0.5f);
      SaveConceptDocument(content, path);
      Judge(plan, path, 0);
    }
  }

 private:
  struct Outcome {
    bool isDesigned = false, passes = false;
    std::string lists, sections, report;
  };

  struct FailingPlan {
    FileBytes file;
    std::string lists, sections, report;
  };

  static void ScaleLoads(ConceptContent& content, float factor) {
    for (const int slot : content.plan.loads.Slots()) content.plan.loads[slot].startMagnitude *= factor;
  }

  // Saves the plan with so much load that one group just fails. All other groups have stronger sections.
  void AddFailing(ConceptContent content, const ConceptContent& strong, int failing) {
    for (const int slot : content.plan.groups.Slots()) {
      DesignGroupRecord& group = content.plan.groups[slot];
      const DesignGroupRecord& chosen = slot == failing ? group : strong.plan.groups[slot];
      group.widthFrom = group.widthTo = chosen.width, group.depthFrom = group.depthTo = chosen.depth;
      group.pliesFrom = group.pliesTo = chosen.plies;
    }
    const auto design = [&] {
      SaveConceptDocument(content, Name());
      return Design(Name());
    };
    const Outcome usual = design();
    Outcome outcome = usual;
    for (int times = 0; times < 25 && outcome.passes; ++times) {
      ScaleLoads(content, 1.03f);
      outcome = design();
    }
    if (!outcome.isDesigned || outcome.passes) return;  // the plan has no member of this group
    ScaleLoads(content, 1.02f);                         // a clear failure, not one by the last digit
    outcome = design();
    plans_.push_back({ReadFile(Name()), outcome.lists, usual.sections, outcome.report});
  }

  static std::string Name() { return IsUSA() ? "Plan.qzau" : "Plan.qzac"; }

  Outcome Design(const std::string& path) {
    MErrorArray log;
    std::optional<ConceptContent> content = OpenConceptDocument(path, app->GetSettings(), log);
    if (!content) return {};
    if (!log.IsEmpty()) ++user->messages;
    const ConceptResults results = RunConcept(*content, app->GetSettings(), "", log);
    Outcome outcome{.isDesigned = results.outcome == RunOutcome::Done && !results.members.empty()};
    if (!outcome.isDesigned) return outcome;
    outcome.passes = std::ranges::all_of(results.members, &ConceptMemberResult::passed);
    for (const ConceptMemberResult& member : results.members) outcome.sections += member.section + "\n";
    // The report begins with the material and section of each group. After the results it lists the plan, its loads,
    // and the design criteria of the groups.
    const std::string& text = outcome.report = results.GetText(ResultFile::DesignReport);
    const size_t materials = text.find("SUGGESTED SECTIONS"), criteria = text.find("CRITICAL MEMBERS", materials);
    const std::string heading = LoadText(ConceptText::InputHeading);
    const size_t plan = text.find(heading.substr(0, heading.find('\n')), criteria);
    if (plan == text.npos) throw std::logic_error("The report doesn't list the materials and the plan");
    outcome.lists = ReplaceAll(text.substr(materials, criteria - materials), " FAILS", "") + text.substr(plan);
    return outcome;
  }

  void ChangeNumber(Round& round) {
    size_t place = 0;
    const FailingPlan& plan = round.Pick(plans_);
    const FileBytes changed = ChangeNumberIn(plan.file, round, place);
    if (changed != plan.file) Judge(plan, round.Write(Name(), changed), place);
  }

  void Judge(const FailingPlan& plan, const std::string& path, size_t place) {
    const int toldBefore = user->messages;
    try {
      const Outcome outcome = Design(path);
      if (!outcome.isDesigned) return CountOutcome("not designed");
      if (!outcome.passes) return CountOutcome("fails");
      if (user->messages > toldBefore) return CountOutcome("passes, and the user is told");
      if (listsInput_ && outcome.lists != plan.lists) return CountOutcome("passes by what the reports list");
      if (outcome.sections != plan.sections) return CountOutcome("passes with other sections");
      ReportFault(Format("the plan passes by a hidden number at %d", place));
      SaveTextFile(path + ".before.txt", plan.report);
      SaveTextFile(path + ".txt", outcome.report);
      CountOutcome("passes in silence");
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  std::vector<FailingPlan> plans_;
  bool listsInput_ = true;
};

using StrangerPlan = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerPlan, EachCountry, NameCountry);

TEST_P(StrangerPlan, Numbers) {
  RunRoundsOf(&StrangerPlans::ChangeNumbers, GetParam(), {.usa = 1, .canada = 1});
}

TEST(StrangerPlansPlanted, HiddenNumbersAreFound) {
  ExpectFound([] { RunRoundsOf(&StrangerPlans::HideNumbers, REGION::USA, {.usa = 1}); });
}

}  // namespace
