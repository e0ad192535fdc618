#include "common/units/UnitConversion.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/files/MemberFiles.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/files/SampleRequests.h"

namespace {

using Transfer = WindowlessMembrix;
using TransferIn = WindowlessCountry;
INSTANTIATE_TEST_SUITE_P(Countries, TransferIn, testing::Values(REGION::USA, REGION::Canada));

XmlRequest WithLoading(const std::string& loading) {
  XmlRequest request = FloorBeam();
  request.loading = loading;
  return request;
}

TEST_F(Transfer, FieldsThatCannotBeReadAreReported) {
  const std::string steel = XmlSupport("Type=Non-wood");
  const std::pair<XmlRequest, const char*> cases[] = {
      {FloorBeam("Depth From=11,25"), "BeamView, \"Depth From\": \"11,25\" is not a number."},
      {FloorBeam("Deflection Limit Live=nan"), "\"Deflection Limit Live\""},
      {FloorBeam("Material=Balsa"), "\"Material\": \"Balsa\""},
      {FloorBeam("Grade=No.9"), "\"Grade\": \"No.9\""},
      {FloorBeam("Type=Girder"), "\"Type\""},
      {FloorBeam("Service Condition=Damp"), "\"Service Condition\""},
      {FloorBeam("Built-up Plies From=3"), "\"Built-up Plies From\""},
      {FloorBeam("Type=Joist;Material=Built-up;Width From=1.5;Built-up Plies From=3"), "\"Built-up Plies From\""},
      {FloorBeam("Span Length=-3"), "\"Span Length\""},
      {FloorBeam("No of Spans=2"), "\"No of Spans\""},
      {FloorBeam("Slope=30;Pitch=4"), "\"Pitch\": \"4\" differs from the slope"},
      {FloorBeam("Span Length=1;Span Length=2;Span Length=3;Span Length=4;Span Length=5;Span Length=6"), "6 spans"},
      {FloorBeam("End Notches At=Bottom;Notches Depth=2"), "\"End Notches Ends\""},
      {FloorBeam("Type=Joist;Fire Membrane=Gypsum;Fire Duration=1"), "\"Fire Membrane\""},
      {FloorBeam("Fire Side D=TRUE;Fire Side D2=TRUE;Fire Exposed Sides=1"), "\"Fire Exposed Sides\""},
      {{FloorBeam("Type=Roof Joist").view, "Add Concentrated Live Load=TRUE"}, "moving concentrated load"},
      {FloorBeam(steel + steel + steel), "\"Support\""},
      {FloorBeam(steel + XmlSupport("Type=Non-wood;Laterally Supported at Support=FALSE")), "\"Laterally Supported"},
      {FloorBeam(steel + XmlSupport("Support Number=9")), "Support 2, \"Support Number\""},
      {FloorBeam(steel + XmlSupport("Type=Beam;Material=Lumber-soft")), "Support 2, \"Species\""},
      {FloorBeam(steel + XmlSupport("Bearing Length=long")), "Support 2, \"Bearing Length\""},
      {FloorBeam(steel + XmlSupport("Bearing Length=-4")), "\"-4\" is not a possible value"},
      {FloorBeam("Type=Joist;Joist Spacing=32;Repetitive Member=TRUE"), "\"Repetitive Member\""},
      {FloorBeam(XmlLoad("Live", "Line", 500)), "a load is outside this section"},
      {WithLoading("</BeamLoading><BeamLoading>" + XmlLoad("Live", "Line", 500)), "a load is outside this section"},
      {WithLoading("<Load Type='Live' Intensity='500'/>"), "Load 1, \"Type\""},
      {WithLoading("Load Combination Code=ICC-IBC 2003"), "\"Load Combination Code\": \"ICC-IBC 2003\""},
      {{"Type=Wall Slab;Material=CLT;Height=9", XmlLoad("Wind", "Line", 90, "Orientation=In Plane End"), "Column"},
       "\"Panel Length\""},
      {{"Type=Wall Slab;Material=CLT;Height=9;Fire Side D=TRUE;Fire Duration=1", "", "Column"}, "\"Fire Side D\""},
      {{"Type=Wall Slab;Material=CLT;Height=9", "Load Face Selection=Depth", "Column"}, "\"Load Face Selection\""},
      {WithLoading(XmlLoad("Crane", "Point", 1)), "could not be imported"},
      {WithLoading(XmlLoad("Live", "Point", 1, "Start Location of Load=12.5")), "Load 1, \"Start Location of Load\""},
      {WithLoading(XmlLoad("Live", "Point", 1)), "\"Start Location of Load\""},
      {WithLoading(XmlLoad("Live", "Line", 1, "Start Location of Load=5;End Location of Load=4")), "\"End Location"},
      {WithLoading(XmlLoad("Live", "Full Uniform Area", 40)), "\"Area Load Tributary Width\""},
      {WithLoading(XmlLoad("Live", "Axial", 40)), "\"Distribution\""},
      {WithLoading(XmlLoad("Live", "Line", 1, "Start Intensity of Load=heavy")), "\"heavy\" is not a number"},
      {WithLoading("<Load>" + XmlFields("Type=Live") + "</Load>"), "\"Start Intensity of Load\""}};
  for (const auto& [request, named] : cases) {
    Read(request);
    const std::string told = TakeLog();
    EXPECT_NE(told.find(named), std::string::npos) << named << " in: " << told;
  }
}

TEST_F(Transfer, NumbersAreInTheUnitsOfTheFileAndFieldsInAnyOrder) {
  MemberContent content = Read(
      {"joist spacing=400;Lateral Support Spacing Bottom=1270;Span Length=3;Span Length=1;Cantilevers=right;Pitch=6;"
       "Species=D.Fir-L;Material=Lumber-soft;TYPE=floor joist;Fire Exposed Sides=3;Fire Duration=0.75;Total Deflection "
       "Factor=2",
       "<Load>" + XmlFields("Start Intensity of Load=2;Start Location of Load=2.54;Distribution=Point;Type=snow") +
           "</Load>;Pattern Load Check=yes;Add Concentrated Live Load=TRUE;Moving Load Width=254",
       "Beam", "METRIC"});
  ASSERT_EQ(TakeLog(), "");
  const WMember& joist = content.GetMember();
  EXPECT_EQ(joist.data.usage, Usage::FloorJoist);
  EXPECT_FLOAT_EQ(joist.GetSpacing(), 400 / 25.4f);
  EXPECT_FLOAT_EQ(joist.beam->bottomLateralSupport, 50);
  EXPECT_NEAR(joist.data.slopeAngle, 26.565, 0.001);
  EXPECT_EQ(joist.data.supportingMembers.size(), 2u);
  EXPECT_EQ(joist.data.fireDesign.requiredMinutes, 45);
  EXPECT_EQ(content.settings.gravity.TotalDeflectionFactor, 2);
  ASSERT_EQ(joist.data.loads.GetSize(), 2);
  const WLoad& snow = *joist.data.loads[0];
  EXPECT_NEAR(snow.GetMagnitude(WLoadEnd::Start), 449.6, 0.1);
  EXPECT_FLOAT_EQ(snow.GetStart(), 100);
  EXPECT_TRUE(snow.GetPatternFlag());
  EXPECT_NEAR(GetConcentratedLoad(joist, *joist.data.loads[1]).force, 2000, 0.1);
  EXPECT_FLOAT_EQ(GetConcentratedLoad(joist, *joist.data.loads[1]).width, 10);
  EXPECT_FALSE(IsMetric());
}

// A force in the request has to be designed or refused, even if no field says that there is a moving load.
TEST_F(Transfer, AMovingLoadIsNotLost) {
  MemberContent content = Read({"Type=Floor joist;Material=Lumber-soft;Species=D.Fir-L;Span Length=12",
                                XmlLoad("Live", "Line", 10) + "Moving Load Intensity=1500"});
  ASSERT_EQ(TakeLog(), "");
  const WMember& joist = content.GetMember();
  ASSERT_TRUE(joist.HasConcentratedLiveLoad());
  EXPECT_NEAR(GetConcentratedLoad(joist, *joist.data.loads[1]).force, 1500, 0.1);
  EXPECT_FALSE(Read({"Type=Floor joist;Material=Lumber-soft;Species=D.Fir-L;Span Length=12",
                     "Add Concentrated Live Load=FALSE;Moving Load Intensity=1500"})
                   .GetMember()
                   .HasConcentratedLiveLoad());
  Read({"Type=Roof joist;Material=Lumber-soft;Species=D.Fir-L;Span Length=12", "Moving Load Intensity=1500"});
  EXPECT_NE(TakeLog().find("moving concentrated load"), std::string::npos);
}

TEST_F(Transfer, AMemberHasTheLimitsOfItsType) {
  MemberContent content = Read(FloorBeam("TYPE=roof joist"));
  EXPECT_EQ(content.GetMember().data.usage, Usage::RoofJoist);
  EXPECT_EQ(content.GetMember().data.liveDeflectionLimit, 240);
}

// Wide glulam consists of boards side by side, which are glued together only if this is ordered.
TEST_F(Transfer, WideGlulamIsEdgeBondedOnlyWhereTheRequestSaysSo) {
  const auto isUnbonded = [&](const std::string& rest) {
    return Read(
               {"Span Length=12;Type=Beam;Material=Glulam;Species=Western Species;Grade=24F-1.8E;Depth From=15;" + rest,
                XmlLoad("Live", "Full Uniform Line", 40)})
        .GetMember()
        .data.nonEdgeBonded;
  };
  EXPECT_TRUE(isUnbonded("Width From=12.25"));
  EXPECT_FALSE(isUnbonded("Width From=12.25;Laminations Not Edge Bonded=FALSE"));
  EXPECT_FALSE(isUnbonded("Width From=8.75"));
  EXPECT_EQ(TakeLog(), "");
}

// A field that a request leaves out has the value that the window shows after type, material and length were entered.
TEST_P(TransferIn, MissingFieldsHaveTheValuesOfTheForms) {
  MemberWorkspace& membrix = Workspace();
  const auto describe = [](const MemberContent& content) {
    const WMember& member = content.GetMember();
    const WMemberData& data = member.data;
    std::string text =
        Format("sharing %d layers %d limits %g %g spacing %g creep %g", static_cast<int>(data.loadSharing),
               member.IsCLT() ? static_cast<int>(data.outerLayerOrientation) : -1, data.liveDeflectionLimit,
               data.totalDeflectionLimit, member.GetSpacing(), content.settings.gravity.TotalDeflectionFactor);
    if (member.beam) text += Format(" braces %g %g", member.beam->topLateralSupport, member.beam->bottomLateralSupport);
    if (member.column) text += Format(" braces %g", member.column->widthLateralSupport);
    for (const auto& support : data.supportingMembers)
      text += (support->support.laterallySupported ? " held by " : " on ") + support->GetSupportTypeName() + " " +
              support->data.product.GetMaterialName();
    return text;
  };
  struct Type {
    const char *kind, *word, *line;  // `kind`, `word`: kind and type in the request; `line`: type in the form
    Usage usage;
  };
  constexpr Type types[] = {{"Beam", "Beam", "Floor Beam", Usage::Beam},
                            {"Column", "Column", "Column", Usage::Column},
                            {"Beam", "Joist", "Floor Joist", Usage::FloorJoist},
                            {"Beam", "Roof Joist", "Roof Joist", Usage::RoofJoist},
                            {"Beam", "Floor Slab", "Floor Panel", Usage::FloorPanel},
                            {"Column", "WallStud", "Wall Stud", Usage::WallStud},
                            {"Column", "Wall Slab", "Wall Panel", Usage::WallPanel}};
  for (const auto& [kind, word, line, usage] : types) {
    const bool column = std::string(kind) == "Column";
    for (const MaterialEntry* material : ListMaterials(usage)) {
      // These members aren't compared. Opening the form of a new beam, which this test leaves out, also opens the
      // number of plies. A request for MSR has one ply.
      if (material->multiPly &&
          (usage == Usage::Beam || (usage == Usage::Column && material->materialType == MaterialType::MSR)))
        continue;
      SCOPED_TRACE(word + (" of " + material->name));
      MemberContent typed = membrix.MakeNewContent(column ? DocumentKind::Column : DocumentKind::Beam);
      InputSelection selection;
      const auto enter = [&](int control, const std::string& text) {
        MemberInput input(typed, membrix.settings, selection);
        input.defaults = &membrix.defaultMembers;
        const FieldState field = *FindField(DescribeFields(input), control);
        if (field.GetText() != text || text.empty()) EXPECT_EQ(EnterField(input, MakeEntry(field, text)), Refusal());
      };
      enter(MemberForm::Type, line);
      enter(ProductForm::Material, material->name);
      enter(SpanForm::Length, "10");  // the control for a column's height has the same number
      for (int span = 0; span < 2 && !column; ++span) enter(SpanForm::Add, "");
      const std::string length = column ? "Height=10" : "Span Length=10;Span Length=10";
      const MemberContent read = Read({Format("Type=%s;Material=%s;", word, material->name) + length, "", kind,
                                       IsCanada() ? "Metric" : "Imperial"});
      EXPECT_EQ(TakeLog(), "");
      EXPECT_EQ(describe(read), describe(typed));
    }
  }
}

TEST_F(Transfer, FireActsOnTheSidesThatTheRequestLists) {
  Workspace().settings.gravity.FireRatingCheck = false;
  MemberContent content = Read(FloorBeam("Fire Side B2=TRUE;Fire Side D=TRUE;Fire Side D2=TRUE;Fire Duration=0.5"));
  ASSERT_EQ(TakeLog(), "");
  const RunResults results = Design(content);
  ASSERT_TRUE(results.HasResults());
  const MemberDesignData* fire = results.member->GetDesignResults(WDesignResults::Fire);
  ASSERT_TRUE(fire);
  EXPECT_GT(fire->fire.charDepths[static_cast<int>(FireSide::Bottom)], 1);
  EXPECT_EQ(fire->fire.charDepths[static_cast<int>(FireSide::Top)], 0);
}

void ExpectSameRatios(const RunResults& a, const RunResults& b) {
  ASSERT_TRUE(a.HasResults() && b.HasResults());
  const MemberDesignData &x = *a.member->GetDesignResults(WDesignResults::Governing),
                         &y = *b.member->GetDesignResults(WDesignResults::Governing);
  constexpr float close = 2e-4f;
  EXPECT_EQ(a.Passed(), b.Passed());
  EXPECT_EQ(a.member->results.candidates.size(), b.member->results.candidates.size());
  EXPECT_NEAR(x.bending.sign[0].ratio, y.bending.sign[0].ratio, close);
  EXPECT_NEAR(x.bending.sign[1].ratio, y.bending.sign[1].ratio, close);
  EXPECT_NEAR(x.shear.ratio, y.shear.ratio, close);
  EXPECT_NEAR(x.deflection.ratio, y.deflection.ratio, close);
  EXPECT_NEAR(x.axial.ratio, y.axial.ratio, close);
  EXPECT_NEAR(x.combined.ratio, y.combined.ratio, close);
  ASSERT_EQ(x.bearing.supports.size(), y.bearing.supports.size());
  for (size_t i = 0; i < x.bearing.supports.size(); ++i)
    EXPECT_NEAR(x.bearing.supports[i].ratio, y.bearing.supports[i].ratio, close);
}

TEST_P(TransferIn, AnAnswerUsedAsARequestHasTheSameRatiosInBothUnitSystems) {
  const std::vector<XmlRequest> imperial = MakeMembers(false), metric = MakeMembers(true);
  for (size_t i = 0; i < imperial.size(); ++i) {
    std::vector<RunResults> bySystem;
    for (const XmlRequest& asked : {imperial[i], metric[i]}) {
      SCOPED_TRACE(asked.units + " " + asked.view);
      TransferFile request(Write(asked)), blank;
      MemberContent content = Read(request);
      ASSERT_EQ(TakeLog(), "");
      const RunResults& first = bySystem.emplace_back(Design(content));
      ASSERT_TRUE(first.HasResults()) << TakeLog();
      // The answer must describe the member completely, whether it is written into the
      // fields of the request or into an empty file.
      for (TransferFile* tree : {&request, &blank}) {
        TakeLog();
        tree->WriteTransferOutput(answer_, content, first);
        MemberContent again = Read(TransferFile(answer_));
        ASSERT_EQ(TakeLog(), "");
        ExpectSameRatios(first, Design(again));
        EXPECT_FALSE(Answered(answer_, "Depth").empty());
      }
      TakeLog();
    }
    if (bySystem[0].member->IsSlab()) continue;  // a panel is designed as a strip, whose width depends on the units
    SCOPED_TRACE(imperial[i].view);
    ExpectSameRatios(bySystem[0], bySystem[1]);
  }
}

// A caller may change a field of an answer and send it as a new request. Loads and patterns that follow from this field
// have to change too.
TEST_P(TransferIn, AChangedAnswerIsDesignedLikeANewRequest) {
  const std::string twoSpans = "Span Length=10;", roof = twoSpans + "Type=Roof Joist;Joist Spacing=16;",
                    dead = XmlLoad("Dead", "Full Uniform Line", 20), live = XmlLoad("Live", "Full Uniform Line", 20),
                    snow = XmlLoad("Snow", "Full Uniform Area", 40), unpatterned = "Pattern Load Check=FALSE",
                    drift =
                        XmlLoad("Snow", "Partial Area", 20, "End Intensity of Load=60;Area Load Tributary Width=48");
  const auto beam = [](const std::string& view, const std::string& loading) {
    return XmlRequest{FloorBeam(view).view, loading};
  };
  struct Case {
    XmlRequest asked;
    const char *field, *value;
    XmlRequest expected;
  };
  const std::string joists = "Area Load on Continuous Support=TRUE;Continuous Joists Area Load Percentage=";
  const auto post = [](const std::string& eccentricity) {
    const std::string grade = IsCanada() ? "No.1/No.2" : "No.2";
    return XmlRequest{"Material=Lumber-soft;Species=D.Fir-L;Width From=3.5;Depth From=5.5;Height=8;Grade=" + grade,
                      "Eccentricity=" + eccentricity + XmlLoad("Dead", "Axial", 900), "Column"};
  };
  const Case cases[] = {
      {post("1"), "//ColumnLoading/Field[@name='Eccentricity']", "2", post("2")},
      {beam("Type=Joist;Joist Spacing=16", drift), "//Field[@name='Joist Spacing']", "24",
       beam("Type=Joist;Joist Spacing=24", drift)},
      {beam("", joists + "110" + drift), "//Field[starts-with(@name, 'Continuous')]", "125",
       beam("", joists + "125" + drift)},
      {beam(twoSpans, dead + dead), "//Load[2]/Field[@name='Type']", "Live", beam(twoSpans, dead + live)},
      {beam(roof + "Pitch=6", dead + snow), "//Field[@name='Pitch']", "2", beam(roof + "Pitch=2", dead + snow)},
      {beam(roof + "Pitch=6", live + snow), "//Field[@name='Pitch']", "2", beam(roof + "Pitch=2", live + snow)},
      {beam(twoSpans, unpatterned + live + live), "//Load[2]/Field[@name='Type']", "Snow",
       beam(twoSpans, unpatterned + live + XmlLoad("Snow", "Full Uniform Line", 20))}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.expected.loading + each.expected.view);
    TransferFile request(Write(each.asked));
    MemberContent content = Read(request), expected = Read(each.expected);
    request.WriteTransferOutput(answer_, content, Design(content));
    XmlDocument answer;
    ASSERT_TRUE(answer.Load(answer_));
    XmlNode field = answer.Select(each.field)->at(0);
    field.SetAttribute(field.GetAttributes().back().first, each.value);
    answer.Save(answer_);
    MemberContent changed = Read(TransferFile(answer_));
    ASSERT_EQ(TakeLog(), "");
    ExpectSameRatios(Design(changed), Design(expected));
    TakeLog();
  }
}

