// Tests members that are set up from keywords and numbers.
#include "common/errors/MError.h"
#include "member/api/BeamInterface.h"
#include "member/api/IMembrixBeam.h"
#include "member/model/WSupportingMember.h"
#include "platform/core/Text.h"
#include "tests/member/Country.h"
#include "tests/member/design/TestedMember.h"

namespace {

BeamDescription FloorBeam() {
  BeamDescription beam;
  beam.units = "Imperial";
  beam.kind = "built-up floor beam";
  beam.material = "Lumber-soft";
  beam.species = "D.Fir-L";
  beam.grade = "No.2";
  beam.span = 12;
  return beam;
}

TEST(TextBeam, SetUpCreatesSpansSupportsAndFireInput) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  EXPECT_FALSE(beam.PrepareDesign()) << "nothing is known yet";
  BeamDescription description = FloorBeam();
  description.depth = 11.25f;
  description.cantilever = 2;
  description.fireMinutes = 60;
  description.fireBoardThickness = 0.625f;
  beam.SetUp(description);
  const WMember& member = beam.GetMember();
  EXPECT_TRUE(member.IsBeam());
  EXPECT_EQ(member.GetCantilevers(), Cantilevers::Last);
  EXPECT_EQ(member.ComputeSupportLocations(), (PerSupport{0, 144, 168}));
  ASSERT_EQ(member.data.supportingMembers.size(), 2u);
  EXPECT_EQ(member.data.supportingMembers[1]->GetGrade()->name, "No.2");
  EXPECT_FLOAT_EQ(member.data.width.to, 0) << "widths are searched";
  EXPECT_FLOAT_EQ(member.data.depth.to, 11.25f);
  EXPECT_EQ(member.data.fireDesign.exposed, (std::array{true, false, true, true}));
  EXPECT_EQ(member.data.fireDesign.sideProtection[0], BoardProtection::OneThick);
  ASSERT_TRUE(beam.PrepareDesign());
  EXPECT_FLOAT_EQ(member.data.liveDeflectionLimit, 360);
}

TEST(TextBeam, TheKindOfMemberFollowsFromAKeyword) {
  const Country canada(REGION::Canada);
  IMembrixBeam beam;
  struct Case {
    const char* keyword;
    BeamKind kind;
    Usage usage;
    const char* material;
  };
  for (const Case& c : {Case{"ROOF BEAM", BeamKind::RoofBeam, Usage::Beam, "Built-up"},
                        Case{"floor joist", BeamKind::FloorJoist, Usage::FloorJoist, "Built-up"},
                        Case{"no such kind", BeamKind::FloorJoist, Usage::FloorJoist, "Built-up"},
                        Case{"roof panel", BeamKind::RoofPanel, Usage::RoofPanel, "CLT"}}) {
    BeamDescription description;
    description.kind = c.keyword;
    description.material = c.material;
    beam.SetUp(description);
    EXPECT_EQ(beam.GetMemberType(), c.kind) << c.keyword;
    EXPECT_EQ(beam.GetMember().data.usage, c.usage);
    EXPECT_TRUE(beam.GetMember().GetMaterial()) << c.keyword;
  }
  EXPECT_FLOAT_EQ(beam.GetMember().GetWidthValue(), 1000) << "panels are designed as a strip";
}

TEST(TextBeam, SupportsInsideTheMemberLeaveCantilevers) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  beam.SetUp(FloorBeam());
  beam.SetSupports(20, {0, 10, 20});
  EXPECT_EQ(beam.GetMember().GetSpanCount(), 2);
  EXPECT_EQ(beam.GetMember().GetCantilevers(), Cantilevers::None);
  beam.SetSupports(14, {2, 12});
  EXPECT_EQ(beam.GetMember().GetSpanCount(), 3);
  EXPECT_EQ(beam.GetMember().GetCantilevers(), Cantilevers::Both);
  for (const std::vector<float>& unusable :
       std::vector<std::vector<float>>{{}, {0, 5, 5}, {0, 10}, {0, 1, 2, 3, 4, 5, 6, 7}}) {
    beam.SetSupports(7, unusable);
    EXPECT_FALSE(beam.PrepareDesign());
  }
}

