#include "member/checks/shared/NetSection.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

namespace {

int CountHoles(const Candidate& candidate, const FasteningResults& fastening, float position) {
  if (fastening.kind != PlyConnector::Bolts || candidate.plies < 2 || !GetEdition().builtUpConnections) return 0;
  const float smallest = ToInternalLength(0.25f, Imperial, Scale::Inch) + 0.00001f;
  if (!(fastening.diameter > smallest)) return 0;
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

// Returns the section modulus of the wood between the bolt holes. `notch`: depth of wood that a notch removes.
// `fromTop`: true if the notch is in the top face.
static double ModulusBetweenHoles(const Candidate& candidate, const FasteningResults& fastening, int holes, float notch,
                                  bool fromTop) {
  const double d = candidate.section.d, hole = fastening.diameter;
  const double pitch = holes > 1 ? (d - fastening.edgeTop - fastening.edgeBottom) / (holes - 1) : 0;
  const double first = fromTop ? fastening.edgeTop : d - fastening.edgeTop - (holes - 1) * pitch;
  double area = 0, firstMoment = 0, secondMoment = 0, top = notch;
  for (int i = 0; i <= holes; ++i) {
    const double centre = first + i * pitch;
    const double bottom = i < holes ? centre - hole / 2 : d;
    const double height = std::max(0.0, bottom - top), y = (top + bottom) / 2;
    area += height;
    firstMoment += height * y;
    secondMoment += height * (height * height / 12 + y * y);
    top = std::max(top, centre + hole / 2);
  }
  if (area <= 0) return 0;
  const double axis = firstMoment / area, inertia = secondMoment - area * axis * axis;
  return candidate.section.b * inertia / std::max(axis - notch, d - axis);
}

float GetNetSectionModulus(const Candidate& candidate, const FasteningResults& fastening, float position, float notch) {
  const int holes = CountHoles(candidate, fastening, position);
  if (holes == 0) return candidate.section.S;
  const auto modulus = [&](bool fromTop) { return ModulusBetweenHoles(candidate, fastening, holes, notch, fromTop); };
  return static_cast<float>(std::min(modulus(true), modulus(false)));
}
