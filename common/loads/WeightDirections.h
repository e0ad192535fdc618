#pragma once
// In which directions earthquakes shake a weight that lies along one side of the building.
#include "common/loads/WLoad.h"

// Surfaces have loads on the edges of the other direction too. Walls, and what a user entered, stand for themselves.
inline bool CountsBothWays(const WLoad& weight) {
  switch (weight.GetSourceKind()) {
    case WLoadSource::WallSelfWeight:
    case WLoadSource::WallAbove:
    case WLoadSource::GableEnd: return true;
    default: return weight.GetOrigin() == WLoadOrigin::Entered;
  }
}
