// Makes the wind loads of a building, without magnitudes: for each surface, side of the wind and load case, and
// for each zone of the envelope procedures.
#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>

#include "building/blocks/BlockPieces.h"
#include "building/blocks/CoveredRoofs.h"
#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/RoofPairs.h"
#include "building/generation/wind/WindLoads.h"
#include "building/generation/wind/WindSurfaces.h"
#include "building/generation/wind/WindUnits.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"

namespace {
constexpr auto Start = static_cast<size_t>(WLoadEnd::Start), End = static_cast<size_t>(WLoadEnd::End);
constexpr WWindSide sides[] = {WWindSide::Side1, WWindSide::Side0};

WindTarget GetRoofBit(const WBlock& block, Side side) {
  if (block.IsFlatRoof()) return WindTarget::FlatRoof;
  switch (block.panels[side].type) {
    case WRoofPanelType::Gable: return WindTarget::GableRoofEnd;
    case WRoofPanelType::Hip: return WindTarget::HipEnd;
    case WRoofPanelType::Plane: return WindTarget::RoofPlane;
    default: return WindTarget::OtherRoofEnd;
  }
}

std::string GetSurfaceName(WindTarget target) {
  const char* piece = Has(target, WindTarget::LeftHipPiece)    ? "L "
                      : Has(target, WindTarget::RightHipPiece) ? "R "
                      : Has(target, WindTarget::CentrePiece)   ? "Ctr "
                                                               : "";
  const char* surface = Has(target, WindTarget::GableEnd)    ? "Gable"
                        : Has(target, WindTarget::Wall)      ? "Wall"
                        : Has(target, WindTarget::AtticWall) ? "Attic Wall"
                                                             : "Roof";
  return std::string(piece) + surface;
}

std::unique_ptr<WWindLoad> MakeLoad(const WStructure& structure, const WindStrip& strip, WWindSide side,
                                    WindTarget direction, WDistribution distribution) {
  const WBlock& block = *structure.blocks.GetAt(strip.block);
  auto load = std::make_unique<WWindLoad>();
  load->lacksMagnitudes = true;
  load->SetLoadType(WLoadType::WindShear);
  load->SetMemberLoadType(WMemberLoadType::Wind);
  load->SetForceGroup(WForceGroup::Wind);
  load->SetExtentKind(WExtentKind::BuildingFace);
  load->SetDistribution(distribution);
  load->SetLevel(strip.level);
  load->SetBlockIndex(strip.block);
  load->SetFace(strip.side);
  load->SetWindSide(side);
  load->GetLine().Set(Axis(strip.side) == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX, strip.constant,
                      strip.start, strip.end);
  load->target = strip.target | direction | GetRoofBit(block, strip.side);
  load->baseElevation = strip.GetBottom();
  // Converts heights to lengths up the slope. On a flat roof, `height` is already the horizontal depth of the strip.
  const float slope = GetPanelSlope(block, *load), upright = slope > 0 ? std::sin(DegreesToRadians(slope)) : 1;
  for (size_t end : {Start, End}) load->tributaryExtent[end] = strip.height[end] / upright;
  load->SetTributaryWidth(distribution == WDistribution::Area ? std::max(strip.height[0], strip.height[1]) : 0);
  load->SetName(block.name + " " + GetSurfaceName(strip.target));
  return load;
}

// True if a neighbour at the end of a block stands next to its roof on this side, with eaves at least as
// high. The roof has no free corner there.
bool StandsBesideRoof(const WBlock& neighbour, const WBlock& block, Side side) {
  const float run = std::abs(block.GetRun(side)), reach = neighbour.GetSideCoordinate(side);
  const float ridge = block.GetSideCoordinate(side) - Sign(side) * run;
  const float eave = block.GetEaveElevation(), height = neighbour.GetEaveElevation();
  const bool reaches = !AreEqual(reach, ridge) && (Sign(side) > 0 ? reach > ridge : reach < ridge);
  return reaches && (AreEqual(height, eave) || height > eave);
}

// Returns the side of the block that lies at the start (`corner` 0) or at the end (`corner` 1) of the face on `side`.
Side GetEndSide(Side side, int corner) {
  return corner == 0 ? GetLowSide(Axis(side)) : GetHighSide(Axis(side));
}

// Returns how much further `other` reaches than `block` towards the wind, which blows on this side.
float GetLead(const WBlock& other, const WBlock& block, Side side) {
  return Sign(side) * (other.GetSideCoordinate(side) - block.GetSideCoordinate(side));
}

// A part of a block's side that lies behind another block when the wind blows on this side.
struct Shelter {
  float from, to;  // coordinates along the side where the sheltered part begins and ends
  float wallTop;   // top of the wall, gable or high side of a shed roof that the sheltered roof faces
  // Slope in degrees that decides the suction on the other block's roof; empty if this roof comes out of the sheltered
  // one (see CutBehindRoofsWithin).
  std::optional<float> slope;
};
std::vector<Shelter> FindShelter(const WBlockArray& blocks, const WBlock& block, Side side) {
  const float near = ToInternalLength(1, Imperial, Scale::Foot);
  const Side far = Opposite(side);
  std::vector<Shelter> found;
  for (const WBlock* other : blocks) {
    const float ridge = other->GetRoofHeight(WRoofHeight::Ridge), mean = block.GetRoofHeight(WRoofHeight::Mean);
    const float gap = Sign(side) * (other->GetSideCoordinate(far) - block.GetSideCoordinate(side));
    if (other == &block || GetLead(*other, block, side) <= near || gap >= 2 * near ||
        ridge <= block.GetRoofHeight(WRoofHeight::Eave) - near / 12)
      continue;
    const WRoofPanel& facing = other->panels[far];
    const bool upright = !other->IsFlatRoof() && facing.IsVertical() && facing.type != WRoofPanelType::Joined;
    // The top of the wall that the sheltered roof faces. If this is above the mean height of the roof,
    // the whole roof counts as facing the wall.
    const float top = upright ? ridge : other->GetEaveElevation();
    // Above a gable, the wind blows along the ridge of the other block. In load case B its slopes have the suction of a
    // flat roof.
    std::optional<float> slope = upright || other->IsFlatRoof() ? 0 : facing.slope;
    if (facing.type == WRoofPanelType::Joined) slope.reset();
    found.push_back({other->GetSideCoordinate(GetEndSide(side, 0)), other->GetSideCoordinate(GetEndSide(side, 1)),
                     top > mean ? std::max(top, block.GetRidgeElevation()) : top, slope});
  }
  return found;
}

// Returns the parts of a roof slope whose suction relieves its own storey. Leaves out parts behind lower
// roofs, since the suction there acts on a lower storey. Lower roofs also hide a part of the wall below the
// eave, but the wall keeps its whole load. To make up for that, the slope always keeps a strip just above the
// eave, half as high as the wall strip below it.
std::vector<WindStrip> CutBehindLowerRoofs(const WindStrip& strip, const WStructure& structure) {
  const WBlock& block = *structure.blocks.GetAt(strip.block);
  std::vector<FaceOutline> covers;
  for (const WBlock* other : structure.blocks) {
    if (other->IsFlatRoof() || other->GetTopStoreyIndex() >= block.GetTopStoreyIndex() ||
        GetLead(*other, block, strip.side) <= ToInternalLength(1, Imperial, Scale::Foot))
      continue;
    for (const Side side : {strip.side, Opposite(strip.side)}) {
      const WRoofPanel& panel = other->panels[side];
      if (panel.type != WRoofPanelType::Joined) covers.push_back(GetOutline(panel));
    }
  }
  if (covers.empty()) return {strip};
  const bool hasWall = std::ranges::none_of(
      structure.blocks.GetSideNeighbours(block, strip.side),
      [&](const WBlock* other) { return other->GetTopStoreyIndex() >= block.GetTopStoreyIndex(); });
  const WStorey& storey = structure.GetStorey(strip.level);
  const float eave = block.GetEaveElevation(), wall = hasWall ? eave - (storey.elevation + storey.height / 2) : 0;
  std::vector<WindStrip> parts = CutAtElevation(strip, eave + wall / 2, true);
  for (const WindStrip& high : CutAtElevation(strip, eave + wall / 2, false))
    std::ranges::copy(CutAway(high, covers), std::back_inserter(parts));
  return parts;
}

// Returns a roof slope without the parts whose suction doesn't relieve the building because of a wing, whose roof comes
// out of a slope or ends at it. No suction acts behind the wing. If the wing stands on the leeward side, it covers a
// part of the leeward slope, so that the wind acts as along the ridge of the wing. Then the opposite part of the
// windward slope doesn't count.
std::vector<WindStrip> CutBehindRoofsWithin(const WindStrip& strip, const WStructure& structure) {
  const WBlock& block = *structure.blocks.GetAt(strip.block);
  const Side leeward = Opposite(strip.side);
  const auto endsAt = [&](const WBlock& other, Side side) {
    return block.GetContactSide(other) == side && other.GetTopStoreyIndex() == block.GetTopStoreyIndex() &&
           other.panels[Opposite(side)].type == WRoofPanelType::Joined;
  };
  std::vector<FaceOutline> covers;
  const auto add = [&](const WBlock& other, Side side) {
    std::ranges::copy(FindPartsBehind(block.panels[side], other), std::back_inserter(covers));
  };
  for (const WBlock* other : structure.blocks) {
    if (other == &block) continue;
    if (GetLead(*other, block, strip.side) <= ToInternalLength(1, Imperial, Scale::Foot) || endsAt(*other, strip.side))
      add(*other, strip.side);
    if (block.IsPlaneSide(leeward) && endsAt(*other, leeward)) add(*other, leeward);
  }
  return covers.empty() ? std::vector{strip} : CutAway(strip, covers);
}

class Maker {
 public:
  Maker(WStructure& structure, const WLoadGenerationHistory& selection, const LayoutDesignSettings& settings, bool hips)
      : structure_(structure),
        selection_(selection),
        settings_(settings),
        hips_(hips),
        conditions_(GetWindConditions(structure, settings)),
        distribution_(selection.distribution == WDistribution::Area ? WDistribution::Area : WDistribution::Line) {}

