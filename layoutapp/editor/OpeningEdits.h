#pragma once
// Functions that add and delete openings, for the plan and for its form.
#include "layoutapp/editor/LayoutEditor.h"

inline constexpr const char* NoRoomForOpening =
    "Invalid opening. An opening must lie within its wall, and cannot "
    "overlap another opening.";

bool MayHaveOpenings(const WShearWall& wall);  // true if the running program allows openings in this wall

// The height of an opening, and that of its bottom edge above the bottom of the wall.
struct OpeningHeights {
  float bottom = 0, height = 0;
};
// Returns the heights of a new opening: those in the settings, or lower ones if the wall isn't high enough.
OpeningHeights GetNewOpeningHeights(const WShearWall& wall, const BuildingDefaults& defaults);
// Returns two diagonal corners of a new opening between two places on the wall.
std::array<WPoint, 2> GetNewOpeningCorners(const WShearWall& wall, WPoint from, WPoint to,
                                           const BuildingDefaults& defaults);

// If the edit of openings made a force-transfer wall invalid, returns the reason. `before` must have been valid.
Refusal CheckOpenings(const LayoutContent& content, const WShearWall& before, const WShearWall& now);

// True for walls that can't have hold-downs next to their openings.
bool AreEndsFixed(const WShearWall& wall);
// True if the user wants the ends next to all openings of the wall to be the same, including new openings.
bool KeepsOpeningsAlike(const LayoutEditor& editor, int wall);

// Adds an opening and selects it.
Refusal CutOpening(LayoutEditor& editor, int wall, const WPoint& from, const WPoint& to);

const WOpening* GetSelectedOpening(const LayoutEditor& editor);
void DeleteSelectedOpening(LayoutEditor& editor);
