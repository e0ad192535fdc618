#include "connection/module/dowels/DowelReport.h"

#include <algorithm>

#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/host/JointReport.h"

namespace {

constexpr int WarningIndent = 6, ReasonIndent = 17, Step = 3;

float InDegrees(float radians) {
  return radians / RightAngle * 90;
}

class MemberLines {
 public:
  MemberLines(JointReport& report, const DowelTask& task, const DowelSelection& selection)
      : report_(report), task_(task), selection_(selection), resistance_(selection.resistance) {}

  void WriteOneDirection(int indent) const {
    WriteLoad(indent, task_.IsParallelOnly());
    if (!task_.isLagScrew) WriteLateralCapacity(indent);
    task_.IsParallelOnly() ? WriteTearOut(indent) : WriteShear(indent);
    if (task_.isLagScrew) WriteLateralCapacity(indent);
    WriteWithdrawal(indent);
  }

  void WriteBothDirections(int indent) const {
    report_.Line(indent, DowelText::ParallelToGrain);
    WriteLoad(indent + Step, true);
    report_.Line(indent, DowelText::PerpendicularToGrain);
    WriteLoad(indent + Step, false);
    WriteShear(indent + Step);
    report_.Line(indent, DowelText::Resultant);
    report_.Line(indent + Step, CodeTexts::AngledLoad, report_.Force(task_.load), InDegrees(task_.angle));
    WriteLateralCapacity(indent + Step);
    if (resistance_.withdrawal) report_.NewLine();
    WriteWithdrawal(indent + Step);
  }

 private:
  void WriteCapacity(int indent, JointCheck check, int text, float load, std::optional<float> capacity) const {
    if (!(capacity > 0)) return;
    report_.Compare(check, load, *capacity);
    report_.Line(indent, text, report_.Force(*capacity), std::abs(load) / *capacity);
  }
  void WriteLoad(int indent, bool parallel) const {
    if (!parallel && task_.form.spacingOnly)
      return report_.Line(indent, DowelText::FactoredLoad, report_.Force(task_.GetPerpendicularLoad()));
    report_.Line(indent, parallel ? CodeTexts::ParallelLoad : CodeTexts::PerpendicularLoad,
                 report_.Force(parallel ? task_.GetParallelLoad() : task_.GetPerpendicularLoad()));
  }
  void WriteLateralCapacity(int indent) const {
    WriteCapacity(indent, JointCheck::Connection, DowelText::LateralCapacity, task_.load, resistance_.lateral.capacity);
  }
  void WriteTearOut(int indent) const {
    WriteCapacity(indent, JointCheck::NetTension, DowelText::NetTension, task_.load, resistance_.netTension);
    WriteCapacity(indent, JointCheck::RowTearOut, DowelText::RowTearOut, task_.load, resistance_.rowTearOut);
    WriteCapacity(indent, JointCheck::GroupTearOut, DowelText::GroupTearOut, task_.load, resistance_.groupTearOut);
  }
  void WriteShear(int indent) const {
    if (selection_.shear && !task_.form.checksBothMembers)
      WriteEffectiveShear(report_, indent, task_.member, task_.GetPerpendicularLoad(), *selection_.shear);
  }
  void WriteWithdrawal(int indent) const {
    if (!resistance_.withdrawal) return;
    const CombinedCheck& both = *resistance_.combined;
    if (const int all = selection_.layout.GetCount(); both.screws < all)
      report_.Line(indent, DowelText::ScrewsNextToPurlin, both.screws, all);
    if (both.withoutPullout) report_.Line(indent, DowelText::GravityAlone);
    if (task_.holdsSeatMoment) report_.Line(indent, DowelText::UppermostPulled);
    report_.Line(indent, DowelText::WithdrawalLoad, report_.Force(resistance_.withdrawalLoad));
    WriteCapacity(indent, JointCheck::Withdrawal, DowelText::WithdrawalCapacity, resistance_.withdrawalLoad,
                  resistance_.withdrawal);
    report_.Line(indent, DowelText::CombinedLoad, report_.Force(both.load));
    WriteCapacity(indent, JointCheck::LateralAndWithdrawal, DowelText::CombinedCapacity, both.load, both.resistance);
    report_.Line(indent, DowelText::CombinedAngle, InDegrees(both.angle));
  }

