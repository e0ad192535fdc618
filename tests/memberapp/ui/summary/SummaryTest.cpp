// Tests the pages that summarise the design of a member. The texts are read back from PDF files, which stay in the
// folder "pages" of the build, so that the pages can be looked at.
#include <cstdio>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"
#include "memberapp/ui/summary/WSResultsView.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/ui/FileDialog.h"
#include "tests/Folders.h"
#include "tests/PdfText.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/MakersGlulam.h"
#include "tests/memberapp/ui/diagrams/PicturesTest.h"

namespace {

using enum WMemberLoadType;

std::string Squeezed(const std::string& text) {
  std::string words;
  for (const char c : text)
    if (const bool blank = c == ' ' || c == '\n'; !blank || !words.ends_with(' ')) words += blank ? ' ' : c;
  return words;
}

int Count(const std::string& text, const std::string& part) {
  int count = 0;
  for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + 1)) ++count;
  return count;
}

testing::AssertionResult Reads(const std::string& text, std::initializer_list<std::string> parts) {
  size_t from = 0;
  for (const std::string& part : parts)
    if (from = text.find(part, from); from == std::string::npos)
      return testing::AssertionFailure() << "no \"" << part << "\" at its place in\n" << text;
  return testing::AssertionSuccess();
}

class Summary : public PicturesTest {
 protected:
  Summary() {
    SetPaperSize(IsUSA() ? PaperSize::Letter : PaperSize::A4);
    Settings().company = {"Müller & Sons Engineering", "12 Mill Road, Halden", "555-0100", "", ""};
  }
  WSSettings& Settings() { return app_->GetSettings(); }

  void Run() {
    Doc().GetDocumentSettings().analysis.ManualSelfWeight = false;
    Doc().GetDocumentSettings().project.Lines = {"Lakeside House", "Lot 7, second floor"};
    Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::MemberReplaced); }).Choose(MembrixCommand::Run);
  }

  // Returns the words on the pages of the active view; a form feed ends each page.
  std::string Print(const std::string& name) {
    CreateFolders(BuildPath("pages"));
    const std::string path = Format(BuildPath("pages/%s-%s.pdf"), name, IsUSA() ? "us" : "ca");
    EXPECT_TRUE(SaveViewAsPdf(ActiveView(), path));
    const std::string text = ReadPdfText(path, "-layout");
    for (const char* fault : {"(?)", "Bearin ", " nan", "-1111", "#0"}) EXPECT_EQ(Count(text, fault), 0) << text;
    return Squeezed(text);
  }

  std::string RunAndPrint(const std::string& name) {
    Run();
    ExpectAllInsideTheFrame();
    const std::string text = Print(name);
    EXPECT_EQ(Count(text, "This section PASSES"), Doc().GetResults().Passed());
    EXPECT_EQ(Count(text, "This section FAILS"), !Doc().GetResults().Passed());
    return text;
  }

  void ExpectAllInsideTheFrame() {
    constexpr double Width = 700;
    WSGraphicalResults page(Doc().GetResults().member, Doc().GetResults().settings, {});
    CMeasureDC dc;
    page.LayOut(dc, Width, 12);
    for (const PageStrip& strip : page.GetStrips())
      for (const PageStrip::Text& text : strip.texts) {
        dc.SetFont(text.font);
        EXPECT_TRUE(text.corner.x >= 0 && text.corner.x + dc.GetTextExtent(text.text).cx <= Width) << text.text;
      }
  }

  void Area(Type type, float psf) {
    WLoad& load = Add(type, WDistribution::Area, Plf(psf) / Feet(1));
    load.SetFullLength(true);
    load.SetTributaryWidth(Member().GetSpacing());
  }

  void FloorPanel() {
    WMember& floor = Beam({16});
    floor.SetUsage(Usage::FloorPanel);
    floor.data.databaseType = DatabaseType::Slab;
    ASSERT_TRUE(floor.SetMaterial("CLT") && floor.SetSpecies("S-P-F") && floor.SetGrade("E1"));
    const float width = floor.GetGrade()->GetWidths().front().actual;
    ASSERT_TRUE(floor.SetWidth(width, SizeForm::Actual) && floor.SetDepth(Inches(6.89f), SizeForm::Actual));
    floor.data.width = {width, width};
    floor.data.depth = {floor.GetDepthValue(), floor.GetDepthValue()};
    floor.data.outerLayerOrientation = PanelOrientation::AlongSpan;
    Area(Live, 40);
    floor.data.loads[0]->SetTributaryWidth(GetUnitWidth());
  }

  void FloorBeam() {
    Beam({12}, SupportType::SillPlate).data.description = "B1 over the garage";
    Uniform(Dead, 60);
    Uniform(Live, 200);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, Summary, BothCountries);

TEST_P(Summary, FloorBeam) {
  FloorBeam();
  Member().data.description = "B1, 100 %s of it";
  const std::string text = RunAndPrint("beam");
  Look(IsUSA() ? "pages/screen-us" : "pages/screen-ca");
  EXPECT_TRUE(Reads(text, {"COMPANY", "Müller & Sons", "Design Check Calculation Sheet", "Loads:", "Self-weight",
                           "Unfactored:", "Bearing:", "B1, 100 %s of it", "BEAM SECTION: Lumber-soft, D.Fir-L,",
                           "PASSES", "Governing: ", "Additional Data:", "Design Notes:"}));
  // The reaction is half of 200 plf on 12 ft and two half bearings. The volume is 3.5 x 11.25 in x 12.29 ft.
  EXPECT_TRUE(IsUSA()
                  ? Reads(text, {"Live 1229 1229", "4x12 (3-1/2\"x11-1/4\")", "Volume = 3.4 cu.ft.", "using TQR 2024:"})
                  : Reads(text, {"Live 5.47 5.47", "89x286 mm", "Volume = 0.095 m^3", "using CSA O86-"}));

  EXPECT_TRUE(Reads(text, {"Analysis/Design", "\f", "Page 2"}));  // the first page has verdict and ratios
  EXPECT_EQ(Count(text, "===="), 0);
  Uniform(Live, 100);  // now more than half of L/360 is used
  EXPECT_TRUE(Reads(RunAndPrint("beam"), {"Governing: ", "Confirm: deflection limits", "Additional Data:"}));
  EXPECT_TRUE(app_->GetMainFrame().GetMessageText().starts_with("View or print detailed design results"));

  Settings().format.PrintToFit = true;
  EXPECT_EQ(Count(Print("beam-fitted"), "\f"), 1);
  EXPECT_TRUE(user_.asked.empty());
}

