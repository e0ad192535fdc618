// How stiff the walls under a rigid diaphragm are where it takes them.
#include <algorithm>

#include "building/deflection/LineMovement.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/LineCase.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Sharing = DeflectionUse::Sharing;

class LineRigidity : LineCase {
 public:
  explicit LineRigidity(const LineCase& which) : LineCase(which) {}

  // The diaphragm was shared out as if the line moved by its force over its rigidity. What it yields more than that the
  // other lines take over: it is as stiff as where both find their rest. That changes steadily, even where a hold-down
  // begins to pull and the walls move much further under the same force.
  void Follow() {
    const LineMovement movement(run, line, level, row, diaphragm);
    double rigidity = 0;
    for (const LineMovement::Piece& piece : movement.GetPieces())
      rigidity += static_cast<double>(GetFactor(piece.wall)) * piece.length;
    const float negligible = ToInternalForce(0.5f, Imperial, Scale::Pound);
    if (!movement.IsKnown() || movement.GetForce(Sharing) <= negligible || rigidity <= 0) return;
    const double share = std::clamp(GetShareOfStiffness(), 0.05, 0.95);
    const std::vector<double> found = movement.FindStiffness(rigidity, rigidity * (1 - share) / share);
    for (int wall : walls) {
      double sum = 0, length = 0;
      for (size_t i = 0; i < found.size(); ++i)
        if (const LineMovement::Piece& piece = movement.GetPieces()[i]; piece.wall == wall) {
          sum += found[i];
          length += piece.length;
        }
      if (sum > 0) GetFactor(wall) = static_cast<float>(sum / length);
    }
  }

 private:
  float& GetFactor(int wall) const { return run.results.walls[wall].rigidityFactors(row, diaphragm); }

  // What the line has of all that holds the diaphragm where it stands.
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
};
}  // namespace

void FollowDiaphragm(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows) LineRigidity({run, line, level, row, diaphragm}).Follow();
}
