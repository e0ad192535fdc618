#pragma once
// The welded hanger: two face plates, two side plates and a seat, made to fit their fasteners.
#include "connection/module/plates/IBearingPlate.h"
#include "connection/module/plates/PlateWeldCheck.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

class PlateHanger {
 public:
  // Designs the seat, and enlarges the plates until the side plates support the whole seat and the weld to the face
  // plates is long enough. Then checks all steel. `maxSideLength`: the limit for the side plates; 0: none. `longWeld`:
  // the side plates become as high as the face plates, as a pull-out load needs.
  PlateHanger(const IBeamToBeamSloped& joint, IPlate& face, IPlate& side, float plateOffset, float maxSideLength = 0,
              bool longWeld = false);

  // A copy of the given joint. If the joint has a seat, that of the copy has the size that was designed
  // here, while the given joint stays as it was.
  IBeamToBeamSloped joint;
  IPlate &face, &side;
  IBearingPlate bearing;
  float plateOffset;  // height of the face plates' bottom above that of the purlin
  PlateWeldCheck sideToFace, bearingToSide;
  bool weldHasRoom = true;
  bool seatIsHeld = true;  // the side plates support the seat along its whole length

  bool IsAdequate() const;
  // True if a check fails that a longer weld may improve, and there is room for one.
  bool IsWeakAtWeld() const;
  // Returns the length that the side plates need to support the whole seat.
  float GetLengthToHoldSeat() const;
  // True if the side plates support the whole seat, and the weld has room for its least length.
  bool HasRoom() const { return seatIsHeld && weldHasRoom; }
  // Returns the share of the purlin's depth that the hanger holds against rotation, or 1 if that is enough.
  float GetHeldShareOfPurlin() const;
  // Returns the force in kN that pulls a side plate off the purlin at the foot of the weld,
  // or 0 if the plate resists it in bending.
  float GetForceToHoldSidePlate() const;
  // True if the steel is too weak to anchor a heavy wall in an earthquake, for which it needs 1.4
  // times the pull-out load (ASCE 7 12.11.2.2.2).
  bool IsWeakForHeavyWall() const;
  IBearingPlate GetShownSeat(const ConnectorFormats& formats) const;  // the seat, rounded up as in report and drawing
  void ReportPlates(JointReport& report) const;                       // writes the plates' sizes, totals and steel
  void ReportSteelChecks(JointReport& report) const;

 private:
  void FitSidePlatesToSeat(float maxLength);
  void FinishPlateGeometry(bool longWeld);
  FacePull GetFacePull() const;
  // Returns the force in kN that pulls the side plate off the purlin at the lower end of the weld between side plate
  // and face plate. The face plate gets its load at this weld, and passes it on to the girder at its fasteners. These
  // are beside the weld, so the load tends to rotate the face plate, which pulls at the ends of the weld.
  float GetPullAtFoot() const;
  void ReportFoot(JointReport& report, int indent) const;
  void ReportSeat(JointReport& report) const;
  void WriteOverhang(JointReport& report) const;
  float FitWeldLength(bool longWeld);
  void EnlargeForNetArea();
  float GetWoodEdgeDistance() const;
};
