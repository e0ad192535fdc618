#include "analysis/MemberModel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/units/UnitConversion.h"

namespace {
// The EI for which deflections are given if the input has no other: in N mm² and in lb in².
constexpr double ReferenceMetric = 1e16, ReferenceImperial = 3410006900736.0;
// The axial stiffness of a span is set to this multiple of its bending stiffness, which makes it practically rigid.
constexpr double AxialRigidity = 1e4;
constexpr int TaperedParts = 100;  // least number of intervals for a tapered span
// The member is a mechanism if a pivot of its stiffness matrix, after elimination, is below
// this share of the original diagonal element.
constexpr double PivotLimit = 1e-9;

// Three-point Gauss rule on 0 to 1. It is exact for bending of a prismatic span under any linear load.
struct GaussPoint {
  double t, weight;
};
const double GaussOffset = std::sqrt(0.15);
const GaussPoint GaussPoints[] = {{0.5 - GaussOffset, 5.0 / 18}, {0.5, 8.0 / 18}, {0.5 + GaussOffset, 5.0 / 18}};

// Returns the factors that give the moment inside an interval of length h from the moments and shears at its ends.
// `t`: the place, as a share of the interval.
std::array<double, 4> MomentShape(double t, double h) {
  const double s = 1 - t;
  return {s * s * (1 + 2 * t), h * t * s * s, t * t * (3 - 2 * t), -h * t * t * s};
}

double OpeningsFactor(const AnalysisInput& input, double start, double end) {
  int count = 0;
  float largest = 0;
  for (const LOAD& load : input.loads) {
    const bool opening = load.loadType == LoadCode::WebHole || load.loadType == LoadCode::DuctChase ||
                         load.loadType == LoadCode::ReinforcedOpening;
    if (!opening || load.start < start - 1e-5 || load.start > end + 1e-5) continue;
    ++count;
    largest = std::max(largest, load.startMagnitude);
  }
  return 1 - count * 1.6 * largest / (end - start);
}
}  // namespace

MemberModel::MemberModel(const AnalysisInput& input, std::vector<NodeSupportType> supports)
    : supports_(std::move(supports)), taper_(input.taper) {
  const double angle = input.beam.slopeAngle * std::numbers::pi / 180;
  if (std::abs(std::cos(angle)) < 1 - 1e-5) {
    cosine_ = std::abs(std::cos(angle));
    sine_ = std::abs(std::sin(angle));
  }
  double reference = input.referenceStiffness;
  if (reference <= 0) reference = IsMetricBasis() ? ReferenceMetric : ReferenceImperial;
  const double stiffness = input.bendingStiffness > 0 ? input.bendingStiffness : reference;
  shearStiffness_ = input.bendingStiffness > 0 ? input.shearStiffness : 0;
  reference_ = stiffness / reference;

  for (int i = 0; i < input.beam.spanCount; ++i) {
    const double start = input.beam.locations[i], end = input.beam.locations[i + 1];
    Span span;
    span.start = (start - input.beam.locations[0]) / cosine_;
    span.length = (end - start) / cosine_;
    if (input.reduceStiffnessAtOpenings) span.openings = OpeningsFactor(input, start, end);
    span.stiffness = stiffness * span.openings;
    spans_.push_back(span);
  }
  const bool bends = std::all_of(spans_.begin(), spans_.end(), [](const Span& s) { return s.stiffness > 0; });
  const bool hasDepth = std::ranges::all_of(
      taper_, [](const TaperedSection& at) { return at.bendingStiffness > 0 && at.shearStiffness > 0; });
  if (!bends || !hasDepth) return;
  for (int i = 0; i < SpanCount(); ++i) FormStiffness(spans_[i], i);
  Assemble();
  stable_ = Factorise();
}

bool MemberModel::HoldsRotation(int node) const {
  const NodeSupportType type = supports_[node];
  return type == NodeSupportType::Fixed || type == NodeSupportType::FixedRoller || type == NodeSupportType::Rotation;
}

double MemberModel::TaperFactor(int span, double x, float TaperedSection::*value) const {
  if (taper_.size() < 2) return 1;
  const double share = (spans_[span].start + x) / TotalLength();
  const auto next = std::ranges::lower_bound(taper_.begin() + 1, taper_.end() - 1, share, {}, &TaperedSection::share);
  const TaperedSection &from = next[-1], &to = next[0];
  return from.*value + (to.*value - from.*value) * (share - from.share) / (to.share - from.share);
}

