#pragma once
// The components of a continuous tie-down. On each floor a nut holds the rod on a bearing plate, and a take-up device
// compensates for the shrinkage of the wood. Lengths and forces are in stored units.
#include "building/anchorage/WOverturningRestraint.h"

struct ITakeupDevice {
  std::string modelNumber, abbreviation;
  float minRodDiameter = 0, maxRodDiameter = 0;
  float width = 0, length = 0;
  float maxShrinkageCompensation = 0;
  float allowableLoad = 0;
  float seatingIncrement = 0;
  float deflection = 0;  // deflection of the component under the allowable load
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
  // Allowable loads by wood species.
  float allowableLoadDF = 0, allowableLoadSP = 0, allowableLoadHF = 0, allowableLoadSPF = 0;

  void Serialize(CArchive& archive);
};

struct WTiedownComponents : WOverturningRestraint {
  ITakeupDevice takeupDevice;
  ITiedownRod rod;
  IBearingPlate bearingPlate;

  void Serialize(CArchive& archive);
};

// Sizes of the nut and the plate washer on a standard rod. All are 0 if there is no standard rod of this diameter.
struct RodHardware {
  float nutWidth = 0;  // width of the nut across its corners
  float nutThickness = 0, washerWidth = 0, washerThickness = 0;
};
RodHardware GetRodHardware(float rodDiameter);
