// Checks the loads that the report lists, and what a design says about them.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "building/lateral/FindingCode.h"
#include "common/edition/Program.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/report/BuildingNotes.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/Verdict.h"
#include "tests/building/SmallBuilding.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

std::vector<std::vector<std::string>> GetWindRows(const ReportHouse& house) {
  std::vector<std::vector<std::string>> rows;
  for (const DocumentSection& section : house.Write())
    if (section.title == "Wind Loads")
      for (const ReportBlock& block : section.blocks)
        if (const auto* table = std::get_if<ReportTable>(&block)) {
          // Numbers of two columns. The table has no column for corners if no load acts there.
          constexpr int Corner = 3, Surface = 6;
          int without = 0;
          for (const TableRow& row : table->rows)
            for (const TableCell& cell : row.cells)
              if (cell.text == "Surf") without = Surface - cell.column;
          for (const TableRow& row : table->rows)
            if (row.kind == TableRow::Kind::Body && !row.cells.empty()) {
              rows.emplace_back(13);
              for (const TableCell& cell : row.cells)
                rows.back().at(static_cast<size_t>(cell.column + (cell.column >= Corner ? without : 0))) = cell.text;
            }
        }
  return rows;
}

// Returns the number of wind loads that a row of the table stands for. One row may list the loads of several faces,
// load cases and wind corners, and those of windward and leeward surfaces.
int CountLoads(const std::vector<std::string>& row) {
  const auto texts = [](const std::string& cell) { return 1 + std::ranges::count(cell, ','); };
  const bool bothSurfaces = row.at(6) == "Both";
  return static_cast<int>(texts(row.at(1)) * texts(row.at(4)) * (row.at(3) == "All" ? 2 : 1)) * (bothSurfaces ? 2 : 1);
}

}  // namespace

// Loads on opposite faces may share a row of the table, but no load may be missing or listed twice.
TEST(LoadReport, ListsEachWindLoadOnce) {
  const Country usa(REGION::USA);
  for (const WWindMethod method : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
    ReportHouse house;
    house.settings.windMethod = method;
    house.GenerateWind();
    const WLoadArray& loads = house.content.structure.loads;
    const auto isListed = [](const WLoad* load) {
      return load->GetLoadType() == WLoadType::WindShear && load->GetForceKind() != WForceKind::LineForce;
    };
    const auto made = std::count_if(loads.begin(), loads.end(), isListed);
    const auto rows = GetWindRows(house);
    int listed = 0;
    for (const std::vector<std::string>& row : rows) listed += CountLoads(row);
    EXPECT_EQ(listed, made);
    EXPECT_LT(std::ssize(rows), 0.6 * made);
  }
}

// Equal loads that were entered twice act twice.
TEST(LoadReport, ListsEqualLoadsOfOneFaceSeparately) {
  const Country usa(REGION::USA);
  ReportHouse house;
  const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
  for (int i = 0; i < 2; ++i)
    AddFaceLoad(house.content.structure, {.type = WLoadType::WindShear,
                                          .face = WFaceIndex::South,
                                          .end = ToInternalLength(30, Imperial, Scale::Foot),
                                          .atStart = load,
                                          .atEnd = load});
  EXPECT_EQ(GetWindRows(house).size(), 2u);
}

// A force that the user enters on a shear line gets no load factor, and a rigid diaphragm distributes
// it to all lines. The report has to say so.
TEST(LoadReport, SaysHowForcesOnShearLinesCount) {
  const Country canada(REGION::Canada);
  for (const bool entered : {false, true})
    for (const bool rigid : {false, true}) {
      ReportHouse house;
      house.content.structure.rigidAnalysis = rigid;
      if (entered) AddLineForce(house.content.structure, WLoadType::WindShear, WLineOrientation::ConstantY, 0, 9000);
      house.Design();
      const std::string text = house.WriteText();
      EXPECT_EQ(text.find("Wind forces that you enter on shear lines are assumed to be factored") != std::string::npos,
                entered);
      EXPECT_EQ(text.find("distributed to all lines of the level by rigidity") != std::string::npos, entered && rigid);
    }
}

// The report has to warn if the wind method doesn't apply to the building, both before and after a design.
TEST(LoadReport, WarnsIfTheWindMethodDoesNotFitTheBuilding) {
  const Country canada(REGION::Canada);
  const TolvaneTexts texts;
  ReportHouse house;
  house.GenerateWind();
  for (const bool designed : {false, true}) {
    if (designed) house.Design();
    const std::string text = house.WriteText();
    EXPECT_NE(text.find("has values for flat roofs only"), std::string::npos) << designed;
  }
}

// Factors for a measured site class give lower forces, but few small buildings have a soil report. Without one, seismic
// forces are up to a fifth greater on soil, and up to a ninth on rock (ASCE 7 table 11.4-1, 11.4.3 and 11.4.4).
TEST(LoadReport, WarnsIfSoilCountsAsMeasured) {
  const Country usa(REGION::USA);
  const TolvaneTexts texts;
  struct Case {
    SiteClass siteClass;
    bool assumed;
    float Fa;
    const char* told;
  };
  constexpr const char *soil = "a soil report gives site class D", *rock = "rock whose shear wave velocity";
  for (const Case& each : {Case{SiteClass::D, false, 1.0f, soil},
                           {SiteClass::D, true, 1.2f, nullptr},
                           {SiteClass::B, false, 0.9f, rock},
                           {SiteClass::B, true, 1.0f, nullptr},
                           {SiteClass::C, false, 1.2f, nullptr}}) {
    ReportHouse house;
    WSeismicData& site = house.content.structure.site.seismic;
    site.acceleration[0] = 1.5f;
    site.siteClass = each.siteClass;
    (each.siteClass == SiteClass::B ? site.classBOption : site.classDOption) = each.assumed;
    site.Fa = each.Fa;
    house.GenerateAll();
    house.Design();
    const std::string text = house.WriteText();
    for (const char* sentence : {soil, rock})
      EXPECT_EQ(text.find(sentence) != std::string::npos, sentence == each.told)
          << static_cast<int>(each.siteClass) << each.assumed;
  }
}

