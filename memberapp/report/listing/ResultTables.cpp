#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/checks/DesignCurves.h"
#include "member/checks/openings/WebHoles.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/listing/AnalysisListing.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/ReportHeader.h"

namespace {

constexpr int ValueWidth = 8, PointsWidth = 62;

// A force or moment in one combination.
struct ListedEffect {
  float value = 0, x = 0;
  int entry = -1;

  void Raise(const ListedEffect& other) {
    if (entry < 0 || std::fabs(other.value) > std::fabs(value)) *this = other;
  }
};

std::string Force(float force) {
  return FormatForceToWidth(force, ValueWidth);
}
std::string Moment(float moment) {
  return FormatMomentToWidth(moment, ValueWidth);
}
std::string Place(float x) {
  return FormatNumberToWidth(InReportUnit(ReportUnit::Length, x), 6, 1);
}
std::string Bracketed(ReportUnit unit) {
  return "[" + GetUnitText(unit) + "]";
}

// Writes the tables of forces. The moving load has no rows for its positions: each force and moment is given
// for the position that makes it greatest.
class ResultTables {
 public:
  ResultTables(const ReportInput& input, ReportSection& out)
      : input_(input),
        out_(out),
        analysis_(input.analysis),
        curves_(CollectDesignCurves(analysis_)),
        spans_(input.member.GetSpanCount()),
        weight_(input.IsDesignMode() ? 0 : input.GetSelfWeight()) {
    for (int entry = input.IncludesSelfWeight() ? 0 : 1; entry < analysis_.combinationCount; ++entry)
      (analysis_.results[entry].isMovingLoadPosition ? moving_ : standing_).push_back(entry);
  }

  void Print() {
    if (input_.IsDesignMode() && input_.IncludesSelfWeight())
      out_.Write(
          "Load combination (LC) 0 consists of self-weight only. The other combinations do not\ninclude self-weight, "
          "because the section is not known yet.\n\n");
    if (analysis_.axialLoadPresent) {
      PrintAxialTable();
      if (IsUSA() &&
          std::ranges::any_of(analysis_.results, [](const WAnalysisResults& entry) { return entry.eccentricity != 0; }))
        PrintEccentricMoments();
    } else {
      PrintSpanTable();
      PrintReactions();
    }
    if (!analysis_.pointsOfInterest.empty()) PrintPointsOfInterest();
  }

 private:
  enum SpanEffect { ShearStart, ShearEnd, MomentStart, MomentEnd, SpanMoment, SpanEffectCount };
  using SpanEffects = std::array<ListedEffect, SpanEffectCount>;

  ListedEffect At(int entry, const WeightedPoint& point) const {
    return {entry == 0 ? point.loads * GetListedSelfWeight(input_) : point.Total(weight_), point.x, entry};
  }
  SpanEffects GetSpanEffects(int entry, int span) const {
    const SpanCurves& curves = curves_[entry].spans[span];
    SpanEffects effects{At(entry, curves.shears.front()), At(entry, curves.shears.back()),
                        At(entry, curves.moments.front()), At(entry, curves.moments.back())};
    for (const WeightedPoint& point : curves.moments) effects[SpanMoment].Raise(At(entry, point));
    effects[SpanMoment].x *= input_.member.GetSlopeCosine();  // horizontal distance, like the span lengths in the list
    return effects;
  }
  int Number(int entry) const { return input_.GetCombinationNumber(entry); }

  // Adds a CSV record with a label like "Shear Start Span 1 LC 2".
  void Record(CsvLabel label, const char* rowName, int row, const char* columnName, int column,
              const FormatArgument& value) {
    out_.AddRecord(Format("%s %s %d %s %d", GetCsvLabel(label), rowName, row, columnName, column), value);
  }

