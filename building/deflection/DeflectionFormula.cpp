#include "building/deflection/DeflectionFormula.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/units/Tolerances.h"

namespace {
class Formula {
 public:
  explicit Formula(const DeflectionCase& which) : case_(which), sides_(which.sides) {}

  DeflectionSteps Solve() {
    steps_.unitShear = case_.unitShear;
    steps_.height = case_.height;
    steps_.length = case_.length;
    steps_.modulus = case_.modulus;
    steps_.chordArea = case_.chordArea;
    steps_.upperMoment = case_.upperMoment;
    steps_.equation = case_.fourTerm ? DeflectionEquation::FourTerm : DeflectionEquation::ThreeTerm;
    for (size_t side : {0u, 1u}) {
      if (!Acts(side)) continue;
      steps_.unblockedFactor[side] = sides_[side].unblockedFactor;
      steps_.panelStiffness[side] = sides_[side].panelStiffness.value_or(0);
      steps_.apparentStiffness[side] = sides_[side].apparentStiffness * GetOwnFactor(side);
      // Whether the slip is known doesn't depend on the force. A side with an apparent stiffness has a known slip.
      const bool known = sides_[side].panelStiffness && (sides_[side].apparentStiffness > 0 || sides_[side].slip(1));
      steps_.noPublishedValue |= !known;
    }
    steps_.noPublishedValue |= !Acts(0) && !Acts(1);  // without sheathing the deflection isn't known
    if (steps_.noPublishedValue || case_.length <= 0 || case_.unitShear <= 0) return steps_;
    if (case_.fourTerm)
      ShareByDeflection();
    else
      ShareByStiffness();
    FindSlips();
    AddBending();
    return steps_;
  }

 private:
  bool Acts(size_t side) const { return sides_[side].acts && case_.counts[side]; }

  // US: returns the factor by which the shear of an unblocked side is divided. In Canada the whole
  // deflection is divided by that factor instead.
  float GetOwnFactor(size_t side) const { return IsCanada() ? 1 : sides_[side].unblockedFactor; }

  struct Movement {
    double deflection = 0, perShear = 0;
  };
  Movement MoveSide(size_t side, double unitShear) const {
    const float factor = GetOwnFactor(side), own = static_cast<float>(unitShear) / factor;
    const NailSlip nail = *sides_[side].slip(own);
    const double flexibility = 1 / *sides_[side].panelStiffness;
    return {case_.height * (own * flexibility + GetSlipFactor() * nail.slip),
            case_.height * (flexibility + GetSlipFactor() * nail.slope) / factor};
  }

  // Shares the shear so that both sides deflect alike. Solved by Newton's method, or by
  // bisection if a step leaves the possible range.
  void ShareByDeflection() {
    if (!Acts(0) || !Acts(1)) {
      steps_.sideShear[Acts(0) ? 0 : 1] = case_.unitShear;
      return;
    }
    const double whole = case_.unitShear, near = 1e-6 * whole;
    double low = 0, high = whole, first = whole / 2, step = whole;
    constexpr int mostSteps = 40;
    for (int i = 0; i < mostSteps && std::abs(step) > near; ++i) {
      const Movement one = MoveSide(0, first), other = MoveSide(1, whole - first);
      const double ahead = one.deflection - other.deflection;
      (ahead < 0 ? low : high) = first;
      double next = first - ahead / (one.perShear + other.perShear);
      if (!(next >= low && next <= high)) next = (low + high) / 2;
      step = next - std::exchange(first, next);
    }
    steps_.sideShear = {static_cast<float>(first), static_cast<float>(whole - first)};
  }