// An answer may have the slope in two fields. Callers who fill unused fields with zeros send both, too.
TEST_F(Transfer, ASlopeThatIsZeroInOneFieldOfAnAnswerIsRefused) {
  TransferFile request(Write(FloorBeam("Type=Roof Joist;Joist Spacing=16;Slope=0;Pitch=4")));
  MemberContent content = Read(request);
  ASSERT_NEAR(content.GetMember().data.slopeAngle, 18.43, 0.01) << TakeLog();
  request.WriteTransferOutput(answer_, content, Design(content));
  const std::string answer = ReadTextFile(answer_);
  for (const auto& [name, value] : {std::pair("Slope", "18.4349"), {"Pitch", "4"}}) {
    const std::string field = Format("\"%s\" VALUE=\"", name);
    SaveTextFile(answer_, ReplaceAll(answer, field + value, field + "0"));
    TakeLog();
    Read(TransferFile(answer_));
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "differs from the slope", TakeLog());
  }
}

TEST_F(Transfer, NotchesOfAnAnswerThatNoFieldDescribesAreReported) {
  MemberContent content = Read(FloorBeam("End Notches At=Bottom;End Notches Ends=Both;Notches Depth=1"));
  ASSERT_EQ(TakeLog(), "");
  content.GetMember().GetNotchAt(1)->depth = 2;
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  TakeLog();
  Read(TransferFile(answer_));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Other Notches\"", TakeLog());
}

