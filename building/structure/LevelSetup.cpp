#include "building/structure/LevelSetup.h"

#include <algorithm>
#include <array>
#include <functional>

#include "building/lines/LineQueries.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/LostOpenings.h"
#include "building/structure/NewWalls.h"
#include "building/structure/Restraints.h"
#include "building/walls/WallConstruction.h"
#include "building/walls/WallQueries.h"
#include "common/geometry/PlanSegments.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

struct Stretch {
  float from, to;
};

void Subtract(std::vector<Stretch>& stretches, float from, float to, float tolerance) {
  std::vector<Stretch> left;
  for (const Stretch& each : stretches) {
    if (from > each.from + tolerance) left.push_back({each.from, std::min(from, each.to)});
    if (to < each.to - tolerance) left.push_back({std::max(to, each.from), each.to});
  }
  std::erase_if(left, [&](const Stretch& each) { return each.to - each.from <= tolerance; });
  stretches = left;
}

// Returns the greatest usual height of a storey. A higher top storey gets the same walls as the storeys below it.
float GetUsualHeight() {
  return ToInternalLength(3600, Metric, Scale::Millimetre);
}

const WShearWall& ChooseModel(const WBlock& block, int level, const WallModels& models) {
  const bool usual = block.storeys.at(level - 1).height < GetUsualHeight() + DefaultTolerance;
  return models.topStorey && level >= block.GetTopStoreyIndex() && usual ? *models.topStorey : models.exterior;
}

// A part of a level's outline, and the block that lies behind it.
struct OuterSide {
  int block;
  Side side;
  float plane;
  Stretch stretch;
};

constexpr int Outside = -1;
using BlockFinder = std::function<int(const WPoint&)>;  // returns the block at a point, or Outside

// Returns the outline of the area in which `findBlock` finds blocks. `places`: all x and y
// coordinates at which the outline may have a corner.
std::vector<OuterSide> FindOutline(std::array<std::vector<float>, 2> places, const BlockFinder& findBlock) {
  for (std::vector<float>& each : places) {
    std::ranges::sort(each);
    const auto [from, to] =
        std::ranges::unique(each, [](float one, float next) { return next - one <= GetPlanResolution(); });
    each.erase(from, to);
  }
  // The coordinates divide the plan into fields. Everything around these fields is outside.
  const auto count = [&](int axis) { return std::max(static_cast<int>(places[axis].size()) - 1, 0); };
  std::vector<int> blocks;
  for (int row = 0; row < count(1); ++row)
    for (int column = 0; column < count(0); ++column)
      blocks.push_back(
          findBlock({(places[0][column] + places[0][column + 1]) / 2, (places[1][row] + places[1][row + 1]) / 2}));
  const auto getBlock = [&](const std::array<int, 2>& field) {
    const auto& [column, row] = field;
    const bool known = column >= 0 && column < count(0) && row >= 0 && row < count(1);
    return known ? blocks[row * count(0) + column] : Outside;
  };
  std::vector<OuterSide> outline;
  for (const Side side : Sides) {
    const int along = Axis(side), across = 1 - along;
    for (int line = 0; line < count(across); ++line) {
      for (int i = 0; i < count(along); ++i) {
        std::array<int, 2> field{};
        field[along] = i;
        field[across] = line;
        const int block = getBlock(field);
        field[across] += Sign(side) > 0 ? 1 : -1;
        if (block == Outside || getBlock(field) != Outside) continue;
        const float plane = places[across][Sign(side) > 0 ? line + 1 : line], from = places[along][i],
                    to = places[along][i + 1];
        OuterSide* last = outline.empty() ? nullptr : &outline.back();
        if (last && last->block == block && last->side == side && last->plane == plane && last->stretch.to == from)
          last->stretch.to = to;
        else
          outline.push_back({block, side, plane, {from, to}});
      }
    }
  }
  std::ranges::stable_sort(outline, {}, [](const OuterSide& each) { return std::pair(each.block, each.side); });
  return outline;
}

std::array<std::vector<float>, 2> GetSidesOfBlocks(const WBlockArray& blocks) {
  std::array<std::vector<float>, 2> places;
  for (const WBlock* block : blocks)
    for (const Side side : Sides) places[1 - Axis(side)].push_back(block->GetSideCoordinate(side));
  return places;
}

