#pragma once
// US: how the forces in the drag struts of perforated walls come about. Each full-height segment in turn bears the
// greatest unit shear, while the others carry the rest. Empty without such walls.
#include "layoutapp/logs/LogInput.h"

std::string WriteDragStrutTrials(const LogInput& input);
