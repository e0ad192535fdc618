#include "building/structure/LevelSetup.h"

#include <algorithm>
#include <cmath>

#include "building/blocks/BlockPieces.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LostOpenings.h"
#include "building/structure/NewWalls.h"
#include "building/structure/Restraints.h"
#include "building/walls/WallQueries.h"
#include "common/geometry/PlanSegments.h"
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

// Walls up to this height take the model of the top storey.
float GetUsualHeight() {
  return ToInternalLength(3600, Metric, Scale::Millimetre);
}

const WShearWall& ChooseModel(const WBlock& block, int level, const WallModels& models) {
  const bool usual = block.storeys.at(level - 1).height < GetUsualHeight() + DefaultTolerance;
  return models.topStorey && level >= block.GetTopStoreyIndex() && usual ? *models.topStorey : models.exterior;
}

// What of a block's side is an outer edge of the building. Where two blocks have a side in line, the first one keeps
// it.
std::vector<Stretch> GetOuterStretches(const WBlockArray& blocks, int block, int side, int level) {
  const WBlock& own = *blocks[block];
  const float tolerance = std::max(own.GetVertex(1).GetResolution(), own.GetVertex(3).GetResolution());
  const int low = side % 2 == 0 ? 3 : 2, high = WBlock::GetOppositeSide(low);
  const float plane = own.GetSideCoordinate(side);
  std::vector<Stretch> stretches{{own.GetSideCoordinate(low), own.GetSideCoordinate(high)}};
  for (int i = 0; i < blocks.GetSize(); ++i) {
    const WBlock& other = *blocks[i];
    if (i == block || other.GetTopStoreyIndex() < level) continue;
    const int across = side % 2 == 0 ? 2 : 3;  // the other's low side parallel to this one
    const float otherLow = other.GetSideCoordinate(across),
                otherHigh = other.GetSideCoordinate(WBlock::GetOppositeSide(across));
    const bool inLine = std::abs(other.GetSideCoordinate(side) - plane) <= tolerance;
    const bool within = plane > otherLow - tolerance && plane < otherHigh + tolerance;
    if (inLine ? i < block : within)
      Subtract(stretches, other.GetSideCoordinate(low), other.GetSideCoordinate(high), tolerance);
  }
  return stretches;
}

WPoint MakePlanPoint(int side, float plane, float along) {
  return side % 2 == 0 ? WPoint(along, plane) : WPoint(plane, along);
}

// A part of the outline that the blocks of a level make.
struct OuterSide {
  int block, side;
  Stretch stretch;
};

std::vector<OuterSide> GetOutline(const WBlockArray& blocks, int level) {
  std::vector<OuterSide> outline;
  for (int block = 0; block < blocks.GetSize(); ++block)
    for (int side = 0; side < 4 && blocks[block]->GetTopStoreyIndex() >= level; ++side)
      for (const Stretch& each : GetOuterStretches(blocks, block, side, level)) outline.push_back({block, side, each});
  return outline;
}

void AddOuterWall(WStructure& structure, int level, const OuterSide& place, const WallModels& models) {
  const WBlock& block = *structure.blocks[place.block];
  const float plane = block.GetSideCoordinate(place.side);
  const int made = AddWall(structure, level, MakePlanPoint(place.side, plane, place.stretch.from),
                           MakePlanPoint(place.side, plane, place.stretch.to), ChooseModel(block, level, models));
  if (made == -1) return;
  WShearWall& wall = *structure.walls[made];
  wall.interior = WFrameInterior::Exterior;
  wall.blockIndex = place.block;
  wall.faceIndex = static_cast<WFaceIndex>(place.side);
}

}  // namespace

void SetUpLevel(WStructure& structure, int level, const WallModels& models) {
  for (const OuterSide& place : GetOutline(structure.blocks, level)) AddOuterWall(structure, level, place, models);
}

int GetHighestLevelWithWalls(const WStructure& structure) {
  int highest = 0;
  for (const WShearWall* wall : structure.walls) highest = std::max(highest, wall->level);
  return highest;
}

// --- one level up ---

namespace {

class LevelCopy {
 public:
  LevelCopy(WStructure& structure, int from, int to, const WallModels& models, UnfitOpenings& unfit)
      : structure_(structure), from_(from), to_(to), models_(models), unfit_(unfit) {}

