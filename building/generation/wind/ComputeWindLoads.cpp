// Finds the magnitudes of generated wind loads.
#include <algorithm>
#include <cmath>
#include <compare>
#include <iterator>
#include <map>
#include <set>
#include <tuple>
#include <utility>

#include "building/blocks/BlockPieces.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/WindLoads.h"
#include "building/generation/wind/WindUnits.h"
#include "building/lateral/ForceCase.h"
#include "building/site/SiteWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Numerics.h"

namespace {
constexpr WLoadEnd ends[] = {WLoadEnd::End, WLoadEnd::Start};

int GetExposure(const WStructure& structure) {
  const WWindData& wind = structure.site.wind;
  const bool open = IsCanada() && IsOpenTerrain(wind, structure.blocks.GetHighestRoof(WRoofHeight::Ridge));
  return open ? 0 : wind.exposure;
}

float GetSteepestPlane(const WBlock& block) {
  float steepest = 0;
  for (const WRoofPanel& panel : block.panels)
    if (panel.type == WRoofPanelType::Plane && !panel.IsVertical()) steepest = std::max(steepest, panel.slope);
  return steepest;
}

// Returns the roof slope from which the wind pressure on this side is found. For
// a wall it is the slope of the roof above.
float GetRoofSlope(const WBlock& block, Side side) {
  if (block.IsFlatRoof()) return 0;
  const WRoofPanel& panel = block.panels[side];
  const bool isUpright = panel.IsVertical() || panel.type == WRoofPanelType::Joined;
  return isUpright ? GetSteepestPlane(block) : panel.slope;
}

void ToStoredUnits(WindPressureSteps& steps, const CodeUnits& units) {
  for (float* length : {&steps.height, &steps.referenceHeight, &steps.zoneWidth, &steps.internalHeight})
    *length = units.FromLength(*length);
  steps.area = units.FromArea(steps.area);
  steps.velocityPressure = units.FromPressure(steps.velocityPressure);
  for (float& pressure : steps.pressure) pressure = units.FromPressure(pressure);
}

// Returns the minimum pressure by ASCE 7-16 27.1.5 and 28.3.4. One half acts on the windward face and the other half on
// the leeward face. If a roof ends in a vertical face on its leeward side, this face has the minimum pressure of walls.
WindPressureSteps GetMinimumPressure(const WindConditions& wind, const WBlockArray& blocks, const WWindLoad& load) {
  const WBlock& block = *blocks.GetAt(load.GetBlockIndex());
  const bool slopes = Has(load.target, WindTarget::Roof) && !Has(load.target, WindTarget::AtticWall);
  const bool leeward = load.GetWindSide() == WWindSide::Side0;
  const float wall = !slopes ? 1 : leeward ? GetShareBehindWall(blocks, block, load.GetFace()) : 0;
  const float half = std::lerp(wind.data.minimumRoofPressure, wind.data.minimumWallPressure, wall) / 2;
  WindPressureSteps steps;
  steps.method = wind.method;
  steps.minimum = true;
  steps.figure = wind.IsEnvelope() ? "28.3.4" : "27.1.5";
  steps.pressure.fill(load.GetWindSide() == WWindSide::Side1 ? half : -half);
  return steps;
}

float GetSurfaceArea(const WWindLoad& load) {
  return (load.tributaryExtent[0] + load.tributaryExtent[1]) / 2 * (load.GetEnd() - load.GetStart());
}

void SetMainMagnitudes(WWindLoad& load, const WBlock& block) {
  const float slope = DegreesToRadians(GetPanelSlope(block, load));
  const bool uplift = load.GetLoadType() == WLoadType::WindUplift;  // acts upwards for any direction of the wind
  const float upright = uplift ? std::cos(slope) : std::sin(slope);
  // Positive in the direction of the wind: leeward suction adds to windward pressure.
  const float sign = !uplift && load.GetWindSide() == WWindSide::Side1 ? 1.0f : -1.0f;
  const float width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
  for (WLoadEnd end : ends)
    load.SetMagnitude(end, sign * load.pressure * upright * load.tributaryExtent[static_cast<size_t>(end)] / width);
  load.SetArea(GetSurfaceArea(load));
}

// Returns the storey on which the loaded surface begins. Roofs belong to the top storey of their block.
int GetStorey(const WBlock& block, const WWindLoad& load) {
  const float highest = load.baseElevation + ToInternalLength(1, Metric, Scale::Millimetre);
  int storey = 1;
  while (storey < block.GetTopStoreyIndex() && block.storeys[static_cast<size_t>(storey)].elevation <= highest)
    ++storey;
  return storey;
}

// The wind loads that act at the same time: from one side, in one direction and load case.
struct WindCase {
  int direction = 0;
  bool fromLowSide = false;
  WLateralCase slot = WLateralCase::None;
  auto operator<=>(const WindCase&) const = default;
};
WindCase GetCase(const WLoad& load) {
  const bool north = load.GetFace() == WFaceIndex::North || load.GetFace() == WFaceIndex::East;
  return {GetDirection(load.GetFace()), north != (load.GetWindSide() == WWindSide::Side1), load.GetCaseSlot()};
}

// True for loads that act perpendicular to the ridge. Wind along the ridge, load pattern B1, is treated separately.
bool ActsAcrossRidge(const WWindLoad* load) {
  return load && load->GetLoadType() == WLoadType::WindShear && load->GetPattern() != WLoadPattern::B1;
}
bool IsRoof(const WWindLoad& load) {
  return Has(load.target, WindTarget::Roof) && !Has(load.target, WindTarget::AtticWall);
}

struct Span {
  float start = 0, end = 0;
};
Span GetWidthAcross(const WBlock& block, int direction) {
  const WPoint low = block.GetOrigin();
  return direction == 0 ? Span{low.x, low.x + block.GetWidthX()} : Span{low.y, low.y + block.GetDepthY()};
}

// Returns the force on the roof of a block between two places along its width. A part that reaches the end
// of the block includes the overhang there.
double GetForceWithin(const WLoad& load, const Span& block, const Span& part) {
  if (part.start >= block.end || part.end <= block.start) return 0;
  const float start = part.start > block.start ? std::max(part.start, load.GetStart()) : load.GetStart();
  const float end = part.end < block.end ? std::min(part.end, load.GetEnd()) : load.GetEnd();
  if (end <= start) return 0;
  const float width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
  return (load.GetMagnitudeAt(start) + load.GetMagnitudeAt(end)) / 2.0 * (end - start) * width;
}

// A wind load on the roof of one level, and the share of it that is kept.
struct RoofLoad {
  WWindLoad* load = nullptr;
  int roof = -1;  // the first block under this roof, or under two sheds that form one gable roof
  Span width;     // start and end of the roof along its width
  double share = 1;
};

// Returns the index of the first block under the roof of `block`. Two shed roofs that stand back to back form one gable
// roof, so they get the same index.
int FindRoof(const WBlockArray& blocks, const WBlock& block) {
  int first = blocks.IndexOf(&FindFirstUnderRoof(blocks, block));
  for (const Side side : Sides)
    if (const WBlock* behind = FindBackToBack(blocks, block, side))
      first = std::min(first, blocks.IndexOf(&FindFirstUnderRoof(blocks, *behind)));
  return first;
}

RoofLoad GetRoofLoad(const WBlockArray& blocks, WWindLoad& load) {
  const WBlock& block = *blocks.GetAt(load.GetBlockIndex());
  const Side high = GetHighSide(Axis(load.GetFace()));
  return {&load, FindRoof(blocks, block), {GetRoofEnd(blocks, block, Opposite(high)), GetRoofEnd(blocks, block, high)}};
}

// A place along the width of a roof where the sum of the wind forces on all roofs relieves the building.
struct Lightening {
  int roof = -1;  // roof that relieves the building most
  Span place;
  double force = 0;
};
std::optional<Lightening> FindLightening(const std::vector<RoofLoad>& roofs, const Span& own) {
  const float least = ToInternalLength(1, Imperial, Scale::Foot);  // ignores small gaps between drawn blocks
  std::vector<float> borders{own.start, own.end};
  for (const RoofLoad& roof : roofs)
    for (const float edge : {roof.width.start, roof.width.end})
      if (edge > own.start + least && edge < own.end - least) borders.push_back(edge);
  std::ranges::sort(borders);
  for (size_t i = 1; i < borders.size(); ++i) {
    if (i > 1 && borders[i] - borders[i - 1] < least) continue;
    const Span place{borders[i - 1], borders[i]};
    double force = 0, size = 0;
    std::map<int, double> ofRoofs;
    for (const RoofLoad& roof : roofs) {
      const double part = roof.share * GetForceWithin(*roof.load, roof.width, place);
      force += part;
      size += std::abs(part);
      ofRoofs[roof.roof] += part;
    }
    if (force < -1e-5 * size)  // equal forces on both sides leave a rounding error
      return Lightening{std::ranges::min_element(ofRoofs, {}, &std::pair<const int, double>::second)->first, place,
                        force};
  }
  return {};
}

// Reduces the wind on a roof that relieves the building. If the whole roof relieves the building, its wind
// loads are removed. If only a part of the roof does, only the loads on this part are reduced, until the sum
// over all roofs no longer relieves the building.
void TakeAway(const Lightening& found, std::vector<RoofLoad>& roofs) {
  double whole = 0, relief = 0;
  std::vector<RoofLoad*> own, relieving;
  for (RoofLoad& roof : roofs) {
    if (roof.roof != found.roof) continue;
    own.push_back(&roof);
    whole += roof.share * roof.load->GetTotal();
    const double force = roof.share * GetForceWithin(*roof.load, roof.width, found.place);
    if (force >= 0) continue;
    relieving.push_back(&roof);
    relief += force;
  }
  const double share = whole > 0 ? std::max(1 - found.force / relief, 0.0) : 0;
  for (RoofLoad* roof : whole > 0 ? relieving : own) roof->share *= share;
}

struct LighteningRoofs {
  std::vector<RoofLoad> loads;  // roof loads that were reduced or removed
  std::set<int> openLevels;     // levels on which a roof still relieves the building after all rounds of reduction
};

// Finds the roofs whose wind loads have to be reduced. ASCE 7-16 figures 27.3-1 and 28.3-1: wind on a roof may not
// reduce the force perpendicular to the ridge. The same rule is used for older US codes. Each roof on each level is
// checked separately, since each passes its wind to other walls.
LighteningRoofs FindLighteningRoofs(const WStructure& structure, int mostRounds) {
  std::map<std::pair<WindCase, int>, std::vector<RoofLoad>> winds;  // key: wind and level
  for (WLoad* load : structure.loads) {
    auto* wind = dynamic_cast<WWindLoad*>(load);
    if (ActsAcrossRidge(wind) && IsRoof(*wind) && structure.blocks[wind->GetBlockIndex()])
      winds[{GetCase(*load), load->GetLevel()}].push_back(GetRoofLoad(structure.blocks, *wind));
  }
  LighteningRoofs found;
  for (auto& [wind, roofs] : winds) {
    bool isOpen = true;
    // Repeats the check: after one roof was reduced, another one may relieve the building.
    for (int round = 0; isOpen && round < mostRounds; ++round) {
      std::map<int, Lightening> lightened;  // key: first block under the roof
      for (const RoofLoad& roof : roofs)
        if (const auto place = FindLightening(roofs, roof.width)) lightened.emplace(place->roof, *place);
      for (const auto& [roof, place] : lightened) TakeAway(place, roofs);
      isOpen = !lightened.empty();
    }
    if (isOpen) found.openLevels.insert(wind.second);
    std::ranges::copy_if(roofs, std::back_inserter(found.loads), [](const RoofLoad& roof) { return roof.share < 1; });
  }
  return found;
}

// ASCE 7: finds low roofs that another block shelters in part. Returns which share is kept of each load on the open
// part of such a roof, by index of the load. Suction on the open part may not reduce the wind force on this part of the
// building below the force on its walls alone.
std::map<int, float> FindSuctionBesideShelter(const WStructure& structure) {
  std::map<std::pair<WindCase, int>, std::vector<int>> winds;   // key: wind and level
  std::map<std::pair<WindCase, int>, std::set<int>> sheltered;  // blocks with sheltered roofs
  const auto getWind = [&](int load) { return dynamic_cast<const WWindLoad*>(structure.loads[load]); };
  for (int i = 0; i < structure.loads.GetSize(); ++i) {
    const WWindLoad* wind = getWind(i);
    if (!ActsAcrossRidge(wind) || !IsRoof(*wind) || !structure.blocks[wind->GetBlockIndex()]) continue;
    const std::pair place{GetCase(*wind), wind->GetLevel()};
    winds[place].push_back(i);
    if (Has(wind->target, Sheltered)) sheltered[place].insert(wind->GetBlockIndex());
  }
  std::map<int, float> shares;
  for (const auto& [place, blocks] : sheltered) {
    const std::vector<int>& roofs = winds[place];
    const auto getForce = [&](int load, const Span& part) {
      const WBlock& block = *structure.blocks.GetAt(getWind(load)->GetBlockIndex());
      return GetForceWithin(*getWind(load), GetWidthAcross(block, place.first.direction), part);
    };
    for (const int block : blocks) {
      std::vector<int> open;
      std::ranges::copy_if(roofs, std::back_inserter(open), [&](int load) {
        const WWindLoad& wind = *getWind(load);
        return wind.GetBlockIndex() == block && wind.GetWindSide() == WWindSide::Side1 && !Has(wind.target, Sheltered);
      });
      std::ranges::sort(open, {}, [&](int load) { return getWind(load)->GetStart(); });
      for (size_t first = 0, next = 0; first < open.size(); first = next) {
        Span part{getWind(open[first])->GetStart(), getWind(open[first])->GetEnd()};
        const float near = ToInternalLength(1, Metric, Scale::Millimetre);
        for (next = first + 1; next < open.size() && getWind(open[next])->GetStart() < part.end + near; ++next)
          part.end = std::max(part.end, getWind(open[next])->GetEnd());
        double force = 0, own = 0;
        for (const int load : roofs) force += getForce(load, part);
        for (size_t i = first; i < next; ++i) own += getForce(open[i], part);
        if (force >= 0 || own >= 0) continue;
        for (size_t i = first; i < next; ++i) shares[open[i]] = static_cast<float>(std::max(1 - force / own, 0.0));
      }
    }
  }
  return shares;
}

// True if wind in this direction meets hips. A pyramid roof, which has no ridge, has hips for both directions.
bool MeetsHips(const WBlockArray& blocks, const WBlock& block, int direction) {
  const auto first = static_cast<size_t>(direction);
  const bool isHip =
      block.panels[first].type == WRoofPanelType::Hip || block.panels[first + 2].type == WRoofPanelType::Hip;
  return isHip ||
         (HasHip(blocks, block) && GetRidgeLength(blocks, block) < ToInternalLength(1, Metric, Scale::Millimetre));
}

// Low-rise buildings: finds low roofs with an end zone where the building continues beyond the block. Returns which
// share is kept of each load on these roofs in the end zone, by index of the load. An end zone increases the force
// on the walls, and also the suction on the roof, which relieves the building. The additional suction may at most
// cancel the additional force on the walls.
std::map<int, float> FindSuctionAtInnerCorners(const WStructure& structure, const WindConditions& wind) {
  const CodeUnits units(wind.code);
  struct Corner {
    // `added`: force that the end zone adds, negative if it relieves the building.
    // `relief`: force on the roof in the end zone.
    double added = 0, relief = 0;
    std::vector<int> relieving;
  };
  std::map<std::tuple<WindCase, int, int>, Corner> corners;  // key: wind, block and level
  for (int i = 0; i < structure.loads.GetSize(); ++i) {
    const auto* load = dynamic_cast<const WWindLoad*>(structure.loads[i]);
    const WBlock* block = ActsAcrossRidge(load) ? structure.blocks[load->GetBlockIndex()] : nullptr;
    if (!block || !Has(load->target, WindTarget::EndZone) || load->GetWindSide() != WWindSide::Side1) continue;
    const int axis = Axis(load->GetFace());
    const auto [low, high] = GetExtents(GetBlocksTogether(structure.blocks, *block, block->GetTopStoreyIndex()));
    const bool atStart = Has(load->target, WindTarget::EndZoneAtStart);
    const Side end = atStart ? GetLowSide(axis) : GetHighSide(axis);  // the side where the end zone lies
    if (AreEqual(GetRoofEnd(structure.blocks, *block, end), (atStart ? low : high)[axis])) continue;
    WindSurfaceShape shape = GetSurfaceShape(structure.blocks, *block, *load, units);
    const float atEnd = ComputeWindPressure(wind, shape).external[0];
    shape.target =
        static_cast<WindTarget>(static_cast<uint32_t>(shape.target) ^ static_cast<uint32_t>(WindTarget::EndZone));
    const double added = load->GetTotal() * (1 - ComputeWindPressure(wind, shape).external[0] / atEnd);
    Corner& corner = corners[{GetCase(*load), load->GetBlockIndex(), load->GetLevel()}];
    corner.added += added;
    if (!IsRoof(*load) || added >= 0) continue;
    corner.relief += load->GetTotal();
    corner.relieving.push_back(i);
  }
  std::map<int, float> shares;
  for (const auto& [place, corner] : corners)
    if (corner.added < 0)
      for (const int load : corner.relieving) shares[load] = static_cast<float>(1 - corner.added / corner.relief);
  return shares;
}

// Returns the force of load case B on a wall divided by that of case A, NBC figure
// 4.1.7.6-A. The end zone is narrower in case B.
float GetShareOfCaseB(const WStructure& structure, const WWindLoad& load) {
  if (load.GetPattern() != WLoadPattern::A1 || !Has(load.target, WindTarget::Wall)) return 1;
  const CodeUnits units(WindCode::Nbc);
  WindConditions wind;
  wind.code = WindCode::Nbc;
  wind.method = WWindMethod::LowRise;
  WindSurfaceShape wall = GetSurfaceShape(structure.blocks, *structure.blocks.GetAt(load.GetBlockIndex()), load, units);
  const float across = ComputeWindPressure(wind, wall).external[0];
  wall.pattern = WLoadPattern::B2;
  const WindPressureSteps own = ComputeWindPressure(wind, wall);
  wall.target = WindTarget::Wall | WindTarget::InteriorZone |
                (Has(load.target, WindTarget::Windward) ? WindTarget::Windward : WindTarget::Leeward);
  const float interior = ComputeWindPressure(wind, wall).external[0];
  const float zone = std::min(own.zoneWidth / units.ToLength(load.GetEnd() - load.GetStart()), 1.0f);
  return (interior + (own.external[0] - interior) * zone) / across;
}

// Low-rise buildings in Canada: the force along the ridge may not be less than the force on the walls
// alone in load case B. Returns the share that is kept of each load on hips, by index of the load;
// loads that may stay whole aren't listed.
std::map<int, float> FindExcessiveSuction(const WStructure& structure) {
  using Place = std::tuple<WindCase, const WBlock*, int>;  // wind, first block under the roof, level
  struct Forces {
    double roof = 0, walls = 0, wallsByCaseB = 0;
    bool IsShort() const { return wallsByCaseB > 0 && walls + roof < (1 - 1e-4) * wallsByCaseB; }
    double GetShare() const { return std::clamp((wallsByCaseB - walls) / roof, 0.0, 1.0); }
  };
  std::map<Place, Forces> sums;
  std::vector<std::pair<int, const Forces*>> roofs;
  for (int i = 0; i < structure.loads.GetSize(); ++i) {
    const auto* wind = dynamic_cast<const WWindLoad*>(structure.loads[i]);
    if (!ActsAcrossRidge(wind) || wind->GetPattern() == WLoadPattern::None) continue;
    const WBlock* block = structure.blocks[wind->GetBlockIndex()];
    if (!block || static_cast<size_t>(wind->GetFace()) >= block->panels.size()) continue;
    if (!MeetsHips(structure.blocks, *block, GetDirection(wind->GetFace()))) continue;
    Forces& forces = sums[{GetCase(*wind), &FindFirstUnderRoof(structure.blocks, *block), wind->GetLevel()}];
    const double force = wind->GetTotal();
    if (IsRoof(*wind)) {
      forces.roof += force;
      roofs.emplace_back(i, &forces);
    } else {
      forces.walls += force;
      forces.wallsByCaseB += force * GetShareOfCaseB(structure, *wind);
    }
  }
  std::map<int, float> shares;
  for (const auto& [load, forces] : roofs)
    if (forces->IsShort()) shares[load] = static_cast<float>(forces->GetShare());
  return shares;
}

void TakeShare(WindPressureSteps& steps, float share) {
  for (float& coefficient : steps.external) coefficient *= share;
  for (float& pressure : steps.pressure) pressure *= share;
}
void TakeShare(WWindLoad& load, float share) {
  load.pressure *= share;
  for (WLoadEnd end : ends) load.SetMagnitude(end, load.GetMagnitude(end) * share);
}
}  // namespace

