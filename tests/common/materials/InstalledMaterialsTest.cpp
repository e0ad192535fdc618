#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <tuple>

#include "common/errors/MError.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

namespace {

WLMaterialData LoadCountry() {
  WLMaterialData catalogue;
  EXPECT_TRUE(catalogue.LoadInstalled());
  MErrorArray errors;
  catalogue.ReportLoadFailures(errors);
  for (const MError* error : errors) ADD_FAILURE() << error->GetErrorText();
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

TEST(InstalledMaterials, HaveThePublishedValuesOfTheUS) {
  const RegionScope us(REGION::USA);
  Check(LoadCountry(), {
                           {Beam, {"Lumber-soft", "D.Fir-L", "No.2"}, &DBGrade::Fb, 900},
                           {Joist, {"Lumber-soft", "S-P-F", "SS"}, &DBGrade::E, 1500000},
                           {Column, {"Lumber-soft", "Hem-Fir", "No.1"}, &DBGrade::Fc, 1350},
                           {Wall, {"Lumber-soft", "D.Fir-L", "Stud"}, &DBGrade::Fcp, 625},
                           {Beam, {"Lumber-soft", "Southern Pine", "No.2"}, &DBGrade::Fb, 750},
                           {Beam, {"Timber-soft", "D.Fir-L", "No.1", 6, 12}, &DBGrade::Fb, 1350},
                           {Beam, {"Timber-soft", "D.Fir-L", "No.1", 6, 6}, &DBGrade::Fb, 1200},
                           {Beam, {"Glulam", "Western Species", "24F-V4"}, &DBGrade::FbComp, 1850},
                           {Beam, {"Glulam", "Southern Pine", "24F-V3"}, &DBGrade::E2, 1600000},
                           {Column, {"Glulam axial", "Western Species", "2 DF"}, &DBGrade::Fc, 1950},
                           {Wall, {"MSR", "S-P-F", "1650f-1.5E"}, &DBGrade::Ft, 1020},
                           {Slab, {"CLT", "S-P-F", "V2"}, &DBGrade::Fb, 875},
                       });
}

TEST(InstalledMaterials, HaveThePublishedValuesOfCanada) {
  const RegionScope canada(REGION::Canada);
  Check(LoadCountry(), {
                           {Beam, {"Lumber-soft", "S-P-F", "No.1/No.2"}, &DBGrade::Fb, 11.8f},
                           {Joist, {"Lumber-soft", "D.Fir-L", "SS"}, &DBGrade::E, 12500},
                           {Wall, {"Lumber-soft", "Hem-Fir", "No.3/Stud"}, &DBGrade::E05, 6000},
                           {Column, {"Built-up", "S-P-F", "No.1/No.2"}, &DBGrade::Fc, 11.5f},
                           {Column, {"Built-up", "D.Fir-L", "No.1/No.2"}, &DBGrade::Fc, 14},
                           {Beam, {"Timber-soft", "D.Fir-L", "SS", 6, 12}, &DBGrade::Fb, 19.5f},
                           {Beam, {"Timber-soft", "D.Fir-L", "SS", 6, 6}, &DBGrade::Fb, 18.3f},
                           {Beam, {"Timber-soft", "Hem-Fir", "No.1", 6, 12}, &DBGrade::Fb, 11.7f},
                           {Slab, {"CLT", "S-P-F", "V2"}, &DBGrade::Fcp, 5.3f},
                           {Beam, {"Glulam", "D.Fir-L", "24f-E"}, &DBGrade::FbComp, 23},
                           {Column, {"Glulam", "Spruce-Pine", "12c-E"}, &DBGrade::ftg, 12.7f},
                           {Joist, {"MSR", "S-P-F", "2100Fb-1.8E"}, &DBGrade::Fb, 30.4f},
                           {WallSlab, {"CLT", "S-P-F", "E1"}, &DBGrade::ET, 9000},
                           {WallSlab, {"CLT", "S-P-F", "V2"}, &DBGrade::E05, 6500},
                           {WallSlab, {"CLT", "D.Fir-L", "E2"}, &DBGrade::E05T, 5500},
                           {Column, {"Hollow steel", "350W", "Square"}, &DBGrade::steelFy, 350},
                       });
}

struct SectionCase {
  DatabaseType list;
  ProductSelection selection;
  float DBSection::*value;
  double published, tolerance;
};

void CheckSections(const WLMaterialData& catalogue, std::initializer_list<SectionCase> cases) {
  for (const SectionCase& c : cases) {
    LookupFailure failure;
    const SectionEntry* section = catalogue.FindSectionOfMember(c.list, c.selection, &failure);
    ASSERT_TRUE(section) << failure.text;
    EXPECT_NEAR(section->*c.value, c.published, c.tolerance) << c.selection.material << ' ' << c.selection.depth;
  }
}

TEST(InstalledMaterials, HaveThePublishedSections) {
  {
    const RegionScope us(REGION::USA);
    CheckSections(LoadCountry(),
                  {
                      {Beam, {"Lumber-soft", "D.Fir-L", "No.2", 2, 10}, &DBSection::S, 21.39, 0.01},
                      {Beam, {"Lumber-soft", "D.Fir-L", "No.2", 4, 10}, &DBSection::CFb, 1.2, 1e-6},
                      {Beam, {"Glulam", "Western Species", "24F-1.8E", 5.125f, 18}, &DBSection::I, 2490.75, 0.1},
                      {Column,
                       {"Glulam axial", "Western Species", "2 DF", 3.125f, 4.5f},
                       &DBSection::CFc,
                       1600.0 / 1950,
                       1e-5},  // Fc is 1600 psi with three laminations, instead of 1950 psi with more
                      {Joist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f}, &DBSection::EI, 313e6, 100},
                      {Joist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f}, &DBSection::Mr, 3545 * 12, 0.1},
                  });
  }
  const RegionScope canada(REGION::Canada);
  CheckSections(LoadCountry(), {
                                   {Joist, {"Lumber-soft", "S-P-F", "SS", 2, 10}, &DBSection::I, 41.10e6, 0.01e6},
                                   {Beam, {"Timber-soft", "S-P-F", "No.1", 8, 12}, &DBSection::CFbCanada, 1.1, 1e-6},
                                   {Column, {"Hollow steel", "350W", "Square", 4, 4}, &DBSection::A, 1230, 0.1},
                                   // 5 layers of 35 mm, 1 m wide; E is 11700 MPa
                                   // along and 9000 / 30 MPa across the panel
                                   {Slab, {"CLT", "S-P-F", "E1", 12, 6.875f}, &DBSection::EI, 4.166e12, 0.001e12},
                               });
}

