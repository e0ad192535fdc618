#pragma once
#include <array>

#include "member/results/MemberCodes.h"

enum class FireMembrane : int { None = 0, GypsumBoard = 1, Plaster = 2 };

// The fire design of a member: what is asked, which sides burn, what protects them. Minutes.
struct WFireDesign {
  int exposedSides = 0;  // 0: no fire design
  float requiredMinutes = 60, achievedMinutes = 0;
  int limitStatus = 0;            // framing limit of the membrane method that fails, 0 none
  std::array<bool, 4> exposed{};  // by FireSide
  // By FireSide: 0 none, 1 one board of 12.7 mm, 2 one of 15.9 mm, 3 two of 12.7 mm, 4 two of 15.9 mm.
  std::array<int, 4> sideProtection{};
  bool bearingExposedAtEnd = false;  // never stored

  // Membrane of a wall, floor or roof assembly.
  FireMembrane membrane = FireMembrane::None;
  int savedThickness = -1;
  int lath = 0;                // 0 unknown, 1 gypsum, 2 metal
  int plasterFinish = -1;      // -1 unknown, 0 cement/sand … 5 gypsum/vermiculite
  int insulation = 1;          // 0 unknown, 1 none, 2 glass fibre, 3 cellulose, 4 rock or slag fibre
  int membranePlies = 0;       // 0 unknown
  float framingSpacing = 600;  // mm
  int channelSpacing = 0;      // resilient channels: 0 none, 1 at 400 mm, 2 at 600 mm
  bool metalLathStrips = false, wireMesh = false;
  int spareWord = 0;  // only kept
  bool gypsumLathAt300 = false, concreteTopping = false;
  bool exteriorWall = false, loadBearingWall = false, nonLoadBearingWall = false;
  int membraneThickness = -1;  // -1 unknown; board 0, 1; plaster on gypsum lath 2 to 4, on metal lath 5 to 7

  bool operator==(const WFireDesign&) const = default;
};
