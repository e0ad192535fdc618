#include <cmath>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/design/tables/SpanTable.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "tests/member/Country.h"

namespace {

// Returns a floor joist 2 x 10 of D.Fir-L No.2, braced, with 10 psf dead and 40 psf live load.
WJoist MakeJoist() {
  WJoist joist;
  joist.SetMaterial("Lumber-soft");
  joist.SetSpecies("D.Fir-L");
  joist.SetGrade("No.2");
  joist.SetWidth(1.5f, SizeForm::Actual);
  joist.SetDepth(9.25f, SizeForm::Actual);
  joist.data.width = {1.5f, 1.5f};
  joist.data.depth = {9.25f, 9.25f};
  joist.data.spanType = SpanType::Clear;
  joist.BuildSupportList({0, 100}, 1, Cantilevers::None);
  joist.CreateSupportingMembers();
  for (const auto& support : joist.data.supportingMembers) support->SetBearingLength(1.5f);
  for (const auto& [type, psf] : {std::pair{WMemberLoadType::Dead, 10.0f}, {WMemberLoadType::Live, 40.0f}}) {
    WLoad* load = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(type);
    load->SetDistribution(WDistribution::Area);
    load->SetFullLength(true);
    load->SetMagnitudes(psf / 144);
    load->SetTributaryWidth(joist.GetSpacing());
  }
  return joist;
}

// Finds the longest spans for joist spacings of 12, 16 and 19.2 in. Bending governs: the moment resistance M' is 900
// psi x 1.1 x 1.15 x 21.39 in³ = 24 353 lb-in. The load w includes a self-weight of 0.2746 lb/in. The clear span is
// sqrt(8 M' / w) - 1.5 in, because each reaction point is 0.75 in from the edge of its bearing. For the fourth spacing,
// 24 in, the subfloor is too thin, so there is no span.
TEST(SpanTable, CloserJoistsHaveLongerSpans) {
  const Country us(REGION::USA);
  WJoist joist = MakeJoist();
  DesignSettings settings;
  ASSERT_TRUE(GenerateSpanTable(joist, settings));
  ASSERT_EQ(joist.results.candidates.size(), 1u);
  const auto& table = joist.results.candidates[0].designs[0].spanTable;
  ASSERT_EQ(table.size(), 4u);
  for (size_t i = 0; const float spacing : {12.0f, 16.0f, 19.2f}) {
    const float w = 50 * spacing / 144 + 0.2746f;
    EXPECT_NEAR(table[i++].spanLengths[0], std::sqrt(8 * 24353 / w) - 1.5f, 0.1f) << spacing;
  }
  EXPECT_EQ(table[3].spanLengths[0], SpanNotMade);
  EXPECT_FLOAT_EQ(joist.GetSpanLength(0), 100) << "the member keeps its spans";
  EXPECT_FLOAT_EQ(joist.GetSpacing(), 16);
}

// Compares the longest spans with those of IRC table R502.3.1(2) for joists at 16 in, which are rounded to whole
// inches. The IRC designs joists for their clear span. The suite designs them for a span that is longer by half a
// bearing at each end, so 1.5 in are added to its clear spans here.
TEST(SpanTable, FloorJoistSpansAgreeWithTheBuildingCode) {
  const Country us(REGION::USA);
  DesignSettings settings;
  settings.analysis.ManualSelfWeight = true;  // the dead load of 10 psf includes the self-weight
  for (const auto& [species, grade, depth, feet, inches] : {std::tuple("D.Fir-L", "SS", 5.5f, 10, 4),
                                                            {"D.Fir-L", "SS", 11.25f, 21, 1},
                                                            {"D.Fir-L", "No.1", 9.25f, 16, 5},
                                                            {"Hem-Fir", "No.2", 7.25f, 12, 0},
                                                            {"Hem-Fir", "No.2", 11.25f, 17, 7},
                                                            {"S-P-F", "No.2", 9.25f, 15, 5}}) {
    WJoist joist = MakeJoist();
    EXPECT_TRUE(joist.SetSpecies(species) && joist.SetGrade(grade) && joist.SetWidth(1.5f, SizeForm::Actual) &&
                joist.SetDepth(depth, SizeForm::Actual));
    joist.data.depth = {depth, depth};
    ASSERT_TRUE(GenerateSpanTable(joist, settings));
    const float span = joist.results.candidates.at(0).designs[0].spanTable[1].spanLengths[0];
    EXPECT_NEAR(span + 1.5f, static_cast<float>(12 * feet + inches), 1) << species << " " << depth;
  }
}

// A wall of 300 lb/ft perpendicular to the joists loads each joist with 400 lb at a spacing of 16 in, but with 300 lb
// at 12 in. So the longest span at 12 in must be that for a point load of 300 lb.
TEST(SpanTable, APerpendicularWallLoadsJoistsInProportionToSpacing) {
  const Country us(REGION::USA);
  const auto spanAt12 = [](float force, bool acrossJoists) {
    WJoist joist = MakeJoist();
    WLoad* wall = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    wall->SetMemberLoadType(WMemberLoadType::Dead);
    wall->SetDistribution(WDistribution::Point);
    wall->SetMagnitudes(force);
    wall->SetStart(24);
    wall->SetPointUdlMark(acrossJoists);
    EXPECT_TRUE(GenerateSpanTable(joist, DesignSettings()));
    return joist.results.candidates.at(0).designs[0].spanTable[0].spanLengths[0];
  };
  EXPECT_NEAR(spanAt12(400, true), spanAt12(300, false), 0.01f);
}

// The loads were entered for a span of 100 in: 1000 lb at midspan, and 500 lb at the tip of a cantilever. When the
// table tries other spans, the loads must stay at midspan and at the tip.
TEST(SpanTable, LoadsKeepTheirRelativePositionWhenSpansChange) {
  const Country us(REGION::USA);
  const auto load = [](WMember& member, float force, float place) {
    WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Dead);
    load->SetDistribution(WDistribution::Point);
    load->SetMagnitudes(force);
    load->SetStart(place);
  };
  for (const float tip : {0.0f, 24.0f}) {
    const auto joistOf = [&](float span) {
      WJoist joist = MakeJoist();
      joist.BuildSupportList({0, span, span + tip}, tip > 0 ? 2 : 1, tip > 0 ? Cantilevers::Last : Cantilevers::None);
      load(joist, 1000, span / 2);
      if (tip > 0) load(joist, 500, span + tip);
      return joist;
    };
    WJoist table = joistOf(100);
    ASSERT_TRUE(GenerateSpanTable(table, DesignSettings()));
    const float longest = table.results.candidates.at(0).designs[0].spanTable[1].spanLengths[0];
    EXPECT_GT(std::fabs(longest - 100), 5);
    for (const float part : {0.99f, 1.01f}) {
      WJoist given = joistOf(part * longest);
      MErrorArray log;
      DesignMember(given, DesignSettings(), log);
      EXPECT_EQ(given.results.passed, part < 1) << tip << " " << longest;
    }
  }
}

