#pragma once
// Writes the design results of a group of shear plates, and warnings if the member fails.
#include <string>

#include "connection/module/shearplates/IShearPlate.h"

class JointReport;

void WriteShearPlateResults(JointReport& report, int indent, const ShearPlateTask& task,
                            const ShearPlateSelection& selection);
void WriteShearPlateWarnings(JointReport& report, const std::string& plateName, const ShearPlateTask& task,
                             const ShearPlateSelection& selection);
