#include "common/materials/DerivedValues.h"
#include "common/materials/RecordNumbers.h"
#include "memberapp/concept/run/MemberDesigner.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/files/ConceptFiles.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class ConceptRuns : public ConceptTest {
 protected:
  void ExpectSameAfterTakingOver(const ConceptResults& results) {
    ASSERT_FALSE(results.members.empty());
    for (const ConceptMemberResult& member : results.members) {
      SCOPED_TRACE(plan.GetName(member.item) + " " + member.section);
      const TakeOverOptions options{member.side.value_or(JoistSide::First),
                                    [&](const std::string&) { return !member.side; }};
      auto taken = TakeOverMember(content, Workspace().settings, member.item, options, log_);
      ASSERT_TRUE(taken);
      const RunResults own = Design(*taken);
      ASSERT_TRUE(own.HasResults()) << TakeLog();
      const WMember& designed = *own.member;
      const WProduct& product =
          designed.results.designMode ? *FindLightestProduct(designed.results.candidates) : designed.data.product;
      const float minutes = designed.data.fireDesign.requiredMinutes;
      EXPECT_EQ(GetSectionText(product, designed.data.usage), member.section);
      EXPECT_EQ(FindGoverningCheck(product, minutes).criterion, member.governing.criterion);
      EXPECT_NEAR(FindGoverningCheck(product, minutes).ratio, member.governing.ratio, 0.002);
      const std::vector<float> ratios = GetListedRatios(product, minutes);
      ASSERT_EQ(ratios.size(), member.ratios.size());
      for (size_t i = 0; i < ratios.size(); ++i) EXPECT_NEAR(ratios[i], member.ratios[i], 0.002) << "column " << i;
    }
  }
  static void Show(const ConceptResults& results) {
    if (!getenv("SHOW_REPORTS")) return;
    for (const std::string& text : results.texts) std::puts(text.c_str());
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, ConceptRuns, testing::Values(REGION::USA, REGION::Canada));

// On each storey, a column carries a quarter of 20 m2, and the wall carries a strip of 2 m.
TEST_P(ConceptRuns, AHouseIsSizedAndReported) {
  DrawHouse();
  const std::string path = folder_ / "House.qza";
  const ConceptResults results = Run({}, path);
  EXPECT_EQ(TakeLog(), "");
  ASSERT_EQ(results.baseReactions.size(), 3u);
  for (const auto& [slot, reaction] : results.baseReactions) {
    const float unit = plan.IsWall(plan.verticals[slot]) ? PerMetre(2) : Kilonewtons(5);
    EXPECT_NEAR(reaction.peak[0] / unit, 2 * 0.5, 1e-3);
    EXPECT_NEAR(reaction.peak[1] / unit, 2, 1e-3);
    EXPECT_NEAR(reaction.peak[2] / unit, 1, 1e-3);
    // ASCE 7-22 combines D + 0.75 (L + 0.7 S), and the NBC 1.25 D + 1.5 L + 1.0 S.
    EXPECT_NEAR(reaction.factored / unit, IsUSA() ? 1 + 0.75 * (2 + 0.7) : 1.25 + 1.5 * 2 + 1, 1e-2);
  }
  EXPECT_TRUE(std::ranges::all_of(results.members, &ConceptMemberResult::passed));
  for (const char* group : {"Column1", "Wall1", "Beam1", "Floor_Jst1", "Roof_Jst1"}) {
    EXPECT_GT(Group(group).depth, 0) << group;
    for (const std::string& text : results.texts) EXPECT_PRED_FORMAT2(IsSubstring, group, text);
  }
  EXPECT_EQ(ReadConceptResults(content, Workspace().settings, path).texts, results.texts);
  for (const char* note : {"Load eccentricity on walls", "Wind on the faces of walls", "CONCENTRATED LIVE LOAD",
                           IsUSA() ? "combinations: ASD Basic from ASCE 7-22 2.4." : "combinations: NBC 2020."})
    EXPECT_PRED_FORMAT2(IsSubstring, note, results.GetText(ResultFile::DesignReport));
  EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("the spans where they govern"), std::string::npos);
  Show(results);
}

TEST_P(ConceptRuns, ReportsListTheLocationsOfMembers) {
  Start({0, 2, 4}, {0, 5});
  for (GRIDPOINT point : Points("B.1, B.2")) Made(SetGridpointElevation(plan, point, 0, Metres(4)));
  Made(Wall("A.1, A.2"));
  Columns("B.1, B.2");
  Made(Beam("B.1, B.2"));
  Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1);
  const std::string report = Run().GetText(ResultFile::DesignReport);
  for (const std::string& place :
       {std::string("Heights B.1 B.2 at "), std::string("Joists  j1 A.1-B.1 to A.2-B.2"),
        std::string("Beams   b1 B.1-B.2"), std::string("Columns c1 B.1; c2 B.2"), std::string("Walls   w1 A.1-A.2")})
    EXPECT_PRED_FORMAT2(IsSubstring, place, report);
}

// A beam from A to C crosses a wall on C, but only a column there supports it. A
// post on a floor passes through the floor.
TEST_P(ConceptRuns, MembersThatCrossASupportWithoutRestingOnItAreReported) {
  for (const bool hasColumns : {false, true}) {
    Start({0, 4, 6}, {0, 5}, {3, 6});
    Columns("A.1, B.1");
    if (hasColumns) Columns("C.1, B.2");
    Made(Wall("C.1, C.2"));
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(1)}, {PlanItemKind::Beam, Made(Beam("A.1, C.1"))}));
    Columns("A.1, B.2", 1);
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(1)}, {PlanItemKind::Beam, Made(Beam("A.1, B.2", 1))}));
    const std::string report = Run().GetText(ResultFile::DesignReport);
    const std::string post = plan.verticals[FindColumnAt(plan, At("B.2"), 1)].name;
    for (const std::string& text : {std::string("the walls that they meet: b1."), "ground: " + post + "."})
      EXPECT_EQ(report.find(text) != std::string::npos, !hasColumns) << text;
  }
}

TEST_P(ConceptRuns, UpliftEnteredWithoutAMinusSignIsReported) {
  Start({0, 4}, {0, 5});
  for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
  Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
  for (const auto& [wind, told] : {std::pair(0, false), {1, true}, {-1, false}}) {
    if (wind != 0) AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, wind);
    EXPECT_EQ(Run().GetText(ResultFile::DesignReport).find("WIND UPLIFT: no wind uplift") != std::string::npos, told)
        << wind;
    EXPECT_EQ(Run().GetText(ResultFile::DesignReport).find("WIND: no wind load was entered") != std::string::npos,
              wind == 0);
  }
}

// Next to the floor there is a hall. Its posts are drawn in two storeys, so nothing holds them at mid-height.
TEST_P(ConceptRuns, PostsWithoutAFloorAtMidHeightAreReported) {
  DrawHouse();
  for (const bool hasHall : {false, true}) {
    if (hasHall) {
      Made(AddGridline(plan, GridAxis::NorthSouth, Metres(8), 0));
      for (int level : {0, 1}) {
        Columns("C.1, C.2", level);
        Made(Beam("C.1, C.2", level));
      }
      Made(Joists("B.1, C.1, C.2, B.2", 1, "Roof_Jst1"));
    }
    const std::string report = Run().GetText(ResultFile::DesignReport);
    for (const char* note : {"in part: c5, c6.", "braced along their top: b3.", "joists or panels: j3."})
      EXPECT_EQ(report.find(note) != std::string::npos, hasHall) << note;
    for (const char* note : {"NO FLOOR OR ROOF", "BEAMS without joists", "NO LIVE OR SNOW", "NO JOISTS BEAR ON"})
      EXPECT_EQ(report.find(note) != std::string::npos, hasHall) << note;
  }
}

// The wall and its joists were moved outwards, but the loads weren't. Loads may end before the
// eaves, but not before the end of a floor.
TEST_P(ConceptRuns, LoadsThatEndShortOfTheFloorAreReported) {
  for (const auto& [wall, loads, told] : {std::tuple("C", "C", false), {"C", "B", true}, {"B", "B", false}}) {
    Start({0, 4, 4.6}, {0, 5});
    Made(Wall("A.1, A.2"));
    Made(Wall(Format("%s.1, %s.2", wall, wall)));
    Made(Joists("A.1, C.1, C.2, A.2"));
    for (Type type : {Type::Dead, Type::Live}) AreaLoad(Format("A.1, %s.1, %s.2, A.2", loads, loads), type, 1);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    for (const char* note : {"NO LIVE OR SNOW", "NO DEAD LOAD"})
      EXPECT_EQ(report.find(note) != std::string::npos, told) << wall << loads << note;
  }
}

// If a building gets another storey, its former roof becomes a floor but keeps its snow
// load. The roof of its porch stays a roof.
TEST_P(ConceptRuns, AFloorWithTheLoadsOfTheFormerRoofIsReported) {
  for (const bool isFloor : {false, true}) {
    Start({0, 4, 6}, {0, 5}, {3, 6});
    for (const char* wall : {"A.1, A.2", "B.1, B.2", "C.1, C.2"}) Made(Wall(wall));
    for (const char* corners : {"A.1, B.1, B.2, A.2", "B.1, C.1, C.2, B.2"}) {
      Made(Joists(corners, 0, "Roof_Jst1"));
      for (Type type : {Type::Dead, Type::Snow}) AreaLoad(corners, type, 1);
    }
    Made(Wall("A.1, A.2", 1)), Made(Wall("B.1, B.2", 1));
    Made(Joists("A.1, B.1, B.2, A.2", 1, "Roof_Jst1"));
    for (Type type : {Type::Dead, Type::Snow}) AreaLoad("A.1, B.1, B.2, A.2", type, 1, 1);
    if (isFloor) AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
    const std::string report = ReplaceAll(Run().GetText(ResultFile::DesignReport), "\n    ", " ");
    EXPECT_EQ(report.find("ROOF LOADS act") != std::string::npos, !isFloor);
    EXPECT_EQ(report.find("although other joists or panels are above them: j1.") != std::string::npos, !isFloor);
  }
}