// An answer has no field that could describe a web hole. If it contained a web hole, it would
// be refused when it is used as a request.
TEST_F(Transfer, AnAnswerLeavesOutWebHolesAndReportsThis) {
  XmlRequest floor = FloorBeam(
      "Type=Joist;Material=I-joists PRI;Species=Perf. rated;Grade=PRI-40;Width From=2.5;"
      "Depth From=11.875;Joist Spacing=16");
  MemberContent content = Read(floor);
  WLoad& hole = *content.GetMember().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  hole.SetMemberLoadType(WMemberLoadType::WebHole);
  hole.SetDistribution(WDistribution::RoundOpening);
  hole.SetMagnitudes(4);
  hole.SetLocations(72, 72);
  hole.SetStart(72);
  hole.SetEnd(72);
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  EXPECT_NE(ReadTextFile(answer_).find("does not contain the openings of the member"), std::string::npos);
  EXPECT_EQ(Read(TransferFile(answer_)).GetMember().data.loads.GetSize(), 2);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Transfer, TheDepthsOfATaperedOrPitchedJoistAreThoseOfItsEnds) {
  const auto request = [](const std::string& depths) {
    return FloorBeam(depths + ";Type=Roof Joist;Material=I-joists PRI;Species=Perf. rated;Grade=PRI-40;Width From=2.5");
  };
  const MemberContent plain = Read(request("Depth From=14;Ridge Height=16"));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Ridge Height\"", TakeLog());
  UseEditionOf(JoistFirm::Ostrevin);
  for (const bool pitched : {false, true}) {
    JoistRecords(plain.GetMember()).material.productCode =
        pitched ? ProductCode::PinnedRidged : ProductCode::TaperedIJoist;
    MemberContent content = Read(
        request(pitched ? "Depth From=13;Depth To=10;Ridge Location=4;Ridge Height=16" : "Depth From=13;Depth To=10"));
    ASSERT_EQ(TakeLog(), "");
    const RunResults first = Design(content);
    ASSERT_EQ(first.kind, RunKind::Check);
    ASSERT_TRUE(first.HasResults()) << TakeLog();
    TransferFile().WriteTransferOutput(answer_, content, first);
    MemberContent again = Read(TransferFile(answer_));
    ExpectSameRatios(first, Design(again));
    const WMemberData& data = again.GetMember().data;
    EXPECT_EQ(
        std::tuple(data.tapered, data.pitched, data.depth.from, data.depth.to, data.ridgeLocation, data.ridgeDepth),
        std::tuple(!pitched, pitched, 13, 10, pitched ? 48 : 0, pitched ? 16 : 0));
    TakeLog();

    again.settings.preferences.SpanTableMode = true;
    EXPECT_EQ(Design(again).outcome, RunOutcome::Refused);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "constant depth", TakeLog());
  }
}

TEST_P(TransferIn, AWallPanelKeepsItsLoadsInPlane) {
  TransferFile request(
      Write({"Type=Wall Slab;Material=CLT;Height=9;Panel Length=16",
             XmlLoad("Dead", "Axial", 900) +
                 XmlLoad("Wind", "Partial Line", 100, "Orientation=In Plane Top;End Location of Load=12"),
             "Column"}));
  MemberContent content = Read(request);
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  const MemberContent again = Read(TransferFile(answer_));
  ASSERT_EQ(again.GetMember().data.inPlaneLoads.GetSize(), 1) << TakeLog();
  EXPECT_NEAR(again.GetMember().data.inPlaneLoads[0]->GetTotal(), ToInternalForce(1200, Imperial, Scale::Pound), 1);
}

