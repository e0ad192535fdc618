#pragma once
// Paints a sketch with the font of the context, whichever way its y runs.
#include "connection/module/ui/Sketch.h"
#include "platform/ui/DC.h"

// As large as the area allows, at its top.
void PaintSketch(CDC& dc, const Sketch& sketch, const CRect& area);
// With its margins. `scale`: logical units for a millimetre of the joint.
CSize MeasureSketch(const CDC& dc, const Sketch& sketch, double scale);
