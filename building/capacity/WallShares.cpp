// Distributes the force of a shear line to its walls and their segments.
#include "building/capacity/WallShares.h"

#include <algorithm>
#include <cmath>

#include "building/capacity/CapacitySteps.h"
#include "building/capacity/WallCheck.h"
#include "building/forces/ForcesAcross.h"
#include "building/forces/LineForces.h"
#include "building/forces/LoadAssembly.h"
#include "building/lateral/LineCase.h"
#include "building/lateral/LineFloors.h"
#include "building/walls/PieceLimits.h"
#include "building/walls/WallPieces.h"
#include "common/units/Tolerances.h"

namespace {
// Returns the redundancy factor rho by which the force on a line was increased. By torsion, a line
// under a rigid diaphragm also gets force from earthquakes perpendicular to it. If that force
// governs, this is the factor of its direction.
float GetRedundancy(const LineCase& of, int direction) {
  const auto get = [&](int along) { return std::max(of.run.results.redundancy(along, of.diaphragm), 1.0f); };
  if (of.diaphragm != WDiaphragmMode::Rigid || get(0) == get(1)) return get(direction);
  float plain = 0, raised = 0;
  for (const LevelAnalysis& analysis : of.run.results.storeys[static_cast<size_t>(of.level - 1)].levelAnalyses)
    if (analysis.force.diaphragm == of.diaphragm && analysis.force.GetGroup() == GetGroup(of.row))
      for (const LevelAnalysis::Line& each : analysis.lines)
        if (each.line == of.line) {
          plain = std::max(plain, std::abs(each.total));
          raised = std::max(raised, std::abs(each.total) * get(analysis.force.direction));
        }
  return plain > 0 ? raised / plain : get(direction);
}

struct Piece {
  int wall = -1, segment = -1;
  double weight = 0;
};

void DeleteSegmentForces(WLoadArray& forces, DesignRow row, WDiaphragmMode diaphragm) {
  for (int i = forces.GetSize() - 1; i >= 0; --i) {
    const WLoad& load = *forces.GetAt(i);
    if (load.GetSourceKind() == WLoadSource::SegmentForce && load.GetDiaphragm() == diaphragm &&
        load.GetForceGroup() == GetGroup(row) && load.GetWindSide() == GetSide(row))
      forces.DeleteAt(i);
  }
}

class LineShares : LineCase {
 public:
  explicit LineShares(const LineCase& which) : LineCase(which) {}

  void Share(double force, double tightForce, SegmentSharing sharing) {
    for (int wall : walls) DeleteSegmentForces(run.loads.walls[wall].forces, row, diaphragm);
    const bool hasOwnRigidity = std::any_of(walls.begin(), walls.end(), [&](int wall) {
      return run.structure.walls.GetAt(wall)->IsProprietary() &&
             run.structure.walls.GetAt(wall)->proprietary.notDesigned;
    });
    if (hasOwnRigidity && sharing == SegmentSharing::ByStrength) sharing = SegmentSharing::ByLength;
    std::vector<Piece> pieces = Weigh(sharing);
    if (GetSum(pieces) <= 0) pieces = Weigh(SegmentSharing::ByLength);
    const double sum = GetSum(pieces);
    if (sum <= 0 &&
        !IsNearZero(static_cast<float>(force)))  // walls stand here, but none of their sheathing resists shear
      TellLostForce(run, level, line, static_cast<float>(force), {row, diaphragm});
    for (const Piece& piece : pieces) {
      const double share = sum > 0 ? piece.weight / sum : 0;
      Give(piece, force * share, tightForce * share);
    }
  }

 private:
  static double GetSum(const std::vector<Piece>& pieces) {
    double sum = 0;
    for (const Piece& piece : pieces) sum += piece.weight;
    return sum;
  }

  SegmentCase& At(const Piece& piece) const { return LineCase::At(piece.wall, piece.segment); }

  std::vector<Piece> Weigh(SegmentSharing sharing) {
    std::vector<Piece> pieces;
    for (int wall : walls) {
      const WallResults& results = run.results.walls[wall];
      for (const SegmentResults& segment : results.segments) {
        Piece piece{wall, segment.index, 0};
        const SegmentCase& own = At(piece);
        if (own.counts) piece.weight = own.length * GetWeightPerLength(results, piece, own, sharing);
        pieces.push_back(piece);
      }
    }
    return pieces;
  }

  double GetWeightPerLength(const WallResults& results, const Piece& piece, const SegmentCase& own,
                            SegmentSharing sharing) const {
    switch (sharing) {
      case SegmentSharing::ByStrength:
        return GetSegmentResistance(run, piece.wall, piece.segment, results.designs(row, diaphragm), row, diaphragm)
            .unitResistance;
      case SegmentSharing::ByStiffness: return own.length > 0 ? std::max(own.stiffness, 0.0f) / own.length : 0;
      case SegmentSharing::ByRigidity: return results.rigidityFactors(row, diaphragm);
      default: return 1;
    }
  }

