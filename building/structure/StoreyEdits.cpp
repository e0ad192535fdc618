#include "building/structure/StoreyEdits.h"

#include <algorithm>
#include <cfloat>
#include <functional>

#include "building/blocks/BlockEdits.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/SupportSearch.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

WStorey MakeStorey(const StoreyDefaults& defaults) {
  WStorey storey(1, 0, defaults.floorDepth, defaults.height);
  storey.shrinkageLength = defaults.shrinkageLength;
  storey.boltLength = HolddownSettings::GetBoltLength(defaults.shrinkageLength);
  return storey;
}

void Renumber(WStoreyArray& storeys) {
  for (size_t i = 0; i < storeys.size(); ++i) {
    WStorey& storey = storeys[i];
    storey.level = static_cast<int>(i) + 1;
    for (int face = 0; face < 4; ++face) storey.faces[face] = WFace(face, storey.level);
  }
  UpdateElevations(storeys);
}

// Sets the number of storeys below the roof level.
void SetCount(WStoreyArray& storeys, int count, const StoreyDefaults& defaults) {
  if (storeys.empty()) storeys.push_back(WStorey(1, 0, 0, 0));
  while (storeys.GetTopIndex() < count) storeys.insert(storeys.end() - 1, MakeStorey(defaults));
  while (storeys.GetTopIndex() > count) storeys.erase(storeys.end() - 2);
  Renumber(storeys);
}

// Places all walls on the floor of their level and gives them the height of this level. Openings keep their distance
// from the floor. They also keep their height, unless a lower wall leaves too little room below its top plates.
void PlaceWalls(WStructure& structure) {
  for (WShearWall* wall : structure.walls) {
    if (wall->level < 1 || wall->level > structure.storeys.GetTopIndex() || !wall->GetPoint(3)) continue;
    const WStorey& storey = structure.storeys[wall->level - 1];
    const float bottom = wall->GetBaseElevation(), height = wall->GetHeight(WHeightOf::Higher);
    if (AreEqual(bottom, storey.elevation) && AreEqual(height, storey.height)) continue;
    const bool skew = wall->GetOrientation() == WLineOrientation::Skew;
    // True if the storey is lower than the wall by more than the rounding of elevations.
    const bool isLower = storey.height < height - GetPlanResolution();
    WPoint from = wall->GetLowEnd(), to = wall->GetHighEnd();
    from.z = storey.elevation;
    to.z = storey.elevation + storey.height;
    for (WOpening& opening : wall->openings) {
      WPoint low = opening.GetLowEnd(), high = opening.GetHighEnd();
      low.z = storey.elevation + opening.GetBottomOffset(*wall);
      high.z = low.z + opening.GetHeight(WHeightOf::Lower);
      if (isLower) high.z = std::max(std::min(high.z, to.z - GetTopPlates()), low.z);
      opening.SetFromCorners(low, high, structure.points, skew);
    }
    std::erase_if(wall->openings, [](const WOpening& opening) { return !opening.GetPoint(3); });
    wall->SetFromCorners(from, to, structure.points, skew);
    if (isLower) wall->RemoveOpeningsAbove(storey.height, false);
    wall->UpdateFramingMembers();
  }
}

// Raises the ends of a line that lie at `from` or higher. A column that starts below gets longer.
void LiftLine(WLine& line, float from, float offset) {
  if (!line.HasEndPoints()) return;
  WPoint ends[] = {line.GetPoint1(), line.GetPoint2()};
  for (WPoint& end : ends)
    if (end.z >= from) end.z += offset;
  line = WLine(ends[0], ends[1]);
}

void LiftArea(WStructure& structure, WDiaphragm& area, float from, float offset) {
  WPointArray points = area.GetPoints();
  for (WPoint& point : points)
    if (point.z >= from) point.z += offset;
  if (area.IsShared())
    area.SetPoints(points, structure.points);
  else
    area.SetPoints(points);
}

// Raises all framing at `from` or higher. Beams of lower levels stay on their walls, even if a floor
// without depth puts them at the same elevation.
void LiftFraming(WStructure& structure, const RoofFraming& roofs, int level, float from, float offset) {
  for (WDiaphragm* area : structure.joistAreas)
    if (!roofs.Holds(area)) LiftArea(structure, *area, from, offset);
  for (WMember* beam : structure.beams)
    if (beam->data.level >= level && !roofs.Holds(beam)) LiftLine(*beam, from, offset);
}

