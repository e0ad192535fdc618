#include "member/checks/shared/Deflection.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/DeflectionLimits.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"

namespace {

// Spans shorter than this, in inches, have no additional shear deflection if they are I-joists, or
// panels with values listed by their maker.
constexpr float ShortestWithShear = 96;

struct DeflectionRatios {
  std::array<float, DeflectionKindCount> ratio{};
  std::array<bool, DeflectionKindCount> absolute{};
  std::array<float, DeflectionKindCount> allowed{};
  float Largest() const { return *std::max_element(ratio.begin(), ratio.end()); }
};

DeflectionRatios RatiosOf(const Deflections& deflections, const AllowedDeflections& allowed, bool limitsPermanent) {
  DeflectionRatios ratios;
  const auto compare = [&](DeflectionKind kind, float value, float limit) {
    ratios.allowed[kind] = limit;
    if (limit > 0) ratios.ratio[kind] = std::fabs(value) / limit;
    if (!(allowed.absolute > 0)) return;
    const float ratio = std::fabs(value) / allowed.absolute;
    ratios.absolute[kind] = ratio > ratios.ratio[kind];
    if (ratios.absolute[kind]) ratios.allowed[kind] = allowed.absolute;
    ratios.ratio[kind] = std::max(ratios.ratio[kind], ratio);
  };
  compare(LiveDeflection, deflections.live, allowed.live);
  if (allowed.bare > 0) compare(BareJoistDeflection, deflections.bare, allowed.bare);
  compare(TotalDeflection, deflections.total, allowed.total);
  if (limitsPermanent) compare(PermanentDeflection, deflections.permanent, allowed.permanent);
  return ratios;
}

struct Place {
  int entry, span, point;
  float length, creep;  // span length, and creep factor of the combination
};

// Keeps the greatest ratio for each kind of deflection, or the greatest deflection for a kind without a limit.
void RaiseKinds(const Place& at, const Deflections& deflections, const DeflectionRatios& ratios,
                std::array<DeflectionResults::Value, DeflectionKindCount>& kinds) {
  const float values[] = {deflections.live, deflections.total, deflections.permanent, deflections.bare};
  for (int kind : {LiveDeflection, TotalDeflection, PermanentDeflection, BareJoistDeflection}) {
    DeflectionResults::Value& worst = kinds[kind];
    const bool unlimited = kind != BareJoistDeflection && !(ratios.allowed[kind] > 0);
    const bool larger = unlimited ? std::fabs(values[kind]) > std::fabs(worst.value) : ratios.ratio[kind] > worst.ratio;
    if (larger)
      worst = {ratios.ratio[kind],   values[kind],          at.entry, at.span, at.length,
               ratios.allowed[kind], ratios.absolute[kind], at.creep};
  }
}

void Record(const DesignRun& run, const Place& at, const Deflections& deflections, const DeflectionRatios& ratios,
            const AllowedDeflections& allowed, DeflectionResults& results) {
  RaiseKinds(at, deflections, ratios, results.worst);
  DeflectionResults::Group& group = run.member.spans[at.span].IsCantilever() ? results.cantilever : results.interior;
  RaiseKinds(at, deflections, ratios, group.kind);
  const float ratio = ratios.Largest();
  if (ratio > group.ratio) {
    group.ratio = ratio;
    group.entry = at.entry;
    group.span = at.span;
  }
  if (ratio <= results.ratio) return;
  results.ratio = ratio;
  results.entry = at.entry;
  results.span = at.span;
  results.point = at.point;
  results.liveGoverns = ratios.ratio[LiveDeflection] > ratios.ratio[TotalDeflection];
  results.liveLimitUsed = allowed.liveRatio;
  results.totalLimitUsed = allowed.totalRatio;
  results.absoluteLimit = allowed.absolute;
  results.absoluteGoverns = ratios.absolute;
}

// Records the greatest deflections of a cantilever for which the user has switched off the limits.
void RecordIgnoredCantilever(const DesignRun& run, const Candidate& candidate, int entry, int span,
                             const DeflectionRule& rule, DeflectionResults& results) {
  results.cantileverIgnored = true;
  if (run.searching || !(rule.stiffness > 0)) return;
  DeflectionResults::Group& group = results.cantilever;
  for (const WeightedDeflection& point : run.curves[entry].spans[span].deflections) {
    const Deflections found = GetDeflections(run, point, candidate.weight, rule);
    const float values[] = {found.live, found.total, found.permanent};
    for (int kind : {LiveDeflection, TotalDeflection, PermanentDeflection})
      if (std::fabs(values[kind]) > std::fabs(group.kind[kind].value))
        group.kind[kind] = {
            .value = values[kind], .entry = entry, .span = span, .length = run.member.spans[span].length};
  }
  group.entry = group.kind[TotalDeflection].entry;
  group.span = group.kind[TotalDeflection].span;
}

// Returns the points where each kind of deflection is greatest, in ascending order. No other point can govern, since
// the limits are the same along the whole span.
std::array<int, 3> FindLargestPoints(const DesignRun& run, const std::vector<WeightedDeflection>& points, float weight,
                                     const DeflectionRule& rule) {
  std::array<int, 3> at{};
  std::array<float, 3> largest{};
  for (int i = 0; i < std::ssize(points); ++i) {
    const Deflections here = GetDeflections(run, points[i], weight, rule);
    const auto raise = [&](int kind, float value) {
      if (!(std::fabs(value) <= largest[kind])) largest[kind] = std::fabs(value), at[kind] = i;
    };
    raise(0, here.live);
    raise(1, here.total);
    raise(2, here.permanent);
  }
  std::ranges::sort(at);
  return at;
}

}  // namespace