float GetPanelSlope(const WBlock& block, const WWindLoad& load) {
  const bool sloped = Has(load.target, WindTarget::Roof) && !Has(load.target, WindTarget::AtticWall);
  return sloped ? block.panels.at(static_cast<size_t>(load.GetFace())).slope : WRoofPanel::Vertical;
}

WindSurfaceShape GetSurfaceShape(const WBlock& block, const WWindLoad& load, const CodeUnits& units) {
  const Side side = load.GetFace();
  WindSurfaceShape shape;
  shape.target = load.target;
  shape.type = load.GetLoadType();
  shape.pattern = load.GetPattern();
  shape.direction = GetDirection(load.GetFace());
  shape.base = units.ToLength(load.baseElevation);
  const float upright = std::sin(DegreesToRadians(GetPanelSlope(block, load)));
  for (size_t end : {0, 1}) shape.height[end] = units.ToLength(load.tributaryExtent[end] * upright);
  shape.roofSlope = Has(load.target, WindTarget::AtticWall) ? WRoofPanel::Vertical : GetRoofSlope(block, side);
  if (load.countedSlope) shape.roofSlope = *load.countedSlope;
  shape.steepestSlope = GetSteepestPlane(block);
  shape.roofRun = units.ToLength(std::abs(block.GetRun(side)));
  shape.eaveHeight = units.ToLength(block.GetEaveElevation());
  shape.meanRoofHeight = units.ToLength(block.GetRoofHeight(WRoofHeight::Mean));
  shape.ridgeHeight = units.ToLength(block.IsFlatRoof() ? block.GetEaveElevation() : block.GetRidgeElevation());
  const bool belowEaves = block.panels[side].type == WRoofPanelType::Plane;
  shape.buildingHeight = belowEaves && !block.IsFlatRoof() ? shape.meanRoofHeight : shape.ridgeHeight;
  shape.width = units.ToLength(block.GetSideLength(side));
  shape.depth = units.ToLength(block.GetSideLength(Next(side)));
  const bool component = load.GetLoadType() == WLoadType::WindCladding;
  shape.area = units.ToArea(component ? load.GetArea() : GetSurfaceArea(load));
  return shape;
}

