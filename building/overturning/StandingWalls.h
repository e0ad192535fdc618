#pragma once
// The walls of a shear line on one level, as bodies that stand on the ends of their segments. These ends carry vertical
// loads like the supports of simple beams.
#include <functional>
#include <map>

#include "building/lateral/LateralRun.h"
#include "building/walls/PostReach.h"

// A segment that resists the force of a design row. If the segments of a wall act as one, there is a single one for the
// wall: it reaches over all segments that count as resisting shear.
struct StandingPiece {
  int wall = -1, segment = -1;
  float plane = 0, start = 0, end = 0;
  float height = 0;              // lever arm of the horizontal force that overturns the segment
  ByEnd<float> offset{};         // from the edges of the segment to the forces at its ends
  bool hasRoom = true;           // true: the segment is long enough for both offsets; false: forces act near its edges
  float studs = 0;               // width of the studs at both ends together
  ByEnd<size_t> place{};         // index of each end in the line's `forces.places`
  std::vector<SpreadLoad> dead;  // dead load on the segment

  float GetLength() const { return end - start; }
  float GetLever() const { return GetLength() - offset[0] - offset[1]; }
  float GetPosition(int which) const { return which == 0 ? start + offset[0] : end - offset[1]; }
};

// Forces at an end of a segment, without load factors.
struct EndLoads {
  float lift = 0, uplift = 0, dead = 0;  // lift: from overturning
};

class StandingWalls {
 public:
  StandingWalls(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm);

  // Puts a load on the segments. What stands above an opening acts at its edges. What
  // stands on no segment acts on the level below.
  void Stand(const SpreadLoad& load);
  // Adds the forces of a place on the level above. `lever`: lever arm of the force
  // there, as a share of the segment's length.
  void Stand(const AnchorPlace& above, float lever = 1);

  // A segment of a wall, or an opening between two segments.
  struct Region {
    int wall = -1;
    int index = 0;  // index of the segment or the opening in its wall
    bool opening = false;
    float start = 0, end = 0, plane = 0;
    int piece = -1;             // index in `pieces` of the segment that carries a load here; -1: none
    ByEnd<int> beside{-1, -1};  // at an opening: indices of the segments that carry what is above it
  };
  // Gets each part of a load, and the region of the walls that carries it; null where no wall stands.
  using Visit = std::function<void(const Region*, const SpreadLoad& part)>;
  void ForEachPart(const SpreadLoad& load, const Visit& visit) const;

  // Adds the pull of perforated walls above, which acts along their whole length. It is a design force that need not
  // act: so it adds to tension, but doesn't reduce the compression of an end.
  void Pull(size_t place);
  // Returns the overturning force from above at the edge of a segment. It is a little smaller than that of a
  // hold-down, which has a shorter lever arm.
  float GetLiftAtEdge(size_t place) const { return place < edgeLifts_.size() ? edgeLifts_[place] : 0; }
  // Returns the forces that hold-downs of the level above lead into the studs at a
  // place, and not through the nails of the wall.
  EndLoads GetLoadsInStuds(size_t place) const { return place < inStuds_.size() ? inStuds_[place] : EndLoads(); }

  // Returns the forces at a place from ends of the level above that dead load alone holds down.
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
  // Corrects the force from above at a place. Some hold-downs above are designed for more than the overturning by
  // statics, as in perforated walls. The surplus need not act: it adds to tension or compression, but relieves neither.
  void CountSurplus(size_t place);
  template <class Give>
  void Split(const Region* region, float position, float plane, Give&& give);

  const LateralRun& run_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  int level_;
  std::vector<Region> regions_;
  // Pull of perforated walls above, and overturning forces at the edges of segments above: by index in `forces.places`.
  std::vector<float> pulls_, edgeLifts_;
  // Forces that hold-downs above lead into the studs, and forces of ends above that dead load alone
  // holds down: by index in `forces.places`.
  std::vector<EndLoads> inStuds_, ofLooseEnds_;
  // Design force of hold-downs above that exceeds the overturning by statics: by index in
  // `forces.places`, then by the wall above.
  std::vector<std::map<int, float>> surplus_;
};

// True for a weight of a wall that load generation computed as if it had no doors, even if the user copied it. In
// Canada users enter loads on a line themselves too: those count as they are.
bool IsWeightWithoutDoors(const WLoad& load);

// Returns the vertical loads of the building on a line, as they act in a design row.
std::vector<SpreadLoad> GetVerticalLoads(const LateralRun& run, int line, int level, DesignRow row,
                                         WDiaphragmMode diaphragm);

struct SpreadResultant {
  double force = 0, centre = 0;
};
SpreadResultant GetResultant(const SpreadLoad& load);
SpreadLoad Cut(const SpreadLoad& load, float from, float to);