  void PrintAxialTable() {
    out_.Write("AXIAL, SHEAR and BENDING Values:\n( +ve axial  = tension )\n");
    out_.AddRule('=', ListingWidth);
    out_.Write(
        "  Load  |  Axial   |       Shear@       | Bending@ |     Span Bending\n"
        "  Combo |          |   bottom     top   | base     |    mag.     loc.\n");
    out_.Print("        |  %-8s|       %-13s| %-9s|  %-11s%s\n", Bracketed(ReportUnit::Force),
               Bracketed(ReportUnit::Force), Bracketed(ReportUnit::Moment), Bracketed(ReportUnit::Moment),
               Bracketed(ReportUnit::Length));
    out_.Write("--------|----------|--------------------|----------|--------------------\n");
    for (int span = 0; span < spans_; ++span)
      for (int entry : standing_) PrintAxialRow(span, entry);
    out_.AddRule('=', ListingWidth);
    out_.Write("\n");
  }

  void PrintAxialRow(int span, int entry) {
    const auto cell = [&](CsvLabel label, const char* pattern, const std::string& text) {
      out_.Print(pattern, text);
      Record(label, "Span", span + 1, "LC", entry, text);
    };
    out_.Print("   %3d  |", entry);
    cell(CsvLabel::AnalysisResultsPattern, " %s ", Force(At(entry, curves_[entry].axialForce).value));
    if (analysis_.bendingLoadPresent) {
      const SpanEffects effects = GetSpanEffects(entry, span);
      cell(CsvLabel::ShearBottom, "  %s ", Force(effects[ShearStart].value));
      cell(CsvLabel::ShearTop, "%s  ", Force(effects[ShearEnd].value));
      cell(CsvLabel::BendingBase, "  %s ", Moment(effects[MomentStart].value));
      cell(CsvLabel::BendingMagnitude, "  %s  ", Moment(effects[SpanMoment].value));
      cell(CsvLabel::BendingLocation, "%s", Place(effects[SpanMoment].x));
    }
    out_.EndRow();
  }

  void PrintEccentricMoments() {
    out_.Print("  Load  |  Eccentric Moment |\n  Combo |       %-12s|\n--------|-------------------|\n",
               Bracketed(ReportUnit::Moment));
    for (int entry : standing_) {
      // The own weight of the member acts on its axis, without eccentricity.
      const std::string moment = Moment(-curves_[entry].axialForce.loads * analysis_.results[entry].eccentricity);
      out_.Print("   %3d  |      %s\n", entry, moment);
      Record(CsvLabel::EccentricBending, "LC", entry, "", 0, moment);
    }
    out_.AddRule('=', ListingWidth);
    out_.Write("\n");
  }

  void PrintSpanTable() {
    out_.Write("SHEARS AND BENDING (+ve bending = compression on top):\n");
    out_.AddRule('=', ListingWidth);
    out_.Write(
        " SPAN | Load  |       Shear@       |      Bending@      |   Span Bending\n"
        "      | Comb. |   start      end   |   start      end   |  mag.     loc.\n");
    out_.Print("      |       |       %-13s|      %-14s| %-11s%s\n", Bracketed(ReportUnit::Force),
               Bracketed(ReportUnit::Moment), Bracketed(ReportUnit::Moment), Bracketed(ReportUnit::Length));
    for (int span = 0; span < spans_; ++span) {
      out_.Write("------|-------|--------------------|--------------------|-----------------\n");
      for (int entry : standing_) PrintSpanRow(span, GetSpanEffects(entry, span), {});
      if (moving_.empty()) continue;
      SpanEffects worst;
      for (int entry : moving_) {
        const SpanEffects effects = GetSpanEffects(entry, span);
        for (int effect = 0; effect < SpanEffectCount; ++effect) worst[effect].Raise(effects[effect]);
      }
      for (int effect = 0; effect < SpanEffectCount; ++effect) PrintSpanRow(span, worst, effect);
    }
    out_.AddRule('=', ListingWidth);
    out_.Write("\n");
  }

