// Checks tables, texts and page breaks in the report on a building.
#include <gtest/gtest.h>

#include "building/generation/GenerateLoads.h"
#include "building/site/SeismicSystems.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/report/BuildingReport.h"
#include "tests/building/House.h"

namespace {

std::string WriteReport(UNIT_SYSTEM display) {
  LayoutContent content;
  content.structure = MakeHouse();
  ReportChoice choice;
  choice.settings.format.UnitSystem = display;
  const SetRevert system(DisplayUnitSystem, display);
  return Describe(BuildBuildingReport(BuildingReportInput(content, {}, choice)));
}

}  // namespace

// The top of the foundation is at 2 ft. Each floor is 10 in thick, and the walls are 8 ft high.
TEST(BuildingReport, ListsTheLevelsFromTheTop) {
  const RegionScope usa(REGION::USA);
  EXPECT_NE(WriteReport(Imperial).find("== Story Information\n"
                                       "# Hold-down\n"
                                       "# Story | Floor/Ceiling | Wall | Length subject to | Bolt\n"
                                       "# Elev [ft] | Depth [in] | Height [ft] | shrinkage [in] | length [in]\n"
                                       "Ceiling | 19.67 | 0.0\n"
                                       "Level 2 | 11.67 | 10.0 | 8.00 | 13.750 | 14.500\n"
                                       "Level 1 | 2.83 | 10.0 | 8.00 | 13.750 | 14.500\n"
                                       "Foundation | 2.00\n"),
            std::string::npos);
  EXPECT_NE(WriteReport(Metric).find("# Elev [m] | Depth [mm] | Height [m] | shrinkage [mm] | length [mm]\n"
                                     "Ceiling | 5.99 | 0\n"
                                     "Level 2 | 3.56 | 254 | 2.44 | 349.3 | 368.3\n"),
            std::string::npos);
}

// If the setting PrintToFit is on and the font is larger than 10 points, each part of the report begins on a new page.
TEST(BuildingReport, GroupsBeginNewPagesIfLettersAreLarge) {
  const RegionScope usa(REGION::USA);
  LayoutContent content;
  content.structure = MakeHouse();
  const auto count = [&](bool toFit, int points) {
    ReportChoice choice;
    choice.settings.format.PrintToFit = toFit;
    choice.settings.format.FontSizes[WFormatSettings::Results][WFormatSettings::Printer] = points;
    return std::ranges::count(BuildBuildingReport(BuildingReportInput(content, {}, choice)), true,
                              &DocumentSection::onNewPage);
  };
  EXPECT_EQ(count(true, 10), 0);
  EXPECT_EQ(count(false, 11), 0);
  EXPECT_EQ(count(true, 11), 2) << "before the structure and its loads";
}

// --- Tests of the section about the site ---

std::string WriteSection(const char* title, const LayoutContent& content, const LayoutSettings& settings = {}) {
  const ReportChoice choice{.settings = settings};
  for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(content, {}, choice)))
    if (section.title == title) return Describe(section);
  return {};
}

// The eccentricity for wind that blows from north to south, or from south to north, is listed under N-S.
TEST(BuildingReport, ListsSiteValuesByDirection) {
  const RegionScope usa(REGION::USA);
  LayoutContent content;
  content.structure = MakeHouse();
  content.structure.site.wind.eccentricityRatio = {0.05f, 0.1f};
  content.structure.site.seismic.R = {6.5f, 2};
  content.structure.site.seismic.periodByProgram = false;
  content.structure.site.seismic.period = {0.25f, 0};
  const std::string windAlone = WriteSection("Site Information", content);
  EXPECT_NE(windAlone.find("Case 2 | Not needed up to 2 stories"), std::string::npos) << windAlone;
  EXPECT_NE(windAlone.find("Response Factor R | - | -"), std::string::npos) << windAlone;
  content.structure.loads.AddNew()->SetLoadType(WLoadType::Seismic);
  const std::string both = WriteSection("Site Information", content);
  EXPECT_NE(both.find("Response Factor R | 2.00 | 6.50"), std::string::npos) << both;
  // The user has entered a period of 0.25 s for one direction only. For the other direction, the program calculates
  // 0.02 x 22^0.75 = 0.203 s from the height of 22 ft. The report shows both periods even before the first design.
  EXPECT_NE(both.find("T Used | 0.203s | 0.250s"), std::string::npos) << both;
  content.structure.storeys.resize(4);
  const std::string higher = WriteSection("Site Information", content);
  EXPECT_NE(higher.find("Eccentricity (%) | 10 | 5 | "), std::string::npos) << higher;
}

