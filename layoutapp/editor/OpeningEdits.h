#pragma once
// Openings as the plan and the form beside it cut and delete them.
#include "layoutapp/editor/LayoutEditor.h"

inline constexpr const char* NoRoomForOpening = "Invalid opening. It must lie within its wall and beside the others.";

bool MayHaveOpenings(const WShearWall& wall);  // in the running program

// Above the bottom of the wall, and how high.
struct OpeningHeights {
  float bottom = 0, height = 0;
};
// As the settings say, or as the wall lets them be.
OpeningHeights GetNewOpeningHeights(const WShearWall& wall, const BuildingDefaults& defaults);
// The two corners of a new opening between two places on the wall.
std::array<WPoint, 2> GetNewOpeningCorners(const WShearWall& wall, WPoint from, WPoint to,
                                           const BuildingDefaults& defaults);

// Why a wall that was right no longer transfers forces around its openings, after an edit of these.
Refusal CheckOpenings(const LayoutContent& content, const WShearWall& before, const WShearWall& now);

// Nothing holds such walls down beside their openings.
bool AreEndsFixed(const WShearWall& wall);
// Whether the same stands beside all openings of the wall, a new one too, because the user wants it so.
bool KeepsOpeningsAlike(const LayoutEditor& editor, int wall);

// Selects the new opening.
Refusal CutOpening(LayoutEditor& editor, int wall, const WPoint& from, const WPoint& to);

const WOpening* GetSelectedOpening(const LayoutEditor& editor);
void DeleteSelectedOpening(LayoutEditor& editor);
