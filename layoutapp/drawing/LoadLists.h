#pragma once
// Loads that were entered for framing.
#include "building/structure/FramingEdits.h"
#include "common/geometry/PlanSegments.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

inline constexpr ItemStyle EnteredLoadStyle{ItemColour::Magenta};

// "Live 120 plf", a line for each.
std::string DescribeEnteredLoads(const DrawingInput& input, FramingPart part);
// A load that lies on a part of a beam or wall: that part, or the place of a force. The one that is picked also where
// it lies on the whole. `line`: where the beam or wall is drawn, from end to end.
void ShowLoadPlaces(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
                    ShownPicture& picture);

// In place of both: for each place in plan a list, "D 120~240 lb/ft", by type.
void ListLoads(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
               ShownPicture& picture);
