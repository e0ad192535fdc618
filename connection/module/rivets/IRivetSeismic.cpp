#include "connection/module/rivets/IRivetSeismic.h"

#include <algorithm>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

RivetTask IRivetSeismic::GetTask() const {
  const float ofFacePlates = ReadPreferredLength("FacePlate", RivetLengths[1], RivetLengths[1]);
  return {.settings = joint.settings,
          .member = joint.purlin,
          .parallelLoad = joint.GetPulloutLoad(),
          .couple = IBeamToBeamSloped::SidePlateCount * joint.GetSeatMoment(role),
          .coupleDuration = joint.purlin.perpendicularDuration,
          .pullHeight = pulledMiddle_,
          .plates = IBeamToBeamSloped::SidePlateCount,
          .platedSides = 2,
          .preferredLength = ReadPreferredLength("SidePlate", RivetLengths[0], ofFacePlates)};
}

// Returns the greatest length of the side plates: the one that the user has entered, or else a default that
// leaves room for at least two rivets in a row.
float IRivetSeismic::GetMaxPlateLength() const {
  if (details_.maxPlateLength > 0) return details_.maxPlateLength;
  return std::max(joint.purlin.depth, GetMinEndDistance(2) + PerpSpacings[0] + RivetSteelMargin +
                                          2 * joint.settings.GetTolerance(JointQuantity::Spacing));
}

IRivetPar IRivetSeismic::MakeGroup(float heightShare) const {
  const float depth = joint.purlin.depth;
  return {GetTask(),
          {.plateLength = GetMaxPlateLength(),
           .rowSpan = std::min(heightShare * depth - RivetSteelMargin, depth - RivetEdgeDistance) - RivetEdgeDistance}};
}

std::unique_ptr<IRivet> IRivetSeismic::MakeGroup() const {
  return std::make_unique<IRivetPar>(MakeGroup(1));
}

JointRefusal IRivetSeismic::SelectFasteners(const DesignPass& pass) {
  IRivetDetails details = details_;
  details.plateThickness = pass.facePlate->thickness;
  pulledMiddle_ = pass.pulledMiddle;
  if (JointRefusal refusal = Adopt(joint.LoadsSidePlates() ? DesignSidePlate(details) : CheckSidePlate(details),
                                   {.direction = LoadDirection::Parallel, .endDistance = true}))
    return refusal;
  SizePlate(selection_.layout);
  return {};
}

// Selects rivets on a side plate of the least height that suffices, or on a higher plate if that saves rivets.
RivetSelection IRivetSeismic::DesignSidePlate(const IRivetDetails& details) const {
  const auto count = [](const RivetSelection& s) { return s.layout.rowsPerPlate * s.layout.perRow; };
  RivetSelection best;
  for (const float share : joint.GetSidePlateHeightShares()) {
    RivetSelection selection = MakeGroup(share).SelectFasteners(details);
    if (!best.adequate || (selection.adequate && count(selection) < count(best))) best = std::move(selection);
  }
  return best;
}

// Returns the rivets for a side plate without a load, where they only keep the purlin in its seat. Four rivets of the
// shortest length are enough, unless the user asks for others.
RivetSelection IRivetSeismic::CheckSidePlate(IRivetDetails details) const {
  const IRivetPar group = MakeGroup(1);
  if (details.rivetLength == 0) details.rivetLength = RivetLengths[0];
  if (details.rivetLength > std::max(RivetLengths[0], group.task.GetMaxPenetration()))
    return {Refuse(Headline::InvalidDetails, RivetText::RivetTooLong)};
  if (JointRefusal refusal = group.CheckPattern(details)) return {refusal};
  if (details.edgeEndDistance == 0) details.edgeEndDistance = group.GetEdgeEndRange(details).least;
  return {.layout = IRivet::WithLeastPattern(details), .adequate = true};
}

// Sets the size of the side plate, which stands on the seat and begins at the end of the purlin. As far as the purlin
// allows, its rivets are as high as those rivets of the face plates that are pulled.
void IRivetSeismic::SizePlate(const IRivetDetails& layout) {
  const float depth = joint.purlin.depth, spread = GetRowSpan(layout.rowsPerPlate, layout.spacingPar);
  const float spare = joint.settings.heightFactor * depth - spread;
  const float bottom = GetLowestRow(GetTask(), layout);
  plate_.SetEdgeDistance(PlateEdge::Bottom, bottom);
  plate_.SetEdgeDistance(PlateEdge::Top, std::max(RivetSteelMargin, spare - bottom));
  plate_.SetEdgeDistance(PlateEdge::Inner, layout.edgeEndDistance);
  plate_.SetEdgeDistance(PlateEdge::Outer, RivetSteelMargin);
  plate_.isNailed = !joint.LoadsSidePlates() && !CanHoldSeatMoment();
  // Nails from both faces of the purlin must not meet in its middle. Drawings show them a third of its breadth deep.
  const float length = plate_.isNailed ? layout.plateThickness + joint.purlin.breadth / 3 : layout.rivetLength;
  plate_.SetLayout({layout.rowsPerPlate, layout.perRow, layout.spacingPar, layout.spacingPerp, length},
                   layout.plateThickness);
}
