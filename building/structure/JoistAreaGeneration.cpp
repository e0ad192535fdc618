#include "building/structure/JoistAreaGeneration.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "common/units/UnitConversion.h"

namespace {

struct Stretch {
  float from, to;
};

float GetAllowance() {
  return ToInternalLength(25, Metric, Scale::Millimetre);
}

// Returns what remains of the stretches without the part from `cut.from` to `cut.to`.
std::vector<Stretch> CutOut(const std::vector<Stretch>& stretches, const Stretch& cut) {
  std::vector<Stretch> left;
  for (const Stretch& stretch : stretches) {
    const Stretch before{stretch.from, std::min(stretch.to, cut.from)},
        after{std::max(stretch.from, cut.to), stretch.to};
    for (const Stretch& part : {before, after}) {
      if (part.to - part.from > GetAllowance()) left.push_back(part);
    }
  }
  return left;
}

// Outer walls in one line that continue each other. Together they support a floor like a single wall.
struct OuterLine {
  const WShearWall *first, *last;
  float GetPlane() const { return first->GetPlaneCoordinate(); }
  Stretch GetStretch() const { return {first->GetStart(), last->GetEnd()}; }
};

std::vector<OuterLine> JoinInLine(std::vector<const WShearWall*> walls) {
  std::ranges::stable_sort(walls, {}, [](const WShearWall* wall) {
    return std::tuple(wall->GetPlaneCoordinate(), wall->faceIndex, wall->GetStart());
  });
  std::vector<OuterLine> lines;
  for (const WShearWall* wall : walls) {
    const WShearWall* last = lines.empty() ? nullptr : lines.back().last;
    const bool goesOn = last && last->faceIndex == wall->faceIndex &&
                        std::abs(last->GetPlaneCoordinate() - wall->GetPlaneCoordinate()) <= GetAllowance() &&
                        std::abs(last->GetEnd() - wall->GetStart()) <= GetAllowance();
    if (goesOn)
      lines.back().last = wall;
    else
      lines.push_back({wall, wall});
  }
  return lines;
}

bool EndsAtWalls(const OuterLine& line, const std::vector<const WShearWall*>& others) {
  const auto isMet = [&](const WPoint& end) {
    return std::any_of(others.begin(), others.end(),
                       [&](const WShearWall* other) { return other->IsPointOn(end, GetAllowance()); });
  };
  return isMet(line.first->GetLowEnd()) && isMet(line.last->GetHighEnd());
}

// True if the building lies on the side of higher coordinates of this wall, so that joists may start there.
bool CanStandBefore(const WShearWall& wall) {
  return wall.faceIndex != WFaceIndex::North && wall.faceIndex != WFaceIndex::East;
}
// True if the building lies on the side of lower coordinates of this wall, so that joists may end there.
bool CanStandBehind(const WShearWall& wall) {
  return wall.faceIndex != WFaceIndex::South && wall.faceIndex != WFaceIndex::West;
}

void AddArea(const WShearWall& before, const WShearWall& behind, const Stretch& stretch, float elevation,
             const WDiaphragm& model, WDiaphragmArray& areas) {
  const int along = before.GetAlongAxis();
  WPoint corner, opposite;
  corner[along] = stretch.from, opposite[along] = stretch.to;
  corner[1 - along] = before.GetPlaneCoordinate(), opposite[1 - along] = behind.GetPlaneCoordinate();
  WDiaphragm like;
  like.CopyFrom(model);
  like.supportOrientation = before.GetOrientation();
  like.level = before.level;
  WDiaphragm* area = areas.AddRectangularArea(corner, opposite, like);
  for (int i = 0; area && i < 4; ++i) area->GetPoint(i)->z = elevation;
}

}  // namespace

void GenerateJoistAreas(const WWallArray& walls, int level, WLineOrientation supports, float elevation,
                        const WDiaphragm& model, WDiaphragmArray& areas) {
  std::vector<const WShearWall*> supporting, crossing;
  for (const WShearWall* wall : walls) {
    const WLineOrientation along = wall->GetOrientation();
    if (wall->level != level || wall->interior != WFrameInterior::Exterior || along == WLineOrientation::Skew) continue;
    (along == supports ? supporting : crossing).push_back(wall);
  }
  std::vector<OuterLine> lines = JoinInLine(supporting);
  std::erase_if(lines, [&](const OuterLine& line) { return !EndsAtWalls(line, crossing); });

  // The joists run from each line of walls to the next one that faces it.
  for (auto before = lines.begin(); before != lines.end(); ++before) {
    if (!CanStandBefore(*before->first)) continue;
    std::vector<Stretch> open{before->GetStretch()};
    for (auto behind = before + 1; behind != lines.end(); ++behind) {
      if (!CanStandBehind(*behind->first) || behind->GetPlane() - before->GetPlane() <= GetAllowance()) continue;
      const Stretch wall = behind->GetStretch();
      for (const Stretch& stretch : open) {
        const Stretch shared{std::max(stretch.from, wall.from), std::min(stretch.to, wall.to)};
        if (shared.to - shared.from > GetAllowance())
          AddArea(*before->first, *behind->first, shared, elevation, model, areas);
      }
      open = CutOut(open, wall);
    }
  }
}
