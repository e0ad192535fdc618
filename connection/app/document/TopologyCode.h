#pragma once
// The code of a topology. Its bits say which members meet, and how they lie.
#include <cstdint>

struct TopologyCode {
  enum Bit {
    SecondaryAreBeams = 0,  // if not set, secondary members are joists
    SecondaryOnTop = 1,
    SecondarySpread = 2,  // secondary members fan out at equal angles; if not set: they are in line or perpendicular
    MainIsBeam = 6,
    MainIsGirder = 7,
    MainBelow = 8,
    FarSide = 9,  // secondary members are drawn above or left of the main member; with NearSide: on all sides
    NearSide = 10,
    MainHorizontal = 11,
    HasMainBeam = 12,
    Upright = 13,
    Across = 15,
    InLine = 17,
    Turned = 18,
    HasColumn = 19,
    FlushWithColumn = 20,
    MainSloped = 22,
    MainAndSide = 24,
    SteelSide = 25,
    Skewed = 26,
    Offset = 27,
    Overlap = 28,
    ConcreteForcesAsNamed = 29,
    LedgerAndConcrete = 31,
  };

  bool operator[](Bit bit) const { return bits >> bit & 1; }
  int GetSecondaryCount() const { return bits >> 3 & 7; }

  uint32_t bits = 0;
};