TEST(TextBeam, HasOneLoadOfEachTypeAndDistribution) {
  const Country canada(REGION::Canada);
  IMembrixBeam beam;
  BeamDescription description;
  description.span = 4;
  beam.SetUp(description);
  const WLoadArray& loads = beam.GetMember().data.loads;
  beam.SetAreaLoad(0, 3, WMemberLoadType::Live);
  EXPECT_EQ(loads.GetSize(), 0);
  beam.SetAreaLoad(1.9f, 3, WMemberLoadType::Live);
  beam.SetAreaLoad(2.4f, 3, WMemberLoadType::Live);
  beam.SetPointLoad(5, 1, ReadLoadType("live"));
  beam.SetLineLoad(1, ReadLoadType("wind"));
  ASSERT_EQ(loads.GetSize(), 3);
  EXPECT_FLOAT_EQ(loads[0]->GetMagnitude(WLoadEnd::Start), 0.0024f);
  EXPECT_FLOAT_EQ(loads[0]->GetTributaryWidth(), 3000);
  EXPECT_EQ(loads[0]->GetShapeCode(), WLoadShape::FullArea);
  EXPECT_FLOAT_EQ(loads[0]->GetEnd(), 4000);
  EXPECT_FLOAT_EQ(loads[1]->GetMagnitude(WLoadEnd::Start), 5000);
  EXPECT_FLOAT_EQ(loads[1]->GetEnd(), 1000);
  EXPECT_FLOAT_EQ(loads[2]->GetMagnitude(WLoadEnd::Start), -1);
  beam.SetAreaLoad(0, 3, WMemberLoadType::Live);
  EXPECT_EQ(loads.GetSize(), 2);
}

// A joist over 12 ft carries 10 ft of floor with 10 psf dead and 40 psf live load.
TEST(TextBeam, IsDesignedAndReadBack) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  BeamDescription description = FloorBeam();
  description.material = "Built-up";
  description.laterallySupported = true;
  beam.SetUp(description);
  beam.SetAreaLoad(10, 10, WMemberLoadType::Dead);
  beam.SetAreaLoad(40, 10, WMemberLoadType::Live);
  MErrorArray log;
  ASSERT_TRUE(beam.Design(log));
  const WMemberResults& results = beam.GetMember().results;
  EXPECT_EQ(results.summaryLines.size(), results.candidates.size());
  EXPECT_GT(results.ratioSummary[1], 50) << "percent of the bending resistance";
  EXPECT_LE(results.ratioSummary[1], 100.5f);
  const auto reactions = beam.GetReactions();
  ASSERT_EQ(reactions.size(), 2u);
  EXPECT_NEAR(reactions[0][1], 2400, 60) << "half of 400 lb/ft, and what lies beyond the reaction point";
  EXPECT_GT(reactions[0][0], 600) << "with its own weight";
  ASSERT_EQ(beam.GetBearingLengths().size(), 2u);
  EXPECT_GT(beam.GetBearingLengths()[0], 0.5f);
}

// The load on a long cantilever lifts the other end, whose reaction is negative. The sum
// of the reactions is still the whole load.
TEST(TextBeam, ReactionsThatHoldTheMemberDownAreNegative) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  BeamDescription description = FloorBeam();
  description.material = "Built-up";
  description.span = 6;
  description.cantilever = 9;
  beam.SetUp(description);
  beam.SetLineLoad(40, WMemberLoadType::Dead);
  beam.SetLineLoad(20, WMemberLoadType::Wind);  // this wind load acts upwards
  MErrorArray log;
  ASSERT_TRUE(beam.Design(log));
  const auto reactions = beam.GetReactions();
  const size_t dead = 0, wind = 3;
  EXPECT_NEAR(reactions[0][wind], 75, 5);
  EXPECT_NEAR(reactions[1][wind], -375, 5);
  EXPECT_LT(reactions[0][dead], -150);
  const float ownWeight = reactions[0][dead] + reactions[1][dead] - 600;
  EXPECT_GT(ownWeight, 0);
  EXPECT_LT(ownWeight, 300);
}

