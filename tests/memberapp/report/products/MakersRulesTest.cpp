// Tests that each option of a maker's edition, and each product with its own rule, changes the
// expected value as a calculation by hand does.
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "member/checks/csa/Steel.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;
using Options = CustomerOptions;
using Found = const MemberDesignData&;

class MakersRules : public ReportTest {
 public:
  explicit MakersRules(REGION region) : ReportTest(region) { settings.analysis.ManualSelfWeight = 1; }
  void TestBody() override {}

  Found Check(WMember& member, float span) {
    Span(member, {0, span}, 1);
    Line(member, Live, IsUSA() ? 60 : 1);
    Run(member);
    return *member.data.product.GetDesignResults(WDesignResults::Governing);
  }

  float SizeFactorOfNarrowLaminations() {
    WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 215, 760);
    beam.data.laminationWidth = 108;
    beam.data.useMemberWidth = false;
    return Check(beam, 9100).bending.sign[0].volumeFactor;
  }
  float WeakAxisStrengthOfGlulam() {
    AddMadeMaterial("Own", DatabaseType::Column, "Glulam", DatabaseType::Column, [](MaterialDatabase& database) {
      ChangeEveryGrade(database, [](DatabaseGrade& grade) {
        DBGrade& values = grade.records.front();
        values.Fby = 20, values.Fvy = 1.5f, values.E2 = 12000;
      });
    });
    WColumn column = Make<WColumn>("Own", "D.Fir-L", "24f-EX", 175, 228);
    column.column->loadedFace = LoadedFace::Depth;
    return Check(column, 3000).reference.axes[1].bending[0];
  }
  float WeakAxisStressOfTurnedLVL() {
    WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 5.5f);
    beam.data.orientationAngle = 90;
    beam.data.loadSharing = LoadSharing::None;
    const BendingResults::Sign& bending = Check(beam, 48).bending.sign[0];
    return bending.resistanceWeak / bending.sectionModulusWeak / 2400;
  }
  float ShearStressOfStrongGlulam() {
    WBeam beam = MakeStrongGlulam();
    return Check(beam, 240).shear.allowableStress;
  }
  float ModulusOfStrongGlulam() {
    WBeam beam = MakeStrongGlulam();
    return Check(beam, 240).reference.axes[0].modulus;
  }
  float FactorOfOpenEdgeJoints() {
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-1.8E", 5.125f, 12);
    beam.data.nonEdgeBonded = true;
    return Check(beam, 120).reference.axes[1].factors.GlulamFactors[ModificationFactors::NonEdgeBondedFactor];
  }
  float SystemFactorOfIJoist() {
    GetCustomer().repetitiveFactorOfIJoists = 1;
    AddMadeMaterial("Own", DatabaseType::Joist, IsUSA() ? "I-joists PRI" : "I-joist generic", DatabaseType::Joist,
                    [](MaterialDatabase& database) {
                      database.species.front().record.speciesGroup = 0;
                      if (GetCustomer().systemFactorByGrade)
                        database.material.fileVersion = 32;  // files of this version can contain the system factor
                      ChangeEveryGrade(database,
                                       [](DatabaseGrade& grade) { grade.records.front().systemFactor = 1.05f; });
                    });
    WJoist joist = MakeIJoist("Own");
    joist.data.loadSharing = LoadSharing::Case1;
    Found found = Check(joist, IsUSA() ? 144 : 3600);
    return found.bending.sign[0].resistance / found.reference.momentResistance;
  }
  Found CheckMovingLoad() {
    settings.analysis.DesignForConcentratedLoad = 1;
    member_ = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(member_, {0, 144}, 1);
    WLoad* moving = Load(member_, ConcentratedLive, WDistribution::Line, 0);
    moving->SetFullLength(false);
    SetConcentratedLoad(member_, *moving, {2000, 30});
    Run(member_);
    return *member_.data.product.GetDesignResults(WDesignResults::Governing);
  }
  float DurationOfMovingLoad() { return CheckMovingLoad().bending.sign[0].durationFactor; }
  float ShearOfMovingLoad() { return CheckMovingLoad().shear.supportForce; }
  // Analyses a member that spans 144 in under 120 plf and has a round hole of 6 in, 55 in from the support.
  WAnalysis AnalyseWithHole(WMember& member) {
    Span(member, {0, 144}, 1);
    Line(member, Live, 120);
    Load(member, WebHole, WDistribution::RoundOpening, 6)->SetStart(55 + member.GetLeftOverhang());
    member.PlaceLoadsForAnalysis();
    return AnalyzeMember(member, {settings.gravity, settings.analysis});
  }
  static float CountPlacesAtHole(const WAnalysis& analysis) {
    std::vector<long> places;  // checked points: hundredths of an inch from the centre of the hole
    for (const auto& point : analysis.results[1].spans[0].moments)
      places.push_back(std::lround(100 * std::fabs(point.x - 55)));
    return static_cast<float>(std::ranges::count(places, 300) + std::ranges::count(places, 212));
  }
  float PlacesAtHoleOfJoist() {
    WJoist joist = MakeIJoist("I-joists PRI");
    return CountPlacesAtHole(AnalyseWithHole(joist));
  }
  float PlacesAtHoleOfMakersBeam() {
    GetCustomer().edition = OXRCustomer::Pemrose;
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-1.8E", 5.125f, 18);
    return CountPlacesAtHole(AnalyseWithHole(beam));
  }
  float ShearAtEdgeOfHole() {
    WJoist joist = MakeIJoist("I-joists PRI");
    const WAnalysis analysis = AnalyseWithHole(joist);
    float largest = 0;
    for (size_t entry = 1; entry < analysis.results.size(); ++entry)
      for (const auto& point : analysis.results[entry].spans[0].shear)
        if (std::fabs(point.x - 52) < 0.01f) largest = std::max(largest, point.value);
    return largest;
  }

 private:
  static WBeam MakeStrongGlulam() {
    AddMadeMaterial("KSW glulam", DatabaseType::Beam, "Glulam", DatabaseType::Beam, [](MaterialDatabase& database) {
      DBGrade& grade = database.species.front().grades.front().records.front();
      grade.name = "30F-E2", grade.E = 2.1e6f;
    });
    return Make<WBeam>("KSW glulam", "Western Species", "30F-E2", 5.125f, 24);
  }
  static WJoist MakeIJoist(const char* material) {
    WJoist joist = IsUSA() ? Make<WJoist>(material, "Perf. rated", "PRI-40", 2.5f, 11.875f)
                           : Make<WJoist>(material, "Generic", "Generic 40", 63.5f, 301.6f);
    joist.SetSpacing(IsUSA() ? 16 : 400);
    return joist;
  }

  WBeam member_;
};

