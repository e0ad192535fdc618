#pragma once
// Where the points of a model lie on a window or on paper. Pixels, or 1/96 in on paper, with y down.
#include "common/geometry/WPoint.h"
#include "common/ui/ConceptScale.h"

struct ModelMargins {
  double left = 0, top = 0, right = 0, bottom = 0;
};

// A model is seen along one of its axes: from above, or from a side.
struct ModelAxes {
  int across = 0, up = 1;  // the coordinates that are seen
  int GetDepth() const { return 3 - across - up; }
};
inline constexpr ModelAxes PlanAxes{0, 1};

// The part of a model that a window shows, with room around it that does not grow with the scale.
struct ModelArea {
  WPoint low, high;
  ModelMargins margins = {};
  ModelAxes axes = PlanAxes;

  float GetWidth() const { return high[axes.across] - low[axes.across]; }
  float GetHeight() const { return high[axes.up] - low[axes.up]; }

  double FitScale(CSize room) const;  // stored lengths in a pixel, with which the area fills the room
  CSize GetSize(double scale) const;  // with the margins
  ModelArea Join(const ModelArea& other, double scale) const;  // as large as both with their margins
};

struct ModelWindow {
  ModelAxes axes;
  double scale = 1;  // stored lengths in a pixel
  CPoint origin;     // pixel of the model's 0, 0
  CRect visible;

  // With the area in the lower left corner of the whole drawing.
  static ModelWindow Place(const ModelArea& area, double scale, const CRect& whole, const CRect& visible);

  CPoint ToPixel(const WPoint& point) const;  // a whole one, which keeps thin lines sharp
  WPoint ToModel(CPoint pixel) const;         // 0 along the axis that is not seen
  double ToPixels(float length) const { return length / scale; }
  float ToLength(double pixels) const { return static_cast<float>(pixels * scale); }
  ConceptScale GetDisplayScale() const;  // the same in the units that are shown
};