// The load increases from 20 to 60 psf on a width of 5 ft. This is 2400 lb on 12 ft, and the right
// support carries (100 + 2 x 300) x 12 / 6.
TEST_F(Transfer, AnAreaLoadThatVariesKeepsItsWidth) {
  MemberContent content =
      Read(WithLoading(XmlLoad("Dead", "Area", 20, "End Intensity of Load=60;Area Load Tributary Width=60") +
                       "Self-Weight Automatically Included=FALSE"));
  const RunResults results = Design(content);
  ASSERT_TRUE(results.HasResults()) << TakeLog();
  EXPECT_NEAR(results.member->GetCurrentAnalysis()->supports[1].maximum, 1400, 15);
}

// 20 psf act on 10 ft x 9 ft, whatever the width of the strip for which the panel is designed.
TEST_P(TransferIn, InPlaneLoadsOfAWallDoNotDependOnTheStripWidth) {
  MemberContent content =
      Read({"Type=Wall Slab;Material=CLT;Height=9;Panel Length=16",
            XmlLoad("Dead", "Axial", 900) +
                XmlLoad("Wind", "Full Uniform Area", 20, "Orientation=In Plane End;Area Load Tributary Width=120") +
                XmlLoad("Wind", "Full Uniform Line", 100, "Orientation=In Plane Top"),
            "Column"});
  const WLoadArray& loads = content.GetMember().data.inPlaneLoads;
  ASSERT_EQ(loads.GetSize(), 2) << TakeLog();
  for (const UNIT_SYSTEM units : {Imperial, Metric, Imperial}) {
    WSSavedSettings settings = content.settings;
    settings.format.UnitSystem = units;
    ChangeSettings(content, settings);
    MatchTributaryWidths(content.GetMember());
    Design(content);
    EXPECT_NEAR(loads[0]->GetTotal() / ToInternalForce(1, Imperial, Scale::Pound), 1800, 1);
    EXPECT_NEAR(loads[1]->GetTotal() / ToInternalForce(1, Imperial, Scale::Pound), 1600, 1);
  }
}

TEST_P(TransferIn, AWallPanelHasTheSameRatiosInBothUnitSystems) {
  MemberContent content =
      Read({"Type=Wall Slab;Material=CLT;Species=S-P-F;Grade=E1;Depth From=6.89;Height=14;Fire Exposed Sides=1;"
            "Fire Duration=1",
            XmlLoad("Dead", "Axial", 9000, "Eccentricity=1") + XmlLoad("Wind", "Full Uniform Area", 30) +
                XmlLoad("Live", "Point", 200, "Start Location of Load=4") + XmlLoad("Live", "Full Uniform Line", 15) +
                XmlLoad("Live", "Moment", 300, "Start Location of Load=7"),
            "Column"});
  const auto ratiosIn = [&](UNIT_SYSTEM units) {
    WSSavedSettings settings = content.settings;
    settings.format.UnitSystem = units;
    ChangeSettings(content, settings);
    const RunResults results = Design(content);
    std::vector<float> ratios;
    for (const int key : {WDesignResults::Governing, WDesignResults::Fire})
      if (const MemberDesignData* found = results.member ? results.member->GetDesignResults(key) : nullptr)
        ratios.insert(ratios.end(),
                      {found->axial.ratio, std::max(found->combined.ratio, found->combined.ratioEccentric),
                       std::max(found->bending.sign[0].ratio, found->bending.sign[1].ratio), found->shear.ratio,
                       found->deflection.ratio});
    return ratios;
  };
  const std::vector<float> imperial = ratiosIn(Imperial), metric = ratiosIn(Metric);
  ASSERT_EQ(imperial.size(), 10u) << TakeLog();
  ASSERT_EQ(metric.size(), 10u) << TakeLog();
  for (size_t i = 0; i < 9; ++i) {  // the last ratio is the deflection in a fire, which isn't checked
    EXPECT_GT(imperial[i], 0) << i;
    EXPECT_NEAR(metric[i], imperial[i], 0.001f * imperial[i]) << i;
  }
}

// As in the window, locations count from the first bearing point, before and after a run: 1200 lb at 3 ft of 12 ft
// cause reactions of 900 and 300 lb, whatever the bearing lengths are.
TEST_F(Transfer, LoadsArePlacedFromTheFirstBearingPoint) {
  const std::string bearing = XmlSupport("Type=Non-wood;Bearing Length=11");
  XmlRequest request = FloorBeam(bearing + bearing);
  request.loading =
      "Self-Weight Automatically Included=FALSE;" + XmlLoad("Live", "Point", 1200, "Start Location of Load=3");
  MemberContent content = Read(request);
  for (int round = 0; round < 2; ++round) {
    const RunResults results = Design(content);
    ASSERT_TRUE(results.HasResults()) << TakeLog();
    EXPECT_NEAR(results.member->GetCurrentAnalysis()->supports[1].maximum, 300, 0.1);
    TransferFile().WriteTransferOutput(answer_, content, results);
    content = Read(TransferFile(answer_));
  }
}

// With clear spans, the location counts from the face of the support. Once the bearing lengths
// are known, it counts from the member's end.
TEST_F(Transfer, ALoadStaysAtItsPlaceWhenBearingLengthsBecomeKnown) {
  for (const char* spans : {"Clear span", "Design span"}) {
    for (const bool typedAfterRun : {false, true}) {
      for (const bool lengthsFollow : {false, true}) {
        SCOPED_TRACE(Format("%s %d %d", spans, typedAfterRun, lengthsFollow));
        const std::string wall = XmlSupport("Type=Non-wood");
        XmlRequest request = FloorBeam(Format("Span Type=%s;", spans) + wall + wall);
        request.loading =
            "Self-Weight Automatically Included=FALSE;" + XmlLoad("Live", "Point", 1200, "Start Location of Load=3");
        MemberContent content = Read(request);
        WMember& member = content.GetMember();
        ASSERT_TRUE(Design(content).HasResults()) << TakeLog();
        if (typedAfterRun) {
          WLoad& load = *member.data.loads[0];
          load.SetStart(40);
          load.SetInitialStart(-1);
          load.SetInitialEnd(-1);
        }
        if (lengthsFollow)
          for (const auto& at : member.data.supportingMembers) at->support.bearingLength = 11;
        const RunResults results = Design(content);
        ASSERT_TRUE(results.HasResults()) << TakeLog();
        TransferFile().WriteTransferOutput(answer_, content, results);
        MemberContent again = Read(TransferFile(answer_));
        ASSERT_EQ(TakeLog(), "");
        const RunResults second = Design(again);
        ASSERT_TRUE(second.HasResults()) << TakeLog();
        EXPECT_NEAR(second.member->GetCurrentAnalysis()->supports[1].maximum,
                    results.member->GetCurrentAnalysis()->supports[1].maximum, 0.1);
      }
    }
  }
}

// A load of 1200 lb acts at the tip of a cantilever of 12 ft, next to a span of 4 ft. The load is entered after a run,
// so its location is the whole length of the member.
TEST_F(Transfer, AForceAtTheTipOfAnOverhangStaysThere) {
  const std::string wall = XmlSupport("Type=Non-wood;Bearing Length=8");
  XmlRequest request = FloorBeam("Span Length=4;Cantilevers=right;" + wall + wall);
  request.loading =
      "Self-Weight Automatically Included=FALSE;" + XmlLoad("Live", "Point", 1200, "Start Location of Load=3");
  MemberContent content = Read(request);
  ASSERT_TRUE(Design(content).HasResults()) << TakeLog();
  WLoad& load = *content.GetMember().data.loads[0];
  load.SetStart(content.GetMember().GetOverallLength());
  load.SetInitialStart(-1);
  load.SetInitialEnd(-1);
  for (int round = 0; round < 2; ++round) {
    const RunResults results = Design(content);
    ASSERT_TRUE(results.HasResults()) << TakeLog();
    EXPECT_NEAR(results.member->GetCurrentAnalysis()->supports[1].maximum, 4800, 0.5);
    TransferFile().WriteTransferOutput(answer_, content, results);
    content = Read(TransferFile(answer_));
    EXPECT_EQ(TakeLog(), "");
  }
}

