#include "building/structure/LineMaterials.h"

#include <functional>

#include "building/walls/WallConstruction.h"

namespace {

// That of `wall`, built of what `model` is built of.
WallConstruction BuildLike(const WShearWall& model, const WShearWall& wall) {
  const WallConstruction materials = GetConstruction(model);
  WallConstruction construction = GetConstruction(wall);
  construction.sides = materials.sides;
  construction.studSpacing = materials.studSpacing;
  construction.stud = materials.stud;
  return construction;
}

void MakeLike(const WShearWall& model, WShearWall& wall) {
  const WallConstruction construction = BuildLike(model, wall);
  if (IsSameDesign(GetConstruction(wall), construction)) return;
  SetConstruction(wall, construction);
  LeaveDesignGroup(wall);
}

bool Counts(const WShearWall& wall) {
  return wall.IsShearWall() && !wall.IsProprietary();
}

// Each wall with the first of its line and level.
void ForEachPair(const WStructure& structure, const std::function<void(int first, int wall)>& visit) {
  for (const WShearLine& line : structure.lines)
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      int first = -1;
      for (const int wall : line.walls) {
        const WShearWall& candidate = *structure.walls[wall];
        if (candidate.level != level || !Counts(candidate)) continue;
        if (first < 0)
          first = wall;
        else
          visit(first, wall);
      }
    }
}

}  // namespace

bool HasMixedLines(const WStructure& structure) {
  bool mixed = false;
  ForEachPair(structure, [&](int first, int wall) {
    const WShearWall& own = *structure.walls[wall];
    mixed = mixed || !IsSameDesign(GetConstruction(own), BuildLike(*structure.walls[first], own));
  });
  return mixed;
}

void MakeLinesAlike(WStructure& structure) {
  ForEachPair(structure, [&](int first, int wall) { MakeLike(*structure.walls[first], *structure.walls[wall]); });
}

void BuildLikeLine(WStructure& structure, int newWall) {
  const int line = FindLineOfWall(structure.lines, newWall);
  WShearWall& wall = *structure.walls.GetAt(newWall);
  if (line < 0 || !Counts(wall)) return;
  for (const int other : structure.lines[line].walls) {
    const WShearWall& model = *structure.walls[other];
    if (other == newWall || model.level != wall.level || !Counts(model)) continue;
    return MakeLike(model, wall);
  }
}
