// Members whose strength is easily overestimated, with the values of the standard.
#include "member/api/IMembrixBeam.h"
#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/model/Membrane.h"
#include "member/model/WMemberArray.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "platform/core/Archive.h"
#include "tests/member/MadeMaterials.h"
#include "tests/member/MakersGlulam.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;

class Overrated : public WholeMember {
 protected:
  using WholeMember::WholeMember;

  MemberDesignData Design(WMember& member, int key = WDesignResults::Governing) {
    log_.RemoveAll();
    EXPECT_EQ(DesignMember(member, settings_, log_), DesignOutcome::Designed);
    const MemberDesignData* results = member.GetDesignResults(key);
    EXPECT_TRUE(results);
    return results ? *results : MemberDesignData();
  }
  MemberDesignData Burn(WMember& member, int sides, float minutes) {
    member.data.fireDesign.exposedSides = sides;
    member.data.fireDesign.requiredMinutes = minutes;
    return Design(member, WDesignResults::Fire);
  }
  WBeam BracedBeam(WBeam beam, float span) {
    Span(beam, {0, span}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    return beam;
  }
  // Returns a wide-flange beam by its name: a W310x45 has the depth 310 and the mass 45.
  static WBeam SteelBeam(float depth, float mass) {
    WBeam beam;
    EXPECT_TRUE(beam.SetMaterial("Steel") && beam.SetSpecies("350W") && beam.SetGrade("W shapes"));
    beam.SetWidth(depth, SizeForm::SteelMetric);
    beam.SetDepth(mass, SizeForm::SteelMetric);
    beam.data.width = {depth, depth};
    beam.data.depth = {mass, mass};
    return beam;
  }
  WColumn PanelWall(PanelOrientation outerLayers) {
    const float depth = IsCanada() ? 175 : 6.89f;
    WColumn wall;
    wall.data.databaseType = DatabaseType::WallSlab;
    wall.SetUsage(Usage::WallPanel);
    wall.data.product.ResetMaterial();
    wall.SetDefaultMaterial(DatabaseType::WallSlab);
    wall.SetDepth(depth, SizeForm::Actual);
    wall.data.depth = {depth, depth};
    wall.data.builtUpFastener = BuiltUpFastener::NoPlies;
    wall.data.outerLayerOrientation = outerLayers;
    Span(wall, {0, IsCanada() ? 3000.0f : 120}, 1);
    Axial(wall, Dead, 8000);
    return wall;
  }
  // Checks that a panel isn't stiffer if the database lacks its modulus across the outer layers. The design could take
  // the missing value for a panel without shear deflection.
  void ExpectOpenModuliToStiffenNoPanel() {
    const bool canada = IsCanada();
    const float depth = canada ? 175 : 6.89f, width = canada ? 1000 : 12;
    std::array<std::array<float, 2>, 2> ratios{};
    for (const int open : {0, 1}) {
      WBeam floor;
      WColumn wall = PanelWall(PanelOrientation::AlongSpan);
      floor.data.databaseType = DatabaseType::Slab;
      floor.SetUsage(Usage::FloorPanel);
      for (WMember* panel : std::initializer_list<WMember*>{&floor, &wall}) {
        const DatabaseType list = panel->data.databaseType;
        AddMadeMaterial("open", list, "CLT", list, [](MaterialDatabase& database) {
          ChangeEveryGrade(database, [](DatabaseGrade& each) { each.records[0].ET = each.records[0].E05 = 0; });
        });
        EXPECT_TRUE(panel->SetMaterial(open ? "open" : "CLT") && panel->SetSpecies(canada ? "S-P-F" : "E. Softwoods") &&
                    panel->SetGrade(canada ? "E1" : "E3"));
        EXPECT_TRUE(panel->SetWidth(width, SizeForm::Actual) && panel->SetDepth(depth, SizeForm::Actual));
        panel->data.width = {width, width};
        panel->data.depth = {depth, depth};
      }
      floor.data.builtUpFastener = BuiltUpFastener::NoPlies;
      floor.data.outerLayerOrientation = PanelOrientation::AlongSpan;
      Span(floor, {0, canada ? 3000.0f : 120}, 1);
      Line(floor, Live, canada ? 5 : 10);
      ratios[open] = {Design(floor).deflection.ratio, Design(wall).axial.ratio};
    }
    for (const int i : {0, 1}) {
      EXPECT_GT(ratios[0][i], 0.001f) << i;
      EXPECT_GE(ratios[1][i], 0.999f * ratios[0][i]) << i;
    }
  }
  // Checks that a fire on either face of a wall gives the same ratio. The load that bends the wall may act towards
  // either face. This is a side load if `pushed`, or else the axial load with its usual eccentricity.
  void ExpectWallToBurnAlikeFromEitherFace() {
    for (const bool pushed : {false, true}) {
      SCOPED_TRACE(pushed);
      std::array<float, 2> ratios{};
      for (const int face : {0, 1}) {
        WColumn wall = PanelWall(PanelOrientation::AlongSpan);
        wall.SetAxialLoadAutoFlags(!pushed, settings_.gravity);
        if (pushed) Line(wall, Live, IsCanada() ? 1 : 10);
        wall.data.fireDesign.exposed = {face == 0, face == 1, false, false};
        const CombinedResults found = Burn(wall, 1, 60).combined;
        ratios[face] = std::max(found.ratio, found.ratioEccentric);
      }
      EXPECT_GT(ratios[0], 0.01f);
      EXPECT_NEAR(ratios[1] / ratios[0], 1, 0.001f);
    }
  }
  // Checks that composite lumber has the same ratios if it was typed as lying flat, and if it was turned by 90 degrees.
  void ExpectFlatLumberToBeWeakHoweverEntered(float thickness, float width) {
    AddMadeMaterial("softer flat", DatabaseType::Beam, "LVL generic", DatabaseType::Beam,
                    [](MaterialDatabase& database) {
                      ChangeEveryGrade(database, [](DatabaseGrade& grade) { grade.records[0].E2 *= 0.7f; });
                    });
    std::array<MemberDesignData, 2> found;
    for (const bool turned : {false, true}) {
      WBeam shelf = BracedBeam(
          Make<WBeam>("softer flat", "LVL", "1.9E generic", turned ? thickness : width, turned ? width : thickness),
          40 * thickness);
      shelf.data.orientationAngle = turned ? 90 : 0;
      Line(shelf, Live, IsCanada() ? 1 : 10);
      found[turned] = Design(shelf);
    }
    EXPECT_NEAR(found[0].bending.sign[0].ratio / found[1].bending.sign[0].ratio, 1, 0.005f);
    EXPECT_NEAR(found[0].shear.ratio / std::max(found[1].shear.ratio, found[1].shear.ratioCombined), 1, 0.005f);
    EXPECT_NEAR(found[0].deflection.ratio / found[1].deflection.ratio, 1, 0.005f);
  }
  // Checks that glulam that was typed as lying flat isn't stronger than the listed section turned by 90 degrees.
  void ExpectFlatGlulamToBeWeakHoweverEntered(const char* species, const char* grade, float width, float depth) {
    std::array<MemberDesignData, 2> found;
    for (const bool turned : {false, true}) {
      WBeam beam =
          BracedBeam(Make<WBeam>("Glulam", species, grade, turned ? width : depth, turned ? depth : width), 20 * width);
      beam.data.orientationAngle = turned ? 90 : 0;
      Line(beam, Live, IsCanada() ? 1 : 10);
      found[turned] = Design(beam);
    }
    for (const auto& [flat, listed] : {std::pair(found[0].bending.sign[0].ratio, found[1].bending.sign[0].ratio),
                                       {found[0].deflection.ratio, found[1].deflection.ratio}}) {
      EXPECT_GT(flat / listed, 0.99f);
      EXPECT_LT(flat / listed, 1.2f);
    }
  }
  // Checks that an oblique purlin deflects as the parts of the load about its two axes make it, over one and two spans.
  void ExpectPurlinToDeflectAboutBothAxes(const char* material, const char* species, const char* grade, float b,
                                          float d) {
    constexpr float angle = 20, radians = 0.349066f;
    for (const int spans : {1, 2}) {
      SCOPED_TRACE(Format("%s, %d spans", material, spans));
      const auto deflect = [&](float turn) {
        WBeam purlin = Make<WBeam>(material, species, grade, b, d);
        Span(purlin, {0, 8 * d, 16 * d}, spans);
        purlin.data.orientationAngle = turn;
        Line(purlin, Live, 1);
        return std::fabs(Design(purlin).deflection.worst[LiveDeflection].value);
      };
      const float both = std::hypot(std::cos(radians) * deflect(0), std::sin(radians) * deflect(90));
      EXPECT_GT(deflect(angle), 0.995f * both);
      EXPECT_LT(deflect(angle), 1.05f * both);
    }
  }
  static WLoad* Line(WMember& member, WMemberLoadType type, float magnitude) {
    return Load(member, type, WDistribution::Line, magnitude);
  }
  static void StandOn(WSupportingMember& support, SupportType type, const char* material, const char* species,
                      const char* grade) {
    support.SetSupportType(type);
    EXPECT_TRUE(support.SetMaterial(material) && support.SetSpecies(species) && support.SetGrade(grade));
  }
  static std::unique_ptr<WMember> StoreAndRead(const WMember& member) {
    WMemberArray stored, read;
    stored.Add(member.Clone());
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    SerializeMembers(out, stored);
    CArchive in(std::as_const(bytes));
    SerializeMembers(in, read);
    return read[0]->Clone();
  }
  bool Logged(const char* words) const {
    for (int i = 0; i < log_.GetSize(); ++i)
      if (log_[i]->GetErrorText().find(words) != std::string::npos) return true;
    return false;
  }

  MErrorArray log_;
};

struct OverratedInTheUS : Overrated {
  OverratedInTheUS() : Overrated(REGION::USA, 3.5f) {}
};
struct OverratedInCanada : Overrated {
  OverratedInCanada() : Overrated(REGION::Canada, 89) {}
};

// The volume factor is that of the section before the fire, (21/40 x 12/36 x 5.125/8.75)^0.1.
TEST_F(OverratedInTheUS, InAFireTheVolumeFactorIsThatOfTheOriginalSize) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 36), 480);
  Line(girder, Dead, 20);
  EXPECT_NEAR(Burn(girder, 3, 120).bending.sign[0].volumeFactor, 0.796f, 0.001f);
}

// The fire leaves 131 x 288 mm of the beam. Its moment resistance is 15.8 x 1.5 x 1.15 x 1.811e6 N-mm, with a size
// factor of 1.0. The size factor of the column is KZcg = 0.68 (0.315 x 0.38 x 4)^-0.13.
TEST_F(OverratedInCanada, InAFireTheSizeFactorsAreThoseOfTheOriginalSize) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 241, 343), 5000);
  Line(beam, Dead, 5);
  const MemberDesignData burnt = Burn(beam, 3, 60);
  EXPECT_NEAR(burnt.bending.sign[0].resistance, 49.4e6, 0.1e6);
  EXPECT_FLOAT_EQ(burnt.shear.sizeFactor, 1);

  WColumn column = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 315, 380);
  Span(column, {0, 4000}, 1);
  Axial(column, Dead, 300000);
  EXPECT_NEAR(Burn(column, 4, 60).axial.sizeFactor, 0.7483f, 0.001f);
}

// By the rules of O86 6.5.3.2, timber of 191 x 394 mm needs no lateral support. But an hour of fire leaves 81 x 339 mm,
// which needs it. So the stability factor KL counts in a fire even if the user has chosen these rules. The slenderness
// is CB = (1.92 x 8000 x 339)^0.5 / 81 = 28.2.
TEST_F(OverratedInCanada, RulesForBracingDontCoverTheSectionAfterAFire) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 191, 394), 8000);
  Line(beam, Live, 2);
  const auto getKL = [&](bool calculate, float support) {
    settings_.gravity.CalculateKL = calculate;
    beam.beam->topLateralSupport = support;
    return Burn(beam, 3, 60).bending.sign[0].stabilityFactor;
  };
  const float calculated = getKL(true, LateralSupport::AtSupports);
  EXPECT_NEAR(calculated, 0.36f, 0.01f);
  EXPECT_EQ(getKL(false, LateralSupport::AtSupports), calculated);
  EXPECT_EQ(getKL(false, LateralSupport::Continuous), 1);
}

