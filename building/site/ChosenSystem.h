#pragma once
// US: the seismic force-resisting system of a site, from table 12.2-1 of ASCE 7 or table 16-N of UBC 1997. Designs use
// its factors R and Cd. The user may enter others, which belong to no system.
#include <vector>

#include "building/site/SeismicSystems.h"

struct WSeismicData;

// The groups of the table have the numbers of FrameSystem; moment frames and others follow.
const std::vector<SeismicSystem>& GetUSSystems(const WSeismicData& data);
// The systems of a group whose factors are published. Those of the others have to be entered.
std::vector<const SeismicSystem*> ListUSSystems(const WSeismicData& data, int group);

// The system that has the factors of both directions: the one that was chosen, else light-frame walls. Null: none has.
const SeismicSystem* FindUSSystem(const WSeismicData& data);
int GetUSSystemGroup(const WSeismicData& data);

// Choosing a system sets R and Cd of both directions.
void TakeUSSystem(WSeismicData& data, const SeismicSystem& system);
// Light-frame walls of the site's FrameSystem. A direction with the low factors of other materials than wood panels
// gets those again, as high ones would make its forces too small.
void TakeLightFrameWalls(WSeismicData& data);
// Files of older programs name no system: the site takes the one that has its factors.
void NameUSSystem(WSeismicData& data);
