#include "common/edition/EditionTable.h"
#include "member/results/WDesign.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class CanadianReports : public ReportTest {
 protected:
  CanadianReports() : ReportTest(REGION::Canada) {}

  WBeam MakeFloorBeam() {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
    beam.data.loadSharing = LoadSharing::None;
    Span(beam, {0, 3600}, 1);
    Line(beam, Dead, 1);
    Line(beam, Live, 3);
    return beam;
  }
  WJoist Floor(WJoist joist, float span) {
    joist.joist->sheathing = {.kind = 2, .thicknessIndex = 4, .attachment = PanelAttachment::Nailed};
    joist.SetSpacing(400);
    Span(joist, {0, span}, 1);
    Area(joist, Dead, 0.5f);
    Area(joist, Live, 1.9f);
    return joist;
  }
};

// Before a fire the girder is stocky enough. What remains of it is so narrow that it buckles between its supports.
TEST_F(CanadianReports, AGirderThatBucklesOnlyInAFireNeedsBracing) {
  for (const auto& [grade, exposedSides] : {std::pair("24f-EX", 3), {"24f-E", 3}, {"24f-E", 0}}) {
    WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", grade, 175, 342);
    Span(girder, {0, 6000, 12000}, 2);
    Line(girder, Dead, 1.5f);
    Line(girder, Live, 3);
    girder.data.fireDesign.exposedSides = exposedSides;
    girder.data.fireDesign.requiredMinutes = 60;
    const bool burns = exposedSides > 0;
    const std::string report = Run(girder);
    EXPECT_EQ(bool(Reads(report, {"has no lateral support over Lu", "reduces the bending strength in a fire"})), burns);
    EXPECT_EQ(bool(Reads(report, {"EX grades should be considered"})), std::string_view(grade) == "24f-E");
  }
}

TEST_F(CanadianReports, JoistsOfTwoSpansNeedTheBracingOfTheirBottomEdge) {
  WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235);
  Span(joist, {0, 4290, 8580}, 2);
  joist.SetSpacing(400);
  Area(joist, Dead, 0.5f);
  Area(joist, Live, 1.9f);
  joist.GetSupportAt(1)->support.laterallySupported = false;
  EXPECT_TRUE(Reads(Run(joist), {"Bending due to", "The bottom edge is in compression", "O86"}));
  settings.gravity.CalculateKL = false;
  EXPECT_TRUE(Reads(Run(joist), {"PASSES"}));
}

TEST_F(CanadianReports, FloorBeam) {
  WBeam beam = MakeFloorBeam();
  // The factored reaction is 1.25 x 2.09 + 1.5 x 5.53 kN, and the beam resists 0.8 x 7 MPa x 89 x 89 mm.
  EXPECT_TRUE(Reads(Run(beam), {"CSA-O86-19", "Reaction | 10.91 10.91\n-",
                                "UNF.Dead | 2.09 2.09\n UNF.Live | 5.53 5.53\n UNF.Total| 7.62 7.62\n",
                                "Beam | 44.36 44.36\n", "Beam | 0.25 0.25\n", "in Wood standard.\n"}));
  settings.format.UnitSystem = Imperial;
  settings.gravity.O86Version = 2009;
  settings.gravity.NBCversion = 2010;
  settings.gravity.CalculateKL = false;
  EXPECT_TRUE(Reads(Run(beam), {"CSA-O86-09", "Reaction | 2452 2452\n", " Lb [in] | 3-1/2", "4x12", "2010 National",
                                "Update No. 1.", "(O86 5.5.4.2.1)"}));
}

TEST_F(CanadianReports, ADeckWithoutSnowCausesANote) {
  for (const auto& [wet, snow, told] : {std::tuple(true, 0.0f, true), {true, 2.0f, false}, {false, 0.0f, false}}) {
    WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3000);
    joist.data.dryService[0] = !wet;
    if (snow > 0) Area(joist, Snow, snow);
    EXPECT_EQ(bool(Reads(Run(joist), {"No snow load was entered on this outdoor member"})), told) << wet << snow;
  }
}

