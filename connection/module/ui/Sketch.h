#pragma once
// A dimensioned drawing as plain figures: views that stand side by side. Millimetres of the joint, y up; the views
// share their heights. Where dimensions and texts go depends on the scale, and is left to the painter.
#include <string>
#include <vector>

#include "platform/ui/Geometry.h"

enum class SketchInk { Girder, Purlin, Steel, Fastener, Hidden, Thin };

struct SketchShape {
  SketchInk ink;
  std::vector<CPoint> points;  // Hidden and Thin: an open line; else a filled outline
};

// Dimensions in one line. A text stands between each two points; an empty one leaves a gap.
struct DimensionChain {
  std::vector<CPoint> points;  // ascending along the line
  std::vector<std::string> texts;
};

enum class ViewSide { Left, Top, Right, Bottom };

// Chains one behind the other, from `base` outwards; and beyond them an arrow for a load.
struct DimensionBand {
  ViewSide side;
  double base = 0;  // x or y
  std::vector<DimensionChain> chains = {};
  std::string load = {};  // down onto the view from the top, or out of it to the right
  double loadPosition = 0;
};

struct SketchNote {
  CPoint point;  // it stands above this point, and to its right
  std::string text;
};

struct SketchView {
  std::vector<SketchShape> shapes;  // from back to front
  std::vector<DimensionBand> bands;
  std::vector<SketchNote> notes;
  std::vector<std::string> caption;  // lines below it
};

using Sketch = std::vector<SketchView>;
