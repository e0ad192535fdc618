#pragma once
// The bearing of open-web joists, and of I-joists whose maker gives a formula in place of a table.
#include "member/checks/ijoist/BearingTable.h"

struct JoistSeat {
  BearingPlace place = BearingPlace::Exterior;
  float length = 0;
  bool stiffeners = false;
  float pinToEndDistance = 0;  // pinned trusses
};

// What all plies resist: 0 below the least length, and no more above the greatest.
float GetResistanceByFormula(const Candidate& candidate, const JoistSeat& seat);

// The first of the half inches from the least length on that carries the force, or beyond which none carries more.
float FindLengthByFormula(const Candidate& candidate, JoistSeat seat, float force);