TEST_F(CanadianReports, AMissingLiveLoadIsReportedForASteepRoofButNotForACeiling) {
  for (const auto& [type, load, told] : {std::tuple(Snow, 0.5f, true), {Snow, 1.2f, false}, {Live, 0.5f, false}}) {
    WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235);
    joist.SetUsage(Usage::RoofJoist);
    joist.SetSpacing(400);
    Span(joist, {0, 3000}, 1);
    joist.data.slopeAngle = 50;
    Area(joist, Dead, 0.5f);
    Area(joist, type, load);
    EXPECT_EQ(bool(Reads(Run(joist), {"roof live load is missing: 1.0 kPa"})), told) << load;
  }
}

TEST_F(CanadianReports, ContinuousTimbersAreToBeGradedAlongTheirLength) {
  for (const auto& [material, grade, depth, spans, live, told] :
       {std::tuple("Timber-soft", "No.1", 292.0f, 2, 8.0f, true),
        {"Timber-soft", "No.1", 292.0f, 2, 1.0f, false},
        {"Timber-soft", "No.1", 292.0f, 1, 8.0f, false},
        {"Timber-soft", "No.1", 140.0f, 2, 2.0f, false},
        {"Glulam", "20f-E", 300.0f, 2, 12.0f, false}}) {
    WBeam beam = Make<WBeam>(material, "D.Fir-L", grade, 140, depth);
    Span(beam, {0, 3600, 7200}, spans);
    Line(beam, Dead, 1);
    Line(beam, Live, live);
    EXPECT_EQ(bool(Reads(Run(beam), {"GRADING: beams and stringers"})), told) << depth << " " << spans;
  }
}

// NBC 4.1.2.1.(3): the importance factor applies to snow, wind and earthquakes only.
TEST_F(CanadianReports, LowImportanceDoesNotReduceLiveLoads) {
  for (const WMemberLoadType type : {Live, StorageLiveCanada, Snow}) {
    float ratios[2];
    for (const ImportanceCategory category : {ImportanceCategory::Normal, ImportanceCategory::Low}) {
      WBeam beam = MakeFloorBeam();
      beam.data.importanceCategory = category;
      beam.data.loads[1]->SetMemberLoadType(type);
      const bool told = Run(beam).find("does not include Low Importance factor") != std::string::npos;
      EXPECT_EQ(told, type == Snow && category == ImportanceCategory::Low);
      ratios[category == ImportanceCategory::Low] =
          beam.data.product.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio;
    }
    EXPECT_EQ(ratios[0] > ratios[1], type == Snow);
  }
}

TEST_F(CanadianReports, LateralRestraintAtAnInteriorSupportIsReported) {
  for (const bool held : {false, true}) {
    WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 130, 380);
    Span(girder, {0, 4000, 8000, 12000}, 3);
    girder.GetSupportAt(1)->support.laterallySupported = false;
    girder.GetSupportAt(2)->support.laterallySupported = held;
    Line(girder, Live, 3);
    const std::string text = Run(girder);
    EXPECT_TRUE(Reads(text, {held ? "top = at supports 1, 3, 4," : "top = at end supports,"}));
    EXPECT_EQ(bool(Reads(text, {"restrained at end supports only"})), !held) << text;
  }
}

// If KL = 1 is assumed, the report must state which restraint the beam needs for it,
// especially where a support doesn't provide it.
TEST_F(CanadianReports, AnAssumedStabilityFactorNamesTheRestraintThatItNeeds) {
  settings.gravity.CalculateKL = false;
  for (const int spans : {1, 2}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 286);
    beam.data.loadSharing = LoadSharing::None;
    Span(beam, {0, 3600, 7200}, spans);
    if (spans == 2) beam.GetSupportAt(1)->support.laterallySupported = false;
    Line(beam, Live, 0.8f);
    EXPECT_TRUE(Reads(Run(beam), {" Fb+ 10.0 1.00 1.00 1.000 1.000 ", "both top and bottom edges to be held in line"}))
        << spans;
  }
}

