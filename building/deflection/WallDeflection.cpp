#include "building/deflection/WallDeflection.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/overturning/StudBearing.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/TiedownRuns.h"
#include "building/walls/EndForceOffset.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr std::array Uses{DeflectionUse::Sharing, DeflectionUse::Drift};

float GetShear(const SegmentCase& own, DeflectionUse use) {
  return std::abs(use == DeflectionUse::Drift ? own.driftShear : own.deflectionShear);
}
size_t Index(DeflectionUse use) {
  return static_cast<size_t>(use);
}
}  // namespace

namespace {
float GetMovement(const DeflectionSteps& steps, float lift) {
  // Only one pier of a force-transfer wall lifts. The deflection of the wall is the mean of all its piers, so the
  // movement of that pier is divided by their number.
  const float piers = static_cast<float>(std::max<size_t>(steps.piers.size(), 1));
  // Unblocked panels and slender fibreboard increase the whole deflection, so also this part.
  const float panels = std::max(steps.shear[0] + steps.slip[0], steps.shear[1] + steps.slip[1]);
  const float terms = steps.bending + panels + steps.holddown;
  const float increase = terms > 0 && steps.total > 0 ? steps.total / terms : 1;
  return steps.lever > 0 ? increase * lift * steps.height / steps.lever / piers : 0;
}
}  // namespace

float GetConstantPart(const DeflectionSteps& steps) {
  const EndDisplacement& end = steps.endDisplacement;
  return GetMovement(steps, end.shrinkage + end.extra + end.clearance);
}
float GetSlackPart(const DeflectionSteps& steps) {
  return GetMovement(steps, steps.endDisplacement.slack + steps.endDisplacement.assumed);
}
float GetStoreyMovement(const DeflectionSteps& steps, const StoreyDrift& drift) {
  return GetStoreyMovement(steps.total, GetConstantPart(steps), drift);
}
float GetStoreyMovement(float total, float constantPart, const StoreyDrift& drift) {
  return drift.amplification * (total - constantPart) / drift.importance + constantPart;
}

WallDeflection::WallDeflection(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm,
                               HolddownState holddowns)
    : run_(run),
      index_(wall),
      row_(row),
      diaphragm_(diaphragm),
      tight_(holddowns == HolddownState::Tight),
      tensionEnd_(GetTensionEnd(row)),
      wall_(*run.structure.walls.GetAt(wall)),
      results_(run.results.walls[wall]),
      design_(results_.designs(row, diaphragm)) {
  for (DeflectionUse use : Uses)
    for (int side : {0, 1}) sides_[Index(use)][side] = GetSideBehaviour(run, design_, side, row, use);
  for (const SheathingSide& side : design_.construction.sides)
    fibreboard_ |= side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  if (const GradeEntry* grade = design_.construction.stud.GetGrade())
    modulus_ = grade->E * GetServiceStiffness(run.Settings()).studs;

  // The greatest unit shear over the average one. LTRP 4.3.2.1: perforated walls deflect by the greatest.
  float perforated = 1;
  if (wall_.type == WallType::Perforated && !run.canada && design_.perforationFactor > 0)
    perforated = 1 / design_.perforationFactor;
  anchors_.reserve(results_.segments.size());
  pieces_.reserve(results_.segments.size());
  for (const SegmentResults& segment : results_.segments) {
    Anchor& anchor = anchors_.emplace_back(FindAnchor(segment));
    const float first = static_cast<float>(segment.endStuds[0]), second = static_cast<float>(segment.endStuds[1]);
    Piece& piece = pieces_.emplace_back();
    const SegmentCase& own = segment.cases(row, diaphragm);
    for (int side : {0, 1})  // a side without resistance, like gypsum board on slender segments, adds no stiffness
      piece.sidesCount[side] = own.sideResistance[side] > 0 || own.sideResistance[1 - side] <= 0;
    piece.length = own.length;
    piece.height = piece.bendingHeight = segment.height;
    // A rod replaces the studs in tension, so that only the studs in compression count.
    const float pressed = tensionEnd_ == 0 ? second : first;
    const float mean = first + second > 0 ? 2 * first * second / (first + second) : 0;
    piece.chordArea = wall_.GetStudArea(1) * (anchor.end.tiedown ? pressed : mean);
    piece.shearPerShear = perforated;
    piece.bendingStiffness = GetRodStiffness(segment, anchor, wall_.GetStudArea(segment.endStuds[1 - tensionEnd_]));
  }
  if (wall_.type == WallType::ForceTransfer && !results_.piers.IsEmpty()) FindPiers();
  if (tight_) PullFromTightStoreys();
}

