#include "connection/module/rivets/RivetReport.h"

#include <numbers>

#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetTexts.h"

namespace {

constexpr int Step = 3, WarningIndent = 6;

void WriteParallel(JointReport& report, int indent, float load, const ParallelRivetResistance& resistance) {
  report.Line(indent, CodeTexts::ParallelLoad, report.Force(load));
  report.Line(indent, RivetText::Resistance);
  report.Line(indent + Step, RivetText::WoodInTension, report.Force(resistance.Pt));
  report.Line(indent + Step, RivetText::WoodInShear, report.Force(resistance.Pv));
  report.Line(indent + Step, RivetText::RivetsAlongGrain, report.Force(resistance.Py));
  report.Line(indent + Step, RivetText::ConnectionAlongGrain, report.Force(resistance.Pr), load / resistance.Pr);
}

void WritePerpendicular(JointReport& report, int indent, const RivetTask& task, const RivetSelection& selection) {
  const float load = task.perpendicularLoad;
  const PerpendicularRivetResistance& resistance = *selection.resistance.perpendicular;
  const RivetShearCheck& shear = *selection.shear;
  report.Compare(JointCheck::MemberShear, load, shear.resistance);
  report.Line(indent, CodeTexts::PerpendicularLoad, report.Force(load));
  report.Line(indent, RivetText::Resistance);
  report.Line(indent + Step, RivetText::WoodAcrossGrain, report.Force(resistance.Qw));
  report.Line(indent + Step, RivetText::RivetsAcrossGrain, report.Force(resistance.Qy));
  report.Line(indent + Step, RivetText::ConnectionAcrossGrain, report.Force(resistance.Qr), load / resistance.Qr);
  report.Line(indent, CodeTexts::EffectiveShearRatio, report.Force(shear.resistance), load / shear.resistance);
  report.Line(indent, CodeTexts::EffectiveDepth, report.Length(shear.effectiveDepth, JointQuantity::Spacing));
  report.Line(indent, CodeTexts::ShearStrength, report.Stress(GetFactoredShearStrength(task.member)));
  const float Ep = selection.layout.edgeEndDistance, uphill = selection.resistance.place.distance;
  report.Line(indent, RivetText::UnloadedEdge, report.Length(Ep, JointQuantity::Spacing));
  if (uphill > Ep) report.Line(indent, RivetText::UphillUnloadedEdge, report.Length(uphill, JointQuantity::Spacing));
}

// Writes both strengths between which that of the connection lies, as shares of 100 %.
void WriteRowsAtAngle(JointReport& report, int indent, const RivetTask& task, const RivetResistance& resistance) {
  const auto write = [&](bool alongGrain, float share, float Nr, float Pr, float Qr) {
    report.Line(indent + Step, alongGrain ? RivetText::RowsAlongGrain : RivetText::RowsAcrossGrain, 100 * share,
                report.Force(Nr), report.Force(Pr), report.Force(Qr));
  };
  const RivetRowsAtAngle& rows = *resistance.rowsAtAngle;
  report.Line(indent, RivetText::RowsAtAngle);
  write(task.rowsAlongGrain, 1 - rows.share, rows.lateral, resistance.parallel->Pr, resistance.perpendicular->Qr);
  write(!task.rowsAlongGrain, rows.share, rows.otherLateral, rows.otherPr, rows.otherQr);
}

void WriteResultant(JointReport& report, int indent, const RivetTask& task, const RivetResistance& resistance) {
  const float Nr = resistance.lateral;
  report.Compare(JointCheck::Connection, task.GetLoad(), Nr);
  report.Line(indent, RivetText::Resultant);
  report.Line(indent + Step, CodeTexts::AngledLoad, report.Force(task.GetLoad()),
              task.GetLoadAngle() * 180 / std::numbers::pi);
  report.Line(indent + Step, RivetText::SkewResistance, report.Force(Nr), task.GetLoad() / Nr,
              report.Clause("10.7.2.6"));
  if (resistance.rowsAtAngle) WriteRowsAtAngle(report, indent + Step, task, resistance);
  if (task.GetLoad() <= Nr && task.perpendicularLoad > resistance.perpendicular->Qr)
    report.Line(indent + Step, RivetText::ResultantGoverns);
}

void WriteWithdrawal(JointReport& report, int indent, float load, const RivetSelection& selection) {
  const float Prw = *selection.resistance.withdrawal;
  const int pulled = selection.resistance.place.pulled, all = selection.layout.rowsPerPlate * selection.layout.perRow;
  report.NewLine();
  report.Line(indent, RivetText::WithdrawalLoad, report.Force(load));
  if (pulled < all) report.Line(indent, RivetText::RivetsThatHold, pulled, all);
  const bool holdSeat = selection.resistance.place.pull.atFoot > 0;
  if (holdSeat) report.Line(indent, RivetText::UppermostPulled);
  report.Line(indent, RivetText::WithdrawalResistance, report.Force(Prw), load / Prw, report.Clause("10.7.3"));
  report.Compare(JointCheck::LateralAndWithdrawal, selection.resistance.GetRatioOfBoth());
  report.Line(indent, RivetText::BothTogether, selection.resistance.GetRatioOfBoth());
  report.Line(indent + Step, RivetText::NoRuleForBoth);
  if (!holdSeat) return;
  report.NewLine();
  report.Line(WarningIndent, RivetText::PulledByDeadLoad, report.Clause("10.7.3"));
}

}  // namespace

void WriteRivetResults(JointReport& report, int indent, const RivetTask& task, const RivetSelection& selection) {
  const RivetResistance& resistance = selection.resistance;
  if (task.couple > 0) {
    const float ofSeat = GetLoadOfCouple(task, selection.layout), ofOffset = GetLoadOfOffset(task, selection.layout);
    report.Line(indent, RivetText::SeatMomentLoad, report.Force(ofSeat));
    const bool withPullout = resistance.load > ofSeat;
    if (withPullout && !IsNil(ofOffset)) report.Line(indent, RivetText::OffsetLoad, report.Force(ofOffset));
  }
  if (!resistance.perpendicular) {
    report.Compare(JointCheck::Connection, resistance.load, resistance.parallel->Pr);
    WriteParallel(report, indent, resistance.load, *resistance.parallel);
  } else if (!resistance.parallel) {
    report.Compare(JointCheck::Connection, task.perpendicularLoad, resistance.perpendicular->Qr);
    WritePerpendicular(report, indent, task, selection);
  } else {
    report.Line(indent, RivetText::ParallelToGrain);
    WriteParallel(report, indent + Step, task.parallelLoad, *resistance.parallel);
    report.Line(indent, RivetText::PerpendicularToGrain);
    WritePerpendicular(report, indent + Step, task, selection);
    WriteResultant(report, indent, task, resistance);
    indent += Step;
  }
  if (resistance.withdrawal) WriteWithdrawal(report, indent, resistance.withdrawalLoad, selection);
}

void WriteRivetWarnings(JointReport& report, const std::string& plateName, const RivetSelection& selection) {
  const std::optional<RivetShearCheck>& shear = selection.shear;
  if (!shear || shear->passes) return;
  report.NewLine();
  report.Write(WarningIndent, ModuleText(RivetText::Warning) + plateName + ": ");
  report.Line(0, shear->reachable ? RivetText::DepthTooSmall : RivetText::DepthUnreachable,
              report.Length(shear->requiredDepth, JointQuantity::Spacing));
}
