// Tests every picture of ordinary and of difficult members: nothing is cut off and no label covers another one. Each
// picture is also saved in the folder "pictures" of the build, so that it can be looked at.
#include <filesystem>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "member/checks/openings/WebHoles.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/ui/diagrams/MemberPicture.h"
#include "memberapp/ui/diagrams/PictureStyle.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"
#include "platform/ui/Print.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/diagrams/PicturesTest.h"

namespace {

class ReadablePictures : public PicturesTest {
 protected:
  static void ExpectReadable(const Drawing& drawing, CSize size, double dpi) {
    CMeasureDC dc(size, dpi);
    std::vector<std::pair<CRect, std::string>> labels;
    for (const DrawnItem& item : drawing) {
      for (const CPoint point : item.points)
        ASSERT_TRUE(point.x >= -1 && point.x <= size.cx + 1 && point.y >= -1 && point.y <= size.cy + 1)
            << Describe({item});
      if (item.kind != DrawnItem::Kind::Text || item.font.rotation != 0) continue;
      dc.SetFont(item.font);
      CRect box(item.points.front(), dc.GetTextExtent(item.text)), shared;
      box.DeflateRect(0.1, 0.1);
      EXPECT_TRUE(box.right <= size.cx && box.bottom <= size.cy) << item.text;
      for (const auto& [other, text] : labels)
        EXPECT_FALSE(shared.IntersectRect(box, other)) << item.text << " on " << text;
      labels.emplace_back(box, item.text);
    }
    EXPECT_GE(labels.size(), 2u);
  }

  std::string PictureFile(const std::string& name) const {
    std::filesystem::create_directories(BuildPath("pictures"));
    return BuildPath("pictures/") + std::string(IsUSA() ? "us-" : "ca-") + name;
  }

  void Check(WSPictureView& view, const std::string& name) {
    const std::pair<CSize, double> windows[] = {{{1200, 700}, 96}, {{380, 420}, 96}, {{2000, 1300}, 192}};
    for (const auto& [size, dpi] : windows) {
      SCOPED_TRACE(name + " at a width of " + std::to_string(size.cx));
      ExpectReadable(Record(view, size, dpi), size, dpi);
    }
    for (const DrawnItem& item : Record(view, {0, 0}))
      for (const CPoint point : item.points) ASSERT_TRUE(std::isfinite(point.x + point.y)) << name;
    Driver(view).Settle().Grab(PictureFile(name + ".png"));
  }

  void CheckAll(const std::string& name) {
    WSPictureView& diagrams = RunAndShowDiagrams();
    Check(diagrams, name + "-3-diagrams");
    const RunResults& results = Doc().GetResults();
    Bar().Choose(DiagramBarForm::Combinations,
                 ListLoadCombinations({*results.member, results.settings, *results.diagrams}).at(2));
    Check(diagrams, name + "-4-combination");
    EXPECT_TRUE(SaveViewAsPdf(diagrams, PictureFile(name + ".pdf")));

    Doc().ActivateInputFrame();
    Check(Picture(MemberHint::MemberChanged), name + "-1-member");

    Doc().GetContent().SelectLoad(Member().data.loads[1]);
    Check(Picture(MemberHint::LoadsChanged), name + "-2-loads");

    CRecordingDC page;
    const SummaryPicture summary{*results.member, results.settings};
    const CSize band(700, GetSummaryPictureHeight(page, 700, summary));
    DrawMemberPicture(page, {CPoint(), band}, summary);
    SCOPED_TRACE("on the summary page");
    ExpectReadable(page.items, band, 96);
  }

