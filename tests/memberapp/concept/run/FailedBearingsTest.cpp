// Tests that members with insufficient bearing fail, although a building finds the sections
// of its groups without checking bearings.
#include "member/results/WDesign.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class FailedBearings : public ConceptTest {
 protected:
  // Gives a group one section, in metres.
  void SetSize(const std::string& name, double width, double depth) {
    DesignGroupRecord& group = Group(name);
    group.widthFrom = group.widthTo = Metres(width);
    group.depthFrom = group.depthTo = Metres(depth);
  }
  // Draws three posts on a girder of 6 m. On top of them are two beams, which carry `load` along their length.
  void DrawPostOnGirder(double load, double width = 0) {
    Start({0, 3, 6}, {0}, {3, 6});
    if (width > 0) SetSize("Beam1", width, 0.9);
    SetSize("Column1", 0.14, 0.14);
    Columns("A.1, C.1", 0);
    Made(Beam("A.1, C.1", 0));
    Columns("A.1, B.1, C.1", 1);
    for (const char* ends : {"A.1, B.1", "B.1, C.1"})
      Made(AddLineLoad(plan, {Type::Dead, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends, 1))}));
  }

  float DesignTakenOver(PlanItem member) {
    MemberContent taken = TakeOverMember(content, Workspace().settings, member, {}, log_).value();
    const RunResults own = Design(taken);
    EXPECT_TRUE(own.HasResults()) << TakeLog();
    const WMember& designed = *own.member;
    EXPECT_EQ(designed.results.passed, false);
    return GetFailedBearingRatio(designed.results.designMode ? *FindLightestProduct(designed.results.candidates)
                                                             : designed.data.product)
        .ratio;
  }

  // Opens each member of the building as a single member, and expects the same result. Returns how many members fail.
  int ExpectSameAsTakenOver() {
    const ConceptResults results = Run();
    const std::string told = TakeLog();
    if (getenv("SHOW_REPORTS"))
      for (const std::string& text : results.texts) std::puts(text.c_str());
    int failing = 0;
    for (const ConceptMemberResult& member : results.members) {
      if (member.failedBearing == 0) continue;
      ++failing;
      SCOPED_TRACE(plan.GetName(member.item));
      EXPECT_NEAR(member.failedBearing, DesignTakenOver(member.item), 0.002);
      const std::string named = Format("%s (%.2f)", plan.GetName(member.item), member.failedBearing);
      EXPECT_PRED_FORMAT2(IsSubstring, named, told);
      EXPECT_PRED_FORMAT2(IsSubstring, named, results.GetText(ResultFile::DesignReport));
    }
    EXPECT_EQ(told.find("fail in bearing") != std::string::npos, failing > 0) << told;
    return failing;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, FailedBearings, testing::Values(REGION::USA, REGION::Canada));

TEST_P(FailedBearings, AGirderThatFailsBelowAPostAlsoFailsWhenOpenedAsAMember) {
  for (const bool individually : {false, true}) {
    SCOPED_TRACE(individually);
    Workspace().settings.preferences.DesignByMember = individually;
    DrawPostOnGirder(4);
    EXPECT_EQ(ExpectSameAsTakenOver(), 0);
    DrawPostOnGirder(IsUSA() ? 31 : 20);
    EXPECT_GT(ExpectSameAsTakenOver(), 0);
  }
}

// Without a design, posts have the plies that the user entered. If these are open, nobody knows on how much wood the
// beam bears.
TEST_P(FailedBearings, ABeamOnPostsOfUnknownSizeIsNamed) {
  const auto design = [&](bool designed, int plies) {
    Start({0, 3}, {0});
    SetSize("Beam1", 0.215, 0.9);
    DesignGroupRecord& posts = Group("Column1");
    posts.builtUp = true;
    posts.designed = designed;
    if (!designed || plies > 0) SetSize("Column1", 0.038, 0.14);
    if (plies > 0) posts.pliesFrom = posts.pliesTo = plies;
    Columns("A.1, B.1");
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1"))};
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(100)}, beam));
    const ConceptResults results = Run();
    const bool isUnknown = !designed && plies == 0;
    EXPECT_EQ(TakeLog().find("not fully checked, because no section is known for a member below them: b1.") !=
                  std::string::npos,
              isUnknown);
    EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("BELOW THESE MEMBERS***\n  b1\n") != std::string::npos,
              isUnknown);
    const float ratio = std::ranges::find(results.members, beam, &ConceptMemberResult::item)->failedBearing;
    if (ratio > 0) EXPECT_NEAR(ratio, DesignTakenOver(beam), 0.002);
    return ratio;
  };
  const float twoPlies = design(true, 2);
  EXPECT_GT(twoPlies, 1);
  EXPECT_NEAR(design(false, 2) / twoPlies, 1, 0.005);
  EXPECT_EQ(design(false, 0), 0);
  EXPECT_EQ(design(true, 0), 0);  // the design chooses posts that are large enough
}

