#include "member/design/tqr/Deflection.h"

#include <algorithm>
#include <cmath>

#include "member/design/DeflectionLimits.h"
#include "member/design/SectionValues.h"

namespace {

constexpr float ShortestWithShear = 96;  // in, of I-joists

float AboutOneAxis(const TQRCase& design, SectionAxis axis) {
  const Candidate& candidate = design.candidate;
  const DBGrade& grade = candidate.grade;
  const bool laminated = candidate.Is(MaterialType::Glulam) || candidate.Is(MaterialType::SCL);
  const bool ownWeakValue = axis == SectionAxis::Weak && laminated && grade.E2 > 0.001f;
  float E = ownWeakValue ? grade.E2 : TQRGlulamModulus(candidate);
  if (candidate.Is(MaterialType::SCL) && design.run.gravity.SclModulusTrueE && grade.ETrue > 0 && grade.E > 0)
    E *= grade.ETrue / grade.E;
  const bool flatwise = (axis == SectionAxis::Weak) != (candidate.PlyWidth() > candidate.section.d);
  if (flatwise) E *= candidate.factors.WideFaceFactorE;
  if (axis == SectionAxis::Strong) return E * candidate.section.I;
  return E * GetWeakAxisInertia(design.run.member.service, candidate);
}

// GA of products whose shear counts. G of SCL is E/16.
float ShearStiffness(const Candidate& candidate) {
  const DBSection& section = candidate.section;
  switch (candidate.material.materialType) {
    case MaterialType::IJoist: return section.K >= 1 && section.K <= 1000 ? section.K * 1e6f / 8 : 0;
    case MaterialType::CLT: return section.cltGA >= 1 ? section.cltGA : 0;
    case MaterialType::SCL: return candidate.grade.ETrue / 16 * section.b * section.d;
    default: return 0;
  }
}

float ShearFactor(const TQRCase& design, const DesignSpan& span, float EI) {
  const Candidate& candidate = design.candidate;
  if (design.run.hasShearDeflection) return 1;
  float k = 11.52f;  // of a rectangle under uniform load
  if (candidate.Is(MaterialType::IJoist)) {
    if (span.length < ShortestWithShear) return 1;
    k = 9.6f;
  } else if (candidate.Is(MaterialType::CLT)) {
    if (span.IsCantilever()) return 1;
    const EndConditions ends = design.run.member.endConditions;
    if (ends == EndConditions::FixedBase) k = 57.6f;
    if (ends == EndConditions::FixedBaseFreeTop) k = 4.8f;
  } else if (!design.run.gravity.SclModulusTrueE) {
    return 1;  // the apparent modulus has it in it
  }
  return ShearDeflectionFactor(EI, ShearStiffness(candidate), span.length, k);
}

struct Deflections {
  float live = 0, total = 0, permanent = 0;
};

Deflections DeflectionsAt(const TQRCase& design, const WeightedDeflection& point, float stiffness) {
  const float scale = point.stiffness / stiffness;
  const float dead = (point.dead + point.ownWeight * design.candidate.weight) * scale;
  const float live = point.live * scale, sustained = point.sustained * scale;
  const float lasting = dead + sustained;
  const float creep = design.combination.flags.IsShortTerm() ? 1 : design.run.gravity.TotalDeflectionFactor;
  return {live, lasting * creep + live - sustained, lasting};
}

void Raise(DeflectionResults::Value& worst, float ratio, float value, int entry, int span) {
  if (ratio > worst.ratio) worst = {ratio, value, entry, span};
}

struct DeflectionRatios {
  float live = 0, total = 0;
  bool absoluteLive = false, absoluteTotal = false;
  float Largest() const { return std::max(live, total); }
};

DeflectionRatios RatiosOf(const Deflections& deflections, const AllowedDeflections& allowed, std::optional<float> absolute) {
  const auto ratio = [](float value, float limit) { return limit > 0 ? std::fabs(value) / limit : 0; };
  DeflectionRatios ratios{ratio(deflections.live, allowed.live), ratio(deflections.total, allowed.total)};
  if (!absolute) return ratios;
  const float live = ratio(deflections.live, *absolute), total = ratio(deflections.total, *absolute);
  ratios.absoluteLive = live > ratios.live;
  ratios.absoluteTotal = total > ratios.total;
  ratios.live = std::max(ratios.live, live);
  ratios.total = std::max(ratios.total, total);
  return ratios;
}

void Record(const TQRCase& design, int span, int point, const Deflections& deflections, const DeflectionRatios& ratios,
            const AllowedDeflections& allowed, DeflectionResults& results) {
  const int entry = design.entry;
  const auto raiseKinds = [&](std::array<DeflectionResults::Value, DeflectionKindCount>& kinds) {
    Raise(kinds[LiveDeflection], ratios.live, deflections.live, entry, span);
    Raise(kinds[TotalDeflection], ratios.total, deflections.total, entry, span);
    DeflectionResults::Value& permanent = kinds[PermanentDeflection];  // shown, without a limit of its own
    if (std::fabs(deflections.permanent) > std::fabs(permanent.value)) permanent = {0, deflections.permanent, entry, span};
  };
  raiseKinds(results.worst);
  DeflectionResults::Group& group = design.run.member.spans[span].IsCantilever() ? results.cantilever : results.interior;
  raiseKinds(group.kind);
  const float ratio = ratios.Largest();
  if (ratio > group.ratio) {
    group.ratio = ratio;
    group.entry = entry;
    group.span = span;
  }
  if (ratio <= results.ratio) return;
  results.ratio = ratio;
  results.entry = entry;
  results.span = span;
  results.point = point;
  results.liveGoverns = ratios.live > ratios.total;
  results.liveLimitUsed = allowed.liveRatio;
  results.totalLimitUsed = allowed.totalRatio;
  results.absoluteLimit = design.run.member.deflection.absolute.value_or(0);
  results.absoluteGoverns[LiveDeflection] = ratios.absoluteLive;
  results.absoluteGoverns[TotalDeflection] = ratios.absoluteTotal;
}

}  // namespace

