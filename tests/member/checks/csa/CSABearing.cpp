#include "member/checks/csa/Bearing.h"
#include "member/checks/csa/MaterialFactors.h"
#include "tests/member/design/CanadianDesign.h"

namespace {

class CSABearing : public CanadianDesign {
 protected:
  CSABearing() { Load({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)}); }
  void Load(std::initializer_list<float> spans, std::initializer_list<LOAD> loads) {
    Analyse(spans, loads);
    for (DesignSupport& support : run_.member.supports) support.bearing.type = SupportType::Wall;
  }
  bool Check() {
    candidate_.factors = ComputeCSAFactors(run_.member.service, candidate_);
    CSAPrepareSupports(run_);
    results_ = {};
    return CSACheckBearing(run_, candidate_, results_);
  }
  const BearingResults::Support& At(int support) const { return results_.bearing.supports[support]; }
};

// A reaction of 2900 N on a member 38 mm wide, which resists 0.8 x 5.3 x 38 = 161.1 N per mm of
// bearing length, needs a length of 18 mm.
TEST_F(CSABearing, RequiredLength) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(At(0).requiredLength, 18, 0.01f);
  EXPECT_EQ(At(0).durationFactor, 1);
  run_.member.supports[0].bearing.givenLength = 15;
  EXPECT_FALSE(Check());
  EXPECT_NEAR(At(0).ratio, 1.2f, 0.001f);
  run_.member.supports[0].bearing.givenLength = 0;
  run_.member.service.dryService = false;  // wet service factor KScp 0.67
  Check();
  EXPECT_NEAR(At(0).requiredLength, 18 / 0.67f, 0.01f);
}

// The size factor KZcp is 1.15 at most, for members at least twice as wide as a lamination is thick (O86 7.5.9.3). One
// maker has it for all widths.
TEST_F(CSABearing, SizeFactorOfGlulam) {
  candidate_.material.materialType = MaterialType::Glulam;
  for (const ProductCode product : {ProductCode::None, ProductCode::PemroseGlulam})
    for (const float width : {38.0f, 57.0f, 80.0f}) {
      candidate_.material.productCode = product;
      candidate_.section.b = width;
      Check();
      const bool own = product == ProductCode::PemroseGlulam;
      EXPECT_NEAR(results_.bearing.sizeFactor, own || width > 76 ? 1.15f : width > 50 ? 1.075f : 1, 0.001f) << width;
    }
  run_.member.service.usage = Usage::FloorPanel;
  candidate_.material.productCode = ProductCode::None;
  Check();
  EXPECT_EQ(results_.bearing.sizeFactor, 1.15f);
}

// Dead load alone governs because it lasts: 1.4 D with KD 0.65, compared with 1.25 D + 1.5 L.
TEST_F(CSABearing, PermanentLoadAloneMayGovern) {
  Load({4000}, {Uniform(1), Uniform(0.1f, LoadCode::Live)});
  Check();
  EXPECT_EQ(At(0).entry, DeadAlone);
  EXPECT_NEAR(At(0).requiredLength, 2800 / 161.12f / 0.65f, 0.01f);
}

// Two spans of 1.2 m: the reaction of 2175 N at the middle support needs a bearing length of 13.5 mm, or 7.71 mm with
// the length of bearing factor KB. With spans of 3 m the moment is too high for KB.
TEST_F(CSABearing, LengthFactorAtAnInteriorSupport) {
  Load({1200, 1200}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(At(1).requiredLength, 13.5f / 1.75f, 0.02f);
  Load({3000, 3000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)});
  Check();
  EXPECT_NEAR(At(1).requiredLength, 5437.5f / 161.12f, 0.05f);
}

