#pragma once
// The member around a group of shear plates: net section and tear-out (TQR appendix E). Millimetres and kilonewtons.
#include "connection/module/shearplates/ShearPlateTask.h"

// What `count` shear plates take of the member's section.
float GetShareOfShearPlates(const ShearPlateTask& task, const ShearPlateSize& size, int count);
// Do `count` shear plates in one section leave as much of it as the settings ask?
bool IsNetSectionAdequate(const ShearPlateTask& task, const ShearPlateSize& size, int count);

// What the wood resists at rows along the grain. 0 where the section is not adequate.
float GetShearPlateNetTension(const ShearPlateTask& task, const ShearPlateLayout& layout);
float GetShearPlateRowsShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout);
float GetShearPlateGroupShearOut(const ShearPlateTask& task, const ShearPlateLayout& layout);
