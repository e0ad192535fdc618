#pragma once
// A worksheet as Bindero passes it to a connector: a purlin of 3.125 x 12 in with 3000 lb, on
// a girder of 5.125 x 24 in at 30 degrees.
#include <gtest/gtest.h>

#include "common/connections/CWorksheet.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "connection/module/host/IConnector.h"
#include "connection/module/host/ModuleNumbers.h"
#include "tests/Folders.h"

struct PurlinJob : CWorksheet {
  PurlinJob() {
    CConnection& connection = *GetConnection(AddConnection());
    for (const int index : {Add<CBeam>(), Add<CBeam>()}) connection.AddMember(GetMember(index), index);
    GirderItem() = {.isMainMember = true, .isSloped = true, .slopeAngle = 30};
    Choose(Girder(), "US glulam.oxb", "Western Species", "24F-V4", 5.125f, 24);
    Choose(Purlin(), "US glulam.oxb", "Western Species", "24F-V4", 3.125f, 12);
    CPointLoad& load = GetMember(1)->AddPointLoad();
    load.force2 = PoundsToKilonewtons(3000);
    load.duration1 = load.duration2 = ConnectionDuration::TenYears;
  }

  static void Choose(CMaterial& material, const char* file, const char* species, const char* grade, float inchesWide,
                     float inchesDeep) {
    material.databaseFolder = IsCanada() ? BuildPath("installed/Canada/Database") : BuildPath("installed/USA/Database");
    material.databaseFile = file;
    material.speciesName = species;
    material.gradeName = grade;
    material.width = inchesWide * Inch;
    material.depth = inchesDeep * Inch;
    material.serviceCode = GetServiceCode({});
  }
  CMaterial& Girder() { return GetMember(0)->material; }
  CMaterial& Purlin() { return GetMember(1)->material; }
  ConnectionItem& GirderItem() { return GetConnection(0)->items[0]; }
  ConnectionItem& PurlinItem() { return GetConnection(0)->items[1]; }
  CPointLoad& Load() { return *GetMember(1)->GetPointLoad(); }
  void SetPounds(float gravity, float pullout) {
    Load().force2 = PoundsToKilonewtons(gravity);
    Load().force1 = PoundsToKilonewtons(pullout);
  }
};

// Sets the units of the process as Bindero does in the US.
struct USJointTest : testing::Test {
  RegionScope region{REGION::USA};
  SetRevert<UNIT_SYSTEM> stored{StoredUnitSystem, Metric};
  SetRevert<int> kilonewtons{StoredForceFactor, Scale::Kilonewton};
  PurlinJob job;
};

inline testing::AssertionResult Holds(const std::string& text, const std::string& words) {
  if (text.find(words) != std::string::npos) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "no \"" << words << "\" in\n" << text;
}
inline testing::AssertionResult Holds(const JointRefusal& refusal, const std::string& words) {
  return Holds(refusal ? refusal->detail : "no refusal", words);
}
