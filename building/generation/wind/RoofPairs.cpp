#include "building/generation/wind/RoofPairs.h"

#include <algorithm>
#include <cmath>

#include "building/blocks/CoveredRoofs.h"
#include "building/generation/wind/WindUnits.h"
#include "common/units/Tolerances.h"

namespace {
float GetSlope(const WRoofPanel& panel) {
  return panel.IsVertical() ? WRoofPanel::Vertical : panel.slope;
}

// A roof panel on the side opposite a roof slope, or a block in front of that panel. If several cover the
// same place, the first in the list counts.
struct OppositeRoof {
  FaceOutline outline;
  const WRoofPanel* panel = nullptr;  // null for a block in front of the roof
};

std::vector<OppositeRoof> FindOpposites(const WStructure& structure, const WBlock& block, Side side) {
  std::vector<OppositeRoof> found;
  const auto add = [&](const WBlock& other, Side otherSide, bool pairs) {
    const WRoofPanel& panel = other.panels[otherSide];
    const bool stands =
        panel.type == WRoofPanelType::Gable || panel.type == WRoofPanelType::Hip || panel.type == WRoofPanelType::Plane;
    if (!other.IsFlatRoof() && stands) found.push_back({GetOutline(panel), pairs ? &panel : nullptr});
  };
  const Side far = Opposite(side);
  for (const WBlock* before : structure.blocks.GetSideNeighbours(block, side)) add(*before, side, false);
  for (const WBlock* behind : structure.blocks.GetSideNeighbours(block, far)) add(*behind, far, true);
  add(block, far, true);
  return found;
}

// Returns a rectangle that is as wide as the outline and as high as the wall.
FaceOutline StretchOver(const FaceOutline& outline, const WindStrip& wall) {
  const auto [first, last] = std::ranges::minmax(outline, {}, &FacePoint::along);
  return {{first.along, wall.GetBottom()},
          {first.along, wall.GetTop()},
          {last.along, wall.GetTop()},
          {last.along, wall.GetBottom()}};
}

std::vector<WindStrip> Pair(const WindStrip& strip, const std::vector<OppositeRoof>& opposites) {
  const bool isWall = !Has(strip.target, WindTarget::Roof);
  std::vector<WindStrip> pairs, rest{strip};
  for (const OppositeRoof& opposite : opposites) {
    std::vector<WindStrip> left;
    for (const WindStrip& part : rest) {
      const std::vector<WindStrip> beside =
          CutAway(part, {isWall ? StretchOver(opposite.outline, part) : opposite.outline});
      std::vector<FaceOutline> outlines;
      for (const WindStrip& each : beside) outlines.push_back(GetOutline(each));
      for (WindStrip& common : CutAway(part, outlines)) {
        common.opposite = opposite.panel;
        pairs.push_back(common);
      }
      left.insert(left.end(), beside.begin(), beside.end());
    }
    rest = std::move(left);
  }
  pairs.insert(pairs.end(), rest.begin(), rest.end());
  return pairs;
}

// Returns the pressure on the end zone of a roof panel for wind perpendicular to the ridge. The pressures on two
// opposite panels can be added up, since both panels have the same projected area.
float GetPressure(const WindConditions& wind, const WRoofPanel& panel, WindTarget direction, float slope) {
  const bool isGable = panel.type == WRoofPanelType::Gable;
  WWindLoad load;
  load.SetLoadType(WLoadType::WindShear);
  load.SetFace(panel.side);
  load.SetPattern(isGable ? WLoadPattern::B2 : WLoadPattern::A1);
  load.target =
      (isGable ? WindTarget::Wall | WindTarget::GableEnd : WindTarget::Roof) | direction | WindTarget::EndZone;
  if (!isGable) load.countedSlope = slope;
  return ComputeWindPressure(wind, GetSurfaceShape(*panel.block, load, CodeUnits(wind.code))).pressure[0];
}
}  // namespace

std::vector<WindStrip> PairWithOppositeRoofs(const WStructure& structure, const std::vector<WindStrip>& strips) {
  std::vector<WindStrip> pairs;
  for (const WindStrip& strip : strips) {
    const WBlock& block = *structure.blocks.GetAt(strip.block);
    const WRoofPanel& own = block.panels[strip.side];
    std::vector<OppositeRoof> opposites;
    // Only sloped panels are paired with the opposite side: the wind on gables doesn't depend on the roof slope.
    if (!block.IsFlatRoof() && (own.type == WRoofPanelType::Plane || own.type == WRoofPanelType::Hip))
      opposites = FindOpposites(structure, block, strip.side);
    const bool differs = std::ranges::any_of(opposites, [&](const OppositeRoof& opposite) {
      return opposite.panel && !AreEqual(GetSlope(*opposite.panel), GetSlope(own));
    });
    const std::vector<WindStrip> parts = differs ? Pair(strip, opposites) : std::vector{strip};
    pairs.insert(pairs.end(), parts.begin(), parts.end());
  }
  return pairs;
}

PairSlopes ComparePanelPair(const WindConditions& wind, const WRoofPanel& windward, const WRoofPanel& leeward) {
  const PairSlopes own{GetSlope(windward), GetSlope(leeward)};
  if (!wind.IsEnvelope() || AreEqual(own.windward, own.leeward)) return own;
  // Returns the wind force on the windward and the leeward panel together, per projected area. Suction
  // on the windward panel reduces this force.
  const auto getForce = [&](const PairSlopes& slopes) {
    return GetPressure(wind, windward, WindTarget::Windward, slopes.windward) -
           GetPressure(wind, leeward, WindTarget::Leeward, slopes.leeward);
  };
  PairSlopes worst = own;
  for (const PairSlopes& slopes : {PairSlopes{own.windward, own.windward}, PairSlopes{own.leeward, own.leeward}}) {
    const float force = getForce(slopes), known = getForce(worst);
    if (force > known && !AreEqual(force, known)) worst = slopes;
  }
  return worst;
}

float GetWorstSlope(const WindConditions& wind, const WBlock& block, const WindStrip& strip, const WWindLoad& load) {
  const WRoofPanel& own = block.panels[strip.side];
  const bool isWindward = Has(load.target, WindTarget::Windward);
  const PairSlopes slopes =
      isWindward ? ComparePanelPair(wind, own, *strip.opposite) : ComparePanelPair(wind, *strip.opposite, own);
  const float worst = isWindward ? slopes.windward : slopes.leeward;
  if (Has(load.target, WindTarget::Roof)) return worst;
  WindSurfaceShape wall = GetSurfaceShape(block, load, CodeUnits(wind.code));
  const float ownSlope = wall.roofSlope, pressure = std::abs(ComputeWindPressure(wind, wall).pressure[0]);
  wall.roofSlope = worst;
  return std::abs(ComputeWindPressure(wind, wall).pressure[0]) > pressure ? worst : ownSlope;
}

bool HasWorstSlopes(const WStructure& structure) {
  return std::ranges::any_of(structure.loads, [](const WLoad* load) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    return wind && wind->countedSlope;
  });
}
