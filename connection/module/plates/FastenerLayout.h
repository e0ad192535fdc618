#pragma once
// The fasteners of one plate as plain figures: the calculation gives them, the drawing only reads them.
#include <vector>

// On the plate as it hangs: x from its Inner edge, y up from its Bottom edge.
struct PlatePoint {
  float x = 0, y = 0;
};

enum class FastenerShape { Bolt, LagScrew, Rivet };

struct FastenerLayout {
  FastenerShape shape = FastenerShape::Bolt;
  std::vector<PlatePoint> centres = {};  // empty: a plate without fasteners
  float diameter = 0;
  float headSize = 0;                                 // across flats
  float length = 0, tipLength = 0;                    // lag screws and rivets, from under the head; bolts go through
  float washerSize = 0, washerThickness = 0;          // on the far face of the girder; 0: none
  bool backingPlate = false;                          // in the place of washers that do not fit
  float shearPlateDiameter = 0, shearPlateDepth = 0;  // let into the wood around each bolt; 0: none
};