float GetWindwardEdge(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load) {
  const Side side = load.GetFace(), low = GetLowSide(Axis(side));
  const bool fromStart = load.GetWindSide() == WWindSide::Side1;
  const WBlock& last = FindLastUnderRoof(blocks, block, fromStart ? low : Opposite(low));
  const WBlock::PlanExtent face = last.GetExtentAlong(side);
  return fromStart ? face.start : face.end;
}

WindSurfaceShape GetSurfaceShape(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load,
                                 const CodeUnits& units) {
  WindSurfaceShape shape = GetSurfaceShape(block, load, units);
  if (load.GetLoadType() == WLoadType::WindUplift &&
      !Has(load.target, WindTarget::EndZone | WindTarget::InteriorZone)) {
    shape.direction = 1 - shape.direction;  // turns the wind, so that it blows along the eaves
    const float edge = GetWindwardEdge(blocks, block, load);
    const bool fromStart = load.GetWindSide() == WWindSide::Side1;
    const auto getDistance = [&](float place) {
      return units.ToLength(std::max(fromStart ? place - edge : edge - place, 0.f));
    };
    shape.upliftFrom = getDistance(fromStart ? load.GetStart() : load.GetEnd());
    shape.upliftTo = getDistance(fromStart ? load.GetEnd() : load.GetStart());
  }
  const auto measure = [&](const WBlockArray::Extents& extents, float& depth, float& width) {
    const WPoint size = extents.high - extents.low;
    depth = units.ToLength(shape.direction == 0 ? size.y : size.x);
    width = units.ToLength(shape.direction == 0 ? size.x : size.y);
  };
  const auto getEnd = [&](Side end) {
    const WBlock* behind = FindBackToBack(blocks, block, end);
    return behind ? behind->GetSideCoordinate(end) : GetRoofEnd(blocks, block, end);
  };
  measure({{getEnd(Side::West), getEnd(Side::South)}, {getEnd(Side::East), getEnd(Side::North)}}, shape.depth,
          shape.width);
  const int storey = GetStorey(block, load);
  measure(GetExtents(GetBlocksTogether(blocks, block, storey)), shape.joinedDepth, shape.joinedWidth);
  if (storey > 1) measure(GetExtents(GetBlocksTogether(blocks, block, 1)), shape.groundDepth, shape.groundWidth);
  return shape;
}

