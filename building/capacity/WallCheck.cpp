#include "building/capacity/WallCheck.h"

#include <algorithm>
#include <cmath>

#include "building/capacity/SideStiffness.h"
#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/lateral/Overstrength.h"
#include "building/lateral/SheathedLength.h"
#include "building/lines/WShearLine.h"
#include "building/overturning/EndRestraint.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/GableHeight.h"
#include "building/walls/ForceTransfer.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr float NoStrength = 1e6f;  // ratio of force to strength if there is a force but no strength

float GetRatio(float demand, float resistance) {
  if (demand <= DefaultTolerance) return 0;
  return resistance > 0 ? demand / resistance : NoStrength;
}

// True if two sides have the same material, orientation and blocking. Then the same rules decide
// whether these sides count as resisting shear.
bool CountsAlike(const SheathingSide& a, const SheathingSide& b) {
  return a.sheathing.material == b.sheathing.material && a.sheathing.orientation == b.sheathing.orientation &&
         a.fastening.blocked == b.fastening.blocked;
}

// O86 11.4.5 permits walls without hold-downs only within these limits: strength in
// kN/m, nail diameter and nail spacing in mm.
constexpr float StrongestWithoutHolddowns = 10.3f, ThickestNail = 3.33f, ClosestNails = 100;
}  // namespace

float GetHolddownFactor(const PieceEndRestraint& restraint, float strength, float height, float length) {
  if (strength <= 0) return 0;
  const float hold = restraint.upliftRestraint / strength;
  if (restraint.holddown) return std::clamp(1 + std::min(hold, 0.0f), 0.0f, 1.0f);
  const float slenderness = (height + restraint.gable) / length;
  const float under = 1 + 2 * hold + slenderness * slenderness;
  return under <= 0 ? 0 : std::clamp(std::sqrt(under) - slenderness, 0.0f, 1.0f);
}

bool WallCheck::Verdict::HasPassed() const {
  for (CheckStatus status : {shear, outOfPlane, withdrawal})
    if (status == CheckStatus::Failed) return false;
  return true;
}

float WallCheck::Verdict::GetWorst() const {
  const auto isBrittle = [](const SideDesign& side) { return side.brittle || side.buckles; };
  const std::array<float, 3> ratios{ratio, std::ranges::max(cladding.pressureRatio),
                                    std::ranges::max(cladding.withdrawalRatio)};
  if (HasPassed()) return std::ranges::max(ratios);
  // If no construction passes, the search chooses the one that fails least. For this each failing construction is rated
  // by 1 plus the excess of each of its ratios over 1. Each excess counts only up to this limit: otherwise a complete
  // failure of the panels would hide that better nails still help.
  constexpr float Hopeless = 1000;
  float worst = 1;
  for (const float each : ratios) worst += std::clamp(each - 1, 0.0f, Hopeless);
  // A side without a known strength counts as three faults. These are more than the faults that may appear once its
  // strength is known. So a construction always gets a better rating if the strength of one more side is known, and the
  // search can improve one side after the other.
  const auto unknownSides = std::ranges::count_if(sides, &SideDesign::noPublishedValue);
  const auto faults = std::ranges::count_if(sides, isBrittle) + (needsHolddowns ? 1 : 0) + 3 * unknownSides;
  return worst + Hopeless * static_cast<float>(faults);
}

WallCheck::WallCheck(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm, DesignParts parts)
    : run_(run),
      index_(wall),
      row_(row),
      diaphragm_(diaphragm),
      parts_(parts),
      group_(GetGroup(row)),
      wall_(run.structure.walls[wall]),
      rules_(run.GetPieceRules(run.GetLineOf(wall), wall_->level)) {
  const int line = run.GetLineOf(wall);
  if (line >= 0 && Includes(parts, DesignParts::OutOfPlane)) {
    const auto& pressure = run.results.At(line, wall_->level).claddingPressure;
    for (size_t zone : {0u, 1u}) {
      const size_t end = static_cast<size_t>(zone == 0 ? WLoadEnd::Start : WLoadEnd::End);
      wind_.suctions[zone] = pressure[0][end];
      wind_.pressures[zone] = pressure[1][end];
    }
  }
  FindPieces();
}

