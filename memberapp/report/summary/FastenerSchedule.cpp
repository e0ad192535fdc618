// The table of the fasteners between plies, below the criteria of the summary.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "member/checks/fastening/PlyConnectors.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/summary/ScheduleText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/StringTable.h"

namespace {

using Align = SummaryTable::Align;
constexpr int OfEachSideText = 7621;

using FastenerRegion = FasteningResults::Region;

int CountFasteners(const FastenerRegion& pattern, float length, bool staggered) {
  if (!(pattern.spacing > 0) || length <= DefaultTolerance) return 0;
  return (staggered ? 2 * pattern.rows - 1 : pattern.rows) *
         static_cast<int>(std::ceil(length / pattern.spacing - 0.0001f));
}

float GetStart(const FastenerRegion& region) {
  return std::max(region.centre - region.width / 2, 0.0f);
}
float GetEnd(const FastenerRegion& region, float length) {
  return std::min(region.centre + region.width / 2, length);
}

// A region is a part of the member with its own pattern of fasteners. Converts the regions of a sloped member from
// lengths in plan to lengths along the member, in which the spacings of fasteners are measured.
FasteningResults AlongSlope(FasteningResults fastening, float cosine) {
  for (FastenerRegion& region : fastening.regions) {
    region.centre /= cosine;
    region.width /= cosine;
  }
  return fastening;
}

std::string DescribeFastener(const FasteningResults& fastening) {
  const PlyConnector kind = fastening.kind;
  const float size = kind == PlyConnector::Bolts ? fastening.diameter : fastening.length;
  const NumberStyle exact{.precision = 3, .denominator = 8, .label = true};  // a bolt of 6.35 mm must not be shown as 6
  const char* maker = kind == PlyConnector::ScrewB ? "Mitek" : kind == PlyConnector::ScrewC ? "FastenMaster" : "";
  return JoinTexts({size > 0 ? Trim(FormatSizeText(size, exact)) : "", maker, GetConnectorTypeName(kind),
                    IsScrew(kind) ? "screws" : ""},
                   " ");
}

SummaryTable MakeFastenerTable(const ReportInput& input) {
  using enum ReportUnit;
  FasteningResults fastening = input.designData.fastening;
  for (FastenerRegion& region : fastening.regions)
    region.centre += input.member.GetLeftOverhang();  // measured from the end of the member, like loads
  const bool bolts = fastening.kind == PlyConnector::Bolts;
  SummaryTable table{{{WithUnit("From\n", Length)},
                      {WithUnit("To\n", Length)},
                      {"Rows"},
                      {WithUnit("Spacing\n", Size)},
                      {WithUnit("Shr.Force\n", LineLoad)},
                      {WithUnit("Res.\n", LineLoad)},
                      {"LC#"},
                      {GetDurationSymbol()},
                      {"Side", Align::Left},
                      {Format("Total\n%s", bolts                     ? "Bolts"
                                           : IsScrew(fastening.kind) ? "Screws"
                                                                     : "Nails")}}};
  const auto place = [](float x) { return Decimal(Length, x, IsMetric() ? 2 : 3); };
  const auto add = [&](std::string from, std::string to, const FastenerRegion& region, int total) {
    const char* side = region.side == MemberFace::Front ? "Front" : region.side == MemberFace::Back ? "Back" : "Top";
    table.rows.push_back({{std::move(from), std::move(to), Format("%d", region.rows), Decimal(Size, region.spacing, 2),
                           Decimal(LineLoad, region.transfer, 1), Decimal(LineLoad, region.resistance, 1),
                           region.entry > 0 ? Format("#%d", input.GetCombinationNumber(region.entry)) : "-",
                           Format("%.2f", region.durationFactor), side, Format("%d", total)}});
  };
  const float length = input.member.GetOverallLength();
  const bool whole = fastening.regions.empty(), staggered = input.member.data.staggeredRows && !bolts;
  const float cosine = input.member.GetSlopeCosine();
  add(whole ? place(0) : "All except", whole ? place(length) : "below", fastening.base,
      CountBaseFasteners(AlongSlope(fastening, cosine), length / cosine, staggered));
  for (const FastenerRegion& region : fastening.regions)
    add(place(GetStart(region)), place(GetEnd(region, length)), region,
        CountFasteners(region, region.width / cosine, staggered));
  return table;
}

void WriteFastenerNotes(const ReportInput& input, SummaryPanel& panel) {
  const FasteningResults& fastening = input.designData.fastening;
  const int plies = input.designData.plies;
  const auto size = [](float length, int metricDecimals, int inchDecimals) {
    return Decimal(ReportUnit::Size, length, IsMetric() ? metricDecimals : inchDecimals) + " " +
           GetUnitText(ReportUnit::Size);
  };
  if (fastening.kind != PlyConnector::Bolts) {
    if (input.member.data.staggeredRows)
      panel.AddText(Format(LoadText(SummaryText::StaggeredFasteners), IsMetric() ? "meter" : "foot"));
    panel.AddText(Format("%s diameter = %s%s", IsScrew(fastening.kind) ? "Screw" : "Nail",
                         size(fastening.diameter, 2, 3),
                         IsMetric() ? " length = " + size(fastening.length, 2, 2) : ""));
  }
  panel.AddText(Format(LoadText(SummaryText::EdgeDistances),
                       size(fastening.equalEdges ? fastening.edgeBottom : fastening.edgeTop, 0, 2),
                       size(fastening.edgeBottom, 0, 2), size(fastening.base.rowSpacing, 0, 2)));
  panel.AddText(Format(LoadText(SummaryText::TransferredForce), plies - 1, plies));
  const int driven = fastening.fromOneSide ? SummaryText::DrivenFromOneSide : SummaryText::DrivenFromBothSides;
  panel.AddText(LoadText(SummaryText::LoadedSide) + " " + (plies > 2 ? LoadText(driven) : ""));
  if (plies > 2 && !fastening.fromOneSide) panel.AddText(LoadText(OfEachSideText));
  panel.AddText(LoadText(SummaryText::SeeAnalysis));
}

}  // namespace

int CountBaseFasteners(const FasteningResults& fastening, float length, bool staggered) {
  std::vector<FastenerRegion> regions = fastening.regions;
  std::ranges::stable_sort(regions, {}, GetStart);
  int total = 0;
  float from = 0;
  for (const FastenerRegion& region : regions) {
    total += CountFasteners(fastening.base, GetStart(region) - from, staggered);
    from = std::max(from, GetEnd(region, length) + region.spacing);
  }
  return total + CountFasteners(fastening.base, length - from, staggered);
}

void WriteBuiltUpFasteners(const ReportInput& input, SummaryPanel& panel) {
  const FasteningResults& fastening = input.designData.fastening;
  if (fastening.kind == PlyConnector::None || !GetEdition().builtUpConnections) return;
  panel.AddHeading("Built-up Beam Analysis:");
  panel.AddText(DescribeFastener(fastening));
  if (fastening.base.rows > 0) {
    panel.blocks.emplace_back(MakeFastenerTable(input));
    WriteFastenerNotes(input, panel);
  }
  if (fastening.status != FasteningStatus::Good || fastening.protruding)
    panel.AddText("WARNING - " + LoadText(SummaryText::FirstFasteningWarning + static_cast<int>(fastening.status)),
                  {ReportFont::Caption, ReportColour::Warning});
}
