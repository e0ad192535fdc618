#pragma once
// What the column checks of both standards share.
#include "member/design/DesignRun.h"

// Effective lengths of a column; 0 where it is held all along.
struct ColumnLengths {
  float depth = 0, width = 0;  // buckling across d, across b
};
ColumnLengths GetColumnLengths(const DesignedMember& member, int span);

// What the fasteners of a built-up column leave of the stiffness of one piece.
float GetBuiltUpColumnFactor(BuiltUpFastener fastener);
