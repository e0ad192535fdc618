#pragma once
// The rigid floor above a storey. Its equilibrium on the shear walls gives every displacement under wind and in
// earthquakes.
#include <memory>
#include <optional>

#include "building/deflection/FloorEquilibrium.h"
#include "building/deflection/LineMovement.h"

// The deflections of a shear line under forces from one side, with its walls as designed.
class FloorLine {
 public:
  FloorLine(int line, DesignRow row, std::shared_ptr<LineMovement> movement);
  const int line;
  const DesignRow row;
  const std::shared_ptr<LineMovement> movement;

  struct Deflection {
    double total = 0;
    double gaps = 0;     // part due to gaps below hold-downs, which doesn't grow with the force
    double devices = 0;  // part due to movements of hold-downs that don't depend on their force
  };
  // Returns the deflection of a segment under a force. `above`: the share of the forces from the storeys above that now
  // act on it. Each deflection is only calculated once.
  const Deflection& Get(size_t piece, float force, float above);
  // True if a deflection that was calculated so far has this part.
  bool Has(double Deflection::*part) const;

 private:
  struct Known {
    float force = 0, above = 0;
    Deflection deflection;
  };
  std::vector<std::vector<Known>> known_;  // by segment
};
using FloorLines = std::vector<std::shared_ptr<FloorLine>>;

// A load case: one force with the torsion to one side, or two that act at the same time.
struct FloorCase {
  ForceCase force;
  size_t torsion = 0;  // 0: T-, or negative accidental eccentricity. 1: T+, or positive
  ForceCase with;      // the second force; equal to `force` if there is none
  size_t withTorsion = 0;
  bool operator==(const FloorCase&) const = default;
};
struct FloorMovement {
  FloorCase which;
  PlanMovement moved;
  std::vector<float> segments;  // the force on each wall segment of the storey, towards Side1
};

// A part of a shear line that is taken out: a segment, or a share of it.
struct LostPier {
  int line = -1, wall = -1, segment = -1;
  float ofSegment = 1;  // the share of the segment that is lost
  float ofLine = 0;     // the same as a share of the line, which counts if the line has no segments of known stiffness
};

class RigidFloor {
 public:
  // `lines`: empty if forces aren't shared by stiffness. Then the lines are as stiff as the forces were shared.
  RigidFloor(const LateralRun& run, int level, FloorLines lines);

  // True if the floor rests on walls of known stiffness. Otherwise it only shows how much further the ends of the
  // building move than the last shear lines.
  bool RestsOnWalls() const { return restsOnWalls_; }

  // Returns the movements under the static seismic forces, with accidental eccentricity to either side. Hold-downs have
  // no slack here: ASCE 7 table 12.3-1 and NBC 4.1.8.11.(10) compare displacements that the forces cause.
  const std::vector<FloorMovement>& FindStaticMovements();
  // Returns the same under the earthquake of one direction and row, after a pier was taken out.
  std::vector<FloorMovement> FindStaticMovements(int direction, DesignRow row, const LostPier& lost);
  // Returns the force on a shear line under the static seismic forces.
  float GetStaticForce(const FloorMovement& movement, int line);

  // The displacement and force of a line under the service wind, where it moves furthest.
  struct ServiceLine {
    double moved = 0;
    struct Segment {
      double force = 0, above = 1;  // `above`: the share of the forces from the storeys above that act with it
    };
    std::vector<Segment> segments;
  };
  // Finds the movements under the service wind, for which drift is checked. Returns the results of all `lines`.
  std::vector<ServiceLine> FindServiceMovements(const FloorLines& lines);
  // Finds the movements in earthquakes. `factors`: how many times further than under the static forces the floor moves
  // in an earthquake of each direction. Gaps below hold-downs don't grow. The floors above have to be done before.
  void FindSeismicMovements(const std::array<float, 2>& factors);

  // Returns how far a place moves in `direction` under the forces of `row`.
  struct Drift {
    float moved = 0, withoutGaps = 0;
  };
  Drift GetDrift(int direction, DesignRow row, float place) const;
  // Returns the part of this movement that gaps below hold-downs cause.
  float GetPartOfGaps(int direction, DesignRow row, float place);

 private:
  using Movements = std::vector<FloorMovement>;
  struct Load {
    FloorCase which;
    FloorEquilibrium::Vector load;
  };
  // What stands on a segment: `design` is the sum of the forces for which the storeys above push it.
  struct Above {
    struct Segment {
      const RigidFloor* floor;
      size_t index;
      float weight;
    };
    std::vector<Segment> segments;
    double design = 0;
  };
  FloorEquilibrium Make(const std::vector<LevelAnalysis>& analyses, const FloorLines& lines, double gaps,
                        double devices) const;
  FloorEquilibrium& GetTight();
  std::vector<Load> GetStaticLoads(const FloorEquilibrium& floor) const;
  std::vector<Load> GetDesignLoads(const FloorEquilibrium& floor, const LevelAnalysis& analysis, double factor) const;
  Movements Solve(FloorEquilibrium& floor, const std::vector<Load>& loads, Movements RigidFloor::*of) const;
  size_t GetIndex(int wall, int segment) const;
  Above FindAbove(int line, int wall, int segment, DesignRow row) const;
  void PushFromAbove(FloorEquilibrium& floor, const FloorCase& which, Movements RigidFloor::*of) const;
  void FindServiceMovementsWithoutGaps();

  const LateralRun& run_;
  const int level_;
  FloorLines lines_, windLines_;
  std::vector<Load> windLoads_;
  std::vector<LevelAnalysis> earthquakes_;
  std::vector<size_t> firstOfWall_;  // the index of the first segment of each wall
  size_t segmentCount_ = 0;
  mutable std::array<std::vector<std::optional<Above>>, 4> above_;  // by design row and segment
  bool restsOnWalls_, hasGaps_ = false;
  std::optional<FloorEquilibrium> tight_;  // with hold-downs that have no slack
  Movements static_, service_, serviceWithoutGaps_, seismic_, withoutGaps_;
  std::array<double, 2> factors_{1, 1};
};

// Returns the floor above a level. Makes a simple one if the design hasn't found any.
RigidFloor& GetRigidFloor(LateralRun& run, int level);
