// Enters, loads, designs, saves and reopens members without a window, which is much faster than with one.
#include "common/app/OXRApp.h"
#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/transfer/TransferFile.h"
#include "platform/core/Path.h"
#include "tests/Folders.h"
#include "tests/memberapp/files/SampleRequests.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/RandomEntry.h"
#include "tests/robustness/membrix/ChangedBack.h"
#include "tests/robustness/membrix/FormCopy.h"
#include "tests/robustness/membrix/SameResults.h"

namespace {

class MembrixWithoutWindow : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Membrix; }
  int GetMainMenuId() const override { return 2; }
};

class EnteredRounds {
 public:
  explicit EnteredRounds(REGION region) : region_(region) {
    const char* firm = getenv("ROBUSTNESS_EDITION");
    if (!app_.InitInstance(SuiteBuild{region, OXRCustomer(firm ? atoi(firm) : 0)}))
      throw SuiteError("The program did not start");
    workspace_ = MemberWorkspace::Start(app_);
    settings_ = workspace_->settings;
  }

  void Enter(Round& round) {
    workspace_->settings = settings_;
    ChooseFormats(workspace_->settings.format, round);
    MemberContent content = Begin(round);
    Apply(content.settings);
    EnterAfresh(content);
    Selections selections;
    for (int stretch = 0; stretch < 5; ++stretch) {
      const MemberContent before = content;
      EnterSome(content, selections, round);
      if (round.Below(2) == 0) ChangeSetting(content, selections.member, round);
      if (round.Below(5) == 0) Search(content);
      Design(content, round);
      SaveAndOpen(content, round);
      TakeDefaultLoads(content);
      AnswerAndRead(content, round);
      EnterAfresh(content);
      if (stretch > 0 && before.settings.format.UnitSystem == content.settings.format.UnitSystem) {
        TellStep("change back");
        EnterInto(content, before);
      }
    }
  }

  void ChangeBack(Round& round) {
    workspace_->settings = settings_;
    MemberContent content = Begin(round);
    Apply(content.settings);
    Selections selections;
    EnterSome(content, selections, round);
    if (round.Below(2) == 0) ChangeSetting(content, selections.member, round);
    if (CanRun(content) && GetRunKind(content) == RunKind::Search) {
      MErrorArray log;
      if (!RunMember(content, workspace_->settings, {}, log).Passed()) return;
      TakeSuggestedSection(content.GetMember(), CollectSuggestedSections(content.GetMember()).at(0));
    }
    ChangedBack(*workspace_, content, round).TryAll();
  }

 private:
  struct Selections {
    InputSelection member;
    LoadSelection loads;
    LoadDraft draft;
  };
  void EnterSome(MemberContent& content, Selections& selections, Round& round) const {
    for (int entry = 0; entry < 12; ++entry) {
      MemberInput input(content, workspace_->settings, selections.member);
      input.defaults = &workspace_->defaultMembers;
      if (round.Below(10) < 6) {
        EnterMember(input, round);
      } else {
        LoadInput list(input, round.Below(8) > 0 ? LoadPage::Loads : LoadPage::PointsOfInterest, selections.loads,
                       selections.draft);
        EnterLoad(list, round);
      }
      CountOutcome("entries");
    }
  }

  void Apply(const WSSavedSettings& settings) {
    applied_.reset();
    applied_.emplace(SettingsFor(workspace_->settings, settings));
  }

  MemberContent Begin(Round& round) {
    const DocumentKind kind = round.Below(3) > 0 ? DocumentKind::Beam : DocumentKind::Column;
    // Members from a request or a building are for the standard edition only: they have values
    // that the forms of some firms don't show.
    if (round.Below(5) == 0 || !IsStandardEdition()) return StartNew(kind);
    if (round.Below(4) == 0)
      if (std::optional<MemberContent> taken = TakeFromBuilding(round)) return std::move(*taken);
    const std::vector<XmlRequest> requests = MakeMembers(IsCanada());
    const std::string text = round.Pick(requests).ToText();
    MErrorArray log;
    return TransferFile(round.Write("Request.xml", {text.begin(), text.end()}))
        .ReadMember(workspace_->settings, workspace_->defaultMembers, log);
  }

