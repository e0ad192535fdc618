// Writes notes on edges of a beam whose lateral buckling governs the bending strength. Each note says which entries
// about the bracing of the edge might raise this strength.
#include <algorithm>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"
#include "memberapp/report/sections/MemberDescription.h"

namespace {

// A suggested section whose stability factor (CL, KL) is below this might be smaller with better bracing, and the
// report says so. With a greater value it would also say so where bracing gains little.
constexpr float MuchIsLost = 0.9f;

bool HasLooseInteriorSupport(const WMember& member) {
  const auto& supports = member.data.supportingMembers;
  return supports.size() > 2 &&
         std::ranges::any_of(supports, [](const auto& at) { return !at->support.laterallySupported; });
}

// True if a section fails only because its edge isn't braced. For suggested sections this is true if
// smaller ones may have failed for this reason.
bool IsDecidedByBuckling(const CheckedSection& checked, int sign) {
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  if (checked.IsTooSlenderToBend(sign)) return true;
  if (checked.input.IsDesignMode()) return bending.stabilityFactor < MuchIsLost;
  return bending.ratio > 1 && !checked.data.bending.passed && bending.ratio * bending.stabilityFactor <= 1;
}

// True if the bracing that O86 6.5.3.2.3 prescribes would make a calculation of lateral stability unnecessary. This is
// possible for lumber with a depth of up to nine times its width.
bool HasPrescribedBracing(const ReportInput& input) {
  using enum MaterialType;
  return IsCanada() && input.gravity.CalculateKL && (input.Is(Sawn) || input.Is(MSR) || input.Is(SCL)) &&
         !NeedsStabilityFactor(input);
}

std::string DescribeFreeEdge(const CheckedSection& checked, int sign) {
  const ReportInput& input = checked.input;
  const WMember& member = input.member;
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  const float edges[] = {member.beam->topLateralSupport, member.beam->bottomLateralSupport};
  std::string text = Format("NOTE: The %s edge is in compression, and has no lateral support over Lu = %.2f %s",
                            sign == 0 ? "top" : "bottom", InReportUnit(ReportUnit::Length, bending.unsupportedLength),
                            GetUnitText(ReportUnit::Length));
  if (!checked.IsTooSlenderToBend(sign))
    text += Format(", which reduces the bending strength%s to %.0f%%", checked.fire ? " in a fire" : "",
                   100 * bending.stabilityFactor);
  text += Format(". If %s this edge, enter the lateral support spacing.",
                 sign == 0 ? "joists or decking brace" : "bridging or a ceiling braces");
  if (checked.fire) text += " This bracing has to resist the fire, too.";
  if (edges[sign] < 0 && HasLooseInteriorSupport(member))
    text +=
        " If blocking prevents the member from rotating at its interior supports, tick \"Laterally supported at "
        "support\" for them.";
  if (!input.gravity.LuZeroMoment && checked.HasMoment(1 - sign) && IsNearZero(edges[1 - sign]))
    text +=
        " The other edge has continuous lateral support. Lu can therefore be measured to the points of zero moment: "
        "tick \"Unsupported length Lu ends at points of zero moment\" (Settings > Settings > Design).";
  if (input.IsBuiltUp() && input.gravity.BuiltupSinglePlyKL)
    text +=
        " The lateral stability factor is based on the width of one ply. If the plies are fastened to act as one "
        "member, choose \"Full member width\" (Settings > Settings > Design).";
  if (!checked.fire && HasPrescribedBracing(input))
    text +=
        " If the bracing meets the requirements of O86 for this ratio of depth to width, choose KL = 1 (Settings > "
        "Settings > Design).";
  return text;
}

}  // namespace

std::string DescribeFreeEdges(const ReportInput& input) {
  const std::vector<CheckedSection> sections = GetCheckedSections(input);
  const CheckedSection& whole = sections.front();
  if (!input.member.beam || input.IsUpright() || whole.HasListedResistances() || whole.IsPanel()) return {};
  std::string text;
  for (const int sign : {0, 1}) {
    // Each edge, top or bottom, is described only once: for the whole section if buckling of this edge decides whether
    // that section passes, or else for the section that remains after a fire.
    const auto decided = std::ranges::find_if(sections, [&](const CheckedSection& checked) {
      return checked.HasMoment(sign) && IsDecidedByBuckling(checked, sign);
    });
    if (decided != sections.end()) text += (text.empty() ? "" : "\n") + DescribeFreeEdge(*decided, sign);
  }
  return text;
}
