// Warns of input that contradicts the usual framing of members, so that a member seems
// to carry more than it can in a building.
#include <algorithm>
#include <cmath>

#include "common/edition/EditionTable.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/BucklingLength.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/notes/EditionNotes.h"

namespace {

// True if the load bends the column or stud in the direction of its width.
bool BendsAcrossWidth(const ReportInput& input) {
  return input.member.column->loadedFace == LoadedFace::Depth && input.GetUsage() != Usage::WallPanel;
}

// Warns if a column or stud is braced in the direction in which it bends. Sheathing and girts brace it only along the
// wall: perpendicular to the wall it bends and buckles over its whole height between floors.
void WarnOfBracingAcross(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  const WColumnData& column = *member.column;
  const bool isInWall = input.GetUsage() != Usage::Column;
  const bool bendsAcrossWidth = BendsAcrossWidth(input);
  const char* name = bendsAcrossWidth ? "Lb" : "Ld";
  const float held = bendsAcrossWidth ? column.widthLateralSupport : column.depthLateralSupport;
  const float lowestStorey = ToInternalLength(6, Imperial, Scale::Foot);
  const bool isPushed = std::ranges::any_of(member.data.loads, [](const WLoad* load) {
    return load->GetMemberLoadType() < WMemberLoadType::PointOfInterest && load->GetShapeCode() != WLoadShape::Axial;
  });
  if ((isInWall || isPushed) && held >= 0 && held < std::min(lowestStorey, member.GetLength()) - DefaultTolerance)
    out.AddParagraph(Format("WARNING: According to %s, this member is braced %s in the direction in which it bends. "
                            "Sheathing and girts brace a column or stud only along the wall: choose \"At ends\".",
                            name, IsNearZero(held) ? "continuously" : "every " + FormatLength(held, {.label = true})),
                     ReportColour::Warning);
}

// Warns of a typed factor Ke that is too low for the ends of the column, or for its braces.
void WarnOfLowKe(const ReportInput& input, bool inWidth, ReportSection& out) {
  const WColumnData& column = *input.member.column;
  const EndConditions ends = column.endConditions;
  const bool bends = inWidth == BendsAcrossWidth(input);
  const float Ke = inWidth ? column.widthLengthFactor : column.depthLengthFactor;
  const float spacing = inWidth ? column.widthLateralSupport : column.depthLateralSupport;
  if (!bends && (IsNearZero(spacing) || IsNearZero(Ke))) return;  // can't buckle in this direction
  const bool braced = spacing > 0 && spacing < input.member.GetLength() - DefaultTolerance;
  // The least factors Ke that cause no warning: 2 with a fixed base and a free top, 0.7 with a fixed base and no
  // braces, otherwise 1. The free top only counts in the direction in which the column bends. In the other direction
  // braces may hold the top, so 1 is accepted there.
  const float least = ends == EndConditions::FixedBaseFreeTop && bends ? 2
                      : ends == EndConditions::FixedBase && !braced    ? 0.7f
                                                                       : 1;
  if (Ke >= least - DefaultTolerance || (braced && IsFactorOfFixedBase(Ke, ends))) return;
  const char* reason = least > 1                       ? "with a free top"
                       : least < 1                     ? "with a fixed base"
                       : braced                        ? "between braces"
                       : ends == EndConditions::Pinned ? "with pinned ends"
                                                       : "with a free top";
  out.AddParagraph(Format("WARNING: Ke is only %.2f for %s%s. Ke must be at least %.1f %s.", Ke, inWidth ? "Lb" : "Ld",
                          bends ? ", in the direction in which the member bends" : "", least, reason),
                   ReportColour::Warning);
}

// Warns if a continuous member has hangers between its spans. Joists that are hung between flush girders are cut there,
// so that each span has greater moments and deflections than in a continuous joist.
void WarnOfHangersBetweenSpans(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  if (input.IsUpright() || input.HasOpenWeb()) return;
  std::string hung;
  for (int i = 1; i < member.GetSpanCount(); ++i) {
    const WSupportingMember* at = member.GetSupportAt(i);
    const SupportType type = at ? at->support.type : SupportType::Unset;
    if (type == SupportType::Hanger || type == SupportType::TableHanger)
      AppendToList(hung, Format("support %d", i + !member.HasStartCantilever()));
  }
  if (!hung.empty())
    out.AddParagraph(Format("WARNING: This member is designed as continuous over the hangers at %s. If several members "
                            "end at these hangers, as at a flush girder, design each of them as a single span.",
                            hung),
                     ReportColour::Warning);
}

// Warns if the width of the whole member may have been entered as that of one ply: 3 plies of 1-3/4 in are 5-1/4 in
// wide, which is also the width of a single piece. Two plies are usual, so only three and more are suspicious.
void WarnOfPliesCountedTwice(const ReportInput& input, ReportSection& out) {
  const int plies = input.designData.plies;
  if (!input.Is(MaterialType::SCL) || input.IsDesignMode() || plies < 3 || !input.member.GetGrade()) return;
  const float whole = input.section.b, thinnest = input.member.GetGrade()->GetWidths().front().actual;
  if (std::fabs(whole - static_cast<float>(plies) * thinnest) < 0.02f * whole)
    out.AddParagraph(
        Format("WARNING: This member is %s wide: %d plies of %s each. If the member is a single piece, choose 1 ply.",
               FormatSizeText(whole * static_cast<float>(plies), {.label = true}), plies,
               FormatSizeText(whole, {.label = true})),
        ReportColour::Warning);
}

// Warns if a beam is designed as one of several that share their loads, although its tributary
// width shows that it has no close neighbours.
void WarnOfSharingAlone(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  if (!input.IsBeamUsage() || input.material.multiPly || member.data.loadSharing == LoadSharing::None ||
      !HasSystemFactor(input))
    return;
  // Beams share loads up to a spacing of 24 in: TQR 4.3.9, O86 6.4.4. The warning begins at 25 in, so
  // that a rounded tributary width causes none.
  const float apart = ToInternalLength(25, Imperial, Scale::Inch);
  for (const WLoad* load : member.data.loads)
    if (load->GetDistribution() == WDistribution::Area && load->GetTributaryWidth() > apart)
      return out.AddParagraph(Format("WARNING: This beam supports %s of floor or roof, but is designed as one of "
                                     "several spaced 24 in (610 mm) or less. %s.",
                                     FormatLength(load->GetTributaryWidth(), {.label = true}),
                                     IsUSA() ? "Untick \"Repetitive member\"" : "Choose no load sharing"),
                              ReportColour::Warning);
}

}  // namespace

void WarnOfFraming(const ReportInput& input, ReportSection& out) {
  if (input.IsUpright()) {
    WarnOfBracingAcross(input, out);
    for (const bool inWidth : {true, false}) WarnOfLowKe(input, inWidth, out);
  }
  WarnOfHangersBetweenSpans(input, out);
  for (const WarningToConfirm& warning : ListCutWarnings(input)) out.AddParagraph(warning.text, ReportColour::Warning);
  WarnOfPliesCountedTwice(input, out);
  WarnOfSharingAlone(input, out);
}
