#pragma once
// The products that make up a continuous tie-down: on each floor a rod that a nut holds on a bearing plate, over a
// device that takes up the shrinkage of the wood. Lengths and forces in stored units.
#include "building/anchorage/WOverturningRestraint.h"

struct ITakeupDevice {
  std::string modelNumber, abbreviation;
  float minRodDiameter = 0, maxRodDiameter = 0;
  float width = 0, length = 0;
  float maxShrinkageCompensation = 0;
  float allowableLoad = 0;
  float seatingIncrement = 0;
  float deflection = 0;  // under the allowable load
  bool checkCompatibility = false;

  void Serialize(CArchive& archive);
};

struct ITiedownRod {
  std::string modelNumber, abbreviation;
  float rodDiameter = 0;
  float tensionCapacity = 0;

  void Serialize(CArchive& archive);
};

struct IBearingPlate {
  std::string modelNumber, abbreviation;
  float width = 0, length = 0, thickness = 0, holeDiameter = 0;
  float allowableLoadDF = 0, allowableLoadSP = 0, allowableLoadHF = 0, allowableLoadSPF = 0;  // by the plate's species

  void Serialize(CArchive& archive);
};

struct WTiedownComponents : WOverturningRestraint {
  ITakeupDevice takeupDevice;
  ITiedownRod rod;
  IBearingPlate bearingPlate;

  void Serialize(CArchive& archive);
};

// Sizes of the nut and the plate washer on a standard rod; all 0 for a diameter that is none.
struct RodHardware {
  float nutWidth = 0;  // across the corners
  float nutThickness = 0, washerWidth = 0, washerThickness = 0;
};
RodHardware GetRodHardware(float rodDiameter);
