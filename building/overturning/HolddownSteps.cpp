// Computes hold-down forces: the overturning of each wall segment, the dead load that resists it,
// and the forces that act on the level below.
#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include "building/lateral/FindingCode.h"
#include "building/lateral/Overstrength.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/EndRestraint.h"
#include "building/overturning/HolddownResults.h"
#include "building/overturning/OverturningSteps.h"
#include "building/overturning/StandingWalls.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// Returns the distance between the tension at one end of a segment and the compression at the other. Canada: without a
// hold-down, several nails of the panels resist the tension together. Their resultant is assumed to act farther from
// the edge than a hold-down, so the distance is at least 300 mm shorter than the segment. With less than 300 mm, the
// computed tension would be lower.
float GetLever(float length, float offsets, bool held) {
  return length - (held ? offsets : std::max(offsets, ToInternalLength(300, Metric, Scale::Millimetre)));
}

// Returns the distance between the forces at the two ends of the segment to which `place` belongs, as a share of the
// segment's length. Returns 1 for a post, which belongs to no segment.
float GetLeverShare(const LateralRun& run, const AnchoredForces& forces, const AnchorPlace& place) {
  if (place.IsPost()) return 1;
  const float length = run.results.walls[place.wall].segments[place.segment].GetLength();
  for (const AnchorPlace& other : forces.places) {
    if (other.wall != place.wall || other.segment != place.segment || other.end == place.end) continue;
    const float lever = std::abs(other.position - place.position);
    const bool held = place.held && other.held;  // compressed ends need no hold-down, so they count as held
    return std::max(GetLever(length, length - lever, held), lever / 2) / length;
  }
  return 1;
}

using End = HolddownSettings::End;

// True if the settings count the dead load on the same length of wall for ends in tension as for ends in compression.
// The settings can have a separate length for each.
bool CountsAlike(const HolddownSettings& settings) {
  using enum HolddownSettings::DeadLoadRule;
  const auto& [lifted, pressed] = settings.deadLoad;
  return lifted.rule == pressed.rule && lifted.rule != HolddownOffset &&
         (lifted.rule != OfHeight || lifted.factor == pressed.factor);
}

AnchoredForces Balance(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use,
                       End end);

// Returns the walls of a shear line with the loads on them and the forces from the level above. The forces from the
// overturning of these walls themselves are added later. `end`: the kind of wall end, in tension or in compression, for
// which forces are wanted. The settings may count dead load over another length of wall for each kind. The stored
// forces from above then don't suit both, so they are computed again, with the length for `end` on all levels above.
StandingWalls GetLoadedWalls(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                             AnchorageUse use, End end) {
  StandingWalls walls(run, line, level, row, diaphragm);
  for (const SpreadLoad& load : GetVerticalLoads(run, line, level, row, diaphragm)) walls.Stand(load);
  if (level == run.GetLevelCount()) return walls;
  std::optional<AnchoredForces> ofEnd;
  if (!CountsAlike(run.input.settings.holddowns)) ofEnd = Balance(run, line, level + 1, row, diaphragm, use, end);
  const AnchoredForces& above =
      ofEnd ? *ofEnd : run.loads.lines[line].anchorage.at(static_cast<size_t>(level)).Get(row, diaphragm, use);
  for (const SpreadLoad& load : above.spread) walls.Stand(load);
  for (const AnchorPlace& place : above.places) walls.Stand(place, run.canada ? GetLeverShare(run, above, place) : 1);
  return walls;
}

// Returns the stud spacing that was entered, or else that of the design.
float GetStudSpacing(const LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm) {
  const float entered = run.structure.walls.GetAt(wall)->spacing;
  return entered > 0 ? entered : run.results.walls[wall].designs(row, diaphragm).construction.studSpacing;
}

