// Checks what the report says about earthquakes: the forces on the whole building, the values behind them,
// and irregularities that the code forbids.
#include <gtest/gtest.h>

#include "common/units/QuantityText.h"
#include "platform/core/Text.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/ReportHouse.h"

namespace {

std::string WriteSection(const ReportDocument& report, const std::string& title) {
  for (const DocumentSection& section : report)
    if (section.title == title) return Describe(section);
  return "";
}

void ExpectTexts(const std::string& report, std::initializer_list<const char*> texts) {
  for (const char* text : texts) EXPECT_NE(report.find(text), std::string::npos) << text << " is not in\n" << report;
}

}  // namespace

// The base shear is V = Cs W, and the weights and forces of the storeys add up to those of the building.
TEST(SeismicReport, BaseShearFollowsFromWhatIsPrinted) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.GenerateAll();
  house.Design();
  std::string text;
  for (const DocumentSection& section : house.Write())
    if (section.title == "Seismic Information (flexible diaphragm)") text = Describe(section);
  std::vector<std::vector<float>> storeys, shears;
  for (const std::string& line : Split(text, '\n')) {
    std::vector<float> numbers;
    for (const std::string& cell : Split(line, '|')) numbers.push_back(static_cast<float>(std::atof(cell.c_str())));
    if (line.starts_with("2 |") || line.starts_with("1 |") || line.starts_with("All |")) storeys.push_back(numbers);
    if (line.starts_with("East-west |") || line.starts_with("North-south |")) shears.push_back(numbers);
  }
  ASSERT_EQ(storeys.size(), 3u) << text;
  ASSERT_EQ(shears.size(), 2u) << text;
  constexpr size_t firstForce = 4;
  constexpr float rounding = 0.002f;  // of printed forces, in kips
  for (const size_t column : {size_t{1}, firstForce, firstForce + 1}) {
    EXPECT_GT(storeys[2][column], 0);
    EXPECT_NEAR(storeys[0][column] + storeys[1][column], storeys[2][column], rounding) << text;
  }
  for (const std::vector<float>& shear : shears) {
    const float V = shear.back(), W = shear[shear.size() - 2], coefficient = shear[shear.size() - 3];
    EXPECT_NEAR(coefficient * W, V, 0.0001f * W + rounding) << text;
  }
}

// The report shows the greatest base shear V that the code requires. By NBC 4.1.8.11.(2)(c), there is
// no such limit if Rd is below 1.5. US: it also shows an entered redundancy factor, which multiplies
// forces even in seismic design category A.
TEST(SeismicReport, ShowsTheGreatestBaseShearAndTheRedundancyFactor) {
  const auto write = [](const std::function<void(WSeismicData&)>& change) {
    ReportHouse house;
    change(house.content.structure.site.seismic);
    house.GenerateAll();
    house.Design();
    return WriteSection(house.Write(), "Seismic Information (flexible diaphragm)");
  };
  for (const float Rd : {1.0f, 3.0f}) {
    const Country canada(REGION::Canada);
    const std::string text = write([Rd](WSeismicData& seismic) {
      seismic.acceleration = {0.2f, 0.15f, 0.08f, 0.04f, 0.01f};
      seismic.R.fill(Rd);
    });
    ExpectTexts(text, {"V = S(T) Mv Ie W / (Rd Ro)"});
    EXPECT_EQ(text.find("V has no maximum value") != std::string::npos, Rd < 1.5f) << text;
  }
  const Country usa(REGION::USA);
  const std::string calm = write([](WSeismicData& seismic) {
    seismic.acceleration = {0.05f, 0, 0.02f};
    seismic.redundancy[0] = 1.3f;
  });
  ExpectTexts(calm, {"Seismic Design Category A", "E-W 1.00,  N-S 1.30"});
}

// Whether a weak storey is permitted follows from the storey forces in the table, also for rigid diaphragms.
TEST(SeismicReport, JudgesWeakStoriesByTheForcesThatItPrints) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.GenerateAll();
  house.Design();
  const BuildingDesignResults& design = *house.results.design;
  ASSERT_FALSE(design.storeyRatios.empty());
  for (const StoreyStrengthRatio& ratio : design.storeyRatios) {
    float sum = 0;
    for (size_t storey = static_cast<size_t>(ratio.level) - 1; storey < design.seismic.storeys.size(); ++storey)
      sum += design.seismic.storeys[storey].directions[static_cast<size_t>(ratio.direction)].force;
    EXPECT_NEAR(ratio.shear, sum * house.settings.seismicLoadFactor, 0.001f * sum)
        << ratio.level << (ratio.diaphragm == WDiaphragmMode::Rigid ? " rigid" : " flexible");
  }
}

