#pragma once
// Writes how the wind loads of a building were found, from the site to each load. Empty if none were computed.
#include "layoutapp/logs/LogInput.h"

std::string WriteWindLog(const LogInput& input);
