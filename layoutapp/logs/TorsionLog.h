#pragma once
// Writes how the force of each level is distributed to its shear lines, with its torsion: every number needed to
// recompute that. Empty if there is no torsion: no design, or flexible diaphragms without accidental torsion.
#include "layoutapp/logs/LogInput.h"

std::string WriteTorsionLog(const LogInput& input);
