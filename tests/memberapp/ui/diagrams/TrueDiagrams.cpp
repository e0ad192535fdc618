// Compares the values in the diagrams with closed formulas, and tests the diagram bar.
#include "member/texts/LoadValues.h"
#include "memberapp/ui/diagrams/loads/LoadRows.h"
#include "platform/ui/Print.h"
#include "tests/PdfText.h"
#include "tests/memberapp/ui/diagrams/PicturesTest.h"

namespace {

class TrueDiagrams : public PicturesTest {
 protected:
  void View(const char* entry) { Bar().InMenu(entry).Click(DiagramBarForm::View); }
  void ShowOnly(const char* diagram) { View("Show Only One Diagram"), View(diagram); }
  // Returns the value after the caption in a legend.
  static std::string ValueOf(const std::string& texts, const std::string& caption) {
    const size_t found = texts.find(caption);
    if (found == std::string::npos) return "no " + caption;
    const size_t from = texts.find_first_not_of(' ', found + caption.size());
    return texts.substr(from, texts.find_first_of(" \n", from) - from);
  }
  std::vector<std::string> Combinations() {
    const RunResults& results = Doc().GetResults();
    return ListLoadCombinations({*results.member, results.settings, *results.diagrams});
  }
  static std::vector<CPoint> CurveOf(const Drawing& drawing, ItemColour colour) {
    for (const DrawnItem& item : drawing)
      if (item.kind == DrawnItem::Kind::Line && item.pen.color == GetItemColour(colour)) return item.points;
    return {};
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, TrueDiagrams, BothCountries);

// The beam spans 12 ft under 100 + 200 plf: w = 300 plf; in Canada 1.25 x 100 + 1.5
// x 200 = 425 plf = 6.202 kN/m on 3.658 m.
TEST_P(TrueDiagrams, ASimpleBeamShowsTheValuesOfTheFormulas) {
  Beam({12});
  Doc().GetDocumentSettings().analysis.LineLoadsDesignSpanOnly = true;
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  const std::string texts = TextsOf(Record(RunAndShowDiagrams()));
  // The values are wL/2, wL2/8, and 5wL4/384EI for the live load with E = 1.6e6 psi or 11000 MPa.
  for (const char* label :
       IsUSA() ? std::vector{"+V max:     1800", "-V max:    -1800", "+M max:    5400", "Critical Live:  0.14"}
               : std::vector{"+Vf max:     11.34", "-Vf max:    -11.34", "+Mf max:    10.37", "Critical Live:  3.6"})
    EXPECT_LABEL(texts, label);
  const std::string moment = IsUSA() ? "5400" : "10.37";
  EXPECT_LABEL(texts, moment);
  EXPECT_EQ(texts.find("-M"), std::string::npos);
  EXPECT_EQ(texts.find("Total = 1.50 x Permanent") != std::string::npos, IsUSA());
}

// Camber compensates for the dead load, so the diagram first shows the live deflection.
TEST_P(TrueDiagrams, ACamberedBeamOpensWithItsLiveDeflection) {
  Begin(Usage::Beam, {"Glulam", "Western Species", "24F-V4", 6.75f, 21}, {"Glulam", "D.Fir-L", "24f-EX", 215, 684},
        {30})
      .data.cambered = true;
  if (IsUSA()) return;
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  const Drawing drawing = Record(RunAndShowDiagrams());
  EXPECT_NE(TextsOf(drawing).find("LIVE DEFLECTION"), std::string::npos) << TextsOf(drawing);
  EXPECT_EQ(Bar().Text(DiagramBarForm::Deflections), "Live");
  Member().data.cambered = false;
  RunAndShowDiagrams();
  EXPECT_EQ(Bar().Text(DiagramBarForm::Deflections), "Total");
}

TEST_P(TrueDiagrams, TheMomentOfTwoEqualSpansIsZeroAtThreeQuartersOfASpan) {
  Beam({12, 24});
  Uniform(Type::Dead, 200);
  const WSPictureView& view = RunAndShowDiagrams();
  ShowOnly("Bending");
  const Drawing drawing = Record(view);
  const std::vector<CPoint> sagging = CurveOf(drawing, ItemColour::Blue);
  ASSERT_FALSE(sagging.empty());
  const CPoint start = sagging.front(), end = sagging.back();
  EXPECT_LT(std::ranges::min(sagging, {}, &CPoint::y).y, start.y - 50);  // positive moments are drawn above the member
  std::vector<double> zeros;
  for (const DrawnItem& dot : drawing)
    if (dot.kind == DrawnItem::Kind::Ellipse && dot.brush.color == GetItemColour(ItemColour::Green))
      zeros.push_back(((dot.points[0].x + dot.points[1].x) / 2 - start.x) / (end.x - start.x));
  ASSERT_EQ(zeros.size(), 2u);
  EXPECT_NEAR(zeros[0], 0.375, 0.001);
  EXPECT_NEAR(zeros[1], 0.625, 0.001);
}

TEST_P(TrueDiagrams, ShearJumpsAtAPointLoad) {
  WMember& beam = Beam({12});
  Point(Type::Dead, 1200, 3 + beam.GetLeftOverhang() / Feet(1));
  const WSPictureView& view = RunAndShowDiagrams();
  ShowOnly("Shear");
  const std::vector<CPoint> shear = CurveOf(Record(view), ItemColour::Blue);
  ASSERT_FALSE(shear.empty());
  const CPoint start = shear.front(), end = shear.back();
  const auto jump =
      std::ranges::adjacent_find(shear, [&](CPoint a, CPoint b) { return a.y < start.y && b.y > start.y; });
  ASSERT_NE(jump, shear.end());
  EXPECT_DOUBLE_EQ(jump[0].x, jump[1].x);
  EXPECT_NEAR((jump->x - start.x) / (end.x - start.x), 0.25, 0.001);
  EXPECT_NEAR((start.y - jump[0].y) / (jump[1].y - start.y), 3, 0.01);
}

// 100 plf in plan act on 12 ft; 3 ft from the support the moment is 100 x 3 x 9 / 2, in Canada 1.5 times as much.
TEST_P(TrueDiagrams, PositionsOnASlopeAreThoseOfTheInput) {
  Beam({12}).data.slopeAngle = 40;
  Uniform(Type::Live, 100);
  Add(Type::PointOfInterest, WDistribution::PointOfInterest, 0, 3 + Member().GetLeftOverhang() / Feet(1));
  const std::string texts = TextsOf(Record(RunAndShowDiagrams()));
  for (const char* label :
       IsUSA() ? std::array{"12'", "3'", "6'", "1350"} : std::array{"3.658 m", "0.914", "1.829", "2.75"})
    EXPECT_LABEL(texts, label);
  EXPECT_NE(Doc().GetResults().GetText(ResultFile::Listing).find(IsUSA() ? "1800    6.0" : "3.66    1.8"),
            std::string::npos)
      << Doc().GetResults().GetText(ResultFile::Listing);
}

TEST_P(TrueDiagrams, TheLoadsOfACombinationShowTheirMagnitudes) {
  Beam({16, 36});
  Uniform(Type::Dead, 300);
  Point(Type::Dead, 2000, 8);
  Point(Type::Dead, 3000, 16);  // this load is on a support
  const WSPictureView& view = RunAndShowDiagrams();
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(1));
  const std::string texts = TextsOf(Record(view));
  // US: the dead loads of 2000 and 3000 lb. Canada: 1.4 times these loads.
  for (const char* force : IsUSA() ? std::array{"2000 lbs", "3000 lbs"} : std::array{"12.46 kN", "18.68 kN"})
    EXPECT_LABEL(texts, force);
}

// 100 plf of dead load along a slope of 60 degrees are 200 plf in plan, added to 100 plf of live
// load; a moment of 9 kip-ft acts at midspan.
TEST_P(TrueDiagrams, TheLoadsOfACombinationOnASlopeAreShownPerLengthInPlan) {
  Beam({12}).data.slopeAngle = 60;
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 100);
  Add(Type::Live, WDistribution::Moment, ToInternalMoment(9, Imperial, Scale::Kip, Scale::Foot), 6);
  const WSPictureView& view = RunAndShowDiagrams();
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(2));
  ShowOnly("Load Envelope");
  const std::string texts = TextsOf(Record(view));
  EXPECT_EQ(texts.find(IsUSA() ? " lbs\n" : " kN\n"), std::string::npos) << "its thrust is no load\n" << texts;
  // Line load. US: 200 + 100 = 300 plf. Canada: 1.25 x 200 + 1.5 x 100 = 400 plf = 5.84 kN/m.
  EXPECT_LABEL(texts, IsUSA() ? "300" : "5.84");
  EXPECT_LABEL(texts, IsUSA() ? "9000 lbs-ft" : "18.3 kN-m");
}

