// Tests which side of a column lies along its beams, and that all checks of the column use this direction.
#include "member/results/WDesign.h"
#include "memberapp/concept/run/MemberDesigner.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class ColumnStances : public ConceptTest {
 protected:
  void Fix(const char* name, double width, double depth) {
    DesignGroupRecord& group = Group(name);
    group.widthFrom = group.widthTo = Metres(width);
    group.depthFrom = group.depthTo = Metres(depth);
  }
  static const ConceptMemberResult& Find(const ConceptResults& results, PlanItem item) {
    return *std::ranges::find(results.members, item, &ConceptMemberResult::item);
  }
  // Returns the governing ratio of a column in Column mode, with its loads on this face.
  float DesignOnFace(PlanItem column, LoadedFace face) {
    MemberContent taken = TakeOverMember(content, Workspace().settings, column, {}, log_).value();
    taken.GetMember().column->loadedFace = face;
    taken.GetMember().UpdateColumnLoads(true, taken.settings.gravity);
    const RunResults own = Design(taken);
    EXPECT_TRUE(own.HasResults()) << TakeLog();
    return FindGoverningCheck(own.member->data.product, 0).ratio;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, ColumnStances, testing::Values(REGION::USA, REGION::Canada));

// A post of 89 x 184 mm below beams from the west, east and south.
TEST_P(ColumnStances, BearingAndStrengthUseOneDirection) {
  enum Stance { AlongDepth, AlongWidth, Both };
  const struct {
    const char* description;
    double beamWidth;
    std::vector<const char*> beams, walls;
    Stance stance;
  } cases[] = {
      {"one direction", 0.08, {"A.2, B.2", "B.2, C.2"}, {}, AlongDepth},
      {"one direction, in an outer wall", 0.08, {"A.2, B.2"}, {"B.1, B.3"}, AlongDepth},
      {"header in a wall", 0.08, {"A.2, B.2"}, {"B.2, C.2"}, AlongWidth},
      {"corner", 0.08, {"A.2, B.2", "B.1, B.2"}, {}, Both},
      {"corner in a wall", 0.08, {"A.2, B.2", "B.1, B.2"}, {"B.2, C.2"}, Both},
      {"wider than the post", 0.13, {"A.2, B.2", "B.2, C.2"}, {}, Both},
      {"wide header in a wall", 0.13, {"A.2, B.2"}, {"B.2, C.2"}, AlongWidth},
  };
  for (const auto& [description, beamWidth, beams, walls, stance] : cases) {
    SCOPED_TRACE(description);
    Start({0, 3, 6}, {0, 3, 6}, {3.6});
    Workspace().settings.preferences.DesignByMember = false;
    Fix("Beam1", beamWidth, 0.6);
    Fix("Column1", 0.089, 0.184);
    Columns("B.2, A.2, C.2, B.1");
    for (const char* wall : walls) Made(Wall(wall));
    for (const char* ends : beams)
      Made(AddLineLoad(plan, {Type::Dead, PerMetre(16.0 / std::ssize(beams))}, {PlanItemKind::Beam, Made(Beam(ends))}));
    const PlanItem post{PlanItemKind::Column, FindColumnAt(plan, At("B.2"), 0)};
    const ConceptResults results = Run();
    TakeLog();
    const std::string& report = results.GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("Place these columns with their depth d along the beams: c1") != std::string::npos,
              stance == AlongDepth)
        << report;

    const float alongDepth = DesignOnFace(post, LoadedFace::Width), alongWidth = DesignOnFace(post, LoadedFace::Depth);
    EXPECT_GT(alongWidth, alongDepth * 1.01);
    EXPECT_NEAR(Find(results, post).governing.ratio, stance == Both ? alongWidth : alongDepth, 0.002);

    const PlanItem beam{PlanItemKind::Beam, plan.beams.Slots().front()};
    const MemberContent taken = TakeOverMember(content, Workspace().settings, beam, {}, log_).value();
    const int end = PlanDistance(plan.GetSegment(beam).to, plan.GetGridPoint(At("B.2"))) < Metres(0.1) ? 1 : 0;
    const float whole = Metres(stance == AlongDepth ? 0.184 : 0.089),
                length = taken.GetMember().GetSupportAt(end)->support.bearingLength;
    if (beams.size() == 1)
      EXPECT_NEAR(length, whole, Metres(0.001));
    else
      EXPECT_LT(length, whole * 1.001f);
  }
}

