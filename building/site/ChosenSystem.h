#pragma once
// US: the seismic force-resisting system of a site, from table 12.2-1 of ASCE 7 or table 16-N of UBC 1997. Designs use
// its factors R and Cd. Other factors that the user enters belong to no system.
#include <vector>

#include "building/site/SeismicSystems.h"

struct WSeismicData;

// Returns all systems of the site's code. The first groups are numbered as in
// FrameSystem; moment frames and others follow.
const std::vector<SeismicSystem>& GetUSSystems(const WSeismicData& data);
// Returns the systems of a group whose factors are published. For other systems the user has to enter factors.
std::vector<const SeismicSystem*> ListUSSystems(const WSeismicData& data, int group);

// Returns the system whose factors the site has in both directions: the chosen one, or else light-frame
// walls. Null if the factors belong to neither.
const SeismicSystem* FindUSSystem(const WSeismicData& data);
int GetUSSystemGroup(const WSeismicData& data);

// Chooses a system, and sets its R and Cd in both directions.
void TakeUSSystem(WSeismicData& data, const SeismicSystem& system);
// Chooses light-frame walls of the site's FrameSystem, for both directions. Walls without wood panels have a
// lower R and Cd than those with wood panels: a direction with low factors keeps low ones, since higher
// factors would make its forces too small.
void TakeLightFrameWalls(WSeismicData& data);
// Chooses the system that has the site's factors. Needed for files of older programs, which name no system.
void NameUSSystem(WSeismicData& data);
