#pragma once
// Bearing lengths and the bearing area factor, for the bearing checks of both standards.
#include "member/checks/DesignRun.h"

// Returns Cb or KB: in a bearing shorter than 6 in or 150 mm the unloaded fibres
// next to it help. TQR 3.10.4, O86 6.5.6.5.
float BearingAreaFactor(float length);
// Returns the bearing length that is enough with the bearing area factor. `needed`: the length without this factor.
float ReducedBearingLength(float needed);
// Rounds up to the next sixteenth of an inch or millimetre, the precision in which lengths are built and entered.
float RoundUpToBuild(float length);
// True if unloaded wood lies on both sides of the bearing: at an interior support,
// at least 3 in from the ends of the member.
bool HasWoodBesideBearing(const DesignedMember& member, int support, float length);

// Return the strength in compression perpendicular to grain: the first function for the top or bottom face of a member,
// the second for the top of a support, whose `wood` must be set.
float CompressionPerpValue(const Candidate& candidate, float orientationAngle, bool bottomFace);
float CompressionPerpOfSupport(const DesignBearing& bearing);
float CompressionOnEndOfSupport(const Candidate& wood);

// Returns the sum of the factored point loads above a support.
float GetLoadOnSupport(const DesignRun& run, int entry, int support);
bool TakesWideSquashBlocks(float bearingLength);  // true: squash blocks of 2x6; false: of 2x4

// Returns the entered bearing length, or else one that satisfies strength and the minimum length.
float ChooseBearingLength(const DesignedMember& member, int support, float required);
