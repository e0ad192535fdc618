#include <cstdio>

#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/supports/Fasteners.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/MemberDescription.h"
#include "platform/core/Path.h"
#include "tests/Folders.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

class USReports : public ReportTest {
 protected:
  USReports() : ReportTest(REGION::USA) {}

  WBeam MakeFloorBeam(float depth = 11.25f) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, depth);
    Span(beam, {0, 144}, 1);
    Line(beam, Dead, 60);
    Line(beam, Live, 200);
    return beam;
  }
  WJoist MakeIJoist() {
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
    joist.SetSpacing(16);
    Span(joist, {0, 216}, 1);
    Area(joist, Dead, 12);
    Area(joist, Live, 40);
    return joist;
  }
  static void LeaveSizeOpen(WMember& member) {
    member.ClearWidth();
    member.data.width = member.data.depth = {};
  }
};

TEST_F(USReports, FloorBeam) {
  WBeam beam = MakeFloorBeam();
  beam.data.description = "100 %s, \"B1\"";
  settings.company.Name = "Müller & Sons";
  settings.project.Lines[1] = "Lot 7";
  settings.notes.Notes[0] = {"Not switched on", false};
  settings.notes.Notes[3] = {"At most 50%d, \"wet\"", true};
  // The dead load is 60 plf on 12.29 ft and a self-weight of 9.35 plf on 12 ft; each support carries half of it. The
  // bearing capacity is 625 psi on 3.5 x 3.5 in.
  EXPECT_TRUE(Reads(Run(beam),
                    {"Beam 3 ", "Müller & Sons |\n | Lot 7\n", "DESIGN CHECK - TQR 2024\nBeam: 100 %s, \"B1\"\n",
                     "Load2 Live Full UDL 200.0 plf\nSelf-weight Dead Full UDL 9.4 plf\n",
                     "Dead | 425 425\n Live | 1229 1229\n Total | 1654 1654\n Capacity |\n Beam | 7656 7656\n Des "
                     "ratio|\n Beam | 0.22 0.22\n Load case| #2 #2\n B.Length | 3-1/2 3-1/2\n Min req'd| 13/16 13/16\n",
                     "D.Fir-L, No.2, 4x12 @ 9.35", "PASSES", "DESIGN NOTES:", " 3. Sawn lumber bending",
                     ". At most 50%d, \"wet\"\n"}));
  EXPECT_FALSE(Reads(RenderText(report), {"Not switched on"}));
  EXPECT_TRUE(Reads(RenderCsv(report), {"Load 1,", "Start Magnitude 2,", ",200.0\n", "F' theta @  1,", ",7656\n",
                                        ",\"At most 50%d, \"\"wet\"\"\"\n"}));
  // The listing has the shear wL/2 and the moment wL^2/8 for w = 269.35 plf and L = 12 ft.
  EXPECT_TRUE(
      Reads(listing, {" 2: D+L 2\n", " 1 | 2 1616 -1616 0 0 4848 6.0\n", " 2 | 1654 1654\n", "1 D only 0.900\n"}));
  EXPECT_TRUE(Reads(RenderCsv(analysisListing), {"Bending Magnitude Span 1 LC 2,", ",4848\n"}));

  settings.analysis.ManualSelfWeight = true;
  settings.format.UnitSystem = Metric;
  EXPECT_TRUE(Reads(Run(beam), {"has NOT been included", "Load2 Live Full UDL 2.92 kN/m\n\n", "Live | 5.47 5.47\n",
                                "No.2, 89x286\n"}));
  EXPECT_TRUE(Reads(listing, {"-\n 1 | 1 1.60 -1.60"}));
  EXPECT_FALSE(IsMetric()) << "the units of a report end with it";

  WBeam shallow = MakeFloorBeam(7.25f);
  EXPECT_FALSE(Reads(Run(shallow), {"PASSES"}));
}

TEST_F(USReports, WarnOfBearingsThatTakeUpTheSpan) {
  for (const float load : {2000.0f, 30000.0f}) {  // point load in lb, 1 ft from the support
    WBeam beam = MakeFloorBeam();
    Span(beam, {0, 48}, 1);
    Load(beam, Live, WDistribution::Point, load)->SetStart(12);
    for (const auto& at : beam.data.supportingMembers) at->SetBearingLength(BearingLength::Unknown);
    const std::string text = ReplaceAll(Run(beam), "\n    ", " ");
    EXPECT_EQ(bool(Reads(text, {"more than a quarter of its span"})), load > 2000) << text;
  }
}

// The bearing length that a report requires must pass when it is entered. 923 plf on two spans of 12 ft cause a
// reaction of 13 845 lb at the middle support. A beam 3.5 in wide that resists 625 psi needs 6.33 in for this.
// The bearing area factor Cb would reduce the length to 5.96 in. But bearings of 6 in or more have no such
// factor, so a length rounded to 6 in would fail.
TEST_F(USReports, TheRequiredBearingLengthPasses) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(beam, {0, 144, 288}, 2);
  Line(beam, Live, 923);
  settings.analysis.ManualSelfWeight = true;
  const auto design = [&](float bearing) {
    beam.GetSupportAt(1)->SetBearingLength(bearing);
    return Run(beam);
  };
  const auto getRatio = [&] { return beam.GetDesignResults(WDesignResults::Governing)->bearing.supports[1].ratio; };
  for (const float tooShort : {BearingLength::Unknown, 3.0f, 6.0f}) {
    const std::string text = design(tooShort), row = text.substr(text.find(" Min req'd|"), 60);
    EXPECT_NE(row.find("6-3/8"), std::string::npos) << tooShort << row;
  }
  EXPECT_GT(getRatio(), 1.05f);
  design(6.375f);
  EXPECT_LT(getRatio(), 1);
}

// The live load deflects the span by 0.47 in, which is only L/406. But it also lifts the tip of the cantilever,
// which is 6 in long, by 1/127 of that length.
TEST_F(USReports, SayThatTheTipOfAnUnloadedCantileverGoverns) {
  const std::string governs = "The deflection of the tip beyond the last support governs", setting = "tick \"Ignore";
  WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 9.25f);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  Span(beam, {0, 192, 198}, 2, Cantilevers::Last);
  Line(beam, Dead, 10);
  Line(beam, Live, 70);
  for (WLoad* load : beam.data.loads) {
    load->SetFullLength(false);
    load->SetEnd(192), load->SetInitialStart(0), load->SetInitialEnd(192);
  }
  const auto design = [&] { return ReplaceAll(Run(beam), "\n    ", " "); };
  EXPECT_TRUE(Reads(design(), {"Deflection", governs, setting}));
  settings.gravity.IgnoreCantileverDeflection = true;
  EXPECT_TRUE(Reads(design(), {"PASSES"}));
  settings.gravity.IgnoreCantileverDeflection = false;
  Load(beam, Live, WDistribution::Point, 20)->SetStart(198);
  EXPECT_TRUE(Reads(design(), {governs + ". The tip moves upward", "neither upward nor downward"}));
}

TEST_F(USReports, NameTheEntriesThatBraceACompressedEdge) {
  const std::string loose = "tick \"Laterally supported at support\"",
                    zero = "Lu can therefore be measured to the points of zero moment",
                    joined = "no lateral support over Lu = ";
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
  Span(joist, {0, 144, 288}, 2);
  joist.SetSpacing(16);
  Area(joist, Dead, 10);
  Area(joist, Live, 40);
  const auto design = [&] { return ReplaceAll(Run(joist), "\n    ", " "); };  // joins the lines of a paragraph
  bool& held = joist.GetSupportAt(1)->support.laterallySupported;
  held = false;  // to hold it isn't enough: see below
  EXPECT_TRUE(Reads(design(), {"The bottom edge is in compression", joined + "24.00 ft",
                               "reduces the bending strength to 28%", "at most 96\"", zero}));
  EXPECT_FALSE(Reads(RenderText(report), {loose}));
  held = true;
  EXPECT_TRUE(Reads(design(), {joined + "12.00 ft", "reduces the bending strength to 53%", zero}));
  settings.gravity.LuZeroMoment = true;  // the moment is zero 3 ft to each side of the support
  EXPECT_TRUE(Reads(design(), {"PASSES"}));
  EXPECT_FALSE(Reads(RenderText(report), {joined}));

  settings.gravity.LuZeroMoment = held = false;
  LeaveSizeOpen(joist);
  EXPECT_TRUE(
      Reads(design(), {"SUGGESTED", "A lighter section, D.Fir-L No.2 2x", "fails: bending", joined + "24.00 ft"}));

  WBeam girder = Make<WBeam>("Built-up", "D.Fir-L", "No.2", 1.5f, 11.25f, 2);
  Span(girder, {0, 144}, 1);
  Line(girder, Live, 215);
  EXPECT_TRUE(Reads(Run(girder), {"on the width of one ply", "The top edge is in compression"}));
}

// A beam 3-1/2 in wide resists 625 psi on 3.5 x 3.5 in, which is 7660 lb.
TEST_F(USReports, APostThatCrushesTheTopOfTheMemberIsNamed) {
  for (const float load : {5000.0f, 9000.0f})
    for (const bool open : {false, true}) {
      WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 15.25f);
      Span(beam, {0, 48}, 1);
      Load(beam, Live, WDistribution::Point, load)->SetStart(24);
      if (open) LeaveSizeOpen(beam);
      EXPECT_EQ(bool(Reads(Run(beam), {open ? "SUGGESTED" : "DESIGN SECTION", "POINT LOAD: if this load"})),
                load > 7660)
          << open;
    }
}

TEST_F(USReports, SayWhereTheDesignValuesAreFrom) {
  AddMadeMaterial("House oak", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase&) {});
  const std::tuple<const char*, const char*, const char*, float, const char*> beams[] = {
      {"Lumber-soft", "D.Fir-L", "No.2", 3.5f, "Design values are from the TQR Supplement."},
      {"House oak", "D.Fir-L", "No.2", 3.5f, "Design values are from a custom materials database."},
      {"LVL generic", "LVL", "1.9E generic", 1.75f, "confirm them for the product used."}};
  for (const auto& [material, species, grade, b, source] : beams) {
    WBeam beam = Make<WBeam>(material, species, grade, b, b < 2 ? 11.875f : 11.25f);
    Span(beam, {0, 144}, 1);
    Line(beam, Dead, 60);
    EXPECT_TRUE(Reads(Run(beam), {source}));
  }
}

