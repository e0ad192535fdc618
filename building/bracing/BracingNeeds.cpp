#include "building/bracing/BracingNeeds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>

#include "common/settings/layout/LayoutParts.h"
#include "common/text/TextLists.h"
#include "common/units/AreaLoads.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

ConstructionLoads GetConstructionLoads(const LayoutParts& settings) {
  const BuildingDefaults::Gravity& gravity = settings.buildingDefaults.gravity;
  return {.floor = InKilopascals(gravity.floor),
          .exteriorWall = InKilopascals(gravity.exteriorWall),
          .partition = InKilopascals(gravity.interiorWall),
          .roof = InKilopascals(gravity.roof)};
}

namespace {

// Returns how many storeys a veneer clads, from the lowest one up; 0: all. The list of claddings only has the least
// number of storeys of a building with this veneer: one more than the veneer clads.
int CountCladStoreys(int veneer) {
  return GetCladdings()[veneer].leastStoreys - 1;
}
bool IsVeneer(int veneer) {
  return veneer >= 2 && veneer < std::ssize(GetCladdings());
}

// Returns the veneer whose weight counts in a building of this many storeys. A veneer for the lower storeys may clad
// all storeys of a low building: then it weighs as much as a full cladding.
int FitVeneer(int veneer, int storeys) {
  if (!IsVeneer(veneer) || CountCladStoreys(veneer) == 0 || CountCladStoreys(veneer) < storeys) return veneer;
  // Positions in the list of claddings. Masonry veneers come first, then stone veneers in the same order: for each
  // extent one entry for one face of the building, and one for two faces.
  constexpr int firstOfMasonry = 2, firstOfStone = 14;
  constexpr int wholeFully = 0, wholePartially = 2, lowerStoreysFully = 8;
  const int first = veneer < firstOfStone ? firstOfMasonry : firstOfStone;
  const int row = veneer - first, secondFace = row % 2;
  return first + (row < lowerStoreysFully ? wholePartially : wholeFully) + secondFace;
}

std::optional<int> ClassifyLoads(const ConstructionLoads& loads, bool byLength) {
  const auto isUpTo = [](float load, float limit) { return load <= limit + 3e-4f; };
  const float lightWall = byLength ? 0.4f : 0.32f;
  const int raised = !isUpTo(loads.floor, 0.5f) + !isUpTo(loads.roof, 0.5f) + !isUpTo(loads.exteriorWall, lightWall);
  const bool bearable = isUpTo(loads.floor, 1.5f) && isUpTo(loads.roof, 1) && isUpTo(loads.exteriorWall, 1.2f) &&
                        loads.partition <= 0.50006f;
  if (!bearable || raised > 1) return {};
  return raised;
}

// Returns the loads without the load of the exterior walls. That load may include a veneer,
// for which the rules have separate values.
ConstructionLoads LeaveOutWalls(ConstructionLoads loads) {
  loads.exteriorWall = 0;
  return loads;
}

}  // namespace

std::optional<int> ClassifyConstructionCase(int veneer, bool byLength, int level, const ConstructionLoads& loads) {
  const bool clad = IsVeneer(veneer) && (CountCladStoreys(veneer) == 0 || level <= CountCladStoreys(veneer));
  if (!clad) return ClassifyLoads(loads, byLength);
  return ClassifyLoads(LeaveOutWalls(loads), byLength) ? std::optional(veneer) : std::nullopt;
}

std::optional<int> GetBuildingConstruction(const WStructure& structure, const LayoutParts& settings) {
  const WSiteData& site = structure.site.general;
  const int veneer = site.bracedByLength ? std::ranges::max(site.veneer) : 0;
  return ClassifyConstructionCase(veneer, site.bracedByLength, 1, GetConstructionLoads(settings));
}