TEST_P(TransferIn, AnAnswerContainsTheSubfloorOfAJoist) {
  const std::string panel =
      "Subfloor=" + std::string(IsCanada() ? "OSB" : "OSB floor") + ";Subfloor Thickness=0.75;Subfloor Attachment=";
  const auto stiffness = [&](const std::string& attachment) {
    MemberContent content = Read(FloorBeam("Type=Joist;Width From=1.5;" + panel + attachment));
    const RunResults results = Design(content);
    TransferFile().WriteTransferOutput(answer_, content, results);
    const WSSheathing own = Read(TransferFile(answer_)).GetMember().joist->sheathing;
    EXPECT_EQ(own, content.GetMember().joist->sheathing) << TakeLog();
    return results.member->GetDesignResults(WDesignResults::Governing)->deflection.stiffnessFactor;
  };
  EXPECT_GT(stiffness("Glued"), stiffness("Nailed"));
  EXPECT_TRUE(log_.IsEmpty()) << TakeLog();
  Read(FloorBeam("Type=Roof Joist;Width From=1.5;" + panel + "Glued"));
  EXPECT_FALSE(log_.IsEmpty()) << "a roof has no subfloor";
}

// A support that doesn't hold the beam sideways is written as such: otherwise the beam in the file
// would be stronger than the one in the window.
TEST_F(Transfer, AnAnswerListsSupportsWithoutLateralRestraint) {
  MemberContent content = Read(FloorBeam("Span Length=10"));
  ASSERT_EQ(content.GetMember().GetSpanCount(), 2);
  content.GetMember().GetSupportAt(1)->support.laterallySupported = false;
  const RunResults results = Design(content);
  TransferFile().WriteTransferOutput(answer_, content, results);
  MemberContent again = Read(TransferFile(answer_));
  EXPECT_TRUE(again.GetMember().GetSupportAt(0)->support.laterallySupported);
  EXPECT_FALSE(again.GetMember().GetSupportAt(1)->support.laterallySupported) << TakeLog();
}

TEST_F(Transfer, InteriorSupportsBraceOnlyIfTheRequestSaysSo) {
  const std::string support = XmlSupport("Type=Non-wood");
  for (const std::string& supports : {std::string(), support + support + support}) {
    const auto isHeld = [&](const std::string& fields) {
      XmlRequest request = FloorBeam("Span Length=10" + supports);
      request.view = ReplaceAll(request.view, "Lateral Support Spacing Top=Full", fields);
      return Read(request).GetMember().GetSupportAt(1)->support.laterallySupported;
    };
    EXPECT_FALSE(isHeld(""));
    EXPECT_FALSE(isHeld("Lateral Support Spacing Top=Full"));
    EXPECT_TRUE(isHeld("Lateral Support Spacing Top=at supports"));
  }
  EXPECT_EQ(TakeLog(), "");
}

// The seat is as long as the notch and the bearing together, 4 + 3.5 in. At 10 degrees it is 7.5 tan 10 = 1.32 in deep.
TEST_F(Transfer, ANotchOnASlopeIsAsDeepAsItsSeat) {
  const std::string bearing = XmlSupport("Type=Non-wood;Bearing Length=3.5");
  const MemberContent content =
      Read(FloorBeam("Slope=10;End Notches At=Bottom;End Notches Ends=Both;Notches Depth=1;Notch/Unsupported Length=4" +
                     bearing + bearing));
  EXPECT_NEAR(content.GetMember().GetNotchDepthAt(0), 1.322, 0.001) << TakeLog();
}

TEST_F(Transfer, ForcesAreInPoundsInAllDisplayUnits) {
  Workspace().settings.format.ForceUnits = Scale::Kip;
  XmlRequest request = FloorBeam();
  request.loading = "Self-Weight Automatically Included=FALSE;" +
                    XmlLoad("Live", "Moment", 2400, "Start Location of Load=0");  // reactions: 200 lb up and down
  MemberContent content = Read(request);
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  EXPECT_EQ(std::fabs(Answered(answer_, "Downward Reaction-Support 0").at(0) +
                      Answered(answer_, "Downward Reaction-Support 1").at(0)),
            200)
      << TakeLog();
}

TEST_F(Transfer, CharactersThatNoFileCanStoreAreReportedAndStayInTheAnswer) {
  XmlRequest request = FloorBeam("Description=Träger 梁");
  request.loading = ReplaceAll(request.loading, "<Load>", "<Load><Field name='Name' VALUE='Łoad'/>");
  MemberContent content = Read(request);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Träger 梁\" has characters", Told());
  EXPECT_EQ(content.GetMember().data.description, "Träger ?");
  SaveMemberDocument(content, folder_ / "Deck.qzbu");
  TransferFile(Write(request)).WriteTransferOutput(answer_, content, Design(content));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Träger 梁", ReadTextFile(answer_));
  Read(FloorBeam("Grade=Träger 梁"));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Träger 梁\" is not in the materials", TakeLog());
}

// The effective length factor of a column with a free top is at least 2.
TEST_P(TransferIn, AnAnswerLeavesOutTheUsualEffectiveLengthFactor) {
  const XmlRequest post{"Material=Lumber-soft;Species=D.Fir-L;Width From=3.5;Depth From=5.5;Height=6;Grade=" +
                            std::string(IsCanada() ? "No.1/No.2" : "No.2"),
                        XmlLoad("Dead", "Axial", 500), "Column"};
  MemberContent content = Read(post);
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  const std::string top = R"("End Condition Top" VALUE=")";
  SaveTextFile(answer_, ReplaceAll(ReadTextFile(answer_), top + "Pinned", top + "Free"));
  EXPECT_GE(Read(TransferFile(answer_)).GetMember().column->widthLengthFactor, 2) << TakeLog();
  SaveTextFile(answer_, ReplaceAll(ReplaceAll(ReadTextFile(answer_), top + "Free", top + "Pinned"),
                                   R"("End Condition Base" VALUE="Pinned)", R"("End Condition Base" VALUE="Fixed)"));
  EXPECT_EQ(Read(TransferFile(answer_)).GetMember().column->widthLengthFactor, 0.8f) << TakeLog();

  content.GetMember().column->depthLengthFactor = 0.8f;
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  EXPECT_EQ(Read(TransferFile(answer_)).GetMember().column->depthLengthFactor, 0.8f) << TakeLog();
}

TEST_P(TransferIn, AnAnswerContainsTheWoodOfAPlateLikeTheStud) {
  const std::string plate = XmlSupport("Type=Wall;Same as Wall Stud=TRUE"), grade = IsCanada() ? "No.1/No.2" : "No.2";
  MemberContent content =
      Read({"Type=WallStud;Material=Lumber-soft;Species=D.Fir-L;Width From=1.5;Depth From=5.5;"
            "Height=8;Grade=" +
                grade + plate,
            XmlLoad("Dead", "Axial", 500), "Column"});
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  const std::string answer = ReadTextFile(answer_), support = answer.substr(answer.find("<Support>"));
  for (const std::string& name : {std::string("Lumber-soft"), std::string("D.Fir-L"), grade})
    EXPECT_LT(support.find('"' + name + '"'), support.find("</Support>")) << name;
  EXPECT_TRUE(Read(TransferFile(answer_)).GetMember().GetSupportAt(0)->support.sameAsWallStud) << TakeLog();
}

// If a request leaves out the service conditions of a support, those of the member count.
TEST_P(TransferIn, ASupportMayHaveItsOwnServiceConditions) {
  const std::string grade = IsCanada() ? "No.1/No.2" : "No.2";
  const auto read = [&](const std::string& service) {
    return Read(
        {"Service Condition=Wet;Material=Lumber-soft;Species=D.Fir-L;Width From=3.5;Depth From=5.5;Height=8;Grade=" +
             grade + XmlSupport("Type=Beam;Material=Lumber-soft;Species=D.Fir-L;Grade=" + grade + service),
         XmlLoad("Dead", "Axial", 500), "Column"});
  };
  EXPECT_EQ(read("").GetMember().GetSupportAt(0)->support.service, std::nullopt) << TakeLog();
  const struct {
    const char* fields;
    WSupportService expected;
  } cases[] = {{";Service Condition=Dry", {.dry = true}},
               {";Incising Factor=TRUE", {.dry = false, .incised = true}},
               {";Service Condition=Dry;Fire-Retardant Factor=0.8", {.dry = true, .fireRetardantFactor = 0.8f}}};
  for (const auto& each : cases) {
    MemberContent content = read(each.fields);
    EXPECT_EQ(content.GetMember().GetSupportAt(0)->support.service, each.expected) << TakeLog();
    TransferFile().WriteTransferOutput(answer_, content, Design(content));
    EXPECT_EQ(Read(TransferFile(answer_)).GetMember().GetSupportAt(0)->support.service, each.expected) << TakeLog();
  }
}

