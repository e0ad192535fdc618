#pragma once
// The welded hanger: two face plates, two side plates and a seat, fitted around the fasteners.
#include "connection/module/plates/IBearingPlate.h"
#include "connection/module/plates/PlateWeldCheck.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

class Hanger {
 public:
  // Designs the seat, lets the plates grow until the weld between them is long enough, and checks all steel.
  Hanger(const IBeamToBeamSloped& joint, IPlate& face, IPlate& side, float plateOffset);

  const IBeamToBeamSloped joint;  // as it was designed
  IPlate &face, &side;
  IBearingPlate bearing;
  float plateOffset;  // the face plates' bottom above the purlin's
  PlateWeldCheck sideToFace, bearingToSide;
  bool weldHasRoom = true;

  bool IsAdequate() const;
  void ReportPlates(JointReport& report) const;  // sizes, totals, steel
  void ReportSteelChecks(JointReport& report) const;
  void ReportWarnings(JointReport& report) const;  // that fail nothing

 private:
  void FinishPlateGeometry();
  float FitWeldLength();
  void EnlargeForNetArea();
};