TEST_P(Summary, PagesOfAnOutdatedDesignGiveNoVerdict) {
  FloorBeam();
  RunAndPrint("current");
  Window().Run([&] {
    Member().data.loads[1]->Scale(10);
    Doc().ContentChanged(nullptr, MemberHint::LoadsChanged);
  });
  for (const char* name : {"outdated", "outdated-text"}) {
    const std::string text = Print(name);
    EXPECT_EQ(Count(text, "PASSES"), 0) << text;
    EXPECT_GE(Count(text, "OUTDATED"), Count(text, "\f")) << text;
    Window().Choose(MembrixCommand::EnhancedDesignCheck);
  }
}

TEST_P(Summary, SlopedAndNotchedRafter) {
  WMember& rafter = Begin(Usage::RoofJoist, {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f},
                          {"Lumber-soft", "S-P-F", "No.1/No.2", 38, 235}, {11}, SupportType::Wall);
  rafter.data.slopeAngle = 26.565f;
  rafter.SetEndNotches(Inches(1.5f), Inches(3.5f), NotchedEnds::First, NotchKind::Bottom);
  rafter.beam->topLateralSupport = LateralSupport::Continuous;
  Area(Dead, 12);
  Area(Snow, 30);
  Area(Wind, -30);
  EXPECT_TRUE(Reads(RunAndPrint("rafter"), {"Uplift", "Roof joist spaced at", "Clear span(horz):", "Notches:"}));
}

TEST_P(Summary, ContinuousGirder) {
  WMember& girder =
      Begin(Usage::Beam, {"Glulam", "Western Species", "24F-V4", 8.75f, 21}, {"Glulam", "D.Fir-L", "24f-EX", 215, 684},
            {20, 44, 47, 65, 70}, SupportType::Column, Cantilevers::Last);
  for (const auto& support : girder.data.supportingMembers) support->SetBearingLength(Inches(12));
  girder.beam->topLateralSupport = Feet(4);
  Uniform(Dead, 300);
  Uniform(Live, 500);
  girder.data.loads[1]->SetPatternFlag(true);
  Partial(Snow, 5, 15, 0, 300);
  Point(Dead, 2500, 10).SetName("Post below the ridge");
  girder.data.fireDesign.exposedSides = 3;
  girder.data.fireDesign.exposed = {true, false, true, true};
  girder.data.fireDesign.requiredMinutes = 60;
  EXPECT_TRUE(
      Reads(RunAndPrint("girder"), {"Post below the ridge Dead Point", "Exposed to fire", "Criterion", "Fire"}));
  if (IsCanada()) return;
  RunAndShowDiagrams();
  Look("pages/girder-diagrams");  // the README shows this picture and the first page
}

TEST_P(Summary, IJoistWithHolesAndHangers) {
  WMember& joist = Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
                         {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {15}, SupportType::TableHanger);
  joist.iJoist.floorName = IsUSA() ? "" : GetFloorAssemblies().front().name;
  Area(Dead, 12);
  Area(Live, 40);
  Add(WebHole, WDistribution::SquareOpening, Inches(4), 9);
  Add(WebHole, WDistribution::RoundOpening, Inches(6), 6);
  EXPECT_TRUE(Reads(RunAndPrint("ijoist"), {"FLOOR JOIST:", "flange", "Hanger at supports 1, 2:", "Web Holes:",
                                            IsUSA() ? "1 Round 6.00 6.00" : "1 Round 152.4 1.83", "2 Square"}));
  // The text file numbers the holes as the page does: the round one is 1, though the square one was entered first.
  const std::string report = Squeezed(Doc().GetResults().GetText(ResultFile::CheckReport));
  EXPECT_TRUE(Reads(report, {"Opening: Load4, diameter", "Opening: Load3,"}));
  const HoleResult& round = Doc().GetResults().member->GetDesignResults(WDesignResults::Governing)->webHoles.holes[1];
  EXPECT_TRUE(Reads(report, {"Web hole 1 V", Format("= %.2f", round.shear.Governing().ratio), "Web hole 2 V"}));
}

TEST_P(Summary, TheFreeEndOfACantileverIsNotCountedWhereHangersAreNamed) {
  const WMember& joist =
      Begin(Usage::FloorJoist, {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f},
            {"Lumber-soft", "S-P-F", "No.1/No.2", 38, 235}, {2, 12}, SupportType::TableHanger, Cantilevers::First);
  joist.data.supportingMembers.front()->SetSupportType(SupportType::OtherNonWood);
  WSupportingMember& header = *joist.data.supportingMembers.back();
  ASSERT_TRUE(header.SetMaterial("Timber-soft") && header.SetSpecies("Hem-Fir") && header.SetGrade("No.1"));
  Area(Dead, 12);
  Area(Live, 40);
  EXPECT_TRUE(Reads(RunAndPrint("hung-balcony"),
                    {"Supports: 1 - Non-wood; 2 -", "Hanger at support 2:", "; header Timber Hem-Fir"}));
  header.SetSupportType(SupportType::Column);
  EXPECT_TRUE(Reads(RunAndPrint("propped-balcony"), {"2 - Column Timber, Hem-Fir No.1"}));
}

