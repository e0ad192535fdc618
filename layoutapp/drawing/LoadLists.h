#pragma once
// Shows the loads that the user entered for framing members.
#include "building/structure/FramingEdits.h"
#include "common/geometry/PlanSegments.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

inline constexpr ItemStyle EnteredLoadStyle{ItemColour::Magenta};

// Returns a line for each load, such as Live 120 plf.
std::string DescribeEnteredLoads(const DrawingInput& input, FramingPart part);
// Marks the places of loads that lie on a part of a beam or wall, and of point loads. The selected load is also marked
// if it lies on the whole member. `line`: the member from end to end as drawn.
void ShowLoadPlaces(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
                    ShownPicture& picture);

// Lists the loads next to the member: one list for each place, ordered by type, with entries such as D 120~240 lb/ft.
void ListLoads(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
               ShownPicture& picture);
