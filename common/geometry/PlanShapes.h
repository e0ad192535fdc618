#pragma once
#include "common/geometry/WPoint.h"

// Plan tests of convex outlines.

// Whether the interiors have more in common than a touching edge or corner.
bool DoPolygonsOverlap(const WPointArray& a, const WPointArray& b);
// Four corners, in order, whose every corner stands out by more than the tolerance.
bool IsAcceptableQuadrilateral(const WPointArray& corners, float tolerance);