  JointReport& report_;
  const DowelTask& task_;
  const DowelSelection& selection_;
  const DowelResistance& resistance_;
};

}  // namespace

void WriteMemberResults(JointReport& report, int indent, const DowelTask& task, const DowelSelection& selection) {
  const MemberLines lines(report, task, selection);
  task.IsBothDirections() ? lines.WriteBothDirections(indent) : lines.WriteOneDirection(indent);
  if (selection.shear && task.form.checksBothMembers) report.Line(WarningIndent, DowelText::ShearNotChecked);
}

void WriteEffectiveShear(JointReport& report, int indent, const IMember& member, float load,
                         const MemberShearCheck& shear) {
  report.Compare(JointCheck::MemberShear, load, shear.farFromEnd);
  report.Line(indent, CodeTexts::EffectiveShear, report.Force(shear.farFromEnd), report.Force(shear.nearEnd));
  report.Line(indent, CodeTexts::EffectiveDepth, report.Length(shear.effectiveDepth, JointQuantity::Spacing));
  report.Line(indent, CodeTexts::ShearStrength, report.Stress(GetAdjustedShear(member)));
}

void WriteDepthWarning(JointReport& report, const std::string& plateName, const MemberShearCheck& shear) {
  if (shear.Passes()) return;
  report.NewLine();
  report.Write(WarningIndent, ModuleText(DowelText::Warning) + plateName + ": ");
  report.Line(0, shear.depthCase == DepthCase::Unreachable ? DowelText::DepthUnreachable : DowelText::DepthTooSmall,
              report.Length(shear.requiredDepth, JointQuantity::Spacing));
}

void WriteNearEndWarning(JointReport& report, const IMember& member, float load, const MemberShearCheck& shear) {
  if (!shear.Passes() || shear.nearEnd >= load) return;
  report.Line(WarningIndent, DowelText::NotNearEnd, report.Length(5 * member.depth, JointQuantity::Member));
  report.NewLine();
}

void WriteBelowMiddleWarning(JointReport& report) {
  report.Line(WarningIndent, DowelText::BelowMiddle);
  report.NewLine();
}

// Writes a warning if the holes of the fasteners take more than a sixth of the member's bending strength. Whether the
// remaining strength suffices can't be checked, since the joint doesn't know the other loads of the member. The holes
// at the two face plates are at different heights, and the greater loss of strength counts.
void WriteHolesWarning(JointReport& report, const IMember& member, const MemberShearCheck& shear, const HoleRow& holes,
                       float top) {
  // The loss of bending strength up to which no warning is needed, as a share. We estimate that most girders have at
  // least a sixth of their bending strength in reserve.
  constexpr float WorthTelling = 1.0f / 6;
  const float uphill = shear.effectiveDepth - top, downhill = 2 * shear.averageDepth - shear.effectiveDepth - top;
  const float lost =
      std::max(GetBendingLost(holes, uphill / member.depth), GetBendingLost(holes, downhill / member.depth));
  if (lost <= WorthTelling) return;
  report.Line(WarningIndent, DowelText::ManyHoles, 100 * lost);
  report.NewLine();
}

void WriteNetTensionWarning(JointReport& report, const std::string& plateName, float load, float netTension) {
  if (netTension >= load) return;
  report.NewLine();
  report.Write(WarningIndent, ModuleText(DowelText::Warning) + plateName + ":\n");
  report.Line(ReasonIndent, IsNil(netTension) ? DowelText::NetAreaTooSmall : DowelText::NetTensionTooSmall);
}