// The post has a section of 140 x 140, but its foot only bears on the width of the girder. In Canada, the size factor
// of 38 mm deep laminations is 1.15 for a bearing of 140 mm, and 1.126 for one of 70 mm: O86 6.5.6.4.
TEST_P(FailedBearings, APostBearsOnlyOnTheWidthOfItsGirder) {
  const auto design = [&](double width) {
    DrawPostOnGirder(60, width);
    EXPECT_GT(ExpectSameAsTakenOver(), 0);
    const ConceptResults results = Run();
    TakeLog();
    const PlanItem post{PlanItemKind::Column, FindColumnAt(plan, At("B.1"), 1)};
    return std::ranges::find(results.members, post, &ConceptMemberResult::item)->failedBearing;
  };
  EXPECT_NEAR(design(0.07) / design(0.14), IsUSA() ? 2 : 2 * 1.15 / 1.126, 0.01);
}

// A post of 191 x 191 bears on a girder above a column. In Canada, the girder is compressed between both. By
// O86 6.5.6.3 and 6.5.6.4, with a dead load of 80 kN and glulam of 7 MPa:
//   strength        2/3 x 0.8 x 7 x KD 0.65 x KZcp 1.15 = 2.791 MPa
//   column of 191   1.4 x 80 kN / (191 x 191 mm x 2.791 MPa) = 1.100
//   column of 140   mean length and width (191 + 140) / 2 = 165.5 mm; 1.4 x 80 kN / (165.5² mm² x 2.791 MPa) = 1.465
TEST_P(FailedBearings, AGirderIsCompressedBetweenAPostAndANarrowerColumn) {
  const auto design = [&](double column, bool designed = true, double distance = 0) {
    Start({0, 3, 6}, {0}, {2, 4});
    if (distance > 0) Made(AddGridline(plan, GridAxis::NorthSouth, Metres(3 + distance), 0));
    const GRIDPOINT place = distance > 0 ? At("D.1") : At("B.1");
    DesignGroupRecord posts = Group("Column1");
    posts.name = "Column2";
    plan.groups.Add(posts);
    SetSize("Beam1", 0.215, 0.6);
    SetSize("Column1", column, column);
    SetSize("Column2", 0.191, 0.191);
    Group("Column1").designed = designed;
    Columns("A.1, B.1, C.1", 0);
    Made(Beam("A.1, C.1", 0));
    const PlanItem post{PlanItemKind::Column, Made(CreateColumn(plan, place, Slot("Column2"), 1))};
    Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(IsUSA() ? 250 : 80)}, place, 1));
    const ConceptResults results = Run();
    TakeLog();
    const float ratio = std::ranges::find(results.members, post, &ConceptMemberResult::item)->failedBearing;
    if (ratio > 0) EXPECT_NEAR(ratio, DesignTakenOver(post), 0.002);
    return ratio;
  };
  for (const bool individually : {false, true}) {
    SCOPED_TRACE(individually);
    Workspace().settings.preferences.DesignByMember = individually;
    const float equal = design(0.191);
    EXPECT_GT(equal, 1);
    if (IsCanada()) EXPECT_NEAR(equal, 1.100, 0.005);
    const float narrower = IsUSA() ? equal : 1.465f;
    EXPECT_NEAR(design(0.14), narrower, 0.005);
    EXPECT_NEAR(design(0.14, false), narrower, 0.005);
    EXPECT_NEAR(design(0.24), equal, 0.001);
    EXPECT_NEAR(design(0.14, true, 0.6), narrower, 0.005) << "exactly as far as the girder is deep";
    // Farther away the whole strength counts in Canada: 2/3 x 1.100 = 0.733 passes.
    EXPECT_NEAR(design(0.14, true, 0.602), IsUSA() ? equal : 0, 0.005);
  }
}