TEST_P(Summary, AHangerThatTheTableLacksIsSaidToBeUnchecked) {
  Begin(Usage::Beam, {"Timber-soft", "D.Fir-L", "No.1", 11.5f, 15.5f}, {"Timber-soft", "D.Fir-L", "No.1", 292, 394},
        {12}, SupportType::TableHanger);
  Add(Dead, WDistribution::Point, 1000, 6);
  EXPECT_TRUE(Reads(RunAndPrint("no-hanger"),
                    {"The hanger at support 1 has not been checked", "WARNING: No listed hanger fits at support 1."}));
}

// Tests openings, which are typed into the load form of a firm's edition. The glulam and the joists come from the
// general material data, not from the firm's.
class FirmOpenings : public Summary {
 protected:
  static constexpr OXRCustomer Tarnfeld{2}, Drumlett{3}, Ostrevin{8}, Pemrose{12}, Morvik{13}, Zelterra{14};

  void UseEdition(OXRCustomer edition) {
    InitEdition(edition, GetParam());
    Settings().preferences.UseModalLoadView = false;
  }
  WMember& Girder() {
    UseEdition(Pemrose);
    WMember& girder = Begin(Usage::Beam, {"Glulam", "Western Species", "24F-V4", 5.125f, 21},
                            {"Glulam", "D.Fir-L", "24f-E", 130, 532}, {20});
    const_cast<float&>(girder.GetGrade()->Ftp) = IsUSA() ? 40 : 0.3f;
    Uniform(Dead, 240);
    Uniform(Live, 480);
    return girder;
  }
  WMember& Joist(OXRCustomer edition) {
    UseEdition(edition);
    WMember& joist = Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
                           {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {15});
    joist.iJoist.floorName = IsUSA() ? "" : GetFloorAssemblies().front().name;
    Area(Dead, 12);
    Area(Live, 40);
    return joist;
  }
  void OpenForm() {
    Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::MemberReplaced); });
    Window().Choose(MembrixCommand::ShowWebHoles);
  }
  void Enter(const char* shape, const char* us, const char* canada) {
    Input().Choose(LoadForm::Distribution, shape).Type(LoadForm::FirstValue, IsUSA() ? us : canada);
  }
  void LookAtForm(const std::string& name) { Look("openings-" + name + (IsUSA() ? "-us" : "-ca")); }
  std::string Report() { return Squeezed(Doc().GetResults().GetText(Doc().GetResults().GetMainReport())); }
};
INSTANTIATE_TEST_SUITE_P(Countries, FirmOpenings, BothCountries);

TEST_P(FirmOpenings, InAGlulamBeamHaveThreeTables) {
  Girder();
  Uniform(Wind, -200);
  OpenForm();
  Enter("Round", "3\t5\t5\n", "75\t1.5\t130\n");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.starts_with("The remaining height above and below"));
  Enter("Round", "3\t5\t10.5\n", "75\t1.5\t266\n");
  Enter("Rectangular", "8\t3\t16\t10\n", "200\t75\t4.9\t255\n");
  Enter("Round", "1.5\t10\t16\n", "40\t3\t400\n");
  LookAtForm("glulam");
  EXPECT_TRUE(Reads(RunAndPrint("openings-glulam"),
                    {"Openings:", "using DIN 1052:2008-12", "1 Round Hole", "PL right D+L", "3 Rect. Hole",
                     "PL left D+L", "Bending", "Tension Perp. to Grain", "tolerance of 2mm", "inner corner radius"}));
  const_cast<float&>(Member().GetGrade()->Ftp) /= 4;
  Run();
  EXPECT_TRUE(
      Reads(Report(), {"from the bottom", "criteria: Opening Perpendicular Tension", "Opening 1 V", "Opening 1 M"}));
}

TEST_P(FirmOpenings, InIndustrialGlulamHaveATableOfSegments) {
  WMember& girder = Girder();
  const_cast<std::string&>(girder.GetSpecies()->name) = "Industrial";
  const Product us{"Glulam", "Industrial", "24F-V4", 5.125f, 21}, canada{"Glulam", "Industrial", "24f-E", 130, 532};
  Begin(Usage::Beam, us, canada, {20});
  Uniform(Dead, 240);
  Uniform(Live, 480);
  OpenForm();
  Enter("Round", "8\t9\t10.5\n", "200\t2.7\t266\n");
  EXPECT_TRUE(Reads(RunAndPrint("openings-industrial"), {"Openings:", "Shear", "Bending", "Technical Note V700"}));
  Doc().GetDocumentSettings().preferences.WebholeTableMode = true;
  Run();
  EXPECT_TRUE(Reads(Print("openings-segments"), {"Allowable Segments of Beam for Round Openings", " to ", "n/a"}));
}

TEST_P(FirmOpenings, InAJoistWithAWindowKeepClearOfIt) {
  WMember& joist = Joist(Morvik);
  auto& section = const_cast<SectionEntry&>(*joist.GetSection());
  section.windowVr = section.Vr / 20, section.windowMr = section.Mr;
  const_cast<float&>(joist.GetGrade()->windowLength) = Inches(20);
  OpenForm();
  Input().Choose(LoadForm::Type, "Web hole");
  Enter("Round", "4\t6\n", "100\t1.8\n");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.ends_with("from reinforced openings."));
  Enter("Round", "4\t4\n", "100\t1.2\n");
  LookAtForm("window");
  EXPECT_TRUE(
      Reads(RunAndPrint("openings-window"), {"Morvik Reinforced Opening", "Window Shear", "Web Holes:", "1 Round"}));
}

