#pragma once
#include <span>

#include "common/geometry/PlanSegments.h"
#include "memberapp/concept/ConceptPlan.h"

// Puts the corners into the order of their outline. Returns false if three of them
// are in line, or the outline isn't convex.
bool CheckPolygonCorners(const ConceptPlan& plan, std::span<GRIDPOINT> corners);
