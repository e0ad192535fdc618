// The form for joists of two manufacturers whose depth changes: they taper from end to end, or rise to a ridge.
// For other members, `data.depth` holds the least and the greatest depth for a search. For these joists it holds
// the depths at the left and the right end.
#include "memberapp/choices/TaperInput.h"

#include <cmath>

#include "common/text/UnknownControl.h"
#include "common/units/UnitConversion.h"
#include "member/model/joist/DepthProfile.h"
#include "member/model/joist/WTaperedJoist.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/SlopeInput.h"

namespace {

constexpr float LeastTaper = 0.02083f, GreatestTaper = 0.052083f;  // rise over run: 1/4 in and 5/8 in per foot
constexpr float ListedTapers[] = {0.02083f, 0.03125f, 0.04167f, -0.02083f, -0.03125f, -0.04167f};
constexpr int UnlistedDepthText = 587;
constexpr struct {
  int text;
  float share;  // distance of the ridge from the left end, divided by the length of the joist
} RidgePositions[] = {{670, 0}, {671, 0.5f}, {672, 1}};
constexpr float TaperRun = 12;
const QuantityField TaperField{.style = {.precision = 3, .truncation = TRUNCATION_STYLE::KeepZeros}};

FieldStates DescribeTaper(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  ChoiceList tapers, depths, positions;
  for (const auto& position : RidgePositions) positions.Add(LoadText(position.text));
  for (const float taper : ListedTapers)
    tapers.Add(Format("%.3f\"", taper * TaperRun), AreEqual(taper, data.taperSlope));
  if (data.pitched)
    for (const float depth : ListOfferedSizes(member, SizeKind::Depth))
      depths.Add(PositiveSize.Write(depth), AreEqual(depth, data.ridgeDepth));
  const QuantityField span = GetSpanField(input);
  return {ShowControl(TaperForm::Group).ShownIf(data.tapered || data.pitched),
          ShowEditableChoices(TaperForm::Slope, std::move(tapers), TaperField.Write(data.taperSlope * TaperRun))
              .ShownIf(data.tapered),
          ShowSlope(input, TaperForm::SecondSlope, data.secondSlope).ShownIf(data.pitched),
          ShowEditableChoices(TaperForm::RidgeLocation, std::move(positions), span.Write(data.ridgeLocation))
              .WithUnit(span.GetUnit())
              .ShownIf(data.pitched),
          ShowEditableChoices(TaperForm::RidgeHeight, std::move(depths), PositiveSize.Write(data.ridgeDepth))
              .WithUnit(PositiveSize.GetUnit())
              .ShownIf(data.pitched)};
}

// Calculates the depth at one end of a tapered joist from its slope and the depth at the other end. The
// depth that the user entered last is kept.
void FollowTaperSlope(MemberInput& input) {
  WMember& member = input.GetMember();
  auto& [left, right] = member.data.depth;
  // The difference between the depths at both ends is rounded to 0.1 mm or 0.01 in: the listed slopes are rounded
  // too, and would give depths like 11.999 in.
  const float steps = IsMetric() ? 1 / ToInternalLength(0.1f, Metric, Scale::Millimetre)
                                 : 100 / ToInternalLength(1, Imperial, Scale::Inch);
  const float rise = std::round(member.GetLength() * member.data.taperSlope * steps) / steps;
  if (right > 0 && (left <= 0 || input.selection.rightDepthIsNewer))
    left = std::max(right - rise, 0.0f);
  else if (left > 0)
    right = std::max(left + rise, 0.0f);
}

// Sets the slope beyond the ridge. The depth at the right end follows, as far as the listed depths allow.
Refusal ApplySecondSlope(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  float angle = 0;
  if (Refusal refusal = TakeSlope(input, entry, angle)) return refusal;
  const std::vector<float> listed = ListOfferedSizes(member, SizeKind::Depth);
  if (data.ridgeDepth > 0 && data.ridgeLocation < member.GetLength() && !listed.empty()) {
    WTaperedJoist fall;  // the part of the joist from the ridge to its right end
    fall.limits = {listed.front(), listed.back(), -INFINITY, INFINITY};
    fall.SetLengthValue(member.GetLength() - data.ridgeLocation);
    fall.StoreValue(WTaperedJoist::LeftTaperedEnd, data.ridgeDepth);
    fall.StoreValue(WTaperedJoist::RightTaperedEnd, -1);
    for (const auto fixed : {WTaperedJoist::LeftTaperedEnd, WTaperedJoist::LeftTaper, WTaperedJoist::TaperCrest})
      fall.SetFixed(fixed, true);
    fall.SetValue(WTaperedJoist::RightTaper, std::tan(DegreesToRadians(angle)));
    const float right = fall.GetValue(WTaperedJoist::RightTaperedEnd);
    if (right < 0) return LoadText(UnlistedDepthText);
    data.depth.to = right;
  }
  data.secondSlope = angle;
  input.Changed(MemberChange::Slope);
  return {};
}

Refusal ApplyRidgeLocation(MemberInput& input, const FieldEntry& entry) {
  float& location = input.GetMember().data.ridgeLocation;
  if (Refusal refusal = entry.index < 0 ? TakeQuantity(entry, GetSpanField(input), location) : Refusal())
    return refusal;
  input.selection.ridgePosition = entry.index;
  return {};
}

Refusal ApplyTaperSlope(MemberInput& input, const FieldEntry& entry) {
  float rise = 0;
  if (Refusal refusal = entry.index < 0 ? TakeQuantity(entry, TaperField, rise) : Refusal()) return refusal;
  input.GetMember().data.taperSlope = entry.index < 0 ? rise / TaperRun : ListedTapers[entry.index];
  FollowTaperSlope(input);
  return {};
}

Refusal ApplyTaper(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case TaperForm::SecondSlope: return ApplySecondSlope(input, entry);
    case TaperForm::RidgeLocation: return ApplyRidgeLocation(input, entry);
    case TaperForm::RidgeHeight:
      if (entry.index < 0) return TakeQuantity(entry, PositiveSize, data.ridgeDepth);
      data.ridgeDepth = ListOfferedSizes(input.GetMember(), SizeKind::Depth).at(entry.index);
      return {};
    case TaperForm::Slope: return ApplyTaperSlope(input, entry);
    default: return ReportUnknownControl(entry.control);
  }
}

