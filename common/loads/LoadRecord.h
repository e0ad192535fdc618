#pragma once
// One load as the analysis and the concept plan use it, in stored units (US inch
// and pound, Canada millimetre and newton).
#include <array>
#include <string>

#include "common/loads/LoadCodes.h"

inline constexpr int NoSlot = 0xFFFF;  // a GRIDPOINT with this number refers to no gridline

// Crossing of two gridlines, as slots in the list of gridlines.
struct GRIDPOINT {
  int northSouth = NoSlot;
  int eastWest = NoSlot;
  bool operator==(const GRIDPOINT&) const = default;
};

struct LOAD {
  std::string name;
  int distribution = LoadCode::FullLine;  // the shape of the load, as a number from LoadCode
  int loadType = LoadCode::Dead;          // the type of the load, as a number from LoadCode
  bool patterned = false;                 // takes part in pattern loading
  float startMagnitude =
      0;  // startMagnitude: force per length or area, point force or moment at the load's start; length of an opening
  float endMagnitude = 0;    // intensity at the load's end; height of an opening
  float start = 0, end = 0;  // distance from the first node of the member
  float tributaryWidth = 0;  // width by which an area load is multiplied to get a line load
  bool componentsAndCladding = false;
  float eccentricity = 0;   // eccentricity of an axial load
  bool eitherSide = false;  // the eccentricity may be to either side of the axis; the worse side counts
  bool exterior = false;    // Canada: live load that comes directly from an exterior surface, and never acts with snow
  bool enteredAsUniform = false;  // a point load entered as a uniform load
  int alternative = 0;            // wind and seismic loads with different numbers never act together; 0: acts with any

  // `onLevel`, `pointCount` and `points` are only for loads of a concept plan. `onLevel`:
  // true for each level on which the load acts.
  std::array<bool, 9> onLevel{};
  int pointCount = 0;  // 1: point load, 2: line load, 3 or 4: area load; -1: attached to a member by the design run
  std::array<GRIDPOINT, 4> points{};

  bool operator==(const LOAD&) const = default;
};
