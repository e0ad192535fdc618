// Compares entries in the forms of Bindero that are finished by using another control, and by the Tab key.
#include "connection/app/shell/CKrovelApp.h"
#include "tests/Folders.h"
#include "tests/robustness/EntryRounds.h"

namespace {

class BinderoEntries : EntryRounds<CKrovelApp> {
 public:
  using EntryRounds::EntryRounds;
  void Work(Round& round) {
    const char* joint = IsUSA() ? "bolted-hanger-usa.con" : "riveted-hanger-canada.des";
    CompareEntries(round, {SourcePath("examples/bindero/") + joint});
  }
};

using BinderoEntry = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, BinderoEntry, EachCountry, NameCountry);

TEST_P(BinderoEntry, Pairs) {
  RunRoundsOf(&BinderoEntries::Work, GetParam(), {.usa = 1});
}

}  // namespace
