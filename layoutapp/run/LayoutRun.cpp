#include "layoutapp/run/LayoutRun.h"

#include <algorithm>
#include <filesystem>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/FollowSite.h"
#include "building/structure/Restraints.h"
#include "building/walls/WallQueries.h"
#include "common/edition/Program.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/editor/DeleteGeneratedLoads.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/logs/RunLogs.h"
#include "layoutapp/report/BuildingNotes.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/IrregularityRestrictions.h"
#include "layoutapp/report/Verdict.h"
#include "layoutapp/run/NewLoads.h"
#include "layoutapp/run/OwnProducts.h"
#include "layoutapp/run/Remedy.h"
#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

DesignInput MakeDesignInput(const LayoutContent& content, RunExtent extent) {
  // True if the user can choose between the design earthquake and a more frequent one. The design then uses the
  // earthquake that was chosen for load generation.
  const bool choice = OffersFrequentRun(content.structure.site, content.settings.design);
  const WHolddown* usual = FindHolddown(content.structure, DefaultRestraint);
  return {.settings = content.settings,
          .defaultHolddown = usual ? *usual : WHolddown(),
          .extent = extent,
          .seismicRun = choice ? content.structure.generation.earthquake : SeismicRun::Design,
          .confirmed = content.confirmedEntries};
}

