#pragma once
// How the seismic loads of a building came about, from the site to the loads on each level. Empty where none were
// computed.
#include "layoutapp/logs/LogInput.h"

std::string WriteSeismicLog(const LogInput& input);
