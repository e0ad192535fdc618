#pragma once
// What the bearing checks of both standards share: short bearings, and the length that a support gets.
#include "member/checks/DesignRun.h"

// Cb / KB: the fibres beside a bearing shorter than 6 in or 150 mm help it. TQR 3.10.4, O86 6.5.6.5.
float BearingAreaFactor(float length);
// The bearing length that carries as much as `needed` would without their help.
float ReducedBearingLength(float needed);
// To the next sixteenth of an inch, or millimetre: as lengths are built, and typed.
float RoundUpToBuild(float length);
// They are there on both sides of an interior support 3 in away from the member's ends.
bool HasWoodBesideBearing(const DesignedMember& member, int support, float length);

// Compression perpendicular to grain on the face that bears, or that is borne on.
float CompressionPerpValue(const Candidate& candidate, float orientationAngle, bool bottomFace);
float CompressionPerpOfSupport(const DesignBearing& bearing);  // that has wood
float CompressionOnEndOfSupport(const Candidate& wood);

// The sum of the point loads that stand on a support, with the factors of the combination.
float GetLoadOnSupport(const DesignRun& run, int entry, int support);
bool TakesWideSquashBlocks(float bearingLength);  // of 2x6, not of 2x4

// The given length, or one that suits what strength and the least length ask for.
float ChooseBearingLength(const DesignedMember& member, int support, float required);
