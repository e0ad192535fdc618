#pragma once
// What a wall resists when it is built in some way, and whether that suffices: one routine for those who search a
// construction and those who check one.
#include <memory>

#include "building/capacity/SideStrength.h"
#include "building/lateral/StepFunctions.h"

// LTRP 4.3.5.3: perforated walls stand up to 20 ft high.
bool IsTooHighToPerforate(const WStructure& structure, const WShearWall& wall);

class WallCheck {
 public:
  // Against the unit shears that the wall's pieces have now, and the wind across the wall if `parts` names it.
  WallCheck(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm, DesignParts parts);

  struct Piece {
    int segment = 0;
    float length = 0, height = 0;
    float demand = 0;      // unit shear
    float resistance = 0;  // per length, with all factors
    // Force transfer: the unit shear of the part that is used the most, with what walls above bring it, and the
    // strength of its sheathing. 0 without openings.
    float partShear = 0, partStrength = 0;
    PieceEndRestraint restraint;
    float holddownFactor = 1;  // Jhd
    BySide<float> aspectFactor{1, 1}, sideResistance{};
    BySide<PanelBuckling> buckling;
  };
  struct Verdict {
    BySide<SideDesign> sides;
    SideRule rule = SideRule::Sum;
    float capacity = 0;    // of the whole wall
    float ratio = 0;       // of the piece that governs
    size_t governing = 0;  // position in the pieces
    float perforationFactor = 1;
    bool limited = false, needsHolddowns = false, unknown = false;
    CheckStatus shear = CheckStatus::NotChecked, outOfPlane = CheckStatus::NotChecked,
                withdrawal = CheckStatus::NotChecked;
    CladdingDesign cladding;
    bool HasPassed() const;
    float GetWorst() const;  // the largest of all ratios; of a wall that fails, 1 and all that is beyond it
  };
  // Holds until the next call.
  const Verdict& Check(const WallConstruction& construction);
  const Verdict& GetVerdict() const { return verdict_; }
  const std::vector<Piece>& GetPieces() const { return pieces_; }

  // What is not known of the panels under wind across them fails no construction from now on, for those who look for
  // the best one all the same.
  void LeaveOutUnknownCladding() { knownCladdingOnly_ = true; }

  // Writes the last verdict down.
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
  static float GetUse(const Piece& piece);  // unit shear over strength
  void CheckHolddownLimit(const WallConstruction& construction);
  void CheckShear(const WallConstruction& construction);
  void CheckWind(const WallConstruction& construction);

  const LateralRun& run_;
  const int index_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const DesignParts parts_;
  const WForceGroup group_;
  const WShearWall* wall_;               // as constructed: materials and blocking decide what counts
  std::unique_ptr<WShearWall> changed_;  // where that is not as it was drawn
  const PieceRules rules_;
  CladdingWind wind_;
  std::vector<Piece> pieces_;
  std::vector<BySide<std::optional<SideExclusion>>> exclusions_;  // by piece
  BySide<float> stiffness_{};                                     // for the rule by stiffness
  bool panelWithGypsum_ = false, knownCladdingOnly_ = false;
  Verdict verdict_;
};

// O86 11.4.5: Jhd of a piece; `strength`: of the piece whole (Vhd).
float GetHolddownFactor(const PieceEndRestraint& restraint, float strength, float height, float length);