// Returns the length of wall, measured from an end of the segment, whose dead load acts on that end.
float GetDeadLoadLength(const LateralRun& run, const StandingPiece& piece, End end, DesignRow row,
                        WDiaphragmMode diaphragm) {
  const HolddownSettings::DeadLoad& choice = run.input.settings.holddowns.deadLoad[end];
  const float half = piece.GetLength() / 2;
  switch (choice.rule) {
    case HolddownSettings::DeadLoadRule::None: return 0;
    case HolddownSettings::DeadLoadRule::HalfPiece: return half;
    case HolddownSettings::DeadLoadRule::OfHeight:
      return std::min(half, choice.factor * run.structure.walls.GetAt(piece.wall)->GetHeight(WHeightOf::Lower));
    case HolddownSettings::DeadLoadRule::HolddownOffset: {
      const int lifted = GetTensionEnd(row);
      return std::min(half, piece.offset[end == HolddownSettings::Tension ? lifted : 1 - lifted]);
    }
    case HolddownSettings::DeadLoadRule::HalfStudSpacing:
      return std::min(half, GetStudSpacing(run, piece.wall, row, diaphragm) / 2);
  }
  return half;
}

class PieceBalance {
 public:
  PieceBalance(const LateralRun& run, StandingPiece& piece, AnchoredForces& forces, DesignRow row,
               WDiaphragmMode diaphragm, const VerticalFactors& factors, End end)
      : run_(run), piece_(piece), forces_(forces), row_(row), diaphragm_(diaphragm), factors_(factors), end_(end) {}

  void Settle() {
    BearDead(GetDeadLoadLength(run_, piece_, end_, row_, diaphragm_));
    if (IsOutweighed()) {
      if (run_.input.settings.holddowns.counteractedAsRule1) BearDead(piece_.GetLength() / 2);
      Relieve();
    }
    for (const SpreadLoad& load : rest_) forces_.spread.push_back(load);
  }

 private:
  static constexpr float Leftover = 1e-3f;  // relative error of forces, since the design finds them by iteration

  AnchorPlace& GetPlace(int end) { return forces_.places[piece_.place[end]]; }
  // Returns which share of the dead load at an end is needed to prevent uplift there. If the share is above 1, the dead
  // load doesn't suffice and the end is lifted.
  float GetNeededShare(int end) {
    const AnchorPlace& place = GetPlace(end);
    const float perLoad = factors_.resisting - factors_.vertical, held = perLoad * place.dead;
    const float lift =
        place.overturning.GetSum() * factors_.overturning + place.uplift * factors_.uplift - perLoad * place.deadAbove;
    if (lift <= std::min(held, 0.0f)) return 0;
    return held > 0 ? lift / held : std::numeric_limits<float>::infinity();
  }
  // Returns the end of the segment that is nearest to being lifted. If the wind lifts the roof, this may be
  // the end that the overturning compresses.
  int GetDecidingEnd() {
    const int expected = GetTensionEnd(row_);
    return GetNeededShare(1 - expected) > GetNeededShare(expected) ? 1 - expected : expected;
  }
  // True if the dead load prevents uplift at both ends, by more than a small margin. The design often distributes
  // forces so that dead load and overturning are nearly equal. Without the margin, small errors of the iteration
  // would decide whether such an end is lifted.
  bool IsOutweighed() {
    AnchorPlace& place = GetPlace(GetDecidingEnd());
    Combine(place, factors_);
    const float held = (place.deadFactor + place.ev) * (place.dead + place.deadAbove);
    return place.total < -(Leftover * std::abs(held) + DefaultTolerance);
  }

  // Dead load within `distance` of an end of the segment acts on that end. The dead load on the middle of the segment
  // acts on the level below, spread over this middle.
  void BearDead(float distance) {
    rest_.clear();
    double far = 0, sum = 0;
    const auto bear = [&](const SpreadLoad& part) {
      const SpreadResultant load = GetResultant(part);
      sum += load.force;
      far += load.force * std::clamp((load.centre - piece_.start) / piece_.GetLength(), 0.0, 1.0);
    };
    const float from = piece_.start + distance, to = piece_.end - distance;
    const bool whole = to - from <= DefaultTolerance * piece_.GetLength(), none = distance <= DefaultTolerance;
    for (const SpreadLoad& load : piece_.dead) {
      if (whole || (!none && (load.end <= from || load.start >= to))) {
        bear(load);
      } else if (none || load.IsForce()) {
        rest_.push_back(load);
      } else {
        if (load.start < from) bear(Cut(load, load.start, from));
        if (load.end > to) bear(Cut(load, to, load.end));
        rest_.push_back(Cut(load, from, to));
      }
    }
    GetPlace(0).dead = static_cast<float>(sum - far);
    GetPlace(1).dead = static_cast<float>(far);
  }