void WallCheck::FindPieces() {
  pieces_.clear();
  exclusions_.clear();
  for (const SegmentResults& segment : run_.results.walls[index_].segments) {
    const SegmentCase& own = segment.cases(row_, diaphragm_);
    if (!own.counts || own.length <= 0) continue;
    Piece& piece = pieces_.emplace_back();
    piece.segment = segment.index;
    piece.length = own.length;
    piece.height = segment.height;
    piece.demand = own.GetGreaterShear();
    if (run_.canada) {
      const int tensionEnd = GetSide(row_) == WWindSide::Side1 ? 0 : 1;
      piece.restraint = GetPieceEndRestraint(run_, index_, segment.index, tensionEnd, row_, diaphragm_);
    }
    auto& excluded = exclusions_.emplace_back();
    for (int side : {0, 1}) {
      excluded[side] = IsSideExcluded(*wall_, side, group_, AnyPiece, rules_);
      if (!excluded[side]) excluded[side] = IsSideExcluded(*wall_, side, group_, segment.index, rules_);
    }
  }
  panelWithGypsum_ = wall_->IsPanelWithGypsum(ActsAsWoodPanel(wall_->sides[0], group_, rules_) ||
                                              ActsAsWoodPanel(wall_->sides[1], group_, rules_));
}

const WallCheck::Verdict& WallCheck::Check(const WallConstruction& construction) {
  if (!CountsAlike(construction.sides[0], wall_->sides[0]) || !CountsAlike(construction.sides[1], wall_->sides[1])) {
    auto changed = std::make_unique<WShearWall>(*run_.structure.walls.GetAt(index_));
    SetConstruction(*changed, construction);
    changed_ = std::move(changed);
    wall_ = changed_.get();
    FindPieces();
  }
  verdict_ = {};
  if (Includes(parts_, DesignParts::Shear)) CheckShear(construction);
  if (Includes(parts_, DesignParts::OutOfPlane)) CheckWind(construction);
  return verdict_;
}

std::optional<PerforationFault> FindPerforationFault(const WStructure& structure, const WShearWall& wall) {
  if (!IsUSA() || wall.type != WallType::Perforated) return {};
  const float highest = ToInternalLength(20, Imperial, Scale::Foot);
  const float start = wall.GetStart(), end = wall.GetEnd(), rise = GetRiseToShedRoof(structure, wall, start, end);
  if (wall.GetHeight(WHeightOf::Lower) + rise > highest + DefaultTolerance) return PerforationFault::TooHigh;
  if (rise <= 0 || wall.openings.empty()) return {};  // a wall without openings is a single segment
  // The top of the wall is level if it is equally high at five places, since two roofs may meet over the wall. At each
  // place the highest point within 2 ft counts: the wall may extend up to 1 ft beyond its roof.
  constexpr int last = 4;
  const float near = std::min(ToInternalLength(2, Imperial, Scale::Foot), wall.GetLength() / 2),
              level = ToInternalLength(3, Imperial, Scale::Inch);
  float lowest = rise, greatest = 0;
  for (int place = 0; place <= last; ++place) {
    const float from = start + (end - near - start) * static_cast<float>(place) / last;
    const float height = GetRiseToShedRoof(structure, wall, from, from + near);
    lowest = std::min(lowest, height);
    greatest = std::max(greatest, height);
  }
  return greatest - lowest > level ? std::optional(PerforationFault::SlopingTop) : std::nullopt;
}

