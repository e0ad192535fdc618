#pragma once
// The walls of a shear line on a level as bodies that stand on the ends of their pieces: vertical loads go there as to
// the supports of simple beams.
#include <functional>
#include <map>

#include "building/lateral/LateralRun.h"

// A piece that resists the force of a design row; of walls whose pieces act as one, all of it that counts.
struct StandingPiece {
  int wall = -1, segment = -1;
  float plane = 0, start = 0, end = 0;
  float height = 0;              // over which forces overturn it
  ByEnd<float> offset{};         // from its edges to the forces there
  bool hasRoom = true;           // for them; else they act near its edges
  float studs = 0;               // width of those at both ends
  ByEnd<size_t> place{};         // of its ends, among those of the line
  std::vector<SpreadLoad> dead;  // that stands on it

  float GetLength() const { return end - start; }
  float GetLever() const { return GetLength() - offset[0] - offset[1]; }
  float GetPosition(int which) const { return which == 0 ? start + offset[0] : end - offset[1]; }
};

// At an end of a piece, without factors.
struct EndLoads {
  float lift = 0, uplift = 0, dead = 0;  // lift: by overturning
};

class StandingWalls {
 public:
  StandingWalls(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm);

  // Puts a load on the pieces and, where it stands over an opening, beside it. What stands on no piece is spread on.
  void Stand(const SpreadLoad& load);
  // Takes the forces at a place of the level above. `lever`: of the force there, over the length of its piece.
  void Stand(const AnchorPlace& above, float lever = 1);

  // A piece of a wall or an opening between two of them.
  struct Region {
    int wall = -1;
    int index = 0;  // of the piece or the opening
    bool opening = false;
    float start = 0, end = 0, plane = 0;
    int piece = -1;             // on which a load there stands, in the list below; -1 none
    ByEnd<int> beside{-1, -1};  // an opening: the pieces that bear what is above it
  };
  // What of a load stands on each part of the walls; null: beside all.
  using Visit = std::function<void(const Region*, const SpreadLoad& part)>;
  void ForEachPart(const SpreadLoad& load, const Visit& visit) const;

  // What pulls all along at the walls from above, as perforated walls do. A design force, that need not act: it adds to
  // tension, and takes nothing of the compression at a pressed end.
  void Pull(size_t place);
  // Overturning from above as a force at the edge of the piece there, which is a little less than that of a hold-down.
  float GetLiftAtEdge(size_t place) const { return place < edgeLifts_.size() ? edgeLifts_[place] : 0; }
  // What the devices of the level above lead into the studs there, past the nails of the wall.
  EndLoads GetLoadsInStuds(size_t place) const { return place < inStuds_.size() ? inStuds_[place] : EndLoads(); }

  // What ends of the level above bring there that dead load alone holds down.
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
  // The forces at the ends of perforated walls above are design forces as well: what they have beyond statics adds to
  // tension or compression, and relieves neither.
  void CountSurplus(size_t place);
  template <class Give>
  void Split(const Region* region, float position, float plane, Give&& give);

  const LateralRun& run_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  int level_;
  std::vector<Region> regions_;
  std::vector<float> pulls_, edgeLifts_;         // by place
  std::vector<EndLoads> inStuds_, ofLooseEnds_;  // likewise
  std::vector<std::map<int, float>> surplus_;    // likewise, by the wall above that has it
};

// Forces no farther apart go down one post.
float GetPostReach();

// The weight that load generation gives a wall is that of one without doors, also where the user copied it. In Canada
// he also enters what stands on a line himself, and that counts as it is.
bool IsWeightWithoutDoors(const WLoad& load);

// The loads of the building that stand on a line, as they act in a design row.
std::vector<SpreadLoad> GetVerticalLoads(const LateralRun& run, int line, int level, DesignRow row,
                                         WDiaphragmMode diaphragm);

struct SpreadResultant {
  double force = 0, centre = 0;
};
SpreadResultant GetResultant(const SpreadLoad& load);
SpreadLoad Cut(const SpreadLoad& load, float from, float to);