// The report says why gypsum board alone doesn't resist earthquakes: because of a setting, or of the seismic design
// category. It says so whether or not there are wind loads, and also if all diaphragms are rigid.
TEST(SeismicReport, SaysWhyGypsumBoardAloneResistsNothing) {
  const Country usa(REGION::USA);
  for (const auto& [bySetting, windy, flexible] : {std::tuple(false, true, true),
                                                   {true, true, true},
                                                   {false, false, true},
                                                   {true, false, true},
                                                   {true, false, false}}) {
    ReportHouse house;
    house.content.structure.flexibleAnalysis = flexible;
    house.settings.woodOnlySeismic = bySetting;
    if (!bySetting) house.content.structure.site.seismic.acceleration[2] = 0.8f;
    SheathingSide& side = house.content.structure.walls[0]->sides[0];
    side.sheathing.material = SheathingMaterial::GypsumWallboard;
    side.sheathing.thickness = 0.5f;
    side.fastening.kind = FastenerKind::CoolerNail;
    side.fastening.size = 5;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = 7;
    if (windy) house.GenerateWind();
    house.AddQuake(50);
    house.Design();
    ExpectTexts(
        WriteSection(house.Write(), "Sheathing Materials by Wall Group"),
        {bySetting ? "5. This material does not contribute to seismic shear resistance because the Design setting"
                   : "4. This material does not contribute to seismic shear resistance as it is not allowed in "
                     "Seismic Design Category E according to ASCE 7 12.2-1 and LTRP 4.3.7.5"});
  }
}

// The report says which setting excludes gypsum board behind wood panels: from walls with narrow segments,
// from resisting earthquakes, or from both.
TEST(SeismicReport, SaysWhyGypsumBoardBehindPanelsResistsNothing) {
  const Country usa(REGION::USA);
  for (const auto& [besideNarrow, woodOnly, share] :
       {std::tuple(true, false, "the shear resistance of walls with narrow segments"),
        {true, true, "seismic shear resistance or to that of walls with narrow segments"},
        {false, true, "seismic shear resistance"},
        {false, false, ""}}) {
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    house.settings.ignoreBesideNarrow = besideNarrow;
    house.settings.woodOnlySeismic = woodOnly;
    for (WShearWall* wall : house.content.structure.walls) {
      SheathingSide& inner = wall->sides[1];
      inner.sheathing.material = SheathingMaterial::GypsumWallboard;
      inner.sheathing.thickness = 0.5f;
      inner.fastening = {
          .kind = FastenerKind::CoolerNail, .size = 5, .blocked = true, .edgeSpacing = 7, .fieldSpacing = 7};
    }
    WShearWall& wall = *house.content.structure.walls[0];
    const WLine base = wall.GetBaseLine();
    WPoint top = base.GetPointAtPlanDistance(36);  // the segment before the opening is 3 ft long and 8 ft high
    top.z += 80;
    wall.AddOpening(top, base.GetPointAtPlanDistance(72), {WOpeningSide(1), WOpeningSide(1)});
    house.GenerateWind();
    house.AddQuake(50);
    house.Design();
    const std::string text = WriteSection(house.Write(), "Sheathing Materials by Wall Group");
    const std::string note = Format("5. This material does not contribute to %s because the Design setting", share);
    EXPECT_EQ(text.find(*share ? note : "5. This material") != std::string::npos, *share != 0) << text;
  }
}

// Entered forces have no mass and no base shear, but the same factors and limits apply.
TEST(SeismicReport, ShowsTheFactorsOfEnteredForces) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    house.AddQuake(50);
    house.Design();
    const std::string text = WriteSection(house.Write(), "Seismic Information (flexible diaphragm)");
    ExpectTexts(text, {"Seismic loads were entered by hand, so the table has no values for Mass, Fx and V."});
    if (IsUSA())
      ExpectTexts(text, {"Redundancy Factor p (rho)", "E = 0.084 D", "Weak Story (LTRP 4.1.8)"});
    else
      ExpectTexts(text, {"Storey Shear Vfi", "Over-capacity of Storeys"});
  }
}