void WallCheck::CheckSides(const WallConstruction& construction) {
  SideConditions conditions{.settings = run_.Settings(), .group = group_};
  conditions.brittleFails =
      run_.canada && group_ == WForceGroup::Seismic && run_.input.seismicRun == SeismicRun::Design;
  conditions.seismicCategory = rules_.seismicCategory;
  conditions.hasCladdingWind = !wind_.IsZero();
  conditions.wallHeight = GetResistingHeight(*wall_, rules_);
  conditions.framingGravity = GetFramingGravity(construction.stud);
  if (run_.canada) conditions.framingFactor = GetFramingFactor(construction.stud);
  const bool alike = construction.sides[0] == construction.sides[1];
  // LTRP 4.3.5.3: perforated walls need wood panels.
  const bool lacksPanels = !run_.canada && construction.type == WallType::Perforated &&
                           std::ranges::none_of(construction.sides, [](const SheathingSide& side) {
                             return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
                           });
  for (int index : {0, 1}) {
    const SheathingSide& side = construction.sides[index];
    SideDesign& design = verdict_.sides[index];
    const auto isExcluded = [&](const auto& excluded) { return excluded[index].has_value(); };
    if (!exclusions_.empty() && std::all_of(exclusions_.begin(), exclusions_.end(), isExcluded))
      design.excluded = exclusions_.front()[index];
    if (!side.HasSheathing() || design.excluded) continue;
    if (index == 1 && alike && !verdict_.sides[0].excluded) {
      design = verdict_.sides[0];
      // Both sides are built alike, so side 1 gets the results of side 0. The note MarkAgainstWind
      // doesn't apply to side 1: it says that the strength of the panels against wind isn't published,
      // and wind only acts on side 0, the outer side.
      design.notes &= ~Bit(SideNote::MarkAgainstWind);
      continue;
    }
    conditions.exterior = index == 0 && !wall_->IsInterior();
    conditions.otherSideSheathed = construction.sides[1 - index].HasSheathing();
    const bool unknown = lacksPanels || FindPerforationFault(run_.structure, *wall_);
    design =
        unknown ? SideDesign{.noPublishedValue = true} : GetSideStrength(side, construction.studSpacing, conditions);
    verdict_.unknown |= design.noPublishedValue;
  }
}

// Finds the shear stiffness of both sides. By LTRP 4.3.3.3.1 this is the published value. If one side has no published
// value, the stiffness of both sides is computed, since a published and a computed value can't be compared.
void WallCheck::FindStiffness(const WallConstruction& construction) {
  for (int side : {0, 1}) {
    const std::optional<PublishedShear> published = FindUsUnitShear(construction.sides[side], construction.studSpacing);
    stiffness_[side] = published ? published->stiffness * verdict_.sides[side].unblockedFactor : 0;
  }
  if (stiffness_[0] > 0 && stiffness_[1] > 0) return;
  WallDesign design;
  design.construction = construction;
  design.sides = verdict_.sides;
  for (int side : {0, 1}) stiffness_[side] = GetSideApparentStiffness(run_, index_, design, side, row_);
}

// LTRP 4.3.3.3: finds the rule by which the strengths of the two sides combine.
void WallCheck::FindRule(const WallConstruction& construction) {
  const BySide<SheathingSide>& sides = construction.sides;
  const SheathingClass first = sides[0].sheathing.GetDesignClass(), second = sides[1].sheathing.GetDesignClass();
  const auto isBoard = [](const SheathingSide& side) {  // gypsum board, not plaster
    return side.sheathing.GetDesignClass() == SheathingClass::Gypsum && !side.sheathing.IsPlaster();
  };
  const auto isNailedPanel = [](SheathingClass material) {
    return material == SheathingClass::WoodPanel || material == SheathingClass::Fibreboard;
  };
  const bool isPanelBesideBoard =
      (isNailedPanel(first) && isBoard(sides[1])) || (isNailedPanel(second) && isBoard(sides[0]));
  const bool areOfOneKind = first == second && isBoard(sides[0]) == isBoard(sides[1]);
  const bool areBlockedAlike =
      sides[0].fastening.blocked == sides[1].fastening.blocked || first == SheathingClass::Lumber;
  verdict_.rule = SideRule::LargerOrTwiceSmaller;
  if (run_.canada || construction.type == WallType::Proprietary) {
    verdict_.rule = SideRule::Sum;
  } else if (run_.Settings().designCode == LateralCode::SBC) {
    verdict_.rule = SideRule::Larger;
  } else if (run_.Settings().designCode == LateralCode::UBC) {
    const auto isWood = [](SheathingClass material) {
      return material == SheathingClass::WoodPanel || material == SheathingClass::Lumber;
    };
    const bool gypsumTwice = second == SheathingClass::Gypsum && sides[0] == sides[1];
    if (!isWood(first) || !isWood(second)) verdict_.rule = gypsumTwice ? SideRule::Sum : SideRule::Larger;
  } else if (!sides[0].HasSheathing() || !sides[1].HasSheathing()) {
    verdict_.rule = SideRule::Larger;
  } else if (sides[0] == sides[1] || (group_ == WForceGroup::Wind && isPanelBesideBoard)) {
    verdict_.rule = SideRule::Sum;
  } else if (areOfOneKind && areBlockedAlike) {
    FindStiffness(construction);
    if (stiffness_[0] > 0 && stiffness_[1] > 0) verdict_.rule = SideRule::ByStiffness;
  }
}