// Dead load and roof live load are 300 lb/ft together, over 20 ft. With 200 lb/ft of live load from a floor, the
// load in a fire is 100 + 0.75 x 400 lb/ft.
TEST_F(OverratedInTheUS, RoofLiveLoadActsInAFire) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 100 / 12.0f);
  Line(girder, RoofLive, 200 / 12.0f);
  EXPECT_NEAR(Burn(girder, 3, 60).bending.sign[0].moment, 180000, 100);
  Line(girder, Live, 200 / 12.0f);
  EXPECT_NEAR(Burn(girder, 3, 60).bending.sign[0].moment, 240000, 100);
}

// TQR 2.3.2: the load duration factor for impact is 1.6 for treated wood, instead of 2. M' = 2400 x 1.6 x 0.85 x S.
TEST_F(OverratedInTheUS, AFireRetardantLimitsTheFactorForImpact) {
  for (const bool said : {true, false}) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 5.125f, 12), 120);
    Line(girder, Impact, 50);
    girder.data.fireRetardantFactor = 0.85f;
    girder.data.useFireRetardantFactor = said;
    const auto bending = Design(girder).bending.sign[0];
    EXPECT_NEAR(bending.resistance, 2400 * 1.6f * 0.85f * 123, 1000) << said;
  }
}

// Wood in wet service is usually treated with preservatives, which limit the factor in the same way. Cedar isn't.
TEST_F(OverratedInTheUS, WetServiceLimitsTheFactorForImpact) {
  for (const auto& [species, isDry, factor] :
       {std::tuple{"Southern Pine", true, 2.0f}, {"Southern Pine", false, 1.6f}, {"Alaska Cedar", false, 2.0f}}) {
    WBeam girder = BracedBeam(Make<WBeam>("Lumber-soft", species, "No.2", 3.5f, 11.25f), 120);
    girder.data.dryService[0] = isDry;
    Line(girder, Impact, 50);
    EXPECT_EQ(Design(girder).bending.sign[0].durationFactor, factor) << species << isDry;
  }
}

// Two spans of 4 m carry 1.25 + 1.5 x 3 + 2 = 7.75 N/mm on one and 3.25 N/mm on the other. The moment over the support
// is 11.0e6 N-mm, and the reaction at the end of the loaded span is 12 750 N.
TEST_F(OverratedInCanada, PatternLoadsAreCombinedWithTheCompanionLoad) {
  WBeam beam = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 191, 292);
  Span(beam, {0, 4000, 8000}, 2);
  Line(beam, Dead, 1);
  Line(beam, Live, 3)->SetPatternFlag(true);
  Line(beam, Snow, 2);
  settings_.gravity.NBCversion = 2020;
  EXPECT_NEAR(Design(beam).bending.sign[0].moment, 12750.0 * 12750 / (2 * 7.75), 0.02e6);
}

// Without a size factor, the moment resistance is Mr = 0.9 x 15.3 x 50 166 N-mm.
TEST_F(OverratedInCanada, LightFramingHasNoSizeFactor) {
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

TEST_F(OverratedInTheUS, ATypedSizeHasTheFactorsOfTheSameListedSize) {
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

TEST_F(OverratedInTheUS, WideStudGradeHasTheStrengthOfNo3) {
  const auto resistance = [&](const char* grade) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", grade, 1.5f, 7.25f), 96);
    Line(beam, Live, 3);
    return Design(beam).bending.sign[0].resistance;
  };
  EXPECT_NEAR(resistance("Stud"), 525 * 1.2 * 13.14, 2);
  EXPECT_FLOAT_EQ(resistance("Stud"), resistance("No.3"));
}

TEST_F(OverratedInCanada, TheIncreasedVibrationSpanNeedsTwoSpansAndEndsAt8m) {
  const auto limit = [&](float depth, float length, const std::vector<float>& supports) {
    IMembrixBeam floor;
    floor.SetUp({.kind = "FLOOR PANEL",
                 .material = "CLT",
                 .species = "S-P-F",
                 .grade = "E1",
                 .depth = depth,
                 .vibrationIncrease = true});
    floor.SetSupports(length, supports);
    floor.SetAreaLoad(1.9f, 1000, Live);
    EXPECT_TRUE(floor.Design(log_));
    return floor.GetMember().GetDesignResults(WDesignResults::Governing)->vibration.limit;
  };
  const float single = limit(175, 5, {0, 5});
  EXPECT_FLOAT_EQ(limit(175, 10, {0, 5, 10}), 1.2f * single);
  EXPECT_FLOAT_EQ(limit(175, 6, {0, 5}), single) << "a cantilever";
  EXPECT_GT(1.2f * limit(315, 5, {0, 5}), 8000);
  EXPECT_FLOAT_EQ(limit(315, 10, {0, 5, 10}), 8000);
}

// The database contains the shear constant K in millions of newtons. A K of 21.97 is 4.94e6 lb.
TEST_F(OverratedInCanada, TheShearConstantOfIJoistsIsInNewtons) {
  EXPECT_NEAR(Make<WJoist>("I-joist generic", "Generic", "Generic 20", 38.1f, 241.3f).GetSection()->K, 21.97f, 0.01f);
}

// `Mr`: moment resistance from the steel handbook in kN.m, for a beam that is braced at its supports and at midspan,
// with the unbraced length `unbraced`.
TEST_F(OverratedInCanada, SteelBeamsAgreeWithTheHandbook) {
  struct Case {
    float depth, mass, unbraced, Mr;
  };
  for (const Case& c :
       {Case{610, 82, 4500, 364}, {610, 82, 12000, 83.4f}, {360, 147, 7000, 773}, {360, 147, 16000, 467}}) {
    WBeam beam = SteelBeam(c.depth, c.mass);
    Span(beam, {0, 2 * c.unbraced}, 1);
    beam.beam->topLateralSupport = c.unbraced;
    Line(beam, Live, 1);
    EXPECT_NEAR(Design(beam).bending.sign[0].resistance / 1e6, c.Mr, 0.005 * c.Mr);
    EXPECT_EQ(StoreAndRead(beam)->GetSection(), beam.GetSection());
    WProduct copy;
    copy.SetFrom(beam.data.databaseType, beam.data.product);
    EXPECT_EQ(copy.GetSection(), beam.GetSection());
  }
}

// Loads on the top flange make a beam buckle sooner if this flange is free between the supports. By S16 13.6 the
// unsupported length of 6 m then counts as 7.2 m for a single span, and as 8.4 m for other beams. The moments
// are 0.9 times the elastic critical moments of a W310x45 at 6, 7.2 and 8.4 m.
TEST_F(OverratedInCanada, LoadsOnAFreeTopFlangeMakeSteelBeamsBuckleSooner) {
  const auto resistance = [&](int spans, float load, float topSupport) {
    WBeam beam = SteelBeam(310, 45);
    Span(beam, {0, 6000, 12000}, spans);
    for (const auto& at : beam.data.supportingMembers) at->support.laterallySupported = true;
    beam.beam->topLateralSupport = topSupport;
    Line(beam, Live, load);
    return Design(beam).bending.sign[load < 0].resistance / 1e6;
  };
  EXPECT_NEAR(resistance(1, 1, LateralSupport::AtSupports), 76.4f, 0.3f);
  EXPECT_NEAR(resistance(1, 1, 6000), 76.4f, 0.3f);
  EXPECT_NEAR(resistance(2, 1, LateralSupport::AtSupports), 62.5f, 0.3f);
  EXPECT_NEAR(resistance(1, -5, LateralSupport::AtSupports), 98.2f, 0.3f);  // uplift pulls the top flange back
  EXPECT_NEAR(resistance(1, 1, 3000), 200.1f, 0.3f);                        // a brace at midspan
  settings_.gravity.LuZeroMoment = true;                                    // points of zero moment don't brace steel
  EXPECT_NEAR(resistance(2, 1, LateralSupport::AtSupports), 62.5f, 0.3f);
}

// Nothing holds the bottom flange of a cantilever at its free end. So an unsupported length of 3 m counts as 9 m, or as
// 7.5 m if the top flange is held. Braces of the bottom flange don't help if the top flange is free. Between two
// cantilevers of 1.2 m, the bottom flange buckles over 6 + 1.2 m. The moments are 0.9 times the elastic critical
// moments of a W310x45 at these lengths.
TEST_F(OverratedInCanada, SteelCantileversBuckleAtTheirFreeEnd) {
  const auto resistance = [&](float topSupport, float bottomSupport, float second = 0) {
    WBeam beam = SteelBeam(310, 45);
    if (second > 0)
      Span(beam, {0, 1200, 7200, 7200 + second}, 3, Cantilevers::Both);
    else
      Span(beam, {0, 3000, 6000}, 2, Cantilevers::Last);
    beam.beam->topLateralSupport = topSupport;
    beam.beam->bottomLateralSupport = bottomSupport;
    Line(beam, Live, 1);
    return Design(beam).bending.sign[1].resistance / 1e6;
  };
  EXPECT_NEAR(resistance(LateralSupport::AtSupports, LateralSupport::AtSupports), 57.3f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports), 72.4f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, 1200), 200.1f, 0.3f);  // as for 3 m
  EXPECT_NEAR(resistance(LateralSupport::AtSupports, LateralSupport::Continuous), 57.3f, 0.3f);
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports, 1200), 76.4f, 0.3f);
  // The moment of a cantilever of 0.9 m is 0.5625 times as great: 6 + 0.5625 x 1.2 m.
  EXPECT_NEAR(resistance(LateralSupport::Continuous, LateralSupport::AtSupports, 900), 84.6f, 0.3f);
}

// Only the first support holds the bottom flange, so the overhang counts as 25 m long. The section lists its resistance
// up to 20 m, but a beam with a load this small must not fail for that.
TEST_F(OverratedInCanada, SteelBeamsOfTwoSpansMayHaveAnOverhang) {
  WBeam beam = SteelBeam(310, 45);
  Span(beam, {0, 4500, 9000, 10000}, 3, Cantilevers::Last);
  for (int i = 0; i < 3; ++i) beam.GetSupportAt(i)->support.laterallySupported = i == 0;
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  beam.beam->bottomLateralSupport = LateralSupport::AtSupports;
  Line(beam, Live, 1);
  EXPECT_LT(Design(beam).bending.sign[1].ratio, 0.5f);
}

TEST_F(OverratedInTheUS, AWallPanelOnItsCrossLayersHasTheirStrength) {
  WColumn along = PanelWall(PanelOrientation::AlongSpan), across = PanelWall(PanelOrientation::AcrossSpan);
  EXPECT_FLOAT_EQ(Design(along).axial.fcStar, 0.9f * 1800);
  EXPECT_FLOAT_EQ(Design(across).axial.fcStar, 0.9f * 650);
}

TEST_F(OverratedInTheUS, FireOnAWallPanelAddsToTheEccentricityOfItsLoad) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  const float centred = Burn(wall, 1, 60).combined.eccentricMoment;
  wall.SetAxialLoadEccentricity(2);
  EXPECT_NEAR(Burn(wall, 1, 60).combined.eccentricMoment - centred, 8000 * 2, 1);
}

// After an hour of fire, three of the five layers of the wall are left. Their
// centroid is 35 mm from the middle of the wall.
TEST_F(OverratedInCanada, FireOnAWallPanelMakesACentredLoadEccentric) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  settings_.analysis.ManualSelfWeight = true;
  const MemberDesignData burnt = Burn(wall, 1, 60);
  EXPECT_NEAR(std::fabs(burnt.combined.moment), 8000 * 35, 100);
  EXPECT_GT(burnt.combined.ratio, burnt.axial.ratio);
}

