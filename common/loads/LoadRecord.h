#pragma once
// One load as the analysis and the concept plan use it, in stored units (US inch
// and pound, Canada millimetre and newton).
#include <array>
#include <string>

#include "common/loads/LoadCodes.h"

inline constexpr int NoSlot = 0xFFFF;  // the link refers to no record

// Crossing of two gridlines, as slots in the list of gridlines.
struct GRIDPOINT {
  int northSouth = NoSlot;
  int eastWest = NoSlot;
  bool operator==(const GRIDPOINT&) const = default;
};

struct LOAD {
  std::string name;
  int distribution = LoadCode::FullLine;  // LoadCode
  int loadType = LoadCode::Dead;          // LoadCode
  bool patterned = false;                 // takes part in pattern loading
  float startMagnitude =
      0;  // startMagnitude: force per length or area, force or moment; of an opening its length, of a region its width
  float endMagnitude = 0;    // force or moment at the end of the load; of an opening its second size
  float start = 0, end = 0;  // distance from the first node of the member
  float tributaryWidth = 0;  // turns area loads into line loads
  bool componentsAndCladding = false;
  float eccentricity = 0;   // eccentricity of an axial load
  bool eitherSide = false;  // the eccentricity counts on the worse side of the axis
  bool exterior = false;    // Canada: live load that comes directly from an exterior surface, and never acts with snow
  bool enteredAsUniform = false;  // a point load entered as a uniform load
  int alternative = 0;            // wind and seismic loads with different numbers never act together; 0: acts with any

  // Only for loads of the concept plan.
  std::array<bool, 9> onLevel{};
  int pointCount = 0;  // 1 point, 2 line, 3 or 4 area; -1 attached to a member by the design run
  std::array<GRIDPOINT, 4> points{};
};