float WallCheck::Combine(float first, float second) const {
  if (verdict_.rule != SideRule::ByStiffness || first <= 0 || second <= 0)
    return CombineSides(verdict_.rule, first, second);
  return std::min(first / stiffness_[0], second / stiffness_[1]) * (stiffness_[0] + stiffness_[1]);
}

// LTRP 4.3.3: gypsum board resists forces only in segments that are at most twice as high as long. Returns the share of
// a perforated wall's counted length that such segments have.
static float GetGypsumShare(const WShearWall& wall, float counted, WForceGroup group, const PieceRules& rules) {
  constexpr float highest = 2.0001f;
  if (rules.settings.anyAspect || rules.settings.designCode != LateralCode::US || counted <= 0) return 1;
  float wide = 0;
  for (const WallPiece& piece : GetPieces(wall))
    if (GetResistingHeight(wall, piece, rules) <= highest * piece.length)
      wide += GetBuiltLength(wall, piece, group, rules);
  return std::min(wide / counted, 1.0f);
}

void WallCheck::FindPieceResistance(Piece& piece, const WallConstruction& construction) {
  const auto& excluded = exclusions_[static_cast<size_t>(&piece - pieces_.data())];
  BySide<float> strengths{};
  for (int side : {0, 1}) {
    piece.aspectFactor[side] =
        construction.type != WallType::Perforated
            ? GetSlendernessFactor(construction.sides[side], piece.length, piece.height, run_.Settings())
            : 1;
    if (!excluded[side]) strengths[side] = verdict_.sides[side].capacity;
  }
  if (panelWithGypsum_)  // the weaker factor for slender segments then applies to both sides
    piece.aspectFactor.fill(std::min(piece.aspectFactor[0], piece.aspectFactor[1]));
  if (construction.type == WallType::Perforated && panelWithGypsum_)
    for (int side : {0, 1})
      if (construction.sides[side].sheathing.GetDesignClass() == SheathingClass::Gypsum)
        piece.aspectFactor[side] = GetGypsumShare(*wall_, piece.length, group_, rules_);
  for (int side : {0, 1}) piece.sideResistance[side] = strengths[side] * piece.aspectFactor[side];
  piece.resistance = Combine(piece.sideResistance[0], piece.sideResistance[1]);
  if (construction.type != WallType::Perforated || run_.canada) return;
  // LTRP 4.3.5.3: a perforated wall may count on a nominal strength of at most 1740 lb/ft against earthquakes, and 2435
  // lb/ft against wind. The values here are half of that, since the allowable strength is half the nominal one.
  const float published =
      ToInternalForcePerLength(group_ == WForceGroup::Wind ? 1217.5f : 870, Imperial, Scale::Pound, Scale::Foot);
  const float limit = published * run_.Settings().capacityFactor[group_] * GetServiceFactorOfWalls(run_.Settings());
  verdict_.limited |= piece.resistance > limit;
  piece.resistance = std::min(piece.resistance, limit) * verdict_.perforationFactor;
}

