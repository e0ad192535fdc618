#pragma once
// The joint: a purlin that hangs on one face of a sloped girder. Holds the members
// and loads, and finds the room for a hanger.
#include "connection/module/host/IMember.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/plates/IBearingPlate.h"

class CWorksheet;

// A purlin on a sloped girder. The fields are public so that tests can set up a
// joint, and then call Place and SetLoads.
class IBeamToBeamSloped {
 public:
  static constexpr int FacePlateCount = 2, SidePlateCount = 2;
  static constexpr int PlatedSides = 1;  // faces of the girder with plates

  ModuleSettings settings;
  IMember girder, purlin;  // the girder is the main member, the purlin the side member
  float slope = 0;         // slope of the girder, radians
  float cosine = 1, sine = 0, tangent = 0;
  // Vertical distance from the girder's top down to the purlin's top, at the purlin's
  // downhill face. Negative: the purlin is higher.
  float offset = 0;
  // Vertical distance from the purlin's bottom down to the girder's bottom, at the purlin's
  // downhill face. Negative: the purlin is lower.
  float depthBelowPurlin = 0;
  // The seat that carries the purlin. Its length is the bearing length that the loads require. If this is 0,
  // the gravity load acts at the girder's face.
  IBearingPlate seat;
  PlateRole seatMomentHolder = PlateRole::Face;

  // Reads and checks members, loads and geometry. If it returns a refusal, the joint is unchanged.
  JointRefusal SetConnection(const CWorksheet& worksheet);
  void Place(float slopeDegrees, float purlinOffset);
  void SetLoads(float gravity, int gravityDuration, float pullout, int pulloutDuration);

  float GetGravityLoad() const { return purlin.perpendicularLoad; }
  float GetPulloutLoad() const { return purlin.parallelLoad; }
  bool HasPullout() const;
  bool IsLevel() const { return slope == 0; }  // only in tests: worksheets without a slope are refused
  float GetLoadAngle() const;                  // angle between the gravity load and the girder's grain, radians
  float GetVerticalDepth() const { return girder.depth / cosine; }
  // Returns the best depth for the top fastener next to the purlin on the uphill plate, perpendicular to the grain from
  // the girder's lower edge. The centre of that plate's fasteners, which is `centreToTop` lower, should not lie below
  // mid-depth: a load that hangs there splits the girder (TQR table 12.5.1C). `offset`: horizontal distance from the
  // purlin's uphill face to the top fastener. `rowLength`: distance from the top fastener to the lowest one of its row.
  float GetPreferredTopDepth(float centreToTop, float offset, float rowLength) const;
  PlateForces GetPlateForces(PlateRole role) const;
  // Returns the shares of the purlin's depth that the design tries as the height of the side plates, in ascending
  // order. The first one is that of the settings. If plates of this height are too weak, higher ones may suffice:
  // the next shares are multiples of a sixth.
  std::vector<float> GetSidePlateHeightShares() const;

  // True if the face plate can be high enough for the shortest weld that the settings allow. `reach`: how far the face
  // plate extends from the side of the purlin.
  bool FitsMinimumLength(float reach) const;
  float GetFacePlateReach(float width, float thickness) const;  // from the purlin's side to the plate's outer edge
  // Finds the fasteners next to a side plate that resist a pull off the girder. `lowest`: height of the first one
  // above the purlin's bottom. The weld may be as long as the purlin is deep, and its pull reaches fasteners
  // beyond its ends up to the distance `toWeld`.
  PulledRow FindPulled(float lowest, int count, float spacing, float toWeld) const;
  // Returns the pull on a face plate. Heights of `row` and `plateBottom` are above the purlin's bottom. `pulloutPlace`:
  // place of the side plates' fasteners, which pass on the pull-out load.
  FacePull GetFacePull(PulledRow row, float plateBottom, float plateWidth, float plateThickness,
                       const PulloutPlace& pulloutPlace = {}) const;
  bool PullsFacePlates() const { return HasPullout() || GetSeatMoment(PlateRole::Face) > 0; }
  bool LoadsSidePlates() const { return HasPullout() || GetSeatMoment(PlateRole::Side) > 0; }
  // Returns the moment of the gravity load about the girder's face on each plate of this kind,
  // in kN mm; 0 if the other kind resists it.
  float GetSeatMoment(PlateRole role) const;
  // Returns the moment of the gravity load about the girder's axis in kN m. `fromFace`:
  // from the girder's face to the load, in mm.
  float GetTorsion(float fromFace) const { return GetGravityLoad() * (girder.breadth / 2 + fromFace) / 1000; }
  // Return the greatest width or length of a face plate whose other size is given. `woodDistance`: from the outermost
  // fastener to the girder's edge; `steelDistance`: from the same fastener to the plate's edge.
  float GetMaxExtentAcrossSlope(float plateLength, float woodDistance, float steelDistance, float thickness) const;
  float GetMaxExtentAlongSlope(float plateWidth, float woodDistance, float steelDistance, float thickness) const;
  // The girder's edge limits how large a face plate can be. True if the distance that the outermost fastener needs to
  // this edge limits the plate more than its own corner, which must not protrude past the edge.
  bool ExceedsSlopeRatio(float woodDistance, float steelDistance) const;

  void ReportTopology(JointReport& report) const;  // writes members, slope, offset, temperature
  void ReportLoads(JointReport& report) const;

 private:
  JointRefusal ReadWorksheet(const CWorksheet& worksheet);
  void ReportUSConditions(JointReport& report) const;
  PlateFoot GetPlateFoot(float plateWidth, float plateThickness) const;
};
