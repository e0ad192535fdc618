#pragma once
// Shows hold-downs and the forces on them, in plan and elevation.
#include "layoutapp/drawing/ShownElevation.h"
#include "layoutapp/drawing/ShownShapes.h"

bool IsShownHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
// Returns the text for the force in a hold-down: the total force, such as T 2450, or its components below one another.
std::string DescribeHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
// Explains the letters for the parts of a hold-down force, such as T for tension from
// overturning. Letters and texts have separate styles.
KeyBlock ExplainHolddownParts(bool seismic, ItemStyle letters, ItemStyle texts);
// The drawing shows the forces in hold-downs and drag struts under one kind of load, wind or seismic loads. Returns the
// name of the other kind if that causes a larger force in these walls, otherwise an empty text. The text is also empty
// if the drawing doesn't show governing forces.
std::string FindLargerKind(const DrawingInput& input, LoadDisplay::Group group, const std::vector<int>& walls);
bool HasFailed(const HolddownResult& holddown);
// Returns the force that the drawing shows; tension is positive. Over openings, overturning includes the overstrength
// factor unless the options of the plan exclude that.
float GetShownForce(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown);
bool IsBalanced(float force);  // true if uplift and dead load are equal
bool IsAtPieceStart(const HolddownResult& holddown);
// Returns the design row whose force is shown for a drag strut, or nothing if none is shown.
std::optional<DesignRow> FindShownRow(const DrawingInput& input, LoadDisplay::Group group,
                                      const DragStrutResult& strut);
// True if the arrow for the force in a drag strut points to the north or east. If the strut is in tension, the arrow
// has the direction of the force on the shear line.
bool PointsForwards(float force, DesignRow row);

// A force at one place of a wall. AddForce draws `arrow` and `text` at that
// place; their own offsets are relative to it.
struct ForceOnWall {
  int wall = -1;
  WPoint at;
  ItemStyle style;
};
void AddForce(const ForceOnWall& force, ShownArrow arrow, ShownText text, ShownPicture& picture);

void ShowPlanHolddowns(const DrawingInput& input, ShownPicture& picture);
// Marks the posts that a design requires under concentrated forces from walls above.
void ShowPlanPosts(const DrawingInput& input, ShownPicture& picture);
void ShowPlanDragStruts(const DrawingInput& input, ShownPicture& picture);