  void Give(const Piece& piece, double force, double tightForce) {
    SegmentCase& own = At(piece);
    own.designShear = own.length > 0 ? static_cast<float>(force / own.length) : 0;
    own.tightShear = own.length > 0 ? static_cast<float>(tightForce / own.length) : 0;
    const float deflection = ToDeflectionLevel(run, GetGroup(row), own.designShear, redundancy_);
    const bool usWind = !run.canada && !IsSeismic(row);
    own.deflectionShear = usWind ? own.designShear : deflection;
    own.driftShear = usWind ? deflection * run.structure.site.wind.GetSpeedRatio() : deflection;
    WallResults& results = run.results.walls[piece.wall];
    if (!results.piers.IsEmpty()) {
      std::vector<float>& across = results.across(row, diaphragm);
      across = FindForcesAcross(*this, *run.structure.walls.GetAt(piece.wall));
      results.piers.DistributeForces(static_cast<float>(force), direction_, GetPierCase(row, diaphragm), across);
    }
    if (own.counts) AddLoad(piece, force);
  }

  void AddLoad(const Piece& piece, double force) {
    const WShearWall& wall = *run.structure.walls.GetAt(piece.wall);
    const SegmentResults& segment = run.results.walls[piece.wall].segments[piece.segment];
    auto load = std::make_unique<WLoad>(WLoadOrigin::Copy);
    load->SetName(wall.GetBaseName());
    load->SetLoadType(GetLoadType(GetGroup(row)));
    load->SetMemberLoadType(IsSeismic(row) ? WMemberLoadType::Seismic : WMemberLoadType::Wind);
    load->SetForceGroup(GetGroup(row));
    load->SetForceKind(WForceKind::LineForce);
    load->SetDistribution(WDistribution::Point);
    load->SetOrientation(WLoadOrientation::Axial);
    load->SetStage(WLoadStage::Apart);
    load->SetSourceKind(WLoadSource::SegmentForce);
    load->SetLevel(level);
    load->SetWindSide(GetSide(row));
    load->SetDiaphragm(diaphragm);
    load->SetMagnitudes(static_cast<float>(force));
    load->GetLine().Set(GetLineOrientation(direction_), wall.GetPlaneCoordinate(), segment.start, segment.end);
    load->EditForce().forceLevel = WForceLevel::Design;
    run.loads.walls[piece.wall].forces.Add(std::move(load));
  }

  const int direction_ = GetDirection(run.structure.lines[line].GetOrientation());
  const float redundancy_ = IsSeismic(row) ? GetRedundancy(*this, direction_) : 1;
};
}  // namespace

void DistributeForceToSegments(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                               SegmentSharing sharing, std::optional<float> givenForce) {
  const float force = givenForce.value_or(run.At(line, level).force(row, diaphragm));
  const float tight = run.tightForces.empty() ? force : run.tightForces[static_cast<size_t>(line)](row, diaphragm);
  LineShares({run, line, level, row, diaphragm}).Share(force, tight, sharing);
}

// Shares the force of each line by the lengths of its segments. Once walls are designed, their
// rigidity decides instead if the settings say so.
void AssignWallUnitShear(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const LayoutDesignSettings& settings = run.Settings();
  const bool byRigidity =
      run.now.redesign && (settings.distribution == ForceSharing::ByCapacity || settings.distributeInLine);
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (DesignRow row : DesignRows)
      DistributeForceToSegments(run, line, level, row, diaphragm,
                                byRigidity ? SegmentSharing::ByRigidity : SegmentSharing::ByLength);
}

void ResetWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
    if (run.structure.walls.GetAt(wall)->level == level)
      for (DesignRow row : DesignRows) run.results.walls[wall].rigidityFactors(row, diaphragm) = 1;
}

namespace {
struct Rigidity {
  double sum = 0, length = 0;
};

// Returns the total rigidity and length of the segments that resist shear. The rigidity is 0 if no force has reached
// the wall, or if its strength or stiffness isn't known.
Rigidity FindRigidity(const WallResults& wall, DesignRow row, WDiaphragmMode diaphragm, bool byStrength) {
  Rigidity found;
  for (const SegmentResults& segment : wall.segments) {
    const SegmentCase& own = segment.cases(row, diaphragm);
    if (!own.counts) continue;
    found.length += own.length;
    found.sum += byStrength ? static_cast<double>(wall.designs(row, diaphragm).unitCapacity) * own.length
                            : std::max(own.stiffness, 0.0f);
  }
  return found;
}
}  // namespace