// O86 11.5.1: adds the strengths of both sides, each with the hold-down factor
// and limited by the buckling of its panels.
void WallCheck::FindCanadianResistance(Piece& piece, const WallConstruction& construction) {
  const auto& excluded = exclusions_[static_cast<size_t>(&piece - pieces_.data())];
  const bool buckling = run_.Settings().IsO86AtLeast(2014);
  piece.buckling = {};
  BySide<float> strengths{}, greatest{NoStrength, NoStrength};
  for (int side : {0, 1}) {
    if (excluded[side] || verdict_.sides[side].capacity <= 0) continue;
    strengths[side] = verdict_.sides[side].capacity;
    if (!buckling || construction.sides[side].sheathing.GetDesignClass() != SheathingClass::WoodPanel) continue;
    const std::optional<PanelBuckling> panel =
        GetPanelBuckling(construction.sides[side].sheathing, piece.length, piece.height,
                         run_.Settings().IsDry(LayoutDesignSettings::InService));
    piece.buckling[side] = panel.value_or(PanelBuckling());
    greatest[side] = piece.buckling[side].resistance;
    verdict_.sides[side].noPublishedValue |= !panel;
    if (panel && panel->substituted) verdict_.sides[side].notes |= Bit(SideNote::AsSoftwoodPlywood);
    verdict_.unknown |= !panel;
  }
  float whole = 0;
  for (int side : {0, 1}) whole += std::min(strengths[side], greatest[side]);
  piece.holddownFactor = GetHolddownFactor(piece.restraint, whole * piece.length, piece.height, piece.length);
  piece.resistance = 0;
  for (int side : {0, 1}) {
    const float nailed = strengths[side] * piece.holddownFactor;
    piece.sideResistance[side] = std::min(nailed, greatest[side]);
    piece.resistance += piece.sideResistance[side];
    SideDesign& design = verdict_.sides[side];
    if (group_ == WForceGroup::Seismic && run_.input.seismicRun == SeismicRun::Design && greatest[side] > 0 &&
        greatest[side] < nailed * GetMostPerStrength(design.nail) - DefaultTolerance)
      design.buckles = true;
    if ((design.buckles || greatest[side] < nailed) &&
        FindSheathingStiffness(construction.sides[side].sheathing).estimated)
      design.notes |= Bit(SideNote::EstimatedBuckling);
  }
}

// Finds the force on a force-transfer wall at which the first part around its openings reaches its
// strength. This is the strength of the wall.
void WallCheck::FindForceTransferCapacity() {
  Piece& piece = pieces_.front();
  piece.partShear = piece.partStrength = 0;
  WWallPiers piers = run_.results.walls[index_].piers;
  if (piers.IsEmpty()) return;
  if (CheckForceTransfer(*wall_, rules_, group_)) {
    piece.resistance = 0;
    return;
  }
  const float force = piece.demand * piece.length;
  piece.partShear = piece.demand;
  piece.partStrength = piece.resistance;
  piers.DistributeForces(1, 0, 0);
  piers.DistributeForces(0, 0, 1, run_.results.walls[index_].across(row_, diaphragm_));
  float capacity = piece.resistance * piece.length;
  for (const WPier& pier : piers.GetPiers()) {
    const float share = std::abs(pier.force[0][0]);
    if (share <= 0) continue;
    const float fromAbove = std::copysign(1.0f, pier.force[0][0]) * pier.force[0][1];
    const float strength = run_.canada ? piece.resistance
                                       : Combine(verdict_.sides[0].capacity * pier.aspectFactors[0],
                                                 verdict_.sides[1].capacity * pier.aspectFactors[1]);
    const float adding = std::max(fromAbove, 0.0f);
    capacity = std::min(capacity, std::max(strength - adding, 0.0f) / share);
    const float reversed = -fromAbove - share * force;
    if (reversed > strength) capacity = std::min(capacity, force * strength / reversed);
    const float shear = std::max(adding + share * force, reversed);
    if (GetRatio(shear, strength) <= GetUse(piece)) continue;
    piece.partShear = shear;
    piece.partStrength = strength;
  }
  piece.resistance = capacity / piece.length;
}

