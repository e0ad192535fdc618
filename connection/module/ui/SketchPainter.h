#pragma once
// Paints a sketch with the font of the device context, whether y runs up or down there.
#include "connection/module/ui/Sketch.h"
#include "platform/ui/DC.h"

// Paints the sketch as large as the area permits, at the top of the area.
void PaintSketch(CDC& dc, const Sketch& sketch, const CRect& area);
// Returns the size of the sketch with its margins and the dimension lines around it. `scale`:
// logical units per millimetre of the joint.
CSize MeasureSketch(const CDC& dc, const Sketch& sketch, double scale);
