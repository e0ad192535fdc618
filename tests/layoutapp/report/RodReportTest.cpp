// Checks continuous tie-down rods in the report: their parts, and the forces in these.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "tests/layoutapp/report/ReportHouse.h"

TEST(RodReport, ListsEveryPartOfARodWithItsForceAndCapacity) {
  const RegionScope usa(REGION::USA);
  ReportHouse house;
  WStructure& structure = house.content.structure;
  WTiedownComponents& products = structure.tiedownComponents.emplace_back();
  products.id = 3;
  products.name = "Rod of 5/8";
  products.rod = {.modelNumber = "R5", .rodDiameter = 0.625f, .tensionCapacity = 6000};
  products.takeupDevice = {.modelNumber = "T1", .allowableLoad = 5000};
  products.bearingPlate = {.modelNumber = "P3",
                           .allowableLoadDF = 4000,
                           .allowableLoadSP = 4000,
                           .allowableLoadHF = 3000,
                           .allowableLoadSPF = 3000};
  for (WShearWall* wall : structure.walls)
    for (WOpeningSide& end : wall->ends) {
      end.restraint = EndRestraint::Tiedown;
      end.tiedownComponents = 3;
    }
  UpdateShearLines(structure, house.settings);
  house.AddQuake(400);
  house.Design();
  ReportChoice choice;
  choice.features.tiedowns = true;
  std::map<std::string, std::string> sections;
  for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)))
    sections.emplace(section.title, Describe(section));
  ASSERT_FALSE(house.results.design->rods.empty());
  const std::string& rods = sections["Tie-down Rods"];
  EXPECT_NE(rods.find("Rod of 5/8"), std::string::npos) << rods;
  const std::string& forces = sections["Tie-down Rod Design (flexible diaphragm)"];
  for (const char* text : {"R5 | ", "T1 | 5.000", "P3 | 3.000", " | R | R5"})
    EXPECT_NE(forces.find(text), std::string::npos) << forces;

  // True if the report says that rods only pass through a level, since the dead load there prevents uplift.
  const auto tellsOfPassingRods = [&] {
    return Describe(house.Write()).find("elongation of tie-down rods on levels where the dead load prevents uplift") !=
           std::string::npos;
  };
  EXPECT_FALSE(tellsOfPassingRods());
  for (WShearWall* wall : structure.walls) {
    if (wall->level > 1) continue;
    WLoad& load = *wall->loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(WLoadType::Dead);
    load.SetLevel(1);
    load.SetWindSide(WWindSide::None);
    load.SetMagnitudes(ToInternalForcePerLength(5000, Imperial, Scale::Pound, Scale::Foot));
    load.GetLine().Set(wall->GetOrientation(), wall->GetPlaneCoordinate(), wall->GetStart(), wall->GetEnd());
  }
  house.Design();
  EXPECT_TRUE(tellsOfPassingRods());

  // The rod is now too weak for the uplift from the upper level. So it fails on the lower level too, and the report
  // says so even in programs that don't offer rods.
  structure.tiedownComponents.back().rod.tensionCapacity = 100;
  house.Design();
  sections.clear();
  for (const DocumentSection& section : house.Write()) sections[section.title] = Describe(section);
  const std::string& ends = sections["Hold-down Design (flexible diaphragm)"];
  EXPECT_NE(ends.substr(0, ends.find("# Level 2")).find("* (!)"), std::string::npos) << ends;
  EXPECT_NE(sections["Tie-down Rod Design (flexible diaphragm)"].find("* (!)"), std::string::npos);
}
