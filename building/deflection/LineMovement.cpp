#include "building/deflection/LineMovement.h"

#include <algorithm>
#include <cmath>
#include <numeric>

LineMovement::LineMovement(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
    : run_(run) {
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
  float largest = 0;
  for (size_t i = 0; i < pieces_.size(); ++i) {
    const Piece& piece = pieces_[i];
    const double unitShear = byStiffness_ ? shared[i] / piece.length : piece.unitShear[0] * std::abs(force) / now;
    if (unitShear <= 0) continue;
    const DeflectionSteps steps = GetDeflection(piece, Sharing, static_cast<float>(unitShear));
    largest = std::max(largest, steps.total - GetConstantPart(steps));
  }
  return largest;
}