TEST(MakersOptions, EachOptionChangesTheValueOfItsRule) {
  using enum REGION;
  using Rules = MakersRules;
  const struct {
    REGION region;
    bool Options::*option;
    float (Rules::*value)();
    float off, on;
  } cases[] = {
      // The size factor is (130 / b x 610 / 760)^0.1 with b = 108 or 215 mm.
      {Canada, &Options::glulamBendingByPlyWidth, &Rules::SizeFactorOfNarrowLaminations, 0.99656f, 0.93026f},
      {Canada, &Options::weakAxisOfCustomGlulam, &Rules::WeakAxisStrengthOfGlulam, 10,
       20},  // bending strength in MPa: 10 as lumber No.1/No.2, and 20 with the option, as glulam
      // The size factor (12 / 5.5)^0.111 doesn't apply to the weak axis, with or without the option.
      {USA, &Options::sizeFactorWithinFb, &Rules::WeakAxisStressOfTurnedLVL, 1, 1},
      // With the option, the shear strength is multiplied by (850 / (240 x 5.125))^0.2.
      {USA, &Options::ownGlulamShear, &Rules::ShearStressOfStrongGlulam, 265, 246.12f},
      {USA, &Options::glulamModulusByDepth, &Rules::ModulusOfStrongGlulam, 2.1e6f, 2.0e6f},
      {USA, &Options::noLayupsOfGlulam, &Rules::FactorOfOpenEdgeJoints, 0.5f, 1},
      {USA, &Options::systemFactorBySpecies, &Rules::SystemFactorOfIJoist, 1, 1.15f},
      {Canada, &Options::systemFactorBySpecies, &Rules::SystemFactorOfIJoist, 1, 1.1f},
      {USA, &Options::systemFactorByGrade, &Rules::SystemFactorOfIJoist, 1, 1.05f},
      {Canada, &Options::systemFactorByGrade, &Rules::SystemFactorOfIJoist, 1, 1.05f},
      {USA, &Options::shearShareOfConcentratedLoad, &Rules::ShearOfMovingLoad, 1611.1f,
       1895.4f},  // shear: 2000 lb x 116 / 144; with the option divided by 0.85
      // The number of points that are checked at a round hole: with the option its two edges.
      {USA, &Options::edgesOfRoundHoles, &Rules::PlacesAtHoleOfJoist, 0, 2},
      // With the option, two more points at 45 degrees are checked.
      {USA, &Options::ownRulesOfDryBeams, &Rules::PlacesAtHoleOfMakersBeam, 2, 4},
      {USA, &Options::partialLoadingAtHoles, &Rules::ShearAtEdgeOfHole, 200,
       293.89f},  // shear: 10 lb/in x (72 - 52) in; with the option 10 x 92² / (2 x 144) lb
  };
  for (const auto& each : cases)
    for (const bool on : {false, true}) {
      MakersRules rules(each.region);
      GetCustomer().*each.option = on;
      const float expected = on ? each.on : each.off;
      EXPECT_NEAR((rules.*each.value)(), expected, expected * 0.001f)
          << "case " << &each - cases << (on ? " on" : " off");
    }
}