TEST_P(ConceptRuns, ARoofThatIsACopyOfTheFloorIsReported) {
  Start({0, 4}, {0, 5}, {3});
  for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
  Made(Joists("A.1, B.1, B.2, A.2"));
  for (Type type : {Type::Dead, Type::Live}) AreaLoad("A.1, B.1, B.2, A.2", type, 1);
  const auto isTold = [&] { return Run().GetText(ResultFile::DesignReport).find("NO SNOW") != std::string::npos; };
  EXPECT_FALSE(isTold()) << "a floor alone";
  Made(InsertLevel(plan, Metres(6), 1));
  Made(CopyLevelMembers(plan, 1, 0));
  EXPECT_TRUE(isTold());
  AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1, 1);
  EXPECT_FALSE(isTold());
}

TEST_P(ConceptRuns, AMissingRoofLiveLoadIsReportedWhereSnowIsLight) {
  for (const auto& [snow, live, told] : {std::tuple(0.6, 0.0, true), {0.6, 1.0, false}, {2.0, 0.0, false}}) {
    Start({0, 4}, {0, 5});
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
    for (const auto& [type, load] : {std::pair(Type::Dead, 0.6), {Type::Snow, snow}, {Type::Live, live}})
      if (load > 0) AreaLoad("A.1, B.1, B.2, A.2", type, load);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("IS MISSING on these joists") != std::string::npos, told) << snow << " " << live;
  }
}

TEST_P(ConceptRuns, MissingSnowOnADeckIsReportedInCanada) {
  for (const auto& [wet, snow, told] : {std::tuple(true, false, true), {true, true, false}, {false, false, false}}) {
    Start({0, 4}, {0, 5});
    Group("Floor_Jst1").dryService = !wet;
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2"));
    for (Type type : {Type::Dead, Type::Live}) AreaLoad("A.1, B.1, B.2, A.2", type, 1);
    if (snow) AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 2);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("NO SNOW ON THESE OUTDOOR FLOORS") != std::string::npos, told && IsCanada()) << wet << snow;
  }
}

// A beam along the joists replaces a joist. A beam that supports the joists doesn't.
TEST_P(ConceptRuns, BeamsAlongJoistsAreReported) {
  for (const bool along : {true, false}) {
    Start({0, 4}, {0, 5});
    Columns("A.1, A.2, B.1, B.2");
    for (const char* ends : {"A.1, A.2", "B.1, B.2"}) Made(along ? Wall(ends) : Beam(ends));
    if (along) Made(Beam("A.1, B.1"));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("JOISTS ARE PARALLEL to these beams: b1.") != std::string::npos, along);
  }
}

// Two gridpoints were raised to draw a step.
TEST_P(ConceptRuns, ASlopingFloorIsReported) {
  for (const auto& [group, step, told] :
       {std::tuple("Floor_Jst1", 0.6, true), {"Floor_Jst1", 0.05, false}, {"Roof_Jst1", 0.6, false}}) {
    Start({0, 4}, {0, 5});
    for (GRIDPOINT raised : Points("B.1, B.2"))
      Made(SetGridpointElevation(plan, raised, 0, plan.levels[0] + Metres(step)));
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2", 0, group));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 1);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("SLOPED FLOORS") != std::string::npos, told) << group << step;
  }
}

TEST_P(ConceptRuns, ARidgeWithoutSupportIsReported) {
  for (const auto& [rise, told] : {std::pair(1.5, true), {0.05, false}}) {
    Start({0, 4, 8}, {0, 5});
    for (GRIDPOINT ridge : Points("B.1, B.2"))
      Made(SetGridpointElevation(plan, ridge, 0, plan.levels[0] + Metres(rise)));
    for (const char* wall : {"A.1, A.2", "C.1, C.2"}) Made(Wall(wall));
    Made(Joists("A.1, C.1, C.2, A.2", 0, "Roof_Jst1"));
    AreaLoad("A.1, C.1, C.2, A.2", Type::Snow, 1);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("A RIDGE WITHOUT A BEAM") != std::string::npos, told) << rise;
  }
}

TEST_P(ConceptRuns, AGableWallInOnePieceIsReported) {
  for (const bool halves : {false, true}) {
    Start({0, 4, 8}, {0, 5});
    Made(SetGridpointElevation(plan, At("B.1"), 0, plan.levels[0] + Metres(2)));
    for (const char* wall : halves ? std::vector{"A.1, B.1", "B.1, C.1"} : std::vector{"A.1, C.1"}) Made(Wall(wall));
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("GABLE WALLS: these walls were drawn as one piece") == std::string::npos, halves);
  }
}

// The user enters the snow on the roof above as a line load.
TEST_P(ConceptRuns, AFloorDrawnWithoutItsRoofIsReportedIfSnowIsNotAdded) {
  for (const auto& [live, hasRoofLevel] :
       {std::pair(Type::Live, false), {Type::Live, true}, {Type::StorageLiveCanada, false}}) {
    Start({0, 4}, {0, 5}, hasRoofLevel ? std::vector<double>{3, 6} : std::vector<double>{3});
    Columns("A.1, A.2");
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, A.2"))};
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", live, 2);
    Made(AddLineLoad(plan, {Type::Snow, PerMetre(5)}, beam));
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("SNOW AND LIVE LOAD ARE NOT COMBINED") != std::string::npos, IsCanada() && !hasRoofLevel);
  }
}

