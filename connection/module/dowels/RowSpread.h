#pragma once
// Warns if dowels are so far apart perpendicular to grain that shrinkage may split the wood (TQR 12.5.1.3).
#include "connection/module/dowels/DowelTask.h"
#include "connection/module/plates/IPlate.h"

class JointReport;

// Returns the greatest permitted distance between dowels perpendicular to grain, in mm; infinite for plywood.
// `serviceCode`: that of the joint's main member.
float GetGreatestSpread(const IMember& member, int serviceCode, bool isLagScrew);
// Writes to the report that the fasteners of one plate are too far apart perpendicular to grain.
void WriteSpreadWarning(JointReport& report, PlateRole role, const IMember& member);
// Warns in the report if fasteners between two wood members without plates are too far apart perpendicular to grain.
void ReportRowSpread(JointReport& report, const DowelTask& task, const DowelLayout& layout);
