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
        &EndDisplacement::slack})
    end.*part *= share;
  lifted.holddown = std::lerp(held.holddown, lifted.holddown, share);
  lifted.total = std::lerp(held.total, lifted.total, share);
  for (size_t i = 0; i < lifted.piers.size(); ++i)
    lifted.piers[i] = LiftPartly(held.piers[i], std::move(lifted.piers[i]), taken);
  return lifted;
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

// Returns how many times more flexible a segment is under service wind than under design wind: the greatest value of
// all segments, or 0 if no segment restrains the line. The displacement of the diaphragm is known under design wind
// only, and deflections aren't proportional to forces: ends that only the design wind lifts make the value small. Ends
// that lift only under service wind count as held down, since the other segments restrain them.
double LineMovement::GetGrowth(const std::vector<float>& unitShears, const std::vector<float>& serviceShears,
                               float doubt) const {
  const Ranges ranges = GetRanges(DeflectionUse::Sharing, unitShears, doubt);
  const double reach = GetReach(unitShears);
  double growth = 0;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    const DeflectionSteps& usual = ranges[i].held;
    if (!ranges[i].IsSure() || usual.total <= 0 || usual.total > reach || serviceShears[i] <= 0) continue;
    const float lifts = usual.endDisplacement.total > 0 ? 0 : WallDeflection::NeverLifts;
    const float moved =
        walls_[pieces_[i].deflection].Get(pieces_[i].segment, DeflectionUse::Drift, serviceShears[i], lifts).total;
    growth = std::max<double>(growth, moved / usual.total * unitShears[i] / serviceShears[i]);
  }
  return growth;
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

std::vector<DeflectionSteps> LineMovement::GetDeflections(DeflectionUse use, const std::vector<float>& unitShears,
                                                          const Hold& diaphragm, float doubt,
                                                          std::optional<double> alone) const {
  Ranges ranges = GetRanges(use, unitShears, doubt);
  std::vector<DeflectionSteps> found;
  const bool service = use == DeflectionUse::Drift;
  bool held = MovesWithDiaphragm() && diaphragm.sure > 0;
  constexpr double unlimited = std::numeric_limits<double>::max();
  const Hold hold = GetHold(ranges, unitShears, service ? unlimited : GetReach(unitShears));
  if (!byStiffness_ || (hold.open <= 0 && !(service && held))) {
    for (Range& range : ranges) found.push_back(std::move(range.lifted));
    return found;
  }
  double moved = unlimited;
  if (held) moved = GetMovementOfDiaphragm(unitShears) * (1 + doubt * diaphragm.open / diaphragm.sure);
  if (held && service && diaphragm.growth > 0) moved *= diaphragm.growth;
  // The movement of the diaphragm under service wind is only an estimate. So the segments that surely restrain a line
  // show how far it moves, unless the other lines would move less if they took over its force.
  if (!held || (service && hold.sure > 0)) {
    const double force = GetForce(DeflectionUse::Sharing), others = diaphragm.sure - force;
    const double ifTakenOver = held && others > 0 ? moved * (1 + force / others) : unlimited;
    if (!alone) alone = FindMovementAlone(use, ranges, unitShears, hold, doubt);
    held = ifTakenOver < *alone;
    moved = std::min(ifTakenOver, *alone);
  }
  for (size_t i = 0; i < ranges.size(); ++i) {
    auto& [low, high] = ranges[i];
    if (held && low.total > Alike * moved)
      low = walls_[pieces_[i].deflection].Get(pieces_[i].segment, use, unitShears[i], WallDeflection::NeverLifts);
    const double slack = high.total - low.total;
    found.push_back(slack > 0 ? LiftPartly(low, high, std::clamp((moved - low.total) / slack, 0.0, 1.0)) : high);
  }
  return found;
}

EqualDeflection LineMovement::Share(double force, DeflectionUse use) const {
  const auto move = [&](size_t index, double own) {
    const Piece& piece = pieces_[index];
    return GetDeflection(piece, use, static_cast<float>(own / piece.length)).total;
  };
  return ShareByEqualDeflection(force, GetForces(use), move, run_.Settings().maxRedistributions + 1);
}
