#include "member/checks/csa/Shear.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionRules.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Messages.h"
#include "member/checks/csa/ShearSections.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/csa/Stability.h"
#include "member/checks/csa/Steel.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/NetSection.h"
#include "member/checks/shared/SectionValues.h"

namespace {

using Factors = ModificationFactors;
constexpr float Rounding = 0.001f;
constexpr float LargestNotch = 0.25f;     // share of the depth
constexpr float LargestSimpleVolume = 2;  // m3; smaller glulam beams may be judged by Vr
constexpr float phi = 0.9f;

float RatioOf(float demand, float resistance) {
  if (demand <= 0) return 0;
  return resistance > 0 ? demand / resistance : NoResistance;
}

// Returns the length up to which a notch on the compression face counts as short, O86 7.5.7.4. A short notch reduces
// the shear resistance of glulam less than a long one of the same depth.
float ShortNotchReach(float depth, float notch, int edition) {
  return edition >= 2019 ? depth - notch : depth;
}

float SizeFactor(const CSACase& design) {
  const Candidate& candidate = design.candidate.AsBuilt();
  const float width = candidate.PlyWidth(), depth = candidate.section.d;
  if (candidate.IsLumber()) return design.LumberSizeFactor();
  if (design.IsGlulamAsLumber()) return CSALaminationSizeFactor(GetSizeAsLumber(design.run.member.service, candidate));
  if (design.IsFlatGlulam() && !HasWeakAxisProperties(&candidate.material)) return CSALaminationSizeFactor(depth);
  return IsThinGlulam(candidate) ? CSALaminationSizeFactor(std::max(width, depth)) : 1;
}

float SystemFactor(const CSACase& design) {
  return design.candidate.Is(MaterialType::SCL) ? 1 : design.SystemFactor(Factors::BendingAndShear);
}

// Returns the shear strength Fv: the specified strength, multiplied by its factors.
float Strength(const CSACase& design, float duration) {
  return design.ShearStrength() * duration * SystemFactor(design) * design.ServiceFactor(Factors::Shear) *
         design.FireFactor();
}

float ResistShearOfArea(const CSACase& design, float duration, float area) {
  return design.ResistanceFactor(phi) * Strength(design, duration) * area * 2 / 3 * SizeFactor(design);
}

// Returns the total load on the beam without load factors.
TermPart AddUpLoads(const DesignRun& run, int entry, float weight) {
  const CombinationCurves& curves = run.curves[entry];
  TermPart loads;
  float ownWeight = 0;
  for (int span = 0; span < std::ssize(curves.spans); ++span) {
    const std::vector<TermPart>& parts = CSACurveByTerm(run, entry, LoadEffect::Shear, span);
    const std::vector<WeightedPoint>& shears = curves.spans[span].shears;
    if (shears.empty()) continue;
    loads.standard += parts.front().standard - parts.back().standard;
    loads.lasting += parts.front().lasting - parts.back().lasting;
    ownWeight += shears.front().ownWeight - shears.back().ownWeight;
  }
  loads.lasting += ownWeight * weight / curves.deadFactor;
  return loads;
}

const WholeBeamShear& GetWholeBeamShear(const DesignRun& run, const Candidate& candidate, int entry) {
  const float weight = candidate.weight;
  const CombinationCurves& curves = run.curves[entry];
  WholeBeamShear& whole = curves.wholeBeamShear;
  if (whole.weight == weight) return whole;
  float load = 0;
  for (const SpanCurves& span : curves.spans)
    if (!span.shears.empty()) load += span.shears.front().Total(weight) - span.shears.back().Total(weight);
  load = std::fabs(load);
  // If the loads cancel each other, their sum `load` (Wf) is 0, and the largest shear replaces it. The ratio Wf / Wr
  // stays the same, since CV, and so Wr, is proportional to Wf.
  if (load < Rounding)
    for (const SpanCurves& span : curves.spans)
      for (const WeightedPoint& point : span.shears) load = std::max(load, std::fabs(point.Total(weight)));
  whole = {weight, load, CSAShearLoadCoefficient(curves.spans, weight, load, run.member.Length())};
  if (!CSAFixedDuration(run, candidate, entry)) whole.byTerm = AddUpLoads(run, entry, weight);
  return whole;
}

// Returns KD for the total load on the beam.
LoadDuration GetWholeBeamDuration(const DesignRun& run, const Candidate& candidate, int entry) {
  if (const auto fixed = CSAFixedDuration(run, candidate, entry)) return *fixed;
  return CSADurationOfParts(run, GetWholeBeamShear(run, candidate, entry).byTerm, 0);
}

// The result of one rule of the standard at one section.
struct Verdict {
  float ratio = 0;
  float resistance = 0;  // Vr of the section, whichever rule gave the ratio
  float notchFactor = 1;
  GlulamShearRule rule = GlulamShearRule::None;
  float ratioWeak = 0, resistanceWeak = 0;
  std::optional<LoadDuration> duration{};  // KD, if it differs from that of the section
  bool splits = false;                     // true: the ratio is that of Fr, at the corner of a notch

