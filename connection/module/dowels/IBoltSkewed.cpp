#include "connection/module/dowels/IBoltSkewed.h"

#include <algorithm>

#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/plates/Washer.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

IBoltSkewed::IBoltSkewed(const DowelTask& task, const IBeamToBeamSloped& joint, float lengthLimit)
    : IBoltCombined(task, {.length = 2 * joint.girder.depth, .width = joint.girder.depth},
                    {.length = 2 * joint.girder.depth, .width = joint.girder.depth, .loadedOffset = lengthLimit}),
      joint_(joint),
      lengthLimit_(lengthLimit) {}

float IBoltSkewed::GetGroupLength(const DowelLayout& layout) const {
  return GetSteelEdgeDistance(layout.diameter) + layout.GetRowSpread() + GetSteelMinimumEdgeDistance(layout.diameter);
}

JointRefusal IBoltSkewed::CheckConnection() const {
  if (!task.IsBothDirections()) return IBoltCombined::CheckConnection();
  if (joint_.FitsMinimumLength(GetGroupLength({.diameter = GetSmallestDiameter()}))) return {};
  return Refuse(Headline::InvalidMethod, task.isLagScrew ? DowelText::TooShortForScrews : DowelText::TooShortForBolts);
}

IBoltSkewed::DepthRange IBoltSkewed::GetDepthRange(const DowelLayout& layout) const {
  const float D = layout.diameter, rowSpacing = layout.GetRowSpacingInUse();
  const float plateCorner = GetSteelMinimumEdgeDistance(D) * (joint_.cosine + joint_.sine);
  const float loadedEdge = std::max(plateCorner, GetMinimumEdgeDistance(task, D, rowSpacing, true));
  const float washer = GetLeastWasher(D) / 2;
  const float unloadedEdge = std::max({plateCorner, GetMinimumEdgeDistance(task, D, rowSpacing), washer});
  const float spread = layout.GetRowSpread(), betweenInnerRows = joint_.purlin.breadth + 2 * GetInnerRowOffset(layout);
  return {loadedEdge + spread * joint_.sine + layout.GetRowLength() * joint_.cosine,
          joint_.girder.depth - unloadedEdge - (betweenInnerRows + spread) * joint_.sine};
}

// Returns the distance from the centre of a plate's fasteners up to the top one
// next to the purlin, perpendicular to grain.
float IBoltSkewed::GetCentreToTop(const DowelLayout& layout) const {
  return (layout.GetRowLength() * joint_.cosine + layout.GetRowSpread() * joint_.sine) / 2;
}

// The girder slopes, so its effective depth differs at the two face plates. Returns how much less it is at the
// uphill plate than the average of both plates.
float IBoltSkewed::GetFallToUphill(const DowelLayout& layout) const {
  return (joint_.purlin.breadth / 2 + GetInnerRowOffset(layout) + layout.GetRowSpread() / 2) * joint_.sine;
}

float IBoltSkewed::GetInnerRowOffset(const DowelLayout& layout) const {
  return task.settings.plateClearance / 2 + layout.thickness + GetSteelEdgeDistance(layout.diameter);
}

// Returns the effective depth of the girder if a plate ends at the height `plateBottom`, and its
// lowest fastener is as near to that end as permitted. `plateBottom`: measured from the girder's lower
// edge, at the downhill face of the purlin.
float IBoltSkewed::GetDepthAtHeight(const DowelLayout& layout, float plateBottom) const {
  const float height = plateBottom + GetSteelMinimumEdgeDistance(layout.diameter) + layout.GetRowLength();
  return height * joint_.cosine - (joint_.purlin.breadth + GetInnerRowOffset(layout)) * joint_.sine;
}

float IBoltSkewed::GetAvailableLengthAtAngle(const DowelLayout& layout) const {
  const DepthRange range = GetDepthRange(layout);
  const float lowest = lengthLimit_ > 0 ? std::max(range.lowest, GetDepthAtHeight(layout, lengthLimit_)) : range.lowest;
  return layout.GetRowLength() + (range.highest - lowest) / joint_.cosine;
}

// Returns the effective depth at which the fasteners are placed. Three depths are wanted: one at which the girder
// resists the shear, one at which the fasteners are at the middle of the girder, and one at which the plate ends no
// lower than the purlin. The greatest of them is taken, or the greatest depth for which there is room if that is less.
float IBoltSkewed::GetEffectiveDepth(const DowelLayout& layout) const {
  const DepthRange range = GetDepthRange(layout);
  const float abovePurlinBottom = GetDepthAtHeight(layout, std::max(joint_.depthBelowPurlin, 0.0f));
  const float atMiddle =
      joint_.GetPreferredTopDepth(GetCentreToTop(layout), GetInnerRowOffset(layout), layout.GetRowLength());
  return std::max(range.lowest, std::min(std::max({GetRequiredDepth(), atMiddle, abovePurlinBottom}), range.highest));
}

FacePlatePlace IBoltSkewed::PlaceFacePlate(const DowelLayout& layout) const {
  const float highestBottom = (GetEffectiveDepth(layout) - GetDepthAtHeight(layout, 0)) / joint_.cosine;
  const float uphillCorner =
      joint_.purlin.breadth + task.settings.plateClearance / 2 + layout.thickness + GetGroupLength(layout);
  const float bottom = std::min(highestBottom, std::max(joint_.depthBelowPurlin, uphillCorner * joint_.tangent));
  return {GetSteelMinimumEdgeDistance(layout.diameter) + highestBottom - bottom, bottom - joint_.depthBelowPurlin};
}