  // Returns a member of a concept after random changes to its design group.
  std::optional<MemberContent> TakeFromBuilding(Round& round) const {
    TellStep("take a member from a building");
    const std::string example = IsUSA() ? "concept-usa.qzau" : "concept-canada.qzac";
    MErrorArray log;
    ConceptContent building =
        OpenConceptDocument(SourcePath("examples/membrix/") + example, workspace_->settings, log).value();
    std::vector<PlanItem> members;
    for (const auto kind : {PlanItemKind::Column, PlanItemKind::Wall, PlanItemKind::Beam, PlanItemKind::JoistArea})
      for (const int slot : building.plan.GetSlots(kind)) members.push_back({kind, slot});
    const PlanItem member = round.Pick(members);
    const WSSettings settings = SettingsFor(workspace_->settings, building.settings);
    const AppliedSettings applied(settings);
    GroupsDraft draft(building.plan, settings, building.plan.GetGroup(member));
    for (int entry = 0; entry < 10; ++entry) {
      const bool product = round.Below(2) == 0;
      const FieldStates fields = product ? draft.DescribeProduct() : draft.DescribeCriteria();
      if (const auto typed = PickEntry(fields, round, GetPlainTexts()); typed && typed->control != GroupsForm::Designed)
        std::ignore = product ? draft.ApplyProduct(*typed) : draft.ApplyCriteria(*typed);
    }
    building.plan = draft.plan;
    std::optional<MemberContent> taken = TakeOverMember(building, workspace_->settings, member, {}, log);
    CountOutcome(taken ? "taken from a building" : "not taken");
    return taken;
  }

  // Returns a new member in the state in which the input form opens it.
  MemberContent StartNew(DocumentKind kind) const {
    MemberContent content = workspace_->MakeNewContent(kind);
    InputSelection selection;
    MemberInput input(content, workspace_->settings, selection);
    input.defaults = &workspace_->defaultMembers;
    input.Changed(MemberChange::NewMember);
    FollowChanges(input);
    return content;
  }

  void ChangeSetting(MemberContent& content, InputSelection& selection, Round& round) {
    WSSavedSettings settings = content.settings;
    WGravityDesignSettings& gravity = settings.gravity;
    const size_t setting = round.Below(9);
    TellStep(Format("change setting %d", static_cast<int>(setting)));
    switch (setting) {
      case 0: gravity.FireRatingCheck = IsCanada() || !gravity.FireRatingCheck; break;
      case 1: gravity.Procedure = IsUSA() && !gravity.IsLRFD() ? DesignProcedure::LRFD : DesignProcedure::ASD; break;
      case 2:
        gravity.NBCversion = IsCanada() ? (gravity.NBCversion == 2020 ? 2015 : 2020) : -1;
        gravity.ASCEEdition = IsUSA() ? (gravity.ASCEEdition == 2022 ? 2016 : 2022) : -1;
        break;
      case 3: gravity.O86Version = IsCanada() ? round.Pick(std::array{2014, 2019, 2024}) : -1; break;
      case 4: gravity.CaliforniaDsaCheck = !gravity.CaliforniaDsaCheck; break;
      case 5: gravity.CalculateKL = !gravity.CalculateKL; break;
      case 6: gravity.SolidMemberVibration = !gravity.SolidMemberVibration; break;
      default: settings.format.UnitSystem = settings.format.UnitSystem == Metric ? Imperial : Metric;
    }
    const bool otherUnits = settings.format.UnitSystem != content.settings.format.UnitSystem;
    const std::vector<float> ratios = otherUnits ? GetRatios(content) : std::vector<float>();
    Apply(settings);
    ChangeSettings(content, settings);
    if (const WMember& member = content.GetMember();
        otherUnits && !member.IsSlab() && member.GetSpacing() == 0 && GetRatios(content) != ratios)
      ReportFault("other results in other units");
    FollowSettings(content, selection);
  }

  void FollowSettings(MemberContent& content, InputSelection& selection) const {
    MemberInput input(content, workspace_->settings, selection);
    input.defaults = &workspace_->defaultMembers;
    input.Changed(MemberChange::Settings);
    FollowChanges(input);
  }