TEST_P(FirmOpenings, AreTypedAndReportedByTheRulesOfEachMaker) {
  for (const auto& [edition, imperial, metric] : {std::tuple{Ostrevin, "smaller than 2\".", "smaller than 51 mm."},
                                                  {Zelterra, "from this check.", "from this check."},
                                                  {Drumlett, "( within 1')", "( within 305 mm)"}}) {
    WMember& joist = Joist(edition);
    if (edition == Drumlett) {
      HangFromStrongHangers(joist);
      JoistRecords(joist).grade.name = "40";
      ASSERT_TRUE(joist.SetGrade("40") && joist.SetWidth(Inches(2.5f), SizeForm::Actual) &&
                  joist.SetDepth(Inches(11.875f), SizeForm::Actual));
    }
    OpenForm();
    user_.asked.clear();
    Enter("Round", "4\t0.6\n", "100\t0.18\n");
    ASSERT_EQ(user_.asked.size(), 1u);
    EXPECT_TRUE(user_.asked[0].text.ends_with(IsMetric() ? metric : imperial)) << user_.asked[0].text;
    Enter("Round", "4\t4\n", "100\t1.2\n");
    const std::string name = Format("edition%d", static_cast<int>(edition));
    LookAtForm(name);
    // The distance from the end of the joist to the point of support, in inches.
    const float fromEnd = edition == Drumlett ? 3.5f : 1.75f;
    const std::string row =
        IsUSA() ? Format("4.00 %.2f", 4 + fromEnd / 12) : Format("100.0 %.2f", 1.2 + fromEnd * 0.0254);
    EXPECT_TRUE(Reads(RunAndPrint("openings-" + name), {"1 Round", row}));
  }
}

TEST_P(FirmOpenings, InAGlulamJoistMayBeOblong) {
  WMember& joist = Joist(Pemrose);
  joist.data.databaseType = DatabaseType::Beam;  // the joist materials have no glulam
  const Product glulam = IsUSA() ? Product{"Glulam", "Western Species", "24F-V4", 3.125f, 12}
                                 : Product{"Glulam", "D.Fir-L", "24f-E", 80, 304};
  ASSERT_TRUE(joist.SetMaterial(glulam.material) && joist.SetSpecies(glulam.species) && joist.SetGrade(glulam.grade) &&
              joist.SetWidth(glulam.b, SizeForm::Actual) && joist.SetDepth(glulam.d, SizeForm::Actual));
  joist.data.width = {glulam.b, glulam.b};
  joist.data.depth = {glulam.d, glulam.d};
  OpenForm();
  Enter("Oblong", "6\t3\t9\n", "150\t75\t2.7\n");
  LookAtForm("oblong");
  EXPECT_TRUE(Reads(RunAndPrint("openings-oblong"), {"Openings:", "Shear", "1 Oblong", "Bending", "1 Oblong"}));
  auto& preferences = Doc().GetDocumentSettings().preferences;
  preferences.WebholeTableMode = preferences.DuctWebholeTable = true;
  Run();
  EXPECT_TRUE(Reads(Print("openings-joist-segments"), {"Round Openings", " to ", "Rectangular Opening", " to "}));
}

TEST_P(FirmOpenings, MayBeDuctChasesWhichHaveATableOfTheirOwn) {
  Joist(Pemrose);
  OpenForm();
  Input().Choose(LoadForm::Type, "Duct Chase").Type(LoadForm::FirstValue, IsUSA() ? "10\t7\n" : "250\t2.2\n");
  LookAtForm("chase");
  EXPECT_TRUE(Reads(RunAndPrint("openings-chase"), {"Web Holes:", "1 Rect. Chase"}));
  auto& preferences = Doc().GetDocumentSettings().preferences;
  preferences.WebholeTableMode = preferences.DuctWebholeTable = true;
  Run();
  EXPECT_TRUE(
      Reads(Print("openings-chase-table"), {"Round Hole Diameter", "Duct Chase Length", "regardless of existing"}));
}

TEST_P(FirmOpenings, ComeBackFromTheFileAsTheyWereTyped) {
  Girder();
  OpenForm();
  Enter("Rectangular", "8\t3\t16\t10\n", "200\t75\t4.9\t255\n");
  const auto tension = [&] {
    Run();
    const MemberDesignData& found = *Doc().GetResults().member->GetDesignResults(WDesignResults::Governing);
    return found.webHoles.holes.at(0).tension.Governing().ratio;
  };
  const float first = tension();
  const std::string path = PathOf("girder" + GetRegionalExtension(DocumentKind::Beam));
  Window().Run([&] {
    ASSERT_TRUE(Doc().OnSaveDocument(path));
    Doc().OnCloseDocument();
    ASSERT_TRUE(app_->OpenDocumentFile(path));
  });
  EXPECT_FLOAT_EQ(tension(), first);
}

// The page states that openings are not checked for fire, since the verdict ignores this.
TEST_P(FirmOpenings, AreNotVerifiedInAFire) {
  auto& fire = Girder().data.fireDesign;
  fire.exposedSides = 3, fire.exposed = {true, false, true, true}, fire.requiredMinutes = 45;
  OpenForm();
  Enter("Round", "3\t5\t10.5\n", "75\t1.5\t266\n");
  EXPECT_TRUE(Reads(RunAndPrint("openings-fire"), {"Fire", "Design Notes", "does not verify fire design"}));
}

// If the bearing lengths are unknown, the position of a hole is typed as the distance from the support, and that of a
// reinforced opening as the distance from the end of the member.
TEST_P(FirmOpenings, AreDrawnAndListedWhereTheyAreDesigned) {
  WMember& joist = Joist(Morvik);
  for (const auto& support : joist.data.supportingMembers) support->SetBearingLength(-1);
  ASSERT_FALSE(joist.HasOverallLength());
  Add(ReinforcedOpening, WDistribution::RectangularOpening, Inches(20), 8);
  Add(WebHole, WDistribution::RoundOpening, Inches(4), 4).SetInitialStart(Feet(4));
  joist.PlaceLoadsForAnalysis();
  const MemberElevation elevation(joist, Settings(), PictureKind::Loads);
  for (const WLoad* opening : GetWebHoles(joist)) {
    const float designed = DescribeWebHole(*opening).x - DescribeHoleSite(joist).start;
    EXPECT_NEAR(PlaceOpening(elevation, *opening).x, designed, 0.01f);
    EXPECT_NEAR(GetDistanceFromMemberEnd(joist, *opening), designed, 0.01f);
  }
}

