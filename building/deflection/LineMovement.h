#pragma once
// How a shear line moves on one level under a design row, as its walls are designed.
#include <algorithm>
#include <optional>

#include "building/deflection/EqualDeflection.h"
#include "building/deflection/WallDeflection.h"

class LineMovement {
 public:
  LineMovement(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
               HolddownState holddowns = HolddownState::Loose);

  struct Piece {  // that counts
    int wall = -1, segment = -1;
    float length = 0;
    ByUse<float> unitShear{};  // now, without its sign
    size_t deflection = 0;
  };
  const std::vector<Piece>& GetPieces() const { return pieces_; }
  double GetForce(DeflectionUse use) const;                // now
  std::vector<double> GetForces(DeflectionUse use) const;  // likewise, by piece
  DeflectionSteps GetDeflection(const Piece& piece, DeflectionUse use, float unitShear) const;
  float GetOwnMovement(const Piece& piece, float unitShear) const;  // without hold-downs and storeys above
  // Forces of the pieces that surely hold the line, or its diaphragm, where it is; and of the others.
  struct Hold {
    double sure = 0, open = 0;
    double growth = 1;  // how much further the first ones move under service wind than in proportion to their force
    void Add(const Hold& other) {
      sure += other.sure, open += other.open;
      growth = std::max(growth, other.growth);
    }
  };
  // `doubt`: the share of its force that a piece may bear more or less, which the others then take over.
  static constexpr float UsualDoubt = 0.02f;  // as closely as forces agree with stiffness
  Hold GetHold(const std::vector<float>& unitShears, float doubt = UsualDoubt) const;
  // `serviceShears`: of drift, where that has forces of its own.
  double GetGrowth(const std::vector<float>& unitShears, const std::vector<float>& serviceShears, float doubt) const;
  // The deflection of each piece, as it counts for drift. Forces come to rest just where hold-downs begin to pull, as a
  // piece that lifts leaves its force to others: it then moves as far as these do, and takes up only a part of what is
  // loose. Where none hold it there, all of that counts. `diaphragm`: of all lines under a rigid one.
  std::vector<DeflectionSteps> GetDeflections(DeflectionUse use, const std::vector<float>& unitShears,
                                              const Hold& diaphragm, float doubt = UsualDoubt) const;

  // Whether the settings share forces so, and every deflection is known.
  bool SharesByStiffness() const { return byStiffness_; }
  bool IsKnown() const { return known_; }
  EqualDeflection Share(double force, DeflectionUse use) const;  // forces by piece, so that all move alike

 private:
  struct Range {  // about as much force lifts a piece or doesn't
    DeflectionSteps held, lifted;
    bool IsSure() const { return held.total == lifted.total; }
  };
  using Ranges = std::vector<Range>;
  Ranges GetRanges(DeflectionUse use, const std::vector<float>& unitShears, float doubt) const;
  double GetReach(const std::vector<float>& unitShears) const;
  Hold GetHold(const Ranges& ranges, const std::vector<float>& unitShears, double growth = 1) const;
  bool MovesWithDiaphragm() const;
  double GetMovementOfDiaphragm(const std::vector<float>& unitShears) const;
  double FindMovementAlone(DeflectionUse use, const Ranges& ranges, const std::vector<float>& unitShears,
                           float doubt) const;

  const LateralRun& run_;
  const int line_, level_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  std::vector<WallDeflection> walls_;
  std::vector<Piece> pieces_;
  bool known_ = false, byStiffness_ = false;
};
