#include "building/deflection/LineMovement.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {
// A segment moves with the diaphragm if it deflects at most this many times as far.
constexpr double Alike = 1.1;

// Returns the deflection of a segment whose end has taken up the share `taken` of its slack.
DeflectionSteps LiftPartly(const DeflectionSteps& held, DeflectionSteps lifted, double taken) {
  const auto share = static_cast<float>(taken);
  EndDisplacement& end = lifted.endDisplacement;
  for (float EndDisplacement::*part :
       {&EndDisplacement::device, &EndDisplacement::rod, &EndDisplacement::anchorSlip, &EndDisplacement::shrinkage,
        &EndDisplacement::crushing, &EndDisplacement::clearance, &EndDisplacement::extra, &EndDisplacement::total,
        &EndDisplacement::slack, &EndDisplacement::assumed})
    end.*part *= share;
  lifted.holddown = std::lerp(held.holddown, lifted.holddown, share);
  lifted.total = std::lerp(held.total, lifted.total, share);
  for (size_t i = 0; i < lifted.piers.size(); ++i)
    lifted.piers[i] = LiftPartly(held.piers[i], std::move(lifted.piers[i]), taken);
  return lifted;
}

// Returns the deflection of a segment whose end has taken up so much of its slack that the segment has deflected by
// `moved`.
DeflectionSteps LiftUntil(const DeflectionSteps& held, DeflectionSteps lifted, double moved) {
  const double slack = lifted.total - held.total;
  return slack > 0 ? LiftPartly(held, std::move(lifted), std::clamp((moved - held.total) / slack, 0.0, 1.0)) : lifted;
}
}  // namespace

LineMovement::LineMovement(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                           HolddownState holddowns)
    : run_(run), line_(line), level_(level), row_(row), diaphragm_(diaphragm) {
  for (int wall : run.GetShearWalls(line, level)) {
    walls_.emplace_back(run, wall, row, diaphragm, holddowns);
    for (const SegmentResults& segment : run.results.walls[wall].segments) {
      const SegmentCase& own = segment.cases(row, diaphragm);
      if (own.counts && own.length > 0)
        pieces_.push_back({wall,
                           segment.index,
                           own.length,
                           {std::abs(own.deflectionShear), std::abs(own.driftShear)},
                           walls_.size() - 1});
    }
  }
  const auto isUnknown = [&](const Piece& piece) {
    return GetDeflection(piece, DeflectionUse::Sharing, 1).noPublishedValue;
  };
  known_ = std::none_of(pieces_.begin(), pieces_.end(), isUnknown);
  byStiffness_ = run.Settings().DistributesByStiffness() && known_;
}

std::vector<double> LineMovement::GetForces(DeflectionUse use) const {
  std::vector<double> forces;
  for (const Piece& piece : pieces_)
    forces.push_back(static_cast<double>(piece.unitShear[static_cast<size_t>(use)]) * piece.length);
  return forces;
}
double LineMovement::GetForce(DeflectionUse use) const {
  const std::vector<double> forces = GetForces(use);
  return std::accumulate(forces.begin(), forces.end(), 0.0);
}

DeflectionSteps LineMovement::GetDeflection(const Piece& piece, DeflectionUse use, float unitShear) const {
  return walls_[piece.deflection].Get(piece.segment, use, unitShear);
}

DeflectionSteps LineMovement::GetDeflection(const Piece& piece, DeflectionUse use, float unitShear, float above) {
  WallDeflection& wall = walls_[piece.deflection];
  wall.SetForcesFromAbove(above);
  DeflectionSteps steps = wall.Get(piece.segment, use, unitShear);
  wall.SetForcesFromAbove(1);
  return steps;
}

float LineMovement::GetOwnMovement(const Piece& piece, float unitShear) const {
  return walls_[piece.deflection].GetOwnMovement(piece.segment, unitShear);
}

LineMovement::Ranges LineMovement::GetRanges(DeflectionUse use, const std::vector<float>& unitShears,
                                             float doubt) const {
  Ranges ranges;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    const WallDeflection& wall = walls_[pieces_[i].deflection];
    const int segment = pieces_[i].segment;
    ranges.push_back({wall.Get(segment, use, unitShears[i], -doubt), wall.Get(segment, use, unitShears[i], doubt)});
  }
  return ranges;
}

bool LineMovement::MovesWithDiaphragm() const {
  return byStiffness_ && diaphragm_ == WDiaphragmMode::Rigid;
}

// Returns how far the diaphragm moves at this line, in proportion to the given unit shears. The governing force may
// come from a load perpendicular to the line.
double LineMovement::GetMovementOfDiaphragm(const std::vector<float>& unitShears) const {
  double force = 0, greatest = 0, furthest = 0;
  for (size_t i = 0; i < pieces_.size(); ++i) force += static_cast<double>(unitShears[i]) * pieces_[i].length;
  for (const LevelAnalysis& analysis : run_.results.storeys[static_cast<size_t>(level_ - 1)].levelAnalyses) {
    const ForceCase& which = analysis.force;
    const bool along = GetLineOrientation(which.direction) == run_.structure.lines[line_].GetOrientation();
    if (which.diaphragm != diaphragm_ || which.GetGroup() != GetGroup(row_) || (along && which.GetRow() != row_))
      continue;
    for (const LevelAnalysis::Line& each : analysis.lines) {
      if (each.line != line_ || each.rigidity <= 0) continue;
      greatest = std::max<double>(greatest, std::abs(each.total));
      furthest = std::max<double>(furthest, std::abs(each.total) / each.rigidity);
    }
  }
  return greatest > 0 ? force * furthest / greatest : std::numeric_limits<double>::max();
}

