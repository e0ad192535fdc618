#pragma once
// Members and hangers for the tests of bolts and lag screws, described in inches and pounds.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "connection/module/dowels/IBoltBtBSloped.h"
#include "connection/module/dowels/IBoltSeismic.h"
#include "connection/module/host/IConnector.h"

inline float Kn(float pounds) {
  return PoundsToKilonewtons(pounds);
}
inline float Lb(float kilonewtons) {
  return KilonewtonsToPounds(kilonewtons);
}

// Makes a member of 24F-V4 Douglas Fir glulam.
inline IMember GlulamMember(float breadth, float depth) {
  IMember member;
  member.name = "Member";
  member.materialType = MaterialType::Glulam;
  member.breadth = breadth * Inch;
  member.depth = depth * Inch;
  member.Fcp = PsiToMegapascals(650);
  member.Fv = PsiToMegapascals(265);
  member.Ft = PsiToMegapascals(1100);
  member.E = PsiToMegapascals(1.8e6f);
  member.G = 0.5f;
  member.speciesGroup = 1;
  return member;
}

// Sets the units of the process as Bindero does.
struct DowelTest : testing::Test {
  RegionScope region{REGION::USA};
  SetRevert<UNIT_SYSTEM> stored{StoredUnitSystem, Metric};
  SetRevert<int> kilonewtons{StoredForceFactor, 1000};
};

// A purlin of 3.125 x 12 in on a girder of 5.125 x 24 in at 30 degrees.
struct TestHanger : IConnector {
  explicit TestHanger(JointFastener fastener, float gravity = 3000, float pullout = 0)
      : IConnector(GetConnectorKind(fastener)) {
    GetJoint().girder = GlulamMember(5.125f, 24);
    GetJoint().purlin = GlulamMember(3.125f, 12);
    GetJoint().Place(30, 0);
    Load(gravity, pullout);
  }
  void Load(float gravity, float pullout = 0) { GetJoint().SetLoads(Kn(gravity), 101, Kn(pullout), 101); }
  DowelMethod& Face() const { return static_cast<DowelMethod&>(GetFaceGroup()); }
  DowelMethod& Side() const { return static_cast<DowelMethod&>(GetSideGroup()); }
  std::string Report() const { return WriteResults({.additionalData = true, .steelDesign = true}); }
};

inline testing::AssertionResult Says(const std::string& text, const std::string& words) {
  if (text.find(words) != std::string::npos) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "no \"" << words << "\" in\n" << text;
}
inline testing::AssertionResult Says(const JointRefusal& refusal, const std::string& words) {
  return Says(refusal ? refusal->detail : "no refusal", words);
}
