#pragma once
// Layers of cross-laminated timber, counted from the outermost one. Every second layer is perpendicular to the first,
// except that the outer two on each face may be parallel.
#include "common/materials/MaterialRecords.h"

bool RunsAsOuterLayer(int layer, const DBSection& section);
bool IsCentreLayer(int layer, const DBSection& section);
float GetPanelLayerThickness(int layer, const DBSection& section);