// The first support carries a live load directly above it, and a snow load on the tip of the cantilever. Each load
// needs about 49 mm of bearing, but the length is 44 mm. This is enough only with the length of bearing factor KB. KB
// needs an overhang of 97 mm, and doesn't apply if the load bends the member too much.
TEST_F(CSABearing, NoLengthFactorForCombinationsWithHighMoments) {
  const float given = 44, strength = 0.8f * 5.3f * 38 * given;
  for (const float overhang : {96.5f, 97.5f, 98.5f, 99.4f, 101.0f, 120.0f}) {
    SCOPED_TRACE(overhang);
    TestMember member({overhang, 3000}, {Point(3200, overhang, LoadCode::Live), Point(3000, 0, LoadCode::Snow)});
    member.beam.cantilevers = Cantilevers::First;
    Analyse(member);
    DesignBearing& bearing = run_.member.supports[1].bearing;
    bearing.type = SupportType::Wall;
    bearing.givenLength = given;
    bearing.pointLoadLength = BearingLength::PointNone;
    const float snow = 3000 * (1 + overhang / 3000), withLive = 1.5f * 3200 + snow, withSnow = 3200 + 1.5f * snow;
    const bool wood = overhang > 97;

    run_.member.mostBendingAtBearing = 0.5f;  // KB applies up to this ratio Mf/Mr, which neither load reaches
    EXPECT_EQ(Check(), wood);
    EXPECT_NEAR(At(1).ratio, withLive / strength / (wood ? 1 + 9.525f / given : 1), 0.001f);
    // The limit of 0.18 for Mf/Mr lies between the ratios of the combinations: 0.13 to 0.16 with the full live load,
    // and 0.19 to 0.24 with the full snow load.
    run_.member.mostBendingAtBearing = 0.18f;
    EXPECT_FALSE(Check());
    EXPECT_NEAR(At(1).ratio, (wood ? withSnow : withLive) / strength, 0.001f);
  }
}

// A reaction of 40 kN from three plies acts on a wall plate with a bearing strength of 5.3 MPa. The length of bearing
// factor KB is 1.072 for the plies' width of 114 mm. The size factor KZcp depends on the bearing length.
TEST_F(CSABearing, PlateUnderTheMember) {
  SetSection(38, 235, 3);
  candidate_.grade.Fcp = 7;
  Load({4000}, {Uniform(40 / 3.0f, LoadCode::Live)});
  DesignBearing& bearing = run_.member.supports[0].bearing;
  bearing.wood = Candidate();
  bearing.wood->material.materialType = MaterialType::Sawn;
  bearing.wood->grade.Fcp = 5.3f;
  bearing.wood->section.b = 38;
  bearing.wood->section.d = 140;
  Check();
  EXPECT_EQ(At(0).lengthGovernedBy, BearingGovernedBy::SupportingMember);
  EXPECT_NEAR(At(0).requiredLength, 68.8f, 0.1f);  // 77.2 mm without the size factor KZcp = 0.85 + 0.15 x 68.8 / 38
  EXPECT_NEAR(At(0).supportRatio, 1, 0.002f);
}

// A load of 18 kN directly above the support compresses the member between two bearings. 2/3 of the member's strength
// counts, on the mean length of both bearings.
TEST_F(CSABearing, LoadOnTopNearTheSupport) {
  struct Case {
    float above, length;
  };
  Load({4000}, {Point(12000, 100, LoadCode::Live)});
  for (const Case& c : {
           Case{BearingLength::PointSame, 167.6f}, Case{BearingLength::PointHalf, 223.4f},
           // Mean length of both bearings: (135.2 + 200) / 2 = 167.6.
           Case{BearingLength::PointContinuous, 111.7f}, Case{200, 135.2f},
           Case{BearingLength::PointNone, 108.9f},  // no bearing on top: only the reaction of 17.55 kN counts
       }) {
    run_.member.supports[0].bearing.pointLoadLength = c.above;
    EXPECT_TRUE(Check());
    EXPECT_NEAR(At(0).requiredLength, c.length, 0.1f) << c.above;
  }
}