// A wet service condition reduces the strength of glulam perpendicular to grain to 0.53 in the US and 0.67 in Canada,
// also below a dry post. Posts of composite lumber are always dry. Fire-retardant treatment reduces the strength, too.
TEST_P(FailedBearings, WetOrTreatedGirdersResistLessBelowADryPost) {
  const auto design = [&](MaterialType posts, bool dry, float retardant) {
    DrawPostOnGirder(IsUSA() ? 35 : 24);
    if (posts == MaterialType::SCL) {
      UseMaterial("Column1", posts);
      DesignGroupRecord& group = Group("Column1");
      group.widthFrom = group.widthTo = group.depthFrom = group.depthTo = 0;
    }
    DesignGroupRecord& girder = Group("Beam1");
    girder.dryService = dry;
    girder.fireRetardantFactor = retardant;
    if (retardant < 1) girder.treatment = Treatment::FireRetardant;
    const ConceptResults results = Run();
    TakeLog();
    const PlanItem post{PlanItemKind::Column, FindColumnAt(plan, At("B.1"), 1)};
    const float ratio = std::ranges::find(results.members, post, &ConceptMemberResult::item)->failedBearing;
    EXPECT_NEAR(ratio, DesignTakenOver(post), 0.002);
    return ratio;
  };
  for (const MaterialType posts : {MaterialType::Sawn, MaterialType::SCL}) {
    const float dry = design(posts, true, 1);
    EXPECT_NEAR(design(posts, false, 1) / dry, IsUSA() ? 1 / 0.53 : 1 / 0.67, 0.01);
    EXPECT_NEAR(design(posts, true, 0.8f) / dry, 1 / 0.8, 0.01);
  }
}

// The beam gets its section before the girder below it. The bearing of the beam is then checked on the section that is
// found for the girder, as if the user had entered that section.
TEST_P(FailedBearings, ABeamRestsOnTheSectionThatIsFoundForItsGirder) {
  const auto design = [&](double width, double depth) {
    Start({0, 1, 2.6}, {0, 2.5});
    if (width > 0) SetSize("Beam1", width, depth);
    Columns("A.1, C.1, B.2");
    Made(Beam("A.1, C.1"));
    const PlanItem carried{PlanItemKind::Beam, Made(Beam("B.1, B.2", 0, "Beam2"))};
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(150)}, carried));
    const ConceptResults results = Run();
    TakeLog();
    const float ratio = std::ranges::find(results.members, carried, &ConceptMemberResult::item)->failedBearing;
    EXPECT_GT(ratio, 1);
    EXPECT_NEAR(ratio, DesignTakenOver(carried), 0.002);
    return std::pair(ratio, Group("Beam1"));  // bearing ratio, and group with the section of the girder
  };
  const auto [ratio, girder] = design(0, 0);
  EXPECT_NEAR(design(girder.width / Metres(1), girder.depth / Metres(1)).first, ratio, 0.002);
}

// A beam 175 mm wide rests on a girder 215 mm wide. Below the girder stands a column of 140 x 140 mm, closer to the
// beam than the girder is deep, so in Canada the girder is compressed between beam and column. By O86 6.5.6.3, 2/3 of
// its strength and the means of both bearings count: the bearing ratio is 175 x 215 / (2/3 x (175 + 140) / 2 x (215 +
// 140) / 2) = 2.019 times that of a beam farther from the column.
TEST_P(FailedBearings, AGirderIsCompressedBetweenABeamAndAColumnNearby) {
  const auto design = [&](double distance) {
    Start({0, 3, 3 + distance, 6}, {0, 2.5});
    SetSize("Beam1", 0.215, 0.6);
    SetSize("Beam2", 0.175, 0.9);
    SetSize("Column1", 0.14, 0.14);
    DesignGroupRecord wide = Group("Column1");
    wide.name = "Column2";
    plan.groups.Add(wide);
    SetSize("Column2", 0.24, 0.24);
    Columns("A.1, B.1, D.1");
    Made(CreateColumn(plan, At("C.2"), Slot("Column2"), 0));
    Made(Beam("A.1, D.1"));
    const PlanItem carried{PlanItemKind::Beam, Made(Beam("C.1, C.2", 0, "Beam2"))};
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(IsUSA() ? 200 : 120)}, carried));
    const ConceptResults results = Run();
    TakeLog();
    const float ratio = std::ranges::find(results.members, carried, &ConceptMemberResult::item)->failedBearing;
    EXPECT_GT(ratio, 1);
    EXPECT_NEAR(ratio, DesignTakenOver(carried), 0.002);
    return ratio;
  };
  EXPECT_NEAR(design(0.55) / design(0.65), IsUSA() ? 1 : 2.019, 0.01);
}