  void Add(const WindStrip& drawn) {
    const WindStrip seen = CutInnerOverhangs(drawn);
    if (seen.end <= seen.start) return;
    const WindSurface surface = Has(seen.target, WindTarget::GableEnd) ? WindSurface::GableEnds
                                : Has(seen.target, WindTarget::Roof)   ? WindSurface::Roofs
                                                                       : WindSurface::Walls;
    if (!selection_.IsSurfaceSelected(surface)) return;
    for (WWindSide side : sides) {
      if (!selection_.IsSelected(WLoadType::WindShear, seen.level, static_cast<int>(seen.side), side)) continue;
      const WindTarget direction = side == WWindSide::Side1 ? WindTarget::Windward : WindTarget::Leeward;
      const bool leeward = side == WWindSide::Side0;
      const auto add = [&](const WindStrip& strip) {
        for (const WindStrip& part : CutCoveredPull(strip, leeward || IsSuckedWindward(strip)))
          conditions_.IsEnvelope() ? AddEnvelope(part, side, direction) : AddDirectional(part, side, direction);
      };
      const WindStrip strip = FindWorstBlock(seen, add);
      add(strip);
      if (conditions_.code != WindCode::Asce) continue;
      for (const WindStrip& part : CutCoveredPull(strip, leeward))
        Take(part, side, direction)->SetCaseSlot(WLateralCase::Minimum);
    }
  }