  // For a segment that isn't lifted: only the part of its dead load that resists the overturning acts at its ends. The
  // rest acts on the level below, spread over the segment.
  void Relieve() {
    const float used = std::min(GetNeededShare(GetDecidingEnd()), 1.0f);
    AnchorPlace& lifted = GetPlace(GetTensionEnd(row_));
    lifted.reserve = (factors_.resisting - factors_.vertical) * lifted.dead * (1 - used);
    for (int end : {0, 1}) GetPlace(end).dead *= used;
    if (used >= 1) return;
    const std::vector<SpreadLoad> middle = std::move(rest_);
    rest_.clear();
    for (SpreadLoad load : piece_.dead) {
      load.atStart *= 1 - used;
      load.atEnd *= 1 - used;
      rest_.push_back(load);
    }
    for (SpreadLoad load : middle) {
      load.atStart *= used;
      load.atEnd *= used;
      rest_.push_back(load);
    }
  }

  const LateralRun& run_;
  StandingPiece& piece_;
  AnchoredForces& forces_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  const VerticalFactors& factors_;
  // The settings have two lengths of wall whose dead load counts: one for ends in tension, and one for ends in
  // compression. `end_` says which of them applies.
  End end_;
  std::vector<SpreadLoad> rest_;
};

// O86 11.8.6: true in regions with strong earthquakes. There hold-downs are designed for more than the force on the
// wall, so that they don't fail before the wall does.
bool IsAnchorageRaised(const LateralRun& run) {
  return run.canada && run.input.seismicRun == SeismicRun::Design &&
         WSeismicSite(run.structure.site, run.Settings(), run.input.seismicRun).IsHighSeismic();
}

// Computes the forces at the ends of the walls of a shear line, under wind or earthquake from one side.
class LineBalance {
 public:
  LineBalance(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use,
              End end = HolddownSettings::Tension)
      : run_(run),
        line_(line),
        level_(level),
        row_(row),
        diaphragm_(diaphragm),
        use_(use),
        end_(end),
        factors_(GetVerticalFactors(run, level, GetDirection(run.structure.lines[line].GetOrientation()), row,
                                    diaphragm, use)),
        walls_(GetLoadedWalls(run, line, level, row, diaphragm, use, end)) {}

  // Returns the forces at wall ends from the levels above and from dead load. The overturning of the walls on this
  // level isn't included, because these walls are designed only after this step.
  AnchoredForces TakeUnlifted() {
    for (const StandingPiece& piece : walls_.pieces)
      for (size_t place : piece.place) SetHolding(walls_, piece, walls_.forces.places[place], factors_);
    return std::move(walls_.forces);
  }

  AnchoredForces TakeBalanced() {
    for (StandingPiece& piece : walls_.pieces) {
      Overturn(piece);
      for (size_t place : piece.place) walls_.Pull(place);
      PieceBalance(run_, piece, walls_.forces, row_, diaphragm_, factors_, end_).Settle();
    }
    for (size_t i = 0; i < walls_.forces.places.size(); ++i) {
      if (walls_.forces.places[i].IsPost()) walls_.Pull(i);
      Combine(walls_.forces.places[i], factors_);
    }
    if (!run_.canada) PullAtPieces();
    return std::move(walls_.forces);
  }

 private:
  const SegmentCase& GetSegment(int wall, int segment) const {
    return run_.results.walls[wall].segments[segment].cases(row_, diaphragm_);
  }
  float GetUnitShear(const SegmentCase& segment) const {
    switch (use_) {
      case AnchorageUse::Strength: return segment.designShear;
      case AnchorageUse::Deflection: return segment.driftShear;
      case AnchorageUse::TightStrength: return segment.tightShear;
      case AnchorageUse::SharedWind: return segment.deflectionShear;
    }
    return 0;
  }