float GetCreepFactor(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis, bool creepsTwice) {
  const float own = gravity.TotalDeflectionFactor;
  if (!creepsTwice) return own;
  // IBC table 1604.3, note d: only the creep part of the dead load deflection counts, so a factor of 1 is enough.
  if (IsUSA() && analysis.IBCDeflection) return std::max(own, 1.0f);
  return IsUSA() && own == 1 ? own : std::max(own, 2.0f);
}

float ShearDeflectionFactor(float EI, float GA, float length, float k) {
  return GA > 0 && length > 0 ? 1 + k * EI / (GA * length * length) : 1;
}

float GetShearStiffness(const Candidate& candidate) {
  const DBSection& section = candidate.section;
  switch (candidate.material.materialType) {
    case MaterialType::IJoist: return section.K >= 1 && section.K <= 1000 ? section.K * 1e6f / 8 : 0;
    case MaterialType::CLT: return section.cltGA >= 1 ? section.cltGA : 0;
    case MaterialType::SCL: return candidate.grade.ETrue / 16 * section.b * section.d;  // G = E/16
    default: return 0;
  }
}

float GetShearDeflectionFactor(const DesignRun& run, const Candidate& candidate, const DesignSpan& span, float EI) {
  if (run.hasShearDeflection) return 1;
  float k = 11.52f;  // factor k of ShearDeflectionFactor, for a rectangular section under uniform load
  const bool isShort = span.length < ToInternalLength(ShortestWithShear, Imperial, Scale::Inch);
  if (candidate.Is(MaterialType::IJoist)) {
    if (isShort) return 1;
    k = 9.6f;
  } else if (candidate.Is(MaterialType::CLT)) {
    if (span.IsCantilever() || (isShort && GetEdition().listedPanelValues)) return 1;
    if (IsUSA() && run.member.endConditions == EndConditions::FixedBase) k = 57.6f;
    if (IsUSA() && run.member.endConditions == EndConditions::FixedBaseFreeTop) k = 4.8f;
  } else if (!run.gravity.SclModulusTrueE) {
    return 1;
  }
  return ShearDeflectionFactor(EI, GetShearStiffness(candidate), span.length, k);
}

float GetStiffnessOfTurned(float strong, float weak, float degrees) {
  const double angle = degrees * 3.14159265 / 180;
  if (strong <= 0 || weak <= 0) return 0;
  return static_cast<float>(1 / std::hypot(std::cos(angle) / strong, std::sin(angle) / weak));
}

bool CheckDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span, const DeflectionRule& rule,
                      MemberDesignData& results) {
  DeflectionResults& deflection = results.deflection;
  if (IgnoresDeflection(run, span)) {
    RecordIgnoredCantilever(run, candidate, entry, span, rule, deflection);
    return true;
  }
  if (run.member.service.bendsAboutWeakAxis || run.member.service.IsTurned())
    deflection.weakAxisInertia = GetWeakAxisInertia(run.member.service, candidate);
  deflection.shearStiffness = GetShearStiffness(candidate);
  deflection.stiffnessFactor = candidate.compositeGain;
  deflection.notchFactor = std::max(deflection.notchFactor, GetNotchDeflectionFactor(run, candidate, span));
  deflection.compositeGoverns = candidate.compositeGain > 1;
  if (!(rule.stiffness > 0)) {
    deflection.passed = false;
    deflection.ratio = NoResistance;
    return false;
  }

  const AllowedDeflections allowed = GetAllowedDeflections(run, candidate, entry, span);
  const std::vector<WeightedDeflection>& points = run.curves[entry].spans[span].deflections;
  if (points.empty()) return true;
  bool passed = true;
  int last = -1;
  for (const int i : FindLargestPoints(run, points, candidate.weight, rule)) {
    if (i == std::exchange(last, i)) continue;  // several kinds of deflection are greatest here
    Deflections deflections = GetDeflections(run, points[i], candidate.weight, rule);
    deflections.bare = deflections.live * candidate.compositeGain;
    if (run.member.deflection.cambered) {
      deflection.camber = std::max(deflection.camber, std::fabs(deflections.permanent));
      deflections.total = deflections.permanent = 0;
    }
    const DeflectionRatios ratios = RatiosOf(deflections, allowed, rule.limitsPermanent);
    Record(run, {entry, span, i, run.member.spans[span].length, rule.creep}, deflections, ratios, allowed, deflection);
    results.Critical(entry).deflection.Raise(ratios.Largest(), span, i);
    if (!run.Exceeds(ratios.Largest())) continue;
    deflection.passed = passed = false;
    if (run.searching) return false;
  }
  return passed;
}