  // Adds the uplift of a roof. Wind along the eaves causes the greatest uplift.
  void AddUplift(const WindStrip& drawn) {
    const WindStrip strip = CutInnerOverhangs(drawn);
    if (strip.end <= strip.start) return;
    if (Has(strip.target, WindTarget::Wall | WindTarget::AtticWall) ||
        !selection_.IsSurfaceSelected(WindSurface::Roofs))
      return;
    type_ = WLoadType::WindUplift;
    for (WWindSide side : sides) {
      if (!selection_.IsSelected(type_, strip.level, static_cast<int>(strip.side), side)) continue;
      if (conditions_.IsEnvelope())
        AddEnvelope(strip, side, side == WWindSide::Side1 ? WindTarget::Windward : WindTarget::Leeward);
      else
        AddSuctionZones(strip, side);
    }
    type_ = WLoadType::WindShear;
  }

 private:
  void AddSuctionZones(const WindStrip& strip, WWindSide side) {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    const bool fromStart = side == WWindSide::Side1;
    const WindTarget direction = fromStart ? WindTarget::ParallelWindward : WindTarget::ParallelLeeward;
    const CodeUnits units(conditions_.code);
    const auto sample = MakeLoad(structure_, strip, side, direction, distribution_);
    sample->SetLoadType(type_);
    const float edge = GetWindwardEdge(structure_.blocks, block, *sample);
    std::vector<float> borders;
    for (const float reach : GetUpliftBorders(conditions_, GetSurfaceShape(structure_.blocks, block, *sample, units)))
      borders.push_back(edge + (fromStart ? 1 : -1) * units.FromLength(reach));
    std::ranges::sort(borders);
    WindStrip rest = strip;
    for (const float border : borders) {
      if (border <= rest.start || border >= rest.end) continue;
      Take(Cut(rest, border, true), side, direction);
      rest = Cut(rest, border, false);
    }
    Take(rest, side, direction);
  }

  WWindLoad* Take(const WindStrip& strip, WWindSide side, WindTarget direction) {
    auto load = MakeLoad(structure_, strip, side, direction, distribution_);
    load->SetWindMethod(settings_.windMethod);
    load->SetLoadType(type_);
    if (type_ == WLoadType::WindUplift) load->SetExtentKind(WExtentKind::RoofPanel);
    WWindLoad* made = load.get();
    structure_.loads.Add(std::move(load));
    return made;
  }

  void AddDirectional(const WindStrip& strip, WWindSide side, WindTarget direction) {
    for (const WindStrip& part : CutHiddenRelief(strip, side, direction)) {
      Take(part, side, direction);
      if (NeedsPartialWind(structure_, settings_)) Take(part, side, direction)->SetCaseSlot(WLateralCase::Partial);
    }
  }

  // Returns the parts of the strip that get a load. A low windward roof has suction, which relieves the building. Its
  // parts inside other blocks get no load then.
  std::vector<WindStrip> CutHiddenRelief(const WindStrip& strip, WWindSide side, WindTarget direction) const {
    const bool slopes = Has(strip.target, WindTarget::Roof) && !Has(strip.target, WindTarget::AtticWall);
    if (conditions_.code != WindCode::Asce || side != WWindSide::Side1 || !slopes ||
        GetSuction(*MakeLoad(structure_, strip, side, direction, distribution_)) <= 0)
      return {strip};
    return CutCovered(strip);
  }

  // Returns the parts of a slope that lie outside other blocks.
  std::vector<WindStrip> CutCovered(const WindStrip& strip) const {
    if (!Has(strip.target, WindTarget::Roof) || Has(strip.target, WindTarget::AtticWall)) return {strip};
    const WRoofPanel& panel = structure_.blocks.GetAt(strip.block)->panels[strip.side];
    return CutAway(strip, FindCoveredParts(panel, structure_.blocks));
  }

  // Low-rise procedures: leaves out the parts of a slope inside other blocks if suction acts on it.
  std::vector<WindStrip> CutCoveredPull(const WindStrip& strip, bool isPulled) const {
    return conditions_.IsEnvelope() && isPulled ? CutCovered(strip) : std::vector{strip};
  }
  bool IsSuckedWindward(const WindStrip& strip) const {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    return IsWindwardRoofSucked(conditions_.code, block.panels[strip.side].slope);
  }