// Replaces the uplift from the storeys above by the uplift while their hold-downs have no slack either. Without slack,
// short segments in these storeys resist more force, and cause more uplift here.
void WallDeflection::PullFromTightStoreys() {
  const LevelAnchorage& anchorage =
      run_.loads.lines[static_cast<size_t>(run_.GetLineOf(index_))].anchorage.at(static_cast<size_t>(wall_.level - 1));
  for (const AnchorageUse use : {AnchorageUse::Strength, AnchorageUse::TightStrength})
    for (const AnchorPlace& place : anchorage.Get(row_, diaphragm_, use).places) {
      if (place.IsPost() || place.wall != index_) continue;
      Anchor& own = anchors_[static_cast<size_t>(place.segment)];
      SegmentEndForces& design = own.designEnds[place.end];
      if (IsNearZero(design.shear)) continue;
      const float pull =
          place.overturning.above * place.overturningFactor * (use == AnchorageUse::Strength ? -1.0f : 1.0f);
      for (ByEnd<SegmentEndForces>& ends : own.deflectionEnds)
        ends[place.end] = GetUnderShear(ends[place.end], 1, pull * ends[place.end].shear / design.shear);
      design = GetUnderShear(design, 1, pull);
    }
}

// Finds the piers of a force-transfer wall. Sheathing below an opening restrains the piers next to it, so
// only their part above that sheathing counts as their height. Piers at the ends of the wall are restrained
// on one side only, so they count as higher.
void WallDeflection::FindPiers() {
  WWallPiers piers = results_.piers;
  const Piece& whole = pieces_.front();
  piers.DistributeForces(whole.length, 0, 0);  // a force as large as the length is a unit shear of 1
  const int last = static_cast<int>(piers.GetSegments().size()) - 1;
  for (int index = 0; index <= last; ++index) {
    const WWallPiers::AtSegment& at = piers.GetSegments()[static_cast<size_t>(index)];
    if (at.fullHeight == NoPier) continue;
    const float H = whole.height, below = at.below == NoPier ? 0 : piers.GetPiers()[at.below].GetPierHeight();
    const float d = H - below;
    const bool atEnd = index == 0 || index == last;
    Piece& pier = piers_.emplace_back(whole);
    pier.length = piers.GetPiers()[at.fullHeight].GetWidth();
    pier.height = atEnd ? (H + d) / 2 : d;
    pier.bendingHeight = atEnd ? std::cbrt((H * H * H + d * d * d) / 2) : d;
    pier.shearPerShear = piers.GetSegmentShear(index, 0, 0);
    pier.bendingStiffness = 0;
    pier.lifts = index == (tensionEnd_ == 0 ? 0 : last);
  }
  float stiffness = 0;  // storeys above rotate all piers alike, so long piers resist more of the moment
  for (const Piece& pier : piers_) stiffness += pier.length * pier.length;
  for (Piece& pier : piers_) pier.upperMomentShare = pier.length * pier.length / stiffness;
}