SpanGrid MemberModel::MakeGrid(int span, std::vector<double> places) const {
  SpanGrid grid;
  grid.x = std::move(places);
  grid.rotation.resize(grid.x.size() - 1);
  grid.displacement.resize(grid.x.size() - 1);
  for (size_t i = 0; i + 1 < grid.x.size(); ++i) {
    const double h = grid.x[i + 1] - grid.x[i];
    for (const GaussPoint& point : GaussPoints) {
      const std::array<double, 4> shape = MomentShape(point.t, h);
      const double taper = TaperFactor(span, grid.x[i] + point.t * h, &TaperedSection::bendingStiffness);
      const double weight = point.weight * h / (spans_[span].stiffness * taper);
      for (int k = 0; k < 4; ++k) {
        grid.rotation[i][k] += weight * shape[k];
        grid.displacement[i][k] += weight * shape[k] * (1 - point.t) * h;
      }
    }
    if (shearStiffness_ > 0) {  // the integral of the shear is the change of the moment
      const double stiffness = shearStiffness_ * TaperFactor(span, grid.x[i] + h / 2, &TaperedSection::shearStiffness);
      grid.displacement[i][0] += 1 / stiffness;
      grid.displacement[i][2] -= 1 / stiffness;
    }
  }
  return grid;
}

MemberModel::End MemberModel::Integrate(const SpanGrid& grid, const GridForces& forces, End at,
                                        std::vector<double>* displacement) const {
  if (displacement) displacement->assign(1, at.displacement);
  for (size_t i = 0; i + 1 < grid.x.size(); ++i) {
    const double ends[4] = {forces.right[i].moment, forces.right[i].shear, forces.left[i + 1].moment,
                            forces.left[i + 1].shear};
    at.displacement += at.rotation * (grid.x[i + 1] - grid.x[i]);
    for (int k = 0; k < 4; ++k) {
      at.displacement += grid.displacement[i][k] * ends[k];
      at.rotation += grid.rotation[i][k] * ends[k];
    }
    if (displacement) displacement->push_back(at.displacement);
  }
  return at;
}

// Returns the moment and upward force at the left end that close a gap at the right end.
std::array<double, 2> MemberModel::EndForcesAgainst(const Span& span, End gap) {
  const auto& f = span.flexibility;
  const double determinant = f[0][0] * f[1][1] - f[0][1] * f[1][0];
  return {(gap.rotation * f[1][1] - gap.displacement * f[0][1]) / determinant,
          (gap.displacement * f[0][0] - gap.rotation * f[1][0]) / determinant};
}

void MemberModel::FormStiffness(Span& span, int index) const {
  const int parts = taper_.empty() ? 1 : TaperedParts;
  std::vector<double> places;
  for (int i = 0; i <= parts; ++i) places.push_back(span.length * i / parts);
  const SpanGrid grid = MakeGrid(index, std::move(places));
  for (int unit = 0; unit < 2; ++unit) {  // first a unit moment, then a unit shear
    GridForces forces;
    for (double x : grid.x) {
      forces.left.push_back(unit == 0 ? GridForces::At{0, 1} : GridForces::At{1, x});
    }
    forces.right = forces.left;
    const End end = Integrate(grid, forces, {}, nullptr);
    span.flexibility[0][unit] = end.rotation;
    span.flexibility[1][unit] = end.displacement;
  }

  const double l = span.length;
  const End gaps[4] = {{0, -1}, {-1, -l}, {0, 1}, {1, 0}};  // unit displacement and rotation of both ends
  const int freedoms[4] = {1, 2, 4, 5};
  for (int i = 0; i < 4; ++i) {
    const auto [moment, shear] = EndForcesAgainst(span, gaps[i]);
    span.matrix[1][freedoms[i]] = shear;
    span.matrix[2][freedoms[i]] = -moment;
    span.matrix[4][freedoms[i]] = -shear;
    span.matrix[5][freedoms[i]] = moment + shear * l;
  }
  const double axial = AxialRigidity * span.matrix[1][1];
  span.matrix[0][0] = span.matrix[3][3] = axial;
  span.matrix[0][3] = span.matrix[3][0] = -axial;
}