TEST_F(CanadianReports, TheListingNamesTheLoadsOfEachPatternedCombination) {
  WBeam beam = MakeFloorBeam();
  Span(beam, {0, 3600, 7200}, 2);
  beam.data.loads[1]->SetPatternFlag(true);
  WLoad* lift = Load(beam, Live, WDistribution::Point, -8000);
  lift->SetStart(1800), lift->SetEnd(1800);
  Run(beam);
  EXPECT_TRUE(Reads(listing, {"1.25D + 1.5L (live down) 1.0D + 1.0L (live down) L_\n",
                              "1.25D + 1.5L (live down) 1.0D + 1.0L (live down) _L\n"}));
  lift->SetPatternFlag(true);
  Run(beam);
  EXPECT_TRUE(Reads(listing, {"1.25D + 1.5L (loads up @1.76) 1.0D + 1.0L (loads up @1.76)"}));
}

// Below the lowest fastener, 0.4 d above the underside, the beam resists no shear. So Vr is 0.6 x 31.9 kN.
TEST_F(CanadianReports, ShearAtAConnection) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286);
  Span(beam, {0, 3600}, 1);
  StandOn(beam, SupportType::Connection);
  beam.SetEndNotches(0.4f * 286, 50, NotchedEnds::Both, NotchKind::Bottom);
  Line(beam, Dead, 1);
  Line(beam, Live, 3);
  const std::string text = Run(beam);
  EXPECT_TRUE(Reads(text, {" Shear Vf = 10.65 Vr = 19.15 kN", " Fv 1.90 1.00 1.00 1.100 - 1.00 1.00 0.600 #2"}));
  EXPECT_FALSE(Reads(text, {"Notch"}));
}

TEST_F(CanadianReports, ContinuousGirderInAFire) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 215, 684);
  Span(girder, {0, 7000, 14000}, 2);
  StandOn(girder, SupportType::SillPlate);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  girder.beam->topLateralSupport = 1200;
  girder.data.importanceCategory = ImportanceCategory::High;
  Line(girder, Dead, 9);
  Line(girder, Live, 5)->SetPatternFlag(true);
  Line(girder, Snow, 3);
  Load(girder, Live, WDistribution::Point, 200000)->SetStart(7100);
  girder.data.fireDesign.exposedSides = 3;
  EXPECT_TRUE(Reads(Run(girder), {"Laminations: 215 mm max lam width;", "does not include High Importance",
                                  " Critical |", " Pt. load |", " 300.00 ", " UNF.Snow |", "^", "** ",
                                  "^ = O86 7.5.9.3", "**Minimum bearing", "based on the CSA O86-19, Annex B."}));
  EXPECT_TRUE(Reads(
      listing, {"Snow: 1.15 Snow: 0.9\n", " 3: 1.25D + 1.5S 1.0D + 1.0S -\n",
                "1 1.4D 0.650\n2 1.25D + 1.5L Uses O86 5.3.2.2", "LC 2: 1.25D + 1.5L\n", "Bearing | 0.8", "Pl / Ps"}));
  settings.gravity.UseO862024Fire = true;
  EXPECT_TRUE(Reads(Run(girder), {"CSA O86-19 Engineering", "based on the CSA O86-24, Annex B."}));
}

