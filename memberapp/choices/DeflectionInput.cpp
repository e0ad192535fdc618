// The limits of a member's deflection, as ratios of the span and as an absolute length, and its camber.
#include "common/text/UnknownControl.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/document/MemberServices.h"

namespace {

constexpr int UsualLimits = 27139;
const QuantityField SpanRatio{.style = {.precision = 0}, .ofSpan = true};

FieldStates DescribeDeflection(const MemberInput& input) {
  using namespace CriteriaForm;
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  const bool mayBeCambered = member.IsCamberAllowed(input.settings.gravity), cambered = mayBeCambered && data.cambered;
  return {
      ShowQuantity(LiveLimit, SpanRatio, data.liveDeflectionLimit)
          .WithCaption(cambered ? "Live/Total = L/" : "Live = L/"),
      ShowQuantity(PermanentLimit, SpanRatio, data.permanentDeflectionLimit).EnabledIf(!cambered).ShownIf(IsCanada()),
      ShowQuantity(TotalLimit, SpanRatio, data.totalDeflectionLimit).EnabledIf(!cambered),
      ShowCheck(UseAbsoluteLimit, data.useAbsoluteLimit),
      ShowQuantity(AbsoluteLimit, PositiveSize, data.absoluteDeflectionLimit).EnabledIf(data.useAbsoluteLimit),
      ShowCheck(Cambered, cambered).EnabledIf(mayBeCambered).ShownIf(IsCanada() && member.beam)};
}

Refusal TakeRatio(MemberInput& input, const FieldEntry& entry, float& limit) {
  if (Refusal refusal = TakeQuantity(entry, LimitedTo(MemberLimits::DeflectionRatio, SpanRatio), limit)) return refusal;
  if (auto question = QuestionDeflectionLimit(limit)) input.Tell(std::move(*question));
  return {};
}

Refusal ApplyDeflection(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case CriteriaForm::LiveLimit: return TakeRatio(input, entry, data.liveDeflectionLimit);
    case CriteriaForm::TotalLimit: return TakeRatio(input, entry, data.totalDeflectionLimit);
    case CriteriaForm::PermanentLimit: return TakeRatio(input, entry, data.permanentDeflectionLimit);
    case CriteriaForm::AbsoluteLimit: return TakeQuantity(entry, PositiveSize, data.absoluteDeflectionLimit);
    case CriteriaForm::UseAbsoluteLimit: data.useAbsoluteLimit = entry.checked; break;
    case CriteriaForm::Cambered: data.cambered = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

bool HasStricterLimits(const WMember& member, const WMember& other) {
  const WMemberData &own = member.data, &others = other.data;
  const auto isLess = [](float limit, float than) { return limit < than && !AreEqual(limit, than); };
  return isLess(others.liveDeflectionLimit, own.liveDeflectionLimit) ||
         isLess(others.totalDeflectionLimit, own.totalDeflectionLimit) ||
         (IsCanada() && isLess(others.permanentDeflectionLimit, own.permanentDeflectionLimit)) ||
         (own.useAbsoluteLimit &&
          (!others.useAbsoluteLimit || isLess(own.absoluteDeflectionLimit, others.absoluteDeflectionLimit)));
}

void TakeUsualLimits(MemberInput& input) {
  WMember& member = input.GetMember();
  ApplyDefaultDeflectionLimits(member, input.application.defaults);
  if (!input.former) return;
  WMember usual(*input.former);
  ApplyDefaultDeflectionLimits(usual, input.application.defaults);
  if (HasStricterLimits(*input.former, usual) && HasStricterLimits(*input.former, member))
    input.Tell(LoadText(UsualLimits));
}

void FollowDeflection(MemberInput& input) {
  WMember& member = input.GetMember();
  if (TakesUsualLimits(input)) TakeUsualLimits(input);
  if (input.HasChanged(MemberChange::Material) && !member.IsCamberAllowed(input.settings.gravity))
    member.data.cambered = false;
}

}  // namespace

const InputSubject DeflectionInput{DescribeDeflection, ApplyDeflection, FollowDeflection};
