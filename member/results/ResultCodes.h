#pragma once
// Code lists of the results: which rule, place or direction decided a check.

enum class DesignProcedure : int;  // ASD or LRFD, see GravityDesignSettings.h

// How a typed size compares with the sizes of its material.
enum class CustomSizeClass : int {
  TooWideForMachineGraded = -3,
  TooSmallForTimber = -2,
  TooLargeForLumber = -1,
  None = 0,
  BeamsAndStringers = 1,
  PostsAndTimbers = 2
};

enum class EminSource : int { None = 0, StrongAxis = 1, WeakAxis = 2, Both = 3 };
// The place in a span where the moment governs. Edges of web openings have numbers from FirstOpeningEdge on.
enum class MomentLocation : int { LeftEnd = 0, Maximum = 1, RightEnd = 2, FirstOpeningEdge = 3 };

enum class NotchedFace : int { None = 0, Compression = 1, Tension = 2 };
// The rule that governs glulam in shear: the one for Vr, for Wr, or for Fr at a notch.
enum class GlulamShearRule : int { None = 0, Simplified = 1, TotalLoad = 2, Notch = 3 };
// The clause of O86 that gives Vr of glulam. Since 2014 there are clauses for long and
// for short notches on the compression face.
enum class GlulamShearClause : int { Of2009 = 0, LongCompressionNotch = 1, ShortCompressionNotch = 2, General = 4 };
// Which check limits the shear resistance of a reinforced I-joist.
enum class ReinforcementMode : int { ShearStrength = 0, BendingShear = 1, Nailing = 2 };
enum class HoleEdge : int { Centre = -1, Left = 0, Right = 1 };

// How axial force makes the member fail: in tension, by buckling in the direction of its depth, or by buckling in the
// direction of its width. The latter may affect all plies together or each ply separately.
enum class AxialMode : int { Tension = -1, Depth = 0, FullWidth = 1, SinglePly = 2 };

enum class MinimumBearingAt : int { None = -1, Interior = 0, End = 1, Both = 2 };
enum class BearingGovernedBy : int {
  Member = 0,
  SupportingMember = 1,
  GivenLength = 3
};  // GivenLength: the entered length is enough

enum class FireLoadKind : int { None = 0, Bending = 1, Axial = 7 };

enum class FasteningStatus : int {
  Good = 0,
  FourPlies = 1,  // nails are only designed for up to three plies
  NoNailLongEnough = 2,
  NailTooShort = 3,
  NoScrewLongEnough = 4,
  ScrewTooShort = 5,
  TooShallow = 6,  // for two rows of fasteners
  RowsWeaken = 7,  // the holes of all rows of bolts take more than a sixth of the depth, too much to be ignored
  TooWeak = 8,
};
