#pragma once
#include <array>
#include <optional>
#include <vector>

#include "building/blocks/WFace.h"

// A level of the building or of one of its blocks. The last one of a list is the roof level and has only an elevation.
class WStorey {
 public:
  WStorey() : WStorey(1, 0, 0, 0) {}
  WStorey(int level, float elevation, float floorDepth, float height);

  float elevation = 0, floorDepth = 0, height = 0;
  int level = 1;
  int blockIndex = -1;  // of a block's own storeys
  std::array<WFace, 4> faces;

  float redundancyFactor = 0;
  std::array<float, 2> seismicForce{};  // north-south, east-west
  std::array<float, 2> faceLoadTotal{};
  std::array<int, 4> faceValues{};     // set by wind generation
  std::array<float, 2> floorZones{};   // heights derived from the floor depth
  std::array<float, 3> inputValues{};  // kept for the input forms
  std::array<float, 2> directionValue{}, generationValue{};
  std::array<bool, 2> directionSwitch{};

  bool operator==(const WStorey& other) const;  // what was entered
  void BuildFaces(const WWallArray& buildingWalls);
  void UpdateFaces();
  WFace* GetFaceOf(const WShearWall& wall);  // null for an interior wall
  bool RemoveLoad(const WLoad& load);

  struct LoadExtents {
    WPoint windLow, windHigh, seismicLow, seismicHigh;
  };
  LoadExtents GetLoadExtents() const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

class WStoreyArray : public std::vector<WStorey> {
 public:
  using std::vector<WStorey>::vector;
  int GetTopIndex() const { return static_cast<int>(size()) - 1; }
  // The outermost wall line on a side over all real storeys; none without walls.
  std::optional<float> GetOutermostWallLine(int face) const;
  void SetBlockIndex(int index);
  void Serialize(CArchive& archive);
};
