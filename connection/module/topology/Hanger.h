#pragma once
// The welded hanger: two face plates, two side plates and a seat, fitted around the fasteners.
#include "connection/module/plates/IBearingPlate.h"
#include "connection/module/plates/PlateWeldCheck.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

class PlateHanger {
 public:
  // Designs the seat, lets the plates grow until they hold all of it and the weld between them is long enough, and
  // checks all steel. `maxSideLength`: the limit on the side plates; 0 when there is none. `longWeld`: the side plates
  // are as high as the face plates, as under a pull-out load.
  PlateHanger(const IBeamToBeamSloped& joint, IPlate& face, IPlate& side, float plateOffset, float maxSideLength = 0,
              bool longWeld = false);

  IBeamToBeamSloped joint;  // as it was designed
  IPlate &face, &side;
  IBearingPlate bearing;
  float plateOffset;  // the face plates' bottom above the purlin's
  PlateWeldCheck sideToFace, bearingToSide;
  bool weldHasRoom = true;
  bool seatIsHeld = true;  // by the side plates, along its whole length

  bool IsAdequate() const;
  bool IsWeakAtWeld() const;                                  // where a longer one has room and may help
  bool HasRoom() const { return seatIsHeld && weldHasRoom; }  // which thickness seldom gives
  float GetHeldShareOfPurlin() const;                         // of its depth, against turning; 1 where it suffices
  // What the side plates' bending does not hold of the pull at the weld's foot. kN, all of it or 0
  float GetForceToHoldSidePlate() const;
  // Steel that anchors a heavy wall in an earthquake is designed for 1.4 times the pull-out load (ASCE 7 12.11.2.2.2).
  bool IsWeakForHeavyWall() const;
  IBearingPlate GetShownSeat(const ConnectorFormats& formats) const;  // rounded up, in the report and the drawing
  void ReportPlates(JointReport& report) const;                       // sizes, totals, steel
  void ReportSteelChecks(JointReport& report) const;

 private:
  float GetLengthToHoldSeat() const;
  void FitSidePlatesToSeat(float maxLength);
  void FinishPlateGeometry(bool longWeld);
  FacePull GetFacePull() const;
  // The load enters a face plate at its weld and leaves it at its fasteners, which turns it: at the foot of the weld it
  // pulls the side plate off the purlin. kN
  float GetPullAtFoot() const;
  void ReportFoot(JointReport& report, int indent) const;
  float FitWeldLength(bool longWeld);
  void EnlargeForNetArea();
  float GetWoodEdgeDistance() const;
};
