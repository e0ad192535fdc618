#include "building/deflection/EqualDeflection.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {
constexpr double Alike = 0.002;   // relative
constexpr double Nothing = 1e-5;  // of the whole force

class Solver {
 public:
  Solver(double force, const std::vector<double>& start, const MovementOfPiece& move)
      : force_(force), move_(move), forces_(start) {
    ScaleToForce();
  }

  // Straight to the answer where movements grow smoothly.
  bool StepByTangents() {
    double weights = 0, aim = 0, low = 0, high = 0;
    std::vector<double> movements(forces_.size()), flexibility(forces_.size());
    for (size_t i = 0; i < forces_.size(); ++i) {
      if (forces_[i] <= Nothing * force_) return false;  // left to the halving
      constexpr double more = 0.01;
      movements[i] = move_(i, forces_[i]);
      flexibility[i] = (move_(i, forces_[i] * (1 + more)) - movements[i]) / (forces_[i] * more);
      if (movements[i] <= 0 || flexibility[i] <= 0) return false;
      weights += 1 / flexibility[i];
      aim += movements[i] / flexibility[i];
      low = i == 0 ? movements[i] : std::min(low, movements[i]);
      high = std::max(high, movements[i]);
    }
    alike_ = high - low <= Alike * high;
    if (alike_) return true;
    aim /= weights;
    for (size_t i = 0; i < forces_.size(); ++i)
      forces_[i] = std::clamp(forces_[i] + (aim - movements[i]) / flexibility[i], forces_[i] / 5, forces_[i] * 5);
    ScaleToForce();
    return true;
  }
  bool IsAlike() const { return alike_; }

  // By the movement that all have in common, which is halved in.
  bool Halve(int mostSteps) {
    std::vector<double> least(forces_.size()), greatest(forces_.size(), force_);
    double low = 0, high = 0;
    for (size_t i = 0; i < forces_.size(); ++i) high = std::max(high, move_(i, force_));
    constexpr int enough = 22;
    for (int step = 0; step < std::min(mostSteps, enough); ++step) {
      const double movement = (low + high) / 2;
      std::vector<double> forces(forces_.size());
      for (size_t i = 0; i < forces.size(); ++i) forces[i] = FindForce(i, movement, least[i], greatest[i]);
      const bool tooMuch = std::accumulate(forces.begin(), forces.end(), 0.0) > force_;
      (tooMuch ? high : low) = movement;
      (tooMuch ? greatest : least) = forces;
    }
    const double under = std::accumulate(least.begin(), least.end(), 0.0),
                 over = std::accumulate(greatest.begin(), greatest.end(), 0.0);
    const double share = over > under ? std::clamp((force_ - under) / (over - under), 0.0, 1.0) : 0;
    for (size_t i = 0; i < forces_.size(); ++i) {
      forces_[i] = least[i] + share * (greatest[i] - least[i]);
      if (forces_[i] <= Nothing * force_) forces_[i] = 0;
    }
    ScaleToForce();
    return mostSteps >= enough;
  }

  const std::vector<double>& GetForces() const { return forces_; }

 private:
  void ScaleToForce() {
    const double sum = std::accumulate(forces_.begin(), forces_.end(), 0.0);
    for (double& each : forces_) each = sum > 0 ? each * force_ / sum : force_ / static_cast<double>(forces_.size());
  }

  // Under which a piece moves just so far.
  double FindForce(size_t piece, double movement, double low, double high) const {
    while (high - low > 1e-4 * force_) {
      const double middle = (low + high) / 2;
      (move_(piece, middle) > movement ? high : low) = middle;
    }
    return low;
  }

  const double force_;
  const MovementOfPiece& move_;
  std::vector<double> forces_;
  bool alike_ = false;
};
}  // namespace

EqualDeflection ShareByEqualDeflection(double force, const std::vector<double>& start, const MovementOfPiece& move,
                                       int mostSteps) {
  if (start.size() < 2) return {std::vector<double>(start.size(), force), true};
  if (force <= 0) return {std::vector<double>(start.size()), true};
  Solver solver(force, start, move);
  constexpr int tangents = 12;
  int step = 0;
  while (step < std::min(tangents, mostSteps) && solver.StepByTangents()) {
    if (solver.IsAlike()) return {solver.GetForces(), true};
    ++step;
  }
  const bool found = solver.Halve(mostSteps - step);
  return {solver.GetForces(), found};
}
