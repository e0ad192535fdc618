#include "member/checks/floor/PanelVibration.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/materials/DerivedValues.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float Gravity = 9.80665f;

bool HasLimit(const DesignRun& run, const Candidate& candidate) {
  const DBMaterial& material = candidate.material;
  return material.materialType == MaterialType::CLT && run.member.service.usage == Usage::FloorPanel &&
         GetCustomer().panelOption &&
         run.gravity.GetVibrationCheck(run.member.service.usage, material.materialType, material.productCode);
}

// Metres. Over several spans with non-structural elements 20 % more, up to 8 m. O86 A.8.5.3.
float AllowedSpan(const DesignRun& run, float byFormula) {
  constexpr float overSeveralSpans = 1.2f, longestIncreased = 8;
  const float adjusted = byFormula * (1 + run.gravity.SpanAdjustment / 100);
  const auto spans = std::ranges::count(run.member.spans, false, &DesignSpan::IsCantilever);
  const bool increased = run.member.vibrationIncrease && spans > 1 && adjusted < longestIncreased;
  return increased ? std::min(overSeveralSpans * byFormula, longestIncreased) : adjusted;
}

}  // namespace

float GetPanelVibrationSpan(float EI, float mass) {
  return mass > 0 && EI > 0 ? 0.11f * std::pow(EI, 0.29f) / std::pow(mass, 0.12f) : 0;
}

bool CheckPanelVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!HasLimit(run, candidate)) return true;
  // The formula is metric in both countries.
  const DBSection& section = candidate.section;
  const float metre = FromInternalLength(1, Metric, Scale::Metre), newton = IsMetricBasis() ? 1 : 4.4482216f;
  const float weight = GetUnitWeight(candidate.species, &candidate.grade, candidate.material.materialType);

  VibrationResults& vibration = results.vibration;
  vibration.linearMass = weight * section.d * newton / (metre * metre) / Gravity;
  vibration.stiffness = section.EI * newton * metre / section.b;
  const float span = AllowedSpan(run, GetPanelVibrationSpan(vibration.stiffness, vibration.linearMass));
  vibration.limit = ToInternalLength(span, Metric, Scale::Metre);
  for (const DesignSpan& each : run.member.spans) vibration.span = std::max(vibration.span, each.length);
  vibration.ratio = vibration.limit > 0 ? vibration.span / vibration.limit : NoResistance;
  return vibration.passed = vibration.ratio <= 1;
}
