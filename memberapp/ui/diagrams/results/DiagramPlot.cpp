#include "memberapp/ui/diagrams/results/DiagramPlot.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/ui/Drawing.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/Deflection.h"
#include "member/model/DesignCases.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/PictureStyle.h"
#include "platform/core/Text.h"

namespace {

using Look = DiagramPlot::Curve::Look;

const Color Red = GetItemColour(ItemColour::Red), Blue = GetItemColour(ItemColour::Blue),
            Green = GetItemColour(ItemColour::Green), DarkGreen = GetItemColour(ItemColour::Green, Shade::Dark),
            Magenta = GetItemColour(ItemColour::Magenta);
constexpr Color Black = PictureColour::Black;
constexpr float NoValue = 0.001f;

// The data of each deflection curve, in the order of DeflectionCurve.
constexpr float MemberDiagramData::Deflection::*DeflectionValues[] = {&MemberDiagramData::Deflection::total,
                                                                      &MemberDiagramData::Deflection::live,
                                                                      &MemberDiagramData::Deflection::permanent};
constexpr DeflectionKind DeflectionKinds[] = {TotalDeflection, LiveDeflection, PermanentDeflection};

enum Governed { OfShear, OfPositiveMoment, OfNegativeMoment, OfDeflection };

const WAnalysis* AnalysisOf(const DiagramSource& source) {
  return source.hasAnalysis ? source.member.GetCurrentAnalysis() : nullptr;
}

const MemberDiagramData* FindRecord(const DiagramSource& source, int combination) {
  if (!AnalysisOf(source) || combination <= 0) return nullptr;
  const std::vector<MemberDiagramData>& records = AnalysisOf(source)->diagramData;
  const auto found = std::ranges::find(records, combination, &MemberDiagramData::comboNumber);
  return found == records.end() ? nullptr : &*found;
}

// Returns a number as reports write it. If it rounds to 0, it has no sign.
std::string Number(ReportUnit unit, float stored, TRUNCATION_STYLE zeros = TRUNCATION_STYLE::KeepZeros) {
  const int decimals = unit == ReportUnit::Size ? (IsMetric() ? 1 : 2) : ShowsPounds() ? 0 : 2;
  const double value = InReportUnit(unit, stored);
  return Trim(FormatNumber(std::abs(value) < 0.5 * std::pow(10, -decimals) ? 0 : value, decimals, zeros));
}

std::string OnCurve(ReportUnit unit, float stored) {
  return Number(unit, stored, TRUNCATION_STYLE::KeepOneDecimal);
}

// Writes the numbers of one legend so that they are aligned on the right.
class NumberColumn {
 public:
  NumberColumn(ReportUnit unit, std::initializer_list<float> values) : unit_(unit) {
    for (const float value : values) width_ = std::max(width_, Number(unit, value).size());
  }
  std::string operator()(float value) const { return Format("%*s", static_cast<int>(width_), Number(unit_, value)); }
  bool Differ(float a, float b) const { return Number(unit_, a) != Number(unit_, b); }

 private:
  ReportUnit unit_;
  size_t width_ = 0;
};

template <class Points>
std::pair<float, float> RangeOf(const Points& points) {
  std::pair<float, float> range{0, 0};
  for (const auto& point : points) range = {std::min(range.first, point.value), std::max(range.second, point.value)};
  return range;
}

// Returns the curve with an additional point wherever it crosses its axis.
std::vector<CurvePoint> WithCrossings(const std::vector<CurvePoint>& curve) {
  const auto [low, high] = RangeOf(curve);
  const float nothing = 1e-5f * std::max(-low, high);
  std::vector<CurvePoint> points;
  for (CurvePoint point : curve) {
    if (std::abs(point.value) <= nothing) point.value = 0;
    if (!points.empty() && points.back().value * point.value < 0) {
      const CurvePoint before = points.back();
      points.push_back({std::lerp(before.x, point.x, before.value / (before.value - point.value)), 0});
    }
    points.push_back(point);
  }
  return points;
}

class PlotMaker {
 public:
  PlotMaker(const DiagramSource& source, const DiagramChoice& choice)
      : source_(source),
        member_(source.member),
        governing_(source.governing),
        analysis_(AnalysisOf(source)),
        data_(GetShownCurves(source, choice.GetCombination())),
        critical_(&data_ == &governing_.curves),
        column_(governing_.isColumn),
        combination_(choice.GetCombination()),
        deflectionCurve_(choice.deflectionCurve) {}

