#pragma once
#include <optional>
#include <vector>

#include "building/walls/WShearWall.h"

// One of the four outer faces of a storey: the line of its outermost walls on that side. It is made from the walls.
class WFace : public WLine {
 public:
  WFace() = default;
  WFace(int index, int storey);  // makes an open face, which has no walls

  int GetIndex() const { return index_; }
  const std::vector<int>& GetWalls() const { return walls_; }  // indices in the building's list of walls
  // Returns the coordinate of the outermost wall line, or nothing for an open face.
  std::optional<float> GetWallLine() const { return isOpen_ ? std::nullopt : std::optional(GetConstant()); }

  // Makes the face of a storey of the whole building or, with `blockIndex`, of one block.
  void BuildFromWalls(const WWallArray& buildingWalls, int blockIndex = -1);
  // Returns the wall at `position` along the face, or -1. If there are several, it is the
  // one whose plane is nearest to `coordinate`.
  int FindWallAt(const WWallArray& buildingWalls, float position, float coordinate) const;

 private:
  bool IsOuterHigh() const { return index_ < 2; }

  int index_ = 0, storey_ = 0;
  bool isOpen_ = true;
  std::vector<int> walls_;
};
