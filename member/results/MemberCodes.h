#pragma once
// Code lists of the designed member. Stored as numbers.
#include "common/materials/MaterialCodes.h"

enum class MemberKind { Plain, Beam, Joist, Column, WallStud, Supporting };

enum class SpecialKind : int {
  Ordinary = 0,
  BottomPlate = 1,
  TopPlate = 2,
  JoistHeader = 3,
  FrameModel = 4,
  GeneratedPost = 10,
  Trimmer = 11,
  EndJoist = 12
};

enum class SpanType : int { Design = 0, Clear = 1, Full = 2 };  // how spans are entered

enum class Cantilevers : int { None = 0, First = 1, Last = 2, Both = 3 };

// Of one span: a cantilever at the start or the end of the member.
enum class SpanKind : int { Ordinary = 0, StartCantilever = 1, EndCantilever = 2 };

enum class SupportType : int {
  Beam = 0,
  Column = 1,
  Wall = 2,
  SillPlate = 3,
  Hanger = 4,
  OtherNonWood = 5,
  FloorPanel = 6,
  TableHanger = 7,
  WallPanel = 8,
  Connection = 9,
  Unset = 11
};

// Bearing lengths as entered: a length, or one of these.
namespace BearingLength {
inline constexpr float Unknown = -1, SupportWidth = -2, SupportDepth = -3;
inline constexpr float PointSame = -1, PointHalf = -0.5f, PointContinuous = -2, PointNone = 0;  // at point loads
}  // namespace BearingLength
inline constexpr float SameWidthAsMember = -1;  // bearing width

enum class UnknownBearingRule : int { Exact = 0, Rounded = 1, NextListed = 2, EndsRounded = 3 };
enum class WebStiffeners : int { Unknown = 0, None = 1, Present = 2 };
enum class LoadSharing : int { None = 0, Case1 = 1, Case2 = 2, JoistHeader = 3 };
enum class Treatment : int { None = 0, Preservative = 1, FireRetardant = 2 };
enum class BuiltUpFastener : int { NoPlies = -1, Nailed = 0, Bolted = 1, SplitRing = 2, NotConnected = 3 };
enum class PlyConnector : int {
  None = 0,
  CommonNails = 1,
  SpiralNails = 2,
  PowerDrivenNails = 3,
  ScrewA = 4,
  ScrewB = 5,
  ScrewC = 6,
  Bolts = 7
};
enum class EndConditions : int { Pinned = 0, FixedBase = 1, FixedBaseFreeTop = 2 };
enum class LoadedFace : int { Width = 0, Depth = 1 };  // Depth: bending about the weak axis

namespace LateralSupport {
inline constexpr float AtSupports = -1, Continuous = 0;  // else the spacing
}

enum class PanelOrientation : int { NoPanel = -1, AlongSpan = 0, AcrossSpan = 1 };  // outer layers of CLT
enum class NotchKind : int { None = 0, Top = 1, Bottom = 2 };
enum class FireSide : int { Bottom = 0, Top = 1, Right = 2, Left = 3 };
inline constexpr int AnyPlies = 65535;
inline constexpr int MaxSpans = 6, MaxSupports = MaxSpans + 1;
