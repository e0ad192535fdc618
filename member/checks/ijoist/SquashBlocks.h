#pragma once
#include <string>

#include "member/checks/DesignRun.h"

// Squash blocks are pieces of lumber beside the joist. They lead a point load
// from above into the support, past the joist.
struct SquashBlocks {
  std::string shortText, note;  // "2x4/RB" and what that means, or "Fail" and why
  bool suffice = true;
};
SquashBlocks SelectSquashBlocks(float pointLoad, float bearingLength);