// The report warns if the entered Fv is less than the 2.2 that ASCE 7 requires here. If it is 2.2, the report warns of
// soft soil, for which ASCE 7 increases the forces at periods above the corner period Ts. The period of the house is
// 0.2 s. Ts is 0.15 s if Ss is 3 g, and 0.49 s if Ss is 0.75 g.
TEST(LoadReport, WarnsIfFvNeedsAStudyOfTheSite) {
  const Country usa(REGION::USA);
  const TolvaneTexts texts;
  struct Case {
    float Fv, Ss;
    bool isLow, isSoft;
  };
  for (const Case& each : {Case{1.5f, 0.75f, true, false}, Case{2.2f, 0.75f, false, false}, Case{2.2f, 3, false, true},
                           Case{2.5f, 3, false, false}}) {
    ReportHouse house;
    WSeismicData& site = house.content.structure.site.seismic;
    site.enteredFv = true;
    site.Fv = each.Fv;
    site.acceleration[0] = each.Ss;
    site.acceleration[2] = 0.2f;
    site.periodByProgram = false;
    site.period = {2, 2};  // the period counts only up to Cu Ta, about 0.2 s
    house.GenerateAll();
    house.Design();
    const std::string text = house.WriteText();
    EXPECT_EQ(text.find("only with a ground motion analysis") != std::string::npos, each.isLow) << each.Fv;
    EXPECT_EQ(text.find("You entered Fv for soft soil") != std::string::npos, each.isSoft) << each.Fv;
  }
}

// Wind on parapets may be more than the wind on the storey below. The program generates none, so the
// report says that the user has to enter it.
TEST(LoadReport, WarnsThatParapetsHaveNoWindLoads) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    const TolvaneTexts texts;
    for (const bool flat : {false, true}) {
      ReportHouse house(DrawPlainHouse());
      house.content.structure.blocks[0]->SetFlatRoof(flat);
      house.GenerateWind();
      house.Design();
      EXPECT_EQ(std::ranges::count(house.results.design->findings, FindingCode::ParapetsLeftOut, &RunFinding::code),
                flat);
    }
  }
}

// Since NBC 2020, wind on a part of the building, which causes torsion, is a load case. By earlier editions, the
// report warns that this case is missing. It doesn't warn if flexible diaphragms are designed too, since each line
// then gets as much force as from partial wind.
TEST(LoadReport, WarnsThatPartialWindIsMissing) {
  const Country canada(REGION::Canada);
  struct Case {
    int edition;
    WWindMethod method;
    bool flexible, told;
  };
  using enum WWindMethod;
  for (const Case& each : {Case{2015, General, false, true}, Case{2015, General, true, false},
                           Case{2015, LowRise, false, false}, Case{2020, General, false, false}}) {
    SCOPED_TRACE(each.edition);
    ReportHouse house(DrawPlainHouse());
    house.settings.nbcEdition = each.edition;
    house.settings.windMethod = each.method;
    house.content.structure.flexibleAnalysis = each.flexible;
    house.GenerateWind();
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    EXPECT_EQ(std::ranges::count(findings, FindingCode::PartialWindLeftOut, &RunFinding::code), each.told);
  }
}