bool MemberModel::IsRestrained(int freedom) const {
  const NodeSupportType type = supports_[freedom / 3];
  switch (freedom % 3) {
    case 0: return type == NodeSupportType::Pinned || type == NodeSupportType::Fixed;
    case 1: return type != NodeSupportType::Free && type != NodeSupportType::Rotation;
    default: return HoldsRotation(freedom / 3);
  }
}

void MemberModel::Assemble() {
  band_.assign(3 * supports_.size(), {});
  for (int s = 0; s < SpanCount(); ++s) {
    // Rotates rows and columns from the member's axes to global axes.
    double turn[6][6] = {};
    for (int node = 0; node < 6; node += 3) {
      turn[node][node] = turn[node + 1][node + 1] = cosine_;
      turn[node][node + 1] = sine_;
      turn[node + 1][node] = -sine_;
      turn[node + 2][node + 2] = 1;
    }
    double half[6][6] = {};
    for (int i = 0; i < 6; ++i) {
      for (int j = 0; j < 6; ++j) {
        for (int k = 0; k < 6; ++k) half[i][j] += spans_[s].matrix[i][k] * turn[k][j];
      }
    }
    for (int i = 0; i < 6; ++i) {
      for (int j = i; j < 6; ++j) {
        double sum = 0;
        for (int k = 0; k < 6; ++k) sum += turn[k][i] * half[k][j];
        band_[3 * s + i][j - i] += sum;
      }
    }
  }
  const int count = static_cast<int>(band_.size());
  for (int row = 0; row < count; ++row) {
    for (int d = 0; d < 6 && row + d < count; ++d) {
      if (IsRestrained(row) || IsRestrained(row + d)) band_[row][d] = d == 0 ? 1 : 0;
    }
  }
}

bool MemberModel::Factorise() {
  const int count = static_cast<int>(band_.size());
  std::vector<double> diagonal;
  for (const auto& row : band_) diagonal.push_back(row[0]);
  for (int i = 0; i < count; ++i) {
    if (!(band_[i][0] > PivotLimit * diagonal[i])) return false;
    for (int d = 1; d < 6 && i + d < count; ++d) {
      const double factor = band_[i][d] / band_[i][0];
      for (int e = 0; e < 6 - d; ++e) band_[i + d][e] -= factor * band_[i][d + e];
      band_[i][d] = factor;
    }
  }
  return true;
}

void MemberModel::Solve(std::vector<double>& b) const {
  const int count = static_cast<int>(band_.size());
  for (int i = 0; i < count; ++i) {
    for (int d = 1; d < 6 && i + d < count; ++d) b[i + d] -= band_[i][d] * b[i];
    b[i] /= band_[i][0];
  }
  for (int i = count - 1; i >= 0; --i) {
    for (int d = 1; d < 6 && i + d < count; ++d) b[i] -= band_[i][d] * b[i + d];
  }
}

std::array<double, 6> MemberModel::ToMember(const std::vector<double>& global, int span) const {
  std::array<double, 6> member{};
  for (int node = 0; node < 6; node += 3) {
    const double x = global[3 * span + node], y = global[3 * span + node + 1];
    member[node] = cosine_ * x + sine_ * y;
    member[node + 1] = cosine_ * y - sine_ * x;
    member[node + 2] = global[3 * span + node + 2];
  }
  return member;
}

namespace {
// Adds the shear and moment by a load on a span that is fixed at its right end only.
void AddCantileverForces(const SpanLoad& load, const std::vector<double>& x, GridForces& forces) {
  if (load.start == load.end) {
    for (size_t i = 0; i < x.size(); ++i) {
      if (x[i] < load.start) continue;
      const GridForces::At at{-load.across1, -load.across1 * (x[i] - load.start) - load.moment};
      forces.right[i].shear += at.shear;
      forces.right[i].moment += at.moment;
      if (x[i] == load.start) continue;
      forces.left[i].shear += at.shear;
      forces.left[i].moment += at.moment;
    }
    return;
  }
  const double slope = (load.across2 - load.across1) / (load.end - load.start);
  for (size_t i = 0; i < x.size(); ++i) {
    if (x[i] <= load.start) continue;
    const double t = std::min(x[i], load.end) - load.start, rest = x[i] - load.start - t;
    const double total = load.across1 * t + slope * t * t / 2;
    const double moment = load.across1 * t * t / 2 + slope * t * t * t / 6 + total * rest;
    for (GridForces::At* at : {&forces.left[i], &forces.right[i]}) {
      at->shear -= total;
      at->moment -= moment;
    }
  }
}

// Returns the force along the member, and the part of it that the right end resists if both ends are fixed.
std::pair<double, double> AxialForces(const SpanLoad& load, double length) {
  if (load.start == load.end) return {load.along1, load.along1 * load.start / length};
  const double loaded = load.end - load.start;
  const double total = (load.along1 + load.along2) / 2 * loaded;
  const double moment = total * load.start + (load.along1 + 2 * load.along2) / 6 * loaded * loaded;
  return {total, moment / length};
}
}  // namespace