  void CopyWall(int source, const WShearWall& model) {
    const WShearWall& below = *structure_.walls[source];
    const int made = AddWall(structure_, to_, below.GetLowEnd(), below.GetHighEnd(), model);
    if (made == -1) return;
    WShearWall& wall = *structure_.walls[made];
    wall.interior = below.interior;
    wall.blockIndex = below.blockIndex;
    wall.faceIndex = below.faceIndex;
    for (int end : {0, 1}) {
      wall.ends[end].holddown = below.ends[end].holddown;
      wall.ends[end].restraint = below.ends[end].restraint;
      wall.ends[end].tiedownComponents = below.ends[end].tiedownComponents;
    }
    for (const WOpening& opening : below.openings) CopyOpening(opening, below, wall);
    FitRestraintsToLevel(structure_, wall);
  }

  // Where walls were moved off the outline of the blocks, the ends of exterior walls that no other one meets are joined
  // in pairs, as the lower blocks lie between them: those of one house first, for another one may stand on the far side
  // of a low block.
  void CloseOutline() {
    if (CloseAlongBlocks()) return;
    std::vector<OpenEnd> open = FindOpenEnds();
    for (const bool ofOneHouse : {true, false}) {
      for (size_t i = 0; i < open.size();) {
        const OpenEnd start = open[i];
        const auto end = FindNextEnd(start, open, ofOneHouse);
        if (end == open.end()) {
          ++i;
          continue;
        }
        Close(start.at, end->at);
        open.erase(end);
        std::erase_if(open, [&](const OpenEnd& each) { return each.at == start.at; });
        i = 0;
      }
    }
  }

 private:
  struct OpenEnd {
    WPoint at;
    int block;  // of the wall that ends there
  };

  // What the walls leave open of the outline; false where some stand elsewhere.
  bool CloseAlongBlocks() {
    const std::vector<int> walls = GetExteriorWalls(to_);
    std::vector<OuterSide> open;
    float surplus = 0;
    for (const int wall : walls) surplus += structure_.walls[wall]->GetLength();
    for (const OuterSide& place : GetOutline(structure_.blocks, to_)) {
      std::vector<Stretch> left{place.stretch};
      for (const int index : walls) {
        const WShearWall& wall = *structure_.walls[index];
        if (wall.GetAlongAxis() == place.side % 2 && wall.GetOrientation() != WLineOrientation::Skew &&
            AreEqual(wall.GetPlaneCoordinate(), structure_.blocks[place.block]->GetSideCoordinate(place.side),
                     GetPlanResolution()))
          Subtract(left, wall.GetStart(), wall.GetEnd(), GetPlanResolution());
      }
      surplus -= place.stretch.to - place.stretch.from;
      for (const Stretch& each : left) {
        surplus += each.to - each.from;
        open.push_back({place.block, place.side, each});
      }
    }
    if (std::abs(surplus) > GetPlanTolerance()) return false;
    for (const OuterSide& place : open) AddOuterWall(structure_, to_, place, models_);
    return true;
  }

  // As high above its wall's bottom as below; lower where the wall is.
  void CopyOpening(const WOpening& opening, const WShearWall& below, WShearWall& wall) {
    const float bottom = wall.GetBaseElevation() + opening.GetBottomOffset(below);
    const float top = bottom + opening.GetHeight(WHeightOf::Higher),
                highest = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
    WPoint from = opening.GetLowEnd(), to = opening.GetHighEnd();
    from.z = bottom;
    to.z = std::min(top, highest);
    if (const auto added = wall.AddOpening(from, to, opening.sides)) {
      wall.openings[*added].excluded = opening.excluded;
      if (top > highest + GetPlanResolution()) ++unfit_.lowered;
    } else {
      const int index = static_cast<int>(&opening - below.openings.data());
      unfit_.lost += (unfit_.lost.empty() ? "" : ", ") + DescribeOpening(below, index, wall.level);
    }
  }

  std::vector<int> GetExteriorWalls(int level) const {
    return structure_.walls.MatchIndices(
        [&](const WShearWall& wall) { return wall.level == level && !wall.IsInterior(); });
  }

