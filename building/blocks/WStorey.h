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
  int blockIndex = -1;  // block to which the storey belongs; -1: storey of the whole building
  AtSides<WFace> faces;

  float shrinkageLength = 0, boltLength = 0;  // wood that shrinks between the walls of two levels, and bolt through it
  std::array<float, 3> inputValues{};         // not used; written as they were read

  // Values that load generation stores here.
  float redundancyFactor = 0;
  std::array<float, 2> seismicForce{};  // seismic forces N-S and E-W
  float deadWeight = 0, liveWeight = 0;
  std::array<int, 4> faceValues{};

  // Values that are only in the files of the program Pavrel.
  std::array<float, 2> directionValue{}, generationValue{};
  std::array<bool, 2> directionSwitch{};

  bool operator==(const WStorey& other) const;       // compares only the values that the user entered
  void BuildFaces(const WWallArray& buildingWalls);  // finds the outer walls; those of a block only among its own walls

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// The generated loads, which the building lends to the archive while it is stored or loaded. Files hold them at the
// faces of the blocks: when storing, each face takes its loads from this list; when loading, it adds them to the list.
struct GeneratedFaceLoads {
  WLoadArray loads;
};

class WStoreyArray : public std::vector<WStorey> {
 public:
  using std::vector<WStorey>::vector;
  int GetTopIndex() const { return static_cast<int>(size()) - 1; }
  // Returns the outermost wall line on a side over all storeys, or nothing without walls.
  std::optional<float> GetOutermostWallLine(Side side) const;
  void SetBlockIndex(int index);
  void Serialize(CArchive& archive);
};
