// Finds the equilibrium of a rigid diaphragm on shear lines whose stiffness depends on how far they deflect.
#include "building/deflection/RigidDiaphragm.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <memory>

#include "building/forces/LoadCases.h"
#include "building/lateral/PartialWind.h"

namespace {
struct Response {
  double force = 0;
  double stiffness = 0;  // additional force per additional displacement
};

// The force of a segment or line as a function of its displacement. Computes more points of the curve where they are
// needed.
class ForceCurve {
 public:
  // `getMovement`: returns the displacement under a force. `usual`: about the force that is resisted.
  ForceCurve(std::function<double(double)> getMovement, double usual)
      : getMovement_(std::move(getMovement)), usual_(usual), known_{{0, 0}} {
    Add(known_.end(), usual);
  }

  Response Get(double moved) {
    while (known_.back().moved < moved && known_.back().force < 1000 * usual_)
      Add(known_.end(), 2 * known_.back().force);
    for (;;) {
      auto above = std::ranges::upper_bound(known_, moved, {}, &Point::moved);
      if (above == known_.end()) --above;
      const Point low = *(above - 1), high = *above;
      const double more = high.force - low.force, further = high.moved - low.moved;
      const bool straight = (more <= 0.05 * high.force && further <= 0.2 * high.moved) || high.force <= 0.02 * usual_;
      // While a hold-down takes up its slack, the segment deflects further under nearly the same force.
      if (const bool slack = more <= 5e-4 * high.force; straight || slack) {
        const double stiffness = more / std::max(further, 1e-9);
        return {low.force + stiffness * (moved - low.moved), stiffness};
      }
      Add(above, (low.force + high.force) / 2);
    }
  }

 private:
  struct Point {
    double force, moved;
  };
  using Points = std::vector<Point>;

  void Add(Points::iterator above, double force) {
    double moved = getMovement_(force);
    if (above != known_.begin()) moved = std::max(moved, (above - 1)->moved);
    if (above != known_.end()) moved = std::min(moved, above->moved);
    known_.insert(above, {force, moved});
  }

  std::function<double(double)> getMovement_;
  double usual_;
  Points known_;  // force and displacement both increase
};

constexpr size_t GetIndex(WWindSide side) {
  return side == WWindSide::Side1 ? 1 : 0;
}

// A shear line that restrains the diaphragm. Forces and displacements towards Side1 are positive.
struct Support {
  int line = -1, direction = 0;
  double location = 0, rigidity = 0;
  // One curve for the line, or one for each of its segments, under forces towards Side0 and towards Side1. Empty: the
  // line isn't designed for such forces, and deflects in proportion to `rigidity`.
  std::array<std::vector<ForceCurve>, 2> curves;
  std::array<double, 2> furthest{};  // the largest displacements towards Side0 and Side1

