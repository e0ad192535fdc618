#include "building/walls/EndStuds.h"

#include <utility>

void SetEndStuds(WShearWall& wall, size_t end, int studs) {
  const int before = std::exchange(wall.ends[end].endStuds, studs);
  if (!wall.openingsFollowHolddowns) return;
  for (WOpening& opening : wall.openings)  // a segment starts where an opening ends
    if (int& beside = opening.sides[1 - end].endStuds; beside == before) beside = studs;
}
