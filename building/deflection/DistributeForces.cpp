// The force of a shear line goes to the pieces of its walls by their stiffness, and each piece gets its deflection.
#include <cmath>

#include "building/deflection/LineMovement.h"
#include "building/lateral/DesignSteps.h"
#include "common/units/UnitConversion.h"

namespace {
class LineSharing {
 public:
  LineSharing(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
      : run_(run),
        line_(line),
        level_(level),
        row_(row),
        diaphragm_(diaphragm),
        open_(run.At(line, level).notConverged(row, diaphragm)) {
    open_ = {};
    for (int wall : run.GetShearWalls(line, level))
      for (SegmentResults& segment : run.results.walls[wall].segments) {
        segment.cases(row, diaphragm).deflection = {};
        segment.cases(row, diaphragm).stiffness = 0;
      }
  }

  void Run() {
    const LineMovement line(run_, line_, level_, row_, diaphragm_);
    const float negligible = ToInternalForce(0.5f, Imperial, Scale::Pound);
    if (line.GetForce(DeflectionUse::Sharing) <= negligible) return;
    if (line.SharesByStiffness() && line.GetPieces().size() > 1) {
      const EqualDeflection shared = line.Share(line.GetForce(DeflectionUse::Sharing), DeflectionUse::Sharing);
      open_[0] = !shared.found;
      // All move alike, so their forces are the weights.
      for (size_t i = 0; i < shared.forces.size(); ++i)
        At(line.GetPieces()[i]).stiffness = static_cast<float>(shared.forces[i]);
      DistributeForceToSegments(run_, line_, level_, row_, diaphragm_, SegmentSharing::ByStiffness);
    }
    Record(line, DeflectionUse::Sharing);
    const bool usWind = !run_.canada && !IsSeismic(row_);
    if (!usWind) {  // one force for both
      for (const LineMovement::Piece& piece : line.GetPieces()) At(piece).deflection[1] = At(piece).deflection[0];
    } else if (run_.Settings().checkWindDrift && run_.now.lastCycle) {
      ShareServiceWind(line);
      Record(line, DeflectionUse::Drift);
    }
    FollowEndForces(line);
    if (run_.now.lastCycle && run_.now.finalPass) Tell(line);
  }

 private:
  SegmentCase& At(const LineMovement::Piece& piece) {
    return run_.results.walls[piece.wall].segments[static_cast<size_t>(piece.segment)].cases(row_, diaphragm_);
  }

  void ShareServiceWind(const LineMovement& line) {
    if (!line.SharesByStiffness() || line.GetPieces().size() < 2) return;
    const EqualDeflection shared = line.Share(line.GetForce(DeflectionUse::Drift), DeflectionUse::Drift);
    open_[1] = !shared.found;
    for (size_t i = 0; i < shared.forces.size(); ++i) {
      SegmentCase& own = At(line.GetPieces()[i]);
      own.driftShear = std::copysign(static_cast<float>(shared.forces[i]) / own.length, own.driftShear);
    }
  }

  void Record(const LineMovement& line, DeflectionUse use) {
    for (const LineMovement::Piece& piece : line.GetPieces()) {
      SegmentCase& own = At(piece);
      const float unitShear = std::abs(use == DeflectionUse::Drift ? own.driftShear : own.deflectionShear);
      const DeflectionSteps steps = line.GetDeflection(piece, use, unitShear);
      own.deflection[static_cast<size_t>(use)] = steps;
      if (use == DeflectionUse::Sharing) own.stiffness = steps.total > 0 ? unitShear * own.length / steps.total : 0;
    }
  }

  void FollowEndForces(const LineMovement& line) {
    for (const LineMovement::Piece& piece : line.GetPieces()) {
      SegmentCase& own = At(piece);
      if (piece.unitShear[0] <= 0) continue;
      const float times = std::abs(own.deflectionShear) / piece.unitShear[0];
      for (int end : {0, 1}) {
        own.ends[end] = GetUnderShear(own.ends[end], times);
        own.deflectionEnds[end] = GetUnderShear(own.deflectionEnds[end], times);
      }
    }
  }

  void Tell(const LineMovement& line) {
    if (open_[0] || open_[1]) run_.Warn(FindingCode::NotConverged, level_, line_);
    for (const LineMovement::Piece& piece : line.GetPieces())
      if (At(piece).deflection[0].noPublishedValue)
        AddFinding(run_.results.findings, {.code = FindingCode::NoPublishedValue,
                                           .severity = RunFinding::Severity::Failure,
                                           .level = level_,
                                           .line = line_,
                                           .wall = piece.wall,
                                           .subject = "stiffness"});
  }

  LateralRun& run_;
  int line_, level_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  ByUse<bool>& open_;  // whose sharing found no end
};
}  // namespace

void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    if (!run.canada)
      run.At(line, level).driftAmplification[static_cast<size_t>(WForceGroup::Seismic)] =
          run.structure.site.seismic.Cd[static_cast<size_t>(GetDirection(run.structure.lines[line].GetOrientation()))];
    for (DesignRow row : DesignRows) LineSharing(run, line, level, row, diaphragm).Run();
  }
}
