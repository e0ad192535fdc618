#include "building/walls/EndStuds.h"

#include <utility>

void SetEndStuds(WShearWall& wall, size_t end, int studs) {
  const int before = std::exchange(wall.ends[end].endStuds, studs);
  if (!wall.openingsFollowHolddowns) return;
  for (WOpening& opening : wall.openings)  // studs at the start of the wall match those at the ends of openings
    if (int& beside = opening.sides[1 - end].endStuds; beside == before) beside = studs;
}
