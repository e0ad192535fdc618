#include "member/model/BucklingLength.h"

#include "common/units/Tolerances.h"
#include "common/units/Units.h"

namespace {

constexpr float Nothing = 0.001f;

}  // namespace

float GetEffectiveLengthFactor(EndConditions ends) {
  switch (ends) {
    case EndConditions::FixedBaseFreeTop: return IsUSA() ? 2.1f : 2.0f;
    case EndConditions::FixedBase: return 0.8f;
    default: return 1;
  }
}

bool IsFactorOfFixedBase(float Ke, EndConditions ends) {
  return ends == EndConditions::FixedBase && AreEqual(Ke, GetEffectiveLengthFactor(ends));
}

BucklingLength FindBucklingLength(float spacing, float Ke, float height, EndConditions ends) {
  if (spacing < 0) return {Ke, height};  // braced only at the ends
  if (spacing <= Nothing) return {Ke, 0};
  // A fixed base shortens the effective length only if the column buckles over its whole height. Between braces it
  // buckles as if it were pinned there. If the user enters a greater distance between braces than the height, the
  // column isn't braced at one of its ends, so the whole distance counts.
  if (!IsFactorOfFixedBase(Ke, ends) || spacing >= height) return {Ke, spacing};
  return spacing < Ke * height ? BucklingLength{1, spacing} : BucklingLength{Ke, height};
}
