#include "building/structure/BuildingPeriods.h"

#include <algorithm>
#include <cmath>

#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float exponent = 0.75f;

float GetBaseElevation(const WStructure& structure) {
  const WStorey& lowest = structure.storeys.front();
  return lowest.elevation - lowest.floorDepth;
}

constexpr PeriodFormula SteelFrames{0.085f, exponent, 0, 0, "Ta = 0.085 hn^(3/4)", "4.1.8.11.(3)(a)(i)"};
constexpr PeriodFormula ConcreteFrames{0.075f, exponent, 0, 0, "Ta = 0.075 hn^(3/4)", "4.1.8.11.(3)(a)(ii)"};
constexpr PeriodFormula OtherFrames{0, 1, 0.1f, 0, "Ta = 0.1 N", "4.1.8.11.(3)(a)(iii)"};
constexpr PeriodFormula BracedFrames{0.025f, 1, 0, 0, "Ta = 0.025 hn", "4.1.8.11.(3)(b)"};
constexpr PeriodFormula Walls{0.05f, exponent, 0, 0, "Ta = 0.05 hn^(3/4)", "4.1.8.11.(3)(c)"};
constexpr PeriodFormula RoofOnWalls{0.05f, exponent, 0, 0.004f, "Ta = 0.05 hn^(3/4) + 0.004L", "4.1.8.11.(4)(a)"};
constexpr PeriodFormula RoofOnFrames{0.035f, 1, 0, 0.004f, "Ta = 0.035 hn + 0.004L", "4.1.8.11.(4)(b)"};

const PeriodFormula& GetFrameFormula(const StructuralSystem& system) {
  switch (system.material) {
    case CanadianSystem::Steel:
    case CanadianSystem::LightSteel: return SteelFrames;
    case CanadianSystem::Concrete: return ConcreteFrames;
    default: return OtherFrames;
  }
}

// Returns the period formula without the term for a flexible roof.
const PeriodFormula& GetFormula(const StructuralSystem& system) {
  switch (system.kind) {
    case CanadianSystem::Frames: return GetFrameFormula(system);
    case CanadianSystem::BracedFrames: return BracedFrames;
    default: return Walls;
  }
}

// NBC from 2015: true if the period includes a term for the roof. That is so for one storey with a steel or
// wood roof, which vibrates between the walls.
bool HasFlexibleRoof(const WStructure& structure, const StructuralSystem& system,
                     const LayoutDesignSettings& settings) {
  if (!settings.IsNbcAtLeast(2015) || structure.GetLevelCount() != 1) return false;
  const bool steel = system.material == CanadianSystem::Steel || system.material == CanadianSystem::LightSteel;
  return steel || (system.material == CanadianSystem::Timber &&
                   (system.HasWalls() || system.kind == CanadianSystem::OtherStructure));
}

float Compute(const PeriodFormula& formula, const WStructure& structure, int direction) {
  const auto toMetres = [](float length) { return FromInternalLength(length, Metric, Scale::Metre); };
  const float height = toMetres(GetHeightAboveBase(structure));
  if (height <= 0) return 0;
  return formula.perHeight * std::pow(height, formula.exponent) +
         formula.perStorey * static_cast<float>(structure.GetLevelCount()) +
         formula.perDistance * toMetres(GetShearLineSpacing(structure, direction));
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
  const auto faces = [](const WShearLine& line, const WShearLine& other) {
    return std::min(line.GetEnd(), other.GetEnd()) - std::max(line.GetStart(), other.GetStart()) > DefaultTolerance;
  };
  float least = 0;
  for (const WShearLine& line : structure.lines)
    for (const WShearLine& other : structure.lines) {
      const float distance = other.GetConstant() - line.GetConstant();
      if (line.GetOrientation() != along || other.GetOrientation() != along || distance <= 0 || !faces(line, other))
        continue;
      if (least == 0 || distance < least) least = distance;
    }
  return least;
}

const PeriodFormula& GetPeriodFormula(const WStructure& structure, const WBuildingSite& site,
                                      const LayoutDesignSettings& settings) {
  const StructuralSystem system = GetStructuralSystem(site.seismic);
  if (!HasFlexibleRoof(structure, system, settings)) return GetFormula(system);
  return system.HasWalls() || system.kind == CanadianSystem::OtherStructure ? RoofOnWalls : RoofOnFrames;
}

PeriodLimit GetPeriodLimit(const WBuildingSite& site) {
  switch (GetStructuralSystem(site.seismic).kind) {
    case CanadianSystem::Frames: return {1.5f, "4.1.8.11.(3)(d)(i)"};
    case CanadianSystem::BracedFrames: return {2, "4.1.8.11.(3)(d)(ii)"};
    case CanadianSystem::OtherStructure: return {1, "4.1.8.11.(3)(d)(iv)"};
    default: return {2, "4.1.8.11.(3)(d)(iii)"};
  }
}

float GetApproximatePeriod(const WStructure& structure, int direction, const WBuildingSite& site,
                           const LayoutDesignSettings& settings) {
  if (IsUSA())
    return 0.02f * std::pow(FromInternalLength(GetHeightAboveBase(structure), Imperial, Scale::Foot), exponent);
  return Compute(GetPeriodFormula(structure, site, settings), structure, direction);
}

float GetPeriodUpperLimit(const WStructure& structure, int direction, const WBuildingSite& site,
                          const LayoutDesignSettings& settings) {
  const float period = GetApproximatePeriod(structure, direction, site, settings);
  constexpr int strongestZone = 5;  // UBC 1997, 1630.2.2: index of zone 4, behind 0, 1, 2A, 2B and 3
  if (settings.seismicStandard == LoadStandard::UBC) return (site.seismic.zone == strongestZone ? 1.3f : 1.4f) * period;
  if (IsUSA()) return WSeismicSite(site, settings).GetCu() * period;
  const StructuralSystem system = GetStructuralSystem(site.seismic);
  const float limit = GetPeriodLimit(site).multiple * Compute(GetFormula(system), structure, direction);
  return HasFlexibleRoof(structure, system, settings) ? std::max(limit, 1.5f * period) : limit;
}

float ChoosePeriod(float entered, float approximate, float limit) {
  return IsNearZero(entered) ? approximate : std::min(entered, limit);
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
    direction.approximatePeriod = GetApproximatePeriod(structure, i, site, settings);
    direction.periodLimit = GetPeriodUpperLimit(structure, i, site, settings);
  }
  facts.enclosure = ClassifyEnclosure(structure);
  return facts;
}
