#pragma once
#include <string>

#include "member/checks/DesignRun.h"

// Pieces of lumber beside the joist that lead a point load from above past it into the support.
struct SquashBlocks {
  std::string shortText, note;  // "2x4/RB" and what to use, or "Fail" and why
  bool suffice = true;
};
SquashBlocks SelectSquashBlocks(float pointLoad, float bearingLength);