// A post with dead load only stands over the middle support. Its factored load of 1.4 x 40 kN is compared with a
// bearing resistance of 2/3 x 0.8 x 0.65 x 7 x 1.15 MPa x 130 x 66.75 mm.
TEST_F(CanadianReports, APostOverASupportGovernsWithItsOwnCombination) {
  WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 130, 380);
  Span(girder, {0, 3600, 7200}, 2);
  Line(girder, Dead, 1.2f);
  Line(girder, Live, 2.9f);
  Load(girder, Dead, WDistribution::Point, 40000)->SetStart(3645);
  EXPECT_TRUE(Reads(Run(girder), {" Pt. load |", " 56.00 ", " Beam | ", " 24.22 ", " 2.31^", "| #2 #1 #2\n",
                                  " KD | 1.00 0.65 1.00\n", "Support 2 – LC #1 = 1.4D\n"}));
}

TEST_F(CanadianReports, IJoistWithAHole) {
  WJoist joist = Floor(Make<WJoist>("I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f), 4800);
  const SetRevert library(GetFloorAssemblies(), WFloorArray(1));
  joist.iJoist.floorName = GetFloorAssemblies().front().name;
  Load(joist, WebHole, WDistribution::RoundOpening, 150)->SetStart(1800);
  EXPECT_TRUE(Reads(Run(joist), {"(400mm) kN/m2", "ADDITIONAL DATA", "Vibration: ", "CCMC, 1997"}));
  settings.gravity.CalculateKL = false;  // assumes KL = 1, which is possible for lumber only
  EXPECT_TRUE(Reads(Run(joist), {"Lateral support: top = "}));
  InitEdition(static_cast<OXRCustomer>(3), REGION::Canada);
  HangFromStrongHangers(joist);
  joist.data.vibrationDesign = true;  // this edition has a switch for the vibration check
  // The deflection limit is 8 / 4.8^1.3 mm for a span of 4.8 m.
  EXPECT_TRUE(Reads(Run(joist), {" Vibration ", "\n Defl'n =", "= 1.04 mm"}));
}

TEST_F(CanadianReports, AnEditionWithoutAShearRowShowsOneIfShearFails) {
  InitEdition(static_cast<OXRCustomer>(15), REGION::Canada);
  WBeam beam = MakeFloorBeam();
  EXPECT_EQ(Run(beam).find("Vf/Vr"), std::string::npos);
  Load(beam, Live, WDistribution::Point, 90000)->SetStart(600);
  EXPECT_TRUE(Reads(Run(beam), {"design criteria: ", "hear", "Shear Vf @d =", "Vf/Vr = "}));
}

TEST_F(CanadianReports, SawnJoist) {
  WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3600);
  joist.joist->gypsumCeiling = true;
  joist.SetEndNotches(40, 149, NotchedEnds::First, NotchKind::Bottom);
  joist.data.dryService[0] = false;
  joist.data.treatment = Treatment::Preservative;
  settings.preferences.ReactionUDL = 1;
  EXPECT_TRUE(Reads(
      Run(joist),
      {"Notches: 1 - bottom", "\n Wet service;\n Chemicals: preservative;\n Load sharing: Case 2;\n", "force=kN/m,",
       "UNF.Live | 3.50 3.50\n", "A.5.4.5,\n with 5% increase for lateral bracing spaced no more than 2m apart."}));
  for (const PanelAttachment attachment : {PanelAttachment::NailedAndGlued, PanelAttachment::Nailed}) {
    joist.joist->sheathing.attachment = attachment;
    const std::string text = ReplaceAll(Run(joist), "\n    ", " ");
    EXPECT_TRUE(Reads(text, {"panels are nailed", "choose Case 1"}));
    // The notes on nails already explain load sharing, so the report has no further note on Case 2.
    EXPECT_FALSE(Reads(text, {"LOAD SHARING Case 2"}));
    EXPECT_EQ(bool(Reads(text, {"nailed and glued to these joists", "choose nails without glue"})),
              attachment == PanelAttachment::NailedAndGlued);
  }
  EXPECT_FALSE(Reads(Run(joist), {"CONCRETE TOPPING"}));
  joist.joist->floorTopping = FloorTopping::Concrete;
  joist.joist->toppingThickness = 38;
  EXPECT_TRUE(Reads(Run(joist), {"CONCRETE TOPPING is not included in the self-weight"}));
  joist.joist->floorTopping = FloorTopping::None;
  joist.ClearSection();
  joist.data.depth = {};
  EXPECT_TRUE(Reads(Run(joist), {"Mf/Mr | Vf/Vr | Allow. | Allow | m^3\n", "38x235"}));
  EXPECT_TRUE(
      Reads(Run(joist, RunKind::SpanTable), {"18 mm OSB subfloor, nailed or screwed, w/bracing and GWB ceiling\n",
                                             "CLEAR SPANS(m)", "38 x 235 S-P-F No.1/No.2 | 4."}));
  joist.joist->panelWidth = 600;
  EXPECT_TRUE(Reads(Run(joist), {"w/bracing and GWB ceiling, panels 600\n mm wide\n", "SUGGESTED SECTIONS"}));
  joist.data.fireDesign.membrane = FireMembrane::GypsumBoard;
  joist.data.fireDesign.requiredMinutes = 45;
  EXPECT_TRUE(Reads(Run(joist, RunKind::SpanTable), {"Fire protection: the lightest that lasts 45 min;"}));
}

// A person of 1.3 kN at midspan bends a rafter as much as 2.6 kN of snow along the span. The spans of the three rafters
// carry 4.56, 2.28 and 4.56 kN of snow, so only the second one needs the load of a person there. At the tip of the long
// overhang, a person causes a moment of 2.6 kN-m, and the snow on the span only 2.28 kN-m.
TEST_F(CanadianReports, AMissingLoadOfOnePersonIsReportedOnlyForRaftersWithLittleSnow) {
  struct Case {
    float spacing, span, overhang;
    bool asked;
  };
  for (const auto& [spacing, span, overhang, asked] :
       {Case{600, 4000, 0, false}, {400, 3000, 0, true}, {600, 4000, 2000, true}}) {
    WJoist rafter = Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 286);
    rafter.SetUsage(Usage::RoofJoist);
    rafter.SetSpacing(spacing);
    overhang > 0 ? Span(rafter, {0, span, span + overhang}, 2, Cantilevers::Last) : Span(rafter, {0, span}, 1);
    Area(rafter, Dead, 0.5f);
    Area(rafter, Snow, 1.9f);
    EXPECT_EQ(bool(Reads(Run(rafter), {"CONCENTRATED LIVE LOAD: not", "Roofs"})), asked) << spacing;
    EXPECT_TRUE(Reads(Run(rafter), {"LOAD SHARING Case 2"}));
  }
}

