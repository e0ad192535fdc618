// Grades have strength only in the sizes in which they exist. The sizes are just below and just above each limit.
#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/results/WDesign.h"
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/TestedMember.h"
#include "tests/member/design/WholeMember.h"

namespace {

struct SizeCase {
  const char *material, *species, *grade;
  float b, d;
  const char* advice;  // words of the report if the grade doesn't exist in this size; null if it does
};

class GradeLimits : public WholeMember {
 protected:
  using WholeMember::WholeMember;

  // Designs a short beam under a light load, which every section of wood could carry.
  void Check(const SizeCase& c) {
    SCOPED_TRACE(testing::Message() << c.material << " " << c.species << " " << c.grade << " " << c.b << "x" << c.d);
    WBeam beam = Make<WBeam>(c.material, c.species, c.grade, c.b, c.d);
    Span(beam, {0, IsCanada() ? 1200.0f : 48}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Load(beam, WMemberLoadType::Live, WDistribution::Line, IsCanada() ? 0.05f : 0.5f);
    MErrorArray log;
    ASSERT_EQ(DesignMember(beam, settings_, log), DesignOutcome::Designed);
    EXPECT_EQ(beam.results.passed, c.advice == nullptr);
    std::string told;
    for (int i = 0; i < log.GetSize(); ++i) told += log[i]->GetErrorText();
    if (c.advice)
      EXPECT_NE(told.find(c.advice), std::string::npos) << told;
    else
      EXPECT_EQ(told, "");
  }
};
struct GradeLimitsInTheUS : GradeLimits {
  GradeLimitsInTheUS() : GradeLimits(REGION::USA, 3.5f) {}
};
struct GradeLimitsInCanada : GradeLimits {
  GradeLimitsInCanada() : GradeLimits(REGION::Canada, 89) {}
};

TEST_F(GradeLimitsInTheUS, AGradeHasStrengthOnlyInItsSizes) {
  const char *timber = "Choose the material Timber-soft", *lumber = "Choose the material Lumber-soft";
  for (const SizeCase& c : {
           SizeCase{"Lumber-soft", "D.Fir-L", "No.2", 4, 8, nullptr},  // lumber is up to 4 in thick
           {"Lumber-soft", "D.Fir-L", "No.2", 4.05f, 8, timber},
           {"Lumber-soft", "D.Fir-L", "No.2", 5.5f, 1.5f, nullptr},                   // a 2x6 laid flat
           {"Lumber-soft", "D.Fir-L", "No.2", 1.25f, 5.5f, "Choose a thicker size"},  // a board
           {"Lumber-soft", "D.Fir-L", "No.2", 5.5f, 5.5f, timber},
           {"Timber-soft", "D.Fir-L", "No.2", 4.5f, 4.5f, nullptr},  // a 5x5
           {"Timber-soft", "D.Fir-L", "No.2", 4.05f, 8, nullptr},
           {"Timber-soft", "D.Fir-L", "No.2", 4, 8, lumber},
           {"Timber-soft", "D.Fir-L", "No.2", 9.5f, 3.5f, lumber},
           {"Lumber-soft", "D.Fir-L", "Construction", 3.5f, 4, nullptr},  // light framing is up to 4 in wide
           {"Lumber-soft", "D.Fir-L", "Construction", 3.5f, 4.05f,
            "Choose a grade that exists in this size, such as No.2"},
           {"Lumber-soft", "D.Fir-L", "Standard", 1.5f, 5.5f, "No.2"},
           {"Lumber-soft", "D.Fir-L", "Utility", 1.5f, 5.5f, "No.2"},
           {"Lumber-soft", "D.Fir-L", "Utility", 1.5f, 3.5f, nullptr},
           {"MSR", "D.Fir-L", "1650f-1.5E", 2, 8, nullptr},  // machine-graded lumber is up to 2 in thick
           {"MSR", "D.Fir-L", "1650f-1.5E", 2.05f, 8, lumber},
           {"MSR", "D.Fir-L", "1650f-1.5E", 5.5f, 8, timber},
           {"Lumber-soft", "Western Cedars", "No.2", 5.5f, 7.5f, "timbers of Western Cedars"},
           {"Lumber-soft", "Redwood", "No.2", 3.5f, 7.5f, nullptr},
           {"Lumber-soft", "Redwood", "No.2", 5.5f, 7.5f, "timbers of Redwood"},
           {"Lumber-soft", "Baldcypress", "No.2", 5.5f, 5.5f, "timbers of Baldcypress"},
       })
    Check(c);
}

// Typed sizes within a millimetre of a listed one count as the listed one.
TEST_F(GradeLimitsInCanada, AGradeHasStrengthOnlyInItsSizes) {
  const char *timber = "Choose the material Timber-soft", *lumber = "Choose the material Lumber-soft";
  for (const SizeCase& c : {
           SizeCase{"Lumber-soft", "S-P-F", "No.1/No.2", 113, 184, nullptr},  // timbers begin with 114 mm
           {"Lumber-soft", "S-P-F", "No.1/No.2", 114, 184, timber},
           {"Timber-soft", "S-P-F", "No.2", 114, 184, nullptr},
           {"Timber-soft", "S-P-F", "No.2", 113, 184, lumber},
           {"Lumber-soft", "S-P-F", "No.1/No.2", 36, 184, "Choose a thicker size"},
           {"Lumber-soft", "S-P-F", "Construction", 38, 89, nullptr},
           {"Lumber-soft", "S-P-F", "Construction", 38, 92, "such as No.1/No.2"},
           {"MSR", "S-P-F", "1650Fb-1.5E", 38, 184, nullptr},
           {"MSR", "S-P-F", "1650Fb-1.5E", 41, 184, lumber},
           {"MSR", "S-P-F", "1650Fb-1.5E", 36, 184, "Choose a thicker size"},
       })
    Check(c);
}

// Users can add sections to a list in Tabwright. They don't change which grades the list contains.
TEST_F(GradeLimitsInTheUS, SectionsOfUsersAreLimitedToo) {
  const auto add = [](const char* name, const char* installed, float b, float d) {
    AddMadeMaterial(name, DatabaseType::Beam, installed, DatabaseType::Beam, [&](MaterialDatabase& database) {
      ChangeEveryGrade(database, [&](DatabaseGrade& grade) {
        DBSection own = grade.sections.front();
        own.b = own.nominalB = b;
        own.d = own.nominalD = d;
        grade.sections.insert(grade.sections.begin(), own);
      });
    });
  };
  add("Own lumber", "Lumber-soft", 5.5f, 7.5f);
  add("Own timber", "Timber-soft", 3.5f, 7.5f);
  add("Own boards", "Lumber-soft", 1, 5.5f);
  Check({"Own lumber", "D.Fir-L", "No.2", 5.5f, 7.5f, "Choose the material Timber-soft"});
  Check({"Own timber", "D.Fir-L", "No.2", 3.5f, 7.5f, "Choose the material"});
  Check({"Own boards", "D.Fir-L", "No.2", 1, 5.5f, nullptr});
  WBeam listed = Make<WBeam>("Own timber", "D.Fir-L", "No.2", 7.5f, 7.5f);
  Span(listed, {0, 48}, 1);
  Load(listed, WMemberLoadType::Live, WDistribution::Line, 0.5f);
  MErrorArray log;
  DesignMember(listed, settings_, log);
  EXPECT_TRUE(listed.results.passed);
}

// Glulam of table 5A has its strength from four laminations on: 1.5 in thick, or 1-3/8 in for southern pine.
TEST_F(GradeLimitsInTheUS, GlulamHasAtLeastFourLaminations) {
  for (const auto& [species, grade, depth, passes] : {std::tuple("Western Species", "24F-V4", 6.0f, true),
                                                      {"Western Species", "24F-V4", 5.9f, false},
                                                      {"Southern Pine", "24F-V3", 5.5f, true},
                                                      {"Southern Pine", "24F-V3", 5.4f, false}})
    Check({"Glulam", species, grade, 5.125f, depth, passes ? nullptr : "must be at least 4 lamination widths"});
}

// A section of 12 x 5.125 in lies on its side, as 5.125 x 12 in turned by 90 degrees does, and has eight laminations.
// Fb for loads on the edges of the laminations is 1450 psi. A width of 5.9 in only has three.
TEST_F(GradeLimitsInTheUS, LaminationsOnTheirSideAreCountedAlongTheWidth) {
  WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-V4", 12, 5.125f);
  Span(beam, {0, 96}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  Load(beam, WMemberLoadType::Live, WDistribution::Line, 20);
  settings_.analysis.ManualSelfWeight = true;
  MErrorArray log;
  ASSERT_EQ(DesignMember(beam, settings_, log), DesignOutcome::Designed);
  EXPECT_TRUE(beam.results.passed);
  const float stress = 20 * 96 * 96 / 8.0f / (12 * 5.125f * 5.125f / 6);
  EXPECT_NEAR(beam.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio, stress / 1450, 0.002f);

  Check({"Glulam", "Western Species", "24F-V4", 5.9f, 3.125f, "counted along its width"});
}

// A stud of 7-1/4 in has the values of grade No.3.
TEST_F(GradeLimitsInTheUS, WideStudsHaveTheValuesOfNo3) {
  const auto ratioOf = [&](const char* grade, float depth) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", grade, 1.5f, depth);
    Span(beam, {0, 48}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Load(beam, WMemberLoadType::Live, WDistribution::Line, 5);
    MErrorArray log;
    DesignMember(beam, settings_, log);
    return beam.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio;
  };
  EXPECT_FLOAT_EQ(ratioOf("Stud", 7.25f), ratioOf("No.3", 7.25f));
  EXPECT_NE(ratioOf("Stud", 5.5f), ratioOf("No.3", 5.5f));
}

using enum WMemberLoadType;
using SizedInTheUS = TestedInTheUS;
using SizedInCanada = TestedInCanada;

// Without a size factor, the moment resistance is Mr = 0.9 x 15.3 x 50 166 N-mm.
TEST_F(SizedInCanada, LightFramingHasNoSizeFactor) {
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "S-P-F", "Construction", 38, 89), 1500);
  Line(beam, Live, 1);
  const MemberDesignData results = Design(beam);
  EXPECT_NEAR(results.bending.sign[0].resistance, 0.691e6, 0.001e6);
  EXPECT_FLOAT_EQ(results.shear.sizeFactor, 1);
  WColumn hanger = Make<WColumn>("Lumber-soft", "S-P-F", "Standard", 38, 89);
  Span(hanger, {0, 1500}, 1);
  Axial(hanger, Live, -3000);
  EXPECT_NEAR(Design(hanger).axial.resistance, 0.9 * 3.5 * 38 * 89, 1);
}

TEST_F(SizedInTheUS, ATypedSizeHasTheFactorsOfTheSameListedSize) {
  DesignRun run;
  run.catalogue = &GetMaterialData();
  const auto factorsOf = [&](Candidate candidate, const DBSection& section) {
    candidate.section = section;
    const ServiceConditions service{.orientationAngle = 90, .dryService = false};
    const ModificationFactors f = ComputeTQRAdjustmentFactors(service, candidate, run);
    return std::array{f.SizeFactorFb, f.SizeFactorFbWeak, f.SizeFactorFt,
                      f.SizeFactorFc, f.FlatUseFactor,    f.WetServiceFb};
  };
  int compared = 0;
  for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(DatabaseType::Column))
    for (const SpeciesEntry& species : material->GetSpecies())
      for (const GradeEntry& grade : species.grades) {
        Candidate candidate;
        candidate.material = *material;
        candidate.species = species;
        candidate.grade = grade;
        if (!candidate.IsLumber()) continue;
        for (const WidthEntry& width : grade.GetWidths())
          for (const SectionEntry& section : width.sections) {
            ASSERT_EQ(factorsOf(candidate, SectionEntry::Custom(section.b, section.d, false)),
                      factorsOf(candidate, section))
                << species.name << ' ' << grade.name << ' ' << section.b << " x " << section.d;
            ++compared;
          }
      }
  EXPECT_GT(compared, 1000);
}