// Canada: a post with 60 kN of live load stands on an 89 mm wide beam, 100 mm from its support. Nobody has said how
// long the post is, so it counts as half as long as the support. By hand, O86 6.5.6.3: the mean length is 1.5 x 60,000
// N / (2/3 x 0.8 x 7.0 MPa x 89 mm) = 271 mm, and the support has to be 271 / 0.75 = 361 mm long.
TEST_P(TransferIn, PostsAboveSupportsCountAsShortWhateverTheRequestSaysOfTheSupports) {
  if (!IsCanada()) return;
  for (const std::string& support : {std::string(), XmlSupport("Type=Non-wood")}) {
    MemberContent content =
        Read({"Material=Lumber-soft;Species=D.Fir-L;Grade=SS;Width From=89;Depth From=286;Span Length=3.6" + support +
                  support,
              XmlLoad("Live", "Point", 60, "Start Location of Load=0.1"), "Beam", "Metric"});
    content.settings.analysis.ManualSelfWeight = true;
    const RunResults results = Design(content);
    ASSERT_TRUE(results.member) << TakeLog();
    const BearingResults& bearing = results.member->GetDesignResults(WDesignResults::Governing)->bearing;
    EXPECT_NEAR(bearing.supports.at(0).length, 361, 2) << support;
  }
}

// A column of 89 x 184 mm stands on a beam that is 89 mm wide. As in the form, its width lies along the beam unless the
// request says otherwise.
TEST_P(TransferIn, AColumnBearsOnlyOnTheWidthOfTheBeamBelow) {
  const std::string wood = Format("Material=Lumber-soft;Species=D.Fir-L;Grade=%s;", IsCanada() ? "No.1/No.2" : "No.2");
  for (const auto& [length, along] : {std::pair("", 89),
                                      {"Bearing Length=Column width", 89},
                                      {"Bearing Length=89", 89},
                                      {"Bearing Length=50", 89},
                                      {"Bearing Length=184", 184},
                                      {"Bearing Length=Column depth", 184}}) {
    SCOPED_TRACE(length);
    TakeLog();
    MemberContent content = Read(
        {wood + "Width From=89;Depth From=184;Height=2.4" + XmlSupport("Type=Beam;Bearing Width=89;" + wood + length),
         XmlLoad("Dead", "Axial", 10), "Column", "Metric"});
    EXPECT_EQ(Told().find("\"50\" has no effect") != std::string::npos, length == std::string("Bearing Length=50"));
    const RunResults results = Design(content);
    ASSERT_TRUE(results.member) << TakeLog();
    const BearingResults& bearing = results.member->GetDesignResults(WDesignResults::Governing)->bearing;
    const float unit = ToInternalLength(1, Metric, Scale::Millimetre);
    EXPECT_NEAR(bearing.supports.at(0).area / unit / unit, 89 * along, along);
  }
}

// Studs always bear by their width, so another length in the request has no effect, and the user is told so. The width
// of a built-up column is that of all its plies.
TEST_P(TransferIn, TellsOfBearingLengthsThatAColumnCannotHave) {
  const std::string grade = Format("Species=D.Fir-L;Grade=%s;", IsCanada() ? "No.1/No.2" : "No.2");
  const std::string stud = "Type=WallStud;Stud Spacing=400;Material=Lumber-soft;Width From=38;",
                    column = "Material=Built-up;Built-up Plies From=3;Width From=38;";
  const struct {
    std::string member;
    const char* length;
    bool hasEffect;
  } cases[] = {{stud, "38", true},    {stud, "140", false},  {stud, "Column depth", false}, {column, "114", true},
               {column, "140", true}, {column, "38", false}, {column, "Column depth", true}};
  for (const auto& [member, length, hasEffect] : cases) {
    SCOPED_TRACE(member + length);
    TakeLog();
    Read({member + grade + "Depth From=140;Height=2.4" +
              XmlSupport("Type=Beam;Material=Lumber-soft;" + grade + "Bearing Length=" + length),
          XmlLoad("Dead", "Axial", 10), "Column", "Metric"});
    EXPECT_EQ(Told().find("has no effect") == std::string::npos, hasEffect) << Told();
  }
}

// The usual eccentricity depends on the size of the column. An answer leaves it out, so that it is still
// right if the caller changes the section.
TEST_F(Transfer, AnAnswerLeavesOutTheUsualEccentricity) {
  const auto eccentricity = [](const MemberContent& content) {
    return content.GetMember().data.loads[0]->GetEccentricity();
  };
  const std::string post = "Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=3.5;Depth From=5.5;Height=8";
  MemberContent content = Read({post, XmlLoad("Dead", "Axial", 500), "Column"});
  ASSERT_NEAR(eccentricity(content), 5.5 / 6, 0.001) << TakeLog();
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  SaveTextFile(answer_, ReplaceAll(ReadTextFile(answer_), "VALUE=\"5.5\"", "VALUE=\"7.25\""));
  EXPECT_NEAR(eccentricity(Read(TransferFile(answer_))), 7.25 / 6, 0.001) << TakeLog();

  content.GetMember().SetAxialLoadAutoFlags(false, content.settings.gravity);
  content.GetMember().SetAxialLoadEccentricity(0);
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  EXPECT_EQ(eccentricity(Read(TransferFile(answer_))), 0) << TakeLog();
}

// The answer contains choices that are rare in the forms: without them, a design of the answer would
// ignore a limit or a weakness of the member.
TEST_P(TransferIn, AnAnswerContainsRareChoicesOfTheForms) {
  const auto comesBack = [&](const std::string& material, const auto& describe,
                             const std::function<void(WMemberData&)>& choose) {
    MemberContent content = Read(
        {"Span Length=12;Type=" + material, XmlLoad("Live", "Full Uniform Area", 40, "Area Load Tributary Width=20")});
    const RunResults results = Design(content);
    choose(content.GetMember().data);
    TransferFile().WriteTransferOutput(answer_, content, results);
    EXPECT_EQ(describe(Read(TransferFile(answer_)).GetMember().data), describe(content.GetMember().data)) << TakeLog();
  };
  const auto describeGlulam = [](const WMemberData& data) {
    return std::tuple(data.useAbsoluteLimit, data.absoluteDeflectionLimit, data.cambered, data.hasLaminationWidth,
                      data.laminationWidth, data.useMemberWidth, data.nonEdgeBonded, data.wane,
                      data.fireDesign.bearingExposedAtEnd, data.useFireRetardantFactor);
  };
  for (const bool chosen : {false, true})
    comesBack("Beam;Material=Glulam", describeGlulam, [&](WMemberData& data) {
      data.useAbsoluteLimit = data.hasLaminationWidth = data.useMemberWidth = data.nonEdgeBonded = chosen;
      data.cambered = chosen && IsCanada();
      data.fireDesign.bearingExposedAtEnd = data.useFireRetardantFactor = chosen && IsUSA();
      if (!chosen) return;
      data.absoluteDeflectionLimit = data.laminationWidth = ToInternalLength(4, Imperial, Scale::Inch);
      data.wane = Wane::BothSides;
    });
  comesBack(
      "Floor Slab;Material=CLT", [](const WMemberData& data) { return data.creepShare; },
      [](WMemberData& data) { data.creepShare = 25; });
  comesBack(
      "Beam;Material=Glulam", [](const WMemberData& data) { return data.loads[0]->IsCCMarked(); },
      [](WMemberData& data) { data.loads[0]->SetCCMarker(IsUSA()); });
}

