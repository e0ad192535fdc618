#include <gtest/gtest.h>

#include <filesystem>

#include "common/materials/DatabaseLimits.h"
#include "common/units/RegionScope.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

namespace {

namespace fs = std::filesystem;

std::string GetFolder() {
  return BuildPath(IsUSA() ? "installed/USA/Database" : "installed/Canada/Database");
}

class DatabaseLimits : public testing::TestWithParam<REGION> {
  RegionScope region_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(, DatabaseLimits, testing::Values(REGION::USA, REGION::Canada));

TEST_P(DatabaseLimits, AcceptEveryInstalledDatabase) {
  int databases = 0;
  for (const fs::directory_entry& file : fs::directory_iterator(GetFolder())) {
    if (!file.path().extension().string().starts_with(".ox")) continue;
    for (const DatabaseUnits units : {DatabaseUnits::AsInFile, DatabaseUnits::Imperial, DatabaseUnits::Metric})
      EXPECT_EQ(FindValueFault(ReadDatabase(file.path().string(), units)), "") << file.path();
    ++databases;
  }
  EXPECT_GT(databases, 20);
}

// Without limits, somebody could give others a database with which no member ever fails.
TEST_P(DatabaseLimits, RefuseAStrengthThatNoWoodHas) {
  const std::string path = GetFolder() + (IsUSA() ? "/US lumber.oxb" : "/CA lumber.oxb");
  MaterialDatabase database = ReadDatabase(path, DatabaseUnits::Imperial);
  database.species.front().grades.front().records.front().Fb = 60000;
  const std::string fault = FindValueFault(database);
  EXPECT_NE(fault.find("Fb is 60000 psi, but must be from 0.1 to 50000 psi"), fault.npos) << fault;
  const TestFolder folder;
  WriteDatabase(database, folder / "stranger.oxb");
  EXPECT_THROW(ReadPossibleDatabase(folder / "stranger.oxb"), ImpossibleMaterial);
}

// A negative yield strength would give resistances that are no numbers, and a section with a too great moment of
// inertia would not bend.
TEST(SteelLimits, RefuseValuesThatNoSectionHas) {
  const RegionScope region(REGION::Canada);
  const MaterialDatabase installed = ReadDatabase(GetFolder() + "/CA HSS.oxc");
  const auto findFault = [&](const auto& change) {
    MaterialDatabase database = installed;
    change(database.species.front().grades.front());
    return FindValueFault(database);
  };
  const std::string yield = findFault([](DatabaseGrade& grade) { grade.records.front().steelFy = -350; });
  EXPECT_NE(yield.find("steelFy is -350, but must not be negative"), yield.npos) << yield;
  for (float DBSection::*value : {&DBSection::A, &DBSection::I, &DBSection::Iy, &DBSection::Sx, &DBSection::Sy,
                                  &DBSection::Zx, &DBSection::Zy, &DBSection::rx, &DBSection::ry, &DBSection::J})
    EXPECT_NE(findFault([=](DatabaseGrade& grade) { grade.sections.back().*value *= 1.6f; }), "");
  MaterialDatabase beams = ReadDatabase(GetFolder() + "/CA steel.oxb");
  beams.species.front().grades.front().sections.back().I *= 100;
  EXPECT_NE(FindValueFault(beams), "");
}

}  // namespace