TEST(TextBeam, TheCreepFactorOfOneBeamDoesNotAffectTheNext) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  const auto deflectionWith = [&](float factor) {
    BeamDescription description = FloorBeam();
    description.width = 4, description.depth = 12;
    description.totalDeflectionFactor = factor;
    beam.SetUp(description);
    beam.SetLineLoad(200, WMemberLoadType::Dead);
    MErrorArray log;
    beam.Design(log);
    return beam.GetMember().results.ratioSummary[3];
  };
  const float usual = deflectionWith(0);
  EXPECT_FLOAT_EQ(deflectionWith(3), usual * 3 / beam.settings.gravity.TotalDeflectionFactor);
  EXPECT_EQ(deflectionWith(0), usual);
}

TEST(TextBeam, SaysThatAGradeHasNoSuchSize) {
  const Country us(REGION::USA);
  BeamDescription description = FloorBeam();
  description.material = "Built-up";
  description.grade = "Stud";
  description.depth = 13.25f;
  IMembrixBeam beam;
  beam.SetUp(description);
  MErrorArray log;
  EXPECT_FALSE(beam.Design(log));
  ASSERT_EQ(log.GetSize(), 1);
  EXPECT_NE(log[0]->GetErrorText().find("this size is not listed"), std::string::npos);
}

// Steel sections are listed by depth, not by weight. The first line of the summary has to describe the
// section whose design ratios are returned.
TEST(TextBeam, TheFirstLineDescribesTheSectionOfTheReturnedRatios) {
  const Country canada(REGION::Canada);
  IMembrixBeam beam;
  BeamDescription description = FloorBeam();
  description.kind = "floor beam";
  description.material = "Steel", description.species = "350W", description.grade = "W shapes";
  description.span = 16;
  beam.SetUp(description);
  beam.SetLineLoad(500, WMemberLoadType::Live);
  MErrorArray log;
  ASSERT_TRUE(beam.Design(log));
  const WMemberResults& results = beam.GetMember().results;
  ASSERT_GT(results.summaryLines.size(), 1u);
  EXPECT_NE(results.summaryLines[0].find(Format("Bending %.0f%%", results.ratioSummary[1])), std::string::npos)
      << results.summaryLines[0];
}

TEST(TextBeam, SteelBeamsAreFoundByName) {
  const Country canada(REGION::Canada);
  BeamDescription description = FloorBeam();
  description.kind = "floor beam";
  description.material = "Steel", description.species = "350W", description.grade = "W shapes";
  const auto design = [&](const char* units, float width, float depth) {
    description.units = units, description.width = width, description.depth = depth;
    description.span = description.units == "METRIC" ? 4 : 12;
    IMembrixBeam beam;
    beam.SetUp(description);
    beam.SetLineLoad(1, WMemberLoadType::Live);
    MErrorArray log;
    if (!beam.Design(log)) return log.GetSize() == 1 ? log[0]->GetErrorText() : "not told";
    return Format("%.0fx%.0f", beam.GetMember().GetSection()->d, beam.GetMember().GetSection()->nominalMass);
  };
  EXPECT_EQ(design("METRIC", 310, 24), "310x24");
  EXPECT_EQ(design("IMPERIAL", 12, 16), "310x24");
  EXPECT_NE(design("METRIC", 0, 250).find("this size is not listed"), std::string::npos) << "no beam of 250 kg/m";
}

