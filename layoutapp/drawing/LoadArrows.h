#pragma once
// Arrows that stand side by side for a load, as long as the load is large.
#include "common/loads/WLoadArray.h"
#include "common/settings/layout/LayoutOptions.h"
#include "layoutapp/drawing/ShownShapes.h"

struct ArrowRow {
  WPoint from, to;                     // on what is loaded
  ShownOffset base, outwards;          // where the tips stand, and the direction in which the arrows stand on it
  std::array<float, 2> lengths{1, 1};  // at both ends; below 0: the arrows point away
  ArrowHead atTips = ArrowHead::Full, atTails = ArrowHead::None;
  int count = 1;  // of the gaps between the arrows
  ItemStyle style;
};
void AddArrowRow(const ArrowRow& row, ShownPicture& picture);

// A run keeps what it was given beside what it made of it, with the levels above in the end: all of it once.
WLoadArray TakeLastStage(const WLoadArray& loads);

// Heights of a line of text for an intensity, where `largest` is the largest one of the drawing.
float GetArrowLength(float intensity, float largest);

// "120 lb/ft", or "120 ~ 180 lb/ft" where its ends differ.
std::string DescribeIntensity(const WLoad& load, const LayoutOptions& options);