// Adds an exterior wall and returns it, or null if there is no room for it.
WShearWall* AddOuterWall(WStructure& structure, int level, const OuterSide& place, const WallModels& models) {
  const auto at = [&](float along) {
    return Axis(place.side) == 0 ? WPoint(along, place.plane) : WPoint(place.plane, along);
  };
  const int made = AddWall(structure, level, at(place.stretch.from), at(place.stretch.to),
                           ChooseModel(*structure.blocks.GetAt(place.block), level, models));
  if (made == -1) return nullptr;
  WShearWall& wall = *structure.walls.GetAt(made);
  wall.interior = WFrameInterior::Exterior;
  wall.blockIndex = place.block;
  wall.faceIndex = place.side;
  return &wall;
}

}  // namespace

void SetUpLevel(WStructure& structure, int level, const WallModels& models) {
  const WBlockArray& blocks = structure.blocks;
  const auto findBlock = [&](const WPoint& at) { return blocks.IndexOf(blocks.FindAtPoint(at, 0, level)); };
  for (const OuterSide& place : FindOutline(GetSidesOfBlocks(blocks), findBlock))
    AddOuterWall(structure, level, place, models);
}

int GetHighestLevelWithWalls(const WStructure& structure) {
  int highest = 0;
  for (const WShearWall* wall : structure.walls) highest = std::max(highest, wall->level);
  return highest;
}

// Functions that copy a level to the one above.

namespace {

class LevelCopy {
 public:
  LevelCopy(WStructure& structure, int from, int to, const WallModels& models, UnfitOpenings& unfit)
      : structure_(structure), from_(from), to_(to), models_(models), unfit_(unfit), below_(GetExteriorWalls(from)) {}

  int CopyWall(int source) {
    const WShearWall& below = *structure_.walls.GetAt(source);
    const int made = AddWall(structure_, to_, below.GetLowEnd(), below.GetHighEnd(), ChooseModelAbove(below));
    if (made == -1) return -1;
    WShearWall& wall = *structure_.walls.GetAt(made);
    wall.interior = below.interior;
    wall.blockIndex = below.blockIndex;
    wall.faceIndex = below.faceIndex;
    for (int end : {0, 1}) {
      // The copy keeps its own hold-downs if only one of the two walls is a proprietary
      // wall, whose anchors belong to the product.
      if (wall.IsProprietary() != below.IsProprietary()) break;
      wall.ends[end].holddown = below.ends[end].holddown;
      wall.ends[end].restraint = below.ends[end].restraint;
      wall.ends[end].tiedownComponents = below.ends[end].tiedownComponents;
    }
    for (const WOpening& opening : below.openings) CopyOpening(opening, below, wall);
    FitRestraintsToLevel(structure_, wall);
    return made;
  }

  void CopyAll() {
    for (const int wall : below_) CopyWall(wall);
  }

  // Copies the outer walls where some blocks end below this level. Walls are copied as far as they enclose the higher
  // blocks, and new ones close the gaps between them.
  void CopyAroundHigherBlocks() {
    std::vector<OuterSide> open = FindOutline(GetCorners(), [&](const WPoint& at) { return FindHigherBlock(at); });
    for (const int index : below_) {
      std::vector<Stretch> beside{{structure_.walls.GetAt(index)->GetStart(), structure_.walls.GetAt(index)->GetEnd()}};
      const float start = beside[0].from, end = beside[0].to;
      int block = -1;
      std::vector<OuterSide> left;
      for (const OuterSide& side : open) {
        std::vector<Stretch> rest{side.stretch};
        if (IsOn(*structure_.walls.GetAt(index), side)) {
          Subtract(beside, side.stretch.from, side.stretch.to, GetPlanResolution());
          Subtract(rest, start, end, GetPlanResolution());
          if (side.stretch.from < end && side.stretch.to > start) block = side.block;
        }
        for (const Stretch& each : rest) left.push_back({side.block, side.side, side.plane, each});
      }
      if (block == -1) continue;
      open = std::move(left);
      CopyWallWithout(index, beside, block);
    }
    for (const OuterSide& place : open) CloseOutline(place);
  }

