// Finds the stiffness of shear walls at the displacement that a rigid diaphragm imposes on them.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/ServiceDiaphragm.h"
#include "building/forces/LoadCases.h"
#include "building/forces/RigidForces.h"
#include "building/lateral/LineCase.h"
#include "common/units/UnitConversion.h"

namespace {
class LineRigidity : LineCase {
 public:
  // `analyses`: how the lines share forces by their present rigidity.
  LineRigidity(const LineCase& which, const LineMovement& movement, DeflectionUse use,
               const std::vector<LevelAnalysis>& analyses)
      : LineCase(which), movement_(movement), use_(use), analyses_(analyses) {}

  // Sets the rigidity of the walls to their stiffness at equilibrium with the other lines. The last analysis assumed
  // that this line deflects by its force over its rigidity. If the line really deflects further, the other lines take
  // over some of its force. The new rigidity changes steadily, even where a hold-down begins to act and the walls
  // deflect much further under the same force.
  void Follow(double force) {
    const double rigidity = GetRigidity(), negligible = ToInternalForce(0.01f, Imperial, Scale::Pound);
    if (!movement_.IsKnown() || force <= negligible || rigidity <= 0) return;
    const double share = std::clamp(GetShareOfStiffness(), 0.05, 0.95);
    const std::vector<double> found = FindStiffness(force, force / rigidity, rigidity * (1 - share) / share);
    for (int wall : walls) {
      double sum = 0, length = 0;
      for (size_t i = 0; i < found.size(); ++i)
        if (const LineMovement::Piece& piece = movement_.GetPieces()[i]; piece.wall == wall) {
          sum += found[i];
          length += piece.length;
        }
      if (sum > 0) GetFactor(wall) = static_cast<float>(sum / length);
    }
  }

  double GetRigidity() const {
    double rigidity = 0;
    for (const LineMovement::Piece& piece : movement_.GetPieces())
      rigidity += static_cast<double>(GetFactor(piece.wall)) * piece.length;
    return rigidity;
  }

 private:
  float& GetFactor(int wall) const { return run.results.walls[wall].rigidityFactors(row, diaphragm); }

  // Returns the stiffness of each segment at equilibrium with the other lines, which act as one more segment of
  // stiffness `ofOthers`. `moved`: the displacement in the last analysis.
  std::vector<double> FindStiffness(double force, double moved, double ofOthers) const {
    const std::vector<LineMovement::Piece>& pieces = movement_.GetPieces();
    std::vector<double> start = movement_.GetForces(use_);
    start.push_back(ofOthers * moved);
    const auto move = [&](size_t index, double own) -> double {
      if (index >= pieces.size()) return own / ofOthers;
      return movement_.GetDeflection(pieces[index], use_, static_cast<float>(own / pieces[index].length)).total;
    };
    constexpr int mostSteps = 100;
    std::vector<double> found = ShareByEqualDeflection(force + start.back(), start, move, mostSteps).forces;
    const double rest = found.back() / ofOthers;
    found.pop_back();
    double whole = 0, length = 0;
    for (size_t i = 0; i < found.size(); ++i) {
      found[i] = rest > 0 ? found[i] / rest : 0;
      whole += found[i];
      length += pieces[i].length;
    }
    // A segment with much slack resists nothing until the others have deflected far. With a stiffness of 0 it would get
    // no force in the next cycle either. So this share of the line's stiffness is spread over all segments by length,
    // and the line keeps at least this share of its stiffness without hold-downs.
    constexpr double least = 0.01;
    const double spread = std::max(whole, least * GetOwnStiffness(force / length)) - (1 - least) * whole;
    for (size_t i = 0; i < found.size(); ++i) found[i] = (1 - least) * found[i] + spread * pieces[i].length / length;
    return found;
  }

  // Returns the stiffness of the line without its hold-downs.
  double GetOwnStiffness(double unitShear) const {
    double stiffness = 0;
    for (const LineMovement::Piece& piece : movement_.GetPieces())
      if (const float moved = movement_.GetOwnMovement(piece, static_cast<float>(unitShear)); moved > 0)
        stiffness += unitShear * piece.length / moved;
    return stiffness;
  }