WallDeflection::Anchor WallDeflection::FindAnchor(const SegmentResults& segment) const {
  Anchor anchor;
  const WForceGroup group = GetGroup(row_);
  anchor.end = GetPieceEnd(run_, index_, segment.index, tensionEnd_, group);
  anchor.restraint.holddown = true;
  if (run_.canada) {
    anchor.restraint = GetPieceEndRestraint(run_, index_, segment.index, tensionEnd_, row_, diaphragm_);
    anchor.nailedDown.fill(anchor.restraint.upliftRestraint);
    if (!anchor.restraint.holddown && !FollowsDesign(DeflectionUse::Drift))
      anchor.nailedDown[Index(DeflectionUse::Drift)] =
          GetHoldingInServiceWind(run_, index_, segment.index, tensionEnd_, row_, diaphragm_);
  }
  anchor.bearing = GetEndStudBearing(run_, index_, segment.index, 1 - tensionEnd_, group);
  const SegmentCase& own = segment.cases(row_, diaphragm_);
  anchor.lever = own.length;
  anchor.designEnds = own.ends;
  anchor.deflectionEnds = own.deflectionEnds;
  const HolddownSettings& settings = run_.input.settings.holddowns;
  if (settings.SubtractsOffsets()) {
    const PieceEnd other = GetPieceEnd(run_, index_, segment.index, 1 - tensionEnd_, group);
    const float stud = wall_.GetStudPackWidth(1);
    const float offsets = GetEndForceOffset({*anchor.end.side, stud, anchor.end.holddown, wall_.IsProprietary(), false,
                                             !anchor.restraint.holddown},
                                            settings) +
                          GetEndForceOffset({*other.side, stud, other.holddown, wall_.IsProprietary(), true}, settings);
    if (offsets < anchor.lever) anchor.lever -= offsets;
  }
  if (HasUpperMoment()) anchor.forceHeight = GetForceHeight(wall_, segment);
  for (DeflectionUse use : Uses) {
    anchor.shear[Index(use)] = GetShear(own, use);
    anchor.upperMoment[Index(use)] = GetUpperMoment(segment, use);
  }
  return anchor;
}

// O86 from 2019, A.11.7.1: true if the storeys above bend a segment, by the moment of the segments that stand on it.
bool WallDeflection::HasUpperMoment() const {
  return run_.canada && run_.Settings().IsO86AtLeast(2019);
}

// Returns how far above a segment the force acts: at the floor above the storey's walls or, below a gable,
// at the average height of the roof there, as for overturning. Less for a segment below the high side of a
// shed roof, which reaches up to that roof.
float WallDeflection::GetForceHeight(const WShearWall& wall, const SegmentResults& segment) const {
  const bool hasFloor = run_.input.settings.holddowns.addJoistDepth;
  const float gable = run_.GetGableHeight(wall, segment.start, segment.end, !IsSeismic(row_));
  const float rise = segment.height - wall.GetHeight(WHeightOf::Lower);
  return std::max(std::max(hasFloor ? GetFloorDepthAbove(run_.structure, wall.level) : 0, gable) - rise, 0.0f);
}

float WallDeflection::GetUpperMoment(const SegmentResults& segment, DeflectionUse use) const {
  const int line = run_.GetLineOf(index_);
  if (!HasUpperMoment() || line < 0) return 0;
  float moment = 0;
  for (int level = wall_.level + 1; level <= run_.GetLevelCount(); ++level)
    for (int wall : run_.GetShearWalls(line, level))
      for (const SegmentResults& above : run_.results.walls[wall].segments) {
        const SegmentCase& own = above.cases(row_, diaphragm_);
        const float over = std::min(above.end, segment.end) - std::max(above.start, segment.start);
        const float tight = tight_ && own.designShear != 0 ? own.tightShear / own.designShear : 1;
        if (own.counts && over > 0)
          moment += tight * GetShear(own, use) * own.length *
                    (above.height + GetForceHeight(*run_.structure.walls.GetAt(wall), above)) * over /
                    above.GetLength();
      }
  return moment;
}