  std::vector<float> GetRatios(MemberContent content) const {
    MErrorArray log;
    if (!CanRun(content) || GetRunKind(content) != RunKind::Check) return {};
    const RunResults results = RunMember(content, workspace_->settings, {}, log);
    const MemberDesignData* design =
        results.HasResults() ? results.member->GetDesignResults(WDesignResults::Governing) : nullptr;
    if (!design) return {};
    return {design->shear.ratio, design->bending.sign[0].ratio, design->bending.sign[1].ratio,
            design->deflection.worst[TotalDeflection].ratio, design->combined.ratio};
  }

  static std::vector<uint8_t> Store(MemberContent& content) {
    std::vector<uint8_t> file;
    CArchive archive(file);
    content.Serialize(archive);
    return file;
  }

  // Makes an entry. If it is refused, nothing may change.
  static void Take(MemberContent& content, const std::function<Refusal()>& enter) {
    const std::vector<uint8_t> before = Store(content);
    const Refusal refusal = enter();
    if (!refusal) return;
    ExpectNumbers(*refusal);
    if (Store(content) != before) ReportFault("refused, and yet changed: " + *refusal);
  }

  static void EnterMember(MemberInput& input, Round& round) {
    if (round.Below(3) == 0)
      TypeAgain([&] { return DescribeFields(input); },
                [&](const FieldEntry& entry) { return EnterField(input, entry); }, round, GetPlainTexts());
    std::optional<FieldEntry> entry = PickEntry(DescribeFields(input), round, GetPlainTexts());
    if (!entry) return;
    Take(*input.content, [&] { return EnterField(input, *entry); });
    if (entry->control != SpanForm::Length || input.GetMember().IsColumnLike()) return;
    TellStep("add span");
    Take(*input.content, [&] { return EnterField(input, {.control = SpanForm::Add}); });
  }

  static void EnterLoad(LoadInput& input, Round& round) {
    OpenLoadPage(input);
    if (round.Below(3) == 0)
      TypeAgain([&] { return DescribeLoadFields(input); },
                [&](const FieldEntry& entry) { return EnterLoadField(input, entry); }, round, GetPlainTexts());
    for (size_t entries = 1 + round.Below(5); entries > 0; --entries)
      if (const auto entry = PickEntry(DescribeLoadFields(input), round, GetPlainTexts()))
        Take(*input.content, [&] { return EnterLoadField(input, *entry); });
    const int button = round.Pick(
        std::array{LoadForm::Add, LoadForm::Add, LoadForm::Add, LoadForm::Modify, LoadForm::Delete, LoadForm::Repeat});
    const FieldStates fields = DescribeLoadFields(input);
    const FieldState* state = FindField(fields, button);
    if (button == LoadForm::Repeat || !state || !state->IsOffered()) return;
    TellStep(Format("press %d", button));
    Take(*input.content, [&] { return EnterLoadField(input, {.control = button}); });
  }

  // Searches for a section, and checks it: a section that the search finds must pass.
  void Search(const MemberContent& entered) const {
    if (!CanRun(entered) || GetRunKind(entered) != RunKind::Search) return;
    TellStep("search");
    MemberContent content = entered;
    MErrorArray log;
    const RunResults found = RunMember(content, workspace_->settings, {}, log);
    CountOutcome(found.Passed() ? "found" : "found none");
    if (!found.Passed()) return;
    for (const std::string& report : found.texts) ExpectNumbers(report);
    TakeSuggestedSection(content.GetMember(), CollectSuggestedSections(content.GetMember()).at(0));
    if (GetRunKind(content) != RunKind::Check) return;
    TellStep("check what was found");
    const RunResults checked = RunMember(content, workspace_->settings, {}, log);
    if (!checked.Passed()) ReportFault("the section that was found does not pass");
  }

