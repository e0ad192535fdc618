// Notes on the vibration of floors, and on panels of CLT and glulam.
#include <cmath>

#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/floor/PanelVibration.h"
#include "member/model/EditionMembers.h"
#include "memberapp/report/notes/SubjectNotes.h"

using namespace DesignNote;

namespace {

std::string DescribeVibrationIncreases(const WMember& member) {
  const WJoistData& floor = *member.joist;
  const bool concrete = floor.floorTopping == FloorTopping::Concrete;
  const int spans = member.GetSupportCount() - 1;
  std::string text;
  const auto add = [&](bool due, const char* increase) {
    if (due) text += Format(",\n    %s%s", text.empty() ? "with " : "", increase);
  };
  // Lateral bracing and a gypsum ceiling each permit a span that is 5% longer. With both, only the bracing counts.
  const bool braced = !concrete && floor.lateralBracing;
  add(!braced && floor.floorTopping == FloorTopping::None && floor.gypsumCeiling,
      "5% increase for gypsum ceiling fastened directly");
  add(braced, "5% increase for lateral bracing spaced no more than 2m apart");
  add(!concrete && floor.multiSpanFixity && spans > 1,
      "20% increase in effective stiffness due to multi-span end fixity effect");
  return text;
}

}  // namespace

void AddVibrationNote(const ReportInput& input, NoteList& notes) {
  notes.AddIf(input.UsesIJoistVibrationCheck(), VibrationCCMC);
  if (!input.VibrationApplies() || !input.member.joist) return;
  if (input.gravity.GetVibrationMethodForMaterial(input.material.materialType) == 0)
    notes.Add(VibrationO86, DescribeVibrationIncreases(input.member));
  else
    notes.Add(VibrationNBC);
}

void AddPanelNotes(const ReportInput& input, NoteList& notes) {
  const WMember& member = input.member;
  const bool pemrose = EditionHas(EditionTrait::OwnPanels);
  const std::string report = notes.Get(IsUSA() ? PemrosePanelReportUS : PemrosePanelReportCanada);
  if (member.IsCLT() && pemrose && !report.empty()) notes.Add(PemrosePanels, report);
  if (member.IsCLT() && !pemrose && IsUSA() && member.IsSlab())
    notes.Add(input.IsUpright()                       ? WallPanelBasis
              : input.GetUsage() == Usage::FloorPanel ? FloorPanelBasis
                                                      : RoofPanelBasis);
  if ((pemrose || IsStandardEdition()) &&
      (IsPanelWithEditionOption(member, input.gravity) || IsPemroseLamPanel(member, input.gravity))) {
    const bool asked = member.data.vibrationIncrease && member.GetSupportCount() > 2;
    const float adjustment = IsPemroseLamMember(member, true) && !asked ? 0 : input.gravity.SpanAdjustment;
    const float limit = FromInternalLength(input.designData.vibration.limit, Metric, Scale::Metre);
    if (asked && limit < LongestIncreasedPanelSpan + 0.001f)
      notes.Add(PanelNonStructural);
    else if (!IsNearZero(adjustment))
      notes.Add(adjustment > 0 ? PanelSpanIncreased : PanelSpanDecreased, Format("%.0f", std::fabs(adjustment)));
    else
      notes.AddIf(pemrose, PanelSpanUnchanged);
  }
  notes.AddIf(pemrose && input.HasResidualFireSection() && input.HasOpenings(), FireAtOpenings);
}