// Returns E I of a continuous rod in tension together with the studs in compression; 0 without a rod.
float WallDeflection::GetRodStiffness(const SegmentResults& segment, const Anchor& anchor, float chordArea) const {
  if (!run_.canada || !anchor.end.tiedown || !run_.Settings().IsO86AtLeast(2019) || modulus_ <= 0) return 0;
  const float diameter = anchor.end.tiedown->rod.rodDiameter;
  const double steel = ToInternalStress(29e6f, Imperial, Scale::Pound, Scale::Inch);
  const double rod = std::numbers::pi * diameter * diameter / 4 * steel / modulus_, studs = chordArea;
  if (rod <= 0 || studs <= 0) return 0;
  const double arm = anchor.lever > 0 ? anchor.lever : segment.GetLength();
  const double axis = studs * arm / (rod + studs);
  return static_cast<float>(modulus_ * (rod * axis * axis + studs * (arm - axis) * (arm - axis)));
}

DeflectionSteps WallDeflection::Get(int segment, DeflectionUse use, float unitShear, float doubt) const {
  if (wall_.IsProprietary()) {
    float length = 0;
    for (const SegmentResults& each : results_.segments)
      if (each.cases(row_, diaphragm_).counts) length += each.cases(row_, diaphragm_).length;
    return GetStated(unitShear * length);
  }
  return piers_.empty() ? GetPiece(pieces_.at(segment), segment, use, unitShear, doubt)
                        : GetMeanOfPiers(segment, use, unitShear, doubt);
}

float WallDeflection::GetOwnMovement(int segment, float unitShear, float timesAsLong) const {
  const DeflectionSteps steps = Get(segment, DeflectionUse::Sharing, unitShear);
  if (wall_.IsProprietary()) return steps.total;
  // Deflection by the moment from storeys above, times E A b².
  const float above = steps.upperMoment * steps.height * steps.height;
  const float stiffness = steps.modulus * steps.chordArea * steps.length * steps.length;
  const float panels = std::max(steps.shear[0] + steps.slip[0], steps.shear[1] + steps.slip[1]);
  return (steps.bending - (stiffness > 0 ? above / stiffness : 0)) / timesAsLong + panels;
}

// Returns the mean of each term over the piers. All other values are those of the pier
// that lifts, or of the first if none lifts.
DeflectionSteps WallDeflection::GetMeanOfPiers(int segment, DeflectionUse use, float unitShear, float doubt) const {
  DeflectionSteps sum, shown;
  for (const Piece& pier : piers_) {
    const DeflectionSteps steps = GetPiece(pier, segment, use, unitShear, doubt);
    if (pier.lifts || sum.piers.empty()) shown = steps;
    sum.piers.push_back(steps);
    sum.noPublishedValue |= steps.noPublishedValue;
    sum.bending += steps.bending;
    sum.holddown += steps.holddown;
    sum.total += steps.total;
    for (int side : {0, 1}) {
      sum.shear[side] += steps.shear[side];
      sum.slip[side] += steps.slip[side];
    }
  }
  const float count = static_cast<float>(piers_.size());
  shown.equation = DeflectionEquation::PierAverage;
  shown.noPublishedValue = sum.noPublishedValue;
  shown.bending = sum.bending / count;
  shown.holddown = sum.holddown / count;
  shown.total = sum.total / count;
  shown.piers = std::move(sum.piers);
  for (int side : {0, 1}) {
    shown.shear[side] = sum.shear[side] / count;
    shown.slip[side] = sum.slip[side] / count;
  }
  return shown;
}

