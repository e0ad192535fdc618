#pragma once
// Says in which directions earthquakes act on a weight that lies along one side of the building.
#include "common/loads/WLoad.h"

// True if the weight counts in both directions. Surfaces have further loads on their edges in the other direction.
// Walls and entered loads have none, so theirs counts in both.
inline bool CountsBothWays(const WLoad& weight) {
  switch (weight.GetSourceKind()) {
    case WLoadSource::WallSelfWeight:
    case WLoadSource::WallAbove:
    case WLoadSource::GableEnd: return true;
    default: return weight.GetOrigin() == WLoadOrigin::Entered;
  }
}