struct USMakers : MakersRules {
  USMakers() : MakersRules(REGION::USA) {}
};
struct CanadianMakers : MakersRules {
  CanadianMakers() : MakersRules(REGION::Canada) {}
};

TEST_F(USMakers, TheDurationOfTheMovingLoadDependsOnTheEdition) {
  GetCustomer().concentratedLoadDuration = 1.25f;
  EXPECT_EQ(DurationOfMovingLoad(), 1.25f);
}

// An hour of fire removes 3.6 in of the width, which is 6.75 or 5.125 in. In this edition, 70 mm must remain.
TEST_F(USMakers, PemroseRequiresALeastWidthAfterAFire) {
  InitEdition(OXRCustomer::Pemrose, REGION::USA);
  for (const float width : {6.75f, 5.125f}) {
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-1.8E", width, 18);
    beam.data.fireDesign.exposedSides = 3;
    EXPECT_EQ(Check(beam, 120).fire.passed, width > 6);
  }
}

TEST_F(CanadianMakers, PemroseGlulamHasItsOwnBearingFactorAndFireDesignOfPlies) {
  InitEdition(OXRCustomer::Pemrose, REGION::Canada);
  settings.gravity.FireMethod = 1;
  WBeam thin = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 44, 304),
        plies = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456, 2);
  EXPECT_EQ(Check(thin, 3000).bearing.sizeFactor, 1.15f);
  plies.data.fireDesign.exposedSides = 3;
  Found burnt = Check(plies, 3000);
  EXPECT_TRUE(burnt.fire.passed);
  EXPECT_NEAR(burnt.fire.residualWidth, 260 - 2 * 49, 0.01f);
}