TEST(TextBeam, SaysThatNoSectionPasses) {
  const Country us(REGION::USA);
  BeamDescription description = FloorBeam();
  description.kind = "FLOOR JOIST";
  description.fireMinutes = 60;
  IMembrixBeam beam;
  beam.SetUp(description);
  beam.SetAreaLoad(40, 16, WMemberLoadType::Live);
  MErrorArray log;
  EXPECT_FALSE(beam.Design(log));
  ASSERT_EQ(log.GetSize(), 1);
  EXPECT_NE(log[0]->GetErrorText().find("no section of its material passes"), std::string::npos);
}

TEST(TextBeam, ReportsMissingInput) {
  const Country us(REGION::USA);
  const auto design = [](auto change) {
    BeamDescription description = FloorBeam();
    change(description);
    IMembrixBeam beam;
    beam.SetUp(description);
    beam.SetLineLoad(100, WMemberLoadType::Live);
    MErrorArray log;
    EXPECT_FALSE(beam.Design(log));
    return log.GetSize() == 1 ? log[0]->GetErrorText() : "not told";
  };
  EXPECT_NE(design([](BeamDescription& beam) {
              beam.kind = "floor beam", beam.material = "Brick";
            }).find("not in the materials databases"),
            std::string::npos);
  EXPECT_NE(design([](BeamDescription& beam) { beam.grade = "No.9"; }).find("not installed"), std::string::npos);
  EXPECT_NE(design([](BeamDescription& beam) { beam.span = 0; }).find("no length"), std::string::npos);
  EXPECT_NE(design([](BeamDescription& beam) { beam.span = -1, beam.cantilever = 2; }).find("no spans"),
            std::string::npos);
  EXPECT_NE(design([](BeamDescription& beam) { beam.fireMinutes = NAN; }).find("valid number"), std::string::npos);
}

// A load at 150 in whose location is entered as 150 ft isn't on the member, and an area load without a tributary width
// is zero. The design reports an error instead of leaving such a load out.
TEST(TextBeam, RefusesLoadsThatWouldHaveNoEffect) {
  const Country us(REGION::USA);
  IMembrixBeam beam;
  const auto design = [&](float place, float width) {
    BeamDescription description = FloorBeam();
    description.material = "Built-up";
    description.cantilever = 2;
    beam.SetUp(description);
    beam.SetPointLoad(500, place, WMemberLoadType::Live);
    beam.SetAreaLoad(40, width, WMemberLoadType::Live);
    MErrorArray log;
    const bool found = beam.Design(log);
    return found ? "" : log.GetSize() == 1 ? log[0]->GetErrorText() : "not told";
  };
  EXPECT_EQ(design(0, 4), "");
  EXPECT_EQ(design(14, 4), "");
  for (const float place : {-1.0f, 14.1f, 150.0f})
    EXPECT_NE(design(place, 4).find("is not on the member"), std::string::npos) << place;
  EXPECT_NE(design(6, 0).find("no tributary width"), std::string::npos);

  ASSERT_EQ(design(6, 4), "");
  ASSERT_GT(beam.GetMember().results.ratioSummary[1], 0);
  beam.SetPointLoad(500, 150, WMemberLoadType::Live);
  MErrorArray log;
  EXPECT_FALSE(beam.Design(log));
  EXPECT_EQ(beam.GetMember().results.ratioSummary[1], 0) << "that of the former loads";
  EXPECT_TRUE(beam.GetReactions().empty());
}

