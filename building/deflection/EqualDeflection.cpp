#include "building/deflection/EqualDeflection.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {
// Relative difference of deflections that count as equal. The forces of the segments are wrong by about as much, so a
// larger value would let the stiffest segment pass with too little force. A smaller value only costs time: each step
// of the search computes the deflections of all segments twice.
constexpr double Alike = 0.002;
constexpr double Nothing = 1e-5;  // share of the whole force that counts as none

// The deflection of a segment under forces from 0 to the whole force. Computes
// further points only when they are needed.
class Curve {
 public:
  Curve(double whole, double greatest) : whole_(whole), known_{{0, 0}, {whole, greatest}} {}

  // Returns the force under which the segment deflects by `movement`. If the deflection jumps past
  // that value, returns the force at the jump.
  double FindForce(double movement, const auto& move) {
    for (bool halve = false;; halve = !halve) {
      const auto above = std::ranges::upper_bound(known_, movement, {}, &Point::movement);
      if (above == known_.begin()) return 0;
      if (above == known_.end()) return whole_;
      const Point low = *(above - 1), high = *above;
      const double near = 1e-4 * whole_, apart = high.force - low.force;
      if (apart <= near || movement - low.movement <= 1e-5 * movement) return low.force;
      const double share = halve ? 0.5 : (movement - low.movement) / (high.movement - low.movement);
      const double next = low.force + std::clamp(share * apart, near / 2, apart - near / 2);
      known_.insert(above, {next, std::clamp<double>(move(next), low.movement, high.movement)});
    }
  }

 private:
  struct Point {
    double force, movement;
  };
  double whole_;
  std::vector<Point> known_;  // points of the curve; force and movement both increase
};

class Solver {
 public:
  Solver(double force, const std::vector<double>& start, const MovementOfPiece& move)
      : force_(force), move_(move), forces_(start) {
    ScaleToForce();
  }

  // Takes one step of Newton's method. Returns false if the deflections don't grow smoothly enough for that.
  bool StepByTangents() {
    double weights = 0, aim = 0, low = 0, high = 0;
    std::vector<double> movements(forces_.size()), flexibility(forces_.size());
    for (size_t i = 0; i < forces_.size(); ++i) {
      if (forces_[i] <= Nothing * force_) return false;  // Newton's method needs some force in each segment
      constexpr double more = 0.01;
      movements[i] = move_(i, forces_[i]);
      flexibility[i] = (move_(i, forces_[i] * (1 + more)) - movements[i]) / (forces_[i] * more);
      if (movements[i] <= 0 || flexibility[i] <= 0) return false;
      weights += 1 / flexibility[i];
      aim += movements[i] / flexibility[i];
      low = i == 0 ? movements[i] : std::min(low, movements[i]);
      high = std::max(high, movements[i]);
    }
    movement_ = high;
    alike_ = high - low <= Alike * high;
    if (alike_) return true;
    aim /= weights;
    for (size_t i = 0; i < forces_.size(); ++i)
      forces_[i] = std::clamp(forces_[i] + (aim - movements[i]) / flexibility[i], forces_[i] / 5, forces_[i] * 5);
    ScaleToForce();
    return true;
  }
  bool IsAlike() const { return alike_; }

  // Bisects the common deflection until the forces of all segments add up to the whole force. Returns
  // false if `mostSteps` isn't enough for that.
  bool Halve(int mostSteps) {
    std::vector<double> least(forces_.size()), greatest(forces_.size(), force_);
    std::vector<Curve> curves;
    double low = 0, high = 0;
    for (size_t i = 0; i < forces_.size(); ++i) {
      const double movement = move_(i, force_);
      curves.emplace_back(force_, movement);
      high = std::max(high, movement);
    }
    constexpr int enough = 22;
    for (int step = 0; step < std::min(mostSteps, enough); ++step) {
      const double movement = (low + high) / 2;
      std::vector<double> forces(forces_.size());
      for (size_t i = 0; i < forces.size(); ++i)
        forces[i] = curves[i].FindForce(movement, [&](double force) { return move_(i, force); });
      const bool tooMuch = std::accumulate(forces.begin(), forces.end(), 0.0) >= force_;
      (tooMuch ? high : low) = movement;
      (tooMuch ? greatest : least) = forces;
    }
    const double under = std::accumulate(least.begin(), least.end(), 0.0),
                 over = std::accumulate(greatest.begin(), greatest.end(), 0.0);
    const double share = over > under ? std::clamp((force_ - under) / (over - under), 0.0, 1.0) : 0;
    movement_ = std::lerp(low, high, share);
    for (size_t i = 0; i < forces_.size(); ++i) {
      forces_[i] = least[i] + share * (greatest[i] - least[i]);
      if (forces_[i] <= Nothing * force_) forces_[i] = 0;
    }
    ScaleToForce();
    return mostSteps >= enough;
  }

  const std::vector<double>& GetForces() const { return forces_; }
  double GetMovement() const { return movement_; }

 private:
  void ScaleToForce() {
    const double sum = std::accumulate(forces_.begin(), forces_.end(), 0.0);
    for (double& each : forces_) each = sum > 0 ? each * force_ / sum : force_ / static_cast<double>(forces_.size());
  }

  const double force_;
  const MovementOfPiece& move_;
  std::vector<double> forces_;
  double movement_ = 0;
  bool alike_ = false;
};
}  // namespace

EqualDeflection ShareByEqualDeflection(double force, const std::vector<double>& start, const MovementOfPiece& move,
                                       int mostSteps) {
  if (start.empty()) return {};
  if (start.size() == 1) return {{force}, true, move(0, force)};
  if (force <= 0) return {std::vector<double>(start.size()), true};
  Solver solver(force, start, move);
  constexpr int tangents = 12;
  int step = 0;
  while (step < std::min(tangents, mostSteps) && solver.StepByTangents()) {
    if (solver.IsAlike()) return {solver.GetForces(), true, solver.GetMovement()};
    ++step;
  }
  const bool found = solver.Halve(mostSteps - step);
  return {solver.GetForces(), found, solver.GetMovement()};
}
