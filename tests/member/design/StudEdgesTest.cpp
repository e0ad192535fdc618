// Studs and posts whose design relies on braces on both sides.
#include "tests/member/design/WholeMember.h"

namespace {

struct StudCase {
  const char *material, *species, *grade;
  float b, d, wind;  // wind: line load on the stud
  bool sheathed, needsBoth;
};

class StudEdges : public WholeMember {
 protected:
  using WholeMember::WholeMember;

  void Check(const StudCase& c, float height, float axial) {
    SCOPED_TRACE(testing::Message() << c.material << " " << c.b << "x" << c.d << " " << c.sheathed);
    WWallStud stud = Make<WWallStud>(c.material, c.species, c.grade, c.b, c.d);
    stud.SetUsage(Usage::WallStud);
    Span(stud, {0, height}, 1);
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    stud.data.sheathedBothSides = c.sheathed;
    Axial(stud, WMemberLoadType::Dead, axial);
    Load(stud, WMemberLoadType::Wind, WDistribution::Line, c.wind);
    MErrorArray log;
    ASSERT_EQ(DesignMember(stud, settings_, log), DesignOutcome::Designed);
    EXPECT_TRUE(stud.results.passed);
    EXPECT_EQ(stud.GetCurrentDesign()->needsBothEdgesHeld, c.needsBoth);
  }
};
struct StudEdgesInTheUS : StudEdges {
  StudEdgesInTheUS() : StudEdges(REGION::USA, 3.5f) {}
};
struct StudEdgesInCanada : StudEdges {
  StudEdgesInCanada() : StudEdges(REGION::Canada, 89) {}
};

// A bare edge of 18 ft leaves a 2x12 about 15 % of its strength in bending. Lumber up to 2x10, which is 5 : 1 by
// nominal sizes, needs only one edge held (TQR 4.4.1.3).
TEST_F(StudEdgesInTheUS, AreReportedIfOneBareEdgeWouldFail) {
  for (const float sign : {1.0f, -1.0f})  // whichever edge is compressed
    for (const StudCase& c : {StudCase{"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 10, false, true},
                              {"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 10, true, false},
                              {"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 0.5f, false, false},
                              {"Lumber-soft", "D.Fir-L", "SS", 1.5f, 9.25f, 5, false, false},
                              {"Lumber-soft", "D.Fir-L", "SS", 1.5f, 11.25f, 5, false, true}})
      Check({c.material, c.species, c.grade, c.b, c.d, sign * c.wind, c.sheathed, c.needsBoth}, 216, 300);
}

// Girts hold only one edge of a post, while its other edge may be compressed. They are entered as a distance.
TEST_F(StudEdgesInTheUS, OfPostsWithGirtsAreReportedToo) {
  const float height = 216;
  for (const auto& [spacing, wind, needsBoth] : {std::tuple{24.0f, 10.0f, true},
                                                 {LateralSupport::Continuous, 10.0f, true},
                                                 {24.0f, 0.5f, false},
                                                 {108.0f, 0.5f, false}}) {
    WColumn post = Make<WColumn>("LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 3);
    Span(post, {0, height}, 1);
    post.column->widthLateralSupport = spacing;
    Axial(post, WMemberLoadType::Dead, 300);
    Load(post, WMemberLoadType::Wind, WDistribution::Line, 3 * wind);
    MErrorArray log;
    ASSERT_EQ(DesignMember(post, settings_, log), DesignOutcome::Designed);
    EXPECT_TRUE(post.results.passed);
    EXPECT_EQ(post.GetCurrentDesign()->needsBothEdgesHeld, needsBoth) << spacing << " " << wind;
  }
}

// O86 6.5.3.2: up to a ratio d/b of 4 the compressed edge may be free.
TEST_F(StudEdgesInCanada, AreReportedIfOneBareEdgeWouldFail) {
  for (const bool calculatesKL : {true, false}) {
    settings_.gravity.CalculateKL = calculatesKL;
    for (const StudCase& c : {StudCase{"Lumber-soft", "S-P-F", "No.1/No.2", 38, 140, 0.3f, false, false},
                              {"Lumber-soft", "S-P-F", "No.1/No.2", 38, 184, 0.6f, false, true}})
      Check(c, 4500, 1000);
  }
}

}  // namespace