TEST_P(FirmOpenings, AreListedHeightFirstWhereAnEditionCallsThemOpenings) {
  Joist(Tarnfeld);
  GetCustomer().saysOpenings = 1;
  OpenForm();
  Enter("Rectangular", "6\t4\t6\n", "150\t100\t1.8\n");
  EXPECT_TRUE(Reads(RunAndPrint("openings-wording"),
                    {"Web Openings:", "Configuration", IsUSA() ? "4.00 x 6.00" : "100 x 150"}));
}

TEST_P(Summary, EccentricColumn) {
  Begin(Usage::Column, {"Built-up", "S-P-F", "No.2", 1.5f, 5.5f, 3}, {"Built-up", "S-P-F", "No.1/No.2", 38, 140, 3},
        {10});
  Axial(Dead, 2000);
  Axial(Snow, 3000).SetEccentricity(Inches(1));
  EXPECT_TRUE(Reads(RunAndPrint("column"), {"Ecc.", "Axial:", IsUSA() ? "Snow 3000" : "Snow 13.34",
                                            IsUSA() ? "3-ply (4-1/2\"x5-1/2\")" : "3-ply (114x140 mm)"}));
}

TEST_P(Summary, WallStud) {
  Begin(Usage::WallStud, {"Lumber-soft", "S-P-F", "Stud", 1.5f, 5.5f}, {"Lumber-soft", "S-P-F", "No.3/Stud", 38, 140},
        {9}, SupportType::SillPlate)
      .column->widthLateralSupport = LateralSupport::Continuous;
  Axial(Dead, 400);
  Axial(Live, 800);
  Area(Wind, 22);
  EXPECT_TRUE(Reads(RunAndPrint("stud"), {"Lateral:", "Wind", "Axial:", "L->R", "WALL SECTION:", "Spaced at"}));
}

TEST_P(Summary, TheFastenersOfSideLoadedPliesAreListed) {
  WMember& beam = Begin(Usage::Beam, {"Glulam", "Western Species", "24F-1.7E", 1.75f, 12, 3},
                        {"Glulam", "D.Fir-L", "24f-E", 44, 304, 3}, {12});
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::CommonNails;
  Uniform(Live, 200);
  beam.data.loads[0]->SetOrientation(WLoadOrientation::Front);
  Point(Dead, 900, 4).SetOrientation(WLoadOrientation::Front);
  EXPECT_TRUE(Reads(RunAndPrint("plies"), {"Type/Side", "Built-up Beam Analysis:", "All except below", "Force = 2/3 x",
                                           "apply to each side"}));
  Point(Dead, 200000, 8).SetOrientation(WLoadOrientation::Back);
  EXPECT_TRUE(Reads(RunAndPrint("weak plies"), {"built-up connection", "WARNING - Maximum number of selected"}));
  beam.data.plies = {4, 4};
  EXPECT_TRUE(Reads(RunAndPrint("four-plies"), {"and built-up connection", "Nails cannot be used for 4-ply beams"}));
  XmlDocument answer;
  const WSSettings& settings = Doc().GetResults().settings;
  WriteOutputData(answer.CreateRoot("OutputData"), *Doc().GetResults().member, {settings.gravity, settings.analysis});
  EXPECT_NE(answer.ToText().find("Nails cannot be used for 4-ply beams"), std::string::npos) << answer.ToText();

  beam.data.connector = PlyConnector::Bolts;
  beam.data.connectorSize = 1;
  EXPECT_TRUE(Reads(RunAndPrint("bolted-plies"), {IsUSA() ? "3/8\" Bolts" : "9.525 mm Bolts"}));
}

TEST_P(Summary, AReinforcedCantileverIsDescribed) {
  WMember& joist = Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
                         {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {12, 13.5f}, SupportType::Wall,
                         Cantilevers::Last);
  joist.iJoist.floorName = IsUSA() ? "" : GetFloorAssemblies().front().name;
  joist.iJoist.reinforcement.TakeKind(ReinforcementKind::PanelTwoSides);
  Area(Live, 40);
  Point(Dead, 600, 13.5f);
  EXPECT_TRUE(
      Reads(RunAndPrint("cantilever"), {"2-sides", "cantilever reinforcement,", "long at right end", "nails at"}));

  // The rule set of each firm describes reinforcement in its own words.
  const ReportInput input(*Doc().GetResults().member, Doc().GetResults().settings, RunKind::Check, ReportMedium::Page);
  const char* wordings[] = {"4' long placed at end of cantilever span",
                            "Two sides 23/32\" APA rated",
                            "4' long placed at end of cantilever span",
                            "from left end",
                            "2 side CSP",
                            "x 48\", both sides"};
  for (int set = 0; set < std::ssize(wordings); ++set) {
    const SetRevert rules(GetCustomer().ijoistRuleSet, set);
    EXPECT_TRUE(Reads(DescribeReinforcement(input), {wordings[set]}));
  }
}