// The lower storey is a walk-out basement with concrete walls. If only the rigidity of these walls was entered, the
// storey counts as too weak. It passes if their capacity was entered too.
TEST(SeismicReport, TellsWhyWallsThatAreNotDesignedMakeAStoreyWeak) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const bool undesigned : {true, false}) {
      const Country country(region);
      ReportHouse house(DrawPlainHouse());
      house.SetWallTypes(WallType::Proprietary);
      for (WShearWall* wall : house.content.structure.walls) {
        wall->proprietary.notDesigned = undesigned && wall->level == 1;
        if (!wall->proprietary.notDesigned) wall->proprietary.capacity = {1e5f, 1e5f};
        wall->proprietary.deflection = {1, 1};
      }
      house.AddQuake(50);
      house.Design();
      const std::string text = WriteSection(house.Write(), "Seismic Information (flexible diaphragm)");
      const char* forbidden = IsUSA() ? "not allowed by LTRP 4.1.8" : "At least one irregularity was found";
      for (const char* told : {"Walls that are not designed are not included in the shear resistance.", forbidden})
        EXPECT_EQ(text.find(told) != std::string::npos, undesigned) << text;
    }
}

// Segments that are held down only at the ends of their wall are stronger in one direction than in the other. The
// lesser strength is shown, whichever direction it has.
TEST(SeismicReport, ShowsTheLesserStrengthOfAStorey) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  for (WShearWall* wall : house.content.structure.walls) wall->holddownArrangement = HolddownArrangement::WallEnds;
  house.AddQuake(50);
  house.Design();
  const auto write = [&] { return WriteSection(house.Write(), "Seismic Information (flexible diaphragm)"); };
  const std::string text = write();
  BuildingDesignResults mirrored = *house.results.design;
  for (StoreyResults& storey : mirrored.storeys)
    for (auto* values : {&storey.shear, &storey.capacity, &storey.capacityRatio}) {
      auto &one = (*values)(DesignRow::SeismicSide1, WDiaphragmMode::Flexible),
           &other = (*values)(DesignRow::SeismicSide0, WDiaphragmMode::Flexible);
      if (values == &storey.capacity) EXPECT_NE(one, other);
      std::swap(one, other);
    }
  house.results.design = std::make_shared<BuildingDesignResults>(mirrored);
  EXPECT_EQ(write(), text);
}

// If the wall below an upper shear wall isn't a shear wall, the floor between them has to transfer the force of the
// upper wall. The report gives this force, multiplied as for collectors.
TEST(SeismicReport, NamesTheLinesThatResistNoShearBelow) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  WStructure& structure = house.content.structure;
  for (const int wall : structure.lines.front().walls)
    if (structure.walls[wall]->level == 1) structure.walls[wall]->type = WallType::NotShearWall;
  house.AddQuake(50);
  house.Design();
  const ReportDocument report = house.Write();
  const float force = house.results.design->At(0, 2).force(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
  const std::string handedOn = "design the floor of level 1 for " + FormatForce(2.5f * force, {.label = true});
  ExpectTexts(WriteSection(report, "Seismic Information (flexible diaphragm)"),
              {" resists shear on level 2, but not below it: this is an out-of-plane offset", handedOn.c_str()});
  ExpectTexts(WriteSection(report, "Drag Strut Forces (flexible diaphragm)"), {"multiplied by 2.5"});
}