// A machine shed that is open on one side gets up to half as much wind again as a closed one, so the report warns.
// Entered wind loads end the warning only if they can be for these openings: wind on a parapet of the next side can't.
TEST(LoadReport, WarnsOfWindThroughLargeOpenings) {
  enum : int { Enclosed, PartiallyEnclosed, OftenOpen };
  // In Canada, this is the second category: buildings whose doors stay closed in storms.
  constexpr int closed = PartiallyEnclosed;
  enum class Entered { Nothing, OnOpenSide, Relief, OnNextSide, ForceFromOpenSide, ForceFromNextSide };
  using enum Entered;
  struct Case {
    REGION region;
    int openings;
    // Size in feet of an opening in a wall of 40 x 8 ft. 0: the wall has no opening, and is no shear wall.
    float width, height;
    Entered entered;
    bool told;
  };
  constexpr REGION Canada = REGION::Canada, USA = REGION::USA;
  for (const Case& each :
       {Case{Canada, OftenOpen, 20, 7, Nothing, true}, Case{Canada, OftenOpen, 3, 7, Nothing, false},
        Case{Canada, closed, 20, 7, Nothing, false}, Case{Canada, OftenOpen, 20, 7, OnOpenSide, false},
        Case{Canada, OftenOpen, 20, 7, Relief, true}, Case{Canada, OftenOpen, 20, 7, OnNextSide, true},
        Case{Canada, OftenOpen, 20, 7, ForceFromOpenSide, false},
        Case{Canada, OftenOpen, 20, 7, ForceFromNextSide, true}, Case{Canada, OftenOpen, 0, 0, Nothing, true},
        Case{Canada, closed, 0, 0, Nothing, false}, Case{USA, PartiallyEnclosed, 38, 7.5f, Nothing, true},
        Case{USA, PartiallyEnclosed, 38, 7.5f, OnOpenSide, false},
        Case{USA, PartiallyEnclosed, 38, 7.5f, OnNextSide, true},
        Case{USA, PartiallyEnclosed, 33, 7, Nothing, false},  // doors of a garage
        Case{USA, Enclosed, 38, 7.5f, Nothing, false}}) {
    SCOPED_TRACE(Format("%d %d %g %d", static_cast<int>(each.region), each.openings, each.width,
                        static_cast<int>(each.entered)));
    const Country country(each.region);
    const TolvaneTexts texts;
    ReportHouse house(DrawPlainHouse());
    WStructure& structure = house.content.structure;
    structure.site.wind.openings = each.openings;
    structure.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
    structure.generation.enclosureClassified = true;
    const Side open = structure.walls[0]->GetStoreyWallIndex();
    for (WShearWall* wall : structure.walls) {
      if (wall->GetStoreyWallIndex() != open) continue;
      const auto at = [&](float feet, float height) {
        WPoint place = wall->GetBaseLine().GetPointAtPlanDistance(ToInternalLength(feet, Imperial, Scale::Foot));
        place.z = wall->GetBaseElevation() + ToInternalLength(height, Imperial, Scale::Foot);
        return place;
      };
      if (each.width <= 0)
        wall->type = WallType::NotShearWall;
      else
        ASSERT_TRUE(wall->AddOpening(at(1, each.height), at(1 + each.width, 0), {WOpeningSide(1), WOpeningSide(1)}));
    }
    house.GenerateWind();
    structure.site.wind.openings = each.openings;  // replaces the category that follows from the drawn openings
    const bool onNext = each.entered == OnNextSide || each.entered == ForceFromNextSide;
    if (each.entered == ForceFromOpenSide || each.entered == ForceFromNextSide) {
      const bool alongX = (Axis(open) == 0) == onNext;  // the force acts at right angles to the side
      AddLineForce(structure, WLoadType::WindShear, alongX ? WLineOrientation::ConstantY : WLineOrientation::ConstantX,
                   0, 1000);
    } else if (each.entered != Nothing) {
      const float load = each.entered == Relief ? -1.0f : 1.0f;
      AddFaceLoad(structure, {.type = WLoadType::WindShear,
                              .face = onNext ? Next(open) : open,
                              .end = 1000,
                              .atStart = load,
                              .atEnd = load,
                              .side = WWindSide::Side1});
    }
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    const FindingDetail detail = each.region == Canada ? FindingDetail::OpenInStorms : FindingDetail::OpenSide;
    const auto found = std::ranges::find(findings, detail, &RunFinding::detail);
    ASSERT_EQ(found != findings.end(), each.told);
    if (!each.told) continue;
    // The additional wind is the internal pressure less the suction on a leeward wall. Canada: the coefficients 0.7
    // x 2 and 1.0, times 0.9 for open terrain and the wind pressure of 0.45 kPa. US: the coefficients 0.55 and
    // 0.425, times the velocity pressure of 27 psf.
    const float more = each.region == Canada ? Kilopascals(0.45f * 0.9f * 0.4f) : Psf(3.37f);
    EXPECT_NEAR(found->values[0], more, 0.01f * more);
  }
}

// The wind speed has to be from the present map, and from the one for the importance of the building. A fire station
// that was copied from a house has the speed for houses.
TEST(LoadReport, WarnsOfAWindSpeedFromAnotherMap) {
  const TolvaneTexts texts;
  struct Case {
    REGION region;
    Importance importance;
    float speed;
    bool ofCategory, ofToday;
  };
  for (const Case& each :
       {Case{REGION::USA, Importance::Normal, 92, false, false}, Case{REGION::USA, Importance::Normal, 90, false, true},
        Case{REGION::USA, Importance::Low, 90, false, false}, Case{REGION::USA, Importance::High, 115, true, false},
        Case{REGION::USA, Importance::PostDisaster, 90, true, true},
        Case{REGION::Canada, Importance::PostDisaster, 90, false, false}}) {  // Canada has wind pressures, not speeds
    SCOPED_TRACE(each.speed);
    const Country country(each.region);
    ReportHouse house(DrawPlainHouse());
    house.content.structure.site.general.importance = each.importance;
    house.content.structure.site.wind.speed = ToInternalLength(each.speed, Imperial, Scale::Mile) / 3600;
    house.GenerateWind();
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    EXPECT_EQ(std::ranges::count(findings, FindingCode::WindSpeedOfCategory, &RunFinding::code), each.ofCategory);
    EXPECT_EQ(std::ranges::count(findings, FindingCode::WindSpeedOfOlderCode, &RunFinding::code), each.ofToday);
  }
}

// The report warns of spectral accelerations from NBC 2015, which a user may have copied from an older report. It also
// warns if the accelerations are those of St. John's, but the wind pressure is still that of Vancouver: 0.45 kPa
// instead of 0.78. The accelerations of Gatineau are from NBC 2020, so they cause no warning.
TEST(LoadReport, WarnsOfAccelerationsFromAnOlderCodeOrAnotherPlace) {
  struct Case {
    int edition;
    const char* place;
    float wind;
    WSeismicData::ByPeriod accelerations;
    bool older, elsewhere;
    SiteClass soil = SiteClass::D;
  };
  const Country canada(REGION::Canada);
  const WSeismicData::ByPeriod ofStJohns{0.13f, 0.098f, 0.065f, 0.037f, 0.0106f};
  for (const Case& each :
       {Case{2020, "Ottawa (City Hall)", 0.41f, {0.439f, 0.237f, 0.118f, 0.056f, 0.015f}, true, false},
        Case{2020, "Kelowna", 0.4f, {0.143f, 0.122f, 0.091f, 0.063f, 0.029f}, true, false},
        Case{2015, "Ottawa (City Hall)", 0.41f, {0.439f, 0.237f, 0.118f, 0.056f, 0.015f}, false, false},
        Case{2020, "Gatineau", 0.41f, {0.653f, 0.389f, 0.208f, 0.0957f, 0.0254f}, false, false},
        Case{2020, "Gatineau", 0.41f, {0.392f, 0.201f, 0.103f, 0.048f, 0.0132f}, false, false, SiteClass::A},
        Case{2020, "Vancouver (City Hall)", 0.45f, ofStJohns, false, true},
        Case{2020, "Vancouver (City Hall)", 0.78f, ofStJohns, false, false},
        Case{2020, "Vancouver (City Hall)", 0.45f, {1.15f, 1.2f, 0.85f, 0.517f, 0.155f}, false, false},
        // Accelerations with a probability of 10 % in 50 years.
        Case{2020, "Vancouver (City Hall)", 0.45f, {0.634f, 0.621f, 0.403f, 0.204f, 0.0477f}, false, true},
        Case{2015, "Vancouver (City Hall)", 0.45f, ofStJohns, false, false}}) {
    SCOPED_TRACE(each.place);
    ReportHouse house(DrawPlainHouse());
    house.settings.nbcEdition = each.edition;
    house.content.structure.site.seismic.acceleration = each.accelerations;
    house.content.structure.site.seismic.siteClass = each.soil;
    house.content.structure.site.wind.pressure = each.wind;
    house.GenerateAll();
    DesignInput input;
    input.settings.design = house.settings;
    input.settings.buildingDefaults.location = FindLocation(each.place);
    WProgress progress;
    const RunFindings findings = DesignBuilding(house.content.structure, input, progress).findings;
    EXPECT_EQ(std::ranges::count(findings, FindingCode::HazardOfOlderCode, &RunFinding::code), each.older);
    EXPECT_EQ(
        std::ranges::count_if(
            findings, [](const RunFinding& finding) { return finding.subject.starts_with("the wind and snow data"); }),
        each.elsewhere);
  }
}