  // Copies an interior wall as far as the building continues on both sides of it. Where it continues on one
  // side only, an exterior wall stands above.
  void CopyInteriorWall(int source) {
    const WShearWall& wall = *structure_.walls.GetAt(source);
    const int axis = wall.GetAlongAxis();
    const WPoint low = wall.GetLowEnd(), direction = wall.GetBaseDirection();
    const WPoint toFace = WPoint(-direction.y, direction.x) *
                          (std::max(wall.GetStudDepth(), GetPlanTolerance()) / direction.GetPlanLength());
    std::vector<float> places{wall.GetStart(), wall.GetEnd()};  // coordinates along the wall at which the copy may end
    const std::array<std::vector<float>, 2> corners = GetCorners();
    for (const int other : {0, 1})
      for (const float corner : corners[other]) {
        if (std::abs(direction[other]) <= GetPlanResolution()) continue;
        const float place = low[axis] + (corner - low[other]) * direction[axis] / direction[other];
        if (place > wall.GetStart() && place < wall.GetEnd()) places.push_back(place);
      }
    std::ranges::sort(places);
    std::vector<Stretch> cuts;
    int block = Outside;
    for (size_t i = 1; i < places.size(); ++i) {
      const Stretch stretch{places[i - 1], places[i]};
      if (stretch.to - stretch.from <= GetPlanResolution()) continue;
      const WPoint middle = low + direction * (((stretch.from + stretch.to) / 2 - low[axis]) / direction[axis]);
      const int above = FindHigherBlock(middle + toFace);
      if (above != Outside && FindHigherBlock(middle - toFace) != Outside)
        block = above;
      else if (!cuts.empty() && stretch.from - cuts.back().to <= GetPlanResolution())
        cuts.back().to = stretch.to;
      else
        cuts.push_back(stretch);
    }
    if (block != Outside) CopyWallWithout(source, cuts, block);
  }

 private:
  // Returns the wall that gives the wall above `below` its construction. This is `below` itself, except on the highest
  // storey, which may have a model of its own, and above a proprietary wall. That may be the concrete wall of a
  // basement, whose strength the next storey doesn't have.
  const WShearWall& ChooseModelAbove(const WShearWall& below) const {
    if (below.IsProprietary() && below.IsInterior())
      return below.GetOrientation() == WLineOrientation::Skew ? models_.skew : models_.interior;
    const WBlock* block = structure_.blocks[below.blockIndex];
    const bool asModel = block && Reaches(*block) && !below.IsInterior() && below.type != WallType::NotShearWall;
    const WShearWall& model = asModel ? ChooseModel(*block, to_, models_) : models_.exterior;
    return &model == &models_.exterior && !below.IsProprietary() ? below : model;
  }

  // Adds an exterior wall where no wall of the level below can be copied, as above the roof of a lower wing. Walls of
  // the highest storey may have a model of their own. All others are built like the walls below.
  void CloseOutline(const OuterSide& place) {
    const WShearWall& model = ChooseModel(*structure_.blocks.GetAt(place.block), to_, models_);
    WShearWall* made = AddOuterWall(structure_, to_, place, models_);
    if (!made || &model != &models_.exterior) return;
    if (const WShearWall* below = FindWallToFollow(place)) TakeMaterials(*made, *below);
  }

  // Returns the exterior shear wall below whose materials a new wall gets: the nearest one on the same shear line, or
  // else the first one of the same block. Returns null if there is none.
  const WShearWall* FindWallToFollow(const OuterSide& place) const {
    const auto isOnLine = [&](int wall) {
      if (IsOn(*structure_.walls.GetAt(wall), place)) return true;
      const int line = FindLineOfWall(structure_.lines, wall);
      return line != -1 && structure_.walls.GetAt(wall)->GetAlongAxis() == Axis(place.side) &&
             GetDistance(structure_.lines[line], place.plane) <= GetPlanResolution();
    };
    const WShearWall *onLine = nullptr, *ofBlock = nullptr;
    const auto getDistance = [&](const WShearWall& wall) {
      return std::max(wall.GetStart() - place.stretch.to, place.stretch.from - wall.GetEnd());
    };
    for (const int index : below_) {
      const WShearWall& wall = *structure_.walls.GetAt(index);
      if (!wall.IsShearWall() || wall.IsProprietary()) continue;
      if (isOnLine(index) && (!onLine || getDistance(wall) < getDistance(*onLine))) onLine = &wall;
      if (!ofBlock && wall.blockIndex == place.block) ofBlock = &wall;
    }
    return onLine ? onLine : ofBlock;
  }

  // Returns all x and y coordinates at which the outline may have a corner.
  std::array<std::vector<float>, 2> GetCorners() const {
    std::array<std::vector<float>, 2> places = GetSidesOfBlocks(structure_.blocks);
    for (const int index : below_) {
      const WShearWall& wall = *structure_.walls.GetAt(index);
      const int along = wall.GetAlongAxis();
      places[1 - along].push_back(wall.GetPlaneCoordinate());
      places[along].insert(places[along].end(), {wall.GetStart(), wall.GetEnd()});
    }
    return places;
  }