// The seat of the hanger is 1.75 in = 44.45 mm long. The required bearing length must also be 1.75 in: if it
// were 45 mm, the seat would seem too short.
TEST_F(CanadianReports, TheSeatOfAHangerHasTheRequiredLength) {
  WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3600);
  for (const int node : {0, 1}) joist.GetSupportAt(node)->SetSupportType(SupportType::TableHanger);
  EXPECT_TRUE(Reads(Run(joist), {" Lb [mm] | 44 44\n Min req'd| 44 44\n", "Hanger at support 2: "}));
}

TEST_F(CanadianReports, AFloorSaysWhyItsVibrationIsNotChecked) {
  struct Case {
    int edition, method;
    const char *list, *species, *grade;
    float width, depth, slope;
    int spans;
    const char* limit;  // the end of the sentence that says why vibration isn't checked; null: it is checked
  };
  constexpr const char *lumber = "Lumber-soft", *spf = "S-P-F", *no2 = "No.1/No.2";
  const Case cases[] = {
      {2019, 0, lumber, spf, no2, 38, 235, 0, 1, nullptr},
      {2019, 0, lumber, spf, no2, 38, 235, 5, 1, nullptr},
      {2019, 0, lumber, spf, no2, 38, 235, 6, 1, "slopes over 5 degrees."},
      {2014, 1, lumber, spf, no2, 38, 235, 0, 1, nullptr},
      {2014, 1, lumber, spf, no2, 38, 235, 0, 2, "multi-span members."},
      {2014, 1, "LVL generic", "LVL", "1.9E generic", 44.45f, 301.625f, 0, 1, "materials other than lumber."},
      {2014, -1, "I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f, 0, 1, "materials other than lumber."}};
  for (const Case& each : cases) {
    WJoist joist = Make<WJoist>(each.list, each.species, each.grade, each.width, each.depth);
    joist = Floor(std::move(joist), 3600);
    if (each.spans > 1) Span(joist, {0, 3600, 7200}, 2);
    joist.data.slopeAngle = each.slope;
    settings.gravity.O86Version = each.edition;
    settings.gravity.VibrationMethodSawnLumber = settings.gravity.VibrationMethodIJoist = each.method;
    const std::string text = Run(joist);
    EXPECT_TRUE(Reads(text, {each.limit ? std::string("\n Vibration design not available for ") + each.limit
                                        : std::string("\n Vibration L =")}))
        << text;
  }
}

// The constants of the older method end at a joist spacing of 600 mm.
TEST_F(CanadianReports, TheOlderVibrationMethodEndsAtItsWidestSpacing) {
  settings.gravity.O86Version = 2014;
  settings.gravity.VibrationMethodSawnLumber = 1;
  for (const float spacing : {600.0f, 610.0f, 611.0f, 800.0f}) {
    WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3000);
    joist.SetSpacing(spacing);
    const std::string text = Run(joist);
    EXPECT_EQ(bool(Reads(text, {"Vibration design not available for a joist spacing over 610 mm."})), spacing > 610)
        << text;
    EXPECT_EQ(bool(Reads(text, {"\n Vibration L ="})), spacing <= 610) << text;
  }
}

TEST_F(CanadianReports, AFloorPassesWithThePrintedVibrationSpan) {
  for (float spacing = 300; spacing <= 600; spacing += 20) {
    WJoist joist = Floor(Make<WJoist>("Lumber-soft", "S-P-F", "No.1/No.2", 38, 235), 3600);
    joist.SetSpacing(spacing);
    const std::string text = Run(joist), symbol = "Lv =";
    const size_t at = text.find(symbol);
    ASSERT_NE(at, std::string::npos);
    Span(joist, {0, 1000 * std::stof(text.substr(at + symbol.size()))}, 1);
    Run(joist);
    EXPECT_TRUE(joist.GetDesignResults(WDesignResults::Governing)->vibration.passed) << spacing;
  }
}

TEST_F(CanadianReports, BuiltUpColumn) {
  WColumn column = Make<WColumn>("Built-up", "S-P-F", "No.1/No.2", 38, 140, 3);
  Span(column, {0, 3000}, 1);
  Axial(column, Dead, 8000);
  Axial(column, Snow, 12000);
  EXPECT_TRUE(Reads(Run(column), {"Pinned base;\n", "38x140 3-ply", " 3. BUILT-UP COLUMNS", "\n - Spacing of nails"}));
  column.SetAxialLoadEccentricity(30);  // causes reactions of 20 kN x 30 / 3000
  EXPECT_TRUE(Reads(Run(column), {" Opposite |", "UNF.Total| 0.20 -0.20\n"}));
}

// Timber of 6 x 6 in is graded as a post, but grade No.1 is stronger if it is graded as a beam: the report must ask for
// that. Timber of 6 x 12 in is always graded as a beam.
TEST_F(CanadianReports, APostWithTheStrengthOfABeamGradeSaysHowItMustBeGraded) {
  for (const float depth : {140.0f, 292.0f})
    for (const bool asked : {false, true}) {
      settings.gravity.UseBeamStringerGrade = asked;
      WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 140, depth);
      Span(post, {0, 3000}, 1);
      Axial(post, Live, 20000);
      const std::string text = Run(post);
      EXPECT_EQ(text.find("must therefore be graded") != std::string::npos, asked && depth < 200) << text;
    }
}

