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
    RunConcept(content, app->GetSettings(), "", log);
    for (const int slot : content.plan.groups.Slots()) {  // limits each group to its present section
      DesignGroupRecord& group = content.plan.groups[slot];
      group.widthFrom = group.widthTo = group.width, group.depthFrom = group.depthTo = group.depth;
      group.pliesFrom = group.pliesTo = group.plies;
    }
    SaveConceptDocument(content, Name());
    sections_ = Design(Name()).sections;
    for (int times = 0; times < 40; ++times) {
      for (const int slot : content.plan.loads.Slots()) content.plan.loads[slot].startMagnitude *= 1.05f;
      SaveConceptDocument(content, Name());
      const Outcome outcome = Design(Name());
      if (!outcome.isDesigned || outcome.passes) continue;
      file_ = ReadFile(Name());
      lists_ = outcome.lists;
      return;
    }
    throw SuiteError("No member of the plan fails");
  }

  void ChangeNumbers(Round& round) {
    constexpr int ChangesInARound = 10;
    for (int change = 0; change < ChangesInARound; ++change) ChangeNumber(round);
  }

  // Reduces the loads of the plan, and takes the input out of what the reports list.
  void HideNumbers(Round& round) {
    listsInput_ = false;
    MErrorArray log;
    const std::string path = round.Write(Name(), file_);
    ConceptContent content = OpenConceptDocument(path, app->GetSettings(), log).value();
    for (const int slot : content.plan.loads.Slots()) content.plan.loads[slot].startMagnitude *= 0.5f;
    SaveConceptDocument(content, path);
    Judge(path, 0);
  }

 private:
  struct Outcome {
    bool isDesigned = false, passes = false;
    std::string lists, sections;
  };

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
    const std::string& text = results.GetText(ResultFile::DesignReport);
    const size_t materials = text.find("SUGGESTED SECTIONS"), criteria = text.find("CRITICAL MEMBERS", materials);
    const std::string heading = LoadText(ConceptText::InputHeading);
    const size_t plan = text.find(heading.substr(0, heading.find('\n')), criteria);
    if (plan == text.npos) throw std::logic_error("The report doesn't list the materials and the plan");
    outcome.lists = ReplaceAll(text.substr(materials, criteria - materials), " FAILS", "") + text.substr(plan);
    return outcome;
  }

  void ChangeNumber(Round& round) {
    size_t place = 0;
    const FileBytes changed = ChangeNumberIn(file_, round, place);
    if (changed != file_) Judge(round.Write(Name(), changed), place);
  }

  void Judge(const std::string& path, size_t place) {
    const int toldBefore = user->messages;
    try {
      const Outcome outcome = Design(path);
      if (!outcome.isDesigned) return CountOutcome("not designed");
      if (!outcome.passes) return CountOutcome("fails");
      if (user->messages > toldBefore) return CountOutcome("passes, and the user is told");
      if (listsInput_ && outcome.lists != lists_) return CountOutcome("passes by what the reports list");
      if (outcome.sections != sections_) return CountOutcome("passes with other sections");
      ReportFault(Format("the plan passes by a hidden number at %d", place));
      CountOutcome("passes in silence");
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  FileBytes file_;
  std::string lists_, sections_;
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
