#pragma once
// Washers on the far face of the girder, under bolts that are pulled through it.
class JointReport;
struct ModuleSettings;

struct WasherDemand {
  float boltDiameter = 0, holeDiameter = 0, headSize = 0;
  float load = 0;             // on one bolt
  float maxSize = 0;          // that fits between the bolts
  float bearingStrength = 0;  // of the wood: GetWoodBearingStrength
  float Fy = 0;               // of the plate steel
  bool forShearPlate = false;
  float roomAtEdge = 1000;      // between the edges of the wood
  bool seatMomentOnly = false;  // no pull-out load, which asks for larger ones from the first
};

struct Washer {
  bool square = false;
  float size = 0, thickness = 0;
  float load = 0, bearingResistance = 0, bendingResistance = 0;
  bool adequate = false;    // else a backing plate takes their place
  bool passesEdge = false;  // of the wood

  void WriteSizeLine(JointReport& report, int indent) const;
  void WriteReport(JointReport& report, int indent) const;
};

float GetLeastWasherSize(float boltDiameter);  // under a bolt that is pulled
Washer DesignWasher(const WasherDemand& demand, const ModuleSettings& settings);
