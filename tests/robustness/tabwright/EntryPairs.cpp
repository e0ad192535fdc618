// Compares entries in the forms of Tabwright that are finished by using another control, and by the Tab key.
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "tests/robustness/EntryRounds.h"

namespace {

class TabwrightEntries : EntryRounds<CTabwrightApp> {
 public:
  using EntryRounds::EntryRounds;
  void Work(Round& round) { CompareEntries(round, {round.Pick(ListFiles(app->GetLists().GetFolder(), "*.ox?"))}); }

 private:
  void OpenCopy(const std::string& path) override {
    auto& view = static_cast<CTabwrightView&>(*app->GetMainWnd()->GetActiveView());
    Window().Run([&] { view.OpenFile(path); });
  }
};

using TabwrightEntry = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, TabwrightEntry, EachCountry, NameCountry);

TEST_P(TabwrightEntry, Pairs) {
  RunRoundsOf(&TabwrightEntries::Work, GetParam(), {.canada = 1});
}

}  // namespace