namespace {

using Backup = LayoutWorkspace::Backup;

// Saves a copy of the building in case the run goes wrong. If the copy can't be written, the run continues.
void SaveBackup(const LayoutEditor& editor, const LayoutRunPlace& place, Backup which) {
  if (!place.keepsCopies) return;
  try {
    WriteLayoutFile(place.workspace.GetBackupPath(which), editor.GetContent());
  } catch (const SuiteError& error) {
    TellUser(LoadText(LayoutText::BackupFailed) + "\n" + error.what());
  }
}

// True if the log of an earlier run describes loads that the last run has left in the building.
bool IsStillTrue(const RunLog& log, const WStructure& structure) {
  return std::ranges::any_of(structure.loads, [&](const WLoad* load) {
    const WLoadType type = load->GetLoadType();
    const bool wind = type == WLoadType::WindShear || type == WLoadType::WindCladding;
    return load->GetOrigin() == WLoadOrigin::Generated &&
           ((wind && log.tab != LayoutTab::SeismicLog) ||
            (type == WLoadType::Seismic && log.tab != LayoutTab::WindLog));
  });
}

void WriteLogs(const LayoutResults& results, const LayoutRunPlace& place, bool ofDesign) {
  if (ofDesign && !results.design) return;
  const WStructure* generated = results.generation ? results.generation->structure.get() : nullptr;
  for (const RunLog& log : GetRunLogs()) {
    if (log.ofDesign != ofDesign) continue;
    const std::string text = WriteRunLog(log, results, place.path), path = place.baseName + log.extension;
    TellFailures([&] {
      if (!text.empty())
        SaveDerivedFile(path, text);
      else if (ofDesign || !generated || !IsStillTrue(log, *generated))
        RemoveFile(path);
    });
  }
}

// Stores the results of load generation, and the logs of earlier runs whose loads are still there.
void PutGeneration(std::shared_ptr<const LoadGenerationResult> generation, LayoutSettings settings,
                   const LayoutRunPlace& place, LayoutResults& results) {
  std::map<std::string, std::string> earlier;
  for (const RunLog& log : GetRunLogs())
    if (!log.ofDesign && IsStillTrue(log, *generation->structure))
      earlier[log.extension] = WriteRunLog(log, results, place.path);
  results.earlierLogs = std::move(earlier);
  results.generation = std::move(generation);
  results.generationSettings = std::move(settings);
  results.generationTime = std::time(nullptr);
}

std::string DescribeQuestion(const OpenQuestion& question, const WStructure& structure, const GenerationInput& input) {
  const std::vector<FormatArgument> values(question.values.begin(), question.values.end());
  const int number = question.question == RunQuestion::ContinueSeismic ? LayoutText::ContinueSeismic
                     : question.question == RunQuestion::ContinueWind  ? LayoutText::ContinueWind
                                                                       : static_cast<int>(question.question);
  const std::string text = FormatNumberedList(LoadText(number), values);
  if (question.question != RunQuestion::ContinueSeismic) return text;
  return text + "\n\n" + DescribeFindings(FindSeismicLimits(structure, input), structure);
}

// Asks the questions of load generation. Returns nothing if the user cancels. If nobody can answer, the run
// assumes the answers that lead to larger forces.
std::optional<RunAnswers> AskQuestions(const WStructure& structure, GenerationInput input) {
  const auto describe = [&](const OpenQuestion& question) { return DescribeQuestion(question, structure, input); };
  if (IsHiddenRun()) {
    for (const OpenQuestion& question : FindGenerationQuestions(structure, input))
      AskUser({describe(question), Severity::Warning});
    return RunAnswers();
  }
  while (true) {
    const std::vector<OpenQuestion> questions = FindGenerationQuestions(structure, input);
    const auto next = std::ranges::find_if(
        questions, [&](const OpenQuestion& question) { return !input.answers.contains(question.question); });
    if (next == questions.end()) return input.answers;
    const Answer preset = next->preset == RunAnswer::No ? Answer::No : Answer::Yes;
    const Answer answer = AskUser(
        {.text = describe(*next), .severity = Severity::Question, .buttons = Buttons::YesNoCancel, .preset = preset});
    if (answer == Answer::Cancel) return {};
    input.answers[next->question] = answer == Answer::Yes ? RunAnswer::Yes : RunAnswer::No;
  }
}

std::unique_ptr<WProgress> OpenProgress(const LayoutRunPlace& place, int title) {
  return place.openProgress ? place.openProgress(LoadText(title)) : std::make_unique<WProgress>();
}

// Generates loads. Returns null if the user cancelled before the run.
std::shared_ptr<const LoadGenerationResult> Generate(const LayoutContent& content, const LayoutRunPlace& place) {
  GenerationInput input = MakeGenerationInput(content);
  const std::optional<RunAnswers> answers = AskQuestions(content.structure, input);
  if (!answers) return nullptr;
  input.answers = *answers;
  const std::unique_ptr<WProgress> progress = OpenProgress(place, LayoutText::Generating);
  return std::make_shared<const LoadGenerationResult>(::GenerateLoads(content.structure, input, *progress));
}

void WarnOfPerforatedWalls(const LayoutContent& content) {
  constexpr int NotPerforatedByUbc = 20178;
  const bool ubc = IsUSA() && content.settings.design.designCode == LateralCode::UBC;
  if (ubc && content.structure.walls.FindMatch(WallWhere::OfType(WallType::Perforated)))
    AskUser({LoadText(NotPerforatedByUbc)});
}

// Warns of walls that have no strength because their sheathing gets wet.
void WarnOfWetSheathing(const LayoutContent& content, RunFindings& findings) {
  constexpr int SheathingGetsWet = 20189;
  if (!content.settings.design.IsDry(LayoutDesignSettings::InService) && NeedsDryService(content.structure))
    AddFinding(findings, {.severity = RunFinding::Severity::Warning, .subject = LoadText(SheathingGetsWet)});
}

// True if the design fails because the building is too high or too narrow for a wind method of low buildings.
bool IsWindRefused(const BuildingDesignResults& results, const LayoutDesignSettings& settings) {
  return settings.IsEnvelope() && std::ranges::any_of(results.findings, [](const RunFinding& finding) {
           return finding.severity == RunFinding::Severity::Failure &&
                  (finding.code == FindingCode::WindLimitExceeded || finding.code == FindingCode::WindTorsionMissing);
         });
}

// Returns the building with the wind method for buildings of all heights, and with new wind loads of the kinds that it
// has. Returns nothing if there is no such method, or if these loads can't be generated.
std::optional<LayoutContent> ChangeWindMethod(const LayoutContent& content) {
  LayoutSavedSettings settings = content.settings;
  settings.design.windMethod = IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General;
  if (!settings.design.OffersWindMethod(settings.design.windMethod)) return {};
  LayoutContent changed = content;
  ApplySettings(changed, settings, [](const std::string&) {});
  if (!RenewLoads(changed, /*windOnly=*/true)) return {};
  return changed;
}

// Returns advice for a building whose wind method doesn't apply: whether it passes with the method for buildings of all
// heights, and what else it needs.
std::string AdviseOnWindMethod(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& progress) {
  constexpr int Passes = 64735, NeedsMore = 64736;
  if (content.structure.walls.GetSize() > MostWallsToTry) return {};
  const std::optional<LayoutContent> changed = ChangeWindMethod(content);
  if (!changed) return {};
  const BuildingDesignResults results =
      DesignBuilding(changed->structure, MakeDesignInput(*changed, RunExtent::Design), progress);
  if (results.passed) return LoadText(Passes);
  const std::string others = FindRemedy(*changed, results, workspace, progress);
  return others.empty() ? "" : LoadText(NeedsMore) + " " + others;
}

// Lets the user end the search for advice, which designs the building many times. The design itself then stays.
class AdviceProgress : public WProgress {
 public:
  explicit AdviceProgress(WProgress& shown) : shown_(shown) { shown_.Show(RunStage::Advising, 0); }

