// Tests the warnings in reports about members that may only pass because their request left something out.
#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/settings/VibrationMethods.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "tests/memberapp/files/ToldAssumptions.h"

namespace {

// Returns a request for a 2x6 rafter of 8 ft at 24 in. Fields in `first` replace its own.
XmlRequest Rafter(const std::string& first, const std::string& loads, const std::string& feet = "8") {
  return {first +
              ";Type=Roof Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=1.5;Depth From=5.5;"
              "Span Type=Design span;Joist Spacing=24;Slope=10;Span Length=" +
              feet + Steel + Steel,
          XmlLoad("Dead", "Full Uniform Area", 10) + loads};
}
const std::string Live20 = XmlLoad("Roof Live", "Full Uniform Area", 20);

// The slope is 6:12, and the plate 3-1/2 in wide: the seat is 1.57 in deep. At the lower end it only cuts off the
// corner.
TEST_F(ToldAssumptions, TheSeatOfARafterIsNoDeeperThanANotch) {
  const std::string warning =
      "WARNING: A horizontal seat of 3-1/2\" needs a cut 1-9/16\" deep in this rafter at support 2.";
  ExpectTold(Rafter("Slope=26.57", Live20), warning, true);
  ExpectTold(Rafter("Slope=26.57;Depth From=7.25", Live20), warning, false);
  ExpectTold(Rafter("Slope=26.57;End Notches At=Bottom;End Notches Ends=Both;Notches Depth=1.25;"
                    "Notch/Unsupported Length=0.01",
                    Live20),
             warning, false);
}

TEST_F(ToldAssumptions, MissingWindOnRoofsAndPanelWallsIsReported) {
  ExpectTold(Rafter("", Live20), "wind on the roof (none entered)", true);
  ExpectTold(Rafter("", Live20 + XmlLoad("Wind", "Full Uniform Area", -20)), "none entered)", false);
  XmlRequest beam = FloorBeam();
  ExpectTold(beam, "wind on the roof", false);
  beam.loading = XmlLoad("Dead", "Full Uniform Line", 80) + XmlLoad("Snow", "Full Uniform Line", 200);
  ExpectTold(beam, "WIND: no wind load was entered for this roof member.", true);
}

// A person of 300 lb stands on a width of 2.5 ft, of which a joist at 24 in carries 240 lb. On a span of 7 ft, this
// causes a moment of 345 lb-ft. The roof live load of 20 psf only causes 245 lb-ft.
TEST_F(ToldAssumptions, AShortRafterTooWeakForOnePersonIsReported) {
  ExpectTold(Rafter("Depth From=3.5", Live20, "7"), "ONE PERSON: a roof must also support 300 lbs", true);
  ExpectTold(Rafter("Depth From=7.25", Live20, "7"), "ONE PERSON", false);  // strong enough for one person
  ExpectTold(Rafter("Depth From=7.25", Live20, "13"), "ONE PERSON", false);
}

TEST_F(ToldAssumptions, AMissingRoofLiveLoadOnABeamIsReported) {
  const auto beam = [](double span, double snow, const char* more) {
    const std::string width = "Area Load Tributary Width=144";
    return XmlRequest{
        Format("Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=3.5;Depth From=11.25;"
               "Lateral Support Spacing Top=Full;Span Length=%g",
               span),
        XmlLoad("Dead", "Full Uniform Area", 15, width) + XmlLoad("Snow", "Full Uniform Area", snow, width) + more};
  };
  const std::string warning = "WARNING: The roof live load is missing: 20 psf at least, less for steep roofs";
  ExpectTold(beam(13, 15.5, ""), warning, true);
  ExpectTold(beam(13, 40, ""), warning, false);
  const std::string live = XmlLoad("Live", "Full Uniform Area", 40, "Area Load Tributary Width=144");
  // A beam with a live load carries a floor, so no roof live load is missing.
  ExpectTold(beam(13, 15.5, live.c_str()), "live load is missing", false);
  // ASCE 7 4.8.2: the reduction factor for 12 x 30 ft is 1.2 - 0.36.
  ExpectTold(beam(30, 15, ""), "live load is missing: 17 psf at least", true);
}

TEST_F(ToldAssumptions, APostIsAssumedToBeAsWideAsItsBeam) {
  const auto girder = [](const std::string& width, double live) {
    const std::string post =
        XmlSupport("Type=Column;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Bearing Length=3.5;" + width);
    return XmlRequest{
        "Material=Built-up;Species=S-P-F;Grade=No.2;Width From=1.5;Depth From=11.25;Built-up Plies From=3;"
        "Lateral Support Spacing Top=Full;Span Length=8" +
            post + post,
        XmlLoad("Live", "Full Uniform Line", live)};
  };
  const std::string note = "POSTS BELOW: assumed to be as wide as this beam.";
  ExpectTold(girder("", 1100), note, true);
  ExpectTold(girder("Bearing Width=4.5", 1100), note, false);
  ExpectTold(girder("", 300), note, false);
}

// Lumber is up to 4 in thick, so a post of 5.125 x 5.5 in is a timber, or has several plies.
TEST_F(ToldAssumptions, ALargePostOfLumberIsAssumedToHaveSeveralPlies) {
  const auto girder = [](const char* material, double bearing) {
    const std::string post =
        XmlSupport(Format("Type=Column;Material=%s;Species=D.Fir-L;Grade=No.2;Bearing Length=%g", material, bearing));
    return XmlRequest{
        "Material=Glulam;Species=Western Species;Grade=24F-V4;Width From=5.125;Depth From=24;"
        "Lateral Support Spacing Top=Full;Span Length=12" +
            post + post,
        XmlLoad("Live", "Full Uniform Line", 3000)};
  };
  const std::string note = "BUILT-UP POSTS:";
  ExpectTold(girder("Lumber-soft", 5.5), note, true);
  ExpectTold(girder("Lumber-soft", 4), note, false);
  ExpectTold(girder("Timber-soft", 5.5), note, false);
}

TEST_F(ToldAssumptions, TheBeamBelowAColumnIsAssumedToBeAsWideAsTheColumn) {
  const auto post = [](const std::string& width) {
    return XmlRequest{"Material=Timber-soft;Species=D.Fir-L;Grade=No.1;Width From=5.5;Depth From=5.5;Height=9" +
                          XmlSupport("Type=Beam;Material=LVL generic;Species=LVL;Grade=1.9E generic;" + width),
                      "Eccentricity=0" + XmlLoad("Live", "Axial", 19000), "Column"};
  };
  ExpectTold(post(""), "BEAM BELOW: assumed to be as wide as this column.", true);
  ExpectTold(post("Bearing Width=3.5"), "BEAM BELOW", false);
  EXPECT_EQ(Hidden({"-d", Write(post(""))}), 0);
  EXPECT_EQ(Hidden({"-d", Write(post("Bearing Width=3.5"))}), 3);  // the bearing fails: 5.5 / 3.5 times the pressure
  // An answer can be used as a request.
  Hidden({"-x", Write(post("Bearing Width=3.5")), answer_});
  EXPECT_EQ(Hidden({"-d", answer_}), 3) << Told();
}

// If the request doesn't mention patterns, loads on several spans get the same patterns as in the window.
TEST_F(ToldAssumptions, PatternLoadsAreAssumedOnSeveralSpans) {
  const auto moment = [&](const std::string& pattern) {
    XmlRequest beam = FloorBeam();
    beam.view += ";Span Length=12;Span Length=12";
    beam.loading = pattern + beam.loading;
    Hidden({"-x", Write(beam), answer_});
    return Answered(answer_, "Analysis/Design Ratio-Bending").at(0);
  };
  EXPECT_FLOAT_EQ(moment(""), moment("Pattern Load Check=TRUE"));
  EXPECT_LT(moment("Pattern Load Check=FALSE"), 0.95 * moment(""));
}

TEST_F(ToldAssumptions, AConnectionThatWasNotDesignedIsReported) {
  XmlRequest beam = FloorBeam();
  beam.view += XmlSupport("Type=Connection;Fasteners from Bottom=2") + XmlSupport("Type=Non-wood");
  ExpectTold(beam, "WARNING: Connections that have not been designed: support 1.", true);
}

// 250 plf and 3.65 kN/m are the same load, but act on strips of different widths.
TEST_F(ToldAssumptions, TheListOfLoadsContainsTheWidthOfThePanelStrip) {
  const auto floor = [](const char* size, const char* units) {
    return XmlRequest{
        std::string("Type=Floor Slab;Material=CLT;Species=S-P-F;Grade=E1;") + size,
        XmlLoad("Live", "Full Uniform Line", 3.65) + XmlLoad("Live", "Point", 9, "Start Location of Load=2"), "Beam",
        units};
  };
  ExpectTold(floor("Depth From=175;Span Length=4", "Metric"), "3.65 (1.00m) kN/m", true);
  ExpectTold(floor("Depth From=175;Span Length=4", "Metric"), "9.00 (0.30m) kN", true);
  ExpectTold(floor("Depth From=6.875;Span Length=14", "Imperial"), "3.7 (1.00') plf", true);
}

// The vibration of a 38x235 joist over 4.9 m at 400 mm is too strong. If vibration
// is checked, the search begins with 38x286.
TEST_F(CanadianAssumptions, JoistsThatVibrationWouldNotAllowAreMarked) {
  const XmlRequest floor{
      "Type=Joist;Material=Lumber-soft;Species=S-P-F;Grade=No.1/No.2;Width From=38;Span Length=4.9;"
      "Joist Spacing=400",
      XmlLoad("Dead", "Full Uniform Area", 0.5) + XmlLoad("Live", "Full Uniform Area", 1.9), "Beam", "Metric"};
  for (const bool included : {true, false}) {
    Workspace().settings.gravity.SlabVibration = included;
    MemberContent search = Read(floor);
    const RunResults results = Design(search);
    ASSERT_TRUE(results.member);
    const ReportInput input(*results.member, results.settings, results.kind);
    const std::string report = RenderText(BuildMemberReport(input));
    EXPECT_EQ(report.find("38x235") == report.npos, included) << report;
    EXPECT_EQ(report.find("# = member length exceeds maximum vibration length") != report.npos, !included) << report;
  }
}

// Glue, bracing and ceiling, which new floors have by default, also make the joist stiffer.
TEST_F(CanadianAssumptions, AnAssumedSubfloorIsReportedIfItMatters) {
  const auto floor = [](const char* more) {
    return XmlRequest{std::string(more) +
                          ";Type=Joist;Material=Lumber-soft;Species=S-P-F;Grade=No.1/No.2;Width From=38;"
                          "Depth From=235;Span Length=4;Joist Spacing=400",
                      XmlLoad("Dead", "Full Uniform Area", 0.5) + XmlLoad("Live", "Full Uniform Area", 1.9), "Beam",
                      "Metric"};
  };
  ExpectTold(floor(""), "ASSUMED for vibration and deflection:", true);
  ExpectTold(floor("Subfloor Attachment=Nailed"), "ASSUMED for vibration:", true);
  ExpectTold(floor("Subfloor Attachment=Nailed;Lateral Bracing=FALSE"), "ASSUMED for vibration:", true);
  ExpectTold(floor("Subfloor Attachment=Nailed;Lateral Bracing=FALSE;Gypsum Ceiling=FALSE"), "ASSUMED", false);
  ExpectTold(floor(""), "Confirm: parts of the floor (assumed). See the warnings and the design notes.", true);
  ExpectTold(floor("Assumed Floor=FALSE"), "parts of the floor (assumed)", false);
}

// New joists of some firms have a glued subfloor. In each edition, a request can state that it is only nailed.
TEST_F(CanadianAssumptions, ANailedSubfloorCanBeStatedInEveryEdition) {
  const SetRevert<CustomerOptions> standard(GetCustomer(), GetCustomer());
  const auto floor = [](const char* more) {
    return XmlRequest{std::string(more) +
                          ";Type=Joist;Material=Lumber-soft;Species=S-P-F;Grade=No.1/No.2;Width From=38;"
                          "Depth From=235;Span Length=4;Joist Spacing=400",
                      XmlLoad("Dead", "Full Uniform Area", 0.5) + XmlLoad("Live", "Full Uniform Area", 1.9), "Beam",
                      "Metric"};
  };
  for (const OXRCustomer edition : {OXRCustomer::Kestrom, OXRCustomer::Ostrevin, OXRCustomer::Pemrose,
                                    OXRCustomer::Morvik, OXRCustomer::Zelterra}) {
    SCOPED_TRACE(static_cast<int>(edition));
    edition_ = edition;
    ExpectTold(floor(""), "parts of the floor (assumed)", true);
    ExpectTold(floor("Subfloor Attachment=Nailed;Lateral Bracing=FALSE;Gypsum Ceiling=FALSE"), "Governing: vib", true);
    ExpectTold(floor("Subfloor Attachment=Nailed;Lateral Bracing=FALSE;Gypsum Ceiling=FALSE"), "(assumed)", false);
  }
}

// Only with a glued subfloor is this joist stiff enough for its span.
TEST_F(ToldAssumptions, ANailedSubfloorMakesNoJoistStifferInTheUS) {
  const SetRevert<CustomerOptions> standard(GetCustomer(), GetCustomer());
  const auto floor = [](const char* more) {
    return XmlRequest{std::string(more) +
                          ";Type=Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=SS;Width From=1.5;Depth From=7.25;"
                          "Joist Spacing=16;Span Type=Design span;Span Length=14.5;Lateral Support Spacing Top=Full" +
                          Steel + Steel,
                      XmlLoad("Dead", "Full Uniform Area", 10) + XmlLoad("Live", "Full Uniform Area", 40)};
  };
  for (const OXRCustomer edition :
       {OXRCustomer::Standard, OXRCustomer::Kestrom, OXRCustomer::Pemrose, OXRCustomer::Zelterra}) {
    SCOPED_TRACE(static_cast<int>(edition));
    edition_ = edition;
    const bool assumesGlue = edition == OXRCustomer::Pemrose || edition == OXRCustomer::Zelterra;
    ExpectTold(floor(""), "parts of the floor (assumed)", assumesGlue);
    ExpectTold(floor(""), "FAILURE", !assumesGlue);
    ExpectTold(floor("Subfloor Attachment=Nailed"), "FAILURE – Deflection. Governing: deflection, 1.21.", true);
  }
}

// The span tables for vibration, which O86-14 and O86-09 rely on, cover subfloors from 15.5 mm. A new joist has such a
// subfloor, so its vibration is checked. The tables don't cover several spans: the report of a section and that of a
// search say so.
TEST_F(CanadianAssumptions, VibrationIsCheckedByOlderEditionsOrReportedAsUnchecked) {
  for (const auto& [edition, method, spans, depth, unchecked] :
       {std::tuple(2019, VibrationMethod::O86, 2, "", false),
        {2014, VibrationMethod::Nbc, 1, "", false},
        {2014, VibrationMethod::Nbc, 1, "Depth From=235;", false},
        {2014, VibrationMethod::Nbc, 2, "", true},
        {2009, VibrationMethod::Nbc, 2, "Depth From=235;", true}}) {
    WGravityDesignSettings& gravity = Workspace().settings.gravity;
    gravity.O86Version = edition;
    gravity.VibrationMethodSawnLumber = method;
    MemberContent joist =
        Read({std::string(depth) +
                  "Type=Joist;Material=Lumber-soft;Species=S-P-F;Grade=No.1/No.2;Width From=38;"
                  "Joist Spacing=400;Lateral Support Spacing Bottom=Full" +
                  ReplaceAll(std::string(spans, 's'), "s", ";Span Length=3.6"),
              XmlLoad("Dead", "Full Uniform Area", 0.5) + XmlLoad("Live", "Full Uniform Area", 1.9), "Beam", "Metric"});
    const RunResults results = Design(joist);
    ASSERT_TRUE(results.member) << TakeLog();
    const ReportInput input(*results.member, results.settings, results.kind);
    EXPECT_EQ(input.designData.vibration.span > 0, !unchecked) << edition << " " << spans << depth;
    const std::string report = RenderText(BuildMemberReport(input)),
                      warning = Format("WARNING: Vibration was not checked. CSA O86-%02d has no method for multi-span",
                                       edition % 100);
    EXPECT_EQ(report.find(warning) != report.npos, unchecked) << report;
    if (results.kind == RunKind::Check)
      EXPECT_EQ(report.find("Confirm: vibration (not checked)") != report.npos, unchecked) << report;
  }
}

}  // namespace
