#include "connection/module/dowels/IBoltSeismic.h"

#include <algorithm>

#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/IBoltPar.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

DowelTask IBoltSeismic::GetTask() const {
  return {.settings = joint.settings,
          .member = joint.purlin,
          .load = joint.GetPulloutLoad(),
          .endInTension = joint.HasPullout(),
          .shearPlanes = GetShearPlaneCount(),
          .plateSteelFu = plate_.steel.Fu,
          .firstSize = joint.settings.sideBoltSize};
}

IBoltPar IBoltSeismic::MakeGroup(const IBoltDetails& details, float heightShare) const {
  const float depth = joint.purlin.depth;
  return {GetTask(),
          {.length = details.maxPlateLength > 0 ? details.maxPlateLength : GetMaxPlateLength(),
           .width = depth,
           .topOffset = (1 - heightShare) * depth,
           .leastPlateWidth = std::max(joint.settings.heightFactor * depth, pulledHeight_),
           .crossPlateThickness = std::max(details.plateThickness, joint.settings.minPlateThickness)}};
}

std::unique_ptr<IBolt> IBoltSeismic::MakeGroup(const IBoltDetails& details) const {
  return std::make_unique<IBoltPar>(MakeGroup(details, joint.GetSidePlateHeightShares().back()));
}

JointRefusal IBoltSeismic::SelectFasteners(const DesignPass& pass) {
  IBoltDetails details = GetUserDetails();
  details.plateThickness = pass.facePlate->thickness;
  pulledHeight_ = joint.HasPullout() ? std::min(pass.facePlateTop, joint.purlin.depth) : 0;
  pulledMiddle_ = pass.pulledMiddle;
  return joint.HasPullout() ? DesignSidePlates(details) : LayOutWithoutLoad(details);
}

// Designs the side plates. Tries several heights of the plates, beginning with the lowest. Bolts that are
// smaller than the size in the settings are tried only at the greatest height: a few large bolts in a higher
// plate are easier to build than many small ones.
JointRefusal IBoltSeismic::DesignSidePlates(const IBoltDetails& details) {
  const std::vector<float> shares = joint.GetSidePlateHeightShares();
  DowelSelection selection;
  for (size_t i = 0; i < shares.size() && !(selection.adequate && selection.steelHolds); ++i)
    selection = MakeGroup(details, shares[i]).SelectFasteners(ToLayout(details), i + 1 == shares.size());
  if (JointRefusal refusal = Adopt(selection, {.direction = LoadDirection::Parallel, .endDistance = true}))
    return refusal;
  LayOutSidePlates(MakeGroup(details, shares.back()), selection_.layout);
  return {};
}

// Lays out side plates without a pull-out load, whose bolts only keep the purlin in its seat. These bolts have no load
// to be designed for, so one of 1/2 in is enough, unless the user wants others. A smaller one is used if the other
// details need it.
JointRefusal IBoltSeismic::LayOutWithoutLoad(const IBoltDetails& details) {
  const IBoltPar group = MakeGroup(details, 1);
  const float tolerance = joint.settings.GetTolerance(JointQuantity::Spacing);
  const DowelLayout given = ToLayout(details);
  const auto keepsGivenSpacings = [&](const DowelLayout& layout) {
    return (given.rowSpacing == 0 || layout.rowSpacing <= given.rowSpacing + tolerance) &&
           (given.spacing == 0 || layout.spacing <= given.spacing + tolerance);
  };
  for (const float D :
       given.diameter != 0 ? std::vector{given.diameter} : std::vector{Inch / 2, Inch * 3 / 8, Inch / 4}) {
    DowelLayout layout = given;
    layout.diameter = D;
    layout.rows = std::max(layout.rows, 1);
    layout.perRow = std::max(layout.perRow, 1);
    layout.rowSpacing = std::max(layout.rowSpacing, GetMinRowSpacing(D));
    layout.spacing = std::max(layout.spacing, GetMinSpacingInRow(D));
    layout.endDistance = std::min(std::max(details.GetEndDistanceFactor() * D, GetMinimumEndDistance(group.task, D)),
                                  group.GetAvailableEndDistance(layout));
    if (!group.Fits(layout) || (given.diameter == 0 && !keepsGivenSpacings(layout))) continue;
    selection_ = {};
    outcome = {.selectionAdequate = true};
    LayOutSidePlates(group, layout);
    return {};
  }
  return RefuseDetails();
}

// Sets the size of a side plate, which stands on the seat and begins at the end of the purlin. Its bolts
// are level with the face fasteners that are pulled, as far as the purlin has room: otherwise those
// fasteners would have to resist a moment too.
void IBoltSeismic::LayOutSidePlates(const IBoltPar& group, const DowelLayout& layout) {
  const float steel = GetSteelMinimumEdgeDistance(layout.diameter), edge = group.GetOuterEdgeDistance(layout);
  const float spare = group.room.leastPlateWidth - layout.GetRowSpread();
  const float highest = joint.purlin.depth - edge - layout.GetRowSpread();
  const float bottom = std::max(edge, std::min(highest, pulledMiddle_ - layout.GetRowSpread() / 2));
  plate_.SetEdgeDistance(PlateEdge::Bottom, bottom);
  plate_.SetEdgeDistance(PlateEdge::Top, std::max(steel, spare - bottom));
  plate_.SetEdgeDistance(PlateEdge::Inner, std::max(layout.endDistance, group.GetPlateEndDistance(layout.diameter)));
  plate_.SetEdgeDistance(PlateEdge::Outer, steel);
  plate_.SetLayout(layout);
  plate_.gripLength = joint.purlin.breadth + joint.settings.plateClearance + 2 * layout.thickness;
}

EndDistanceRange IBoltSeismic::GetEndDistanceRange() const {
  const IBoltPar group = MakeGroup(GetUserDetails(), 1);
  return {group.GetEndDistanceStepMin(), group.GetEndDistanceStepMax()};
}

float IBoltSeismic::GetEndLength(const IBoltDetails& pattern) const {
  return MakeGroup(pattern, 1).GetAvailableEndDistance(ToLayout(pattern));
}

// Returns the greatest length of the side plates: the user's, or a default. The default has room for one bolt of the
// largest size with the end distance that a pull-out load requires. It is the same without a pull-out load, so that
// details that were entered for one still fit after the load is removed.
float IBoltSeismic::GetMaxPlateLength() const {
  if (const float given = GetUserDetails().maxPlateLength; given > 0) return given;
  const float D = GetDowelDiameters(false).back().size;
  DowelTask task = GetTask();
  task.endInTension = true;
  return std::max(joint.purlin.depth, GetMinimumEndDistance(task, D) + GetSteelMinimumEdgeDistance(D) +
                                          2 * joint.settings.GetTolerance(JointQuantity::Spacing));
}

float IBoltSeismic::GetMinPlateLength(float diameter) const {
  return 2 * GetSteelMinimumEdgeDistance(diameter);
}