  // Shares the shear between the two sides of the wall in proportion to their stiffness. LTRP 4.3.3.3: if the sides are
  // built differently, the stronger one counts alone or the weaker one twice, whichever resists more.
  void ShareByStiffness() {
    const BySide<float>& Ga = steps_.apparentStiffness;
    float stiffness = Ga[0] + Ga[1];
    if (Acts(0) && Acts(1) && !case_.sidesAdd) {
      const int weaker = sides_[1].capacity < sides_[0].capacity ? 1 : 0;
      const size_t weak = static_cast<size_t>(weaker), strong = 1 - weak;
      const float twice = 2 * sides_[weak].capacity;
      const bool both = twice > sides_[strong].capacity || RelativeEqual(twice, sides_[strong].capacity);
      steps_.sides = both ? DeflectionSides::TwiceWeaker : DeflectionSides::Stronger;
      steps_.governingSide = both ? weaker : 1 - weaker;
      // Both sides get the unblocked factor of the governing side.
      steps_.unblockedFactor.fill(steps_.unblockedFactor[both ? weak : strong]);
      stiffness = both ? 2 * Ga[weak] : Ga[strong];
    }
    steps_.noPublishedValue |= stiffness <= 0;
    if (stiffness <= 0) return;
    for (size_t side : {0u, 1u}) {
      float share = Ga[side] / (Ga[0] + Ga[1]);
      if (steps_.sides == DeflectionSides::TwiceWeaker) share = 0.5f;
      if (steps_.sides == DeflectionSides::Stronger) share = static_cast<int>(side) == steps_.governingSide ? 1 : 0;
      steps_.sideShear[side] = case_.unitShear * share;
      if (Acts(side)) steps_.shear[side] = case_.unitShear * case_.height / stiffness;
    }
  }

  void FindSlips() {
    for (size_t side : {0u, 1u}) {
      if (!Acts(side)) continue;
      const float own = steps_.sideShear[side] / GetOwnFactor(side);
      const NailSlip nail = *sides_[side].slip(own);
      steps_.nailLoad[side] = own * sides_[side].nailSpacing;
      steps_.nailSlip[side] = nail.slip;
      steps_.slipOutOfTable[side] = nail.outOfTable;
      if (!case_.fourTerm) continue;
      steps_.shear[side] = case_.height * own / *sides_[side].panelStiffness;
      steps_.slip[side] = case_.height * GetSlipFactor() * nail.slip;
    }
  }

  void AddBending() {
    float unitShear = 0;
    for (size_t side : {0u, 1u}) unitShear += steps_.sideShear[side] / (IsCanada() ? 1 : steps_.unblockedFactor[side]);
    const double b = case_.length, h = case_.bendingHeight > 0 ? case_.bendingHeight : case_.height;
    const double stiffness = case_.bendingStiffness > 0
                                 ? case_.bendingStiffness
                                 : static_cast<double>(case_.modulus) * case_.chordArea * b * b / 2;
    steps_.noPublishedValue |= stiffness <= 0;
    if (stiffness <= 0) return;
    steps_.bending =
        static_cast<float>(unitShear * b * h * h * h / (3 * stiffness) + case_.upperMoment * h * h / (2 * stiffness));
  }

  const DeflectionCase& case_;
  const BySide<SideBehaviour>& sides_;
  DeflectionSteps steps_;
};
}  // namespace

DeflectionSteps GetShearDeflection(const DeflectionCase& which) {
  return Formula(which).Solve();
}

void AddHolddownTerm(DeflectionSteps& steps, const EndDisplacement& displacement, float lever, bool fibreboard) {
  steps.endDisplacement = displacement;
  steps.lever = lever;
  steps.holddown = lever > 0 ? steps.height * displacement.total / lever : 0;
  const float panels = std::max(steps.shear[0] + steps.slip[0], steps.shear[1] + steps.slip[1]);
  steps.total = steps.bending + panels + steps.holddown;
  if (IsCanada()) steps.total /= std::min(steps.unblockedFactor[0], steps.unblockedFactor[1]);
  if (fibreboard && steps.height > steps.length) steps.total *= std::sqrt(steps.height / steps.length);
}