// Moves joist areas to the new elevation of their level, and deletes framing above the highest level. A level that was
// the top one now has a floor above it, so its joists rise by the depth of this floor. Roof framing is left out.
// `before`: the former elevation of the joists, by level.
void FollowLevels(WStructure& structure, const std::vector<float>& before, const RoofFraming& roofs) {
  const int count = structure.storeys.GetTopIndex();
  for (int i = structure.joistAreas.GetSize() - 1; i >= 0; --i) {
    WDiaphragm& area = *structure.joistAreas.GetAt(i);
    if (roofs.Holds(&area)) continue;
    if (area.level > count)
      structure.joistAreas.DeleteAt(i);
    else if (area.level >= 1 && area.level <= std::ssize(before))
      LiftArea(structure, area, -FLT_MAX, GetJoistElevation(structure, area.level) - before[area.level - 1]);
  }
  for (WMemberArray* members : {&structure.beams, &structure.columns})
    for (int i = members->GetSize() - 1; i >= 0; --i)
      if ((*members).GetAt(i)->data.level > count && !roofs.Holds((*members)[i])) members->DeleteAt(i);
}

// Changes a storey in the building and in all blocks, and raises what stands above it: columns from the elevation
// `columnsFrom`, other framing from `from`.
void Change(WStructure& structure, int level, float from, float columnsFrom,
            const std::function<void(WStorey&)>& change) {
  const float roofBefore = structure.storeys.back().elevation;
  const RoofFraming roofs(structure);
  // The level above the last storey stands for the roofs, which have the same depth on all blocks.
  const bool ofRoof = level > structure.storeys.GetTopIndex();
  const auto apply = [&](WStoreyArray& storeys) {
    if (ofRoof || level <= storeys.GetTopIndex()) change(ofRoof ? storeys.back() : storeys[level - 1]);
    UpdateElevations(storeys);
  };
  apply(structure.storeys);
  for (WBlock* block : structure.blocks) apply(block->storeys);
  PlaceWalls(structure);
  const float offset = structure.storeys.back().elevation - roofBefore;
  if (!ofRoof) {  // the roof's depth lies above all framing
    LiftFraming(structure, roofs, level, from, offset);
    for (WMember* column : structure.columns)
      if (!roofs.Holds(column)) LiftLine(*column, columnsFrom, offset);
  }
  FitAllRoofs(structure.blocks, /*matchEaves=*/false);
  roofs.Follow(structure);
}

}  // namespace

StoreyDefaults GetStoreyDefaults(const BuildingDefaults& defaults, const HolddownSettings& holddowns) {
  return {.height = defaults.wallHeight,
          .floorDepth = defaults.floorDepth,
          .shrinkageLength = holddowns.GetShrinkageLength(defaults.floorDepth)};
}

void UpdateElevations(WStoreyArray& storeys) {
  for (size_t i = 1; i < storeys.size(); ++i)
    storeys[i].elevation = storeys[i - 1].elevation + storeys[i - 1].height + storeys[i].floorDepth;
}

void ResetStoreys(WStructure& structure, const StoreyDefaults& defaults) {
  const float ground = IsMetricBasis() ? 1000 : 24;
  structure.storeys.clear();
  SetCount(structure.storeys, 1, defaults);
  structure.storeys.front().elevation = ground + defaults.floorDepth;
  UpdateElevations(structure.storeys);
  // A file without storeys can have blocks. They get the new storey too.
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    structure.blocks.GetAt(i)->storeys = structure.storeys;
    structure.blocks.GetAt(i)->storeys.SetBlockIndex(i);
    structure.blocks.GetAt(i)->UpdateBuildingFaces();
  }
}

