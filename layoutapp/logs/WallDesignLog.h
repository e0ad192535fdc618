#pragma once
// The log of the design of shear walls. Canada, from O86-14 on: every wall. US: the trials of perforated walls.
#include "layoutapp/logs/LogInput.h"

std::string WriteWallDesignLog(const LogInput& input);  // empty if there is nothing to report
