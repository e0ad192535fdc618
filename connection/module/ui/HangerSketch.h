#pragma once
// The drawing of a designed hanger: one view along the purlin, one along the girder.
#include "connection/module/ui/Sketch.h"

class ConnectorFormats;
class PlateHanger;

Sketch SketchHanger(const PlateHanger& hanger, const ConnectorFormats& formats);
