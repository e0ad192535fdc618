#pragma once
// Draws a load as a row of parallel arrows, whose lengths show its magnitude.
#include "common/loads/WLoadArray.h"
#include "common/settings/layout/LayoutOptions.h"
#include "layoutapp/drawing/ShownShapes.h"

struct ArrowRow {
  WPoint from, to;                     // ends of the load, on the loaded wall or line
  ShownOffset base, outwards;          // offset from the wall to the tips, and direction from the tips to the tails
  std::array<float, 2> lengths{1, 1};  // of the first and last arrow; negative: the arrows point away from the wall
  ArrowHead atTips = ArrowHead::Full, atTails = ArrowHead::None;
  int count = 1;  // number of gaps between arrows
  ItemStyle style;
};
void AddArrowRow(const ArrowRow& row, ShownPicture& picture);

// Returns the sums of the loads on a level and on all levels above; if there are none, the sums for single levels, or
// else the loads themselves. A run keeps all three, and they must not be drawn together.
WLoadArray TakeLastStage(const WLoadArray& loads);

// Returns the length of an arrow in heights of a line of text. `largest`: the largest intensity in the drawing.
float GetArrowLength(float intensity, float largest);

// Returns for example 120 lb/ft, or 120 ~ 180 lb/ft if the ends differ.
std::string DescribeIntensity(const WLoad& load, const LayoutOptions& options);
