#pragma once
#include <array>
#include <optional>
#include <vector>

#include "building/blocks/Side.h"
#include "building/blocks/WFace.h"

// A level of the building or of one of its blocks. The last one of a list is the roof level and has only an elevation.
class WStorey {
 public:
  WStorey() : WStorey(1, 0, 0, 0) {}
  WStorey(int level, float elevation, float floorDepth, float height);

  float elevation = 0, floorDepth = 0, height = 0;
  int level = 1;
  int blockIndex = -1;  // of a block's own storeys
  AtSides<WFace> faces;

  float shrinkageLength = 0, boltLength = 0;  // of the wood between the walls of two levels, and of a bolt through it
  std::array<float, 3> inputValues{};         // kept for the input forms

  // By load generation.
  float redundancyFactor = 0;
  std::array<float, 2> seismicForce{};  // north-south, east-west
  float deadWeight = 0, liveWeight = 0;
  std::array<int, 4> faceValues{};

  // Program 7.
  std::array<float, 2> directionValue{}, generationValue{};
  std::array<bool, 2> directionSwitch{};

  bool operator==(const WStorey& other) const;       // what was entered
  void BuildFaces(const WWallArray& buildingWalls);  // of a block: only its own walls

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// Generated loads stand in files on the faces of their blocks, each with its class. The building lends them to the
// archive: storing, a face finds its loads among them; loading, it puts them there.
struct GeneratedFaceLoads {
  WLoadArray loads;
};

class WStoreyArray : public std::vector<WStorey> {
 public:
  using std::vector<WStorey>::vector;
  int GetTopIndex() const { return static_cast<int>(size()) - 1; }
  // The outermost wall line on a side over all real storeys; none without walls.
  std::optional<float> GetOutermostWallLine(Side side) const;
  void SetBlockIndex(int index);
  void Serialize(CArchive& archive);
};
