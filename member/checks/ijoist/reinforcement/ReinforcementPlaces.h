#pragma once
// Finds where an I-joist may be reinforced: at a support next to a cantilever,
// or in some editions next to a point load.
#include "member/checks/DesignRun.h"

struct ReinforcementPlace {
  std::array<float, 2> reach{};  // from the support, to the left and to the right
  int cantilever = -1;           // span of a cantilever that is covered completely; -1: none
  float lever = 0;               // lever arm of the shear that bends the reinforcement

  float Length() const { return reach[0] + reach[1]; }  // nailed over this length
};

// Returns the distance from a support up to which point loads go straight into it.
float GetBearingOffset(const DesignedMember& member, const Candidate& candidate, int support);

// Returns where the joist may be reinforced at a support. Returns nothing if there is no reason for
// reinforcement, or if it would cover an opening.
std::optional<ReinforcementPlace> FindReinforcementPlace(const DesignRun& run, const Candidate& candidate, int support,
                                                         ReinforcementKind kind);

// True if the reinforcement that the user entered fits a cantilever of this length, which is so from 5 to 24 in.
// Shorter cantilevers have no room for the nails.
bool FitsEnteredReinforcement(float cantilever);