// By the span tables for houses, which ignore self-weight, a 2x8 rafter at 24 in may span 14 ft 10 in. This one spans
// 14 ft 2 in, and passes only if roof live load counts as a construction load.
TEST_F(USReports, SayThatRoofLiveLoadsMayBeConstructionLoads) {
  WJoist rafter = Make<WJoist>("Lumber-soft", "S-P-F", "No.2", 1.5f, 7.25f);
  Span(rafter, {0, 170}, 1);
  rafter.SetSpacing(24);
  rafter.data.totalDeflectionLimit = rafter.data.liveDeflectionLimit = 100;
  Area(rafter, Dead, 10);
  Area(rafter, RoofLive, 20);
  EXPECT_TRUE(Reads(Run(rafter), {"design criteria: Bending", "NOTE: Roof live loads have"}));
  rafter.data.roofLiveLoadsAreConstruction = true;
  EXPECT_TRUE(Reads(Run(rafter), {"PASSES"}));
  EXPECT_FALSE(Reads(RenderText(report), {"NOTE: Roof live"}));
}

// ASCE 7-22 gives snow loads at strength level, and this design reduces them. Those of ASCE 7-16 are about a third
// lower and count in full, so the report must not ask for strength level.
TEST_F(USReports, AskForLoadsAtStrengthLevelIfTheDesignReducesThem) {
  WBeam beam = MakeFloorBeam();
  for (const auto& [year, type, told] : {std::tuple(2022, Snow, true), {2022, RoofLive, false}, {2016, Snow, false}}) {
    settings.gravity.ASCEEdition = year;
    beam.data.loads[1]->SetMemberLoadType(type);
    EXPECT_EQ(bool(Reads(Run(beam), {"those of ASCE 7-22, at strength level."})), told) << year;
  }
  beam.data.loads[1]->SetMemberLoadType(Wind);
  for (const BuildingCode code : {BuildingCode::ASCE, BuildingCode::UBC}) {  // the UBC counts wind in full
    settings.analysis.DesignCode = code;
    EXPECT_EQ(bool(Reads(Run(beam), {"WIND LOADS must be those of ASCE 7"})), code == BuildingCode::ASCE);
  }
  beam.data.loads[1]->SetMemberLoadType(WMemberLoadType::Seismic);
  EXPECT_TRUE(Reads(Run(beam), {"SEISMIC LOADS", "the overstrength factor"}));
  beam.data.loads[1]->SetMemberLoadType(WMemberLoadType::Impact);
  EXPECT_TRUE(Reads(Run(beam), {"IMPACT LOADS are designed with the load duration factor"}));
}

// Each reaction is half of 90 plf downwards, or 250 plf upwards, on 12.29 ft.
TEST_F(USReports, DownwardAndUpwardWindHaveSeparateReactions) {
  WBeam beam = MakeFloorBeam();
  Line(beam, Wind, 90);
  EXPECT_FALSE(Reads(Run(beam), {" or |"}));
  EXPECT_FALSE(Reads(Run(beam), {"There is uplift at"}));
  Line(beam, Wind, -250);
  EXPECT_TRUE(Reads(Run(beam), {"There is uplift at support 1, support 2."}));
  EXPECT_TRUE(Reads(Run(beam), {"Wind | 553 553\n or | -1536 -1536\n"}));
  // A capacity that is left from an earlier kind of support resists nothing.
  for (const auto& at : beam.data.supportingMembers) at->support.connection = {.design = true, .woodCapacity = 9000};
  EXPECT_TRUE(Reads(Run(beam), {"There is uplift at support 1, support 2."}));
  LeaveSizeOpen(beam);
  EXPECT_TRUE(Reads(Run(beam), {"SUGGESTED", "There is uplift at support 1, support 2."}));
}

TEST_F(USReports, ContinuousGirderInAFire) {
  WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 21);
  Span(girder, {0, 240, 480, 552}, 3, Cantilevers::Last);
  StandOn(girder, SupportType::Column);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  girder.beam->topLateralSupport = 48;
  Line(girder, Dead, 300);
  Line(girder, Live, 600)->SetPatternFlag(true);
  Line(girder, Wind, -900);
  WLoad* drift = Line(girder, Snow, 0);
  drift->SetName("Drift behind parapet 2");
  drift->SetFullLength(false);
  drift->SetStart(60);
  drift->SetEnd(180);
  drift->SetMagnitudes(0, 25);
  Load(girder, Dead, WDistribution::Point, 2500)->SetStart(120);
  Load(girder, PointOfInterest, WDistribution::PointOfInterest, 0)->SetStart(120);
  girder.data.fireDesign.exposedSides = 3;
  girder.data.fireDesign.exposed = {true, false, true, true};
  girder.data.fireDesign.requiredMinutes = 90;
  girder.data.fireDesign.sideProtection[0] = BoardProtection::OneThick;
  EXPECT_TRUE(Reads(
      Run(girder),
      {"Exposed to fire on both d-faces and one b-face; Req’d duration: 1.5 hrs;\n Protection: bottom - 5/8\" Type X",
       "Drift behind 2 Snow Triangular No 5.00 15.00 0.0 300.0 plf\n", "| 20.00 20.00 6.00 ft\n", "| ^ ^ ^\n",
       " Uplift |", " Wind | -", "Len (fire)|", " Fc sup |", "Protection = bottom: 40 min,", "(to be confirmed)",
       "TQR Chapter 16", "You must confirm the protection time before you rely"}));
  EXPECT_TRUE(Reads(listing, {"POINTS OF INTEREST", " 10.00 | 0 |"}));
  settings.gravity.Procedure = DesignProcedure::LRFD;
  settings.format.UnitSystem = Metric;
  EXPECT_TRUE(Reads(Run(girder), {"Strength Design from ASCE 7-22 2.3", "force=kN, length=mm",
                                  "Chapter 16 and Allowable Stress Design"}));
  EXPECT_TRUE(Reads(listing, {" 2: 1.2D+1.6L 2\n", "For deflection", " 2: D+L 2", "TIME EFFECT FACTORS:", "Lambda\n",
                              "1 1.4D 0.600\n"}));
}

TEST_F(USReports, IJoistWithAHole) {
  WJoist joist = MakeIJoist();
  StandOn(joist, SupportType::Wall);
  WLoad* hole = Load(joist, WebHole, WDistribution::RoundOpening, 6);
  hole->SetStart(72);
  EXPECT_TRUE(Reads(Run(joist), {"@ 16.0 [in] spacing\n Opening: Load3, diameter 6 (in), at 6.00 ft from left end;\n",
                                 "Live Full Area 40.00 (16.0\") psf\nSelf-weight", "Stiffener| No No\n",
                                 "Cb support| 1.15 1.15\n Fcp sup | 625 625\n", "No stud", "APA Z725"}));
}

TEST_F(USReports, AShortBearingShowsItsRequiredLength) {
  WJoist joist = MakeIJoist();
  EXPECT_FALSE(Reads(Run(joist), {"Min req'd"}));
  joist.data.supportingMembers.front()->support.bearingLength = 1.5f;
  EXPECT_TRUE(Reads(Run(joist), {"inf.", "B.Length | 1-1/2", "Min req'd| 1-3/4", "design criteria:", "earing"}));
}

TEST_F(USReports, AHangerWhoseBearingIsTooShortIsNamed) {
  WJoist joist = MakeIJoist();
  for (const int node : {0, 1}) {
    joist.GetSupportAt(node)->SetSupportType(SupportType::TableHanger);
    joist.GetSupportAt(node)->support.hanger.model = "Generic top I 11.875";
  }
  EXPECT_EQ(Run(joist).find("provides a bearing length of"), std::string::npos);
  Area(joist, Live, 46);
  EXPECT_TRUE(
      Reads(Run(joist), {"Hanger at support 1: ", "The hanger at support 1 provides a bearing length of 2\", but",
                         "design criteria: ", "earing"}));
}

TEST_F(USReports, SlopedJoistOnAHangerAndAConnection) {
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
  joist.SetUsage(Usage::RoofJoist);
  joist.SetSpacing(24);
  Span(joist, {0, 144}, 1);
  Area(joist, Dead, 10);
  Area(joist, Snow, 30);
  Area(joist, Wind, -25);
  joist.data.slopeAngle = 18.435f;
  EXPECT_TRUE(Reads(Run(joist), {"Pitch: 4/12;\n", " F'theta |", "SLOPED BEAMS", "LOADS on a slope", "RAFTERS",
                                 "forces are 0.33 times"}));

  joist.data.slopeAngle = 0;
  joist.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  joist.GetSupportAt(1)->SetSupportType(SupportType::Connection);
  joist.GetSupportAt(1)->support.connection = {true, false, 600, 900, true};
  EXPECT_TRUE(Reads(Run(joist), {"Uplift |", "Capacity |", "Support | - 900\n Uplift |", " CD uplift| 1.60 -\n",
                                 "Hanger at support 1: ", "When supported by a connection", "generic hangers"}));
}

// The wood of the connection is governed by 629 lb of dead load and 0.7 x 1258 lb of snow load, with CD = 1.15. The
// steel must resist the largest force, 1856 lb from dead load, snow and wind.
TEST_F(USReports, SteelOfAConnectionIsComparedWithTheGreatestForce) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  settings.analysis.ManualSelfWeight = true;
  Span(beam, {0, 144}, 1);
  Line(beam, Dead, 100);
  Line(beam, Snow, 200);
  Line(beam, Wind, 200);
  for (int i : {0, 1}) {
    beam.GetSupportAt(i)->SetSupportType(SupportType::Connection);
    beam.GetSupportAt(i)->support.connection = {true, false, 1350, 1950, true};
    SetFastenerDistances(beam, i, 2, 2);
  }
  EXPECT_TRUE(Reads(Run(beam), {" Total | 1856 1856\n Critical | 1510 1510\n",
                                " Wood | 1552 1552\n Steel | 1950 1950\n", " Wood | 0.97 0.97\n Steel | 0.95 0.95\n"}));
  for (int i : {0, 1}) beam.GetSupportAt(i)->support.connection.steelCapacity = 1500;
  EXPECT_TRUE(Reads(Run(beam), {" Wood | 1552 1552\n Steel | 1500 1500\n", " Wood | 0.97 0.97\n Steel | 1.24 1.24\n",
                                "design criteria: Bearing"}));
}

// The report doesn't know the holes for the fasteners. They matter only where the beam bends over a connection.
TEST_F(USReports, HolesOfAConnectionBetweenSpansWeakenTheSection) {
  for (const int support : {0, 1}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 120, 240}, 2);
    Line(beam, Live, 100);
    beam.GetSupportAt(support)->SetSupportType(SupportType::Connection);
    EXPECT_EQ(Reads(Run(beam), {"Verify the net section"}), support == 1);
  }
}

