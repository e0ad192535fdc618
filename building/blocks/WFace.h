#pragma once
#include <optional>
#include <vector>

#include "building/walls/WShearWall.h"

// One of the four outer faces of a storey: the line of its outermost walls on that side. Follows from the walls.
class WFace : public WLine {
 public:
  WFace() = default;
  WFace(int index, int storey);  // open: without walls

  int GetIndex() const { return index_; }
  const std::vector<int>& GetWalls() const { return walls_; }  // positions in the building's list
  // The place of the outermost wall line; none for an open face.
  std::optional<float> GetWallLine() const { return isOpen_ ? std::nullopt : std::optional(GetConstant()); }

  // The face of a storey of the building; with an index, of that block's own storey.
  void BuildFromWalls(const WWallArray& buildingWalls, int blockIndex = -1);
  // The wall there, of several the one nearest to the coordinate across the face; -1 without one.
  int FindWallAt(const WWallArray& buildingWalls, float position, float coordinate) const;

 private:
  bool IsOuterHigh() const { return index_ < 2; }

  int index_ = 0, storey_ = 0;
  bool isOpen_ = true;
  std::vector<int> walls_;
};
