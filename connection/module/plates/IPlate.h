#pragma once
// A steel plate of a hanger: its size and forces, and its resistance in tension, shear and bending.
#include <array>

#include "connection/module/plates/FacePull.h"
#include "connection/module/plates/FastenerLayout.h"
#include "connection/module/plates/PlateSteel.h"

class JointReport;
struct IMember;
struct ModuleSettings;

// The plates of a hanger. `Bearing` is the seat below the purlin. The length of a face plate is measured vertically,
// and that of a side plate or seat along the purlin.
enum class PlateRole { Face, Side, Bearing };
// The inner edge is the one at which face plate and side plate meet.
enum class PlateEdge { Inner = 0, Top = 1, Outer = 2, Bottom = 3 };
// The plane in which a plate may fail: perpendicular to its length, where tension tears it, or parallel to its length.
enum class PlateSection { Transverse, Longitudinal };

// The forces in kN that one plate transfers between the purlin and the girder.
struct PlateForces {
  float tension = 0;  // along the plate's length; loads the fasteners in shear
  float shear = 0;    // along the weld between face plate and side plate
  // Pull-out load on the fasteners. The moment of the gravity load at the seat pulls them too, but isn't included here.
  float normal = 0;
  int normalDuration = 101;
};

struct PlateCheck {
  float netRatio = 1;
  bool netAreaFails = false, tensionFails = false, shearFails = false, bendingFails = false;
  bool Passes() const { return !netAreaFails && !tensionFails && !shearFails && !bendingFails; }
};

// The force that pulls a face plate off the wood, and the plate's resistance to it in bending, in kN.
struct PlateBending {
  float force = 0, resistance = 0;
  // True if the plate is weakest next to the top fastener. This fastener is pulled the most, and only the part of the
  // plate next to it resists this pull.
  bool atTopFastener = false;
};

// Area and weight of a plate in the list of materials.
struct PlateAmount {
  float area = 0, weight = 0;  // in cm2 and kg
  // Returns the amount in cm2 and kg, or in square inches and pounds.
  PlateAmount In(UNIT_SYSTEM units) const {
    return units == Metric ? *this : PlateAmount{area / 6.4516f, weight * 2.20462f};
  }
};

class IPlate {
 public:
  explicit IPlate(PlateRole role) : role(role) {}
  virtual ~IPlate() = default;

  PlateRole role;
  float length = 0, width = 0, thickness = 0;
  PlateSteel steel{};
  PlateForces forces;
  FacePull pull;                       // face plates: pull off the girder, from the pull-out load and the seat's moment
  float weldLength = 0, weldSize = 0;  // between face plate and side plate
  float weldBottom = 0;                // face plates: height at which the weld begins, above the Bottom edge
  // Face plates: the distance from the fasteners next to the weld to the edge of the girder.
  float woodEdgeDistance = 0;
  float tensionResistance = 0, shearResistance = 0;
  float bendingResistance = 0;               // face plates: resistance to the force that pulls them off the girder
  float bendingResistanceAtTopFastener = 0;  // resistance of the part next to the top fastener

  void SetSize(float newLength, float newWidth, float newThickness);
  float GetHeight() const { return role == PlateRole::Face ? length : width; }
  float GetReach() const { return role == PlateRole::Face ? width : length; }  // from the Inner to the Outer edge
  float GetArea() const { return length * width / 100; }                       // in cm2
  // Returns the weight in kg. Steel weighs 7850 kg per cubic metre.
  float GetWeight() const { return length * width * thickness * 7.85e-6f; }

  // Returns the distance from an edge of the plate to the nearest line of fasteners.
  float GetEdgeDistance(PlateEdge edge) const { return edgeDistances_[static_cast<int>(edge)]; }
  void SetEdgeDistance(PlateEdge edge, float distance) { edgeDistances_[static_cast<int>(edge)] = distance; }
  // Returns the edge of the plate towards which the load presses the fasteners against the steel.
  PlateEdge GetLoadedEdge() const { return role == PlateRole::Face ? PlateEdge::Top : PlateEdge::Outer; }
  void Grow(PlateEdge edge, float distance);  // moves the edge outward, while the fasteners stay in place

  float GetGrossArea(PlateSection section) const;
  virtual float GetNetArea(PlateSection section) const { return GetGrossArea(section); }

  // Computes the resistances of the plate, whose size and welds have to be final.
  // `member`: the one to which the plate is fastened.
  virtual void ComputeResistances(const ModuleSettings& settings, const IMember& member);
  bool HasForces() const;
  // Returns the more critical of two checks: bending of the whole plate, and of the part next to its top fastener.
  PlateBending GetBending(const FacePull& pulled) const;
  PlateBending GetBending() const { return GetBending(pull); }
  PlateCheck CheckStrength(const ModuleSettings& settings) const;
  void WriteStrength(JointReport& report, int indent) const;
  // Reports each ratio of force to resistance, of which the greatest governs.
  void CompareStrength(JointReport& report) const;
  void WriteSizeLine(JointReport& report, int count) const;

  // Returns the heights of the fasteners next to the weld, which alone resist a force that pulls the plate off the
  // wood. The heights are measured from the Bottom edge, in ascending order.
  std::vector<float> GetHeightsNextToWeld() const;
  int CountNextToWeld() const { return static_cast<int>(GetHeightsNextToWeld().size()); }
  float GetMiddleHeight() const;  // middle height of the plate's fasteners; 0 without any
  // Returns the moment in a face plate, in kN mm. It arises because the load enters the
  // plate at the weld, away from the fasteners.
  float GetTurningMoment() const;
  // Returns the length of weld that transfers a pull to each fastener next to the weld, from the lowest fastener up.
  std::vector<float> GetHeldWeldParts() const;
  float GetHeldWeldLength() const;  // length of the weld parts that transfer a pull to any fastener
  // Returns the kind, the sizes and the places of the fasteners. A plate without fasteners returns an empty layout.
  virtual FastenerLayout GetFastenerLayout() const { return {}; }
  // True if the steel of the fasteners is strong enough.
  virtual bool AreFastenersAdequate(const ModuleSettings&) const { return true; }
  // Writes sizes, counts and steel checks below the heading for fasteners, at indent 9.
  virtual void WriteReport(JointReport&) const {}

 protected:
  // Sets the plate's size from the size of the group of fasteners and the four edge distances.
  void SetSizeAround(float rowLength, float rowSpread, float newThickness);
  // Returns the fasteners' places. Rows run along the plate's length. The first fastener
  // stands at the Inner and Bottom edge distances.
  std::vector<PlatePoint> PlaceRows(int rows, int perRow, float rowSpacing, float spacingInRow) const;

 private:
  float GetBendingResistance(const ModuleSettings& settings, float heldLength) const;

  std::array<float, 4> edgeDistances_{};
};
