#pragma once
// How the wind loads of a building came about, from the site to each load. Empty where none were computed.
#include "layoutapp/logs/LogInput.h"

std::string WriteWindLog(const LogInput& input);
