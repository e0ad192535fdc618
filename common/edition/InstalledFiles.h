#pragma once
#include <string>

#include "common/units/Units.h"

// Returns the folder with all that was installed with the programs of a country: a folder for each program with its
// initial settings file (profile), and the folder Database with the materials. It is in the folder "installed" next to
// the folder of the programs, or in that of the environment variable SUITE_INSTALLED.
std::string GetInstallationRoot(REGION region);
