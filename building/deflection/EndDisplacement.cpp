#include "building/deflection/EndDisplacement.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/capacity/NailSlip.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

float GetRodElongation(float tension, float length, float diameter) {
  const float steel = ToInternalStress(29e6f, Imperial, Scale::Pound, Scale::Inch);
  const float area = std::numbers::pi_v<float> * diameter * diameter / 4;
  return length > 0 && area > 0 ? tension * length / (area * steel) : 0;
}

float GetShrinkage(const LiftConditions& conditions, bool compensated) {
  if (conditions.settings.shrinkage) return *conditions.settings.shrinkage;
  constexpr float perPercent = 0.002f;
  return compensated || conditions.tightenedAgain
             ? 0
             : perPercent * conditions.shrinkageLength * std::max(conditions.moistureLoss, 0.0f) * 100;
}

EndDisplacement Start(const LiftConditions& conditions) {
  EndDisplacement result;
  result.tension = conditions.tension;
  result.compression = conditions.compression;
  result.bearing = conditions.bearing;
  return result;
}

// Returns `slack` and adds it to the slack in `result`. Does nothing and returns 0 if the end is still tight. Slack
// doesn't grow with the force: it comes from shrinkage, bolt holes and displacements that the user entered.
float TakeUp(EndDisplacement& result, const LiftConditions& conditions, float slack) {
  if (conditions.tight) return 0;
  result.slack += slack;
  return slack;
}

void AddUp(EndDisplacement& result) {
  result.total = result.device + result.rod + result.anchorSlip + result.shrinkage + result.crushing + result.extra;
}

// Returns the pennyweight of a common nail of this diameter.
int GetPennyweight(float diameter) {
  return diameter < 0.122f ? 6 : diameter < 0.14f ? 8 : 10;
}

// Returns the slip of one bolt or nail between hold-down and studs.
NailSlip GetFastenerSlip(const WHolddown& product, float force, const LiftConditions& conditions) {
  const float diameter = product.fastenerDiameter;
  if (diameter <= 0) return {};
  // TQR 11.3.6: a bolt has a stiffness of 270000 D^1.5 lb/in.
  if (product.boltFasteners) return {force / (std::pow(diameter, 1.5f) * (IsMetricBasis() ? 369.37f : 270000))};
  if (IsCanada()) return GetCanadianNailSlip(diameter, force, conditions.dry, conditions.o86Edition);
  return *GetUsNailSlip(GetPennyweight(diameter), force, conditions.dry, true);
}

void AddAnchorSlip(EndDisplacement& result, const HeldByHolddown& held, const LiftConditions& conditions) {
  const WHolddown& product = held.product;
  if (conditions.settings.slippage) {
    result.anchorSlip = TakeUp(result, conditions, *conditions.settings.slippage);
    return;
  }
  const float boltHole = product.boltFasteners ? conditions.settings.boltSlip : 0;
  // The published displacement includes the slip in bolt holes that are 1/16 in too wide. Only wider holes add to it.
  if (product.slippageIncluded) {
    result.anchorSlip = result.clearance = TakeUp(result, conditions, std::max(boltHole - Inches(1.0f / 16), 0.0f));
    return;
  }
  const float force = conditions.tension / static_cast<float>(std::max(product.fastenerCount, 1));
  result.clearance = TakeUp(result, conditions, boltHole);
  const NailSlip slip = GetFastenerSlip(product, force, conditions);
  result.fastenerLoad = force;
  result.slipOutOfTable = slip.outOfTable;
  result.anchorSlip = slip.slip * (held.throughFloor ? 2 : 1) + result.clearance;
}
}  // namespace

float GetCrushing(float share) {
  constexpr float knee = 0.73f;
  // Crushing under 73 % of the plate's resistance: mm in Canada, inches in the US.
  const float atKnee = IsCanada() ? 0.5f : 0.02f;
  if (share <= 0) return 0;
  if (share < knee) return share / knee * atKnee;
  if (share <= 1) return ((share - knee) / (1 - knee) + 1) * atKnee;
  return 2 * atKnee * share * share * share;
}

float GetAnchorBoltDiameter(const WHolddown& product) {
  return product.boltDiameter > 0 ? product.boltDiameter : Inches(0.625f);  // with 0 the bolt would not elongate
}

EndDisplacement GetEndDisplacement(const HeldByHolddown& held, const LiftConditions& conditions) {
  EndDisplacement result = Start(conditions);
  result.product = held.product.name;
  const float times = held.throughFloor ? 2 : 1;  // a hold-down above the floor and another below
  result.capacity = held.capacity;
  result.atCapacity = held.displacement * times;
  if (conditions.bearing > 0) result.crushing = GetCrushing(conditions.compression / conditions.bearing);
  if (conditions.tension <= 0 && !conditions.lifts) {
    result.crushing = 0;
    return result;
  }
  const HolddownSettings& settings = conditions.settings;
  const WHolddown& product = held.product;
  const auto own = product.slippageIncluded ? &HolddownSettings::displacement : &HolddownSettings::elongation;
  const bool calculated = !(settings.*own) && held.capacity > 0;
  if (settings.*own)
    result.device = TakeUp(result, conditions, *(settings.*own) * times);
  else if (!calculated)  // nothing is published for the hold-down, so the wall fails
    result.device = result.assumed = settings.GetAssumed(own) * times;
  else if (product.alwaysAtCapacity)
    result.device = TakeUp(result, conditions, result.atCapacity);
  else
    result.device = result.atCapacity * held.force / held.capacity;
  if (calculated && product.anchor == HolddownAnchor::Bolt)
    result.rod = GetRodElongation(conditions.tension, held.boltLength - times * product.boltMaximumLength,
                                  GetAnchorBoltDiameter(product));
  result.shrinkage = TakeUp(result, conditions, GetShrinkage(conditions, product.compensatesShrinkage));
  result.extra = TakeUp(result, conditions, settings.extraDeformation);
  AddAnchorSlip(result, held, conditions);
  AddUp(result);
  return result;
}

EndDisplacement GetEndDisplacement(const WTiedownComponents& held, float rodLength, const LiftConditions& conditions) {
  EndDisplacement result = Start(conditions);
  if (conditions.tension <= 0 && !conditions.lifts) return result;
  const ITakeupDevice& device = held.takeupDevice;
  const bool takesUp = device.allowableLoad > DefaultTolerance;
  if (takesUp)
    result.device = conditions.tension / device.allowableLoad * device.deflection +
                    TakeUp(result, conditions, device.seatingIncrement);
  result.rod = GetRodElongation(conditions.tension, rodLength, held.rod.rodDiameter);
  result.shrinkage = TakeUp(result, conditions, GetShrinkage(conditions, takesUp));
  for (const float bearing : {conditions.bearing, conditions.rodPlateBearing})
    if (bearing > 0) result.crushing += GetCrushing(conditions.compression / bearing);
  AddUp(result);
  return result;
}

float GetEndDisplacement(const HeldByNails& held) {
  const float lifting = held.overturning - held.dead;
  if (lifting <= DefaultTolerance || held.length <= 0 || held.strength <= 0) return 0;
  const float share = lifting * held.spacing / held.length / held.strength;
  return 2.5f * held.diameter * held.moistureFactor * std::pow(share, 1.7f);
}