DeflectionSteps WallDeflection::GetPiece(const Piece& piece, int segment, DeflectionUse use, float unitShear,
                                         float doubt) const {
  DeflectionCase which{.sides = sides_[Index(use)]};
  which.counts = piece.sidesCount;
  which.unitShear = unitShear * piece.shearPerShear;
  which.height = piece.height;
  which.bendingHeight = piece.bendingHeight;
  which.length = piece.length;
  which.modulus = modulus_;
  which.chordArea = piece.chordArea;
  which.bendingStiffness = piece.bendingStiffness;
  which.upperMoment = above_ * anchors_.at(segment).upperMoment[Index(use)];
  which.upperMoment += unitShear * pieces_.at(segment).length * anchors_.at(segment).forceHeight;
  which.upperMoment *= piece.upperMomentShare;
  which.fourTerm = run_.Settings().fourTerm;
  which.sidesAdd = design_.sideRule == SideRule::ByStiffness;
  DeflectionSteps steps = GetShearDeflection(which);
  if (unitShear <= 0 || steps.noPublishedValue) return steps;
  const EndDisplacement displacement =
      piece.lifts ? FindEndDisplacement(steps, segment, use, unitShear, doubt) : EndDisplacement();
  const float offsets = pieces_.at(segment).length - anchors_.at(segment).lever;
  AddHolddownTerm(steps, displacement, offsets < piece.length ? piece.length - offsets : piece.length, fibreboard_);
  return steps;
}

// Returns the deflection of a proprietary wall, in proportion to the one that its maker states.
DeflectionSteps WallDeflection::GetStated(float force) const {
  const ProprietaryWall& wall = design_.construction.proprietary;
  const size_t group = static_cast<size_t>(GetGroup(row_));
  const float stated = wall.deflection[group];
  DeflectionSteps steps;
  steps.equation = DeflectionEquation::Stated;
  steps.height = pieces_.front().height;
  steps.length = wall_.GetLength();
  steps.unitShear = steps.length > 0 ? force / steps.length : 0;
  const float stiffness = wall.notDesigned ? stated * wall_.GetLength()
                          : stated > 0     ? wall.capacity[group] / stated
                                           : 0;
  steps.noPublishedValue = stiffness <= 0;
  if (stiffness > 0) steps.total = force / stiffness;
  return steps;
}

// True if the design forces decide whether an end lifts, and in Canada also how far its hold-down elongates. Drift
// under wind follows from the service wind and the dead load without a load factor alone (NBC 4.1.3.5.(3), O86 11.7.1).
bool WallDeflection::FollowsDesign(DeflectionUse use) const {
  return IsSeismic(row_) || use == DeflectionUse::Sharing;
}

SegmentEndForces GetUnderShear(SegmentEndForces forces, float shearFactor, float addedTension) {
  if (forces.byStrength) return forces;
  const float addedShear = forces.shear * (shearFactor - 1);
  const float netTension = forces.tension - forces.compression - forces.reserve + addedShear + addedTension;
  forces.shear *= shearFactor;
  const float reserve = forces.shear > 0 ? std::max(-netTension - forces.compression, 0.0f) : 0;
  forces.dead += forces.reserve - reserve;
  forces.reserve = reserve;
  SetEndForce(forces, netTension + forces.reserve);
  return forces;
}

// Returns what `forces`, which belong to the present shear and to all forces from above, become under `unitShear`.
SegmentEndForces WallDeflection::ChangeForces(const SegmentEndForces& forces, int segment, DeflectionUse use,
                                              float unitShear) const {
  const float before = anchors_.at(segment).shear[Index(use)];
  return GetUnderShear(forces, before > 0 ? unitShear / before : 1, (above_ - 1) * forces.above);
}

SegmentEndForces WallDeflection::GetEndForces(int segment, int end, DeflectionUse use, float unitShear) const {
  return ChangeForces(anchors_.at(segment).deflectionEnds[Index(use)][end], segment, use, unitShear);
}

