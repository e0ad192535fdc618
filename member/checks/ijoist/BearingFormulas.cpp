#include "member/checks/ijoist/BearingFormulas.h"

#include <algorithm>
#include <cmath>

#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/JoistBearingRules.h"
#include "member/checks/ijoist/JoistUnits.h"

namespace {

using namespace JoistUnits;

// The resistance of a joist at an interior support, divided by that at an end support with half the bearing length.
constexpr float BothSpans = 1.7f;

// Returns the resistance of one ply at a support. In pounds it is d D sqrt(Lb) + e, with the depth D and the bearing
// length Lb in inches. The constants d and e depend on stiffeners and web thickness.
float GetFormulaResistance(const Candidate& candidate, const JoistSeat& seat) {
  struct Constants {
    float d, e;
  };
  constexpr Constants unstiffened{45.876f, 723.4f}, thinWeb{39.672f, 1353.8f}, thickWeb{42.812f, 1741.8f};
  const bool thin = AreEqual(candidate.grade.webThickness / Inches(1), 0.375f, 0.001f);
  const auto [d, e] = !seat.stiffeners ? unstiffened : thin ? thinWeb : thickWeb;
  const bool inside = seat.place == BearingPlace::Interior;
  const float length = seat.length / Inches(1) / (inside ? 2 : 1);
  return Pounds(d * candidate.section.d / Inches(1) * std::sqrt(length) + e) * (inside ? BothSpans : 1);
}

// Returns the end resistance of one ply of a pinned truss, by the distance from the last pin to the end. Interpolates
// between the listed distances; 0 below the first.
float GetEndPinResistance(const DBGrade& grade, float distance) {
  const auto& distances = grade.pinDistance;
  const auto& capacities = grade.pinCapacity;
  if (distance < distances[0] - DefaultTolerance) return 0;
  size_t i = 1;
  for (; i < distances.size() && distances[i] > distances[i - 1]; ++i)
    if (distance < distances[i])
      return std::lerp(capacities[i - 1], capacities[i],
                       (distance - distances[i - 1]) / (distances[i] - distances[i - 1]));
  return capacities[i - 1];
}

// Returns the resistance of all plies at an interior support: that of the pins of both spans, or of the
// chord perpendicular to grain if that is less.
float GetInteriorPinResistance(const Candidate& candidate, float length) {
  // `acrossGrain`: strength of the chord perpendicular to grain, psi. `areaFactor`: bearing area factor Cb.
  constexpr float acrossGrain = 415, areaFactor = 1.07f;
  // `chordBearing` is the bearing width of the chord in inches, but files store it in the unit of a force.
  const float width = candidate.section.chordBearing / Pounds(1);
  const float chord = Pounds(width * length / Inches(1) * areaFactor * acrossGrain);
  return std::min(2 * BothSpans * candidate.section.pinShear, chord * static_cast<float>(candidate.plies));
}

}  // namespace

float GetResistanceByFormula(const Candidate& candidate, const JoistSeat& given) {
  const float least = GetEndValue(candidate, given.place, BearingLimit::Minimum),
              greatest = GetEndValue(candidate, given.place, BearingLimit::Maximum);
  if (given.length <= 0 || given.length < least - Millimetres(1) || least > greatest) return 0;
  JoistSeat seat = given;
  seat.length = std::min(given.length, greatest);
  const float plies = static_cast<float>(candidate.plies);
  if (candidate.IsPinnedTruss())
    return seat.place == BearingPlace::Interior ? GetInteriorPinResistance(candidate, seat.length)
                                                : plies * GetEndPinResistance(candidate.grade, seat.pinToEndDistance);
  return HasOpenWeb(candidate) ? candidate.section.Vr : plies * GetFormulaResistance(candidate, seat);
}

float FindLengthByFormula(const Candidate& candidate, JoistSeat seat, float force) {
  const float greatest = seat.length = GetEndValue(candidate, seat.place, BearingLimit::Maximum);
  const float needed = std::min(force, GetResistanceByFormula(candidate, seat));
  seat.length = GetEndValue(candidate, seat.place, BearingLimit::Minimum);
  const bool shortStep = GetJoistBearingRules().quarterInchFirstStep && seat.place == BearingPlace::Exterior;
  for (float step = shortStep ? 0.25f : 0.5f;
       seat.length < greatest && GetResistanceByFormula(candidate, seat) < needed; step = 0.5f)
    seat.length += Inches(step);
  return std::min(seat.length, greatest);
}