  WMember& Girder(std::vector<float> feet, Cantilevers cantilevers) {
    return Begin(Usage::Beam, {"Glulam", "Western Species", "24F-V4", 6.75f, 21},
                 {"Glulam", "D.Fir-L", "24f-EX", 215, 684}, std::move(feet), SupportType::Column, cantilevers);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, ReadablePictures, BothCountries);

TEST_P(ReadablePictures, FloorBeam) {
  WMember& beam = Beam({12}, SupportType::Wall);
  StandOn(*beam.GetSupportAt(1), SupportType::SillPlate);
  beam.beam->topLateralSupport = Inches(16);
  Uniform(Type::Dead, 80);
  Uniform(Type::Live, 200);
  Point(Type::Live, 600, 4);
  Add(Type::PointOfInterest, WDistribution::PointOfInterest, 0, 9);
  CheckAll("beam");
  const std::string texts = TextsOf(Record(Picture(MemberHint::MemberChanged)));
  for (const char* label : {"Full", "Clear", "Design", IsUSA() ? "Lb = 3-1/2\"" : "Lb = 89 mm"})
    EXPECT_LABEL(texts, label);
}

TEST_P(ReadablePictures, SteepNotchedRafter) {
  WMember& rafter =
      Begin(Usage::RoofJoist, {"Lumber-soft", "D.Fir-L", "No.2", 1.5f, 9.25f},
            {"Lumber-soft", "S-P-F", "No.1/No.2", 38, 235}, {2, 13}, SupportType::Wall, Cantilevers::First);
  rafter.data.slopeAngle = IsUSA() ? 50 : 22;
  rafter.beam->topLateralSupport = LateralSupport::Continuous;
  rafter.beam->notches.push_back(
      {.kind = NotchKind::Bottom, .length = IsUSA() ? 0 : Inches(3.5f), .depth = Inches(1.5f), .support = 1});
  Uniform(Type::Dead, 20);
  Uniform(Type::Snow, 50);
  Uniform(Type::Wind, -30);
  CheckAll("rafter");
}

TEST_P(ReadablePictures, ContinuousGirder) {
  Girder({24, 50, 58}, Cantilevers::Last);
  Uniform(Type::Dead, 400);
  Uniform(Type::Live, 600);
  Partial(Type::Snow, 30, 58, 0, 500);
  Point(Type::Dead, 5000, 12);
  Partial(Type::Wind, 0, 24, -250, -250);
  Add(Type::Live, WDistribution::Moment, ToInternalMoment(9, Imperial, Scale::Kip, Scale::Foot), 37);
  CheckAll("girder");
}

TEST_P(ReadablePictures, IJoistWithHolesAndHangers) {
  Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
        {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {16}, SupportType::Hanger);
  Uniform(Type::Dead, 20);
  Uniform(Type::Live, 53);
  Add(Type::WebHole, WDistribution::RoundOpening, Inches(5), 5);
  Add(Type::WebHole, WDistribution::RectangularOpening, Inches(6), 9).SetMagnitude(WLoadEnd::End, Inches(4));
  Doc().loadViewPage = LoadPage::WebHoles;
  Check(Picture(MemberHint::ShowOpenings), "ijoist-5-holes");
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::ShowOpenings))), IsUSA() ? "6\" x 4\"" : "152 mm x 102 mm");
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::ShowOpenings))), IsUSA() ? "5'" : "1.524");
  for (const DrawnItem& item : Record(Picture(MemberHint::ShowOpenings)))
    if (item.kind == DrawnItem::Kind::Polygon && item.points.size() == 40) {
      const auto [left, right] = std::ranges::minmax(item.points, {}, &CPoint::x);
      const auto [top, bottom] = std::ranges::minmax(item.points, {}, &CPoint::y);
      EXPECT_NEAR(right.x - left.x, bottom.y - top.y, 0.3);
    }
  Doc().loadViewPage = LoadPage::Loads;
  CheckAll("ijoist");
}