int GetMostBracedLevels(const WStructure& structure, const LayoutParts& settings) {
  constexpr float highSpectrum = 0.47f;  // Sa(0.2) from which one storey less is permitted
  const int basement = structure.bracingOption != 0 ? 1 : 0;
  const bool calm = structure.site.general.bracedByLength && structure.site.seismic.acceleration[0] < highSpectrum;
  return (GetBuildingConstruction(structure, settings) == 0 || calm ? 3 : 2) + basement;
}

namespace {

constexpr int Storeys = 4;

// Returns a value from a table, or nothing for 0, which marks cases that aren't permitted.
std::optional<float> Permitted(float value) {
  return value > 0 ? std::optional(value) : std::nullopt;
}

int GetSeismicClass(float Sa) {
  static constexpr float limits[] = {0.5f, 0.7f, 0.9f, 1.2f};
  int found = 0;
  while (found < 4 && Sa > limits[found] && !AreEqual(Sa, limits[found])) ++found;
  return found;
}

}  // namespace

StoreyBracing DescribeStorey(const WStructure& structure, const LayoutParts& settings, int level, int veneer) {
  // 1 if the lowest level is a basement, which no veneer clads.
  const int basement = structure.bracingOption != 0 ? 1 : 0;
  return {.construction = ClassifyConstructionCase(FitVeneer(veneer, structure.GetLevelCount() - basement),
                                                   structure.site.general.bracedByLength, level - basement,
                                                   GetConstructionLoads(settings)),
          .storeysAbove = structure.GetLevelCount() - level,
          .Sa = structure.site.seismic.acceleration[0]};
}

std::optional<float> GetRequiredBandRatio(const StoreyBracing& storey, BandSheathing sheathing) {
  // Shares of a band's length that must be braced, in one table for each kind of sheathing. Rows: normal and heavy
  // construction. Columns: number of storeys above.
  static constexpr float panels[2][Storeys] = {{0.25f, 0.25f, 0.4f, 0.75f}, {0.25f, 0.4f, 0.75f, 0}};
  static constexpr float oneGypsum[2][Storeys] = {{0.5f, 0.5f, 0.8f, 0}, {0.5f, 0.8f, 0, 0}};
  static constexpr float gypsum[2][Storeys] = {{0.25f, 0.25f, 0.4f, 0}, {0.25f, 0.4f, 0, 0}};
  if (!storey.construction || *storey.construction > 1 || storey.storeysAbove >= Storeys) return {};
  const auto& table = sheathing == BandSheathing::GypsumOnOneSide ? oneGypsum
                      : sheathing == BandSheathing::Gypsum        ? gypsum
                                                                  : panels;
  return Permitted(table[*storey.construction][storey.storeysAbove]);
}

std::optional<int> GetRequiredPanelGrade(const StoreyBracing& storey) {
  static constexpr int No = -1;
  static constexpr int grades[5][2][Storeys] = {{{0, 0, 0, 0}, {0, 0, 0, No}},
                                                {{0, 2, 2, 2}, {2, 2, 2, No}},
                                                {{0, 2, 2, 2}, {2, 2, 2, No}},
                                                {{1, 3, 3, 3}, {3, 3, 3, No}},
                                                {{3, 3, 3, 3}, {3, 3, 3, No}}};
  if (!storey.construction || *storey.construction > 1 || storey.storeysAbove >= Storeys) return {};
  const int grade = grades[GetSeismicClass(storey.Sa)][*storey.construction][storey.storeysAbove];
  return grade == No ? std::nullopt : std::optional(grade);
}

std::optional<float> GetRatioByOpenings(const StoreyBracing& storey, float openingShare) {
  static constexpr float limits[] = {0.33f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f};
  static constexpr float ratios[][3] = {{0.25f, 0.4f, 0.75f}, {0.29f, 0.45f, 0.79f}, {0.34f, 0.52f, 0.84f},
                                        {0.4f, 0.59f, 0.9f},  {0.46f, 0.66f, 0.96f}, {0.51f, 0.74f, 0},
                                        {0.57f, 0.81f, 0},    {0.63f, 0.88f, 0}};
  if (!GetRequiredBandRatio(storey, BandSheathing::Panels)) return {};
  const int row = static_cast<int>(std::upper_bound(std::begin(limits), std::end(limits), openingShare) - limits);
  const int column = std::clamp(storey.storeysAbove - 1 + *storey.construction, 0, 2);
  return Permitted(ratios[row][column]);
}

