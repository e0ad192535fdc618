#pragma once
// Lateral design of dowel-type fasteners: nails, screws, bolts and lag screws, between two wood members unless said.
#include <array>

// US: inches, pounds, psi. Main and side member with the length over which the dowel bears in each.
struct TQRDowel {
  float diameter = 0;
  float bendingYield = 0;                    // Fyb
  float mainStrength = 0, sideStrength = 0;  // Fem, Fes
  float mainBearing = 0, sideBearing = 0;    // lm, ls
  float angleFactor = 1.25f;                 // K theta: 1 parallel, 1.25 perpendicular to grain
  bool doubleShear = false;
  bool isRootDiameter = false;  // of a screw of 1/4 in or more: the load angle counts also where the root is thinner
};
// Modes Im, Is, II, IIIm, IIIs, IV; NoMode where double shear excludes one.
inline constexpr float NoMode = 1e10f;
std::array<float, 6> GetYieldLimits(const TQRDowel& dowel);
float YieldLimitValue(const TQRDowel& dowel);  // the smallest: reference design value Z of one dowel

enum class GrainAngle { Parallel, Perpendicular };
float DowelBearingStrength(float gravity, float diameter, GrainAngle angle);  // up to 1/4 in: that of nails
float DowelBearingParallel(float gravity);                                    // of bolts and lag screws
float DowelBearingPerpendicular(float diameter, float gravity);
float GetKTheta(float degreesToGrain);
float HankinsonStrength(float parallel, float perpendicular, float radians);
float GetNailBendingYield(float diameter);  // of common wire

// Least distances of bolts and lag screws, in the unit of the diameter.
float EdgeDistanceRule(float diameter, bool loaded);        // load across the grain
float RowSpacingRule(float diameter, float bearingLength);  // load across the grain

// Canada: millimetres, MPa, newtons.
struct CSADowel {
  float diameter = 0;
  float steelYield = 0;                        // fy
  float sideStrength = 0, mainStrength = 0;    // f1, f2
  float mainPerpendicular = 0;                 // f3: where the dowel bends
  float sideThickness = 0, mainThickness = 0;  // t1; t2 or the penetration
  bool threeMembers = false;
};
std::array<float, 7> GetYieldModes(const CSADowel& dowel);  // (a) to (g); NoMode where one does not apply
float CSAUnitLateralYield(const CSADowel& dowel);
CSADowel MakeNail(float diameter, float sideThickness, float penetration, float sideGravity, float mainGravity);
float CSAEmbeddingPerpendicular(float gravity, float diameter);  // of a bolt
