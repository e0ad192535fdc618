#include "connection/module/shearplates/IShearPlateBtBSloped.h"

#include "common/base/SetRevert.h"
#include "connection/module/dowels/DowelReport.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/IBoltSeismic.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/shearplates/IShearPlateSkewed.h"
#include "connection/module/shearplates/ShearPlateChoices.h"
#include "connection/module/shearplates/ShearPlateReport.h"
#include "connection/module/shearplates/ShearPlateTexts.h"
#include "connection/module/shearplates/WoodAtShearPlates.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

ShearPlateLayout IShearPlateBtBSloped::GetGivenLayout() const {
  return {.size = details_.plateSize,
          .total = details_.perRow,
          .rows = details_.rowsPerPlate,
          .rowSpacing = details_.spacingPerp,
          .spacing = details_.spacingPar,
          .edgeDistance = details_.edgeDistance,
          .thickness = details_.plateThickness,
          .staggered = details_.stagger != 0};
}

void IShearPlateBtBSloped::TransferResultsToDetails() {
  const ShearPlateLayout& layout = selection_.layout;
  details_.plateSize = layout.size;
  details_.perRow = layout.total;
  details_.rowsPerPlate = layout.rows;
  details_.spacingPerp = layout.rowSpacing;
  details_.spacingPar = layout.spacing;
  details_.edgeDistance = layout.edgeDistance;
}

std::unique_ptr<DetailsChoices> IShearPlateBtBSloped::MakeChoices() {
  return MakeShearPlateChoices(*this);
}

// Returns a refusal if the girder has no room for the shear plates. Without a pull-out load, also returns one if
// there is no room for the bolts of the side plates, which keep the purlin in its seat. Under a pull-out load,
// the connector checks these bolts itself.
JointRefusal IShearPlateBtBSloped::CheckConnection() const {
  if (JointRefusal refusal = IShearPlateSkewed(joint).CheckConnection()) return refusal;
  return joint.HasPullout() ? JointRefusal() : IBoltSeismic(joint).CheckConnection();
}

// True if the user has set all details that the layout uses. Spacings that the given numbers of rows
// and shear plates don't use may be missing.
bool IShearPlateBtBSloped::AreDetailsComplete() const {
  IShearPlateDetails details = details_;
  const float least = GetShearPlateMinSpacing(GetShearPlateSize(details.plateSize));
  if (details.perRow == details.rowsPerPlate) details.spacingPar = least;
  // The details needed are those for a parallel load, since the rows run along the load.
  return details.IsComplete({.direction = LoadDirection::Parallel, .edgeDistance = true});
}

JointRefusal IShearPlateBtBSloped::SelectFasteners(const DesignPass& pass) {
  const IShearPlateSkewed group(joint, pass);
  ShearPlateSelection selection = group.SelectFasteners(GetGivenLayout());
  if (selection.refusal)
    return selection.refusal->headline == Headline::InvalidGeometry ? RefuseDetailsOf(role) : selection.refusal;
  selection_ = std::move(selection);

  const FacePlatePlace place = group.PlaceFacePlate(selection_.layout);
  plate_.LayOut(selection_.layout, place.bottomDistance);
  plate_.gripLength = joint.girder.breadth + IBeamToBeamSloped::PlatedSides * plate_.thickness;
  const ShearPlateResistance& resistance = selection_.resistance;
  outcome = {.selectionAdequate = selection_.adequate,
             .steelHolds = selection_.steelHolds,
             .checkOnly = AreDetailsComplete(),
             .plateOffset = place.plateOffset,
             .belowMiddle = selection_.shear && selection_.shear->IsBelowMiddle(GetSettings(), joint.girder),
             .factors = {.duration = resistance.CD,
                         .service = resistance.CM,
                         .treatment = resistance.Cft,
                         .temperature = resistance.Ct,
                         .group = resistance.Cg,
                         .geometry = resistance.Cdelta,
                         .sidePlate = resistance.Cst,
                         .shear = joint.girder.GetShearReductionFactor()}};
  return {};
}

bool IShearPlateBtBSloped::PassesWithOtherSize(const std::function<bool()>& passes) {
  if (details_.plateSize != 0) return false;
  for (int size = 1; size <= LargestShearPlate; ++size) {
    const SetRevert tried(details_.plateSize, size);
    if (passes()) return true;
  }
  return false;
}

void IShearPlateBtBSloped::WriteStandards(JointReport& report) const {
  constexpr int Indent = 6;
  report.Line(Indent, ShearPlateText::Standard);
  report.Line(Indent, report.IsMetric() ? DowelText::BoltSteelMetric : DowelText::BoltSteelImperial);
}

void IShearPlateBtBSloped::WriteResistance(JointReport& report, int indent) const {
  WriteShearPlateResults(report, indent, IShearPlateSkewed(joint).task, selection_);
}

void IShearPlateBtBSloped::WriteFailure(JointReport& report) const {
  IMethod::WriteFailure(report);
  WriteShearPlateWarnings(report, GetPlateName(), IShearPlateSkewed(joint).task, selection_);
}

void IShearPlateBtBSloped::WriteWarnings(JointReport& report) const {
  const ShearPlateTask task = IShearPlateSkewed(joint).task;
  if (!selection_.shear) return;
  WriteNearEndWarning(report, task.member, task.GetPerpendicularLoad(), *selection_.shear);
  if (outcome.belowMiddle) WriteBelowMiddleWarning(report);
  const ShearPlateLayout& layout = selection_.layout;
  WriteHolesWarning(report, task.member, *selection_.shear,
                    {.section = GetShareOfShearPlates(task, layout.GetSize(), layout.GetPerRow()),
                     .count = layout.GetPerRow(),
                     .spacing = layout.spacing * joint.cosine / task.member.depth},
                    layout.GetSize().diameter / 2);
}
