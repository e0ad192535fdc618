// Tests that the list of suggested sections explains why the usual section is missing, and with which entries it
// passes.
#include "tests/memberapp/files/ToldAssumptions.h"

namespace {

struct LeftOut {
  const char* description;
  XmlRequest request;
  std::vector<const char*> told;
};

class LeftOutSections : public ToldAssumptions {
 protected:
  using ToldAssumptions::ToldAssumptions;
  void Expect(const std::vector<LeftOut>& cases) {
    for (const LeftOut& each : cases) {
      SCOPED_TRACE(each.description);
      for (const char* text : each.told) ExpectTold(each.request, text, true);
    }
  }
};
struct CanadianLeftOutSections : LeftOutSections {
  CanadianLeftOutSections() : LeftOutSections(REGION::Canada) {}
};

std::string Loads(const char* distribution, double dead, double live, const char* type = "Live") {
  return XmlLoad("Dead", distribution, dead) + XmlLoad(type, distribution, live);
}

TEST_F(LeftOutSections, AreExplainedInTheUS) {
  Expect({
      {"rafters need two entries together",
       {"Type=Roof Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=1.5;Joist Spacing=12;Slope=18;"
        "Span Length=14",
        Loads("Full Uniform Area", 20, 20, "Roof Live")},
       {"A lighter section, D.Fir-L No.2 2x6, fails: bending and deflection.", "All roof live loads are construction",
        "Disregard immediate long-term deflection", "passes with all of these entries together."}},
      // IRC table R502.3.1(2): 2x10 reach 15'-5" with 40 + 10 psf. These 10 psf contain the joists.
      {"joists of a span table",
       {"Type=Floor Joist;Material=Lumber-soft;Species=D.Fir-L;Grade=No.2;Width From=1.5;Joist Spacing=16;"
        "Span Length=15.4",
        Loads("Full Uniform Area", 10, 40)},
       {"A lighter section, D.Fir-L No.2 2x10, fails: bending.", "If the dead load already contains the joists"}},
      {"two plies are as heavy as the solid section",
       {"Material=LVL generic;Span Length=16.5", Loads("Full Uniform Line", 150, 250)},
       {"1 1.9E generic 3.5x14 ", "The same size in plies, LVL 1.9E generic 1.75x14 2-ply, fails: bending.",
        "choose \"Full member width\""}},
      {"larger glulam has to be typed",
       {"Material=Glulam axial;Species=Western Species;Grade=2 DF;Height=14", XmlLoad("Live", "Axial", 200000),
        "Column"},
       {"Cannot find a section", "Glulam is also made in larger ones: type the width and the depth."}},
  });
  ExpectTold({"Material=Glulam axial;Species=Western Species;Grade=2 DF;Height=14;Width From=14.25;Depth From=18",
              XmlLoad("Live", "Axial", 200000), "Column"},
             "PASSES", true);
}

TEST_F(CanadianLeftOutSections, AreExplained) {
  const std::string loads = Loads("Full Uniform Line", 4, 8);
  Expect({
      {"a girder that only buckles in a fire",
       {"Material=Glulam;Species=D.Fir-L;Grade=24f-E;Span Length=7.5;Fire Exposed Sides=3;Fire Duration=1", loads,
        "Beam", "Metric"},
       {"A lighter section, D.Fir-L 24f-E 175x", "which reduces the bending strength in a fire to",
        "enter the lateral support spacing"}},
      {"a steel beam",
       {"Material=Steel;Span Length=8", Loads("Full Uniform Line", 8, 16), "Beam", "Metric"},
       {"A lighter section, 350W W shapes", "has no lateral support over Lu = 8.00 m", "enter the lateral support"}},
  });
}

}  // namespace