// The largest reaction is that of dead load, live load and wind, 1490 plf on 147.5 in. But under wind the end grain of
// the post below is 1.6 times as strong. So the reaction without wind, from 1200 plf, is closer to its strength.
TEST_F(USReports, ThePostBelowHasItsOwnGoverningReaction) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "SS", 5.5f, 11.25f);
  Span(beam, {0, 144}, 1);
  StandOn(beam, SupportType::Column);
  Line(beam, Dead, 200);
  Line(beam, Live, 1000);
  Line(beam, Wind, 1200);
  settings.analysis.ManualSelfWeight = true;
  EXPECT_TRUE(Reads(Run(beam), {"Total | 9157 9157", "on Support| 7375 7375"}));
  const std::string csv = RenderCsv(report), total = "Total Load @  0,";
  EXPECT_TRUE(Reads(csv.substr(csv.find(total)), {"9157\n"})) << csv;
  EXPECT_EQ(csv.find(total), csv.rfind(total));
}

TEST_F(USReports, BuiltUpColumn) {
  WColumn column = Make<WColumn>("Built-up", "S-P-F", "No.2", 1.5f, 5.5f, 3);
  Span(column, {0, 120}, 1);
  column.column->widthLengthFactor = 0.8f;
  Axial(column, Dead, 2000);
  Axial(column, Snow, 3000);
  column.data.loads[1]->SetEccentricity(0.92f);
  EXPECT_TRUE(
      Reads(Run(column), {"Built-up fastener: nails;\n Ke x Lb: 0.8 x 10.0 = 8.0 ft;\n",
                          "Snow Axial (Ecc. = 0.92\") 3000 lbs\n", "2x6 3-ply", "TQR Clause 15.3", "eccentricity"}));
  // The eccentric moment is 0.7 x 3000 lb x 0.92 in. The self-weight acts on the axis of the column, so it causes none.
  EXPECT_TRUE(Reads(listing, {"AXIAL, SHEAR", "Eccentric Moment", " 2 | 161\n", "Axial CD Lateral CD"}));

  EXPECT_FALSE(Reads(listing, {"Bolt holes"}));
  column.data.builtUpFastener = BuiltUpFastener::Bolted;
  EXPECT_TRUE(Reads(Run(column), {"TQR Clause 15.3", "Bolt holes are not deducted from the section."}));

  column.data.loads[1]->SetEccentricity(-12.5f);
  EXPECT_TRUE(Reads(Run(column), {"(Ecc.=-12.50\") 3000"}));
  settings.format.UnitSystem = Metric;
  EXPECT_TRUE(Reads(Run(column), {"(Ecc.=-318 mm) 13.34"}));
  settings.format.UnitSystem = Imperial;

  // The report shows the automatic eccentricity, also if the settings make it 0.
  column.SetAxialLoadAutoFlags(true, settings.gravity);
  for (const auto& [part, shown] : {std::pair(1 / 6.0f, "(Ecc. = 0.92\") 3000"), {0, "(Ecc. = 0.00\") 3000"}}) {
    settings.gravity.DefaultEccentricity = part;
    EXPECT_TRUE(Reads(Run(column), {shown}));
  }
}

// The plies of this short column resist more axial load separately (Kf = 1.00) than together (Kf = 0.60). But combined
// with bending they act together, so the report must state both.
TEST_F(USReports, ABuiltUpColumnSaysWhetherItsPliesActTogether) {
  WColumn column = Make<WColumn>("Built-up", "Hem-Fir", "No.2", 1.5f, 9.25f, 3);
  Span(column, {0, 96}, 1);
  column.column->widthLateralSupport = 24;
  column.column->loadedFace = LoadedFace::Depth;
  Axial(column, Dead, 15000);
  column.SetAxialLoadEccentricity(0.3f);
  EXPECT_TRUE(Reads(Run(column), {"lbs, Kf = 1.00", "Combined: M = ", "lbs, Kf = 0.60\n", "single ply used"}));
}

// A fixed base shortens the effective length of the whole column, but not the distance between braces.
TEST_F(USReports, TheEffectiveLengthThatCountsIsReported) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(column, {0, 192}, 1);
  Axial(column, Dead, 2000);
  column.column->endConditions = EndConditions::FixedBase;
  column.column->widthLengthFactor = column.column->depthLengthFactor = 0.8f;
  column.column->widthLateralSupport = 96;
  EXPECT_TRUE(Reads(Run(column), {"Ke x Lb: 1.0 x 8.0 = 8.0 ft;\n", "Ke x Ld: 0.8 x 16.0 = 12.8 ft;\n"}));
}

// Tension governs, but the report still shows the buckling lengths used where other loads compress the strut.
TEST_F(USReports, BucklingLengthsAreReportedIfAnyLoadCompressesTheStrut) {
  WColumn strut = Make<WColumn>("Lumber-soft", "S-P-F", "No.2", 1.5f, 3.5f, 1);
  Span(strut, {0, 60}, 1);
  strut.column->widthLateralSupport = 30;
  Axial(strut, Wind, -5000);
  EXPECT_FALSE(Reads(Run(strut), {"Ke x Lb"}));
  Axial(strut, Snow, 500);
  EXPECT_TRUE(Reads(Run(strut), {"Ke x Lb: 1.0 x 2.5 = 2.5 ft;\n", " ft = "}));
}

// The report must say on which side of the column an eccentric axial load acts if there are side loads too. Near
// the face on which the wind presses, it reduces the bending by the wind if the top of the column is free, and
// increases this bending if the top is held.
TEST_F(USReports, TheSideOfAnEccentricLoadIsStatedIfSideLoadsAct) {
  for (const bool pushed : {false, true})
    for (const float eccentricity : {0.0f, 2.0f}) {
      WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 5.5f);
      Span(column, {0, 96}, 1);
      Axial(column, Dead, 400);
      column.SetAxialLoadEccentricity(eccentricity);
      if (pushed) Line(column, Wind, 10);
      EXPECT_EQ(Run(column).find("on one side only, as entered") != std::string::npos, pushed && eccentricity > 0);
    }
}

// The report lists the factors of both terms of the interaction formula, axial force and bending,
// even if the same combination governs both.
TEST_F(USReports, TheFactorsOfAxialAndBendingInteractionAreListed) {
  for (const float wind : {0.0f, 60.0f}) {
    WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 5.5f);
    Span(column, {0, 120}, 1);
    Axial(column, Dead, 2000);
    if (wind > 0) Line(column, Wind, wind);
    const std::string text = Run(column);
    const size_t factors = text.find("FACTORS:");
    ASSERT_NE(factors, std::string::npos);
    for (const char* row : {" Comb'd Fc'", " Comb'd Fb "})
      EXPECT_EQ(text.find(row, factors) != std::string::npos, wind > 0) << row << " with a wind of " << wind;
  }
}

// The slenderness ratio le/d of the column is 57. More than 50 is allowed during construction only.
TEST_F(USReports, VerySlenderColumnsAreForConstructionOnly) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
  Span(column, {0, 200}, 1);
  Axial(column, Live, 200);
  column.data.liveLoadsAreConstruction = true;
  EXPECT_TRUE(Reads(Run(column), {"PASSES", "SLENDERNESS: the slenderness ratio of this column exceeds 50"}));
}

// The column is braced against buckling in the direction of its width. So its slenderness ratio le/d is 33 with the
// first section in the list, and 51 with the second one, which exceeds 50.
TEST_F(USReports, AListOfSectionsStatesItsAssumptions) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
  Span(column, {0, 180}, 1);
  Axial(column, Live, 1900);
  column.column->widthLengthFactor = 0;
  column.data.liveLoadsAreConstruction = true;
  LeaveSizeOpen(column);
  settings.analysis.DurationFactors[1] = 1.25f;
  EXPECT_TRUE(Reads(Run(column), {"SUGGESTED SECTIONS", " 1 No.2 2x6", " 2 No.2 4x4", "duration",
                                  "SLENDERNESS: for some of these sections"}));
  WBeam beam = MakeFloorBeam();
  LeaveSizeOpen(beam);
  beam.data.treatment = Treatment::Preservative;
  settings.gravity.LuZeroMoment = settings.gravity.CaliforniaDsaCheck = true;
  EXPECT_TRUE(Reads(Run(beam), {"Preservative treatment;", "SUGGESTED SECTIONS",
                                "Allowed deflections: live L/360, total L/240\n", "Total deflection = ", "duration",
                                "Settings: unsupported length Lu ends at points of zero moment; long-term"}));
  settings.gravity.LuZeroMoment = settings.gravity.CaliforniaDsaCheck = false;
  beam.data.treatment = Treatment::FireRetardant;
  beam.data.fireRetardantFactor = 0.85f;
  EXPECT_TRUE(Reads(Run(beam), {"SUGGESTED SECTIONS", "Settings: Cfrt = 0.85 for the fire-retardant treatment."}));
  WBeam glulam = Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 21);
  Span(glulam, {0, 240}, 1);
  Line(glulam, Dead, 200);
  LeaveSizeOpen(glulam);
  glulam.data.laminationWidth = 3.5f;
  glulam.data.hasLaminationWidth = true;
  EXPECT_TRUE(Reads(Run(glulam), {"SUGGESTED SECTIONS", "laminations of pieces\n up to 3-1/2\" wide."}));
}

// The reader of a span table has no other way to see these settings.
TEST_F(USReports, ASpanTableStatesUnusualSettings) {
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
  joist.SetSpacing(16);
  Span(joist, {0, 144}, 1);
  Area(joist, Dead, 12);
  Area(joist, Live, 40);
  EXPECT_FALSE(Reads(Run(joist, RunKind::SpanTable), {"Settings: "}));
  settings.gravity.LuZeroMoment = true;
  settings.gravity.TotalDeflectionFactor = 2;
  settings.analysis.DurationFactors[1] = 1.25f;
  joist.joist->sheathing.SetThicknessIndex(1);
  EXPECT_TRUE(Reads(Run(joist, RunKind::SpanTable),
                    {"FLOOR CLEAR SPANS", "n/a - the subfloor", "Total deflection = 2.00 permanent + \"live\"\n",
                     "Custom duration factor for Live load = 1.25", "Settings: unsupported length Lu"}));
  WJoist hot = MakeIJoist();
  hot.data.temperature = ServiceTemperature::UpTo125F;
  EXPECT_TRUE(Reads(Run(hot, RunKind::SpanTable), {"100F<T<=125F;", "FLOOR CLEAR SPANS"}));
}

