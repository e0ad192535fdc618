#pragma once
#include <string>

#include "member/checks/DesignRun.h"

// Squash blocks are pieces of lumber beside the joist. They lead a point load
// from above into the support, past the joist.
struct SquashBlocks {
  // `shortText`: the size of the blocks, as in "2x4" or "2x4/RB" (2x4 or rim board), or "Fail". `note`: the
  // same as a sentence, or why the blocks fail.
  std::string shortText, note;
  bool suffice = true;
};
SquashBlocks SelectSquashBlocks(float pointLoad, float bearingLength);
