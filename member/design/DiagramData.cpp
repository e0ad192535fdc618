#include "member/design/DiagramData.h"

#include <algorithm>
#include <cmath>

#include "analysis/Arrangement.h"
#include "common/units/Tolerances.h"
#include "member/checks/Fire.h"
#include "member/checks/ijoist/reinforcement/ReinforcedCurves.h"
#include "member/checks/shared/Deflection.h"
#include "member/checks/shared/SpanGeometry.h"

namespace {

constexpr float Visible = 0.00001f;

struct Place {
  Place(int entry, int span, int point, float ratio) : entry(entry), span(span), point(point), ratio(ratio) {}
  Place(int entry, const CriticalPlace& at) : Place(entry, at.span, at.point, at.ratio) {}
  int entry, span, point;
  float ratio;
};

// Makes the diagrams of reactions, shear, moments and deflections for one candidate. Each diagram may show another
// load combination than the other diagrams.
class DiagramMaker {
 public:
  DiagramMaker(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results)
      : run_(run), candidate_(candidate), results_(results), length_(run.member.Length()) {
    data_.length = length_ * run.member.slopeCosine;  // positions are in plan, as in the input
    data_.endCondition = static_cast<int>(run.member.endConditions);
    if (!run.member.spans.empty()) {
      if (run.member.spans.front().freeStart) data_.cantileverCode |= 1;
      if (run.member.spans.back().freeEnd) data_.cantileverCode |= 2;
    }
  }

  void AddReactions(const std::vector<WeightedPoint>& reactions) {
    for (size_t i = 0; i < reactions.size(); ++i) {
      const float value = reactions[i].Total(candidate_.weight);
      AddReaction(i, std::max(value, 0.0f), std::min(value, 0.0f));
    }
  }
  void AddReaction(size_t support, float downward, float uplift) {
    const float x = run_.member.supports[support].location / length_;
    data_.reactions.push_back({x, downward});
    data_.uplift.push_back({x, uplift});
  }

  // Adds the shear curve of the combination that governs at `place`. The check omits loads near a support, so near
  // supports the curve shows the reduced design shear.
  void AddShear(const Place& place) {
    if (place.entry < 0) return;
    const Candidate checked = GetCheckedSection(place.entry);
    for (int span = 0; span < SpanCount(); ++span) {
      const std::vector<WeightedPoint>& shears = run_.curves[place.entry].spans[span].shears;
      if (shears.empty()) continue;
      if (span == place.span) data_.criticalShear = {static_cast<int>(data_.shear.size()) + place.point, place.ratio};
      const auto [left, right] = CurrentRules().GetDesignShears(run_, checked, place.entry, span, results_);
      const bool leftReduced = left < std::fabs(shears.front().Total(candidate_.weight));
      const bool rightReduced = right < std::fabs(shears.back().Total(candidate_.weight));
      const float from = GetShearSectionDistance(run_, checked, results_, span, false);
      const float to = run_.member.spans[span].length - GetShearSectionDistance(run_, checked, results_, span, true);
      for (const WeightedPoint& point : shears) {
        const float value = point.Total(candidate_.weight);
        const float most = leftReduced && point.x <= from ? left : rightReduced && point.x >= to ? right : INFINITY;
        data_.shear.push_back({PositionOf(span, point.x), value, std::clamp(value, -most, most)});
      }
      if (span == place.span && place.entry == results_.shear.entry)
        MarkCheckedShear(data_.shear.size() - shears.size());
    }
  }

