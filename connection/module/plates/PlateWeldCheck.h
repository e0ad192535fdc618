#pragma once
// Fillet welds between the plates of a hanger.
class IPlate;
class JointReport;
struct ModuleSettings;

struct PlateWeldCheck {
  float weldSize = 0, weldLength = 0;
  bool ok = true;           // the plates can take it, and it is long enough
  bool tooShort = false;    // for the size that its load needs
  float ratio = 0;          // of that size to the greatest that plates and length allow
  bool fullThroat = false;  // larger than may be laid along the thinner plate's edge

  void WriteReport(JointReport& report, int indent, int firstPlateText, int secondPlateText) const;
};

// Raises a computed leg size to the least allowed and judges it.
PlateWeldCheck CheckWeldSize(float size, float length, float oneThickness, float otherThickness,
                             const ModuleSettings& settings);
// Bearing plate to side plate: loaded across its length. `pullAtEnd`: kN that draw the side plate off at the girder.
PlateWeldCheck CheckTransverseWeld(const IPlate& bearing, const IPlate& side, const ModuleSettings& settings,
                                   float pullAtEnd = 0);
// Side plate to face plate: the gravity load along it, its moments from the middle of the seat and to the face plate's
// fasteners, and the pull-out load.
PlateWeldCheck CheckEccentricWeld(const IPlate& side, const IPlate& face, const IPlate* bearing,
                                  const ModuleSettings& settings);
// A plate under uniform pressure that is welded along its edges.
PlateWeldCheck CheckPlateWeld(const IPlate& plate, const IPlate& other, const IPlate& third,
                              const ModuleSettings& settings);