// Returns the end forces that decide whether the end takes up its slack. These are the design forces, even if dead load
// holds the end down without load factors: close to that point a little more force would take up all slack. Only drift
// under wind has forces of its own.
SegmentEndForces WallDeflection::GetDecidingForces(int segment, DeflectionUse use, float unitShear) const {
  return FollowsDesign(use) ? GetDesignEndForces(segment, unitShear)
                            : GetEndForces(segment, tensionEnd_, use, unitShear);
}

// Returns the design forces of the end that lifts, under a unit shear at the level at which forces are shared.
SegmentEndForces WallDeflection::GetDesignEndForces(int segment, float unitShear) const {
  return ChangeForces(anchors_.at(segment).designEnds[tensionEnd_], segment, DeflectionUse::Sharing, unitShear);
}

// Returns the displacement at strength level. If the maker states only the displacement under the allowable force, the
// displacement is assumed to grow in proportion to the force.
static float GetAtStrength(const WHolddownDisplacement& row, float allowableShare) {
  return row.displacementAtStrength > 0 ? row.displacementAtStrength : row.displacement / allowableShare;
}

EndDisplacement WallDeflection::FindEndDisplacement(const DeflectionSteps& steps, int segment, DeflectionUse use,
                                                    float unitShear, float doubt) const {
  const Anchor& anchor = anchors_.at(segment);
  if (!anchor.restraint.holddown && !anchor.end.tiedown) return FindNailedEnd(steps, segment, use);
  const float tension = FindTension(steps, segment, use, unitShear);
  LiftConditions conditions = DescribeLift(segment, use, unitShear, doubt);
  if (conditions.lifts) conditions.tension = tension;
  if (anchor.end.tiedown) return FindRodEnd(anchor, conditions);
  // Canada: the design tension of the hold-down counts instead of `tension` if it is greater.
  const float designed = run_.canada && FollowsDesign(use) ? GetDesignEndForces(segment, unitShear).tension : 0;
  return FindHolddownEnd(anchor, std::max(designed, tension), conditions);
}

// Returns the tension in the hold-down. In the US an unblocked side increases it.
float WallDeflection::FindTension(const DeflectionSteps& steps, int segment, DeflectionUse use, float unitShear) const {
  const SegmentEndForces lifted = GetEndForces(segment, tensionEnd_, use, unitShear);
  if (run_.canada) return lifted.tension;
  const float sum = steps.sideShear[0] + steps.sideShear[1];
  float pull = 0;
  for (int side : {0, 1}) pull += steps.sideShear[side] / steps.unblockedFactor[side];
  return pull > sum ? GetUnderShear(lifted, pull / sum).tension : lifted.tension;
}

LiftConditions WallDeflection::DescribeLift(int segment, DeflectionUse use, float unitShear, float doubt) const {
  const LayoutDesignSettings& settings = run_.Settings();
  LiftConditions conditions{.settings = run_.input.settings.holddowns};
  conditions.tight = tight_;
  conditions.tightenedAgain = !FollowsDesign(use) && !run_.results.untilTightened.empty();
  const float judged = unitShear * (1 + doubt);
  conditions.lifts =
      doubt >= AlwaysLifts || (doubt > NeverLifts && (GetDecidingForces(segment, use, judged).tension > 0 ||
                                                      GetEndForces(segment, tensionEnd_, use, judged).tension > 0));
  conditions.compression = GetEndForces(segment, 1 - tensionEnd_, use, unitShear).compression;
  conditions.bearing = anchors_.at(segment).bearing;
  conditions.shrinkageLength = run_.structure.GetStorey(wall_.level).shrinkageLength;
  conditions.moistureLoss =
      settings.moisture[LayoutDesignSettings::AtFabrication] - settings.moisture[LayoutDesignSettings::InService];
  conditions.dry = settings.IsDry(LayoutDesignSettings::AtFabrication);
  conditions.o86Edition = settings.o86Edition;
  return conditions;
}

