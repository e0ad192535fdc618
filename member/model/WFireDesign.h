#pragma once
#include <array>

#include "member/results/MemberCodes.h"

// Type X gypsum boards on one side. Thin: 12.7 mm, thick: 15.9 mm.
enum class BoardProtection : int { Mixed = -1, None = 0, OneThin = 1, OneThick = 2, TwoThin = 3, TwoThick = 4 };

enum class FireMembrane : int { None = 0, GypsumBoard = 1, Plaster = 2 };
enum class MembraneLath : int { Unknown = 0, Gypsum = 1, Metal = 2 };
enum class PlasterFinish : int {
  Unknown = -1,
  CementSand = 0,
  LimeSand = 1,
  GypsumSand = 2,
  GypsumWoodFibre = 3,
  GypsumPerlite = 4,
  GypsumVermiculite = 5
};
enum class CavityInsulation : int { Unknown = 0, None = 1, GlassFibre = 2, Cellulose = 3, RockFibre = 4 };
enum class ResilientChannels : int { None = 0, At400 = 1, At600 = 2 };  // spacing in mm
// The thickness of a gypsum board, or of plaster on a lath. For plaster, the number in the name is in mm.
enum class MembraneThickness : int {
  Unknown = -1,
  ThinBoard = 0,
  ThickBoard = 1,
  GypsumLath13 = 2,
  GypsumLath16 = 3,
  GypsumLath19 = 4,
  MetalLath19 = 5,
  MetalLath23 = 6,
  MetalLath26 = 7
};

// A membrane of boards or plaster may protect studs or joists from fire. Their fire resistance is then only known up to
// certain spacings and sizes. This says which of these limits they exceed.
enum class FramingLimit : int {
  None = 0,
  StudSpacing = 1,
  RoofJoistSpacing = 2,
  FloorJoistSpacing = 3,
  StudSize = 4,
  RoofJoistSize = 5,
  FloorJoistSize = 6,
  ThinMembraneJoistSize = 7
};

// The fire design of a member: the required resistance, the exposed sides, and their protection. In minutes.
struct WFireDesign {
  int exposedSides = 0;  // 0: no fire design
  float requiredMinutes = 60, achievedMinutes = 0;
  FramingLimit limitStatus = FramingLimit::None;
  std::array<bool, 4> exposed{};                    // the index is a FireSide
  std::array<BoardProtection, 4> sideProtection{};  // the index is a FireSide
  bool bearingExposedAtEnd = false;  // US: a fire also reaches the bearings at the ends, and shortens them

  // The membrane: boards or plaster that protect the studs or joists of a wall, floor or roof from fire.
  FireMembrane membrane = FireMembrane::None;
  MembraneThickness savedThickness = MembraneThickness::Unknown;
  MembraneLath lath = MembraneLath::Unknown;
  PlasterFinish plasterFinish = PlasterFinish::Unknown;
  CavityInsulation insulation = CavityInsulation::None;
  int membranePlies = 0;       // 0: unknown
  float framingSpacing = 600;  // mm
  ResilientChannels channelSpacing = ResilientChannels::None;
  bool metalLathStrips = false, wireMesh = false;
  // Bits for values that were added later, see WMemberArchive.cpp. Bits without a meaning are kept as they were read.
  int spareWord = 0;
  bool gypsumLathAt300 = false, concreteTopping = false;
  bool exteriorWall = false, loadBearingWall = false, nonLoadBearingWall = false;
  MembraneThickness membraneThickness = MembraneThickness::Unknown;

  bool operator==(const WFireDesign&) const = default;
};