  float Total() const { return ratio + ratioWeak; }
};

class ShearCheck {
 public:
  ShearCheck(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results)
      : run_(run),
        service_(run.member.service),
        design_(run, candidate, entry),
        candidate_(design_.candidate),
        span_(span),
        results_(results),
        notchedDepth_(GetNotchedDimension(service_, candidate)),
        isGlulam_(candidate.Is(MaterialType::Glulam) && !design_.IsGlulamAsLumber() && !design_.IsFlatGlulam() &&
                  !service_.IsPanel()) {
    if (!service_.IsTurned() || candidate.HasProductResistance()) return;
    across_.emplace(run, candidate, entry, SectionAxis::Weak);
    const float angle = service_.orientationAngle * 3.14159265f / 180;
    along_ = std::fabs(std::cos(angle));
    aside_ = std::fabs(std::sin(angle));
  }

  bool Check(const std::array<CSAShearSection, 3>& sections);

 private:
  float NetArea(const CSAShearSection& section) const;
  float Resistance(const CSACase& design, const CSAShearSection& section) const;
  float PartLeftByNotch(const CSAShearSection& section) const { return 1 - section.notch.depth / notchedDepth_; }
  // Returns the share of the depth that counts at a connection: from the loaded edge to the farthest fastener.
  float PartWithinFasteners(const CSAShearSection& section) const {
    return std::max(0.0f, 1 - section.beyondFasteners / notchedDepth_);
  }
  // If glulam lies flat, a notch cuts the edge of each lamination, as it does in lumber.
  bool SplitsAsGlulam() const { return isGlulam_ && !IsNotchedOnWideFace(service_); }
  float Volume(float length) const;
  float LengthOfWood() const;
  float TotalLoadResistance(const CSAShearSection& section, float duration);
  Verdict CheckSolid(const CSAShearSection& section) const;
  Verdict CheckGlulam(const CSAShearSection& section);
  void NameGlulamClause(const CSAShearSection& section, float notchFactor);
  Verdict CheckFracture(const CSAShearSection& section, float shearResistance);
  void CheckNotchDepth(const CSAShearSection& section);
  void Judge(const CSAShearSection& section, Verdict verdict);
  void Record(const CSAShearSection& section, const Verdict& verdict);