  bool Advance(float /*share*/) override {
    ended_ = ended_ || !shown_.Advance(0);
    return !ended_;
  }
  bool IsEnded() const { return ended_; }

 private:
  WProgress& shown_;
  bool ended_ = false;
};

void AdviseOnFailure(const LayoutContent& content, const LayoutWorkspace& workspace, WProgress& shown,
                     BuildingDesignResults& results) {
  if (results.outcome != LateralOutcome::Done || results.passed) return;
  if (std::string missing = FindMissingWall(content.structure, results); !missing.empty())
    AddFinding(results.findings, {.severity = RunFinding::Severity::Warning, .subject = std::move(missing)});
  AdviceProgress progress(shown);
  std::string remedy = IsWindRefused(results, content.settings.design)
                           ? AdviseOnWindMethod(content, workspace, progress)
                           : FindRemedy(content, results, workspace, progress);
  if (!remedy.empty() && !progress.IsEnded())
    AddFinding(results.findings, {.severity = RunFinding::Severity::Note, .subject = std::move(remedy)});
}

std::shared_ptr<const BuildingDesignResults> Design(const LayoutContent& content, const LayoutRunPlace& place) {
  WarnOfPerforatedWalls(content);
  const std::unique_ptr<WProgress> progress = OpenProgress(place, LayoutText::Designing);
  const DesignInput input = MakeDesignInput(content, RunExtent::Design);
  BuildingDesignResults results = DesignBuilding(content.structure, input, *progress);
  WarnOfOwnProducts(content.structure, place.workspace, results.findings);
  WarnOfWetSheathing(content, results.findings);
  AdviseOnFailure(content, place.workspace, *progress, results);
  return std::make_shared<const BuildingDesignResults>(std::move(results));
}

std::string MakeMessage(int heading, const RunFindings& findings, const WStructure& structure) {
  return LoadText(heading) + (findings.empty() ? "" : "\n\n" + DescribeFindings(findings, structure));
}

std::string DescribeGeneration(const LoadGenerationResult& result, const LayoutContent& content) {
  const bool done = result.outcome == LateralOutcome::Done;
  const int heading = !done || !content.progress.loadsGenerated ? LayoutText::NoLoadsGenerated
                      : HasFailure(result.findings)             ? LayoutText::LoadsIncomplete
                                                                : LayoutText::LoadsGenerated;
  return MakeMessage(heading, result.findings, content.structure);
}

// Canada: true if the flag `isSo` is set for the gypsum board of any storey, under any seismic force.
bool HasGypsumShare(const BuildingDesignResults& results, bool GypsumShare::*isSo) {
  for (const StoreyResults& storey : results.storeys)
    for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      for (const WDiaphragmMode diaphragm : Diaphragms)
        if (std::ranges::any_of(storey.gypsum(row, diaphragm), isSo)) return true;
  return false;
}

// Canada: what the user chooses if gypsum board resists more of a storey's seismic force than it may. Leave:
// the design stays as it is. IgnoreGypsum: gypsum doesn't count for seismic forces, and Rd is 3.
// UnitFactors: gypsum counts, and Rd and Ro are 1.
enum class GypsumChoice { Leave, IgnoreGypsum, UnitFactors };

GypsumChoice AskAboutGypsum(const LayoutContent& content, const BuildingDesignResults& results) {
  if (!IsCanada() || !HasFinding(results.findings, FindingCode::GypsumShareExceeded) || IsHiddenRun())
    return GypsumChoice::Leave;
  // The user isn't asked if the other materials of the walls are too weak for their share of the force, or if all
  // materials together are too weak: stronger walls are needed in any case.
  if (HasGypsumShare(results, &GypsumShare::othersLack) || HasGypsumShare(results, &GypsumShare::allLack))
    return GypsumChoice::Leave;
  const LayoutDesignSettings& settings = content.settings.design;
  const auto& seismic = content.structure.site.seismic;
  const bool unitFactors = std::ranges::all_of(std::array{0, 1}, [&](int direction) {
    return seismic.R[direction] <= 1 && seismic.overstrength[direction] <= 1;
  });
  if (settings.IsO86AtLeast(2014) && unitFactors) return GypsumChoice::Leave;
  const int text = settings.IsO86AtLeast(2019)   ? LayoutText::GypsumShare2019
                   : settings.IsO86AtLeast(2014) ? LayoutText::GypsumShare2014
                                                 : LayoutText::GypsumShare2009;
  const Answer answer = AskUser({LoadText(text), Severity::Question, Buttons::YesNoCancel});
  if (answer == Answer::Yes) return GypsumChoice::IgnoreGypsum;
  return answer == Answer::No && settings.IsO86AtLeast(2014) ? GypsumChoice::UnitFactors : GypsumChoice::Leave;
}

void Apply(GypsumChoice choice, LayoutContent& content) {
  const bool ignore = choice == GypsumChoice::IgnoreGypsum;
  if (ignore) content.settings.design.woodOnlySeismic = true;
  for (const int direction : {0, 1}) {
    content.structure.site.seismic.R[direction] = ignore ? 3.0f : 1.0f;
    if (!ignore) content.structure.site.seismic.overstrength[direction] = 1.0f;
  }
}

}  // namespace

