#pragma once
// Code lists of loads. They are stored as 32-bit integers in files and records, so their numbers never change.

// Which of the two intensities of a load is meant, or which of its two locations.
enum class WLoadEnd : int { End = 0, Start = 1 };

// The type of a load on a member. The analysis, reactions and reports use the types 0 to 8.
enum class WMemberLoadType : int {
  None = -1,
  Dead = 0,
  Live = 1,
  Snow = 2,
  Wind = 3,
  RoofLive = 4,           // only in the US
  StorageLiveCanada = 4,  // live storage load, in Canada
  Hydrostatic = 5,        // earth pressure
  Seismic = 6,
  StorageLiveUS = 7,  // live storage load, in the US
  SoilDead = 7,       // dead load of soil, in Canada
  Impact = 8,
  ConcentratedLive = 9,  // the moving concentrated live load
  PointOfInterest = 10,  // no load: a place whose results are wanted
  WebHole = 11,          // no loads: openings in the member
  DuctChase = 12,
  ReinforcedOpening = 13,
};

// The type of a load on a building.
enum class WLoadType : int {
  None = -1,
  Dead = 0,
  WindCladding = 1,  // components and cladding: always an area load
  WindShear = 2,
  WindUplift = 3,
  Seismic = 4,
  BuildingMass = 5,
  Live = 6,
};

enum class WDistribution : int {
  None = -1,
  Point = 0,
  Line = 1,
  Area = 2,
  Moment = 3,
  PointOfInterest = 10,
  RoundOpening = 11,
  SquareOpening = 12,
  RectangularOpening = 13,
  OblongOpening = 14,
};

// The shape of a load. It follows from distribution, intensities, orientation and length.
enum class WLoadShape : int {
  NoShape = -2,
  None = -1,
  FullLine = 0,
  PartialLine = 1,
  FullArea = 2,
  Triangular = 3,
  Trapezoidal = 4,
  Point = 5,
  Axial = 6,
  PartialArea = 7,
  Moment = 8,
  PointOfInterest = 9,
  RoundOpening = 10,
  SquareOpening = 11,
  RectangularOpening = 12,
  OblongOpening = 13,
};

enum class WForceKind : int {
  Intensity = 0,  // an ordinary load, and none of the forces below
  LineForce = 1,  // concentrated force on a shear line
  DragStrut = 2,
  HoldDown = 3,   // force at the end of a wall or segment
  AlongLine = 4,  // shear flow along a line or segment
};

// The direction of wind. On a building face: 0 leeward, 1 windward. Along a
// line: 0 N to S or E to W, 1 S to N or W to E.
enum class WWindSide : int { Any = -2, None = -1, Side0 = 0, Side1 = 1, Both = 2 };

enum class WDiaphragmMode : int { Unset = -2, Both = -1, Flexible = 0, Rigid = 1 };

enum class WLoadStage : int {
  Apart = -1,  // loads that aren't summed up: those of single walls, and forces on wall segments
  Given = 0,
  Assembled = 1,    // the sum of the loads on one level
  Accumulated = 2,  // the sum of the loads on a level and on all levels above
};

enum class WForceGroup : int { Both = -1, Wind = 0, Seismic = 1 };
enum class WForceLevel : int { None = -1, Deflection = 1, Design = 2 };

enum class WExtentKind : int {
  None = -1,
  ShearLine = 0,
  Wall = 1,
  BuildingFace = 2,
  RoofPanel = 3,
  Column = 4,
  Beam = 5,
  RoofArea = 6,
};

enum class WLoadOrientation : int { Transverse = 0, Axial = 1, InPlaneEnd = 2, InPlaneTop = 3, Front = 5, Back = 6 };

enum class WFaceIndex : int { None = -1, North = 0, East = 1, South = 2, West = 3 };
constexpr WFaceIndex GetOppositeFace(WFaceIndex face) {
  return static_cast<WFaceIndex>((static_cast<int>(face) + 2) % 4);
}

enum class WLoadOrigin : int { Copy = 0, Entered = 1, Generated = 2, HandedDown = 3 };

// The cases of the envelope procedure for low-rise buildings.
enum class WLoadPattern : int { AnyButNone = -2, None = 0, A1 = 1, A2 = 2, B1 = 3, B2 = 4 };