TEST_P(TrueDiagrams, TheLoadOnAColumnIsWithoutItsOwnWeight) {
  Begin(Usage::Column, {"Lumber-soft", "D.Fir-L", "No.2", 3.5f, 5.5f}, {"Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 140},
        {10});
  Doc().GetDocumentSettings().analysis.ManualSelfWeight = false;
  Axial(Type::Dead, 3000);
  const WSPictureView& view = RunAndShowDiagrams();
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(1));
  // The axial load is 3000 lb of dead load, in Canada times 1.4.
  EXPECT_LABEL(TextsOf(Record(view)), IsUSA() ? "3000 lbs" : "18.68 kN");
  EXPECT_LABEL(TextsOf(Record(view)), "Without self-weight");
}

// If no size is given, the diagrams are those of the lightest section, including its weight.
TEST_P(TrueDiagrams, ASearchSaysWhoseWeightItShows) {
  for (const bool manual : {false, true}) {
    Beam({12});
    Doc().GetDocumentSettings().analysis.ManualSelfWeight = manual;
    Doc().GetDocumentSettings().analysis.LineLoadsDesignSpanOnly = true;
    Member().ClearWidth();
    Member().data.width = Member().data.depth = {};
    Uniform(Type::Dead, 300);
    const std::string texts = TextsOf(Record(RunAndShowDiagrams()));
    const float reaction = Doc().GetResults().diagrams->curves.reactions[0].value;
    const float ofLoads = Plf(300) * (IsUSA() ? 1 : 1.4f) * Feet(6);
    if (manual)
      EXPECT_NEAR(reaction, ofLoads, 0.001f * ofLoads);
    else
      EXPECT_GT(reaction, 1.01f * ofLoads);
    EXPECT_LABEL(texts, manual ? "ANALYSIS DIAGRAMS (unknown section - no self-weight)"
                               : "ANALYSIS DIAGRAMS (lightest section found - includes self-weight)");
  }
}