  // Designs the member. `content` then contains what the design stores in a member, and a
  // second design must have the same results.
  void Design(MemberContent& content, Round& round) const {
    if (!CanRun(content) || IsTable(GetRunKind(content))) return;
    TellStep("design");
    const MemberContent before = content;
    MErrorArray log;
    RunResults results;
    ExpectPassToRestOnNumbers([&] {
      results = RunMember(content, workspace_->settings, {}, log);
      return results.Passed();
    });
    for (const std::string& report : results.texts) ExpectNumbers(report);
    CountOutcome(!results.HasResults() ? "refused" : results.Passed() ? "passed" : "failed");
    // If no hanger in the table fits, the design leaves the choice to the engineer. A second design then doesn't search
    // for a hanger, so its results may differ.
    const auto countHangers = [](const MemberContent& of) {
      return std::ranges::count(of.GetMember().data.supportingMembers, SupportType::TableHanger,
                                [](const auto& at) { return at->support.type; });
    };
    if (round.Below(3) == 0 && countHangers(before) == countHangers(content))
      CompareResults(before, content, workspace_->settings, "designed twice");
  }

  void SaveAndOpen(MemberContent& content, Round& round) const {
    TellStep("save and open");
    const std::string extension = GetRegionalExtension(content.GetDocumentKind());
    const std::string path = JoinPath(round.folder, "Saved" + extension);
    const auto saveAndOpen = [&](MemberContent& saved) {
      MErrorArray log;
      SaveMemberDocument(saved, path);
      MemberContent read = OpenMemberDocument(path, saved.GetDocumentKind(), *workspace_, log).value().content;
      if (log.CountErrors() > 0) ReportFault("not all can be opened again: " + log[0]->GetErrorText());
      return read;
    };
    MemberContent opened = saveAndOpen(content);
    CompareResults(content, opened, workspace_->settings);
    // Only the second time must the member stay the same: at first, sizes become exactly those of the catalogue,
    // and supports are adapted to their material.
    const std::vector<uint8_t> once = Store(opened);
    MemberContent twice = saveAndOpen(opened);
    if (Store(twice) != once) ReportFault("opened again it differs");
    CompareKeptResults(content, path, workspace_->settings, [&] {
      MErrorArray log;
      return OpenMemberDocument(path, content.GetDocumentKind(), *workspace_, log).value().content;
    });
  }

  // Checks the default loads of a new member: they must have the values that were saved, also after a restart.
  static void TakeDefaultLoads(const MemberContent& entered) {
    TellStep("take default loads");
    WDefaultMembers saved, read;
    if (!saved.TakeDefaultLoads(entered.GetMember())) return CountOutcome("default loads beyond what files hold");
    std::vector<uint8_t> file;
    CArchive writing(file);
    saved.Serialize(writing);
    CArchive reading(std::span<const uint8_t>{file});
    read.Serialize(reading);
    MemberContent content = entered;
    content.GetMember().ClearLoads();
    CopyDefaultLoads(content, read);
    const WLoadArray loads = entered.GetMember().GetAllLoads(), copies = content.GetMember().GetAllLoads();
    if (copies.GetSize() != loads.GetSize()) ReportFault("not all loads became default ones");
    for (int i = 0; i < loads.GetSize(); ++i)
      for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
        if (const float was = loads[i]->GetMagnitude(end), is = copies[i]->GetMagnitude(end);
            std::abs(is - was) > 0.001f * std::abs(was))
          ReportFault(Format("the default load '%s' is %g, not %g", loads[i]->GetName(), double{is}, double{was}));
  }

  // Writes the answer to a request and reads it as the next request: the member must be the same.
  void AnswerAndRead(const MemberContent& entered, const Round& round) const {
    TellStep("answer and read");
    MemberContent content = entered;
    MErrorArray log, refused;
    if (!CanRun(content) || GetRunKind(content) != RunKind::Check) return;
    const RunResults results = RunMember(content, workspace_->settings, {}, log);
    if (!results.HasResults()) return;
    const std::string path = JoinPath(round.folder, "Answer.xml");
    TransferFile().WriteTransferOutput(path, content, results);
    WSSettings settings = workspace_->settings;
    MemberContent read = TransferFile(path).ReadMember(settings, workspace_->defaultMembers, refused);
    // An answer contains the options of the loads, but few of the other settings, so these are copied.
    const WAnalysisSettings options = read.settings.analysis;
    const WGravityDesignSettings gravity = read.settings.gravity;
    read.settings = content.settings;
    read.settings.analysis = options;
    read.settings.gravity.TotalDeflectionFactor = gravity.TotalDeflectionFactor;
    read.settings.gravity.ASCEEdition = gravity.ASCEEdition;
    if (!refused.IsEmpty()) return CountOutcome("answer beyond what requests may hold");
    if (std::ranges::any_of(content.GetMember().data.loads,
                            [](const WLoad* load) { return IsOpeningType(load->GetMemberLoadType()); }))
      return CountOutcome("answer without the openings");
    TellStep("which differ in " + NameDifferences(content.GetMember(), read.GetMember()));
    CompareChecks(DesignForReport(content, workspace_->settings), DesignForReport(read, workspace_->settings));
  }

