// The lateral support of the top and the bottom edge of a beam.
#include "common/edition/EditionTraits.h"
#include "common/edition/FormTemplates.h"
#include "common/text/UnknownControl.h"
#include "member/model/DesignCases.h"
#include "member/model/FireApplicability.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/EditionFloors.h"

namespace {

constexpr BracingWords Bracing{.atSupports = 1130, .continuous = 1131};
enum BracingText : int {
  Restrained = 1599,
  NotRestrained = 1605,
  UsedAbove9 = 1611,
  UsedAbove2_5 = 1612,
  UsedAbove4 = 1613,
  AlsoInFire = 1621
};

// True if the form has a picture that explains the lateral support. In some editions it has none.
bool HasSketch() {
  constexpr int forms[] = {914, 928, 9071};
  return std::ranges::count(forms, BeamFormTemplateId()) > 0;
}

bool HasLateralSupportInput(const WMember& member) {
  return !member.IsSlab();
}

// Returns a note that says from which ratio of depth to width on the factor KL for lateral stability is used. By O86
// 6.5.3.2 and 7.5.6.3, sections with a smaller ratio don't need KL, except in a fire.
std::string DescribeWhenUsed(const MemberInput& input) {
  using enum MaterialType;
  const bool isGlulam = HasMaterial(input.GetMember(), {Glulam});
  if (!IsCanada() || (!isGlulam && !HasMaterial(input.GetMember(), {Sawn, MSR, SCL}))) return "";
  const std::string note = LoadText(isGlulam                             ? UsedAbove2_5
                                    : input.settings.gravity.CalculateKL ? UsedAbove4
                                                                         : UsedAbove9);
  return HasFireExposure(input.GetMember(), input.settings.gravity) ? Format(LoadText(AlsoInFire), note) : note;
}

std::string DescribeInteriorSupports(const WMember& member) {
  const int first = member.HasStartCantilever() ? 2 : 1,
            last = member.GetSpanCount() - (member.HasEndCantilever() ? 2 : 1);
  for (int node = first; node <= last; ++node)
    if (!IsBracedAt(member, node)) return LoadText(NotRestrained);
  return first <= last ? LoadText(Restrained) : "";
}

FieldStates DescribeLateralSupport(const MemberInput& input) {
  using namespace CriteriaForm;
  const WMember& member = input.GetMember();
  const bool enabled = HasLateralSupportInput(member),
             shown = !EditionHas(EditionTrait::FixedConditions) && !HasIJoistLayout(member);
  // Each note keeps its lines in the form even if it is empty, so that nothing below it moves.
  const std::string supports = enabled ? DescribeInteriorSupports(member) : "";
  const std::string note = IsCanada() ? (enabled ? DescribeWhenUsed(input) : "") + "\n" + supports : supports;
  return {
      ShowControl(BracingGroup).WithCaption(MarkTypable("Lateral support spacing")).EnabledIf(enabled).ShownIf(shown),
      ShowBracing(TopBracing, Bracing, member.beam->topLateralSupport).EnabledIf(enabled).ShownIf(shown),
      ShowBracing(BottomBracing, Bracing, member.beam->bottomLateralSupport).EnabledIf(enabled).ShownIf(shown),
      ShowControl(BracingSketch).EnabledIf(enabled).ShownIf(shown && HasSketch()), ShowText(BracingNote, note)};
}

Refusal ApplyLateralSupport(MemberInput& input, const FieldEntry& entry) {
  WBeamData& beam = *input.GetMember().beam;
  switch (entry.control) {
    case CriteriaForm::TopBracing: return TakeBracing(input, entry, Bracing, beam.topLateralSupport);
    case CriteriaForm::BottomBracing: return TakeBracing(input, entry, Bracing, beam.bottomLateralSupport);
    default: return ReportUnknownControl(entry.control);
  }
}

void FollowLateralSupport(MemberInput& input) {
  using namespace LateralSupport;
  WMember& member = input.GetMember();
  const auto brace = [&](float top, float bottom) {
    member.beam->topLateralSupport = top;
    member.beam->bottomLateralSupport = bottom;
  };
  if (!input.HasChanged(MemberChange::Material)) return;
  const float entered = member.beam->topLateralSupport;
  const bool otherUse =
      input.HasChanged(MemberChange::Usage) && !(input.former && IsUsedAsBeam(*input.former) && IsUsedAsBeam(member));
  if (otherUse || input.previousMaterial == MaterialType::IJoist)
    brace(IsUsedAsBeam(member) && !GetEdition().bracedAlongTop ? AtSupports : Continuous, AtSupports);
  if (HasProduct(member, {ProductCode::SCL15}) || (IsCanada() && HasProduct(member, {ProductCode::LVL14})))
    brace(ToInternalLength(610, Metric, Scale::Millimetre), AtSupports);
  if (IsPemroseLamMember(member) && member.IsJoist()) brace(Continuous, AtSupports);
  // I-joists in floors and roofs start with continuous lateral support along the top edge, since the floor restrains
  // them. I-joists that are used as beams only do so if their form doesn't ask about lateral support.
  if (HasMaterial(member, {MaterialType::IJoist}) && (!IsUsedAsBeam(member) || HasIJoistLayout(member)))
    brace(Continuous, AtSupports);
  if (member.IsSlab()) brace(Continuous, Continuous);
  const bool isRelieved = !IsNearZero(entered) && IsNearZero(member.beam->topLateralSupport);
  const bool wasJoist = !input.HasChanged(MemberChange::Usage) || (input.former && input.former->IsJoist());
  if (isRelieved && member.IsJoist() && wasJoist) TellReset(input, "the lateral support spacing of the top edge");
}

}  // namespace

const InputSubject LateralSupportInput{DescribeLateralSupport, ApplyLateralSupport, FollowLateralSupport};