TEST_P(ConceptRuns, AHoistBelowARoofWithoutAddedSnowIsReported) {
  for (const bool hasHoist : {false, true}) {
    Start({0, 4, 8}, {0, 3, 6});
    Columns("B.1, B.3");
    Made(Beam("B.1, B.3"));
    for (const char* wall : {"A.1, A.3", "C.1, C.3"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.3, A.3", 0, "Roof_Jst1"));
    Made(Joists("B.1, C.1, C.3, B.3", 0, "Roof_Jst1"));
    AreaLoad("A.1, C.1, C.3, A.3", Type::Snow, 2);
    AreaLoad("A.1, C.1, C.3, A.3", Type::Live, 1);
    if (hasHoist) Made(AddPointLoad(plan, {Type::Live, Kilonewtons(40)}, At("B.2"), 0));
    EXPECT_EQ(Run().GetText(ResultFile::DesignReport).find("SNOW AND LIVE LOAD ARE NOT COMBINED") != std::string::npos,
              IsCanada() && hasHoist);
  }
}

// Canada: on an outdoor floor, live load isn't combined with snow. But if the plan has no snow
// there, the user may add the snow of the roof above later, in the document of the single member.
// This snow must be combined with the live load.
TEST_P(ConceptRuns, ALiveLoadIsSeparateFromSnowOnlyIfSnowWasDrawn) {
  for (const bool snow : {false, true}) {
    Start({0, 4}, {0, 5});
    Made(Wall("A.1, A.2")), Made(Wall("B.1, B.2"));
    const PlanItem floor{PlanItemKind::JoistArea, Made(Joists("A.1, B.1, B.2, A.2"))};
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
    if (snow) AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1);
    MemberContent taken = TakeOverMember(content, Workspace().settings, floor, {}, log_).value();
    EXPECT_EQ(taken.GetMember().data.loads.FindByMemberLoadType(Type::Live)[0]->GetExteriorSurface(),
              snow && IsCanada());
  }
}

TEST_P(ConceptRuns, MembersWithLongNamesAreListedWithDifferentNames) {
  DrawHouse();
  const std::vector<int> beams = plan.beams.Slots();
  ASSERT_EQ(beams.size(), 2u);
  plan.beams[beams[0]].name = "Girder line A";
  plan.beams[beams[1]].name = "Girder line B";
  for (const bool individually : {true, false}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const ConceptResults results = Run();
    for (const char* name : {"\nGirder line A", "\nGirder line B"})
      EXPECT_PRED_FORMAT2(IsSubstring, name, results.GetText(ResultFile::CheckReport));
    Show(results);
  }
}

// The beam and columns of the roof could be smaller than those of the floor, but they get
// the section of their group, and its weight.
// column = 2 levels x (0.5 kPa x 5 m2 + half a beam of 5 m + 3 m of column) + 2 m x 2.5 m of each kind of joist
// wall   = 2 levels x (0.5 kPa x 10 m2 + 15 m2 of studs) + 2 m x 5 m of each kind of joist
TEST_P(ConceptRuns, DeadLoadReactionsIncludeTheWeightOfTheReportedSections) {
  DrawHouse();
  content.settings.analysis.ManualSelfWeight = false;
  const auto perMetre = [&](const char* name) {
    const DesignGroupRecord& group = Group(name);
    const MaterialEntry& material = *FindGroupMaterial(group);
    const float density =
        GetUnitWeight(*GetSpeciesRecord(material, 0), GetGradeRecord(material, 0, 0), material.materialType);
    EXPECT_NEAR(density * Metres(1) / Kilopascals(1), 5.2, 0.5);  // unit weight of the wood in kN/m3
    return group.width * group.depth * static_cast<float>(group.plies) * density / PerMetre(1);
  };
  const auto perArea = [&](const char* name) { return perMetre(name) / (Group(name).spacing / Metres(1)); };
  for (bool individually : {true, false}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const ConceptResults results = Run();
    EXPECT_EQ(TakeLog(), "");
    const auto section = [&](int beam) {
      return std::ranges::find(results.members, PlanItem{PlanItemKind::Beam, beam}, &ConceptMemberResult::item)
          ->section;
    };
    EXPECT_EQ(section(0) != section(1), individually);
    const double joists = perArea("Floor_Jst1") + perArea("Roof_Jst1");
    const double column = 2 * (2.5 + 2.5 * perMetre("Beam1") + 3 * perMetre("Column1")) + 5 * joists;
    const double wall = 2 * (5 + 15 * perArea("Wall1")) + 10 * joists;
    ASSERT_EQ(results.baseReactions.size(), 3u);
    for (const auto& [slot, reaction] : results.baseReactions) {
      const bool isWall = plan.IsWall(plan.verticals[slot]);
      const double dead = isWall ? wall : column, live = isWall ? 20 : 10, snow = live / 2;
      EXPECT_NEAR(reaction.total[0] / Kilonewtons(1), dead, 0.001);
      EXPECT_NEAR(reaction.factored / (isWall ? PerMetre(0.2) : Kilonewtons(1)),
                  IsUSA() ? dead + 0.75 * (live + 0.7 * snow) : 1.25 * dead + 1.5 * live + snow, 0.005);
    }
  }
}

TEST_P(ConceptRuns, MembersWithoutASectionAreReportedAsWeightless) {
  DrawHouse();
  content.settings.analysis.ManualSelfWeight = false;
  for (const char* name : {"Wall1", "Column1", "Floor_Jst1", "Roof_Jst1"}) Group(name).designed = false;
  Group("Beam1").depthTo = Metres(0.23);  // strong enough for the roof, not for the floor
  Group("Beam1").widthTo = Metres(0.18);
  const ConceptResults results = Run();
  Show(results);
  EXPECT_EQ(results.weightless.size(), 10u);
  EXPECT_NEAR(Total(results, Type::Dead), 20, 0.001);
  for (const auto& [slot, reaction] : results.baseReactions)
    EXPECT_NEAR(reaction.factored / reaction.peak[0], IsUSA() ? 1 + 0.75 * (2 + 0.7) : 1.25 + 1.5 * 2 + 1, 0.01);
  EXPECT_PRED_FORMAT2(IsSubstring, "in any design or reaction: b1, b2, c1, c2, c3, c4, j1, j2, w1, w2.", TakeLog());
  const std::string& report = results.GetText(ResultFile::DesignReport);
  EXPECT_PRED_FORMAT2(IsSubstring, "NOT INCLUDED***\n  j2  c3  c4  w2\n", report);
  EXPECT_PRED_FORMAT2(IsSubstring, "ON ANOTHER LEVEL, WHERE NO SECTION WAS FOUND***\n  b2\n", report);
  EXPECT_PRED_FORMAT2(IsSubstring, "NOT INCLUDED***\n  j1  b1  c1  c2  w1\n", report);
}

// A heavy load on a strip in the middle of the floor doesn't reach the outer joists.
TEST_P(ConceptRuns, TheGoverningJoistOfAnAreaIsListedAndOpened) {
  Start({0, 4}, {0, 2, 3, 5});
  Made(Wall("A.1, A.4"));
  Made(Wall("B.1, B.4"));
  const PlanItem area{PlanItemKind::JoistArea, Made(Joists("A.1, B.1, B.4, A.4"))};
  std::string asked;
  const TakeOverOptions options{
      .takesInnerJoist = [&](const std::string& question) { return asked = question, false; }};
  AreaLoad("A.1, B.1, B.4, A.4", Type::Dead, 0.5);
  AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 1);
  EXPECT_TRUE(TakeOverMember(content, Workspace().settings, area, options, log_));
  EXPECT_EQ(asked, "");

  AreaLoad("A.2, B.2, B.3, A.3", Type::Live, 5);
  const std::string place = IsUSA() ? "6.56 ft from side A.1 - B.1" : "2.00 m from side A.1 - B.1";
  EXPECT_TRUE(TakeOverMember(content, Workspace().settings, area, options, log_));
  EXPECT_PRED_FORMAT2(IsSubstring, place, asked);
  for (bool individually : {true, false}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const ConceptResults results = Run();
    Show(results);
    EXPECT_EQ(std::ranges::count(results.members, area, &ConceptMemberResult::item), 3);
    EXPECT_PRED_FORMAT2(IsSubstring, place, results.GetText(ResultFile::CheckReport));
    ExpectSameAfterTakingOver(results);
  }
}

TEST_P(ConceptRuns, AMemberOpenedFromABuildingHasTheSameRatiosWithEveryMaterial) {
  using enum MaterialType;
  const std::pair<const char*, MaterialType> cases[] = {
      {"Floor_Jst1", IJoist}, {"Floor_Jst1", SCL}, {"Floor_Jst1", MSR}, {"Floor_Panel1", CLT},
      {"Beam1", Steel},       {"Beam1", SCL},      {"Column1", Steel},  {"Column1", Glulam}};
  for (const auto& [name, type] : cases) {
    Start({0, 4}, {0, 3, 5.5});
    content.settings.analysis.ManualSelfWeight = false;
    if (type == Steel && IsUSA()) continue;  // the US material data have no steel
    ASSERT_TRUE(UseMaterial(name, type));
    SCOPED_TRACE(Group(name).materialName + " for " + name);
    Columns("A.1, A.2, A.3");
    Made(Beam("A.1, A.3"));
    Made(Wall("B.1, B.3"));
    Made(Joists("A.1, B.1, B.3, A.3", 0, name[0] == 'F' ? name : "Floor_Jst1"));
    AreaLoad("A.1, B.1, B.3, A.3", Type::Dead, 0.7);
    AreaLoad("A.1, B.1, B.3, A.3", Type::Live, 2);
    for (bool individually : {true, false}) {
      Workspace().settings.preferences.DesignByMember = individually;
      ConceptResults results = Run();
      EXPECT_EQ(TakeLog(), "");
      if (individually) Show(results);
      std::erase_if(results.members, [&](const auto& member) {
        return plan.GetGroup(member.item) != Slot(name) || member.side == JoistSide::Second;
      });
      results.members.resize(1);
      if (type == Steel) {
        EXPECT_PRED_FORMAT2(IsSubstring, results.members[0].section, results.GetText(ResultFile::Listing));
      }
      ExpectSameAfterTakingOver(results);
      TakeLog();
    }
  }
}

// The dialog has the nominal depth and the mass of a steel beam instead of its width and depth.
TEST_P(ConceptRuns, AGivenSteelBeamIsChecked) {
  Start({0, 4}, {0});
  if (!UseMaterial("Beam1", MaterialType::Steel)) return;  // the US material data have no steel
  Columns("A.1, B.1");
  const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1"))};
  Made(AddLineLoad(plan, {Type::Live, PerMetre(20)}, beam));
  const ConceptMemberResult found = Run().members.at(0);
  DesignGroupRecord& group = Group("Beam1");
  ASSERT_EQ(std::sscanf(found.section.c_str(), "%fx%f", &group.widthTo, &group.depthTo), 2) << found.section;
  group.widthFrom = group.widthTo;
  group.depthFrom = group.depthTo;
  const ConceptMemberResult given = Run().members.at(0);
  EXPECT_EQ(given.section, found.section);
  EXPECT_FLOAT_EQ(given.governing.ratio, found.governing.ratio);
}

