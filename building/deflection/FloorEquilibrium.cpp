#include "building/deflection/FloorEquilibrium.h"

#include <algorithm>
#include <cmath>

ForceCurve::ForceCurve(std::function<double(double)> getMovement, double usual)
    : getMovement_(std::move(getMovement)), usual_(usual), known_{{0, 0}} {
  Add(known_.end(), usual);
  usualStiffness_ = usual / std::max(known_.back().moved, 1e-9);
}

void ForceCurve::Add(Points::iterator above, double force) {
  double moved = getMovement_(force);
  if (above != known_.begin()) moved = std::max(moved, (above - 1)->moved);
  if (above != known_.end()) moved = std::min(moved, above->moved);
  known_.insert(above, {force, moved});
}

WallResponse ForceCurve::Get(double moved) {
  while (known_.back().moved < moved && known_.back().force < 1000 * usual_) Add(known_.end(), 2 * known_.back().force);
  for (int step = 0;; ++step) {
    auto above = std::ranges::upper_bound(known_, moved, {}, &Point::moved);
    if (above == known_.end()) --above;
    const Point low = *(above - 1), high = *above;
    const double more = high.force - low.force, further = high.moved - low.moved;
    const bool straight = (more <= 0.08 * high.force && further <= 0.25 * high.moved) || high.force <= 0.02 * usual_;
    // While a hold-down takes up its slack, the segment deflects further under nearly the same force.
    if (const bool slack = more <= 5e-4 * high.force; straight || slack) {
      const double stiffness = more / std::max(further, 1e-9);
      return {low.force + stiffness * (moved - low.moved), stiffness};
    }
    // Usually two points close to the force that is looked for suffice. Where the stiffness changes suddenly, halving
    // the interval is faster.
    constexpr double close = 0.03;
    const double expected = low.force + more * (moved - low.moved) / std::max(further, 1e-9);
    const double next = expected * (step == 0 ? 1 - close : 1 + close);
    const bool isInside = next > low.force + 0.01 * more && next < high.force - 0.01 * more;
    Add(above, step < 3 && isInside ? next : (low.force + high.force) / 2);
  }
}

ForceCurve& PushedSegment::GetCurve() {
  const auto isSame = [&](const auto& each) { return std::abs(each.first - above) <= 0.002 * above; };
  const auto found = std::ranges::find_if(curves_, isSame);
  if (found != curves_.end()) return found->second;
  const auto move = [move = getMovement_, times = above](double force) { return move(force, times); };
  return curves_.emplace_back(above, ForceCurve(move, usual_)).second;
}

WallResponse PushedSegment::Get(double moved) {
  const WallResponse found = GetCurve().Get(moved);
  return {share * found.force, share * found.stiffness};
}

std::vector<PushedSegment>& FloorSupport::GetSegments(double moved) {
  const size_t side = moved > 0 ? 1 : 0;
  return segments[segments[side].empty() ? 1 - side : side];
}

WallResponse FloorSupport::Get(double moved) {
  std::vector<PushedSegment>& own = GetSegments(moved);
  if (own.empty()) return {share * rigidity * moved, share * rigidity};
  WallResponse sum;
  for (PushedSegment& each : own) {
    const WallResponse response = each.Get(std::abs(moved));
    sum.force += response.force;
    sum.stiffness += response.stiffness;
  }
  if (moved < 0) sum.force = -sum.force;
  return sum;
}

double FloorSupport::GetUsualStiffness() {
  std::vector<PushedSegment>& own = segments[segments[0].empty() ? 1 : 0];
  double sum = own.empty() ? share * rigidity : 0;
  for (PushedSegment& each : own) sum += each.GetUsualStiffness();
  return sum;
}

