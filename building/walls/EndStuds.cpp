#include "building/walls/EndStuds.h"

#include <utility>

void SetEndStuds(WShearWall& wall, size_t end, int studs) {
  const int before = std::exchange(wall.ends[end].endStuds, studs);
  if (!wall.openingsFollowHolddowns) return;
  // The studs beside openings change with those of the wall. As for hold-downs, the start of the wall and the end of an
  // opening belong together. But an opening that was drawn in a wall with different ends has the studs of the wall's
  // start at its own start.
  const bool differed = wall.ends[1 - end].endStuds != before;
  for (WOpening& opening : wall.openings) {
    if (int& across = opening.sides[1 - end].endStuds; across == before)
      across = studs;
    else if (int& beside = opening.sides[end].endStuds; differed && beside == before)
      beside = studs;
  }
}