  // If a wall belongs to several crossing blocks, chooses the block that gives the
  // greatest force, whichever was drawn first.
  template <class AddLoads>
  WindStrip FindWorstBlock(const WindStrip& wall, const AddLoads& add) {
    if (wall.crossing.empty()) return wall;
    WindStrip worst = wall;
    double most = 0;
    for (int i = -1; i < std::ssize(wall.crossing); ++i) {
      WindStrip each = wall;
      if (i >= 0) {
        std::swap(each.block, each.crossing[static_cast<size_t>(i)]);
        std::ranges::replace(each.wallBlocks, each.block, wall.block);
      }
      const int before = structure_.loads.GetSize();
      add(each);
      double force = 0;
      while (structure_.loads.GetSize() > before) {
        const int last = structure_.loads.GetSize() - 1;
        force += GetForce(dynamic_cast<const WWindLoad&>(*structure_.loads.GetAt(last)));
        structure_.loads.DeleteAt(last);
      }
      if (force > 1.0001 * most) worst = each, most = force;
    }
    return worst;
  }
  double GetForce(const WWindLoad& load) const {
    const WBlock& block = *structure_.blocks.GetAt(load.GetBlockIndex());
    const WindSurfaceShape shape = GetSurfaceShape(structure_.blocks, block, load, CodeUnits(conditions_.code));
    return std::abs(ComputeWindPressure(conditions_, shape).pressure[0]) * shape.area;
  }

  // A wall may continue over several blocks. Returns the block whose roof gives the greatest force on the wall.
  const WBlock& FindWorstRoof(const WindStrip& wall, WWindSide side, WindTarget direction) const {
    const WBlock* worst = structure_.blocks[wall.block];
    const auto sample = MakeLoad(structure_, wall, side, direction, distribution_);
    const CodeUnits units(conditions_.code);
    // Returns the mean pressure on the wall if this block's roof decides. If the ridge is
    // parallel to the wall, the end zone is wider.
    const auto getForce = [&](const WBlock& block) {
      WindSurfaceShape shape = GetSurfaceShape(structure_.blocks, *structure_.blocks.GetAt(wall.block), *sample, units);
      shape.pattern = IsAcrossRidge(block, wall.side) ? WLoadPattern::A1 : WLoadPattern::B2;
      shape.roofSlope = GetSurfaceShape(block, *sample, units).roofSlope;
      shape.target = sample->target | WindTarget::EndZone;
      const WindPressureSteps end = ComputeWindPressure(conditions_, shape);
      shape.target = sample->target | WindTarget::InteriorZone;
      const float interior = ComputeWindPressure(conditions_, shape).pressure[0];
      const float share = std::min(units.FromLength(end.zoneWidth) / (wall.end - wall.start), 1.0f);
      return std::abs(interior + (end.pressure[0] - interior) * share);
    };
    float most = getForce(*worst);
    for (const int index : wall.wallBlocks) {
      const WBlock* other = index < 0 ? nullptr : structure_.blocks[index];
      const float force = other ? getForce(*other) : 0;
      if (force > most && !AreEqual(force, most)) worst = other, most = force;
    }
    return *worst;
  }

  void AddEnvelope(const WindStrip& strip, WWindSide side, WindTarget direction) {
    if (strip.wallBlocks.empty()) return AddEnvelope(strip, side, direction, *structure_.blocks.GetAt(strip.block));
    const WBlock& roof = FindWorstRoof(strip, side, direction);
    WindStrip wall = strip;
    const auto sample = MakeLoad(structure_, wall, side, direction, distribution_);
    if (&roof != structure_.blocks[strip.block])
      wall.countedSlope = GetSurfaceShape(roof, *sample, CodeUnits(conditions_.code)).roofSlope;
    AddEnvelope(wall, side, direction, roof);
  }

  void AddEnvelope(const WindStrip& strip, WWindSide side, WindTarget direction, const WBlock& roof) {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    if (!IsAcrossRidge(roof, strip.side)) return AddZones(strip, side, direction, WLoadPattern::B2);
    const bool slopes = Has(strip.target, WindTarget::Roof) && !Has(strip.target, WindTarget::AtticWall);
    const bool ofHips = hips_ && slopes && HasHipsBesideRidge(strip, side, direction);
    const bool isPlane = block.IsPlaneSide(strip.side);
    const bool isHalfHip = !isPlane && Has(strip.target, WindTarget::LeftHipPiece | WindTarget::RightHipPiece);
    const bool addsToForce = ofHips && isHalfHip && AddsToForce(strip);
    const auto add = [&](const WindStrip& part, WindTarget target, WLoadPattern pattern) {
      const bool inHalves = ofHips && isHalfHip && !(addsToForce && pattern == WLoadPattern::A1);
      if (inHalves) return AddHip(part, side, target, pattern);
      AddZones(part, side, ofHips && isPlane ? target | HipRoof : target, pattern);
    };
    const auto limit = side == WWindSide::Side1 ? GetSuctionLimit(strip) : std::nullopt;
    const auto addAcross = [&](const WindStrip& part, WindTarget target) {
      if (!limit) return add(part, target, WLoadPattern::A1);
      for (const WindStrip& low : CutAtElevation(part, *limit, true)) add(low, target, WLoadPattern::A1);
      for (const WindStrip& high : CutAtElevation(part, *limit, false))
        add(high, target | WindTarget::FarFromEave, WLoadPattern::A1);
    };
    for (const auto& [part, shelter] : CutAtShelter(strip, side)) addAcross(part, direction | shelter);
    add(strip, side == WWindSide::Side1 ? WindTarget::ParallelWindward : WindTarget::ParallelLeeward, WLoadPattern::B1);
  }

