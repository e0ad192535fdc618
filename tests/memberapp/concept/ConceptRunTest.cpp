#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class ConceptRuns : public ConceptTest {
 protected:
  void ExpectSameAfterTakingOver(const ConceptResults& results) {
    ASSERT_FALSE(results.members.empty());
    for (const ConceptMemberResult& member : results.members) {
      if (member.item.kind == PlanItemKind::JoistArea && !member.side) continue;
      SCOPED_TRACE(plan.GetName(member.item) + " " + member.section);
      auto taken =
          TakeOverMember(content, Workspace().settings, member.item, {member.side.value_or(JoistSide::First)}, log_);
      ASSERT_TRUE(taken);
      const RunResults own = Design(*taken);
      ASSERT_TRUE(own.HasResults()) << TakeLog();
      const WMember& designed = *own.member;
      const WProduct* product =
          designed.results.designMode ? FindLightestProduct(designed.results.candidates) : &designed.data.product;
      const GoverningCheck governing = FindGoverningCheck(*product, designed.data.fireDesign.requiredMinutes);
      EXPECT_EQ(governing.criterion, member.governing.criterion);
      EXPECT_NEAR(governing.ratio, member.governing.ratio, 0.002);
    }
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, ConceptRuns, testing::Values(REGION::USA, REGION::Canada));

// Each column: a quarter of 20 m2. The wall: 2 m of floor and of roof.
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
    EXPECT_NEAR(reaction.factored / unit, IsUSA() ? 1 + 0.75 * (2 + 0.7) : 1.25 + 1.5 * 2 + 1, 1e-2);  // ASCE 7-22, NBC
  }
  EXPECT_TRUE(std::ranges::all_of(results.members, &ConceptMemberResult::passed));
  for (const char* group : {"Column1", "Wall1", "Beam1", "Floor_Jst1", "Roof_Jst1"}) {
    EXPECT_GT(Group(group).depth, 0) << group;
    for (const std::string& text : results.texts) EXPECT_PRED_FORMAT2(IsSubstring, group, text);
  }
  EXPECT_EQ(ReadConceptResults(content, Workspace().settings, path).texts, results.texts);
  if (getenv("SHOW_REPORTS"))
    for (const std::string& text : results.texts) std::puts(text.c_str());
}

TEST_P(ConceptRuns, AMemberTakenOverHasTheSameRatios) {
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
    // Each walks the whole building: of the columns one, and by group the beams alone.
    std::erase_if(results.members, [&](const ConceptMemberResult& member) {
      return individually ? member.item.kind == PlanItemKind::Column && member.item.slot != 0
                          : member.item.kind != PlanItemKind::Beam;
    });
    ExpectSameAfterTakingOver(results);
  }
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
  if (getenv("SHOW_REPORTS"))
    for (const std::string& text : results.texts) std::puts(text.c_str());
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

// The long beam needs depth against deflection, the short one area against shear.
TEST_P(ConceptRuns, TheSectionOfAGroupServesEachOfItsMembers) {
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

// 10 kN at the tip of 2 m beyond a span of 4 m: 15 kN on the near column, 5 kN of uplift on the far one.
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

TEST_P(ConceptRuns, WhatCannotBeDesignedIsTold) {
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
  for (const std::string& text :
       {"a part of them: " + beside, std::string("group(s) Floor_Jst1"), std::string("in a plane: j2")})
    EXPECT_PRED_FORMAT2(IsSubstring, text, told);
  for (const char* text : {beside.c_str(), "No section found", "Not designed by request", "do not lie in a plane"})
    EXPECT_PRED_FORMAT2(IsSubstring, text, results.GetText(ResultFile::DesignReport));

  for (const int slot : plan.joistAreas.Slots()) {
    EXPECT_TRUE(TakeOverMember(content, Workspace().settings, {PlanItemKind::JoistArea, slot}, {}, log_));
    EXPECT_EQ(TakeLog().starts_with("Unable to transfer loads."), plan.joistAreas[slot].name == "j2");
  }
}

TEST_P(ConceptRuns, ARunAfterACancelledOneIsAPlainOne) {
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

TEST_P(ConceptRuns, TheOrderOfEntryDoesNotCount) {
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