TEST_P(Summary, TheRowsOfACantileverStandBelowARule) {
  Beam({12, 15}, SupportType::OtherNonWood, Cantilevers::Last);
  Uniform(Live, 200);
  Doc().GetDocumentSettings().gravity.SeparateDeflection = true;
  RunAndPrint("overhang");
  const ReportInput input(*Doc().GetResults().member, Doc().GetResults().settings, RunKind::Check, ReportMedium::Page,
                          "");
  std::vector<std::string> ruled;
  for (const SummaryPanel& panel : BuildSummarySheet(input))
    for (const auto& block : panel.blocks)
      if (const auto* table = std::get_if<SummaryTable>(&block))
        for (const SummaryTable::Row& row : table->rows)
          if (row.belowRule) ruled.push_back(Trim(row.cells.front()));
  ASSERT_EQ(ruled.size(), 1u);
  EXPECT_TRUE(ruled.front().starts_with("Cantil."));
}

TEST_P(Summary, JoistsOfTheFirms) {
  const auto begin = [&](JoistFirm firm, std::vector<float> feet, Cantilevers cantilevers) -> WMember& {
    UseEditionOf(firm);
    WMember& joist =
        Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
              {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, feet, SupportType::Wall, cantilevers);
    joist.iJoist.floorName = IsUSA() ? "" : GetFloorAssemblies().front().name;
    Area(Live, 40);
    return joist;
  };
  const auto lookAtInput = [&](const std::string& name) {
    Window().Run([&] { Doc().ActivateInputFrame(); });
    Window().Settle().Grab(Format(BuildPath("pages/%s-input-%s.png"), name, IsUSA() ? "us" : "ca"));
  };
  begin(JoistFirm::Pemrose, {12, 13.5f}, Cantilevers::Last).iJoist.reinforcement.kind =
      ReinforcementKind::PanelTwoSides;
  Point(Dead, 600, 13.4f);
  Point(Live, 2400, 0.15f);
  const std::string reinforced = RunAndPrint("reinforced");
  EXPECT_TRUE(Reads(reinforced, {"Squash blk 2x4/RB", "Pass-through", "2 side", "from left end"}));
  EXPECT_EQ(Count(reinforced, "and Vibration Criterion"), IsCanada());
  lookAtInput("reinforced");

  if (IsCanada()) {
    HangFromStrongHangers(begin(JoistFirm::Drumlett, {14}, Cantilevers::None));
    EXPECT_TRUE(Reads(RunAndPrint("bare"), {"Bare Defl'n 4.", "Vibration"}));
  } else {
    begin(JoistFirm::Zelterra, {14}, Cantilevers::None);
    const std::string text = RunAndPrint("glued");
    EXPECT_TRUE(Reads(text, {"nailed and glued subfloor", "45% incl. comp. action"}));
    EXPECT_EQ(Count(text, "Vibration"), 0) << "none is checked";
  }

  MakeOpenWeb(begin(JoistFirm::Ulvenar, {14}, Cantilevers::None), ProductCode::PlatedTruss);
  EXPECT_EQ(Count(RunAndPrint("plated"), "Stiffener"), 0);
  lookAtInput("plated");

  if (IsCanada()) {
    HangFromStrongHangers(begin(JoistFirm::Drumlett, {14}, Cantilevers::None));
    const std::string floor = Squeezed(GetFloorAssemblies().front().Describe(301.625f, false)).substr(0, 20);
    EXPECT_TRUE(Reads(RunAndPrint("hung"), {floor, "This section", "Criterion"}));
    return;
  }
  MakeOpenWeb(begin(JoistFirm::Ostrevin, {14}, Cantilevers::None), ProductCode::PinnedTruss);
  Member().iJoist.sheathingChoice = Deck23;
  Point(Live, 800, 5);
  EXPECT_TRUE(Reads(RunAndPrint("pinned"), {"Left pin to end = 3", "Bearing clips: 5", "Max Point Load"}));
  EXPECT_EQ(Count(Print("pinned"), "Glued/Nailed Deck"), 1);
  lookAtInput("pinned");
}

TEST_P(Summary, APanelIsNamedByItsLayers) {
  FloorPanel();
  EXPECT_TRUE(Reads(RunAndPrint("panel"), {"CLT Floor Panel, S-P-F, E1, 5 layers,",
                                           IsUSA() ? "9.4 cu.ft. / ft." : "0.869 m^3 / m", "Longitudinal axis"}));
}

TEST_P(Summary, AGlulamSlabIsNamedByItsThickness) {
  Begin(Usage::Beam, {"Glulam", "Western Species", "24F-V4", 6.75f, 13.5f}, {"Glulam", "D.Fir-L", "24f-E", 130, 456},
        {12}, SupportType::OtherNonWood, Cantilevers::None)
      .data.usage = Usage::FloorPanel;
  Uniform(Live, 60);
  EXPECT_TRUE(Reads(RunAndPrint("slab"), {IsUSA() ? "6-3/4\" (13-1/2\" width)" : "130 mm (456 mm width)", "decking"}));
}

// Loads and resistances apply to the same strip, a foot or a metre wide depending on the display units.
TEST_P(Summary, APanelIsAsStrongInEitherUnits) {
  FloorPanel();
  Member().data.fireDesign.exposedSides = 1;
  Member().data.fireDesign.exposed = {true, false, false, false};
  Member().data.fireDesign.requiredMinutes = 60;
  const auto ratios = [&] {
    Run();
    const ReportInput input(*Doc().GetResults().member, Doc().GetResults().settings, RunKind::Check,
                            ReportMedium::Page);
    std::vector<float> found;
    for (const SummaryPanel& panel : BuildSummarySheet(input))
      for (const auto& block : panel.blocks)
        if (const auto* table = std::get_if<SummaryTable>(&block); table && panel.kind == SummaryPanelKind::Criteria)
          for (const SummaryTable::Row& row : table->rows)
            if (!row.opensGroup)
              found.push_back(std::strtof(Split(Trim(row.cells.back()), ' ').back().c_str(), nullptr));
    return found;
  };
  const std::vector<float> atHome = ratios();
  Print("panel-home-units");
  WSSavedSettings other = Doc().GetDocumentSettings();
  other.format.UnitSystem = IsUSA() ? Metric : Imperial;
  Window().Run([&] { Doc().TakeSettings(other); });
  const std::vector<float> abroad = ratios();
  EXPECT_TRUE(Reads(Print("panel-other-units"), {IsUSA() ? "(1000 mm width)" : "(12\" width)"}));
  ASSERT_EQ(abroad.size(), atHome.size());
  EXPECT_GT(atHome.at(1), 0.1f);
  for (size_t i = 0; i < atHome.size(); ++i) EXPECT_NEAR(abroad[i], atHome[i], 0.011f) << i;
}