  Response Get(double moved) {
    size_t side = moved > 0 ? 1 : 0;
    if (curves[side].empty()) side = 1 - side;
    if (curves[side].empty()) return {rigidity * moved, rigidity};
    Response sum;
    for (ForceCurve& each : curves[side]) {
      const Response own = each.Get(std::abs(moved));
      sum.force += own.force;
      sum.stiffness += own.stiffness;
    }
    if (moved < 0) sum.force = -sum.force;
    return sum;
  }
};

// The displacements of a diaphragm in both directions and its rotation, or the two forces and the moment that cause
// them. The rotation is multiplied by a length, and the moment is divided by it.
using Vector = std::array<double, 3>;
using Matrix = std::array<Vector, 3>;

double Multiply(const Vector& a, const Vector& b) {
  return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}
double GetLength(const Vector& a) {
  return std::sqrt(Multiply(a, a));
}

// Returns the displacements under a load. `stiffness` is symmetric. Nothing moves where it is 0.
Vector Solve(Matrix stiffness, Vector load) {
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

class Diaphragm {
 public:
  explicit Diaphragm(std::vector<Support> supports) : supports_(std::move(supports)) {
    for (const Support& each : supports_) size_ = std::max(size_, std::abs(each.location));
  }

  // Returns how much the displacements of the diaphragm move a line.
  Vector GetShape(int direction, double location) const {
    return direction == 0 ? Vector{1, 0, location / size_} : Vector{0, 1, -location / size_};
  }

  // `moment`: about the place at `location`, positive if it rotates the plan counterclockwise.
  Vector GetLoad(int direction, double force, double location, double moment) const {
    Vector load = GetShape(direction, location);
    for (double& each : load) each *= force;
    load[2] += moment / size_;
    return load;
  }

  // Finds the displacements under a load by Newton's method, and raises the largest displacements of the lines.
  Vector Move(const Vector& load) {
    const double enough = 5e-4 * GetLength(load);
    Vector moved{}, open = GetOpenLoad(load, moved);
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
    for (Support& each : supports_) {
      const double own = Multiply(GetShape(each.direction, each.location), moved);
      double& furthest = each.furthest[own > 0 ? 1 : 0];
      furthest = std::max(furthest, std::abs(own));
    }
    return moved;
  }

  std::vector<Support>& GetSupports() { return supports_; }

 private:
  // Returns the part of the load that the lines don't resist. Sets the stiffness of the diaphragm.
  Vector GetOpenLoad(const Vector& load, const Vector& moved) {
    Vector open = load;
    stiffness_ = {};
    for (Support& each : supports_) {
      const Vector shape = GetShape(each.direction, each.location);
      const Response own = each.Get(Multiply(shape, moved));
      for (size_t i = 0; i < 3; ++i) {
        open[i] -= shape[i] * own.force;
        for (size_t j = 0; j < 3; ++j) stiffness_[i][j] += shape[i] * shape[j] * own.stiffness;
      }
    }
    return open;
  }

  std::vector<Support> supports_;
  double size_ = 1;
  Matrix stiffness_{};
};

// Returns the analyses of a level under wind or under earthquakes, for rigid diaphragms.
std::vector<LevelAnalysis> FindAnalyses(const LateralRun& run, int level, WForceGroup group) {
  std::vector<LevelAnalysis> found;
  for (const LevelAnalysis& each : run.results.storeys[static_cast<size_t>(level - 1)].levelAnalyses)
    if (each.force.diaphragm == WDiaphragmMode::Rigid && each.force.GetGroup() == group) found.push_back(each);
  return found;
}

// Returns the lines of a level, without curves.
std::vector<Support> FindSupports(const LateralRun& run, const std::vector<LevelAnalysis>& analyses) {
  std::vector<Support> supports;
  for (const LevelAnalysis& analysis : analyses)
    for (const LevelAnalysis::Line& each : analysis.lines)
      if (each.rigidity > 0 && std::ranges::count(supports, each.line, &Support::line) == 0)
        supports.push_back({.line = each.line,
                            .direction = GetDirection(run.structure.lines[each.line].GetOrientation()),
                            .location = each.location,
                            .rigidity = each.rigidity,
                            .curves = {}});
  return supports;
}

std::vector<Support> FindSupportsInWind(const LateralRun& run, const std::vector<LevelAnalysis>& winds,
                                        const std::vector<ServiceLine>& lines) {
  constexpr auto Drift = DeflectionUse::Drift;
  std::vector<Support> supports = FindSupports(run, winds);
  for (const ServiceLine& each : lines) {
    const auto support = std::ranges::find(supports, each.line, &Support::line);
    const LineMovement& movement = *each.movement;
    const double force = movement.GetForce(Drift);
    if (support == supports.end() || force <= 0) continue;
    double length = 0;
    for (const LineMovement::Piece& piece : movement.GetPieces()) length += piece.length;
    for (const LineMovement::Piece& piece : movement.GetPieces()) {
      const auto getMovement = [&movement, &piece](double own) -> double {
        return movement.GetDeflection(piece, Drift, static_cast<float>(own / piece.length)).total;
      };
      support->curves[GetIndex(GetSide(each.row))].emplace_back(getMovement, force * piece.length / length);
    }
  }
  return supports;
}

// The storeys above push each line in proportion to its own force. So lines across the earthquake, which only resist
// the rotation, get little force from above, and the ends of their walls hardly lift.
std::vector<Support> FindSupportsInEarthquake(const LateralRun& run, int level,
                                              const std::vector<LevelAnalysis>& earthquakes) {
  constexpr auto Sharing = DeflectionUse::Sharing;
  std::vector<Support> supports = FindSupports(run, earthquakes);
  for (Support& support : supports)
    for (const DesignRow row : {DesignRow::SeismicSide0, DesignRow::SeismicSide1}) {
      const auto line = std::make_shared<LineMovement>(run, support.line, level, row, WDiaphragmMode::Rigid);
      const double usual = line->GetForce(Sharing);
      if (!line->IsKnown() || usual <= 0) continue;
      const auto getMovement = [line, usual](double force) { return line->FindMovement(force / usual, Sharing); };
      support.curves[GetIndex(GetSide(row))].emplace_back(getMovement, usual);
    }
  return supports;
}

// Returns the same lines with a constant stiffness each: its force over its displacement where it has moved furthest.
// Then `moved` forgets how far it has moved, ready for the next earthquake.
std::vector<Support> FixStiffness(std::vector<Support>& moved) {
  std::vector<Support> fixed;
  for (Support& each : moved) {
    const double furthest = each.furthest[1] > each.furthest[0] ? each.furthest[1] : -each.furthest[0];
    const double rigidity = furthest != 0 ? each.Get(furthest).force / furthest : each.rigidity;
    fixed.push_back({each.line, each.direction, each.location, rigidity, {}});
    each.furthest = {};
  }
  return fixed;
}
}  // namespace

// Drift follows from the service wind. Under this wind fewer wall ends lift than under the design wind, and nails slip
// less. So each load case has its own equilibrium, and the largest displacement of each line counts.
void FindServiceMovements(const LateralRun& run, int level, std::vector<ServiceLine>& lines) {
  const std::vector<LevelAnalysis> winds = FindAnalyses(run, level, WForceGroup::Wind);
  const double service = (run.canada ? 1 : run.structure.site.wind.GetSpeedRatio()) *
                         ToDeflectionLevel(run, WForceGroup::Wind, GetLoadFactor(run.Settings(), WForceGroup::Wind));
  Diaphragm diaphragm(FindSupportsInWind(run, winds, lines));
  const auto getLoads = [&](const LevelAnalysis& wind, double share) {
    const int direction = wind.force.direction;
    const double factor = share * service * (wind.force.side == WWindSide::Side1 ? 1 : -1);
    std::vector<Vector> loads;
    for (const float torsion : wind.torsion)
      if (loads.empty() || torsion != wind.torsion[0])
        loads.push_back(diaphragm.GetLoad(direction, factor * wind.total, wind.rigidityCentre,
                                          factor * (direction == 0 ? torsion : -torsion)));
    return loads;
  };
  for (const LevelAnalysis& wind : winds)
    for (const Vector& load : getLoads(wind, 1)) diaphragm.Move(load);
  // Share of each wind force if wind acts in both directions at once, from any side of each: ASCE 7
  // figure 27.3-8, cases 3 and 4; NBC 4.1.7.9.
  constexpr double ofEach = 0.75;
  const auto actTogether = [](const ForceCase& a, const ForceCase& b) {
    return a.direction == 0 && b.direction == 1 && a.pattern == b.pattern &&
           (a.lateral == b.lateral || a.lateral == GetOppositeCase(b.lateral));
  };
  if (HasWindBothWays(run.Settings()))
    for (const LevelAnalysis& wind : winds)
      for (const LevelAnalysis& other : winds)
        if (actTogether(wind.force, other.force))
          for (const Vector& a : getLoads(wind, ofEach))
            for (const Vector& b : getLoads(other, ofEach)) diaphragm.Move({a[0] + b[0], a[1] + b[1], a[2] + b[2]});
  for (ServiceLine& each : lines) {
    const auto support = std::ranges::find(diaphragm.GetSupports(), each.line, &Support::line);
    if (support == diaphragm.GetSupports().end()) continue;
    const size_t side = GetIndex(GetSide(each.row));
    each.moved = support->furthest[side];
    each.force = std::abs(support->Get(side == 1 ? each.moved : -each.moved).force);
  }
}

// Accidental eccentricity may be just enough to lift the ends of one line. The eccentricity to the other side then
// lifts those of the line opposite, so a symmetrical building isn't irregular. That is why each line is as stiff as
// under the eccentricity that moves it furthest.
std::vector<SeismicMovement> FindSeismicMovements(const LateralRun& run, int level) {
  const std::vector<LevelAnalysis> earthquakes = FindAnalyses(run, level, WForceGroup::Seismic);
  Diaphragm diaphragm(FindSupportsInEarthquake(run, level, earthquakes));
  std::vector<SeismicMovement> found;
  for (const LevelAnalysis& each : earthquakes) {
    const int direction = each.force.direction;
    const double sign = each.force.side == WWindSide::Side1 ? 1 : -1, force = sign * each.total;
    const auto getLoad = [&](bool positive) {
      const double eccentricity =
          each.inherentEccentricity + (positive ? each.checkedEccentricity : -each.checkedEccentricity);
      return diaphragm.GetLoad(direction, force, each.rigidityCentre, (direction == 0 ? force : -force) * eccentricity);
    };
    for (const bool positive : {true, false}) diaphragm.Move(getLoad(positive));
    Diaphragm fixed(FixStiffness(diaphragm.GetSupports()));
    for (const bool positive : {true, false}) {
      const Vector moved = fixed.Move(getLoad(positive));
      const auto getMovement = [&](int along, double place) { return Multiply(fixed.GetShape(along, place), moved); };
      SeismicMovement& made = found.emplace_back(each.force, positive);
      made.atOrigin = sign * getMovement(direction, 0);
      made.perLength = sign * getMovement(direction, 1) - made.atOrigin;
      made.forces.resize(run.structure.lines.size());
      for (Support& line : fixed.GetSupports())
        made.forces[static_cast<size_t>(line.line)] =
            static_cast<float>(std::abs(line.rigidity * getMovement(line.direction, line.location)));
    }
  }
  return found;
}
