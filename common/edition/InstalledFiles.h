#pragma once
#include <string>

#include "common/units/Units.h"

// Returns the folder of what was installed with the programs of a country. It has a folder for each program with its
// first profile, and the folder Database with the materials. All this lies in "installed" next to the folder of the
// programs, or where the environment variable SUITE_INSTALLED says.
std::string GetInstallationRoot(REGION region);
