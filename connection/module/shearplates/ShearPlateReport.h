#pragma once
// The lines of "Design Results" for a group of shear plates, and the warnings when the member fails.
#include <string>

#include "connection/module/shearplates/IShearPlate.h"

class JointReport;

void WriteShearPlateResults(JointReport& report, int indent, const ShearPlateTask& task,
                            const ShearPlateSelection& selection);
void WriteShearPlateWarnings(JointReport& report, const std::string& plateName, const ShearPlateTask& task,
                             const ShearPlateSelection& selection);