TEST(InstalledMaterials, SouthernPineHasValuesByWidth) {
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

// The strengths of a grade at one size.
struct Strengths {
  std::string name;
  std::array<float, 7> values;
};

Strengths StrengthsOf(const GradeEntry& entry, const SectionEntry& section) {
  const GradeEntry& grade = entry.ForSizeClass(section.sizeClass);
  return {grade.name,
          {grade.Fb * section.CFb, grade.Ft * section.CFt, grade.Fc * section.CFc, grade.Fv, grade.Fcp, grade.E,
           grade.E05}};
}

// If a strength in a database is wrong, a grade is usually stronger than the next better one of its list.
TEST(InstalledMaterials, NoGradeIsStrongerThanTheNextBetterOne) {
  const std::vector<std::vector<std::string>> orders{{"Clear Struct.", "SS", "No.1 & Btr", "No.1", "No.2", "No.3"},
                                                     {"SS", "No.1/No.2", "No.3/Stud"},
                                                     {"SS", "No. 1", "No.2", "No.3/Stud"},
                                                     {"Dense SS", "SS", "Non-Den. SS", "No.1 Non-Dense"},
                                                     {"No.1 Dense", "No. 1", "No.1 Non-Dense", "No.2 Non-Dense"},
                                                     {"No.2 Dense", "No.2", "No.2 Non-Dense"},
                                                     {"Construction", "Standard", "Utility"}};
  int compared = 0;
  const auto compare = [&](const SpeciesEntry& species, const GradeEntry& above, const GradeEntry& below) {
    for (const WidthEntry& width : above.GetWidths())
      for (const SectionEntry& section : width.sections) {
        const WidthEntry* same = below.FindWidth(width.nominal);
        const SectionEntry* other = same ? same->FindSectionByNominalDepth(section.nominalD) : nullptr;
        if (!other) continue;
        const Strengths more = StrengthsOf(above, section), less = StrengthsOf(below, *other);
        for (size_t i = 0; i < more.values.size(); ++i)
          EXPECT_GE(more.values[i] * 1.00001f, less.values[i])
              << species.name << ": " << more.name << ", " << less.name << ", " << section.nominalD << ", value " << i;
        ++compared;
      }
  };
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope scope(region);
    const WLMaterialData catalogue = LoadCountry();
    for (const DatabaseType list : {Beam, Joist, Column, Wall})
      for (const MaterialEntry* material : catalogue.GetMaterialsInOrder(list))
        for (const SpeciesEntry& species : material->GetSpecies())
          for (const auto& order : orders) {
            const GradeEntry* above = nullptr;
            for (const std::string& name : order)
              if (const GradeEntry* grade = species.FindGrade(name)) {
                if (above) compare(species, *above, *grade);
                above = grade;
              }
          }
  }
  EXPECT_GT(compared, 10000);
}