// The wall above loads the whole width of the floor panel. A panel is designed as a strip, which is 1 ft or 1 m wide
// depending on the units, so the load on the strip changes with them.
TEST_P(ConceptRuns, AFloorOpenedFromABuildingKeepsItsWallLoadInOtherUnits) {
  Start({0, 2, 4}, {0, 3}, {3, 6});
  Made(Wall("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  const PlanItem floor{PlanItemKind::JoistArea, Made(Joists("A.1, C.1, C.2, A.2", 0, "Floor_Panel1"))};
  Made(AddLineLoad(plan, {Type::Live, PerMetre(8)}, {PlanItemKind::Wall, Made(Wall("C.1, C.2", 1))}));
  MemberContent taken = TakeOverMember(content, Workspace().settings, floor, {}, log_).value();
  const float ratio = FindGoverningCheck(Design(taken).member->data.product, 0).ratio;
  EXPECT_GT(ratio, 0.1f);
  WSSavedSettings other = taken.settings;
  other.format.UnitSystem = other.format.UnitSystem == Metric ? Imperial : Metric;
  ChangeSettings(taken, other);
  taken.settings = other;
  EXPECT_NEAR(FindGoverningCheck(Design(taken).member->data.product, 0).ratio / ratio, 1, 0.005);
}

// With a wider spacing, a joist carries more of all loads except its self-weight.
TEST_P(ConceptRuns, AJoistOpenedFromABuildingCarriesMoreAtAWiderSpacing) {
  Start({0, 4, 5}, {0, 3}, {3, 6});
  Made(Wall("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  const PlanItem floor{PlanItemKind::JoistArea, Made(Joists("A.1, C.1, C.2, A.2"))};
  AreaLoad("A.1, C.1, C.2, A.2", Type::Dead, 0.5);
  AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
  Made(AddLineLoad(plan, {Type::Snow, PerMetre(3)}, {PlanItemKind::Wall, Made(Wall("C.1, C.2", 1))}));
  MemberContent taken = TakeOverMember(content, Workspace().settings, floor, {}, log_).value();
  const auto getReactions = [&] {
    const RunResults own = Design(taken);
    const auto& byType = own.member->GetCurrentAnalysis()->supports.at(1).byLoadType;
    return std::array{byType.at(0).maximum, byType.at(1).maximum, byType.at(2).maximum};
  };
  const auto narrow = getReactions();
  const float spacing = taken.GetMember().GetSpacing();
  SetSpacingKeepingLoads(taken.GetMember(), 1.5f * spacing, spacing);
  MatchTributaryWidths(taken.GetMember());
  const auto wide = getReactions();
  for (size_t type = 0; type < wide.size(); ++type) EXPECT_NEAR(wide[type] / narrow[type], 1.5, 0.001) << type;
}

// Two spans of 4 m carry 10 kN/m. If only one of them is loaded, the moment is
// 49/512 wL2. In a simple beam it is wL2/8.
TEST_P(ConceptRuns, BeamsAreDesignedForLiveLoadsOnTheWorstSpans) {
  const auto spanRatio = [&](const char* beam) {
    Start({0, 4, 8}, {0});
    Columns("A.1, B.1, C.1");
    DesignGroupRecord& group = Group("Beam1");
    group.widthFrom = group.widthTo = Metres(0.2);
    group.depthFrom = group.depthTo = Metres(0.4);
    const PlanItem item{PlanItemKind::Beam, Made(Beam(beam))};
    Made(AddLineLoad(plan, {Type::Live, PerMetre(10)}, item));
    const ConceptResults results = Run();
    ExpectSameAfterTakingOver(results);
    EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("the spans where they govern") != std::string::npos,
              plan.beams[item.slot].spanCount > 1);
    return std::ranges::find(results.members, item, &ConceptMemberResult::item)->ratios.at(0);
  };
  EXPECT_NEAR(spanRatio("A.1, C.1") / spanRatio("A.1, B.1"), 49.0 / 64, 0.02);
  TakeLog();
}

// The eccentricity of beams on a column is a sixth of the column's depth, so the bending stress equals the axial
// stress: M / S = (P d / 6) / (b d2 / 6) = P / A. The load from the column above has no eccentricity.
TEST_P(ConceptRuns, BeamsLoadTheirColumnsWithTheUsualEccentricity) {
  const auto design = [&](bool loadedAbove, float eccentricity) {
    Start({0, 4}, {0}, {3, 6});
    content.settings.gravity.DefaultEccentricity = eccentricity;
    DesignGroupRecord& group = Group("Column1");
    group.widthFrom = group.widthTo = group.depthFrom = group.depthTo = Metres(0.14);
    for (int level : {0, 1}) {
      Columns("A.1, B.1", level);
      const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1", level))};
      if (level == 0 || loadedAbove) Made(AddLineLoad(plan, {Type::Dead, PerMetre(10)}, beam));
    }
    const PlanItem column{PlanItemKind::Column, FindColumnAt(plan, At("A.1"), 0)};
    MemberContent taken = TakeOverMember(content, Workspace().settings, column, {}, log_).value();
    const RunResults own = Design(taken);
    const WAnalysisResults& dead = own.member->GetCurrentAnalysis()->results.at(1);
    TakeLog();
    return std::pair(std::fabs(dead.eccentricity * dead.axialForce), std::fabs(dead.axialForce));
  };
  const auto [moment, force] = design(false, 1 / 6.0f);
  EXPECT_NEAR(moment / force / Metres(0.14), 1 / 6.0, 0.01);
  const auto [same, twice] = design(true, 1 / 6.0f);
  EXPECT_NEAR(twice / force, 2, 0.01);
  EXPECT_NEAR(same / moment, 1, 0.01);
  EXPECT_EQ(design(true, 0).first, 0);
}

// A beam with two spans of 4 m carries 10 kN/m of live load or snow. Its end reaction is between 7/16 wL = 17.5 kN and
// an uplift of wL/16 = 2.5 kN. If the load is snow, half of it remains on the other span. A girder on two columns
// supports this end of the beam at its mid-span.
TEST_P(ConceptRuns, SupportsCarryTheLargestAndSmallestReactionsOfLiveLoads) {
  for (const auto& [type, most, least] : {std::tuple(Type::Live, 17.5, -2.5), {Type::Snow, 17.5 - 1.25, 0.0}}) {
    Start({0, 4, 8}, {0, 2, 4}, {3, 6});
    Columns("A.1, A.3, B.2, C.2");
    Made(Beam("A.1, A.3"));
    Columns("A.2, B.2, C.2", 1);
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.2, C.2", 1))};
    Made(AddLineLoad(plan, {type, PerMetre(10)}, beam));
    const ConceptResults results = Run();
    const BaseReaction& below = results.baseReactions.at(FindColumnAt(plan, At("A.1"), 0));
    const double factor = IsCanada() ? 1.5 : type == Type::Snow ? 0.7 : 1;  // load factor by the NBC or ASCE 7-22
    EXPECT_NEAR(below.total[static_cast<size_t>(type)] / Kilonewtons(1), 7.5, 0.01) << "on both spans";
    EXPECT_NEAR(below.peak[static_cast<size_t>(type)] / Kilonewtons(1), 8.75, 0.01);
    EXPECT_NEAR(below.factored / Kilonewtons(1), factor * most / 2, 0.01);
    EXPECT_NEAR(below.uplift / Kilonewtons(1), factor * least / 2, 0.01);
    ExpectSameAfterTakingOver(results);
    TakeLog();
  }
}

// A beam with spans of 2 m and 6 m carries 10 kN/m. Live load on the short span presses its outer column with 9.4 kN,
// and live load on the long one lifts it with 16.9 kN.
TEST_P(ConceptRuns, AColumnThatCanBeLiftedShowsItsDownwardLoad) {
  for (const auto& [type, peak] : {std::pair(Type::Live, 9.375), {Type::Wind, -7.5}}) {
    Start({0, 2, 8}, {0});
    Columns("A.1, B.1, C.1");
    Made(AddLineLoad(plan, {type, PerMetre(10)}, {PlanItemKind::Beam, Made(Beam("A.1, C.1"))}));
    const ConceptResults results = Run();
    const BaseReaction& outer = results.baseReactions.at(FindColumnAt(plan, At("A.1"), 0));
    EXPECT_NEAR(outer.peak[static_cast<size_t>(type)] / Kilonewtons(1), peak, 0.01);
    if (type == Type::Live) EXPECT_NEAR(outer.uplift / Kilonewtons(1), (IsCanada() ? -1.5 : -1) * 16.875, 0.02);
    TakeLog();
  }
}

// Options that were saved as default for a single beam apply to all later buildings.
TEST_P(ConceptRuns, LoadOptionsThatNoFormShowsAreReported) {
  DrawHouse();
  const auto tells = [&](const char* option) {
    return Run().GetText(ResultFile::DesignReport).find(option) != std::string::npos;
  };
  const char *weight = "SELF-WEIGHT of the members is NOT INCLUDED",
             *duration = "Custom duration factor for Snow load = 1.60.",
             *creep = "deflection from permanent loads is multiplied by 2.25";
  WAnalysisSettings& options = content.settings.analysis;
  options.ManualSelfWeight = false;
  EXPECT_FALSE(tells(weight));
  EXPECT_FALSE(tells(duration));
  EXPECT_FALSE(tells("deflection from permanent loads is multiplied by"));
  options.ManualSelfWeight = true;
  content.settings.gravity.TotalDeflectionFactor = 2.25f;
  EXPECT_TRUE(tells(weight));
  EXPECT_TRUE(tells(creep));
  // Canada always uses the load duration factors of O86.
  if (IsCanada()) return;
  options.DurationFactors[static_cast<size_t>(Type::Snow)] = 1.6f;
  EXPECT_TRUE(tells(duration));
}

// The report has to name unusual settings, such as an unsupported length that ends at points of zero moment. Joists on
// three walls with a cantilever have such points.
TEST_P(ConceptRuns, UnusualDesignSettingsAreReported) {
  Start({0, 4, 8, 9}, {0, 5});
  for (const char* wall : {"A.1, A.2", "B.1, B.2", "C.1, C.2"}) Made(Wall(wall));
  Made(Joists("A.1, D.1, D.2, A.2"));
  AreaLoad("A.1, D.1, D.2, A.2", Type::Live, 2);
  const auto tells = [&](const char* setting) {
    return Run().GetText(ResultFile::DesignReport).find(setting) != std::string::npos;
  };
  WGravityDesignSettings& gravity = content.settings.gravity;
  const std::tuple<bool WGravityDesignSettings::*, const char*, bool> settings[] = {
      {&WGravityDesignSettings::LuZeroMoment, "ends at points of zero moment", true},
      {&WGravityDesignSettings::CaliforniaDsaCheck, "Long-term deflection = 1.5", IsUSA()}};
  for (const auto& [setting, text, told] : settings) {
    EXPECT_FALSE(tells(text));
    gravity.*setting = true;
    EXPECT_EQ(tells(text), told);
  }
}

// A reviewer only has the report, not the dialog.
TEST_P(ConceptRuns, TheReportContainsTheDesignCriteriaOfEachGroup) {
  DrawHouse();
  DesignGroupRecord& beam = Group("Beam1");
  beam.liveLimit = 480;
  beam.totalLimit = 300;
  beam.supportTop = LateralSupport::AtSupports;
  beam.fireExposure = 3;
  beam.fireDuration = 45;
  Group("Column1").supportD = LateralSupport::Continuous;
  Group("Column1").dryService = false;
  content.settings.analysis.ImportanceFactor = 3;
  content.settings.gravity.TemperatureFactor = 1;
  const std::string report = Run().GetText(ResultFile::DesignReport);
  for (const char* text :
       {"Beam1           L/480  L/300   held at supports; fire of 45 min on 3 sides\n",
        IsUSA() ? "Column1         L/120  L/120   held along d; wet service\n"
                : "Column1         L/180  L/180   held along d; wet service\n",
        "Floor_Jst1      L/360  ", "Roof_Jst1       L/240  ",
        IsUSA() ? "  Level 2   Load3: Dead 10.4 psf, on A.1 B.1 B.2 A.2\n"
                : "  Level 2   Load4: Snow 1 kN/m^2, on A.1 B.1 B.2 A.2\n",
        IsUSA() ? "  Gridlines A at 0'; B at 13'-1.48\"\n            1 at 0'; 2 at 16'-4.85\"\n"
                : "  Gridlines A at 0 m; B at 4 m\n            1 at 0 m; 2 at 5 m\n",
        IsUSA() ? "TEMPERATURE of the wood in service: 100F<T<=125F." : "Importance of the building: Post-disaster."})
    EXPECT_PRED_FORMAT2(IsSubstring, text, report);
}

// Older files and default settings may contain criteria that the dialog of groups doesn't show.
TEST_P(ConceptRuns, CriteriaThatNoFormShowsAreReported) {
  DrawHouse();
  DesignGroupRecord& beam = Group("Beam1");
  beam.permanentLimit = 500;
  beam.liveLoadsAreConstruction = true;
  beam.notchKind = NotchKind::Bottom;
  beam.notchEnds = NotchedEnds::Both;
  beam.notchDepth = Metres(0.02);
  Group("Column1").lengthFactorD = 0.5f;  // strengthens the column
  const std::string report = Run().GetText(ResultFile::DesignReport);
  content.settings.gravity.DefaultEccentricity = 0;
  const std::string withoutEccentricity = Run().GetText(ResultFile::DesignReport);
  EXPECT_PRED_FORMAT2(IsSubstring, "toward the load face only, by 17 % of", report);
  EXPECT_PRED_FORMAT2(IsSubstring, "COLUMN LOADS have no eccentricity", withoutEccentricity);
  for (const char* text : {IsUSA() ? "live loads during construction" : "permanent deflection L/500", "notched by",
                           "held at its ends; Ke 1.00 (b), 0.50 (d)"})
    EXPECT_PRED_FORMAT2(IsSubstring, text, report);
}

// The building's report must include the warnings of each member's own report.
TEST_P(ConceptRuns, WhatIsNotCheckedIsReported) {
  Start({0, 4, 6}, {0, 5});
  Columns("A.1, B.1, A.2, B.2");
  Made(Beam("A.1, C.1", 0, "Beam2"));
  Made(Beam("A.2, C.2", 0, "Beam2"));
  Made(Joists("A.1, C.1, C.2, A.2"));
  AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 2);
  const bool steel = UseMaterial("Beam2", MaterialType::Steel);  // false in the US, whose data have no steel
  Group("Column1").fireExposure = 4;
  Group("Column1").fireDuration = 30;
  Group("Column1").fireProtection = BoardProtection::OneThin;
  const std::string report = Run().GetText(ResultFile::DesignReport);
  for (const auto& [text, told] : {std::pair("WEBS are not checked", steel),
                                   {"FIRE: the time for which gypsum boards protect", IsUSA()},
                                   {"FIRE: bearings, hangers and connections are not checked", IsCanada()},
                                   {"FIRE: hangers and connections are not checked", IsUSA()},
                                   {"check the other direction", true}})
    EXPECT_EQ(report.find(text) != std::string::npos, told) << text << report;
}

TEST_P(ConceptRuns, MaterialsOfAUsersOwnAreReported) {
  AddMadeMaterial("own", DatabaseType::Column, "Lumber-soft", DatabaseType::Column, [](MaterialDatabase&) {});
  for (const bool own : {false, true}) {
    Start({0, 4}, {0, 5});
    Columns("A.1, B.1");
    Made(Beam("A.1, B.1"));
    if (own) Group("Column1").materialName = "own";
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("Group Column1. Design values are from a custom") != std::string::npos, own) << report;
  }
}

// The design uses 0 for a weight that the user's database lacks.
TEST_P(ConceptRuns, ValuesThatAUsersMaterialLacksAreReported) {
  AddMadeMaterial("weightless", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase& database) {
    for (DatabaseSpecies& species : database.species) species.record.specificGravity = 0;
  });
  for (const bool own : {false, true}) {
    Start({0, 4}, {0, 5});
    Columns("A.1, B.1");
    Made(AddLineLoad(plan, {Type::Live, PerMetre(1)}, {PlanItemKind::Beam, Made(Beam("A.1, B.1"))}));
    content.settings.analysis.ManualSelfWeight = false;
    ASSERT_TRUE(UseMaterial("Beam1", MaterialType::Sawn));
    if (own) Group("Beam1").materialName = "weightless";
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("Group Beam1. The materials database has no weight") != std::string::npos, own) << report;
    EXPECT_EQ(TakeLog().find("Group Beam1. The materials database has no weight") != std::string::npos, own);
  }
}

