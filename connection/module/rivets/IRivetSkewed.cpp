#include "connection/module/rivets/IRivetSkewed.h"

#include <algorithm>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/plates/PlateSteel.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

IRivetSkewed::IRivetSkewed(const RivetTask& task, const IBeamToBeamSloped& joint, float lengthLimit)
    : IRivetPerp(task),
      joint_(joint),
      lengthLimit_(lengthLimit),
      shownStep_(2 * task.settings.GetTolerance(JointQuantity::Spacing)) {}

bool IRivetSkewed::IsSteepSlope() const {
  return task.rowsAlongGrain;
}

// Returns the spacing along or between the vertical rows whose component parallel or perpendicular to grain is the
// tabulated `spacing`. It is rounded up to the next displayed value: holes are drilled by displayed values, and rivets
// must not stand closer than the tables allow.
float IRivetSkewed::ToLoadSpacing(float spacing) const {
  constexpr float Slack = 0.01f;  // share of a rounding step, so that whole steps aren't rounded up
  return std::ceil(spacing / (IsSteepSlope() ? joint_.sine : joint_.cosine) / shownStep_ - Slack) * shownStep_;
}

float IRivetSkewed::GetRowPitch(const IRivetDetails& layout) const {
  return ToLoadSpacing(IsSteepSlope() ? layout.spacingPar : layout.spacingPerp);
}

float IRivetSkewed::GetInRowPitch(const IRivetDetails& layout) const {
  return ToLoadSpacing(IsSteepSlope() ? layout.spacingPerp : layout.spacingPar);
}

int IRivetSkewed::GetCountAcrossGrain(const IRivetDetails& layout) const {
  return IsSteepSlope() ? layout.rowsPerPlate : layout.perRow;
}

float IRivetSkewed::GetRowLength(const IRivetDetails& layout) const {
  return GetRowSpan(layout.perRow, GetInRowPitch(layout));
}

float IRivetSkewed::GetPlateWidth(const IRivetDetails& layout) const {
  return RivetWeldMargin + GetRowSpan(layout.rowsPerPlate, GetRowPitch(layout)) + RivetSteelMargin;
}

float IRivetSkewed::GetInnerRowDistance(const IRivetDetails& layout) const {
  // If the thickness is unknown, use the thinnest plate: it fits in places where thicker ones don't.
  const float thickness =
      layout.plateThickness > 0 ? layout.plateThickness : GetPlateThicknesses(task.settings).front();
  return task.settings.plateClearance / 2 + thickness + RivetWeldMargin;
}

float IRivetSkewed::GetOuterRowDistance(const IRivetDetails& layout) const {
  return GetInnerRowDistance(layout) + GetRowSpan(layout.rowsPerPlate, GetRowPitch(layout));
}

JointRefusal IRivetSkewed::CheckWeldRoom() const {
  if (joint_.FitsMinimumLength(GetPlateWidth(WithLeastPattern({})))) return {};
  return Refuse(Headline::InvalidMethod, RivetText::TooShortForRivets);
}

bool IRivetSkewed::HasWeldRoom(const IRivetDetails& layout) const {
  const IRivetDetails least = WithLeastPattern(layout);
  return joint_.FitsMinimumLength(joint_.GetFacePlateReach(GetPlateWidth(least), least.plateThickness));
}

IRivet::SearchOrder IRivetSkewed::GetSearchOrder() const {
  if (!IsSteepSlope()) return IRivetPerp::GetSearchOrder();
  return {{SpacingsPar(), Rows()}, {SpacingsPerp(), PerRow()}};
}

// Returns the distance from the girder's upper edge to the rivets if the plates reach as far down as they may. The
// design first tries plates that end at the bottom of the purlin: `lengthLimit_` is then the depth of the girder below
// the purlin. If it is 0, the plates may reach down to the girder's lower edge.
float IRivetSkewed::GetEdgeAtLengthLimit(const IRivetDetails& layout) const {
  return joint_.girder.depth - (GetRowLength(layout) + RivetSteelMargin + lengthLimit_) * joint_.cosine -
         GetOuterRowDistance(layout) * joint_.sine;
}