// Only permanent loads bend the column, but live load compresses it too. So the load duration factors KD differ.
TEST_F(CanadianReports, AColumnListsKdOfAxialAndLateralLoads) {
  WColumn column = Make<WColumn>("Lumber-soft", "S-P-F", "No.1/No.2", 89, 140);
  Span(column, {0, 3000}, 1);
  Axial(column, Dead, 2000);
  Axial(column, Live, 6000);
  Line(column, Dead, 0.2f);
  Run(column);
  EXPECT_TRUE(Reads(listing, {"Axial KD Lateral KD", "1 1.4D 0.650 0.650\n", "2 1.25D + 1.5L 1.000 0.650\n"}));
}

TEST_F(CanadianReports, WallStud) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.3/Stud", 38, 140);
  stud.SetSpacing(400);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 2700}, 1);
  Axial(stud, Dead, 2000);
  Axial(stud, Live, 4000);
  Area(stud, Wind, 1);
  stud.data.fireDesign.membrane = FireMembrane::GypsumBoard;
  EXPECT_TRUE(Reads(Run(stud), {"Fire protection: 1", "10.00 kN/m\n", "Case 2 system factor", "Component additive"}));
}

TEST_F(CanadianReports, FloorOfCLT) {
  WBeam floor;
  floor.SetUsage(Usage::FloorPanel);
  ChoosePanel(floor, DatabaseType::Slab, 175);
  Span(floor, {0, 4800}, 1);
  Area(floor, Dead, 1);
  Area(floor, Live, 2.4f);
  EXPECT_TRUE(Reads(Run(floor), {"Floor Panel\n", "Self-weight Dead Full Area 0.8", "1000x175"}));
}

