#pragma once
// Writes how much the storeys rotate in earthquakes, and what follows from that: the last part of the torsion log.
// Empty if this was not determined: without seismic loads, rigid diaphragms or deflections.
#include "layoutapp/logs/LogInput.h"

std::string WriteTorsionalSensitivity(const LogInput& input);
