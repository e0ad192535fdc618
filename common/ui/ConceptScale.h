#pragma once
#include "platform/ui/Geometry.h"

// Converts between positions in a concept view and pixels of its window.
// Positions are in display units, with y upwards.
struct ConceptScale {
  static constexpr double Margin = 18;  // pixels to the left of the drawing

  CPoint origin;     // position at the upper left corner of the window
  double scale = 1;  // length of a pixel while `zoom` is 1, in stored units
  double zoom = 1;

  CPoint ConceptToDevice(CPoint position) const;
  CPoint DeviceToConcept(CPoint pixel) const;

 private:
  double UnitsPerPixel() const;
};

CSize LengthsToDisplay(CSize lengths);
CSize LengthsToInternal(CSize lengths);