TEST_F(SizedInTheUS, WideStudGradeHasTheStrengthOfNo3) {
  const auto resistance = [&](const char* grade) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", grade, 1.5f, 7.25f), 96);
    Line(beam, Live, 3);
    return Design(beam).bending.sign[0].resistance;
  };
  EXPECT_NEAR(resistance("Stud"), 525 * 1.2 * 13.14, 2);
  EXPECT_FLOAT_EQ(resistance("Stud"), resistance("No.3"));
}

// Southern Pine timbers have one set of values, which doesn't apply to lumber.
TEST_F(SizedInTheUS, SouthernPineTimbersHaveASingleSizeClass) {
  const auto classOf = [&](const char* species, float b) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", species, "No.1", b, 11.5f), 120);
    Line(beam, Dead, 20);
    return Design(beam).sizeClass;
  };
  EXPECT_EQ(classOf("D.Fir-L", 5.5f), CustomSizeClass::BeamsAndStringers);
  EXPECT_EQ(classOf("Southern Pine", 5.5f), CustomSizeClass::None);
  EXPECT_EQ(classOf("Southern Pine", 3), CustomSizeClass::TooSmallForTimber);
}

TEST_F(SizedInTheUS, ATypedSizeIsRefusedForGlulamOfListedSizes) {
  AddMadeMaterial("Stock glulam", DatabaseType::Beam, "Glulam", DatabaseType::Beam,
                  [](MaterialDatabase& database) { database.material.productCode = ProductCode::Glulam10; });
  const auto design = [&](const char* material, float d) {
    WBeam beam = BracedBeam(Make<WBeam>(material, "Western Species", "24F-V4", 5.125f, d), 120);
    Line(beam, Dead, 20);
    return DesignMember(beam, settings_, log_);
  };
  EXPECT_EQ(design("Glulam", 12.7f), DesignOutcome::Designed);
  EXPECT_EQ(design("Stock glulam", 12), DesignOutcome::Designed);
  EXPECT_EQ(design("Stock glulam", 12.7f), DesignOutcome::Refused);
  EXPECT_TRUE(Logged("no custom sizes"));
}

// No.1 has an Fc of 1000 psi for posts and timbers, and 925 psi for beams and stringers.
TEST_F(SizedInTheUS, TypedTimbersFollowTheSettingForBeamGrades) {
  settings_.gravity.UseBeamStringerGrade = true;
  for (const float side : {7.5f, 7.0f}) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", side, side);
    Span(post, {0, 96}, 1);
    Axial(post, Dead, 8000);
    EXPECT_FLOAT_EQ(Design(post).reference.compression, 925) << side;
  }
}

}  // namespace
