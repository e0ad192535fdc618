#pragma once
#include <string>

#include "common/units/Units.h"

// What came with the programs of a country: a folder for each program with its first profile, and "Database" with the
// materials. It lies in "installed" beside the programs' folder; SUITE_INSTALLED names another place.
std::string GetInstallationRoot(REGION region);
