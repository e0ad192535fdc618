#pragma once
#include <span>

#include "member/checks/shared/CrossingWalls.h"
#include "member/checks/tqr/AdjustedValues.h"

// Shear at the two ends of a span without the loads near the supports, TQR 3.4.3.1. Values are magnitudes.
struct TQREndShears {
  float left = 0, right = 0;
  bool leftReduced = false, rightReduced = false;
};
// Returns the shear at both ends of a span without the loads near the supports. `leftZone`, `rightZone`: distances from
// the ends to the sections one depth from the faces of the supports; 0 if all loads count there. `leftBearing`,
// `rightBearing`: the part of each zone that lies over the support. `hangingBeams`: see DesignedMember. `walls`:
// walls that cross the member, with distances from the start of the span and the force perpendicular to the member.
// They count like point loads.
TQREndShears TQRShearNearSupports(const std::vector<WeightedPoint>& shears, float weight, float leftZone,
                                  float rightZone, float leftBearing, float rightBearing, const DesignSpan& span,
                                  std::span<const float> hangingBeams = {}, std::span<const CrossingWall> walls = {});

// Returns the shear at both ends of a span. Loads near a support are left out if the support and its notch permit that.
TQREndShears TQRDesignShears(const TQRCase& design, int span, const MemberDesignData& results);

// Returns the factor for a notch on the shear resistance, TQR 3.4.3.2. `remaining`: depth above the notch. `extent`:
// length of the notch beyond the edge of the support.
float TQRNotchFactor(float depth, float remaining, float extent, bool onTensionFace);

// Returns the shear resistance of the gross section. `notched`: with the factor Cvr for glulam at a notch.
float TQRGrossShearResistance(const TQRCase& design, bool notched);

bool TQRCheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
