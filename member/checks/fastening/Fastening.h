#pragma once
// The connectors that pass loads on one face of a built-up member to its other plies.
#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

enum class FasteningStatus : int {
  Good = 0,
  FourPlies = 1,  // nails cannot join them
  NoNailLongEnough = 2,
  NailTooShort = 3,
  NoScrewLongEnough = 4,
  ScrewTooShort = 5,
  TooShallow = 6,  // for two rows
  RowsWeaken = 7,  // bolts take more than a sixth of the depth
  TooWeak = 8,
};
std::string DescribeFasteningStatus(FasteningStatus status);

// For one candidate of a member of several plies whose connectors are to be designed; else nothing is found.
FasteningResults DesignBuiltUpFastening(const WMember& member, const DesignRun& run, const Candidate& candidate);
