#pragma once
// Loads that hang on one face of a built-up member: what its connectors pass on to the other plies.
#include <vector>

#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// What has to pass between plies at the place where it asks most of the connectors.
struct SideTransfer {
  float perLength = 0;
  int entry = -1;  // combination
  float durationFactor = 1;
  MemberFace face = MemberFace::None;
};

// A stretch around one or more point loads, from the member's first support.
struct SideLoadWindow {
  float start = 0, end = 0;
  float reach = 0;  // of one load, to either side
  float GetCentre() const { return (start + end) / 2; }
  float GetWidth() const { return end - start; }
};
// As far as the member is deep on either side of each load.
std::vector<SideLoadWindow> BuildSideLoadWindows(const WMember& member, float depth);

// What the plies pass on of the loads per length along the whole member, or with the point loads of a window, each
// spread over its reach.
SideTransfer GetSideLoadTransfer(const WMember& member, const DesignRun& run, const Candidate& candidate,
                                 const SideLoadWindow* window = nullptr);

// The larger share of the loads on both faces that has to leave the ply on which it acts.
float GetTransferredShare(int plies, float front, float back);