  // Cuts a strip at the ends of blocks that shelter it. Returns each part with the kind of its shelter. Suction on a
  // sheltered part is at most the suction on the surface that the roof faces there.
  std::vector<std::pair<WindStrip, WindTarget>> CutAtShelter(const WindStrip& strip, WWindSide side) const {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    const bool relieves = type_ == WLoadType::WindShear && side == WWindSide::Side1 &&
                          Has(strip.target, WindTarget::Roof) &&
                          IsWindwardRoofSucked(conditions_.code, block.panels[strip.side].slope);
    std::vector<Shelter> shelter =
        relieves ? FindShelter(structure_.blocks, block, strip.side) : std::vector<Shelter>();
    std::ranges::stable_sort(shelter, std::greater(), &Shelter::wallTop);
    std::vector<std::pair<WindStrip, WindTarget>> parts;
    std::vector<WindStrip> inWind{strip};
    if (relieves) {
      inWind.clear();
      for (const WindStrip& open : CutBehindRoofsWithin(strip, structure_))
        std::ranges::copy(CutBehindLowerRoofs(open, structure_), std::back_inserter(inWind));
    }
    for (const WindStrip& seen : inWind) {
      std::vector<float> borders{seen.end};
      for (const Shelter& each : shelter)
        for (const float border : {each.from, each.to})
          if (border > seen.start && border < seen.end) borders.push_back(border);
      std::ranges::sort(borders);
      WindStrip rest = seen;
      for (const float border : borders) {
        const WindStrip part = border < seen.end ? Cut(rest, border, true) : rest;
        const float middle = (part.start + part.end) / 2;
        const auto found =
            std::ranges::find_if(shelter, [&](const Shelter& each) { return middle > each.from && middle < each.to; });
        if (part.end > part.start) AddSheltered(part, found == shelter.end() ? nullptr : &*found, parts);
        if (border < seen.end) rest = Cut(rest, border, false);
      }
    }
    return parts;
  }

  static void AddSheltered(const WindStrip& strip, const Shelter* shelter,
                           std::vector<std::pair<WindStrip, WindTarget>>& parts) {
    if (!shelter) return parts.emplace_back(strip, WindTarget::None), void();
    const bool cut = shelter->wallTop > strip.GetBottom() && shelter->wallTop < strip.GetTop();
    const auto add = [&](const WindStrip& part, bool behindWall) {
      parts.emplace_back(part, behindWall ? BehindWall : BehindBlock);
      if (!behindWall) parts.back().first.facedSlope = shelter->slope;
    };
    if (!cut) return add(strip, shelter->wallTop >= strip.GetTop());
    for (const bool behindWall : {true, false})
      for (const WindStrip& part : CutAtElevation(strip, shelter->wallTop, behindWall)) add(part, behindWall);
  }

  float GetSuction(const WWindLoad& load) const {
    const WBlock& block = *structure_.blocks.GetAt(load.GetBlockIndex());
    const CodeUnits units(conditions_.code);
    return -ComputeWindPressure(conditions_, GetSurfaceShape(structure_.blocks, block, load, units)).pressure[0];
  }

  // Reduces the load on a roof that faces the slope of another block: its
  // suction may not exceed that on the other slope.
  void LimitToFacedSlope(WWindLoad& load, float slope) const {
    WWindLoad faced = load;
    faced.target = load.target | BehindSlope;
    faced.countedSlope = slope;
    if (GetSuction(faced) >= GetSuction(load)) return;
    load.target = faced.target;
    load.countedSlope = slope;
  }

  // True if the roof has hips and a ridge of some length between them. A pyramid roof has no
  // ridge: its hips count like its other sides.
  bool HasHipsBesideRidge(const WindStrip& strip, WWindSide side, WindTarget direction) const {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    return HasHip(structure_.blocks, block) &&
           GetRidgeLength(structure_.blocks, block) > GetZoneWidth(strip, side, direction, WLoadPattern::A1);
  }

  // True if the windward pressure on this hip is greater than the suction that relieves the building. Such a hip isn't
  // divided into halves: pressure and suction on its halves would cancel each other on both hips, and leave no force.
  bool AddsToForce(const WindStrip& hip) const {
    const auto getSuction = [&](WindTarget direction) {
      const auto sample =
          MakeLoad(structure_, hip, WWindSide::Side1, direction | WindTarget::InteriorZone, distribution_);
      sample->SetPattern(WLoadPattern::A1);
      return GetSuction(*sample);
    };
    return getSuction(WindTarget::Windward) < getSuction(WindTarget::Leeward);
  }

