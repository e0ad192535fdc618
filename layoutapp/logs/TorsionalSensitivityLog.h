#pragma once
// How much the storeys turn in earthquakes, and what follows from that: the last part of the torsion log. Empty where
// it was not found: without seismic loads, rigid diaphragms or deflections.
#include "layoutapp/logs/LogInput.h"

std::string WriteTorsionalSensitivity(const LogInput& input);