// The plate resists 425 psi x 1.5 x 5.5 in = 3506 lb, and 1.25 times as much if it continues on both sides of the stud.
TEST_F(OverratedInTheUS, APlateOfTheStudsOwnWoodIsChecked) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
  Span(stud, {0, 96}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 8000);
  WSupportingMember& plate = *stud.GetSupportAt(0);
  plate.SetSupportType(SupportType::Wall);
  plate.support.sameAsWallStud = true;
  const float helped = Design(stud).bearing.supports[0].supportCapacity;
  EXPECT_FALSE(stud.results.passed);
  plate.support.bearingAtEnd = 1;
  EXPECT_NEAR(Design(stud).bearing.supports[0].supportCapacity, 3506, 1);
  EXPECT_GT(helped, 3507);
}

// The search tries several species. A 2x6 plate fails under 8000 lb with each of them.
TEST_F(OverratedInTheUS, APlateHasTheSpeciesOfTheStudThatASearchTries) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
  Span(stud, {0, 96}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 8000);
  stud.data.product.ResetSpecies();
  EXPECT_EQ(DesignMember(stud, settings_, log_), DesignOutcome::Designed) << "on steel";
  stud.GetSupportAt(0)->SetSupportType(SupportType::Wall);
  stud.GetSupportAt(0)->support.sameAsWallStud = true;
  stud.GetSupportAt(0)->support.bearingAtEnd = 1;
  EXPECT_EQ(DesignMember(stud, settings_, log_), DesignOutcome::NoSection);
}

// The bearing factor of the beam below a joist is KB = (38 + 9.525) / 38 = 1.25.
// It is 1 if that beam ends under the joist.
TEST_F(OverratedInCanada, NoBearingFactorAtTheEndOfASupportingBeam) {
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3000);
  Line(beam, Live, 1);
  for (const auto& support : beam.data.supportingMembers) {
    support->SetSupportType(SupportType::Beam);
    ASSERT_TRUE(support->SetMaterial("Lumber-soft") && support->SetSpecies("S-P-F") && support->SetGrade("No.1/No.2"));
  }
  beam.GetSupportAt(1)->support.bearingAtEnd = 1;
  const auto supports = Design(beam).bearing.supports;
  EXPECT_NEAR(supports[1].supportRatio / supports[0].supportRatio, 1.25f, 0.002f);
}

// Cb = (Lb + 0.375) / Lb, where Lb is the side along the plate: 1.25 for 1.5 in, 1.068 for 5.5 in, and 1 from 6 in on.
TEST_F(OverratedInTheUS, TheBearingFactorOfAPlateFollowsTheColumnSideAlongItsGrain) {
  const struct {
    float depth, side, length, factor;
  } cases[] = {{5.5f, BearingLength::SupportWidth, 1.5f, 1.25f},
               {5.5f, BearingLength::SupportDepth, 5.5f, 1.068f},
               {7.25f, BearingLength::SupportDepth, 7.25f, 1}};
  for (const auto& each : cases) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, each.depth);
    Span(stud, {0, 96}, 1);
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(stud, Live, 2000);
    WSupportingMember& plate = *stud.GetSupportAt(0);
    plate.SetSupportType(SupportType::Wall);
    plate.support.sameAsWallStud = true;
    plate.SetBearingLength(each.side);
    const BearingResults::Support found = Design(stud).bearing.supports[0];
    EXPECT_FLOAT_EQ(found.length, each.length);
    EXPECT_NEAR(found.supportCapacity, 425 * 1.5f * each.depth * each.factor, 2);
  }
}

// The compressive strength of a timber column is the listed one, multiplied by 0.91 if wet. Lumber has 1350 psi,
// multiplied by a size factor: 1.15 for a 4x4 and 1.05 for a 4x8.
TEST_F(OverratedInTheUS, ASupportingColumnHasTheSizeFactorsOfItsOwnSection) {
  const struct {
    const char *material, *grade;
    float length;
    bool dry;
    float stress;
  } cases[] = {{"Timber-soft", "No.1", 3.5f, true, 1000},
               {"Timber-soft", "No.2", 5.5f, false, 700 * 0.91f},
               {"Lumber-soft", "No.2", 3.5f, true, 1350 * 1.15f},
               {"Lumber-soft", "No.2", 7.25f, true, 1350 * 1.05f}};
  for (const auto& each : cases) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    beam.data.dryService[0] = each.dry;
    Line(beam, Live, 20);
    StandOn(*beam.GetSupportAt(0), SupportType::Column, each.material, "D.Fir-L", each.grade);
    beam.GetSupportAt(0)->SetBearingLength(each.length);
    EXPECT_NEAR(Design(beam).bearing.supports[0].supportCapacity / (3.5f * each.length), each.stress, 0.5f);
  }
}

// Strengths across the grain: a CLT panel has 425 psi. LVL has 750 psi on its edge and 480 psi on its face.
TEST_F(OverratedInTheUS, WallPanelsAndPlatesBearOnTheirWeakerSide) {
  const struct {
    SupportType type;
    const char *material, *species, *grade;
    float stress;
  } cases[] = {{SupportType::WallPanel, "CLT", "S-P-F", "E1", 425},
               {SupportType::Beam, "LVL generic", "LVL", "1.9E generic", 750},
               {SupportType::Wall, "LVL generic", "LVL", "1.9E generic", 480}};
  for (const auto& each : cases) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 12), 120);
    Line(girder, Live, 20);
    StandOn(*girder.GetSupportAt(0), each.type, each.material, each.species, each.grade);
    EXPECT_NEAR(Design(girder).bearing.supports[0].supportCapacity / (6.75f * 3.5f), each.stress, 0.5f);
  }
}

// Braces at the top of this column prevent buckling in one direction only. In the other direction, the next
// brace is a storey higher: le/b = 192 / 5.5.
TEST_F(OverratedInTheUS, BracesMayBeFartherApartThanAColumnIsHigh) {
  WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
  Span(post, {0, 96}, 1);
  post.column->widthLateralSupport = 192;
  Axial(post, Live, 10000);
  EXPECT_NEAR(Design(post).axial.stabilityFactor, 0.354f, 0.002f);  // FcE = 0.822 x 584 500 / 34.9² = 394 psi
}

// Short plies that buckle separately resist more axial force than the whole column does, but they bend more. A dry
// column with such plies once had a worse ratio than a wet one.
TEST_F(OverratedInTheUS, ABuiltUpColumnIsNoStrongerWhenWet) {
  const auto ratio = [&](bool dry) {
    WColumn post = Make<WColumn>("Built-up", "Hem-Fir", "Utility", 1.5f, 2.5f, 3);
    Span(post, {0, 75}, 1);
    post.column->loadedFace = LoadedFace::Depth;
    post.column->widthLateralSupport = 24;
    post.data.dryService[0] = dry;
    Axial(post, Dead, 664);
    post.SetAxialLoadEccentricity(0.22f);
    return Design(post).combined.ratioEccentric;
  };
  EXPECT_GT(ratio(true), 0.1f);
  EXPECT_GE(ratio(false), ratio(true));
}

// Only plies that are fastened together resist lateral buckling as one wide section.
TEST_F(OverratedInTheUS, UnconnectedPliesBuckleSidewaysSeparately) {
  const auto bend = [&](BuiltUpFastener fastener, bool onePly) {
    settings_.gravity.BuiltupSinglePlyKL = onePly;
    WColumn post = Make<WColumn>("Built-up", "S-P-F", "No.2", 1.5f, 9.25f, 3);
    Span(post, {0, 120}, 1);
    post.data.builtUpFastener = fastener;
    Line(post, Wind, 20);
    return Design(post).bending.sign[0].ratio;
  };
  using enum BuiltUpFastener;
  EXPECT_GT(bend(Nailed, true), 1.5f * bend(Nailed, false));
  EXPECT_EQ(bend(NotConnected, false), bend(Nailed, true));
}

// TQR 3.10.4: the plate below a stud runs along the wall. A 2x6 that wind loads on its wide face bears on 5.5 in of it,
// so that the bearing area factor is (5.5 + 0.375) / 5.5.
TEST_F(OverratedInTheUS, AFlatStudBearsWithItsDepthAlongThePlate) {
  for (const auto& [face, alongPlate] : {std::pair{LoadedFace::Width, 1.5f}, {LoadedFace::Depth, 5.5f}}) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
    stud.SetUsage(Usage::WallStud);
    Span(stud, {0, 96}, 1);
    stud.column->loadedFace = face;
    WSupportingMember& base = *stud.GetSupportAt(0);
    base.SetSupportType(SupportType::Wall);
    base.SetBearingLength(BearingLength::SupportWidth);
    base.support.sameAsWallStud = true;
    Axial(stud, Dead, 1000);
    EXPECT_NEAR(Design(stud).bearing.supports[0].supportAreaFactor, (alongPlate + 0.375f) / alongPlate, 0.001f);
  }
}

// TQR 15.3.1: plies of a column that are thinner than 1-1/2 in count as not fastened.
TEST_F(OverratedInTheUS, ThinPliesOfAColumnBuckleSidewaysSeparately) {
  settings_.gravity.BuiltupSinglePlyKL = false;
  const auto bend = [&](BuiltUpFastener fastener) {
    WColumn post = Make<WColumn>("LVL generic", "LVL", "1.9E generic", 1.25f, 9.5f, 3);
    Span(post, {0, 192}, 1);
    post.column->widthLateralSupport = 48;
    post.data.builtUpFastener = fastener;
    Line(post, Wind, 20);
    return Design(post).bending.sign[0].ratio;
  };
  EXPECT_GT(bend(BuiltUpFastener::Nailed), 0.1f);
  EXPECT_EQ(bend(BuiltUpFastener::Nailed), bend(BuiltUpFastener::NotConnected));
}

// A wide timber on its side is the same beam as a deep one that stands upright.
TEST_F(OverratedInTheUS, LoadsNearASupportOfAMemberOnItsSide) {
  const auto shear = [&](float b, float d, float angle) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", b, d), 120);
    beam.data.orientationAngle = angle;
    settings_.analysis.ManualSelfWeight = true;
    Load(beam, Live, WDistribution::Point, 3000)->SetStart(3);
    const ShearResults found = Design(beam).shear;
    return std::hypot(found.force, found.forceWeak);
  };
  EXPECT_GE(shear(11.5f, 5.5f, 90), shear(5.5f, 11.5f, 0) - 1);
}

// If joists hang from the side of the beam, the shear at the support is 20 lb/in x 72 in. If the load acts on the top,
// the load within 13 in of each end doesn't count.
TEST_F(OverratedInTheUS, LoadsOnTheSideNearASupportAreNotReduced) {
  settings_.analysis.ManualSelfWeight = true;
  for (const auto& [side, shear] : {std::pair(WLoadOrientation::Front, 1440),
                                    {WLoadOrientation::Back, 1440},
                                    {WLoadOrientation::Transverse, 1180}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Built-up", "D.Fir-L", "No.2", 1.5f, 11.25f, 2), 144);
    Line(beam, Live, 20)->SetOrientation(side);
    EXPECT_NEAR(Design(beam).shear.force, shear, 1);
  }
}

// A wall across the beam, near its support, presses on a short part of it. It causes the same shear as a post, although
// it is a line load, and a light floor load acts on the same part of the beam.
TEST_F(OverratedInTheUS, AWallAcrossABeamCausesTheShearOfAPost) {
  settings_.analysis.ManualSelfWeight = true;
  const auto shear = [&](float thickness) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    WLoad* load = Load(beam, Live, thickness > 0 ? WDistribution::Line : WDistribution::Point, 3000);
    load->SetFullLength(false);
    load->SetStart(8 - thickness / 2);
    load->SetEnd(8 + thickness / 2);
    if (thickness > 0) load->SetMagnitudes(3000 / thickness);
    WLoad* floor = Load(beam, Live, WDistribution::Line, 1);
    floor->SetFullLength(false);
    floor->SetEnd(60);
    return Design(beam).shear.force;
  };
  const float ofPost = shear(0);
  EXPECT_GT(ofPost, 1000);
  for (const float thickness : {1.0f, 5.5f, 11.0f}) EXPECT_NEAR(shear(thickness), ofPost, 0.03f * ofPost) << thickness;
}