  std::vector<OpenEnd> FindOpenEnds() const {
    std::vector<OpenEnd> ends, open;
    for (int wall : GetExteriorWalls(to_)) {
      ends.push_back({structure_.walls[wall]->GetLowEnd().InPlan(), structure_.walls[wall]->blockIndex});
      ends.push_back({structure_.walls[wall]->GetHighEnd().InPlan(), structure_.walls[wall]->blockIndex});
    }
    for (const OpenEnd& end : ends)
      if (std::ranges::count(ends, end.at, &OpenEnd::at) == 1) open.push_back(end);
    return open;
  }

  bool AreOneHouse(int block, int other) const {
    if (block == other || !structure_.blocks[block]) return block == other;
    return std::ranges::count(GetJoinedBlocks(structure_.blocks, *structure_.blocks[block], to_),
                              structure_.blocks[other]) > 0;
  }

  // The first one on the way along the walls below, that begins where they did not go up.
  std::vector<OpenEnd>::iterator FindNextEnd(const OpenEnd& start, std::vector<OpenEnd>& open, bool ofOneHouse) const {
    std::vector<int> left = GetExteriorWalls(from_);
    std::erase_if(left, [&](int wall) {
      const WShearWall& below = *structure_.walls[wall];
      return (below.GetLowEnd().IsEqualInPlan(start.at) || below.GetHighEnd().IsEqualInPlan(start.at)) &&
             HasCopy(below);
    });
    for (WPoint at = start.at;;) {
      const auto next = std::ranges::find_if(left, [&](int wall) {
        return structure_.walls[wall]->GetLowEnd().IsEqualInPlan(at) ||
               structure_.walls[wall]->GetHighEnd().IsEqualInPlan(at);
      });
      if (next == left.end()) return open.end();
      const WShearWall& wall = *structure_.walls[*next];
      at = wall.GetLowEnd().IsEqualInPlan(at) ? wall.GetHighEnd() : wall.GetLowEnd();
      left.erase(next);
      const auto end = std::ranges::find_if(open, [&](const OpenEnd& each) {
        return at.IsEqualInPlan(each.at) && !each.at.IsEqualInPlan(start.at) &&
               (!ofOneHouse || AreOneHouse(start.block, each.block));
      });
      if (end != open.end()) return end;
    }
  }

  bool HasCopy(const WShearWall& below) const {
    return structure_.walls.FindMatch([&](const WShearWall& wall) {
      return wall.level == to_ && wall.GetLowEnd().IsEqualInPlan(below.GetLowEnd()) &&
             wall.GetHighEnd().IsEqualInPlan(below.GetHighEnd());
    });
  }

  // One wall, or two round a corner: the wall that ends at the start goes on to there, unless another one stands there.
  void Close(const WPoint& start, const WPoint& end) {
    if (start.GetOrientation(end) != WLineOrientation::Skew) return AddBetween(start, end);
    const WShearWall* ending = structure_.walls.FindMatch([&](const WShearWall& wall) {
      return wall.level == to_ && !wall.IsInterior() && WallWhere::HasCornerAt(start, -1)(wall);
    });
    const bool alongX = ending && ending->GetOrientation() == WLineOrientation::ConstantY;
    WPoint corner = alongX ? WPoint(end.x, start.y) : WPoint(start.x, end.y);
    const bool taken = structure_.walls.FindMatch([&](const WShearWall& wall) {
      return wall.level == to_ &&
             (wall.IsPointOn(corner, 0) || Covers(wall, corner, start) || Covers(wall, corner, end));
    });
    if (taken) corner = alongX ? WPoint(start.x, end.y) : WPoint(end.x, start.y);
    AddBetween(start, corner);
    AddBetween(corner, end);
  }
  static bool Covers(const WShearWall& wall, const WPoint& from, const WPoint& to) {
    const WWallContact contact = wall.LocateSegment(from, to);
    return contact == WWallContact::SameEnds || contact == WWallContact::OnWall ||
           contact == WWallContact::Overlapping || contact == WWallContact::OnWallFirstAtCorner ||
           contact == WWallContact::OnWallSecondAtCorner;
  }

