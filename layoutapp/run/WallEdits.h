#pragma once
// Changes of walls that the program advises after a failed design. They are tried by entering them in the forms, as the
// user will enter them, so the advice only names what the forms accept.
#include <map>
#include <string>

#include "layoutapp/files/LayoutWorkspace.h"

// The kinds of changes, in the order in which they are entered.
enum class WallEdit : int { Type, Material, EdgeSpacing, FieldSpacing, BothSides, Holddown, EndStuds, Openings };

// What to enter in a wall: the text of a list's entry or, for openings, their greatest width.
using EnteredTexts = std::map<WallEdit, std::string>;
using WallEdits = std::map<int, EnteredTexts>;  // by the index of the wall

// Enters the changes. Returns false if a form doesn't offer or refuses one of them.
bool EnterWallEdits(LayoutContent& content, const LayoutWorkspace& workspace, const WallEdits& edits);
// Returns advice to enter changes with which the building passes: "on level(s) 1 give wall(s) A-1 4 end studs".
std::string DescribeWallEdits(const WStructure& structure, const WallEdits& edits);

bool HasPanels(const WShearWall& wall);  // true if the wall has wood panels
std::string GetPanels();                 // Returns the name of the wood panels that walls get in place of gypsum board.
// Returns the greatest width that the openings of the wall should have, a quarter less than now in round numbers, or an
// empty text if none can get narrower.
std::string GetNarrowerWidth(const WShearWall& wall);
float GetRoundLength(double feet, double metres);  // Returns a length that is round in the units of the country.
float GetCarWidth();                               // Returns the least width of a garage door.