// NBC table 4.1.8.6: each irregularity is listed with the storey that it is compared with.
TEST(SeismicReport, NamesTheStoreysOfAnIrregularity) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  house.content.structure.site.general.importance = Importance::PostDisaster;
  house.AddQuake(50);
  house.Design();
  BuildingDesignResults results = *house.results.design;
  using Place = FoundIrregularity::Place;
  const auto find = [&](IrregularityKind kind) -> FoundIrregularity& {
    return *std::ranges::find(results.irregularities, kind, &FoundIrregularity::kind);
  };
  FoundIrregularity& weight = find(IrregularityKind::Weight);
  weight.found = IrregularityStatus::PerLevel;
  weight.forbidden = IrregularityStatus::None;
  weight.places = {{.level = 1, .found = {true, true}, .heavierLevel = 2}};
  FoundIrregularity& stiffness = find(IrregularityKind::VerticalStiffness);
  stiffness.found = IrregularityStatus::PerLevel;
  Place softer{.level = 1}, unlike{.level = 2, .found = {false, true}, .forbidden = {false, true}};
  // In a hospital, a storey must not be softer than the one above, even if the
  // difference is too small for an irregularity.
  softer.stiffness[0].stifferAbove = true;
  unlike.stiffness[1].below = true;
  stiffness.places = {softer, unlike};
  // This irregularity is forbidden in every place where it is found.
  FoundIrregularity& apart = find(IrregularityKind::OutOfPlaneOffset);
  apart.found = IrregularityStatus::PerLevel;
  apart.forbidden = IrregularityStatus::None;
  apart.violatesCode = true;
  apart.places = {{.level = 1, .found = {true, false}}};
  // This irregularity is forbidden only in N-S, because of the period of the building.
  FoundIrregularity& shifted = find(IrregularityKind::InPlaneOffset);
  shifted.found = shifted.forbidden = IrregularityStatus::PerLevel;
  const auto findLine = [&](const char* name) {
    const std::vector<WShearLine>& lines = house.content.structure.lines;
    return static_cast<int>(std::ranges::find(lines, name, &WShearLine::name) - lines.begin());
  };
  shifted.places = {
      {.level = 1, .found = {true, true}, .forbidden = {true, false}, .lines = {findLine("1"), findLine("A")}}};
  house.results.design = std::make_shared<BuildingDesignResults>(results);
  const std::string text = WriteSection(house.Write(), "Structural Irregularities (flexible diaphragm)");
  ExpectTexts(text,
              {"Vertical Stiffness | 7(1)(a);10(2)(a)", "Weight (mass) | 7(1)(c)", "| 2,1 | Both | None",
               "| None | None | 1,2 (!) | N-S (!)", "\n2,1 | E-W | 2,1 (!) | E-W (!)", "| 1 | N-S | 1 (!) | N-S (!)",
               "| 2,1 | 1,A | 2,1 (!) | 1 (!)", "(NBC 4.1.8.10.(2)(e)), whether it is irregular or not"});
  // The section on irregularities also gives the height and the period of the building, which decide what is forbidden,
  // even if the user entered the loads. It also warns that offsets make the forces uncertain.
  const char* uncertain = "clause 4.1.8.15.(5) cannot be strictly applied";
  ExpectTexts(text, {"Height = ", " m, period N-S = 0.", uncertain});
  for (const char* summary : {"Result of the Design", "Design Summary"})
    ExpectTexts(WriteSection(house.Write(), summary), {uncertain});
}

// Where earthquakes are weak, the code permits this irregularity in any building. Where they are stronger, it may still
// permit it in buildings of high importance. The report says which of these applies.
TEST(SeismicReport, TellsWhichSeismicityPermitsAnIrregularity) {
  const Country canada(REGION::Canada);
  for (const bool strong : {false, true}) {
    ReportHouse house;
    house.settings.nbcEdition = 2015;
    house.content.structure.site.general.importance = Importance::High;
    house.content.structure.site.seismic.acceleration.fill(strong ? 0.5f : 0.1f);
    house.AddQuake(50);
    house.Design();
    BuildingDesignResults results = *house.results.design;
    constexpr int permitted = 5;
    results.irregularitySummaries[0].notes = {permitted};
    house.results.design = std::make_shared<BuildingDesignResults>(results);
    ExpectTexts(
        WriteSection(house.Write(), "Structural Irregularities (flexible diaphragm)"),
        {strong ? "permits this irregularity in high importance buildings, because IeFaSa(0.2) does not exceed 0.75"
                : "Permitted, because IeFaSa(0.2) is less than 0.35"});
  }
}

// Pavrel designs no walls, so its forces are those of the code, without a load factor.
TEST(SeismicReport, ShowsTheBaseShearInPavrel) {
  const Country usa(REGION::USA);
  ReportHouse house;
  GenerationInput input;
  input.preferences = WLoadGenerationPreferences(input.settings.buildingDefaults.gravity, /*all=*/false);
  input.preferences.SetAll(true);
  input.preferences.levels = {1, 7};
  WProgress progress;
  house.results.generation =
      std::make_shared<LoadGenerationResult>(GenerateLoads(house.content.structure, input, progress));
  house.content.structure = *house.results.generation->structure;
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  const std::string text = WriteSection(house.Write(), "Seismic Information");
  ExpectTexts(text,
              {"# Base Shear | T |", "East-west | ", "V is distributed to the story forces Fx by mass and height."});
}
