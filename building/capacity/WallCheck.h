#pragma once
// Computes what a wall of some construction resists, and judges whether that suffices. The search for a construction
// and the check of a given one both use this class.
#include <memory>
#include <optional>

#include "building/capacity/SideStrength.h"
#include "building/overturning/EndRestraint.h"

// US: why a wall can't be designed as perforated (LTRP 4.3.5.3).
enum class PerforationFault {
  TooHigh,     // the wall is higher than 20 ft
  SlopingTop,  // the wall follows the slope of a shed roof, but the top of a perforated wall has to be level
};
// Returns why a wall can't be designed as perforated. Returns nothing if it can, and for walls of other types.
std::optional<PerforationFault> FindPerforationFault(const WStructure& structure, const WShearWall& wall);

class WallCheck {
 public:
  // Checks the wall for the present unit shears of its segments, and for wind
  // perpendicular to the wall if `parts` includes that.
  WallCheck(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm, DesignParts parts);

  struct Piece {
    int segment = 0;
    float length = 0, height = 0;
    float demand = 0;      // unit shear that the loads cause
    float resistance = 0;  // strength per length of segment, with all factors
    // Force-transfer walls: the unit shear and the strength of one part of the wall around the openings, the part in
    // which their ratio is greatest. The shear includes what the walls above add. Both are 0 without openings.
    float partShear = 0, partStrength = 0;
    PieceEndRestraint restraint;
    float holddownFactor = 1;  // Jhd of O86 11.4.5
    BySide<float> aspectFactor{1, 1}, sideResistance{};
    BySide<PanelBuckling> buckling;
  };
  struct Verdict {
    BySide<SideDesign> sides;
    SideRule rule = SideRule::Sum;
    float capacity = 0;    // shear force that the whole wall resists
    float ratio = 0;       // unit shear over strength in the governing segment
    size_t governing = 0;  // position of the governing segment in GetPieces()
    float perforationFactor = 1;
    bool limited = false, needsHolddowns = false, unknown = false;
    CheckStatus shear = CheckStatus::NotChecked, outOfPlane = CheckStatus::NotChecked,
                withdrawal = CheckStatus::NotChecked;
    CladdingDesign cladding;
    bool HasPassed() const;
    // Returns a rating with which a search compares constructions: the lower, the better. If the wall passes, the
    // rating is the largest ratio of force to strength. If it fails, the rating is above 1: it adds up how much each
    // ratio exceeds 1, and a large value for each other fault.
    float GetWorst() const;
  };
  // Checks a construction. The next call overwrites the returned verdict.
  const Verdict& Check(const WallConstruction& construction);
  const Verdict& GetVerdict() const { return verdict_; }
  const std::vector<Piece>& GetPieces() const { return pieces_; }

  // Call this if the strength of the wall's panels against wind is unknown. Every construction would fail for this
  // reason. So the wall then passes this check, and a search can find the best construction for the other checks.
  void LeaveOutUnknownCladding() { knownCladdingOnly_ = true; }

  // Copies the last verdict into the results.
  void Store(const WallConstruction& construction, WallDesign& design) const;
  void StorePieces(WallResults& results) const;

 private:
  void FindPieces();
  void CheckSides(const WallConstruction& construction);
  void FindStiffness(const WallConstruction& construction);
  void FindRule(const WallConstruction& construction);
  void FindPieceResistance(Piece& piece, const WallConstruction& construction);
  void FindCanadianResistance(Piece& piece, const WallConstruction& construction);
  void FindForceTransferCapacity();
  float Combine(float first, float second) const;
  static float GetUse(const Piece& piece);  // returns unit shear over strength
  void CheckHolddownLimit(const WallConstruction& construction);
  void CheckShear(const WallConstruction& construction);
  void CheckWind(const WallConstruction& construction);

  const LateralRun& run_;
  const int index_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const DesignParts parts_;
  const WForceGroup group_;
  const WShearWall* wall_;               // the wall with the construction being checked
  std::unique_ptr<WShearWall> changed_;  // owns `wall_` if that differs from the entered wall
  const PieceRules rules_;
  CladdingWind wind_;
  std::vector<Piece> pieces_;
  // For each segment and side: the reason why the sheathing doesn't count as resisting, or nothing if it counts.
  std::vector<BySide<std::optional<SideExclusion>>> exclusions_;
  // Shear stiffness of each side. Only walls whose sides share the force by stiffness need it.
  BySide<float> stiffness_{};
  bool panelWithGypsum_ = false, knownCladdingOnly_ = false;
  Verdict verdict_;
};

// O86 11.4.5: returns the hold-down factor Jhd, which reduces the strength of a segment whose ends aren't fully held
// down. `strength`: the force Vhd that the segment would resist if it had hold-downs at both ends.
float GetHolddownFactor(const PieceEndRestraint& restraint, float strength, float height, float length);

// The shear strength of a wall segment per length, with all factors. `holddownFactor`: the factor Jhd for ends that
// aren't fully held down.
struct SegmentResistance {
  float unitResistance = 0;
  float holddownFactor = 1;
  float upliftRestraint = 0;  // Pij: the uplift that dead load restrains at the end of the segment
  bool excluded = false;
};
// Returns the shear strength per length of a wall segment under the loads of `row`.
SegmentResistance GetSegmentResistance(const LateralRun& run, int wall, int segment, const WallDesign& design,
                                       DesignRow row, WDiaphragmMode diaphragm);