// Sets the rigidity of each wall per unit length: its strength, or the stiffness of its segments. Walls
// without a value get the mean of the other walls for forces from both sides, so that a mirrored building has
// the same result. Since walls soften under force, the factor goes only most of the way to the new value:
// otherwise forces and stiffness would oscillate.
void AssignWallRigidityFactors(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const bool byStrength = run.Settings().distribution == ForceSharing::ByCapacity;
  const float newShare = byStrength || run.now.cycle == 0 ? 1 : 2.0f / 3;
  std::array<Rigidity, 2> known;  // sums for all walls with a known rigidity: for wind, and for earthquakes
  std::vector<std::pair<int, DesignRow>> open;
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    if (run.structure.walls.GetAt(index)->level != level || !run.structure.walls.GetAt(index)->IsShearWall()) continue;
    WallResults& wall = run.results.walls[index];
    for (DesignRow row : DesignRows) {
      const Rigidity own = FindRigidity(wall, row, diaphragm, byStrength);
      if (own.sum <= 0 || own.length <= 0) {
        open.emplace_back(index, row);
        continue;
      }
      float& factor = wall.rigidityFactors(row, diaphragm);
      const auto found = static_cast<float>(own.sum / own.length);
      factor *= std::pow(found / factor, newShare);
      Rigidity& group = known[static_cast<size_t>(GetGroup(row))];
      group.sum += own.sum;
      group.length += own.length;
    }
  }
  for (const auto& [wall, row] : open) {
    const Rigidity& group = known[static_cast<size_t>(GetGroup(row))];
    run.results.walls[wall].rigidityFactors(row, diaphragm) =
        group.length > 0 ? static_cast<float>(group.sum / group.length) : 1;
  }
}

namespace {
// Adds a shear force along the line to `loads`, for the views: in a wall, or in a gap next to it.
void AddShear(WLoadArray& loads, const WLoad& lineForce, WLoadSource source, float unitShear, const WShearWall& wall,
              float from, float to) {
  if (IsNearZero(unitShear) || to <= from) return;
  WLoad& shear = *loads.AddCopy(lineForce);
  shear.SetDistribution(WDistribution::Line);
  shear.SetSourceKind(source);
  shear.SetMagnitudes(unitShear);
  shear.GetLine().Set(lineForce.GetLineOrientation(), wall.GetPlaneCoordinate(), from, to);
  if (source == WLoadSource::SegmentShear)  // a wall resists in the direction opposite to the force
    shear.SetWindSide(lineForce.GetWindSide() == WWindSide::Side1 ? WWindSide::Side0 : WWindSide::Side1);
}
}  // namespace

void PlaceDesignShearOnWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (size_t line = 0; line < run.loads.lines.size(); ++line) {
    std::vector<int> walls = run.GetWalls(static_cast<int>(line), level);
    if (walls.empty()) continue;
    std::stable_sort(walls.begin(), walls.end(), [&](int a, int b) {
      return run.structure.walls.GetAt(a)->GetStart() < run.structure.walls.GetAt(b)->GetStart();
    });
    const LineLevelResults& results = run.At(static_cast<int>(line), level);
    const std::vector<LineExtent> floors = FindFloorsAlong(run, static_cast<int>(line), level);
    const PieceRules rules = run.GetPieceRules(static_cast<int>(line), level);
    for (int wall : walls) {
      WLoadArray& loads = run.loads.walls[wall].forces;
      for (int i = loads.GetSize() - 1; i >= 0; --i)
        if (loads.GetAt(i)->GetSourceKind() != WLoadSource::SegmentForce && loads.GetAt(i)->GetDiaphragm() == diaphragm)
          loads.DeleteAt(i);
    }
    for (DesignRow row : DesignRows) {
      const std::optional<WLoad> force = FindLineForce(run.loads.lines[line], level, row, diaphragm);
      if (!force) continue;
      const auto deliver = [&](WLoadArray& loads, const WShearWall& wall, float from, float to) {
        for (const LineExtent& floor : floors)
          AddShear(loads, *force, WLoadSource::DesignShear, results.diaphragmShear(row, diaphragm), wall,
                   std::max(from, floor.start), std::min(to, floor.end));
      };
      float previous = results.start;
      for (int index : walls) {
        const WShearWall& wall = *run.structure.walls.GetAt(index);
        WLoadArray& loads = run.loads.walls[index].forces;
        deliver(loads, wall, previous, wall.GetStart());  // the gap before this wall
        deliver(loads, wall, wall.GetStart(), wall.GetEnd());
        previous = std::max(previous, wall.GetEnd());
        if (index == walls.back()) deliver(loads, wall, previous, results.start + results.length);
        if (wall.type == WallType::ForceTransfer) continue;
        for (const SegmentResults& segment : run.results.walls[index].segments) {
          const SegmentCase& own = segment.cases(row, diaphragm);
          if (!own.counts) continue;
          for (const WallPiece& piece : GetPieces(wall))  // a perforated wall has one result for all its segments
            if (piece.start >= segment.start && piece.end <= segment.end &&
                !IsSegmentExcluded(wall, piece, GetGroup(row), rules))
              AddShear(loads, *force, WLoadSource::SegmentShear, own.designShear, wall, piece.start, piece.end);
        }
      }
    }
  }
}

void AssembleWallLoads(LateralRun& run, int level) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
    if (run.structure.walls.GetAt(wall)->level == level) AssembleLoads(run.loads.walls[wall].gravity, {.level = level});
}
