#pragma once
// How shear walls were designed: in Canada from O86-14 on every wall, in the US the trials of perforated ones.
#include "layoutapp/logs/LogInput.h"

std::string WriteWallDesignLog(const LogInput& input);  // empty where there is nothing to tell
