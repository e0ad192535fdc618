#pragma once
// US: writes how the forces in the drag struts of perforated walls are found. Each full-height segment in turn takes
// the greatest unit shear, while the others take the rest. Empty without such walls.
#include "layoutapp/logs/LogInput.h"

std::string WriteDragStrutTrials(const LogInput& input);
