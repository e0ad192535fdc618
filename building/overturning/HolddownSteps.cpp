// Hold-down forces: what overturns each piece of a wall, what dead load takes of it, and what goes on to the level
// below.
#include <algorithm>
#include <cmath>

#include "building/lateral/DesignSteps.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/EndRestraint.h"
#include "building/overturning/HolddownResults.h"
#include "building/overturning/StandingWalls.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr std::array Uses{AnchorageUse::Strength, AnchorageUse::Deflection};

// The walls of a line with all that stands on them but their own overturning.
StandingWalls GetLoadedWalls(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                             AnchorageUse use) {
  StandingWalls walls(run, line, level, row, diaphragm);
  for (const SpreadLoad& load : GetVerticalLoads(run, line, level, row, diaphragm)) walls.Stand(load);
  if (level == run.GetLevelCount()) return walls;
  const AnchoredForces& above = run.loads.lines[line].anchorage.at(level).Get(row, diaphragm, use);
  for (const SpreadLoad& load : above.spread) walls.Stand(load);
  for (const AnchorPlace& place : above.places) walls.Stand(place);
  return walls;
}

// How far from the end of a piece dead load counts there.
float GetDeadLoadLength(const LateralRun& run, const StandingPiece& piece, int end, DesignRow row) {
  const bool tension = end == GetTensionEnd(row);
  const HolddownSettings::DeadLoad& choice =
      run.input.settings.holddowns.deadLoad[tension ? HolddownSettings::Tension : HolddownSettings::Compression];
  const float half = piece.GetLength() / 2;
  switch (choice.rule) {
    case HolddownSettings::DeadLoadRule::None: return 0;
    case HolddownSettings::DeadLoadRule::HalfPiece: return half;
    case HolddownSettings::DeadLoadRule::OfHeight:
      return std::min(half, choice.factor * run.structure.walls[piece.wall]->GetHeight(WHeightOf::Lower));
    case HolddownSettings::DeadLoadRule::HolddownOffset: return std::min(half, piece.offset[end]);
    case HolddownSettings::DeadLoadRule::HalfStudSpacing:
      return std::min(half, run.structure.walls[piece.wall]->spacing / 2);
  }
  return half;
}

class PieceBalance {
 public:
  PieceBalance(const LateralRun& run, StandingPiece& piece, AnchoredForces& forces, DesignRow row,
               const VerticalFactors& factors)
      : run_(run), piece_(piece), forces_(forces), row_(row), factors_(factors) {}

  void Settle() {
    BearDead(GetDeadLoadLength(run_, piece_, 0, row_), GetDeadLoadLength(run_, piece_, 1, row_));
    AnchorPlace& lifted = GetPlace(GetLiftedEnd());
    Combine(lifted, factors_);
    const bool outweighed = lifted.total < -DefaultTolerance;
    if (outweighed && run_.input.settings.holddowns.counteractedAsRule1) {
      BearDead(piece_.GetLength() / 2, piece_.GetLength() / 2);
      Combine(lifted, factors_);
    }
    if (outweighed) Relieve(lifted);
    for (const SpreadLoad& load : rest_) forces_.spread.push_back(load);
  }

 private:
  AnchorPlace& GetPlace(int end) { return forces_.places[piece_.place[end]]; }
  int GetLiftedEnd() {
    const auto getLift = [&](int end) {
      const AnchorPlace& place = GetPlace(end);
      return (place.shear + place.shearAbove) * factors_.overturning + place.uplift * factors_.uplift;
    };
    const int expected = GetTensionEnd(row_);
    return getLift(1 - expected) > getLift(expected) + DefaultTolerance ? 1 - expected : expected;
  }

  // The load near the ends is borne there, what is left in the middle goes on to the level below.
  void BearDead(float atStart, float atEnd) {
    rest_.clear();
    double far = 0, sum = 0;
    const auto bear = [&](const SpreadLoad& part) {
      const SpreadResultant load = GetResultant(part);
      sum += load.force;
      far += load.force * std::clamp((load.centre - piece_.start) / piece_.GetLength(), 0.0, 1.0);
    };
    const float from = piece_.start + atStart, to = piece_.end - atEnd;
    for (const SpreadLoad& load : piece_.dead) {
      if (to - from <= DefaultTolerance * piece_.GetLength() || load.end <= from || load.start >= to) {
        bear(load);
        continue;
      }
      if (load.IsForce()) {
        rest_.push_back(load);
        continue;
      }
      if (load.start < from) bear(Cut(load, load.start, from));
      if (load.end > to) bear(Cut(load, to, load.end));
      rest_.push_back(Cut(load, from, to));
    }
    GetPlace(0).dead = static_cast<float>(sum - far);
    GetPlace(1).dead = static_cast<float>(far);
  }