// The answer contains the options of the loads: without them, the next design could have
// smaller forces or a shorter load duration.
TEST_P(TransferIn, AnAnswerContainsTheOptionsOfTheLoads) {
  MemberContent content = Read(FloorBeam());
  WMemberData& data = content.GetMember().data;
  WAnalysisSettings& analysis = content.settings.analysis;
  analysis.ManualSelfWeight = analysis.LineLoadsDesignSpanOnly = data.continuousSupport = true;
  data.spanCase = ContinuousSpanCase::Other;
  data.areaLoadFraction = 1.4f;
  data.importanceCategory = IsCanada() ? ImportanceCategory::High : data.importanceCategory;
  data.liveStorageKind = SustainedLiveSource::LiquidsInTanks;
  if (IsUSA()) {
    data.liveLoadsAreConstruction = data.roofLiveLoadsAreConstruction = true;
    analysis.LRFDUsePt5Live = analysis.IBCDeflection = true;
    content.settings.gravity.ASCEEdition = 2016;
    content.settings.gravity.Procedure = DesignProcedure::LRFD;
    for (const int type : {0, 1, 2, 3, 4, 8}) analysis.DurationFactors[type] = 0.5f + 0.1f * static_cast<float>(type);
  }
  content.settings.gravity.TotalDeflectionFactor = IsUSA() ? 1.2f : content.settings.gravity.TotalDeflectionFactor;
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  const MemberContent read = Read(TransferFile(answer_));
  EXPECT_EQ(TakeLog(), "");
  const auto describe = [](const MemberContent& each) {
    const WMemberData& from = each.GetMember().data;
    return std::tuple(from.continuousSupport, from.areaLoadFraction, from.importanceCategory, from.liveStorageKind,
                      from.liveLoadsAreConstruction, from.roofLiveLoadsAreConstruction,
                      each.settings.gravity.TotalDeflectionFactor, each.settings.gravity.ASCEEdition,
                      each.settings.gravity.Procedure);
  };
  EXPECT_EQ(describe(read), describe(content));
  EXPECT_EQ(read.settings.analysis, analysis);
}

// From ASCE 7-22 on, snow loads are greater, and allowable stress design uses 0.7 of them.
TEST_F(Transfer, SnowLoadsFollowTheEditionInTheRequest) {
  for (const auto& [field, edition] : {std::pair("", 2022),
                                       {"Load Combination Code=ASCE7", 2022},
                                       {"Load Combination Code=ASCE7-16", 2016},
                                       {"Load Combination Code=ASCE 7-16", 2016},
                                       {"ASCE 7 Edition=2016", 2016}}) {
    XmlRequest request = FloorBeam();
    request.loading += field;
    EXPECT_EQ(Read(request).settings.gravity.ASCEEdition, edition) << field;
  }
}

// ASCE 7-05 2.4.1 combines D + W. Later editions combine D + 0.6W, with greater wind loads.
TEST_F(Transfer, WindLoadsFollowTheEditionInTheRequest) {
  constexpr const char* told = "smaller wind loads";
  for (const auto& [fields, type, refused] : {std::tuple("Load Combination Code=ASCE7-05", "Wind", true),
                                              {"Load Combination Code=asce7-98", "Wind", true},
                                              {"Load Combination Code=ASCE 7-05", "Wind", true},
                                              {"Load Combination Code=ASCE7;ASCE 7 Edition=2005", "Wind", true},
                                              {"Load Combination Code=ASCE7-05", "Snow", false},
                                              {"Load Combination Code=ASCE7-10", "Wind", false},
                                              {"Load Combination Code=ASCE7", "Wind", false},
                                              {"Load Combination Code=ICC-IBC;ASCE 7 Edition=2005", "Wind", false}}) {
    Read(WithLoading(fields + XmlLoad(type, "Line", 90)));
    EXPECT_EQ(TakeLog().find(told) != std::string::npos, refused) << fields << " " << type;
  }
}

// TQR 3.5.2: the creep factor is 1.5 for dry wood and 2 for wet wood.
TEST_F(Transfer, AWetMemberCreepsMore) {
  EXPECT_EQ(Read(FloorBeam("Service Condition=Dry")).settings.gravity.TotalDeflectionFactor, 1.5f);
  EXPECT_EQ(Read(FloorBeam("Service Condition=Wet")).settings.gravity.TotalDeflectionFactor, 2);
  EXPECT_EQ(Read(FloorBeam("Service Condition=Wet;Total Deflection Factor=1.7")).settings.gravity.TotalDeflectionFactor,
            1.7f);
}

TEST_P(TransferIn, UnconnectedPliesStayUnconnectedInTheAnswer) {
  const std::string grade = IsCanada() ? "No.1/No.2" : "No.2";
  MemberContent content = Read(
      {"Material=Built-up;Built-up Plies From=3;Species=D.Fir-L;Width From=1.5;Depth From=5.5;Height=8;Grade=" + grade,
       XmlLoad("Dead", "Axial", 500), "Column"});
  content.GetMember().data.builtUpFastener = BuiltUpFastener::NotConnected;
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  EXPECT_EQ(Read(TransferFile(answer_)).GetMember().data.builtUpFastener, BuiltUpFastener::NotConnected) << TakeLog();
}

TEST_F(Transfer, TheStyleOfAHangerIsWrittenAsItsMounting) {
  const std::string hanger = XmlSupport("Type=Simpson Hanger;Simpson Hanger Style=top");
  MemberContent content = Read(FloorBeam(hanger + hanger));
  EXPECT_EQ(content.GetMember().GetSupportAt(0)->support.hanger.style, HangerStyle::TopFlange);
  // The answer must contain the style that the user has chosen for a hanger, even if the stored nails still belong to
  // the hanger model that was chosen before.
  MemberContent other = Read(FloorBeam());
  const RunResults results = Design(other);
  WHangerChoice& chosen = content.GetMember().GetSupportAt(0)->support.hanger;
  for (const HangerStyle style : {HangerStyle::FaceMount, HangerStyle::TopFlange, HangerStyle::Any}) {
    chosen.style = style;
    chosen.words[1] = style == HangerStyle::FaceMount ? 3 : 1;
    TransferFile().WriteTransferOutput(answer_, content, results);
    EXPECT_EQ(Read(TransferFile(answer_)).GetMember().GetSupportAt(0)->support.hanger.style, style) << TakeLog();
  }
}

// Built-up lumber has several plies. Their number is searched if the request leaves it out, as in the form.
TEST_P(TransferIn, ASearchOfBuiltUpLumberFindsTheNumberOfPlies) {
  for (const bool column : {false, true}) {
    MemberContent content = Read(
        {"Material=Built-up;Species=D.Fir-L;Grade=" + std::string(IsCanada() ? "No.1/No.2" : "No.2") +
             (column ? ";Height=8" : ";Span Length=8"),
         XmlLoad("Live", column ? "Axial" : "Full Uniform Line", column ? 8000 : 400), column ? "Column" : "Beam"});
    const RunResults results = Design(content);
    ASSERT_TRUE(results.HasResults()) << TakeLog();
    EXPECT_EQ(results.kind, RunKind::Search);
    for (const WProduct& found : results.member->results.candidates) EXPECT_GE(found.plies, 2);
  }
}

TEST_P(TransferIn, AColumnWithoutANumberOfPliesHasOne) {
  MemberContent content =
      Read({"Material=Lumber-soft;Species=D.Fir-L;Grade=" + std::string(IsCanada() ? "No.1/No.2" : "No.2") +
                ";Width From=1.5;Depth From=5.5;Height=8",
            XmlLoad("Dead", "Axial", 500), "Column"});
  EXPECT_EQ(content.GetMember().data.plies, (std::array{1, 1})) << TakeLog();
  const RunResults results = Design(content);
  EXPECT_EQ(results.kind, RunKind::Check);
  ASSERT_TRUE(results.HasResults()) << TakeLog();
}

// At 45 degrees, both axes carry the same load, and their ratios are added.
TEST_F(Transfer, TheShearRatioOfATurnedBeamIncludesBothAxes) {
  MemberContent content = Read(FloorBeam("Oblique Angle=45"));
  const RunResults results = Design(content);
  ASSERT_TRUE(results.HasResults()) << TakeLog();
  const ShearResults& shear = results.member->GetDesignResults(WDesignResults::Governing)->shear;
  EXPECT_NEAR(shear.ratioCombined, 2 * shear.ratio, 0.01);
  TransferFile().WriteTransferOutput(answer_, content, results);
  EXPECT_NEAR(Answered(answer_, "Analysis/Design Ratio-Shear").at(0), shear.ratioCombined, 0.006);
}