// A post of 89 x 184 mm fails if its load is eccentric along its width of 89 mm. It was chosen by the user, so it
// stays.
TEST_P(ColumnStances, FixedColumnsThatFailOnlyAlongTheirWidthAreNamed) {
  for (const bool corner : {false, true}) {
    Start({0, 3}, {0, 3}, {3.6});
    Workspace().settings.preferences.DesignByMember = false;
    Fix("Beam1", corner ? 0.08 : 0.13, 0.6);
    Fix("Column1", 0.089, 0.184);
    Columns("A.1, B.1, A.2");
    for (const char* ends : corner ? std::vector{"A.1, B.1", "A.1, A.2"} : std::vector{"A.1, B.1"})
      Made(AddLineLoad(plan, {Type::Dead, PerMetre((IsUSA() ? 20.0 : 18.0) / (corner ? 2 : 1))},
                       {PlanItemKind::Beam, Made(Beam(ends))}));
    const PlanItem post{PlanItemKind::Column, FindColumnAt(plan, At("A.1"), 0)};
    const ConceptResults results = Run();
    EXPECT_TRUE(Find(results, post).passed);
    EXPECT_LT(Find(results, post).governing.ratio, 1);
    const float ratio = DesignOnFace(post, LoadedFace::Depth);
    EXPECT_GT(ratio, 1);
    TakeLog();
    Run();
    const std::string told = TakeLog(), name = Format("c1 (%.2f)", ratio);
    EXPECT_PRED_FORMAT2(IsSubstring, name, told);
    EXPECT_PRED_FORMAT2(IsSubstring, corner ? "run in two directions" : "wider than b", told);
    EXPECT_EQ(told.find("No section passes"), std::string::npos);
  }
}

// The plies of a built-up column count as loose along its width in Canada (O86 6.5.6.4).
TEST_P(ColumnStances, BuiltUpColumnsAreOnlyCheckedAlongTheirDepthInCanada) {
  Start({0, 3}, {0}, {3});
  DesignGroupRecord& posts = Group("Column1");
  posts.materialName = "Built-up";
  posts.builtUp = true;
  posts.pliesFrom = posts.pliesTo = 3;
  Fix("Beam1", 0.175, 0.6);
  Columns("A.1, B.1");
  Made(AddLineLoad(plan, {Type::Snow, PerMetre(15)}, {PlanItemKind::Beam, Made(Beam("A.1, B.1"))}));
  const std::string report = Run().GetText(ResultFile::DesignReport);
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(report.find("Not checked for loads that are eccentric along b: c1, c2.") != std::string::npos, IsCanada())
      << report;
}

// The upper post stands on a beam between two lower posts. It carries a beam that runs along this beam or across it.
TEST_P(ColumnStances, AFootStandsInTheDirectionOfTheBeamsAbove) {
  const auto design = [&](const char* above, bool wallBeside = false) {
    Start({0, 3, 6}, {0, 3}, {3, 6});
    Workspace().settings.preferences.DesignByMember = false;
    Fix("Beam1", 0.215, 0.6);
    Fix("Column1", 0.089, 0.184);
    Columns("A.1, C.1, B.2");
    Made(Beam("A.1, C.1"));
    Columns("B.1, B.2, C.1", 1);
    Fix("Beam2", 0.08, 0.6);
    if (wallBeside) Made(Wall("B.1, C.1", 1));
    if (*above) Made(Beam(above, 1, "Beam2"));
    Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(IsUSA() ? 170 : 70)}, At("B.1"), 1));
    const PlanItem post{PlanItemKind::Column, FindColumnAt(plan, At("B.1"), 1)};
    const ConceptResults results = Run();
    TakeLog();
    const MemberContent taken = TakeOverMember(content, Workspace().settings, post, {}, log_).value();
    return taken.GetMember().GetSupportAt(0)->support.bearingLength;
  };
  EXPECT_EQ(design("B.1, C.1"), BearingLength::SupportDepth);
  EXPECT_EQ(design("B.1, B.2"), BearingLength::SupportWidth);
  EXPECT_EQ(design(""), BearingLength::SupportDepth);
  EXPECT_EQ(design("", true), BearingLength::SupportWidth);
}