TEST(TextBeam, EveryKindFindsASectionInBothCountries) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    const bool us = region == REGION::USA;
    for (const auto& [kind, material] : std::vector<std::pair<const char*, const char*>>{{"FLOOR BEAM", "Glulam"},
                                                                                         {"ROOF BEAM", "Timber-soft"},
                                                                                         {"FLOOR JOIST", "Lumber-soft"},
                                                                                         {"ROOF JOIST", "MSR"},
                                                                                         {"FLOOR PANEL", "CLT"}}) {
      BeamDescription description;
      description.units = us ? "IMPERIAL" : "METRIC";
      description.kind = kind;
      description.material = material;
      description.span = us ? 13 : 4;
      description.laterallySupported = true;
      IMembrixBeam beam;
      beam.SetUp(description);
      const SpeciesEntry& species = beam.GetMember().GetMaterial()->GetSpecies().front();
      description.species = species.name;
      description.grade = species.grades.front().name;
      beam.SetUp(description);
      const WMember& member = beam.GetMember();
      const float width = member.IsSlab() ? us ? 12 : 1000 : member.IsJoist() ? us ? 16 : 400 : us ? 8 : 2.4f;
      beam.SetAreaLoad(us ? 12 : 0.5f, width, WMemberLoadType::Dead);
      beam.SetAreaLoad(us ? 40 : 1.9f, width, WMemberLoadType::Live);
      MErrorArray log;
      EXPECT_TRUE(beam.Design(log)) << kind << " in " << description.units;
      EXPECT_FALSE(member.results.summaryLines.empty());
    }
  }
}

// Calls the interface of plain C functions, which programs in other languages use.
TEST(TextBeam, WorksThroughPlainFunctions) {
  const Country us(REGION::USA);
  BeamInterface* beam = CreateBeamInterface();
  SetUpBeamInterface(beam, "IMPERIAL", "FLOOR JOIST", "Lumber-soft", "D.Fir-L", "No.2", 1.5f, 0, 12, 0, 0, 0, 1,
                     "NORMAL", 0, 0, 0, 0, 360, 0, 0);
  const float loads[8] = {10, 16, 40, 16};
  SetBeamInterfaceAreaLoads(beam, loads);
  EXPECT_EQ(DesignBeamInterface(beam), 1);
  EXPECT_GT(GetBeamInterfaceLineCount(beam, 0), 0);
  char line[8];
  EXPECT_TRUE(CopyBeamInterfaceLine(beam, 0, line, sizeof line));
  EXPECT_FALSE(CopyBeamInterfaceLine(beam, 99, line, sizeof line));
  EXPECT_STREQ(line, "");
  float reactions[63], lengths[7];
  GetBeamInterfaceReactions(beam, reactions);
  EXPECT_NEAR(reactions[9 + 1], 40 * 16 / 12.0f * 12 / 2, 15) << "live load on the second support";
  EXPECT_EQ(GetBeamInterfaceBearingLengths(beam, lengths), 2);
  EXPECT_EQ(HasBeamInterfacePassed(beam), 1);
  SetBeamInterfaceDepth(beam, 10);
  SetBeamInterfaceLineLoadOfType(beam, 100, 1);
  EXPECT_EQ(DesignBeamInterface(beam), 1);
  EXPECT_EQ(HasBeamInterfacePassed(beam), 0);
  SetUpBeamInterface(beam, "IMPERIAL", "FLOOR BEAM", "Built-up", "D.Fir-L", "Stud", 0, 13.25f, 12, 0, 0, 0, 1, "NORMAL",
                     0, 0, 0, 0, 0, 0, 0);
  testing::internal::CaptureStderr();
  EXPECT_EQ(DesignBeamInterface(beam), 0);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("this size is not listed"), std::string::npos);
  DestroyBeamInterface(beam);
  EXPECT_EQ(DesignBeamInterface(nullptr), 0);
}

TEST(KeywordSizes, ADepthGivenBeforeTheWidthIsNominalToo) {
  const Country us(REGION::USA);
  IMembrixBeam joist;
  joist.SetUp({"IMPERIAL", "FLOOR JOIST", "Lumber-soft", "D.Fir-L", "No.2", 0, 10, 12});
  joist.SetWidth(2);
  EXPECT_FLOAT_EQ(joist.GetMember().data.depth.to, 9.25f);
}

using enum WMemberLoadType;
using KeywordInTheUS = TestedInTheUS;
using KeywordInCanada = TestedInCanada;

TEST_F(KeywordInTheUS, KeywordJoistsHaveNominalSizesSpacingsPatternsAndBraces) {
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
TEST_F(KeywordInCanada, KeywordJoistsHaveTheirSpacing) {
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

}  // namespace
