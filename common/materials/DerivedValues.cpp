#include "common/materials/DerivedValues.h"

#include <cmath>

#include "common/materials/DatabaseFormat.h"
#include "common/units/Units.h"

namespace {

constexpr float poundsPerCubicFoot = 6365952;  // lb/ft3 in 1 N/mm3
constexpr float poundsPerCubicInch = 3683.958f;
constexpr float cubicInchesPerCubicFoot = 1728;

// WeightAt19 converts the oven-dry specific gravity of wood to its weight at 19 % moisture
// content in lb/ft3. GravityFrom19 does the reverse. `water19`: the weight of water, 62.4 lb/ft3,
// times 1.19. `swelling19`: 0.009 times 19.
constexpr float water19 = 74.256f, swelling19 = 0.171f;
float WeightAt19(float gravity) {
  return water19 * gravity / (1 + swelling19 * gravity);
}
float GravityFrom19(float weight) {
  return weight / (water19 - swelling19 * weight);
}

constexpr float steelModulus = 200000, steelLength = 12100;  // MPa, mm: steel is offered in Canada only

// Returns the moment of inertia of I-joists without a stiffness of their own: that of two flanges.
float FlangeInertia(const DBSection& section) {
  const float thickness = IsMetricBasis() ? 38.1f : 1.5f, arm = (section.d - thickness) / 2;
  return 2 * section.b * thickness * (arm * arm + thickness * thickness / 12);
}

void ComputeSolidSection(DBSection& s, const DBGrade* grade, MaterialType type) {
  s.I = s.b * s.d * s.d * s.d / 12;
  if (!grade) return;
  const float phi = IsCanada() ? 0.9f : 1, sizeFactor = IsCanada() ? s.CFbCanada : s.CFb;
  s.Mr = phi * grade->Fb * (2 * s.I / s.d) * sizeFactor;
  s.Vr = phi * grade->Fv * (IsCanada() ? s.CFbCanada : s.CFv) * s.b * s.d * 2 / 3;
  if (IsCanada() || type == MaterialType::SCL) s.EI = s.I * grade->E;
}

}  // namespace

void ComputeSectionProperties(DBSection& section, const DBGrade* grade, MaterialType type) {
  if (section.d <= 0) return;
  if (type == MaterialType::IJoist || type == MaterialType::CLT) {
    if (grade && grade->E > 1e-5f)
      section.I = section.EI / grade->E;
    else if (type == MaterialType::IJoist)
      section.I = FlangeInertia(section);
  } else if (type == MaterialType::Steel) {
    section.EI = section.I * steelModulus;
    if (section.stockLength == 0) section.stockLength = steelLength;
  } else {
    ComputeSolidSection(section, grade, type);
  }
  section.S = 2 * section.I / section.d;
}

DBSection InterpolateSection(const DBSection& first, const DBSection& second, float x) {
  const auto between = [x](float a, float b) { return a + (b - a) * x; };
  DBSection result;
  for (auto field : {&DBSection::b, &DBSection::nominalB, &DBSection::stockLength, &DBSection::CFb, &DBSection::CFt,
                     &DBSection::CFc, &DBSection::CFv, &DBSection::flangeThickness})
    result.*field = first.*field;
  result.sizeClass = first.sizeClass;
  for (auto field : {&DBSection::d, &DBSection::nominalD, &DBSection::I, &DBSection::EI, &DBSection::Mr, &DBSection::Vr,
                     &DBSection::K, &DBSection::weightPerLength, &DBSection::EA, &DBSection::S, &DBSection::pinShear,
                     &DBSection::chordBearing})
    result.*field = between(first.*field, second.*field);
  for (int support = 0; support < 2; ++support)
    for (int length = 0; length < 3; ++length)
      for (int stiffeners = 0; stiffeners < 2; ++stiffeners) {
        const float a = first.bearingTable[support][length][stiffeners];
        const float b = second.bearingTable[support][length][stiffeners];
        result.bearingTable[support][length][stiffeners] = a > 1e-5f && b > 1e-5f ? between(a, b) : 0;
      }
  return result;
}

void ComputeDensity(DBSpecies& species, MaterialType type) {
  if (UsesIJoistProductData(type)) {  // these files store the modulus of the flanges in MPa in place of the gravity
    species.flangeE = species.specificGravity / (IsMetricBasis() ? 1 : 0.006894757f);
    return;
  }
  const float stored = species.specificGravity, weight = stored * poundsPerCubicFoot;
  // Values up to 2 are specific gravities: heavy hardwoods have 1.1, and no wood weighs only 2 lb/ft3.
  const bool isGravity = weight < 2.01f;
  if (IsUSA())
    species.G = isGravity ? weight : GravityFrom19(weight);
  else
    species.G = type == MaterialType::SCL ? stored / 9.81e-6f : GravityFrom19(weight);

  const float known = isGravity ? WeightAt19(weight) / poundsPerCubicFoot : stored;
  species.unitWeight = IsMetricBasis() ? known : known * poundsPerCubicInch;
}

float GetUnitWeightByGravity(float gravity) {
  // Weight in lb/ft3 at 12 % moisture content: 69.888 is 62.4 lb/ft3 of water x 1.12, and 0.108 is 0.009 x 12.
  const float weight = 69.888f * gravity / (1 + 0.108f * gravity);
  return weight / cubicInchesPerCubicFoot / (IsMetricBasis() ? poundsPerCubicInch : 1);
}

float GetUnitWeight(const DBSpecies& species, const DBGrade* grade, MaterialType type) {
  const bool gradeHoldsGravity = IsUSA() && (type == MaterialType::Glulam || type == MaterialType::MSR);
  if (!gradeHoldsGravity || !grade || grade->SGTop <= 0) return species.unitWeight;
  const float side = grade->SGSide > 0 ? grade->SGSide : grade->SGTop;
  return GetUnitWeightByGravity((grade->SGTop + side) / 2);
}

int GetSpeciesGroupByGravity(const DBSpecies& species, std::string_view name, MaterialType type, const DBGrade* grade) {
  const bool storedGroup = type == MaterialType::SCL || type == MaterialType::IJoist;
  if (IsUSA() && !storedGroup) {
    const bool fromGrade = type == MaterialType::Glulam || type == MaterialType::MSR;
    if (fromGrade && !grade) return -1;
    const float gravity = fromGrade ? grade->SGSide : species.G;
    return gravity < 0.41998997f ? 3 : gravity < 0.42999f ? 2 : gravity < 0.48999f ? 1 : 0;
  }
  if (!storedGroup && species.speciesGroup == ChosenDouglasFir) return 0;
  if (storedGroup || species.speciesGroup != 0) return species.speciesGroup;
  if (name.empty()) name = species.name;
  switch (name.empty() ? ' ' : name.front()) {
    case 'D':
    case 'd': return 0;
    case 'H':
    case 'h': return 1;
    case 'N':
    case 'n': return 3;
    default: return 2;
  }
}
