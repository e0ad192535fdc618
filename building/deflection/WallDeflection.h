#pragma once
// Computes the deflections of the segments of a designed wall for one design row. Scales the end forces that it found
// at construction by the shears: make a new one when the design changes.
#include "building/deflection/DeflectionFormula.h"
#include "building/deflection/EndDisplacement.h"
#include "building/lateral/PieceEnds.h"
#include "building/overturning/EndRestraint.h"

class WallDeflection {
 public:
  WallDeflection(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm,
                 HolddownState holddowns = HolddownState::Loose);

  // From now on the storeys above push the wall with this share of the forces that it is designed for.
  void SetForcesFromAbove(float share) { above_ = share; }

  // Values of the parameter `doubt` of Get that keep the end down, or lift it whatever the force is.
  static constexpr float NeverLifts = -1e6f, AlwaysLifts = 1e6f;
  // Returns the deflection under a unit shear, which has the force level of `use`. `doubt`: whether the end lifts is
  // judged under a shear that is larger by this share, or smaller if negative.
  DeflectionSteps Get(int segment, DeflectionUse use, float unitShear, float doubt = 0) const;
  // Returns the deflection of the segment itself, without hold-downs and storeys above. `timesAsLong`: for a segment
  // that is built alike, but this many times as long.
  float GetOwnMovement(int segment, float unitShear, float timesAsLong = 1) const;

 private:
  struct Piece {
    float length = 0, height = 0, bendingHeight = 0;
    float chordArea = 0, bendingStiffness = 0;
    float shearPerShear = 1;  // greatest unit shear of the segment over that of the wall
    BySide<bool> sidesCount{true, true};
    bool lifts = true;  // the end lifts from its hold-down, so that the segment rotates
    float upperMomentShare = 1;
  };
  struct Anchor {  // what holds down the end of a segment
    PieceEnd end;
    PieceEndRestraint restraint;
    float bearing = 0, lever = 0;
    ByUse<float> nailedDown{};  // without a hold-down: dead load less uplift at this end
    float forceHeight = 0;      // distance from the top of the segment to the force
    ByUse<float> shear{}, upperMoment{};
    // The forces at both ends: those that the wall is designed for, and those that cause deflections.
    ByEnd<SegmentEndForces> designEnds;
    ByUse<ByEnd<SegmentEndForces>> deflectionEnds;
  };
  void FindPiers();
  void PullFromTightStoreys();
  Anchor FindAnchor(const SegmentResults& segment) const;
  bool HasUpperMoment() const;
  float GetForceHeight(const WShearWall& wall, const SegmentResults& segment) const;
  float GetUpperMoment(const SegmentResults& segment, DeflectionUse use) const;
  float GetRodStiffness(const SegmentResults& segment, const Anchor& anchor, float chordArea) const;
  DeflectionSteps GetPiece(const Piece& piece, int segment, DeflectionUse use, float unitShear, float doubt) const;
  DeflectionSteps GetMeanOfPiers(int segment, DeflectionUse use, float unitShear, float doubt) const;
  DeflectionSteps GetStated(float force) const;
  EndDisplacement FindEndDisplacement(const DeflectionSteps& steps, int segment, DeflectionUse use, float unitShear,
                                      float doubt) const;
  SegmentEndForces ChangeForces(const SegmentEndForces& forces, int segment, DeflectionUse use, float unitShear) const;
  SegmentEndForces GetEndForces(int segment, int end, DeflectionUse use, float unitShear) const;
  float FindTension(const DeflectionSteps& steps, int segment, DeflectionUse use, float unitShear) const;
  LiftConditions DescribeLift(int segment, DeflectionUse use, float unitShear, float doubt) const;
  EndDisplacement FindRodEnd(const Anchor& anchor, LiftConditions conditions) const;
  EndDisplacement FindHolddownEnd(const Anchor& anchor, float force, const LiftConditions& conditions) const;
  SegmentEndForces GetDecidingForces(int segment, DeflectionUse use, float unitShear) const;
  SegmentEndForces GetDesignEndForces(int segment, float unitShear) const;
  EndDisplacement FindNailedEnd(const DeflectionSteps& steps, int segment, DeflectionUse use) const;
  bool FollowsDesign(DeflectionUse use) const;

  const LateralRun& run_;
  const int index_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const bool tight_;  // hold-downs have no slack, here and in storeys above
  const int tensionEnd_;
  const WShearWall& wall_;
  const WallResults& results_;
  const WallDesign& design_;
  ByUse<BySide<SideBehaviour>> sides_;
  std::vector<Anchor> anchors_;  // what holds down the end of each segment
  std::vector<Piece> pieces_;    // dimensions of each segment
  std::vector<Piece> piers_;     // dimensions of the piers of a force-transfer wall
  float above_ = 1, modulus_ = 0;
  bool fibreboard_ = false;
};

// Returns the forces at the end of a segment if its shear becomes `shearFactor` times that for which `forces` were
// found, and the uplift from storeys above increases by `addedTension`.
SegmentEndForces GetUnderShear(SegmentEndForces forces, float shearFactor, float addedTension = 0);

// Returns the part of a deflection that doesn't grow with the force: shrinkage, bolt holes and the user's own addition.
float GetConstantPart(const DeflectionSteps& steps);
// Returns the part of a deflection that occurs under any uplift, however small. Besides the constant part, it includes
// the movement of hold-downs if that doesn't depend on their force.
float GetSlackPart(const DeflectionSteps& steps);
// Returns the deflection that counts for the drift of the storey: all but the constant part is amplified.
float GetStoreyMovement(const DeflectionSteps& steps, const StoreyDrift& drift);
float GetStoreyMovement(float total, float constantPart, const StoreyDrift& drift);