  bool HasMoment(int entry, float sign) const {
    return std::ranges::any_of(run_.curves[entry].spans, [&](const SpanCurves& span) {
      return std::ranges::any_of(span.moments,
                                 [&](const WeightedPoint& at) { return sign * at.Total(candidate_.weight) > Visible; });
    });
  }
  void AddMoments(const Place& place, const BendingResults::Sign& checked, std::vector<CurvePoint>& curve,
                  MemberDiagramData::Critical& critical) const {
    if (place.entry < 0) return;
    for (int span = 0; span < SpanCount(); ++span) {
      if (span == place.span) critical = {static_cast<int>(curve.size()) + place.point, place.ratio};
      for (const WeightedPoint& point : run_.curves[place.entry].spans[span].moments)
        curve.push_back({PositionOf(span, point.x), point.Total(candidate_.weight)});
    }
    if (place.entry != checked.entry || place.span != checked.span) return;
    // The check may have used a place between two points of the curve, such as the inner end of a notch or a change of
    // load duration. The curve then gets another point for the checked moment.
    const float moment = checked.moment + checked.selfWeightMoment;
    if (AreEqual(curve[critical.index].value, moment)) return;
    for (const int next : {critical.index, critical.index + 1}) {
      if (next < 1 || next >= std::ssize(curve)) continue;
      const CurvePoint before = curve[next - 1], after = curve[next];
      if ((moment - before.value) * (moment - after.value) >= 0) continue;
      const float share = (moment - before.value) / (after.value - before.value);
      curve.insert(curve.begin() + next, {std::lerp(before.x, after.x, share), moment});
      critical.index = next;
      return;
    }
  }
  void AddPositiveMoments(const Place& place) {
    AddMoments(place, results_.bending.sign[0], data_.momentPositive, data_.criticalMomentPositive);
  }
  void AddNegativeMoments(const Place& place) {
    AddMoments(place, results_.bending.sign[1], data_.momentNegative, data_.criticalMomentNegative);
  }

  void AddDeflections(const Place& place) {
    if (place.entry < 0) return;
    data_.deflection = MakeDeflections(place.entry);
    int first = 0;
    for (int span = 0; span < place.span; ++span)
      first += static_cast<int>(run_.curves[place.entry].spans[span].deflections.size()) + 1;
    data_.criticalDeflection = {first + place.point, place.ratio};
  }
  // Replaces deflections of one kind by those of the combination in which they are greatest.
  void TakeDeflections(float MemberDiagramData::Deflection::*kind, int entry) {
    if (entry < 0) return;
    const std::vector<MemberDiagramData::Deflection> worst = MakeDeflections(entry);
    for (size_t i = 0; i < std::min(worst.size(), data_.deflection.size()); ++i)
      data_.deflection[i].*kind = worst[i].*kind;
  }

  void AddCaptions(int slot, int entry) {
    if (entry < 0) return;
    const WAnalysisResults& combination = run_.Combination(entry);
    data_.captions[slot] = combination.texts->longName.empty() ? combination.texts->name : combination.texts->longName;
  }

  MemberDiagramData data_;

 private:
  // Makes `criticalShear` mark the point whose shear was checked. Before this call, the marked point may have another
  // shear force than the checked one: that happens if loads near a support act in opposite directions.
  void MarkCheckedShear(size_t first) {
    const float checked = results_.shear.force;
    int& index = data_.criticalShear.index;
    if (run_.member.service.IsTurned() || std::fabs(std::fabs(data_.shear[index].design) - checked) <= 0.002f * checked)
      return;
    const auto nearest =
        std::ranges::min_element(data_.shear.begin() + first, data_.shear.end(), {},
                                 [&](const ShearPoint& at) { return std::fabs(std::fabs(at.value) - checked); });
    nearest->design = std::copysign(checked, nearest->value);
    index = static_cast<int>(nearest - data_.shear.begin());
  }
  // Returns the section that the shear check used. In a fire that is the charred one, whose smaller
  // depth moves the check closer to the support.
  Candidate GetCheckedSection(int entry) const {
    FireResults fire = results_.fire;
    const bool charred = run_.Combination(entry).isFire && fire.sectionComputed && fire.passed;
    return charred ? MakeCharredCandidate(run_, candidate_, fire) : candidate_;
  }
  int SpanCount() const { return static_cast<int>(run_.member.spans.size()); }
  // Returns the deflection curve. Each span ends with an additional point: it has no deflection at a support, and
  // repeats the last deflection at a free end.
  std::vector<MemberDiagramData::Deflection> MakeDeflections(int entry) const {
    std::vector<MemberDiagramData::Deflection> curve;
    for (int span = 0; span < SpanCount(); ++span) {
      MemberDiagramData::Deflection last;
      const DeflectionRule rule = CurrentRules().GetDeflectionRule(run_, candidate_, entry, span);
      for (const WeightedDeflection& point : GetDeflectionsOfReinforcedJoist(run_, candidate_, results_, entry, span)) {
        Deflections at = rule.stiffness > 0 ? GetDeflections(run_, point, candidate_.weight, rule) : Deflections();
        if (run_.member.deflection.cambered) at.total = at.permanent = 0;
        last = {PositionOf(span, point.x), at.total, at.live, at.permanent};
        curve.push_back(last);
      }
      const bool free = run_.member.spans[span].freeEnd || (span == SpanCount() - 1 && data_.endCondition == 2);
      curve.push_back(free ? last : MemberDiagramData::Deflection{PositionOf(span, run_.member.spans[span].length)});
    }
    return curve;
  }
  float PositionOf(int span, float x) const { return (run_.member.spans[span].start + x) / length_; }

