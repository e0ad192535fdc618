// Distributes the force of each shear line to the segments of its walls by stiffness, and computes their deflections.
#include <algorithm>
#include <cmath>
#include <optional>

#include "building/capacity/WallShares.h"
#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/RigidFloor.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/LineCase.h"
#include "common/units/UnitConversion.h"

namespace {
// An end counts as only just held down if it would lift when the shear grows by this share.
constexpr float OnlyJust = 0.1f;

// True if the drift under wind is now calculated, which has forces of its own. In the US the user may leave it out.
bool HasServiceWind(const LateralRun& run) {
  return (run.canada || run.Settings().checkWindDrift) && run.now.lastCycle;
}

class LineDeflections : LineCase {
 public:
  explicit LineDeflections(const LineCase& which)
      : LineCase(which),
        shared_(std::make_shared<LineMovement>(run, line, level, row, diaphragm)),
        movement_(*shared_),
        open_(run.At(line, level).notConverged(row, diaphragm)) {
    open_ = {};
    for (int wall : walls)
      for (const SegmentResults& segment : run.results.walls[wall].segments) {
        LineCase::At(wall, segment.index).deflection = {};
        LineCase::At(wall, segment.index).stiffness = 0;
      }
  }

  bool IsLoaded() const {
    return movement_.GetForce(DeflectionUse::Sharing) > ToInternalForce(0.5f, Imperial, Scale::Pound);
  }

  void Share() {
    if (!movement_.SharesByStiffness()) return;
    if (movement_.GetPieces().size() > 1) ShareDesignForce();
    if (HasServiceWind() && diaphragm == WDiaphragmMode::Flexible)
      ShareServiceWind(movement_.GetForce(DeflectionUse::Drift));
  }

  // True if the line moves with a rigid diaphragm, whose displacement under service wind has to be found.
  bool FollowsServiceWind() const {
    return movement_.SharesByStiffness() && HasServiceWind() && diaphragm == WDiaphragmMode::Rigid;
  }
  std::shared_ptr<FloorLine> GetFloorLine() const { return std::make_shared<FloorLine>(line, row, shared_); }
  void Follow(const RigidFloor::ServiceLine& found) {
    serviceMovement_ = found.moved;
    for (size_t i = 0; i < found.segments.size(); ++i) {
      SetServiceForce(i, found.segments[i].force);
      fromAbove_.push_back(static_cast<float>(found.segments[i].above));
    }
  }

  LineMovement::Hold GetHold(float doubt) const {
    const std::vector<float> unitShears = GetUnitShears(DeflectionUse::Sharing);
    return movement_.GetHold(unitShears, doubt);
  }

  // Stores the deflections of the line's segments. `usual`: the forces of the segments that
  // restrain the diaphragm, summed over all lines of the level. `nearly`: the same sum if the ends
  // that dead load only just holds down did lift.
  void Record(const LineMovement::Hold& usual, const LineMovement::Hold& nearly) {
    const std::vector<float> unitShears = GetUnitShears(DeflectionUse::Sharing);
    Record(DeflectionUse::Sharing, movement_.GetDeflections(unitShears, usual),
           movement_.GetDeflections(unitShears, nearly, OnlyJust));
    if (HasServiceWind())
      RecordServiceWind(nearly);
    else if (run.canada || IsSeismic(row))  // drift is checked with the deflections by which forces are shared
      for (const LineMovement::Piece& piece : movement_.GetPieces()) At(piece).deflection[1] = At(piece).deflection[0];
    FollowEndForces();
    if (run.now.lastCycle && run.now.finalPass) Tell();
  }

 private:
  SegmentCase& At(const LineMovement::Piece& piece) const { return LineCase::At(piece.wall, piece.segment); }

  bool HasServiceWind() const { return !IsSeismic(row) && ::HasServiceWind(run); }

  void ShareDesignForce() {
    const EqualDeflection shared = movement_.Share(movement_.GetForce(DeflectionUse::Sharing), DeflectionUse::Sharing);
    open_[0] = !shared.found;
    // All segments deflect alike, so their forces are in proportion to their stiffness.
    for (size_t i = 0; i < shared.forces.size(); ++i)
      At(movement_.GetPieces()[i]).stiffness = static_cast<float>(shared.forces[i]);
    const std::vector<float> tight = HasTightShears(run) ? FindTightShears() : std::vector<float>();
    DistributeForceToSegments(run, line, level, row, diaphragm, SegmentSharing::ByStiffness);
    for (size_t i = 0; i < tight.size(); ++i) SetTightShear(movement_.GetPieces()[i], tight[i]);
  }

