// Joists of two firms whose depth changes along them: tapered from end to end, or rising to a ridge. Their depth range
// holds the depths at the left and the right end.
#include <cmath>

#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/SlopeInput.h"

namespace {

constexpr float LeastTaper = 0.02083f, GreatestTaper = 0.052083f;  // 1/4 and 5/8 in a foot
constexpr float ListedTapers[] = {0.02083f, 0.03125f, 0.04167f, -0.02083f, -0.03125f, -0.04167f};
constexpr float TaperRun = 12;
const QuantityField TaperField{.style = {.precision = 3, .truncation = TRUNCATION_STYLE::KeepZeros}};

FieldStates DescribeTaper(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  ChoiceList tapers, depths;
  for (const float taper : ListedTapers)
    tapers.Add(Format("%.3f\"", taper * TaperRun), AreEqual(taper, data.taperSlope));
  if (data.pitched) depths = {SizeChoices(member, SizeKind::Depth, false).texts};
  return {ShowControl(TaperForm::Group).ShownIf(data.tapered || data.pitched),
          ShowEditableChoices(TaperForm::Slope, std::move(tapers), TaperField.Write(data.taperSlope * TaperRun))
              .ShownIf(data.tapered),
          ShowSlope(input, TaperForm::SecondSlope, data.secondSlope).ShownIf(data.pitched),
          ShowQuantity(TaperForm::RidgeLocation, GetSpanField(input), data.ridgeLocation).ShownIf(data.pitched),
          ShowEditableChoices(TaperForm::RidgeHeight, std::move(depths), PositiveSize.Write(data.ridgeDepth))
              .WithUnit(PositiveSize.GetUnit())
              .ShownIf(data.pitched)};
}

// The end whose depth was not given last follows from the other and the slope.
void FollowTaperSlope(MemberInput& input) {
  WMember& member = input.GetMember();
  auto& [left, right] = member.data.depth;
  const float rise = member.GetLength() * member.data.taperSlope;
  if (right > 0 && (left <= 0 || input.selection.rightDepthIsNewer))
    left = std::max(right - rise, 0.0f);
  else if (left > 0)
    right = std::max(left + rise, 0.0f);
}

Refusal ApplyTaper(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case TaperForm::SecondSlope:
      return ChangedUnless(TakeSlope(input, entry, data.secondSlope), input, MemberChange::Slope);
    case TaperForm::RidgeLocation: return TakeQuantity(entry, GetSpanField(input), data.ridgeLocation);
    case TaperForm::RidgeHeight: return TakeQuantity(entry, PositiveSize, data.ridgeDepth);
    default: break;
  }
  float rise = 0;
  if (Refusal refusal = entry.index < 0 ? TakeQuantity(entry, TaperField, rise) : Refusal()) return refusal;
  data.taperSlope = entry.index < 0 ? rise / TaperRun : ListedTapers[entry.index];
  FollowTaperSlope(input);
  return {};
}

void TakeShapeOfMaterial(WMember& member) {
  WMemberData& data = member.data;
  const bool own = HasTrussForm() && UsesEditionIJoistData(member.GetMaterialType());
  data.tapered = own && HasProduct(member, {ProductCode::TaperedIJoist, ProductCode::PinnedTapered});
  data.pitched = own && HasProduct(member, {ProductCode::PinnedRidged});
  data.taperSlope = 0;
  data.endTapers.fill(data.tapered || data.pitched ? LeastTaper : 0);
  if (data.tapered || data.pitched) data.slopeAngle = 0;
}

void FollowTaper(MemberInput& input) {
  WMember& member = input.GetMember();
  if (input.HasChanged(MemberChange::Material)) TakeShapeOfMaterial(member);
  const bool spans = input.HasChanged(MemberChange::Spans);
  if (!member.data.tapered || member.GetLength() <= 0 || (!spans && !input.HasChanged(MemberChange::Size))) return;
  const auto [left, right] = member.data.depth;
  float& slope = member.data.taperSlope;
  if (left > 0 && right > 0) {
    slope = (right - left) / member.GetLength();
    if (!spans || (std::fabs(slope) >= LeastTaper && std::fabs(slope) <= GreatestTaper)) return;
    slope = std::copysign(LeastTaper, slope);
  }
  if (slope != 0) FollowTaperSlope(input);
}

}  // namespace

const InputSubject TaperInput{DescribeTaper, ApplyTaper, FollowTaper};
