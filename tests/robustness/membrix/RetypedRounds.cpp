// A member is designed by what its form shows: the same values, typed into a new document, have the same results, and
// nothing counts that an earlier type, material or setting has left behind.
#include "common/app/OXRApp.h"
#include "common/errors/MError.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/RandomEntry.h"
#include "tests/robustness/membrix/SameResults.h"

namespace {

class MembrixToRetype : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Membrix; }
  int GetMainMenuId() const override { return 2; }
};

struct OpenMember {
  MemberContent content;
  InputSelection selection = {};

  const WMember& GetMember() const { return content.GetMember(); }
  // The controls for supports show the one that is picked.
  int CountPicks() const { return GetMember().beam ? GetMember().GetSpanCount() + 1 : 1; }
  void Pick(int node) {
    selection.supports.reset();
    if (GetMember().beam) selection.supports.set(node);
  }
};

class RetypedRounds {
 public:
  explicit RetypedRounds(REGION region) : region_(region) {
    if (!app_.InitInstance(SuiteBuild{region_})) throw SuiteError("The program did not start");
    workspace_ = MemberWorkspace::Start(app_);
  }

  void Enter(Round& round) {
    const DocumentKind kind = round.Below(3) > 0 ? DocumentKind::Beam : DocumentKind::Column;
    const AppliedSettings applied(workspace_->settings);
    OpenMember member = Begin(kind);
    TypeLengths(member, std::vector<std::string>(kind == DocumentKind::Beam ? 1 + round.Below(3) : 1, "3"));
    for (int entry = 0; entry < 25; ++entry)
      round.Below(8) > 0 ? EnterAny(member, round) : ChangeSetting(member, round);
    ChooseSection(member, round);
    Load(member.content.GetMember());

    TellStep("retype");
    OpenMember retyped = Begin(kind);
    retyped.content.settings = member.content.settings;
    for (int pass = 0; pass < 8 && Retype(member, retyped); ++pass) continue;
    // What is still offered for a value of an earlier material can be taken back, but not typed.
    if (!LooksTheSame(member, retyped)) return CountOutcome("cannot be retyped");
    retyped.content.settings = member.content.settings;
    Load(retyped.content.GetMember());
    CompareResults(member.content, retyped.content, workspace_->settings);
  }

 private:
  MemberInput GetInput(OpenMember& member) const {
    MemberInput input(member.content, workspace_->settings, member.selection);
    input.defaults = &workspace_->defaultMembers;
    return input;
  }
  void Follow(OpenMember& member, MemberChange change) const {
    MemberInput input = GetInput(member);
    input.Changed(change);
    FollowChanges(input);
  }
  void Type(OpenMember& member, const FieldEntry& entry) const {
    MemberInput input = GetInput(member);
    EnterField(input, entry);
  }

  OpenMember Begin(DocumentKind kind) const {
    OpenMember member{workspace_->MakeNewContent(kind)};
    Follow(member, MemberChange::NewMember);
    return member;
  }

  void TypeLengths(OpenMember& member, const std::vector<std::string>& lengths) const {
    for (const std::string& length : lengths) {
      Type(member,
           {.control = member.GetMember().beam ? int{SpanForm::Length} : int{ColumnForm::Height}, .text = length});
      if (member.GetMember().beam) Type(member, {.control = SpanForm::Add});
    }
  }

  // Typed numbers are such as a user might mean.
  void EnterAny(OpenMember& member, Round& round) const {
    static constexpr const char* Numbers[] = {"1", "2", "3", "4", "8", "12", "24", "40", "90", "360", "0.8"};
    std::optional<FieldEntry> entry = PickEntry(DescribeFields(GetInput(member)), round, GetPlainTexts());
    if (!entry) return;
    if (entry->index < 0 && !entry->text.empty()) TellStep(entry->text = round.Pick(Numbers));
    Type(member, *entry);
  }

  void ChangeSetting(OpenMember& member, Round& round) const {
    WSSavedSettings settings = member.content.settings;
    WGravityDesignSettings& gravity = settings.gravity;
    const size_t setting = round.Below(6);
    TellStep(Format("change setting %d", static_cast<int>(setting)));
    switch (setting) {
      case 0: gravity.FireRatingCheck = !gravity.FireRatingCheck; break;
      case 1: gravity.Procedure = IsUSA() && !gravity.IsLRFD() ? DesignProcedure::LRFD : DesignProcedure::ASD; break;
      case 2: gravity.NBCversion = IsCanada() ? (gravity.NBCversion == 2020 ? 2015 : 2020) : -1; break;
      case 3: gravity.O86Version = IsCanada() ? round.Pick(std::array{2014, 2019, 2024}) : -1; break;
      case 4: gravity.CaliforniaDsaCheck = !gravity.CaliforniaDsaCheck; break;
      default: gravity.CalculateKL = !gravity.CalculateKL; break;
    }
    ChangeSettings(member.content, settings);
    Follow(member, MemberChange::Settings);
  }

