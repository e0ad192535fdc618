#pragma once
#include "platform/ui/Geometry.h"

// How a concept view lies on its window. Positions are in display units, with y up.
struct ConceptScale {
  static constexpr double Margin = 18;  // pixels left of the drawing

  CPoint origin;     // drawn in the upper left corner
  double scale = 1;  // stored lengths in a pixel
  double zoom = 1;

  CPoint ConceptToDevice(CPoint position) const;
  CPoint DeviceToConcept(CPoint pixel) const;

 private:
  double UnitsPerPixel() const;
};

CSize LengthsToDisplay(CSize lengths);
CSize LengthsToInternal(CSize lengths);
