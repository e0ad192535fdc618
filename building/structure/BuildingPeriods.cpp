#include "building/structure/BuildingPeriods.h"

#include <algorithm>
#include <cmath>

#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float exponent = 0.75f;

float GetBaseElevation(const WStructure& structure) {
  const WStorey& lowest = structure.storeys.front();
  return lowest.elevation - lowest.floorDepth;
}

// NBC from 2015: one storey of light frame sways with its roof between the walls.
bool HasFlexibleRoof(const WStructure& structure, const LayoutDesignSettings& settings) {
  return settings.IsNbcAtLeast(2015) && structure.GetLevelCount() == 1;
}

float GetWallPeriod(const WStructure& structure) {
  return 0.05f * std::pow(FromInternalLength(GetHeightAboveBase(structure), Metric, Scale::Metre), exponent);
}

float GetRoofPeriod(const WStructure& structure, int direction) {
  return 0.004f * FromInternalLength(GetShearLineSpacing(structure, direction), Metric, Scale::Metre);
}

}  // namespace

float GetHeightAboveBase(const WStructure& structure) {
  if (structure.storeys.empty() || structure.blocks.IsEmpty()) return 0;
  return std::max(structure.blocks.GetHighestRoof(WRoofHeight::Mean) - GetBaseElevation(structure), 0.0f);
}

float GetLevelHeight(const WStructure& structure, int level) {
  return structure.storeys.at(static_cast<size_t>(level)).elevation - GetBaseElevation(structure);
}

float GetShearLineSpacing(const WStructure& structure, int direction) {
  const WLineOrientation along = direction == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
  std::vector<float> places;
  for (const WShearLine& line : structure.lines)
    if (line.GetOrientation() == along) places.push_back(line.GetConstant());
  std::ranges::sort(places);
  float least = 0;
  for (size_t i = 1; i < places.size(); ++i) {
    const float distance = places[i] - places[i - 1];
    if (distance > 0 && (least == 0 || distance < least)) least = distance;
  }
  return least;
}

float GetApproximatePeriod(const WStructure& structure, int direction, const LayoutDesignSettings& settings) {
  if (IsUSA())
    return 0.02f * std::pow(FromInternalLength(GetHeightAboveBase(structure), Imperial, Scale::Foot), exponent);
  return GetWallPeriod(structure) + (HasFlexibleRoof(structure, settings) ? GetRoofPeriod(structure, direction) : 0);
}

float GetPeriodUpperLimit(const WStructure& structure, int direction, const WBuildingSite& site,
                          const LayoutDesignSettings& settings) {
  if (IsUSA()) return WSeismicSite(site, settings).GetCu() * GetApproximatePeriod(structure, direction, settings);
  const float limit = 2 * GetWallPeriod(structure);
  return HasFlexibleRoof(structure, settings)
             ? std::max(limit, 1.5f * GetApproximatePeriod(structure, direction, settings))
             : limit;
}

SiteFacts GetSiteFacts(const WStructure& structure, const WBuildingSite& site, const LayoutDesignSettings& settings) {
  SiteFacts facts;
  facts.levels = structure.GetLevelCount();
  if (!structure.blocks.IsEmpty()) {
    facts.eaveHeight = structure.blocks.GetHighestRoof(WRoofHeight::Eave);
    facts.meanRoofHeight = structure.blocks.GetHighestRoof(WRoofHeight::Mean);
    facts.ridgeHeight = structure.blocks.GetHighestRoof(WRoofHeight::Ridge);
  }
  for (int i : {0, 1}) {
    SiteFacts::Direction& direction = facts.directions.at(static_cast<size_t>(i));
    if (facts.levels > 0) direction.planDimension = GetFaceDistances(structure, i).largest;
    direction.approximatePeriod = GetApproximatePeriod(structure, i, settings);
    direction.periodLimit = GetPeriodUpperLimit(structure, i, site, settings);
  }
  facts.enclosure = ClassifyEnclosure(structure);
  return facts;
}