// The report warns if Ss and S1 look like SDS and SD1. Those of Los Angeles and of the coast of Oregon are from the
// maps, but for Seattle the values of SDS and SD1 were entered.
TEST(LoadReport, WarnsIfDesignAccelerationsWereEnteredAsMapValues) {
  const TolvaneTexts texts;
  const Country country(REGION::USA);
  for (const auto& [Ss, S1, told] : {std::tuple(1.97f, 0.7f, false), {1.33f, 0.7f, false}, {0.93f, 0.59f, true}}) {
    ReportHouse house(DrawPlainHouse());
    house.content.structure.site.seismic.acceleration[0] = Ss;
    house.content.structure.site.seismic.acceleration[2] = S1;
    house.GenerateAll();
    house.Design();
    EXPECT_EQ(std::ranges::count(house.results.design->findings, FindingCode::DesignAccelerations, &RunFinding::code),
              told);
  }
}

// A user who means a slope of 6 in 12 may type 6, which counts as degrees.
TEST(LoadReport, WarnsOfARoofSlopeOfFewWholeDegrees) {
  const TolvaneTexts texts;
  for (const auto& [region, slope, told] : {std::tuple(REGION::USA, 6.0f, true),
                                            {REGION::USA, 26.565f, false},
                                            {REGION::USA, 4.764f, false},
                                            {REGION::Canada, 6.0f, false}}) {
    const Country country(region);
    ReportHouse house(DrawPlainHouse());
    for (WRoofPanel& panel : house.content.structure.blocks[0]->panels)
      if (!panel.IsVertical()) panel.slope = slope;
    house.GenerateWind();
    house.Design();
    EXPECT_EQ(std::ranges::count(house.results.design->findings, FindingCode::RoofPitchInDegrees, &RunFinding::code),
              told);
  }
}

// The entered loads may come from a calculation for allowable stress design. The design then applies its load factor a
// second time, so the report warns. Loads by another wind method may be up to a quarter smaller without a warning.
TEST(LoadReport, WarnsOfEnteredWindFarBelowThatOfTheSite) {
  const Country usa(REGION::USA);
  for (const float share : {1.0f, 0.75f, 0.6f}) {
    ReportHouse house(DrawPlainHouse());
    house.GenerateWind();
    WStructure& structure = house.content.structure;
    const WLoadArray generated = std::exchange(structure.loads, {});
    for (const WLoad* load : generated) {
      if (load->GetLoadType() != WLoadType::WindShear || load->GetCaseSlot() == WLateralCase::Minimum) continue;
      WLoad& entered = *structure.loads.Add(std::make_unique<WLoad>(*load, WLoadOrigin::Entered));
      entered.SetExtentKind(WExtentKind::BuildingFace);
      entered.Scale(share);
    }
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    const auto found = std::ranges::find(findings, FindingCode::EnteredWindWeak, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), share < 0.7f) << share;
    if (share < 0.7f) EXPECT_NEAR(found->values.at(0), share, 0.01f);
  }
}