TEST_F(USReports, AColumnThatCharsMoreOnOneSideHasANoteOnItsLoad) {
  WColumn column = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 7.5f);
  Span(column, {0, 96}, 1);
  Axial(column, Dead, 2000);
  settings.gravity.FireRatingCheck = true;
  column.data.fireDesign.requiredMinutes = 30;
  for (const int sides : {4, 3}) {
    column.data.fireDesign.exposedSides = sides;
    column.data.fireDesign.exposed = {true, true, true, sides == 4};
    EXPECT_EQ(Run(column).find("this column chars more on one side") != std::string::npos, sides == 3);
  }
}

TEST_F(USReports, ReportWhatTheFireDesignLeavesOut) {
  WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 8.75f, 21);
  Span(girder, {0, 240}, 1);
  Line(girder, Dead, 200);
  girder.data.supportingMembers[1]->SetSupportType(SupportType::Hanger);
  girder.data.fireDesign.requiredMinutes = 60;
  for (const auto& [firm, sides] :
       {std::pair(JoistFirm::Standard, 3), {JoistFirm::Standard, 0}, {JoistFirm::Pemrose, 3}}) {
    UseEditionOf(firm);
    girder.data.fireDesign.exposedSides = sides;
    girder.UpdateFireSides();
    const std::string text = ReplaceAll(Run(girder), "\n    ", " ");
    for (const char* note : {"For 1.5 and 2 hours, order it with two more (TQR 16.3.4)",
                             "hangers and connections are not checked for fire"})
      EXPECT_EQ(text.find(note) != std::string::npos, sides > 0) << note;
  }
}

// If struts or purlins burn through, the member that they brace can buckle. So the report
// must say that they are not checked for fire.
TEST_F(USReports, SayThatLateralSupportsAreNotCheckedForFire) {
  settings.gravity.FireRatingCheck = true;
  const std::string note = "FIRE: lateral supports are not checked";
  for (const float braces : {LateralSupport::AtSupports, 120.0f}) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 9.5f, 9.5f);
    Span(post, {0, 240}, 1);
    Axial(post, Dead, 8000);
    WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 24);
    Span(girder, {0, 288}, 1);
    Line(girder, Dead, 200);
    post.column->depthLateralSupport = girder.beam->topLateralSupport = braces;
    for (WMember* member : {static_cast<WMember*>(&post), static_cast<WMember*>(&girder)}) {
      member->data.fireDesign.requiredMinutes = 60;
      member->data.fireDesign.exposedSides = 3;
      member->UpdateFireSides();
      EXPECT_EQ(bool(Reads(Run(*member), {note})), braces > 0);
    }
  }
}

TEST_F(USReports, AFireRetardantTreatmentNeedsAFactor) {
  WBeam beam = MakeFloorBeam();
  beam.data.useFireRetardantFactor = true;
  const std::string warning = "WARNING: The fire-retardant factor is 1";
  EXPECT_TRUE(Reads(Run(beam), {"Fire retardant;", warning}));
  beam.data.fireRetardantFactor = 0.85f;
  EXPECT_FALSE(Reads(Run(beam), {warning}));
  beam.data.depth = {7.25f, 11.25f};
  EXPECT_FALSE(Reads(Run(beam), {"SUGGESTED SECTIONS", warning}));
  for (const float none : {1.0f, 0.0f}) {
    beam.data.fireRetardantFactor = none;
    EXPECT_TRUE(Reads(Run(beam), {"SUGGESTED SECTIONS", warning}));
  }
}

// 15 000 lb on 3.5 x 3.5 in cause a stress of 0.79 Fc*, so the column needs a bearing plate. The load of 8000 lb is
// closer to a support than the depth of the beam, 11.25 in, so it doesn't count in full for shear.
TEST_F(USReports, MarksOfTheChecksAreExplained) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
  Span(column, {0, 36}, 1);
  Axial(column, Dead, 5000);
  Axial(column, Live, 10000);
  EXPECT_TRUE(
      Reads(Run(column), {"Axial Bearing", "*\n", "*Column requires a bearing plate at top as per TQR 3.10.1.3"}));

  WBeam beam = MakeFloorBeam();
  Load(beam, Live, WDistribution::Point, 8000)->SetStart(9);
  EXPECT_TRUE(Reads(Run(beam), {"V*", "*The effect of point loads within a distance d of the support"}));
}

// Under 2450 plf the shear V is 24 / 12 x 2450 = 4900 lb at the support, and 2603 lb at 11.25 in from it, the depth of
// the beam. Vr is 180 x 2 / 3 x 39.4 = 4725 lb. So the beam passes only because loads near the support don't count,
// which requires that they act on top of the beam.
TEST_F(USReports, BeamsThatPassOnlyWithLoadsOnTopSaySo) {
  for (const float load : {2450.0f, 2300.0f}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 48}, 1);
    Line(beam, Live, load);
    EXPECT_EQ(bool(Reads(Run(beam), {"SHEAR: V max exceeds Vr."})), load > 2400);
    LeaveSizeOpen(beam);  // the search only finds the same section again
    beam.data.width = {3.5f, 3.5f};
    beam.data.depth = {11.25f, 11.25f};
    EXPECT_EQ(bool(Reads(Run(beam), {"SHEAR: V max exceeds Vr."})), load > 2400);
  }
}

// The net uplift of the column is 0.6 x 12 000 lb of wind minus 0.6 x (2000 + 72) lb of dead
// load. With 2000 lb of wind there is none.
TEST_F(USReports, ColumnThatIsLiftedOffItsBase) {
  for (const float wind : {12000.0f, 2000.0f}) {
    WColumn column = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
    Span(column, {0, 120}, 1);
    Axial(column, Dead, 2000);
    Axial(column, Wind, -wind);
    EXPECT_EQ(bool(Reads(Run(column), {"Net uplift of 5957 lbs at the base."})), wind > 2000);
    EXPECT_EQ(bool(Reads(Run(column), {"TENSION is checked on the gross section."})), wind > 2000);
  }
}

TEST_F(USReports, AColumnOnANonWoodBaseSaysThatTheBaseIsNotChecked) {
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
  Span(column, {0, 96}, 1);
  Axial(column, Dead, 5000);
  for (const SupportType base : {SupportType::OtherNonWood, SupportType::SillPlate}) {
    column.GetSupportAt(0)->SetSupportType(base);
    EXPECT_EQ(bool(Reads(Run(column), {"BASE: assumed"})), base == SupportType::OtherNonWood);
  }
  column.GetSupportAt(0)->SetSupportType(SupportType::OtherNonWood);
  using enum EndConditions;
  for (const EndConditions ends : {Pinned, FixedBase, FixedBaseFreeTop}) {
    column.column->endConditions = ends;
    EXPECT_EQ(bool(Reads(Run(column), {"FIXED BASE"})), ends != Pinned);
    EXPECT_EQ(bool(Reads(Run(column), {"BASE: assumed to bear on"})), ends == Pinned);
    EXPECT_EQ(bool(Reads(Run(column), {"The top of the column is assumed to be braced"})), ends == FixedBase);
  }
}

TEST_F(USReports, WallStud) {
  WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "Stud", 1.5f, 5.5f);
  stud.SetSpacing(16);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Span(stud, {0, 108}, 1);
  Axial(stud, Dead, 400);
  Axial(stud, Live, 800);
  EXPECT_TRUE(Reads(Run(stud), {"WIND: no wind load"}));
  Area(stud, Wind, 25);
  EXPECT_FALSE(Reads(Run(stud), {"WIND: no wind load"}));
  EXPECT_TRUE(Reads(Run(stud), {"Live Axial UDL (Ecc. = 0.00\") 600.0 plf\n",
                                "MAXIMUM REACTIONS (lbs):", "Wind | 150 150\n Total | 90 90\n Load case| #4 #4\n"}));
}

TEST_F(USReports, PanelsOfCLT) {
  WBeam floor;
  floor.SetUsage(Usage::FloorPanel);
  ChoosePanel(floor, DatabaseType::Slab, 6.89f);
  Span(floor, {0, 192}, 1);
  Area(floor, Dead, 20);
  Area(floor, Live, 40);
  EXPECT_TRUE(Reads(Run(floor), {"Self-weight Dead Full Area 16.", "(1.00') psf\n", "1/2* 1/2*\n",
                                 "*Minimum bearing length setting used: 1/2\" for end supports\n"}));
  EXPECT_EQ(DescribeSuggestedSection(floor, floor.data.product), "E1 S-P-F 5-layer 12x6.875");

  WColumn wall;
  wall.SetUsage(Usage::WallPanel);
  ChoosePanel(wall, DatabaseType::WallSlab, 4.134f);
  Span(wall, {0, 120}, 1);
  Axial(wall, Dead, 4000);
  Area(wall, Wind, 30);
  EXPECT_TRUE(Reads(Run(wall),
                    {std::string(90, '=') + "\nDESIGN DATA:", "CLT\n Panel orientation: Longitudinal axis;\n Ke x Ld:",
                     "|Orient\n", "4000.0 plf Axial\n", "TQR Chs. 10, C3"}));
}

TEST_F(USReports, MovingLoad) {
  WBeam beam = MakeFloorBeam();
  settings.analysis.DesignForConcentratedLoad = 1;
  WLoad* moving = Load(beam, ConcentratedLive, WDistribution::Line, 0);
  moving->SetFullLength(false);
  SetConcentratedLoad(beam, *moving, {2000, 30});
  // The reaction is largest when the moving load, 30 in long, is at the end of the span: 2000 lb x (144 - 15) / 144.
  EXPECT_TRUE(
      Reads(Run(beam), {"Concentrated At Increments 2000 (30.0\") lbs\n", "Conc Live | 1792 1792\n Total | 2217 2217\n",
                        "Load case| #3 #3\n", "non-residential"}));
  EXPECT_TRUE(Reads(listing, {" 3: D+Lc 2\n\n", " 3 | 2217\n 3 | 2217\n", "2 D+L 1.000\n3 D+Lc 1.000\n="}));

  settings.analysis.DesignForConcentratedLoad = 0;
  EXPECT_FALSE(Reads(Run(beam), {"Concentrated"}));
}

// Two common mistakes: a floor load of 1.9 kPa is typed as 1.9 psf, and 40 psf is
// typed as the line load of a beam, 40 plf.
TEST_F(USReports, LoadsTypedInAWrongUnitCauseAWarning) {
  for (const float live : {1.9f, 10.0f}) {
    WJoist joist = MakeIJoist();
    joist.ClearLoads();
    Area(joist, Live, live);
    EXPECT_EQ(bool(Reads(Run(joist), {"total of live and snow loads is only 1.9 psf. Check the unit of these loads."})),
              live < 5);
  }
  for (const float live : {40.0f, 80.0f}) {
    WBeam beam = MakeFloorBeam();
    beam.ClearLoads();
    Line(beam, Live, live);
    EXPECT_EQ(bool(Reads(Run(beam), {"The live load is only 40 plf"})), live < 50);
  }
}

