#pragma once
// Checks the fillet welds between the plates of a hanger.
class IPlate;
class JointReport;
struct ModuleSettings;

struct PlateWeldCheck {
  float weldSize = 0, weldLength = 0;
  bool ok = true;         // long enough, and not too large for the plates
  bool tooShort = false;  // true: too short for the size that the load requires
  float ratio = 0;        // required size over the largest one that the plates and the length allow
  // US: true if the weld is larger than the edge of the thinner plate normally allows. This is permitted if the drawing
  // asks for the full throat of the weld (AISC J2.2b).
  bool fullThroat = false;

  void WriteReport(JointReport& report, int indent, int firstPlateText, int secondPlateText) const;
};

// Checks whether a weld of this size, which follows from its load, can be made: it must not be too
// large for the thinner plate, or too short for its size. A weld that is smaller than the standard
// allows for these plates is first made larger.
PlateWeldCheck CheckWeldSize(float size, float length, float oneThickness, float otherThickness,
                             const ModuleSettings& settings);
// Checks the weld between bearing plate and side plate, which is loaded perpendicular to its length. `pullAtEnd`: force
// in kN that pulls the side plate off the purlin, at the end of the weld next to the girder.
PlateWeldCheck CheckTransverseWeld(const IPlate& bearing, const IPlate& side, const ModuleSettings& settings,
                                   float pullAtEnd = 0);
// Checks the weld between side plate and face plate. It carries the gravity load along its length, the moments of this
// load at the middle of the seat and at the face plate's fasteners, and the pull-out load.
PlateWeldCheck CheckEccentricWeld(const IPlate& side, const IPlate& face, const IPlate* bearing,
                                  const ModuleSettings& settings);
// Checks the welds between `plate` and `other`. The tension of `other` is assumed to press evenly on `plate`, over the
// length of `plate` or of `third`, whichever is less.
PlateWeldCheck CheckPlateWeld(const IPlate& plate, const IPlate& other, const IPlate& third,
                              const ModuleSettings& settings);