// A plank on its side is 3.5 in high, not 11.25 in. With a notch of 0.8 in it resists a shear of 180 x 0.9 x 2/3 x
// 39.375 x (2.7 / 3.5)³ lb. A notch may take up to a quarter of the height.
TEST_F(OverratedInTheUS, NotchesInAPlankOnItsSide) {
  const auto notched = [&](float depth) {
    WBeam plank = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 96);
    plank.data.orientationAngle = 90;
    Line(plank, Dead, 3);
    plank.SetEndNotches(depth, 1, NotchedEnds::Both, NotchKind::Bottom);
    return Design(plank);
  };
  EXPECT_NEAR(notched(0.8f).shear.resistanceWeak, 1952, 2);
  EXPECT_FALSE(notched(1).notch.accepted);
}

// A load near a support counts with x / d for shear, where x is its distance from the support. On a cantilever that is
// shorter than d, the design reduces the load slightly less.
TEST_F(OverratedInTheUS, ALoadOnAShortCantileverCountsByItsDistanceFromTheSupport) {
  const auto shear = [&](float cantilever) {
    WBeam beam = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 11.5f);
    Span(beam, {0, 120, 120 + cantilever}, 2, Cantilevers::Last);
    settings_.analysis.ManualSelfWeight = true;
    Load(beam, Live, WDistribution::Point, 3000)->SetStart(126);
    return Design(beam).shear;
  };
  const ShearResults onLong = shear(48), onShort = shear(12);
  EXPECT_NEAR(onLong.force, 3000 * 2.5f / 11.5f, 1);
  EXPECT_GE(onShort.force, onLong.force - 1);
  EXPECT_LT(onShort.force, 1000);
  EXPECT_NEAR(onShort.supportForce, 3000, 1);
}

// Checks 1 ft of a wall that is 5.125 in thick. Compression: fc = 325 psi, FcE = 0.822 x 845 600 /
// 23.41² = 1268 psi, Fc' = 1950 x 0.576 psi. Bending: 18 000 lb-in against M' = 1800 x 1.099 x 52.53
// lb-in. The ratio is 0.290² + 0.173 / (1 - 0.256).
TEST_F(OverratedInTheUS, AGlulamWallBendsAcrossItsThickness) {
  WColumn wall = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 5.125f, 15);
  wall.data.usage = Usage::WallPanel;
  Span(wall, {0, 120}, 1);
  wall.column->widthLateralSupport = LateralSupport::Continuous;
  settings_.analysis.ManualSelfWeight = true;
  Axial(wall, Live, 20000);
  Line(wall, Live, 10);
  const MemberDesignData found = Design(wall);
  EXPECT_NEAR(found.combined.ratio, 0.317f, 0.002f);
  EXPECT_FLOAT_EQ(found.bearing.supports[0].area, 5.125f * 12);
}

TEST_F(OverratedInTheUS, FireOnEitherFaceOfAWallPanelHasTheSameRatio) {
  ExpectWallToBurnAlikeFromEitherFace();
}
TEST_F(OverratedInCanada, FireOnEitherFaceOfAWallPanelHasTheSameRatio) {
  for (const int edition : {2014, 2019}) {
    SCOPED_TRACE(edition);
    settings_.gravity.O86Version = edition;
    ExpectWallToBurnAlikeFromEitherFace();
  }
}

// The shear strength is 285 psi on edge and 150 psi flat. A typed size of 11.875 x 1.75 in had that on edge.
TEST_F(OverratedInTheUS, CompositeLumberThatIsWiderThanDeepLiesFlat) {
  ExpectFlatLumberToBeWeakHoweverEntered(1.75f, 11.875f);
}
TEST_F(OverratedInCanada, CompositeLumberThatIsWiderThanDeepLiesFlat) {
  ExpectFlatLumberToBeWeakHoweverEntered(44.45f, 301.625f);
}

// Over two spans, shear causes a larger part of the deflection than over one. Composite lumber counted that of one, and
// deflected 18% too little.
TEST_F(OverratedInTheUS, ObliquePurlinsDeflectAboutBothAxes) {
  ExpectPurlinToDeflectAboutBothAxes("LVL generic", "LVL", "1.9E generic", 5.25f, 9.25f);
  ExpectPurlinToDeflectAboutBothAxes("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f);
}
TEST_F(OverratedInCanada, ObliquePurlinsDeflectAboutBothAxes) {
  ExpectPurlinToDeflectAboutBothAxes("LVL generic", "LVL", "1.9E generic", 133.35f, 234.95f);
  ExpectPurlinToDeflectAboutBothAxes("Glulam", "D.Fir-L", "24f-E", 130, 304);
}

// A glulam beam of 6.75 x 24 in that lies flat has 1450 psi in bending in place of 2400 psi. In Canada it has the
// strength of lumber.
TEST_F(OverratedInTheUS, GlulamThatIsTypedOnItsSideLiesFlat) {
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f, 24);
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f, 9);  // 8.75 in is a usual width
  ExpectFlatGlulamToBeWeakHoweverEntered("Western Species", "24F-1.8E", 6.75f,
                                         20);  // neither size has whole laminations
}
TEST_F(OverratedInCanada, GlulamThatIsTypedOnItsSideLiesFlat) {
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 130, 380);
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 175, 304);
  ExpectFlatGlulamToBeWeakHoweverEntered("D.Fir-L", "24f-E", 80, 266);  // 265 mm is a usual width
}

// Glulam that lies flat resists shear as lumber: 0.9 x 1.9 x 2/3 x 380 x 80 x KZv 1.7 = 58.9 kN, and 1.1 times as much
// if it was turned, since its laminations then count as a system. The rule for the total load gave it 1.4 times as much
// under a point load near a support. At a notch, ff is 0.5 MPa, as for lumber.
TEST_F(OverratedInCanada, GlulamThatLiesFlatResistsShearAsLumber) {
  settings_.analysis.ManualSelfWeight = true;
  for (const bool turned : {false, true}) {
    SCOPED_TRACE(turned);
    WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", turned ? 80 : 380, turned ? 380 : 80), 800);
    beam.data.orientationAngle = turned ? 90 : 0;
    Load(beam, Live, WDistribution::Point, 20000)->SetStart(44.5f + 160);  // from the end of the beam
    const MemberDesignData found = Design(beam);
    const ShearResults& whole = found.shear;
    EXPECT_EQ(found.bearing.sizeFactor, 1);  // it stands on the edges of its laminations
    EXPECT_NEAR(std::max(whole.ratio, whole.ratioCombined), 24000.0f / (turned ? 64807 : 58915), 0.001f);
    beam.SetEndNotches(15, 89, NotchedEnds::Both, NotchKind::Bottom);
    EXPECT_EQ(Design(beam).shear.notchRule.strength, 0.5f);
  }
}

// The bending strength Fby is 1600 psi for three laminations and 1300 psi for two. The user has to type the size for
// two laminations, since no listed section has so few.
TEST_F(OverratedInTheUS, AGlulamPostOfTwoLaminationsHasALowerStrength) {
  std::vector<float> strengths;
  for (const float depth : {4.5f, 3.0f}) {
    WColumn post = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 5.125f, depth);
    Span(post, {0, 60}, 1);
    post.column->loadedFace = LoadedFace::Depth;
    post.column->widthLateralSupport = post.column->depthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, 1000);
    Line(post, Live, 10);
    strengths.push_back(Design(post).combined.bendingStrength);
  }
  EXPECT_NEAR(strengths[0], 1600 * 1.099f, 5);
  EXPECT_LE(strengths[1], 1300 * 1.099f);
  EXPECT_GE(strengths[1], 1250 * 1.099f);
}

// Seven laminations are 10.5 in, which is near the usual width of 10.75 in. Such a post still stands upright, and
// doesn't have the lower strength of two or three laminations.
TEST_F(OverratedInTheUS, AGlulamPostOfSevenLaminationsStandsUpright) {
  std::vector<float> strengths;
  for (const float depth : {10.5f, 12.0f}) {
    WColumn post = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 3.5f, depth);
    Span(post, {0, 60}, 1);
    post.column->widthLateralSupport = post.column->depthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, 1000);
    Line(post, Live, 10);
    strengths.push_back(Design(post).combined.compressionStrength);
  }
  EXPECT_GT(strengths[0], 0);
  EXPECT_NEAR(strengths[0], strengths[1], 1);
}

// The live deflection is 5 x 60 x 360^4 / (384 x 1.8e6 x 7776) in. Impact is a part of the live load.
TEST_F(OverratedInTheUS, ImpactCausesTheSameDeflectionInBothDesignProcedures) {
  for (const DesignProcedure procedure : {DesignProcedure::ASD, DesignProcedure::LRFD}) {
    settings_.gravity.Procedure = procedure;
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 24), 360);
    Line(girder, Dead, 20);
    Line(girder, Live, 30);
    Line(girder, Impact, 30);
    EXPECT_NEAR(Design(girder).deflection.worst[LiveDeflection].value, -0.9375f, 0.001f);
    for (const WMemberLoadType roofLoad : {RoofLive, Snow}) {
      Line(girder, roofLoad, 1);
      EXPECT_NEAR(Design(girder).deflection.worst[LiveDeflection].value, -0.9375f, 0.001f);
    }
  }
}

// The strength of this bearing in a fire is that of the post, 425 psi x 1.67. The girder has more, 650 psi x 1.67.
TEST_F(OverratedInTheUS, InAFireABearingOnAPostHasThePerpendicularStrength) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  StandOn(*girder.GetSupportAt(0), SupportType::Column, "Lumber-soft", "S-P-F", "No.2");
  girder.GetSupportAt(0)->SetBearingLength(8);
  Burn(girder, 3, 60);
  const auto fire = Design(girder).bearing.supports[0].fire;
  EXPECT_NEAR(fire.capacity / (fire.length * fire.width), 425 * 1.67f, 0.5f);
}

// A girder that is upside down would resist only the 1850 psi of its top instead of 2400 psi.
TEST_F(OverratedInTheUS, ABeamThatIsUpsideDownIsRefused) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  for (const float angle : {91.0f, 180.0f, -30.0f}) {
    girder.data.orientationAngle = angle;
    log_.RemoveAll();
    ASSERT_EQ(DesignMember(girder, settings_, log_), DesignOutcome::Refused);
    EXPECT_NE(log_[0]->GetErrorText().find("between 0 and 90"), std::string::npos);
  }
}

// The bearing strength is 9.4 MPa for LVL on its edge, and 6 MPa on its face.
TEST_F(OverratedInCanada, WallPlatesBearOnTheirWeakerSide) {
  const auto stress = [&](SupportType type, const char* material, const char* species, const char* grade) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 304), 3000);
    Line(girder, Dead, 5);
    StandOn(*girder.GetSupportAt(0), type, material, species, grade);
    const BearingResults::Support found = Design(girder).bearing.supports[0];
    return found.supportCapacity / (found.area * 0.8f * 0.65f * found.wood->sizeFactor * found.supportAreaFactor);
  };
  EXPECT_NEAR(stress(SupportType::Beam, "LVL generic", "LVL", "1.9E generic"), 9.4f, 0.01f);
  EXPECT_NEAR(stress(SupportType::Wall, "LVL generic", "LVL", "1.9E generic"), 6, 0.01f);
}