// The results by member list the lightest section for each column alone, for both directions of its load. If the user
// opens the column, Column mode checks one direction only, and has to come to the same section and ratio.
TEST_P(ColumnStances, AColumnThatIsOpenedKeepsItsSectionAndRatio) {
  for (const char* material : {"Lumber-soft", "Timber-soft", "Built-up"})
    for (const double load : {2, 5, 8}) {
      SCOPED_TRACE(Format("%s %g", material, load));
      Start({0, 3}, {0, 3}, {2.7});
      for (const MaterialEntry* found : GetMaterialData().GetMaterialsInOrder(DatabaseType::Column))
        if (found->name == material) StartGroupMaterial(Group("Column1"), *found, Workspace().settings);
      Fix("Beam1", 0.13, 0.6);
      Columns("A.1, B.1, A.2");
      for (const char* ends : {"A.1, B.1", "A.1, A.2"})
        Made(AddLineLoad(plan, {Type::Dead, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends))}));
      const ConceptResults results = Run();
      TakeLog();
      for (const ConceptMemberResult& listed : results.members) {
        if (listed.item.kind != PlanItemKind::Column) continue;
        MemberContent taken = TakeOverMember(content, Workspace().settings, listed.item, {}, log_).value();
        const RunResults own = Design(taken);
        ASSERT_TRUE(own.HasResults()) << TakeLog();
        const WMember& member = *own.member;
        const WProduct& product =
            member.results.designMode ? *FindLightestProduct(member.results.candidates) : member.data.product;
        EXPECT_EQ(GetSectionText(product, Usage::Column), listed.section);
        EXPECT_NEAR(FindGoverningCheck(product, 0).ratio, listed.governing.ratio, 0.002);
      }
    }
}

// Lumber of 89 mm is too thin for beams that cross on a post, timber of 140 mm and more isn't.
TEST_P(ColumnStances, ColumnsGetTheNextSectionOnWhichTheirBeamsBear) {
  const auto design = [&](const char* material) {
    Start({0, 3, 6}, {0, 3, 6}, {3});
    Fix("Beam1", 0.13, 0.6);
    Group("Column1").materialName = material;
    Columns("B.2, A.2, C.2, B.1, B.3");
    for (const char* ends : {"A.2, C.2", "B.1, B.3"})
      Made(AddLineLoad(plan, {Type::Dead, PerMetre(IsUSA() ? 11 : 9)}, {PlanItemKind::Beam, Made(Beam(ends))}));
    Run();
    return TakeLog();
  };
  EXPECT_PRED_FORMAT2(
      IsSubstring,
      "No section of Column1 is large enough for all beams above and below its columns. Choose a material with "
      "larger posts, such as Timber-soft",
      design("Lumber-soft"));
  EXPECT_EQ(design("Timber-soft"), "");
  EXPECT_GT(Group("Column1").width, Metres(0.139));
}

// The upper beam has another section on its own level than its group has in the end. The feet of the upper posts have
// to pass with both. In Canada they failed with that of the level (2.65), although a larger post passes.
TEST_P(ColumnStances, PostsAreLargeEnoughForTheSectionsOfEachLevel) {
  Start({0, 1.5, 4.5}, {0}, {2.4, 5});
  UseMaterial("Beam1", MaterialType::SCL);
  for (const int level : {0, 1}) {
    Columns("A.1, B.1, C.1", level);
    Made(AddLineLoad(plan, {level == 0 ? Type::Live : Type::Snow, PerMetre(8)},
                     {PlanItemKind::Beam, Made(Beam("A.1, C.1", level))}));
  }
  Run();
  EXPECT_EQ(TakeLog(), "");
}

// The wide beam bears well on the post, but no lumber post is wide enough for its eccentric load.
TEST_P(ColumnStances, LargerPostsAreAlsoNamedIfOnlyTheirStrengthFails) {
  std::string told;
  for (double load = 5; told.empty() && load < 60; load *= 1.02) {
    Start({0, 3}, {0}, {4});
    Fix("Beam1", 0.265, 0.6);
    Columns("A.1, B.1");
    Made(AddLineLoad(plan, {Type::Snow, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam("A.1, B.1"))}));
    Run();
    told = TakeLog();
  }
  EXPECT_EQ(told.find("fail in bearing"), std::string::npos) << told;
  EXPECT_PRED_FORMAT2(IsSubstring, "its beams are wider than b", ReplaceAll(told, "their beams are", "its beams are"));
  EXPECT_PRED_FORMAT2(IsSubstring, "Choose a material with larger posts, such as Timber-soft.", told);
}

}  // namespace
