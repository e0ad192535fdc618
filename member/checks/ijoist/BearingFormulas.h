#pragma once
// Computes the bearing of open-web joists, and of I-joists whose maker gives a formula instead of a table.
#include "member/checks/ijoist/BearingTable.h"

struct JoistSeat {
  BearingPlace place = BearingPlace::Exterior;
  float length = 0;
  bool stiffeners = false;
  float pinToEndDistance = 0;  // only for pinned trusses
};

// Returns the resistance of all plies at a support. It is 0 below the least listed bearing
// length, and constant above the greatest.
float GetResistanceByFormula(const Candidate& candidate, const JoistSeat& seat);

// Returns the bearing length that carries the force. Tries lengths in steps of half an inch, beginning with the least
// listed one. If no length carries the force, returns the first one with the greatest resistance.
float FindLengthByFormula(const Candidate& candidate, JoistSeat seat, float force);
