#pragma once
// Lateral design of nails, screws, bolts and lag screws. Unless a comment says otherwise, they join two wood members.
#include <array>

// The data of a dowel for the US, in inches, pounds and psi. The bearing length is that of the dowel in the member.
struct TQRDowel {
  float diameter = 0;
  float bendingYield = 0;                    // Fyb
  float mainStrength = 0, sideStrength = 0;  // Fem, Fes
  float mainBearing = 0, sideBearing = 0;    // lm, ls
  float angleFactor = 1.25f;                 // K theta: 1 parallel, 1.25 perpendicular to the grain
  bool doubleShear = false;
  // True for lag screws of 1/4 in or more, whose `diameter` is that of the root. If the root is thinner than 1/4 in,
  // the strength is reduced by KD like that of a nail, and by K theta as well.
  bool isRootDiameter = false;
};
// The yield limit of a mode that can't occur.
inline constexpr float NoMode = 1e10f;
// Returns the yield limits of modes Im, Is, II, IIIm, IIIs and IV; NoMode for modes that can't occur in double shear.
std::array<float, 6> GetYieldLimits(const TQRDowel& dowel);
float YieldLimitValue(const TQRDowel& dowel);  // Returns the least limit: the reference design value Z of one dowel.

enum class GrainAngle { Parallel, Perpendicular };
// Returns the bearing strength of wood. Up to a diameter of 1/4 in, it is that for nails.
float DowelBearingStrength(float gravity, float diameter, GrainAngle angle);
float DowelBearingParallel(float gravity);  // bearing strength parallel to grain, for bolts and lag screws
float DowelBearingPerpendicular(float diameter, float gravity);
float GetKTheta(float degreesToGrain);
float HankinsonStrength(float parallel, float perpendicular, float radians);
float GetNailBendingYield(float diameter);  // Fyb of nails of common wire, in psi

// Return the least distances of bolts and lag screws under a load perpendicular
// to the grain, in the unit of the diameter.
float EdgeDistanceRule(float diameter, bool loaded);  // from the edge of the member; `loaded`: the load acts towards it
float RowSpacingRule(float diameter, float bearingLength);  // between rows of fasteners

// The data of a dowel for Canada, in millimetres, MPa and newtons.
struct CSADowel {
  float diameter = 0;
  float steelYield = 0;                        // fy
  float sideStrength = 0, mainStrength = 0;    // f1, f2: embedment strengths
  float mainPerpendicular = 0;                 // f3: embedment strength for the modes in which the dowel bends
  float sideThickness = 0, mainThickness = 0;  // t1; t2, or the penetration
  bool threeMembers = false;
};
// Returns the limits of modes (a) to (g); NoMode for modes that don't apply.
std::array<float, 7> GetYieldModes(const CSADowel& dowel);
float CSAUnitLateralYield(const CSADowel& dowel);
CSADowel MakeNail(float diameter, float sideThickness, float penetration, float sideGravity, float mainGravity);
float CSAEmbeddingPerpendicular(float gravity, float diameter);  // embedment strength for bolts