  // Adds one half of a hip by the commentary on ASCE 7-16 28.3: at the corner from which the wind blows it counts as
  // a windward roof, beyond the ridge as a leeward one. The end zone lies along the eave of the hip at that corner,
  // if the building has a free corner there.
  void AddHip(const WindStrip& half, WWindSide side, WindTarget direction, WLoadPattern pattern) {
    const WBlock& block = *structure_.blocks.GetAt(half.block);
    const bool atStart = Has(half.target, WindTarget::LeftHipPiece);
    const float slope = block.panels[half.side].slope;
    const float border =
        block.GetEaveElevation() + GetZoneWidth(half, side, direction, pattern) * std::tan(DegreesToRadians(slope));
    const WindTarget endZone = WindTarget::EndZone | (atStart ? WindTarget::EndZoneAtStart : WindTarget::EndZoneAtEnd);
    const bool hasCorner =
        !IsWindwardRoofSucked(conditions_.code, slope) || FindContinuations(half, block, atStart ? 0 : 1, true).empty();
    for (int corner : {0, 1}) {
      const WindTarget hip = direction | HipRoof | ((corner == 0) == atStart ? WindTarget::None : FarHalf);
      if (side == WWindSide::Side0 || !hasCorner) {
        AddToCorner(half, side, hip | WindTarget::InteriorZone, pattern, corner);
        continue;
      }
      for (const WindStrip& part : CutAtElevation(half, border, true))
        AddToCorner(part, side, hip | endZone, pattern, corner);
      for (const WindStrip& part : CutAtElevation(half, border, false))
        AddToCorner(part, side, hip | WindTarget::InteriorZone, pattern, corner);
    }
  }

  float GetZoneWidth(const WindStrip& strip, WWindSide side, WindTarget direction, WLoadPattern pattern) const {
    const auto sample = MakeLoad(structure_, strip, side, direction, distribution_);
    sample->SetPattern(pattern);
    const CodeUnits units(conditions_.code);
    const WindSurfaceShape shape =
        GetSurfaceShape(structure_.blocks, *structure_.blocks.GetAt(strip.block), *sample, units);
    return units.FromLength(GetEnvelopeZoneWidth(conditions_, shape));
  }

  WWindLoad& AddToCorner(const WindStrip& part, WWindSide side, WindTarget target, WLoadPattern pattern, int corner) {
    WWindLoad& load = *Take(part, side, target);
    load.SetPattern(pattern);
    load.SetCaseSlotFromFace(corner);
    if (Has(target, WindTarget::EndZone)) load.SetName(load.GetName() + " End");
    if (Has(target, WindTarget::FarFromEave)) load.SetName(load.GetName() + "(8)");
    return load;
  }

  // Returns an elevation on a low windward roof. Below it the roof has the suction of windward roofs, and above it the
  // suction of leeward roofs. Returns nothing if the whole roof counts as windward. ASCE 7-16 figure 28.3-1, NBC figure
  // 4.1.7.6-A; in Canada the rule is only for wide buildings.
  std::optional<float> GetSuctionLimit(const WindStrip& strip) const {
    if (!Has(strip.target, WindTarget::Roof) || Has(strip.target, WindTarget::AtticWall)) return {};
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    const WRoofPanel& panel = block.panels[strip.side];
    if (!IsWindwardRoofSucked(conditions_.code, panel.slope)) return {};
    const float eave = block.GetEaveElevation();
    float depth = GetRoofLength(structure_.blocks, block, Next(strip.side));
    // Adds the depth of a shed roof that stands back to back with this one: both count as one roof.
    const Side far = Opposite(strip.side);
    for (const WRoofPanel* behind : FindEndsAgainst(structure_.blocks, block.panels[far]))
      if (behind->type == WRoofPanelType::Plane)
        depth = std::max(depth, std::abs(behind->block->GetSideCoordinate(far) - block.GetSideCoordinate(strip.side)));
    const auto getSuction = [&](WindTarget place) {
      const auto sample = MakeLoad(structure_, strip, WWindSide::Side1,
                                   WindTarget::Windward | WindTarget::InteriorZone | place, distribution_);
      sample->SetPattern(WLoadPattern::A1);
      return GetSuction(*sample);
    };
    // If the upper part of the roof has more suction than the lower part, the depth of all adjoining blocks counts.
    // This raises the border between both parts, so that suction relieves the building less.
    if (getSuction(WindTarget::FarFromEave) > getSuction(WindTarget::None)) {
      const auto [low, high] = GetExtents(GetBlocksTogether(structure_.blocks, block, block.GetTopStoreyIndex()));
      depth = std::max(depth, (high - low)[1 - Axis(strip.side)]);
    }
    constexpr float eaves = 2.5f, wide = 5;
    float reach = eaves * eave;
    if (conditions_.code == WindCode::Asce)
      reach = std::min(reach, depth / 2 + panel.overhang);
    else if (depth / eave <= wide)
      return {};
    const float lowest = panel.GetVertex(0).z;
    const float limit = lowest + reach * std::tan(DegreesToRadians(panel.slope));
    const float least = ToInternalLength(1, Metric, Scale::Millimetre);
    return limit < block.GetRidgeElevation() - least ? std::optional(limit) : std::nullopt;
  }