  static std::string NameDifferences(const WMember& a, const WMember& b) {
    std::vector<const void*> values;
    VisitMemberFields(a.data, [&](const char*, auto&& value, FieldInfo = {}) { values.push_back(&value); });
    std::string names;
    size_t index = 0;
    VisitMemberFields(b.data, [&](const char* name, auto&& value, FieldInfo = {}) {
      using Value = std::remove_cvref_t<decltype(value)>;
      const void* other = values[index++];
      if constexpr (!std::is_same_v<Value, ArchiveStep>)
        if (const Value& mine = *static_cast<const Value*>(other); mine != value) {
          names += name;
          if constexpr (!std::is_same_v<Value, std::string>)
            names += Format(" (%g, %g)", static_cast<double>(mine), static_cast<double>(value));
          names += " ";
        }
    });
    if (a.joist && b.joist && !(*a.joist == *b.joist)) names += "joist ";
    if (a.beam && b.beam)
      for (size_t i = 0; i < std::min(a.beam->notches.size(), b.beam->notches.size()); ++i) {
        const WNotch &one = a.beam->notches[i], &other = b.beam->notches[i];
        if (one.depth != other.depth || one.length != other.length)
          names += Format("notch (%g x %g, %g x %g) ", one.depth, one.length, other.depth, other.length);
      }
    return names;
  }

  void EnterAfresh(const MemberContent& entered) const { EnterInto(StartNew(entered.GetDocumentKind()), entered); }

  // Enters what the forms show into a new member, or into one that was changed. The design must be the
  // same, since only these values may matter.
  void EnterInto(MemberContent afresh, const MemberContent& entered) const {
    TellStep("enter afresh");
    MemberContent shown = entered;
    MErrorArray log;
    if (!CanRun(shown)) return;
    if (GetRunKind(shown) == RunKind::Search) {
      if (!RunMember(shown, workspace_->settings, {}, log).Passed()) return;
      TakeSuggestedSection(shown.GetMember(), CollectSuggestedSections(shown.GetMember()).at(0));
    }
    if (GetRunKind(shown) != RunKind::Check) return;
    InputSelection selection;
    ChangeSettings(afresh, shown.settings);
    FollowSettings(afresh, selection);
    const std::string lacking = FormCopy(*workspace_, shown, afresh).Enter();
    if (!lacking.empty()) return CountOutcome("not entered afresh");
    TellStep("which differ in " + NameDifferences(shown.GetMember(), afresh.GetMember()));
    CompareChecks(DesignForReport(shown, workspace_->settings), DesignForReport(afresh, workspace_->settings));
  }

  const REGION region_;
  const RegionScope scope_{region_};
  AgreeingUser user_;
  MembrixWithoutWindow app_;
  std::unique_ptr<MemberWorkspace> workspace_;
  WSSettings settings_;
  std::optional<AppliedSettings> applied_;
};

using Entered = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Entered, EachCountry, NameCountry);
TEST_P(Entered, Members) {
  RunRounds(4, [] { return std::bind_front(&EnteredRounds::Enter, std::make_shared<EnteredRounds>(GetParam())); });
}
TEST_P(Entered, FieldsChangedBack) {
  RunRounds(1, [] { return std::bind_front(&EnteredRounds::ChangeBack, std::make_shared<EnteredRounds>(GetParam())); });
}

}  // namespace