  DiagramPlot plot;

  void Reactions() {
    SetHeading(LoadText(DiagramText::Reaction), ReportUnit::Force);
    const float largest = RangeOf(data_.reactions).second, smallest = RangeOf(data_.uplift).first;
    AddReactionArrows(data_.reactions, largest, column_ ? Blue : DarkGreen);
    AddReactionArrows(data_.uplift, smallest, column_ ? Green : Blue);
    if (column_) return ColumnReactionLegend(largest, smallest);
    const NumberColumn number(ReportUnit::Force, {largest, smallest});
    AddLine(LoadText(DiagramText::Maximum));
    AddLine(LoadText(DiagramText::Uplift) + number(smallest) + SuffixOfReaction(smallest), Blue);
    AddLine(LoadText(DiagramText::Bearing) + number(largest) + SuffixOfReaction(largest), Green);
  }

  void Shear() {
    SetHeading(LoadText(DiagramText::Shear), ReportUnit::Force);
    if (data_.shear.empty()) return;
    const bool byVolume = IsCanada() && member_.GetMaterialType() == MaterialType::Glulam;
    const auto [low, high] = RangeOf(data_.shear);
    const ShearPoint* governing = At(data_.shear, data_.criticalShear.index);
    const float design = governing ? governing->design : 0;
    const NumberColumn number(ReportUnit::Force, {low, high, design});
    const bool reduced = !column_ && governing && number.Differ(std::abs(design), std::max(-low, high));
    const bool ownCurve =
        !column_ && !member_.IsSteel() && (reduced || !AreEqual(data_.shear.front().design, data_.shear.front().value));

    plot.curves.push_back({CurveOf(data_.shear, &ShearPoint::value), Blue});
    if (ownCurve) plot.curves.push_back({CurveOf(data_.shear, &ShearPoint::design), Green, Look::Dotted});
    if (governing && !byVolume) MarkDesignShear(*governing, Red, true);
    for (const auto isMarked : {&PlotMaker::IsPointOfInterest, &PlotMaker::IsSupport})
      for (const ShearPoint& point : data_.shear) {
        if (!(this->*isMarked)(point.x) || (std::abs(point.value) <= 1e-4f * (high - low) && IsSupport(point.x)))
          continue;
        Mark(point.x, point.value, ReportUnit::Force, Blue);
        if (ownCurve) MarkDesignShear(point, Blue, false);
      }

    AddCombination(governing_.entries[OfShear], OfShear, Black);
    const std::string plus = LoadText(IsCanada() ? DiagramText::PositiveFactoredShear : DiagramText::PositiveShear);
    const std::string minus = LoadText(IsCanada() ? DiagramText::NegativeFactoredShear : DiagramText::NegativeShear);
    AddLine(plus + LoadText(DiagramText::Max) + number(high), Blue);
    AddLine(minus + LoadText(DiagramText::Max) + number(low), Blue);
    if (byVolume) {
      plot.note = LoadText(column_ ? DiagramText::ColumnShearByVolume : DiagramText::ShearByVolume);
    } else if (reduced) {
      AddLine(" " + plus.substr(1) + LoadText(DiagramText::DesignValue) + number(design), Green);
      plot.note = LoadText(governing_.greatestShearInSpan ? DiagramText::ShearInSpan : DiagramText::ReducedShear);
    }
  }

  void Bending() {
    SetHeading(LoadText(DiagramText::Bending), ReportUnit::Moment);
    if (IsCanada() && !column_) AddLine(LoadText(DiagramText::FactoredLoads));
    const float high = RangeOf(data_.momentPositive).second, low = RangeOf(data_.momentNegative).first;
    const NumberColumn number(ReportUnit::Moment, {high, low});
    for (const auto* moments : {&data_.momentPositive, &data_.momentNegative})
      plot.curves.push_back(
          {CurveOf(*moments, &CurvePoint::value), moments == &data_.momentPositive ? Blue : DarkGreen, Look::Faint});
    Moments(OfPositiveMoment, high, number);
    Moments(OfNegativeMoment, low, number);
    for (const auto* moments : {&data_.momentPositive, &data_.momentNegative}) MarkMoments(WithCrossings(*moments));
  }