  const DesignRun& run_;
  const Candidate& candidate_;
  const MemberDesignData& results_;
  const float length_;
};

}  // namespace

MemberDiagramData MakeDiagramData(const DesignRun& run, const Candidate& candidate, int entry,
                                  const MemberDesignData& results) {
  DiagramMaker maker(run, candidate, results);
  const WAnalysisResults& combination = run.Combination(entry);
  maker.data_.comboNumber = combination.comboNumber;
  maker.data_.description = combination.texts->name;
  maker.data_.listLabel = combination.texts->longName;
  maker.data_.shortDescription = combination.texts->serviceName;
  for (int slot = 0; slot < 4; ++slot) maker.AddCaptions(slot, entry);
  if (run.analysis->axialLoadPresent) {
    const float compression = -run.curves[entry].axialForce.Total(candidate.weight);
    (compression > 0 ? maker.data_.bearing : maker.data_.upliftForce) = compression;
  }
  if (!run.analysis->bendingLoadPresent) return std::move(maker.data_);
  const CriticalPlaces critical = entry < std::ssize(results.critical) ? results.critical[entry] : CriticalPlaces();
  maker.AddReactions(run.curves[entry].reactions);
  // If the standard doesn't permit a notch, the member fails in shear with the same ratio everywhere. The diagram
  // then marks the place that the check chose.
  const ShearResults& shear = results.shear;
  maker.AddShear(entry == shear.entry ? Place(entry, shear.span, shear.point, shear.ratio)
                                      : Place(entry, critical.shear));
  if (maker.HasMoment(entry, 1)) maker.AddPositiveMoments({entry, critical.moment[0]});
  if (maker.HasMoment(entry, -1)) maker.AddNegativeMoments({entry, critical.moment[1]});
  maker.AddDeflections({entry, critical.deflection});
  for (const SpanLoads& span : combination.loads) {
    std::vector<MemberLoad>& loads = maker.data_.memberLoads.emplace_back(span.onSpan);
    loads.insert(loads.end(), span.onSupports.begin(), span.onSupports.end());
    const float cosine = run.member.slopeCosine;
    const OXRDesignCode standard = IsCanada() ? OXRDesignCode::CSA : OXRDesignCode::TQR;
    for (MemberLoad& load : loads) {
      load.start *= cosine;
      load.end *= cosine;
      if (load.end > load.start && GoesWithSlope(LoadTypeIndex(load.loadType), standard))
        load.startMagnitude /= cosine, load.endMagnitude /= cosine;
    }
  }
  return std::move(maker.data_);
}