  // Of dead load that outweighs the overturning only as much stands on the ends as it takes; the rest goes on as it is.
  void Relieve(AnchorPlace& lifted) {
    const float perLoad = lifted.deadFactor + lifted.ev;
    const float needed = perLoad > 0 ? (lifted.total + perLoad * (lifted.dead + lifted.deadAbove)) / perLoad : 0;
    const float used = lifted.dead > 0 ? std::clamp((needed - lifted.deadAbove) / lifted.dead, 0.0f, 1.0f) : 1;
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
  const VerticalFactors& factors_;
  std::vector<SpreadLoad> rest_;
};

// O86 11.8.6: where earthquakes are strong, what anchors a wall is stronger than the wall needs.
bool IsAnchorageRaised(const LateralRun& run) {
  return run.input.seismicRun == SeismicRun::Design &&
         WSeismicSite(run.structure.site, run.Settings(), run.input.seismicRun).IsHighSeismic();
}

// V h / lever; around the openings of a perforated wall also over Co, SDPWS 4.3.6.1.2.
float GetOverturning(LateralRun& run, const StandingPiece& piece, DesignRow row, WDiaphragmMode diaphragm,
                     AnchorageUse use, int line, bool held) {
  const SegmentCase& own = run.results.walls[piece.wall].segments[piece.segment].cases(row, diaphragm);
  const float unitShear = use == AnchorageUse::Strength ? own.designShear : own.driftShear;
  if (IsNearZero(unitShear)) return 0;
  const WShearWall& wall = *run.structure.walls[piece.wall];
  const float lever = piece.GetLever();
  if (lever <= DefaultTolerance) {
    run.Fail(FindingCode::PieceWithoutLever, wall.level, line, piece.wall, {piece.GetLength()});
    return 0;
  }
  const float perforation = GetPerforationFactor(wall, GetGroup(row), run.GetPieceRules(line, wall.level));
  // Of pieces that act as one only those that count share the lever.
  const float length = wall.type == WallType::Perforated ? own.length : piece.GetLength();
  float offsets = piece.offset[0] + piece.offset[1], factor = 1;
  if (run.canada && use == AnchorageUse::Strength && IsSeismic(row) && IsAnchorageRaised(run)) factor = 1.2f;
  if (!held) offsets = std::max(offsets, ToInternalLength(300, Metric, Scale::Millimetre));
  return factor * unitShear * own.length / perforation * piece.height / std::max(length - offsets, lever / 2);
}

// Canada: what holds the lifted end of a piece.
bool Hold(const LateralRun& run, StandingWalls& walls, const StandingPiece& piece, DesignRow row,
          WDiaphragmMode diaphragm, const VerticalFactors& factors) {
  AnchorPlace& place = walls.forces.places[piece.place[GetTensionEnd(row)]];
  SetHolding(piece, place, factors);
  const PieceEndRestraint restraint = FindRestraint(run, place, row, diaphragm);
  place.held = restraint.holddown;
  place.note = restraint.note;
  return place.held;
}

// SDPWS 4.3.6.4.2.1: the pieces of a perforated wall pull at what is below all along, by the largest unit shear.
void PullAtPieces(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use,
                  AnchoredForces& forces) {
  for (int index : run.GetShearWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls[index];
    const SegmentCase& own = run.results.walls[index].segments.front().cases(row, diaphragm);
    const float unitShear = std::abs(use == AnchorageUse::Strength ? own.designShear : own.driftShear);
    if (wall.type != WallType::Perforated || !own.counts || IsNearZero(unitShear)) continue;
    const PieceRules rules = run.GetPieceRules(line, level);
    const float pull = unitShear / GetPerforationFactor(wall, GetGroup(row), rules);
    for (const WallPiece& piece : GetPieces(wall))
      if (GetCountedLength(wall, piece.length, GetGroup(row), rules) > 0)
        forces.spread.push_back({.kind = SpreadLoad::Kind::Shear,
                                 .plane = wall.GetPlaneCoordinate(),
                                 .start = piece.start,
                                 .end = piece.end,
                                 .atStart = pull,
                                 .atEnd = pull});
  }
}

void ComputeLine(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use) {
  StandingWalls walls = GetLoadedWalls(run, line, level, row, diaphragm, use);
  const int direction = GetDirection(run.structure.lines[line].GetOrientation());
  const VerticalFactors factors = GetVerticalFactors(run, level, direction, row, diaphragm, use);
  for (StandingPiece& piece : walls.pieces) {
    const int tension = GetTensionEnd(row);
    const bool held = !run.canada || Hold(run, walls, piece, row, diaphragm, factors);
    const float overturning = GetOverturning(run, piece, row, diaphragm, use, line, held);
    walls.forces.places[piece.place[tension]].shear = overturning;
    walls.forces.places[piece.place[1 - tension]].shear = -overturning;
    PieceBalance(run, piece, walls.forces, row, factors).Settle();
  }
  for (AnchorPlace& place : walls.forces.places) Combine(place, factors);
  if (!run.canada) PullAtPieces(run, line, level, row, diaphragm, use, walls.forces);
  run.loads.lines[line].anchorage.at(level - 1).Get(row, diaphragm, use) = std::move(walls.forces);
}
}  // namespace

// What holds down the ends of walls before their own forces lift them.
void CollectWallLoads(LateralRun& run, int level) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    run.loads.lines[line].anchorage.resize(static_cast<size_t>(run.GetLevelCount()));
    const int direction = GetDirection(run.structure.lines[line].GetOrientation());
    for (DesignRow row : DesignRows) {
      for (WDiaphragmMode diaphragm : Diaphragms) {
        const AnchorageUse use = AnchorageUse::Strength;
        StandingWalls walls = GetLoadedWalls(run, line, level, row, diaphragm, use);
        const VerticalFactors factors = GetVerticalFactors(run, level, direction, row, diaphragm, use);
        for (const StandingPiece& piece : walls.pieces)
          for (size_t place : piece.place) SetHolding(piece, walls.forces.places[place], factors);
        run.loads.lines[line].anchorage[static_cast<size_t>(level - 1)].Get(row, diaphragm, use) =
            std::move(walls.forces);
      }
    }
  }
}

void ComputeShearLineLevels(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    run.loads.lines[line].anchorage.resize(static_cast<size_t>(run.GetLevelCount()));
    for (DesignRow row : DesignRows)
      for (AnchorageUse use : Uses) ComputeLine(run, line, level, row, diaphragm, use);
  }
  if (HasHolddownResults(run) && run.now.finalPass) WriteHolddownResults(run, level, diaphragm);
}