float WallCheck::GetUse(const Piece& piece) {
  const bool ofPart = piece.partShear > 0 || piece.partStrength > 0;
  return ofPart ? GetRatio(piece.partShear, piece.partStrength) : GetRatio(piece.demand, piece.resistance);
}

void WallCheck::CheckHolddownLimit(const WallConstruction& construction) {
  const auto stands = [](const Piece& piece) { return !piece.restraint.holddown; };
  if (!run_.canada || std::ranges::none_of(pieces_, stands)) return;
  verdict_.needsHolddowns |= std::ranges::any_of(pieces_, [&](const Piece& piece) {
    return stands(piece) && piece.height > HighestWithoutHolddowns + GetPlanResolution();
  });
  float sum = 0;
  for (int index : {0, 1}) {
    const SideDesign& design = verdict_.sides[index];
    const SheathingSide& side = construction.sides[index];
    sum += design.plainCapacity;
    if (design.plainCapacity <= 0 || side.sheathing.GetDesignClass() != SheathingClass::WoodPanel) continue;
    verdict_.needsHolddowns |= GetFastenerDiameter(side.fastening) > ThickestNail + 0.001f ||
                               side.fastening.edgeSpacing < ClosestNails - DefaultTolerance;
  }
  const float limit = ToInternalForcePerLength(StrongestWithoutHolddowns, Metric, Scale::Kilonewton, Scale::Metre);
  verdict_.needsHolddowns |= sum > limit * 1.0001f;
}

void WallCheck::CheckShear(const WallConstruction& construction) {
  if (pieces_.empty()) return;
  if (construction.type == WallType::Proprietary) {
    if (construction.proprietary.notDesigned) return;
    float length = 0;
    for (const Piece& piece : pieces_) length += piece.length;
    for (Piece& piece : pieces_)
      piece.resistance = construction.proprietary.capacity[static_cast<size_t>(group_)] / length;
  } else {
    CheckSides(construction);
    FindRule(construction);
    verdict_.perforationFactor = GetPerforationFactor(*wall_, group_, rules_);
    for (Piece& piece : pieces_)
      run_.canada ? FindCanadianResistance(piece, construction) : FindPieceResistance(piece, construction);
    if (construction.type == WallType::ForceTransfer) FindForceTransferCapacity();
    CheckHolddownLimit(construction);
  }
  bool brittle = false;
  for (const SideDesign& side : verdict_.sides) brittle |= side.brittle || side.buckles;
  for (const Piece& piece : pieces_) {
    verdict_.capacity += piece.resistance * piece.length;
    const float ratio = GetUse(piece);
    if (ratio <= verdict_.ratio) continue;
    verdict_.ratio = ratio;
    verdict_.governing = static_cast<size_t>(&piece - pieces_.data());
  }
  const bool passes =
      verdict_.ratio <= 1 + DefaultTolerance && !brittle && !verdict_.unknown && !verdict_.needsHolddowns;
  verdict_.shear = passes ? CheckStatus::Passed : CheckStatus::Failed;
}

void WallCheck::CheckWind(const WallConstruction& construction) {
  verdict_.cladding.pressure = wind_.pressures;
  if (wind_.IsZero() || !construction.sides[0].HasSheathing() || construction.type == WallType::Proprietary) return;
  verdict_.cladding =
      GetCladdingStrength(construction.sides[0], construction.studSpacing, wind_, construction.stud, run_.Settings());
  CladdingDesign& cladding = verdict_.cladding;
  for (const size_t zone : {0u, 1u}) {
    cladding.pressureRatio[zone] = GetRatio(std::abs(cladding.pressure[zone]), cladding.capacity);
    cladding.withdrawalRatio[zone] = GetRatio(std::abs(cladding.withdrawal[zone]), cladding.withdrawalCapacity);
  }
  const auto judge = [](const std::array<float, 2>& ratios) {
    const bool passes = std::ranges::all_of(ratios, [](float ratio) { return ratio <= 1 + DefaultTolerance; });
    return passes ? CheckStatus::Passed : CheckStatus::Failed;
  };
  if (knownCladdingOnly_ && cladding.noPublishedValue)
    cladding.pressureRatio = {};
  else
    verdict_.outOfPlane = judge(cladding.pressureRatio);
  verdict_.withdrawal = judge(cladding.withdrawalRatio);
}