  void ChooseSection(OpenMember& member, Round& round) const {
    using namespace ProductForm;
    for (const int control : std::initializer_list<int>{Species, Grade, WidthFrom, DepthFrom, PliesFrom}) {
      const FieldStates fields = DescribeFields(GetInput(member));
      const FieldState* field = FindField(fields, control);
      if (!field || !field->IsOffered() || field->choices->texts.size() < 2) continue;
      const size_t line = 1 + round.Below(field->choices->texts.size() - 1);
      Type(member, {.control = control, .text = field->choices->texts[line], .index = static_cast<int>(line)});
    }
  }

  static void Load(WMember& member) {
    member.ClearLoads();
    for (const WMemberLoadType type : {WMemberLoadType::Dead, WMemberLoadType::Live}) {
      WLoad& load = *member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
      load.SetMemberLoadType(type);
      load.SetDistribution(WDistribution::Line);
      load.SetFullLength(true);
      load.SetMagnitudes(IsCanada() ? 0.5f : 4);
    }
  }

  static bool IsSame(const FieldState& a, const FieldState& b) {
    return a.GetText() == b.GetText() && a.checked == b.checked && a.mixed == b.mixed;
  }
  // The spans are typed before all others.
  static bool IsOfSpanList(const OpenMember& member, int control) {
    constexpr int controls[] = {SpanForm::Length, SpanForm::List,         SpanForm::Add,
                                SpanForm::Modify, SupportForm::AppliesTo, SupportForm::NotchAppliesTo};
    return member.GetMember().beam && std::ranges::count(controls, control) > 0;
  }

  bool Retype(OpenMember& member, OpenMember& retyped) const {
    const WMember &from = member.GetMember(), &to = retyped.GetMember();
    bool changed = false;
    if (from.beam && from.GetSpanCount() != to.GetSpanCount()) {
      while (to.GetSpanCount() > 0) Type(retyped, {.control = SpanForm::Delete});
      for (int span = 0; span < from.GetSpanCount(); ++span)
        TypeLengths(retyped, {GetSpanField(GetInput(member)).Write(from.GetSpanLength(span))});
    }
    for (int pick = 0; pick < member.CountPicks(); ++pick) {
      member.Pick(pick);
      for (const FieldState& wanted : DescribeFields(GetInput(member))) {
        retyped.Pick(std::min(pick, retyped.CountPicks() - 1));
        const FieldStates fields = DescribeFields(GetInput(retyped));
        const FieldState* field = FindField(fields, wanted.control);
        if (!field || !field->IsOffered() || IsSame(*field, wanted) || IsOfSpanList(member, wanted.control) ||
            GetPlainTexts().contains(wanted.control))
          continue;
        Type(retyped, wanted.checked ? FieldEntry{.control = wanted.control, .checked = *wanted.checked}
                                     : MakeEntry(*field, wanted.GetText()));
        changed = true;
      }
    }
    return changed;
  }

  bool LooksTheSame(OpenMember& member, OpenMember& retyped) const {
    for (int pick = 0; pick < member.CountPicks(); ++pick) {
      member.Pick(pick), retyped.Pick(pick);
      const FieldStates fields = DescribeFields(GetInput(retyped));
      for (const FieldState& wanted : DescribeFields(GetInput(member))) {
        if (!wanted.IsOffered() || IsOfSpanList(member, wanted.control)) continue;
        const FieldState* field = FindField(fields, wanted.control);
        if (!field || !field->IsOffered() || !IsSame(*field, wanted)) return false;
      }
    }
    return true;
  }

  const REGION region_;
  const RegionScope scope_{region_};
  AgreeingUser user_;
  MembrixToRetype app_;
  std::unique_ptr<MemberWorkspace> workspace_;
};

using Retyped = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Retyped, EachCountry, NameCountry);
TEST_P(Retyped, MembersHaveTheSameResults) {
  RunRounds(4, [] { return std::bind_front(&RetypedRounds::Enter, std::make_shared<RetypedRounds>(GetParam())); });
}

}  // namespace
