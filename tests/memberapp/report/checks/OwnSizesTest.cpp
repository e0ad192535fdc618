// Tests that the first lines of a report say why a size of a user's own material has no strength, and what to do.
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

struct OwnSizes : ReportTest {
  OwnSizes() : ReportTest(REGION::USA) {}

  // Returns the report of a beam up to the line that says what to build.
  std::string GetFirstLines(const char* grade, float b, float d) {
    WBeam beam = Make<WBeam>("own", "D.Fir-L", grade, b, d);
    Span(beam, {0, 96}, 1);
    Line(beam, WMemberLoadType::Live, 20);
    const std::string report = Run(beam);
    return Squeezed(report.substr(0, report.find("Build:")));
  }
};

TEST_F(OwnSizes, AWidthBeyondTheListIsExplained) {
  AddMadeMaterial("own", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase&) {});
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Add this size to the list in Tabwright", GetFirstLines("Stud", 1.5f, 3));
  EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "Tabwright", GetFirstLines("Stud", 1.5f, 3.5f));
}

TEST_F(OwnSizes, AnEmptySizeClassIsExplained) {
  AddMadeMaterial("own", DatabaseType::Beam, "Timber-soft", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      DBGrade& posts = grade.records[0];
      posts = {.name = posts.name, .gradeKind = posts.gradeKind, .useFlags = posts.useFlags};
    });
  });
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Enter them in Tabwright", GetFirstLines("No.1", 5.5f, 5.5f));
}

// The first of the suggested sections is found in another way than the others.
TEST_F(OwnSizes, SuggestedSectionsHaveTheWarningsOfEnteredOnes) {
  AddMadeMaterial("own", DatabaseType::Beam, "LVL generic", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.CFb = 1;
    });
  });
  WBeam beam = Make<WBeam>("own", "LVL", "1.9E generic", 3.5f, 14);
  Span(beam, {0, 192}, 1);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  Line(beam, WMemberLoadType::Live, 450);
  const std::string warning = "WARNING: The materials database has a size factor of 1.00 for this section";
  EXPECT_PRED_FORMAT2(testing::IsSubstring, warning, Squeezed(Run(beam)));
  beam.ClearWidth();
  beam.data.depth = {};
  const std::string report = Squeezed(Run(beam));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "SUGGESTED SECTIONS", report);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, warning, report);
}

}  // namespace