float GetTerrainFactor(bool openTerrain, int storeys) {
  static constexpr float open[] = {1.29f, 1.4f, 1.48f};
  return openTerrain ? open[std::clamp(storeys, 1, 3) - 1] : 1;
}

float GetStoreyBase(BracingForce force, int storeysAbove) {
  static constexpr float bases[2][3] = {{3.84f, 7.89f, 11.93f}, {1, 3, 5}};
  return bases[static_cast<int>(force)][storeysAbove];
}

namespace {

// Interpolates in a table. Beyond the last point the last slope continues, since larger values require more bracing.
template <size_t Count>
float Extend(float x, const std::array<float, Count>& xs, const std::array<float, Count>& ys) {
  if (x <= xs.back()) return InterpolateTable(x, xs, ys);
  const float slope = (ys[Count - 1] - ys[Count - 2]) / (xs[Count - 1] - xs[Count - 2]);
  return ys.back() + slope * (x - xs.back());
}

constexpr std::array<float, 6> Dimensions{3.1f, 6.1f, 9.1f, 12.2f, 15.2f, 18.3f};
using ByDimension = std::array<float, 6>;

// Factors by which the weight of the building increases the panel length against earthquakes. Each construction case
// from 1 on has a row for each number of storeys above, and a column for each of the `Dimensions` of the building.
constexpr ByDimension VeneerFactors[][3] = {
    // Weight factors if floors, roof or walls are heavy and there is no veneer:
    {{1.72f, 1.54f, 1.46f, 1.42f, 1.39f, 1.38f},
     {1.92f, 1.71f, 1.62f, 1.57f, 1.54f, 1.51f},
     {1.97f, 1.76f, 1.67f, 1.61f, 1.58f, 1.56f}},
    // Weight factors if masonry veneer covers one face of the building:
    {{1.54f, 1.3f, 1.21f, 1.15f, 1.12f, 1.1f},
     {1.69f, 1.4f, 1.28f, 1.21f, 1.17f, 1.14f},
     {1.73f, 1.43f, 1.3f, 1.22f, 1.18f, 1.15f}},
    // Weight factors if masonry veneer covers two faces of the building:
    {{2.13f, 1.64f, 1.45f, 1.34f, 1.28f, 1.23f},
     {2.43f, 1.85f, 1.6f, 1.46f, 1.38f, 1.31f},
     {2.51f, 1.91f, 1.65f, 1.5f, 1.41f, 1.33f}},
    // Weight factors if masonry veneer covers part of one face of the building:
    {{1.23f, 1.13f, 1.08f, 1.06f, 1.04f, 1.03f},
     {1.3f, 1.17f, 1.11f, 1.08f, 1.06f, 1.05f},
     {1.31f, 1.18f, 1.12f, 1.08f, 1.07f, 1.05f}},
    // Weight factors if masonry veneer covers parts of two faces of the building:
    {{1.52f, 1.29f, 1.2f, 1.15f, 1.12f, 1.09f},
     {1.66f, 1.39f, 1.27f, 1.2f, 1.16f, 1.13f},
     {1.7f, 1.42f, 1.29f, 1.21f, 1.17f, 1.14f}},
    // Weight factors if masonry veneer covers part of one face of the bottom storey:
    {{1.23f, 1.13f, 1.08f, 1.06f, 1.04f, 1.03f},
     {1.1f, 1.06f, 1.04f, 1.03f, 1.02f, 1.02f},
     {1.06f, 1.04f, 1.02f, 1.02f, 1.01f, 1.01f}},
    // Weight factors if masonry veneer covers parts of two faces of the bottom storey:
    {{1.52f, 1.29f, 1.2f, 1.15f, 1.12f, 1.09f},
     {1.22f, 1.13f, 1.09f, 1.07f, 1.05f, 1.04f},
     {1.14f, 1.08f, 1.06f, 1.04f, 1.03f, 1.03f}},
    // Weight factors if masonry veneer covers part of one face of the bottom two storeys:
    {{1.23f, 1.13f, 1.08f, 1.06f, 1.04f, 1.03f},
     {1.1f, 1.06f, 1.04f, 1.03f, 1.02f, 1.02f},
     {1.19f, 1.11f, 1.07f, 1.05f, 1.04f, 1.03f}},
    // Weight factors if masonry veneer covers parts of two faces of the bottom two storeys:
    {{1.52f, 1.29f, 1.2f, 1.15f, 1.12f, 1.09f},
     {1.22f, 1.13f, 1.09f, 1.07f, 1.05f, 1.04f},
     {1.42f, 1.25f, 1.17f, 1.13f, 1.1f, 1.08f}},
    // Weight factors if masonry veneer covers one face of the bottom storey:
    {{1.54f, 1.3f, 1.21f, 1.15f, 1.12f, 1.1f},
     {1.23f, 1.13f, 1.09f, 1.07f, 1.06f, 1.05f},
     {1.15f, 1.09f, 1.06f, 1.04f, 1.04f, 1.03f}},
    // Weight factors if masonry veneer covers two faces of the bottom storey:
    {{2.13f, 1.64f, 1.45f, 1.34f, 1.28f, 1.23f},
     {1.48f, 1.28f, 1.2f, 1.15f, 1.13f, 1.1f},
     {1.3f, 1.18f, 1.13f, 1.1f, 1.08f, 1.07f}},
    // Weight factors if masonry veneer covers one face of the bottom two storeys:
    {{1.54f, 1.3f, 1.21f, 1.15f, 1.12f, 1.1f},
     {1.23f, 1.13f, 1.09f, 1.07f, 1.06f, 1.05f},
     {1.44f, 1.26f, 1.18f, 1.13f, 1.11f, 1.09f}},
    // Weight factors if masonry veneer covers two faces of the bottom two storeys:
    {{2.13f, 1.64f, 1.45f, 1.34f, 1.28f, 1.23f},
     {1.48f, 1.28f, 1.2f, 1.15f, 1.13f, 1.1f},
     {1.91f, 1.55f, 1.39f, 1.3f, 1.24f, 1.2f}},
    // Weight factors if stone veneer covers one face of the building:
    {{1.95f, 1.54f, 1.38f, 1.28f, 1.23f, 1.19f},
     {2.21f, 1.72f, 1.51f, 1.38f, 1.31f, 1.26f},
     {2.28f, 1.77f, 1.55f, 1.41f, 1.33f, 1.28f}},
    // Weight factors if stone veneer covers two faces of the building:
    {{2.95f, 2.13f, 1.79f, 1.6f, 1.49f, 1.4f},
     {3.48f, 2.5f, 2.06f, 1.82f, 1.66f, 1.55f},
     {3.63f, 2.6f, 2.14f, 1.88f, 1.72f, 1.6f}},
    // Weight factors if stone veneer covers part of one face of the building:
    {{1.44f, 1.25f, 1.17f, 1.13f, 1.1f, 1.08f},
     {1.56f, 1.33f, 1.22f, 1.17f, 1.13f, 1.11f},
     {1.59f, 1.35f, 1.24f, 1.18f, 1.14f, 1.12f}},
    // Weight factors if stone veneer covers parts of two faces of the building:
    {{1.94f, 1.54f, 1.37f, 1.28f, 1.23f, 1.18f},
     {2.19f, 1.71f, 1.5f, 1.38f, 1.31f, 1.25f},
     {2.26f, 1.76f, 1.53f, 1.41f, 1.33f, 1.27f}},
    // Weight factors if stone veneer covers part of one face of the bottom storey:
    {{1.44f, 1.25f, 1.17f, 1.13f, 1.1f, 1.08f},
     {1.19f, 1.11f, 1.07f, 1.06f, 1.04f, 1.04f},
     {1.12f, 1.07f, 1.05f, 1.04f, 1.03f, 1.02f}},
    // Weight factors if stone veneer covers parts of two faces of the bottom storey:
    {{1.94f, 1.54f, 1.37f, 1.28f, 1.23f, 1.18f},
     {1.4f, 1.24f, 1.17f, 1.13f, 1.1f, 1.08f},
     {1.25f, 1.15f, 1.11f, 1.08f, 1.07f, 1.05f}},
    // Weight factors if stone veneer covers part of one face of the bottom two storeys:
    {{1.44f, 1.25f, 1.17f, 1.13f, 1.1f, 1.08f},
     {1.19f, 1.11f, 1.07f, 1.06f, 1.04f, 1.04f},
     {1.36f, 1.21f, 1.14f, 1.11f, 1.09f, 1.07f}},
    // Weight factors if stone veneer covers parts of two faces of the bottom two storeys:
    {{1.94f, 1.54f, 1.37f, 1.28f, 1.23f, 1.18f},
     {1.4f, 1.24f, 1.17f, 1.13f, 1.1f, 1.08f},
     {1.76f, 1.45f, 1.32f, 1.24f, 1.2f, 1.16f}},
    // Weight factors if stone veneer covers one face of the bottom storey:
    {{1.95f, 1.54f, 1.38f, 1.28f, 1.23f, 1.19f},
     {1.4f, 1.24f, 1.17f, 1.13f, 1.1f, 1.09f},
     {1.26f, 1.15f, 1.11f, 1.08f, 1.07f, 1.06f}},
    // Weight factors if stone veneer covers two faces of the bottom storey:
    {{2.95f, 2.13f, 1.79f, 1.6f, 1.49f, 1.4f},
     {1.83f, 1.5f, 1.35f, 1.27f, 1.22f, 1.18f},
     {1.53f, 1.32f, 1.23f, 1.18f, 1.14f, 1.12f}},
    // Weight factors if stone veneer covers one face of the bottom two storeys:
    {{1.95f, 1.54f, 1.38f, 1.28f, 1.23f, 1.19f},
     {1.4f, 1.24f, 1.17f, 1.13f, 1.1f, 1.09f},
     {1.77f, 1.46f, 1.33f, 1.25f, 1.2f, 1.17f}},
    // Weight factors if stone veneer covers two faces of the bottom two storeys:
    {{2.95f, 2.13f, 1.79f, 1.6f, 1.49f, 1.4f},
     {1.83f, 1.5f, 1.35f, 1.27f, 1.22f, 1.18f},
     {2.53f, 1.96f, 1.68f, 1.53f, 1.43f, 1.36f}},
};
static_assert(std::size(VeneerFactors) == 25);

}  // namespace