  // Copies a wall without the stretches `cuts`. `block`: the block of the copy, if
  // the wall's own block ends below this level.
  void CopyWallWithout(int source, const std::vector<Stretch>& cuts, int block) {
    const int made = CopyWall(source);
    if (made == -1) return;
    WShearWall& wall = *structure_.walls.GetAt(made);
    const WBlock* own = structure_.blocks[wall.blockIndex];
    if (own ? !Reaches(*own) : !wall.IsInterior()) wall.blockIndex = block;
    for (int opening = static_cast<int>(wall.openings.size()) - 1; opening >= 0; --opening)
      KeepWithin(wall, opening, cuts, *structure_.walls.GetAt(source));
    for (auto each = cuts.rbegin(); each != cuts.rend(); ++each) CutFromWall(structure_, made, each->from, each->to);
  }

  // Copies an opening to the same height above the bottom of its wall. The opening gets
  // lower if the upper wall has no room for it.
  void CopyOpening(const WOpening& opening, const WShearWall& below, WShearWall& wall) {
    const float bottom = wall.GetBaseElevation() + opening.GetBottomOffset(below);
    const float top = bottom + opening.GetHeight(WHeightOf::Higher),
                highest = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
    WPoint from = opening.GetLowEnd(), to = opening.GetHighEnd();
    from.z = bottom;
    to.z = std::min(top, highest);
    if (const auto added = wall.AddOpening(from, to, opening.sides, below.IsFilledBy(opening))) {
      wall.openings[*added].excluded = opening.excluded;
    } else {
      TellLost(below, opening);
    }
  }

  void TellLost(const WShearWall& wall, const WOpening& opening) {
    const int index = static_cast<int>(&opening - wall.openings.data());
    AppendToList(unfit_.lost, DescribeOpening(wall, index, to_));
  }

  // Shortens an opening that extends beyond the remaining part of its wall. If the opening were left out, the wall
  // would seem too strong. `below`: the original wall, since the copy has no name yet.
  void KeepWithin(WShearWall& wall, int index, const std::vector<Stretch>& cuts, const WShearWall& below) {
    const WOpening whole = wall.openings[static_cast<size_t>(index)];
    if (std::ranges::none_of(cuts, [&](const Stretch& cut) { return IsCutThrough(whole, cut); })) return;
    const std::string name = DescribeOpening(below, index, to_);
    std::vector<Stretch> left{{whole.GetStart(), whole.GetEnd()}};
    for (const Stretch& cut : cuts) Subtract(left, cut.from, cut.to, GetPlanResolution());
    wall.openings.erase(wall.openings.begin() + index);
    bool kept = false;
    for (const Stretch& part : left) {
      WPoint from = whole.GetLowEnd(), to = whole.GetHighEnd(true);
      from[wall.GetAlongAxis()] = part.from;
      to[wall.GetAlongAxis()] = part.to;
      if (const auto added = wall.AddOpening(from, to, whole.sides, /*mayFill=*/true)) {
        wall.openings[static_cast<size_t>(*added)].excluded = whole.excluded;
        kept = true;
      }
    }
    std::string& told = kept ? unfit_.narrowed : unfit_.lost;
    AppendToList(told, name);
  }

  static bool IsCutThrough(const WOpening& opening, const Stretch& cut) {
    const auto isInside = [&](float place) {
      return place > opening.GetStart() + GetPlanResolution() && place < opening.GetEnd() - GetPlanResolution();
    };
    return isInside(cut.from) || isInside(cut.to);
  }

  std::vector<int> GetExteriorWalls(int level) const {
    return structure_.walls.MatchIndices(
        [&](const WShearWall& wall) { return wall.level == level && !wall.IsInterior(); });
  }

  bool Reaches(const WBlock& block) const { return block.GetTopStoreyIndex() >= to_; }

  static bool IsOn(const WShearWall& wall, const OuterSide& side) {
    return wall.GetAlongAxis() == Axis(side.side) &&
           AreEqual(wall.GetPlaneCoordinate(), side.plane, GetPlanResolution());
  }

  // Returns the block that continues above a point within the walls below, or Outside. Walls may have been moved away
  // from their blocks: an area outside all blocks belongs to the nearest one.
  int FindHigherBlock(const WPoint& at) const {
    const auto isBeside = [&](int index) {
      const WShearWall& wall = *structure_.walls.GetAt(index);
      return wall.GetOrientation() == WLineOrientation::ConstantX && wall.GetPlaneCoordinate() > at.x &&
             wall.GetStart() < at.y && wall.GetEnd() > at.y;
    };
    if (std::ranges::count_if(below_, isBeside) % 2 == 0) return Outside;
    int nearest = Outside;
    std::pair<float, bool> least;
    for (int i = 0; i < structure_.blocks.GetSize(); ++i) {
      const WBlock& block = *structure_.blocks.GetAt(i);
      if (block.GetTopStoreyIndex() < from_) continue;
      const WPoint low = block.GetLow(), high = block.GetHigh();
      const float distance = std::max({low.x - at.x, at.x - high.x, low.y - at.y, at.y - high.y, 0.0f});
      const std::pair now(distance, !Reaches(block));
      if (nearest == Outside || now < least) nearest = i, least = now;
    }
    return nearest == Outside || least.second ? Outside : nearest;
  }

