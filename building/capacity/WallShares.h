#pragma once
// Shares the force of a shear line among its walls and their segments.
#include "building/lateral/LateralRun.h"

// How the force of a line is shared among segments. ByStrength and ByStiffness use the present values of the segments,
// ByRigidity the factors of the last design.
enum class SegmentSharing : int { ByLength, ByStrength, ByStiffness, ByRigidity };
// Shares the force of a line among the segments of its walls, and writes their unit shears.
void DistributeForceToSegments(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                               SegmentSharing sharing, std::optional<float> givenForce = {});