// A balcony continues 2 m beyond a span of 4 m. A live load of 5 kPa on the balcony lifts the other end of the joists
// with 2.5 kN/m. A dead load of 0.5 kPa only compresses the support there with 0.75 kN/m.
TEST_P(ConceptRuns, MembersWithUpliftAreReported) {
  for (const auto& [place, lifts] : {std::pair("B.1, C.1, C.2, B.2", true), {"A.1, B.1, B.2, A.2", false}}) {
    Start({0, 4, 6}, {0, 5});
    Made(Wall("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, C.1, C.2, A.2"));
    AreaLoad("A.1, C.1, C.2, A.2", Type::Dead, 0.5);
    AreaLoad(place, Type::Live, 5);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("causes uplift at a support of these members: j1, w1.") != std::string::npos, lifts) << place;
    EXPECT_EQ(report.find("UPLIFT") != std::string::npos, lifts) << place;
  }
}

// Where the wind uplift is greatest, the dead load is greater too. One half of the roof has 1 kPa of dead load and -1.5
// kPa of wind, the other half 0.2 and -0.3 kPa.
TEST_P(ConceptRuns, TheUpliftOfAWallCombinesLoadsOfTheSamePlace) {
  Start({0, 4}, {0, 3, 6});
  Made(Wall("A.1, A.3"));
  Made(Wall("B.1, B.3"));
  Made(Joists("A.1, B.1, B.3, A.3", 0, "Roof_Jst1"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Dead, 1);
  AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, -1.5);
  AreaLoad("A.2, B.2, B.3, A.3", Type::Dead, 0.2);
  AreaLoad("A.2, B.2, B.3, A.3", Type::Wind, -0.3);
  const double uplift = IsUSA() ? 0.6 * 2 - 0.6 * 3 : 0.9 * 2 - 1.4 * 3;
  for (const auto& [slot, reaction] : Run().baseReactions) EXPECT_NEAR(reaction.uplift / PerMetre(1), uplift, 0.01);
}

// The user enters both the wind pressure and the wind uplift on a roof. Each column of the floor below gets a quarter
// of 40 m2 through a beam and the column on it.
TEST_P(ConceptRuns, WindPressureAndWindUpliftDoNotRelieveEachOther) {
  const auto findReaction = [&](const std::vector<double>& winds) {
    Start({0, 4, 8}, {0, 2.5, 5}, {3, 6});
    Columns("B.1, B.3");
    Made(Beam("B.1, B.3"));
    for (const char* wall : {"A.1, A.3", "C.1, C.3"})
      for (int level : {0, 1}) Made(Wall(wall, level));
    Columns("B.2", 1);
    Columns("A.2, C.2", 1);
    Made(Beam("A.2, C.2", 1));
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(1)}, {PlanItemKind::Beam, 1}));
    for (double wind : winds) Made(AddLineLoad(plan, {Type::Wind, PerMetre(wind)}, {PlanItemKind::Beam, 1}));
    return Run().baseReactions.at(FindColumnAt(plan, At("B.1"), 0));
  };
  const BaseReaction down = findReaction({4}), up = findReaction({-6}), both = findReaction({4, -6});
  EXPECT_GT(down.factored, 1.5 * up.factored);
  EXPECT_LT(up.uplift, -Kilonewtons(5));
  EXPECT_NEAR(both.factored / down.factored, 1, 1e-3);
  EXPECT_NEAR(both.uplift / up.uplift, 1, 1e-3);
  constexpr auto wind = static_cast<size_t>(Type::Wind);
  EXPECT_NEAR(both.peak[wind] / up.peak[wind], 1, 1e-3);
  EXPECT_NEAR(both.reversed[wind] / down.peak[wind], 1, 1e-3);
  EXPECT_EQ(up.reversed[wind], 0);
  TakeLog();
}