// The uplift from the wind at the site: 115 mph over open terrain cause a velocity pressure of 0.00256 x 0.90 x 0.85
// x 115^2 = 25.9 psf on a roof 20 ft high. The flat roof is 40 ft long. Its suction coefficients are 0.9 on the
// first 20 ft and 0.5 on the rest, times the gust factor 0.85, and the internal pressure adds 0.18: 0.775 on
// average, or 24,100 lb in total. Truss makers give about half of that uplift. Some users enter the uplift on each
// level of the house: only that on the walls below the roof counts.
TEST(LoadReport, WarnsOfUpliftFarBelowThatOfTheSite) {
  const Country usa(REGION::USA);
  const struct {
    float plf;  // on two walls of 40 ft
    bool onAllLevels = false;
  } cases[] = {{0}, {100}, {145}, {155}, {300}, {145, true}, {155, true}};
  for (const auto& [plf, onAllLevels] : cases) {
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    WStructure& structure = house.content.structure;
    structure.blocks[0]->SetFlatRoof(true);
    structure.site.wind.openings = 0;
    for (WShearWall* wall : structure.walls)
      if (wall->level == 2 && wall->GetOrientation() == WLineOrientation::ConstantY)
        wall->lineLoad = ToInternalForcePerLength(200, Imperial, Scale::Pound, Scale::Foot);
    house.GenerateAll();
    for (const WShearWall* wall : structure.walls) {
      if (plf == 0 || wall->GetOrientation() != WLineOrientation::ConstantY || (wall->level != 2 && !onAllLevels))
        continue;
      WLoad& uplift = AddLineForce(structure, WLoadType::WindUplift, wall->GetOrientation(), wall->GetPlaneCoordinate(),
                                   0, wall->level);
      uplift.SetForceKind(WForceKind::Intensity);
      uplift.SetDistribution(WDistribution::Line);
      uplift.SetMagnitudes(ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot));
      uplift.SetStart(wall->GetStart());
      uplift.SetEnd(wall->GetEnd());
    }
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    const auto found = std::ranges::find(findings, FindingCode::EnteredUpliftWeak, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), plf < 150) << plf << ", on all levels: " << onAllLevels;
    EXPECT_EQ(std::ranges::count(findings, FindingCode::UpliftMissing, &RunFinding::code), 0);
    if (plf > 150) continue;
    EXPECT_NEAR(found->values.at(0), 25.9f * 0.775f * 1200, 600);
    EXPECT_NEAR(found->values.at(1), 80 * plf, 1);
    const std::string text = DescribeFinding(*found, structure);
    EXPECT_EQ(text.find("but none was entered") != std::string::npos, plf == 0) << text;
  }
}

// Page 1 and the closing message begin with what may change the design. A building above half its width in height may
// stay as it is, so only the Design Summary mentions this remark of the commentary.
TEST(LoadReport, TheFirstPageLeavesOutWhatChangesNothing) {
  const Country canada(REGION::Canada);
  RunFinding height{.code = FindingCode::WindLimitExceeded,
                    .severity = RunFinding::Severity::Warning,
                    .values = {0.6f, 0.5f},
                    .detail = FindingDetail::HalfAsHighAsWide};
  EXPECT_EQ(GetBuildingNotes({height}, {}, NotedPlaces::Worst).ofBuilding, "");
  EXPECT_NE(GetBuildingNotes({height}, {}, NotedPlaces::All).ofBuilding.find("may stay as it is"), std::string::npos);
  height.detail = FindingDetail::HeightToWidthOfLowRise;
  EXPECT_NE(GetBuildingNotes({height}, {}, NotedPlaces::Worst).ofBuilding, "");
}

TEST(LoadReport, WarnsIfTheSeismicWeightLacksSnow) {
  for (const auto& [region, chosen] :
       {std::pair(REGION::USA, true), {REGION::USA, false}, {REGION::Canada, true}, {REGION::Canada, false}}) {
    const Country country(region);
    const TolvaneTexts texts;
    ReportHouse house;
    WLoadGenerationPreferences& preferences = house.content.generationPreferences;
    preferences = WLoadGenerationPreferences(GenerationInput().settings.buildingDefaults.gravity, /*all=*/true);
    preferences.gravityIntensities.at(static_cast<size_t>(GravityKind::Snow)) = Psf(40);
    preferences.gravityKinds.at(static_cast<size_t>(GravityKind::Snow)) = chosen;
    house.Generate(preferences);
    house.Design();
    const std::string text = house.WriteText();
    EXPECT_EQ(text.find("weight does not include snow") != std::string::npos, !chosen);
    preferences.gravityKinds.at(static_cast<size_t>(GravityKind::Snow)) = true;
    preferences.gravityIntensities.at(static_cast<size_t>(GravityKind::Snow)) = 0;
    house.Generate(preferences);
    house.Design();
    EXPECT_EQ(house.WriteText().find("weight does not include snow") != std::string::npos, region == REGION::Canada);
  }
}

TEST(LoadReport, SaysWhatTheSeismicWeightLacks) {
  const Country usa(REGION::USA);
  for (const auto& [kind, lacking] : {std::pair(GravityKind::Floor, "does not include the floors"),
                                      {GravityKind::ExteriorWall, "does not include the exterior walls"},
                                      {GravityKind::Roof, "does not include the roofs"},
                                      {GravityKind::Ceiling, ""}}) {  // no warning, since not every house has ceilings
    ReportHouse house(DrawPlainHouse());
    WLoadGenerationPreferences& preferences = house.content.generationPreferences;
    preferences = WLoadGenerationPreferences(GenerationInput().settings.buildingDefaults.gravity, /*all=*/true);
    // For roofs, the test enters a weight of 0.5 lb/sq ft, as a user would who
    // means 0.5 kN/m2. Other weights are left out.
    const bool isTyped = kind == GravityKind::Roof;
    if (isTyped)
      preferences.gravityIntensities.at(static_cast<size_t>(kind)) = Psf(0.5f);
    else
      preferences.gravityKinds.at(static_cast<size_t>(kind)) = false;
    house.Generate(preferences);
    house.Design();
    const std::string text = house.WriteText(),
                      closing =
                          WriteClosingMessage(*house.results.design,
                                              FindMissingWeight(house.content.structure, preferences, house.settings));
    for (const std::string each :
         {"does not include the floors", "does not include the exterior walls", "does not include the roofs"}) {
      EXPECT_EQ(text.find(each) != std::string::npos, each == lacking) << each;
      EXPECT_EQ(closing.find(each) != std::string::npos, each == lacking) << closing;
    }
  }
}

