#pragma once
// Codes for members. Files store their numbers.
#include "analysis/SupportCodes.h"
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

// How the user enters spans. Design: between reaction points. Clear: between the faces of the
// supports. Full: up to the ends of the member.
enum class SpanType : int { Design = 0, Clear = 1, Full = 2 };

// Whether a span is a cantilever at the start or the end of the member.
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

// Codes for bearing lengths. A bearing length is stored as one of these codes, or as a length.
namespace BearingLength {
inline constexpr float Unknown = -1, SupportWidth = -2, SupportDepth = -3;
// The bearing of a point load on top of the member is as long as the bearing below it, half as
// long, or twice as long; or there is none.
inline constexpr float PointSame = -1, PointHalf = -0.5f, PointContinuous = -2, PointNone = 0;
}  // namespace BearingLength
inline constexpr float SameWidthAsMember = -1;  // code for a bearing width that equals the width of the member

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

namespace LateralSupport {
inline constexpr float AtSupports = -1, Continuous = 0;  // any other value is the spacing of lateral supports
}

// Direction of the outer layers of CLT.
enum class PanelOrientation : int { NoPanel = -1, AlongSpan = 0, AcrossSpan = 1 };
enum class NotchKind : int { None = 0, Top = 1, Bottom = 2 };
enum class NotchedEnds : int { None = -1, Both = 0, First = 1, Last = 2, MoreThanTwo = 4 };
enum class ServiceTemperature : int { UpTo100F = 0, UpTo125F = 1, UpTo150F = 2 };
enum class Wane : int { None = 0, OneSide = 1, BothSides = 2 };
enum class ContinuousSpanCase : int { TwoSpans = 0, Other = 1 };        // spans of the joists that load a beam
enum class PanelJoint : int { Protected = 0, UnprotectedHalfLap = 1 };  // between CLT panels, in a fire
enum class MemberFace : int { None = 0, Front = 5, Back = 6 };          // the side on which loads hang

// What stiffens a Canadian floor against vibration.
enum class FloorConstruction : int {
  NotSet = -1,
  Strapping = 0,
  Bridging = 1,
  StrappingAndBridging = 2,
  GypsumBoard = 3,
  FurredCeiling = 4,
  BridgingAndFurredCeiling = 5,
  ConcreteTopping = 6,
  NoVibrationDesign = 7
};
enum class FloorTopping : int { None = 0, Concrete = 1, Panel = 2 };
enum class PanelAttachment : int { NotSet = -1, Nailed = 0, NailedAndGlued = 1 };

enum class ReinforcementKind : int {
  None = 0,
  PanelSidesUnknown = 1,
  PanelOneSide = 2,
  PanelTwoSides = 3,
  PanelOneSide24 = 4,
  PanelTwoSides24 = 5,
  IJoist = 6
};

enum class GoverningCriterion : int {
  Bending = 0,
  Shear = 1,
  Axial = 2,
  Combined = 3,
  Deflection = 4,
  Fire = 5,
  Vibration = 6,
  Unknown = 7,
  None = 11
};

enum class FireSide : int { Bottom = 0, Top = 1, Right = 2, Left = 3 };
inline constexpr int AnyPlies = 65535;
inline constexpr int MaxSpans = 6, MaxSupports = MaxSpans + 1;
