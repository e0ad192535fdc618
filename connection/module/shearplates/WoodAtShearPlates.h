#pragma once
// Checks the wood around a group of shear plates: its net section and tear-out (TQR
// appendix E). In millimetres and kilonewtons.
#include "connection/module/shearplates/ShearPlateTask.h"

// Returns the share of the member's section that `count` shear plates remove.
float GetShareOfShearPlates(const ShearPlateTask& task, const ShearPlateSize& size, int count);
// True if `count` shear plates in one section leave as much of it as the settings require.
bool IsNetSectionAdequate(const ShearPlateTask& task, const ShearPlateSize& size, int count);

// Return the resistance of the wood to a load parallel to the grain; 0 if the net section is not adequate.
float GetShearPlateNetTension(const ShearPlateTask& task, const ShearPlateLayout& layout);
float GetShearPlateRowsShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout);
float GetShearPlateGroupShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout);