namespace {

// Returns the combination with the greatest compression or uplift at the base of a column, or -1 for none.
int FindAxialEntry(const DesignRun& run, float weight, float sign) {
  int greatest = -1;
  float most = Visible;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry)
    if (const float force = -sign * run.curves[entry].axialForce.Total(weight); force > most)
      most = force, greatest = entry;
  return greatest;
}

void AddLegend(const DesignRun& run, float weight, GoverningDiagrams& diagrams) {
  const WAnalysis& analysis = *run.analysis;
  for (const SupportReactions& at : analysis.supports) {
    diagrams.reactionEntries.push_back(at.maximumEntry);
    diagrams.upliftEntries.push_back(at.upliftEntry);
  }
  diagrams.axialEntries = {FindAxialEntry(run, weight, 1), FindAxialEntry(run, weight, -1)};
  diagrams.greatestShearInSpan = analysis.greatestShearInSpan;
  const auto add = [&](int entry) {
    if (entry <= 0 || diagrams.FindCombination(entry)) return;
    const WAnalysisResults& one = run.Combination(entry);
    diagrams.combinations.push_back(
        {entry, one.displayNumber, one.texts->name, one.texts->serviceName, one.flags.IsShortTerm()});
  };
  std::ranges::for_each(diagrams.entries, add);
  std::ranges::for_each(diagrams.deflectionEntries, add);
  std::ranges::for_each(diagrams.reactionEntries, add);
  std::ranges::for_each(diagrams.upliftEntries, add);
  std::ranges::for_each(diagrams.axialEntries, add);
}

}  // namespace

GoverningDiagrams CollectGoverningDiagrams(const DesignRun& run, const Candidate& candidate,
                                           const MemberDesignData& results) {
  GoverningDiagrams diagrams;
  diagrams.isColumn = run.member.service.IsVertical();
  DiagramMaker maker(run, candidate, results);
  const auto& sign = results.bending.sign;
  const DeflectionResults& deflection = results.deflection;
  if (run.analysis->axialLoadPresent) {
    maker.data_.bearing = run.analysis->axial.maximum;
    maker.data_.upliftForce = run.analysis->axial.uplift;
  }
  if (run.analysis->bendingLoadPresent) {
    for (size_t i = 0; i < run.analysis->supports.size(); ++i)
      maker.AddReaction(i, run.analysis->supports[i].maximum, run.analysis->supports[i].uplift);
    maker.AddShear({results.shear.entry, results.shear.span, results.shear.point, results.shear.ratio});
    maker.AddPositiveMoments({sign[0].entry, sign[0].span, sign[0].point, sign[0].ratio});
    maker.AddNegativeMoments({sign[1].entry, sign[1].span, sign[1].point, sign[1].ratio});
    maker.AddDeflections({deflection.entry, deflection.span, deflection.point, deflection.ratio});
    using Deflection = MemberDiagramData::Deflection;
    maker.TakeDeflections(&Deflection::total, deflection.worst[TotalDeflection].entry);
    maker.TakeDeflections(&Deflection::live, deflection.worst[LiveDeflection].entry);
    maker.TakeDeflections(&Deflection::permanent, deflection.worst[PermanentDeflection].entry);
  }
  diagrams.entries = {results.shear.entry, sign[0].entry, sign[1].entry, deflection.entry};
  for (int slot = 0; slot < 4; ++slot) maker.AddCaptions(slot, diagrams.entries[slot]);
  for (int kind : {LiveDeflection, TotalDeflection, PermanentDeflection})
    diagrams.deflections[kind] = deflection.worst[kind].value;
  diagrams.deflectionEntries = {deflection.worst[TotalDeflection].entry, deflection.worst[LiveDeflection].entry,
                                deflection.worst[PermanentDeflection].entry};
  diagrams.deflectionRatio = deflection.ratio;
  for (const LOAD& point : run.analysis->pointsOfInterest) diagrams.pointsOfInterest.push_back(point.start);
  diagrams.curves = std::move(maker.data_);
  AddLegend(run, candidate.weight, diagrams);
  return diagrams;
}
