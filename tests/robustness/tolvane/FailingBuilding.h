#pragma once
// An example building that just fails. Tests change a number in a file that the building uses, as if the file came from
// a stranger. If the building then passes, the user must see the reason: in the report's lists of the input, or in a
// message.
#include "common/app/OXRApp.h"
#include "common/materials/ProductColumns.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/run/LayoutRun.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/Rounds.h"

class FailingBuilding {
 public:
  // Hidden: the building passes from the beginning, and the report lists no input. So each change is hidden, and has to
  // be found.
  enum class Changes { Listed, Hidden };
  explicit FailingBuilding(REGION region, Changes changes = Changes::Listed)
      : listsInput_(changes == Changes::Listed), scope_(region) {
    app_.InitInstance(SuiteBuild{region});
    workspace_ = LayoutWorkspace::Start(app_);
    const std::string example = SourcePath("examples/tolvane/") + (IsUSA() ? "house-usa.qswu" : "house-canada.qswc");
    content_ = OpenBuilding(example, *workspace_).content;
    EnterDesigns();
    built_ = content_;
    if (!listsInput_ && !Passes()) throw SuiteError("The building fails");
  }

  // The check that fails first.
  enum class Failure { Holddowns, Walls, Drift };
  // Takes the building that fails this check.
  void SetFailure(Failure failure) {
    Sample& sample = samples_[static_cast<size_t>(failure)];
    if (sample.outcome.lists.empty()) MakeFail(failure, sample);
    content_ = sample.content, outcome_ = sample.outcome;
  }
  // Takes another failure for each round. In the US, the drift under wind only has a recommended limit.
  void SetFailure(const Round& round) { SetFailure(static_cast<Failure>(round.number % (IsUSA() ? 2 : 3))); }

  static std::string GetName() { return IsUSA() ? "House.qswu" : "House.qswc"; }
  const LayoutContent& GetContent() const { return content_; }
  std::string GetProductPath() const { return JoinPath(app_.GetUserDataFolder(), ProductFileName); }
  LayoutWorkspace& GetWorkspace() { return *workspace_; }

  // Opens a building, generates its loads and saves it. The user sees the messages about the file now.
  void GenerateLoadsOf(const std::string& path) {
    OpenedLayout opened = OpenBuilding(path, *workspace_);
    if (Join(opened.notes) != outcome_.notes) ++user_.messages;
    GenerateLoads(opened.content);
    WriteLayoutFile(path, opened.content);
  }

  // Designs the building in the file that `change` writes. `what`: the change, for the report of a fault.
  void TryChange(const std::string& what, const std::function<std::string()>& change) {
    const int toldBefore = user_.messages;
    TellStep(what);
    try {
      const Outcome outcome = Design(change(), Reports::IfPassing);
      if (!outcome.isDesigned) return CountOutcome("not designed");
      if (!outcome.passes) return CountOutcome("fails");
      if (user_.messages > toldBefore || outcome.notes != outcome_.notes)
        return CountOutcome("passes, and the user is told");
      if (listsInput_ && outcome.lists != outcome_.lists) return CountOutcome("passes by what the report lists");
      ReportFault("the building passes by a hidden number: " + what);
      fprintf(stderr, "%s\n", outcome.message.c_str());
      CountOutcome("passes in silence");
    } catch (const SuiteError& error) {
      TellStep(error.what());
      CountOutcome("refused");
    }
  }

 private:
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
  struct Outcome {
    bool isDesigned = false, passes = false;
    std::string notes;  // messages that are shown when the file is opened
    // What the report shows of the input: its parts before the design summary, and the values of the products.
    std::string lists;
    std::string message;
  };

  static std::string Join(const std::vector<std::string>& notes) {
    std::string text;
    for (const std::string& note : notes) text += note;
    return text;
  }

  LayoutRunPlace GetPlace(const std::string& path) const {
    return {.workspace = *workspace_, .baseName = "run", .path = path, .keepsCopies = false};
  }

