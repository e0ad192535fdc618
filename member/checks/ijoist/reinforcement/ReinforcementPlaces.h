#pragma once
// Where an I-joist may be reinforced: at a support beside a cantilever, or in some editions beside a point load.
#include "member/checks/DesignRun.h"

struct ReinforcementPlace {
  std::array<float, 2> reach{};  // from the support, to the left and to the right
  int cantilever = -1;           // the span, if it covers one
  float lever = 0;               // with which the shear bends the piece

  float Length() const { return reach[0] + reach[1]; }  // over which it is nailed
};

// Point loads that are no farther from a support go straight into it.
float GetBearingOffset(const DesignedMember& member, const Candidate& candidate, int support);

// None without a reason for a piece, or where it would cover an opening.
std::optional<ReinforcementPlace> FindReinforcementPlace(const DesignRun& run, const Candidate& candidate, int support,
                                                         ReinforcementKind kind);

bool FitsEnteredReinforcement(float cantilever);  // shorter ones have no room for the nails