MemberResponse MemberModel::Analyze(const std::vector<SpanGrid>& grids, const LoadSystem& loads) const {
  MemberResponse response;
  response.forces.resize(spans_.size());
  response.displacement.resize(spans_.size());
  std::vector<std::array<double, 6>> held(spans_.size());  // end forces of each span with both ends fixed
  std::vector<double> displacement(band_.size());

  for (int s = 0; s < SpanCount(); ++s) {
    const Span& span = spans_[s];
    GridForces& forces = response.forces[s];
    forces.Reset(grids[s].x.size());
    if (!loads.spans[s].empty()) {
      double axial = 0, axialRight = 0;
      for (const SpanLoad& load : loads.spans[s]) {
        AddCantileverForces(load, grids[s].x, forces);
        const auto [total, right] = AxialForces(load, span.length);
        axial += total;
        axialRight += right;
      }
      const End gap = Integrate(grids[s], forces, {}, nullptr);
      const auto [moment, shear] = EndForcesAgainst(span, {-gap.rotation, -gap.displacement});
      const GridForces::At end = forces.left.back();
      held[s] = {axialRight - axial,
                 shear,
                 -moment,
                 -axialRight,
                 -(shear + end.shear),
                 moment + shear * span.length + end.moment};
    }
    for (int node = 0; node < 6; node += 3) {
      displacement[3 * s + node] -= cosine_ * held[s][node] - sine_ * held[s][node + 1];
      displacement[3 * s + node + 1] -= sine_ * held[s][node] + cosine_ * held[s][node + 1];
      displacement[3 * s + node + 2] -= held[s][node + 2];
    }
  }
  for (size_t node = 0; node < loads.nodes.size(); ++node) {
    displacement[3 * node] += loads.nodes[node].x;
    displacement[3 * node + 1] += loads.nodes[node].y;
    displacement[3 * node + 2] += loads.nodes[node].moment;
  }
  for (size_t i = 0; i < displacement.size(); ++i) {
    if (IsRestrained(static_cast<int>(i))) displacement[i] = 0;
  }
  Solve(displacement);

  response.uprightReaction.assign(supports_.size(), 0);
  response.heldReaction = response.uprightReaction;
  for (int s = 0; s < SpanCount(); ++s) {
    const std::array<double, 6> ends = ToMember(displacement, s);
    std::array<double, 6> force = held[s];
    for (int i = 0; i < 6; ++i) {
      for (int j = 0; j < 6; ++j) force[i] += spans_[s].matrix[i][j] * ends[j];
    }
    GridForces& forces = response.forces[s];
    for (size_t i = 0; i < grids[s].x.size(); ++i) {
      for (GridForces::At* at : {&forces.left[i], &forces.right[i]}) {
        at->shear += force[1];
        at->moment += -force[2] + force[1] * grids[s].x[i];
      }
    }
    Integrate(grids[s], forces, {ends[2], ends[1]}, &response.displacement[s]);
    for (const int end : {0, 1}) {
      response.uprightReaction[s + end] += force[3 * end + 1] / cosine_;
      response.heldReaction[s + end] += sine_ * force[3 * end] + cosine_ * force[3 * end + 1];
    }
    if (s == 0) response.axialForce = -force[0];
  }
  for (std::vector<double>* reaction : {&response.uprightReaction, &response.heldReaction}) {
    for (size_t node = 0; node < supports_.size(); ++node) {
      (*reaction)[node] -= loads.nodes[node].y;
      if (!IsRestrained(static_cast<int>(3 * node + 1))) (*reaction)[node] = 0;
    }
  }
  return response;
}
