#include "member/checks/shared/SectionValues.h"

#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"

namespace {

float GetWidestPiece(const ServiceConditions& service, const Candidate& candidate, float whole) {
  constexpr float notGiven = 1.00001f;
  const float given = service.laminationWidth > notGiven ? service.laminationWidth : candidate.section.laminationWidth;
  return given > notGiven ? std::min(given, whole) : whole;
}

}  // namespace

// Returns the width of the strip by which panels are designed: 1 m or 1 ft, depending on the display units. The
// loads on a panel are those on this strip.
float StripWidth() {
  return IsMetric() ? ToInternalLength(1, Metric, Scale::Metre) : ToInternalLength(1, Imperial, Scale::Foot);
}

float DepthOfStrip(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::Glulam) && service.IsPanel() ? StripWidth() : candidate.section.d;
}

float GetGrossArea(const ServiceConditions& service, const Candidate& candidate) {
  if (candidate.Is(MaterialType::CLT)) return candidate.section.cltEffectiveArea;
  return candidate.section.b * DepthOfStrip(service, candidate);
}

float GetAreaBesideNotch(const ServiceConditions& service, const Candidate& candidate, float notchDepth) {
  return GetGrossArea(service, candidate) * std::max(0.0f, 1 - notchDepth / GetNotchedDimension(service, candidate));
}

bool IsPanelOnEdge(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::CLT) && !service.IsPanel() && service.usage != Usage::Column;
}

bool IsPanelColumn(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::CLT) && service.usage == Usage::Column;
}

float GetBendingBreadth(const ServiceConditions& service, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  return IsPanelOnEdge(service, candidate) && section.d > 0 ? section.cltEffectiveArea / section.d : section.b;
}

bool StandsOnCrossLayers(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::CLT) && service.outerLayers == PanelOrientation::AcrossSpan;
}

bool LiesOnItsSide(const ServiceConditions& service) {
  return std::fabs(service.orientationAngle - 90) < 0.001f;
}

// True if notches are cut into the wide face, because this face looks down.
bool IsNotchedOnWideFace(const ServiceConditions& service) {
  return service.orientationAngle > 45.001f;
}

float GetNotchedDimension(const ServiceConditions& service, const Candidate& candidate) {
  return IsNotchedOnWideFace(service) ? candidate.section.b : candidate.section.d;
}

float GetSectionModulus(const ServiceConditions& service, const Candidate& candidate, SectionAxis axis,
                        float notchDepth) {
  const DBSection& section = candidate.section;
  const float depth = DepthOfStrip(service, candidate);
  const float whole = axis == SectionAxis::Weak ? section.b * candidate.PlyWidth() * depth / 6 * candidate.flatwiseShare
                      : section.S > 0           ? section.S
                                                : section.b * depth * depth / 6;
  if (!(notchDepth > 0)) return whole;
  const float left = std::max(0.0f, 1 - notchDepth / GetNotchedDimension(service, candidate));
  const bool cutAcrossAxis = (axis == SectionAxis::Weak) == IsNotchedOnWideFace(service);
  return whole * (cutAcrossAxis ? left * left : left);
}

float GetWeakAxisInertia(const ServiceConditions& service, const Candidate& candidate) {
  const float b = candidate.PlyWidth();
  return candidate.plies * DepthOfStrip(service, candidate) * b * b * b / 12;
}

float GetLaminationWidth(const ServiceConditions& service, const Candidate& candidate) {
  const float width = candidate.AsBuilt().PlyWidth();
  return service.IsPanel() ? width : GetWidestPiece(service, candidate, width);
}

float GetSizeAsLumber(const ServiceConditions& service, const Candidate& candidate) {
  const float width = GetLaminationWidth(service, candidate);
  return service.IsPanel() ? std::max(width, GetWidestPiece(service, candidate, candidate.AsBuilt().section.d)) : width;
}
