// Finds the stiffness of shear walls at the displacement that a rigid diaphragm imposes on them.
#include <algorithm>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/LineMovement.h"
#include "building/lateral/LineCase.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Sharing = DeflectionUse::Sharing;

class LineRigidity : LineCase {
 public:
  LineRigidity(const LineCase& which, HolddownState holddowns)
      : LineCase(which), movement_(run, line, level, row, diaphragm, holddowns) {}

  // Sets the rigidity of the walls to their stiffness at equilibrium with the other lines. The last analysis assumed
  // that this line deflects by its force over its rigidity. If the line really deflects further, the other lines take
  // over some of its force. The new rigidity changes steadily, even where a hold-down begins to act and the walls
  // deflect much further under the same force.
  void Follow() {
    double rigidity = 0;
    for (const LineMovement::Piece& piece : movement_.GetPieces())
      rigidity += static_cast<double>(GetFactor(piece.wall)) * piece.length;
    const double force = movement_.GetForce(Sharing), negligible = ToInternalForce(0.01f, Imperial, Scale::Pound);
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

 private:
  float& GetFactor(int wall) const { return run.results.walls[wall].rigidityFactors(row, diaphragm); }

  // Returns the stiffness of each segment at equilibrium with the other lines, which act as one more segment of
  // stiffness `ofOthers`. `moved`: the displacement in the last analysis.
  std::vector<double> FindStiffness(double force, double moved, double ofOthers) const {
    const std::vector<LineMovement::Piece>& pieces = movement_.GetPieces();
    std::vector<double> start = movement_.GetForces(Sharing);
    start.push_back(ofOthers * moved);
    const auto move = [&](size_t index, double own) -> double {
      if (index >= pieces.size()) return own / ofOthers;
      return movement_.GetDeflection(pieces[index], Sharing, static_cast<float>(own / pieces[index].length)).total;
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
    for (const LevelAnalysis& analysis : run.results.storeys[level - 1].levelAnalyses) {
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

  const LineMovement movement_;
};
}  // namespace

void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm, HolddownState holddowns) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows) LineRigidity({run, line, level, row, diaphragm}, holddowns).Follow();
}
