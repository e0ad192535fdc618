#include "building/deflection/LineMovement.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {
// An end that has taken up a share of what is loose.
DeflectionSteps LiftPartly(const DeflectionSteps& held, DeflectionSteps lifted, double taken) {
  const auto share = static_cast<float>(taken);
  EndDisplacement& end = lifted.endDisplacement;
  end.loose = (1 - share) * (end.total - end.crushing);
  for (float EndDisplacement::*part :
       {&EndDisplacement::device, &EndDisplacement::rod, &EndDisplacement::anchorSlip, &EndDisplacement::shrinkage,
        &EndDisplacement::crushing, &EndDisplacement::clearance, &EndDisplacement::extra, &EndDisplacement::total})
    end.*part *= share;
  lifted.holddown = std::lerp(held.holddown, lifted.holddown, share);
  lifted.total = std::lerp(held.total, lifted.total, share);
  for (size_t i = 0; i < lifted.piers.size(); ++i)
    lifted.piers[i] = LiftPartly(held.piers[i], std::move(lifted.piers[i]), taken);
  return lifted;
}
}  // namespace

LineMovement::LineMovement(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
    : run_(run), line_(line), level_(level), row_(row), diaphragm_(diaphragm) {
  for (int wall : run.GetShearWalls(line, level)) {
    walls_.emplace_back(run, wall, row, diaphragm);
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

LineMovement::Range LineMovement::GetRange(const Piece& piece, DeflectionUse use, float unitShear) const {
  constexpr float doubt = 0.02f;  // of the force: as closely as forces agree with stiffness
  const WallDeflection& wall = walls_[piece.deflection];
  return {wall.Get(piece.segment, use, unitShear, -doubt), wall.Get(piece.segment, use, unitShear, doubt)};
}

// In the pieces that surely lift, or surely don't.
double LineMovement::GetSureForce() const {
  double force = 0;
  for (const Piece& piece : pieces_)
    if (GetRange(piece, DeflectionUse::Sharing, piece.unitShear[0]).IsSure())
      force += piece.unitShear[0] * piece.length;
  return force;
}

// Under a rigid diaphragm the line moves by its force over the rigidity that its force was found with. Unless too
// little else holds the diaphragm: a little more force would then move it much further.
std::optional<double> LineMovement::FindMovementOfDiaphragm(DeflectionUse use,
                                                            const std::vector<float>& unitShears) const {
  const bool otherForces = !run_.canada && !IsSeismic(row_) && use == DeflectionUse::Drift;
  if (diaphragm_ != WDiaphragmMode::Rigid || run_.Settings().distribution != ForceSharing::ByStiffness || otherForces)
    return {};
  constexpr double enough = 0.25;
  double sure = 0, whole = GetForce(DeflectionUse::Sharing);
  for (int line : run_.GetLines(static_cast<int>(GetDirection(run_.structure.lines[line_].GetOrientation())))) {
    if (line == line_) continue;
    const LineMovement other(run_, line, level_, row_, diaphragm_);
    sure += other.GetSureForce();
    whole += other.GetForce(DeflectionUse::Sharing);
  }
  if (sure < enough * whole) return {};
  double force = 0, rigidity = 0;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    force += static_cast<double>(unitShears[i]) * pieces_[i].length;
    rigidity +=
        static_cast<double>(run_.results.walls[pieces_[i].wall].rigidityFactors(row_, diaphragm_)) * pieces_[i].length;
  }
  return rigidity > 0 ? std::optional(force / rigidity) : std::nullopt;
}

std::vector<DeflectionSteps> LineMovement::GetDeflections(DeflectionUse use,
                                                          const std::vector<float>& unitShears) const {
  std::vector<Range> ranges;
  std::optional<double> moved;
  double firstToPull = std::numeric_limits<double>::max();
  bool allSure = true;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    const Range& range = ranges.emplace_back(GetRange(pieces_[i], use, unitShears[i]));
    allSure &= range.IsSure();
    if (!byStiffness_ || unitShears[i] <= 0) continue;
    firstToPull = std::min<double>(firstToPull, range.lifted.total);
    if (range.IsSure()) moved = std::max<double>(moved.value_or(0), range.held.total);
  }
  if (!allSure && !moved) moved = FindMovementOfDiaphragm(use, unitShears);
  if (!moved && byStiffness_) moved = firstToPull;  // and holds the others
  std::vector<DeflectionSteps> found;
  for (const auto& [held, lifted] : ranges) {
    const double slack = lifted.total - held.total;
    const bool partly = moved && slack > 0;
    found.push_back(partly ? LiftPartly(held, lifted, std::clamp((*moved - held.total) / slack, 0.0, 1.0)) : lifted);
  }
  return found;
}

float LineMovement::Move(const Piece& piece, DeflectionUse use, double force) const {
  return GetDeflection(piece, use, static_cast<float>(force / piece.length)).total;
}

EqualDeflection LineMovement::Share(double force, DeflectionUse use) const {
  const std::vector<double> start = GetForces(use);
  const auto move = [&](size_t index, double own) { return Move(pieces_[index], use, own); };
  return ShareByEqualDeflection(force, start, move, run_.Settings().maxRedistributions + 1);
}

// The others move along like one more piece.
std::vector<double> LineMovement::FindStiffness(double rigidity, double ofOthers) const {
  constexpr auto Sharing = DeflectionUse::Sharing;
  const double force = GetForce(Sharing), taken = ofOthers * force / rigidity;
  std::vector<double> start = GetForces(Sharing);
  start.push_back(taken);
  const auto move = [&](size_t index, double own) {
    return index < pieces_.size() ? Move(pieces_[index], Sharing, own) : own / ofOthers;
  };
  constexpr int mostSteps = 100;
  std::vector<double> found = ShareByEqualDeflection(force + taken, start, move, mostSteps).forces;
  const double moved = found.back() / ofOthers;
  found.pop_back();
  for (size_t i = 0; i < found.size(); ++i)
    found[i] = std::max(moved > 0 ? found[i] / moved : 0, GetLeastStiffness(pieces_[i]));
  return found;
}

// A piece that is loose enough takes nothing until the others have moved far; so little is left to it.
double LineMovement::GetLeastStiffness(const Piece& piece) const {
  constexpr double least = 0.01;  // of what it has without hold-downs
  const double own = walls_[piece.deflection].GetOwnMovement(piece.segment, piece.unitShear[0]);
  return own > 0 ? least * piece.unitShear[0] * piece.length / own : 0;
}

float LineMovement::GetElasticMovement(double force) const {
  constexpr auto Sharing = DeflectionUse::Sharing;
  const double now = GetForce(Sharing);
  if (now <= 0) return 0;
  const std::vector<double> shared = byStiffness_ ? Share(std::abs(force), Sharing).forces : std::vector<double>();
  std::vector<float> unitShears;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    const Piece& piece = pieces_[i];
    unitShears.push_back(
        static_cast<float>(byStiffness_ ? shared[i] / piece.length : piece.unitShear[0] * std::abs(force) / now));
  }
  float largest = 0;
  for (const DeflectionSteps& steps : GetDeflections(Sharing, unitShears))
    if (steps.unitShear > 0) largest = std::max(largest, steps.total - GetConstantPart(steps));
  return largest;
}