// Only five of the nine layers of the wall panel are vertical. They have a bearing resistance of 0.8 x 19.3 MPa.
TEST_F(OverratedInCanada, OnlyTheVerticalLayersOfAWallPanelResistBearing) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 175, 380), 3000);
  Line(girder, Live, 10);
  StandOn(*girder.GetSupportAt(0), SupportType::WallPanel, "CLT", "S-P-F", "E1");
  const BearingResults::Support on = Design(girder).bearing.supports[0];
  EXPECT_NEAR(on.supportCapacity / on.area, 0.8f * 19.3f * 5 / 9, 0.01f);
}

// A strip of a wall panel that is 1 m long presses on the sill with the thickness of the panel.
TEST_F(OverratedInCanada, AWallPanelBearsOnItsThickness) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  wall.GetSupportAt(0)->SetSupportType(SupportType::SillPlate);
  const BearingResults::Support on = Design(wall).bearing.supports[0];
  EXPECT_FLOAT_EQ(on.length, 175);
  EXPECT_FLOAT_EQ(on.width, 1000);
}

TEST_F(OverratedInCanada, FixedBasesAndBracesGiveNoAdvantageToWallPanels) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  Axial(wall, Dead, 300000);
  Line(wall, Dead, 1);
  const MemberDesignData pinned = Design(wall);
  wall.column->depthLateralSupport = 1000;
  EXPECT_FLOAT_EQ(Design(wall).combined.amplification, pinned.combined.amplification);
  wall.column->depthLateralSupport = LateralSupport::AtSupports;
  wall.column->depthLengthFactor = 0.65f;
  EXPECT_FLOAT_EQ(Design(wall).axial.resistance, pinned.axial.resistance);
}

TEST_F(OverratedInCanada, BoardsAddNoFireResistanceIfAnExposedTopHasNone) {
  settings_.gravity.FireMethod = 0;
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 304), 3000);
  Line(girder, Dead, 5);
  WFireDesign& fire = girder.data.fireDesign;
  fire.exposedSides = 3;
  fire.exposed = {true, true, true, false};
  const float bare = Design(girder).fire.resistance;
  SetProtection(fire, BoardProtection::OneThick);
  EXPECT_FLOAT_EQ(Design(girder).fire.resistance, bare + 30);
  SetSideProtection(fire, FireSide::Top, BoardProtection::None);
  EXPECT_FLOAT_EQ(Design(girder).fire.resistance, bare);
}

// A beam of 80 x 228 mm needs lateral support, since d/b is above 2.5. The section that a fire from below leaves has a
// lower d/b. It still counts as needing support, so that the fire doesn't make the beam stronger.
TEST_F(OverratedInCanada, AfterAFireFromBelowABeamStillNeedsLateralSupport) {
  WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 80, 228);
  Span(beam, {0, 8000}, 1);
  Line(beam, Dead, 0.3f);
  beam.data.fireDesign.exposed = {true, false, false, false};
  float resistance = INFINITY;
  for (const int minutes : {30, 45, 60}) {
    const float left = Burn(beam, 1, minutes).bending.sign[0].resistance;
    EXPECT_LT(left, resistance) << minutes;
    resistance = left;
  }
}

// An hour of fire leaves 40 x 137 mm of a beam of 89 x 235 mm. Its slenderness is CB = (1.92 x 5000 x 137)^0.5
// / 40 = 28.7. So it buckles at a stress of 0.65 E / CB² = 10.4 MPa, which is a moment of 1.3 kN.m. With
// lateral support, the beam resists 6.1 kN.m.
TEST_F(OverratedInCanada, TheSectionAfterAFireMayBuckleSideways) {
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 89, 235);
  Span(beam, {0, 5000}, 1);
  Line(beam, Dead, 0.5f);
  beam.data.fireDesign.exposed = {true, true, true, false};
  const float resistance = Burn(beam, 3, 60).bending.sign[0].resistance;
  EXPECT_NEAR(resistance, 1.31e6f, 0.03e6f);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  EXPECT_NEAR(Burn(beam, 3, 60).bending.sign[0].resistance, 6.09e6f, 0.02e6f);
}

// Glulam of 20f-E resists 25.6 MPa if one face is in tension, and 19.2 MPa if the other one is. The usual eccentricity
// may be towards either face, so the design has to use the lower strength.
TEST_F(OverratedInCanada, TheUsualEccentricityBendsAGlulamColumnTowardsItsWeakerFace) {
  const auto findRatio = [&](float eccentricity, bool automatic) {
    WColumn column = Make<WColumn>("Glulam", "Spruce-Pine", "20f-E", 175, 266);
    Span(column, {0, 2000}, 1);
    Axial(column, Dead, 200000);
    column.SetAxialLoadEccentricity(eccentricity);
    if (automatic) column.SetAxialLoadAutoFlags(true, settings_.gravity);
    Design(column);
    const MemberDesignData& found = *column.GetDesignResults(WDesignResults::Governing);
    return std::max(found.bending.sign[0].ratio, found.bending.sign[1].ratio);
  };
  const float e = 266 * settings_.gravity.DefaultEccentricity,
              weaker = std::max(findRatio(e, false), findRatio(-e, false));
  EXPECT_NEAR(weaker / std::min(findRatio(e, false), findRatio(-e, false)), 25.6f / 19.2f, 0.01f);
  EXPECT_NEAR(findRatio(0, true), weaker, 0.001f);
}

// The time that a column resists a fire depends on its ratio for axial force and bending together. With four exposed
// sides the time is 0.1 f B (3 - B / D) minutes, where f = 0.7 + 0.3 / ratio.
TEST_F(OverratedInCanada, BendingReducesTheFireResistanceOfAColumn) {
  settings_.gravity.FireMethod = 0;
  WColumn column = Make<WColumn>("Glulam", "D.Fir-L", "16c-E", 175, 190);
  column.data.fireDesign.exposedSides = 4;
  Span(column, {0, 4000}, 1);
  Axial(column, Live, 100000);
  Line(column, Live, 2.8f);
  const MemberDesignData found = Design(column);
  EXPECT_GT(found.combined.ratio, 1.2f * std::max(found.axial.ratio, found.bending.sign[0].ratio));
  EXPECT_FLOAT_EQ(found.fire.loadRatio, found.combined.ratio);
  EXPECT_NEAR(found.fire.resistance, 0.1f * (0.7f + 0.3f / found.combined.ratio) * 175 * (3 - 175 / 190.0f), 0.1f);
}

TEST_F(OverratedInTheUS, BracesOnASlopeAreFartherApartThanInPlan) {
  WBeam rafter = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  rafter.data.slopeAngle = 45;
  Span(rafter, {0, 192}, 1);
  rafter.beam->topLateralSupport = 96;
  Line(rafter, Live, 5);
  EXPECT_NEAR(Design(rafter).bending.sign[0].unsupportedLength, 135.8f, 0.1f);
}

TEST_F(OverratedInTheUS, AnOpeningThatNoRuleChecksIsRefused) {
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f), 144);
  Line(beam, Live, 5);
  WLoad* hole = Load(beam, WebHole, WDistribution::RoundOpening, 8);
  hole->SetStart(68);
  hole->SetEnd(76);
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::Refused);
  EXPECT_TRUE(Logged("it has an opening"));
  EXPECT_FALSE(beam.results.passed);
}

TEST_F(OverratedInTheUS, BearingsThatLeaveNoSpanAreRefused) {
  for (const SpanType type : {SpanType::Design, SpanType::Full})
    for (const float length : {60.0f, 150.0f, 500.0f}) {
      WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 9.25f), 144);
      beam.data.spanType = type;
      Line(beam, Live, 5);
      for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(length);
      log_.RemoveAll();
      DesignMember(beam, settings_, log_);
      EXPECT_EQ(beam.results.passed, length == 60) << length;
      EXPECT_EQ(log_.GetSize() == 0, length == 60) << length;
    }
}

TEST_F(OverratedInTheUS, OnlyAGivenBuiltUpSectionIsCheckedForFire) {
  WBeam beam = BracedBeam(Make<WBeam>("Built-up", "D.Fir-L", "No.2", 1.5f, 11.25f, 5), 120);
  Line(beam, Live, 20);
  EXPECT_NEAR(Burn(beam, 3, 60).fire.residualWidth, 7.5f - 3.6f, 0.01f);
  EXPECT_TRUE(beam.results.passed);
  beam.data.depth = {};
  EXPECT_EQ(DesignMember(beam, settings_, log_), DesignOutcome::NoSection);
}

TEST_F(OverratedInTheUS, NoBuiltUpSectionIsOfferedForAFire) {
  WBeam beam = BracedBeam(Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 9.25f, 2), 144);
  beam.data.width = beam.data.depth = {};
  beam.data.plies = {1, 5};
  Line(beam, Live, 20);
  Burn(beam, 3, 30);
  EXPECT_GT(beam.results.candidates.size(), 1u);
  for (const WProduct& offered : beam.results.candidates) EXPECT_EQ(offered.plies, 1) << offered.GetSection()->d;
}

// A beam with reactions of 600 lb has several kinds of support in turn. The bearing
// is 3.5 x 3.5 in, and later 9.25 x 3.5 in.
TEST_F(OverratedInTheUS, BearingResistanceFollowsKindAndSizeOfTheSupport) {
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
  Line(beam, Live, 10);
  WSupportingMember& at = *beam.GetSupportAt(0);
  const auto standOn = [&](SupportType type, const char* material, const char* grade) {
    at.SetSupportType(type);
    at.data.product.ResetMaterial();
    EXPECT_TRUE(at.SetMaterial(material) && at.SetSpecies("D.Fir-L") && at.SetGrade(grade));
    return Design(beam).bearing.supports[0];
  };
  EXPECT_EQ(standOn(SupportType::Column, "Timber-soft", "No.2").wood->factors.SizeFactorFc, 1);
  EXPECT_EQ(standOn(SupportType::Column, "Lumber-soft", "No.2").wood->factors.SizeFactorFc, 1.15f);
  at.SetBearingLength(9.25f);
  EXPECT_EQ(standOn(SupportType::Column, "Lumber-soft", "No.2").wood->factors.SizeFactorFc, 1);

  at.support.connection = {.design = true, .woodCapacity = 5000};
  EXPECT_GT(Design(beam).bearing.supports[0].supportRatio, 0) << "capacities of a connection that is none any more";
  at.SetSupportType(SupportType::Connection);
  at.support.connection.includesDuration = false;
  Line(beam, Impact, 100);
  EXPECT_EQ(Design(beam).bearing.supports[0].capacity, 1.6f * 5000);
  at.support.connection.hasSteel = true;
  const BearingResults::Support unratedPlates = Design(beam).bearing.supports[0];
  EXPECT_EQ(unratedPlates.capacity, 0);
  EXPECT_GT(unratedPlates.ratio, 1);

  at.SetSupportType(SupportType::WallPanel);
  at.data.product.ResetMaterial();
  at.SetDefaultMaterial(DatabaseType::WallSlab);
  ASSERT_TRUE(at.GetGrade());
  const BearingResults::Support onPanel = Design(beam).bearing.supports[0];
  EXPECT_NEAR(onPanel.supportCapacity, at.GetGrade()->Fcp * 9.25f * (3.5f + 0.375f), 1);
}

// The load of 1000 lb spreads over twice the depth of the beam, 22.5 in. The
// connectors transfer half of it to the other ply.
TEST_F(OverratedInTheUS, ASmallLoadNearALargeOneDoesNotReduceItsConnectors) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 1.5f, 11.25f, 2), 144);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::CommonNails;
  for (const auto& [force, place] : {std::pair{1000.0f, 50.0f}, {1.0f, 72.0f}}) {
    WLoad* load = Load(beam, Live, WDistribution::Point, force);
    load->SetStart(place);
    load->SetOrientation(WLoadOrientation::Front);
  }
  EXPECT_NEAR(Design(beam).fastening.regions.at(0).transfer, 1001 / 22.5 / 2, 0.01);
}

