#include "building/walls/WallMarks.h"

#include <algorithm>

#include "building/walls/WallPieces.h"
#include "common/units/UnitConversion.h"

WPoint GetSideMarkOffset(const WShearWall& wall, bool inner, float distance) {
  const WPoint along = wall.GetBaseDirection().InPlan().GetUnitVector() * distance;
  const WPoint left(-along.y, along.x);
  const WFaceIndex face = wall.GetStoreyWallIndex();
  const bool alongY = wall.GetOrientation() == WLineOrientation::ConstantX;
  bool isInnerLeft = !alongY;
  if (face != WFaceIndex::None) isInnerLeft = face == WFaceIndex::South || face == WFaceIndex::East;
  return isInnerLeft == inner ? left : -left;
}

WPoint GetLabelOffset(const WShearWall& wall, const WPoint& size, int side) {
  const WPoint way = GetSideMarkOffset(wall, side == 1, 1);
  switch (wall.GetOrientation()) {
    case WLineOrientation::ConstantX: return {way.x < 0 ? -size.y : 0, -size.x / 2};
    case WLineOrientation::ConstantY: return {-size.x / 2, way.y > 0 ? size.y : 0};
    default: return {};
  }
}

std::vector<WallDimension> GetElevationDimensions(const WShearWall& wall, const WallDimensionChoice& choice,
                                                  float textHeight) {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  std::vector<WallDimension> dimensions;
  const WPoint bottom = wall.GetLowEnd(), top = wall.GetLowEnd(true);
  if (choice.height && choice.lengths) dimensions.push_back({bottom, top, -inches(5)});

  float level = top.z + (top.z - bottom.z) / 5;
  if (!wall.openings.empty()) {
    level = 0;
    for (const WOpening& opening : wall.openings)
      level = std::max(level, opening.GetBaseElevation() + opening.GetHeight(WHeightOf::Higher));
    level += 2 * textHeight;
  }
  const auto atLevel = [&](WPoint place) {
    place.z = level;
    return place;
  };
  if (choice.lengths && !wall.IsShearWall()) {
    dimensions.push_back({atLevel(wall.GetLowEnd()), atLevel(wall.GetHighEnd()), inches(2)});
  } else if (choice.lengths) {
    for (const WallPiece& piece : GetPieces(wall))
      dimensions.push_back({atLevel(piece.startPoint), atLevel(piece.endPoint), inches(2)});
  }
  if (!choice.openings) return dimensions;
  for (const WOpening& opening : wall.openings) {
    WPoint start = opening.GetLowEnd(), end = opening.GetHighEnd();
    start.z -= inches(15), end.z -= inches(15);
    dimensions.push_back({start, end, inches(1), true});
    const WPoint beside = wall.GetBaseDirection().InPlan().GetUnitVector() * inches(25);
    const WPoint sill = opening.GetHighEnd() + beside, head = opening.GetHighEnd(true) + beside;
    dimensions.push_back({sill, head, inches(1), true});
    // Two dimensions show the height of the wall below the opening, from `foot` to the
    // sill, and above it, from the head to `crown`.
    WPoint foot = sill, crown = head;
    foot.z = bottom.z;
    crown.z = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
    if (sill.z - foot.z > inches(1)) dimensions.push_back({foot, sill, inches(1), true});
    if (crown.z - head.z > inches(1)) dimensions.push_back({head, crown, inches(1), true});
  }
  return dimensions;
}