float GetRoofHeightFactor(float roofHeight, int storeysAbove) {
  static constexpr std::array<float, 4> heights{1.5f, 3, 4.5f, 6};
  static constexpr std::array<float, 4> factors[] = {
      {0.52f, 1, 1.58f, 1.99f}, {0.79f, 1, 1.26f, 1.47f}, {0.87f, 1, 1.16f, 1.31f}};
  return Extend(roofHeight, heights, factors[storeysAbove]);
}

float GetBandSpacingFactor(BracingForce force, float spacing) {
  static constexpr std::array<float, 4> spacings{3.8f, 7.6f, 10.6f, 15};
  static constexpr std::array<float, 4> factors[] = {{0.51f, 1, 1.35f, 1.86f}, {0.6f, 1, 1.35f, 1.9f}};
  return Extend(spacing, spacings, factors[static_cast<int>(force)]);
}

float GetBandCountFactor(BracingForce force, int bands) {
  static constexpr float factors[2][4] = {{1, 1.28f, 1.38f, 1.43f}, {1, 1.33f, 1.5f, 1.6f}};
  return factors[static_cast<int>(force)][std::clamp(bands, 2, 5) - 2];
}

float GetPanelDesignationFactor(BracingForce force, int designation) {
  static constexpr float factors[2][11] = {{2.85f, 1.65f, 1.23f, 1, 1, 1, 0.53f, 0.37f, 0.29f, 0.23f, 0.61f},
                                           {4.28f, 2.48f, 1.84f, 1.5f, 1, 1, 0.53f, 0.46f, 0.42f, 0.38f, 0.57f}};
  return factors[static_cast<int>(force)][designation];
}