TEST_P(Summary, SteelBeam) {
  if (IsUSA()) return;  // the US material data have no steel beams
  WMember& beam = Beam({15}, SupportType::Column);
  ASSERT_TRUE(beam.SetMaterial("Steel") && beam.SetSpecies("350W") && beam.SetGrade("W shapes"));
  beam.SetWidth(610, SizeForm::SteelMetric);
  beam.SetDepth(82, SizeForm::SteelMetric);
  beam.data.width = {610, 610};
  beam.data.depth = {82, 82};
  Uniform(Live, 1000);
  EXPECT_TRUE(Reads(RunAndPrint("steel"), {"Steel", "610x82", "using CSA S16-14"}));
}

TEST_P(Summary, ContentThatDoesNotFitThePaperIsReported) {
  Beam({12});
  for (int i = 1; i <= 200; ++i) Point(Dead, 10, 0.05f * float(i));
  Settings().company.Name = Member().data.description = std::string(300, 'x');
  Run();
  Window().Choose(MembrixCommand::EnhancedDesignCheck);
  Settings().format.PrintToFit = true;
  ScriptedUser user{Answer::Ok, Answer::Cancel};
  EXPECT_FALSE(SaveViewAsPdf(ActiveView(), PathOf("wide.pdf")));
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_TRUE(user.asked[0].text.starts_with("Smallest font size"));
  EXPECT_TRUE(user.asked[1].text.starts_with("Longest line will not fit"));
}

TEST_P(Summary, ThePdfIsSavedWhereTheUserSays) {
  FloorBeam();
  Run();
  ScriptedFiles files{PathOf("B1.pdf")};
  Window().Choose(MembrixCommand::SaveAsPdf);
  ASSERT_EQ(files.asked.size(), 1u);
  EXPECT_EQ(files.asked[0].name, "Beam1 Design Check.pdf");
  EXPECT_GT(GetFileTime(PathOf("B1.pdf")), 0);
  EXPECT_GT(GetTimeOfResults(PathOf("gone.qbc")), 0);
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_TRUE(user_.asked[0].text.starts_with("Time shown on printed output is current time"));
}

TEST_P(Summary, TheInputIsPrintedUnderOtherTitlesThanTheResults) {
  FloorBeam();
  Settings().preferences.UseModalLoadView = false;
  EXPECT_EQ(Doc().GetFrame()->GetJobTitle(), "Beam1 Beam Input");
  Window().Choose(MembrixCommand::ShowLoads);
  EXPECT_EQ(Doc().GetFrame()->GetJobTitle(), "Beam1 Beam Loads");
  Run();
  EXPECT_EQ(ActiveView().GetParentFrame()->GetJobTitle(), "Beam1 Design Check");
}

// A joist has its own name in every edition, and its reactions have units.
TEST_P(Summary, EachEditionNamesTheDesignedProduct) {
  UseEditionOf(JoistFirm::Tarnfeld);
  WMember& joist = Begin(Usage::RoofJoist, {"I-joists PRI", "Perf. rated", "PRI-20", 1.5f, 9.5f},
                         {"I-joist generic", "Generic", "Generic 20", 38.1f, 241.3f}, {12}, SupportType::Wall);
  Area(Snow, 30);
  EXPECT_TRUE(Reads(RunAndPrint("named"), {IsUSA() ? "Reactions (lbs)" : "Reactions (kN)",
                                           IsUSA() ? "9-1/2\" PRI-20" : "241 mm Generic 20"}));
  UseEditionOf(JoistFirm::Morvik);
  EXPECT_EQ(FormatSectionSize(joist.GetSection(), MaterialType::IJoist, false), IsUSA() ? " 1.5x9.5" : " 38x241");
  JoistRecords(joist).material.edition = static_cast<int>(JoistFirm::Morvik);
  EXPECT_TRUE(Reads(RunAndPrint("named"), {"B310E MorvikJoist"}));
}

// The self-weight and the loads over the supports have load factors like all other loads.
TEST_P(Summary, FactoredReactionsByLoadTypeAddUp) {
  if (IsUSA()) return;
  const SetRevert byType(GetCustomer().reactionsByLoadType, 1);
  FloorBeam();
  const std::string text = RunAndPrint("by-type");
  const auto factored = [&](const std::string& row) {
    return std::stof(text.substr(text.find(row, text.find(" Factored:")) + row.size()));
  };
  EXPECT_NEAR(factored("Dead") + factored("Live"), factored("Combined"), 0.011) << text;
}

TEST_P(Summary, TheItemsOfANoteStandOnLinesOfTheirOwn) {
  FloorBeam();
  WMember& beam = Member();
  ASSERT_TRUE(beam.SetMaterial("LVL generic") && beam.SetSpecies("LVL"));
  ASSERT_TRUE(beam.SetGrade(beam.GetSpecies()->grades.front().name));
  const float width = beam.GetGrade()->GetWidths().front().actual;
  ASSERT_TRUE(beam.SetWidth(width, SizeForm::Actual) && beam.SetDepth(Inches(11.875f), SizeForm::Actual));
  Run();
  WSGraphicalResults page(Doc().GetResults().member, Doc().GetResults().settings, {});
  CMeasureDC dc;
  page.LayOut(dc, 700, 12);
  const auto isItem = [](const PageStrip& strip) {
    return !strip.texts.empty() && strip.texts[0].text == "- dry service conditions";
  };
  EXPECT_EQ(std::ranges::count_if(page.GetStrips(), isItem), 1);
}

