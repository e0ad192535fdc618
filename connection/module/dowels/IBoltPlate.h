#pragma once
// A steel plate with a group of bolts or lag screws, and their checks as steel fasteners (allowable stress design).
#include <optional>

#include "connection/module/dowels/DowelTask.h"
#include "connection/module/plates/IPlate.h"
#include "connection/module/plates/Washer.h"

// Resistances of the steel of one fastener, kN.
struct FastenerSteelResistance {
  float tension = 0, shear = 0, tensionWithShear = 0, bearing = 0;
  float GetRatio(float shearLoad, float tensionLoad) const;  // greatest ratio of load to resistance, without bearing
};

// Returns how much shear and tension the steel of a bolt or lag screw resists. `bearing`, the resistance of the steel
// plate at the hole, stays 0. `shear`: the load in kN on one shear plane, since a fastener in shear resists less
// tension. Long bolts also bend: they lose one percent of their shear strength for every 2 mm of grip beyond five
// diameters.
FastenerSteelResistance GetFastenerResistance(float D, bool isLagScrew, float gripLength, float shear,
                                              const ModuleSettings& settings);

class IBoltPlate : public IPlate {
 public:
  using IPlate::IPlate;

  DowelLayout layout;
  bool isLagScrew = false;
  // Number of bolts if some rows have fewer bolts than others; otherwise 0, and `layout` has the number.
  int boltCount = 0;
  float gripLength = 0, woodThickness = 0;
  bool hasWashers = false;  // true: the bolts have washers on the face of the wood opposite the plate
  bool holdsShearPlates = false;

  FastenerSteelResistance fastenerResistance;
  std::optional<Washer> washer;

  // Sets the layout of the fasteners, and computes the size of the plate around them. The four edge
  // distances of the plate have to be set before.
  void SetLayout(const DowelLayout& fasteners);
  int GetBoltCount() const { return boltCount != 0 ? boltCount : layout.GetCount(); }
  float GetMaxWasherSize() const;

  float GetNetArea(PlateSection section) const override;
  void ComputeResistances(const ModuleSettings& settings, const IMember& member) override;
  FastenerLayout GetFastenerLayout() const override;
  bool AreFastenersAdequate(const ModuleSettings& settings) const override;
  void WriteReport(JointReport& report) const override;
  void WriteSteelChecks(JointReport& report, int indent) const;

 private:
  struct SteelCheck {
    float load, resistance;
    int line, failure, name;  // numbers of texts in the report; `name` 0: the check has no name
    bool fails;
  };
  std::vector<SteelCheck> CheckFasteners(const ModuleSettings& settings) const;
  float GetTensionPerFastener() const;
  bool HasThreadInWood() const;
  float GetBoltBearingStrength() const;
  void WriteMaterial(JointReport& report) const;
  void WriteSizes(JointReport& report) const;
  void WritePattern(JointReport& report) const;
};
