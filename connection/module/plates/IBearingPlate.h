#pragma once
// The seat plate of a hanger. Its length follows from the bearing strength of the wood, and its
// thickness from bending between the side plates.
#include "connection/module/plates/IPlate.h"

class ConnectorFormats;

// Returns the strength in compression perpendicular to grain with all its factors, in MPa.
float GetWoodBearingStrength(const IMember& member, int duration, const ModuleSettings& settings);

class IBearingPlate : public IPlate {
 public:
  IBearingPlate() : IPlate(PlateRole::Bearing) {}
  float bearingResistance = 0, bendingResistance = 0;

  // Finds the length and the thickness of the seat that the gravity load on it requires.
  void Design(const IMember& member, const IPlate& sidePlate, const ModuleSettings& settings);
  // Does the same as `Design` for a seat that is supported along three edges, instead of only by the two side plates.
  void DesignAsTwoWayPlate(const IMember& member, const IPlate& sidePlate, const ModuleSettings& settings);
  void TakeStockThickness(const ModuleSettings& settings);         // rounds the thickness up to the next one in stock
  IBearingPlate RoundedUp(const ConnectorFormats& formats) const;  // copy with its sizes rounded up as displayed
  void UpdateResistances();                                        // computes the resistances from the present size
  void WriteBearingCheck(JointReport& report, int indent, const IMember& member) const;

 private:
  // Returns the factor in the formula for bending of the plate: greatest load = factor x
  // strength x thickness^2 x length / width.
  float GetBendingFactor() const;

  float woodResistance_ = 0;  // what the wood above the seat resists, N per mm of the seat's length
  float steelStrength_ = 0;   // the share of Fy that the settings allow, MPa
  bool heldOnThreeEdges_ = false;
};

// Returns the greatest bending moment, per unit of length, in a plate that is supported along three edges. The moment
// is given as a share of pressure x width^2. The greater this share, the thicker the plate has to be.
float GetTwoWayCoefficient(float length, float width);
