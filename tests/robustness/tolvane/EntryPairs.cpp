// Compares entries in the forms of Tolvane that are finished by using another control, and by the Tab key.
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "tests/Folders.h"
#include "tests/robustness/EntryRounds.h"

namespace {

class TolvaneEntries : EntryRounds<WLApp> {
 public:
  using EntryRounds::EntryRounds;
  void Work(Round& round) {
    const char* house = IsUSA() ? "house-usa.qswu" : "house-canada.qswc";
    CompareEntries(round, {SourcePath("examples/tolvane/") + house});
  }
};

using TolvaneEntry = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, TolvaneEntry, EachCountry, NameCountry);

TEST_P(TolvaneEntry, Pairs) {
  RunRoundsOf(&TolvaneEntries::Work, GetParam(), {.usa = 1, .canada = 1});
}

}  // namespace
