#include "building/deflection/LineMovement.h"

#include <algorithm>
#include <cmath>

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
  byStiffness_ = run.Settings().DistributesByStiffness() && std::none_of(pieces_.begin(), pieces_.end(), isUnknown);
}

double LineMovement::GetForce(DeflectionUse use) const {
  double sum = 0;
  for (const Piece& piece : pieces_)
    sum += static_cast<double>(piece.unitShear[static_cast<size_t>(use)]) * piece.length;
  return sum;
}

DeflectionSteps LineMovement::GetDeflection(const Piece& piece, DeflectionUse use, float unitShear) const {
  return walls_[piece.deflection].Get(piece.segment, use, unitShear);
}

EqualDeflection LineMovement::Share(double force, DeflectionUse use) const {
  std::vector<double> start;
  for (const Piece& piece : pieces_)
    start.push_back(static_cast<double>(piece.unitShear[static_cast<size_t>(use)]) * piece.length);
  const auto move = [&](size_t index, double own) {
    const Piece& piece = pieces_[index];
    return GetDeflection(piece, use, static_cast<float>(own / piece.length)).total;
  };
  return ShareByEqualDeflection(force, start, move, run_.Settings().maxRedistributions + 1);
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
