#pragma once
// The warning that dowels lie so far apart across the grain that shrinkage may split the wood (TQR 12.5.1.3).
#include "connection/module/dowels/DowelTask.h"
#include "connection/module/plates/IPlate.h"

class JointReport;

// Across the grain of a member, in mm; infinite for plywood. `serviceCode`: of the joint's main member.
float GetGreatestSpread(const IMember& member, int serviceCode, bool isLagScrew);
// The warning for the fasteners of one plate.
void WriteSpreadWarning(JointReport& report, PlateRole role, const IMember& member);
// For two wood members that are joined without plates.
void ReportRowSpread(JointReport& report, const DowelTask& task, const DowelLayout& layout);