// A seismic force of 6 kN acts downwards 2 m beyond a span of 4 m, and lifts the far support with 3 kN. At mid-span,
// the same force acts upwards and adds another 3 kN.
TEST_P(ConceptRuns, ForcesOfOneEarthquakeActTogether) {
  Start({0, 2, 4, 6}, {0});
  Columns("A.1, C.1");
  Made(Beam("A.1, D.1"));
  Made(AddPointLoad(plan, {Type::Seismic, Kilonewtons(6)}, At("D.1"), 0));
  Made(AddPointLoad(plan, {Type::Seismic, Kilonewtons(-6)}, At("B.1"), 0));
  const ConceptResults results = Run();
  const BaseReaction& far = results.baseReactions.at(FindColumnAt(plan, At("A.1"), 0));
  EXPECT_NEAR(far.peak[static_cast<size_t>(Type::Seismic)] / Kilonewtons(1), -6, 0.01);
  EXPECT_NEAR(far.uplift / Kilonewtons(1), IsUSA() ? -0.7 * 6 : -6, 0.01);
  TakeLog();
}

// If a building has only one level, that level counts as the roof. So its new joists belong to a group of roof joists.
TEST_P(ConceptRuns, AFloorThatIsDesignedAsARoofIsReported) {
  for (const auto& [group, type, kilopascals, told] : {std::tuple("Roof_Jst1", Type::Live, 1.9, true),
                                                       {"Roof_Jst1", Type::Live, 1.0, IsUSA()},
                                                       {"Roof_Jst1", Type::Snow, 3.0, false},
                                                       {"Floor_Jst1", Type::Live, 1.9, false}}) {
    Start({0, 4}, {0, 5});
    Made(Wall("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2", 0, group));
    AreaLoad("A.1, B.1, B.2, A.2", type, kilopascals);
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("support the live load of a floor") != std::string::npos, told)
        << group << " " << kilopascals;
  }
}

// Over the wall in the middle, the bottom edge of the joists is in compression.
TEST_P(ConceptRuns, UnbracedBottomEdgesOfContinuousJoistsAreReported) {
  for (const bool held : {false, true}) {
    Start({0, 3.6, 7.2}, {0, 5});
    for (const char* wall : {"A.1, A.2", "B.1, B.2", "C.1, C.2"}) Made(Wall(wall));
    Made(Joists("A.1, C.1, C.2, A.2", 0, "Floor_Jst1"));
    AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 1.9);
    if (held) Group("Floor_Jst1").supportBottom = 0;
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_NE(report.find("JOISTS that are continuous over a support (j1)") != std::string::npos, held);
    for (const char* note : {"are designed as continuous (j1)", "no doors and windows in this mode"})
      EXPECT_PRED_FORMAT2(IsSubstring, note, report);
  }
}

// The greatest load is snow of 10 kPa. Live loads up to 4.79 kPa (100 psf) are then reduced to one half.
TEST_P(ConceptRuns, LiveLoadsAreReducedNextToSnowOnlyUpTo100Psf) {
  if (IsCanada()) return;
  for (const auto& [live, part] : {std::pair(4.0, 0.5), {7.5, 1.0}}) {
    DrawHouse();
    content.settings.gravity.Procedure = DesignProcedure::LRFD;
    content.settings.analysis.LRFDUsePt5Live = true;
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, live - 2);
    AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 9, 1);
    const ConceptResults results = Run();
    const BaseReaction& column = results.baseReactions.at(FindColumnAt(plan, At("A.1"), 0));
    EXPECT_NEAR(column.factored / Kilonewtons(5), 1.2 * 1 + 10 + part * live, 0.02);
    EXPECT_EQ(TakeLog().find("factor of 1.0 has been applied to L") != std::string::npos, part == 1);
    EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("HALF OF THE LIVE LOAD") != std::string::npos, part < 1);
    const auto taken = TakeOverMember(content, Workspace().settings, {PlanItemKind::Beam, 0}, {}, log_);
    EXPECT_EQ(taken.value().settings.analysis.LRFDUsePt5Live, part < 1);
    TakeLog();
  }
}

TEST_P(ConceptRuns, AGivenSizeThatFailsInAFireIsInEveryReport) {
  DrawHouse();
  DesignGroupRecord& group = Group("Beam1");
  group.widthFrom = group.widthTo = Metres(0.151);
  group.depthFrom = group.depthTo = Metres(0.333);
  const ConceptResults cold = Run();
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(cold.GetText(ResultFile::Listing).find("not found"), std::string::npos);
  group.fireExposure = 3;
  group.fireDuration = 90;
  // Canada: method 0 calculates the fire resistance in minutes by formulas, and method 1 designs
  // the section that remains after the fire.
  for (int method : {0, 1}) {
    content.settings.gravity.FireMethod = method;
    const ConceptResults results = Run();
    Show(results);
    const std::string told = TakeLog();
    EXPECT_PRED_FORMAT2(IsSubstring, "No section passes for group(s) Beam1", told);
    EXPECT_EQ(told.find("has a fire resistance of only 69 minutes. The required time is 90") != std::string::npos,
              IsCanada() && method == 0)
        << told;
    for (ResultFile file : {ResultFile::DesignReport, ResultFile::CheckReport})
      EXPECT_PRED_FORMAT2(IsSubstring, " FAILS", results.GetText(file));
    EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("one more outer tension lamination") != std::string::npos,
              IsUSA())
        << "in Canada nothing is left";
    EXPECT_PRED_FORMAT2(IsSubstring, IsUSA() ? "Bending(f) FAILS" : "Fire FAILS",
                        results.GetText(ResultFile::CheckReport));
    if (IsUSA() && method == 1) {
      EXPECT_PRED_FORMAT2(IsSubstring, "90.0     < 90.0", results.GetText(ResultFile::DesignReport));
    }
  }
}

// The design assumes that the load acts in the middle of the section that remains after the fire. This isn't
// true if a column chars more on one side.
TEST_P(ConceptRuns, AColumnThatCharsMoreOnOneSideIsReported) {
  DrawHouse();
  content.settings.gravity.FireMethod = 1;
  DesignGroupRecord& group = Group("Column1");
  group.materialName = "Timber-soft";
  group.fireDuration = 45;
  for (const int sides : {0, 3, 4}) {
    group.fireExposure = sides;
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("this column chars more") != std::string::npos, sides == 3) << report;
  }
}

TEST_P(ConceptRuns, RequiredGradingOfPostsWithABeamGradeIsReported) {
  DrawHouse();
  for (const char* material : {"Lumber-soft", "Timber-soft"})
    for (const bool asked : {false, true}) {
      Group("Column1").materialName = material;
      content.settings.gravity.UseBeamStringerGrade = asked;
      const std::string report = Run().GetText(ResultFile::DesignReport);
      EXPECT_EQ(report.find("must therefore be graded") != std::string::npos, asked && *material == 'T') << report;
    }
}

TEST_P(ConceptRuns, RequiredGradingOfContinuousTimbersIsReported) {
  for (const bool continuous : {true, false}) {
    Start({0, 4}, {0, 4, 8});
    ASSERT_TRUE(UseMaterial("Beam1", MaterialType::Sawn));
    Group("Beam1").materialName = "Timber-soft";
    Columns("A.1, A.2, A.3");
    for (const char* ends : {"A.1, A.2", "A.2, A.3"})
      if (!continuous) Made(AddLineLoad(plan, {Type::Live, PerMetre(8)}, {PlanItemKind::Beam, Made(Beam(ends))}));
    if (continuous) Made(AddLineLoad(plan, {Type::Live, PerMetre(8)}, {PlanItemKind::Beam, Made(Beam("A.1, A.3"))}));
    const std::string report = Run().GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("Timbers b1. GRADING") != std::string::npos, continuous) << report;
  }
}

TEST_P(ConceptRuns, WoodThatTheCatalogueNoLongerHasIsReported) {
  DrawHouse();
  Group("Beam1").species = Group("Column1").grade = 777;
  const ConceptResults results = Run();
  const std::string told = TakeLog();
  for (const char* text : {"For group Beam1, a previously saved species", "For group Column1, a previously saved grade",
                           "No section passes for group(s) Beam1, Column1"})
    EXPECT_PRED_FORMAT2(IsSubstring, text, told);
  EXPECT_EQ(told.find("saved species"), told.rfind("saved species"));
  for (const auto& [slot, reaction] : results.baseReactions) EXPECT_GT(reaction.factored, reaction.peak[1]);
}

// The wind uplift on one half of the roof is greater than the wind pressure on the other half.
TEST_P(ConceptRuns, AWallIsDesignedForWindPressureAndWindUplift) {
  Start({0, 4}, {0, 2, 4});
  const int wall = Made(Wall("A.1, A.3"));
  Made(Wall("B.1, B.3"));
  Made(Joists("A.1, B.1, B.3, A.3", 0, "Roof_Jst1"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, 2);
  AreaLoad("A.2, B.2, B.3, A.3", Type::Wind, -3);
  const BaseReaction reaction = Run().baseReactions.at(wall);
  EXPECT_GT(reaction.factored, 0);
  EXPECT_NEAR(reaction.uplift / reaction.factored, -1.5, 0.01);
}

// The joists run across the slope, so snow also bends them sideways.
TEST_P(ConceptRuns, WindDoesNotRelieveJoistsAcrossASlope) {
  Start({0, 2}, {0, 3});
  for (GRIDPOINT point : Points("A.2, B.2")) Made(SetGridpointElevation(plan, point, 0, Metres(4)));
  Made(Wall("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  const PlanItem area{PlanItemKind::JoistArea, Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"))};
  AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1.5);
  const std::string calm = Run().members.at(0).section;
  AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, 0.05);
  ConceptResults windy = Run();
  EXPECT_EQ(std::ranges::count(windy.members, area, &ConceptMemberResult::item), 2);
  windy.members.resize(1);
  EXPECT_EQ(windy.members[0].section, calm);
  ExpectSameAfterTakingOver(windy);
}

