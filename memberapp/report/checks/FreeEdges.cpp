// Writes a note on edges of a beam that buckle sideways, with the entries about their bracing that let the section
// pass.
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "member/results/WDesign.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"

namespace {

// The edges that are in compression and free to buckle where the section is too weak.
struct FreeEdges {
  bool top = false, bottom = false, onlyInFire = false;
  const BendingResults::Sign* weaker = nullptr;  // for the edge that loses most strength
  bool tooSlender = false;
};

FreeEdges FindFreeEdges(const ReportInput& input) {
  FreeEdges edges;
  for (const CheckedSection& checked : GetCheckedSections(input)) {
    if (edges.weaker) break;
    edges.onlyInFire = checked.fire;
    for (const int sign : {0, 1}) {
      const BendingResults::Sign& bending = checked.data.bending.sign[sign];
      if (bending.ratio <= 1 || bending.stabilityFactor > 0.9995f) continue;
      (sign == 0 ? edges.top : edges.bottom) = true;
      if (edges.weaker && edges.weaker->stabilityFactor <= bending.stabilityFactor) continue;
      edges.weaker = &bending;
      edges.tooSlender = checked.IsTooSlenderToBend(sign);
    }
  }
  return edges;
}

std::string DescribeEdges(const FreeEdges& edges) {
  if (!edges.weaker) return "";
  const bool both = edges.top && edges.bottom;
  std::string text = Format(" %s in compression, and %s no lateral support over Lu = %.2f %s",
                            both        ? "Parts of the top edge and of the bottom edge are"
                            : edges.top ? "The top edge is"
                                        : "The bottom edge is",
                            both ? "have" : "has", InReportUnit(ReportUnit::Length, edges.weaker->unsupportedLength),
                            GetUnitText(ReportUnit::Length));
  if (!edges.tooSlender && edges.weaker->stabilityFactor > 0)  // the table of a steel beam may end before Lu
    text += Format(", which reduces the bending strength%s to %.0f%%", edges.onlyInFire ? " in a fire" : "",
                   100 * edges.weaker->stabilityFactor);
  return text + ".";
}

std::string DescribeBracing(const Remedies& remedies) {
  const bool top = remedies.Has(Remedy::TopBracing), bottom = remedies.Has(Remedy::BottomBracing);
  const char* edge = top || bottom ? "this edge" : "both edges";
  const char* braces = top      ? "joists or decking brace"
                       : bottom ? "bridging or a ceiling braces"
                                : "joists, decking, bridging or a ceiling brace";
  if (!(remedies.bracingSpacing > 0))
    return Format(" If %s %s over the whole length, choose \"Continuous\" as the lateral support spacing.", braces,
                  edge);
  return Format(" If %s %s, enter the lateral support spacing, which may be at most %s.", braces, edge,
                FormatSizeText(remedies.bracingSpacing, {.label = true}));
}

}  // namespace

std::string DescribeFreeEdges(const ReportInput& input) {
  const Remedies& remedies = input.design.remedies;
  std::string text;
  if (remedies.Has(Remedy::FullWidth))
    text =
        " The lateral stability factor is based on the width of one ply. If the plies are fastened to act as one "
        "member, choose \"Full member width\" (Settings > Settings > Design).";
  if (remedies.HasBetween(Remedy::BracingAtSupports, Remedy::PrescribedBracing)) {
    const FreeEdges edges = FindFreeEdges(input);
    text += DescribeEdges(edges);
    if (remedies.Has(Remedy::BracingAtSupports))
      text +=
          " If blocking prevents the member from rotating at its interior supports, tick \"Laterally supported at "
          "support\" for them.";
    if (remedies.HasBetween(Remedy::TopBracing, Remedy::BracingOfBothEdges)) text += DescribeBracing(remedies);
    if (edges.onlyInFire) text += " This bracing has to resist the fire, too.";
    if (remedies.Has(Remedy::PointsOfZeroMoment))
      text +=
          " The other edge has continuous lateral support. Lu can therefore be measured to the points of zero moment: "
          "tick \"Unsupported length Lu ends at points of zero moment\" (Settings > Settings > Design).";
    if (remedies.Has(Remedy::PrescribedBracing))
      text +=
          " If the bracing meets the requirements of O86 for this ratio of depth to width, choose KL = 1 (Settings > "
          "Settings > Design).";
  }
  return text.empty() ? "" : "NOTE:" + text;
}