// Generates loads and puts them into the building of the editor. `before`: the building with which the run begins.
static RunReport GenerateFrom(const LayoutContent& before, LayoutEditor& editor, const LayoutRunPlace& place) {
  SaveBackup(editor, place, Backup::BeforeRun);
  const auto result = Generate(before, place);
  if (!result || result->outcome == LateralOutcome::Cancelled) return {};
  if (result->outcome == LateralOutcome::Done) {
    // This is one undo step, so that undo restores the former loads.
    const Refusal refusal = editor.Change(LayoutHint::Generated, [&](LayoutContent& content) -> Refusal {
      content.generationHistory = before.generationHistory;
      PutLoads(*result, content);
      return {};
    });
    if (refusal) return {LateralOutcome::Refused, false, *refusal};
    LayoutResults results = editor.GetResults();
    PutGeneration(result, SettingsFor(place.workspace.settings, editor.GetContent().settings), place, results);
    editor.SetResults(std::move(results), LayoutHint::Generated);
    WriteLogs(editor.GetResults(), place, /*ofDesign=*/false);
    SaveBackup(editor, place, Backup::AfterRun);
  }
  return {result->outcome, false, DescribeGeneration(*result, editor.GetContent())};
}

RunReport GenerateLayoutLoads(LayoutEditor& editor, const LayoutRunPlace& place) {
  return GenerateFrom(LayoutContent(editor.GetContent()), editor, place);
}
RunReport GenerateLayoutLoadsAnew(LayoutEditor& editor, const LayoutRunPlace& place) {
  LayoutContent before = editor.GetContent();
  ClearLoadsToGenerate(before);
  return GenerateFrom(before, editor, place);
}