  // Writes a row with all shears and moments of a span in one combination, or with a single one of
  // them in the combination that governs it.
  void PrintSpanRow(int span, const SpanEffects& effects, std::optional<int> only) {
    constexpr CsvLabel labels[] = {CsvLabel::ShearStart, CsvLabel::ShearEnd, CsvLabel::BendingStart,
                                   CsvLabel::BendingEnd, CsvLabel::BendingMagnitude};
    constexpr int widths[] = {10, 9, 12, 9, 11};
    const int entry = effects[only.value_or(0)].entry, column = only ? analysis_.combinationCount : entry;
    out_.Print("   %1d  |  %3d  ", span + 1, Number(entry));
    for (int effect = 0; effect < SpanEffectCount; ++effect) {
      const bool shown = only.value_or(effect) == effect;
      const std::string text = !shown               ? ""
                               : effect <= ShearEnd ? Force(effects[effect].value)
                                                    : Moment(effects[effect].value);
      out_.AddCell(text, widths[effect]);
      if (shown) Record(labels[effect], "Span", span + 1, "LC", column, text);
    }
    if (only.value_or(SpanMoment) == SpanMoment) {
      out_.AddCell(Place(effects[SpanMoment].x), 7);
      Record(CsvLabel::BendingLocation, "Span", span + 1, "LC", column, Place(effects[SpanMoment].x));
    }
    out_.EndRow();
  }

  std::string FormatReactionAt(int support, const ListedEffect& reaction) const {
    return input_.member.IsFreeEnd(support) ? "" : FormatForceToWidth(reaction.value, SupportValueWidth);
  }

  void PrintReactions() {
    out_.Print("VERTICAL REACTIONS ( -ve = uplift ) %s :\n", Bracketed(ReportUnit::Force));
    out_.AddRule('=', GetSupportTableWidth(input_));
    PrintSpanHeader(input_, out_, SpanHeaderLabel::LoadCombination);
    for (int entry : standing_) {
      out_.Print("    %3d   |", entry);
      for (int i = 0; i <= spans_; ++i) {
        const std::string text = FormatReactionAt(i, At(entry, curves_[entry].reactions[i]));
        const bool unknown = entry == 0 && input_.IsDesignMode() && !text.empty();
        out_.AddCell(unknown ? "unknown" : text, -SupportColumnWidth);
        Record(CsvLabel::VerticalUplift, "Support", i, "LC", entry, text.empty() ? "0" : text);
      }
      out_.EndRow();
    }
    for (int i = 0; i <= spans_ && !moving_.empty(); ++i) PrintMovingLoadReaction(i);
    out_.AddRule('=', GetSupportTableWidth(input_));
    out_.Write("\n");
  }

  void PrintMovingLoadReaction(int support) {
    ListedEffect worst;
    for (int entry : moving_) worst.Raise(At(entry, curves_[entry].reactions[support]));
    const std::string text = FormatReactionAt(support, worst);
    if (!text.empty()) {
      out_.Print("    %3d   |%*s%s\n", Number(worst.entry), support * SupportColumnWidth, "", text);
      Record(CsvLabel::MaxConcentratedReactionLC, "Support", support, "", 0, Number(worst.entry));
    }
    Record(CsvLabel::MaxConcentratedReaction, "Support", support, "", 0, text.empty() ? "0" : text);
  }

  // Returns the values of a curve at a place: two if it jumps there.
  std::vector<ListedEffect> GetValuesAt(int entry, std::vector<WeightedPoint> SpanCurves::*curveOf, float x) const {
    const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
    std::vector<ListedEffect> values;
    for (const SpanCurves& span : curves_[entry].spans) {
      const std::vector<WeightedPoint>& curve = span.*curveOf;
      const size_t before = values.size();
      for (const WeightedPoint& point : curve)
        if (std::fabs(point.x - x) < tolerance) values.push_back(At(entry, point));
      if (values.size() == before && x > 0 && x < curve.back().x) values.push_back(At(entry, InterpolateAt(curve, x)));
      x -= curve.back().x;
    }
    return values;
  }

  ListedEffect GetMomentAt(int entry, float x) const {
    ListedEffect moment;
    for (const ListedEffect& each : GetValuesAt(entry, &SpanCurves::moments, x)) moment.Raise(each);
    return moment;
  }

