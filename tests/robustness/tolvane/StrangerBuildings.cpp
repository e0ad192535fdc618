// In the file of a building that fails, one number is changed, as if the file came from a stranger, and its checksum is
// right. If the building then passes, the report must show the reason: in its lists of the input, or in a warning.
#include "common/app/OXRApp.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/run/LayoutRun.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/Rounds.h"

namespace {

class WithoutWindow : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
  int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
};

class CountingUser : public UserPort {
 public:
  Answer Ask(const UserQuestion& question) override { return ++messages, question.SafeAnswer(); }
  int messages = 0;

 private:
  UserPortScope scope_{*this};
};

void AddSum(FileBytes& file) {
  uint64_t sum = 0xCBF29CE484222325;  // FNV-1a
  for (const uint8_t byte : file) sum = (sum ^ byte) * 0x100000001B3;
  for (const char mark : {'s', 'u', 'm', ':'}) file.push_back(static_cast<uint8_t>(mark));
  for (size_t i = 0; i < sizeof sum; ++i) file.push_back(static_cast<uint8_t>(sum >> 8 * i));
}

class StrangerBuildings {
 public:
  explicit StrangerBuildings(REGION region) : scope_(region) {
    app_.InitInstance(SuiteBuild{region});
    workspace_ = LayoutWorkspace::Start(app_);
    const std::string example = SourcePath("examples/tolvane/") + (IsUSA() ? "house-usa.qswu" : "house-canada.qswc");
    LayoutContent content = OpenBuilding(example, *workspace_).content;
    for (int times = 0; times < 150; ++times) {
      for (WLoad* load : content.structure.loads) load->Scale(1.03f);
      WriteLayoutFile(Name(), content);
      const Outcome outcome = Design(Name());
      if (!outcome.isDesigned || outcome.passes) continue;
      file_ = ReadFile(Name());
      file_.resize(file_.size() - 12);  // its checksum
      outcome_ = outcome;
      return;
    }
    throw SuiteError("The building does not fail");
  }

  void ChangeNumbers(Round& round) {
    constexpr int ChangesInARound = 10;
    for (int change = 0; change < ChangesInARound; ++change) ChangeNumber(round);
  }

 private:
  struct Outcome {
    bool isDesigned = false, passes = false;
    std::string lists, message;
  };

  static std::string Name() { return IsUSA() ? "House.qswu" : "House.qswc"; }

  // Returns everything that the report shows before the design summary.
  Outcome Design(const std::string& path) const {
    OpenedLayout opened = OpenBuilding(path, *workspace_);
    const LayoutSettings settings = SettingsFor(workspace_->settings, opened.content.settings);
    const AppliedSettings applied(settings);
    LayoutEditor editor(opened.content);
    const RunReport report =
        RunLayoutDesign(editor, {.workspace = *workspace_, .baseName = "run", .path = path, .keepsCopies = false});
    Outcome outcome{.isDesigned = report.outcome == LateralOutcome::Done, .passes = report.passed};
    for (const std::string& note : opened.notes) outcome.message += note;
    if (!outcome.isDesigned) return outcome;
    ReportChoice choice{.settings = settings};
    choice.time = 0;
    for (const DocumentSection& section :
         BuildBuildingReport(BuildingReportInput(editor.GetContent(), editor.GetResults(), choice))) {
      if (section.title == "Design Summary") break;
      (section.title == "Result of the Design" ? outcome.message : outcome.lists) += Describe(section);
    }
    return outcome;
  }

  void ChangeNumber(Round& round) {
    size_t place = 0;
    FileBytes changed = ChangeNumberIn(file_, round, place);
    if (changed == file_) return;
    AddSum(changed);
    const int toldBefore = user_.messages;
    const std::string path = round.Write(Name(), changed);
    TellStep(Format("a number at %d", place));
    try {
      const Outcome outcome = Design(path);
      if (!outcome.isDesigned) return CountOutcome("not designed");
      if (!outcome.passes) return CountOutcome("fails");
      if (user_.messages > toldBefore) return CountOutcome("passes, and the user is told");
      if (outcome.lists != outcome_.lists) return CountOutcome("passes by what the report lists");
      ReportFault(Format("the building passes by a hidden number at %d", place));
      fprintf(stderr, "%s\n", outcome.message.c_str());
      CountOutcome("passes in silence");
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  const RegionScope scope_;
  WithoutWindow app_;
  std::unique_ptr<LayoutWorkspace> workspace_;
  CountingUser user_;
  FileBytes file_;  // without its checksum
  Outcome outcome_;
};

using StrangerBuilding = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerBuilding, EachCountry, NameCountry);

TEST_P(StrangerBuilding, Numbers) {
  const REGION region = GetParam();
  RunRounds(1, [=] {
    return std::bind_front(&StrangerBuildings::ChangeNumbers, std::make_shared<StrangerBuildings>(region));
  });
}

}  // namespace