// A rafter with a slope of 9:12 needs a cut 2.1 in deep for a horizontal seat on a plate of 3-1/2 in. That leaves half
// the bending strength of a section 7.25 in deep.
TEST_F(USReports, TheSeatCutOfARafterMustLeaveEnoughStrengthForItsOverhang) {
  for (const auto& [tail, end] :
       {std::pair(24.0f, Cantilevers::First), {48.0f, Cantilevers::First}, {48.0f, Cantilevers::Last}}) {
    WJoist rafter = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 7.25f);
    rafter.SetUsage(Usage::RoofJoist);
    rafter.SetSpacing(24);
    rafter.data.slopeAngle = 36.87f;
    rafter.beam->topLateralSupport = LateralSupport::Continuous;
    rafter.beam->bottomLateralSupport = 24;
    Span(rafter, {0, end == Cantilevers::First ? tail : 96, tail + 96}, 2, end);
    Area(rafter, Dead, 15);
    Area(rafter, Snow, 60);
    // At the upper end of the first two rafters, the cut is deeper than a notch may be, but leaves enough strength.
    const char* warning = end == Cantilevers::First
                              ? "The remaining section is too weak at support 1."
                              : "deep in this rafter at support 2. The remaining section is too weak.";
    EXPECT_EQ(bool(Reads(ReplaceAll(Run(rafter), "\n    ", " "), {warning})), tail > 24);
  }
}

TEST_F(USReports, ASteepJoistHasANoteOnTheDepthOfStairStringers) {
  for (const float slope : {5.0f, 35.0f}) {
    WJoist stringer = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 11.25f);
    stringer.data.slopeAngle = slope;
    Span(stringer, {0, 96}, 1);
    Area(stringer, Live, 100);
    EXPECT_EQ(bool(Reads(Run(stringer), {"STAIRS: if a stringer"})), slope > 20);
  }
}

TEST_F(USReports, AMemberThatIsContinuousOverAHangerCausesAWarning) {
  WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
  joist.SetSpacing(16);
  Span(joist, {0, 144, 240}, 2);
  Area(joist, Dead, 12);
  Area(joist, Live, 40);
  for (const int hung : {0, 1, 2}) {
    for (int node = 0; node < 3; ++node)
      joist.GetSupportAt(node)->SetSupportType(node == hung ? SupportType::Hanger : SupportType::OtherNonWood);
    EXPECT_EQ(bool(Reads(Run(joist), {"continuous over the hangers at support 2"})), hung == 1);
  }
}

// A beam of 3 plies, each 1-3/4 in wide, was entered as 3 plies of the whole width, 5-1/4 in. Two plies of
// 3-1/2 in are usual, and cause no warning.
TEST_F(USReports, PliesThatAreCountedTwiceCauseAWarning) {
  for (const auto& [b, plies] : {std::pair(1.75f, 3), {5.25f, 3}, {5.25f, 1}, {3.5f, 2}}) {
    WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", b, 11.875f, plies);
    Span(beam, {0, 144}, 1);
    Line(beam, Live, 200);
    EXPECT_EQ(bool(Reads(Run(beam), {"WARNING: This member is 15-3/4\" wide"})), b > 5 && plies > 1) << b << plies;
    EXPECT_EQ(bool(Reads(Run(beam), {"choose 1 ply"})), b > 5 && plies > 1) << b << plies;
  }
}

TEST_F(USReports, LoadSharingOfABeamBelowAWideFloorCausesAWarning) {
  for (const float width : {24.0f, 84.0f})
    for (const LoadSharing sharing : {LoadSharing::None, LoadSharing::Case1}) {
      WBeam beam = MakeFloorBeam();
      beam.data.loadSharing = sharing;
      Area(beam, Live, 40)->SetTributaryWidth(width);
      const bool told = width > 24 && sharing != LoadSharing::None;
      EXPECT_EQ(bool(Reads(Run(beam), {"WARNING: This beam supports 7' of floor"})), told) << width;
    }
}

TEST_F(USReports, LiveLoadsThatCountAsConstructionLoadsCauseANote) {
  WBeam beam = MakeFloorBeam();
  for (const bool construction : {false, true}) {
    beam.data.liveLoadsAreConstruction = construction;
    EXPECT_EQ(bool(Reads(Run(beam), {"have the load duration factor for construction"})), construction);
  }
}

TEST_F(USReports, AShortSpanThatIsHeldDownMayBeACantilever) {
  for (const float end : {192.0f, 264.0f}) {
    WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
    joist.SetSpacing(16);
    Span(joist, {0, 144, end}, 2);
    Area(joist, Dead, 12);
    Area(joist, Live, 60)->SetPatternFlag(true);
    const std::string text = ReplaceAll(Run(joist), "\n    ", " ");
    EXPECT_EQ(bool(Reads(text, {"uplift at support 3", "enter a cantilever"})), end < 200);
  }
}

// 1.5 x dead load + live load deflects this timber by less than L/180, so it passes. But green timber deflects as under
// 2 x dead load + live load, which exceeds that limit if the dead load is heavy.
TEST_F(USReports, AGreenTimberThatWillSagBeyondItsLimitSaysSo) {
  for (const float dead : {100.0f, 220.0f}) {
    WBeam girt = Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 7.5f, 11.5f);
    girt.beam->topLateralSupport = 24;
    girt.data.totalDeflectionLimit = 180;
    Span(girt, {0, 240}, 1);
    Line(girt, Dead, dead);
    Line(girt, Live, 120);
    const std::string text = Run(girt);
    EXPECT_TRUE(Reads(text, {"PASSES"}));
    EXPECT_EQ(bool(Reads(text, {"If this timber is installed green"})), dead > 200);
  }
}

// A guard at the tip of a balcony causes the moment. The balcony is the first span of the joist, then the last one.
TEST_F(USReports, AMomentThatRelievesACantileverCausesAWarning) {
  for (const Cantilevers end : {Cantilevers::First, Cantilevers::Last})
    for (const float moment : {8400.0f, -8400.0f}) {
      const bool first = end == Cantilevers::First;
      WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 11.25f);
      joist.SetSpacing(16);
      Span(joist, first ? PerSupport{0, 48, 192} : PerSupport{0, 144, 192}, 2, end);
      Area(joist, Live, 60);
      Load(joist, Live, WDistribution::Moment, moment)->SetLocations(first ? 1 : 191, 0);
      EXPECT_EQ(bool(Reads(Run(joist), {"lifts the free end"})), first == (moment > 0)) << first << moment;
    }
}

TEST_F(USReports, WindFromOneSideCausesANoteIfItMayRelieveAPost) {
  const std::string note = "Wind is entered from one side only";
  for (const float goods : {-50.0f, 0.0f, 50.0f}) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
    Span(post, {0, 144}, 1);
    Axial(post, Dead, 3000);
    Line(post, Wind, 100);
    if (goods != 0) Line(post, Live, goods);
    EXPECT_EQ(bool(Reads(Run(post), {note})), goods < 0);
    // A bracket on the post causes a moment.
    if (goods == 0) Load(post, Dead, WDistribution::Moment, 4800)->SetLocations(120, 0);
    EXPECT_EQ(bool(Reads(Run(post), {note})), goods <= 0);
    if (goods < 0) {
      // A second live load in the opposite direction, as at the lower hinge of a gate, needs no note.
      Load(post, Live, WDistribution::Point, 400);
      EXPECT_FALSE(Reads(Run(post), {note}));
    }
    Line(post, Wind, -100);
    EXPECT_FALSE(Reads(Run(post), {note}));
  }
}

// A column whose lateral supports prevent it from buckling in the direction in which it bends causes a warning. Walls
// brace their studs along the wall only, and floors are at least a storey apart.
TEST_F(USReports, UnlikelyBucklingLengthsInTheDirectionOfBendingCauseAWarning) {
  struct Case {
    Usage usage;
    float wind, Ld, Ke;
    EndConditions ends;
    std::string told;
  };
  using enum EndConditions;
  for (const auto& [usage, wind, Ld, Ke, ends, told] :
       {Case{Usage::WallStud, 0, LateralSupport::AtSupports, 1, Pinned, ""},
        {Usage::WallStud, 0, LateralSupport::Continuous, 1, Pinned, "According to Ld"},
        {Usage::WallStud, 0, 48, 1, Pinned, "According to Ld"},
        {Usage::WallStud, 0, 96, 1, Pinned, ""},
        {Usage::Column, 0, LateralSupport::Continuous, 1, Pinned, ""},
        {Usage::Column, 20, LateralSupport::Continuous, 1, Pinned, "According to Ld"},
        {Usage::Column, 20, LateralSupport::AtSupports, 1, FixedBaseFreeTop, "Ke is only"},
        {Usage::Column, 20, LateralSupport::AtSupports, 2.1f, FixedBaseFreeTop, ""},
        {Usage::Column, 0, LateralSupport::AtSupports, 0.65f, Pinned, "Ke is only"},
        {Usage::Column, 0, LateralSupport::AtSupports, 0.8f, FixedBase, ""},
        {Usage::Column, 0, 96, 0.8f, FixedBase, ""},
        {Usage::Column, 0, 96, 0.7f, FixedBase, "Ke is only"}}) {
    WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 5.5f);
    column.SetUsage(usage);
    Span(column, {0, 192}, 1);
    Axial(column, Dead, 1000);
    if (wind > 0) Line(column, Wind, wind);
    column.column->depthLateralSupport = Ld;
    column.column->depthLengthFactor = Ke;
    column.column->endConditions = ends;
    const std::string text = Run(column);
    for (const std::string warning : {"According to Ld", "Ke is only"})
      EXPECT_EQ(bool(Reads(text, {"WARNING: " + warning})), warning == told) << Ld << " " << Ke << " " << wind;
  }
}

TEST_F(USReports, AnOfficeFloorWithoutItsConcentratedLoadSaysSo) {
  for (const float live : {40.0f, 50.0f, 125.0f}) {
    WJoist joist = MakeIJoist();
    joist.ClearLoads();
    Area(joist, Live, live);
    EXPECT_EQ(bool(Reads(Run(joist), {"CONCENTRATED LIVE LOAD: not"})), live > 40);
    EXPECT_EQ(bool(Reads(Run(joist), {"LONG-TERM LIVE LOADS", "for more than ten years"})), live > 100);
  }
}

