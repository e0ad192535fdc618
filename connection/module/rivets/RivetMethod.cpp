#include "connection/module/rivets/RivetMethod.h"

#include <algorithm>
#include <numbers>

#include "connection/module/host/JointReport.h"
#include "connection/module/rivets/RivetChoices.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"
#include "platform/core/Profile.h"

namespace {

constexpr int Step = 3, HeadingIndent = 6;

void WriteParallel(JointReport& report, int indent, float load, const ParallelRivetResistance& resistance) {
  report.Line(indent, CodeTexts::ParallelLoad, report.Force(load));
  report.Line(indent, RivetText::Resistance);
  report.Line(indent + Step, RivetText::WoodInTension, report.Force(resistance.Pt));
  report.Line(indent + Step, RivetText::WoodInShear, report.Force(resistance.Pv));
  report.Line(indent + Step, RivetText::RivetsAlongGrain, report.Force(resistance.Py));
  report.Line(indent + Step, RivetText::ConnectionAlongGrain, report.Force(resistance.Pr), load / resistance.Pr);
}

void WritePerpendicular(JointReport& report, int indent, float load, const RivetSelection& selection) {
  const PerpendicularRivetResistance& resistance = *selection.resistance.perpendicular;
  const RivetShearCheck& shear = *selection.shear;
  report.Line(indent, CodeTexts::PerpendicularLoad, report.Force(load));
  report.Line(indent, RivetText::Resistance);
  report.Line(indent + Step, RivetText::WoodAcrossGrain, report.Force(resistance.Qw));
  report.Line(indent + Step, RivetText::RivetsAcrossGrain, report.Force(resistance.Qy));
  report.Line(indent + Step, RivetText::ConnectionAcrossGrain, report.Force(resistance.Qr), load / resistance.Qr);
  report.Line(indent, CodeTexts::EffectiveShearRatio, report.Force(shear.resistance), load / shear.resistance);
  report.Line(indent, CodeTexts::EffectiveDepth, report.Length(shear.effectiveDepth, JointQuantity::Spacing));
  report.Line(indent, RivetText::UnloadedEdge, report.Length(selection.layout.edgeEndDistance, JointQuantity::Spacing));
}

void WriteResultant(JointReport& report, int indent, const RivetTask& task, float Nr) {
  report.Line(indent, RivetText::Resultant);
  report.Line(indent + Step, CodeTexts::AngledLoad, report.Force(task.GetLoad()),
              task.GetLoadAngle() * 180 / std::numbers::pi);
  report.Line(indent + Step, RivetText::SkewResistance, report.Force(Nr), task.GetLoad() / Nr,
              report.Clause("10.7.2.6"));
}

void WriteWithdrawal(JointReport& report, int indent, float load, float Prw) {
  report.NewLine();
  report.Line(indent, RivetText::WithdrawalLoad, report.Force(load));
  report.Line(indent, RivetText::WithdrawalResistance, report.Force(Prw), load / Prw, report.Clause("10.7.3"));
}

}  // namespace

void RivetMethod::TransferResultsToDetails() {
  details_ = selection_.layout;
}

std::unique_ptr<DetailsChoices> RivetMethod::MakeChoices() {
  return MakeRivetChoices(*this);
}

float RivetMethod::ReadPreferredLength(const char* section, float missing) const {
  const auto length = static_cast<float>(GetSettings().profile->GetInt(section, "RivetLength"));
  return std::ranges::count(RivetLengths, length) != 0 ? length : missing;
}

Refusal RivetMethod::Adopt(RivetSelection selection, const DetailsNeeds& needs) {
  if (selection.refusal)
    return Refuse(selection.refusal->headline, RivetText::OfPlates, GetPlateName(), selection.refusal->detail);
  selection_ = std::move(selection);
  const IMember& member = GetMainMember();
  plate_.isGalvanized = member.IsWetService();
  outcome = {.selectionAdequate = selection_.adequate,
             .checkOnly = details_.IsComplete(needs),
             .factors = {.duration = GetLoadDurationFactorByCode(member.duration),
                         .service = GetServiceFactor(member),
                         .treatment = member.GetTreatmentFactor(),
                         .sidePlate = GetPlateThicknessFactorJY(selection_.layout.plateThickness),
                         .material = GetMaterialFactorH(member)}};
  if (selection_.shear) outcome.factors.shear = GetShearServiceFactor(member);
  return {};
}

void RivetMethod::WriteStandards(JointReport& report) const {
  report.Line(HeadingIndent, RivetText::Galvanized);
  report.Line(0, RivetText::Standard);
}

void RivetMethod::WriteResistance(JointReport& report, int indent) const {
  const RivetTask task = GetTask();
  const RivetResistance& resistance = selection_.resistance;
  const int inner = IsSeismic() ? indent : indent + Step;
  if (resistance.parallel) {
    if (!IsSeismic()) report.Line(indent, RivetText::ParallelToGrain);
    WriteParallel(report, inner, task.parallelLoad, *resistance.parallel);
  }
  if (resistance.perpendicular) {
    report.Line(indent, RivetText::PerpendicularToGrain);
    WritePerpendicular(report, inner, task.perpendicularLoad, selection_);
  }
  if (resistance.parallel && resistance.perpendicular) WriteResultant(report, indent, task, resistance.lateral);
  if (resistance.withdrawal) WriteWithdrawal(report, inner, task.withdrawalLoad, *resistance.withdrawal);
}

void RivetMethod::WriteFailure(JointReport& report) const {
  IMethod::WriteFailure(report);
  const std::optional<RivetShearCheck>& shear = selection_.shear;
  if (!shear || shear->passes) return;
  report.NewLine();
  report.Write(HeadingIndent, ModuleText(RivetText::Warning) + GetPlateName() + ": ");
  report.Line(0, shear->reachable ? RivetText::DepthTooSmall : RivetText::DepthUnreachable,
              report.Length(shear->requiredDepth, JointQuantity::Spacing));
}
