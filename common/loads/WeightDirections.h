#pragma once
// Says in which directions earthquakes act on a weight that lies along one side of the building.
#include "common/loads/WLoad.h"

// True if earthquakes in both directions act on this weight. The weight of a roof or floor is stored twice,
// along two edges, and each of these loads counts in one direction. The weight of a wall and an entered
// load are stored once, so they count in both.
inline bool CountsBothWays(const WLoad& weight) {
  switch (weight.GetSourceKind()) {
    case WLoadSource::WallSelfWeight:
    case WLoadSource::WallAbove:
    case WLoadSource::GableEnd: return true;
    default: return weight.GetOrigin() == WLoadOrigin::Entered;
  }
}
