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

// Returns the steels that the design code offers. The first one is the default.
std::span<const PlateSteel> GetPlateSteels(const ModuleSettings& settings);
// Returns the steel with this key, or the default steel if there is none.
const PlateSteel& FindPlateSteel(float key, const ModuleSettings& settings);
void WritePlateSteel(JointReport& report, int indent, const PlateSteel& steel);

// Returns the stock thicknesses of plates in ascending order, from the least that the settings allow. With metric
// units, the list has both metric and inch sizes, otherwise only inch sizes. Without `units`, those of the design code
// apply, so that the displayed units don't affect a design.
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings, UNIT_SYSTEM units);
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings);