float GetWeightFactor(float dimension, int construction, int storeysAbove, const ConstructionLoads& loads) {
  const auto get = [&](int each) {
    return each == 0 ? 1 : InterpolateTable(dimension, Dimensions, VeneerFactors[each - 1][storeysAbove]);
  };
  const float byLoads = get(ClassifyLoads(loads, true).value_or(0));
  if (construction <= 1) return byLoads;
  // Earthquakes act on the mass of the veneer and of heavy floors or roofs together.
  return std::max(byLoads, get(construction) + get(ClassifyLoads(LeaveOutWalls(loads), true).value_or(0)) - 1);
}

float GetSeismicDimensionFactorA(float dimension) {
  static constexpr ByDimension factors{0.38f, 0.6f, 0.83f, 1.06f, 1.29f, 1.52f};
  return Extend(dimension, Dimensions, factors);
}

float GetSeismicDimensionFactorB(float dimension) {
  static constexpr ByDimension factors{0.09f, 0.17f, 0.26f, 0.35f, 0.43f, 0.52f};
  return Extend(dimension, Dimensions, factors);
}

float GetContinuityFactor(bool continuous) {
  return continuous ? 1 : 1.15f;
}

float GetWindBracedLength(const WBracingFactors& f) {
  const float length = f.storeyBase * f.panelType * f.velocityPressure * f.terrain * f.roofHeight * f.spacing *
                       f.bandCount * f.unblocked * f.continuity;
  return f.halve ? length / 2 : length;
}

