#include "building/structure/LineMaterials.h"

#include <algorithm>
#include <functional>

#include "building/walls/WallConstruction.h"
#include "common/units/Tolerances.h"

namespace {

// Returns the construction of `wall` with the materials of `model`.
WallConstruction BuildLike(const WShearWall& model, const WShearWall& wall) {
  const WallConstruction materials = GetConstruction(model);
  WallConstruction construction = GetConstruction(wall);
  construction.sides = materials.sides;
  construction.studSpacing = materials.studSpacing;
  construction.stud = materials.stud;
  return construction;
}

bool Counts(const WShearWall& wall) {
  return wall.IsShearWall() && !wall.IsProprietary();
}

// Calls `visit` for the walls of each line and level that count, in the order of their rank.
void ForEachLine(const WStructure& structure, const std::function<int(int wall)>& getRank,
                 const std::function<void(const std::vector<int>& walls)>& visit) {
  for (const WShearLine& line : structure.lines)
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      std::vector<int> walls = line.walls;
      std::erase_if(walls, [&](int wall) {
        return structure.walls.GetAt(wall)->level != level || !Counts(*structure.walls.GetAt(wall));
      });
      std::ranges::stable_sort(walls, {}, getRank);
      if (!walls.empty()) visit(walls);
    }
}

// Calls `visit` for the walls of each line and level, together with their model: the wall with the lowest rank.
void ForEachPair(const WStructure& structure, const std::function<int(int wall)>& getRank,
                 const std::function<void(int model, int wall)>& visit) {
  ForEachLine(structure, getRank, [&](const std::vector<int>& walls) {
    for (const int wall : walls)
      if (wall != walls.front()) visit(walls.front(), wall);
  });
}

bool IsBuiltLike(const WShearWall& wall, const WShearWall& model) {
  return IsSameDesign(GetConstruction(wall), BuildLike(model, wall));
}

bool CameToLine(const WShearWall* former, const WShearWall& wall) {
  return !former || former->pinnedLine != wall.pinnedLine ||
         !AreEqual(former->GetPlaneCoordinate(), wall.GetPlaneCoordinate());
}

bool HasSameWalls(const WWallArray& before, const WStructure& structure) {
  // New walls are added at the end of the list, so the others keep their indices. Only a
  // shorter list shows that walls were removed.
  return before.GetSize() <= structure.walls.GetSize();
}

enum WallRank { Rebuilt, Unchanged, NewOnLine };

std::function<int(int)> RankSince(const WWallArray& before, const WStructure& structure) {
  const bool sameWalls = HasSameWalls(before, structure);
  return [&before, &structure, sameWalls](int index) {
    const WShearWall &wall = *structure.walls.GetAt(index), *former = before[index];
    if (!sameWalls) return Unchanged;
    if (CameToLine(former, wall) || !Counts(*former)) return NewOnLine;
    return IsBuiltLike(*former, wall) ? Unchanged : Rebuilt;
  };
}

bool AreOfOneKind(const ISheathing& a, const ISheathing& b) {
  return a.GetDesignClass() == b.GetDesignClass() && a.IsPlaster() == b.IsPlaster();
}

bool IsBare(const WShearWall& wall) {
  return !wall.sides[0].HasSheathing() && !wall.sides[1].HasSheathing();
}

}  // namespace

void TakeMaterials(WShearWall& wall, const WShearWall& model) {
  if (!Counts(wall) || !Counts(model)) return;
  SetConstruction(wall, BuildLike(model, wall));
  const bool same = IsSameDesign(GetConstruction(wall), GetConstruction(model), IgnoreInDesign::EndStuds);
  wall.standardWall = same ? model.standardWall : -1;
  wall.standardWallName = same ? model.standardWallName : "";
}

bool HasMixedLines(const WStructure& structure) {
  bool mixed = false;
  ForEachPair(
      structure, [](int) { return 0; },
      [&](int model, int wall) { mixed |= !IsBuiltLike(*structure.walls.GetAt(wall), *structure.walls.GetAt(model)); });
  return mixed;
}

bool TakeKind(WShearWall& wall, const WShearWall& model) {
  if (IsBare(wall) || IsBare(model)) return false;
  bool takes = false, sharesSide = false;
  for (const size_t side : {0u, 1u}) {
    SheathingSide& own = wall.sides[side];
    const SheathingSide& other = model.sides[side];
    if (!own.HasSheathing() || !other.HasSheathing()) continue;
    sharesSide = true;
    if (AreOfOneKind(own.sheathing, other.sheathing)) continue;
    own = other;
    takes = true;
  }
  if (sharesSide) return takes;
  // One wall is sheathed on one side only, and the other wall on the other side.
  wall.sides = model.sides;
  return true;
}

std::set<std::string> MakeLinesAlike(WStructure& structure, const WWallArray& before) {
  std::set<std::string> changed;
  ForEachPair(structure, RankSince(before, structure), [&](int model, int index) {
    WShearWall& wall = *structure.walls.GetAt(index);
    if (IsBuiltLike(wall, *structure.walls.GetAt(model))) return;
    TakeMaterials(wall, *structure.walls.GetAt(model));
    if (before.IsEmpty() || before[index]) changed.insert(structure.lines[FindLineOfWall(structure.lines, index)].name);
  });
  return changed;
}

std::set<std::string> MakeNewcomersOfOneKind(WStructure& structure, const WWallArray& before) {
  const std::function<int(int)> getRank = RankSince(before, structure);
  std::set<std::string> changed;
  ForEachLine(structure, getRank, [&](const std::vector<int>& walls) {
    for (auto newcomer = walls.begin(); newcomer != walls.end(); ++newcomer) {
      if (getRank(*newcomer) != NewOnLine) continue;
      WShearWall& wall = *structure.walls.GetAt(*newcomer);
      // Two walls that match a third one on different sides don't match each other, so all walls are compared.
      bool takes = false;
      for (auto other = walls.begin(); other != newcomer; ++other)
        takes |= TakeKind(wall, *structure.walls.GetAt(*other));
      if (!takes) continue;
      wall.LeaveDesignGroup();
      changed.insert(structure.lines[FindLineOfWall(structure.lines, *newcomer)].name);
    }
  });
  return changed;
}

void LoadNewcomers(WStructure& structure, const WWallArray& before) {
  if (!HasSameWalls(before, structure)) return;
  const auto isNewcomer = [&](int wall) { return CameToLine(before[wall], *structure.walls.GetAt(wall)); };
  for (const WShearLine& line : structure.lines)
    for (const int index : line.walls) {
      WShearWall& wall = *structure.walls.GetAt(index);
      if (!isNewcomer(index) || wall.lineLoad > 0) continue;
      const auto resident = std::ranges::find_if(line.walls, [&](int other) {
        return structure.walls.GetAt(other)->level == wall.level && !isNewcomer(other);
      });
      if (resident == line.walls.end()) continue;
      const WShearWall& loaded = *structure.walls.GetAt(*resident);
      wall.lineLoadSwitch = loaded.lineLoadSwitch;
      if (loaded.lineLoadSwitch > 0) wall.lineLoad = loaded.lineLoad;
    }
}