// The screw reaches 4.5 - 3.125 = 1.375 in into the second ply, and 1.148 in without its tip. Its full
// capacity would need ten diameters of 0.227 in.
TEST_F(OverratedInTheUS, TheTipOfAScrewDoesNotCountAsPenetration) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 3.125f, 12, 2), 144);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::ScrewC;
  Line(beam, Live, 5)->SetOrientation(WLoadOrientation::Front);
  EXPECT_NEAR(Design(beam).fastening.base.capacity, 169.7f, 0.5f);
}

// Two rows of 1/2 in bolts need 2 in to each edge, and 2.5 in between the rows.
TEST_F(OverratedInTheUS, ABuiltUpSectionTooShallowForItsBoltsFails) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 3.125f, 6, 2), 72);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::Bolts;
  beam.data.connectorSize = 2;
  Line(beam, Live, 5)->SetOrientation(WLoadOrientation::Front);
  const MemberDesignData given = Design(beam);
  EXPECT_TRUE(given.bending.passed && given.shear.passed && given.deflection.passed && given.bearing.passed);
  EXPECT_EQ(given.fastening.status, FasteningStatus::TooShallow);
  EXPECT_FALSE(beam.results.passed);
  beam.data.depth = {};
  Design(beam);
  EXPECT_FLOAT_EQ(FindLightestProduct(beam.results.candidates)->GetSection()->d, 7.5f);
}

// The load duration factor is KD = 1 - 0.5 log(3 / 1), for 3 N/mm of dead load and 1 N/mm of live load.
TEST_F(OverratedInCanada, LongTermLoadsLowerTheResistanceOfNailsBetweenPlies) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 38, 286, 2), 3000);
  const auto maker = MakeMakersGlulam(beam);
  settings_.analysis.ManualSelfWeight = true;
  beam.data.connector = PlyConnector::CommonNails;
  Line(beam, Dead, 3)->SetOrientation(WLoadOrientation::Front);
  Line(beam, Live, 1)->SetOrientation(WLoadOrientation::Front);
  EXPECT_NEAR(Design(beam).fastening.base.durationFactor, 0.7614f, 0.001f);
}

// The beam has two live moments, at 97 in and at 53 in. The deflection is largest under the first one alone, even if
// that lifts the beam against the dead load.
TEST_F(OverratedInTheUS, LiveDeflectionIsTheLargestOfAnyLiveLoads) {
  for (const float moment : {20000.0f, -20000.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f), 120);
    Line(beam, Dead, 60);
    for (const float at : {97.0f, 53.0f})
      Load(beam, Live, WDistribution::Moment, moment)->SetStart(at + bearingLength_ / 2);
    EXPECT_NEAR(std::fabs(Design(beam).deflection.worst[LiveDeflection].value), 0.098f, 0.0005f) << moment;
  }
}

// Tests the load duration factor KD. It depends on the long-term loads, divided by the
// live load and snow of the same combination.
// First case, with liquids in tanks (Lt): 1.25 D + 1.5 S + 1.0 L + 1.0 Lt = 12.95 N/mm governs. KD
// is 0.7474, from 7.2 / (0.5 x 3.5 + 0.5).
// Second case, with storage (Ls): 1.25 D + 1.5 Ls + 1.0 S = 20.8 N/mm governs. KD has its
// smallest value, from 11.5 / (0.5 x 4.4).
TEST_F(OverratedInCanada, StorageCountsAsLongTermLoadNextToSnow) {
  struct Case {
    SustainedLiveSource stored;
    float dead, live, snow, storage, load, factor;
  };
  settings_.analysis.ManualSelfWeight = true;
  for (const Case& each : {Case{SustainedLiveSource::LiquidsInTanks, 6, 3.5f, 0.5f, 1.2f, 12.95f, 0.7474f},
                           Case{SustainedLiveSource::StorageAndEquipment, 3.4f, 1.9f, 4.4f, 8.1f, 20.8f, 0.65f}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 286), 2000);
    beam.data.liveStorageKind = each.stored;
    Line(beam, Dead, each.dead);
    Line(beam, Live, each.live);
    Line(beam, Snow, each.snow);
    Line(beam, StorageLiveCanada, each.storage);
    const BendingResults::Sign bending = Design(beam).bending.sign[0];
    EXPECT_NEAR(bending.durationFactor, each.factor, 0.0002f);
    EXPECT_NEAR(bending.moment, each.load * 2000 * 2000 / 8, 2000);
  }
}

// The notch for the seat of a sloped beam is as deep as its bearing needs. The depth that the user has entered doesn't
// matter, whether 10 mm or the 10 tan 30 mm that the form makes of it.
TEST_F(OverratedInCanada, ASeatOnASlopeIsAsDeepAsItsBearingNeeds) {
  for (const float depth : {10.0f, 5.77f}) {
    WBeam rafter = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 286);
    rafter.data.slopeAngle = 30;
    rafter = BracedBeam(rafter, 3000);
    rafter.SetEndNotches(depth, 10, NotchedEnds::Both, NotchKind::Bottom);
    Line(rafter, Live, 5);
    const MemberDesignData results = Design(rafter);
    const float bearing = results.bearing.supports[0].requiredLength;
    EXPECT_GT(bearing, 40);
    EXPECT_NEAR(results.notch.supports[0].depth, bearing * 0.5f, 0.1f) << "across the member: tan 30 x cos 30";
    EXPECT_TRUE(Logged("is not deep enough for the bearing length"));
    EXPECT_NEAR(rafter.GetCutNotch(0).depth, bearing * 0.57735f, 0.1f) << "so it is drawn and described";
    EXPECT_NEAR(rafter.GetCutNotch(0).length, bearing, 0.1f);
    rafter.SetEndNotches(bearing * 0.57735f, bearing, NotchedEnds::Both, NotchKind::Bottom);
    EXPECT_NEAR(results.shear.ratio, Design(rafter).shear.ratio, 0.02f) << "as one that is entered so";
    EXPECT_FALSE(Logged("is not deep enough for the bearing length"));
  }
}

TEST_F(OverratedInTheUS, ASeatOnASlopeIsAsDeepAsItsBearingNeeds) {
  WBeam rafter = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1", 1.5f, 11.25f), 120);
  rafter.data.slopeAngle = 30;
  for (const auto& support : rafter.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  rafter.SetEndNotches(0.3f, 0, NotchedEnds::Both, NotchKind::Bottom);
  Line(rafter, Live, 30);
  const MemberDesignData results = Design(rafter);
  const float depth = results.bearing.supports[0].requiredLength * 0.57735f;
  EXPECT_GT(depth, 0.6f);
  EXPECT_NEAR(results.shear.notchFactor, std::pow(1 - depth / 11.25f, 3), 0.001f);
  EXPECT_TRUE(Logged("is not deep enough for the bearing length"));
}

// The studs resist a fire for 20 min. Two thin boards add 50 min on a load-bearing wall and 80 min on
// others, and one thick board adds 40 min.
TEST_F(OverratedInCanada, FireResistanceOfBoardsOnALoadBearingWall) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 140);
  Span(stud, {0, 2400}, 1);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(stud, Live, 5000);
  WFireDesign& fire = stud.data.fireDesign;
  fire.membrane = FireMembrane::GypsumBoard;
  fire.requiredMinutes = 60;
  EXPECT_FLOAT_EQ(Design(stud).fire.resistance, 60);
  EXPECT_EQ(fire.membraneThickness, MembraneThickness::ThickBoard);
  fire.membraneThickness = MembraneThickness::ThinBoard;
  fire.membranePlies = 2;
  EXPECT_FLOAT_EQ(Design(stud).fire.resistance, 70);
  stud.SetSpacing(800);
  Design(stud);
  EXPECT_EQ(fire.limitStatus, FramingLimit::StudSpacing);
  EXPECT_FALSE(stud.results.passed);
}

TEST_F(OverratedInTheUS, KeywordJoistsHaveNominalSizesSpacingsPatternsAndBraces) {
  const auto design = [&](float spacing, float cantilever, bool braced) {
    IMembrixBeam joist;
    joist.SetUp(
        {"IMPERIAL", "FLOOR JOIST", "Lumber-soft", "D.Fir-L", "No.2", 2, 10, 12, cantilever, false, false, braced});
    joist.settings.analysis.ManualSelfWeight = true;
    joist.SetAreaLoad(60, spacing, Live);
    EXPECT_TRUE(joist.Design(log_));
    return joist.GetMember().GetDesignResults(WDesignResults::Governing)->bending.sign[0];
  };
  EXPECT_NEAR(design(12, 0, true).resistance, 900 * 1.1 * 1.15 * 21.39, 5);
  EXPECT_NEAR(design(24, 0, true).moment, 10 * 144 * 144 / 8, 30);
  EXPECT_NEAR(design(32, 0, true).resistance, 900 * 1.1 * 21.39, 5) << "too far apart to share their load";
  EXPECT_NEAR(design(24, 4, true).moment, 10 * 144 * 144 / 8, 30) << "with nothing on the cantilever";
  EXPECT_LT(design(12, 0, false).stabilityFactor, 0.6f);
}

// The moment is 1.5 x 2 kPa x 4² / 8, multiplied by the spacing of the joists.
TEST_F(OverratedInCanada, KeywordJoistsHaveTheirSpacing) {
  for (const float spacing : {400.0f, 600.0f}) {
    IMembrixBeam joist;
    joist.SetUp({"METRIC", "FLOOR JOIST", "Lumber-soft", "S-P-F", "No.1/No.2", 38, 235, 4, 0, false, false, true});
    joist.settings.analysis.ManualSelfWeight = true;
    joist.SetAreaLoad(2, spacing, Live);
    ASSERT_TRUE(joist.Design(log_));
    EXPECT_NEAR(joist.GetMember().GetDesignResults(WDesignResults::Governing)->bending.sign[0].moment, 6000 * spacing,
                1000);
  }
}

TEST_F(OverratedInTheUS, ATypedSizeIsReadBackFromAFile) {
  for (const auto& [b, d] : {std::pair{4.0f, 12.0f}, {3.5f, 8.5f}, {3.5f, 11.25f}}) {
    const auto read = StoreAndRead(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", b, d));
    EXPECT_FLOAT_EQ(read->GetWidthValue(), b);
    EXPECT_FLOAT_EQ(read->GetDepthValue(), d);
  }
}

TEST_F(OverratedInTheUS, ABearingExposedAtTheEndIsReadBackFromAFile) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 13.5f), 240);
  Line(girder, Dead, 10);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(8);
  Burn(girder, 3, 60);
  const float shielded = Design(girder).bearing.supports[0].fire.length;
  girder.data.fireDesign.bearingExposedAtEnd = true;
  EXPECT_NEAR(Design(*StoreAndRead(girder)).bearing.supports[0].fire.length, shielded - 2.25f, 0.01f);
}

TEST_F(OverratedInTheUS, NoHangerIsNamedWhereNoneFits) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 11.5f, 15.5f), 120);
  Line(beam, Dead, 20);
  beam.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  EXPECT_GT(Design(beam).bearing.supports[0].requiredLength, 0);
  EXPECT_TRUE(Logged("No listed hanger fits at support 1"));
  EXPECT_EQ(beam.GetSupportAt(0)->support.type, SupportType::Hanger);
}

// The search looks for a hanger for each section. If the table has none for the lightest section, the
// hangers of the others still have to be checked.
TEST_F(OverratedInTheUS, ASearchStillChecksHangersIfTheLightestSectionHasNone) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 11.5f, 15.5f), 120);
  beam.data.depth = {};
  Line(beam, Dead, 20);
  beam.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  Design(beam);
  EXPECT_TRUE(Logged("No listed hanger fits at support 1"));
  EXPECT_EQ(beam.GetSupportAt(0)->support.type, SupportType::TableHanger);
}

