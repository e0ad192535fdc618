#include "connection/module/rivets/IRivetPerp.h"

#include <algorithm>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"

int IRivetPerp::GetMaxRows() const {
  return MostPerpRows;
}

int IRivetPerp::GetMaxRivetsPerRow() const {
  return MostPerpPerRow;
}

bool IRivetPerp::AreSpacingsAllowed(float Sp, float Sq) const {
  return Sp != 15 || Sq != 50;
}

float IRivetPerp::GetRequiredDepth() const {
  return task.perpendicularLoad / GetMemberShearAtConnectionCSA(task.member, 1);
}

float IRivetPerp::GetRoomForEdge(const IRivetDetails& layout) const {
  return task.member.depth - RivetLoadedEdgeDistance - GetRowSpan(layout.perRow, layout.spacingPar);
}

float IRivetPerp::GetMaxEdgeDistance(const IRivetDetails& layout) const {
  const float room = GetRoomForEdge(layout), forShear = task.member.depth - GetRequiredDepth();
  // the member fails in shear wherever the rivets are, so shear doesn't limit their distance
  if (forShear < RivetEdgeDistance - tolerance) return room;
  return std::min(room, std::max(forShear, GetMinEdgeDistance(GetCountAcrossGrain(layout), layout.spacingPar)));
}

float IRivetPerp::GetEffectiveDepth(const IRivetDetails& layout) const {
  return task.member.depth - layout.edgeEndDistance;
}

RivetDistanceRange IRivetPerp::GetEdgeEndRange(const IRivetDetails& layout) const {
  const IRivetDetails least = WithLeastPattern(layout);
  return {GetMinEdgeDistance(GetCountAcrossGrain(least), least.spacingPar),
          std::min(GetMaxEdgeDistance(least), GetRoomForEdge(least))};
}

RivetDistanceRange IRivetPerp::GetFittingDistances(const IRivetDetails& layout) const {
  return {GetMinEdgeDistance(GetCountAcrossGrain(layout), layout.spacingPar), GetRoomForEdge(layout)};
}

int IRivetPerp::FindObstacle(const IRivetDetails& layout) const {
  const IRivetDetails least = WithLeastPattern(layout);
  const RivetDistanceRange range = GetFittingDistances(least);
  const float Ep = layout.edgeEndDistance;
  const auto hasNoPlace = [this](const RivetDistanceRange& r) { return r.least > r.most + tolerance; };
  if (hasNoPlace(range)) {
    // The outer rows are nearer to the edges of a sloped girder, so that fewer rows may fit.
    IRivetDetails fewestRows = layout;
    fewestRows.rowsPerPlate = 0;
    return hasNoPlace(GetFittingDistances(WithLeastPattern(fewestRows))) ? RivetText::RowDoesNotFitMember
                                                                         : RivetText::RowsDoNotFit;
  }
  if (Ep > range.most + tolerance) return RivetText::EdgeTooLarge;
  if (Ep > 0 && Ep < range.least - tolerance) return RivetText::EdgeTooSmall;
  if (!IsSpanAllowed(task.member, GetCountAcrossGrain(least), least.spacingPar)) return RivetText::GreenSpan;
  return 0;
}

JointRefusal IRivetPerp::CheckDetails(const IRivetDetails& details) const {
  if (JointRefusal refusal = IRivet::CheckDetails(details)) return refusal;
  if (!AreSpacingsAllowed(details.spacingPar, details.spacingPerp))
    return Refuse(Headline::InvalidDetails, RivetText::SpacingPair);
  const int obstacle = FindObstacle(details);
  return obstacle != 0 ? Refuse(Headline::InvalidDetails, obstacle) : JointRefusal();
}

IRivet::SearchOrder IRivetPerp::GetSearchOrder() const {
  return {{SpacingsPerp(), Rows()}, {SpacingsPar(), PerRow()}};
}

std::vector<float> IRivetPerp::GetEdgeEndChoices(const IRivetDetails& layout) const {
  const float least = GetMinEdgeDistance(GetCountAcrossGrain(layout), layout.spacingPar);
  const float most = std::floor(GetMaxEdgeDistance(WithLeastPattern(layout)));  // whole mm, as the panel displays them
  if (most < least - tolerance) return {};
  std::vector<float> choices;
  for (float distance = most; distance > least; distance -= DistanceStep) choices.push_back(distance);
  choices.push_back(least);
  return choices;
}

std::optional<RivetShearCheck> IRivetPerp::CheckMemberShear(const IRivetDetails& layout) const {
  const float depth = GetEffectiveDepth(layout), Vr = GetMemberShearAtConnectionCSA(task.member, depth);
  return RivetShearCheck{.effectiveDepth = depth,
                         .requiredDepth = GetRequiredDepth(),
                         .resistance = Vr,
                         .passes = Vr >= task.perpendicularLoad - task.settings.GetTolerance(JointQuantity::Force),
                         .reachable = GetRequiredDepth() <= task.member.depth - RivetEdgeDistance + tolerance};
}
