#pragma once
#include "building/walls/StandardWalls.h"

// Links the walls of an opened building to the user's library of standard walls, by construction and name. Adds
// standard walls that the library lacks. Returns true if it has added any.
bool MatchStandardWalls(WWallArray& walls, StandardWalls& library);
