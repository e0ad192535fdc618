#include "layoutapp/editor/CutOpenings.h"

#include <algorithm>
#include <cmath>

#include "building/structure/LostOpenings.h"
#include "building/structure/StoreyEdits.h"
#include "common/geometry/PlanSegments.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"

namespace {

float GetStartAlong(const WShearWall& wall, const WOpening& opening) {
  return (opening.GetLowEnd() - wall.GetBaseLine().GetPoint1()).GetPlanLength();
}

bool IsNear(float a, float b) {
  return std::abs(a - b) < GetPlanResolution();
}

void AddName(std::string& names, const std::string& name) {
  AppendToList(names, name);
}

}  // namespace

CutOpenings::Opening CutOpenings::Describe(const WStructure& structure, int wall, const WOpening& opening) {
  const WShearWall& owner = *structure.walls.GetAt(wall);
  const float height = opening.GetHeight(WHeightOf::Lower);
  return {.wall = wall,
          .start = GetStartAlong(owner, opening),
          .width = opening.GetBaseDirection().GetPlanLength(),
          .bottom = opening.GetBottomOffset(owner),
          .height = height,
          .wallHeight = owner.GetHeight(WHeightOf::Lower),
          .heightNow = height,
          .sides = opening.sides,
          .excluded = opening.excluded};
}

// Returns the index of the nearest opening of the same size, since walls and
// openings may have moved; -1 if there is none.
int CutOpenings::FindIn(const WShearWall& wall, const Opening& opening) {
  int nearest = -1;
  float least = 0;
  for (int i = 0; i < std::ssize(wall.openings); ++i) {
    const WOpening& each = wall.openings[i];
    if (!IsNear(each.GetBaseDirection().GetPlanLength(), opening.width) ||
        !IsNear(each.GetBottomOffset(wall), opening.bottom) ||
        !IsNear(each.GetHeight(WHeightOf::Lower), opening.heightNow))
      continue;
    const float distance = std::abs(GetStartAlong(wall, each) - opening.start);
    if (nearest == -1 || distance < least) nearest = i, least = distance;
  }
  return nearest;
}

// Returns the opening as the user entered it if it was cut before; otherwise as it is.
CutOpenings::Opening CutOpenings::Recall(const Opening& now) const {
  const auto known = std::ranges::find_if(openings_, [&](const Opening& each) {
    return each.wall == now.wall && IsNear(each.start, now.start) && IsNear(each.heightNow, now.heightNow);
  });
  Opening recalled = now;
  if (known != openings_.end()) recalled.height = known->height, recalled.wallHeight = known->wallHeight;
  return recalled;
}

// Makes the opening as high as entered, or as high as the wall permits below its plates.
void CutOpenings::Restore(WShearWall& wall, Opening& opening) {
  const float wallHeight = wall.GetHeight(WHeightOf::Lower);
  const bool fits = wallHeight > opening.wallHeight - GetPlanResolution();
  const float height = fits ? opening.height : std::min(opening.height, wallHeight - GetTopPlates() - opening.bottom);
  const auto there = std::ranges::find_if(
      wall.openings, [&](const WOpening& each) { return IsNear(GetStartAlong(wall, each), opening.start); });
  if (there != wall.openings.end()) {
    if (height > there->GetHeight(WHeightOf::Lower) + GetPlanResolution())
      wall.ChangeOpening(static_cast<int>(there - wall.openings.begin()), WOpeningDimension::Height, height);
    opening.heightNow = there->GetHeight(WHeightOf::Lower);
    return;
  }
  opening.heightNow = 0;
  if (height < GetPlanResolution()) return;
  const WLine base = wall.GetBaseLine();
  WPoint from = base.GetPointAtPlanDistance(opening.start),
         to = base.GetPointAtPlanDistance(opening.start + opening.width);
  from.z = wall.GetBaseElevation() + opening.bottom;
  to.z = from.z + height;
  if (const auto added = wall.AddOpening(from, to, opening.sides, /*mayFill=*/true)) {
    wall.openings[static_cast<size_t>(*added)].excluded = opening.excluded;
    opening.heightNow = height;
  }
}

CutOpenings::Names CutOpenings::SetWallHeight(WStructure& structure, const LevelRange& levels, float height) {
  const auto isChanged = [&](int wall) {
    return structure.walls.GetAt(wall)->level >= levels.first && structure.walls.GetAt(wall)->level <= levels.last;
  };
  std::vector<Opening> changed;
  std::vector<std::string> names;
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
    const WShearWall& owner = *structure.walls.GetAt(wall);
    for (int i = 0; isChanged(wall) && i < std::ssize(owner.openings); ++i) {
      changed.push_back(Recall(Describe(structure, wall, owner.openings[i])));
      names.push_back(DescribeOpening(owner, i, owner.level));
    }
  }
  for (const Opening& opening : openings_)
    if (isChanged(opening.wall) && opening.heightNow == 0) changed.push_back(opening);
  std::erase_if(openings_, [&](const Opening& opening) { return isChanged(opening.wall); });

  for (int level = levels.first; level <= levels.last; ++level) ::SetWallHeight(structure, level, height);

  Names told;
  for (size_t i = 0; i < changed.size(); ++i) {
    Opening& opening = changed[i];
    const float before = opening.heightNow;
    Restore(*structure.walls.GetAt(opening.wall), opening);
    if (opening.heightNow < before - GetPlanResolution())
      AddName(opening.heightNow > 0 ? told.lowered : told.lost, names[i]);
    if (opening.heightNow < opening.height - GetPlanResolution()) openings_.push_back(opening);
  }
  return told;
}

std::string CutOpenings::AddCopied(const WStructure& structure, int from, int to) {
  std::string lowered;
  const auto addCopy = [&](const WShearWall& below, int index) {
    const WOpening& model = below.openings[static_cast<size_t>(index)];
    const WPoint middle = model.GetBaseLine().GetPointAtPlanDistance(model.GetBaseDirection().GetPlanLength() / 2);
    const auto isHere = [&](const WQuadrilateral& each) {
      return IsOnSegment(middle, {each.GetLowEnd(), each.GetHighEnd()});
    };
    for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
      const WShearWall& upper = *structure.walls.GetAt(wall);
      if (upper.level != to || !isHere(upper)) continue;
      const auto copy = std::ranges::find_if(upper.openings, isHere);
      const bool isThere = copy != upper.openings.end();
      Opening opening = Describe(structure, wall, isThere ? *copy : model);
      opening.bottom = model.GetBottomOffset(below);
      opening.height = model.GetHeight(WHeightOf::Lower);
      opening.wallHeight = below.GetHeight(WHeightOf::Lower);
      if (!isThere) opening.heightNow = 0;
      if (opening.heightNow > opening.height - GetPlanResolution()) continue;
      openings_.push_back(opening);
      // The message names the opening after the wall below, since the copied wall has no name yet.
      if (isThere) AddName(lowered, DescribeOpening(below, index, to));
    }
  };
  for (const WShearWall* below : structure.walls)
    for (int i = 0; below->level == from && i < std::ssize(below->openings); ++i) addCopy(*below, i);
  return lowered;
}

void CutOpenings::FollowEdit(const WStructure& structure, const std::function<int(int wall)>& findWall) {
  std::erase_if(openings_, [&](Opening& opening) {
    opening.wall = findWall(opening.wall);
    const WShearWall* wall = structure.walls[opening.wall];
    if (!wall || opening.heightNow == 0) return !wall;
    const int found = FindIn(*wall, opening);
    if (found != -1) opening.start = GetStartAlong(*wall, wall->openings[static_cast<size_t>(found)]);
    return found == -1;
  });
}
