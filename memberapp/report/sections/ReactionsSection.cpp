#include "memberapp/report/sections/ReactionsSection.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/ReportHeader.h"

namespace {

struct LoadTypeRow {
  WMemberLoadType type;
  const char* label;
  CsvLabel csv;
};
using Type = WMemberLoadType;
constexpr LoadTypeRow USRows[] = {{Type::Dead, "    Dead", CsvLabel::UnfactoredDeadReaction},
                                  {Type::Live, "    Live", CsvLabel::UnfactoredLiveReaction},
                                  {Type::Snow, "    Snow", CsvLabel::UnfactoredSnowReaction},
                                  {Type::Wind, "    Wind", CsvLabel::UnfactoredWindReaction},
                                  {Type::RoofLive, "Roof Live", CsvLabel::UnfactoredRoofLiveReaction},
                                  {Type::Impact, "   Impact", CsvLabel::UnfactoredImpactReaction},
                                  {Type::Seismic, "Earthquake", CsvLabel::UnfactoredEarthquakeReaction},
                                  {Type::ConcentratedLive, "Conc Live", CsvLabel::UnfactoredLiveConcentratedReaction},
                                  {Type::StorageLiveUS, "  Storage", CsvLabel::UnfactoredSustainedReaction},
                                  {Type::Hydrostatic, "   Hydro.", CsvLabel::UnfactoredHydrostaticReaction}};
constexpr LoadTypeRow CanadianRows[] = {
    {Type::Dead, " UNF.Dead", CsvLabel::UnfactoredDeadReaction},
    {Type::Live, " UNF.Live", CsvLabel::UnfactoredLiveReaction},
    {Type::Snow, " UNF.Snow", CsvLabel::UnfactoredSnowReaction},
    {Type::Wind, " UNF.Wind", CsvLabel::UnfactoredWindReaction},
    {Type::StorageLiveCanada, " UNF.Stor.", CsvLabel::UnfactoredSustainedReaction},
    {Type::Hydrostatic, " UNF.Hydro", CsvLabel::UnfactoredHydrostaticReaction},
    {Type::Seismic, " UNF.Quake", CsvLabel::UnfactoredEarthquakeReaction},
    {Type::SoilDead, " UNF.Soil", CsvLabel::UnfactoredDeadSoilReaction},
    {Type::ConcentratedLive, " UNF.Conc.", CsvLabel::UnfactoredLiveConcentratedReaction}};

float GetMovingLoadReaction(const WAnalysis& analysis, int support) {
  float largest = 0;
  for (int entry = 1; entry < analysis.combinationCount; ++entry)
    if (analysis.results[entry].isMovingLoadPosition)
      largest = std::max(largest, analysis.EffectsByLoadType(entry, LoadEffect::Reaction, support, 0,
                                                             false)[static_cast<size_t>(FactorSlot::L)]);
  return largest;
}

// Returns the sum of the unfactored reactions of all load types. The moving load replaces a smaller live load, and
// uplift is left out. On a column, returns the sum in the opposite direction if that is greater.
float GetUnfactoredTotal(const ReportInput& input, int support) {
  const auto reaction = [&](Type type) { return GetUnfactoredReaction(input, support, type); };
  const float dead = reaction(Type::Dead);
  float total = dead + std::max(reaction(Type::ConcentratedLive) - std::max(reaction(Type::Live), 0.0f), 0.0f);
  float opposite = dead;
  for (const LoadTypeRow& row : CanadianRows) {
    if (row.type == Type::Dead || row.type == Type::ConcentratedLive) continue;
    total += std::max(reaction(row.type), 0.0f);
    opposite += std::min(reaction(row.type), 0.0f);
  }
  return input.IsUpright() && std::fabs(opposite) > std::fabs(total) ? opposite : total;
}

class ReactionTable {
 public:
  ReactionTable(const ReportInput& input, ReportSection& out)
      : input_(input), out_(out), supports_(input.analysis.supports) {}

  void PrintRows() const {
    if (std::ranges::any_of(supports_, [](const SupportReactions& at) { return at.uplift < -NotChecked; }))
      PrintReactionRow(input_.IsUpright() ? " Opposite" : "   Uplift", CsvLabel::UpliftAt,
                       [&](int i) { return -supports_[i].uplift; });
    if (IsUSA()) {
      PrintUnfactored(USRows);
      PrintFactored("   Total");
      return;
    }
    PrintFactored(" Reaction");
    out_.AddRule('-', GetSupportTableWidth(input_));
    PrintUnfactored(CanadianRows);
    PrintReactionRow(" UNF.Total", CsvLabel::UnfactoredTotalAt, [&](int i) { return GetUnfactoredTotal(input_, i); });
  }

 private:
  using ValueAt = std::function<float(int support)>;

  // Prints a row with a force for each support, and writes it into the CSV file if the row has a label there. Other
  // programs read the total reaction from that file. Rows that could be mistaken for it have no label.
  void PrintReactionRow(const char* label, std::optional<CsvLabel> csv, const ValueAt& valueAt) const {
    out_.Print("%-*s|", SupportLabelWidth, label);
    if (csv) out_.RecordHeading(*csv);
    for (int i = 0; i < std::ssize(supports_); ++i) {
      const float value = valueAt(i);
      const std::string text = std::fabs(value) > NotChecked ? FormatReaction(input_, value, SupportValueWidth) : "";
      out_.AddCell(text, i == 0 ? SupportValueWidth : SupportColumnWidth);
      if (csv) out_.RecordItem(*csv, i, text);
    }
    out_.EndRow();
  }

