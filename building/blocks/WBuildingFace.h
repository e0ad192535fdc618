#pragma once
#include "platform/core/Object.h"

// The dimensions of one face of a block that the generation of wind loads needs.
class WBuildingFace : public CObject {
  RUNTIME_CLASS_OF(WBuildingFace)
 public:
  int index = 0;                // number of the block's side
  float length = 0, depth = 0;  // dimensions of the block along the face, and perpendicular to it
  float topHeight = 0;          // elevation of the ridge
  float meanRoofHeight = 0;     // elevation half way up the roof
  float eaveElevation = 0;
  float roofSlope = 0;  // in degrees
  bool underRoofPlane = false, underHip = false;
  float value3 = 0, value5 = 0, value6 = 0;  // not used; written as they were read

  void Serialize(CArchive& archive) override;
};
