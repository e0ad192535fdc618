#pragma once
// The directions in which a Canadian column can buckle. Each has a row in the check table and one in the factors table.
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckedSection.h"

struct ColumnDirection {
  const char *checkLabel, *factorSuffix;
  AxialResults::Direction results;
  bool governs = false;
};

// Returns the directions in which the column can buckle. The tables of factors and of checks have one row for each.
// Returns none for tension, steel and panels, which have a single row for axial force.
std::vector<ColumnDirection> GetColumnDirections(const CheckedSection& checked);