  const DesignRun& run_;
  const ServiceConditions& service_;
  const CSACase design_;
  const Candidate& candidate_;
  std::optional<CSACase> across_;  // for members turned about their length: shear about the weak axis
  float along_ = 1, aside_ = 0;
  const int span_;
  MemberDesignData& results_;
  const float notchedDepth_;
  const bool isGlulam_;  // true: the rules for glulam apply. If it lies flat, it has the rules for lumber.
  ShearResults::Glulam glulam_;
  bool spanHasTensionNotch_ = false;
  float largest_ = 0;
  LoadDuration governing_;
};

float ShearCheck::NetArea(const CSAShearSection& section) const {
  const float area = GetGrossArea(service_, candidate_) * PartWithinFasteners(section);
  if (service_.IsPanel()) return area;  // panels are designed by strips, which have no bolt holes
  const float x = run_.curves[design_.entry].spans[span_].shears[section.point].x;
  return std::min(area, GetNetShearArea(candidate_, results_.fastening, run_.member.spans[span_].start + x));
}

// Returns Vr of a member without notches, O86 6.5.4.3 and 7.5.7.3.
float ShearCheck::Resistance(const CSACase& design, const CSAShearSection& section) const {
  if (candidate_.Is(MaterialType::Steel) && service_.IsVertical())
    return SteelTube(candidate_).ResistShear(design.axis);
  if (candidate_.HasProductResistance())
    return candidate_.section.Vr * section.duration.factor * design.ServiceFactor(Factors::Shear);
  return ResistShearOfArea(design, section.duration.factor, NetArea(section));
}

Verdict ShearCheck::CheckSolid(const CSAShearSection& section) const {
  const float left = PartLeftByNotch(section);
  const float resistance = Resistance(design_, section) * left;
  return {RatioOf(section.shear, resistance), resistance, left};
}

// Returns the volume of one ply in m3.
float ShearCheck::Volume(float length) const {
  const Candidate& built = candidate_.AsBuilt();
  return built.PlyWidth() * built.section.d * length * 1e-9f;
}

// Returns the length of the wood from end to end, which includes half a bearing beyond each outer reaction.
float ShearCheck::LengthOfWood() const {
  const std::vector<DesignSupport>& supports = run_.member.supports;
  const auto getBearing = [&](size_t support) {
    const auto& found = results_.bearing.supports;
    return support < found.size() && found[support].length > 0 ? found[support].length
                                                               : supports[support].bearingLength;
  };
  return run_.member.Length() + (getBearing(0) + getBearing(supports.size() - 1)) / 2;
}

// Returns Wr, O86 7.5.7, which is compared with the total load on the beam. This check is for beams of any size.
float ShearCheck::TotalLoadResistance(const CSAShearSection& section, float duration) {
  const WholeBeamShear& whole = GetWholeBeamShear(run_, candidate_, design_.entry);
  glulam_.totalLoad = whole.totalLoad;
  glulam_.loadCoefficient = whole.loadCoefficient;
  // The volume is that between the outer reactions, since CV was calculated for this length too.
  return design_.ResistanceFactor(phi) * Strength(design_, duration) * 0.48f * NetArea(section) *
         glulam_.loadCoefficient * std::pow(Volume(run_.member.Length()), -0.18f);
}

void ShearCheck::NameGlulamClause(const CSAShearSection& section, float notchFactor) {
  if (!run_.gravity.IsCodeEditionAtLeast(2014)) return;
  const CSAShearSection::Notch& notch = section.notch;
  const bool onCompressionFace = section.IsNotched() && !notch.onTensionFace;
  const bool isLong = notch.extent >= ShortNotchReach(notchedDepth_, notch.depth, run_.gravity.O86Version);
  glulam_.clause = !onCompressionFace ? GlulamShearClause::General
                   : isLong           ? GlulamShearClause::LongCompressionNotch
                                      : GlulamShearClause::ShortCompressionNotch;
  glulam_.viaNotchClause = section.IsNotched() ? notch.onTensionFace : spanHasTensionNotch_;
  glulam_.netArea = notch.onTensionFace && notchFactor < 1;
}

Verdict ShearCheck::CheckGlulam(const CSAShearSection& section) {
  const WGravityDesignSettings& gravity = run_.gravity;
  const CSAShearSection::Notch& notch = section.notch;
  Verdict simple{0, Resistance(design_, section), 1, GlulamShearRule::Simplified};
  if (section.IsNotched()) {
    simple.notchFactor =
        CSAGlulamNotchReduction(notchedDepth_, notch.depth, notch.extent, notch.onTensionFace, gravity.O86Version);
    if (!notch.onTensionFace && gravity.IsCodeEditionAtLeast(2019)) simple.resistance /= SystemFactor(design_);
  }
  simple.resistance *= simple.notchFactor;
  simple.ratio = RatioOf(section.shear, simple.resistance);
  NameGlulamClause(section, simple.notchFactor);
  if (service_.IsVertical()) return simple;

  // From 2014 on, a notch on the compression face affects Vr alone. The total load
  // on the whole beam is checked in addition.
  const bool checkBothRules = section.IsNotched() && !notch.onTensionFace && gravity.IsCodeEditionAtLeast(2014);
  glulam_.volumeRule = Volume(LengthOfWood()) * static_cast<float>(candidate_.plies) < LargestSimpleVolume;
  Verdict total{0, simple.resistance, checkBothRules ? 1 : simple.notchFactor, GlulamShearRule::TotalLoad};
  total.duration = GetWholeBeamDuration(run_, candidate_, design_.entry);
  glulam_.totalLoadResistance = TotalLoadResistance(section, total.duration->factor) * total.notchFactor;
  total.ratio = RatioOf(glulam_.totalLoad, glulam_.totalLoadResistance);
  const bool mayBeSimple = glulam_.volumeRule && gravity.GlulamCasebBeam;
  if (mayBeSimple && !gravity.GlulamCasebGreaterThana) return simple;
  if (checkBothRules) return simple.ratio > total.ratio ? simple : total;
  return mayBeSimple && simple.ratio < total.ratio ? simple : total;
}

// Checks Fr: a notch on the tension face may split the member at its corner. O86 6.5.4.4 and 7.5.7.5.2.
Verdict ShearCheck::CheckFracture(const CSAShearSection& section, float shearResistance) {
  const bool retardant = service_.treatment == Treatment::FireRetardant;
  ShearResults::NotchRule rule;
  rule.ran = true;
  rule.ofGlulam = SplitsAsGlulam();
  rule.strength =
      rule.ofGlulam ? std::max(0.9f, 2.5f * std::pow(GetLaminationWidth(service_, candidate_), -0.2f)) : 0.5f;
  rule.serviceFactor = service_.dryService ? 1 : rule.ofGlulam ? 0.85f : 0.7f;
  rule.force = section.supportShear;
  const float KH = rule.ofGlulam && run_.gravity.IsCodeEditionAtLeast(2019) ? 1 : SystemFactor(design_);
  const float KT = design_.IsFire() && !retardant ? 1 : candidate_.factors.KTStrength[design_.sizeColumn];
  const float KN = CSANotchFactor(notchedDepth_, section.notch.depth, section.notch.fromCentre);
  rule.resistance = design_.ResistanceFactor(phi) * design_.FireFactor() * rule.strength * section.atSupport.factor *
                    KH * rule.serviceFactor * KT * GetGrossArea(service_, candidate_) * KN;

  if (section.support < std::ssize(results_.notch.supports)) {
    float& reach = results_.notch.supports[section.support].reach;
    reach = std::max(reach, section.notch.fromCentre);
  }
  rule.durationFactor = section.atSupport.factor;
  rule.systemFactor = KH;
  rule.notchFactor = KN;
  rule.entry = design_.entry;

  ShearResults::NotchRule& known = results_.shear.notchRule;
  const float ratio = RatioOf(rule.force, rule.resistance);
  if (!known.ran || !(ratio <= RatioOf(known.force, known.resistance))) known = rule;
  return {.ratio = ratio,
          .resistance = shearResistance,
          .notchFactor = KN,
          .rule = isGlulam_ ? GlulamShearRule::Notch : GlulamShearRule::None,
          .splits = true};
}

void ShearCheck::CheckNotchDepth(const CSAShearSection& section) {
  if (section.notch.depth <= LargestNotch * GetNotchedDimension(service_, candidate_.AsBuilt()) + Rounding) return;
  results_.notch.accepted = results_.notch.depthPassed = false;
  AddMessage(run_, CSAMessage::NotchDepth, results_);
}

void ShearCheck::Judge(const CSAShearSection& section, Verdict verdict) {
  if (across_) {
    verdict.resistanceWeak = Resistance(*across_, section) * PartLeftByNotch(section);
    verdict.ratioWeak = RatioOf(section.shearAcross * aside_, verdict.resistanceWeak);
    // The force that splits the member acts perpendicular to the notched face: across the width of a member that is
    // turned by more than 45 degrees.
    if (verdict.splits && IsNotchedOnWideFace(service_)) {
      verdict.ratioWeak = std::max(verdict.ratioWeak, verdict.ratio * aside_);
      verdict.ratio = RatioOf(section.shear, verdict.resistance);
    }
  }
  verdict.ratio *= along_;
  if (!results_.notch.accepted) verdict.ratio = std::max(verdict.ratio, run_.FailingRatio());
  const float ratio = verdict.Total();
  results_.Critical(design_.entry).shear.Raise(ratio, span_, section.point);
  if (!(ratio <= largest_)) {
    largest_ = ratio;
    governing_ = verdict.splits ? section.atSupport : verdict.duration.value_or(section.duration);
  }
  const bool largerAtInvalidNotch = !results_.notch.accepted && section.shear * along_ > results_.shear.force;
  if (largerAtInvalidNotch || !(ratio <= std::max(results_.shear.ratio, results_.shear.ratioCombined)))
    Record(section, verdict);
}

void ShearCheck::Record(const CSAShearSection& section, const Verdict& verdict) {
  ShearResults& shear = results_.shear;
  shear.ratio = verdict.ratio;
  shear.ratioWeak = verdict.ratioWeak;
  shear.ratioCombined = verdict.ratioWeak > 0 ? verdict.Total() : 0;
  shear.force = section.shear * along_;
  shear.forceWeak = section.shearAcross * aside_;
  shear.supportForce = section.supportShear;
  shear.resistance = verdict.resistance;
  shear.resistanceWeak = verdict.resistanceWeak;
  shear.durationFactor = verdict.duration.value_or(section.duration).factor;
  shear.sizeFactor = SizeFactor(design_);
  shear.sizeFactorWeak = across_ ? SizeFactor(*across_) : 1;
  shear.notchFactor = verdict.notchFactor;
  const float whole = Resistance(design_, section);
  // `left`: the part of the resistance that a notch leaves.
  const float left = verdict.rule == GlulamShearRule::TotalLoad ? verdict.notchFactor
                     : whole > 0                                ? verdict.resistance / whole
                                                                : 1;
  shear.netSectionFactor = left * PartWithinFasteners(section);
  shear.netSectionFactorWeak = across_ ? PartLeftByNotch(section) * PartWithinFasteners(section) : 1;
  shear.entry = design_.entry;
  shear.span = span_;
  shear.point = section.point;
  shear.support = section.support;
  shear.glulam = glulam_;
  shear.glulam.rule = verdict.rule;
  shear.glulam.systemFactor = SystemFactor(design_);
  shear.glulam.sectionDurationFactor = section.duration.factor;
}

bool ShearCheck::Check(const std::array<CSAShearSection, 3>& sections) {
  const CSAShearSection& worst = *std::max_element(
      sections.begin(), sections.end(), [](const auto& a, const auto& b) { return a.Demand() < b.Demand(); });
  governing_ = worst.duration;
  for (const CSAShearSection& section : sections) CheckNotchDepth(section);
  spanHasTensionNotch_ = sections[0].notch.onTensionFace || sections[1].notch.onTensionFace;
  for (const CSAShearSection& section : sections) {
    const bool worseAcross = across_ && section.DemandAcross() > worst.DemandAcross();
    const bool isWhole = !section.IsNotched() && section.beyondFasteners <= 0;
    if (&section != &worst && isWhole && !worseAcross) continue;
    const Verdict verdict = isGlulam_ ? CheckGlulam(section) : CheckSolid(section);
    Judge(section, verdict);
    const bool hasRule = !SplitsAsGlulam() || run_.gravity.IsCodeEditionAtLeast(2014);
    if (section.IsNotched() && section.notch.onTensionFace && hasRule)
      Judge(section, CheckFracture(section, verdict.resistance));
  }
  RecordDuration(run_, design_.entry, span_, KdFactors::Shear, governing_, results_);
  const bool passed = !run_.Exceeds(largest_);
  if (!passed) results_.shear.passed = false;
  return passed;
}

// A part of the member along which shear changes linearly.
struct Piece {
  float from = 0, to = 0, length = 0;