// With clear spans, the position of an opening depends on the bearing lengths before it, which only the run finds.
TEST_P(ReadablePictures, AnOpeningBehindAnInnerSupportIsDrawnWhereItIsDesigned) {
  WMember& joist =
      Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
            {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {12, 24}, SupportType::OtherNonWood);
  joist.data.spanType = SpanType::Clear;
  joist.GetSupportAt(1)->SetBearingLength(BearingLength::Unknown);
  Uniform(Type::Live, 53);
  Add(Type::WebHole, WDistribution::RoundOpening, Inches(5), 18).SetInitialStart(Feet(18));
  RunAndShowDiagrams();
  const WMember& designed = *Doc().GetResults().member;
  const WLoad& hole = *GetWebHoles(designed).at(0);
  const MemberElevation elevation(designed, Doc().GetSettings(), PictureKind::Summary);
  EXPECT_NEAR(PlaceOpening(elevation, hole).x, GetDistanceFromMemberEnd(designed, hole), Inches(0.01f));
}

// A beam that is opened from a plan has loads that are measured from its end, before a run has found its whole length.
// They are drawn from there: the scale ends with the beam, and not at its last reaction point.
TEST_P(ReadablePictures, LoadsFromTheEndOfTheBeamAreDrawnThereBeforeARun) {
  Beam({10});
  Partial(Type::Live, 0, 4, 100, 100);
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::ShowLoads))), IsUSA() ? "10'-3.5\"" : "3.137 m");
  Member().data.loads.GetAt(0)->SetInitialStart(0);
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::ShowLoads))), IsUSA() ? "10'" : "3.048 m");
}

// The load acts 4 in, then 2 in, from the axis of a post of 5.5 in.
TEST_P(ReadablePictures, ALoadBesideAPostIsDrawnBesideIt) {
  Begin(Usage::Column, {"Timber-soft", "D.Fir-L", "No.1", 5.5f, 5.5f}, {"Timber-soft", "D.Fir-L", "No.1", 140, 140},
        {10});
  WLoad& load = Axial(Type::Dead, 3000);
  Doc().GetContent().SelectLoad(&load);
  for (const float inches : {4.0f, -4.0f, 2.0f}) {
    load.SetEccentricity(Inches(inches));
    Drawing drawing = Record(Picture(MemberHint::ShowLoads));
    std::ranges::reverse(drawing);  // the section is drawn last
    const auto section =
        std::ranges::find(drawing, BrushStyle::RisingLines, [](const auto& i) { return i.brush.style; });
    const auto point = std::ranges::find(drawing, DrawnItem::Kind::Ellipse, &DrawnItem::kind);
    ASSERT_TRUE(section != drawing.end() && point != drawing.end()) << Describe(drawing);
    const auto [left, right] = std::ranges::minmax(section->points, {}, &CPoint::x);
    const double x = (point->points.front().x + point->points.back().x) / 2;
    EXPECT_EQ(x < left.x || x > right.x, std::abs(inches) > 2.75f) << inches;
    if (inches == 4) Driver(Picture(MemberHint::ShowLoads)).Settle().Grab(PictureFile("post-beside.png"));
  }
}

TEST_P(ReadablePictures, EccentricColumn) {
  WMember& column = Begin(Usage::Column, {"Built-up", "S-P-F", "No.2", 1.5f, 5.5f, 3},
                          {"Built-up", "S-P-F", "No.1/No.2", 38, 140, 3}, {10}, SupportType::SillPlate);
  column.column->widthLateralSupport = Feet(3);
  Axial(Type::Dead, 3000);
  Axial(Type::Live, 4000).SetEccentricity(Inches(1.5f));
  Uniform(Type::Wind, 40);
  Point(Type::Seismic, -300, 6);
  CheckAll("column");
}

TEST_P(ReadablePictures, WallStud) {
  WMember& stud = Begin(Usage::WallStud, {"Lumber-soft", "S-P-F", "Stud", 1.5f, 5.5f},
                        {"Lumber-soft", "S-P-F", "No.3/Stud", 38, 140}, {9}, SupportType::SillPlate);
  stud.column->widthLateralSupport = LateralSupport::Continuous;
  Axial(Type::Dead, 600);
  Uniform(Type::Wind, 30);
  Axial(Type::Snow, 900);
  CheckAll("stud");
}