// A wall that crosses the member near its support presses like a post. On a bearing of 100 mm, 2/3 of the strength of
// 161.1 N/mm counts, on the mean length of both bearings. A wall of twice that length needs no such check.
TEST_F(CSABearing, ShortLineLoadOnTopNearTheSupport) {
  for (const auto& [length, resistance] :
       {std::pair(50.0f, 8056.0f), {100.0f, 10741.0f}, {199.0f, 16058.0f}, {200.0f, 0.0f}}) {
    const float start = 200 - length / 2, end = 200 + length / 2;
    Load({4000}, {Partial(40, start, 200, LoadCode::Live), Partial(40, 200, end, LoadCode::Live)});
    run_.member.supports[0].bearing.givenLength = 100;
    Check();
    EXPECT_NEAR(At(0).nearSupport.resistance, resistance, 2) << length;
    EXPECT_NEAR(At(0).nearSupport.load, resistance > 0 ? 60 * length : 0, 2) << length;
  }
}

// A light floor load that overlaps or adjoins the wall doesn't spread the wall's load. The end of a floor load that was
// entered in pieces is no wall.
TEST_F(CSABearing, LongLoadsDoNotHideAWallNearTheSupport) {
  struct Case {
    const char* name;
    float wall, from, to;  // wall: line load from 130 to 270 mm
    float ratio;
  };
  for (const Case& c : {Case{"alone", 80, 1000, 3000, 1.30f},
                        {"within", 80, 0, 2000, 1.30f},
                        {"beside", 80, 270, 2000, 1.30f},
                        {"continued", 1.9f, 270, 2000, 0}}) {
    Load({4000}, {Partial(c.wall, 130, 270, LoadCode::Live), Partial(1, c.from, c.to, LoadCode::Live)});
    run_.member.supports[0].bearing.givenLength = 100;
    Check();
    EXPECT_NEAR(At(0).nearSupport.ratio, c.ratio, 0.005f) << c.name;
  }
}

// 30.6 kN from a wall of 300 mm press on a mean length of 285 mm with 2/3 of the strength, so the member needs a
// bearing of 270 mm. The reaction alone needs 180 mm, but on this length the member would fail.
TEST_F(CSABearing, UnknownLengthIsEnoughForWideWalls) {
  Load({4000}, {Partial(68, 50, 350, LoadCode::Live)});
  Check();
  const float found = At(0).requiredLength;
  EXPECT_NEAR(found, 270, 1);
  run_.member.supports[0].bearing.givenLength = found + 0.1f;
  EXPECT_TRUE(Check()) << found;
  run_.member.supports[0].bearing.givenLength = found - 5;
  EXPECT_FALSE(Check()) << found;
}

// A post and a wall of 50 mm stand near the support. The post's bearing is as long as that at the support, or half as
// long. The length that the results name is enough, and less isn't. No bearing is enough for a wall of 24 kN, which may
// press with 8.1 kN. A longer bearing of the post doesn't change that.
TEST_F(CSABearing, PostBesideAWallNearTheSupport) {
  for (const float above : {BearingLength::PointSame, BearingLength::PointHalf})
    for (const bool fits : {true, false}) {
      const float wall = fits ? 100 : 320;
      Load({4000}, {Partial(wall, 175, 225, LoadCode::Live), Point(8000, 100, LoadCode::Live)});
      DesignBearing& bearing = run_.member.supports[0].bearing;
      bearing.pointLoadLength = above;
      for (const float given : {0.0f, 60.0f, 1000.0f}) {
        bearing.givenLength = given;
        const bool passes = Check();
        EXPECT_EQ(passes, fits && given != 60) << given;
        if (!fits) continue;
        const float needed = At(0).requiredLength;
        bearing.givenLength = needed + 0.1f;
        EXPECT_TRUE(Check()) << needed;
        bearing.givenLength = needed - 1;
        EXPECT_FALSE(Check()) << needed;
      }
    }
}

TEST_F(CSABearing, MissingStrengthNeverPasses) {
  candidate_.grade.Fcp = 0;
  EXPECT_FALSE(Check());
}

}  // namespace
