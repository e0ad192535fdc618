#pragma once
// Canada: texts that say, after a design, which of the building's irregularities the code forbids.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Names the irregularities that the design could not check, in a sentence; empty if there are none.
std::string DescribeUncheckedIrregularities(const BuildingDesignResults& results);

// Writes a sentence for each rule on irregularities that the building violates, and one for the irregularities that the
// design could not check. Empty if there are neither.
std::string DescribeRestrictions(const BuildingDesignResults& results, const LayoutDesignSettings& settings);