  void Deflection() {
    constexpr int prefixes[] = {DiagramText::TotalCurve, DiagramText::LiveCurve, DiagramText::PermanentCurve};
    const auto curve = static_cast<size_t>(deflectionCurve_);
    SetHeading(LoadText(prefixes[curve]) + LoadText(DiagramText::Deflection), ReportUnit::Size);
    if (const WAnalysisResults* results = critical_ ? nullptr : ResultsOf(combination_);
        results && (results->noDeflection || results->isFire))
      return AddLine(LoadText(DiagramText::NotChecked));
    if (data_.deflection.empty()) return;

    // Each curve has its own governing combination.
    const int own = governing_.deflectionEntries[curve];
    const int entry = !critical_ ? combination_ : own > 0 ? own : governing_.entries[OfDeflection];

    const bool cambered = IsOnlyLiveDeflectionKnown(source_);
    if (!cambered || deflectionCurve_ == DeflectionCurve::Live) {
      std::vector<CurvePoint> points = CurveOf(data_.deflection, DeflectionValues[curve]);
      MarkDeflections(points, FindCriticalDeflection(points, entry, deflectionCurve_));
      if (!HasFirst(static_cast<Cantilevers>(data_.cantileverCode))) points.insert(points.begin(), CurvePoint());
      plot.curves.push_back({std::move(points), Blue, Look::Plain});
    }

    AddCombination(entry, OfDeflection, Black);
    const float live = CriticalOf(DeflectionCurve::Live), total = CriticalOf(DeflectionCurve::Total),
                permanent = CriticalOf(DeflectionCurve::Permanent);
    const NumberColumn number(ReportUnit::Size, {live, total, permanent});
    if (source_.deflectionValues) {
      AddLine(LoadText(DiagramText::CriticalLive) + number(live));
      AddLine(LoadText(DiagramText::CriticalTotal) + number(total));
      if (IsCanada()) AddLine(LoadText(DiagramText::CriticalPermanent) + number(permanent));
    } else {
      AddLine(LoadText(DiagramText::ValuesInDesignCheck));
    }
    if (IsUSA()) AddDeflectionRules(entry, cambered);
  }

  void LoadEnvelope() {
    SetHeading(LoadText(DiagramText::LoadEnvelope), ReportUnit::LineLoad);
    if (!source_.settings.analysis.ManualSelfWeight) AddLine(LoadText(DiagramText::WithoutSelfWeight));
    WLoadArray loads;
    for (size_t span = 0; span < std::min(data_.memberLoads.size(), data_.reactions.size()); ++span)
      for (const MemberLoad& part : data_.memberLoads[span]) {
        WLoad load;
        const WDistribution kind = DistributionOf(DistributionIndex(part.distribution));
        if (part.distribution == LoadCode::Axial) continue;
        const bool concentrated = kind == WDistribution::Point || kind == WDistribution::Moment;
        const float sign = kind == WDistribution::Moment ? -1 : 1;  // moments have the opposite sign in the analysis
        load.SetMemberLoadType(WMemberLoadType::Dead);
        load.SetDistribution(kind == WDistribution::Area ? WDistribution::Line : kind);
        load.SetMagnitudes(sign * part.startMagnitude, sign * (concentrated ? part.startMagnitude : part.endMagnitude));
        load.SetStart(Place(data_.reactions[span].x) + part.start);
        load.SetEnd(Place(data_.reactions[span].x) + part.end);
        loads.AddCopy(load);
      }
    constexpr WMemberLoadType all[] = {WMemberLoadType::Dead};
    plot.loads = SortIntoRows(loads, all, {.length = data_.length, .combine = true});
    if (const WAnalysisResults* results = ResultsOf(combination_); results && column_)
      plot.axialLoad = -results->axialForce;
  }

 private:
  template <class Point>
  static const Point* At(const std::vector<Point>& points, int index) {
    return index >= 0 && index < std::ssize(points) ? &points[index] : nullptr;
  }
  template <class Point>
  std::vector<CurvePoint> CurveOf(const std::vector<Point>& points, float Point::*value) const {
    std::vector<CurvePoint> curve;
    for (const Point& point : points) curve.push_back({Place(point.x), point.*value});
    return curve;
  }

  float Place(float share) const { return share * data_.length; }
  static bool IsAt(float place, float other) {
    return std::abs(place - other) < ToInternalLength(1, Metric, Scale::Millimetre);
  }
  bool IsPointOfInterest(float share) const {
    return std::ranges::any_of(governing_.pointsOfInterest, [&](float place) { return IsAt(Place(share), place); });
  }
  bool IsSupport(float share) const {
    return std::ranges::any_of(data_.reactions, [&](const auto& at) { return IsAt(Place(share), Place(at.x)); });
  }