// Adds a material with a single steel beam, W310x39.
void AddSteelBeams() {
  SectionEntry section;
  section.b = 165, section.d = 310, section.nominalB = 6.5f, section.nominalD = 12;
  section.nominalMass = 39, section.nominalWeight = 26, section.weightPerLength = 0.38f;
  section.S = 549e3f, section.I = 85.1e6f, section.EI = 200000 * section.I;
  section.Mr = 189e6f, section.Vr = 368e3f, section.luMin = 2260;
  std::vector<SpeciesEntry> species(1);
  species[0].name = "350W";
  GradeEntry& grade = species[0].grades.emplace_back();
  grade.name = "W", grade.steelFy = 350, grade.E = 200000;
  grade.widths->push_back({165, 6.5f, 310, 12, false, {section}});
  auto steel = std::make_unique<MaterialEntry>();
  steel->name = "Steel", steel->materialType = MaterialType::Steel, steel->databaseType = DatabaseType::Beam;
  steel->species = std::make_shared<std::vector<SpeciesEntry>>(std::move(species));
  GetMaterialData().Add(DatabaseType::Beam, std::move(steel));
}

TEST_F(CanadianReports, SuggestedWallPanelsSayHowTheirRatiosAddUp) {
  WColumn wall;
  wall.SetUsage(Usage::WallPanel);
  ChoosePanel(wall, DatabaseType::WallSlab, 105);
  wall.data.depth = {};
  Span(wall, {0, 3000}, 1);
  Axial(wall, Dead, 20000);
  Line(wall, Wind, 1);
  EXPECT_TRUE(Reads(Run(wall), {"SUGGESTED SECTIONS", " Comb'd = Pf/Pr + Mf/(Mr(1-Pf/Pe)).\n"}));
  EXPECT_TRUE(Reads(listing, {"1: 1.4D", "Load combination (LC) 0 consists of self-weight only", "AXIAL, SHEAR"}));
  settings.gravity.OmitSecondaryMoment = true;
  EXPECT_TRUE(Reads(Run(wall), {" Comb'd = Pf/Pr + Mf/Mr.\n", "does not include secondary moment"}));
}

