#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/csa/Steel.h"

namespace {

Candidate Tube(SteelShape shape, float b, float d, float t, float A) {
  Candidate tube;
  tube.material.materialType = MaterialType::Steel;
  tube.grade.gradeKind = static_cast<int>(shape);
  tube.grade.steelFy = 350;
  tube.section.b = b;
  tube.section.d = d;
  tube.section.wallT = t;
  tube.section.A = A;
  return tube;
}

// The flat width of a wall is the outer size less 4 times the thickness t. Under axial force, walls with a flat width
// above 670 / sqrt(350) = 35.81 t are of class 4.
TEST(CSASteel, ClassesAndResistances) {
  RegionScope canada(REGION::Canada);
  const Candidate compact = Tube(SteelShape::Square, 100, 100, 5, 2000);
  EXPECT_NEAR(SteelTube(compact).ResistCompression(75), 376063, 50);
  EXPECT_NEAR(SteelTube(compact).ResistTension(), 630000, 1);
  const Candidate thin = Tube(SteelShape::Rectangular, 76, 203, 4, 2100);  // flat width 187 mm, or 46.75 t
  EXPECT_EQ(SteelTube(thin).AxialClass(), 4);
  EXPECT_NEAR(SteelTube(thin).SquashLoad(), 0.9f * 350 * (2100 - 2 * 4 * (187 - 143.25f)), 100);
  EXPECT_EQ(SteelTube(thin).SectionClass(SectionAxis::Strong, 0), 1);
  EXPECT_EQ(SteelTube(thin).SectionClass(SectionAxis::Weak, 0), 4);  // about the weak axis, the long wall is a flange
  // The diameter is 50 times the thickness of the wall. Class 2 ends at a ratio of 51.4.
  const Candidate pipe = Tube(SteelShape::Round, 200, 200, 4, 2463);
  EXPECT_EQ(SteelTube(pipe).SectionClass(SectionAxis::Strong, 0), 2);
  EXPECT_NEAR(SteelTube(pipe).ResistShear(SectionAxis::Strong), 256000, 200);
}

TEST(CSASteel, BeamsByUnsupportedLength) {
  DBSection beam;
  beam.Mr = 100;
  beam.luMin = 1200;
  beam.mrAtLu = {0, 0, 94, 80, 70, 0, 50};  // moments at unsupported lengths of 1500, 2000, 2500 and 3500 mm
  struct Case {
    float length, moment;
  };
  for (const Case& c : {Case{0, 100}, Case{1200, 100}, Case{1350, 97}, Case{1500, 94}, Case{1750, 87}, Case{2500, 70},
                        Case{2600, 0}, Case{3200, 50}, Case{30000, 0}})
    EXPECT_NEAR(ResistMomentOfSteelBeam(beam, c.length), c.moment, 0.01f) << c.length;
}

}  // namespace
