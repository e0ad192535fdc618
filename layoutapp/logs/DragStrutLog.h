#pragma once
// US: writes how the forces in the drag struts of perforated walls are found. Each full-height segment in turn is
// assumed to have the greatest unit shear, while the others resist the rest. Empty without perforated walls.
#include "layoutapp/logs/LogInput.h"

std::string WriteDragStrutTrials(const LogInput& input);
