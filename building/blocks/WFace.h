#pragma once
#include <array>
#include <optional>
#include <vector>

#include "building/walls/WShearWall.h"
#include "common/loads/WLoadArray.h"

// One of the four outer faces of a storey: the line of its outermost walls on that side. Follows from the walls.
class WFace : public WLine {
 public:
  WFace() = default;
  WFace(int index, int storey);  // open: without walls
  // The walls belong to the building: a copy of it finds its own with BuildFromWalls.
  WFace(const WFace& other);
  WFace& operator=(const WFace& other);

  int GetIndex() const { return index_; }
  int GetStoreyNumber() const { return storey_; }
  const std::vector<const WShearWall*>& GetWalls() const { return walls_; }
  // The place of the outermost wall line; none for an open face.
  std::optional<float> GetWallLine() const { return isOpen_ ? std::nullopt : std::optional(GetConstant()); }

  // Number of the building's walls that stand on this face; -1 when the storey has none along it.
  int BuildFromWalls(const WWallArray& buildingWalls);
  void UpdateFromWalls();
  void AddWall(const WShearWall& wall);
  bool RemoveWall(const WShearWall& wall);
  void RemoveAllWalls() { walls_.clear(); }
  // The wall there, of several the one nearest to the coordinate across the face; null without one.
  const WShearWall* FindWallAt(float position, float coordinate) const;

  std::array<WLoadArray, 5> loads;         // filled by load generation; the first and the last are stored
  void SerializeLoads(CArchive& archive);  // the generated ones

 private:
  bool IsOuterHigh() const { return index_ < 2; }

  int index_ = 0, storey_ = 0;
  bool isOpen_ = true;
  std::vector<const WShearWall*> walls_;
};