// Some editions arrange the panels of the page in another order. Each order must
// include the panel that reports a failure.
TEST_P(Summary, NoPanelIsMissingInAnotherOrder) {
  FloorBeam();
  Uniform(Snow, 900);
  Run();
  for (const int twoColumns : {0, 1}) {
    const SetRevert header(GetCustomer().companyBesideLogo, twoColumns);
    const SetRevert compact(GetCustomer().narrowReactionTables, 0), byType(GetCustomer().reactionsByLoadType, 1);
    const std::string text = Print("other-order");
    EXPECT_TRUE(
        Reads(text, {"BEAM SECTION", "FAILS", "Loads:", "Reactions:", "Factored:", IsUSA() ? "Combined" : "Snow"}));
    EXPECT_TRUE(twoColumns ? Reads(text, {"COMPANY", "BEAM SECTION"}) : Reads(text, {"Design Notes", "555-0100"}));
  }
}

// Some editions have three logos of their own, followed by the company's.
TEST_P(Summary, AllLogosStandSideBySide) {
  const CPicture logo(FindResource("membrix/icons/beam.svg"));
  ASSERT_FALSE(logo.IsEmpty());
  constexpr double Width = 700;
  CMeasureDC dc;
  const PageStrip strip = LayOutTitleBlock(dc, {.programLogos = {logo, logo, logo}, .companyLogo = logo}, Width, 10);
  ASSERT_EQ(strip.logos.size(), 4u);
  double free = 0;
  for (const PageStrip::Logo& each : strip.logos) {
    EXPECT_GE(each.area.left, free);
    EXPECT_GT(each.area.Width(), 20);
    free = each.area.right;
  }
  EXPECT_LE(free, Width / 2);  // the right half is for the company and the project
}

// The beam has more loads than fit on a page, and fails under them.
TEST_P(Summary, EveryRowIsPrintedOnceOnEitherPaper) {
  constexpr int Loads = 90;
  Beam({12});
  for (int i = 1; i <= Loads; ++i) Point(Dead, 100, 0.125f * float(i)).SetName(Format("P%d.", i));
  Settings().company.Logo = FindResource("membrix/icons/beam.svg");
  Run();
  for (const PaperSize paper : {PaperSize::Letter, PaperSize::A4}) {
    SetPaperSize(paper);
    const std::string text = Print("long");
    for (int i = 1; i <= Loads; ++i) EXPECT_EQ(Count(text, Format(" P%d. Dead", i)), 1) << i;
    EXPECT_TRUE(Reads(text, {"Distribution", "\f", "Page 2", "Müller", "Lakeside House", "Distribution", "FAILS",
                             "Bending", "Design Notes:"}));
    EXPECT_EQ(Count(text, "PASSES"), 0);
  }
}

TEST_P(Summary, TheTextOfAReportIsShownAndPrintedBelowThePageHeader) {
  FloorBeam();
  Run();
  Window().Choose(MembrixCommand::EnhancedDesignCheck);
  EXPECT_FALSE(dynamic_cast<WSGraphicalResultsView*>(&ActiveView()));
  EXPECT_TRUE(Window().IsOffered(MembrixCommand::OpenAsTextFile) && Window().IsOffered(MembrixCommand::SaveAsPdf));
  Look(IsUSA() ? "pages/text-us" : "pages/text-ca");
  const std::string text = Print("text");
  EXPECT_TRUE(Reads(text, {IsUSA() ? "SOFTWARE FOR WOOD DESIGN" : "Conseil", "Fendral Membrix 12.0", "DESIGN CHECK",
                           "\f", "Page 2", "DESIGN NOTES"}));
  const std::vector<std::string> lines = Split(Doc().GetResults().GetText(ResultFile::CheckReport), '\n');
  EXPECT_EQ(Count(text, Trim(Squeezed(lines[0]))), 0);
  for (size_t i = 2; i < lines.size(); ++i) EXPECT_TRUE(Reads(text, {Trim(Squeezed(lines[i]))}));

  Window().Choose(MembrixCommand::Analysis);
  for (const auto& [logo, told] : {std::pair{"gone.png", "could not be found"}, {"notes.png", "is not an image"}}) {
    SaveTextFile(PathOf("notes.png"), "nothing to see");
    Settings().company.Logo = PathOf(logo);
    user_.asked.clear();
    EXPECT_TRUE(Reads(Print("analysis"), {"ANALYSIS RESULTS"}));
    ASSERT_EQ(user_.asked.size(), 1u);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, told, user_.asked[0].text);
  }
}

TEST_P(Summary, ThePageScrollsByKeysAndHasAPreview) {
  FloorBeam();
  Run();
  auto& view = dynamic_cast<WSResultsView&>(ActiveView());
  Window().Press("PgDown");
  EXPECT_GT(view.GetScrollPosition().y, 300);
  Window().Press("PgUp").Press("PgUp");
  EXPECT_EQ(view.GetScrollPosition().y, 0);
  Window()
      .InDialog([](Driver& preview) {
        preview.Settle().Grab(BuildPath("preview.png"));
        preview.Press("Escape");
      })
      .Choose(ID_FILE_PRINT_PREVIEW);
}

TEST_P(Summary, ThePageShowsTheLastRunUntilTheNext) {
  FloorBeam();
  Run();
  Uniform(Snow, 900);
  Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::LoadsChanged); });
  EXPECT_EQ(Count(Print("before"), "Load3"), 0);
  EXPECT_TRUE(Reads(RunAndPrint("failing"), {"Load3 Snow", "FAILS", "Governing: ", "violates", "Confirm: "}));
}

}  // namespace
