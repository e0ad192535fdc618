#pragma once
// Layers of cross-laminated timber from the outermost on. Every second one runs across the first; the outer two of each
// face may run alike.
#include "common/materials/MaterialRecords.h"

bool RunsAsOuterLayer(int layer, const DBSection& section);
bool IsCentreLayer(int layer, const DBSection& section);
float GetPanelLayerThickness(int layer, const DBSection& section);