  // Returns the unit shears of the segments while hold-downs are tight, before the wood has shrunk.
  std::vector<float> FindTightShears() const {
    const LineMovement movement(run, line, level, row, diaphragm, HolddownState::Tight);
    double loose = 0, design = 0;
    for (const LineMovement::Piece& piece : movement.GetPieces()) {
      loose += At(piece).designShear * piece.length;
      design += At(piece).tightShear * piece.length;
    }
    const double force = movement.GetForce(DeflectionUse::Sharing) * design / loose;
    const EqualDeflection shared = movement.Share(force, DeflectionUse::Sharing);
    std::vector<float> shears;
    for (size_t i = 0; i < shared.forces.size(); ++i) {
      const float length = movement.GetPieces()[i].length;
      shears.push_back(force > 0 ? static_cast<float>(design * shared.forces[i] / force / length) : 0);
    }
    return shears;
  }

  // Stores the unit shear with tight hold-downs. If this is greater than the usual unit shear, the parts of the wall
  // around openings are designed for it too.
  void SetTightShear(const LineMovement::Piece& piece, float unitShear) {
    SegmentCase& own = At(piece);
    own.tightShear = unitShear;
    WallResults& wall = run.results.walls[static_cast<size_t>(piece.wall)];
    if (wall.piers.IsEmpty() || own.GetGreaterShear() <= std::abs(own.designShear)) return;
    wall.piers.DistributeForces(unitShear * piece.length, GetDirection(run.structure.lines[line].GetOrientation()),
                                GetPierCase(row, diaphragm), wall.across(row, diaphragm));
  }

  void ShareServiceWind(double force) {
    const EqualDeflection shared = movement_.Share(force, DeflectionUse::Drift);
    open_[1] = !shared.found;
    serviceMovement_ = shared.movement;
    for (size_t i = 0; i < shared.forces.size(); ++i) SetServiceForce(i, shared.forces[i]);
  }

  void SetServiceForce(size_t piece, double force) {
    SegmentCase& own = At(movement_.GetPieces()[piece]);
    own.driftShear = std::copysign(static_cast<float>(force) / own.length, own.driftShear);
  }

  std::vector<float> GetUnitShears(DeflectionUse use) const {
    std::vector<float> unitShears;
    for (const LineMovement::Piece& piece : movement_.GetPieces())
      unitShears.push_back(std::abs(use == DeflectionUse::Drift ? At(piece).driftShear : At(piece).deflectionShear));
    return unitShears;
  }

  void RecordServiceWind(const LineMovement::Hold& nearly) {
    const std::vector<float> unitShears = GetUnitShears(DeflectionUse::Drift);
    if (serviceMovement_) {
      const double lifted = movement_.GetMovementOnceLifted(*serviceMovement_, unitShears, nearly, OnlyJust);
      return Record(DeflectionUse::Drift, movement_.GetDeflectionsAt(*serviceMovement_, unitShears, fromAbove_),
                    movement_.GetDeflectionsAt(lifted, unitShears, fromAbove_));
    }
    Record(DeflectionUse::Drift, movement_.GetDeflectionsApart(unitShears, LineMovement::UsualDoubt),
           movement_.GetDeflectionsApart(unitShears, OnlyJust));
  }

  // `lifted`: the deflections if the ends that dead load only just holds down did lift.
  void Record(DeflectionUse use, const std::vector<DeflectionSteps>& found,
              const std::vector<DeflectionSteps>& lifted) {
    for (size_t i = 0; i < found.size(); ++i) {
      const LineMovement::Piece& piece = movement_.GetPieces()[i];
      SegmentCase& own = At(piece);
      DeflectionSteps& steps = own.deflection[static_cast<size_t>(use)] = found[i];
      steps.onceLifted = lifted[i].total;
      steps.constantOnceLifted = GetConstantPart(lifted[i]);
      if (use != DeflectionUse::Sharing) continue;
      // Forces are shared by the stiffness of each segment. It follows from the
      // deflection that the segment would have by itself.
      const float unitShear = std::abs(own.deflectionShear),
                  moved = movement_.GetDeflection(piece, use, unitShear).total;
      own.stiffness = moved > 0 ? unitShear * own.length / moved : 0;
    }
  }

