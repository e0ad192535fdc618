#pragma once
// A drawing with dimensions, made of simple shapes: views that stand side by side and share their heights. In
// millimetres of the joint, with y upwards. The painter places dimensions and texts, since these depend on the scale.
#include <string>
#include <vector>

#include "platform/ui/Geometry.h"

enum class SketchInk { Girder, Purlin, Steel, Fastener, Hidden, Thin };

struct SketchShape {
  SketchInk ink;
  std::vector<CPoint> points;  // Hidden and Thin: an open line; other inks: a filled outline
};

// Dimensions in one line. Each text stands between two neighbouring points; an empty text leaves a gap.
struct DimensionChain {
  std::vector<CPoint> points;  // points between which the texts stand, in ascending order
  std::vector<std::string> texts;
};

enum class ViewSide { Left, Top, Right, Bottom };

// Dimension chains on one side of a view, from `base` outwards, and beyond them an arrow for a load.
struct DimensionBand {
  ViewSide side;
  double base = 0;  // where the dimensions begin: x at the left and right sides, y at the top and bottom
  std::vector<DimensionChain> chains = {};
  // Text at the arrow of a load. At the top of a view the arrow points down onto the view, and
  // at the right it points away from the view.
  std::string load = {};
  double loadPosition = 0;
};

struct SketchNote {
  CPoint point;  // the text begins above and to the right of this point
  std::string text;
};

struct SketchView {
  std::vector<SketchShape> shapes;  // from back to front
  std::vector<DimensionBand> bands;
  std::vector<SketchNote> notes;
  std::vector<std::string> caption;  // lines below the view
};

using Sketch = std::vector<SketchView>;
