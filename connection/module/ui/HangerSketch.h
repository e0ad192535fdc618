#pragma once
// The drawing of a designed hanger: one view along the purlin, one along the girder.
#include "connection/module/ui/Sketch.h"

class ConnectorFormats;
class Hanger;

Sketch SketchHanger(const Hanger& hanger, const ConnectorFormats& formats);