  void PrintUnfactored(std::span<const LoadTypeRow> rows) const {
    for (const LoadTypeRow& row : rows) {
      const auto reaction = [&](int i) { return GetUnfactoredReaction(input_, i, row.type); };
      bool acts = false;
      for (int i = 0; i < std::ssize(supports_); ++i) acts |= std::fabs(reaction(i)) > NotChecked;
      if (acts) PrintReactionRow(row.label, row.csv, reaction);
      const auto other = [&](int i) { return GetOtherReaction(input_, i, row.type); };
      bool lifts = false;
      for (int i = 0; i < std::ssize(supports_); ++i) lifts |= std::fabs(other(i)) > NotChecked;
      if (lifts) PrintReactionRow("   or", {}, other);
    }
  }

  // Prints the largest reactions and, if they differ, the forces for which the ratios of the bearings were calculated.
  void PrintFactored(const char* label) const {
    const std::vector<BearingResults::Support>& bearings = input_.designData.bearing.supports;
    PrintReactionRow(label, CsvLabel::TotalLoadAt, [&](int i) { return supports_[i].maximum; });
    if (bearings.size() < supports_.size() || input_.IsUpright()) return;
    const bool detailed = input_.settings.preferences.DetailedBearing;
    if (detailed && HasCriticalReactions(input_))
      PrintReactionRow(" Critical", {}, [&](int i) { return bearings[i].reaction; });
    if (detailed && HasForcesOnSupports(input_))
      PrintReactionRow("on Support", {}, [&](int i) { return GetForceOnSupport(bearings[i]); });
    if (detailed && input_.designData.bearing.fireChecked)
      PrintReactionRow("    Fire", {}, [&](int i) { return bearings[i].fire.reaction; });
    if (input_.HasSupportBearingValues())
      PrintReactionRow(" Pt. load", CsvLabel::PointLoadAt, [&](int i) { return bearings[i].nearSupport.load; });
  }

  const ReportInput& input_;
  ReportSection& out_;
  const std::vector<SupportReactions>& supports_;
};

}  // namespace

float GetUnfactoredReaction(const ReportInput& input, int support, WMemberLoadType type) {
  if (type == Type::ConcentratedLive) return GetMovingLoadReaction(input.analysis, support);
  const SupportReactions& reactions = input.analysis.supports[support];
  const auto [down, up] = reactions.byLoadType[static_cast<size_t>(type)];
  if (type == Type::Dead) return down + up + reactions.selfWeightUnfactored;
  const bool lifts = input.IsUpright() ? -up > down + DefaultTolerance : down < DefaultTolerance;
  return lifts ? up : down;
}

float GetOtherReaction(const ReportInput& input, int support, WMemberLoadType type) {
  const bool oneAtATime = type == Type::Wind || type == Type::Seismic || type == Type::Impact;
  if (input.IsUpright() || !oneAtATime) return 0;
  const auto [down, up] = input.analysis.supports[support].byLoadType[static_cast<size_t>(type)];
  return down > NotChecked ? up : 0;
}

bool HasCriticalReactions(const ReportInput& input) {
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  for (size_t i = 0; i < std::min(bearings.size(), input.analysis.supports.size()); ++i)
    if (bearings[i].reaction > NotChecked &&
        !RelativeEqual(bearings[i].reaction, input.analysis.supports[i].maximum, 0.0001f))
      return true;
  return false;
}

float GetForceOnSupport(const BearingResults::Support& bearing) {
  return bearing.supportRatio < NoResistance ? bearing.supportRatio * bearing.supportCapacity : 0;
}

bool HasForcesOnSupports(const ReportInput& input) {
  constexpr float rounding = 0.0001f;
  return std::ranges::any_of(input.designData.bearing.supports, [](const BearingResults::Support& at) {
    const float force = GetForceOnSupport(at);
    return at.supportRatio > NotChecked && force > NotChecked && !RelativeEqual(force, at.reaction, rounding);
  });
}

std::string FormatReaction(const ReportInput& input, float force, int width) {
  const float spacing = input.member.GetSpacing();
  if (!input.ShowsCapacityAsAreaLoad() || !(spacing > 0)) return FormatForceToWidth(force, width);
  return FormatNumberToWidth(InReportUnit(ReportUnit::LineLoad, force / spacing), width, IsMetric() ? 2 : 1);
}

void WriteReactionsSection(const ReportInput& input, ReportSection& out) {
  if (!input.designData.bendingLoadPresent) return;
  const bool bearings = ShowsBearingLengths(input);
  const std::string force = GetUnitText(input.ShowsCapacityAsAreaLoad() ? ReportUnit::LineLoad : ReportUnit::Force);
  out.AddRule('=', input.GetRuleWidth());
  if (input.Is(MaterialType::IJoist) && GetEdition().reactionsWithoutBearings)
    out.Print("Maximum Reactions (units=%s)\n", force);
  else if (bearings)
    out.Print("MAXIMUM REACTIONS and BEARING LENGTHS   (force=%s, length=%s)\n", force, GetUnitText(ReportUnit::Size));
  else
    out.Print("MAXIMUM REACTIONS (%s):\n", force);
  out.AddRule('=', input.GetRuleWidth());
  PrintSpanHeader(input, out);
  ReactionTable(input, out).PrintRows();
  if (bearings && IsCanada()) out.AddRule('-', GetSupportTableWidth(input));
  PrintBearingRows(input, out);
  PrintBearingNotes(input, out);
  if (IsCanada())
    out.Write(bearings ? "(UNF = Unfactored Reactions     Lb = Bearing Length)\n" : "(UNF = Unfactored Reactions)\n");
  out.AddRule('=', input.GetRuleWidth());
}