// 1650f-1.5E means a bending value of 1650 psi and a modulus of 1.5 million psi. In Canada,
// specified strengths are 2.1 times as high.
TEST(InstalledMaterials, MachineGradesAreAsStrongAsTheirNamesSay) {
  for (const auto& [region, share, unit] :
       {std::tuple{REGION::USA, 1.0, 1.0}, std::tuple{REGION::Canada, 2.1, 0.006894757}}) {
    const RegionScope scope(region);
    const WLMaterialData catalogue = LoadCountry();
    int grades = 0;
    for (const SpeciesEntry& species : catalogue.GetMaterials(Beam)->at("MSR")->GetSpecies())
      for (const GradeEntry& grade : species.grades) {
        int bending = 0;
        double modulus = 0;
        const size_t dash = grade.name.find('-');
        if (std::sscanf(grade.name.c_str(), "%d", &bending) != 1) continue;  // no strength in a name like M-12
        ASSERT_EQ(std::sscanf(grade.name.c_str() + dash, "-%lfE", &modulus), 1) << grade.name;
        EXPECT_NEAR(grade.Fb / (bending * share * unit), 1, 0.005) << grade.name;
        EXPECT_NEAR(grade.E / (modulus * 1e6 * unit), 1, grade.name == "1500Fb-1.4E" ? 0.06 : 0.006) << grade.name;
        ++grades;
      }
    EXPECT_GT(grades, 20);
  }
}

// Concept files refer to wood by the numbers of its species and grade, so new species and
// grades must come after the existing ones.
TEST(InstalledMaterials, KeepTheSpeciesAndGradeNumbersThatFilesContain) {
  struct Numbered {
    REGION region;
    DatabaseType list;
    const char *material, *species;
    int speciesNumber;
    const char* lastGrade;
    int gradeNumber;
  };
  constexpr Numbered cases[] = {
      {REGION::USA, Beam, "Lumber-soft", "D.Fir-L", 0, "Utility", 8},
      {REGION::USA, Beam, "Lumber-soft", "Hem-Fir(N)", 17, "Utility", 8},
      {REGION::USA, Beam, "Timber-soft", "Southern Pine", 3, "No.2", 2},
      {REGION::USA, Joist, "MSR", "Southern Pine", 3, "2400f-2.0E", 9},
      {REGION::USA, Beam, "Glulam", "Western Species", 0, "26F-V2", 28},
      {REGION::USA, Beam, "Glulam", "Southern Pine", 1, "30F-E2", 19},
      {REGION::USA, Column, "Glulam axial", "Southern Pine", 1, "50 SP", 3},
      {REGION::USA, Joist, "I-joists PRI", "Perf. rated", 0, "PRI-90", 7},
      {REGION::USA, Slab, "CLT", "E. Softwoods", 2, "E3", 0},
      {REGION::Canada, Beam, "Lumber-soft", "Northern", 3, "Standard", 4},
      {REGION::Canada, Beam, "Timber-soft", "Northern", 3, "No.2", 4},
      {REGION::Canada, Joist, "MSR", "S-P-F", 0, "M-26", 35},
      {REGION::Canada, Beam, "Glulam", "D.Fir-L", 0, "18t-E", 4},
      {REGION::Canada, Beam, "Glulam", "Hem-Fir", 2, "24f-EX", 1},
      {REGION::Canada, Column, "Glulam", "Spruce-Pine", 1, "12c-E", 3},
      {REGION::Canada, Slab, "CLT", "Hem-Fir", 3, "E5", 0},
  };
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const RegionScope country(region);
    const WLMaterialData catalogue = LoadCountry();
    for (const Numbered& c : cases) {
      if (c.region != region) continue;
      SCOPED_TRACE(std::string(c.material) + ", " + c.species);
      const GradeEntry* grade = catalogue.FindGradeOfMember(c.list, {c.material, c.species, c.lastGrade});
      ASSERT_TRUE(grade);
      EXPECT_EQ(grade->number, c.gradeNumber);
      for (const SpeciesEntry& species : catalogue.FindMaterialOfMember(c.list, {c.material})->GetSpecies())
        if (species.name == c.species) EXPECT_EQ(species.number, c.speciesNumber);
    }
  }
}

}  // namespace