  WStructure& structure_;
  const int from_, to_;
  const WallModels& models_;
  UnfitOpenings& unfit_;
  const std::vector<int> below_;
};

bool DoAllBlocksReach(const WStructure& structure, int level) {
  return std::ranges::all_of(structure.blocks,
                             [&](const WBlock* block) { return block->GetTopStoreyIndex() >= level; });
}

void CopyBeamsUp(WStructure& structure, int from, int to) {
  const float offset = GetCeilingElevation(structure, to) - GetCeilingElevation(structure, from);
  const int count = structure.beams.GetSize();
  for (int i = 0; i < count; ++i) {
    if (structure.beams.GetAt(i)->data.level != from) continue;
    const WMember& below = *structure.beams.GetAt(i);
    WMember& beam = *structure.beams.AddCopy(below);
    static_cast<WLine&>(beam) =
        WLine(below.GetPoint1() + WPoint(0, 0, offset), below.GetPoint2() + WPoint(0, 0, offset));
    beam.data.level = to;
  }
}

}  // namespace

UnfitOpenings CopyLevelUp(WStructure& structure, int from, int to, const WallModels& models) {
  UnfitOpenings unfit;
  const bool allReach = DoAllBlocksReach(structure, to);
  const std::vector<int> inner =
      structure.walls.MatchIndices([&](const WShearWall& wall) { return wall.level == from && wall.IsInterior(); });
  for (int level = from + 1; level <= to; ++level) {
    LevelCopy copy(structure, from, level, models, unfit);
    DoAllBlocksReach(structure, level) ? copy.CopyAll() : copy.CopyAroundHigherBlocks();
    for (const int wall : inner)
      DoAllBlocksReach(structure, level) ? void(copy.CopyWall(wall)) : copy.CopyInteriorWall(wall);
    if (allReach) CopyBeamsUp(structure, from, level);
  }
  return unfit;
}

std::string NameWallsWithoutUpperOne(const WStructure& structure, int level) {
  std::string names;
  for (const WShearWall* wall : structure.walls) {
    if (wall->level != level || !wall->IsInterior()) continue;
    const WPoint middle = wall->GetBaseLine().GetPointAtPlanDistance(wall->GetLength() / 2);
    const bool goesOn = structure.blocks.FindAtPoint(middle, GetPlanResolution(), level + 1);
    const auto standsOver = [&](const WShearWall* other) {
      return other->level == level + 1 && IsOnSegment(middle, {other->GetLowEnd(), other->GetHighEnd()});
    };
    if (goesOn && std::ranges::none_of(structure.walls, standsOver)) AppendName(names, wall->GetBaseName());
  }
  return names;
}

std::string HoldAllSegmentsBelow(WStructure& structure, int level) {
  std::string names;
  for (WShearWall* wall : structure.walls) {
    if (wall->level >= level || !wall->IsShearWall() || wall->IsProprietary() ||
        wall->holddownArrangement <= HolddownArrangement::AllSegments)
      continue;
    WallConstruction held = GetConstruction(*wall);
    held.holddownArrangement = HolddownArrangement::AllSegments;
    SetConstruction(*wall, held);
    AppendName(names, wall->GetBaseName());
  }
  return names;
}

void CopyJoistAreasUp(WStructure& structure, int from, int to) {
  const int count = structure.joistAreas.GetSize(), highest = std::min(to, structure.GetLevelCount() - 1);
  if (!DoAllBlocksReach(structure, highest)) return;
  for (int level = from + 1; level <= highest; ++level) {
    const WStorey& storey = structure.GetStorey(level);
    // The joists reach up to the floor of the level above.
    const float floor = storey.elevation + storey.height + structure.storeys[level].floorDepth;
    for (int i = 0; i < count; ++i) {
      if (structure.joistAreas.GetAt(i)->level != from) continue;
      WDiaphragm& area = AddNamed(structure.joistAreas, std::make_unique<WDiaphragm>(*structure.joistAreas.GetAt(i)));
      WPointArray points = area.GetPoints();
      for (WPoint& point : points) point.z = floor;
      area.SetPoints(points, structure.points);
      area.level = level;
      area.UpdateFramingMembers();
    }
  }
}