  void Overturn(const StandingPiece& piece) {
    const int tension = GetTensionEnd(row_);
    AnchorPlace &lifted = walls_.forces.places[piece.place[tension]],
                &pressed = walls_.forces.places[piece.place[1 - tension]];
    if (run_.canada) Hold(piece, lifted);
    const SegmentCase& segment = GetSegment(piece.wall, piece.segment);
    const float unitShear = GetUnitShear(segment);
    if (IsNearZero(unitShear)) return;
    const float perUnitShear = GetLift(piece, segment.length, lifted.held);
    lifted.overturning.own = unitShear * perUnitShear;
    lifted.asStrongAsWall.own = lifted.overturning.own;
    if (run_.canada && use_ != AnchorageUse::Deflection && IsSeismic(row_)) FollowStrength(piece, perUnitShear, lifted);
    if (run_.structure.walls.GetAt(piece.wall)->type == WallType::Perforated && piece.hasRoom)
      lifted.surplus = lifted.overturning.own - unitShear * segment.length * piece.height / piece.GetLever();
    pressed.overturning.own = -lifted.overturning.own;
    pressed.asStrongAsWall.own = -lifted.asStrongAsWall.own;
    pressed.surplus = -lifted.surplus;
    pressed.byStrength = lifted.byStrength;
  }

  // Returns the overturning force at the end of a segment for a unit shear of 1. It is V h / lever arm,
  // with the shear force V on the segment and its height h. In a perforated wall it is also divided by
  // the perforation factor Co, LTRP 4.3.6.1.2.
  float GetLift(const StandingPiece& piece, float countedLength, bool held) {
    const WShearWall& wall = *run_.structure.walls.GetAt(piece.wall);
    const float lever = piece.GetLever();
    const bool haveStudsRoom = wall.IsProprietary() || piece.studs <= 1.001f * piece.GetLength();
    if (!piece.hasRoom || !haveStudsRoom)
      run_.Fail({.code = FindingCode::PieceWithoutLever,
                 .level = level_,
                 .line = line_,
                 .wall = piece.wall,
                 .values = {piece.GetLength()},
                 .cases = {row_, diaphragm_}});
    if (lever <= DefaultTolerance) return 0;
    const float perforation = GetPerforationFactor(wall, GetGroup(row_), run_.GetPieceRules(line_, level_));
    // A perforated wall overturns as a whole. Its lever arm is the total length of those segments that resist shear.
    const float length = wall.type == WallType::Perforated ? countedLength : piece.GetLength();
    const float least = lever / 2 * length / piece.GetLength();
    return countedLength / perforation * piece.height /
           std::max(GetLever(length, piece.offset[0] + piece.offset[1], held), least);
  }

  // Canada: finds whether a hold-down, or dead load and nails, prevents the uplift of the end in tension.
  void Hold(const StandingPiece& piece, AnchorPlace& lifted) const {
    SetHolding(walls_, piece, lifted, factors_);
    // The end gets a hold-down if the design forces require one, either before or after the wood has shrunk. It keeps
    // this hold-down under smaller forces, such as those for drift.
    PieceEndRestraint restraint = FindRestraint(run_, lifted, row_, diaphragm_);
    const bool decides = use_ == AnchorageUse::Strength || (use_ == AnchorageUse::TightStrength && restraint.holddown);
    if (!decides) restraint = GetPieceEndRestraint(run_, piece.wall, piece.segment, lifted.end, row_, diaphragm_);
    lifted.held = restraint.holddown;
    lifted.note = restraint.note;
  }

  // Canada, regions with strong earthquakes: increases the overturning force at the end in tension by 20 %. Also finds
  // the force at which the wall reaches its strength. If that force is larger than the increased one, lintels below the
  // wall are designed for it. By NBC 2010 hold-downs are too, if the settings say so.
  void FollowStrength(const StandingPiece& piece, float perUnitShear, AnchorPlace& lifted) const {
    if (!IsAnchorageRaised(run_)) return;
    const LayoutDesignSettings& settings = run_.Settings();
    lifted.overturning.own *= 1.2f;
    lifted.asStrongAsWall.own = lifted.overturning.own;
    const float most = GetMostPerStrength(run_.results.walls[piece.wall].designs(row_, diaphragm_));
    const float strength =
        std::copysign(GetSegment(piece.wall, piece.segment).resistance * most * perUnitShear, lifted.overturning.own);
    if (std::abs(strength) > std::abs(lifted.overturning.own)) {
      lifted.asStrongAsWall.own = strength;
      lifted.byStrength = settings.nbcEdition == 2010 && settings.holddownBasis == ForceBasis::WallCapacity;
      if (!lifted.byStrength) return;
      lifted.surplus = strength - lifted.overturning.own;  // the part that only acts if the wall reaches its strength
      lifted.overturning.own = strength;
    }
  }