// The database has a size factor of (12 in / d)^0.2 for each listed section. With a typed depth of 500 mm, the makers'
// products must have the same factor, (304.8 / 500)^0.2. Other products have (305 / 500)^(1/9).
TEST_F(CanadianMakers, TypedCompositeLumberHasTheSizeFactorOfListedSections) {
  using enum ProductCode;
  for (const auto& [product, factor] : {std::pair(PernholmSCL, 0.9058f), {SCL24, 0.9058f}, {CustomSCL, 0.9466f}}) {
    const std::string name = Format("SCL %d", static_cast<int>(product));
    AddMadeMaterial(name.c_str(), DatabaseType::Beam, "LVL generic", DatabaseType::Beam,
                    [&](MaterialDatabase& database) {
                      database.material.productCode = product;
                      database.material.custom = false;  // a user's own list would count for every product
                      for (DBSection& section : database.species.front().grades.front().sections)
                        section.CFbCanada = std::pow(304.8f / section.d, 0.2f);
                    });
    WBeam beam = Make<WBeam>(name.c_str(), "LVL", "1.9E generic", 89, 500);
    EXPECT_NEAR(Check(beam, 3000).bending.sizeFactor, factor, 0.0005f) << name;
  }
}

// The listed sections have a size factor of 1 up to a depth of 12 in, and (12 / d)^0.2
// beyond. Typed depths must have the same.
TEST_F(USMakers, DeepTypedCompositeLumberHasTheSizeFactorOfListedSections) {
  AddMadeMaterial("No gain", DatabaseType::Beam, "LVL generic", DatabaseType::Beam, [](MaterialDatabase& database) {
    for (DBSection& section : database.species.front().grades.front().sections)
      section.CFb = std::min(1.0f, std::pow(12 / section.d, 0.2f));
  });
  for (const auto& [depth, factor] : {std::pair(22.5f, 0.8819f), {8.0f, 1.0f}}) {
    WBeam beam = Make<WBeam>("No gain", "LVL", "1.9E generic", 3.5f, depth);
    EXPECT_NEAR(Check(beam, 120).bending.sign[0].volumeFactor, factor, 0.0005f) << depth;
  }
}

// By O86-09, this maker's glulam 1.9E has a size factor of (304.8 / 760)^(1/9), which depends on the depth alone. The
// usual factor is 1.03 (0.215 x 9.1)^-0.18.
TEST_F(CanadianMakers, TheSizeFactorOfOneMakersGlulamDependedOnItsDepthBefore2014) {
  settings.gravity.O86Version = 2009;
  for (const auto& [species, factor] : {std::pair("1.9E", 0.9035f), {"2.0E", 0.9128f}}) {
    AddMadeMaterial(species, DatabaseType::Beam, "Glulam", DatabaseType::Beam, [&](MaterialDatabase& database) {
      database.material.productCode = ProductCode::Glulam16;
      database.species.front().record.name = species;
    });
    WBeam beam = Make<WBeam>(species, species, "24f-E", 215, 760);
    beam.data.useMemberWidth = true;
    EXPECT_NEAR(Check(beam, 9100).bending.sign[0].volumeFactor, factor, 0.0005f) << species;
  }
}

// The maker's glulam for framing, 1.75 in wide, of the installed grade.
struct PemroseFraming : USMakers {
  PemroseFraming() { InitEdition(OXRCustomer::Pemrose, REGION::USA); }

  template <class Member>
  Member MakeFraming(DatabaseType list, float depth) {
    AddMadeMaterial("Own", list, "Glulam", DatabaseType::Beam, [&](MaterialDatabase& database) {
      database.material.multiPly = 1;
      ChangeEveryGrade(database, [&](DatabaseGrade& grade) {
        grade.sections.resize(1);
        DBSection& section = grade.sections.front();
        section.b = section.nominalB = 1.75f;
        section.d = section.nominalD = depth;
        section.laminationThickness = 1.375f;
      });
    });
    Member member = Make<Member>("Own", "Western Species", "24F-1.8E", 1.75f, depth);
    member.SetSpacing(16);
    return member;
  }
  // Returns the fewest plies of the sections that a search with up to five plies lists, or 0 if it lists none.
  int FindFewestPlies(WMember member) {
    member.data.builtUpFastener = BuiltUpFastener::Nailed;
    member.data.plies = {1, 5};
    MErrorArray log;
    DesignMember(member, {settings.gravity, settings.analysis}, log);
    const WProduct* lightest = FindLightestProduct(member.results.candidates);
    return lightest ? lightest->plies : 0;
  }
};

