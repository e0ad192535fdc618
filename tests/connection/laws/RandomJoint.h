#pragma once
// A joint as an engineer enters it in Bindero, in the units of the country: inches and pounds, or mm and
// kN. Draw makes ordinary joints at random.
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "common/base/SetRevert.h"
#include "common/connections/CWorksheet.h"
#include "common/units/RegionScope.h"
#include "common/units/Units.h"
#include "connection/module/details/DetailsEditor.h"
#include "connection/module/host/IConnector.h"

// Sets the units of the process as Bindero does.
struct JointCountry {
  explicit JointCountry(REGION country) : region(country) {}
  RegionScope region;
  SetRevert<UNIT_SYSTEM> stored{StoredUnitSystem, Metric};
  SetRevert<int> kilonewtons{StoredForceFactor, Scale::Kilonewton};
};

struct RandomJoint {
  struct Member {
    std::string material = "glulam";  // or lumber, timber, LVL
    float width = 0, depth = 0;
    bool wetService = false, wetFabrication = false;
  };
  JointFastener fastener = JointFastener::Bolt;
  Member girder, purlin;
  float slope = 30, offset = 0;  // slope in degrees; offset from the girder's top down to the purlin's top
  float gravity = 0, pullout = 0;
  int gravityDuration = 0, pulloutDuration = 0;  // codes of ConnectionDuration

  static RandomJoint Draw(unsigned seed);

  // An input value of the joint, with the name that random_joints prints and reads.
  struct Value {
    std::string name;
    std::function<std::string()> get;
    std::function<void(const std::string&)> set;
  };
  std::vector<Value> GetValues();

  CWorksheet MakeWorksheet() const;
};

// The texts in the details panels after the user accepted a design, by plate and line.
using ShownDetails = std::map<std::pair<PlateRole, DetailsField>, std::string>;

// Designs the fasteners and plates of a joint, as Bindero does.
class DesignedJoint {
 public:
  explicit DesignedJoint(const RandomJoint& joint) : DesignedJoint(joint, {}) {}
  // Enters these details before the design. The test fails if one can't be entered.
  DesignedJoint(const RandomJoint& joint, const ShownDetails& typed,
                UNIT_SYSTEM units = IsCanada() ? Metric : Imperial);

  void DesignWith(const ShownDetails& typed, UNIT_SYSTEM units);  // replaces the entered details, and designs again
  // Designs again with the same details, but other loads: `gravityFactor` times the entered
  // gravity load, and the pull-out load `pullout`.
  void ChangeLoads(float gravityFactor, float pullout);
  // Finds the greatest loads with which the joint passes, and then designs it for `excess` times these loads.
  // `pullout`: the entered pull-out load, which stays in proportion to the gravity load. Returns the final loads
  // divided by the entered ones, or 0 if the joint fails under any load.
  float Overload(float pullout, float excess);

  IConnector& GetConnector() const { return *connector_; }
  const PlateHanger& GetHanger() const { return *connector_->GetHanger(); }
  const JointRefusal& GetRefusal() const { return refusal_; }
  bool Passes() const { return !refusal_ && connector_->IsSelectionAdequate() && connector_->IsDesignAdequate(); }
  std::string GetReport() const { return connector_->WriteResults({.additionalData = true, .steelDesign = true}); }
  // Returns the line about the governing check at the beginning of the report, or an empty text.
  std::string GetGoverning() const;
  float GetRatio() const;  // the ratio of the governing check, or 0

  ShownDetails Accept() const;  // accepts the design, and returns the details

 private:
  void TypeDetails(const ShownDetails& typed);

  CWorksheet worksheet_;
  std::unique_ptr<IConnector> connector_;
  JointRefusal refusal_;
  float gravity_ = 0;
};
