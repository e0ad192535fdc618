#pragma once
// Canada: texts after a run on why the building may not have the irregularities that the design found.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Names the irregularities that the design could not check, in a sentence; empty if there are none.
std::string DescribeUncheckedIrregularities(const BuildingDesignResults& results);

// Writes a sentence for each restriction that the building violates; empty if it violates none.
std::string DescribeRestrictions(const BuildingDesignResults& results, const LayoutDesignSettings& settings);