// The user changes the site after the wind loads were generated. The report still shows the design
// wind speed of these loads, but the new wind speed for serviceability. It shows the new seismic
// data only if the seismic loads were entered.
TEST(BuildingReport, ShowsTheSiteDataOfLoadsAndDesign) {
  const RegionScope usa(REGION::USA);
  LayoutContent content;
  content.structure = MakeHouse();
  WBuildingSite& site = content.structure.site;
  content.structure.generation.site = site;
  content.structure.generation.lateralCode = 0;
  const auto add = [&](WLoadType type, WLoadOrigin origin) {
    content.structure.loads.Add(std::make_unique<WLoad>(origin))->SetLoadType(type);
  };
  add(WLoadType::WindShear, WLoadOrigin::Generated);
  add(WLoadType::Seismic, WLoadOrigin::Entered);
  site.wind.serviceSpeed *= 0.8f;
  EXPECT_NE(WriteSection("Site Information", content).find("Serviceability Wind Speed | 80 mph"), std::string::npos)
      << WriteSection("Site Information", content);
  const auto shows = [&](const char* factors) {
    return WriteSection("Site Information", content).find(factors) != std::string::npos;
  };
  site.wind.speed *= 0.5f;
  EXPECT_TRUE(shows("Design Wind Speed | 130 mph"));
  EXPECT_TRUE(shows("Serviceability Wind Speed | 80 mph"));
  site.seismic.R = {6.5f, 6.5f};
  content.structure.generation.designCode = 2014;
  for (const WLoadOrigin origin : {WLoadOrigin::Entered, WLoadOrigin::Generated}) {
    add(WLoadType::Seismic, origin);
    for (const int code : {0, -1}) {  // 0: the US code; -1: unknown, as in older files
      content.structure.generation.lateralCode = code;
      EXPECT_EQ(shows("Response Factor R | 6.50 | 6.50"), origin == WLoadOrigin::Entered) << code;
    }
  }
}

TEST(BuildingReport, ShowsSiteDataOfTheNbcEdition) {
  const RegionScope canada(REGION::Canada);
  LayoutContent content;
  content.structure = MakeHouse();
  const auto write = [&](int edition) {
    LayoutSettings settings;
    settings.design.nbcEdition = edition;
    return WriteSection("Site Information", content, settings);
  };
  EXPECT_NE(write(2020).find("Seismic Category:"), std::string::npos);
  EXPECT_NE(write(2015).find("PGA:"), std::string::npos);
  EXPECT_NE(write(2015).find("F (T):"), std::string::npos);
  EXPECT_EQ(write(2010).find("PGA:"), std::string::npos);
  EXPECT_NE(write(2010).find("T = | 0.2 | 0.5 | 1.0 | 2.0\n"), std::string::npos) << write(2010);
}

// Pavrel only generates loads, also for structures that others design. So its report
// names the structural system and its factors.
TEST(BuildingReport, OfPavrelDescribesTheStructure) {
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  LayoutSettings settings;
  {
    const RegionScope canada(REGION::Canada);
    LayoutContent content;
    content.structure = MakeHouse();
    content.structure.loads.AddNew()->SetLoadType(WLoadType::Seismic);
    settings.design = {};
    WSeismicData& data = content.structure.site.seismic = {};
    data.acceleration = {1.15f, 1.2f, 0.85f, 0.5f, 0.15f};
    data.material = CanadianSystem::Steel;
    data.structuralSystem.fill(CanadianSystem::BracedFrames);
    data.systemRow = 4;
    const std::string site = WriteSection("Site Information", content, settings);
    EXPECT_NE(site.find("\nStructure: | Braced frames\n"), std::string::npos) << site;
    EXPECT_NE(site.find("\nHeight Limit: | 20 m\n"), std::string::npos) << site;
    EXPECT_NE(WriteSection("Design Settings", content, settings).find("\nP-delta effects: | Yes\n"), std::string::npos);
  }
  const RegionScope usa(REGION::USA);
  LayoutContent content;
  content.structure = MakeHouse();
  content.structure.loads.AddNew()->SetLoadType(WLoadType::Seismic);
  content.structure.site.seismic.sourceDistance = 3 * 63360;
  settings.design = {};
  settings.design.SetCode(LateralCode::UBC);
  const std::string site = WriteSection("Site Information", content, settings);
  EXPECT_NE(site.find("Type: | A | Distance: | 3.0 mi"), std::string::npos) << site;
}

// Walls may pass only because the forces of flexible diaphragms were left out.
TEST(DesignSettingsReport, NamesTheDiaphragmsIfOneKindIsLeftOut) {
  const RegionScope canada(REGION::Canada);
  LayoutContent content;
  content.structure = MakeHouse();
  const auto tells = [&](const char* diaphragms) {
    return WriteSection("Design Settings", content, {}).find(diaphragms) != std::string::npos;
  };
  EXPECT_FALSE(tells("Diaphragms are designed as:"));
  content.structure.flexibleAnalysis = false;
  EXPECT_TRUE(tells("Diaphragms are designed as: | Rigid only"));
}