// A load at 20% of the second span must stay there when the table tries other spans. If clear spans are entered, the
// position of the load includes the length of the inner bearing, here 12 in.
TEST(SpanTable, LoadsPastAWideBearingKeepTheirRelativePosition) {
  const Country us(REGION::USA);
  constexpr float bearing = 12, part = 0.2f;
  const auto joistOf = [](float span, SpanType type) {
    WJoist joist = MakeJoist();
    joist.data.spanType = type;
    joist.BuildSupportList({0, span, 2 * span}, 2, Cantilevers::None);
    joist.CreateSupportingMembers();
    for (const auto& support : joist.data.supportingMembers) support->SetBearingLength(bearing);
    WLoad* load = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Dead);
    load->SetDistribution(WDistribution::Point);
    load->SetMagnitudes(1000);
    load->SetStart((1 + part) * span + (type == SpanType::Clear ? bearing : 0));
    return joist;
  };
  for (const SpanType type : {SpanType::Clear, SpanType::Design}) {
    WJoist table = joistOf(60, type);
    ASSERT_TRUE(GenerateSpanTable(table, DesignSettings()));
    const float longest = table.results.candidates.at(0).designs[0].spanTable[1].spanLengths[0];
    for (const float share : {0.995f, 1.005f}) {
      WJoist given = joistOf(share * longest, SpanType::Clear);
      MErrorArray log;
      DesignMember(given, DesignSettings(), log);
      EXPECT_EQ(given.results.passed, share < 1) << static_cast<int>(type) << " " << longest;
    }
  }
}