// Dead loads that were entered for walls are only added when loads are generated, and only for walls whose weight is
// selected. The report has to name those that are missing, unless the user has chosen to leave them out.
TEST(LoadReport, SaysWhichDeadLoadsOfWallsAreLeftOut) {
  const Country usa(REGION::USA);
  const TolvaneTexts texts;
  constexpr const char* exterior = "dead load that you entered for exterior walls";
  constexpr const char* interior = "dead load that you entered for interior walls";
  constexpr const char* all = "dead load that you entered for walls";
  struct Case {
    bool generates, weighsExterior, weighsInterior, isChosen;
    std::set<std::string> missing;
  };
  for (const Case& each : {Case{true, true, true, true, {}},
                           {true, false, true, true, {exterior}},
                           {true, true, false, true, {interior}},
                           {true, false, false, true, {exterior, interior}},
                           {true, false, false, false, {}},
                           {false, true, true, true, {all}},
                           {false, true, true, false, {}}}) {
    WStructure drawn = DrawPlainHouse();
    AddWall(drawn, {Inches(240), 0}, {Inches(240), Inches(360)});
    UpdateShearLines(drawn, {});
    ReportHouse house(drawn);
    WStructure& structure = house.content.structure;
    for (WShearWall* wall : structure.walls) wall->lineLoad = 1;
    WLoadGenerationPreferences& preferences = house.content.generationPreferences;
    preferences = WLoadGenerationPreferences(GenerationInput().settings.buildingDefaults.gravity);
    preferences.gravityKinds.at(static_cast<size_t>(GravityKind::ExteriorWall)) = each.weighsExterior;
    preferences.gravityKinds.at(static_cast<size_t>(GravityKind::InteriorWall)) = each.weighsInterior;
    preferences.wallLineDeadLoads = each.isChosen;
    if (each.generates)
      house.Generate(preferences);
    else
      house.AddQuake(50);
    const auto isBorne = [&](const WShearWall* wall) {
      return std::ranges::any_of(structure.loads, [&](const WLoad* load) {
        return load->GetLoadType() == WLoadType::Dead && load->GetSourceKind() == WLoadSource::None &&
               load->GetLevel() == wall->level && load->GetName() == "Wall " + wall->GetBaseName();
      });
    };
    std::set<std::string> unborne;
    for (const WShearWall* wall : structure.walls)
      if (each.isChosen && !isBorne(wall))
        unborne.insert(!each.generates ? all : wall->IsInterior() ? interior : exterior);
    EXPECT_EQ(unborne, each.missing);
    house.Design();
    const std::string text = house.WriteText();
    for (const char* which : {exterior, interior, all})
      EXPECT_EQ(text.find(which) != std::string::npos, each.missing.contains(which)) << which;
  }
}

// The stability coefficient depends on the weight of the building, which entered seismic loads don't show. Seismic
// design category A needs no check.
TEST(LoadReport, SaysThatPDeltaIsNotCheckedForEnteredLoads) {
  enum class Loads { Wind, Generated, Entered };
  struct Case {
    REGION region;
    Loads loads;
    float acceleration;
    bool told;
  };
  for (const Case& each : {Case{REGION::USA, Loads::Entered, 0.75f, true},
                           {REGION::USA, Loads::Entered, 0.05f, false},
                           {REGION::USA, Loads::Generated, 0.75f, false},
                           {REGION::USA, Loads::Wind, 0.75f, false},
                           {REGION::Canada, Loads::Entered, 0, true},
                           {REGION::Canada, Loads::Generated, 0, false}}) {
    SCOPED_TRACE(Format("%d %d %g", static_cast<int>(each.region), static_cast<int>(each.loads), each.acceleration));
    const Country country(each.region);
    const TolvaneTexts texts;
    ReportHouse house(DrawPlainHouse());
    WSeismicData& site = house.content.structure.site.seismic;
    if (each.acceleration > 0) site.acceleration[0] = site.acceleration[2] = each.acceleration;
    if (each.loads == Loads::Generated) house.GenerateAll();
    if (each.loads == Loads::Wind)
      AddFaceLoad(house.content.structure, {.type = WLoadType::WindShear, .end = 1000, .atStart = 1, .atEnd = 1});
    if (each.loads == Loads::Entered) house.AddQuake(50);
    house.Design();
    EXPECT_EQ(house.WriteText().find("P-delta was not checked") != std::string::npos, each.told);
  }
}

// The redundancy factor is unknown before the design, so entered forces don't include it.
TEST(LoadReport, SaysWhatMultipliesSeismicForcesOnLines) {
  const Country usa(REGION::USA);
  std::vector<float> forces;
  for (const float redundancy : {1.0f, 1.3f}) {
    ReportHouse house(DrawPlainHouse());
    house.content.structure.site.seismic.redundancy = {redundancy, redundancy};
    AddLineForce(house.content.structure, WLoadType::Seismic, WLineOrientation::ConstantY, 0, 9000);
    house.Design();
    float largest = 0;
    for (const LineResults& line : house.results.design->lines)
      largest = std::max(largest, line.levels[0].force(DesignRow::SeismicSide1, WDiaphragmMode::Flexible));
    forces.push_back(largest);
    std::string text;
    for (const DocumentSection& section : house.Write())
      if (section.title == "Seismic Forces on Shear Lines") text = Describe(section);
    EXPECT_NE(text.find("load factor of 0.70. The program multiplies these forces by the redundancy factor"),
              std::string::npos);
  }
  EXPECT_NEAR(forces[0], 9000, 1);
  EXPECT_NEAR(forces[1], 1.3 * 9000, 1);
}

// Suction on the leeward side is the same at every height. So both halves of an upper wall,
// which belong to two levels, get equal parts.
TEST(LoadReport, ListsWindOnWallsByLevel) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.GenerateWind();
  std::map<std::string, std::set<std::string>> shares;
  for (const std::vector<std::string>& row : GetWindRows(house))
    if (row.at(2).starts_with("Wall") && row.at(6) == "Lee") shares[row.at(2)].insert(row.at(10));
  ASSERT_EQ(shares.size(), 2u);
  const std::set<std::string>& above = shares["Wall, level 2"];
  EXPECT_FALSE(above.empty());
  EXPECT_TRUE(std::ranges::includes(shares["Wall"], above));
  EXPECT_GT(shares["Wall"].size(), above.size()) << "the lower wall also bears the wind on the edge of the floor";
}

