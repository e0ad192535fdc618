#pragma once
// Draws a load as a row of parallel arrows, whose lengths show its magnitude.
#include "common/loads/WLoadArray.h"
#include "common/settings/layout/LayoutOptions.h"
#include "layoutapp/drawing/ShownShapes.h"

struct ArrowRow {
  WPoint from, to;                     // on the loaded wall or line
  ShownOffset base, outwards;          // place of the tips, and direction of the arrows from there
  std::array<float, 2> lengths{1, 1};  // of the first and last arrow; negative: away from the load
  ArrowHead atTips = ArrowHead::Full, atTails = ArrowHead::None;
  int count = 1;  // number of gaps between arrows
  ItemStyle style;
};
void AddArrowRow(const ArrowRow& row, ShownPicture& picture);

// Returns the loads as the last stage of a run left them. The run also keeps the earlier stages of each
// load, which would otherwise be drawn too.
WLoadArray TakeLastStage(const WLoadArray& loads);

// Returns the length of an arrow in heights of a line of text. `largest`: the largest intensity in the drawing.
float GetArrowLength(float intensity, float largest);

// Returns for example 120 lb/ft, or 120 ~ 180 lb/ft if the ends differ.
std::string DescribeIntensity(const WLoad& load, const LayoutOptions& options);