// One ply resists M' = 2400 x 1.75 x 9.5² / 6 = 63 175 lb-in, without the repetitive member
// factor Cr. 60 plf on 12 ft cause 12 960 lb-in.
TEST_F(PemroseFraming, JoistsHaveAtMostTwoPliesInAFloorAndFourInARoof) {
  WJoist joist = MakeFraming<WJoist>(DatabaseType::Joist, 9.5f);
  joist.beam->topLateralSupport = LateralSupport::Continuous;
  EXPECT_NEAR(Check(joist, 144).bending.sign[0].ratio, 0.2051f, 0.0005f);
  Line(joist, Live, 480);  // one ply deflects 1.12 in under 540 plf, a little less with the floor; 0.4 are allowed
  joist.data.liveDeflectionLimit = 360;
  joist.data.totalDeflectionLimit = 180;
  EXPECT_EQ(FindFewestPlies(joist), 0);
  joist.data.usage = Usage::RoofJoist;
  EXPECT_EQ(FindFewestPlies(joist), 3);
}

// The stud is 8 ft high and braced by its wall: le/d = 17.45, Emin = 950 000 psi, FcE = 2563 psi, Fc = 1600 psi and
// CP = 0.8887. So one ply resists 13 686 lb.
TEST_F(PemroseFraming, StudsHaveTwoPliesAtMost) {
  WWallStud stud = MakeFraming<WWallStud>(DatabaseType::Wall, 5.5f);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 96}, 1);
  Axial(stud, Live, 20000);
  Run(stud);
  EXPECT_NEAR(stud.data.product.GetDesignResults(WDesignResults::Governing)->axial.resistance, 13686, 10);
  EXPECT_EQ(FindFewestPlies(stud), 2);
  Axial(stud, Live, 10000);
  EXPECT_EQ(FindFewestPlies(stud), 0);
}

// At a slenderness KL/r of 75.1 lambda is 1, so Cr = 0.9 A Fy / 2^(1/n). The exponent n is larger for
// stress-relieved tubes, which are of Class H.
TEST_F(CanadianMakers, StressRelievedTubesBuckleLater) {
  Candidate tube;
  tube.grade.steelFy = 350;
  tube.section.A = 1000;
  for (const auto& [name, part] : {std::pair("350W", 0.5961f),
                                   {"350W Class C", 0.5961f},
                                   {"350W Class H", 0.7339f},
                                   {"350WT class H", 0.7339f},
                                   {"Class C/Class H", 0.5961f},
                                   {"350 not Class H", 0.5961f},
                                   {"", 0.5961f}}) {
    tube.species.name = name;
    EXPECT_NEAR(SteelTube(tube).ResistCompression(75.098f) / 315000, part, 0.0005f) << name;
  }
}

TEST_F(CanadianMakers, TheReportSaysWhenATubeIsOfClassH) {
  AddMadeMaterial("Own", DatabaseType::Column, "Hollow steel", DatabaseType::Column,
                  [](MaterialDatabase& database) { database.species.front().record.name = "350W Class H"; });
  for (const bool own : {false, true}) {
    WColumn column =
        Make<WColumn>(own ? "Own" : "Hollow steel", own ? "350W Class H" : "350W", "Rectangular", 76.2f, 127);
    column.data.third = {6.4f, 6.4f};
    column.data.product.SetSectionBySize(6.4f, 127, false);
    Span(column, {0, 3500}, 1);
    Axial(column, Live, 80000);
    EXPECT_EQ(Run(column).find("n = 2.24") != std::string::npos, own);
  }
}

}  // namespace