float ShearDeflectionFactor(float EI, float GA, float length, float k) {
  return GA > 0 && length > 0 ? 1 + k * EI / (GA * length * length) : 1;
}

float TQRBendingStiffness(const TQRCase& design) {
  const Candidate& candidate = design.candidate;
  const ServiceConditions& service = design.run.member.service;
  const float adjustment = design.StiffnessFactor() * design.RepetitiveFactor(true) * candidate.compositeGain;
  if (candidate.HasProductResistance()) return candidate.section.EI * adjustment;
  if (service.bendsAboutWeakAxis) return AboutOneAxis(design, SectionAxis::Weak) * adjustment;
  const float strong = AboutOneAxis(design, SectionAxis::Strong);
  if (!service.IsTurned()) return strong * adjustment;
  // Each axis takes its part of the load; the deflections add up at a right angle.
  const double angle = service.orientationAngle * 3.14159265 / 180;
  const double weak = AboutOneAxis(design, SectionAxis::Weak);
  if (strong <= 0 || weak <= 0) return 0;
  return static_cast<float>(adjustment / std::hypot(std::cos(angle) / strong, std::sin(angle) / weak));
}

float TQREffectiveStiffness(const TQRCase& design, const DesignSpan& span) {
  const float EI = TQRBendingStiffness(design);
  return EI / ShearFactor(design, span, EI);
}

bool TQRCheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results) {
  const TQRCase design(run, candidate, entry);
  if (design.combination.noDeflection || design.IsFire()) return true;
  DeflectionResults& deflection = results.deflection;
  if (IgnoresDeflection(run, span)) {
    deflection.panelOption = true;
    return true;
  }
  const float stiffness = TQREffectiveStiffness(design, run.member.spans[span]);
  deflection.stiffnessFactor = candidate.compositeGain;
  deflection.compositeGoverns = candidate.compositeGain > 1;
  deflection.repetitiveFactor = design.RepetitiveFactor(true);
  deflection.wideFaceFactorE = candidate.factors.WideFaceFactorE;
  deflection.shearStiffness = ShearStiffness(candidate);
  if (run.member.service.bendsAboutWeakAxis || run.member.service.IsTurned())
    deflection.weakAxisInertia = GetWeakAxisInertia(run.member.service, candidate);
  if (!(stiffness > 0)) {
    deflection.passed = false;
    deflection.ratio = NoResistance;
    return false;
  }

  const AllowedDeflections allowed = GetAllowedDeflections(run, entry, span);
  const std::vector<WeightedDeflection>& points = run.curves[entry].spans[span].deflections;
  bool passed = true;
  for (int i = 0; i < std::ssize(points); ++i) {
    const Deflections deflections = DeflectionsAt(design, points[i], stiffness);
    const DeflectionRatios ratios = RatiosOf(deflections, allowed, run.member.deflection.absolute);
    Record(design, span, i, deflections, ratios, allowed, deflection);
    results.Critical(entry).deflection.Raise(ratios.Largest(), span, i);
    if (!run.Exceeds(ratios.Largest())) continue;
    deflection.passed = passed = false;
    if (run.searching) return false;
  }
  return passed;
}
