// Tests the limits from which reports warn of cuts, supports and fires that weaken a member. Each case is just below
// and just above a limit.
#include "tests/memberapp/files/ToldAssumptions.h"

namespace {

struct Limit {
  const char* what;
  std::string view;  // the request of the member; "%g" stands for the value with the limit
  std::string loading;
  double below, above;
  const char* told;  // a text of the report above the limit
  const char* units = "Imperial";
};

// In a member without overhangs, the support at the lower end needs no cut.
const std::string Plate = XmlSupport("Type=Non-wood;Bearing Length=3.5"),
                  MetricPlate = XmlSupport("Type=Non-wood;Bearing Length=89");
const std::string Post = XmlSupport("Type=Column;Material=Timber-soft;Species=D.Fir-L;Grade=No.2;Bearing Length=5.5");
const std::string Held = ";Lateral Support Spacing Top=Full;Lateral Support Spacing Bottom=Full;Span Type=Design span;";

std::string Fill(std::string pattern, double value) {
  return ReplaceAll(std::move(pattern), "%g", Format("%g", value));
}

void ExpectLimits(const std::vector<Limit>& limits, const std::function<std::string(const XmlRequest&)>& report) {
  for (const Limit& limit : limits)
    for (const double value : {limit.below, limit.above}) {
      XmlRequest request{Fill(limit.view, value), Fill(limit.loading, value)};
      request.units = limit.units;
      const std::string text = report(request);
      EXPECT_NE(text.find("PASS"), text.npos) << limit.what << value << text;
      EXPECT_EQ(text.find(limit.told) != text.npos, value == limit.above) << limit.what << value << text;
    }
}

TEST_F(ToldAssumptions, CutsThatWeakenAMemberAreNamedFromTheirLimitsOn) {
  const std::string snow = Format("<Load>%s</Load>", XmlFields("Type=Snow;Distribution=Full Uniform Area;"
                                                               "Start Intensity of Load=%g"));
  const std::string lineSnow = ReplaceAll(snow, "Area", "Line");
  ExpectLimits(
      {// The cut is 3.5 sin 30 = 1.75 in deep. Beside the middle wall, the bending moment of 10,470 lb-in on the
       // remaining 5.5 in and the tension of 198 lb have the ratios 0.97 and 0.03.
       {"Seat over a middle wall: snow",
        "Type=Roof Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=1.5;Depth From=7.25;"
        "Joist Spacing=24;Slope=30;Span Length=11;Span Length=11" +
            Held + Plate + Plate + Plate,
        XmlLoad("Dead", "Full Uniform Area", 12) + snow, 19, 19.6, "Confirm: seat cut of the rafter,"},
       // The seat is 3.5 sin 30 = 1.75 in deep. The remaining 9.5 in resist 2/3 x 207 psi x 3.5 x 9.5 (9.5 / 11.25)^2 =
       // 3272 lb. D + 0.7 S perpendicular to the beam is 1134 plf on 5.77 ft, that is 3273 lb with a snow load of 1649.
       {"Seat at the upper end: snow",
        "Type=Beam;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=3.5;Depth From=11.25;Slope=30;"
        "Span Length=5" +
            Held + Plate + Plate,
        XmlLoad("Dead", "Full Uniform Line", 300) + lineSnow, 1640, 1655, "deep in this beam at support 2. The rem"},
       // Without a cut, the loads near the support are left out. Nobody cuts a seat of 3.5 tan 2 = 1/8 in.
       {"Seat of a flat roof: slope",
        "Type=Beam;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=3.5;Depth From=9.25;Slope=%g;"
        "Span Length=4" +
            Held + Plate + Plate,
        XmlLoad("Dead", "Full Uniform Line", 12) + XmlLoad("Snow", "Full Uniform Line", 3300), 2, 2.1,
        "Confirm: seat cut of the beam,"},
       // Between its ends, glulam may have no notch at all.
       {"Seat of glulam over a middle post: slope",
        "Type=Beam;Material=Glulam;Species=Western Species;Grade=24F-V4;Width From=3.125;Depth From=15;Slope=%g;"
        "Span Length=10;Span Length=10" +
            Held + Plate + Plate + Plate,
        XmlLoad("Snow", "Full Uniform Line", 100), 2, 2.1, "cut into this beam at support 2: glulam may be"},
       // Each post carries half of a length of 10 ft. Its end grain of 5.125 x 5.5 in resists 0.75 x 700 psi x 28.2 in2
       // = 14,800 lb without a metal plate.
       {"Post below a beam: live load",
        "Type=Beam;Material=Glulam;Species=Western Species;Grade=24F-V4;Width From=5.125;Depth From=30;Span Length=10" +
            Held + Post + Post,
        XmlLoad("Dead", "Full Uniform Line", 500) + ReplaceAll(lineSnow, "Snow", "Live"), 2290, 2305,
        "metal plates on the posts below"},
       // A third of the span is 48 in, of which the bearing covers 0.2 in.
       {"Notch towards midspan: length",
        "Type=Beam;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=3.5;Depth From=11.25;Span Length=12;"
        "End Notches At=Bottom;End Notches Ends=Both;Notches Depth=2.75;Notch/Unsupported Length=%g" +
            Held + Plate + Plate,
        XmlLoad("Dead", "Full Uniform Line", 100), 47, 48, "Confirm: notches in the middle third (TQR 4.4.3.2)"}},
      [this](const XmlRequest& request) { return Report(request); });
}

TEST_F(CanadianAssumptions, CutsThatWeakenAMemberAreNamedFromTheirLimitsOn) {
  const std::string snow = Format("<Load>%s</Load>", XmlFields("Type=Snow;Distribution=Full Uniform Area;"
                                                               "Start Intensity of Load=%g"));
  const std::string lineSnow = ReplaceAll(snow, "Area", "Line");
  const std::string beam =
      "Type=Beam;Material=Lumber-soft;Species=D.Fir-L;Grade=No.1/No.2;Width From=89;Depth From=286" + Held;
  ExpectLimits(
      {{"Seat over a middle wall: snow",
        "Type=Roof Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=No.1/No.2;Width From=38;Depth From=184;"
        "Joist Spacing=600;Slope=30;Span Length=3.3;Span Length=3.3" +
            Held + MetricPlate + MetricPlate + MetricPlate,
        XmlLoad("Dead", "Full Uniform Area", 0.5) + snow, 0.91, 0.94, "Confirm: seat cut of the rafter,", "Metric"},
       {"Seat at the upper end: snow", beam + "Slope=30;Span Length=1.6" + MetricPlate + MetricPlate,
        XmlLoad("Dead", "Full Uniform Line", 4.5) + lineSnow, 10.6, 10.9, "deep in this beam at support 2. The rem",
        "Metric"},
       {"Notch towards midspan: length",
        beam +
            "Span Length=3.6;End Notches At=Bottom;End Notches Ends=Both;Notches Depth=20;Notch/Unsupported Length=%g" +
            MetricPlate + MetricPlate,
        XmlLoad("Live", "Full Uniform Line", 1), 1275, 1290, "Confirm: notches in the middle third", "Metric"}},
      [this](const XmlRequest& request) { return Report(request); });
}

// Sides: B is the top, B2 the bottom, D and D2 are the faces.
TEST_F(ToldAssumptions, BracesThatMayBurnAreNamed) {
  const auto beam = [](const char* top, const char* sides) {
    return XmlRequest{Format("Material=Glulam;Species=Western Species;Grade=24F-V4;Width From=5.125;Depth From=18;"
                             "Span Length=16;Lateral Support Spacing Top=%s;Fire Duration=1;%s",
                             top, sides),
                      XmlLoad("Live", "Full Uniform Line", 300)};
  };
  const char *below = "Fire Side B2=TRUE;Fire Side D=TRUE;Fire Side D2=TRUE",
             *around = "Fire Side B=TRUE;Fire Side B2=TRUE;Fire Side D=TRUE;Fire Side D2=TRUE";
  ExpectTold(beam("Full", below), "lateral supports in a fire", false);
  ExpectTold(beam("Full", around), "lateral supports in a fire", true);
  ExpectTold(beam("Full", around), "lateral supports are not checked for fire", true);
}

TEST_F(ToldAssumptions, PartsThatAFireWeakensAreNamed) {
  for (const char* support : {"Non-wood", "Hanger"}) {
    const std::string rests = XmlSupport(Format("Type=%s;Bearing Length=3.5", support));
    const XmlRequest girder{
        "Material=Glulam;Species=Western Species;Grade=24F-V4;Width From=6.75;Depth From=24;Span Length=16;"
        "Lateral Support Spacing Top=Full;Fire Duration=1;Fire Exposed Sides=3;" +
            rests + rests,
        XmlLoad("Live", "Full Uniform Line", 200)};
    ExpectTold(girder, "additional tension laminations for the fire", true);
    ExpectTold(girder, "hangers and connections in a fire", std::string(support) == "Hanger");
    ExpectTold(girder, "bearings in a fire", false);  // the design checks them in the US
  }
}

TEST_F(CanadianAssumptions, BearingsInAFireAreNamed) {
  for (const char* fire : {"", "Fire Duration=1;Fire Exposed Sides=3"}) {
    XmlRequest girder{Format("Material=Glulam;Species=D.Fir-L;Grade=20f-EX;Width From=175;Depth From=608;Span Length=5;"
                             "Lateral Support Spacing Top=Full;%s",
                             fire),
                      XmlLoad("Live", "Full Uniform Line", 3)};
    girder.units = "Metric";
    ExpectTold(girder, "bearings in a fire", *fire != 0);
  }
}

TEST_F(ToldAssumptions, ASlopedIJoistNeedsBevelledPlates) {
  for (const auto& [slope, support, told] :
       {std::tuple("0", "Non-wood", false), {"5", "Non-wood", true}, {"5", "Hanger", false}}) {
    const std::string rests = XmlSupport(Format("Type=%s;Bearing Length=3.5", support));
    ExpectTold({Format("Type=Roof Joist;Material=I-joists PRI;Species=Perf. rated;Grade=PRI-40;Width From=2.5;"
                       "Depth From=11.875;Joist Spacing=24;Span Length=12;Slope=%s",
                       slope) +
                    Held + rests + rests,
                XmlLoad("Snow", "Full Uniform Area", 20)},
               "bevelled plates below the I-joists", told);
  }
}

// The free end of a cantilever has no notch, as in the form of the program.
TEST_F(ToldAssumptions, ANotchAtTheFreeEndOfACantileverIsRefused) {
  for (const char* cantilever : {"None", "Left", "Right"})
    for (const char* end : {"Left", "Right", "Both"}) {
      const std::string view = Format("Cantilevers=%s;End Notches Ends=%s;", cantilever, end);
      const auto code = Hidden({"-d", Write(FloorBeam(view + "Span Length=9;Span Length=3;End Notches At=Bottom;"
                                                             "Notches Depth=1;Notch/Unsupported Length=2"))});
      EXPECT_EQ(code == 1, std::string(cantilever) == end) << view << printed_ << Told();
    }
}

// A joist of 5.66 m needs the longest listed bearing, 102 mm. On this length it gets 1 % more load than on 45 mm.
TEST_F(CanadianAssumptions, AnIJoistPassesOnTheBearingLengthThatItsReportAsksFor) {
  const auto joist = [](int bearing, double live) {
    const std::string rests = XmlSupport(Format("Type=Non-wood;Bearing Length=%d", bearing));
    XmlRequest request{
        "Type=Joist;Material=I-joist generic;Species=Generic;Grade=Generic 80;Width From=88.9;"
        "Depth From=301.625;Joist Spacing=400;Load Sharing=None;Span Length=5.66" +
            Held + rests + rests,
        XmlLoad("Dead", "Full Uniform Area", 0.89) + XmlLoad("Live", "Full Uniform Area", live)};
    request.units = "Metric";
    return request;
  };
  const std::string overloaded = "No bearing length is enough for this I-joist at support 1, support 2.";
  for (const auto& [live, isEnough] : {std::pair(4.62, true), {4.65, false}, {4.68, false}}) {
    ExpectTold(joist(45, live), overloaded, !isEnough);
    ExpectTold(joist(102, live), overloaded, !isEnough);
  }
}
}  // namespace