// Returns the largest distance from the girder's upper edge at which the rivets keep their distance from its lower
// edge, which is the loaded one. The lowest rivet in the outer row of the uphill plate is nearest to the lower edge.
float IRivetSkewed::GetRoomForEdge(const IRivetDetails& layout) const {
  const float room = joint_.girder.depth - RivetLoadedEdgeDistance - GetRowLength(layout) * joint_.cosine -
                     (2 * GetOuterRowDistance(layout) + joint_.purlin.breadth) * joint_.sine;
  return lengthLimit_ > 0 ? std::min(room, GetEdgeAtLengthLimit(layout)) : room;
}

float IRivetSkewed::GetMaxEdgeDistance(const IRivetDetails& layout) const {
  const float depth = joint_.girder.depth;
  const float inGirder = depth - GetRowLength(layout) * joint_.cosine - 2 * GetOuterRowDistance(layout) * joint_.sine;
  const float room = std::min(GetEdgeAtLengthLimit(layout), inGirder);
  if (task.shearMayFail) return room;
  const float least = GetMinEdgeDistance(GetCountAcrossGrain(layout), layout.spacingPar);
  return std::min(room, std::max(layout.edgeEndDistance + GetEffectiveDepth(layout) - GetRequiredDepth(), least));
}

// Returns the distance from the girder's upper edge to the rivets of the uphill plate. Both plates are at the same
// height, but the girder slopes, so this distance is greater than at the downhill plate. Less depth of the girder is
// left below the rivets to resist shear, so the uphill plate governs.
float IRivetSkewed::GetUphillEdgeDistance(const IRivetDetails& layout) const {
  const float uphill = GetOuterRowDistance(layout) + joint_.purlin.breadth + GetInnerRowDistance(layout);
  return layout.edgeEndDistance + uphill * joint_.sine;
}

float IRivetSkewed::GetEffectiveDepth(const IRivetDetails& layout) const {
  return joint_.girder.depth - GetUphillEdgeDistance(layout);
}

// Returns the height of the lowest rivet above the girder's bottom edge, measured at the downhill face of the purlin.
float IRivetSkewed::GetLowestRivet(const IRivetDetails& layout) const {
  return (joint_.girder.depth - layout.edgeEndDistance) / joint_.cosine - GetOuterRowDistance(layout) * joint_.tangent -
         GetRowLength(layout);
}

// Returns the pull on the row of rivets next to the side plate. Rows farther away don't take part, because the face
// plate bends before it transfers load to them.
FacePull IRivetSkewed::GetFacePull(const IRivetDetails& layout) const {
  PulledRow row = joint_.FindPulled(GetLowestRivet(layout) - joint_.depthBelowPurlin, layout.perRow,
                                    GetInRowPitch(layout), RivetWeldMargin);
  if (row.count < task.leastPulled) row = {};
  return joint_.GetFacePull(row, LayOutFacePlate(layout).plateOffset, GetPlateWidth(layout), layout.plateThickness);
}

RivetPlace IRivetSkewed::GetPlace(const IRivetDetails& layout) const {
  const float distance = GetUphillEdgeDistance(layout);
  if (!joint_.PullsFacePlates()) return {distance, layout.rowsPerPlate * layout.perRow};
  const FacePull pull = GetFacePull(layout);
  return {distance, pull.onFasteners.count, pull};
}

// Returns how far the plates extend below their rivets: down to the purlin's bottom, or only as far
// as the uphill plate stays on the girder.
IRivetSkewed::PlatePlace IRivetSkewed::LayOutFacePlate(const IRivetDetails& layout) const {
  const float outerRow = GetOuterRowDistance(layout);
  const float lowestRivet = GetLowestRivet(layout);
  const float uphillCorner = (joint_.purlin.breadth + outerRow + RivetSteelMargin) * joint_.tangent;
  const float bottom = std::min(lowestRivet - RivetSteelMargin, std::max(joint_.depthBelowPurlin, uphillCorner));
  return {lowestRivet - bottom, bottom - joint_.depthBelowPurlin};
}
