#include "member/checks/csa/PanelHandbook.h"

#include <cmath>

#include "common/edition/EditionRules.h"
#include "member/checks/Fire.h"
#include "member/checks/csa/Deflection.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/Deflection.h"

namespace {

constexpr float Crookedness = 1.0f / 500;  // deflection of an unloaded panel, as a share of its height

float Larger(float a, float b) {
  return std::fabs(a) >= std::fabs(b) ? a : b;
}

float FindLargestDeflection(const CSACase& design, int entry, int span) {
  const DeflectionRule rule = CSADeflectionRule(design.run, design.candidate, entry, span);
  float largest = 0;
  for (const WeightedDeflection& point : design.run.curves[entry].spans[span].deflections)
    largest = Larger(largest, GetDeflections(design.run, point, design.candidate.weight, rule).total);
  return largest;
}

float FindLargestSideMoment(const CSACase& design, int span) {
  const DesignedMember& member = design.run.member;
  const float atTop = -design.combination.axialForce * design.combination.eccentricity;
  float largest = 0;
  for (const WeightedPoint& point : design.run.curves[design.entry].spans[span].moments) {
    const float share = ShareOfTopMoment(point.x / member.spans[span].length, member.endConditions);
    largest = Larger(largest, point.Total(design.candidate.weight) - atTop * share);
  }
  return largest;
}

// Returns the largest deflection from a moment at the top of a wall or column. It has the sign of the moment.
float DeflectionUnderTopMoment(const CSACase& design, int span, float moment) {
  constexpr float factors[] = {1 / 15.588f, 1 / 27.0f, 0.5f};  // by EndConditions: factors of M L^2 / EI
  const float height = design.run.member.spans[span].length;
  const float stiffness = CSADeflectionRule(design.run, design.candidate, design.entry, span).stiffness;
  return factors[static_cast<int>(design.run.member.endConditions)] * moment * height * height / stiffness;
}

}  // namespace

bool IsPanelByHandbook(const CSACase& design) {
  return design.candidate.Is(MaterialType::CLT) && !HasO86FireDesign(design.run.gravity);
}

float GetMagnifiedPanelMoment(const CSACase& design, int span, float moment, float compression, float euler) {
  const DesignRun& run = design.run;
  float deflection = 0;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry)
    if (!run.Combination(entry).noDeflection && !run.Combination(entry).isFire)
      deflection = Larger(deflection, FindLargestDeflection(design, entry, span));
  const float arm = std::fabs(deflection) + run.member.spans[span].length * Crookedness;
  return moment + std::copysign(compression * arm / (1 - euler), moment);
}

float GetMagnifiedPanelMomentInFire(const CSACase& design, int span, const FireResults& fire, float euler) {
  const float compression = -design.combination.axialForce;
  const float analysed = FindLargestDeflection(design, design.entry, span);
  const float side = FindLargestSideMoment(design, span), crooked = design.run.member.spans[span].length * Crookedness;
  float largest = 0;
  const float shift = GetAxisShift(design.run, design.candidate, fire)[0];
  for (const float eccentricity : GetEccentricitiesInFire(design.run, design.entry, shift)) {
    // The analysis includes the eccentricity that the loads have before the fire. `added` is the moment
    // from the eccentricity that the fire adds.
    const float added = compression * (eccentricity - design.combination.eccentricity);
    const float deflection = DeflectionUnderTopMoment(design, span, added) - analysed;
    for (const float bow : {crooked, -crooked})
      largest = Larger(largest, side + compression * (deflection + eccentricity + bow) / (1 - euler));
  }
  return largest;
}
