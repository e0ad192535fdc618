#pragma once
// Computes what panels on the web or a piece of I-joist add to the listed values of a joist, by the rule set of the
// edition. Reinforcement is fixed to the outside of the member, so it doesn't increase with the number of plies.
#include "member/checks/DesignRun.h"
#include "member/checks/ijoist/DesignedJoist.h"

struct ReinforcementPiece {
  ReinforcementKind kind = ReinforcementKind::None;
  int thicknessIndex = -1;  // index in WSSheathing::Thicknesses; -1: not a panel
  float length = 0;
  float lever = 0;  // lever arm of the shear that bends the reinforcement
};

struct ReinforcementShear {
  float resistance = 0;
  ReinforcementMode mode = ReinforcementMode::ShearStrength;
};

// A reinforcement, and the joist to which it is fixed.
struct ReinforcedJoist {
  const Candidate& candidate;
  const DesignedJoist& joist;
  ReinforcementPiece piece;
};

float GetReinforcementMoment(const ReinforcedJoist& joint);
ReinforcementShear GetReinforcementShear(const ReinforcedJoist& joint);
float GetReinforcementStiffness(const ReinforcedJoist& joint);     // EI of the reinforcement
float GetReinforcementSupportShear(const ReinforcedJoist& joint);  // capacity of the reinforcement's fasteners
// Returns what the reinforcement adds to the resistance at a support. `resistance`: resistance of all
// plies of the joist on this bearing length.
float GetReinforcementBearingAddition(const ReinforcedJoist& joint, float length, float resistance);

// Returns the panel thicknesses among which the design may choose, ascending.
std::vector<int> ListReinforcementThicknesses(const WReinforcement& reinforcement);
// False if the rule set needs the strength of the chosen panels, but has none for them.
bool HasReinforcementStrengths(const WReinforcement& reinforcement);