  // Builds the walls as they were designed, so that no later design chooses stronger ones.
  void EnterDesigns() {
    const LayoutSettings settings = SettingsFor(workspace_->settings, content_.settings);
    const AppliedSettings applied(settings);
    LayoutEditor editor(content_);
    GenerateLayoutLoadsAnew(editor, GetPlace(""));
    RunLayoutDesign(editor, GetPlace(""));
    const auto take = [&](LayoutContent& content) { return TakeDesigns(content, editor.GetResults()); };
    if (const Refusal refusal = editor.Change(LayoutHint::ModelChanged, take)) throw SuiteError(*refusal);
  }

  bool Passes() {
    WriteLayoutFile(GetName(), content_);
    outcome_ = Design(GetName(), Reports::Always);
    return !outcome_.isDesigned || outcome_.passes;
  }

  struct Sample {
    LayoutContent content;
    Outcome outcome;
  };

  // Finds the smallest wind or earthquake that the building can't bear.
  void MakeFail(Failure failure, Sample& sample) {
    LayoutContent built = built_;
    if (failure == Failure::Walls)  // otherwise the hold-downs would fail first
      for (WHolddown& holddown : built.structure.holddowns)
        for (WHolddownDisplacement& post : holddown.displacements) post.capacity *= 4, post.capacitySPF *= 4;
    const auto passes = [&](float factor) {
      content_ = built;
      IsUSA() || failure == Failure::Drift ? ScaleWind(factor) : ScaleEarthquake(factor);
      return Passes();
    };
    float passing = 0.8f, failing = 2.5f;
    while (failing > 1.02f * passing) {
      const float between = std::sqrt(passing * failing);
      (passes(between) ? passing : failing) = between;
    }
    if (passes(1.01f * failing)) throw SuiteError("The building does not fail");
    sample = {content_, outcome_};
  }

  void ScaleWind(float factor) {
    WWindData& wind = content_.structure.site.wind;
    wind.speed *= factor, wind.serviceSpeed *= factor, wind.pressure *= factor;
    GenerateLoads(content_);
  }
  void ScaleEarthquake(float factor) {
    WSeismicData& earthquake = content_.structure.site.seismic;
    for (auto* accelerations : {&earthquake.acceleration, &earthquake.frequentAcceleration})
      for (float& acceleration : *accelerations) acceleration *= factor;
    GenerateLoads(content_);
  }
  void GenerateLoads(LayoutContent& content) const {
    const LayoutSettings settings = SettingsFor(workspace_->settings, content.settings);
    const AppliedSettings applied(settings);
    LayoutEditor editor(content);
    GenerateLayoutLoadsAnew(editor, GetPlace(""));
  }

  enum class Reports { Always, IfPassing };
  Outcome Design(const std::string& path, Reports reports) const {
    OpenedLayout opened = OpenBuilding(path, *workspace_);
    const LayoutSettings settings = SettingsFor(workspace_->settings, opened.content.settings);
    const AppliedSettings applied(settings);
    LayoutEditor editor(opened.content);
    const RunReport report = RunLayoutDesign(editor, GetPlace(path));
    Outcome outcome{.isDesigned = report.outcome == LateralOutcome::Done, .passes = report.passed};
    outcome.notes = Join(opened.notes);
    if (!outcome.isDesigned || (reports == Reports::IfPassing && !outcome.passes)) return outcome;
    ReportChoice choice{.settings = settings};
    choice.time = 0;
    bool isInput = true;
    for (const DocumentSection& section :
         BuildBuildingReport(BuildingReportInput(editor.GetContent(), editor.GetResults(), choice))) {
      isInput = isInput && section.title != "Design Summary";
      const std::string text = Describe(section);
      if (section.title == "Result of the Design")
        outcome.message = text;
      else if (isInput)
        outcome.lists += text;
      // The report lists the values of the products among the results.
      for (const std::string_view list : {"Hold-downs: ", "Displacement of hold-downs at their capacity: "})
        if (const size_t start = text.find(list); start != text.npos)
          outcome.lists += text.substr(start, text.find('\n', start) - start);
    }
    return outcome;
  }

  const bool listsInput_;
  const RegionScope scope_;
  WithoutWindow app_;
  std::unique_ptr<LayoutWorkspace> workspace_;
  CountingUser user_;
  LayoutContent built_;            // passes
  std::array<Sample, 3> samples_;  // by Failure
  LayoutContent content_;          // fails, unless changes are hidden on purpose
  Outcome outcome_;
};