TEST_F(CanadianReports, SteelBeam) {
  AddSteelBeams();
  WBeam beam;
  ASSERT_TRUE(beam.SetMaterial("Steel") && beam.SetSpecies("350W") && beam.SetGrade("W"));
  beam.data.builtUpFastener = BuiltUpFastener::NoPlies;
  beam.data.width = beam.data.depth = {};
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  Span(beam, {0, 6000}, 1);
  StandOn(beam, SupportType::Column);
  Line(beam, Dead, 5);
  Line(beam, Live, 10);
  EXPECT_TRUE(Reads(Run(beam), {"dxmass", "310x39 0.5", " 236\n"}));
  ASSERT_TRUE(beam.SetWidth(310, SizeForm::SteelMetric) && beam.SetDepth(39, SizeForm::SteelMetric));
  beam.data.width = {310, 310};
  beam.data.depth = {39, 39};
  EXPECT_TRUE(Reads(
      Run(beam), {"Capacity |\n Support |", " fc sup |", "310x39 @ 0.380 kN/m", "CSA S16-14", "WEBS are not checked"}));
  StandOn(beam, SupportType::OtherNonWood);
  EXPECT_TRUE(Reads(Run(beam), {"MAXIMUM REACTIONS (kN):", "(UNF = Unfactored Reactions)"}));  // no bearing is checked
  EXPECT_FALSE(Reads(Run(beam), {"TORSION"}));
  beam.data.loads.GetAt(0)->SetOrientation(WLoadOrientation::Front);
  EXPECT_TRUE(Reads(Run(beam), {"TORSION from loads on one face"}));
  beam.data.loads.GetAt(0)->SetOrientation(WLoadOrientation::Transverse);
  StandOn(beam, SupportType::Connection);
  for (const auto& at : beam.data.supportingMembers)
    at->support.connection = {.design = true, .shortTerm = 50000, .standardTerm = 50000, .longTerm = 50000};
  EXPECT_TRUE(Reads(Run(beam), {" Beam | 50.00 50.00\n", " Des ratio|\n Beam | 1.3", "design criteria: Bearing"}));
  StandOn(beam, SupportType::OtherNonWood);
  Span(beam, {0, 6000, 12000}, 2);
  beam.beam->bottomLateralSupport = LateralSupport::Continuous;
  beam.data.slopeAngle = 30;
  EXPECT_FALSE(Reads(Run(beam), {"axial force"}));  // a ratio of 0.5 leaves enough reserve for it
  Line(beam, Live, 12);
  EXPECT_TRUE(Reads(Run(beam), {"The axial force from gravity loads on the slope is not included for steel"}));
}

TEST_F(CanadianReports, SteelColumn) {
  WColumn column = Make<WColumn>("Hollow steel", "350W", "Rectangular", 76.2f, 127);
  column.data.third = {6.4f, 6.4f};
  column.data.product.SetSectionBySize(6.4f, 127, false);
  Span(column, {0, 3500}, 1);
  Axial(column, Dead, 60000);
  Axial(column, Live, 80000);
  Line(column, Wind, 1.5f);
  EXPECT_TRUE(Reads(Run(column), {"DESIGN CHECK", "Ld = 3.5 m;", "127x76x6.4", "CSA-S16-14"}));
  EXPECT_FALSE(Reads(listing, {"KD FACTORS"}));
  column.column->depthLengthFactor = 1.5f;
  EXPECT_TRUE(Reads(Run(column), {"Ld = 3.5 m; Ke = 1.5;"}));
  column.column->depthLengthFactor = 1;
  column.ClearWidth();
  column.data.width = column.data.depth = column.data.third = {};
  EXPECT_TRUE(Reads(Run(column), {"dxbxt", "Tot. Mass", "Rectangular 127x102x3.2 0.86"}));
}

}  // namespace
