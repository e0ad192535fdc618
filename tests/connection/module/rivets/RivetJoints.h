#pragma once
// Members and hangers for the tests of timber rivets, in mm and kN.
#include "connection/module/rivets/RivetMethod.h"
#include "tests/connection/module/PurlinJob.h"

// Makes a member of D.Fir-L glulam, 24f-E, dry.
inline IMember CanadianGlulam(float breadth, float depth) {
  IMember member;
  member.name = "Member";
  member.materialType = MaterialType::Glulam;
  member.speciesGroup = member.serviceCode = 0;
  member.duration = ConnectionDuration::Standard;
  member.breadth = breadth;
  member.depth = depth;
  member.Fcp = 7;
  member.Fv = 2;
  return member;
}

// Sets the units of the process as Bindero does.
struct RivetTest : testing::Test {
  RegionScope region{REGION::Canada};
  SetRevert<UNIT_SYSTEM> stored{StoredUnitSystem, Metric};
  SetRevert<int> kilonewtons{StoredForceFactor, Scale::Kilonewton};
};

// A purlin of 80 x 304 mm on a girder of 130 x 608 mm at 30 degrees.
struct RivetedHanger : IConnector {
  explicit RivetedHanger(float gravity = 20, float pullout = 0) : IConnector(GetConnectorKind(JointFastener::Rivet)) {
    GetJoint().girder = CanadianGlulam(130, 608);
    GetJoint().purlin = CanadianGlulam(80, 304);
    GetJoint().Place(30, 0);
    Load(gravity, pullout);
  }
  void Load(float gravity, float pullout = 0) {
    GetJoint().SetLoads(gravity, ConnectionDuration::Standard, pullout, ConnectionDuration::Standard);
  }
  JointRefusal CheckAndDesign() {
    const JointRefusal refusal = Face().CheckConnection();
    return refusal ? refusal : Design();
  }
  RivetMethod& Face() const { return static_cast<RivetMethod&>(GetFaceGroup()); }
  RivetMethod& Side() const { return static_cast<RivetMethod&>(GetSideGroup()); }
  std::string Report() const { return WriteResults({.additionalData = true, .steelDesign = true}); }
};