TEST_F(USReports, TheConcentratedLoadOfOfficesIsNotTakenForThatOfCars) {
  struct Case {
    float live, force;  // live load in psf; force in lb on a small area, 0 if there is none
    bool told;
  };
  for (const auto& [live, force, told] :
       {Case{40, 0, false}, {50, 0, true}, {50, 2000, true}, {40, 2000, true}, {50, 3000, false}, {100, 2000, false}}) {
    WJoist joist = MakeIJoist();
    joist.ClearLoads();
    Area(joist, Live, live);
    settings.analysis.DesignForConcentratedLoad = force > 0;
    if (force > 0) {
      WLoad* moving = Load(joist, ConcentratedLive, WDistribution::Line, 0);
      moving->SetFullLength(false);
      SetConcentratedLoad(joist, *moving, {force, force > 2000 ? 4.5f : 30});
    }
    EXPECT_EQ(bool(Reads(Run(joist), {"For parking, enter 3000 lbs on 4.5 in"})), told) << live << " " << force;
  }
}

TEST_F(USReports, AMissingLiveLoadIsReportedForARoofWithLittleSnow) {
  struct Case {
    float slope, dead, snow, roofLive;
    const char* least;
  };
  const Case cases[] = {{18.435f, 15, 14, 0, "20 psf"}, {45, 15, 14, 0, "12 psf"}, {18.435f, 15, 14, 20, nullptr},
                        {18.435f, 15, 30, 0, nullptr},  {45, 15, 20, 0, nullptr},  {18.435f, 4, 14, 0, nullptr}};
  for (const auto& [slope, dead, snow, roofLive, least] : cases) {
    WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
    joist.SetUsage(Usage::RoofJoist);
    joist.SetSpacing(24);
    Span(joist, {0, 120}, 1);
    joist.data.slopeAngle = slope;
    Area(joist, Dead, dead);
    Area(joist, Snow, snow);
    if (roofLive > 0) Area(joist, RoofLive, roofLive);
    const std::string text = Run(joist), told = std::string("roof live load is missing: ") + (least ? least : "");
    EXPECT_EQ(text.find(told) != text.npos, least != nullptr) << slope << " " << dead << " " << snow;
  }
}

TEST_F(USReports, AWallWithLessThanTheLeastWindSaysSo) {
  for (const auto& [wind, told] :
       {std::pair(20.0f, false), {16.0f, false}, {12.0f, true}, {-12.0f, true}, {5.0f, false}}) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 5.5f);
    stud.SetSpacing(16);
    Span(stud, {0, 120}, 1);
    Axial(stud, Dead, 500);
    Area(stud, Wind, wind);
    const std::string warning = "WARNING: Exterior walls have to resist a wind pressure of at least 16 psf";
    EXPECT_EQ(bool(Reads(Run(stud), {warning})), told) << wind;
    stud.ClearLoads();
    Axial(stud, Dead, 500);
    Line(stud, Wind, wind * 16 / 12);
    EXPECT_EQ(bool(Reads(Run(stud), {warning})), told) << wind << " on one stud";
  }
}

// In an earthquake, a column that is only held at its base may carry 15% of its axial strength. Here le = 2.1 x 108 in,
// so FcE = 0.822 x 580 000 / 41.2^2 = 281 psi, of which 15% are 1270 lb on a 6x6.
TEST_F(USReports, ACantileverColumnMayCarryLittleInAnEarthquake) {
  using enum EndConditions;
  for (const auto& [ends, side, dead, told] : {std::tuple(FixedBaseFreeTop, Seismic, 1300.0f, true),
                                               {FixedBaseFreeTop, Seismic, 1100.0f, false},
                                               {FixedBaseFreeTop, Wind, 1300.0f, false},
                                               {Pinned, Seismic, 9000.0f, false}}) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f);
    post.SetUsage(Usage::Column);
    Span(post, {0, 108}, 1);
    post.column->endConditions = ends;
    post.column->widthLengthFactor = post.column->depthLengthFactor = ends == Pinned ? 1 : 2.1f;
    Axial(post, Dead, dead);
    Area(post, side, 10);
    EXPECT_EQ(bool(Reads(Run(post), {"ASCE 7 12.2.5.2"})), told) << dead;
  }
}

TEST_F(USReports, WetLumberThatIsUsuallyIncisedCausesANote) {
  for (const auto& [species, incised, told] : {std::tuple("Hem-Fir", false, true),
                                               {"Hem-Fir", true, false},
                                               {"Southern Pine", false, false},
                                               {"Western Cedars", false, false}}) {
    WBeam beam = Make<WBeam>("Lumber-soft", species, "No.2", 3.5f, 11.25f);
    Span(beam, {0, 144}, 1);
    Area(beam, Live, 40)->SetTributaryWidth(48);
    EXPECT_FALSE(Reads(Run(beam), {"assumed not to be incised"})) << "dry";
    beam.data.dryService[0] = false;
    beam.data.incised = incised;
    EXPECT_EQ(bool(Reads(Run(beam), {"assumed not to be incised"})), told) << species;
  }
}

TEST_F(USReports, MissingLoadsThatEveryFloorOrRoofHasCauseANote) {
  struct Case {
    std::vector<WMemberLoadType> loads;
    bool noDead, noLive;
  };
  for (const auto& [loads, noDead, noLive] : {Case{{Dead, Live}, false, false},
                                              {{Dead, Snow}, false, false},
                                              {{Live}, true, false},
                                              {{Snow, Wind}, true, false},
                                              {{Dead}, false, true},
                                              {{Dead, Wind}, false, true},
                                              {{Wind}, false, false}}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 120}, 1);
    for (const WMemberLoadType type : loads) Area(beam, type, 20)->SetTributaryWidth(48);
    for (const bool searched : {false, true}) {
      if (searched) LeaveSizeOpen(beam);
      const std::string text = Run(beam);
      EXPECT_EQ(bool(Reads(text, {"The only dead load is the self-weight of this member."})), noDead);
      EXPECT_EQ(bool(Reads(text, {"No live or snow load was entered."})), noLive);
    }
  }
  WBeam crane = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(crane, {0, 120}, 1);
  Load(crane, Live, WDistribution::Point, 500)->SetStart(60);
  EXPECT_FALSE(Reads(Run(crane), {"only dead load"}));
  WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
  Span(column, {0, 96}, 1);
  Axial(column, Live, 2000);
  EXPECT_TRUE(Reads(Run(column), {"only dead load"}));
  Axial(column, Dead, 2000);
  EXPECT_FALSE(Reads(Run(column), {"only dead load"}));
}

TEST_F(USReports, AFloorJoistWithRoofLoadsCausesAWarning) {
  for (const Usage usage : {Usage::RoofJoist, Usage::FloorJoist})
    for (const WMemberLoadType load : {Snow, RoofLive, Live}) {
      WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f);
      joist.SetUsage(usage);
      Span(joist, {0, 120}, 1);
      for (const WMemberLoadType type : {Dead, load}) Area(joist, type, 20);
      EXPECT_EQ(bool(Reads(Run(joist), {"This floor has snow or roof live load"})),
                usage == Usage::FloorJoist && load != Live);
    }
}

// Below the post, the beam resists 625 psi x 3.5 x 3.5 in = 7656 lb. This is enough for the first point load of 7500
// lb, but not with the second one of 200 lb at the same place.
TEST_F(USReports, APostThatMayCrushTheBeamBelowCausesANote) {
  WBeam beam = MakeFloorBeam();
  for (const auto& [force, told] : {std::pair(7500.0f, false), {200.0f, true}}) {
    Load(beam, Snow, WDistribution::Point, force)->SetStart(72);
    EXPECT_EQ(bool(Reads(Run(beam), {"POINT LOAD: if this load comes from a post"})), told);
  }
}

TEST_F(USReports, FlatRoofsAreNotCheckedForPonding) {
  for (const float slope : {0.0f, 1.0f, 1.2f}) {
    WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 7.25f);
    joist.SetUsage(Usage::RoofJoist);
    joist.SetSpacing(16);
    Span(joist, {0, 120}, 1);
    joist.data.slopeAngle = slope;
    Area(joist, Dead, 12);
    Area(joist, Snow, 20);
    EXPECT_EQ(bool(Reads(Run(joist), {"PONDING"})), slope < 1.1f);
  }
}

TEST_F(USReports, WindOnARoofWithoutAnyUpliftCausesANote) {
  for (const auto& [wind, more, told] : {std::tuple(0.0f, 0.0f, false), {20.0f, 0.0f, true}, {20.0f, -20.0f, false}}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 120}, 1);
    WColumn column = Make<WColumn>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 3.5f);
    Span(column, {0, 96}, 1);
    Line(beam, Dead, 60);
    Axial(column, Dead, 600);
    Line(column, Wind, 20);
    for (const float load : {wind, more}) {
      if (load == 0) continue;
      Line(beam, Wind, load);
      Axial(column, Wind, 10 * load);
    }
    EXPECT_FALSE(Reads(Run(beam), {"WIND UPLIFT"})) << "a floor";
    beam.SetUsage(Usage::RoofBeam);
    EXPECT_EQ(bool(Reads(Run(beam), {"WIND UPLIFT: no wind uplift"})), told);
    EXPECT_EQ(bool(Reads(Run(column), {"WIND UPLIFT: no wind uplift"})), told);
  }
}

TEST_F(USReports, JoistsOfAnOpenFrameMayLackLateralSupport) {
  for (const auto& [wet, held, shares] : {std::tuple(true, true, true),
                                          {true, true, false},
                                          {true, false, true},
                                          {true, false, false},
                                          {false, true, true}}) {
    WJoist joist = Make<WJoist>("Lumber-soft", "Southern Pine", "No.2", 1.5f, 7.25f);
    joist.SetUsage(Usage::RoofJoist);
    joist.SetSpacing(24);
    Span(joist, {0, 120}, 1);
    Area(joist, Dead, 4);
    Area(joist, Snow, 20);
    joist.data.dryService[0] = !wet;
    joist.data.loadSharing = shares ? LoadSharing::Case2 : LoadSharing::None;
    joist.beam->topLateralSupport = held ? LateralSupport::Continuous : LateralSupport::AtSupports;
    const std::string text = ReplaceAll(Run(joist), "\n    ", " ");
    EXPECT_EQ(bool(Reads(text, {"brace their top edge"})), wet && held);
    EXPECT_EQ(bool(Reads(text, {"untick \"Repetitive member\""})), wet && shares);
    Area(joist, Dead, 8);
    EXPECT_FALSE(Reads(Run(joist), {"pergola"})) << "a roof";
  }
}

