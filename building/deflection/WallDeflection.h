#pragma once
// How far the pieces of a designed wall deflect, for a design row. Reads the wall's design, and the forces at the ends
// of its pieces with the shear that made them, as they are when it is made; the run must outlive it.
#include "building/deflection/DeflectionFormula.h"
#include "building/deflection/EndDisplacement.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/StepFunctions.h"

class WallDeflection {
 public:
  WallDeflection(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm,
                 HolddownState holddowns = HolddownState::Loose);

  // Under a unit shear, which has the force level of the use. `doubt`: whether an end lifts is judged under a force
  // that is larger by this share of it, or smaller.
  static constexpr float NeverLifts = -1e6f;
  DeflectionSteps Get(int segment, DeflectionUse use, float unitShear, float doubt = 0) const;
  // Without what the storeys above and the hold-downs add: how soft the piece itself is, or one built alike that is so
  // many times as long.
  float GetOwnMovement(int segment, float unitShear, float timesAsLong = 1) const;

 private:
  struct Piece {
    float length = 0, height = 0, bendingHeight = 0;
    float chordArea = 0, bendingStiffness = 0;
    float shearPerShear = 1;  // its greatest unit shear over that of the wall
    BySide<bool> sidesCount{true, true};
    bool lifts = true;  // a hold-down at its end lets it turn
    float upperMomentShare = 1;
  };
  struct Anchor {  // of a piece of the wall
    PieceEnd end;
    PieceEndRestraint restraint;
    float bearing = 0, lever = 0;
    float forceHeight = 0;  // above the piece
    ByUse<float> shear{}, upperMoment{};
  };
  struct EndForces {  // of a piece, at both its ends
    ByEnd<SegmentEndForces> design, deflection;
  };
  void FindPiers();
  void PullFromTightStoreys();
  const ByEnd<SegmentEndForces>& GetEnds(int segment, ByEnd<SegmentEndForces> EndForces::*which) const;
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
  SegmentEndForces GetEndForces(int segment, int end, DeflectionUse use, float unitShear) const;
  float FindTension(const DeflectionSteps& steps, int segment, DeflectionUse use, float unitShear) const;
  LiftConditions DescribeLift(int segment, DeflectionUse use, float unitShear, float doubt) const;
  EndDisplacement FindRodEnd(const Anchor& anchor, LiftConditions conditions) const;
  EndDisplacement FindHolddownEnd(const Anchor& anchor, float force, const LiftConditions& conditions) const;
  SegmentEndForces GetDecidingForces(int segment, DeflectionUse use, float unitShear) const;
  SegmentEndForces GetDesignEndForces(int segment, DeflectionUse use, float unitShear) const;
  EndDisplacement FindNailedEnd(const DeflectionSteps& steps, const Anchor& anchor) const;
  bool UsesDesignForces(DeflectionUse use) const;

  const LateralRun& run_;
  const int index_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const bool tight_;  // the hold-downs, here and above
  const int tensionEnd_;
  const WShearWall& wall_;
  const WallResults& results_;
  const WallDesign& design_;
  ByUse<BySide<SideBehaviour>> sides_;
  std::vector<Anchor> anchors_;       // by segment
  std::vector<Piece> pieces_;         // likewise
  std::vector<Piece> piers_;          // of a wall around whose openings forces flow
  std::vector<EndForces> tightEnds_;  // by segment; empty: those of the results count
  float modulus_ = 0;
  bool fibreboard_ = false;
};

// The forces at the end of a piece when its shear becomes `shearFactor` times that for which they were found, and the
// storeys above pull harder by `addedTension`.
SegmentEndForces GetUnderShear(SegmentEndForces forces, float shearFactor, float addedTension = 0);

// What of a deflection doesn't grow with the force: shrinkage, bolt holes and the user's own addition.
float GetConstantPart(const DeflectionSteps& steps);
// What of it counts for the storey, where all else is amplified.
float GetStoreyMovement(const DeflectionSteps& steps, const StoreyDrift& drift);
float GetStoreyMovement(float total, float constantPart, const StoreyDrift& drift);
