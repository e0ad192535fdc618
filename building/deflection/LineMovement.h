#pragma once
// Computes the deflections of a shear line on one level under a design row, with its walls as designed.
#include <algorithm>

#include "building/deflection/EqualDeflection.h"
#include "building/deflection/WallDeflection.h"

class LineMovement {
 public:
  LineMovement(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
               HolddownState holddowns = HolddownState::Loose);

  struct Piece {  // a segment that resists force
    int wall = -1, segment = -1;
    float length = 0;
    ByUse<float> unitShear{};  // current unit shear, positive in both directions
    size_t deflection = 0;
  };
  const std::vector<Piece>& GetPieces() const { return pieces_; }
  double GetForce(DeflectionUse use) const;                // current force of the line
  std::vector<double> GetForces(DeflectionUse use) const;  // current forces of the line's segments
  DeflectionSteps GetDeflection(const Piece& piece, DeflectionUse use, float unitShear) const;
  // `above`: the share of the forces from the storeys above that now act on the segment.
  DeflectionSteps GetDeflection(const Piece& piece, DeflectionUse use, float unitShear, float above);
  // Returns the deflection of the segment itself, without hold-downs and the storeys above.
  float GetOwnMovement(const Piece& piece, float unitShear) const;
  // The forces of segments that surely restrain the line or its diaphragm (`sure`), and
  // of those that may lift instead (`open`).
  struct Hold {
    double sure = 0, open = 0;
    void Add(const Hold& other) { sure += other.sure, open += other.open; }
  };
  static constexpr float UsualDoubt = 0.02f;  // forces agree with stiffness to this accuracy
  // Returns the forces that restrain the line, or may do so. `doubt`: each segment may resist this share of its force
  // more or less, and the others then resist the difference.
  Hold GetHold(const std::vector<float>& unitShears, float doubt = UsualDoubt) const;
  // Returns the deflection of each segment under the design wind or an earthquake. A segment that lifts leaves its
  // force to others, so the sharing of forces often ends just where a hold-down begins to act. Such a segment deflects
  // as far as the others and takes up only a part of its slack, or all of it if no other segment restrains it.
  // `diaphragm`: the forces that restrain a rigid diaphragm, summed over its lines.
  std::vector<DeflectionSteps> GetDeflections(const std::vector<float>& unitShears, const Hold& diaphragm,
                                              float doubt = UsualDoubt) const;
  // Returns the deflections of all segments under service wind, if the line deflects by `moved`. A segment that has
  // reached the force at which it lifts takes up just enough of its slack for that. `above`: the share of the forces
  // from the storeys above that act on each segment; empty: all of them.
  std::vector<DeflectionSteps> GetDeflectionsAt(double moved, const std::vector<float>& unitShears,
                                                const std::vector<float>& above);
  // Returns the deflection of each segment by itself under service wind, if forces aren't shared by stiffness. Ends
  // lift that a shear larger by the share `doubt` lifts.
  std::vector<DeflectionSteps> GetDeflectionsApart(const std::vector<float>& unitShears, float doubt) const;
  // Returns how far the line would deflect under service wind if all ends did lift that a shear larger by the share
  // `doubt` lifts. At least `moved`, its present deflection.
  double GetMovementOnceLifted(double moved, const std::vector<float>& unitShears, const Hold& diaphragm,
                               float doubt) const;

  // True if the settings ask to share forces by stiffness, and every deflection is known.
  bool SharesByStiffness() const { return byStiffness_; }
  bool IsKnown() const { return known_; }
  EqualDeflection Share(double force, DeflectionUse use) const;  // forces under which all segments deflect alike
 private:
  struct Range {  // a segment that may lift or not: its deflection in either case
    DeflectionSteps held, lifted;
    bool IsSure() const { return held.total == lifted.total; }
  };
  using Ranges = std::vector<Range>;
  Ranges GetRanges(DeflectionUse use, const std::vector<float>& unitShears, float doubt) const;
  double GetReach(const std::vector<float>& unitShears) const;
  // `reach`: segments that deflect further don't restrain the line.
  Hold GetHold(const Ranges& ranges, const std::vector<float>& unitShears, double reach) const;
  bool MovesWithDiaphragm() const;
  double GetMovementOfDiaphragm(const std::vector<float>& unitShears) const;
  double FindMovementAlone(DeflectionUse use, const Ranges& ranges, const std::vector<float>& unitShears,
                           const Hold& hold, float doubt) const;

  const LateralRun& run_;
  const int line_, level_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  std::vector<WallDeflection> walls_;
  std::vector<Piece> pieces_;
  bool known_ = false, byStiffness_ = false;
};