  void SetHeading(const std::string& name, ReportUnit unit) { plot.heading = name + " [" + GetUnitText(unit) + "]"; }
  void AddLine(std::string text, Color colour = Black) { plot.legend.push_back({std::move(text), colour}); }

  // Adds a mark, unless the same text is already there.
  void Mark(float share, float value, ReportUnit unit, Color colour, bool critical = false) {
    const DiagramPlot::Mark mark{{Place(share), value}, OnCurve(unit, value), colour, critical};
    const auto same = [&](const DiagramPlot::Mark& other) {
      return other.text == mark.text && IsAt(other.at.x, mark.at.x);
    };
    if (std::ranges::none_of(plot.marks, same)) plot.marks.push_back(mark);
  }

  void MarkDesignShear(const ShearPoint& point, Color colour, bool critical) {
    const size_t before = plot.marks.size();
    Mark(point.x, column_ ? point.value : point.design, ReportUnit::Force, colour, critical);
    if (plot.marks.size() > before) plot.marks.back().inner = !column_ && !AreEqual(point.design, point.value);
  }

  const WAnalysisResults* ResultsOf(int entry) const { return analysis_ ? At(analysis_->results, entry) : nullptr; }
  // Returns the number by which reports name a load combination. Files of older programs don't contain the
  // combinations: there `entry` is already this number.
  int NumberOf(int entry) const {
    const auto* combination = governing_.FindCombination(entry);
    return combination ? combination->number : entry;
  }
  std::string Suffix(int entry) const {
    return critical_ && entry > 0 ? Format(" (%s%d)", LoadText(DiagramText::ShortCombination), NumberOf(entry)) : "";
  }

  void AddCombination(int entry, Governed what, Color colour) {
    if (!critical_ || entry <= 0) return;
    std::string caption = Format("%d", NumberOf(entry));
    if (const auto* combination = governing_.FindCombination(entry))
      caption += ": " + (what == OfDeflection && !combination->serviceName.empty() ? combination->serviceName
                                                                                   : combination->name);
    const std::string brief = LoadText(DiagramText::ShortCombination) + caption;
    plot.legend.push_back({column_ ? brief : LoadText(DiagramText::Combination) + caption, colour, brief});
  }

  // --- The diagram of reactions ---

  void AddReactionArrows(const std::vector<MemberDiagramData::Reaction>& reactions, float extreme, Color colour) {
    for (const MemberDiagramData::Reaction& at : reactions)
      if (std::abs(at.value) > NoValue)
        plot.reactions.push_back(
            {{Place(at.x), at.value}, Number(ReportUnit::Force, at.value), colour, AreEqual(at.value, extreme)});
  }

  // Returns a text like " (LC #5)" for the load combination that causes a reaction. If several supports
  // have the same reaction, the last one counts.
  std::string SuffixOfReaction(float value) const {
    const bool down = value > 0;
    const auto& reactions = down ? governing_.curves.reactions : governing_.curves.uplift;
    const std::vector<int>& entries = down ? governing_.reactionEntries : governing_.upliftEntries;
    int entry = -1;
    for (size_t i = 0; std::abs(value) > NoValue && i < std::min(reactions.size(), entries.size()); ++i)
      if (AreEqual(reactions[i].value, value)) entry = entries[i];
    return Suffix(entry);
  }

  void ColumnReactionLegend(float largest, float smallest) {
    plot.bearing = data_.bearing;
    plot.uplift = data_.upliftForce;
    const NumberColumn number(ReportUnit::Force, {largest, smallest, plot.bearing, plot.uplift});
    const auto addSide = [&](int sign, const auto& reactions, float most, float opposite, Color colour) {
      if (std::abs(most) <= NoValue) return;
      AddLine(LoadText(sign) + LoadText(DiagramText::Max) + number(most) + SuffixOfReaction(most), colour);
      const float least = std::ranges::min(reactions, {}, [](const auto& at) { return std::abs(at.value); }).value;
      if (std::abs(least) > NoValue && std::abs(opposite) <= NoValue)
        AddLine(LoadText(sign) + LoadText(DiagramText::Min) + number(least), colour);
    };
    addSide(DiagramText::PositiveReaction, data_.reactions, largest, smallest, Blue);
    addSide(DiagramText::NegativeReaction, data_.uplift, smallest, largest, Green);
    if (plot.bearing > NoValue)
      AddLine(LoadText(DiagramText::Bearing) + number(plot.bearing) + Suffix(governing_.axialEntries[0]), Magenta);
    if (plot.uplift < -NoValue)
      AddLine(LoadText(DiagramText::Uplift) + number(plot.uplift) + Suffix(governing_.axialEntries[1]), Red);
  }

