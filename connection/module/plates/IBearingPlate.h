#pragma once
// The seat of the hanger: as long as the wood needs in bearing, as thick as it needs in bending between the side
// plates.
#include "connection/module/plates/IPlate.h"

class ConnectorFormats;

// Compression perpendicular to grain with all its factors, MPa.
float GetWoodBearingStrength(const IMember& member, int duration, const ModuleSettings& settings);

class IBearingPlate : public IPlate {
 public:
  IBearingPlate() : IPlate(PlateRole::Bearing) {}
  float bearingResistance = 0, bendingResistance = 0;

  // For the member's perpendicular load.
  void Design(const IMember& member, const IPlate& sidePlate, const ModuleSettings& settings);
  // The same for a plate that is held on three edges.
  void DesignAsTwoWayPlate(const IMember& member, const IPlate& sidePlate, const ModuleSettings& settings);
  void TakeStockThickness(const ModuleSettings& settings);         // the next one that is sold
  IBearingPlate RoundedUp(const ConnectorFormats& formats) const;  // as it is shown
  void UpdateResistances();                                        // after a change of its size
  void WriteBearingCheck(JointReport& report, int indent, const IMember& member) const;

 private:
  float GetBendingFactor() const;  // W = factor x strength x t^2 x length / width

  float woodResistance_ = 0;  // N per mm of length
  float steelStrength_ = 0;   // of the settings' share of Fy, MPa
  bool heldOnThreeEdges_ = false;
};

// The coefficient of the bending moment in a plate that is held on three edges.
float GetTwoWayCoefficient(float length, float width);
