#pragma once
// Canada: why a building may not have the irregularities that a design found, as the user is told when the run is over.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Those that the design could not check, in a sentence; empty without any.
std::string DescribeUncheckedIrregularities(const BuildingDesignResults& results);

// A sentence for each restriction that the building violates; empty where it violates none.
std::string DescribeRestrictions(const BuildingDesignResults& results, const LayoutDesignSettings& settings);
