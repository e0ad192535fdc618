// The limits of deflection: ratios of the span, a length, and camber.
#include "memberapp/choices/InputRules.h"
#include "memberapp/document/MemberServices.h"

namespace {

const QuantityField SpanRatio{.style = {.precision = 0}, .atLeast = 1};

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

Refusal ApplyDeflection(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case CriteriaForm::LiveLimit: return TakeQuantity(entry, SpanRatio, data.liveDeflectionLimit);
    case CriteriaForm::TotalLimit: return TakeQuantity(entry, SpanRatio, data.totalDeflectionLimit);
    case CriteriaForm::PermanentLimit: return TakeQuantity(entry, SpanRatio, data.permanentDeflectionLimit);
    case CriteriaForm::AbsoluteLimit: return TakeQuantity(entry, PositiveSize, data.absoluteDeflectionLimit);
    case CriteriaForm::UseAbsoluteLimit: data.useAbsoluteLimit = entry.checked; break;
    default: data.cambered = entry.checked; break;
  }
  return {};
}

void FollowDeflection(MemberInput& input) {
  WMember& member = input.GetMember();
  if (TakesUsualLimits(input)) ApplyDefaultDeflectionLimits(member, input.application.defaults);
  if (input.HasChanged(MemberChange::Material) && !member.IsCamberAllowed(input.settings.gravity))
    member.data.cambered = false;
}

}  // namespace

const InputSubject DeflectionInput{DescribeDeflection, ApplyDeflection, FollowDeflection};