namespace {
using Vector = FloorEquilibrium::Vector;

double Multiply(const Vector& a, const Vector& b) {
  return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}
double GetLength(const Vector& a) {
  return std::sqrt(Multiply(a, a));
}

// Returns the displacements under a load. `stiffness` is symmetric. Nothing moves where it is 0.
Vector Solve(std::array<Vector, 3> stiffness, Vector load) {
  for (size_t i = 0; i < 3; ++i)
    for (size_t j = i + 1; j < 3 && stiffness[i][i] > 0; ++j) {
      const double share = stiffness[j][i] / stiffness[i][i];
      for (size_t k = i; k < 3; ++k) stiffness[j][k] -= share * stiffness[i][k];
      load[j] -= share * load[i];
    }
  Vector moved{};
  for (size_t i = 3; i-- > 0;) {
    for (size_t k = i + 1; k < 3; ++k) load[i] -= stiffness[i][k] * moved[k];
    moved[i] = stiffness[i][i] > 0 ? load[i] / stiffness[i][i] : 0;
  }
  return moved;
}
}  // namespace

FloorEquilibrium::FloorEquilibrium(std::vector<FloorSupport> supports) : supports_(std::move(supports)) {
  for (const FloorSupport& each : supports_) size_ = std::max(size_, std::abs(each.location));
}

// Returns how much the displacements of the floor move a line.
Vector FloorEquilibrium::GetShape(int direction, double location) const {
  return direction == 0 ? Vector{1, 0, location / size_} : Vector{0, 1, -location / size_};
}

Vector FloorEquilibrium::GetLoad(int direction, double force, double location, double moment) const {
  Vector load = GetShape(direction, location);
  for (double& each : load) each *= force;
  load[2] += moment / size_;
  return load;
}

void FloorEquilibrium::AddStiffness(const Vector& shape, double stiffness) {
  for (size_t i = 0; i < 3; ++i)
    for (size_t j = 0; j < 3; ++j) stiffness_[i][j] += shape[i] * shape[j] * stiffness;
}

// Returns the displacements on walls as stiff as under their usual forces.
Vector FloorEquilibrium::Estimate(const Vector& load) {
  stiffness_ = {};
  for (FloorSupport& each : supports_) AddStiffness(GetShape(each.direction, each.location), each.GetUsualStiffness());
  return Solve(stiffness_, load);
}

// Finds the displacements by Newton's method.
PlanMovement FloorEquilibrium::Move(const Vector& load) {
  const double enough = 5e-4 * GetLength(load);
  Vector moved = Estimate(load), open = GetOpenLoad(load, moved);
  constexpr int mostSteps = 60;
  for (int step = 0; step < mostSteps && GetLength(open) > enough; ++step) {
    const Vector way = Solve(stiffness_, open);
    const Vector from = moved;
    const double start = Multiply(open, way);
    // The lines resist more the further they deflect, so the open load along this way falls steadily. The step ends
    // near the place where it is 0. So the search settles, even if the stiffness changes suddenly.
    double low = 0, high = 0, part = 1;
    for (int i = 0; i < 30; ++i) {
      for (size_t k = 0; k < 3; ++k) moved[k] = from[k] + part * way[k];
      open = GetOpenLoad(load, moved);
      const double left = Multiply(open, way);
      if (std::abs(left) <= 0.5 * start) break;
      (left > 0 ? low : high) = part;
      part = high > 0 ? (low + high) / 2 : 2 * part;
    }
  }
  return {{moved[0], moved[1]}, moved[2] / size_};
}

// Returns the part of the load that the lines don't resist. Sets the stiffness of the floor.
Vector FloorEquilibrium::GetOpenLoad(const Vector& load, const Vector& moved) {
  Vector open = load;
  stiffness_ = {};
  for (FloorSupport& each : supports_) {
    const Vector shape = GetShape(each.direction, each.location);
    const WallResponse own = each.Get(Multiply(shape, moved));
    for (size_t i = 0; i < 3; ++i) open[i] -= shape[i] * own.force;
    AddStiffness(shape, own.stiffness);
  }
  return open;
}
