#include "connection/module/host/RowSpread.h"

#include "common/connections/CMaterial.h"
#include "connection/module/host/IMember.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace SpreadText {
enum : int { GlulamFace = 776, GlulamSide = 777, SawnFace = 778, SawnSide = 779 };
}

void ReportRowSpread(JointReport& report, const IMember& member, PlateRole role, float spread) {
  constexpr float Rounding = 0.01f;
  const bool dryGlulam = member.IsGlulam() && member.serviceCode == ServiceCode::USDry;
  if (spread <= (dryGlulam ? 10 : 5) * Inch + Rounding) return;
  if (member.IsGlulam())
    report.Line(6, role == PlateRole::Side ? SpreadText::GlulamSide : SpreadText::GlulamFace);
  else
    report.Line(6, role == PlateRole::Side ? SpreadText::SawnSide : SpreadText::SawnFace);
  report.NewLine();
}
