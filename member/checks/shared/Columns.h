#pragma once
// Functions for the column checks of both standards.
#include "member/checks/DesignRun.h"

// Effective lengths of a column; 0 if it is continuously braced.
struct ColumnLengths {
  float depth = 0, width = 0;  // for buckling in the direction of d and in that of b
};
ColumnLengths GetColumnLengths(const DesignedMember& member, int span);
// Returns the effective lengths without the factor Ke, that is the distances between braces.
ColumnLengths GetUnbracedColumnLengths(const DesignedMember& member, int span);
// True for a glulam wall. Its section lies on its side: b is the thickness of the wall.
bool IsGlulamWall(const ServiceConditions& service);
// Returns the length over which a cross-laminated panel buckles out of its plane. For a column this is the
// longer one of the two effective lengths.
float GetPanelBucklingLength(const DesignedMember& member, int span);

// Returns the share of a moment at the top of a column that acts further down. `part`: height of the
// place, from 0 at the base to 1 at the top.
float ShareOfTopMoment(float part, EndConditions ends);

// Returns the same column, but loaded on the adjacent face.
DesignRun TurnToOtherFace(const DesignRun& run);

// Records the greatest ratio of axial force to buckling load, and the greatest moment of each combination.
void RecordBuckling(int entry, float ratio, float moment, CombinedResults& results);

// True if plies are too thin for a built-up column: thinner than 1-1/2 in (TQR 15.3.1) or 38 mm (O86 6.5.5.4).
bool ArePliesTooThin(float thickness);
// Returns how the plies of a column are joined. Fasteners don't count if the plies are too thin.
BuiltUpFastener GetCountedFastener(const ServiceConditions& service, const Candidate& candidate);
// True if the plies of a built-up member buckle sideways one by one under bending: by the settings, or because the
// plies of a column aren't joined.
bool TurnsPlyByPly(const DesignRun& run, const Candidate& candidate);

// Returns the factor on the buckling resistance of a built-up column for its fasteners: Kf of TQR 15.3.2; O86 6.5.5.4.
float GetBuiltUpColumnFactor(BuiltUpFastener fastener);