// Beams of 80 mm bear on a post with a depth of 140 or 290 mm and a width of 140 mm. All have the same reaction. The
// factor compares their ratio with that of one beam alone on a post of 140 x 140 mm: beams in one line and beams that
// cross need the length of the post twice. Beams at an angle need 80 mm of its depth each. The post stands with its
// depth along beams in one line. If they run in two directions, only its width counts for their length.
TEST_P(FailedBearings, BeamsThatMeetOnAColumnShareItsTop) {
  const auto design = [&](const std::vector<std::string>& beams, double depth, double load) {
    Start({0, 3, 6}, {0, 3, 6});
    SetSize("Beam1", 0.08, 0.9);
    SetSize("Column1", 0.14, depth);
    Columns("B.2, A.2, C.2, B.1, B.3");
    for (const std::string& ends : beams)
      Made(AddLineLoad(plan, {Type::Dead, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends))}));
    const ConceptResults results = Run();
    TakeLog();
    std::vector<float> ratios;
    for (const ConceptMemberResult& member : results.members) {
      if (member.item.kind != PlanItemKind::Beam) continue;
      ratios.push_back(member.failedBearing);
      if (member.failedBearing > 0) EXPECT_NEAR(member.failedBearing, DesignTakenOver(member.item), 0.002);
    }
    std::ranges::sort(ratios, std::greater());
    return ratios;
  };
  constexpr double fails = 100;  // kN/m
  const float alone = design({"A.2, B.2"}, 0.14, fails).front();
  EXPECT_GT(alone, 1);
  // A bearing carries the load of half the span of 3 m, and of half its own length. Beams in one line have half of the
  // column's length each.
  const auto load = [](double length) { return (3 + length) / (3 + 0.14); };
  const std::string west = "A.2, B.2", east = "B.2, C.2", south = "B.1, B.2", north = "B.2, B.3";
  const struct {
    std::vector<std::string> beams;
    double depth, factor;
    size_t most;  // how many beams have this ratio
  } cases[] = {{{west, east}, 0.14, 2 * load(0.07), 2},
               {{west, east}, 0.29, 2 * 0.14 / 0.29 * load(0.145), 2},
               {{west}, 0.29, 0.14 / 0.29 * load(0.29), 1},
               {{west, south}, 0.29, 1, 2},
               {{west, south}, 0.14, 160 / 140.0, 2},
               {{west, east, north}, 0.29, 2 * load(0.07), 2},
               {{west, east, south, north}, 0.29, 2 * load(0.07), 4},
               {{west, east, south, north}, 0.14, 320 / 140.0 * load(0.07), 4}};
  for (const auto& [beams, depth, factor, most] : cases) {
    SCOPED_TRACE(Format("%zu beams, %g m", beams.size(), depth));
    const std::vector<float> ratios = design(beams, depth, fails);
    if (alone * factor > 1)
      for (const float ratio : std::span(ratios).first(most)) EXPECT_NEAR(ratio / alone, factor, 0.01 * factor);
    const double limit = fails / alone / factor;  // the load with which the bearing just suffices
    EXPECT_EQ(design(beams, depth, limit * 0.99).front(), 0);
    EXPECT_NEAR(design(beams, depth, limit * 1.01).at(most - 1), 1.01, 0.01);
  }
}

// Joists may be drawn as one area along a beam, or as several. The beam has to carry the same load out to the far edge
// of its columns: 1.5 m + 70 mm at each end, on 140 mm.
TEST_P(FailedBearings, JoistsInBaysLoadTheWholeBearing) {
  const auto design = [&](const std::vector<std::string>& areas, double width = 0.14) {
    Start({0, 1, 3}, {0, 4}, {3});
    SetSize("Beam1", 0.08, 0.9);
    SetSize("Column1", width, width);
    Columns("A.1, C.1");
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, C.1"))};
    Made(Wall("A.2, C.2"));
    for (const std::string& corners : areas) Made(Joists(corners));
    AreaLoad("A.1, C.1, C.2, A.2", Type::Dead, 50);
    const ConceptResults results = Run();
    TakeLog();
    const float ratio = std::ranges::find(results.members, beam, &ConceptMemberResult::item)->failedBearing;
    EXPECT_NEAR(ratio, DesignTakenOver(beam), 0.002);
    return ratio;
  };
  const float whole = design({"A.1, C.1, C.2, A.2"});
  EXPECT_GT(whole, 1);
  EXPECT_NEAR(design({"A.1, B.1, B.2, A.2", "B.1, C.1, C.2, B.2"}), whole, 0.001);
  EXPECT_NEAR(design({"A.1, B.1, B.2, A.2", "B.1, C.1, C.2, B.2"}, 0.1) / whole, 1.4 * 1.55 / 1.57, 0.005);
}

