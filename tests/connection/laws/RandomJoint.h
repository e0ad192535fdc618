#pragma once
// A joint as an engineer enters it in Bindero, in the units of the country: inches and pounds, or mm and kN. Ordinary
// ones are drawn by lot.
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

// The process as Bindero sets it up.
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
  float slope = 30, offset = 0;  // degrees; the purlin's top below the girder's
  float gravity = 0, pullout = 0;
  int gravityDuration = 0, pulloutDuration = 0;  // codes of ConnectionDuration

  static RandomJoint Draw(unsigned seed);

  // The names of its values, as random_joints prints and reads them.
  struct Value {
    std::string name;
    std::function<std::string()> get;
    std::function<void(const std::string&)> set;
  };
  std::vector<Value> GetValues();

  CWorksheet MakeWorksheet() const;
};

// The texts of the details panels after "Accept", by plates and line.
using ShownDetails = std::map<std::pair<PlateRole, DetailsField>, std::string>;

// A connector with the joint's worksheet, and what comes of its design.
class DesignedJoint {
 public:
  explicit DesignedJoint(const RandomJoint& joint) : DesignedJoint(joint, {}) {}
  // With details that were typed. One that cannot be typed ends the test.
  DesignedJoint(const RandomJoint& joint, const ShownDetails& typed,
                UNIT_SYSTEM units = IsCanada() ? Metric : Imperial);

  void DesignWith(const ShownDetails& typed, UNIT_SYSTEM units);  // instead of the details that it has
  // Designs it again, with the details as they are. The factor is that of the gravity load as entered.
  void ChangeLoads(float gravityFactor, float pullout);

  IConnector& GetConnector() const { return *connector_; }
  const PlateHanger& GetHanger() const { return *connector_->GetHanger(); }
  const JointRefusal& GetRefusal() const { return refusal_; }
  bool Passes() const { return !refusal_ && connector_->IsSelectionAdequate() && connector_->IsDesignAdequate(); }
  std::string GetReport() const { return connector_->WriteResults({.additionalData = true, .steelDesign = true}); }
  // Of the report's first lines: "Governing:  ratio 0.70, strength of the connection (face plates)". Empty without one.
  std::string GetGoverning() const;
  float GetRatio() const;  // of that line; 0 without one

  ShownDetails Accept() const;  // what the panels show then

 private:
  void TypeDetails(const ShownDetails& typed);

  CWorksheet worksheet_;
  std::unique_ptr<IConnector> connector_;
  JointRefusal refusal_;
  float gravity_ = 0;
};
