#pragma once
// Changes of walls that the program advises after a failed design. They are tried by entering them in the forms, as the
// user will enter them, so the advice only names what the forms accept.
#include <map>
#include <string>

#include "layoutapp/files/LayoutWorkspace.h"

// The kinds of changes, in the order in which they are entered.
enum class WallEdit : int { Type, Material, EdgeSpacing, BothSides, Holddown, EndStuds, Openings };

// What to enter in a wall: the text of a list's entry or, for openings, their greatest width.
using EnteredTexts = std::map<WallEdit, std::string>;
using WallEdits = std::map<int, EnteredTexts>;  // by the index of the wall

// Enters the changes. Returns false if a form doesn't offer or refuses one of them.
bool EnterWallEdits(LayoutContent& content, const LayoutWorkspace& workspace, const WallEdits& edits);
// Returns the changes as a part of a sentence: "on level(s) 1 give wall(s) A-1 and B-1 4 end studs (tab Studs)".
std::string DescribeWallEdits(const WStructure& structure, const WallEdits& edits);

// True if this opening gets narrower when the openings of its wall may only have this width. Doors of rooms stay as
// they are, and garage doors stay wide enough for a car.
bool MayNarrow(const WShearWall& wall, const WOpening& opening, float width);
float GetCarWidth();                     // Returns the least width of a garage door.
bool HasPanels(const WShearWall& wall);  // true if the wall has wood panels
std::string GetPanels();                 // Returns the name of the wood panels that walls get in place of gypsum board.
