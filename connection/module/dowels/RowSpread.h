#pragma once
// The warning that dowels lie so far apart across the grain that shrinkage may split the wood (TQR 12.5.1.3).
#include "connection/module/dowels/DowelTask.h"
#include "connection/module/plates/IPlate.h"

class JointReport;

// `role` names the plate, where the task has one wood member only.
void ReportRowSpread(JointReport& report, const DowelTask& task, const DowelLayout& layout, PlateRole role);
// Likewise, that the side plates' rows, of which the lowest stands so far above the purlin's seat, are too far from it.
// Not where they are too far from one another.
void ReportHeightAboveSeat(JointReport& report, const DowelTask& task, const DowelLayout& layout, float lowest);
