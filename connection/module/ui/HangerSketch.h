#pragma once
// Draws a designed hanger in two views: along the purlin and along the girder.
#include "connection/module/ui/Sketch.h"

class ConnectorFormats;
class PlateHanger;

Sketch SketchHanger(const PlateHanger& hanger, const ConnectorFormats& formats);