  void AddBetween(const WPoint& from, const WPoint& to) {
    const int block = FindBlock(from, to);
    const WShearWall& model = block == -1 ? models_.exterior : ChooseModel(*structure_.blocks[block], to_, models_);
    const int made = AddWall(structure_, to_, from, to, model);
    if (made == -1) return;
    WShearWall& wall = *structure_.walls[made];
    wall.interior = WFrameInterior::Exterior;
    wall.blockIndex = block;
    wall.faceIndex = block == -1 ? WFaceIndex::None : FindSide(*structure_.blocks[block], wall);
  }

  int FindBlock(const WPoint& from, const WPoint& to) const {
    const float tolerance = std::max(from.GetResolution(), to.GetResolution());
    const auto atFrom = structure_.blocks.FindAllAtPoint(from, tolerance, to_);
    const auto atTo = structure_.blocks.FindAllAtPoint(to, tolerance, to_);
    for (const WBlock* block : atFrom)
      if (std::ranges::count(atTo, block)) return structure_.blocks.IndexOf(block);
    const auto& either = atFrom.empty() ? atTo : atFrom;
    return either.empty() ? -1 : structure_.blocks.IndexOf(either.front());
  }

  static WFaceIndex FindSide(const WBlock& block, const WShearWall& wall) {
    const int high = wall.GetOrientation() == WLineOrientation::ConstantX ? 1 : 0, low = WBlock::GetOppositeSide(high);
    const float plane = wall.GetPlaneCoordinate();
    const bool isHigh =
        std::abs(block.GetSideCoordinate(high) - plane) < std::abs(block.GetSideCoordinate(low) - plane);
    return static_cast<WFaceIndex>(isHigh ? high : low);
  }

  WStructure& structure_;
  const int from_, to_;
  const WallModels& models_;
  UnfitOpenings& unfit_;
};

bool DoAllBlocksReach(const WStructure& structure, int level) {
  return std::ranges::all_of(structure.blocks,
                             [&](const WBlock* block) { return block->GetTopStoreyIndex() >= level; });
}

void CopyBeamsUp(WStructure& structure, int from, int to) {
  const float offset = structure.GetStorey(to).elevation - structure.GetStorey(from).elevation;
  const int count = structure.beams.GetSize();
  for (int i = 0; i < count; ++i) {
    if (structure.beams[i]->data.level != from) continue;
    const WMember& below = *structure.beams[i];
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
  const int count = structure.walls.GetSize();
  for (int level = from + 1; level <= to; ++level) {
    LevelCopy copy(structure, from, level, models, unfit);
    // Walls may outlive their block, so that one block is enough for an outline with a gap above.
    bool isOpen = structure.blocks.GetSize() > 1;
    for (const bool interior : {false, true}) {
      for (int i = 0; i < count; ++i) {
        const WShearWall& wall = *structure.walls[i];
        const WBlock* block = structure.blocks[wall.blockIndex];
        if (wall.level != from || wall.IsInterior() != interior) continue;
        if (interior ? !allReach : block && block->GetTopStoreyIndex() < level) {
          isOpen = true;
          continue;
        }
        const bool asModel = block && !interior && wall.type != WallType::NotShearWall;
        const WShearWall& model = asModel ? ChooseModel(*block, level, models) : wall;
        copy.CopyWall(i, &model == &models.exterior ? wall : model);
      }
      if (!interior && isOpen) copy.CloseOutline();
    }
    if (allReach) CopyBeamsUp(structure, from, level);
  }
  return unfit;
}

void CopyJoistAreasUp(WStructure& structure, int from, int to) {
  const int count = structure.joistAreas.GetSize(), highest = std::min(to, structure.GetLevelCount() - 1);
  if (!DoAllBlocksReach(structure, highest)) return;
  for (int level = from + 1; level <= highest; ++level) {
    const WStorey& storey = structure.GetStorey(level);
    const float floor = storey.elevation + storey.height + structure.storeys[level].floorDepth;  // of the level above
    for (int i = 0; i < count; ++i) {
      if (structure.joistAreas[i]->level != from) continue;
      WDiaphragm& area = AddNamed(structure.joistAreas, std::make_unique<WDiaphragm>(*structure.joistAreas[i]));
      WPointArray points = area.GetPoints();
      for (WPoint& point : points) point.z = floor;
      area.SetPoints(points, structure.points);
      area.level = level;
      area.UpdateFramingMembers();
    }
  }
}
