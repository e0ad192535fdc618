#pragma once
// The joint: a purlin hung on one face of a sloped girder. Members, loads, and the room that they leave for a hanger.
#include "connection/module/host/IMember.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/plates/IBearingPlate.h"

class CWorksheet;

// Fields are open so that a test can set a joint up by hand, followed by Place and SetLoads.
class IBeamToBeamSloped {
 public:
  static constexpr int FacePlateCount = 2, SidePlateCount = 2;
  static constexpr int PlatedSides = 1;  // faces of the girder

  ModuleSettings settings;
  IMember girder, purlin;  // main member and side member
  float slope = 0;         // radians
  float cosine = 1, sine = 0, tangent = 0;
  float offset = 0;            // the purlin's top below the girder's, at the purlin's downhill face; negative above
  float depthBelowPurlin = 0;  // upright, at that face; negative when the purlin hangs below the girder
  IBearingPlate seat;          // that the loads ask for. None, 0 long: the gravity load acts at the girder's face
  PlateRole seatMomentHolder = PlateRole::Face;

  // Takes members, loads and geometry, and checks them. A refusal leaves the joint as it was.
  JointRefusal SetConnection(const CWorksheet& worksheet);
  void Place(float slopeDegrees, float purlinOffset);
  void SetLoads(float gravity, int gravityDuration, float pullout, int pulloutDuration);

  float GetGravityLoad() const { return purlin.perpendicularLoad; }
  float GetPulloutLoad() const { return purlin.parallelLoad; }
  bool HasPullout() const;
  bool IsLevel() const { return slope == 0; }  // set up by hand only: a worksheet with no slope is refused
  float GetLoadAngle() const;                  // of the gravity load to the girder's grain, radians
  float GetVerticalDepth() const { return girder.depth / cosine; }
  // The depth, square to the grain from the girder's lower edge, at which the top fastener next to the purlin on the
  // uphill plate belongs where there is room. The centre of that plate's fasteners is `centreToTop` lower and should
  // not lie below mid-depth: a load that hangs there splits the girder (TQR table 12.5.1C). `offset`: level, from the
  // purlin's uphill face to that fastener.
  float GetPreferredTopDepth(float centreToTop, float offset) const;
  PlateForces GetPlateForces(PlateRole role) const;
  // The shares of the purlin's depth that a side plate may cover: the usual one, then one sixth after the other.
  std::vector<float> GetSidePlateHeightShares() const;

  // Is there room for the shortest weld of a face plate that reaches so far from the purlin's side?
  bool FitsMinimumLength(float reach) const;
  float GetFacePlateReach(float width, float thickness) const;  // the side plate stands between
  // Which of the fasteners next to a side plate a pull off the girder reaches. They stand from `lowest` above the
  // purlin's bottom up. The weld may run along all of the purlin's depth, and reaches as far beyond it as the fasteners
  // are beside it.
  PulledRow FindPulled(float lowest, int count, float spacing, float toWeld) const;
  // On a face plate whose row next to the purlin and whose bottom stand so high above the purlin's bottom.
  // `pulloutAbove`: of the side plates' fasteners above that row's middle.
  FacePull GetFacePull(PulledRow row, float plateBottom, float plateWidth, float plateThickness,
                       float pulloutAbove = 0) const;
  bool PullsFacePlates() const { return HasPullout() || GetSeatMoment(PlateRole::Face) > 0; }
  bool LoadsSidePlates() const { return HasPullout() || GetSeatMoment(PlateRole::Side) > 0; }
  // The moment of the gravity load about the girder's face, on each plate of the kind that holds it. kN mm
  float GetSeatMoment(PlateRole role) const;
  // Of the gravity load about the girder's axis. `fromFace`: from its face to the load, mm. kN m
  float GetTorsion(float fromFace) const { return GetGravityLoad() * (girder.breadth / 2 + fromFace) / 1000; }
  // Greatest width and length of a face plate whose other size is given. `woodDistance`: from the outermost fastener
  // to the girder's edge; `steelDistance`: to the plate's edge.
  float GetMaxExtentAcrossSlope(float plateLength, float woodDistance, float steelDistance, float thickness) const;
  float GetMaxExtentAlongSlope(float plateWidth, float woodDistance, float steelDistance, float thickness) const;
  // The fastener reaches its distance from the girder's edge before the plate's corner reaches that edge.
  bool ExceedsSlopeRatio(float woodDistance, float steelDistance) const;

  void ReportTopology(JointReport& report) const;  // members, slope, offset, temperature
  void ReportLoads(JointReport& report) const;

 private:
  JointRefusal ReadWorksheet(const CWorksheet& worksheet);
  void ReportUSConditions(JointReport& report) const;
  PlateFoot GetPlateFoot(float plateWidth, float plateThickness) const;
};