// A joist across a slope carries the same width of roof, measured along the slope, as a joist in a level roof.
TEST_P(ConceptRuns, WindPressureActsOnTheSlopedArea) {
  std::vector<ConceptMemberResult> joists;
  for (double height : {3.0, 5.0}) {
    Start({0, 4}, {0, 2});
    for (GRIDPOINT point : Points("A.2, B.2")) Made(SetGridpointElevation(plan, point, 0, Metres(height)));
    Made(Wall("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, 2);
    const ConceptResults results = Run();
    joists.push_back(results.members.at(0));
    EXPECT_NEAR(Total(results, Type::Wind), 16, 0.01);
  }
  EXPECT_EQ(joists[1].section, joists[0].section);
  EXPECT_NEAR(joists[1].governing.ratio, joists[0].governing.ratio, 0.01);
}

// At 45 degrees, 0.71 of the dead load acts against uplift. A level roof with less dead load has the same result.
TEST_P(ConceptRuns, AgainstUpliftDeadLoadCountsPerpendicularToTheSlope) {
  std::vector<GoverningCheck> found;
  for (const bool slopes : {false, true}) {
    Start({0, 1}, {0, 2});
    DesignGroupRecord& joists = Group("Roof_Jst1");  // strong enough that wind uplift governs
    joists.widthFrom = joists.widthTo = Metres(0.089);
    joists.depthFrom = joists.depthTo = Metres(0.235);
    for (GRIDPOINT point : Points("A.2, B.2")) Made(SetGridpointElevation(plan, point, 0, Metres(slopes ? 5 : 3)));
    Made(Wall("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Dead, slopes ? 5 : 5 * std::sqrt(0.5));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, -25);
    ConceptResults results = Run();
    found.push_back(results.members.at(0).governing);
    results.members.resize(1);
    ExpectSameAfterTakingOver(results);
  }
  EXPECT_EQ(found[1].criterion, found[0].criterion);
  EXPECT_NEAR(found[1].ratio / found[0].ratio, 1, 0.002);
}

// A joist that runs across a slope leans to one side. If it stood upright, it would
// pass under the wind load, which governs.
TEST_P(ConceptRuns, IJoistsAcrossASlopeAreRefused) {
  for (const bool across : {false, true}) {
    Start({0, 2}, {0, 3});
    for (GRIDPOINT point : Points(across ? "A.2, B.2" : "B.1, B.2"))
      Made(SetGridpointElevation(plan, point, 0, Metres(4)));
    Made(Wall("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    const PlanItem area{PlanItemKind::JoistArea, Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"))};
    ASSERT_TRUE(UseMaterial("Roof_Jst1", MaterialType::IJoist));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1);
    AreaLoad("A.1, B.1, B.2, A.2", Type::Wind, 2);
    const ConceptResults results = Run();
    const auto says = [](const std::string& text, const std::string& part) {
      return text.find(part) != std::string::npos;
    };
    EXPECT_EQ(says(TakeLog(), "run across a slope, which tilts their section: " + plan.GetName(area)), across);
    EXPECT_EQ(
        says(results.GetText(ResultFile::DesignReport), "Roof_Jst1   Could not design. Members run across a slope"),
        across);
    EXPECT_EQ(std::ranges::count(results.members, area, &ConceptMemberResult::item), across ? 0 : 2);
    EXPECT_NEAR(Total(results, Type::Snow), 6, 0.01);
    MemberContent taken = TakeOverMember(content, Workspace().settings, area, {}, log_).value();
    EXPECT_EQ(Design(taken).Passed(), !across);
    EXPECT_EQ(says(TakeLog(), "oblique angle"), across);
  }
}

TEST_P(ConceptRuns, PanelsWithoutDesignRulesAreRefused) {
  DrawHouse();
  content.settings.gravity.O86Version = 2009;
  EXPECT_EQ(FindRunObstacle(content), "");
  Made(SetMemberGroup(plan, {PlanItemKind::JoistArea, 0}, Slot("Floor_Panel1")));
  EXPECT_EQ(FindRunObstacle(content).empty(), IsUSA());
}

TEST_P(ConceptRuns, AReportThatCannotBeWrittenIsReported) {
  DrawHouse();
  Workspace().settings.preferences.SaveFilesInProjectFolder = true;
  EXPECT_TRUE(Run({}, folder_ / "gone/House.qza").IsAvailable(ResultFile::Listing));
  const std::string told = TakeLog();
  for (const char* text : {"Cannot open file", "Unable to open output file for Materials List", "path is invalid"})
    EXPECT_PRED_FORMAT2(IsSubstring, text, told);
}

TEST_P(ConceptRuns, AMemberOpenedFromABuildingHasTheSameRatios) {
  Start({0, 3, 4, 5}, {0, 2, 4, 7}, {3, 6});
  content.settings.analysis.ManualSelfWeight = false;
  content.settings.analysis.ImportanceFactor = IsCanada() ? 2 : 1;
  content.settings.gravity.TemperatureFactor = IsUSA() ? 1 : 0;
  Columns("A.1, A.3, A.4, C.1, C.4");
  Made(Beam("A.1, A.4"));
  Made(Beam("C.1, C.4"));
  Made(Joists("A.1, D.1, D.4, A.4"));
  AreaLoad("A.1, D.1, D.4, A.4", Type::Dead, 0.6);
  AreaLoad("A.1, B.1, C.4, A.4", Type::Live, 2);
  for (GRIDPOINT point : Points("A.2, A.4")) Made(SetGridpointElevation(plan, point, 1, Metres(7)));
  Columns("A.2, A.4", 1);
  Made(Beam("A.2, A.4", 1));
  Made(Wall("C.2, C.4", 1));
  Made(Joists("A.2, C.2, C.4, A.4", 1, "Roof_Jst1"));
  for (Type type : {Type::Dead, Type::Snow, Type::Live}) AreaLoad("A.2, C.2, C.4, A.4", type, 0.8, 1);
  for (bool individually : {true, false}) {
    Workspace().settings.preferences.DesignByMember = individually;
    ConceptResults results = Run();
    // Opening a member calculates the loads of the whole building again, which is slow. So some members
    // aren't tested: if each member is designed by itself, only one of the columns is opened, and if members
    // are designed by group, only the beams are.
    std::erase_if(results.members, [&](const ConceptMemberResult& member) {
      return individually ? member.item.kind == PlanItemKind::Column && member.item.slot != 0
                          : member.item.kind != PlanItemKind::Beam;
    });
    ExpectSameAfterTakingOver(results);
  }
}

TEST_P(ConceptRuns, TheUsersAbsoluteDeflectionLimitsApply) {
  DrawHouse();
  Run();
  const float usual = Group("Beam1").depth;
  const std::string mark = GetConceptMark(content, Workspace().settings);
  Workspace().settings.defaults.DeflectionLimits[DeflectionLimitRow::Absolute][DeflectionLimitColumn::Beam] =
      Metres(0.003);
  EXPECT_NE(GetConceptMark(content, Workspace().settings), mark);
  const ConceptResults results = Run();
  EXPECT_GT(Group("Beam1").depth, usual);
  ExpectSameAfterTakingOver(results);
}

TEST_P(ConceptRuns, EveryKindOfGroupIsDesigned) {
  DrawHouse();
  content.settings.analysis.ManualSelfWeight = false;
  Made(SetMemberGroup(plan, {PlanItemKind::JoistArea, 0}, Slot("Floor_Panel1")));
  Made(SetMemberGroup(plan, {PlanItemKind::JoistArea, 1}, Slot("Roof_Panel1")));
  Made(SetMemberGroup(plan, {PlanItemKind::Wall, plan.GetSlots(PlanItemKind::Wall, 0).front()}, Slot("Wall_Panel1")));
  const ConceptResults results = Run();
  EXPECT_EQ(TakeLog(), "");
  EXPECT_NEAR(Total(results, Type::Live), 40, 0.01);
  ExpectSameAfterTakingOver(results);
  Show(results);
}

TEST_P(ConceptRuns, ConditionsAndFireProtectionReachTheMembers) {
  DrawHouse();
  content.settings.analysis.ImportanceFactor = static_cast<int>(ImportanceCategory::High);
  content.settings.gravity.TemperatureFactor = 2;
  Group("Beam1").fireExposure = 3;
  Group("Beam1").fireDuration = 90;
  const auto sizeWith = [&](int protection) {
    Group("Beam1").fireProtection = static_cast<BoardProtection>(protection);
    Run();
    return Group("Beam1").width * Group("Beam1").depth;
  };
  const float bare = sizeWith(0);
  EXPECT_LT(sizeWith(4), bare);
  const auto taken = TakeOverMember(content, Workspace().settings, {PlanItemKind::Beam, 0}, {}, log_);
  const WMemberData& data = taken.value().GetMember().data;
  EXPECT_EQ(data.importanceCategory, ImportanceCategory::High);
  EXPECT_EQ(static_cast<int>(data.temperature), 2);
  EXPECT_EQ(data.fireDesign.requiredMinutes, 90);
}

// Lumber is up to 4 in thick, in Canada less than 114 mm. Beyond that it would have the higher strength of lumber.
TEST_P(ConceptRuns, AGroupWithATypedSizeFailsIfItsGradeDoesNotExistInThisSize) {
  Start({0, 2}, {0});
  Columns("A.1, B.1");
  const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1"))};
  Made(AddLineLoad(plan, {Type::Live, PerMetre(1)}, beam));
  ASSERT_TRUE(UseMaterial("Beam1", MaterialType::Sawn));
  DesignGroupRecord& group = Group("Beam1");
  group.depthFrom = group.depthTo = Metres(0.24);
  for (const float thickness : {0.1f, 0.115f}) {
    group.widthFrom = group.widthTo = Metres(thickness);
    const ConceptResults results = Run();
    const bool passes = thickness < 0.11f;
    EXPECT_EQ(std::ranges::find(results.members, beam, &ConceptMemberResult::item)->passed, passes);
    EXPECT_EQ(TakeLog().find("has no strength in this size") == std::string::npos, passes);
  }
}

// The beam consists of pieces side by side that aren't glued together.
TEST_P(ConceptRuns, GlulamWiderThanABoardIsNotEdgeBonded) {
  if (IsCanada()) return;  // no Canadian value depends on edge bonding
  Start({0, 4}, {0});
  Columns("A.1, B.1");
  const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1"))};
  Made(AddLineLoad(plan, {Type::Live, PerMetre(4)}, beam));
  DesignGroupRecord& group = Group("Beam1");
  group.depthFrom = group.depthTo = 15;
  for (const float inches : {8.75f, 12.25f}) {
    group.widthFrom = group.widthTo = inches;
    ExpectSameAfterTakingOver(Run());
    const auto taken = TakeOverMember(content, Workspace().settings, beam, {}, log_);
    EXPECT_EQ(taken.value().GetMember().data.nonEdgeBonded, inches > 10.75f) << inches;
  }
}

// The long beam needs depth for its deflection, the short one needs area for its shear.
TEST_P(ConceptRuns, TheSectionOfAGroupSatisfiesEachOfItsMembers) {
  Start({0, 1.5, 8}, {0, 3});
  Columns("A.1, C.1, A.2, B.2");
  Made(AddLineLoad(plan, {Type::Live, PerMetre(4)}, {PlanItemKind::Beam, Made(Beam("A.1, C.1"))}));
  Made(AddLineLoad(plan, {Type::Live, PerMetre(130)}, {PlanItemKind::Beam, Made(Beam("A.2, B.2"))}));
  Workspace().settings.preferences.DesignByMember = false;
  const ConceptResults results = Run();
  EXPECT_EQ(results.members.at(0).section, results.members.at(1).section);
  EXPECT_TRUE(results.members[0].passed && results.members[1].passed);
  EXPECT_FLOAT_EQ(Group("Beam1").governingRatio,
                  std::max(results.members[0].governing.ratio, results.members[1].governing.ratio));
}

// If bearing lengths are rounded, a design may alternate between two lengths of the same bearing:
// the shorter one is insufficient, but if the longer one is used, the shorter one would suffice. A
// given section must be checked even then.
TEST_P(ConceptRuns, AGivenSectionIsCheckedWhateverItsRoundedBearings) {
  int checked = 0;
  for (int load = 1; load <= 40; ++load) {
    Start({0, 2.5}, {0});
    content.settings.gravity.UnknownBearingType = static_cast<int>(UnknownBearingRule::Rounded);
    ASSERT_TRUE(UseMaterial("Beam1", MaterialType::Sawn));
    DesignGroupRecord& group = Group("Beam1");
    group.widthFrom = group.widthTo = IsUSA() ? 1.5f : 38;
    group.depthFrom = group.depthTo = IsUSA() ? 15.25f : 387;
    Columns("A.1, B.1");
    Made(AddLineLoad(plan, {Type::Snow, PerMetre(0.25 * load)}, {PlanItemKind::Beam, Made(Beam("A.1, B.1"))}));
    checked += !Run().members.at(0).section.empty();
    TakeLog();
  }
  EXPECT_EQ(checked, 40);
}

TEST_P(ConceptRuns, NoMemberOfAGroupWithoutSectionShowsRatios) {
  Start({0, 4}, {0, 3});
  Columns("A.1, B.1, A.2, B.2");
  Group("Beam1").depthTo = Metres(0.3);
  for (const auto& [ends, load] : {std::pair("A.1, B.1", 1), {"A.2, B.2", 200}})
    Made(AddLineLoad(plan, {Type::Live, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends))}));
  Workspace().settings.preferences.DesignByMember = false;
  const std::string report = Run().GetText(ResultFile::CheckReport);
  EXPECT_PRED_FORMAT2(IsSubstring, "Beam1", TakeLog());
  EXPECT_PRED_FORMAT2(IsSubstring, Format("%-15s%-15sNo section found", plan.beams[0].name, "Beam1"), report);
}