// Southern Pine timbers have one set of values, which doesn't apply to lumber.
TEST_F(OverratedInTheUS, SouthernPineTimbersHaveASingleSizeClass) {
  const auto classOf = [&](const char* species, float b) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", species, "No.1", b, 11.5f), 120);
    Line(beam, Dead, 20);
    return Design(beam).sizeClass;
  };
  EXPECT_EQ(classOf("D.Fir-L", 5.5f), CustomSizeClass::BeamsAndStringers);
  EXPECT_EQ(classOf("Southern Pine", 5.5f), CustomSizeClass::None);
  EXPECT_EQ(classOf("Southern Pine", 3), CustomSizeClass::TooSmallForTimber);
}

TEST_F(OverratedInTheUS, ATypedSizeIsRefusedForGlulamOfListedSizes) {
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

// The reaction acts about 45 mm from the end of the member, so a notch of 10 mm doesn't reach into the span.
TEST_F(OverratedInCanada, TheLengthOfANotchCountsFromTheReactionPoint) {
  for (const float length : {10.0f, 120.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    beam.SetEndNotches(20, length, NotchedEnds::Both, NotchKind::Bottom);
    beam.AddNotchEndLoads();
    for (const int support : {0, 1}) {
      EXPECT_TRUE(beam.HasNotchAt(support));
      EXPECT_EQ(beam.HasNotchAt(support, WMember::NotchReach::IntoSpan), length > 45) << support;
    }
  }
}

// No.1 has an Fc of 1000 psi for posts and timbers, and 925 psi for beams and stringers.
TEST_F(OverratedInTheUS, TypedTimbersFollowTheSettingForBeamGrades) {
  settings_.gravity.UseBeamStringerGrade = true;
  for (const float side : {7.5f, 7.0f}) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", side, side);
    Span(post, {0, 96}, 1);
    Axial(post, Dead, 8000);
    EXPECT_FLOAT_EQ(Design(post).reference.compression, 925) << side;
  }
}

// One load acts upwards and an equal one downwards. Their sum is zero, but there is shear.
TEST_F(OverratedInCanada, OpposingLoadsCauseShearInGlulam) {
  settings_.analysis.ManualSelfWeight = true;
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 315, 912), 9000);
  for (const auto& [x, force] : {std::pair{4000.0f, 3e5f}, {5000.0f, -3e5f}}) {
    WLoad* load = Load(beam, Dead, WDistribution::Point, force);
    load->SetStart(x);
    load->SetEnd(x);
  }
  // The shear is 1.4 x 266.7 kN over 1 m, and 1.4 x 33.3 kN over 8 m. This makes a total load of Wf / CV =
  // (6 x 373.3^5 / 9)^0.2 / 1.825 = 188.6 kN.
  // The resistance is Wr / CV = 0.9 x 2 x 0.65 x 0.48 x 287 280 x 2.586^-0.18 = 136.0 kN.
  EXPECT_NEAR(Design(beam).shear.ratio, 1.387f, 0.01f);
}

// A notch above an inner support is 90 mm long, so it ends e = 45 mm from the middle of the support. The notch leaves α
// = 0.9 of the depth. The notch factor is KN = (0.006 x 286 x (1.6 x 0.1111 + 0.1573² x 0.3717))^-0.5.
TEST_F(OverratedInCanada, AnInteriorNotchExtendsHalfItsLengthToEachSide) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
  Span(beam, {0, 3000, 6000}, 2);
  Line(beam, Dead, 0.2f);
  beam.beam->notches.push_back({.kind = NotchKind::Top, .length = 90, .depth = 28.6f});
  beam.beam->notches.back().support = 1;
  beam.GetSupportAt(1)->SetBearingLength(90);
  EXPECT_NEAR(Design(beam).shear.notchRule.notchFactor, 1.7654f, 0.002f);
}

// The design makes the notch as long as the bearing that it finds. It reports a warning if this
// is more than a third of the depth, 95 mm.
TEST_F(OverratedInCanada, AnInteriorNotchIsAtLeastAsLongAsItsBearing) {
  WBeam beam = Make<WBeam>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 286);
  Span(beam, {0, 3000, 6000}, 2);
  WLoad* load = Line(beam, Live, 3);
  beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 20, .depth = 20, .support = 1});
  beam.GetSupportAt(1)->SetBearingLength(BearingLength::Unknown);
  EXPECT_LT(Design(beam).bearing.supports[1].length, 95);
  EXPECT_FALSE(Logged("interior notches"));
  load->SetMagnitudes(12);
  EXPECT_GT(Design(beam).bearing.supports[1].length, 96);
  EXPECT_TRUE(Logged("interior notches"));
}

// Beside an overhang of 18 in, the bottom of the beam is in compression up to 2.25 in from the reaction point. The
// notch begins at the edge of the bearing, 1.75 in from this point. If it reaches into the tension zone, it may split
// the beam.
TEST_F(OverratedInTheUS, ANotchBesideAnOverhangMayReachIntoTheTensionZone) {
  const auto design = [&](float length, float bearing) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 16);
    Span(beam, {0, 144, 162}, 2, Cantilevers::Last);
    Line(beam, Dead, 10);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = length, .depth = 2, .support = 1});
    beam.GetSupportAt(1)->SetBearingLength(bearing);
    return Design(beam).shear.notchFactor;
  };
  EXPECT_NEAR(design(0.4f, 3.5f), 1 - 2 * 0.4f / 14 / 16, 0.001f);
  EXPECT_NEAR(design(0.6f, 3.5f), std::pow(14 / 16.0f, 3.0f), 0.001f);
  // The design finds a bearing of less than 1 in. The wall is wider, and the notch, too.
  EXPECT_NEAR(design(0.6f, BearingLength::Unknown), std::pow(14 / 16.0f, 3.0f), 0.001f);
}

// The bottom of this girder is in compression up to 2.3 in from the reaction point. Its notch ends 2.05 in from this
// point, and after a fire of an hour 1.8 in farther. 13.7 in are left of the depth then, and 11.2 in at the notch.
TEST_F(OverratedInTheUS, AFireMayBurnANotchBackIntoTheTensionZone) {
  WBeam girder = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 15.5f);
  Span(girder, {0, 144, 162}, 2, Cantilevers::Last);
  Line(girder, Dead, 120);
  girder.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 0.3f, .depth = 2.5f, .support = 1});
  EXPECT_NEAR(Design(girder).shear.notchFactor, 1 - 2.5f * 0.3f / 13 / 15.5f, 0.001f);
  EXPECT_NEAR(Burn(girder, 3, 60).shear.notchFactor, std::pow(11.2f / 13.7f, 3.0f), 0.001f);
}

// In an end span of 6 ft beside one of 12 ft, the top is in compression up to 18 in from the outer support.
TEST_F(OverratedInTheUS, ALongNotchInAShortEndSpanMayReachIntoTheTensionZone) {
  for (const float length : {14.0f, 18.0f}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 72, 216}, 2);
    Line(beam, Dead, 10);
    beam.beam->notches.push_back({.kind = NotchKind::Top, .length = length, .depth = 2, .support = 0});
    EXPECT_EQ(Design(beam).notch.supports[0].onTensionFace, length > 16) << length;
  }
}

// In a building plan, too, a notch in glulam may be a tenth of the depth deep on the tension side.
TEST_F(OverratedInTheUS, PlansLimitTheDepthOfNotches) {
  settings_.conceptMode = true;
  for (const float depth : {1.1f, 1.3f}) {
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-V4", 3.125f, 12);
    Span(beam, {0, 144}, 1);
    Line(beam, Dead, 3);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 1, .depth = depth, .support = 0});
    EXPECT_EQ(Design(beam).notch.accepted, depth < 1.2f) << depth;
    EXPECT_EQ(beam.results.passed, depth < 1.2f) << depth;
  }
}

// A share of 0.124 of what makes the middle of this beam sink bends it within 42 in from one end. There, the notches
// leave 0.470 of the stiffness.
TEST_F(OverratedInTheUS, LongNotchesIncreaseTheDeflection) {
  std::array<float, 2> deflections{};
  for (const int i : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 144);
    Line(beam, Live, 10);
    if (i > 0) beam.SetEndNotches(2.5f, 40.25f, NotchedEnds::Both, NotchKind::Top);
    deflections[i] = Design(beam).deflection.worst[LiveDeflection].value;
  }
  EXPECT_NEAR(deflections[1] / deflections[0], 1 + 2 * 0.124f * (1 / 0.470f - 1), 0.005f);
}

// A timber of 7.5 x 5.5 in bears on its wider side until it is turned by more than 45 degrees.
TEST_F(OverratedInTheUS, ATurnedTimberBearsOnTheSideThatLooksDown) {
  for (const auto& [angle, width] : {std::pair{0.0f, 7.5f}, {30.0f, 7.5f}, {60.0f, 5.5f}, {90.0f, 5.5f}}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 5.5f), 120);
    beam.data.orientationAngle = angle;
    Line(beam, Live, 10);
    EXPECT_FLOAT_EQ(Design(beam).bearing.supports[0].width, width) << angle;
  }
}

// A square purlin that is turned by 60 degrees burns at the bottom and at both sides, and so does its bearing.
TEST_F(OverratedInTheUS, TheBearingOfATurnedTimberBurnsOnBothSides) {
  for (const float angle : {0.0f, 60.0f, 90.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 9.5f, 9.5f), 120);
    beam.data.orientationAngle = angle;
    beam.UpdateFireSides();
    Line(beam, Live, 10);
    Burn(beam, 3, 60);
    const BearingResults::Support bearing = Design(beam).bearing.supports[0];
    EXPECT_NEAR(bearing.fire.width, 9.5f - 2 * 2.25f, 0.001f) << angle;
  }
}

// The bottom is in compression up to 67 mm from the reaction point. In Canada the length of a notch includes the
// bearing, and half of it is on each side.
TEST_F(OverratedInCanada, ANotchBesideAnOverhangMayReachIntoTheTensionZone) {
  for (const float length : {89.0f, 130.0f, 140.0f}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
    Span(beam, {0, 3000, 3450}, 2, Cantilevers::Last);
    Line(beam, Dead, 2);
    beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = length, .depth = 40, .support = 1});
    EXPECT_EQ(Design(beam).shear.notchRule.ran, length > 135) << length;
  }
}

// The moving load of 9 kN stretches the bottom at the end of the notch, 194.5 mm from the reaction point, only while it
// begins 640 to 760 mm before this point. The greatest shear next to the support is then 12.91 kN, by the formulas for
// a beam with two spans.
TEST_F(OverratedInCanada, AMovingLoadMaySplitAJoistAtANotchOverASupport) {
  settings_.analysis.DesignForConcentratedLoad = settings_.analysis.ManualSelfWeight = true;
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 286);
  Span(joist, {0, 2400, 5520}, 2);
  Line(joist, Dead, 0.6f / 1.25f);
  WLoad* moving = Line(joist, ConcentratedLive, 0);
  moving->SetFullLength(false);
  SetConcentratedLoad(joist, *moving, {9000, 762});
  moving->SetMagnitudes(9000 / 762.0f);  // no other joist carries a share of it
  joist.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 389, .depth = 30, .support = 1});
  EXPECT_NEAR(Design(joist).shear.notchRule.force, 12906, 200);
}

// A rafter may be notched over its wall. The eaves mainly move because the rafter turns there, so the notch hardly
// affects their deflection.
TEST_F(OverratedInCanada, ANotchOverTheWallDoesNotMoveTheEaves) {
  std::array<float, 2> deflections{};
  for (const int i : {0, 1}) {
    WBeam rafter = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 184);
    rafter.data.slopeAngle = 25;
    Span(rafter, {0, 600, 4200}, 2, Cantilevers::First);
    Line(rafter, Snow, 0.8f);
    if (i > 0) rafter.beam->notches.push_back({.kind = NotchKind::Bottom, .length = 89, .depth = 42, .support = 1});
    deflections[i] = Design(rafter).deflection.cantilever.kind[LiveDeflection].value;
  }
  EXPECT_FLOAT_EQ(deflections[1], deflections[0]);
}