RunReport RunLayoutDesign(LayoutEditor& editor, const LayoutRunPlace& place) {
  SaveBackup(editor, place, Backup::BeforeRun);
  // The run works on a copy. The copy replaces the building only if the user completes the run.
  LayoutContent content = editor.GetContent();
  std::shared_ptr<const LoadGenerationResult> generated;
  const auto regenerate = [&] {
    generated = Generate(content, place);
    if (!generated || generated->outcome != LateralOutcome::Done) return false;
    PutLoads(*generated, content);
    return true;
  };
  const auto refuseLoads = [&] {
    if (!generated || generated->outcome == LateralOutcome::Cancelled) return RunReport();
    return RunReport{generated->outcome, false,
                     MakeMessage(LayoutText::NoLoadsGenerated, generated->findings, content.structure)};
  };

  // Loads of another edition of the codes no longer apply. Without new loads there is no design.
  if (AreLoadsOutdated(content.structure, content.settings.design)) {
    if (AskUser({LoadText(LayoutText::RegenerateLoads), Severity::Question, Buttons::OkCancel}) != Answer::Ok)
      return {};
    if (!regenerate()) return refuseLoads();
  }
  std::shared_ptr<const BuildingDesignResults> design = Design(content, place);
  if (design->outcome == LateralOutcome::Done) {
    if (const GypsumChoice choice = AskAboutGypsum(content, *design); choice != GypsumChoice::Leave) {
      Apply(choice, content);
      if (!regenerate()) return refuseLoads();
      design = Design(content, place);
    }
  }
  if (design->outcome == LateralOutcome::Cancelled) return {};
  if (design->outcome == LateralOutcome::Refused)
    return {design->outcome, false, MakeMessage(LayoutText::NotDesigned, design->findings, content.structure)};

  if (generated) {
    const Refusal refusal = editor.Change(LayoutHint::Generated, [&](LayoutContent& now) -> Refusal {
      now = content;
      return {};
    });
    if (refusal) return {LateralOutcome::Refused, false, *refusal};
  }
  LayoutResults results = editor.GetResults();
  results.design = design;
  results.settings = SettingsFor(place.workspace.settings, content.settings);
  results.designTime = std::time(nullptr);
  if (generated) PutGeneration(generated, results.settings, place, results);
  results.designState = editor.GetDrawingState();
  editor.SetResults(std::move(results), LayoutHint::Designed);
  if (!design->passed)
    editor.ChangeBeside(LayoutHint::LoadsChanged, [&](LayoutContent& shown) -> Refusal {
      ShowForcesThatFail(shown, *design);
      return {};
    });
  if (generated) WriteLogs(editor.GetResults(), place, /*ofDesign=*/false);
  WriteLogs(editor.GetResults(), place, /*ofDesign=*/true);
  SaveBackup(editor, place, Backup::AfterRun);
  std::string heading = LoadText(design->passed ? LayoutText::BandsPassed : LayoutText::DesignFailed);
  if (!IsForBracedWalls()) heading = DescribeVerdict(*design);
  // The closing message describes findings about loads from earlier runs. Findings about loads that this run has
  // generated are added to the message further below.
  std::string verdict = WriteClosingMessage(
      *design, generated
                   ? RunFindings()
                   : FindMissingWeight(content.structure, content.generationPreferences, content.settings.design));
  if (const std::string reasons = DescribeRestrictions(*design, content.settings.design); !reasons.empty())
    verdict += (verdict.empty() ? "" : "\n\n") + reasons;
  if (HasGypsumShare(*design, &GypsumShare::othersLack) && !HasGypsumShare(*design, &GypsumShare::allLack))
    verdict += (verdict.empty() ? "" : "\n\n") + LoadText(LayoutText::OthersLackStrength);
  if (generated && !generated->findings.empty())  // adds the findings about loads that this run has generated
    verdict += (verdict.empty() ? "" : "\n\n") + DescribeGeneration(*generated, content);
  RunReport report{design->outcome, design->passed, heading + (verdict.empty() ? "" : "\n\n" + verdict)};
  if (design->passed)  // the message lists default values only if the design has passed
    for (const RunFinding& finding : design->findings)
      if (finding.code == FindingCode::EntriesAsNew) report.asNew.push_back(finding.values);
  return report;
}