// Only the general method for wind loads has a dynamic procedure. With the other
// method, choosing that procedure has no effect.
TEST(BuildingReport, NamesTheProcedureOfTheWindLoads) {
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  const RegionScope canada(REGION::Canada);
  LayoutSettings settings;
  settings.design.dynamicWind = true;
  for (const auto& [method, procedure] :
       {std::pair(WWindMethod::General, "Dynamic Procedure"), {WWindMethod::LowRise, "Static Procedure"}}) {
    settings.design.windMethod = method;
    LayoutContent content;
    content.structure = MakeHouse();
    content.structure.loads = {};
    content.structure.site.wind.pressure = 0.5f;
    WProgress progress;
    GenerationInput input;
    input.settings.design = settings.design;
    const LoadGenerationResult made = GenerateLoads(content.structure, input, progress);
    ASSERT_TRUE(made.structure && made.structure->loads.HasLoadType(WLoadType::WindShear));
    content.structure = *made.structure;
    const std::string site = WriteSection("Site Information", content, settings);
    EXPECT_NE(site.find(procedure), std::string::npos) << site;
  }
}

// The pages of Pavrel's report have no header with the name of the file, so the report begins with it.
TEST(BuildingReport, OfPavrelBeginsWithTheFileName) {
  const RegionScope usa(REGION::USA);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  LayoutContent content;
  content.structure = MakeHouse();
  const ReportChoice choice{.path = "/houses/lake.qswu"};
  const std::string report = Describe(BuildBuildingReport(BuildingReportInput(content, {}, choice)));
  EXPECT_LT(report.find("\nlake.qswu | "), report.find("== "));
}

// --- Tests of the warning that a wooden building has too many storeys ---

struct TopStorey {
  float length, width;  // ft, of a block with seven storeys; the block next to it is 40 x 50 ft and has six
  bool statement, warning;
};
constexpr TopStorey TopStoreys[] = {
    {10, 15, false, false}, {10, 42, true, false}, {40, 100, true, true}, {40, 40, true, false}};

TEST(BuildingReport, WarnsOfASeventhStoreyUnlessItIsAPenthouse) {
  constexpr float Foot = 12;
  const RegionScope usa(REGION::USA);
  for (const TopStorey& top : TopStoreys) {
    LayoutContent content;
    WStructure& structure = content.structure;
    const StoreyDefaults storey{96, 10, 13.75f};
    ResetStoreys(structure, storey);
    structure.blocks.AddNewBlock({0, 0}, {40 * Foot, 50 * Foot}, structure.storeys, 1, {});
    structure.blocks.AddNewBlock({40 * Foot, 0}, {(40 + top.length) * Foot, top.width * Foot}, structure.storeys, 1,
                                 {});
    SetLevelCount(structure, 0, 6, storey);
    SetLevelCount(structure, 1, 7, storey);
    ASSERT_EQ(structure.GetLevelCount(), 7);
    const std::string text = WriteSection("Story Information", content);
    EXPECT_EQ(text.find("beyond the limit of 6 stories") != std::string::npos, top.statement) << top.length;
    EXPECT_EQ(text.find("too large to be an equipment") != std::string::npos, top.warning) << top.length;
    LayoutContent roofless = content;
    roofless.structure.blocks.DeleteAt(1);
    EXPECT_NE(WriteSection("Story Information", roofless).find("beyond the limit of 6 stories"), std::string::npos);
    SetLevelCount(structure, 1, 8, storey);  // an eighth storey is no penthouse, whatever its size
    const std::string higher = WriteSection("Story Information", content);
    EXPECT_NE(higher.find("by IBC Table 504.4.\n"), std::string::npos) << higher;
    EXPECT_EQ(higher.find("penthouse"), std::string::npos) << higher;
  }
}

// A basement isn't a storey above grade, so seven levels are six storeys. Only
// the program for braced walls has basements.
TEST(BuildingReport, DoesNotCountABasementAsStorey) {
  const RegionScope canada(REGION::Canada);
  const SetRevert program(RunningProgram, ProgramId::Strutwell);
  LayoutContent content;
  WStructure& structure = content.structure;
  const StoreyDefaults storey{2440, 254, 350};
  ResetStoreys(structure, storey);
  structure.blocks.AddNewBlock({0, 0}, {12000, 15000}, structure.storeys, 1, {});
  SetLevelCount(structure, 0, 7, storey);
  EXPECT_NE(WriteSection("Storey Information", content).find("beyond the 6-storey limit"), std::string::npos);
  structure.bracingOption = 1;
  const std::string text = WriteSection("Storey Information", content);
  EXPECT_EQ(text.find("beyond the 6-storey limit"), std::string::npos) << text;
  EXPECT_NE(text.find("\nBasement | "), std::string::npos) << text;
  EXPECT_NE(text.find("Level 2 is the first storey"), std::string::npos) << text;
}

TEST(BuildingReport, NamesTheCompanyBesideTheProject) {
  const RegionScope usa(REGION::USA);
  LayoutContent content;
  content.structure = MakeHouse();
  LayoutSettings settings;
  settings.company.Name = "Elm & Sons";
  settings.company.Phone = "555 0100";
  settings.project.Lines[2] = "Lake house";
  EXPECT_EQ(WriteSection("Company and Project", content, settings),
            "== Company and Project\n# Company | Project\nElm & Sons | Lake house\n555 0100\n");
}