// No section of the group suffices for the lower beam. The upper beams keep the section that was found for their level,
// and share the top of the column on which they meet.
TEST_P(FailedBearings, UpperBeamsShareAColumnAlsoIfTheirGroupFailsBelow) {
  const auto design = [&](double loadBelow) {
    Start({0, 3, 6}, {0}, {3, 3.6});
    Group("Column1").materialName = "Timber-soft";
    DesignGroupRecord upper = Group("Column1");
    upper.name = "Column2";
    plan.groups.Add(upper);
    SetSize("Column1", 0.14, 0.14);
    SetSize("Column2", 0.291, 0.291);
    Columns("A.1, B.1, C.1", 1);
    for (const char* place : {"A.1", "B.1", "C.1"}) Made(CreateColumn(plan, At(place), Slot("Column2"), 0));
    std::vector<PlanItem> beams;
    for (const char* ends : {"A.1, B.1", "B.1, C.1"})
      Made(AddLineLoad(plan, {Type::Snow, PerMetre(30)}, beams.emplace_back(PlanItemKind::Beam, Made(Beam(ends, 1)))));
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(loadBelow)}, {PlanItemKind::Beam, Made(Beam("A.1, C.1"))}));
    const ConceptResults results = Run();
    EXPECT_EQ(TakeLog().find("No section passes") != std::string::npos, loadBelow > 100);
    const float ratio = std::ranges::find(results.members, beams[0], &ConceptMemberResult::item)->failedBearing;
    EXPECT_NEAR(ratio, std::ranges::find(results.members, beams[1], &ConceptMemberResult::item)->failedBearing, 0.002);
    return ratio;
  };
  for (const bool individually : {false, true}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const float ratio = design(1);
    EXPECT_GT(ratio, 1);
    EXPECT_NEAR(design(1000), ratio, 0.002);
  }
}

// Two beams with spans of 2 m and 4 m meet on a column. The longer one needs two thirds of its top. With half of it,
// the longer beam would have 4 / 3 of the ratio.
TEST_P(FailedBearings, BeamsThatNeedMoreThanHalfOfAColumnAreNamed) {
  const auto design = [&](double load) {
    Start({0, 2, 6}, {0}, {3});
    Group("Column1").materialName = "Timber-soft";
    SetSize("Beam1", 0.08, 0.9);
    SetSize("Column1", 0.14, 0.14);
    Columns("A.1, B.1, C.1");
    for (const char* ends : {"A.1, B.1", "B.1, C.1"})
      Made(AddLineLoad(plan, {Type::Snow, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends))}));
    const ConceptResults results = Run();
    const std::string& report = results.GetText(ResultFile::DesignReport);
    const size_t at = report.find("they need more than half");
    return std::pair(TakeLog().empty(), at == std::string::npos ? "" : report.substr(at, report.find(')', at) - at));
  };
  double limit = 5;  // the greatest load with which both beams pass
  while (design(limit * 1.02).first) limit *= 1.02;
  EXPECT_PRED_FORMAT2(IsSubstring, IsUSA() ? "b2 (3-5/8 in on c2" : "b2 (93 mm on c2", design(limit * 0.9).second);
  EXPECT_EQ(design(limit * 0.72).second, "");
}

// The loads of two beams are snow and live load. Alone, snow has 0.7 S in the US and 1.5 S in Canada. Both together
// have 0.75 L + 0.75 x 0.7 S in the US, and 1.5 S + 1.0 L in Canada. An undesigned beam also needs its part of the
// column. Canada: wood with dead load alone has 0.65 of its strength, also beside a beam with live load.
TEST_P(FailedBearings, BeamsOnOneColumnAreAddedUpInEachLoadCombination) {
  const auto design = [&](Type first, Type second, bool designed = true) {
    Start({0, 3, 6}, {0}, {3, 6});
    for (const auto& [name, width, depth] :
         {std::tuple("Beam1", 0.08, 0.9), {"Beam2", 0.08, 0.9}, {"Column1", 0.14, 0.14}}) {
      DesignGroupRecord& group = Group(name);
      group.widthFrom = group.widthTo = Metres(width);
      group.depthFrom = group.depthTo = Metres(depth);
    }
    Group("Beam2").designed = designed;
    Columns("A.1, B.1, C.1");
    const PlanItem west{PlanItemKind::Beam, Made(Beam("A.1, B.1"))},
        east{PlanItemKind::Beam, Made(Beam("B.1, C.1", 0, "Beam2"))};
    Made(AddLineLoad(plan, {first, PerMetre(100)}, west));
    if (second != Type::None) Made(AddLineLoad(plan, {second, PerMetre(100)}, east));
    const ConceptResults results = Run();
    TakeLog();
    return std::ranges::find(results.members, west, &ConceptMemberResult::item)->failedBearing;
  };
  const float alone = design(Type::Snow, Type::None);
  EXPECT_GT(alone, 1);
  constexpr double upToJoint = (3 + 0.07) / (3 + 0.14);  // the load on half of the bearing, and on all of it
  EXPECT_NEAR(design(Type::Snow, Type::Live) / alone, (IsUSA() ? 0.75 * 1.7 / 0.7 : 2.5 / 1.5) * upToJoint, 0.02);
  EXPECT_NEAR(design(Type::Snow, Type::Snow) / alone, 2 * upToJoint, 0.02);
  EXPECT_NEAR(design(Type::Dead, Type::Live) / alone, (IsUSA() ? 2 / 0.7 : (1.25 / 0.65 + 1.5) / 1.5) * upToJoint,
              0.02);
  EXPECT_NEAR(design(Type::Snow, Type::Snow, false) / alone, 2, 0.02);
}

