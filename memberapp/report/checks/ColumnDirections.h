#pragma once
// The directions in which a Canadian column may buckle: each has a row among the checks and one among the factors.
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckedSection.h"

struct ColumnDirection {
  const char *checkLabel, *factorSuffix;
  AxialResults::Direction results;
  bool governs = false;
};

// None in tension, of steel and of panels: one row says all.
std::vector<ColumnDirection> GetColumnDirections(const CheckedSection& checked);
