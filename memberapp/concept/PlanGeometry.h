#pragma once
#include <span>

#include "common/geometry/PlanSegments.h"
#include "memberapp/concept/ConceptPlan.h"

// Puts four corners into the order of their outline. False where three are in line or the outline is not convex.
bool CheckPolygonCorners(const ConceptPlan& plan, std::span<GRIDPOINT> corners);
