#include <gtest/gtest.h>

#include <cmath>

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
  EXPECT_EQ(SteelTube(Tube(SteelShape::Rectangular, 76, 159, 4, 0)).AxialClass(), 1) << "35.75 t";
  EXPECT_EQ(SteelTube(Tube(SteelShape::Rectangular, 76, 160, 4, 0)).AxialClass(), 4) << "36 t";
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

// Lateral-torsional buckling, S16 13.6: Mu is the elastic buckling moment, and Mp the plastic moment of 100 kNm. Up to
// a ratio Mu / Mp of 0.67 the nominal resistance is Mu, then 1.15 Mp (1 - 0.28 Mp / Mu), and at most Mp.
TEST(CSASteel, TubesTurnOver) {
  Candidate beam = Tube(SteelShape::Rectangular, 102, 203, 8, 4000);
  beam.section.I = 2e7f;
  beam.section.Iy = 1e6f;
  beam.section.J = 2e6f;
  beam.section.Zx = 1e8f / 350;
  beam.section.Mrx = 0.9e8f;
  const struct {
    float ratio, moment;
  } cases[] = {{0.2f, 0.2f}, {0.66f, 0.66f}, {0.8f, 0.7475f}, {1.2f, 0.8817f}, {2, 0.989f}, {2.4f, 1}};
  for (const auto& [ratio, moment] : cases) {
    const double length = 3.14159265 / (ratio * 1e8) * std::sqrt(200000.0 * 1e6 * 77000 * 2e6);
    EXPECT_NEAR(SteelTube(beam).ResistMoment(SectionAxis::Strong, 0, static_cast<float>(length)), 0.9e8f * moment, 5e4f)
        << "Mu / Mp = " << ratio;
  }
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
  // An effective length may be beyond the list if the unsupported one isn't: 50 x (3500 / 7000)^2 = 12.5.
  EXPECT_NEAR(ResistMomentOfSteelBeam(beam, 3500, 3500), 50, 0.01f);
  EXPECT_NEAR(ResistMomentOfSteelBeam(beam, 2000, 7000), 12.5f, 0.01f);
  EXPECT_EQ(ResistMomentOfSteelBeam(beam, 3600, 7000), 0);
}

}  // namespace
