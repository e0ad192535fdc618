#pragma once
#include "building/walls/StandardWalls.h"

// The walls of an opened building name the standard wall that they were made from. Brings the positions in line with
// the user's library, by construction and name; what it lacks is added to it. True when it has grown.
bool MatchStandardWalls(WWallArray& walls, StandardWalls& library);