  // LTRP 4.3.6.4.2.1: the segments of perforated walls pull upwards along their whole length, with the largest unit
  // shear. Adds this pull to the forces on the level below. A wall with only one segment that resists shear is held
  // down at its ends alone, and has no such pull.
  void PullAtPieces() {
    const PieceRules rules = run_.GetPieceRules(line_, level_);
    for (int index : run_.GetShearWalls(line_, level_)) {
      const WShearWall& wall = *run_.structure.walls.GetAt(index);
      const std::optional<CountedExtent> extent = GetCountedExtent(wall, GetGroup(row_), rules);
      if (wall.type != WallType::Perforated || !extent || extent->firstPiece == extent->lastPiece) continue;
      const SegmentCase& segment = GetSegment(index, 0);
      const float pull = std::abs(GetUnitShear(segment)) / GetPerforationFactor(wall, GetGroup(row_), rules);
      if (!segment.counts || IsNearZero(pull)) continue;
      for (const WallPiece& piece : GetPieces(wall))
        if (GetBuiltLength(wall, piece, GetGroup(row_), rules) > 0)
          walls_.forces.spread.push_back({.kind = SpreadLoad::Kind::Shear,
                                          .plane = wall.GetPlaneCoordinate(),
                                          .start = piece.start,
                                          .end = piece.end,
                                          .atStart = pull,
                                          .atEnd = pull});
    }
  }

  LateralRun& run_;
  int line_, level_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  AnchorageUse use_;
  End end_;
  VerticalFactors factors_;
  StandingWalls walls_;
};

AnchoredForces Balance(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use,
                       End end) {
  return LineBalance(run, line, level, row, diaphragm, use, end).TakeBalanced();
}

// Returns the forces at all wall ends of the shear line. Ends in tension and ends in compression
// are computed separately, since the settings may count dead load over different lengths for them.
// Posts without tension count as compressed.
AnchoredForces BalanceBothEnds(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                               AnchorageUse use) {
  AnchoredForces forces = Balance(run, line, level, row, diaphragm, use, HolddownSettings::Tension);
  if (CountsAlike(run.input.settings.holddowns)) return forces;
  for (const AnchorPlace& pressed :
       Balance(run, line, level, row, diaphragm, use, HolddownSettings::Compression).places) {
    if (!pressed.IsPost() && pressed.end == GetTensionEnd(row)) continue;
    const auto isSame = [&](const AnchorPlace& place) {
      return place.wall == pressed.wall && place.segment == pressed.segment && place.end == pressed.end &&
             AreEqual(place.plane, pressed.plane) &&
             (pressed.IsPost() ? std::abs(place.position - pressed.position) <= GetPostReach()
                               : AreEqual(place.position, pressed.position));
    };
    const auto place = std::ranges::find_if(forces.places, isSame);
    if (place == forces.places.end())
      forces.places.push_back(pressed);
    else if (place->total <= 0)
      *place = pressed;
  }
  return forces;
}

AnchoredForces& GetForces(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                          AnchorageUse use) {
  std::vector<LevelAnchorage>& levels = run.loads.lines[line].anchorage;
  levels.resize(static_cast<size_t>(run.GetLevelCount()));
  return levels[static_cast<size_t>(level - 1)].Get(row, diaphragm, use);
}
}  // namespace

void CollectWallLoads(LateralRun& run, int level) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows)
      for (WDiaphragmMode diaphragm : Diaphragms)
        GetForces(run, line, level, row, diaphragm, AnchorageUse::Strength) =
            LineBalance(run, line, level, row, diaphragm, AnchorageUse::Strength).TakeUnlifted();
}

void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns) {
  std::vector<AnchorageUse> uses{AnchorageUse::Strength, AnchorageUse::Deflection};
  if (HasTightShears(run, holddowns)) uses.push_back(AnchorageUse::TightStrength);
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows) {
      const auto balance = [&](AnchorageUse use) {
        GetForces(run, line, level, row, diaphragm, use) = BalanceBothEnds(run, line, level, row, diaphragm, use);
      };
      for (AnchorageUse use : uses) balance(use);
      if (run.canada && !IsSeismic(row)) balance(AnchorageUse::SharedWind);
    }
  if (HasHolddownResults(run) && run.now.finalPass) WriteHolddownResults(run, level, diaphragm);
}
