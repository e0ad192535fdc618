#pragma once
// Computes how much of the loads on one face of a built-up member its connectors have to transfer to the other plies.
#include <vector>

#include "member/checks/DesignRun.h"
#include "member/model/wmember/WMember.h"

// The transfer between plies that governs the design of the connectors.
struct SideTransfer {
  float perLength = 0;
  int entry = -1;  // index of the governing combination; -1: nothing is transferred
  float durationFactor = 1;
  MemberFace face = MemberFace::None;
};

// A part of the member around one or more point loads. Positions are measured from the first support.
struct SideLoadWindow {
  float start = 0, end = 0;
  float reach = 0;  // distance to either side over which each load is spread
  float GetCentre() const { return (start + end) / 2; }
  float GetWidth() const { return end - start; }
};
// Returns windows around the point loads, which reach as far to either side as the member
// is deep. Windows that overlap are joined.
std::vector<SideLoadWindow> BuildSideLoadWindows(const WMember& member, float depth);

// Returns the greatest load that the connectors have to transfer to the other plies. `window`: the part of the member
// to check, including its point loads, each spread over `reach`; null: only line loads along the member count.
SideTransfer GetSideLoadTransfer(const WMember& member, const DesignRun& run, const Candidate& candidate,
                                 const SideLoadWindow* window = nullptr);

// Returns the load that the connectors have to transfer between the plies. `front`,
// `back`: loads on the two faces of the member.
float GetTransferredShare(int plies, float front, float back);
