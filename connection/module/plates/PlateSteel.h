#pragma once
// The steels and stock thicknesses of hanger plates.
#include <span>
#include <vector>

#include "common/units/Units.h"

class JointReport;
struct ModuleSettings;

struct PlateSteel {
  float key;  // stands for the grade in details records
  const char* name;
  float Fy, Fu;
};

std::span<const PlateSteel> GetPlateSteels(const ModuleSettings& settings);   // of the design code; its default first
const PlateSteel& FindPlateSteel(float key, const ModuleSettings& settings);  // the default for an unknown key
void WritePlateSteel(JointReport& report, int indent, const PlateSteel& steel);

// Ascending, from the least allowed on, without a 0. Inch sizes, and metric ones among them for metric units. A search
// takes those of the design code's own units, so that no display unit changes a result.
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings, UNIT_SYSTEM units);
std::vector<float> GetPlateThicknesses(const ModuleSettings& settings);