// Returns the displacement of an end that a continuous rod holds down. The rod elongates, and wood shrinks on all
// levels from here down to the one where the rod is anchored.
EndDisplacement WallDeflection::FindRodEnd(const Anchor& anchor, LiftConditions conditions) const {
  float rodLength = 0;
  for (const WTiedownSystem& rods : run_.structure.tiedownRuns) {
    if (rods.id != anchor.end.side->tiedown.system) continue;
    rodLength = GetStretchedLength(rods, wall_.level);
    for (int level = FindLowestFreeLevel(rods, wall_.level); level < wall_.level; ++level)
      conditions.shrinkageLength += run_.structure.GetStorey(level).shrinkageLength;
  }
  conditions.rodPlateBearing = GetRodPlateBearing(run_, index_, anchor.end.tiedown->bearingPlate);
  return GetEndDisplacement(*anchor.end.tiedown, rodLength, conditions);
}

// Returns the displacement of an end with a hold-down. In the US published seismic capacities are allowable ones,
// so the force is converted to that level.
EndDisplacement WallDeflection::FindHolddownEnd(const Anchor& anchor, float force,
                                                const LiftConditions& conditions) const {
  const LayoutDesignSettings& settings = run_.Settings();
  const WStorey& storey = run_.structure.GetStorey(wall_.level);
  const bool allowable = IsUSA() && IsSeismic(row_);
  static const WHolddown none;  // without a product the wall fails, and the assumed displacement counts
  HeldByHolddown held{.product = anchor.end.holddown ? *anchor.end.holddown : none};
  if (const WHolddownDisplacement* row = anchor.end.capacity.row) {
    held.capacity = anchor.end.capacity.capacity * GetServiceFactorOfHolddowns(settings);
    held.displacement = allowable ? GetAtStrength(*row, settings.seismicLoadFactor) : row->displacement;
  }
  held.force = allowable ? force * settings.seismicLoadFactor : force;
  held.boltLength = storey.boltLength;
  held.throughFloor = anchor.end.side->attachmentCode == 2;
  return GetEndDisplacement(held, conditions);
}

// Returns the displacement of an end without a hold-down. The side whose nails hold it down better governs.
EndDisplacement WallDeflection::FindNailedEnd(const DeflectionSteps& steps, int segment, DeflectionUse use) const {
  const Anchor& anchor = anchors_.at(segment);
  std::optional<float> least;
  EndDisplacement result;
  result.nailed = true;
  const LayoutDesignSettings& settings = run_.Settings();
  const float nailedDown =
      anchor.nailedDown[Index(use)] + (1 - above_) * anchors_.at(segment).deflectionEnds[Index(use)][tensionEnd_].above;
  const float deadPerShear = std::max(nailedDown, 0.0f) / (steps.sideShear[0] + steps.sideShear[1]);
  for (int side : {0, 1}) {
    const SheathingSide& built = design_.construction.sides[side];
    if (steps.sideShear[side] <= 0 || built.sheathing.GetDesignClass() != SheathingClass::WoodPanel) continue;
    HeldByNails held;
    held.overturning = steps.sideShear[side] * (steps.height + anchor.restraint.gable);
    held.dead = deadPerShear * steps.sideShear[side];
    held.length = steps.length;
    held.diameter = GetFastenerDiameter(built.fastening);
    held.spacing = sides_[0][side].nailSpacing;
    held.strength = design_.sides[side].nail.strength;
    if (held.strength <= 0) continue;
    held.moistureFactor = GetSlipMoistureFactor(settings.IsDry(LayoutDesignSettings::AtFabrication),
                                                settings.IsDry(LayoutDesignSettings::InService), 0);
    const float lifts = GetEndDisplacement(held);
    if (least && *least <= lifts) continue;
    least = lifts;
    result.nailStrength = held.strength;
  }
  const HolddownSettings& own = run_.input.settings.holddowns;
  if (!least && !tight_) result.slack = own.GetAssumed(&HolddownSettings::displacement);
  result.device = result.total = least.value_or(result.slack);
  return result;
}