  // --- The diagram of bending moments ---

  // Adds the moments of one sign: the curve of the combination that governs this
  // sign, without its parts of the other sign.
  void Moments(Governed which, float extreme, const NumberColumn& number) {
    if (std::abs(extreme) <= GetTolerance(Quantity::Moment, StoredUnitSystem)) return;
    const bool positive = which == OfPositiveMoment;
    const std::vector<CurvePoint>& moments = positive ? data_.momentPositive : data_.momentNegative;
    std::vector<CurvePoint> own = WithCrossings(CurveOf(moments, &CurvePoint::value));
    for (CurvePoint& point : own) point.value = positive ? std::max(point.value, 0.0f) : std::min(point.value, 0.0f);
    plot.curves.push_back({std::move(own), positive ? Blue : DarkGreen});

    const CurvePoint* design =
        At(moments, (positive ? data_.criticalMomentPositive : data_.criticalMomentNegative).index);
    if (design) Mark(design->x, design->value, ReportUnit::Moment, Red, true);
    constexpr int symbols[2][2] = {{DiagramText::NegativeMoment, DiagramText::NegativeFactoredMoment},
                                   {DiagramText::PositiveMoment, DiagramText::PositiveFactoredMoment}};
    const std::string symbol = LoadText(symbols[positive][IsCanada()]);
    const Color colour = positive ? Blue : Green;
    AddCombination(governing_.entries[which], which, positive ? Black : Green);
    AddLine(symbol + LoadText(DiagramText::Max) + number(extreme), colour);
    if (!design || !number.Differ(extreme, design->value)) return;
    AddLine(symbol + LoadText(DiagramText::DesignValue) + number(design->value), colour);
    if (IsCanada() && !column_ && member_.GetMaterialType() == MaterialType::Glulam)
      plot.note = LoadText(DiagramText::ReducedMoment);
  }

  // Marks points of interest and points of contraflexure. The ends of the member don't
  // count, nor stretches where the moment is zero.
  void MarkMoments(const std::vector<CurvePoint>& points) {
    for (const CurvePoint& point : points)
      if (IsPointOfInterest(point.x)) Mark(point.x, point.value, ReportUnit::Moment, Blue);
    for (size_t i = 1; !column_ && i + 1 < points.size(); ++i) {
      const bool inside = !IsAt(Place(points[i].x), 0) && !IsAt(Place(points[i].x), data_.length);
      if (inside && points[i].value == 0 && (points[i - 1].value != 0 || points[i + 1].value != 0))
        Mark(points[i].x, 0, ReportUnit::Moment, Green);
    }
  }

  // --- The diagram of deflections ---

  // Returns a deflection with the sign that is shown. In some editions the downward deflection of beams is positive.
  float ShownDeflection(float value) const {
    return column_ ? std::abs(value) : GetEdition().signedDeflections ? -value : value;
  }

  // Returns the length for the deflection limit at this place: the span, or twice the cantilever.
  float GetLimitLength(float place) const {
    const auto cantilevers = static_cast<Cantilevers>(data_.cantileverCode);
    for (size_t end = 1; end < data_.reactions.size(); ++end) {
      const bool last = end + 1 == data_.reactions.size();
      if (place > Place(data_.reactions[end].x) && !last) continue;
      const bool free = (end == 1 && HasFirst(cantilevers)) || (last && HasLast(cantilevers));
      return Place(data_.reactions[end].x - data_.reactions[end - 1].x) * (free ? 2.0f : 1.0f);
    }
    return data_.length;
  }

  // Returns the critical point of a curve. If its combination governs the deflection check, this is the checked point.
  // Otherwise it is where the deflection is largest for its span.
  const CurvePoint& FindCriticalDeflection(const std::vector<CurvePoint>& points, int entry,
                                           DeflectionCurve curve) const {
    const auto index = static_cast<size_t>(curve);
    const float checked = governing_.deflections[DeflectionKinds[index]];
    if (entry == governing_.deflectionEntries[index])
      return *std::ranges::min_element(points, {}, [&](CurvePoint at) { return std::abs(at.value - checked); });
    return *std::ranges::max_element(points, {},
                                     [&](CurvePoint at) { return std::abs(at.value) / GetLimitLength(at.x); });
  }

