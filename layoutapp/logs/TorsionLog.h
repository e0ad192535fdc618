#pragma once
// How the force of each level went to its shear lines, with its torsion: every number by which that can be recomputed.
// Empty where nothing turns: no design, or flexible diaphragms without accidental torsion.
#include "layoutapp/logs/LogInput.h"

std::string WriteTorsionLog(const LogInput& input);