enum class WLateralCase : int {
  None = -1,
  SeismicSide1 = 0,
  WindSide1 = 1,  // wind from the south or west
  WindSide0 = 2,  // wind from the north or east
  SeismicSide0 = 3,
  Minimum = 4,
  Partial = 5,
  FromSouthEast = 6,
  FromNorthWest = 7,
  GoverningWind = 9,  // values 9 to 11 ask for results of the governing case; no load has one of these values
  GoverningSeismic = 10,
  Governing = 11,
};

enum class WWindMethod : int { None = -1, General = 0, LowRise = 1, AsceGeneral = 2, AsceLowRise = 3 };

enum class WEndSide : int { NotApplicable = -1, Near = 2, Unset = 5, Far = 6 };

enum class WLoadSource : int {
  None = 0,
  LineAbove = 1,
  WallPiece = 2,
  OverOpening = 3,
  PerforatedWall = 4,
  DesignShear = 5,
  SegmentShear = 6,
  CombinedHoldDown = 7,
  DragStrutPieceLeft = 8,
  DragStrutPieceRight = 9,
  DragStrutOpeningLeft = 10,
  DragStrutOpeningRight = 11,
  CarriedFromAbove = 12,
  FloorDead = 13,
  WallSelfWeight = 14,
  RoofDead = 15,
  CeilingDead = 16,
  GableEnd = 17,
  Snow = 18,
  WallAbove = 19,
  StoreyWeightProfile = 20,
  SegmentForce = 22,
  AnchoredByDeadLoad = 23,
  AnchoredByHoldDown = 24,
  WallOnLine = 26,
  CombinedHoldDownAnchored = 27,
  JoistReaction = 29,
  PointWithoutColumn = 30,
  CarriedTransfer = 33,
  CarriedPlain = 34,
  MovedToSegmentEnd = 35,
};

// Flag bits of a load.
namespace WLoadFlag {
inline constexpr unsigned GoverningWind = 0x1;
inline constexpr unsigned GoverningSeismic = 0x2;
inline constexpr unsigned GoverningAll = 0x4;
inline constexpr unsigned GoverningWindSide = 0x8;
inline constexpr unsigned SharedA = 0x40;
inline constexpr unsigned SharedB = 0x80;
inline constexpr unsigned SharedC = 0x100;
inline constexpr unsigned SharedD = 0x200;
inline constexpr unsigned SharedDiffersInCaseSlot = 0x400;
inline constexpr unsigned SharedDiffersInPattern = 0x800;
}  // namespace WLoadFlag

// The codes that analysis records and member files hold for load types and distributions.
namespace LoadCode {
inline constexpr int WallLoadParked = 9472;
inline constexpr int FullLine = 9473, FullArea = 9474, PartialLine = 9475, Triangle = 9476, Trapezoid = 9477,
                     Point = 9478, Axial = 9479, PartialArea = 9480, Moment = 9467;
inline constexpr int Dead = 9481, Live = 9482, Snow = 9483, Wind = 9484, RoofLiveOrStorage = 9485, Impact = 9486,
                     Earthquake = 9487, OldLive = 9488, EarthPressure = 9489, StorageOrSoil = 9490,
                     ConcentratedLive = 9491, PointOfInterest = 9492, WebHole = 9493, RoundOpening = 9494,
                     SquareOpening = 9495, RectangularOpening = 9496, DuctChase = 9497, ReinforcedOpening = 9498,
                     OblongOpening = 9499;
}  // namespace LoadCode

// Convert types and shapes of loads from one list of codes to another. Return None, or the code
// -1, if the other list has no such entry.
WLoadType LoadTypeOf(WMemberLoadType type);
WMemberLoadType MemberLoadTypeOf(WLoadType type);
int GetLoadTypeStringId(WMemberLoadType type);  // returns the LoadCode of a type
WMemberLoadType LoadTypeIndex(int code);  // returns the type of a LoadCode; the moving concentrated load is live load
int DistributionCode(WLoadShape shape);   // returns the LoadCode of a shape
WLoadShape DistributionIndex(int code);   // returns the shape of a LoadCode
WDistribution DistributionOf(WLoadShape shape);
