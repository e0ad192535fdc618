#include "member/checks/floor/PanelVibration.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/materials/DerivedValues.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float Gravity = 9.80665f;
constexpr float OverSeveralSpans = 1.2f;  // what is no structure calms the floor

bool HasLimit(const DesignRun& run, const Candidate& candidate) {
  const DBMaterial& material = candidate.material;
  return material.materialType == MaterialType::CLT && run.member.service.usage == Usage::FloorPanel &&
         GetCustomer().panelOption &&
         run.gravity.GetVibrationCheck(run.member.service.usage, material.materialType, material.productCode);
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
  const bool calmed = run.member.vibrationIncrease && run.member.spans.size() > 1;
  const float increase = calmed ? OverSeveralSpans : 1 + run.gravity.SpanAdjustment / 100;
  vibration.limit = ToInternalLength(GetPanelVibrationSpan(vibration.stiffness, vibration.linearMass) * increase,
                                     Metric, Scale::Metre);
  for (const DesignSpan& span : run.member.spans) vibration.span = std::max(vibration.span, span.length);
  vibration.ratio = vibration.limit > 0 ? vibration.span / vibration.limit : NoResistance;
  return vibration.passed = vibration.ratio <= 1;
}
