#include "connection/module/shearplates/ShearPlateRules.h"

#include <algorithm>

#include "common/connections/CMaterial.h"
#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"
#include "connection/module/host/IMember.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

constexpr ShearPlateSize Sizes[] = {
    {1, "2-5/8\"", false, 66.5f, 10.7f, 19.05f, 4.3f, 530, 20.6f, 2900},
    {2, "4\" with 3/4\" bolt", true, 102.1f, 15.7f, 19.05f, 5.1f, 1330, 20.6f, 4400},
    {3, "4\" with 7/8\" bolt", true, 102.1f, 15.7f, 22.225f, 5.1f, 1290, 23.8f, 6000},
};

// TQR table 13.2B, in lb, by species group A to D. Each row applies from its thickness (in inches) on.
constexpr struct {
  bool isLarge;
  int faces;
  float thickness;
  float P[4], Q[4];
} DesignValues[] = {
    {false, 1, 1.5f, {3110, 2670, 2220, 2010}, {2170, 1860, 1550, 1330}},
    {false, 2, 1.5f, {2420, 2080, 1730, 1500}, {1690, 1450, 1210, 1040}},
    {false, 2, 2, {3190, 2730, 2270, 1960}, {2220, 1910, 1580, 1370}},
    {false, 2, 2.5f, {3330, 2860, 2380, 2060}, {2320, 1990, 1650, 1440}},
    {true, 1, 1.5f, {4370, 3750, 3130, 2700}, {3040, 2620, 2170, 1860}},
    {true, 1, 1.75f, {5090, 4360, 3640, 3140}, {3540, 3040, 2530, 2200}},
    {true, 2, 1.75f, {3390, 2910, 2420, 2090}, {2360, 2020, 1680, 1410}},
    {true, 2, 2, {3790, 3240, 2700, 2330}, {2640, 2260, 1880, 1630}},
    {true, 2, 2.5f, {4310, 3690, 3080, 2660}, {3000, 2550, 2140, 1850}},
    {true, 2, 3, {4830, 4140, 3450, 2980}, {3360, 2880, 2400, 2060}},
    {true, 2, 3.5f, {5030, 4320, 3600, 3110}, {3500, 3000, 2510, 2160}},
};
constexpr float MetalSidePlateFactors[] = {1.18f, 1.11f, 1.05f, 1};

// The tables below contain the spacings in inches at which shear plates have their full design value, for loads at 0,
// 15, 30, 45 and 60 to 90 degrees to the grain.
constexpr int LoadAngleSteps = 4;
constexpr float DegreesPerStep = 15;
constexpr FullShearPlateSpacings SmallSpacings[] = {
    {6.75f, 3.5f}, {6, 3.75f}, {5.125f, 3.875f}, {4.25f, 4.125f}, {3.5f, 4.25f}};
constexpr FullShearPlateSpacings LargeSpacings[] = {{9, 5}, {8, 5.25f}, {7, 5.5f}, {6, 5.75f}, {5, 6}};

float BySize(const ShearPlateSize& size, float smallInches, float largeInches) {
  return (size.isLarge ? largeInches : smallInches) * Inch;
}

bool HasSpeciesGroup(const IMember& member) {
  return member.speciesGroup >= 0 && member.speciesGroup < std::ssize(MetalSidePlateFactors);
}

// Returns `leastFactor` at the least distance, 1 at the full one, and interpolates between. For neighbours nearly along
// the grain both distances may be almost equal; then the factor is 1.
float GetFactorBetween(float distance, float least, float full, float leastFactor, float tolerance) {
  if (distance < least - tolerance) return 0;
  constexpr float Rounding = 0.02f;
  if (distance >= full || full - least <= Rounding * tolerance || IsSameSize(least, full)) return 1;
  return distance <= least ? leastFactor : std::lerp(leastFactor, 1.0f, (distance - least) / (full - least));
}

}  // namespace

float ShearPlateSize::GetNominalDiameter() const {
  return BySize(*this, 2.625f, 4);
}

std::span<const ShearPlateSize> GetShearPlateSizes() {
  return Sizes;
}

const ShearPlateSize& GetShearPlateSize(int number) {
  return Sizes[number >= SmallShearPlate && number <= LargestShearPlate ? number - 1 : 0];
}

float GetShearPlateEdgeDistance(const ShearPlateSize& size) {
  return BySize(size, 1.5f, 2.1875f);
}