  void PrintPointRow(int point, const std::string& place, const std::vector<ListedEffect>& shears,
                     const ListedEffect& moment, int column) {
    if (shears.empty()) return;
    const std::string first = Force(shears.front().value), second = Force(shears.back().value);
    out_.Print("%6s   |   %4d        |%8s %8s|%13s    |\n", place, Number(shears.front().entry),
               first == second ? "" : first, second, Moment(moment.value));
    Record(CsvLabel::PointOfInterestShear, "LC", point, "", column, first);
    Record(CsvLabel::PointOfInterestMoment, "LC", point, "", column, Moment(moment.value));
  }

  void PrintPointsOfInterest() {
    out_.Write("POINTS OF INTEREST (two shear values are shown at point load locations)\n");
    out_.AddRule('=', PointsWidth);
    out_.Print(
        "Location |    Load       |     Shear       |    Moment       |\n  %-7s|    Comb.      |     %-12s|    "
        "%-13s|\n",
        Bracketed(ReportUnit::Length), Bracketed(ReportUnit::Force), Bracketed(ReportUnit::Moment));
    for (int point = 0; point < std::ssize(analysis_.pointsOfInterest); ++point) PrintPoint(point);
    out_.AddRule('=', PointsWidth);
    out_.Write("\n");
  }

  void PrintPoint(int point) {
    const float inPlan = analysis_.pointsOfInterest[point].start;
    const float x = input_.IsUpright() ? inPlan : inPlan / input_.member.GetSlopeCosine();
    out_.Write("---------|---------------|-----------------|-----------------|\n");
    Record(CsvLabel::PointOfInterestLocation, "LC", point, "", 0, x);
    const float overhang = input_.IsUpright() ? 0 : std::max(input_.member.GetLeftOverhang(), 0.0f);
    // The location as the user has entered it, which includes the left overhang.
    std::string place = Format("%6.2f", InReportUnit(ReportUnit::Length, overhang + inPlan));
    for (int entry : standing_)
      PrintPointRow(point, std::exchange(place, ""), GetValuesAt(entry, &SpanCurves::shears, x), GetMomentAt(entry, x),
                    entry);
    ListedEffect shear, moment;
    for (int entry : moving_) {
      for (const ListedEffect& each : GetValuesAt(entry, &SpanCurves::shears, x)) shear.Raise(each);
      moment.Raise(GetMomentAt(entry, x));
    }
    if (shear.entry >= 0) PrintPointRow(point, "", {shear}, moment, 0);
    PrintPartialLoading(x);
  }

  // At an opening: also writes the results for loads that cover the span only up to the opening, first from the left,
  // then from the right. Such a load may cause the greatest shear there.
  void PrintPartialLoading(float x) {
    const int number = FindSpecialLoadAt(input_.member, x);
    if (number == 0) return;
    const int opening = DescribeWebHoles(input_.member)[number - 1].load;
    for (int entry = analysis_.combinationCount; entry < std::ssize(analysis_.results); ++entry) {
      const WAnalysisResults& results = analysis_.results[entry];
      const std::vector<ListedEffect> shears = GetValuesAt(entry, &SpanCurves::shears, x);
      if (results.opening != opening || shears.empty()) continue;
      out_.Print("         |%7s %-7.7s|%17s|%13s    |%s\n", results.isLoadedOnLeft ? "LeftPL" : "RightPL",
                 results.texts->pattern, Force(shears.back().value), Moment(GetMomentAt(entry, x).value),
                 results.texts->name.empty() ? "" : " " + results.texts->name);
    }
  }

  const ReportInput& input_;
  ReportSection& out_;
  const WAnalysis& analysis_;
  const DesignCurves curves_;
  const int spans_;
  const float weight_;  // own weight per length in the combinations; 0 while no section is chosen
  std::vector<int> standing_, moving_;
};

}  // namespace

void WriteListingResultTables(const ReportInput& input, ReportSection& out) {
  ResultTables(input, out).Print();
}