// A moving load of 2000 lb acts on a square of 30 in, so a joist carries 800 lb of it at a spacing of 12 in, and 1280
// lb at 19.2 in. At 19.2 in, bending governs: 1280 (L / 4 - 30 / 8) + 1.608 L² / 8 = 24 353 lb-in gives a span L of
// 86.4 in between the reaction points, which is a clear span of 84.9 in.
TEST(SpanTable, TheShareOfAMovingLoadDependsOnTheJoistSpacing) {
  const Country us(REGION::USA);
  DesignSettings settings;
  settings.analysis.DesignForConcentratedLoad = 1;
  WJoist joist = MakeJoist();
  joist.SetSpacing(12);
  WLoad* moving = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  moving->SetMemberLoadType(WMemberLoadType::ConcentratedLive);
  moving->SetDistribution(WDistribution::Line);
  SetConcentratedLoad(joist, *moving, {2000, 30});
  ASSERT_TRUE(GenerateSpanTable(joist, settings));
  EXPECT_NEAR(joist.results.candidates.at(0).designs[0].spanTable[2].spanLengths[0], 84.9f, 0.1f);
}

// The loads are so small that the search steps from a span of 10 ft directly to one that is too long to be analysed
// with a moving load. Such a span must count as too long, and the search must continue.
TEST(SpanTable, SpansThatCannotBeAnalysedCountAsTooLong) {
  const Country us(REGION::USA);
  DesignSettings settings;
  settings.analysis.DesignForConcentratedLoad = 1;
  WJoist joist = MakeJoist();
  for (WLoad* load : joist.data.loads) load->Scale(0.01f);
  WLoad* moving = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  moving->SetMemberLoadType(WMemberLoadType::ConcentratedLive);
  moving->SetDistribution(WDistribution::Line);
  SetConcentratedLoad(joist, *moving, {20, 30});
  ASSERT_TRUE(GenerateSpanTable(joist, settings));
  EXPECT_GT(joist.results.candidates.at(0).designs[0].spanTable[0].spanLengths[0], 240);
}

// Steel sections have names with depth and mass instead of sizes. Each section must pass with a span 1% shorter than
// that in the table, and fail with one 1% longer.
TEST(SpanTable, FindsTheLongestSpanOfEachSteelSection) {
  const Country canada(REGION::Canada);
  WBeam beam;
  ASSERT_TRUE(beam.SetMaterial("Steel"));
  beam.ClearWidth();
  beam.data.width = {200, 200};
  beam.data.depth = {15, 22};
  beam.data.spanType = SpanType::Clear;
  beam.BuildSupportList({0, 3000}, 1, Cantilevers::None);
  beam.CreateSupportingMembers();
  WLoad* load = beam.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(WMemberLoadType::Live);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(10);
  WBeam table = beam;
  ASSERT_TRUE(GenerateSpanTable(table, DesignSettings()));
  ASSERT_GT(table.results.candidates.size(), 1u);
  for (const WProduct& product : table.results.candidates)
    for (const float part : {0.99f, 1.01f}) {
      WMember given = WithSection(beam, CatalogueChoice(product));
      given.BuildSupportList({0, part * product.designs[0].spanTable[0].spanLengths[0]}, 1, Cantilevers::None);
      MErrorArray log;
      EXPECT_EQ(DesignMember(given, DesignSettings(), log), DesignOutcome::Designed);
      EXPECT_EQ(given.results.passed, part < 1) << product.GetSection()->nominalMass;
    }
}

}  // namespace
