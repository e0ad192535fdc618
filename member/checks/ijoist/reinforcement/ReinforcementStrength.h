#pragma once
// What panels on its web or a piece of I-joist add to the listed values of a joist, by the rule set of the edition.
// A piece is fixed to the outside of the member: it does not grow with the plies.
#include "member/checks/DesignRun.h"
#include "member/checks/ijoist/DesignedJoist.h"

struct ReinforcementPiece {
  ReinforcementKind kind = ReinforcementKind::None;
  int thicknessIndex = -1;  // of panels, into WSSheathing::Thicknesses
  float length = 0;
  float lever = 0;  // with which the shear bends it
};

struct ReinforcementShear {
  float resistance = 0;
  ReinforcementMode mode = ReinforcementMode::ShearStrength;
};

// A piece on the joist that it reinforces.
struct ReinforcedJoist {
  const Candidate& candidate;
  const DesignedJoist& joist;
  ReinforcementPiece piece;
};

float GetReinforcementMoment(const ReinforcedJoist& joint);
ReinforcementShear GetReinforcementShear(const ReinforcedJoist& joint);
float GetReinforcementStiffness(const ReinforcedJoist& joint);     // EI
float GetReinforcementSupportShear(const ReinforcedJoist& joint);  // of its fasteners
// `resistance`: of all plies of the joist on that length.
float GetReinforcementBearingAddition(const ReinforcedJoist& joint, float length, float resistance);

// The panel thicknesses of which the design may choose, ascending.
std::vector<int> ListReinforcementThicknesses(const WReinforcement& reinforcement);
// False where the rule set asks for the strengths of the chosen panels and lists none.
bool HasReinforcementStrengths(const WReinforcement& reinforcement);
