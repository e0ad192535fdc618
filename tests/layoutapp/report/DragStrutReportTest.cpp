// Checks the forces along shear lines in the report.
#include <gtest/gtest.h>

#include "common/units/UnitConversion.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

// The strut has its greatest compression under wind, and its greatest tension in an earthquake.
TEST(DragStrutReport, ShowsGoverningTensionAndCompression) {
  const Country country(REGION::USA);
  ReportHouse house;
  house.GenerateWind();
  house.AddQuake(100);
  house.Design();
  auto design = std::make_shared<BuildingDesignResults>(*house.results.design);
  ASSERT_FALSE(design->dragStruts.empty());
  design->dragStruts.resize(1);
  DragStrutResult& strut = design->dragStruts.front();
  const auto set = [&](DesignRow row, float pounds, float ofLine) {
    strut.force[static_cast<size_t>(row)] = ToInternalForce(pounds, Imperial, Scale::Pound);
    strut.lineForce[static_cast<size_t>(row)] = ToInternalForce(ofLine, Imperial, Scale::Pound);
  };
  set(DesignRow::WindSide1, -1120, 2100);
  set(DesignRow::WindSide0, 230, 2200);
  set(DesignRow::SeismicSide1, -1108, 2300);
  set(DesignRow::SeismicSide0, 991, 2050);
  house.results.design = design;

  ReportChoice choice;
  auto& shown = choice.settings.loadDisplay.options[LoadDisplay::Results];
  shown[LoadOption::Wind] = shown[LoadOption::Seismic] = false;
  shown[LoadOption::Governing] = shown[LoadOption::DragStruts] = true;
  shown[LoadOption::FlexibleDiaphragm] = shown[LoadOption::RigidDiaphragm] = true;
  std::string text;
  for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)))
    if (section.title.starts_with("Drag Strut")) text += Describe(section);
  for (const char* expected : {"| W,S |", "| -1.120 | 0.991", "| S,W |", "| 2.300 | 2.200"})
    EXPECT_NE(text.find(expected), std::string::npos) << expected << "\n" << text;
}

// An L-shaped house needs a drag strut through its roof, from the inner corner on.
// Force transfer around openings needs straps.
TEST(DragStrutReport, ListsDragStrutsAndStrapsOnTheFirstPage) {
  const Country country(REGION::USA);
  ReportHouse house;
  house.GenerateWind();
  house.Design();
  struct Case {
    int opening;
    float strut, strap;
    const char* told;
  };
  for (const Case& each : {Case{-1, 2000, 0, "chords and drag struts (collectors) (up to 2.000 kips, ASD)"},
                           {-1, 400, 0, nullptr},
                           {0, 2000, 0, nullptr},
                           {0, 2000, 1300, "force transfer (up to 1.300 kips, ASD)"}}) {
    auto design = std::make_shared<BuildingDesignResults>(*house.results.design);
    design->dragStruts = {{.level = 1, .line = 0, .wall = 0, .opening = each.opening, .edge = WEndSide::Near}};
    design->dragStruts[0].force[0] = -ToInternalForce(each.strut, Imperial, Scale::Pound);
    design->dragStruts[0].strap[0] = ToInternalForce(each.strap, Imperial, Scale::Pound);
    house.results.design = design;
    const std::string text = house.WriteText(), page = text.substr(0, text.find("Design Settings"));
    EXPECT_NE(page.find(each.told ? each.told : "foundation"), std::string::npos) << page;
    if (!each.told) EXPECT_EQ(page.find("(up to"), std::string::npos) << page;
  }
}

// The diaphragm force Fpx follows from the weight of the floors, which entered seismic loads don't show.
TEST(DragStrutReport, AsksForTheDiaphragmForceOfEnteredLoads) {
  const Country country(REGION::USA);
  for (const bool generates : {false, true})
    for (const bool enters : {false, true}) {
      if (!generates && !enters) continue;
      SCOPED_TRACE(testing::Message() << generates << enters);
      ReportHouse house;
      WSeismicData& site = house.content.structure.site.seismic;
      site.acceleration[0] = site.acceleration[2] = 0.75f;
      if (generates) house.GenerateAll();
      if (enters) house.AddQuake(100);
      house.Design();
      ReportChoice choice;
      choice.settings.design = house.settings;
      auto& shown = choice.settings.loadDisplay.options[LoadDisplay::Results];
      shown[LoadOption::Seismic] = shown[LoadOption::DragStruts] = shown[LoadOption::FlexibleDiaphragm] = true;
      std::string text;
      for (const DocumentSection& section :
           BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)))
        text += Describe(section);
      for (const auto& [words, expected] :
           {std::pair("greater of the design shearline force and the diaphragm force Fpx", generates),
            {"Fpx does not include the seismic loads that you entered", generates && enters},
            {"calculate the diaphragm force Fpx by hand", !generates}})
        EXPECT_EQ(text.find(words) != std::string::npos, expected) << words;
    }
}

// Canada: hospitals are designed for two earthquakes, and the stronger one decides about drag struts. Wherever the
// report shows drag strut forces of the weaker earthquake, it refers to those of the stronger one.
TEST(DragStrutReport, RefersToTheStrongerEarthquake) {
  const Country country(REGION::Canada);
  ReportHouse house;
  house.GenerateWind();
  house.AddQuake(100);
  house.content.structure.site.general.importance = Importance::PostDisaster;
  for (const SeismicRun earthquake : {SeismicRun::Design, SeismicRun::Frequent}) {
    house.content.structure.generation.earthquake = earthquake;
    house.Design();
    for (const LoadOption pass : {LoadOption::Wind, LoadOption::Seismic, LoadOption::Governing}) {
      ReportChoice choice;
      auto& shown = choice.settings.loadDisplay.options[LoadDisplay::Results];
      shown[LoadOption::Wind] = shown[LoadOption::Seismic] = shown[LoadOption::Governing] = false;
      shown[pass] = shown[LoadOption::DragStruts] = shown[LoadOption::FlexibleDiaphragm] = true;
      std::string text;
      for (const DocumentSection& section :
           BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)))
        if (section.title.starts_with("Drag Strut")) text += Describe(section);
      const bool tells = text.find("seismic forces on drag struts, see the report") != std::string::npos;
      EXPECT_EQ(tells, earthquake == SeismicRun::Frequent && pass != LoadOption::Wind)
          << static_cast<int>(pass) << text;
      EXPECT_EQ(text.find("--->") == std::string::npos, tells && pass == LoadOption::Seismic)
          << static_cast<int>(pass) << text;
    }
  }
}

}  // namespace
