#pragma once
// The steels and stock thicknesses of hanger plates.
#include <span>
#include <vector>

#include "common/units/Units.h"

class JointReport;
struct ModuleSettings;

struct PlateSteel {
  float key;  // identifies the grade in details records
  const char* name;
  float Fy, Fu;
};

std::span<const PlateSteel> GetPlateSteels(const ModuleSettings& settings);   // of the code; the first is the default
const PlateSteel& FindPlateSteel(float key, const ModuleSettings& settings);  // the default if unknown
void WritePlateSteel(JointReport& report, int indent, const PlateSteel& steel);

// Return the stock thicknesses in ascending order, from the least that is allowed. Metric units include the inch sizes.
// The second function uses the units of the design code, so that the displayed units don't affect a design.
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings, UNIT_SYSTEM units);
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings);