// 10 kN act at the tip, 2 m beyond a span of 4 m. The near column gets 15 kN, and the far one 5 kN of uplift.
TEST_P(ConceptRuns, ALoadAtTheTipOfACantileverIsDesignedFor) {
  Start({0, 4, 6}, {0});
  Columns("A.1, B.1");
  const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, C.1"))};
  Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(10)}, At("C.1"), 0));
  const ConceptResults results = Run();
  EXPECT_NEAR(results.baseReactions.at(0).total[0] / Kilonewtons(1), -5, 0.01);
  EXPECT_NEAR(results.baseReactions.at(1).total[0] / Kilonewtons(1), 15, 0.01);
  MemberContent taken = TakeOverMember(content, Workspace().settings, beam, {}, log_).value();
  const RunResults own = Design(taken);
  ASSERT_TRUE(own.HasResults()) << TakeLog();
  EXPECT_NEAR(own.member->GetCurrentAnalysis()->supports[1].byLoadType[0].maximum / Kilonewtons(1), 15, 0.1);
  TakeLog();
}

TEST_P(ConceptRuns, WhatCannotBeDesignedIsReported) {
  DrawHouse();
  Made(AddGridline(plan, GridAxis::NorthSouth, Metres(6), 0));
  const std::string beside = plan.loads[AreaLoad("A.1, C.1, C.2, A.2", Type::Live, 1)].name;
  Group("Floor_Jst1").depthTo = Metres(0.1);
  Group("Wall1").designed = false;
  Made(SetGridpointElevation(plan, At("B.1"), 1, Metres(7)));
  const ConceptResults results = Run();
  ASSERT_EQ(results.lostLoads.size(), 1u);
  EXPECT_NEAR(results.lostLoads[0].force / Kilonewtons(1), 10, 0.01);
  EXPECT_NEAR(Total(results, Type::Live), 60, 0.01);
  const std::string told = TakeLog();
  for (const std::string& text : {"a part of them: " + beside, std::string("group(s) Floor_Jst1"),
                                  std::string("in a plane: j2"), std::string("for this reason: Roof_Jst1")})
    EXPECT_PRED_FORMAT2(IsSubstring, text, told);
  for (const char* text : {beside.c_str(), "No section found", "Not designed by request", "do not lie in a plane"})
    EXPECT_PRED_FORMAT2(IsSubstring, text, results.GetText(ResultFile::DesignReport));

  for (const int slot : plan.joistAreas.Slots()) {
    EXPECT_TRUE(TakeOverMember(content, Workspace().settings, {PlanItemKind::JoistArea, slot}, {}, log_));
    EXPECT_EQ(TakeLog().starts_with("Unable to transfer loads."), plan.joistAreas[slot].name == "j2");
  }
}

TEST_P(ConceptRuns, ARunAfterACancelledOneIsComplete) {
  DrawHouse();
  content.settings.analysis.ManualSelfWeight = false;
  const ConceptContent fresh = content;
  const ConceptResults plain = Run();
  content = fresh;
  EXPECT_EQ(Run([](const std::string&, int done, int) { return done < 7; }).outcome, RunOutcome::Cancelled);
  EXPECT_EQ(Group("Beam1").depth, 0);
  EXPECT_EQ(TakeLog(), "Design Incomplete\n");
  for (int again = 0; again < 2; ++again) {
    const ConceptResults results = Run();
    for (ResultFile file : {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing})
      EXPECT_EQ(Body(results, file), Body(plain, file));
    EXPECT_EQ(Total(results, Type::Dead), Total(plain, Type::Dead));
  }
}

TEST_P(ConceptRuns, TheOrderOfEntryDoesNotChangeTheResults) {
  const auto draw = [&](bool backwards) {
    Start({0, 2, 5}, {0, 3, 7});
    content.settings.analysis.ManualSelfWeight = false;
    const auto inTurn = [&](std::vector<std::string> steps, auto step) {
      if (backwards) std::ranges::reverse(steps);
      std::ranges::for_each(steps, step);
    };
    inTurn({"A.1", "A.3", "C.1", "C.3"}, [&](auto& point) { Columns(point); });
    if (backwards) Columns("C.2");
    inTurn({"A.1, A.3", "C.1, C.3"}, [&](auto& ends) { Made(Beam(ends)); });
    if (!backwards) Columns("C.2");
    inTurn({"A.1, C.1", "A.2, C.2", "A.3, C.3"}, [&](auto& ends) { Made(Beam(ends, 0, "Beam2")); });
    inTurn({"A.1, C.1, C.2, A.2", "A.2, C.2, C.3, A.3"}, [&](auto& corners) { Made(Joists(corners)); });
    inTurn({"A.1, C.1, C.3, A.3", "B.1, C.1, C.3"}, [&](auto& corners) { AreaLoad(corners, Type::Live, 1.5); });
    std::vector<std::pair<std::string, float>> found;
    const ConceptResults results = Run();
    for (const ConceptMemberResult& member : results.members) found.push_back({member.section, member.governing.ratio});
    for (const char* group : {"Column1", "Beam1", "Beam2", "Floor_Jst1"})
      found.push_back({group, Group(group).governingRatio});
    return found;
  };
  EXPECT_EQ(draw(false), draw(true));
}

}  // namespace