  // Returns the share of the line in the stiffness of the whole level against a force
  // at this line; 0 if that wasn't analysed.
  double GetShareOfStiffness() const {
    for (const LevelAnalysis& analysis : analyses_) {
      const ForceCase& force = analysis.force;
      if (force.diaphragm != diaphragm || force.GetRow() != row || analysis.rigidity <= 0 ||
          GetLineOrientation(force.direction) != run.structure.lines[line].GetOrientation())
        continue;
      for (const LevelAnalysis::Line& each : analysis.lines) {
        const double lever = each.location - analysis.rigidityCentre;
        const double turning = analysis.torsionalRigidity > 0 ? lever * lever / analysis.torsionalRigidity : 0;
        if (each.line == line) return each.rigidity * (1 / analysis.rigidity + turning);
      }
    }
    return 0;
  }

  const LineMovement& movement_;
  const DeflectionUse use_;
  const std::vector<LevelAnalysis>& analyses_;
};
}  // namespace

void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows) {
      const LineMovement movement(run, line, level, row, diaphragm, holddowns);
      const std::vector<LevelAnalysis>& analyses = run.results.storeys[static_cast<size_t>(level - 1)].levelAnalyses;
      LineRigidity({run, line, level, row, diaphragm}, movement, DeflectionUse::Sharing, analyses)
          .Follow(movement.GetForce(DeflectionUse::Sharing));
    }
}

// The lines share the service wind by the stiffness that their walls have under it. Fewer wall ends lift than under the
// design wind, and nails slip less, so this stiffness differs from the one by which the design wind is shared. It
// depends on the displacement, so both are found in steps.
void FindServiceMovements(LateralRun& run, int level, std::vector<ServiceLine>& lines) {
  constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;
  using Factors = std::vector<ByCase<float>>;  // rigidity factors of all walls
  const auto getFactors = [&] {
    Factors factors;
    for (const WallResults& wall : run.results.walls) factors.push_back(wall.rigidityFactors);
    return factors;
  };
  const Factors ofDesign = getFactors();
  const float ofSpeed = run.canada ? 1 : run.structure.site.wind.GetSpeedRatio();
  const float service =
      ofSpeed * ToDeflectionLevel(run, WForceGroup::Wind, GetLoadFactor(run.Settings(), WForceGroup::Wind));
  // If the steps don't settle, the largest displacement of the last ones counts.
  constexpr int mostSteps = 24, undamped = 5, compared = 4;
  constexpr double alike = 0.01;
  double change = 1;
  for (int step = 0; step < mostSteps && change > alike; ++step) {
    const SharedWind shared = ShareWind(run, level);
    const Factors before = getFactors();
    change = 0;
    for (ServiceLine& each : lines) {
      const std::map<int, double>& forces = shared.forces.at(static_cast<size_t>(each.row));
      const auto found = forces.find(each.line);
      const LineCase which{run, each.line, level, each.row, Rigid};
      LineRigidity line(which, *each.movement, DeflectionUse::Drift, shared.analyses);
      const double rigidity = line.GetRigidity();
      each.force = found == forces.end() || rigidity <= 0 ? 0 : found->second * service;
      const double moved = each.force > 0 ? each.force / rigidity : 0;
      if (moved > 0) change = std::max(change, std::abs(moved - each.moved) / std::max(moved, each.moved));
      each.moved = step < mostSteps - compared ? moved : std::max(moved, each.moved);
      line.Follow(each.force);
      // Where hold-downs have slack, the stiffness could alternate between two values without end.
      if (step >= undamped)
        for (const int wall : which.walls) {
          float& factor = run.results.walls[static_cast<size_t>(wall)].rigidityFactors(each.row, Rigid);
          factor = std::sqrt(factor * before[static_cast<size_t>(wall)](each.row, Rigid));
        }
    }
  }
  for (size_t wall = 0; wall < ofDesign.size(); ++wall) run.results.walls[wall].rigidityFactors = ofDesign[wall];
}