WindCode GetWindCode(const LayoutDesignSettings& settings) {
  if (settings.windMethod >= WWindMethod::AsceGeneral) return WindCode::Asce;
  switch (settings.designCode) {
    case LateralCode::NBC: return WindCode::Nbc;
    case LateralCode::UBC: return WindCode::NormalForce;
    case LateralCode::BOCA: return WindCode::VelocityPressure;
    default: return WindCode::OldLowRise;
  }
}

std::vector<std::array<DynamicGust, 2>> GetDynamicGusts(const WStructure& structure,
                                                        const LayoutDesignSettings& settings) {
  const WWindData& wind = structure.site.wind;
  const CodeUnits units(WindCode::Nbc);
  std::vector<std::array<DynamicGust, 2>> gusts;
  for (const WBlock* block : structure.blocks) {
    auto& ofBlock = gusts.emplace_back();
    for (const int direction : {0, 1}) {
      const auto index = static_cast<size_t>(direction);
      const float width = settings.wholeBuilding[index]
                              ? GetFaceDistances(structure, direction).weighted
                              : block->GetSideLength(direction == 0 ? Side::North : Side::East);
      ofBlock[index] = ComputeDynamicGust({.pressure = wind.importanceFactor * wind.pressure,
                                           .exposure = GetExposure(structure),
                                           .height = units.ToLength(structure.blocks.GetHighestRoof(WRoofHeight::Mean)),
                                           .width = units.ToLength(width),
                                           .frequency = std::min(wind.frequency[0], wind.frequency[1]),
                                           .damping = wind.damping[index]});
    }
  }
  return gusts;
}

