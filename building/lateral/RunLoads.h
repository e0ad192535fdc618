#pragma once
// The loads of one cycle of a run. The run owns every one; the model's are copied in. A step deletes what it made, by
// source, level and diaphragm, before it adds: run twice it leaves the same as once.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"
#include "building/lateral/LineAnchorage.h"
#include "common/loads/WLoadArray.h"

// A lateral force that the loads of the building make in a direction. Its diaphragm is set by whoever asks.
struct LateralLoadCase : ForceCase {
  bool ownSlot = false;  // by loads of that case; else by such as belong to every case of their side
};

struct RunLoads {
  struct Face {
    WLoadArray all;        // deleted when a cycle starts
    WLoadArray generated;  // those of load generation apart
  };
  struct Line {
    WLoadArray forces;                      // of the line on all levels: Given, Assembled, Accumulated
    WLoadArray gaps;                        // US: loads over gaps and openings
    ByCase<WLoadArray> collectors;          // diaphragm and collector forces
    std::vector<LevelAnchorage> anchorage;  // [level - 1]: vertical forces at the ends of pieces
  };
  struct Opening {
    WLoadArray gravity, transfer, dragStruts;
  };
  struct Wall {
    WLoadArray gravity;             // dead and live loads on its pieces
    WLoadArray forces;              // of its segments, and the design shear
    WLoadArray vertical;            // dead loads less uplift, for the views
    std::vector<Opening> openings;  // as in the wall
  };
  std::vector<std::array<Face, 4>> faces;             // [level - 1][WFaceIndex]
  std::vector<Line> lines;                            // as the structure's
  std::vector<Wall> walls;                            // likewise
  std::array<std::vector<LateralLoadCase>, 2> cases;  // by direction
  WLoadArray roofUplift;                              // of the roof panels, merged; where forces are not wanted

  Face& GetFace(int level, WFaceIndex face) { return faces.at(level - 1).at(static_cast<size_t>(face)); }
  const Face& GetFace(int level, WFaceIndex face) const { return faces.at(level - 1).at(static_cast<size_t>(face)); }
};