  void FollowEndForces() {
    for (const LineMovement::Piece& piece : movement_.GetPieces()) {
      SegmentCase& own = At(piece);
      if (piece.unitShear[0] <= 0) continue;
      const ByUse<float> times{std::abs(own.deflectionShear) / piece.unitShear[0],
                               piece.unitShear[1] > 0 ? std::abs(own.driftShear) / piece.unitShear[1] : 1};
      for (SegmentEndForces& end : own.ends) end = GetUnderShear(end, times[0]);
      for (const size_t use : {0u, 1u})
        for (SegmentEndForces& end : own.deflectionEnds[use]) end = GetUnderShear(end, times[use]);
    }
  }

  void Tell() {
    if (open_[0] || open_[1]) run.Warn({.code = FindingCode::NotConverged, .level = level, .line = line});
    for (const LineMovement::Piece& piece : movement_.GetPieces())
      if (At(piece).deflection[0].noPublishedValue && !LacksStrength(piece.wall))
        AddFinding(run.results.findings,
                   {.code = FindingCode::NoPublishedValue,
                    .severity = RunFinding::Severity::Failure,
                    .level = level,
                    .line = line,
                    .wall = piece.wall,
                    .detail = run.structure.walls.GetAt(piece.wall)->IsProprietary() ? FindingDetail::OfMaker
                                                                                     : FindingDetail::None,
                    .subject = "stiffness"});
  }

  // True if no side of the wall has any strength. The check of the wall reports that, so its
  // unknown stiffness isn't reported as well.
  bool LacksStrength(int wall) const {
    const auto hasNone = [](const SideDesign& side) { return side.capacity <= 0; };
    return !run.structure.walls.GetAt(wall)->IsProprietary() &&
           std::ranges::all_of(run.results.walls[static_cast<size_t>(wall)].designs(row, diaphragm).sides, hasNone);
  }

  const std::shared_ptr<LineMovement> shared_;  // the rigid floor uses it too
  LineMovement& movement_;
  ByUse<bool>& open_;  // true: the sharing of forces didn't converge
  // The deflection of the line under service wind. Empty: forces aren't shared by stiffness.
  std::optional<double> serviceMovement_;
  std::vector<float> fromAbove_;  // the share of the forces from above that then act on each segment; empty: all
};
}  // namespace

// Shares the forces of all lines before it computes any deflection: under a rigid
// diaphragm each line is restrained by all others.
void DistributeLineForcesToWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  struct Group {  // the lines that resist the forces of one design row in one direction
    std::vector<LineDeflections> lines;
    LineMovement::Hold usual, nearly;
  };
  std::vector<Group> groups;
  for (int direction : {0, 1})
    for (DesignRow row : DesignRows) {
      Group& group = groups.emplace_back();
      for (int line : run.GetLines(direction)) {
        LineDeflections each({run, line, level, row, diaphragm});
        if (!each.IsLoaded()) continue;
        each.Share();
        group.usual.Add(each.GetHold(LineMovement::UsualDoubt));
        group.nearly.Add(each.GetHold(OnlyJust));
        group.lines.push_back(std::move(each));
      }
    }
  if (diaphragm == WDiaphragmMode::Rigid && run.now.finalPass) {
    FloorLines seismicLines, windLines;
    std::vector<LineDeflections*> following;
    if (run.Settings().distribution == ForceSharing::ByStiffness)
      for (Group& group : groups)
        for (LineDeflections& each : group.lines) {
          const std::shared_ptr<FloorLine> line = each.GetFloorLine();
          (IsSeismic(line->row) ? seismicLines : windLines).push_back(line);
          if (!IsSeismic(line->row)) following.push_back(&each);
        }
    run.floors.resize(run.results.storeys.size());
    std::shared_ptr<RigidFloor>& floor = run.floors[static_cast<size_t>(level - 1)];
    floor = std::make_shared<RigidFloor>(run, level, std::move(seismicLines));
    if (HasServiceWind(run)) {
      const std::vector<RigidFloor::ServiceLine> found = floor->FindServiceMovements(windLines);
      for (size_t i = 0; i < following.size(); ++i)
        if (following[i]->FollowsServiceWind()) following[i]->Follow(found[i]);
    }
  }
  for (Group& group : groups)
    for (LineDeflections& each : group.lines) each.Record(group.usual, group.nearly);
}