// A post of 191 x 191 stands in the middle of a beam of two spans. A post above, a point load and a second beam press
// on the beam between them and the lower post.
TEST_P(FailedBearings, WhatPressesOnABeamOverAColumnCountsOnce) {
  const auto design = [&](const char* what, const char* material = "") {
    Start({0, 3, 6}, {0, 3, 6}, {3, 6});
    SetSize("Beam1", 0.13, 0.9);
    SetSize("Column1", 0.191, 0.191);
    const bool steel = *material && UseMaterial("Column1", MaterialType::Steel);
    Columns("A.2, B.2, C.2, B.1, B.3");
    const double force = IsUSA() ? 250 : 120;
    const std::string kind = what;
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.2, C.2"))};
    if (kind == "post") {
      Columns("B.2", 1);
      Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(force)}, At("B.2"), 1));
    } else if (kind == "load") {
      Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(force)}, At("B.2"), 0));
    } else {  // 5/8 of the load on two equal spans act on the middle support
      for (PlanItem one : {beam, PlanItem{PlanItemKind::Beam, Made(Beam("B.1, B.3"))}})
        Made(AddLineLoad(plan, {Type::Dead, PerMetre(force / 2 / 3 / 1.25)}, one));
    }
    const ConceptResults results = Run();
    TakeLog();
    EXPECT_NEAR(Total(results, Type::Dead), force * (kind == "beam" ? 1.6 : 1), 0.1);
    const float ratio = std::ranges::find(results.members, beam, &ConceptMemberResult::item)->failedBearing;
    if (ratio > 0) EXPECT_NEAR(ratio, DesignTakenOver(beam), 0.002);
    if (steel) EXPECT_EQ(ratio, 0);
    return ratio;
  };
  const float below = design("post");
  EXPECT_GT(below, 1);
  EXPECT_NEAR(design("load"), below, 0.002);
  // Canada: two thirds of the strength and three quarters of the length count below a post, O86 6.5.6.3.
  if (IsUSA())
    EXPECT_NEAR(design("beam"), below, 0.01);
  else
    EXPECT_NEAR(design("beam") * 2, below, 0.03);
  design("beam", "steel");
}

// A group has a narrow section on the upper level and a wide one on the lower level, which is its final section. The
// upper beam crushes on its post with the narrow one.
TEST_P(FailedBearings, ABeamIsCheckedWithTheSectionOfItsLevel) {
  const auto design = [&](double loadBelow) {
    Start({0, 3, 6}, {0}, {3, 6});
    DesignGroupRecord wide = Group("Column1");
    wide.name = "Column2";
    plan.groups.Add(wide);
    for (const auto& [name, size] : {std::pair("Column1", 0.14), {"Column2", 0.394}}) {
      DesignGroupRecord& posts = Group(name);
      posts.widthFrom = posts.widthTo = posts.depthFrom = posts.depthTo = Metres(size);
    }
    for (const char* place : {"A.1", "B.1", "C.1"}) Made(CreateColumn(plan, At(place), Slot("Column2"), 0));
    Columns("A.1, B.1, C.1", 1);
    const PlanItem lower{PlanItemKind::Beam, Made(Beam("A.1, C.1", 0))},
        upper{PlanItemKind::Beam, Made(Beam("A.1, C.1", 1))};
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(loadBelow)}, lower));
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(IsUSA() ? 40 : 20)}, upper));
    ExpectSameAsTakenOver();
    const ConceptResults results = Run();
    const std::string told = TakeLog();
    const size_t at = told.find(plan.GetName(upper) + " (");
    return at == std::string::npos ? "" : told.substr(at, told.find(')', at) - at);
  };
  Workspace().settings.preferences.DesignByMember = false;
  const std::string alone = design(1);
  EXPECT_NE(alone, "");
  EXPECT_EQ(design(150), alone);
}

