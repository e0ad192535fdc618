// The force of a shear line goes to the pieces of its walls by their stiffness, and each piece gets its deflection.
#include <cmath>

#include "building/deflection/LineMovement.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/LineCase.h"
#include "common/units/UnitConversion.h"

namespace {
class LineDeflections : LineCase {
 public:
  explicit LineDeflections(const LineCase& which)
      : LineCase(which), open_(run.At(line, level).notConverged(row, diaphragm)) {
    open_ = {};
    for (int wall : walls)
      for (const SegmentResults& segment : run.results.walls[wall].segments) {
        LineCase::At(wall, segment.index).deflection = {};
        LineCase::At(wall, segment.index).stiffness = 0;
      }
  }

  void Run() {
    const LineMovement movement(run, line, level, row, diaphragm);
    const float negligible = ToInternalForce(0.5f, Imperial, Scale::Pound);
    if (movement.GetForce(DeflectionUse::Sharing) <= negligible) return;
    if (movement.SharesByStiffness() && movement.GetPieces().size() > 1) {
      const EqualDeflection shared = movement.Share(movement.GetForce(DeflectionUse::Sharing), DeflectionUse::Sharing);
      open_[0] = !shared.found;
      // All move alike, so their forces are the weights.
      for (size_t i = 0; i < shared.forces.size(); ++i)
        At(movement.GetPieces()[i]).stiffness = static_cast<float>(shared.forces[i]);
      DistributeForceToSegments(run, line, level, row, diaphragm, SegmentSharing::ByStiffness);
    }
    Record(movement, DeflectionUse::Sharing);
    const bool usWind = !run.canada && !IsSeismic(row);
    if (!usWind) {  // one force for both
      for (const LineMovement::Piece& piece : movement.GetPieces()) At(piece).deflection[1] = At(piece).deflection[0];
    } else if (run.Settings().checkWindDrift && run.now.lastCycle) {
      ShareServiceWind(movement);
      Record(movement, DeflectionUse::Drift);
    }
    FollowEndForces(movement);
    if (run.now.lastCycle && run.now.finalPass) Tell(movement);
  }

 private:
  SegmentCase& At(const LineMovement::Piece& piece) const { return LineCase::At(piece.wall, piece.segment); }

  void ShareServiceWind(const LineMovement& movement) {
    if (!movement.SharesByStiffness() || movement.GetPieces().size() < 2) return;
    const EqualDeflection shared = movement.Share(movement.GetForce(DeflectionUse::Drift), DeflectionUse::Drift);
    open_[1] = !shared.found;
    for (size_t i = 0; i < shared.forces.size(); ++i) {
      SegmentCase& own = At(movement.GetPieces()[i]);
      own.driftShear = std::copysign(static_cast<float>(shared.forces[i]) / own.length, own.driftShear);
    }
  }

  void Record(const LineMovement& movement, DeflectionUse use) {
    std::vector<float> unitShears;
    for (const LineMovement::Piece& piece : movement.GetPieces())
      unitShears.push_back(std::abs(use == DeflectionUse::Drift ? At(piece).driftShear : At(piece).deflectionShear));
    const std::vector<DeflectionSteps> found = movement.GetDeflections(use, unitShears);
    for (size_t i = 0; i < found.size(); ++i) {
      const LineMovement::Piece& piece = movement.GetPieces()[i];
      SegmentCase& own = At(piece);
      own.deflection[static_cast<size_t>(use)] = found[i];
      if (use != DeflectionUse::Sharing) continue;
      const float moved = movement.GetDeflection(piece, use, unitShears[i]).total;  // forces follow this one
      own.stiffness = moved > 0 ? unitShears[i] * own.length / moved : 0;
    }
  }

  void FollowEndForces(const LineMovement& movement) {
    for (const LineMovement::Piece& piece : movement.GetPieces()) {
      SegmentCase& own = At(piece);
      if (piece.unitShear[0] <= 0) continue;
      const float times = std::abs(own.deflectionShear) / piece.unitShear[0];
      for (int end : {0, 1}) {
        own.ends[end] = GetUnderShear(own.ends[end], times);
        own.deflectionEnds[end] = GetUnderShear(own.deflectionEnds[end], times);
      }
    }
  }

  void Tell(const LineMovement& movement) {
    if (open_[0] || open_[1]) run.Warn(FindingCode::NotConverged, level, line);
    for (const LineMovement::Piece& piece : movement.GetPieces())
      if (At(piece).deflection[0].noPublishedValue)
        AddFinding(run.results.findings, {.code = FindingCode::NoPublishedValue,
                                          .severity = RunFinding::Severity::Failure,
                                          .level = level,
                                          .line = line,
                                          .wall = piece.wall,
                                          .subject = "stiffness"});
  }

  ByUse<bool>& open_;  // whose sharing found no end
};
}  // namespace

void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    if (!run.canada)
      run.At(line, level).driftAmplification[static_cast<size_t>(WForceGroup::Seismic)] =
          run.structure.site.seismic.Cd[static_cast<size_t>(GetDirection(run.structure.lines[line].GetOrientation()))];
    for (DesignRow row : DesignRows) LineDeflections({run, line, level, row, diaphragm}).Run();
  }
}
