#include <gtest/gtest.h>

#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

namespace {

WLMaterialData LoadCountry() {
  WLMaterialData catalogue;
  EXPECT_TRUE(catalogue.LoadInstalled());
  for (const auto& error : catalogue.TakeLoadErrors()) ADD_FAILURE() << error.text;
  return catalogue;
}

struct Expected {
  DatabaseType list;
  ProductSelection selection;
  float DBGrade::*value;
  float published;
};

void Check(const WLMaterialData& catalogue, std::initializer_list<Expected> cases) {
  for (const Expected& c : cases) {
    LookupFailure failure;
    const GradeEntry* grade = catalogue.FindGradeOfMember(c.list, c.selection, &failure);
    ASSERT_TRUE(grade) << failure.text;
    EXPECT_FLOAT_EQ(grade->*c.value, c.published) << c.selection.species << ' ' << c.selection.grade;
  }
}

using enum DatabaseType;

TEST(InstalledMaterials, HoldThePublishedValuesOfTheUS) {
  const RegionScope us(REGION::USA);
  Check(LoadCountry(), {
                           {Beam, {"Lumber-soft", "D.Fir-L", "No.2"}, &DBGrade::Fb, 900},
                           {Joist, {"Lumber-soft", "S-P-F", "SS"}, &DBGrade::E, 1500000},
                           {Column, {"Lumber-soft", "Hem-Fir", "No.1"}, &DBGrade::Fc, 1350},
                           {Wall, {"Lumber-soft", "D.Fir-L", "Stud"}, &DBGrade::Fcp, 625},
                           {Beam, {"Lumber-soft", "Southern Pine", "No.2"}, &DBGrade::Fb, 750},
                           {Beam, {"Timber-soft", "D.Fir-L", "No.1", 6, 12}, &DBGrade::Fb, 1350},
                           {Beam, {"Timber-soft", "D.Fir-L", "No.1", 6, 6}, &DBGrade::Fb, 1200},
                       });
}

TEST(InstalledMaterials, HoldThePublishedValuesOfCanada) {
  const RegionScope canada(REGION::Canada);
  Check(LoadCountry(), {
                           {Beam, {"Lumber-soft", "S-P-F", "No.1/No.2"}, &DBGrade::Fb, 11.8f},
                           {Joist, {"Lumber-soft", "D.Fir-L", "SS"}, &DBGrade::E, 12500},
                           {Wall, {"Lumber-soft", "Hem-Fir", "No.3/Stud"}, &DBGrade::E05, 6000},
                           {Beam, {"Timber-soft", "D.Fir-L", "SS", 6, 12}, &DBGrade::Fb, 19.5f},
                           {Beam, {"Timber-soft", "D.Fir-L", "SS", 6, 6}, &DBGrade::Fb, 18.3f},
                       });
}

TEST(InstalledMaterials, SectionsHaveTheirSizesAndFactors) {
  const RegionScope canada(REGION::Canada);
  const WLMaterialData catalogue = LoadCountry();
  const SectionEntry* joist = catalogue.FindSectionOfMember(Joist, {"Lumber-soft", "S-P-F", "SS", 2, 10});
  ASSERT_TRUE(joist);
  EXPECT_FLOAT_EQ(joist->d, 235);
  EXPECT_NEAR(joist->I, 41.10e6, 0.01e6);
  EXPECT_NEAR(joist->S, 349.8e3, 0.1e3);
  EXPECT_FLOAT_EQ(joist->CFbCanada, 1.1f);
  EXPECT_FLOAT_EQ(joist->EI, joist->I * 10500);
}

TEST(InstalledMaterials, SouthernPineTakesItsValuesByWidth) {
  const RegionScope us(REGION::USA);
  const WLMaterialData catalogue = LoadCountry();
  for (const auto& [depth, Fb] :
       {std::pair{4.0f, 1100.0f}, {6.0f, 1000.0f}, {8.0f, 925.0f}, {12.0f, 750.0f}, {14.0f, 675.0f}}) {
    const ProductSelection selection{"Lumber-soft", "Southern Pine", "No.2", 2, depth};
    const SectionEntry* section = catalogue.FindSectionOfMember(Beam, selection);
    ASSERT_TRUE(section) << depth;
    EXPECT_FLOAT_EQ(catalogue.FindGradeOfMember(Beam, selection)->Fb * section->CFb, Fb) << depth;
  }
}

}  // namespace