void ConfirmEntries(LayoutEditor& editor, const std::vector<ConfirmedEntry>& entries) {
  editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
    content.confirmedEntries.insert(content.confirmedEntries.end(), entries.begin(), entries.end());
    return {};
  });
  LayoutResults results = editor.GetResults();
  if (!results.design) return;
  BuildingDesignResults design = *results.design;
  std::erase_if(design.findings, [&](const RunFinding& finding) {
    return finding.code == FindingCode::EntriesAsNew && std::ranges::find(entries, finding.values) != entries.end();
  });
  results.design = std::make_shared<const BuildingDesignResults>(std::move(design));
  editor.SetResults(std::move(results), LayoutHint::Designed);
}

void WriteRunLogs(const LayoutResults& results, const LayoutRunPlace& place, const std::string& formerBase) {
  if (place.baseName != formerBase)
    for (const RunLog& log : GetRunLogs()) TellFailures([&] { RemoveFile(place.baseName + log.extension); });
  for (const bool ofDesign : {false, true}) WriteLogs(results, place, ofDesign);
}

void WriteLogsOfFile(const LayoutResults& results, const LayoutRunPlace& place, const std::string& formerBase) {
  WriteRunLogs(results, place, formerBase);
  std::error_code error;  // without this time, only a colleague further west misses the logs
  const auto saved = std::filesystem::last_write_time(place.path, error);
  for (const RunLog& log : GetRunLogs())
    if (const std::string path = place.baseName + log.extension; !error && !log.ofDesign && DerivedFileExists(path))
      std::filesystem::last_write_time(path, saved, error);
}

void RemoveRunLogs(const LayoutResults& results, const LayoutRunPlace& place, bool generated, bool designed) {
  for (const RunLog& log : GetRunLogs()) {
    const std::string path = place.baseName + log.extension;
    TellFailures([&] {
      if ((log.ofDesign ? designed : generated) && DerivedFileExists(path) &&
          ReadTextFile(path) == WriteRunLog(log, results, place.path))
        RemoveFile(path);
    });
  }
}

std::shared_ptr<const BuildingDesignResults> FindWallDesign(const LayoutEditor& editor) {
  if (editor.AreResultsCurrent()) return editor.GetResults().design;
  const LayoutContent& content = editor.GetContent();
  if (content.structure.loads.IsEmpty()) return nullptr;
  WProgress nobodyWatches;
  return std::make_shared<const BuildingDesignResults>(
      DesignBuilding(content.structure, MakeDesignInput(content, RunExtent::Design), nobodyWatches));
}

void UpdateForces(LayoutEditor& editor) {
  const LayoutContent& content = editor.GetContent();
  if (editor.AreForcesCurrent()) return;
  if (content.structure.loads.IsEmpty()) return editor.SetForces(nullptr);
  WProgress nobodyWatches;
  const DesignInput input = MakeDesignInput(content, RunExtent::Forces);
  auto forces = std::make_shared<const BuildingDesignResults>(DesignBuilding(content.structure, input, nobodyWatches));
  const bool done = forces->outcome == LateralOutcome::Done;
  editor.SetForces(done ? std::move(forces) : nullptr);  // without walls there are no forces, even if there are loads
}