// The results by member list the lightest section for each column alone. Below b1 it is narrower than that of the
// group, which another column needs. The results name the ratio that b1 has on columns of this size. A wall on the line
// of b1 touches one of them, so its width lies along b1.
TEST_P(FailedBearings, BeamsThatFailOnTheSectionsOfSingleColumnsAreNamed) {
  const auto design = [&](std::optional<DBSection> columns) {
    Start({0, 3, 4}, {0, 4}, {2.6});
    const auto fix = [&](const char* name, float b, float d) {
      DesignGroupRecord& group = Group(name);
      group.widthFrom = group.widthTo = b;
      group.depthFrom = group.depthTo = d;
    };
    fix("Beam1", Metres(IsUSA() ? 0.0794 : 0.08), Metres(0.6096));
    UseMaterial("Column1", MaterialType::Glulam);
    if (columns) fix("Column1", columns->b, columns->d);
    Columns("A.1, B.1, A.2");
    Made(Wall("B.1, C.1"));
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, B.1"))};
    Made(AddLineLoad(plan, {Type::Snow, PerMetre(40)}, beam));
    if (!columns) Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(300)}, At("A.2"), 0));
    ConceptResults results = Run();
    TakeLog();
    return std::pair(std::ranges::find(results.members, beam, &ConceptMemberResult::item)->failedBearing,
                     results.GetText(ResultFile::CheckReport));
  };
  for (const bool individually : {false, true}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const auto [ofGroup, report] = design(std::nullopt);
    EXPECT_EQ(ofGroup, 0);
    const size_t named = report.find("b1 (");
    ASSERT_EQ(named != std::string::npos, individually) << report;
    if (!individually) continue;
    MemberContent opened = TakeOverMember(content, Workspace().settings, {PlanItemKind::Column, 0}, {}, log_).value();
    const RunResults own = Design(opened);
    ASSERT_TRUE(own.HasResults()) << TakeLog();
    const float onOwn = design(*FindLightestProduct(own.member->results.candidates)->GetSection()).first;
    EXPECT_GT(onOwn, 1);
    EXPECT_NEAR(std::stof(report.substr(named + 4)), onOwn, 0.01);
  }
}

// TQR 16.2: after one hour, the fire has taken the whole length of a bearing on a post of 4 in between two spans.
TEST_P(FailedBearings, ABearingThatFailsOnlyInAFireIsNamedWithItsRatioThere) {
  if (IsCanada()) return;
  for (const int exposedSides : {0, 3}) {
    Start({0, 3, 6}, {0});
    content.settings.gravity.FireRatingCheck = true;
    DesignGroupRecord& posts = Group("Column1");
    posts.widthFrom = posts.widthTo = posts.depthFrom = posts.depthTo = Metres(0.14);
    DesignGroupRecord& beams = Group("Beam1");
    beams.fireExposure = exposedSides;
    beams.fireDuration = 60;
    Columns("A.1, B.1, C.1");
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(5)}, {PlanItemKind::Beam, Made(Beam("A.1, C.1"))}));
    const ConceptResults results = Run();
    const std::string told = TakeLog();
    EXPECT_EQ(told.find("in a fire)") != std::string::npos, exposedSides > 0) << told;
    const auto beam =
        std::ranges::find(results.members, PlanItemKind::Beam, [](const auto& one) { return one.item.kind; });
    EXPECT_EQ(beam->failedBearing > 1, exposedSides > 0) << beam->failedBearing;
  }
}