// With clear spans, the position of the last support depends on bearing lengths that are still unknown.
// So the picture shows the sum of the spans.
TEST_P(TrueDiagrams, PositionsBeyondUnknownBearingsAreNotShown) {
  Beam({12}).data.spanType = SpanType::Clear;
  Member().GetSupportAt(1)->SetBearingLength(BearingLength::Unknown);
  Uniform(Type::Dead, 100);
  Point(Type::Live, 500, 6);
  const std::string texts = TextsOf(Record(Picture(MemberHint::LoadsChanged)));
  for (const char* place : IsUSA() ? std::array{"0'", "6'", "12'"} : std::array{"0 m", "1.829", "3.658"})
    EXPECT_LABEL(texts, place);
  EXPECT_EQ(texts.find("12'-"), std::string::npos) << texts;
  EXPECT_EQ(texts.find("3.7"), std::string::npos) << texts;
}

// The dead load alone governs here: in the US as total deflection, in Canada as permanent deflection.
TEST_P(TrueDiagrams, EachDeflectionCurveReachesItsCriticalValue) {
  Beam({16});
  Uniform(Type::Dead, 200);
  Uniform(Type::Live, 60);
  const WSPictureView& view = RunAndShowDiagrams();
  for (const std::string curve : {"Total", "Live"}) {
    Bar().Choose(DiagramBarForm::Deflections, curve);
    const std::string texts = TextsOf(Record(view));
    EXPECT_LABEL(texts, ValueOf(texts, "Critical " + curve + ":"));
  }
}

// Some load combinations are for strength only. The program knows no deflections for them but those of the
// self-weight, so the diagram must not show any.
TEST_P(TrueDiagrams, ACombinationForStrengthAloneShowsNoDeflection) {
  Beam({12});
  Doc().GetDocumentSettings().analysis.ManualSelfWeight = false;
  Doc().GetDocumentSettings().gravity.Procedure = DesignProcedure::LRFD;
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  Uniform(Type::Snow, 100);
  const WSPictureView& view = RunAndShowDiagrams();
  const std::vector<WAnalysisResults>& results = Doc().GetResults().member->GetCurrentAnalysis()->results;
  const auto strengthOnly = std::ranges::find(results, true, &WAnalysisResults::noDeflection);
  ASSERT_NE(strengthOnly, results.end());
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(strengthOnly - results.begin()));
  const std::string texts = TextsOf(Record(view));
  EXPECT_NE(texts.find("Not checked"), std::string::npos) << texts;
  EXPECT_EQ(texts.find("Critical Total:"), std::string::npos) << texts;
}