  double FifthPowers() const {  // 6 times the integral of V^5, O86 7.5.7.6
    const double a = std::fabs(from), b = std::fabs(from + to) / 2, c = std::fabs(to);
    const auto fifth = [](double v) { return v * v * v * v * v; };
    return (fifth(a) + 4 * fifth(b) + fifth(c)) * length;
  }
};

}  // namespace

float CSAShearLoadCoefficient(const std::vector<SpanCurves>& spans, float weight, float totalLoad, float length) {
  constexpr float uniform = 3.69f;  // CV of a simple beam with a uniform load
  constexpr float sameSlope = 0.001f;
  if (totalLoad < Rounding) return uniform;
  double sum = 0;
  for (const SpanCurves& span : spans) {
    Piece piece;
    const auto close = [&] {
      sum += piece.FifthPowers();
      piece = {piece.to, piece.to, 0};
    };
    for (size_t i = 1; i < span.shears.size(); ++i) {
      const float from = span.shears[i - 1].Total(weight), to = span.shears[i].Total(weight);
      const float step = span.shears[i].x - span.shears[i - 1].x;
      if (i == 1) piece = {from, from, 0};
      if (step <= 0) {  // the shear jumps at a point load or support
        close();
        piece = {to, to, 0};
        continue;
      }
      const bool bends =
          piece.length > 0 &&
          std::fabs((to - from) / step - (piece.to - piece.from) / piece.length) * length > sameSlope * totalLoad;
      if (bends) close();
      if (from * to < 0) {
        const float toZero = step * from / (from - to);
        piece = {piece.from, 0, piece.length + toZero};
        close();
        piece = {0, to, step - toZero};
        continue;
      }
      piece = {piece.from, to, piece.length + step};
      if (to == 0) close();
    }
    sum += piece.FifthPowers();
  }
  return sum > 0 ? 1.825f * totalLoad * static_cast<float>(std::pow(length / sum, 0.2)) : uniform;
}

