// Tries each key of a request on several members: its value has to change the report, or a message has to say that it
// has no effect. The test fails for a new key until this file has a value for it.
#include <map>
#include <regex>
#include <set>

#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/transfer/TransferKeys.h"
#include "tests/memberapp/files/Requests.h"

namespace {

using Values = std::map<std::string, std::string>;

// A value for each key that differs from the default.
const Values viewValues = {{"Built-up Plies From", "3"},
                           {"Built-up Plies To", "3"},
                           {"Repetitive Member", "TRUE"},
                           {"Load Sharing", "Case 1"},
                           {"Service Condition", "Wet"},
                           {"Temperature", "2"},
                           {"Treatment", "FIRE_RETARDANT"},
                           {"Incising Factor", "TRUE"},
                           {"Incising Factor MOE", "0.5"},
                           {"Incising Factor Strength", "0.5"},
                           {"Fire-Retardant Factor", "0.5"},
                           {"Deflection Limit Live", "900"},
                           {"Deflection Limit Total", "900"},
                           {"Permanent Deflection Limit", "900"},
                           {"Total Deflection Factor", "2.5"},
                           {"Disregard Immediate Long-Term Deflection", "TRUE"},
                           {"Absolute Deflection Limit", "0.01"},
                           {"Sustained Live Load", "50"},
                           {"Cambered", "TRUE"},
                           {"Lamination Width", "3"},
                           {"Laminations of Member Width", "TRUE"},
                           {"Laminations Not Edge Bonded", "TRUE"},
                           {"Wane", "Both sides"},
                           {"Fire Bearing Exposed", "TRUE"},
                           {"Unknown Bearing Length", "SectionList"},
                           {"Bearing Length Increment", "3"},
                           {"Outer Layer Orientation", "Perpendicular"},
                           {"Crosslam Nonstructural Vibration Increase", "TRUE"},
                           {"Fire Side B", "TRUE"},
                           {"Fire Side B2", "TRUE"},
                           {"Fire Side D", "TRUE"},
                           {"Fire Side D2", "TRUE"},
                           {"Fire Exposed Sides", "3"},
                           {"Fire Duration", "1"},
                           {"Fire Protection", "15.9 mm gypsum board"},
                           {"Fire Membrane", "Gypsum"},
                           {"Fire Membrane Plies", "2"},
                           {"Fire Membrane Thickness", "15.9"},
                           {"Fire Insulation", "Glass"},
                           {"Fire Lath", "Metal"},
                           {"Fire Plaster Finish", "Cement/Sand"},
                           {"Fire Exterior Wall", "TRUE"},
                           {"Fire Concrete Topping", "TRUE"},
                           {"Fire NonLoad Bearing Wall", "TRUE"},
                           {"Fire Wire Mesh", "TRUE"},
                           {"Fire Metal Lath Strips", "TRUE"},
                           {"Fire Resilient Metal Channel Spacing", "400"},
                           {"Wall Thickness From", "0.25"},
                           {"Wall Thickness To", "0.25"},
                           {"Mass From", "40"},
                           {"Mass To", "40"},
                           {"Ridge Location", "4"},
                           {"Ridge Height", "14"},
                           {"Strength", "350W"},
                           {"Shape", "W"},
                           {"Series", "A"},
                           {"Product", "B"},
                           // of beams
                           {"No of Spans", "2"},
                           {"Span Type", "Clear span"},
                           {"Cantilevers", "Left"},
                           {"Slope", "20"},
                           {"Pitch", "6"},
                           {"Oblique Angle", "30"},
                           {"Lateral Support Spacing Top", "96"},
                           {"Lateral Support Spacing Bottom", "96"},
                           {"Joist Spacing", "24"},
                           {"Subfloor", "OSB"},
                           {"Subfloor Thickness", "0.75"},
                           {"Subfloor Attachment", "Nailed"},
                           {"Subfloor Composite Action", "0.9"},
                           {"Topping", "Concrete"},
                           {"Topping Panel", "OSB"},
                           {"Topping Thickness", "2"},
                           {"Subfloor Panel Width", "3"},
                           {"Lateral Bracing", "FALSE"},
                           {"Gypsum Ceiling", "FALSE"},
                           {"Multi-span Fixity", "TRUE"},
                           {"End Notches At", "Bottom"},
                           {"End Notches Ends", "Both"},
                           {"Notches Depth", "2"},
                           {"Notch/Unsupported Length", "4"},
                           {"Tapered Notches", "TRUE"},
                           {"Other Notches", "TRUE"},
                           {"Assumed Floor", "TRUE"},
                           // of columns
                           {"Connection", "Bolted"},
                           {"End Condition Base", "Fixed"},
                           {"End Condition Top", "Free"},
                           {"Lateral Support Spacing In Width", "48"},
                           {"Lateral Support Spacing In Depth", "48"},
                           {"Ke-Width", "2"},
                           {"Ke-Depth", "2"},
                           {"Panel Length", "8"},
                           {"Stud Spacing", "12"},
                           {"Sheathed on Both Sides", "TRUE"}};
const Values loadingValues = {{"Load Combination Code", "ASCE7-16"},
                              {"Pattern Load Check", "FALSE"},
                              {"Self-Weight Automatically Included", "FALSE"},
                              {"Importance Category and Factor", "3"},
                              {"Live and Snow Loads Come From Exterior Surface", "1"},
                              {"Wind on Components and Cladding", "TRUE"},
                              {"ASCE 7 Edition", "2016"},
                              {"Live Loads Are Construction Loads", "TRUE"},
                              {"Roof Live Loads Are Construction Loads", "TRUE"},
                              {"Half Live Load in Combinations", "TRUE"},
                              {"Load Duration Factor Dead", "1.8"},
                              {"Load Duration Factor Live", "1.8"},
                              {"Load Duration Factor Snow", "1.8"},
                              {"Load Duration Factor Construction", "1.8"},
                              {"Load Duration Factor Wind", "1.8"},
                              {"Load Duration Factor Impact", "1.8"},
                              {"Add Concentrated Live Load", "TRUE"},
                              {"Moving Load Type", "Live Storage"},
                              {"Moving Load Width", "10"},
                              {"Moving Load Intensity", "3000"},
                              {"Area Load on Continuous Support", "TRUE"},
                              {"Continuous Joists Area Load Percentage", "150"},
                              {"Line and Area Loads over Design Span Only", "TRUE"},
                              {"Load Face Selection", "Depth"},
                              {"Eccentricity", "2"}};
const Values loadValues = {
    {"End Intensity of Load", "90"},     {"Start Location of Load", "2"},     {"End Location of Load", "5"},
    {"Located from Member End", "TRUE"}, {"Area Load Tributary Width", "40"}, {"Full Length", "TRUE"},
    {"Pattern Load Check", "FALSE"},     {"Exterior Surface", "TRUE"},        {"Eccentricity", "3"},
    {"Orientation", "In Plane End"}};
const Values supportValues = {{"Support Number", "7"},
                              {"Same as Wall Stud", "TRUE"},
                              {"Service Condition", "Wet"},
                              {"Incising Factor", "TRUE"},
                              {"Fire-Retardant Factor", "0.5"},
                              {"Bearing Length", "2"},
                              {"Bearing Width", "1"},
                              {"Lower Support", "1"},
                              {"Point Load Bearing Length", "1"},
                              {"Point Load Bearing Width", "1"},
                              {"Fasteners from Bottom", "2"},
                              {"Fasteners from Top", "2"},
                              {"Web Stiffeners", "1"},
                              {"Bearing at Support End", "TRUE"},
                              {"Laterally Supported at Support", "TRUE"},
                              {"Simpson Hanger Width", "3"},
                              {"Simpson Hanger Depth", "5"},
                              {"Simpson Hanger Style", "TOP"},
                              {"Simpson Hanger Model", "X"},
                              {"Simpson Hanger Fastener", "Y"},
                              {"Simpson Hanger Ledger", "TRUE"},
                              {"Simpson Hanger Nailer", "TRUE"},
                              {"Design Connection", "1"},
                              {"Includes Duration Factor", "1"},
                              {"Factored Total Or Unfactored Wood Capacity", "100"},
                              {"Steel Capacity", "100"},
                              {"Has Steel", "1"},
                              {"Short Term Capacity", "100"},
                              {"Standard Term Capacity", "100"},
                              {"Long Term Capacity", "100"}};

// Keys without a value above: the samples below have them, so the tests of results cover them, or they are names.
constexpr const char* Given[] = {
    "Type",       "Material", "Species",     "Grade",   "Strength",     "Width From",  "Width To",
    "Depth From", "Depth To", "Span Length", "Height",  "Distribution", "Name",        "BeamId",
    "Comb'n",     "Shape",    "Series",      "Product", "ColumnId",     "Description", "Start Intensity of Load"};

// Keys whose value above changes nothing on one of the samples, although the check that uses it is made.
const std::set<std::string> Unchanged = {
    "joist: Load Sharing",                     // the default
    "two spans: Laminations of Member Width",  // the default in Canada
    "two spans: Laminations Not Edge Bonded",  // only counts for loads on the side of the beam
    "stud: Load Sharing",
    "stud: Same as Wall Stud",
    "joist: Subfloor Attachment",
    "joist: Full Length",
    "column: Full Length",
    "stud: Full Length",
    "joist: Laterally Supported at Support",
    "two spans: No of Spans",
    "two spans: Lateral Bracing",  // FALSE, and the beam has none
    "two spans: Gypsum Ceiling",
    "joist: Pattern Load Check",  // matters for several spans
    "column: Pattern Load Check",
    "stud: Pattern Load Check",
    "joist: Multi-span Fixity",
    "column: Support Number",  // a column has only one
    "stud: Support Number",
    // These options belong to types of loads that the sample doesn't have.
    "joist: Roof Live Loads Are Construction Loads",
    "column: Roof Live Loads Are Construction Loads",
    "stud: Roof Live Loads Are Construction Loads",
    "stud: Total Deflection Factor",
    "two spans: Importance Category and Factor",
    "joist: Importance Category and Factor",
    "joist: Live and Snow Loads Come From Exterior Surface",
    "column: Live and Snow Loads Come From Exterior Surface",
    "stud: Live and Snow Loads Come From Exterior Surface",
    // Answers always name the US code, in Canada too.
    "two spans: Load Combination Code",
    "joist: Load Combination Code",
    "column: Load Combination Code",
    "stud: Load Combination Code",
};

struct Sample {
  const char *name, *kind;
  std::string view, support, loads;
};

class AllKeys : public WindowlessCountry {
 protected:
  // Designs the request. Returns its report without the time, or what was told or refused.
  std::pair<std::string, std::string> Describe(const std::string& text) {
    SaveTextFile(folder_ / "in.xml", text);
    MemberContent content = Read(TransferFile(folder_ / "in.xml"));
    std::string told = Told();
    if (!log_.IsEmpty()) return {"", told + TakeLog()};
    user_.asked.clear();
    const RunResults results = Design(content);
    TakeLog();
    user_.asked.clear();
    if (!results.member) return {"", told};
    static const std::regex time("[0-9]+:[0-9]+(:[0-9]+)?");
    return {std::regex_replace(
                RenderText(BuildMemberReport(ReportInput(*results.member, results.settings, results.kind))), time, ""),
            told};
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, AllKeys, testing::Values(REGION::USA, REGION::Canada));

TEST_P(AllKeys, HaveAnEffectOrAMessage) {
  const std::string wood =
      std::string("Material=Lumber-soft;Species=D.Fir-L;Grade=") + (IsCanada() ? "No.1/No.2" : "No.2");
  const std::string glulam =
      std::string("Material=Glulam;Species=") +
      (IsCanada() ? "D.Fir-L;Grade=24f-E;Width From=5.118" : "Western Species;Grade=24F-1.8E;Width From=5.125");
  const std::string beamLoads = XmlLoad("Live", "Full Uniform Area", 40, "Area Load Tributary Width=60") +
                                XmlLoad("Dead", "Full Uniform Line", 60) +
                                XmlLoad("Roof Live", "Full Uniform Line", 300);
  const std::string post = "Type=Beam;" + wood;
  const Sample samples[] = {
      {"two spans", "Beam", wood + ";Width From=3.5;Depth From=11.25;Span Length=12;Span Length=8", post, beamLoads},
      {"two spans", "Beam", glulam + ";Depth From=11.25;Span Length=12;Span Length=8", post, beamLoads},
      {"joist", "Beam", wood + ";Type=Joist;Width From=1.5;Depth From=9.25;Span Length=11", post,
       XmlLoad("Dead", "Full Uniform Area", 12) + XmlLoad("Live", "Full Uniform Area", 40)},
      {"column", "Column", wood + ";Width From=3.5;Depth From=5.5;Height=9", post,
       XmlLoad("Dead", "Axial", 1500) + XmlLoad("Live", "Axial", 2500) + XmlLoad("Wind", "Full Uniform Line", 20)},
      {"stud", "Column", wood + ";Type=WallStud;Width From=1.5;Depth From=5.5;Height=9", post,
       XmlLoad("Dead", "Axial", 400) + XmlLoad("Live", "Axial", 500) + XmlLoad("Wind", "Full Uniform Area", 20)}};
  for (const Sample& sample : samples) {
    const std::string kind = sample.kind;
    const auto write = [&](const std::string& view, const std::string& loading, const std::string& support,
                           const std::string& load) {
      std::string supports = XmlSupport(support + ";" + sample.support);
      if (kind == "Beam") supports += supports + (sample.view.ends_with("Length=8") ? supports : "");
      XmlRequest request{view + ";" + sample.view + supports, loading + ";" + sample.loads, kind};
      std::string text = request.ToText();
      if (!load.empty()) text.insert(text.find("<Load>") + 6, XmlFields(load));
      return text;
    };
    const auto [usual, nothing] = Describe(write("", "", "", ""));
    ASSERT_EQ(nothing, "");
    const auto tryAll = [&](const std::string& section, const Values& values, const auto& place) {
      for (const std::string& key : GetTransferKeys(section)) {
        const auto value = values.find(key);
        if (value == values.end()) {
          EXPECT_TRUE(std::ranges::count(Given, key)) << "add a value for the key " << section << ", " << key;
          continue;
        }
        const auto [report, told] = Describe(place(key + "=" + value->second));
        const bool known = Unchanged.contains(std::string(sample.name) + ": " + key);
        EXPECT_TRUE(known || report != usual || !told.empty())
            << section << ", " << key << " has no effect on the sample: " << sample.name;
      }
    };
    tryAll(kind + "View", viewValues, [&](const std::string& field) { return write(field, "", "", ""); });
    tryAll(kind + "Loading", loadingValues, [&](const std::string& field) { return write("", field, "", ""); });
    tryAll("Support", supportValues, [&](const std::string& field) { return write("", "", field, ""); });
    tryAll("Load", loadValues, [&](const std::string& field) { return write("", "", "", field); });
  }
}

}  // namespace
