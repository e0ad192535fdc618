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

struct ReinforcedJoist {
  const Candidate& candidate;
  const DesignedJoist& joist;
  ReinforcementPiece piece;
};

float GetReinforcementMoment(const ReinforcedJoist& of);
ReinforcementShear GetReinforcementShear(const ReinforcedJoist& of);
float GetReinforcementStiffness(const ReinforcedJoist& of);     // EI
float GetReinforcementSupportShear(const ReinforcedJoist& of);  // of its fasteners
// `resistance`: of all plies of the joist on that length.
float GetReinforcementBearingAddition(const ReinforcedJoist& of, float length, float resistance);

// Those of which the design may choose, ascending.
std::vector<int> ListReinforcementThicknesses(const WReinforcement& reinforcement);
// False where the rule set asks for the strengths of the chosen panels and lists none.
bool HasReinforcementStrengths(const WReinforcement& reinforcement);
