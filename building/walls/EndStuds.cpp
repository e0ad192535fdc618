#include "building/walls/EndStuds.h"

#include <utility>

void SetEndStuds(WShearWall& wall, size_t end, int studs) {
  const int before = std::exchange(wall.ends[end].endStuds, studs);
  if (!wall.openingsFollowHolddowns) return;
  // The ends of openings have the hold-downs of the wall's start, so their studs change with those at the start. But an
  // opening that was drawn in a wall with different ends has the studs of the wall's start at its own start.
  const bool differed = wall.ends[1 - end].endStuds != before;
  for (WOpening& opening : wall.openings) {
    if (int& across = opening.sides[1 - end].endStuds; across == before)
      across = studs;
    else if (int& beside = opening.sides[end].endStuds; differed && beside == before)
      beside = studs;
  }
}