// The scale below the loads begins at the first support, also if a moving load is among them.
TEST_P(TrueDiagrams, AMovingLoadLeavesTheOthersInTheirPlaces) {
  WMember& beam = Beam({12});
  WLoad& point = Point(Type::Dead, 1000, 4);
  point.SetInitialStart(Feet(4));
  point.SetInitialEnd(Feet(4));
  const auto getTexts = [&] { return TextsOf(Record(Picture(MemberHint::LoadsChanged))); };
  const std::string end = IsUSA() ? "12'" : "3.658 m", before = getTexts();
  EXPECT_LABEL(before, end);
  SetConcentratedLoad(beam, Add(Type::ConcentratedLive, WDistribution::Line, 0),
                      {ToInternalForce(2000, Imperial, Scale::Pound), Inches(30)});
  const std::string after = getTexts();
  EXPECT_LABEL(after, end);
}

TEST_P(TrueDiagrams, TheListNumbersTheCombinationsOfAMovingLoadAsTheLegendDoes) {
  WMember& joist = Begin(Usage::FloorJoist, {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f},
                         {"Lumber-soft", "D.Fir-L", "No.1/No.2", 38, 235}, {12});
  Uniform(Type::Dead, 10);
  Doc().GetDocumentSettings().analysis.DesignForConcentratedLoad = true;
  SetConcentratedLoad(joist, Add(Type::ConcentratedLive, WDistribution::Line, 0),
                      {ToInternalForce(2000, Imperial, Scale::Pound), Inches(30)});
  const std::string texts = TextsOf(Record(RunAndShowDiagrams()));
  const auto withoutSpaces = [](std::string text) {
    std::erase(text, ' ');
    return text;
  };
  const size_t load = texts.find("Lc@"), from = texts.rfind('#', load) + 1;
  ASSERT_NE(load, std::string::npos) << texts;
  const std::string governing = withoutSpaces(texts.substr(from, texts.find('\n', from) - from));
  EXPECT_EQ(std::ranges::count(Combinations(), governing, withoutSpaces), 1) << governing;
}

// The dead load deflects the first span most, the live load the second.
TEST_P(TrueDiagrams, EachDeflectionOfACombinationIsThatOfItsCriticalSpan) {
  Beam({14, 28});
  Partial(Type::Dead, 0, 14, 500, 500);
  Partial(Type::Live, 14, 28, 200, 200);
  const WSPictureView& view = RunAndShowDiagrams();
  const std::string live = ValueOf(TextsOf(Record(view)), "Critical Live:");
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(2)).Choose(DiagramBarForm::Deflections, "Live");
  const Drawing drawing = Record(view);
  EXPECT_EQ(ValueOf(TextsOf(drawing), "Critical Live:"), live);
  EXPECT_TRUE(
      std::ranges::any_of(drawing, [&](const DrawnItem& item) { return item.text == live && item.font.weight > 400; }));
}

TEST_P(TrueDiagrams, TheDesignShearAtARefusedNotchIsThatOfTheCheck) {
  WMember& beam = Beam({2, 14}, SupportType::OtherNonWood, Cantilevers::First);
  beam.beam->notches.push_back({.kind = NotchKind::Bottom, .length = Inches(3.5f), .depth = Inches(4), .support = 1});
  Uniform(Type::Dead, 100);
  const WSPictureView& view = RunAndShowDiagrams();
  const std::string design = ValueOf(TextsOf(Record(view)), "design:");
  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(1));
  EXPECT_EQ(ValueOf(TextsOf(Record(view)), "design:"), design);
}

TEST_P(TrueDiagrams, TheValuesAreThoseOfTheReport) {
  const auto compare = [&](std::initializer_list<const char*> captions) {
    const std::string texts = TextsOf(Record(RunAndShowDiagrams()));
    const std::string& report = Doc().GetResults().GetText(ResultFile::CheckReport);
    for (const char* caption : captions) {
      std::string value = ValueOf(texts, caption);
      std::erase(value, '-');
      EXPECT_NE(report.find(value), std::string::npos) << caption << value << report;
    }
    return texts;
  };
  // With its self-weight of 9.35 plf, the beam has a moment of 289.35 x 12 x 12 / 8 = 5208 lb-ft.
  Beam({12});
  Doc().GetDocumentSettings().analysis.ManualSelfWeight = false;
  Uniform(Type::Dead, 80);
  Uniform(Type::Live, 200);
  const std::string simple = compare({"Bearing:", "design:", IsUSA() ? "+M max:" : "+Mf max:", "Live:", "Total:"});
  EXPECT_EQ(ValueOf(simple, "+M max:") == "5208", IsUSA()) << simple;

  Beam({10, 24, 27}, SupportType::OtherNonWood, Cantilevers::Last);
  Doc().GetDocumentSettings().analysis.ManualSelfWeight = false;
  Uniform(Type::Dead, 80);
  Uniform(Type::Live, 200);
  Point(Type::Snow, 900, 17);
  compare(
      {"Bearing:", "design:", IsUSA() ? "+M max:" : "+Mf max:", IsUSA() ? "-M max:" : "-Mf max:", "Live:", "Total:"});
}

