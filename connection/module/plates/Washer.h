#pragma once
// Designs washers on the far side of the girder, for bolts that are pulled through it.
class JointReport;
struct ModuleSettings;

struct WasherDemand {
  float boltDiameter = 0, holeDiameter = 0, headSize = 0;
  float load = 0;             // pull on one bolt, kN
  float maxSize = 0;          // largest size that fits between the bolts
  float bearingStrength = 0;  // compression strength of the wood, from GetWoodBearingStrength
  float Fy = 0;               // yield strength of the washer's steel
  bool forShearPlate = false;
  float roomAtEdge = 1000;  // largest size that stays within the edge of the wood
  // True if the bolts are pulled only by the moment of the load on the seat, and not by a pull-out load. Then the
  // washer may be as small as one for a bolt without tension, if that is strong enough.
  bool seatMomentOnly = false;
};

struct Washer {
  bool square = false;
  float size = 0, thickness = 0;
  float load = 0, bearingResistance = 0, bendingResistance = 0;
  bool adequate = false;    // false: a backing plate replaces the washers
  bool passesEdge = false;  // true: the washer would extend beyond the edge of the wood

  void WriteSizeLine(JointReport& report, int indent) const;
  void WriteReport(JointReport& report, int indent) const;
};

// Returns the least size in mm of a washer whose bolt is in tension from a pull-out load. DesignWasher chooses a larger
// one if the wood below the washer needs it.
float GetLeastWasherSize(float boltDiameter);
Washer DesignWasher(const WasherDemand& demand, const ModuleSettings& settings);
