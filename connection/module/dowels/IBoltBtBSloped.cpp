#include "connection/module/dowels/IBoltBtBSloped.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/IBoltSkewed.h"
#include "connection/module/dowels/LagScrew.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

DowelTask IBoltBtBSloped::GetTask() const {
  return {.settings = joint.settings,
          .member = joint.girder,
          .load = joint.GetGravityLoad(),
          .angle = joint.GetLoadAngle(),
          .withdrawalLoad = joint.GetPulloutLoad(),
          .withdrawalDuration = joint.purlin.parallelDuration,
          .holdsSeatMoment = joint.GetSeatMoment(role) > 0,
          .groups = IBeamToBeamSloped::FacePlateCount,
          .plateSteelFu = plate_.steel.Fu,
          .firstSize = joint.settings.faceBoltSize};
}

std::unique_ptr<IBolt> IBoltBtBSloped::MakeGroup(const IBoltDetails&) const {
  return std::make_unique<IBoltSkewed>(GetTask(), joint);
}

// Searches the fasteners of the face plates. Bolts that are smaller than the size in the settings are
// tried only if the plate may use the whole depth of the girder: a few large bolts in a longer plate
// are easier to build than many small ones.
DowelSelection IBoltBtBSloped::Search(const DesignPass& pass) const {
  DowelTask task = GetTask();
  task.leastPulled = pass.leastPulled;
  return IBoltSkewed(task, joint, pass.lengthLimit).SelectFasteners(ToLayout(GetUserDetails()), pass.lengthLimit == 0);
}

// Returns the result of a search, but runs each search only once: a design tries many plates and welds around the same
// fasteners, and the search for the reason of a failure returns to the same loads.
const DowelSelection& IBoltBtBSloped::SearchOnce(const DesignPass& pass) {
  std::vector<float> asked = GetDetails().GetValues();
  for (const float value : {joint.GetGravityLoad(), joint.GetPulloutLoad(), pass.lengthLimit,
                            static_cast<float>(pass.leastPulled), static_cast<float>(pass.showsWeakDesign),
                            joint.seat.length, joint.seat.thickness, static_cast<float>(joint.seatMomentHolder)})
    asked.push_back(value);
  const auto [known, isNew] = searches_.try_emplace(std::move(asked));
  if (isNew) known->second = Search(pass);
  return known->second;
}

JointRefusal IBoltBtBSloped::SelectFasteners(const DesignPass& pass) {
  if (!MakeGroup({})->Fits({.diameter = BoltDiameters[0].size}))
    return Refuse(Headline::InvalidMethod, DowelText::GirderTooShallow);
  if (JointRefusal refusal = Adopt(SearchOnce(pass), {.direction = LoadDirection::Perpendicular})) return refusal;
  LayOutPlate();
  return {};
}

bool IBoltBtBSloped::PassesWithOtherSize(const std::function<bool()>& passes) {
  float& diameter = GetDetails().diameter;
  return IsNil(diameter) && std::ranges::any_of(GetDowelDiameters(GetTask().isLagScrew), [&](const StockSize& stock) {
           const SetRevert tried(diameter, stock.size);
           return stock.size <= BoltDiameters[std::size(BoltDiameters) - 1].size && passes();
         });
}

void IBoltBtBSloped::LayOutPlate() {
  const IBoltSkewed group(GetTask(), joint);
  const DowelLayout& layout = selection_.layout;
  const FacePlatePlace place = group.PlaceFacePlate(layout);
  plate_.SetEdgeDistance(PlateEdge::Inner, GetSteelEdgeDistance(layout.diameter));
  plate_.SetEdgeDistance(PlateEdge::Outer, GetSteelMinimumEdgeDistance(layout.diameter));
  plate_.SetEdgeDistance(PlateEdge::Top, GetSteelMinimumEdgeDistance(layout.diameter));
  plate_.SetEdgeDistance(PlateEdge::Bottom, place.bottomDistance);
  plate_.SetLayout(layout);
  plate_.isLagScrew = group.task.isLagScrew;
  plate_.hasWashers = !plate_.isLagScrew;
  plate_.gripLength = joint.girder.breadth + IBeamToBeamSloped::PlatedSides * layout.thickness;
  outcome.plateOffset = place.plateOffset;
}

bool ILagScrewBtBSloped::HoldsPull(const FacePull& pull) {
  const std::unique_ptr<IBolt> group = MakeGroup(screwDetails_);
  selection_.resistance = group->ComputeResistance(selection_.layout, pull.onFasteners);
  return group->GetRatio(selection_.resistance) <= 1;
}

DowelTask ILagScrewBtBSloped::GetTask() const {
  DowelTask task = IBoltBtBSloped::GetTask();
  task.isLagScrew = true;
  task.firstSize = joint.settings.lagScrewSize;
  return task;
}

std::unique_ptr<IBolt> ILagScrewBtBSloped::MakeGroup(const IBoltDetails&) const {
  return std::make_unique<ILagScrewSkewed>(GetTask(), joint);
}

DowelSelection ILagScrewBtBSloped::Search(const DesignPass& pass) const {
  DowelLayout seed = ToLayout(screwDetails_);
  seed.screwLength = screwDetails_.lagScrewLength;
  DowelTask task = GetTask();
  task.leastPulled = pass.leastPulled;
  task.refusesWeakScrews = !pass.showsWeakDesign;
  return ILagScrewSkewed(task, joint, pass.lengthLimit).SelectFasteners(seed, pass.lengthLimit == 0);
}

void ILagScrewBtBSloped::TransferResultsToDetails() {
  IBoltBtBSloped::TransferResultsToDetails();
  if (selection_.layout.GetCount() > 0) screwDetails_.lagScrewLength = selection_.layout.screwLength;
}

std::vector<float> ILagScrewBtBSloped::GetFittingLengths(float diameter, float plateThickness) const {
  return GetFittingLagLengths(diameter, plateThickness, joint.girder.breadth);
}