WindConditions GetWindConditions(const WStructure& structure, const LayoutDesignSettings& settings, int block) {
  WindConditions wind;
  wind.method = settings.windMethod;
  wind.code = GetWindCode(settings);
  wind.nbcEdition = settings.nbcEdition;
  wind.data = structure.site.wind;
  wind.data.exposure = GetExposure(structure);
  wind.importance = structure.site.general.importance;
  constexpr float secondsPerHour = 3600;
  wind.speed = FromInternalLength(wind.data.speed * secondsPerHour, Imperial, Scale::Mile);
  const CodeUnits units(wind.code);
  wind.hillHeight = units.ToLength(wind.data.hillHeight);
  wind.hillLength = units.ToLength(wind.data.hillLength);
  wind.crestDistance = units.ToLength(wind.data.crestDistance);
  if (wind.IsDynamic() && block < structure.blocks.GetSize()) {
    const std::array<DynamicGust, 2> gusts = GetDynamicGusts(structure, settings)[static_cast<size_t>(block)];
    for (const size_t direction : {0, 1}) wind.dynamicGust[direction] = gusts[direction].factor;
  }
  return wind;
}

namespace {
using StepsOfLoads = std::map<const WLoad*, WindPressureSteps>;

// Reduces the new wind loads on roofs whose suction relieves the building more than the code permits. Loads of
// earlier runs stay as they are, since their own run has reduced them. Returns the levels where a roof still
// relieves the building after the last round.
std::set<int> LessenNewLoads(WStructure& structure, const WindConditions& wind, const std::set<const WLoad*>& made,
                             StepsOfLoads& steps, int mostRounds) {
  const bool canada = wind.code == WindCode::Nbc;
  const auto lessen = [&](const std::map<int, float>& shares) {
    for (const auto& [index, share] : shares)
      if (const auto known = steps.find(structure.loads[index]); known != steps.end()) {
        TakeShare(known->second, share);
        TakeShare(dynamic_cast<WWindLoad&>(*structure.loads.GetAt(index)), share);
      }
  };
  if (wind.IsEnvelope()) {
    std::map<int, float> shares = FindSuctionAtInnerCorners(structure, wind);
    std::erase_if(shares, [&](const auto& share) { return !made.contains(structure.loads[share.first]); });
    lessen(shares);
  }
  lessen(canada ? FindExcessiveSuction(structure) : FindSuctionBesideShelter(structure));
  if (canada) return {};
  const LighteningRoofs roofs = FindLighteningRoofs(structure, mostRounds);
  for (const RoofLoad& roof : roofs.loads) {
    const auto share = static_cast<float>(roof.share);
    if (const auto known = steps.find(roof.load); known != steps.end()) TakeShare(known->second, share);
    TakeShare(*roof.load, share);
    if (share <= 0) structure.loads.Delete(roof.load);
  }
  return roofs.openLevels;
}
}  // namespace

