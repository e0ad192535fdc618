#pragma once
// What the column checks of both standards share.
#include "member/checks/DesignRun.h"

// Effective lengths of a column; 0 where it is held all along.
struct ColumnLengths {
  float depth = 0, width = 0;  // buckling across d, across b
};
ColumnLengths GetColumnLengths(const DesignedMember& member, int span);
ColumnLengths GetUnbracedColumnLengths(const DesignedMember& member, int span);  // without Ke
// A wall of glulam is a section on its side: its thickness is b, and the braces of the wall are those across it.
bool IsGlulamWall(const ServiceConditions& service);
// The length over which cross-laminated timber buckles across its layers. For a column the longer of the two counts.
float GetPanelBucklingLength(const DesignedMember& member, int span);

// The part of a moment at the top of a column that acts at a part of its height.
float ShareOfTopMoment(float part, EndConditions ends);

// The same column loaded on its other faces, for what bends it that way.
DesignRun TurnToOtherFace(const DesignRun& run);

// Keeps what a combination shows of a column in compression and bending: the axial force as part of the load under
// which it buckles, and the moment.
void RecordBuckling(int entry, float ratio, float moment, CombinedResults& results);

// What the fasteners of a built-up column leave of the stiffness of one piece. Kf of TQR 15.3.2; O86 6.5.5.4.
float GetBuiltUpColumnFactor(BuiltUpFastener fastener);
