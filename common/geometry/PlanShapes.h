#pragma once
#include "common/geometry/WPoint.h"

// Checks convex outlines in plan.

// True if the outlines have more in common than an edge or a corner.
bool DoPolygonsOverlap(const WPointArray& a, const WPointArray& b);
// True if there are four corners in order, and each lies more than `tolerance` outside the line between its neighbours.
bool IsAcceptableQuadrilateral(const WPointArray& corners, float tolerance);