WindMagnitudes ComputeWindMagnitudes(WStructure& structure, const LayoutDesignSettings& settings, int mostRounds) {
  std::vector<WindConditions> winds;
  for (int block = 0; block < structure.blocks.GetSize(); ++block)
    winds.push_back(GetWindConditions(structure, settings, block));
  if (winds.empty()) return {};
  const WindCode code = winds.front().code;
  const CodeUnits units(code);
  const float openingHeight = units.ToLength(GetHighestOpeningLevel(structure));
  StepsOfLoads found;
  std::set<const WLoad*> made;  // loads on the main structure that this run has made
  for (WLoad* each : structure.loads) {
    auto* load = dynamic_cast<WWindLoad*>(each);
    if (!load || load->GetBlockIndex() < 0 || load->GetBlockIndex() >= structure.blocks.GetSize()) continue;
    const WBlock& block = *structure.blocks.GetAt(load->GetBlockIndex());
    const WindConditions& wind = winds[static_cast<size_t>(load->GetBlockIndex())];
    const bool minimum = load->GetCaseSlot() == WLateralCase::Minimum;
    WindSurfaceShape shape = GetSurfaceShape(structure.blocks, block, *load, units);
    shape.openingHeight = openingHeight;
    WindPressureSteps steps =
        minimum ? GetMinimumPressure(wind, structure.blocks, *load) : ComputeWindPressure(wind, shape);
    if (load->GetCaseSlot() == WLateralCase::Partial)
      for (float& pressure : steps.pressure) pressure *= wind.data.case2Share;
    // Loads of earlier runs keep their magnitudes, which the user may have changed.
    const bool isNew = std::exchange(load->lacksMagnitudes, false),
               cladding = load->GetLoadType() == WLoadType::WindCladding;
    if (cladding) {
      const float least = wind.GetLeastOnCladding();
      for (WLoadEnd end : ends) {
        const float pressure = std::abs(steps.pressure[static_cast<size_t>(end)]);
        steps.minimum |= pressure < least;
        if (isNew) load->SetMagnitude(end, units.FromPressure(std::max(pressure, least)));
      }
    }
    ToStoredUnits(steps, units);
    if (isNew) {
      load->pressure = steps.pressure[cladding ? static_cast<size_t>(WLoadEnd::Start) : 0];
      if (!cladding) SetMainMagnitudes(*load, block);
      if (!cladding) made.insert(load);
    } else if (!cladding && steps.pressure[0] != 0) {
      TakeShare(steps, load->pressure / steps.pressure[0]);
    }
    found.emplace(load, std::move(steps));
  }
  WindMagnitudes all;
  if (!made.empty()) all.relievedLevels = LessenNewLoads(structure, winds.front(), made, found, mostRounds);
  for (int i = 0; i < structure.loads.GetSize(); ++i) {
    const auto known = found.find(structure.loads[i]);
    if (known == found.end()) continue;
    known->second.load = i;
    all.steps.push_back(known->second);
  }
  return all;
}

float GetRoofRelief(const WStructure& structure) {
  struct Forces {
    double roof = 0, rest = 0;
  };
  std::map<std::pair<WindCase, int>, Forces> sums;
  for (const WLoad* load : structure.loads) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    if (!ActsAcrossRidge(wind)) continue;
    Forces& forces = sums[{GetCase(*wind), wind->GetLevel()}];
    (IsRoof(*wind) ? forces.roof : forces.rest) += wind->GetTotal();
  }
  double relief = 0;
  for (const auto& [place, forces] : sums)
    if (forces.rest > 0) relief = std::max(relief, -forces.roof / forces.rest);
  return static_cast<float>(relief);
}