  // Adds loads for the end zone and the interior zone. The end zone lies at the corner from which the wind blows: first
  // at the start of the face, then at its end.
  void AddZones(const WindStrip& strip, WWindSide side, WindTarget direction, WLoadPattern pattern) {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    const float width = GetZoneWidth(strip, side, direction, pattern);
    const bool slopes = Has(strip.target, WindTarget::Roof) && !Has(strip.target, WindTarget::AtticWall);
    // Only horizontal loads relieve the building by suction; uplift doesn't.
    const bool relieves = type_ == WLoadType::WindShear && slopes && pattern == WLoadPattern::A1 &&
                          side == WWindSide::Side1 &&
                          IsWindwardRoofSucked(conditions_.code, block.panels[strip.side].slope);
    // A roof behind a wall has no end zone, since the end zone of that wall may be narrower than the roof's.
    const bool hasEndZone = !Has(direction, BehindWall);
    for (int corner : {0, 1}) {
      const float end = !hasEndZone                   ? GetEndless(corner)
                        : Has(direction, BehindBlock) ? GetEndOfBuilding(strip, corner)
                                                      : GetCorner(strip, block, corner, relieves);
      const float border = end + (corner == 0 ? width : -width);
      for (bool beforeBorder : {true, false}) {
        const auto part = Cut(strip, border, beforeBorder);
        if (part.end - part.start <= CodeUnits(conditions_.code).FromLength(0.001f)) continue;
        const bool endZone = beforeBorder == (corner == 0);
        const WindTarget zone = !endZone      ? WindTarget::InteriorZone
                                : corner == 0 ? WindTarget::EndZone | WindTarget::EndZoneAtStart
                                              : WindTarget::EndZone | WindTarget::EndZoneAtEnd;
        WWindLoad& load = AddToCorner(part, side, direction | zone, pattern, corner);
        load.countedSlope = strip.countedSlope;
        if (strip.opposite && pattern == WLoadPattern::A1)
          load.countedSlope = GetWorstSlope(conditions_, block, strip, load);
        if (strip.facedSlope && Has(direction, BehindBlock)) LimitToFacedSlope(load, *strip.facedSlope);
      }
    }
  }

  // Returns the neighbours at one end of a block whose wall or roof continues the plane of the strip. `relieves`: true
  // if suction on the strip relieves the building. Then all neighbours count that leave the roof no free corner.
  std::vector<const WBlock*> FindContinuations(const WindStrip& strip, const WBlock& block, int corner,
                                               bool relieves = false) const {
    const Side end = GetEndSide(strip.side, corner);
    const float ownEnd = block.GetSideCoordinate(end);
    const auto runsOn = [&](const WBlock* other) {
      const float reach = other->GetSideCoordinate(end);
      if (corner == 0 ? reach >= ownEnd : reach <= ownEnd) return false;
      if (relieves) {  // blocks that cross this one or contain it count too
        const float start = other->GetSideCoordinate(Opposite(end));
        const bool meets = AreEqual(start, ownEnd) || (corner == 0 ? start > ownEnd : start < ownEnd);
        return meets && StandsBesideRoof(*other, *structure_.blocks.GetAt(strip.block), strip.side);
      }
      if (!AreEqual(other->GetSideCoordinate(strip.side), strip.constant)) return false;
      // A neighbour continues a gable end if it has this storey. It continues a wall if its eave is above the
      // middle of the strip. Levels can't decide about walls: the lower half of a wall belongs to the level below,
      // and the neighbour may end at this level.
      if (Has(strip.target, WindTarget::GableEnd)) return other->GetTopStoreyIndex() >= strip.level;
      if (!Has(strip.target, WindTarget::Roof))
        return other->GetEaveElevation() > (strip.GetBottom() + strip.GetTop()) / 2;
      // On a flat roof, the strip on one side represents the whole roof. So the opposite sides must be in line, too.
      const Side far = Opposite(strip.side);
      if (block.IsFlatRoof() && !AreEqual(other->GetSideCoordinate(far), block.GetSideCoordinate(far))) return false;
      return AreEqual(other->GetEaveElevation(), block.GetEaveElevation()) &&
             AreEqual(other->panels[strip.side].slope, block.panels[strip.side].slope);
    };
    std::vector<const WBlock*> found;
    if (relieves)
      std::ranges::copy_if(GetAdjoiningBlocks(structure_.blocks, block, block.GetTopStoreyIndex()),
                           std::back_inserter(found), runsOn);
    else
      std::ranges::copy_if(structure_.blocks.GetSideNeighbours(block, end), std::back_inserter(found), runsOn);
    return found;
  }

  static constexpr float GetEndless(int corner) {
    constexpr float endless = std::numeric_limits<float>::max();
    return corner == 0 ? -endless : endless;
  }

  // Returns the coordinate of the end of the whole building. Roof slopes behind
  // other roofs have an end zone only there.
  float GetEndOfBuilding(const WindStrip& strip, int corner) const {
    std::vector<const WBlock*> blocks;
    std::ranges::copy_if(structure_.blocks, std::back_inserter(blocks),
                         [&](const WBlock* block) { return block->GetTopStoreyIndex() >= strip.level; });
    const auto [low, high] = GetExtents(blocks);
    return (corner == 0 ? low : high)[Axis(strip.side)];
  }

  // Returns the coordinate at which the plane of the strip ends. If neighbours
  // continue the plane, this is beyond the block.
  float GetCorner(const WindStrip& strip, const WBlock& block, int corner, bool relieves) const {
    const WRoofPanel& beside = block.panels[GetEndSide(strip.side, corner)];
    const WBlock::PlanExtent face = block.GetExtentAlong(strip.side);
    float furthest = corner == 0 ? face.start : face.end;
    if (Has(strip.target, WindTarget::Roof) && beside.type == WRoofPanelType::Joined) {
      if (const WBlock* next = FindNextUnderRoof(structure_.blocks, block, beside.side))
        return GetCorner(strip, *next, corner, relieves);
      if (relieves) return GetEndless(corner);
      // The roof continues over neighbouring blocks. So the plane ends where the last of these blocks ends.
      for (const WBlock* over : structure_.blocks.GetSideNeighbours(block, beside.side)) {
        const float reach = over->GetSideCoordinate(beside.side);
        furthest = corner == 0 ? std::min(furthest, reach) : std::max(furthest, reach);
      }
      return furthest;
    }
    for (const WBlock* next : FindContinuations(strip, block, corner, relieves)) {
      const float reach = GetCorner(strip, *next, corner, relieves);
      furthest = corner == 0 ? std::min(furthest, reach) : std::max(furthest, reach);
    }
    return furthest;
  }

