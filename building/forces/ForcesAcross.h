#pragma once
// Finds the vertical forces with which the walls of higher storeys load a force-transfer wall.
#include <vector>

#include "building/lateral/LineCase.h"

// Returns the vertical force that passes each opening of a force-transfer wall, in the order of the openings' starts.
// Walls of all storeys above cause it, because they overturn. The wall is restrained at its ends only, so forces that
// act between its ends have to pass the openings on their way there.
std::vector<float> FindForcesAcross(const LineCase& of, const WShearWall& wall);