void WallCheck::Store(const WallConstruction& construction, WallDesign& design) const {
  design.made = true;
  design.construction = construction;
  design.shear = verdict_.shear;
  design.outOfPlane = verdict_.outOfPlane;
  design.withdrawal = verdict_.withdrawal;
  design.cladding = verdict_.cladding;
  design.sideRule = verdict_.rule;
  design.sides = verdict_.sides;
  design.perforationFactor = verdict_.perforationFactor;
  design.limited = verdict_.limited;
  design.needsHolddowns = verdict_.needsHolddowns;
  design.capacity = verdict_.capacity;
  design.ratio = verdict_.ratio;
  design.force = design.unitShear = design.maxUnitShear = design.unitCapacity = design.resistance = 0;
  design.partStrength = 0;
  design.woodSum = design.gypsumSum = 0;
  design.shortPenetration = false;
  for (int index : {0, 1}) {
    const SideDesign& side = verdict_.sides[index];
    const bool gypsum = construction.sides[index].sheathing.GetDesignClass() == SheathingClass::Gypsum;
    (gypsum ? design.gypsumSum : design.woodSum) += side.capacity;
    design.shortPenetration |= side.shortPenetration;
  }
  if (pieces_.empty()) return;
  float length = 0, settled = 0, tight = 0;
  for (const Piece& piece : pieces_) {
    const SegmentCase& own =
        run_.results.walls[index_].segments[static_cast<size_t>(piece.segment)].cases(row_, diaphragm_);
    length += piece.length;
    settled += std::abs(own.designShear) * piece.length;
    tight += std::abs(own.tightShear) * piece.length;
  }
  design.force = GetGreaterForce(settled, tight);
  const Piece& governing = pieces_[verdict_.governing];
  for (int side : {0, 1}) design.sides[side].aspectFactor = governing.aspectFactor[side];
  design.unitCapacity = verdict_.capacity / length;
  design.governingSegment = governing.segment;
  design.resistance = governing.resistance;
  design.holddownFactor = governing.holddownFactor;
  design.unitShear = governing.demand;
  // Stores the greatest unit shear in the wall. In a perforated wall, one segment may get more force than the others.
  // By LTRP 4.3.6.4.1.1 its unit shear is then the average one divided by the perforation factor.
  design.maxUnitShear =
      governing.partStrength > 0 ? governing.partShear : governing.demand / verdict_.perforationFactor;
  design.partStrength = governing.partStrength;
}

void WallCheck::StorePieces(WallResults& results) const {
  for (const Piece& piece : pieces_) {
    SegmentCase& own = results.segments[static_cast<size_t>(piece.segment)].cases(row_, diaphragm_);
    own.resistance = piece.resistance;
    own.force = std::abs(own.designShear) * piece.length;
    own.capacity = piece.resistance * piece.length;
    own.ratio = GetUse(piece);
    own.aspectFactor = piece.aspectFactor;
    own.holddownFactor = piece.holddownFactor;
    own.upliftRestraint = piece.restraint.upliftRestraint;
    own.sideResistance = piece.sideResistance;
    own.buckling = piece.buckling;
  }
}

SegmentResistance GetSegmentResistance(const LateralRun& run, int wall, int segment, const WallDesign& design,
                                       DesignRow row, WDiaphragmMode diaphragm) {
  WallCheck check(run, wall, row, diaphragm, DesignParts::Shear);
  check.Check(design.construction);
  for (const WallCheck::Piece& piece : check.GetPieces())
    if (piece.segment == segment)
      return {piece.resistance, piece.holddownFactor, piece.restraint.upliftRestraint, false};
  return {.excluded = true};
}