TEST_P(TrueDiagrams, AMemberFromAConceptHasNoValuesOnItsDeflection) {
  Beam({12});
  Uniform(Type::Dead, 100);
  const WSPictureView& view = RunAndShowDiagrams();
  ShowOnly("Deflection");
  const std::string total = ValueOf(TextsOf(Record(view)), "Critical Total:");
  Doc().conceptMember = "b1";
  EXPECT_EQ(TextsOf(Record(view)).find(total + "\n"), std::string::npos);
  EXPECT_NE(TextsOf(Record(view)).find("see Design Check"), std::string::npos);
  EXPECT_FALSE(CurveOf(Record(view), ItemColour::Blue).empty());
}

TEST_P(TrueDiagrams, PrintAllGivesEachCombinationItsPage) {
  Beam({12});
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  auto& view = dynamic_cast<WSOutputDiagramView&>(RunAndShowDiagrams());
  const std::string path = PathOf("all.pdf");
  ASSERT_TRUE(view.PrintAllCombinations([&] { return SaveViewAsPdf(view, path); }));
  const std::string text = ReadPdfText(path);
  const std::vector<std::string> pages = Split(text, '\f'), entries = Combinations();
  ASSERT_EQ(std::ranges::count(text, '\f'), std::ssize(entries));
  for (size_t i = 0; i < entries.size(); ++i) {
    EXPECT_NE(pages[i].find(Trim(entries[i])), std::string::npos) << pages[i];
    EXPECT_EQ(pages[i].find("LOAD ENVELOPE") != std::string::npos, i > 0);
  }
  EXPECT_EQ(Bar().Text(DiagramBarForm::Combinations), "Critical Results");
}

TEST_P(TrueDiagrams, TheBarChoosesCombinationsAndDiagrams) {
  Beam({12});
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  const WSPictureView& view = RunAndShowDiagrams();
  const auto shows = [&](const char* heading) { return TextsOf(Record(view)).find(heading) != std::string::npos; };
  EXPECT_EQ(Bar().Text(DiagramBarForm::Combinations), "Critical Results");
  EXPECT_FALSE(shows("LOAD ENVELOPE") || ActiveView().QueryCommand(DiagramCommand::LoadEnvelope).enabled);

  Bar().Choose(DiagramBarForm::Combinations, Combinations().at(1));
  EXPECT_TRUE(shows("LOAD ENVELOPE"));
  // The largest moment is that of the dead load, in Canada times 1.4.
  EXPECT_LABEL(TextsOf(Record(view)), IsUSA() ? "+M max:    1800" : "+Mf max:    3.42");
  Bar().Choose(DiagramBarForm::Deflections, "Live");
  EXPECT_TRUE(shows("LIVE DEFLECTION"));

  View("Show Only One Diagram");
  EXPECT_TRUE(shows("LOAD ENVELOPE") && !shows("SHEAR"));
  View("Shear");
  View("Shear");
  EXPECT_TRUE(shows("SHEAR") && !shows("LOAD ENVELOPE"));
  View("Show Only One Diagram");
  EXPECT_TRUE(shows("REACTION") && shows("BENDING"));
}

TEST_P(TrueDiagrams, TwoDocumentsKeepTheirOwnDiagrams) {
  Beam({12});
  Uniform(Type::Dead, 100);
  const WSPictureView& first = RunAndShowDiagrams();
  const Drawing before = Record(first);
  Beam({8, 16});
  Uniform(Type::Dead, 300);
  EXPECT_NE(Record(RunAndShowDiagrams()), before);
  EXPECT_EQ(Record(first), before);
}