// The total is the same whether single loads are listed, or their sum on each face.
TEST(LoadReport, SeismicLoadsHaveOneTotalInBothKindsOfLists) {
  const Country usa(REGION::USA);
  ReportHouse house(DrawPlainHouse());
  house.SetWallTypes(WallType::Segmented);
  house.GenerateAll();
  house.Design();
  const auto add = [&](bool sums) {
    ReportChoice choice;
    choice.settings.loadDisplay.options[LoadDisplay::Results][LoadOption::DeflectionLevel] = sums;
    double force = 0;
    for (const DocumentSection& section :
         BuildBuildingReport(BuildingReportInput(house.content, house.results, choice))) {
      if (section.title != "Seismic Loads") continue;
      for (const std::string& row : Split(Describe(section), '\n')) {
        const std::vector<std::string> cells = Split(ReplaceAll(row, " | ", "|"), '|');
        if (cells.size() != 6 || row.starts_with("#")) continue;
        const auto number = [&](size_t cell) { return std::stod(cells[cell]); };
        force += (number(4) + number(5)) / 2 * (cells[1] == "Line" ? number(3) - number(2) : 1);
      }
    }
    return force;
  };
  const double whole = add(false);
  EXPECT_GT(whole, 1000);
  EXPECT_NEAR(add(true), whole, 0.01 * whole);
}

// The report warns before a design too, since the loads-only program makes none.
TEST(LoadReport, WarnsOfLoadsThatNoLongerFit) {
  const Country usa(REGION::USA);
  struct Case {
    void (*change)(WStructure&);
    const char* warning;
  };
  const Case cases[] = {
      {[](WStructure&) {}, nullptr},
      {[](WStructure& house) { house.site.wind.speed *= 1.1f; }, "another site (wind loads)"},
      {[](WStructure& house) { house.site.wind.method = WWindMethod::AsceLowRise; },
       "another wind method (wind loads)"},
      {[](WStructure& house) { house.blocks[0]->panels[0].slope += 5; }, "blocks or roofs have changed"},
      {[](WStructure& house) { house.generation.nbcEdition = 0; }, "another choice in the design settings"}};
  for (const Case& each : cases) {
    ReportHouse house;
    house.GenerateAll();
    each.change(house.content.structure);
    const ReportDocument report = house.Write();
    const auto state = std::ranges::find(report, "State of the Loads", &DocumentSection::title);
    ASSERT_EQ(state != report.end(), each.warning != nullptr) << &each - cases;
    if (!each.warning) continue;
    const auto* warning = std::get_if<ReportParagraph>(&state->blocks.front());
    ASSERT_NE(warning, nullptr);
    EXPECT_TRUE(warning->warning);
    EXPECT_NE(warning->text.find(each.warning), std::string::npos) << warning->text;
  }
}

// A roof with eaves is listed with the shear lines that carry it, and each wall separately from the wall above it.
TEST(LoadReport, ListsEachWeightOnItsLine) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  for (WBlock* block : house.content.structure.blocks)
    for (WRoofPanel& panel : block->panels) panel.overhang = 300;
  house.GenerateAll();
  int roofs = 0, gables = 0;
  std::set<std::string> rows;
  for (const DocumentSection& section : house.Write()) {
    if (section.title != "Building Masses") continue;
    for (const std::string& row : Split(Describe(section), '\n')) {
      if (row.starts_with("#")) rows.clear();  // a new level begins
      if (row.find(" | ") == std::string::npos) continue;
      EXPECT_TRUE(rows.insert(row).second) << row;
      roofs += row.starts_with("E-W | Block 1 Roof | Block 1 | 1,2 |");
      if (row.starts_with("Both | Block 2 Gable | Block 2 |")) {  // like walls, gables count in both directions
        ++gables;
        EXPECT_NE(row.find(','), std::string::npos) << row;  // a shear line at each end of the gable
      }
    }
  }
  EXPECT_EQ(roofs, 1);
  EXPECT_EQ(gables, 2);
}

// A heavy wall that was entered as dead load has no mass, so it causes no seismic force.
TEST(LoadReport, SaysThatEnteredDeadLoadsHaveNoMass) {
  const Country canada(REGION::Canada);
  for (const float entered : {0.0f, 8.0f}) {  // N/mm: the dead load entered for each wall
    ReportHouse house;
    for (WShearWall* wall : house.content.structure.walls) wall->lineLoad = entered;
    house.GenerateAll();
    EXPECT_EQ(house.WriteText().find("are not included in the seismic weight") != std::string::npos, entered > 0);
  }
}

// Walls are 8 ft high, so the level of the roof gets the wind on their upper 4 ft.
TEST(LoadReport, TellsPavrelsUsersThePressuresOfEachZone) {
  const Country usa(REGION::USA);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  ReportHouse house;
  house.settings.windMethod = WWindMethod::AsceLowRise;
  house.GenerateWind();
  ReportChoice choice;
  choice.settings.design = house.settings;
  const std::string report = Describe(BuildBuildingReport(BuildingReportInput(house.content, {}, choice)));
  const auto readAfter = [&](const std::string& start) {
    const size_t found = report.find(start);
    EXPECT_NE(found, std::string::npos) << start;
    return found == std::string::npos ? 0 : std::stod(report.substr(found + start.size(), 10));
  };
  for (const auto& [zone, wall, extent] :
       {std::tuple("end zone", "Wall End", "0.0 | 6.0"), {"interior", "Wall", "6.0 | 30.0"}}) {
    const double pressure = readAfter(std::string("\nCase A, ") + zone + " | ");
    const double load =
        readAfter(std::string("\nBlock 1 | E,W | ") + wall + " | SE,SW | A | Both | Wind | Line | " + extent + " | ");
    EXPECT_GT(pressure, 10);
    EXPECT_NEAR(load, 4 * pressure, 0.25) << zone;
  }
}