float GetShearPlateMinThickness(const ShearPlateSize& size, int faces) {
  return BySize(size, 1.5f, faces == 1 ? 1.5f : 1.75f);
}

float GetShearPlateMinSpacing(const ShearPlateSize& size) {
  return BySize(size, 3.5f, 5);
}

float GetShearPlateMinEdgeDistance(const ShearPlateSize& size) {
  return BySize(size, 1.5f, 2.5f);
}

float GetShearPlateMinEndDistance(const ShearPlateSize& size, bool inTension) {
  return inTension ? BySize(size, 2.75f, 3.5f) : BySize(size, 2.5f, 3.25f);
}

float GetShearPlateFullEndDistance(const ShearPlateSize& size, bool inTension) {
  return inTension ? BySize(size, 5.5f, 7) : BySize(size, 4, 5.5f);
}

float GetShearPlateFullEdgeDistance(const ShearPlateSize& size, WoodEdge edge) {
  if (edge == WoodEdge::Loaded) return BySize(size, 2.75f, 3.75f);
  return BySize(size, 1.75f, edge == WoodEdge::AlongLoad ? 2.75f : 2.5f);
}

FullShearPlateSpacings GetShearPlateFullSpacings(const ShearPlateSize& size, float loadAngle) {
  const float steps = std::clamp<float>(loadAngle / DegreesToRadians(DegreesPerStep), 0, LoadAngleSteps);
  const int column = std::min(static_cast<int>(steps), LoadAngleSteps - 1);
  const FullShearPlateSpacings* table = size.isLarge ? LargeSpacings : SmallSpacings;
  const auto between = [&](float FullShearPlateSpacings::*spacing) {
    return std::lerp(table[column].*spacing, table[column + 1].*spacing, steps - static_cast<float>(column)) * Inch;
  };
  return {between(&FullShearPlateSpacings::along), between(&FullShearPlateSpacings::across)};
}

float InterpolateByAngle(const FullShearPlateSpacings& full, float along, float across) {
  const float x = along / full.along, y = across / full.across;
  return std::sqrt((along * along + across * across) / (x * x + y * y));
}

float GetShearPlateSpacingFactor(const ShearPlateSize& size, float spacing, float fullSpacing, float tolerance) {
  return GetFactorBetween(spacing, GetShearPlateMinSpacing(size), fullSpacing, 0.5f, tolerance);
}

float GetShearPlateEdgeFactor(const ShearPlateSize& size, float distance, WoodEdge edge, float tolerance) {
  const float leastFactor = edge == WoodEdge::Loaded ? 0.83f : size.isLarge ? 0.93f : 0.88f;
  return GetFactorBetween(distance, GetShearPlateMinEdgeDistance(size), GetShearPlateFullEdgeDistance(size, edge),
                          leastFactor, tolerance);
}

float GetShearPlateEndFactor(const ShearPlateSize& size, float distance, float tolerance) {
  return GetFactorBetween(distance, GetShearPlateMinEndDistance(size, true), GetShearPlateFullEndDistance(size, true),
                          0.625f, tolerance);
}

ShearPlateValues LookupShearPlateValue(const ShearPlateSize& size, const IMember& member, int faces) {
  constexpr float Rounding = 0.005f;
  ShearPlateValues pounds;
  if (!HasSpeciesGroup(member)) return pounds;
  for (const auto& row : DesignValues)
    if (row.isLarge == size.isLarge && row.faces == faces && member.breadth / Inch > row.thickness - Rounding)
      pounds = {row.P[member.speciesGroup], row.Q[member.speciesGroup]};
  return {PoundsToKilonewtons(pounds.P), PoundsToKilonewtons(pounds.Q)};
}

float GetShearPlateSpeciesFactor(const ShearPlateSize& size, const IMember& member) {
  if (!size.isLarge) return 1;
  return HasSpeciesGroup(member) ? MetalSidePlateFactors[member.speciesGroup] : 0;
}

float GetShearPlateWetServiceFactor(const IMember& member) {
  if (member.IsWetService()) return 0.7f;
  return member.serviceCode == ServiceCode::USDry ? 1 : 0.8f;  // 0.8: fabricated wet, but used dry
}

float GetSteelLimit(const ShearPlateSize& size) {
  return PoundsToKilonewtons(size.metalLimit);
}