// The joists lie on a beam and on a wall, and bear on the whole width of each. The load on a bearing comes from half
// the span of 3 m and half the width of the beam or wall.
TEST_P(FailedBearings, JoistsThatCrushOnBeamsOrWallsAreNamed) {
  const auto fail = [&](double width, double studs, double load) {
    SCOPED_TRACE(Format("%g %g %g", width, studs, load));
    Start({0, 4}, {0, 3});
    Columns("A.1, B.1");
    Made(Beam("A.1, B.1"));
    Made(Wall("A.2, B.2"));
    SetSize("Beam1", width, 0.9);
    if (studs > 0) SetSize("Wall1", 0.038, studs);
    SetSize("Floor_Jst1", 0.038, 0.286);
    const PlanItem joists{PlanItemKind::JoistArea, Made(Joists("A.1, A.2, B.2, B.1"))};
    AreaLoad("A.1, A.2, B.2, B.1", Type::Dead, load);
    EXPECT_EQ(ExpectSameAsTakenOver() > 0, load > 10);
    const ConceptResults results = Run();
    TakeLog();
    return std::ranges::find(results.members, joists, &ConceptMemberResult::item)->failedBearing;
  };
  EXPECT_EQ(fail(0.08, 0.14, 2), 0);
  const float onBeam = fail(0.12, 0.184, 60), onWall = fail(0.3, 0.14, 60);
  EXPECT_GT(onBeam, 1);
  EXPECT_GT(onWall, 1);
  const auto compare = [](double narrow, double wide) { return wide / narrow * (3 + narrow) / (3 + wide); };
  const double glulam = IsUSA() ? 0.0794 : 0.08;  // width in m of a glulam section in the catalogue
  EXPECT_NEAR(fail(glulam, 0.184, 60) / onBeam, compare(glulam, 0.12), 0.01);
  EXPECT_NEAR(fail(0.3, 0.089, 60) / onWall, compare(0.089, 0.14), 0.01);
}

// Joists of two areas end on the wall or beam on B. If each bears on half of its width, they have the ratio of joists
// on one side that have the whole width and twice the load.
TEST_P(FailedBearings, JoistsThatMeetAreNamedIfTheyNeedTheWholeWidth) {
  const auto design = [&](bool onWall, bool meet, double load) {
    Start({0, 3, 6}, {0, 3});
    SetSize("Beam1", 0.12, 0.9);
    SetSize("Wall1", 0.038, 0.14);
    SetSize("Floor_Jst1", 0.038, 0.286);
    Columns("B.1, B.2");
    Made(onWall ? Wall("B.1, B.2") : Beam("B.1, B.2"));
    for (const char* wall : {"A.1, A.2", "C.1, C.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2"));
    if (meet) plan.joistAreas[Made(Joists("B.1, C.1, C.2, B.2"))].name = "joists above the garage and the workshop";
    AreaLoad(meet ? "A.1, C.1, C.2, A.2" : "A.1, B.1, B.2, A.2", Type::Dead, load);
    const std::string report = Run().GetText(ResultFile::CheckReport);
    const std::string told = TakeLog();
    // The notes have to fit on the printed page, however long the names in them are.
    for (const std::string& line : Split(report.substr(report.find("DESIGN NOTES")), '\n')) EXPECT_LE(line.size(), 85U);
    EXPECT_EQ(told.find("meet on a wall or beam") != std::string::npos, meet && load > 5) << told;
    const size_t at = told.find("j1 (");
    return at == std::string::npos ? 0 : std::stod(told.substr(at + 4));
  };
  for (const bool onWall : {false, true}) {
    SCOPED_TRACE(onWall);
    const double load = IsUSA() ? 24 : onWall ? 16 : 12, named = design(onWall, true, load);
    EXPECT_GT(named, 1);
    EXPECT_NEAR(named, design(onWall, false, 2 * load), 0.05);
    EXPECT_EQ(design(onWall, false, load), 0);
    EXPECT_EQ(design(onWall, true, 4), 0);
  }
}

// I-joists have no strength on bearings shorter than 1-3/4 in (44.5 mm).
TEST_P(FailedBearings, IJoistsOnAThinWallAreNamedAsTooShort) {
  for (const double studs : {0.038, 0.089}) {
    Start({0, 4}, {0, 3});
    SetSize("Wall1", 0.038, studs);
    ASSERT_TRUE(UseMaterial("Floor_Jst1", MaterialType::IJoist));
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 1);
    const ConceptResults results = Run();
    const bool named = studs < 0.044;
    const std::string told = TakeLog();
    EXPECT_EQ(told.find("fail in bearing: j1 (too short)") != std::string::npos, named) << told;
    EXPECT_EQ(results.GetText(ResultFile::CheckReport).find("Bearing too short FAILS") != std::string::npos, named);
  }
}

// Studs are compressed parallel to the grain, plates perpendicular to it.
TEST_P(FailedBearings, PlatesThatFailBelowStudsAreReported) {
  Start({0, 4}, {0, 3}, {3, 6});
  Columns("B.1", 0);
  Columns("B.1", 1);
  Made(Wall("A.1, A.2", 0));
  const PlanItem upper{PlanItemKind::Wall, Made(Wall("A.1, A.2", 1))};
  Made(AddLineLoad(plan, {Type::Dead, PerMetre(70)}, upper));
  Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(200)}, At("B.1"), 1));
  EXPECT_EQ(ExpectSameAsTakenOver(), 2);
}

}  // namespace