float CSAGlulamNotchReduction(float depth, float notch, float extent, bool onTensionFace, int edition) {
  const float remaining = depth - notch;
  if (!(remaining > 0)) return 0;
  const float part = remaining / depth;
  if (onTensionFace) {
    if (edition < 2014) return part * part;
    return extent >= depth + 1 ? part : 1;  // a shorter notch is checked by Fr
  }
  return extent < ShortNotchReach(depth, notch, edition) ? 1 - notch * extent / (remaining * depth) : part;
}

float CSAGrossShearResistance(const CSACase& design, float duration) {
  return ResistShearOfArea(design, duration, GetGrossArea(design.run.member.service, design.candidate));
}

bool CSACheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results) {
  const std::vector<WeightedPoint>& shears = run.curves[entry].spans[span].shears;
  if (shears.empty()) return true;
  if (!run.member.changingDepth)
    return ShearCheck(run, candidate, entry, span, results)
        .Check(CSAFindShearSections(run, candidate, entry, span, results));
  const CSAShearSection weakest = CSAFindWeakestShearSection(run, candidate, entry, span, results);
  const CandidateAt local(run.member, candidate, span, shears[weakest.point].x);
  return ShearCheck(run, *local, entry, span, results).Check({weakest, weakest, weakest});
}