TEST_F(USReports, EarthThatCountsAsDeadLoadNeedsItsFactorInLRFD) {
  for (const bool lrfd : {false, true}) {
    settings.gravity.Procedure = lrfd ? DesignProcedure::LRFD : DesignProcedure::ASD;
    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "Stud", 1.5f, 5.5f);
    stud.SetSpacing(16);
    Span(stud, {0, 96}, 1);
    Axial(stud, Dead, 400);
    EXPECT_FALSE(Reads(Run(stud), {"EARTH"}));
    Line(stud, Dead, 30);
    EXPECT_EQ(bool(Reads(Run(stud), {"EARTH PRESSURE: dead loads"})), lrfd);
  }
}

// The note that supports are assumed to be D.Fir-L appears only where a weaker species might be crushed.
TEST_F(USReports, SupportsThatKeepTheDefaultSpeciesAreNamed) {
  WBeam beam = MakeFloorBeam();
  StandOn(beam, SupportType::Beam);
  EXPECT_FALSE(Reads(Run(beam), {"SUPPORTS are assumed to be D.Fir-L"}));
  for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(1);
  EXPECT_TRUE(Reads(Run(beam), {"SUPPORTS are assumed to be D.Fir-L"}));
  for (const auto& support : beam.data.supportingMembers)
    ASSERT_TRUE(support->SetSpecies("S-P-F") && support->SetGrade("No.2"));
  EXPECT_FALSE(Reads(Run(beam), {"SUPPORTS are assumed to be D.Fir-L"}));
}

TEST_F(USReports, TheRequiredBearingLengthIsRoundedUp) {
  for (const auto& [needed, shown] : {std::pair(0.574f, 0.625f), {0.5625f, 0.5625f}, {3.51f, 3.5625f}})
    EXPECT_FLOAT_EQ(RoundUpAsShown(needed), shown);
}

TEST_F(USReports, ABeamSaysWhetherItsJoistsAreContinuous) {
  WBeam beam = MakeFloorBeam();
  Area(beam, Live, 40)->SetTributaryWidth(144);
  for (const bool runOn : {false, true}) {
    beam.data.continuousSupport = runOn;
    EXPECT_TRUE(Reads(Run(beam), {runOn ? "Beam is a continuous support" : "AREA LOADS are those of joists that end"}));
  }
}

TEST_F(USReports, ASearchListsSuggestedSectionsOrTheStrongestThatFails) {
  WBeam beam = MakeFloorBeam();
  beam.data.product.ResetGrade();
  LeaveSizeOpen(beam);
  EXPECT_TRUE(Reads(Run(beam), {"DESIGN RESULTS", "200.0 plf\n\n=", "SUGGESTED SECTIONS", " D.Fir-L\n 1 ",
                                " No.2 4x12 0.82 0.28 0.36 3.4\n", "DESIGN NOTES:"}));
  EXPECT_TRUE(RenderCsv(report).starts_with("Section 1 Species,0,D.Fir-L\nSection 1 Grade,1,")) << RenderCsv(report);
  EXPECT_TRUE(Reads(listing, {"SW is scaled", " 2 1560 -1560 0 0 4680 6.0\n", " 0 |unknown unknown\n"}));
  Line(beam, Live, 90000);
  EXPECT_TRUE(Reads(Run(beam), {"***** Cannot find a section *****", "The strongest section that was checked, D.Fir-L",
                                "fails: Bending"}));
}

TEST_F(USReports, ThePageJoinsTheLinesOfTheDescription) {
  WBeam beam = MakeFloorBeam();
  beam.data.dryService[0] = false;
  beam.beam->topLateralSupport = 24;
  Run(beam);
  const ReportInput input(beam, settings, RunKind::Check, ReportMedium::Page);
  ReportSection section;
  PrintDesignData(input, section);
  ASSERT_EQ(section.rows.size(), 1u);
  EXPECT_TRUE(section.rows[0].centred);
  EXPECT_TRUE(
      section.rows[0].GetText().starts_with("Wet service; Lateral support: top = 24 (in), bottom = at supports;"));
  EXPECT_EQ(section.rows[0].records[1].value, "24");
}

TEST_F(USReports, ARunWritesTheFilesAndTakesAwayThoseOfAnotherKind) {
  MemberContent content(DocumentKind::Beam, settings);
  content.GetMember() = MakeFloorBeam();
  const std::string path = BuildPath("reports/run.v2/Beam.qzb");
  CreateFolders(GetFolder(path));
  const auto csv = [&](ResultsCsv file) { return GetResultsCsvPath(path, file); };
  MErrorArray log;
  const RunResults checked = RunMember(content, settings, {path, true}, log);
  EXPECT_TRUE(Reads(ReadTextFile(WithExtension(path, ".qbc")), {"DESIGN CHECK", "PASSES"}));
  EXPECT_TRUE(Reads(ReadTextFile(checked.GetPath(ResultFile::Listing)), {"ANALYSIS RESULTS"}));
  EXPECT_TRUE(FileExists(csv(ResultsCsv::DesignCheck)) && FileExists(csv(ResultsCsv::AnalysisResults)));

  LeaveSizeOpen(content.GetMember());
  EXPECT_TRUE(RunMember(content, settings, {path, true}, log).filesWritten);
  EXPECT_TRUE(FileExists(WithExtension(path, ".qbd")) && FileExists(csv(ResultsCsv::DesignResults)));
  EXPECT_FALSE(FileExists(WithExtension(path, ".qbc")) || FileExists(csv(ResultsCsv::DesignCheck)));
}

TEST_F(USReports, FirmsHaveTheirTitleAndNotes) {
  ReadProgramVersion(ProgramId::Membrix);
  WBeam beam = MakeFloorBeam();
  EXPECT_TRUE(Reads(Run(beam), {"F e n d r a l", "\nBeam 3 Membrix 12"}));
  for (const auto& [edition, note] : {std::pair{2, "individual building component"},
                                      {8, "not been reviewed by Ostrevin"},
                                      {12, "Pemrose Structures"},
                                      {14, "Zelterra is responsible"},
                                      {15, "interior notches"}}) {
    InitEdition(static_cast<OXRCustomer>(edition), REGION::USA);
    WJoist joist = MakeIJoist();
    const SetRevert own(JoistRecords(joist).material.edition, edition);
    const std::string text = GetCustomer().ijoistProductData ? Run(joist) : Run(beam);
    EXPECT_TRUE(Reads(text, {"Fendral® Membrix for ", "DESIGN NOTES:", note})) << edition;
  }
  InitEdition(OXRCustomer::Zelterra, REGION::USA);
  WJoist generic = MakeIJoist();
  const std::string text = Run(generic);
  EXPECT_TRUE(Reads(text, {"typical of a class of products"}));
  EXPECT_FALSE(Reads(text, {"Zelterra is responsible"}));
}

TEST_F(USReports, SpanTablesAndWebHoleTables) {
  WJoist joist = MakeIJoist();
  LeaveSizeOpen(joist);
  EXPECT_TRUE(
      Reads(Run(joist, RunKind::SpanTable), {"Span input: Simple span", "40.00 psf\n", "MAXIMUM FLOOR CLEAR SPANS",
                                             "9-1/2\" PRI-40 | 18'-", "a - 3.5\" bearing length required\n"}));
  settings.preferences.DuctWebholeTable = true;
  EXPECT_TRUE(Reads(Run(joist, RunKind::WebHoleTable),
                    {"Round Hole Diameter (in)", "9-1/2\" PRI-40 * | 0'-7", "Duct Chase Length", "n/a = not permitted",
                     "design criteria: Bending and deflection"}));
  settings.preferences.WebHoleTableMaximumSpan = true;
  const std::string longest = Run(joist, RunKind::WebHoleTable);
  EXPECT_TRUE(Reads(longest, {"Span input: Simple span", "Series Clear span |", "9-1/2\" PRI-40 16'-"}));
  EXPECT_FALSE(Reads(longest, {"design criteria"}));
}

TEST_F(USReports, TheRatioOfASpanTableIsThatOfTheSpansAsEntered) {
  WJoist joist = MakeIJoist();
  joist.data.spanType = SpanType::Clear;
  joist.BuildSupportList({0, 144, 360}, 2, Cantilevers::None);
  joist.CreateSupportingMembers();
  for (const auto& at : joist.data.supportingMembers) at->support.bearingLength = 3.5f;
  joist.data.useAbsoluteLimit = true;
  joist.data.absoluteDeflectionLimit = 0.5f;
  EXPECT_TRUE(Reads(Run(joist, RunKind::SpanTable), {"Span ratio of 1:1.5.", "Absolute deflection limit: 1/2"}));
  joist.data.useAbsoluteLimit = false;
  joist.BuildSupportList({0, 144, 360, 384}, 3, Cantilevers::Last);
  EXPECT_TRUE(
      Reads(Run(joist, RunKind::SpanTable), {"Span ratio of 1:1.5.", "Cantilever: 2', the same for all spans"}));
  EXPECT_FALSE(Reads(Run(joist, RunKind::SpanTable), {"move with the spans"}));
  Load(joist, Dead, WDistribution::Point, 100)->SetStart(48);
  EXPECT_TRUE(Reads(Run(joist, RunKind::SpanTable), {"Point loads and partial loads move with the spans"}));
}

TEST_F(USReports, APrintedSpanPassesAndOneStepMoreFails) {
  for (const bool whole : {true, false})
    for (const float live : {30.0f, 40.0f, 50.0f}) {
      WJoist joist = MakeIJoist();
      joist.data.loads[1]->SetMagnitudes(live / 144);
      settings.preferences.SpanTableWholeInch = whole;
      const std::string table = Run(joist, RunKind::SpanTable);
      float feet = 0, inches = 0;  // span of joists spaced at 16 in
      ASSERT_EQ(std::sscanf(table.c_str() + table.find('|', table.rfind("PRI-40")), "| %*s %f'-%f", &feet, &inches), 2);
      joist.data.spanType = SpanType::Clear;
      for (const float more : {0.0f, whole ? 1.01f : 0.11f}) {
        joist.BuildSupportList({0, 12 * feet + inches + more}, 1, Cantilevers::None);
        Run(joist);
        EXPECT_EQ(joist.results.passed, more == 0) << table << more;
      }
    }
}

TEST_F(USReports, ASpanTableNamesTheHangersThatWereNotChecked) {
  for (const float depth : {3.5f, 9.25f}) {  // the table has no hanger for a 2x4
    WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.2", 1.5f, depth);
    Span(joist, {0, 120}, 1);
    Area(joist, Live, 40);
    joist.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
    joist.GetSupportAt(1)->SetSupportType(SupportType::Hanger);
    const std::string table = Run(joist, RunKind::SpanTable);
    EXPECT_TRUE(Reads(table, {"CLEAR SPANS", "The hanger at support 2 has not been checked"}));
    EXPECT_EQ(table.find("No listed hanger fits") != table.npos, depth < 4) << table;
  }
}

