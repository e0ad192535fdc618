#include "member/checks/floor/PanelVibration.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/materials/DerivedValues.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float Gravity = 9.80665f;

bool HasLimit(const DesignRun& run, const Candidate& candidate) {
  const DBMaterial& material = candidate.material;
  const Usage usage = run.member.service.usage;
  if (usage != Usage::FloorPanel) return false;
  if (IsPemroseLamMaterial(&material, false))
    return run.gravity.GetVibrationCheck(Usage::FloorPanel, MaterialType::CLT, ProductCode::None);
  return candidate.Is(MaterialType::CLT) && GetEdition().panelVibration &&
         run.gravity.GetVibrationCheck(usage, material.materialType, material.productCode);
}

// Returns the allowed span in metres, O86 A.8.5.3. If there are several spans and non-structural elements, the span
// by the formula increases by 20 %, up to 8 m. Otherwise the span is changed by the adjustment that the user entered,
// but not for the glulam slabs of one maker.
float AllowedSpan(const DesignRun& run, const Candidate& candidate, float byFormula) {
  constexpr float overSeveralSpans = 1.2f;
  const float adjusted = byFormula * (1 + run.gravity.SpanAdjustment / 100);
  const auto spans = std::ranges::count(run.member.spans, false, &DesignSpan::IsCantilever);
  if (run.member.vibrationIncrease && spans > 1)
    return adjusted < LongestIncreasedPanelSpan ? std::min(overSeveralSpans * byFormula, LongestIncreasedPanelSpan)
                                                : adjusted;
  return IsPemroseLamMaterial(&candidate.material, true) ? byFormula : adjusted;
}

}  // namespace

float GetPanelVibrationSpan(float EI, float mass) {
  return mass > 0 && EI > 0 ? 0.11f * std::pow(EI, 0.29f) / std::pow(mass, 0.12f) : 0;
}

bool CheckPanelVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!HasLimit(run, candidate)) return true;
  // The formula is metric in both countries, so all values are converted to metres and newtons.
  const DBSection& section = candidate.section;
  const float metre = FromInternalLength(1, Metric, Scale::Metre), newton = IsMetricBasis() ? 1 : 4.4482216f;
  const float weight = GetUnitWeight(candidate.species, &candidate.grade, candidate.material.materialType);

  // The laminations of a glulam slab stand side by side, so the width of the section is the thickness of the slab.
  const bool glulam = candidate.Is(MaterialType::Glulam);
  const float thickness = glulam ? section.b : section.d;
  const float EIPerWidth = glulam ? candidate.grade.E * thickness * thickness * thickness / 12 : section.EI / section.b;

  VibrationResults& vibration = results.vibration;
  vibration.linearMass = weight * thickness * newton / (metre * metre) / Gravity;
  vibration.stiffness = EIPerWidth * newton * metre;
  const float span = AllowedSpan(run, candidate, GetPanelVibrationSpan(vibration.stiffness, vibration.linearMass));
  vibration.limit = ToInternalLength(span, Metric, Scale::Metre);
  for (const DesignSpan& each : run.member.spans) vibration.span = std::max(vibration.span, each.length);
  vibration.ratio = vibration.limit > 0 ? vibration.span / vibration.limit : NoResistance;
  return vibration.passed = vibration.ratio <= 1;
}