// The wind is so light that the minimum wall pressure governs, which the user enters for the site. The table of
// pressures on components has to show this minimum.
TEST(LoadReport, TellsPavrelsUsersTheLeastPressureOnComponents) {
  const Country usa(REGION::USA);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  for (const WWindMethod method : {WWindMethod::AsceGeneral, WWindMethod::AsceLowRise}) {
    ReportHouse house;
    house.settings.windMethod = method;
    house.content.structure.site.wind.speed *= 0.6f;
    house.content.structure.site.wind.minimumWallPressure = 17;
    house.GenerateWind();
    ReportChoice choice;
    choice.settings.design = house.settings;
    int compared = 0;
    for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(house.content, {}, choice)))
      for (const ReportBlock& block : section.blocks) {
        const auto* table = std::get_if<ReportTable>(&block);
        if (!table || section.title != "Wind Pressures") continue;
        constexpr int Windward = 5, Leeward = 6;
        for (const TableRow& row : table->rows)
          for (const TableCell& cell : row.cells) {
            if (row.kind != TableRow::Kind::Body || cell.column < Windward || cell.text.empty()) continue;
            EXPECT_NEAR(std::stod(cell.text), cell.column == Leeward ? -17 : 17, 0.01);
            ++compared;
          }
      }
    EXPECT_GE(compared, 4);
  }
}

// The report shows the pressure on the smallest component of the building, which is the highest. So larger components
// on one storey don't change it while another storey has small ones.
TEST(LoadReport, TellsPavrelsUsersThePressureOfTheSmallestComponent) {
  const Country usa(REGION::USA);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  ReportHouse house;
  house.GenerateWind();
  const auto getGreatest = [&] {
    ReportChoice choice;
    choice.settings.design = house.settings;
    std::array<double, 2> greatest{};
    for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(house.content, {}, choice)))
      for (const ReportBlock& block : section.blocks) {
        const auto* table = std::get_if<ReportTable>(&block);
        if (!table || section.title != "Wind Pressures") continue;
        constexpr int Windward = 5;
        for (const TableRow& row : table->rows)
          for (const TableCell& cell : row.cells)
            if (row.kind == TableRow::Kind::Body && cell.column >= Windward && !cell.text.empty()) {
              double& known = greatest.at(static_cast<size_t>(cell.column - Windward));
              known = std::max(known, std::abs(std::stod(cell.text)));
            }
      }
    return greatest;
  };
  const auto enlarge = [&](int level) {
    for (WLoad* load : house.content.structure.loads)
      if (load->GetLoadType() == WLoadType::WindCladding && load->GetLevel() == level)
        load->SetArea(ToInternalArea(200, Imperial, Scale::Foot));
  };
  const std::array<double, 2> ofSmall = getGreatest();
  enlarge(1);
  EXPECT_EQ(getGreatest(), ofSmall);
  enlarge(2);
  for (const size_t side : {0u, 1u}) EXPECT_LT(getGreatest()[side], 0.95 * ofSmall[side]);
}

// Canada, low buildings: the pressure on a component depends on its size, which the user enters for each wall.
TEST(LoadReport, PressuresFollowTheSizeOfComponents) {
  const TolvaneTexts texts;
  const Country canada(REGION::Canada);
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  ReportHouse house;
  house.settings.windMethod = WWindMethod::LowRise;
  house.content.settings.design = house.settings;
  house.GenerateWind();
  const WLoadArray& loads = house.content.structure.loads;
  int suction = 0;
  while (loads[suction] && !(loads[suction]->GetLoadType() == WLoadType::WindCladding &&
                             loads[suction]->GetWindSide() == WWindSide::Side0))
    ++suction;
  ASSERT_TRUE(loads[suction]);
  LayoutEditor editor(house.content);
  const LayoutSettings settings;
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  editor.Select({.loads = {suction}});
  const auto enter = [&](int control, const char* text) {
    LoadListView view;
    const Refusal refusal = ApplyLoadList(input, view, {.control = control, .text = text});
    EXPECT_FALSE(refusal) << *refusal;
    return std::pair(loads[suction]->GetMagnitude(WLoadEnd::Start), loads[suction]->GetMagnitude(WLoadEnd::End));
  };
  const auto getHighest = [&] {
    ReportChoice choice;
    choice.settings.design = house.settings;
    const std::string report = Describe(BuildBuildingReport(BuildingReportInput(house.content, {}, choice)));
    const size_t zone = report.find("\nEnd zone | ", report.find("# Block 2 |"));
    return report.substr(zone, report.find('\n', zone + 1) - zone);
  };
  const std::string highest = getHighest();
  const auto [interior, end] = enter(LoadForm::TributaryWidth, "1.5");
  const auto [ofLarge, ofLargeAtEnd] = enter(LoadForm::TributaryWidth, "20");
  EXPECT_LT(ofLarge, 0.95f * interior);
  EXPECT_LT(ofLargeAtEnd, 0.95f * end);
  EXPECT_EQ(getHighest(), highest);  // unchanged, since other walls still have small components
  EXPECT_EQ(enter(LoadForm::TributaryWidth, "1.5"), std::pair(interior, end));

  // If the user enters a smaller pressure for the interior zone, the pressure at the ends of the wall stays the same.
  // It is never less than in the interior zone.
  EXPECT_EQ(enter(LoadForm::StartMagnitude, "0.5").second, end);
  const auto [more, moreAtEnd] = enter(LoadForm::StartMagnitude, "3");
  EXPECT_GT(more, end);
  EXPECT_EQ(moreAtEnd, more);
}