TEST_F(USReports, ASpanTableStatesLateralSupportsAndFireDuration) {
  WBeam beam = MakeFloorBeam();
  beam.beam->topLateralSupport = 24;
  beam.data.fireDesign.exposedSides = 3;
  beam.data.fireDesign.requiredMinutes = 60;
  EXPECT_TRUE(Reads(Run(beam, RunKind::SpanTable),
                    {"Lateral support: top = 24 (in), bottom = at supports;", "Req’d duration: 1 hr;"}));
}

TEST_F(USReports, LoadsThatDoNotCountBeyondTheSpanAreReported) {
  WBeam beam = MakeFloorBeam();
  for (const bool left : {true, false}) {
    settings.analysis.LineLoadsDesignSpanOnly = left;
    EXPECT_EQ(Run(beam).find("act on the design span only") != std::string::npos, left);
  }
}

TEST_F(USReports, ASupportOfUnknownWoodIsSaidToBeUnchecked) {
  WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.2", 1.5f, 9.25f);
  Span(joist, {0, 120}, 1);
  Area(joist, Live, 40);
  for (const int i : {0, 1}) joist.GetSupportAt(i)->SetSupportType(SupportType::Beam);
  WSupportingMember& known = *joist.GetSupportAt(0);
  known.SetMaterial("Lumber-soft"), known.SetSpecies("S-P-F"), known.SetGrade("No.2");
  joist.GetSupportAt(1)->SetMaterial("Not installed");
  const std::string report = Run(joist);
  EXPECT_TRUE(Reads(report, {"The wood of support 2 is not known"})) << report;
  EXPECT_EQ(report.find("The wood of support 1"), report.npos);
}

TEST_F(USReports, ASupportThatMustStayDryIsNamedUnderAWetMember) {
  WJoist joist = Make<WJoist>("Lumber-soft", "S-P-F", "No.2", 1.5f, 9.25f);
  Span(joist, {0, 120}, 1);
  Area(joist, Live, 40);
  WSupportingMember& support = *joist.GetSupportAt(1);
  support.SetSupportType(SupportType::Beam);
  EXPECT_TRUE(support.SetMaterial("LVL generic"));
  for (const bool dry : {true, false}) {
    joist.data.dryService[0] = dry;
    EXPECT_EQ(Reads(Run(joist), {"The material of support 2 is for dry service only."}), !dry);
  }
}

// The load is 72.1 plf on a span of 18 ft. With a duct chase 8 in long the joist resists 300 - 8.5 x 8 = 232 lb, which
// is the shear at 5.8 ft under the full load. This series allows chases up to 12 in.
TEST_F(USReports, DuctChasesAreTabulatedWhereTheMakerAllowsThem) {
  InitEdition(static_cast<OXRCustomer>(12), REGION::USA);
  WJoist joist = MakeIJoist();
  settings.preferences.DuctWebholeTable = true;
  // Chase of 8 in: if the live load of 4.44 lb/in acts only from the edge of the chase on, and the dead load of 1.56
  // lb/in on the whole span, the shear at this edge is 4.44 x 134.4^2 / 428.5 + 1.56 x 27.2 = 230 lb. So the chase must
  // be further from the support than under the full load.
  // Chase of 10 in: the joist resists 215 lb, which is the shear at 7'-3.4. The search stops within an
  // inch of this place, and the table rounds up.
  EXPECT_TRUE(Reads(Run(joist, RunKind::WebHoleTable), {"Duct Chase Length", "PRI-40 | 6'-11 7'-5 7'-9 n/a"}));
  EXPECT_FALSE(Reads(Run(joist, RunKind::WebHoleTable), {"Any point load must be"}));
  Load(joist, Dead, WDistribution::Point, 1)->SetStart(60);
  EXPECT_TRUE(Reads(Run(joist, RunKind::WebHoleTable),
                    {"Any point load must be at least 7.75 in from the edge of an opening."}));
}

// Some of these supports don't restrain the beam laterally, such as the first support next to a cantilever.
TEST_F(USReports, NameTheSupportsThatRestrainABeamLaterally) {
  const std::pair<std::vector<int>, const char*> cases[] = {{{}, "top = at all supports,"},
                                                            {{2}, "top = at end supports,"},
                                                            {{1}, "top = at supports 2, 3,"},
                                                            {{1, 2}, "top = at support 3,"}};
  for (const auto& [loose, text] : cases) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 36, 156, 276}, 3, Cantilevers::First);
    for (const int node : loose) beam.GetSupportAt(node)->support.laterallySupported = false;
    Line(beam, Live, 40);
    EXPECT_TRUE(Reads(Run(beam), {text}));
  }
}

TEST_F(USReports, SquashBlocksCarryAPointLoadPastAJoist) {
  UseEditionOf(JoistFirm::Pemrose);
  WJoist joist = MakeIJoist();
  StandOn(joist, SupportType::Wall);
  Load(joist, Dead, WDistribution::Point, 2500)->SetStart(0);
  const std::string text = Run(joist);
  EXPECT_TRUE(Reads(text, {" Pt. load | 2510", "Squash blk| 2x4/RB None\n", "Pass-through framing is required",
                           "point load and 3.5x2.25", "Use either 3-1/2-inch wide"}));
  EXPECT_FALSE(Reads(text, {"must be increased"})) << text;  // the squash blocks relieve the joist's bearing
  settings.preferences.DetailedBearing = false;
  EXPECT_TRUE(Reads(Run(joist), {" Pt. load | 2510"}));
}

// A joist with a round hole of 3 in at 4 ft spans 12 ft under a live load of 120 plf. The listing has two
// partial loadings for the centre of the hole.
// Load on the left part, up to the far edge of the hole at 4.125 ft: the reaction is 409.9 lb, the shear V = 409.9 -
// 480 lb and the moment M = 409.9 x 4 - 960 lb-ft.
// Load on the right part, from the near edge at 3.875 ft on: the reaction is 330.1 lb, V =
// 330.1 - 15 lb and M = 330.1 x 4 - 1 lb-ft.
// The self-weight adds 6 lb and 45 lb-ft to both.
TEST_F(USReports, APointOfInterestAtAHoleListsThePartialLoading) {
  UseEditionOf(JoistFirm::Pemrose);
  WJoist joist = MakeIJoist();
  joist.ClearLoads();
  Span(joist, {0, 144}, 1);
  Line(joist, Live, 120);
  WLoad* hole = Load(joist, WebHole, WDistribution::RoundOpening, 3);
  hole->SetStart(48), hole->SetInitialStart(48);  // the hole is at 48 in from the support, as typed
  Load(joist, PointOfInterest, WDistribution::PointOfInterest, 0)->SetStart(48 + joist.GetLeftOverhang());
  Run(joist);
  EXPECT_TRUE(Reads(listing, {"LeftPL L | -64| 724 |", "RightPL L | 321| 1364 |"}));
}

TEST_F(USReports, FastenersOfAReinforcedCantilever) {
  UseEditionOf(JoistFirm::Drumlett);
  GetCustomer().ijoistRuleSet = 0;  // replaces the rule set of Drumlett, which lacks bearing values
  GetCustomer().reinforcementRow = 1;
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-80", 3.5f, 11.875f);
  Span(joist, {0, 180, 200}, 2, Cantilevers::Last);
  settings.analysis.ManualSelfWeight = true;
  joist.iJoist.reinforcement.kind = ReinforcementKind::PanelOneSide;
  Load(joist, Live, WDistribution::Point, 1720)->SetStart(201.75f);
  EXPECT_TRUE(
      Reads(Run(joist), {"Reinforce | None 1-Side", "Fasteners and", "Fasteners P = 300 Pf = 251", "P/Pf = 1.20"}));
}

// The builder must know the reinforcement on which the joist depends, even if the design chose it.
TEST_F(USReports, TheReinforcementOfACantileverIsNamedWithTheSection) {
  WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
  Span(joist, {0, 18, 162}, 2, Cantilevers::First);
  Load(joist, Live, WDistribution::Point, 1600)->SetStart(0);
  joist.iJoist.reinforcement.kind = ReinforcementKind::PanelSidesUnknown;
  EXPECT_TRUE(Reads(
      Run(joist), {"DESIGN SECTION", "2-sides 15/32\" plywood cantilever reinforcement, 42\" long at left end, 0.131\"",
                   "diameter nails at 6\""}));
}

// With snow, the program may count only half of the live load. ASCE 7 2.3.1 excludes some uses from this reduction, so
// the report must mention it. Loads above 100 psf act in full.
TEST_F(USReports, ALiveLoadThatIsHalvedNextToSnowIsReported) {
  settings.gravity.Procedure = DesignProcedure::LRFD;
  for (const float live : {60.0f, 125.0f})
    for (const bool half : {false, true}) {
      settings.analysis.LRFDUsePt5Live = half;
      WJoist joist = Make<WJoist>("Lumber-soft", "D.Fir-L", "No.2", 1.5f, 11.25f);
      joist.SetSpacing(16);
      Span(joist, {0, 120}, 1);
      Area(joist, Live, live);
      Area(joist, Seismic, 40);  // the whole live load acts together with an earthquake
      EXPECT_EQ(Run(joist).find("HALF OF THE LIVE LOAD"), std::string::npos);
      Area(joist, Snow, 40);
      EXPECT_EQ(Run(joist).find("HALF OF THE LIVE LOAD") != std::string::npos, half && live < 100) << live;
    }
}

// Reinforcement fits on cantilevers of 5 to 24 in. For a longer one the report must say that it is left out.
TEST_F(USReports, ChosenReinforcementThatIsLeftOutIsReported) {
  for (const float cantilever : {18.0f, 30.0f}) {
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f);
    Span(joist, {0, cantilever, 162}, 2, Cantilevers::First);
    Load(joist, Live, WDistribution::Point, 200)->SetStart(0);
    joist.iJoist.reinforcement.TakeKind(ReinforcementKind::PanelTwoSides);
    EXPECT_EQ(Run(joist).find("REINFORCEMENT was chosen") == std::string::npos, cantilever < 24);
  }
}

TEST_F(USReports, FilesThatCannotBeWrittenAreReported) {
  MemberContent content(DocumentKind::Beam, settings);
  content.GetMember() = MakeFloorBeam();
  const std::string path = BuildPath("reports/blocked/Beam.qzb");
  CreateFolders(WithExtension(path, ".qbc") + "/in the way");
  MErrorArray log;
  EXPECT_FALSE(RunMember(content, settings, {path, true}, log).filesWritten);
  EXPECT_FALSE(log.IsEmpty());
}

}  // namespace
