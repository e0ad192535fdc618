#include "member/design/SectionValues.h"

#include "common/units/UnitConversion.h"

float StripWidth() {
  return IsMetricBasis() ? ToInternalLength(1, Metric, Scale::Metre) : ToInternalLength(1, Imperial, Scale::Foot);
}

float DepthOfStrip(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::Glulam) && service.IsPanel() ? StripWidth() : candidate.section.d;
}

float GetGrossArea(const ServiceConditions& service, const Candidate& candidate) {
  if (candidate.Is(MaterialType::CLT)) return candidate.section.cltEffectiveArea;
  return candidate.section.b * DepthOfStrip(service, candidate);
}