TEST_F(Transfer, EachSuggestedSectionHasTheReactionsOfItsOwnWeight) {
  TransferFile request(Write(FloorBeam("Width From=;Depth From=")));
  MemberContent content = Read(request);
  const RunResults results = Design(content);
  request.WriteTransferOutput(answer_, content, results);
  const std::vector<double> once = Answered(answer_, "Depth");
  request.WriteTransferOutput(answer_, content, results);
  EXPECT_EQ(Answered(answer_, "Depth"), once);

  const auto widths = Answered(answer_, "Width"), depths = Answered(answer_, "Depth");
  const auto reactions = Answered(answer_, "Downward Reaction-Support 0");
  ASSERT_GT(widths.size(), 1u);
  const double plfPerSquareInch = 9.35 / (3.5 * 11.25);
  for (size_t i = 1; i < widths.size(); ++i)
    EXPECT_NEAR(reactions[i] - reactions[0], (widths[i] * depths[i] - widths[0] * depths[0]) * plfPerSquareInch * 6,
                1.1);
}

// The eccentricity of each column causes a moment of P d / 6, and reactions of this moment divided by the height.
TEST_F(Transfer, EachSuggestedColumnHasTheReactionsOfItsOwnDepth) {
  MemberContent content =
      Read({"Material=Lumber-soft;Species=D.Fir-L;Height=9", XmlLoad("Live", "Axial", 9000), "Column"});
  TransferFile().WriteTransferOutput(answer_, content, Design(content));
  const auto depths = Answered(answer_, "Depth"), reactions = Answered(answer_, "Lateral Reaction Pos-Support 0");
  ASSERT_GT(std::set<double>(depths.begin(), depths.end()).size(), 1u);
  for (size_t i = 0; i < depths.size(); ++i) EXPECT_NEAR(reactions[i], 9000 * depths[i] / 6 / 108, 1) << depths[i];
}

class CanadianTransfer : public WindowlessMembrix {
 protected:
  CanadianTransfer() : WindowlessMembrix(REGION::Canada) {}
};

// A concrete topping makes joists vibrate more.
TEST_F(CanadianTransfer, AnAnswerContainsTheToppingOfAFloor) {
  const auto design = [&](MemberContent content) {
    const RunResults results = Design(content);
    TransferFile().WriteTransferOutput(answer_, content, results);
    return results.member->GetDesignResults(WDesignResults::Governing)->vibration.limit;
  };
  const auto limit = [&](const std::string& topping) {
    const float found = design(Read(FloorBeam("Type=Joist;Width From=1.5;" + topping)));
    EXPECT_NEAR(design(Read(TransferFile(answer_))), found, 1) << topping;
    return found;
  };
  const float bare = limit("");
  EXPECT_LT(limit("Topping=Concrete;Topping Thickness=1.5"), 0.9f * bare);
  EXPECT_LT(limit("Topping=Wood panel;Topping Panel=OSB;Topping Thickness=0.625"), bare);
  EXPECT_LT(limit("Lateral Bracing=FALSE;Gypsum Ceiling=FALSE"), bare);
  EXPECT_EQ(TakeLog(), "");
  Read(FloorBeam("Type=Joist;Width From=1.5;Topping=Concrete"));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "\"Topping Thickness\": a value is necessary", TakeLog());
}

TEST_F(CanadianTransfer, AHollowSectionHasTheRequestedWallThickness) {
  for (const auto& [units, size, wall, mass] :
       {std::tuple("Imperial", 3, 0.1875, 6.9), std::tuple("Metric", 76, 4.8, 10.2)}) {
    MemberContent content = Read({Format("Material=Hollow steel;Strength=350W;Shape=Square;Height=3;Width From=%d;"
                                         "Wall Thickness From=%g",
                                         size, wall),
                                  XmlLoad("Dead", "Axial", 5), "Column", units});
    for (int round = 0; round < 2; ++round) {
      const RunResults results = Design(content);
      ASSERT_EQ(results.kind, RunKind::Check) << TakeLog();
      TransferFile().WriteTransferOutput(answer_, content, results);
      EXPECT_EQ(Answered(answer_, "Wall Thickness"), std::vector{wall});
      EXPECT_NEAR(Answered(answer_, "Mass").at(0), mass, 0.3);
      content = Read(TransferFile(answer_));
    }
  }
}

// W8x40 is W200x59. The request may leave out strength and shape: the sizes are still nominal.
TEST_F(CanadianTransfer, ASteelBeamHasTheRequestedNominalSize) {
  for (const auto& [units, depth, mass, span] : {std::tuple("Imperial", 8, 40, 16), std::tuple("Metric", 200, 59, 5)})
    for (const char* names : {"", "Strength=350W;Shape=W shapes;"}) {
      MemberContent content = Read(
          {Format("Type=Beam;Material=Steel;%sDepth From=%d;Mass From=%d;Span Length=%d", names, depth, mass, span),
           XmlLoad("Dead", "Full Uniform Line", 1), "Beam", units});
      for (int round = 0; round < 2; ++round) {
        const RunResults results = Design(content);
        TransferFile().WriteTransferOutput(answer_, content, results);
        EXPECT_EQ(Answered(answer_, "Depth"), std::vector<double>{1.0 * depth}) << units << names << TakeLog();
        EXPECT_EQ(Answered(answer_, "Mass"), std::vector<double>{1.0 * mass}) << units << names;
        content = Read(TransferFile(answer_));
      }
    }
}

// The column has snow loads in both directions, and each of them may act without the other. Load patterns, which leave
// only half of a load on some spans, exist for beams only.
TEST_F(CanadianTransfer, AColumnHasNoPatternedLoads) {
  const auto bending = [&](const char* patterned) {
    const std::string column = "Material=Lumber-soft;Species=D.Fir-L;Grade=SS;Width From=3.5;Depth From=9.25;Height=10";
    MemberContent content =
        Read({column,
              Format("<Field name='Pattern Load Check' VALUE='%s'/>", patterned) +
                  XmlLoad("Live", "Full Uniform Line", 100) + XmlLoad("Snow", "Full Uniform Line", 100) +
                  XmlLoad("Snow", "Partial Line", -100, "Start Location of Load=1"),
              "Column"});
    const RunResults results = Design(content);
    EXPECT_TRUE(results.HasResults()) << TakeLog();
    return results.member->GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio;
  };
  EXPECT_FLOAT_EQ(bending("TRUE"), bending("FALSE"));
}

// The form doesn't offer load sharing for glulam columns, which would make the column 10 % stronger.
TEST_F(CanadianTransfer, AGlulamColumnHasNoLoadSharing) {
  const MemberContent content =
      Read({"Material=Glulam;Height=9;Load Sharing=Case 1", XmlLoad("Dead", "Axial", 900), "Column"});
  EXPECT_EQ(content.GetMember().data.loadSharing, LoadSharing::None) << TakeLog();
}

// The default spacing of 600 mm is 24 in in imperial units, which is a little more.
TEST_F(CanadianTransfer, RoofJoistsAndStudsShareTheirLoadInBothUnitSystems) {
  for (const char* units : {"Metric", "Imperial"})
    for (const auto& [type, kind] :
         {std::pair("Roof Joist;Span Length=10", "Beam"), {"WallStud;Height=10", "Column"}}) {
      const MemberContent content = Read({Format("Material=Lumber-soft;Type=%s", type), "", kind, units});
      EXPECT_NEAR(content.GetMember().GetSpacing(), 605, 5);
      EXPECT_EQ(content.GetMember().data.loadSharing, LoadSharing::Case2) << units << " " << type << TakeLog();
    }
}

// Lengths have two decimals, so 20 ft are written as 6.10 m.
TEST_F(Transfer, ALoadMayBeAtTheEndInMetres) {
  const MemberContent content = Read({"Material=Lumber-soft;Span Length=6.096",
                                      XmlLoad("Dead", "Point", 1, "Start Location of Load=6.10"), "Beam", "Metric"});
  EXPECT_EQ(TakeLog(), "");
  ASSERT_EQ(content.GetMember().data.loads.GetSize(), 1);
  EXPECT_NEAR(content.GetMember().data.loads[0]->GetStart(), 240, 0.01);
}

TEST_F(Transfer, TheSavedFileStaysInItsFolder) {
  const std::pair<const char*, const char*> cases[] = {{"Save file=B1", "/jobs/B1.qzb"},
                                                       {"Save file=../../etc/B1", "/jobs/_.._etc_B1.qzb"},
                                                       {"Save file=..\\B1", "/jobs/_B1.qzb"},
                                                       {"", "/jobs/Deck_1.qzb"}};
  for (const auto& [field, path] : cases) {
    XmlRequest request = FloorBeam();
    request.command = std::string("Save folder=/jobs/;") + field;
    EXPECT_EQ(TransferFile(Write(request)).GetSavePath("Deck/1"), path);
  }
}

}  // namespace
