#pragma once
// The directions in which a Canadian column can buckle. Each has a row in the check table and one in the factors table.
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckedSection.h"

struct ColumnDirection {
  const char *checkLabel, *factorSuffix;
  AxialResults::Direction results;
  bool governs = false;
};

// Returns the directions in which the column can buckle; none for tension, steel and panels, which need only one row.
std::vector<ColumnDirection> GetColumnDirections(const CheckedSection& checked);
