#pragma once
// Converts between points of a model and places in a window or on paper. Places have y downwards, and
// are in pixels, which are 1/96 in on paper.
#include "common/geometry/WPoint.h"
#include "common/ui/ConceptScale.h"

struct ModelMargins {
  double left = 0, top = 0, right = 0, bottom = 0;
};

// The direction from which a model is viewed: from above, or along another axis.
struct ModelAxes {
  int across = 0, up = 1;  // the visible coordinates, horizontal and vertical
  int GetDepth() const { return 3 - across - up; }
};
inline constexpr ModelAxes PlanAxes{0, 1};

// The part of a model that a window shows, with margins that don't depend on the scale.
struct ModelArea {
  WPoint low, high;
  ModelMargins margins = {};
  ModelAxes axes = PlanAxes;

  float GetWidth() const { return high[axes.across] - low[axes.across]; }
  float GetHeight() const { return high[axes.up] - low[axes.up]; }

  double FitScale(CSize room) const;  // stored lengths per pixel at which the area fills the room
  CSize GetSize(double scale) const;  // in pixels, with margins
  ModelArea Join(const ModelArea& other, double scale) const;  // covers both areas with their margins
};

struct ModelWindow {
  ModelAxes axes;
  double scale = 1;  // stored lengths per pixel
  CPoint origin;     // pixel of the model's point 0, 0
  CRect visible;

  // Returns the window that shows an area in the lower left corner of the whole drawing.
  static ModelWindow Place(const ModelArea& area, double scale, const CRect& whole, const CRect& visible);

  CPoint ToPixel(const WPoint& point) const;  // rounded, to keep thin lines sharp
  WPoint ToModel(CPoint pixel) const;         // with 0 for the invisible coordinate
  double ToPixels(float length) const { return length / scale; }
  float ToLength(double pixels) const { return static_cast<float>(pixels * scale); }
  // Returns a scale that converts between pixels of this window and positions in display units.
  ConceptScale GetDisplayScale() const;
};