void SetLevelCount(WStructure& structure, int block, int count, const StoreyDefaults& defaults) {
  if (structure.storeys.empty()) ResetStoreys(structure, defaults);
  std::vector<float> joists;
  for (int level = 1; level <= structure.storeys.GetTopIndex(); ++level)
    joists.push_back(GetJoistElevation(structure, level));
  const RoofFraming roofs(structure);
  // Copies the storeys that the building already has into the block.
  const auto adopt = [&](WStoreyArray& storeys) {
    for (int i = 0; i < std::min(storeys.GetTopIndex(), structure.storeys.GetTopIndex()); ++i) {
      const int index = storeys[i].blockIndex;
      storeys[i] = structure.storeys[i];
      storeys[i].blockIndex = index;
    }
    storeys.front().elevation = structure.storeys.front().elevation;
    storeys.back().floorDepth = structure.storeys.back().floorDepth;
    UpdateElevations(storeys);
  };
  int kept = count;  // highest level on which walls can stay
  if (WBlock* changed = structure.blocks[block]) {
    const int former = changed->GetTopStoreyIndex();
    SetCount(changed->storeys, count, defaults);
    changed->storeys.SetBlockIndex(block);
    adopt(changed->storeys);
    const int highest = structure.blocks.GetMaxTopStoreyIndex();
    // If the block stands next to others, all walls of the added or deleted levels are
    // removed, since the outline there changes.
    kept = structure.blocks.GetSize() > 1 && former != count ? std::min(former, count) : highest;
    count = highest;
  }
  const float roofDepth = structure.storeys.back().floorDepth;
  SetCount(structure.storeys, count, defaults);
  structure.storeys.back().floorDepth = roofDepth;
  UpdateElevations(structure.storeys);
  for (int i = structure.walls.GetSize() - 1; i >= 0; --i) {
    const WShearWall& wall = *structure.walls.GetAt(i);
    const WBlock* ofBlock = structure.blocks[wall.blockIndex];
    if (wall.level > std::min(ofBlock ? ofBlock->GetTopStoreyIndex() : count, kept)) structure.RemoveWall(i);
  }
  for (int i = structure.loads.GetSize() - 1; i >= 0; --i)
    if (structure.loads.GetAt(i)->GetLevel() > count) structure.loads.DeleteAt(i);
  FollowLevels(structure, joists, roofs);
  FitAllRoofs(structure.blocks, /*matchEaves=*/false);
  roofs.Follow(structure);
}

void LowerToBlocks(WStructure& structure) {
  int highest = structure.blocks.GetMaxTopStoreyIndex();
  for (const WShearWall* wall : structure.walls) highest = std::max(highest, wall->level);
  if (highest > 0 && highest < structure.GetLevelCount()) SetLevelCount(structure, -1, highest, {});
}

float GetTopPlates() {
  return ToInternalLength(3, Imperial, Scale::Inch);
}

void SetWallHeight(WStructure& structure, int level, float height) {
  const WStorey& storey = structure.GetStorey(level);
  const float ceiling = storey.elevation + storey.height - GetPlanResolution();
  Change(structure, level, ceiling, ceiling, [&](WStorey& each) { each.height = height; });
}

void SetFloorDepth(WStructure& structure, int level, float depth) {
  const WStorey& storey = structure.GetStorey(level);
  const float deeper = depth - storey.floorDepth;
  const float floor = storey.elevation, near = GetPlanResolution();
  Change(structure, level, floor - near, floor + near, [&](WStorey& each) {
    each.floorDepth = depth;
    if (level == 1) each.elevation += deeper;  // the floor rises, since the foundation keeps its elevation
    each.shrinkageLength = std::max(each.shrinkageLength + deeper, 0.0f);
    each.boltLength = std::max(each.boltLength + deeper, 0.0f);
  });
}

void SetFoundationElevation(WStructure& structure, float elevation) {
  const WStorey& storey = structure.GetStorey(1);
  const float before = storey.elevation - storey.floorDepth - GetPlanResolution();
  Change(structure, 1, before, before, [&](WStorey& each) { each.elevation = elevation + each.floorDepth; });
}

void SetAnchorLengths(WStructure& structure, int level, float shrinkageLength, float boltLength) {
  const auto set = [&](WStoreyArray& storeys) {
    if (level > std::ssize(storeys)) return;
    storeys[level - 1].shrinkageLength = shrinkageLength;
    storeys[level - 1].boltLength = boltLength;
  };
  set(structure.storeys);
  for (WBlock* block : structure.blocks) set(block->storeys);
}
