#pragma once
// Hold-downs and the forces on them, in plan and elevation.
#include "layoutapp/drawing/ShownElevation.h"
#include "layoutapp/drawing/ShownShapes.h"

bool IsShownHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
// "T 2450", or its parts below one another.
std::string DescribeHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
// What the letters of the parts mean: letters and texts have a style each.
KeyBlock ExplainHolddownParts(bool seismic, ItemStyle letters, ItemStyle texts);
// Where the governing forces are shown: the other kind, wind or earthquakes, which loads some of these walls' ends
// more. Empty without such ends.
std::string FindLargerKind(const DrawingInput& input, LoadDisplay::Group group, const std::vector<int>& walls);
bool HasFailed(const HolddownResult& holddown);
// Over openings the overturning has the overstrength factor, unless the plan is to do without. Tension is positive.
float GetShownForce(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
bool IsBalanced(float force);  // what lifts is as much as rests there
bool IsAtPieceStart(const HolddownResult& holddown);
// Whose force of a drag strut is shown; none where that is not.
std::optional<DesignRow> FindShownRow(const DrawingInput& input, LoadDisplay::Group group,
                                      const DragStrutResult& strut);
// Along the line: positive forces go with that of the line, from whatever side it comes. Those of pulled drag struts
// do.
bool PointsForwards(float force, DesignRow row);

// A force that acts on a wall at one place: `arrow` and `text` say only how they lie there.
struct ForceOnWall {
  int wall = -1;
  WPoint at;
  ItemStyle style;
};
void AddForce(const ForceOnWall& force, ShownArrow arrow, ShownText text, ShownPicture& picture);

void ShowPlanHolddowns(const DrawingInput& input, ShownPicture& picture);
void ShowPlanPosts(const DrawingInput& input, ShownPicture& picture);  // under forces that no end of a wall meets
void ShowPlanDragStruts(const DrawingInput& input, ShownPicture& picture);
