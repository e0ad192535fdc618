#pragma once
// The walls of a shear line on one level. The ends of each segment carry its vertical loads, and the forces from the
// level above, like the supports of a simple beam.
#include <functional>
#include <map>

#include "building/lateral/LateralRun.h"
#include "building/walls/PostReach.h"

// A segment that resists wind or earthquake from one side. The segments of a perforated wall or a force-transfer wall
// act together, so there this stands for the whole wall, from the first to the last segment that resists shear.
struct StandingPiece {
  int wall = -1, segment = -1;
  float plane = 0, start = 0, end = 0;
  float height = 0;              // height at which the horizontal force acts that overturns the segment
  ByEnd<float> offset{};         // from the edges of the segment to the forces at its ends
  bool hasRoom = true;           // false: the segment is too short for both offsets, so the forces act near its edges
  float studs = 0;               // width of the studs at both ends together
  ByEnd<size_t> place{};         // index of each end in the line's `forces.places`
  std::vector<SpreadLoad> dead;  // dead load on the segment

  float GetLength() const { return end - start; }
  float GetLever() const { return GetLength() - offset[0] - offset[1]; }
  float GetPosition(int which) const { return which == 0 ? start + offset[0] : end - offset[1]; }
};

// Forces at an end of a segment, without load factors. `lift`: from overturning; `uplift`: from wind on the roof.
struct EndLoads {
  float lift = 0, uplift = 0, dead = 0;
};

class StandingWalls {
 public:
  StandingWalls(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm);

  // Puts a load on the walls. A load above an opening acts at the edges of the opening. A load where
  // no segment stands acts on the level below.
  void Stand(const SpreadLoad& load);
  // Adds the forces at `above`, a wall end or post on the level above. `lever`: distance between the forces at the two
  // ends of the segment above, as a share of that segment's length.
  void Stand(const AnchorPlace& above, float lever = 1);

  // A segment of a wall, or an opening between two segments.
  struct Region {
    int wall = -1;
    int index = 0;  // index of the segment or the opening in its wall
    bool opening = false;
    float start = 0, end = 0, plane = 0;
    int piece = -1;             // index in `pieces` of the segment that carries a load here; -1: none does
    ByEnd<int> beside{-1, -1};  // at an opening: indices of the segments that carry what is above it
  };
  // A function that gets each part of a load, and the segment or opening that
  // carries this part; null where no wall stands.
  using Visit = std::function<void(const Region*, const SpreadLoad& part)>;
  void ForEachPart(const SpreadLoad& load, const Visit& visit) const;

  // Adds the pull of perforated walls above, which acts along their whole length. The standard requires
  // a design for the largest possible pull, but the real one may be smaller. So it adds to the tension
  // of an end, but doesn't reduce compression.
  void Pull(size_t place);
  // Returns the overturning force from the level above as if it acted at the edge of the segment,
  // and not at the hold-down. Hold-downs stand farther inside the segment, so there the force has
  // to be a little larger for the same moment.
  float GetLiftAtEdge(size_t place) const { return place < edgeLifts_.size() ? edgeLifts_[place] : 0; }
  // Returns the forces that hold-downs of the level above lead into the studs at a place. The nails of the
  // wall don't have to transfer these forces.
  EndLoads GetLoadsInStuds(size_t place) const { return place < inStuds_.size() ? inStuds_[place] : EndLoads(); }

  // Returns the forces at a place from wall ends of the level above that have no hold-down.
  EndLoads GetLoadsOfLooseEnds(size_t place) const {
    return place < ofLooseEnds_.size() ? ofLooseEnds_[place] : EndLoads();
  }

  std::vector<StandingPiece> pieces;
  AnchoredForces forces;

 private:
  void AddWall(int wall);
  void AddPiece(int wall, int segment, float start, float end);
  const Region* FindRegion(float position, float plane) const;
  void StandOn(const Region* region, const SpreadLoad& part);
  size_t GetPost(float position, const Region* region, float plane);
  bool GoesIntoStuds(const AnchorPlace& above, const AnchorPlace& own) const;
  // Some hold-downs on the level above are designed for more force than the wind or earthquake causes there, for
  // example in perforated walls. The difference is called surplus. It may be absent. So this function lets it add to
  // the tension or compression at a place, but never reduce it.
  void CountSurplus(size_t place);
  template <class Give>
  void Split(const Region* region, float position, float plane, Give&& give);

  const LateralRun& run_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  int level_;
  std::vector<Region> regions_;
  // By index in `forces.places`: the pull of perforated walls above, and the
  // overturning forces at the edges of segments above.
  std::vector<float> pulls_, edgeLifts_;
  // By index in `forces.places`: forces that hold-downs above lead into the studs, and
  // forces of wall ends above without a hold-down.
  std::vector<EndLoads> inStuds_, ofLooseEnds_;
  // The surplus force at each place, see CountSurplus. The index is that of the place in `forces.places`, and the key
  // is the wall above that causes the force.
  std::vector<std::map<int, float>> surplus_;
};

// True for the weight of a wall that load generation computed as if the wall had no doors, also if the user copied this
// load. In Canada users also enter weights themselves: those count as entered.
bool IsWeightWithoutDoors(const WLoad& load);

struct SpreadResultant {
  double force = 0, centre = 0;
};
SpreadResultant GetResultant(const SpreadLoad& load);
SpreadLoad Cut(const SpreadLoad& load, float from, float to);
// Reduces the weight of a wall at its doors. Windows weigh about as much as the wall, but doors stand on the floor and
// don't hold the wall down. `whole`: the place and magnitude of `load`. Returns other loads as they are.
std::vector<SpreadLoad> ReduceAtDoors(const LateralRun& run, int line, const WLoad& load, const SpreadLoad& whole);

// Returns the vertical loads of the building on a shear line that act together with wind or earthquake from one side.
std::vector<SpreadLoad> GetVerticalLoads(const LateralRun& run, int line, int level, DesignRow row,
                                         WDiaphragmMode diaphragm);
