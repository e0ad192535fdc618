#include "connection/module/dowels/DowelMethod.h"

#include <cmath>

#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelReport.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/WoodAtFasteners.h"

DowelLayout DowelMethod::ToLayout(const IBoltDetails& details) {
  return {.diameter = details.diameter,
          .rows = details.rowsPerPlate,
          .perRow = details.perRow,
          .rowSpacing = details.spacingPerp,
          .spacing = details.spacingPar,
          .thickness = details.plateThickness,
          .endSteps = details.endDistanceSteps};
}

void DowelMethod::TransferResultsToDetails() {
  const DowelLayout& layout = selection_.layout;
  IBoltDetails& details = GetDetails();
  if (layout.GetCount() == 0) return;  // the search found no layout
  details.diameter = layout.diameter;
  details.rowsPerPlate = layout.rows;
  details.perRow = layout.perRow;
  details.spacingPerp = layout.rowSpacing;
  details.spacingPar = layout.spacing;
  details.endDistanceSteps = layout.endSteps;
}

JointRefusal RefuseDetailsOf(PlateRole role) {
  return Refuse(Headline::InvalidGeometry, DowelText::DetailsDoNotFit, ModuleText(DowelText::SelectionNotValid),
                ModuleText(role == PlateRole::Side ? DowelText::SidePlates : DowelText::FacePlates));
}

JointRefusal DowelMethod::Adopt(DowelSelection selection, const DetailsNeeds& needs) {
  if (selection.refusal)
    return selection.refusal->headline == Headline::InvalidGeometry ? RefuseDetails() : selection.refusal;
  selection_ = std::move(selection);
  const LateralValue& lateral = selection_.resistance.lateral;
  outcome = {.selectionAdequate = selection_.adequate,
             .steelHolds = selection_.steelHolds,
             .checkOnly = GetUserDetails().IsComplete(needs),
             .belowMiddle = selection_.shear && selection_.shear->IsBelowMiddle(GetSettings(), GetMainMember()),
             .factors = {.duration = lateral.CD,
                         .service = lateral.CM,
                         .treatment = lateral.Cft,
                         .temperature = lateral.Ct,
                         .group = lateral.Cg,
                         .geometry = lateral.Cdelta,
                         .shear = GetMainMember().GetShearReductionFactor()}};
  yieldValues = selection_.resistance.yield.modes;
  return {};
}

void DowelMethod::WriteResistance(JointReport& report, int indent) const {
  WriteMemberResults(report, indent, GetTask(), selection_);
}

void DowelMethod::WriteFailure(JointReport& report) const {
  IDowel::WriteFailure(report);
  if (selection_.shear) WriteDepthWarning(report, GetPlateName(), *selection_.shear);
  if (const std::optional<float> netTension = selection_.resistance.netTension)
    WriteNetTensionWarning(report, GetPlateName(), GetTask().load, *netTension);
}

void DowelMethod::WriteWarnings(JointReport& report) const {
  const DowelTask task = GetTask();
  if (!selection_.shear) return;
  WriteNearEndWarning(report, task.member, task.GetPerpendicularLoad(), *selection_.shear);
  if (outcome.belowMiddle) WriteBelowMiddleWarning(report);
  const DowelLayout& layout = selection_.layout;
  WriteHolesWarning(report, task.member, *selection_.shear,
                    {.section = GetShareOfHoles(task, layout),
                     .count = layout.perRow,
                     .spacing = layout.spacing * std::sin(task.angle) / task.member.depth});
}

float DowelMethod::GetMinRowSpacing(float diameter) const {
  return GetMinimumRowSpacing(GetTask(), diameter);
}

float DowelMethod::GetMinSpacingInRow(float diameter) const {
  return GetMinSpacingInRowTQR(diameter);
}

float DowelMethod::GetStandardSpacingInRow(float diameter) const {
  return GetFullSpacingInRow(diameter);
}

int DowelMethod::GetMaxRows(const IBoltDetails& pattern) const {
  return MakeGroup(pattern)->GetMaxRows(ToLayout(pattern));
}

int DowelMethod::GetMaxPerRow(const IBoltDetails& pattern) const {
  return MakeGroup(pattern)->GetMaxBoltsPerRow(ToLayout(pattern));
}

float DowelMethod::GetMaxRowSpacing(const IBoltDetails& pattern) const {
  return MakeGroup(pattern)->GetMaxRowSpacing(ToLayout(pattern));
}

float DowelMethod::GetMaxSpacingInRow(const IBoltDetails& pattern) const {
  return MakeGroup(pattern)->GetMaxSpacingInRow(ToLayout(pattern));
}
