#pragma once
// The warning that rows of dowels along the grain lie so far apart that shrinkage may split the wood (TQR 12.5.1.3).
#include "connection/module/plates/IPlate.h"

class JointReport;
struct IMember;

// `spread`: across the grain, between the outermost fasteners of one plate.
void ReportRowSpread(JointReport& report, const IMember& member, PlateRole role, float spread);
