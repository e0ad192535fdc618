#include "member/checks/shared/NetSection.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

namespace {

int CountHoles(const Candidate& candidate, const FasteningResults& fastening, float position) {
  const float smallest = ToInternalLength(0.25f, Imperial, Scale::Inch) + 0.00001f;
  const bool bolted = fastening.kind == PlyConnector::Bolts && fastening.diameter > smallest;
  if (!bolted || candidate.plies < 2 || !GetEdition().builtUpConnections) return 0;
  int rows = fastening.base.rows;
  for (const FasteningResults::Region& region : fastening.regions)
    if (std::fabs(position - region.centre) <= region.width / 2 + 0.00001f) rows = region.rows;
  return rows;
}

}  // namespace

float GetNetShearArea(const Candidate& candidate, const FasteningResults& fastening, float position) {
  const int holes = CountHoles(candidate, fastening, position);
  return candidate.section.b * std::max(0.0f, candidate.section.d - holes * fastening.diameter);
}

float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position) {
  const int holes = CountHoles(candidate, fastening, position);
  const DBSection& section = candidate.section;
  if (holes == 0) return section.S;
  const double d = section.d, hole = fastening.diameter;
  const double pitch = holes > 1 ? (d - fastening.edgeTop - fastening.edgeBottom) / (holes - 1) : 0;

  // The holes leave strips, counted from the top face.
  double area = 0, firstMoment = 0, secondMoment = 0, top = 0;
  for (int i = 0; i <= holes; ++i) {
    const double centre = fastening.edgeTop + i * pitch;
    const double bottom = i < holes ? centre - hole / 2 : d;
    const double height = std::max(0.0, bottom - top), y = (top + bottom) / 2;
    area += height;
    firstMoment += height * y;
    secondMoment += height * (height * height / 12 + y * y);
    top = centre + hole / 2;
  }
  if (area <= 0) return 0;
  const double axis = firstMoment / area;
  const double inertia = section.b * (secondMoment - area * axis * axis);
  return static_cast<float>(inertia / std::max(axis, d - axis));
}
