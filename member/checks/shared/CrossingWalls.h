#pragma once
// Line loads that press on a short part of a member, as a wall does that crosses it. Near a support they act like
// posts.
#include <vector>

#include "common/loads/LoadCodes.h"
#include "member/checks/DesignRun.h"

struct CrossingWall {
  WMemberLoadType type{};
  float start = 0, end = 0;  // distances from the first reaction point, along the member
  float force = 0;
  float Length() const { return end - start; }
};

// Returns the line loads of one combination that are shorter than `longest`. If several of them overlap or adjoin, they
// press like one wall: each of them then has the start and the end of this wall.
std::vector<CrossingWall> FindCrossingWalls(const DesignRun& run, int entry, float longest);
// Returns the length of the shortest line load in all combinations, without partial loading; infinite if there is none,
// and 0 if it isn't known.
float FindShortestLineLoad(const DesignRun& run);