float GetSeismicBracedLength(const WBracingFactors& f) {
  const float base = f.storeyBase * f.dimensionA + f.dimensionB * f.areaLoad;
  const float length =
      base * f.panelType * f.seismicValue * f.weight * f.spacing * f.bandCount * f.unblocked * f.continuity;
  return f.halve ? length / 2 : length;
}

namespace {
struct SpacingStep {
  // The site permits `spacing` between bands if its Sa(0.2) or wind pressure is below this limit.
  float below;
  float spacing;
};
float FindSpacing(float value, std::initializer_list<SpacingStep> steps) {
  for (const SpacingStep& step : steps)
    if (value < step.below) return step.spacing;
  return 0;  // the rules permit no spacing at such a site
}
// Returns the next larger number, so that a value equal to the limit still counts as below it.
float UpTo(float limit) {
  return std::nextafter(limit, 2 * limit);
}
}  // namespace

float GetMaxBandSpacing(int level, bool basement, bool byLength, float Sa, float windPressure) {
  const auto metres = [](float length) { return ToInternalLength(length, Metric, Scale::Metre); };
  if (basement && level == 1) return metres(15);
  if (byLength) return metres(10.6f);
  const float seismic = FindSpacing(Sa, {{UpTo(0.7f), 12.2f}, {1, 10.6f}, {UpTo(1.8f + DefaultTolerance), 7.6f}});
  const float wind = FindSpacing(windPressure, {{UpTo(0.7f), 12.2f}, {0.8f, 10.6f}, {1.2f, 7.6f}});
  return metres(std::min(seismic, wind));
}
