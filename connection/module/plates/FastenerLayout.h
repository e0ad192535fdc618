#pragma once
// Describes the fasteners of one plate by plain numbers. The design computes them, and the drawing reads them.
#include <vector>

// A point on a plate in its final position: x from the Inner edge, y upwards from the Bottom edge.
struct PlatePoint {
  float x = 0, y = 0;
};

enum class FastenerShape { Bolt, LagScrew, Rivet, NailOrScrew };

struct FastenerLayout {
  FastenerShape shape = FastenerShape::Bolt;
  std::vector<PlatePoint> centres = {};  // empty: a plate without fasteners
  float diameter = 0;
  float headSize = 0;  // width of the head across flats
  // For all but bolts, which go through the wood. Measured from under the head.
  float length = 0, tipLength = 0;
  float washerSize = 0, washerThickness = 0;  // on the far side of the girder; 0: none
  // True: one plate replaces the washers, for which there is no room.
  bool backingPlate = false;
  float shearPlateDiameter = 0, shearPlateDepth = 0;  // in the wood around each bolt; 0: none
};