TEST_P(TrueDiagrams, DiagramsReadFromTheirFileSayWhatTheySaidBefore) {
  Beam({12});
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  Uniform(Type::Wind, -600);
  RunAndShowDiagrams();
  const RunResults& results = Doc().GetResults();
  const auto draw = [&](const GoverningDiagrams& governing, bool hasAnalysis) {
    const DiagramSource source{hasAnalysis ? *results.member : Member(), results.settings, governing, hasAnalysis};
    EXPECT_EQ(ListLoadCombinations(source).size() > 1, hasAnalysis);
    CRecordingDC dc;
    LayOutResultDiagrams(dc, {0, 0, 800, 600}, source, {}).Paint(dc);
    return TextsOf(dc.items);
  };
  for (const bool inSpan : {false, true}) {
    GoverningDiagrams governing = *results.diagrams;
    governing.greatestShearInSpan = inSpan;
    const std::string texts = draw(governing, true);
    EXPECT_EQ(texts.find("WARNING") != std::string::npos, inSpan) << texts;
    EXPECT_EQ(draw(ReadDiagrams(StoreDiagrams(governing), false), false), texts);
  }
}

TEST_P(TrueDiagrams, LoadRowsShareOneScaleAndUpliftStandsBelow) {
  Beam({12});
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 200);
  Uniform(Type::Wind, -100);
  const Drawing drawing = Record(Picture(MemberHint::LoadsChanged));
  const auto row = [&](Type type) {
    const auto found = std::ranges::find_if(drawing, [&](const DrawnItem& item) {
      return item.kind == DrawnItem::Kind::Polygon && item.pen.color == GetLoadTypeColour(type);
    });
    return found == drawing.end() ? std::vector<CPoint>(2) : found->points;
  };
  const auto dead = row(Type::Dead), live = row(Type::Live), wind = row(Type::Wind);
  const double height = dead[0].y - dead[1].y;
  EXPECT_GT(height, 10);
  EXPECT_NEAR(live[0].y - live[1].y, 2 * height, 0.01);
  EXPECT_NEAR(wind[1].y - wind[0].y, height, 0.01);
  EXPECT_LT(live[0].y, dead[1].y);
  EXPECT_GT(wind[0].y, dead[0].y);
}

// The load is 200 plf downwards at the start and 100 plf upwards at the end, so
// its sign changes at two thirds of 12 ft.
TEST_P(TrueDiagrams, ALoadThatChangesItsSignStandsOnBothSides) {
  Beam({12});
  Partial(Type::Live, 0, 12, 200, -100);
  Partial(Type::Dead, 0, 12, -100, -100);
  std::vector<std::vector<CPoint>> parts;
  for (const DrawnItem& item : Record(Picture(MemberHint::LoadsChanged)))
    if (item.kind == DrawnItem::Kind::Polygon && item.pen.color == GetLoadTypeColour(Type::Live))
      parts.push_back(item.points);
  ASSERT_EQ(parts.size(), 2u);
  const auto& [down, up] = std::tie(parts[0], parts[1]);
  EXPECT_NEAR(down[3].x - down[0].x, 2 * (up[3].x - up[0].x), 1.5);
  EXPECT_GT(down[0].y - down[1].y, 10);
  EXPECT_GT(up[2].y - up[3].y, 5);
  EXPECT_DOUBLE_EQ(down[2].y, down[3].y);
  EXPECT_DOUBLE_EQ(up[0].y, up[1].y);
}

// An area load of 100 psf on a width of 1 ft. Continuous joists increase it by a quarter on the beam that supports
// them. This choice stays with the member when it becomes a joist, but no longer applies.
TEST_P(TrueDiagrams, OnlyBeamsShowTheAdditionalLoadOfContinuousJoists) {
  WMember& member = Beam({12});
  WLoad& area = Add(Type::Live, WDistribution::Area, Plf(100) / Feet(1));
  area.SetFullLength(true);
  area.SetTributaryWidth(Feet(1));
  member.data.continuousSupport = true;
  member.data.areaLoadFraction = 1.25f;
  for (const auto& [usage, plf] : {std::pair(Usage::Beam, 125.0f), {Usage::FloorJoist, 100.0f}}) {
    member.SetUsage(usage);
    const WLoadArray drawn = CopyLoadsForDrawing(member, member.data.loads);
    EXPECT_NEAR(drawn[0]->GetMagnitude(WLoadEnd::Start), Plf(plf), 1e-4 * Plf(plf)) << plf;
  }
}

}  // namespace
