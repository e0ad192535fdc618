#pragma once
// The loads of one cycle of a run, including copies of the loads in the model. A step first deletes its own loads,
// found by source, level and diaphragm, and then adds new ones: so it can run again.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"
#include "building/lateral/LineAnchorage.h"
#include "common/loads/WLoadArray.h"

// A lateral load case for which the building has loads in a direction. The caller sets its diaphragm.
struct LateralLoadCase : ForceCase {
  bool ownSlot = false;  // true: the case has loads of its own; false: it uses the loads that all cases of a side share
};

struct RunLoads {
  struct Face {
    WLoadArray all;        // all loads on the face; deleted when a cycle starts
    WLoadArray generated;  // only the generated loads on the face
  };
  struct Line {
    WLoadArray forces;                      // on the whole line, by level: stages Given, Assembled and Accumulated
    WLoadArray gaps;                        // US: loads over gaps and openings
    ByCase<WLoadArray> collectors;          // diaphragm and collector forces
    std::vector<LevelAnchorage> anchorage;  // [level - 1]: vertical forces at the ends of segments
  };
  struct Opening {
    WLoadArray gravity, transfer, dragStruts;
  };
  struct Wall {
    WLoadArray gravity;             // dead and live loads on the segments
    WLoadArray forces;              // shear forces of the segments, and the design shear
    WLoadArray vertical;            // dead loads less uplift, for the views
    std::vector<Opening> openings;  // one for each opening of the wall, in the same order
  };
  std::vector<std::array<Face, 4>> faces;             // [level - 1][WFaceIndex]
  std::vector<Line> lines;                            // one for each shear line of the structure, in the same order
  std::vector<Wall> walls;                            // one for each wall of the structure, in the same order
  std::array<std::vector<LateralLoadCase>, 2> cases;  // load cases by direction
  WLoadArray roofUplift;                              // uplift merged by roof panel, if the run finds no forces

  Face& GetFace(int level, WFaceIndex face) { return faces.at(level - 1).at(static_cast<size_t>(face)); }
  const Face& GetFace(int level, WFaceIndex face) const { return faces.at(level - 1).at(static_cast<size_t>(face)); }
};