TEST_P(ReadablePictures, SixSpansWithCantileversUnderThirtyLoads) {
  Girder({3, 25, 27, 60, 90, 96}, Cantilevers::Both);
  const Type types[] = {Type::Dead, Type::Live, Type::Snow};
  for (int i = 0; i < 15; ++i) {
    const auto at = static_cast<float>(6 * i);
    Point(types[i % 3], 500 + 40 * at, at + 1);
    Partial(types[i % 3], at, at + 11, 100 + at, 200);
  }
  CheckAll("six-spans");
  const auto bearing = [](const DrawnItem& item) { return item.text.starts_with("Lb = "); };
  // Every bearing length is shown, even at supports that are only 2 ft apart.
  EXPECT_EQ(std::ranges::count_if(Record(Picture(MemberHint::MemberChanged)), bearing), 5);
}

TEST_P(ReadablePictures, AVeryLongOrAVeryShortMember) {
  Girder({IsUSA() ? 150.0f : 1.0f}, Cantilevers::None);
  Uniform(Type::Dead, 100);
  Uniform(Type::Live, 100);
  CheckAll(IsUSA() ? "long" : "short");
}

TEST_P(ReadablePictures, TaperedAndOpenWebJoistsOnEveryKindOfSupport) {
  WMember& joist = Begin(Usage::RoofJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
                         {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {20});
  ProductCode& product = const_cast<MaterialEntry*>(joist.GetMaterial())->productCode;
  const float depth = joist.data.depth.from;
  joist.data.ridgeLocation = Feet(8);
  joist.data.ridgeDepth = Inches(22);
  using enum ProductCode;
  const std::pair<ProductCode, SupportType> cases[] = {
      {PlatedTrussEndPosts, SupportType::Beam},  {TaperedIJoist, SupportType::TableHanger},
      {PlatedTruss, SupportType::Wall},          {PinnedTapered, SupportType::Column},
      {PinnedRidged, SupportType::OtherNonWood}, {None, SupportType::Connection}};
  for (const auto& [code, support] : cases) {
    product = code;
    joist.data.tapered = code == TaperedIJoist || code == PinnedTapered;
    joist.data.pitched = code == PinnedRidged;
    joist.data.depth.to = joist.data.tapered || joist.data.pitched ? Inches(19) : depth;
    // A depth of 0 would show the member as a line.
    EXPECT_GT(MemberElevation(joist, Doc().GetSettings(), PictureKind::Input).depth, 0);
    for (const auto& at : joist.data.supportingMembers) StandOn(*at, support);
    if (code == None) {
      joist.SetEndNotches(Inches(2.5f), Inches(2.5f), NotchedEnds::Both, NotchKind::Bottom);
      Add(Type::ReinforcedOpening, WDistribution::RectangularOpening, Inches(30), 8).SetMagnitude(WLoadEnd::End, 0);
    }
    Check(Picture(MemberHint::MemberChanged), "product-" + std::to_string(static_cast<int>(code)));
  }
}

TEST_P(ReadablePictures, TurnedAndSteelMembers) {
  WMember& beam = Begin(Usage::Beam, {"Built-up", "S-P-F", "No.2", 1.5f, 9.25f, 3},
                        {"Built-up", "S-P-F", "No.1/No.2", 38, 235, 3}, {10});
  const auto depth = [&] { return MemberElevation(beam, Doc().GetSettings(), PictureKind::Input).depth / Inches(1); };
  // A beam of 4.5 x 9.25 in that is turned by an angle a is 4.5 sin a + 9.25 cos a deep.
  for (const auto& [degrees, inches] : {std::pair{90, 4.5}, {30, 10.26}}) {
    beam.data.orientationAngle = static_cast<float>(degrees);
    EXPECT_NEAR(depth(), inches, 0.02);
    Check(Picture(MemberHint::MemberChanged), "turned-" + std::to_string(degrees));
  }
  if (IsUSA()) return;
  WMember& steel = Beam({20});
  ASSERT_TRUE(steel.SetMaterial("Steel") && steel.SetSpecies("350W") && steel.SetGrade("W shapes"));
  steel.SetWidth(610, SizeForm::SteelMetric);
  steel.SetDepth(82, SizeForm::SteelMetric);
  steel.data.width = {610, 610};
  steel.data.depth = {82, 82};
  Uniform(Type::Dead, 400);
  Uniform(Type::Live, 600);
  CheckAll("steel");
}

TEST_P(ReadablePictures, AJoistWithItsFloorBlocksAndReinforcement) {
  const SetRevert offersSquashBlocks(GetCustomer().leadsLoadsPastJoists, 1);
  WMember& joist = Begin(Usage::FloorJoist, {"I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 11.875f},
                         {"I-joist generic", "Generic", "Generic 40", 63.5f, 301.625f}, {14, 15.5f},
                         SupportType::OtherNonWood, Cantilevers::Last);
  WFloor& floor = IsUSA() ? joist.iJoist.ownFloor : GetFloorAssemblies().front();
  joist.iJoist.floorName = floor.name;
  floor.topping = {20, Inches(1.5f)};
  floor.strapping.present = true;
  floor.strapping.spacing = Inches(24);
  floor.strapping.strongbackRows = 3;
  joist.iJoist.reinforcement.TakeKind(ReinforcementKind::PanelTwoSides);
  Uniform(Type::Live, 50);
  Point(Type::Dead, 600, 15.5f);
  Point(Type::Live, 2800, 0.15f);
  CheckAll("floor");

  CRecordingDC page;
  const RunResults& results = Doc().GetResults();
  DrawMemberPicture(page, {0, 0, 700, 200}, {*results.member, results.settings});
  EXPECT_TRUE(std::ranges::any_of(page.items,
                                  [](const DrawnItem& item) { return item.brush.style == BrushStyle::DiagonalCross; }));
  Window().Run([&] { Doc().ShowResultFrame(ResultFile::CheckReport); });
  Window().Settle().Grab(PictureFile("floor-5-summary.png"));

  Doc().ActivateInputFrame();
  Add(Type::ReinforcedOpening, WDistribution::RectangularOpening, Inches(30), 4).SetMagnitude(WLoadEnd::End, 0);
  Check(Picture(MemberHint::MemberChanged), "floor-6-strongbacks");
}

TEST_P(ReadablePictures, APanelShowsItsLayers) {
  WMember& panel = Beam({14}, SupportType::Wall);
  panel.SetUsage(Usage::FloorPanel);
  panel.data.databaseType = DatabaseType::Slab;
  ASSERT_TRUE(panel.SetMaterial("CLT") && panel.SetSpecies("S-P-F") && panel.SetGrade("E1"));
  const WidthEntry& strip = panel.GetGrade()->GetWidths().front();
  const float depth = strip.sections.at(1).d;
  ASSERT_TRUE(panel.SetWidth(strip.actual, SizeForm::Actual) && panel.SetDepth(depth, SizeForm::Actual));
  panel.data.depth = {depth, depth};
  panel.data.outerLayerOrientation = PanelOrientation::AlongSpan;
  WSPictureView& view = Picture(MemberHint::MemberChanged);
  Check(view, "product-panel");
  const auto crossLayer = [](const DrawnItem& item) { return item.brush == MakeMemberFillBrush(true); };
  EXPECT_EQ(std::ranges::count_if(Record(view), crossLayer),
            panel.GetSection()->cltLayers - panel.CountLongitudinalLayers());
}

TEST_P(ReadablePictures, AWallPanelShowsItsInPlaneLoadsSeparately) {
  WMember& panel = NewLoaded(DocumentKind::Column).GetMember();
  panel.SetUsage(Usage::WallPanel);
  panel.data.databaseType = DatabaseType::WallSlab;
  ASSERT_TRUE(panel.SetMaterial("CLT") && panel.SetSpecies("S-P-F") && panel.SetGrade("E1"));
  const WidthEntry& strip = panel.GetGrade()->GetWidths().front();
  const float depth = strip.sections.at(1).d;
  ASSERT_TRUE(panel.SetWidth(strip.actual, SizeForm::Actual) && panel.SetDepth(depth, SizeForm::Actual));
  panel.data.depth = {depth, depth};
  Check(Picture(MemberHint::Redraw), "wall-panel-1");
  Check(Picture(MemberHint::LoadsChanged), "wall-panel-2");
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::LoadsChanged))), "Axial and Transverse Loads");
  panel.data.fireDesign.exposedSides = 1;
  Uniform(Type::Wind, 30);
  Check(Picture(MemberHint::LoadsChanged), "wall-panel-3-fire");
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::LoadsChanged))), "Fire");
  const auto placeOfFire = [&](bool bottom) {
    panel.data.fireDesign.exposed = {bottom, !bottom, false, false};
    const Drawing drawing = Record(Picture(MemberHint::LoadsChanged));
    return std::ranges::find(drawing, "Fire", &DrawnItem::text)->points[0].x;
  };
  const double beforePositiveLoads = placeOfFire(true);
  EXPECT_GT(placeOfFire(false), beforePositiveLoads) << "positive eccentricities are drawn at the left";
  Check(Picture(MemberHint::LoadsChanged), "wall-panel-5-fire-behind");

  panel.data.fireDesign.exposedSides = 0;
  panel.column->panelLength = Feet(8);
  for (const WLoadOrientation orientation : {WLoadOrientation::InPlaneEnd, WLoadOrientation::InPlaneTop}) {
    WLoad& load = *panel.data.inPlaneLoads.AddCopy(*panel.data.loads[1]);
    load.SetOrientation(orientation);
    load.SetMagnitudes(Plf(250));
    load.SetEnd(Feet(8));
  }
  Doc().loadSelection.showsInPlane = true;
  const std::string texts = TextsOf(Record(Picture(MemberHint::LoadsChanged)));
  Check(Picture(MemberHint::LoadsChanged), "wall-panel-4-in-plane");
  EXPECT_LABEL(texts, "In-Plane Loads");
  EXPECT_LABEL(texts, IsUSA() ? "250 plf Wind" : "3.65 kN/m Wind");
  EXPECT_EQ(texts.find("Dead"), std::string::npos);
}

TEST_P(ReadablePictures, ANewDocumentShowsNothingAndAnOpenSectionALine) {
  NewBeam();
  EXPECT_TRUE(Record(Picture(MemberHint::MemberChanged)).empty());
  NewLoaded();
  Check(Picture(MemberHint::MemberChanged), "open-beam");
  EXPECT_LABEL(TextsOf(Record(Picture(MemberHint::MemberChanged))), "unknown");
  NewLoaded(DocumentKind::Column);
  Check(Picture(MemberHint::Redraw), "open-column");
}

TEST_P(ReadablePictures, TheLoadsOfAColumnStayInThePictureWhileTheyAreLookedAt) {
  NewLoaded(DocumentKind::Column);
  app_->GetSettings().preferences.UseModalLoadView = false;
  Window().Choose(MembrixCommand::ShowLoads);
  Input().Select(LoadForm::List, 0).Click(LoadForm::CombineInDrawing);
  const auto& picture = dynamic_cast<WSPictureView&>(Doc().GetFrame()->GetPicturePane());
  EXPECT_NE(TextsOf(Record(picture)).find("Dead"), std::string::npos);
}

}  // namespace
