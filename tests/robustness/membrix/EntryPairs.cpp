// Compares entries in the forms of Membrix that are finished by using another control, and by the Tab key.
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "tests/Folders.h"
#include "tests/robustness/EntryRounds.h"

namespace {

class MembrixEntries : EntryRounds<WSApp> {
 public:
  using EntryRounds::EntryRounds;

  void InMembers(Round& round) {
    Compare(round, IsUSA() ? std::vector{"girder-usa.qzbu", "post-usa.qzcu"}
                           : std::vector{"girder-canada.qzbc", "post-canada.qzcc"});
  }
  void InPlans(Round& round) { Compare(round, {IsUSA() ? "concept-usa.qzau" : "concept-canada.qzac"}); }

 private:
  void Compare(Round& round, const std::vector<const char*>& names) {
    app->GetSettings().preferences.SaveMode = SaveBeforeRun::Never;
    std::vector<std::string> files;
    for (const char* name : names) files.push_back(SourcePath("examples/membrix/") + name);
    if (round.Below(2)) std::ranges::reverse(files);
    CompareEntries(round, files);
  }
};

using MembrixEntry = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, MembrixEntry, EachCountry, NameCountry);

TEST_P(MembrixEntry, MemberPairs) {
  RunRoundsOf(&MembrixEntries::InMembers, GetParam(), {.usa = 1});
}
TEST_P(MembrixEntry, PlanPairs) {
  RunRoundsOf(&MembrixEntries::InPlans, GetParam(), {.canada = 1});
}

}  // namespace