  float CriticalOf(DeflectionCurve curve) const {
    const auto index = static_cast<size_t>(curve);
    if (critical_) return ShownDeflection(governing_.deflections[DeflectionKinds[index]]);
    const std::vector<CurvePoint> points = CurveOf(data_.deflection, DeflectionValues[index]);
    return ShownDeflection(FindCriticalDeflection(points, combination_, curve).value);
  }

  // Marks the critical point and the ends. The curve has 26 points in each span. Only every fifth of them is marked,
  // which leaves room for the values next to the marks.
  void MarkDeflections(const std::vector<CurvePoint>& points, const CurvePoint& criticalPoint) {
    const auto mark = [&](const CurvePoint& at, bool critical) {
      const auto same = [&](const DiagramPlot::Mark& other) { return IsAt(other.at.x, at.x); };
      if (IsNearZero(at.value) || std::ranges::any_of(plot.marks, same)) return;
      plot.marks.push_back({at, source_.deflectionValues ? Number(ReportUnit::Size, ShownDeflection(at.value)) : "",
                            critical ? Red : Blue, critical, critical});
    };
    mark(criticalPoint, true);
    mark(points.back(), false);
    if (HasFirst(static_cast<Cantilevers>(data_.cantileverCode))) mark(points.front(), false);
    for (size_t i = 0; i < points.size(); ++i)
      if (i % 26 % 5 == 2) mark(points[i], false);
  }

  std::optional<bool> IsShortTerm(int entry) const {
    if (!critical_) return ResultsOf(entry) ? std::optional(ResultsOf(entry)->flags.IsShortTerm()) : std::nullopt;
    const auto* combination = governing_.FindCombination(entry);
    return combination ? std::optional(combination->isShortTerm) : std::nullopt;
  }

  void AddDeflectionRules(int entry, bool cambered) {
    const std::optional<bool> isShortTerm = IsShortTerm(entry);
    if (!isShortTerm) return;
    const WSSettings& settings = source_.settings;
    const bool creepsTwice = member_.IsCLT() || (IsUSA() && !member_.data.dryService[0]);
    const float creep = *isShortTerm ? 1 : GetCreepFactor(settings.gravity, settings.analysis, creepsTwice);
    AddLine(FormatNumbered(LoadText(DiagramText::TotalDeflectionRule), Format("%.2f", creep)));
    if (!column_ && !cambered && IsUSDryServiceCase(member_, source_.settings.analysis))
      plot.note = LoadText(DiagramText::IbcDeflection);
    if (!critical_ && data_.shortDescription != data_.description) AddLine(data_.shortDescription);
  }

  const DiagramSource& source_;
  const WMember& member_;
  const GoverningDiagrams& governing_;
  const WAnalysis* analysis_;
  const MemberDiagramData& data_;
  const bool critical_, column_;
  const int combination_;
  const DeflectionCurve deflectionCurve_;
};

}  // namespace

const MemberDiagramData& GetShownCurves(const DiagramSource& source, int combination) {
  const MemberDiagramData* record = FindRecord(source, combination);
  return record ? *record : source.governing.curves;
}

std::vector<std::string> ListLoadCombinations(const DiagramSource& source) {
  std::vector<std::string> entries{LoadText(DiagramText::CriticalResults)};
  const WAnalysis* analysis = AnalysisOf(source);
  for (int n = 1; analysis && n < analysis->combinationCount; ++n) {
    // Combinations are numbered as in reports and legends: all positions of a
    // moving load share the number of the first.
    std::string& entry = entries.emplace_back();
    if (const MemberDiagramData* record = FindRecord(source, n))
      entry = Format("%d: %s", analysis->results[n].displayNumber,
                     record->listLabel.empty() ? record->description : record->listLabel);
  }
  return entries;
}

bool IsOnlyLiveDeflectionKnown(const DiagramSource& source) {
  return source.member.data.cambered && source.member.IsCamberAllowed(source.settings.gravity);
}

DiagramPlot DescribeDiagram(DiagramKind kind, const DiagramSource& source, const DiagramChoice& choice) {
  constexpr void (PlotMaker::*makers[])() = {&PlotMaker::Reactions, &PlotMaker::Shear, &PlotMaker::Bending,
                                             &PlotMaker::Deflection, &PlotMaker::LoadEnvelope};
  PlotMaker maker(source, choice);
  (maker.*makers[static_cast<size_t>(kind)])();
  return std::move(maker.plot);
}
