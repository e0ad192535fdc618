#pragma once
// Lateral design value Z' of bolts and lag screws: yield limits (TQR 12.3.1) and adjustment factors (11.3).
#include <array>

#include "connection/module/dowels/DowelTask.h"

// Values of one fastener in the yield modes Im, Is, II, IIIm, IIIs and IV, kN; 0 for the two modes that double shear
// doesn't have. They depend only on diameter, plate thickness and screw length.
struct YieldLimits {
  std::array<float, 6> modes{};
  float Z = 0;
};
YieldLimits ComputeYieldLimit(const DowelTask& task, const DowelLayout& layout);

struct LateralValue {
  float CD = 1, CM = 1, Ct = 1, Cg = 1, Cdelta = 1, Cft = 1;
  float capacity = 0;  // capacity of the fasteners of all plates together, kN
};
// Returns the lateral design value of the fasteners of all plates together, and its adjustment factors. `Z`: the least
// yield limit of one fastener. `plateWidth`: width of a plate perpendicular to the rows.
LateralValue ComputeLateralDesignValue(const DowelTask& task, const DowelLayout& layout, float Z, float plateWidth);