  // Leaves out overhangs between blocks whose roofs continue in the same plane.
  WindStrip CutInnerOverhangs(WindStrip strip) const {
    const WBlock& block = *structure_.blocks.GetAt(strip.block);
    if (!Has(strip.target, WindTarget::Roof) || block.IsFlatRoof()) return strip;
    for (const int corner : {0, 1}) {
      const Side end = GetEndSide(strip.side, corner);
      const bool runsOver = block.panels[end].type == WRoofPanelType::Joined;  // the roof continues over a neighbour
      if (FindNextUnderRoof(structure_.blocks, block, end) ||
          (!runsOver && !FindContinuations(strip, block, corner).empty()))
        strip = Cut(strip, block.GetSideCoordinate(end), corner == 1);
    }
    return strip;
  }

  static WindStrip Cut(const WindStrip& strip, float border, bool before) {
    WindStrip part = strip;
    const float at = std::clamp(border, strip.start, strip.end);
    const float share = (at - strip.start) / (strip.end - strip.start);
    (before ? part.end : part.start) = at;
    for (auto [edge, whole] : {std::pair(&part.height, &strip.height), std::pair(&part.base, &strip.base)})
      (*edge)[before ? End : Start] = (*whole)[Start] + ((*whole)[End] - (*whole)[Start]) * share;
    return part;
  }

  WStructure& structure_;
  const WLoadGenerationHistory& selection_;
  const LayoutDesignSettings& settings_;
  bool hips_;  // true: hips have zones of their own
  WindConditions conditions_;
  WDistribution distribution_;
  WLoadType type_ = WLoadType::WindShear;
};

}  // namespace

void MakeMainWindLoads(WStructure& structure, const WLoadGenerationHistory& selection,
                       const LayoutDesignSettings& settings, const RoofWind& roofs) {
  Maker maker(structure, selection, settings, roofs.hipZones);
  const bool pairs = roofs.worstSlopes && settings.IsEnvelope();
  const auto isCut = [&](const WRoofPanel&) { return roofs.uncovered; };
  for (const auto& strips : {FindWallStrips(structure), FindRoofStrips(structure, isCut)})
    for (const WindStrip& strip : pairs ? PairWithOppositeRoofs(structure, strips) : strips) maker.Add(strip);
}

float GetShareBehindWall(const WBlockArray& blocks, const WBlock& block, Side side) {
  const auto stands = [](const WBlock& roof, Side end, bool vertical) {
    const WRoofPanel& panel = roof.panels[end];
    return panel.type != WRoofPanelType::Joined && panel.IsVertical() == vertical;
  };
  const Side opposite = Opposite(side);
  const WBlock& last = FindLastUnderRoof(blocks, block, opposite);
  if (!stands(block, side, false) || !stands(last, opposite, true)) return 0;
  const FaceOutline wall = GetOutline(last.panels[opposite]);
  const auto getArea = [&](const std::vector<FaceOutline>& covers) {
    float area = 0;
    for (const FaceSlice& part : CutAway(wall, covers))
      area += (part.end - part.start) * (part.high[0] + part.high[1] - part.low[0] - part.low[1]) / 2;
    return area;
  };
  const float whole = getArea({});
  return whole > 0 ? getArea(FindRoofsAgainst(blocks, last.panels[opposite])) / whole : 0;
}

bool HasHipZones(const WStructure& structure) {
  return std::ranges::any_of(structure.loads, [](const WLoad* load) {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    return wind && Has(wind->target, HipRoof);
  });
}

void MakeRoofUplift(WStructure& structure, const WLoadGenerationHistory& selection,
                    const LayoutDesignSettings& settings, bool uncoveredRoofs) {
  Maker maker(structure, selection, settings, false);
  for (const WindStrip& strip : FindRoofStrips(structure, [=](const WRoofPanel&) { return uncoveredRoofs; }))
    maker.AddUplift(strip);
  for (const WindStrip& strip : FindFlatRoofs(structure)) maker.AddUplift(strip);
}

void MakeCladdingLoads(WStructure& structure, const WLoadGenerationHistory& selection, float area) {
  for (const WindStrip& wall : FindWalls(structure)) {
    for (WWindSide side : sides) {
      if (!selection.IsSelected(WLoadType::WindCladding, wall.level, static_cast<int>(wall.side), side)) continue;
      auto load = MakeLoad(structure, wall, side, side == WWindSide::Side1 ? WindTarget::Windward : WindTarget::Leeward,
                           WDistribution::Area);
      load->SetLoadType(WLoadType::WindCladding);
      load->SetWindMethod(structure.site.wind.method);
      if (area > 0)
        load->SetArea(area);
      else
        load->SetArea(IsUSA() ? ToInternalArea(10, Imperial, Scale::Foot) : ToInternalArea(1, Metric, Scale::Metre));
      structure.loads.Add(std::move(load));
    }
  }
}

WindSurface GetWindSurface(const WWindLoad& load) {
  if (Has(load.target, WindTarget::GableEnd)) return WindSurface::GableEnds;
  return Has(load.target, WindTarget::Roof) ? WindSurface::Roofs : WindSurface::Walls;
}