void FollowTaper(MemberInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  if (input.HasChanged(MemberChange::Material)) {
    const bool hadTwoEnds = HasChangingDepth(member);
    TakeShapeOfMaterial(member);
    input.selection.ridgePosition = -1;
    // The depth range of the former material held the depths at the left and the right end. It is cleared, since the
    // design would search for a constant depth between them.
    if (hadTwoEnds && !HasChangingDepth(member)) {
      data.depth = {};
      ResolveSizes(member);
    }
  }
  if (data.pitched) {
    if (const int listed = input.selection.ridgePosition; listed >= 0)
      data.ridgeLocation = RidgePositions[listed].share * member.GetLength();
    return TakeSlopesFromDepths(member);
  }
  const bool spans = input.HasChanged(MemberChange::Spans);
  if (!data.tapered || member.GetLength() <= 0 || (!spans && !input.HasChanged(MemberChange::Size))) return;
  float& slope = data.taperSlope;
  if (data.depth.from > 0 && data.depth.to > 0) {
    TakeSlopesFromDepths(member);
    if (!spans || (std::fabs(slope) >= LeastTaper && std::fabs(slope) <= GreatestTaper)) return;
    slope = std::copysign(LeastTaper, slope);
  }
  if (slope != 0) FollowTaperSlope(input);
}

}  // namespace

void TakeShapeOfMaterial(WMember& member) {
  WMemberData& data = member.data;
  const bool own = HasTrussForm() && UsesEditionIJoistData(member.GetMaterialType());
  data.tapered = own && HasProduct(member, {ProductCode::TaperedIJoist, ProductCode::PinnedTapered});
  data.pitched = own && HasProduct(member, {ProductCode::PinnedRidged});
  data.taperSlope = 0;
  data.endTapers.fill(HasChangingDepth(member) ? LeastTaper : 0);
  if (HasChangingDepth(member)) data.slopeAngle = 0;
}

void TakeSlopesFromDepths(WMember& member) {
  WMemberData& data = member.data;
  const auto [left, right] = data.depth;
  const float length = member.GetLength();
  if (data.tapered && left > 0 && right > 0 && length > 0) data.taperSlope = (right - left) / length;
  if (data.pitched && data.ridgeDepth > 0 && right > 0 && data.ridgeLocation < length)
    data.secondSlope = RadiansToDegrees(std::atan((data.ridgeDepth - right) / (length - data.ridgeLocation)));
}

const InputSubject TaperInput{DescribeTaper, ApplyTaper, FollowTaper};
