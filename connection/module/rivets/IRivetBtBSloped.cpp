#include "connection/module/rivets/IRivetBtBSloped.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/connections/CLoad.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/IRivetSeismic.h"
#include "connection/module/rivets/IRivetSkewed.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

// Selects rivets for a girder in which no place above the purlin's bottom suffices. Tries rivets at the top
// edge of the girder first, where they are strongest, with short rows before long ones: long rows need a
// greater distance from the edge. Then tries all other places, since a pull-out load needs rivets next to the
// purlin, which may be far below the top edge.
RivetSelection SelectAtLeastEdgeDistance(const IRivetSkewed& group, const IRivetDetails& details) {
  const auto selectAtTop = [&](IRivetDetails layout) {
    layout.edgeEndDistance = GetMinEdgeDistance(group.GetCountAcrossGrain(layout), layout.spacingPar);
    return group.SelectFasteners(layout);
  };
  const auto getRatio = [](const RivetSelection& s) { return s.GetRatio(); };
  const RivetSelection shortRows = selectAtTop(details);
  if (getRatio(shortRows) <= 1) return shortRows;
  const RivetSelection anyRows = group.SelectFasteners(details);
  if (anyRows.refusal) return shortRows;
  return std::ranges::min({shortRows, selectAtTop(anyRows.layout), anyRows}, {}, getRatio);
}

// Returns how much it counts that the vertical rows are weaker in the other direction: nothing on slopes up to 30
// degrees and from 60 degrees, and all at 45 degrees. O86 only knows rows along the grain or across it.
float GetShareOfOtherDirection(float slope) {
  constexpr float Degree = std::numbers::pi_v<float> / 180, Rounding = 0.001f;
  const float share = 1 - std::abs(slope / Degree - 45) / 15;
  return share < Rounding ? 0 : share > 1 - Rounding ? 1 : share;
}

}  // namespace

RivetTask IRivetBtBSloped::GetTask() const {
  return {.settings = joint.settings,
          .member = joint.girder,
          .parallelLoad = joint.GetGravityLoad() * joint.sine,
          .perpendicularLoad = joint.GetGravityLoad() * joint.cosine,
          .withdrawalLoad = joint.GetPulloutLoad(),
          .plates = IBeamToBeamSloped::FacePlateCount,
          .platedSides = IBeamToBeamSloped::PlatedSides,
          .preferredLength = ReadPreferredLength("FacePlate", RivetLengths[1], RivetLengths[1]),
          // The rows are vertical. If the girder slopes by more than 45 degrees, they are nearer to the direction of
          // its grain than to the direction across it.
          .rowsAlongGrain = joint.sine > joint.cosine + ModuleTolerance,
          .shareOfOtherDirection = GetShareOfOtherDirection(joint.slope)};
}

std::unique_ptr<IRivet> IRivetBtBSloped::MakeGroup() const {
  return std::make_unique<IRivetSkewed>(GetTask(), joint);
}

JointRefusal IRivetBtBSloped::CheckConnection() const {
  if (JointRefusal refusal = CheckRivetedMember(GetTask())) return refusal;
  if (joint.HasPullout()) {
    if (JointRefusal refusal = IRivetSeismic(joint).CheckPurlin()) return refusal;
    if (joint.girder.IsWetService() || joint.purlin.IsWetService())
      return Refuse(Headline::InvalidMethod, RivetText::WetPullout);
    if (joint.purlin.parallelDuration == ConnectionDuration::LongTerm)
      return Refuse(Headline::InvalidMethod, RivetText::LongTermPullout);
  }
  // By O86 10.7.3, rivets may not be pulled out in wet service or under long-term loads. The moment of the gravity load
  // at the seat pulls them too, so it is refused under the same conditions.
  const bool mayBePulled =
      !joint.girder.IsWetService() && joint.purlin.perpendicularDuration != ConnectionDuration::LongTerm;
  if (joint.GetSeatMoment(role) > 0 && !mayBePulled)
    return Refuse(Headline::InvalidMethod, RivetText::NothingHoldsSeat);
  return IRivetSkewed(GetTask(), joint).CheckWeldRoom();
}

bool IRivetBtBSloped::HoldsPull(const FacePull& pull) {
  if (!joint.PullsFacePlates()) return true;
  RivetResistance& resistance = selection_.resistance;
  resistance =
      ComputeRivetResistance(GetTask(), selection_.layout, {resistance.place.distance, pull.onFasteners.count, pull});
  return resistance.GetRatio() <= 1;
}

JointRefusal IRivetBtBSloped::SelectFasteners(const DesignPass& pass) {
  RivetTask task = GetTask();
  task.leastPulled = pass.leastPulled;
  const IRivetSkewed group(task, joint, pass.lengthLimit);
  if (group.CheckDetails({})) return Refuse(Headline::InvalidMethod, RivetText::GirderTooShallow);
  const bool secondPass = pass.lengthLimit == 0 && joint.depthBelowPurlin > ModuleTolerance;
  const bool fromTop = secondPass && details_.edgeEndDistance == 0;
  const auto select = [&](const IRivetSkewed& among) {
    return fromTop ? SelectAtLeastEdgeDistance(among, details_) : among.SelectFasteners(details_);
  };
  RivetSelection selection = select(group);
  if (selection.adequate && !group.HasWeldRoom(selection.layout)) {
    task.leavesWeldRoom = true;
    if (RivetSelection narrower = select({task, joint, pass.lengthLimit}); narrower.adequate)
      selection = std::move(narrower);
  }
  // No design passes. Rivets nearer to the girder's lower edge were left out, since the girder fails in shear there.
  // They are tried now, as such a design may fail by less than the others.
  if (!selection.refusal && !selection.adequate && pass.lengthLimit == 0 && details_.edgeEndDistance == 0) {
    task.shearMayFail = true;
    RivetSelection lower = IRivetSkewed(task, joint).SelectFasteners(details_);
    if (!lower.refusal && lower.GetRatio() < selection.GetRatio()) selection = std::move(lower);
  }
  if (JointRefusal refusal = Adopt(std::move(selection), {.edgeDistance = true})) return refusal;

  const IRivetDetails& layout = selection_.layout;
  const IRivetSkewed::PlatePlace place = group.LayOutFacePlate(layout);
  plate_.SetEdgeDistance(PlateEdge::Inner, RivetWeldMargin);
  plate_.SetEdgeDistance(PlateEdge::Outer, RivetSteelMargin);
  plate_.SetEdgeDistance(PlateEdge::Top, RivetSteelMargin);
  plate_.SetEdgeDistance(PlateEdge::Bottom, place.bottomMargin);
  plate_.SetLayout(
      {layout.rowsPerPlate, layout.perRow, group.GetRowPitch(layout), group.GetInRowPitch(layout), layout.rivetLength},
      layout.plateThickness);
  outcome.plateOffset = place.plateOffset;
  return {};
}
