#pragma once
// Loads on framing written as text in place of their symbols: for each place a list, "D 120~240 lb/ft", by type.
#include "building/structure/FramingEdits.h"
#include "common/geometry/PlanSegments.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

// On the part that lies there in plan.
void ListLoads(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
               ShownPicture& picture);