FacePull IBoltSkewed::GetFacePull(const DowelLayout& layout) const {
  const FacePlatePlace place = PlaceFacePlate(layout);
  const PulledRow row = joint_.FindPulled(place.plateOffset + place.bottomDistance, layout.perRow, layout.spacing,
                                          GetSteelEdgeDistance(layout.diameter));
  return joint_.GetFacePull(row, place.plateOffset, GetGroupLength(layout), layout.thickness);
}

DepthCase IBoltSkewed::ClassifyLoadCase() const {
  const auto rangeOf = [&](float D) {
    return GetDepthRange({.diameter = D, .thickness = task.settings.minPlateThickness});
  };
  const DepthRange smallest = rangeOf(GetSmallestDiameter());
  const float required = GetRequiredDepth();
  if (required <= smallest.lowest + tolerance) return DepthCase::AnyPlace;
  if (required <= rangeOf(GetLargestDiameter()).highest) return DepthCase::AnySize;
  return required <= smallest.highest + tolerance ? DepthCase::SmallSizesOnly : DepthCase::Unreachable;
}

// Returns the index of the first diameter that the search tries: usually the size in the settings. If only small
// fasteners reach the required effective depth, it is the largest size of which at least one fastener fits.
int IBoltSkewed::GetStartSizeIndex() const {
  int index = IBolt::GetStartSizeIndex();
  if (ClassifyLoadCase() != DepthCase::SmallSizesOnly) return index;
  const IBoltSkewed unlimited(task, joint_);
  while (index > 0 && !unlimited.Fits({.diameter = GetDowelDiameters(task.isLagScrew)[index].size})) --index;
  return index;
}

float IBoltSkewed::GetLeastWasher(float diameter) const {
  return joint_.HasPullout() && !task.isLagScrew ? GetLeastWasherSize(diameter) : 0;
}

std::vector<IBolt::Level> IBoltSkewed::GetSearchOrder() const {
  return {RoomForWashers(), Rows(), Spacings(SpacingSteps), FullRowsWhereHopeless(), PerRow()};
}

// Returns the greater of two ratios of load to resistance: that of the fasteners' steel, and that of the girder's
// wood under the lower end of the plates. The ratio is much increased if the plates have no room for their weld, so
// that the search prefers any other layout.
float IBoltSkewed::GetSteelRatio(const DowelLayout& layout) const {
  constexpr float NoRoom = 100;
  const float reach = joint_.GetFacePlateReach(GetGroupLength(layout), layout.thickness);
  const FacePull pull = GetFacePull(layout);
  const float ratio = std::max(IBoltCombined::GetSteelRatio(layout, pull.onFasteners), pull.GetFootRatio());
  return joint_.FitsMinimumLength(reach) ? ratio : NoRoom * std::max(ratio, 1.0f);
}

std::optional<MemberShearCheck> IBoltSkewed::CheckMemberShear(const DowelLayout& layout) const {
  MemberShearCheck check = MakeShearCheck(GetEffectiveDepth(layout), ClassifyLoadCase());
  check.averageDepth += GetFallToUphill(layout);
  check.centreDepth -= GetCentreToTop(layout);
  return check;
}

// Returns a refusal if the slope leaves no room for lag screws, or if no stock length fits the girder. If
// both are true, the refusal names the slope.
JointRefusal ILagScrewSkewed::CheckConnection() const {
  if (JointRefusal refusal = IBoltSkewed::CheckConnection()) return refusal;
  return CheckLagScrewLengths(task);
}

std::vector<IBolt::Level> ILagScrewSkewed::GetSearchOrder() const {
  return {Rows(), Spacings(SpacingSteps), FullRowsWhereHopeless(), ScrewLengths(), PerRow()};
}

DowelSelection ILagScrewSkewed::SelectFasteners(const DowelLayout& seed, bool smallerSizesToo) const {
  DowelSelection selection = IBoltSkewed::SelectFasteners(seed, smallerSizesToo);
  if (selection.refusal) {
    if (selection.refusal->headline == Headline::InternalError && task.HasWithdrawal())
      selection.refusal = Refuse(Headline::FailedDesign, DowelText::NoScrewPulled);
    return selection;
  }
  const DowelResistance& strongest = selection.resistance;
  if (GetRatio(strongest) <= 1 || !task.refusesWeakScrews) return selection;

  const auto refuse = [&](int text, float capacity, float load) {
    const ConnectorFormats& formats = task.settings.formats;
    return Refuse(Headline::FailedDesign, text, formats.Force(capacity), formats.Force(load));
  };
  if (strongest.lateral.capacity < task.load)
    selection.refusal = refuse(DowelText::ScrewsWeakLaterally, strongest.lateral.capacity, task.load);
  else if (strongest.withdrawal < task.withdrawalLoad)
    selection.refusal = refuse(DowelText::ScrewsWeakInWithdrawal, *strongest.withdrawal, task.withdrawalLoad);
  else
    selection.refusal = refuse(DowelText::ScrewsWeakCombined, strongest.combined->resistance, strongest.combined->load);
  return selection;
}
