#pragma once
// Finds which side of a column lies along the beams that bear on it. The plan doesn't say this, so the design assumes
// for each column how it would be built, and all its checks use the same direction.
#include "memberapp/concept/PlanIndex.h"

enum class ColumnStance {
  NoBeams,      // no beams bear on the column
  DepthAlong,   // the depth d lies along the beams
  WidthAlong,   // the width b lies along the beams: they run along a wall, and d is the thickness of this wall
  CheckedBoth,  // b counts for the bearing of the beams, but their load may be eccentric along b and along d
};

// A beam on a column. `width`: of its section; 0 if it isn't known.
struct BeamOnColumn {
  PlanItem item;
  PlanSegment segment;
  float width = 0;
};
// The beams that bear on a column, and the walls that touch it.
struct ColumnTop {
  std::vector<BeamOnColumn> beams;
  std::vector<PlanSegment> walls;

  bool HasWallAlong(const PlanSegment& line) const;
};

std::map<PlanItem, ColumnTop> FindColumnTops(const ConceptPlan& plan);

// Returns how a column of this width stands below beams, which have their widths here.
ColumnStance FindColumnStance(const ColumnTop& top, float columnWidth);