// Returns the largest deflection with which a segment still moves with the diaphragm. Segments with slack, or which the
// storeys above overturn, would deflect much further: they don't restrain the diaphragm.
double LineMovement::GetReach(const std::vector<float>& unitShears) const {
  return MovesWithDiaphragm() ? Alike * GetMovementOfDiaphragm(unitShears) : std::numeric_limits<double>::max();
}

LineMovement::Hold LineMovement::GetHold(const Ranges& ranges, const std::vector<float>& unitShears,
                                         double reach) const {
  Hold hold;
  for (size_t i = 0; i < pieces_.size(); ++i)
    (ranges[i].IsSure() && ranges[i].held.total <= reach ? hold.sure : hold.open) +=
        static_cast<double>(unitShears[i]) * pieces_[i].length;
  return hold;
}

LineMovement::Hold LineMovement::GetHold(const std::vector<float>& unitShears, float doubt) const {
  return GetHold(GetRanges(DeflectionUse::Sharing, unitShears, doubt), unitShears, GetReach(unitShears));
}

// Returns the deflection of a line that no diaphragm restrains. Some segments may lift and lose a share of their force:
// then the other segments resist that share too.
double LineMovement::FindMovementAlone(DeflectionUse use, const Ranges& ranges, const std::vector<float>& unitShears,
                                       const Hold& hold, float doubt) const {
  double moved = 0, firstToPull = std::numeric_limits<double>::max();
  for (size_t i = 0; i < pieces_.size(); ++i) {
    if (unitShears[i] <= 0) continue;
    firstToPull = std::min<double>(firstToPull, ranges[i].lifted.total);
    if (!ranges[i].IsSure() || hold.sure <= 0) continue;
    const auto more = static_cast<float>(unitShears[i] * (1 + doubt * hold.open / hold.sure));
    moved = std::max<double>(moved, GetDeflection(pieces_[i], use, more).total);
  }
  return moved > 0 ? moved : firstToPull;  // the first hold-down to act restrains the line
}

std::vector<DeflectionSteps> LineMovement::GetDeflections(const std::vector<float>& unitShears, const Hold& diaphragm,
                                                          float doubt) const {
  constexpr auto Sharing = DeflectionUse::Sharing;
  Ranges ranges = GetRanges(Sharing, unitShears, doubt);
  std::vector<DeflectionSteps> found;
  const Hold hold = GetHold(ranges, unitShears, GetReach(unitShears));
  if (!byStiffness_ || hold.open <= 0) {
    for (Range& range : ranges) found.push_back(std::move(range.lifted));
    return found;
  }
  const bool held = MovesWithDiaphragm() && diaphragm.sure > 0;
  const double moved = held ? GetMovementOfDiaphragm(unitShears) * (1 + doubt * diaphragm.open / diaphragm.sure)
                            : FindMovementAlone(Sharing, ranges, unitShears, hold, doubt);
  for (size_t i = 0; i < ranges.size(); ++i) {
    auto& [low, high] = ranges[i];
    if (held && low.total > Alike * moved)
      low = walls_[pieces_[i].deflection].Get(pieces_[i].segment, Sharing, unitShears[i], WallDeflection::NeverLifts);
    found.push_back(LiftUntil(low, std::move(high), moved));
  }
  return found;
}

std::vector<DeflectionSteps> LineMovement::GetDeflectionsAt(double moved, const std::vector<float>& unitShears,
                                                            const std::vector<float>& above) {
  std::vector<DeflectionSteps> found;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    WallDeflection& wall = walls_[pieces_[i].deflection];
    const auto get = [&](float doubt) {
      return wall.Get(pieces_[i].segment, DeflectionUse::Drift, unitShears[i], doubt);
    };
    if (!above.empty()) wall.SetForcesFromAbove(above[i]);
    found.push_back(LiftUntil(get(WallDeflection::NeverLifts), get(WallDeflection::AlwaysLifts), moved));
    wall.SetForcesFromAbove(1);
  }
  return found;
}

std::vector<DeflectionSteps> LineMovement::GetDeflectionsApart(const std::vector<float>& unitShears,
                                                               float doubt) const {
  std::vector<DeflectionSteps> found;
  for (Range& range : GetRanges(DeflectionUse::Drift, unitShears, doubt)) found.push_back(std::move(range.lifted));
  return found;
}

double LineMovement::GetMovementOnceLifted(double moved, const std::vector<float>& unitShears, const Hold& diaphragm,
                                           float doubt) const {
  const Ranges ranges = GetRanges(DeflectionUse::Drift, unitShears, doubt);
  const Hold hold = GetHold(ranges, unitShears, std::numeric_limits<double>::max());
  double lifted = FindMovementAlone(DeflectionUse::Drift, ranges, unitShears, hold, doubt);
  if (MovesWithDiaphragm() && diaphragm.sure > 0)
    lifted = std::min(lifted, moved * (1 + doubt * diaphragm.open / diaphragm.sure));
  return std::max(moved, lifted);
}

EqualDeflection LineMovement::Share(double force, DeflectionUse use) const {
  const auto move = [&](size_t index, double own) {
    const Piece& piece = pieces_[index];
    return GetDeflection(piece, use, static_cast<float>(own / piece.length)).total;
  };
  return ShareByEqualDeflection(force, GetForces(use), move, run_.Settings().maxRedistributions + 1);
}
