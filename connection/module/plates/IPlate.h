#pragma once
// A steel plate of the hanger: size, forces, and its resistance in tension, shear and bending.
#include <array>

#include "connection/module/plates/FacePull.h"
#include "connection/module/plates/FastenerLayout.h"
#include "connection/module/plates/PlateSteel.h"

class JointReport;
struct IMember;
struct ModuleSettings;

// A plate's length runs along the load on its fasteners: upright for a face plate, along the purlin for a side plate.
enum class PlateRole { Face, Side, Bearing };
// Inner: where face plate and side plate meet.
enum class PlateEdge { Inner = 0, Top = 1, Outer = 2, Bottom = 3 };
// The section that a force along the length pulls apart, and the one beside it.
enum class PlateSection { Transverse, Longitudinal };

// On one plate.
struct PlateForces {
  float tension = 0;  // along its length; shear on its fasteners
  float shear = 0;    // along the weld between face plate and side plate
  float normal = 0;   // pulls its fasteners out; without the seat's moment
  int normalDuration = 101;
};

struct PlateCheck {
  float netRatio = 1;
  bool netAreaFails = false, tensionFails = false, shearFails = false, bendingFails = false;
  bool Passes() const { return !netAreaFails && !tensionFails && !shearFails && !bendingFails; }
};

// The force that pulls a face plate off the wood, and what the plate resists of it in bending. kN
struct PlateBending {
  float force = 0, resistance = 0;
  bool atTopFastener = false;  // which is pulled the most, and holds only its own part of the plate
};

// What the list of materials counts.
struct PlateAmount {
  float area = 0, weight = 0;                // cm2, kg
  PlateAmount In(UNIT_SYSTEM units) const {  // or square inches and pounds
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
  FacePull pull;                       // face plates: with the seat's moment
  float weldLength = 0, weldSize = 0;  // between face plate and side plate
  float weldBottom = 0;                // face plates: above their Bottom edge
  float woodEdgeDistance = 0;          // face plates: of the fasteners next to that weld, on the girder
  float tensionResistance = 0, shearResistance = 0;
  float bendingResistance = 0;               // face plates: to the force that pulls them off the wood
  float bendingResistanceAtTopFastener = 0;  // of the part that this one holds

  void SetSize(float newLength, float newWidth, float newThickness);
  float GetHeight() const { return role == PlateRole::Face ? length : width; }
  float GetReach() const { return role == PlateRole::Face ? width : length; }  // from the Inner to the Outer edge
  float GetArea() const { return length * width / 100; }                       // cm2
  float GetWeight() const { return length * width * thickness * 7.85e-6f; }    // kg

  // From an edge to the nearest line of fasteners.
  float GetEdgeDistance(PlateEdge edge) const { return edgeDistances_[static_cast<int>(edge)]; }
  void SetEdgeDistance(PlateEdge edge, float distance) { edgeDistances_[static_cast<int>(edge)] = distance; }
  // The edge towards which the fasteners bear on the steel.
  PlateEdge GetLoadedEdge() const { return role == PlateRole::Face ? PlateEdge::Top : PlateEdge::Outer; }
  void Grow(PlateEdge edge, float distance);  // the fasteners stay where they are

  float GetGrossArea(PlateSection section) const;
  virtual float GetNetArea(PlateSection section) const { return GetGrossArea(section); }

  // When size and welds are final. `member` is the one that the plate is fastened to.
  virtual void ComputeResistances(const ModuleSettings& settings, const IMember& member);
  bool HasForces() const;
  PlateBending GetBending(const FacePull& pulled) const;  // the worse of the whole plate and of its top fastener
  PlateBending GetBending() const { return GetBending(pull); }
  PlateCheck CheckStrength(const ModuleSettings& settings) const;
  void WriteStrength(JointReport& report, int indent) const;
  void CompareStrength(JointReport& report) const;  // for the governing check, whatever is written of them
  void WriteSizeLine(JointReport& report, int count) const;

  // The heights of the fasteners that hold the plate against a force that pulls it off; above its Bottom edge,
  // ascending.
  std::vector<float> GetHeightsNextToWeld() const;
  int CountNextToWeld() const { return static_cast<int>(GetHeightsNextToWeld().size()); }
  float GetMiddleHeight() const;  // of its fasteners; 0 without any
  // The moment of the load that enters a face plate at its weld and leaves it at its fasteners. kN mm
  float GetTurningMoment() const;
  // The parts of the weld that pass such a force on to each of them, ascending.
  std::vector<float> GetHeldWeldParts() const;
  float GetHeldWeldLength() const;  // of all parts
  // What a plate with fasteners adds.
  virtual FastenerLayout GetFastenerLayout() const { return {}; }
  virtual bool AreFastenersAdequate(const ModuleSettings&) const { return true; }  // their steel checks
  virtual void WriteReport(JointReport&) const {}  // under "Fasteners:", at indent 9: sizes, counts, steel checks

 protected:
  // From the size of the group of fasteners and the four edge distances.
  void SetSizeAround(float rowLength, float rowSpread, float newThickness);
  // Rows run along the length. The first fastener stands at the Inner and Bottom edge distances.
  std::vector<PlatePoint> PlaceRows(int rows, int perRow, float rowSpacing, float spacingInRow) const;

 private:
  float GetBendingResistance(const ModuleSettings& settings, float heldLength) const;

  std::array<float, 4> edgeDistances_{};
};
