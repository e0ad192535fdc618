#pragma once
// The lines of "Design Results" for a group of shear plates.
#include "connection/module/shearplates/IShearPlate.h"

class JointReport;

void WriteShearPlateResults(JointReport& report, int indent, const ShearPlateTask& task,
                            const ShearPlateSelection& selection);