// Turned by 30 or by 60 degrees, a square timber looks the same, and its notches split it under the same load.
TEST_F(OverratedInCanada, NotchesMaySplitATurnedTimber) {
  std::array<float, 2> ratios{};
  for (const int i : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 241, 241), 3000);
    beam.data.orientationAngle = i == 0 ? 30 : 60;
    Line(beam, Live, 10);
    beam.SetEndNotches(50, 89, NotchedEnds::Both, NotchKind::Bottom);
    ratios[i] = Design(beam).shear.ratioCombined;
  }
  EXPECT_GT(ratios[0], 0.5f);
  EXPECT_NEAR(ratios[1], ratios[0], 0.001f);
}

TEST_F(OverratedInTheUS, AMomentAtTheEndOfAColumnBendsIt) {
  for (const float at : {0.0f, 60.0f, 120.0f}) {
    WColumn column = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
    Span(column, {0, 120}, 1);
    Axial(column, Dead, 1000);
    Load(column, Dead, WDistribution::Moment, 20000)->SetStart(at);
    const BendingResults bending = Design(column).bending;
    EXPECT_NEAR(std::max(bending.sign[0].moment, -bending.sign[1].moment), at == 60 ? 10000 : 20000, 1) << at;
  }
}

// A user's own database may lack the modulus for buckling, E05. The design may not find the member more stable then.
TEST_F(OverratedInCanada, LumberWithoutABucklingModulusIsNoMoreStable) {
  const struct {
    const char *material, *own, *species, *grade;
    float b, d;
  } kinds[] = {{"Lumber-soft", "lumber", "D.Fir-L", "No.3/Stud", 89, 89},
               {"Timber-soft", "timber", "D.Fir-L", "No.1", 140, 140},
               {"MSR", "graded", "S-P-F", "M-10", 38, 89}};
  for (const auto& [material, own, species, grade, b, d] : kinds) {
    AddMadeMaterial(own, DatabaseType::Column, material, DatabaseType::Column, [](MaterialDatabase& database) {
      ChangeEveryGrade(database, [](DatabaseGrade& each) {
        for (DBGrade& values : each.records) values.E05 = 0;
      });
    });
    std::array<float, 2> ratios{};
    for (const int open : {0, 1}) {
      auto post = Make<WColumn>(open ? own : material, species, grade, b, d);
      Span(post, {0, 30 * b}, 1);
      Axial(post, Live, 5000);
      ratios[open] = Design(post).axial.ratio;
    }
    EXPECT_GT(ratios[0], 0.01f);
    EXPECT_GE(ratios[1], 0.999f * ratios[0]) << material;
  }
}

TEST_F(OverratedInTheUS, PanelsWithoutCrossModuliAreNoStiffer) {
  ExpectOpenModuliToStiffenNoPanel();
}
TEST_F(OverratedInCanada, PanelsWithoutCrossModuliAreNoStiffer) {
  ExpectOpenModuliToStiffenNoPanel();
}

// Glulam of 24F-V4 has a lower strength in negative bending, 1850 instead of 2400 psi, and a lower modulus Ey, 1.6
// instead of 1.8 million psi. LVL has a lower bearing strength on its face.
TEST_F(OverratedInTheUS, ReplacementsForMissingStrengthsAreReported) {
  const struct {
    const char *material, *species, *grade;
    float b, d, angle;
    float DBGrade::*value;
    const char* told;
  } cases[] = {
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::FbComp, "no value for Fb (comp) of this grade"},
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::E2, "no value for Ey of"},
      {"Glulam", "Western Species", "24F-V4", 5.125f, 12, 0, &DBGrade::FcpComp, "no value for Fcp (comp) of"},
      {"LVL generic", "LVL", "1.9E generic", 1.75f, 9.5f, 90, &DBGrade::Fcpy, "no value for Fcpy of"}};
  for (const auto& [material, species, grade, b, d, angle, value, told] : cases)
    for (const bool open : {false, true}) {
      if (open)
        AddMadeMaterial("own", DatabaseType::Beam, material, DatabaseType::Beam, [&](MaterialDatabase& database) {
          ChangeEveryGrade(database, [&](DatabaseGrade& each) { each.records[0].*value = 0; });
        });
      WBeam beam = Make<WBeam>(open ? "own" : material, species, grade, b, d);
      Span(beam, {0, 100, 200}, 2);
      Line(beam, Live, 10);
      beam.data.orientationAngle = angle;
      Design(beam);
      EXPECT_EQ(Logged(told), open) << told;
    }
}

// The size factor of the tables is 1.7 for 38 x 89 mm, but only 1 for light framing. A user's own database may have
// light framing under any name, so its lower factor counts.
TEST_F(OverratedInCanada, ALowerSizeFactorInAUsersDatabaseCounts) {
  AddMadeMaterial("own", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.CFbCanada = 1;
    });
  });
  std::array<MemberDesignData, 2> results;
  for (const int own : {0, 1}) {
    WBeam beam = BracedBeam(Make<WBeam>(own ? "own" : "Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 89), 2000);
    Line(beam, Live, 0.5f);
    results[own] = Design(beam);
    EXPECT_EQ(Logged("a size factor of 1.00 for this section, which was used in place of the 1.70"), own == 1);
  }
  EXPECT_NEAR(results[1].bending.sign[0].ratio / results[0].bending.sign[0].ratio, 1.7f, 0.01f);
  EXPECT_NEAR(results[1].shear.ratio / results[0].shear.ratio, 1.7f, 0.01f);
}

// The database has a size factor of 1 for a section that has 0.956 by the formula, (12 / 18)^(1/9).
TEST_F(OverratedInTheUS, ASizeFactorOfOneInAUsersDatabaseIsReported) {
  struct Case {
    const char *installed, *species, *grade;
    float b, d;
    const char* told;
  };
  const Case cases[] = {
      {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f, "1.00 for this section, which was used in place"},
      {"LVL generic", "LVL", "1.9E generic", 1.75f, 18, "enter the manufacturer's factor"}};
  for (const Case& c : cases)
    for (const bool open : {false, true}) {
      const std::string name = Format("own %s %d", c.species, open);
      AddMadeMaterial(name.c_str(), DatabaseType::Beam, c.installed, DatabaseType::Beam, [&](MaterialDatabase& own) {
        ChangeEveryGrade(own, [&](DatabaseGrade& grade) {
          for (DBSection& section : grade.sections)
            if (open) section.CFb = 1;
        });
      });
      WBeam beam = BracedBeam(Make<WBeam>(name.c_str(), c.species, c.grade, c.b, c.d), 120);
      Line(beam, Live, 10);
      Design(beam);
      EXPECT_EQ(Logged(c.told), open) << name;
    }
}

TEST_F(OverratedInCanada, LayersThatDoNotAddUpToThePanelAreReported) {
  AddMadeMaterial("own", DatabaseType::WallSlab, "CLT", DatabaseType::WallSlab, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.cltTransverseT = 20;
    });
  });
  for (const char* material : {"CLT", "own"}) {
    WColumn wall = PanelWall(PanelOrientation::AlongSpan);
    EXPECT_TRUE(wall.SetMaterial(material) && wall.SetSpecies("S-P-F") && wall.SetGrade("E1"));
    wall.SetDepth(175, SizeForm::Actual);
    Design(wall);
    EXPECT_EQ(Logged("a total thickness of 145 mm, but its section has 175 mm"), std::string_view(material) == "own");
  }
}

// S16 13.8.5: a moment may only be reduced if it decreases along the column.
// This is certain for an eccentric load only.
TEST_F(OverratedInCanada, AMomentCountsOverTheFullHeightOfASteelColumn) {
  WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
  Span(column, {0, 3000}, 1);
  Axial(column, Dead, 20000);
  column.data.loads[0]->SetEccentricity(50);
  EXPECT_FLOAT_EQ(Design(column).combined.steel.omega1[0], 0.6f);
  Load(column, Dead, WDistribution::Moment, 1e6f);
  EXPECT_FLOAT_EQ(Design(column).combined.steel.omega1[0], 1);
}

TEST_F(OverratedInCanada, HollowSteelIsReadBackWithItsWallThickness) {
  WColumn column;
  column.SetMaterial("Hollow steel");
  column.SetSpecies("350W");
  for (const GradeEntry& grade : column.GetSpecies()->grades)
    for (const WidthEntry& width : grade.GetWidths())
      for (const SectionEntry& section : width.sections) {
        column.data.product.CopySelection({column.GetMaterial(), column.GetSpecies(), &grade, &width, &section, 1});
        column.data.width = {section.b, section.b};
        column.data.depth = {section.d, section.d};
        column.data.third = {section.listedT, section.listedT};
        ASSERT_EQ(StoreAndRead(column)->GetSection(), &section)
            << section.b << ' ' << section.d << ' ' << section.listedT;
      }
}

// Hangs both ends of a beam from fasteners. The lowest fastener is 0.4 d above the bottom of the beam, and the highest
// one 0.2 d below the top. For loads from above, only the depth above the lowest fastener resists shear; for uplift,
// only the depth below the highest one. TQR 3.4.3.3: near the end of a beam, the factor (de / d)³ applies.
void HangBetweenFasteners(WBeam& beam, float d) {
  for (int i : {0, 1}) {
    beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    WNotch& distances = beam.beam->notches.emplace_back();
    distances.kind = NotchKind::Bottom;
    distances.support = i;
    distances.depth = 0.4f * d;
    distances.length = 0.2f * d;
  }
}

// Without the place of the fasteners, nobody knows which part of the depth resists shear. Their distance from the top
// only matters if there is uplift. `passes`: designs the beam, and returns whether it passes in shear.
void ExpectShearOnlyAtKnownFasteners(WBeam& beam, float d, bool lifted, const std::function<bool()>& passes) {
  EXPECT_FALSE(passes());
  HangBetweenFasteners(beam, d);
  EXPECT_TRUE(passes());
  for (WNotch& distances : beam.beam->notches) (lifted ? distances.depth : distances.length) = 0;
  EXPECT_TRUE(passes());
  for (WNotch& distances : beam.beam->notches) distances.length = distances.depth = 0;
  EXPECT_FALSE(passes());
}

TEST_F(OverratedInTheUS, ShearFailsAtConnectionsWithoutThePlaceOfTheirFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {10.0f, -10.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    for (const int i : {0, 1}) beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    Line(beam, Wind, load);
    ExpectShearOnlyAtKnownFasteners(beam, 11.25f, load < 0, [&] { return Design(beam).shear.passed; });
  }
}
TEST_F(OverratedInCanada, ShearFailsAtConnectionsWithoutThePlaceOfTheirFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {1.0f, -1.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    for (const int i : {0, 1}) beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    Line(beam, Wind, load);
    ExpectShearOnlyAtKnownFasteners(beam, 286, load < 0, [&] { return Design(beam).shear.passed; });
  }
}

TEST_F(OverratedInTheUS, UpliftAtAConnectionCountsTheDepthOnTheOtherSideOfTheFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {10.0f, -10.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f), 120);
    HangBetweenFasteners(beam, 11.25f);
    Line(beam, Wind, load);
    const MemberDesignData found = Design(beam);
    EXPECT_TRUE(found.notch.accepted);
    EXPECT_NEAR(found.shear.notchFactor, load > 0 ? 0.216f : 0.512f, 0.001f);
  }
}

TEST_F(OverratedInCanada, UpliftAtAConnectionCountsTheDepthOnTheOtherSideOfTheFasteners) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float load : {1.0f, -1.0f}) {
    WBeam beam = BracedBeam(Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286), 3000);
    Line(beam, Wind, load);
    const float whole = Design(beam).shear.resistance;
    HangBetweenFasteners(beam, 286);
    const MemberDesignData found = Design(beam);
    EXPECT_TRUE(found.notch.accepted);
    EXPECT_NEAR(found.shear.resistance / whole, load > 0 ? 0.6f : 0.8f, 0.001f);
  }
}

}  // namespace
