#pragma once
// Writes how the seismic loads of a building were found, from the site to the loads on each level. If they could not be
// generated, writes why. Empty if none were to be generated.
#include "layoutapp/logs/LogInput.h"

std::string WriteSeismicLog(const LogInput& input);
