// Tests the messages about members whose design assumes something that the plan doesn't say.
#include "member/results/WDesign.h"
#include "memberapp/files/MemberFiles.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class PlanWarnings : public ConceptTest {
 protected:
  void Fix(const char* name, double width, double depth) {
    DesignGroupRecord& group = Group(name);
    group.widthFrom = group.widthTo = Metres(width);
    group.depthFrom = group.depthTo = Metres(depth);
  }
  // Runs the design. Returns what follows `text` in the messages, or an empty text.
  std::string FindInMessages(const std::string& text) {
    Run();
    const std::string told = TakeLog();
    const size_t at = told.find(text);
    return at == std::string::npos ? "" : told.substr(at + text.size());
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, PlanWarnings, testing::Values(REGION::USA, REGION::Canada));

// Beams on columns of their own meet at the gridpoint C.3, or at a place without gridlines.
TEST_P(PlanWarnings, BeamsThatPassThroughEachOtherAreNamed) {
  const struct {
    const char *description, *first, *second, *group, *columns;
    bool named;
  } cases[] = {
      {"crossing", "A.3, E.3", "C.1, C.5", "Beam1", "A.3, E.3, C.1, C.5", true},
      {"crossing, one supports the other", "A.3, E.3", "C.1, C.5", "Beam2", "A.3, E.3, C.1, C.5", false},
      {"crossing over a column", "A.3, E.3", "C.1, C.5", "Beam1", "A.3, E.3, C.1, C.5, C.3", false},
      {"free end at the side of the other", "A.3, E.3", "C.1, C.3", "Beam1", "A.3, E.3, C.1, C.2", true},
      {"free end on the other", "A.3, E.3", "C.1, C.3", "Beam2", "A.3, E.3, C.1, C.2", false},
      {"two free ends", "A.3, C.3", "C.1, C.3", "Beam1", "A.3, B.3, C.1, C.2", false},
      {"crossing between gridlines", "A.1, D.5", "A.5, D.1", "Beam2", "A.1, D.5, A.5, D.1", true},
  };
  for (const auto& [description, first, second, group, columns, named] : cases) {
    SCOPED_TRACE(description);
    Start({0, 1.5, 3, 4.5, 6}, {0, 1.5, 3, 4.5, 6});
    Columns(columns);
    for (const int beam : {Made(Beam(first)), Made(Beam(second, 0, group))})
      Made(AddLineLoad(plan, {Type::Dead, PerMetre(1)}, {PlanItemKind::Beam, beam}));
    const ConceptResults results = Run();
    const std::string told = TakeLog();
    EXPECT_EQ(told.find("neither supports the other") != std::string::npos, named) << told;
    if (named)
      for (const int beam : plan.beams.Slots()) EXPECT_PRED_FORMAT2(IsSubstring, plan.beams[beam].name, told);
    EXPECT_EQ(results.GetText(ResultFile::DesignReport).find("neither supports the other") != std::string::npos, named);
  }
}

// Only columns and beams support a beam. So a girder that ends on walls cantilevers from its last posts.
TEST_P(PlanWarnings, BeamsThatEndOnWallsWithoutColumnsAreNamed) {
  for (const bool hasColumns : {false, true}) {
    Start({0, 3, 6, 9}, {0, 3});
    for (const char* wall : {"A.1, A.2", "D.1, D.2"}) Made(Wall(wall));
    Columns(hasColumns ? "A.1, B.1, C.1, D.1" : "B.1, C.1");
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(5)}, {PlanItemKind::Beam, Made(Beam("A.1, D.1"))}));
    EXPECT_EQ(FindInMessages("not supported by the walls that they meet: b1.") != "", !hasColumns);
  }
}

// The outer joist carries the strip of floor beside it, unless the user has drawn a line load on the beam there.
TEST_P(PlanWarnings, BeamsParallelToJoistsAreNamed) {
  for (const bool hasLineLoad : {false, true}) {
    Start({0, 4}, {0, 3});
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Columns("A.1, B.1");
    const int beam = Made(Beam("A.1, B.1"));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 1.9);
    if (hasLineLoad) Made(AddLineLoad(plan, {Type::Live, PerMetre(0.4)}, {PlanItemKind::Beam, beam}));
    EXPECT_EQ(FindInMessages("JOISTS ARE PARALLEL to these beams: b1.") != "", !hasLineLoad);
  }
}

// Only the first run names the grade in a message. The design notes always do.
TEST_P(PlanWarnings, TheGradeOfNewLumberGroupsIsNamed) {
  DrawHouse();
  for (const bool isFirst : {true, false}) {
    const ConceptResults results = Run();
    user_.asked.clear();
    log_.ShowAndEmpty();
    const std::string told = user_.asked.empty() ? "" : user_.asked.back().text;
    EXPECT_EQ(
        told.find("SELECT STRUCTURAL LUMBER (SS), the grade of new groups: Column1, Wall1, Floor_Jst1, Roof_Jst1.") !=
            told.npos,
        isFirst)
        << told;
    EXPECT_PRED_FORMAT2(IsSubstring, "SELECT STRUCTURAL LUMBER", results.GetText(ResultFile::DesignReport));
  }
}

// The load of an upper storey comes down on the joists of a lower roof. It acts together with snow, unlike the live
// load on this roof.
TEST_P(PlanWarnings, LoadsFromAStoreyAboveARoofActTogetherWithSnow) {
  Start({0, 2, 4}, {0, 5}, {3, 6});
  for (const char* wall : {"A.1, A.2", "C.1, C.2"}) Made(Wall(wall));
  const PlanItem roof{PlanItemKind::JoistArea, Made(Joists("A.1, C.1, C.2, A.2", 0, "Roof_Jst1"))};
  for (const Type type : {Type::Live, Type::Snow}) AreaLoad("A.1, C.1, C.2, A.2", type, 1);
  const PlanItem wall{PlanItemKind::Wall, Made(Wall("B.1, B.2", 1))};
  Made(AddLineLoad(plan, {Type::Live, PerMetre(1)}, wall));
  const MemberContent taken = TakeOverMember(content, Workspace().settings, roof, {}, log_).value();
  int fromWall = 0;
  for (const WLoad* load : taken.GetMember().data.loads.FindByMemberLoadType(Type::Live)) {
    const bool isOfWall = load->GetName().find(plan.GetName(wall)) != std::string::npos;
    fromWall += isOfWall;
    EXPECT_EQ(load->GetExteriorSurface(), IsCanada() && !isOfWall);
  }
  EXPECT_EQ(fromWall, 1);
}

// On the top level, live load isn't combined with snow. The beam would fail if both acted together. Up to 1 kPa is the
// live load of a roof (NBC 4.1.5.3), for which this is right.
TEST_P(PlanWarnings, MembersThatWouldFailWithSnowAndLiveLoadAreNamed) {
  const struct {
    const char* joists;
    double live, lineLoad;
    bool named;
  } cases[] = {{"Roof_Jst1", 1, 0, false},  {"Roof_Jst1", 1.01, 0, true}, {"Floor_Jst1", 1, 0, true},
               {"Floor_Jst1", 0, 0, false}, {"Roof_Jst1", 0, 2, true},    {"Roof_Jst1", 1, 0.001, false}};
  for (const auto& [joists, live, lineLoad, named] : cases) {
    SCOPED_TRACE(Format("%s %g %g", joists, live, lineLoad));
    Start({0, 4}, {0, 7});
    Columns("A.1, A.2");
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, A.2"))};
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2", 0, joists));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 1);
    if (live > 0) AreaLoad("A.1, B.1, B.2, A.2", Type::Live, live);
    if (lineLoad > 0) Made(AddLineLoad(plan, {Type::Live, PerMetre(lineLoad)}, beam));
    const std::string names = FindInMessages("would fail with both: ");
    EXPECT_EQ(names.substr(0, names.find('.')).find(plan.GetName(beam)) != std::string::npos, IsCanada() && named);
  }
}

// NBC 9.4.2.3: on a deck, live load and snow aren't combined. Snow on a beam or post comes from a roof that wasn't
// drawn, so people may use the floor below it while it has its snow.
TEST_P(PlanWarnings, DecksNeedNoWarningAboutSnowAndLiveLoad) {
  enum Snow { OnJoists, OnBeam, OnPost };
  const struct {
    const char* description;
    bool wet;
    Snow snow;
    bool named;
  } cases[] = {{"deck", true, OnJoists, false},
               {"dry floor", false, OnJoists, true},
               {"porch with snow on its beam", true, OnBeam, true},
               {"porch with snow on its post", true, OnPost, true}};
  for (const auto& [description, wet, snow, named] : cases) {
    SCOPED_TRACE(description);
    Start({0, 4}, {0, 3.5, 7});
    Group("Floor_Jst1").dryService = !wet;
    Columns("A.1, A.2, A.3");
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, A.3"))};
    Made(Wall("B.1, B.3"));
    Made(Joists("A.1, B.1, B.3, A.3"));
    AreaLoad("A.1, B.1, B.3, A.3", Type::Snow, 1.5);
    AreaLoad("A.1, B.1, B.3, A.3", Type::Live, 1.9);
    if (snow == OnBeam) Made(AddLineLoad(plan, {Type::Snow, PerMetre(3)}, beam));
    if (snow == OnPost) Made(AddPointLoad(plan, {Type::Snow, Kilonewtons(9)}, At("A.2"), 0));
    EXPECT_EQ(FindInMessages("would fail with both: ") != "", IsCanada() && named);
  }
}

// A beam with a reaction of 30 kN hangs on a girder, 0.15 m from the middle of its post of 140 mm. The girder has a
// span of 3 m and no weight. TQR 3.4.3.1 (a) only frees loads on the edge opposite to the support.
TEST_P(PlanWarnings, ABeamThatHangsBesideAPostCountsInFull) {
  if (IsCanada()) return;
  Start({0, 0.15, 3}, {0, 2});
  Fix("Column1", 0.14, 0.14);
  Columns("A.1, C.1, B.2");
  const PlanItem girder{PlanItemKind::Beam, Made(Beam("A.1, C.1"))};
  const PlanItem hanging{PlanItemKind::Beam, Made(Beam("B.1, B.2", 0, "Beam2"))};
  Made(AddLineLoad(plan, {Type::Dead, PerMetre(30)}, hanging));
  const ConceptResults results = Run();
  EXPECT_EQ(TakeLog().find("only if the joists lie on top"), std::string::npos);
  MemberContent taken = TakeOverMember(content, Workspace().settings, girder, {}, log_).value();
  const std::string path = folder_ / "Girder.qzbu";  // the file keeps the mark of the hanging beam
  SaveMemberDocument(taken, path);
  MemberContent reopened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_).value().content;
  const RunResults own = Design(reopened);
  ASSERT_TRUE(own.HasResults()) << TakeLog();
  const WProduct& product =
      own.member->results.designMode ? *FindLightestProduct(own.member->results.candidates) : own.member->data.product;
  const ShearResults& shear = product.GetDesignResults(WDesignResults::Governing)->shear;
  EXPECT_NEAR(shear.force / Kilonewtons(1), 30 * 2.85 / 3, 0.1);
  constexpr size_t shearColumn = 2;
  const auto found = std::ranges::find(results.members, girder, &ConceptMemberResult::item);
  EXPECT_NEAR(found->ratios.at(shearColumn), shear.ratio, 0.001);
}

// The shear check leaves out loads near the supports, which holds only if the joists lie on top of the beam.
TEST_P(PlanWarnings, BeamsThatAreTooWeakForHangingJoistsAreNamed) {
  const auto design = [&](double load) {
    Start({0, 4}, {0, 2});
    Columns("A.1, A.2");
    Fix("Beam1", 0.0794, 0.3048);
    Fix("Column1", 0.14, 0.14);
    Made(Beam("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, load);
    const std::string named = FindInMessages("only if the joists lie on top of them: b1 (");
    return named.empty() ? 0 : std::stod(named);
  };
  if (IsCanada()) {
    EXPECT_EQ(design(17), 0);
    return;
  }
  const double ratio = design(17);
  ASSERT_GT(ratio, 1);
  EXPECT_EQ(design(17 / ratio * 0.98), 0);
  EXPECT_NEAR(design(17 / ratio * 1.02), 1.02, 0.01);
}

// A beam of the upper level has a lighter section than that of its group, which the lower level needs. The results list
// the lighter one for the upper level and for the beam alone. So they name the beam if it relies on joists on top of
// it.
TEST_P(PlanWarnings, BeamsAreNamedForEachSectionThatIsListed) {
  if (IsCanada()) return;
  const auto design = [&](double load, double below) {
    Start({0, 4}, {0, 2}, {3, 6});
    Fix("Column1", 0.14, 0.14);
    for (const int level : {0, 1}) {
      Columns("A.1, A.2", level);
      Made(Beam("A.1, A.2", level));
      Made(Wall("B.1, B.2", level));
      Made(Joists("A.1, B.1, B.2, A.2", level));
      AreaLoad("A.1, B.1, B.2, A.2", Type::Live, level ? load : below, level);
    }
    const ConceptResults results = Run();
    const auto find = [](const std::string& text) {
      const size_t list = text.find("only if the joists lie on top"),
                   at = text.find("b2 (", std::min(list, text.size()));
      return at == std::string::npos ? 0 : std::stod(text.substr(at + 4));
    };
    return std::pair(find(TakeLog()), find(results.GetText(ResultFile::CheckReport)));
  };
  double load = 10, ratio = 0;
  while (ratio == 0 && load < 30) ratio = design(++load, 0.1).first;
  ASSERT_GT(ratio, 1);
  for (const bool individually : {false, true}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const auto [inMessage, inReport] = design(load, 3 * load);
    EXPECT_NEAR(inMessage, ratio, 0.01);
    EXPECT_NEAR(inReport, individually ? ratio : 0, 0.01);
  }
}

// Joists of 4 m bear on studs that are 0.4 m apart. If the joists are farther apart, one stud may carry a whole joist.
TEST_P(PlanWarnings, WallsWhoseStudsCannotCarryAWholeJoistAreNamed) {
  const auto design = [&](double spacing, double load, int level = 0, Usage kind = Usage::RoofJoist) {
    Start({0, 4}, {0, 6}, {3, 6});
    Fix("Wall1", 0.0381, 0.0889);
    Group("Wall1").spacing = Metres(0.4);
    DesignGroupRecord& joists = Group("Roof_Jst1");
    joists.kind = kind;
    joists.spacing = Metres(spacing);
    if (kind == Usage::RoofPanel) EXPECT_TRUE(UseMaterial("Roof_Jst1", MaterialType::CLT));
    for (const char* wall : {"A.1, A.2", "B.1, B.2"})
      for (int storey = 0; storey <= level; ++storey) Made(Wall(wall, storey));
    Made(Joists("A.1, B.1, B.2, A.2", level, "Roof_Jst1"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, load, level);
    const std::string named = FindInMessages("far apart: ");
    const std::string names = named.substr(0, named.find(").") + 1);
    EXPECT_EQ(std::ranges::count(names, '('), names.empty() ? 0 : 2 * (level + 1)) << names;
    return names.empty() ? 0 : std::stod(names.substr(names.find('(') + 1));
  };
  constexpr double load = 8;
  const double ratio = design(1.2, load);
  ASSERT_GT(ratio, 1);
  EXPECT_EQ(design(1.2, load / ratio * 0.98), 0);
  EXPECT_NEAR(design(1.2, load / ratio * 1.03), 1.03, 0.01);
  EXPECT_NEAR(design(1.2, load, 1), ratio, 0.01);  // the studs of both storeys stand on one another
  EXPECT_EQ(design(0.4, load), 0);
  EXPECT_EQ(design(1.2, load, 0, Usage::RoofPanel), 0);  // panels bear on the whole wall
}

// If the user leaves the section of these studs open, they get one that carries a whole joist. The results list its
// ratio under the even load. A fixed section would be named, see above.
TEST_P(PlanWarnings, OpenStudsAreChosenForAWholeJoist) {
  for (const bool individually : {false, true}) {
    Workspace().settings.preferences.DesignByMember = individually;
    const auto design = [&](double spacing, double studs) {
      Start({0, 4}, {0, 6});
      if (studs > 0) Fix("Wall1", 0.0381, studs);
      Group("Wall1").spacing = Metres(0.4);
      Group("Roof_Jst1").spacing = Metres(spacing);
      for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
      Made(Joists("A.1, B.1, B.2, A.2", 0, "Roof_Jst1"));
      AreaLoad("A.1, B.1, B.2, A.2", Type::Snow, 3);
      const ConceptResults results = Run();
      EXPECT_EQ(TakeLog().find("far apart"), std::string::npos);
      const auto wall = std::ranges::find(results.members, PlanItem{PlanItemKind::Wall, 0}, &ConceptMemberResult::item);
      return std::pair(wall->governing.ratio, Group("Wall1").depth);
    };
    const auto [ratio, depth] = design(1.2, 0);
    EXPECT_GT(depth, design(0.4, 0).second);
    EXPECT_NEAR(ratio, design(0.4, depth / Metres(1)).first, 0.001);
  }
}

// A beam of 1.8 m carries joists of 4 m. If they are 1.8 m apart, one joist may bear on the middle of the beam. The
// moment is then twice that of an even load, and the deflection 8/5.
TEST_P(PlanWarnings, BeamsThatCannotCarryAJoistInTheMiddleAreNamed) {
  const auto design = [&](double spacing, double load) {
    Start({0, 4}, {0, 1.8});
    Columns("A.1, A.2");
    IsUSA() ? Fix("Beam1", 0.0794, 0.1524) : Fix("Beam1", 0.08, 0.152);
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("A.1, A.2"))};
    Made(Wall("B.1, B.2"));
    Group("Floor_Jst1").spacing = Metres(spacing);
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, load);
    const ConceptResults results = Run();
    const std::string told = TakeLog();
    const size_t list = told.find("far apart: ");
    const size_t at = list == std::string::npos ? list : told.find("b1 (", list);
    return std::pair(std::ranges::find(results.members, beam, &ConceptMemberResult::item)->ratios,
                     at == std::string::npos ? 0 : std::stod(told.substr(at + 4)));
  };
  const auto [ratios, named] = design(1.8, 5);
  const float bending = ratios.at(0), deflection = ratios.at(4);
  EXPECT_LT(std::max(bending, deflection), 1);
  EXPECT_NEAR(named, std::max(2 * bending, 1.6f * deflection), 0.02);
  EXPECT_EQ(design(0.9, 5).second, 0);
  EXPECT_EQ(design(1.8, 2).second, 0);
}

// Joists of 4 m bear on a beam, far from one another. The beam has the ratio of one with point loads that is braced
// only at the joists, where these joists are worst. `ys`: places along the beam, which ends at the last one.
TEST_P(PlanWarnings, BeamsCarryWideJoistsAtTheWorstPlaces) {
  Workspace().settings.preferences.DesignByMember = false;
  const double zone = 0.3048 + 0.07 + 0.002;  // depth of the beam and half the width of its post, in m
  const struct {
    const char* description;
    std::vector<double> ys;
    std::vector<int> columns;
    int firstJoist;  // place at which the joist area begins; it ends with the beam
    double depth, load, spacing;
    double width;                          // of the floor that each joist carries; half the spacing at a free end
    std::vector<std::vector<int>> places;  // the joists may lie in several ways
  } cases[] = {
      {"one span", {0, zone, 0.9, 1.8}, {0, 3}, 0, 0.3048, 25, 1.8, 1.8, {{1}, {2}}},
      {"the shorter span", {0, 3, 3 + zone, 3.9, 4.8 - zone, 4.8}, {0, 1, 5}, 1, 0.3048, 20, 1.8, 1.8, {{2}, {3}, {4}}},
      {"a cantilever", {0, 1.8, 2.6}, {0, 1}, 1, 0.3048, 30, 1.8, 0.9, {{2}}},
      {"two joists", {0, zone, 1.35, 1.8, 3.15, 3.6}, {0, 5}, 0, 0.3048, IsUSA() ? 10.5 : 8.8, 1.8, 1.8, {{2, 4}, {3}}},
      {"a narrow beam that may buckle",
       {0, 1.2, 3.6, 6, 7.2},
       {0, 4},
       0,
       0.6096,
       IsUSA() ? 9.0 : 8.0,
       2.4,
       2.4,
       {{1, 2, 3}}},
  };
  for (const auto& [description, ys, columns, firstJoist, depth, load, spacing, width, places] : cases) {
    SCOPED_TRACE(description);
    const int end = static_cast<int>(ys.size());
    const auto draw = [&] {
      Start({0, 4}, ys);
      Fix("Beam1", IsUSA() ? 0.0794 : 0.08, depth);
      Fix("Column1", 0.14, 0.14);
      Group("Beam1").totalLimit = Group("Beam1").permanentLimit = 120;
      for (const int column : columns) Columns(Format("A.%d", column + 1));
      return PlanItem{PlanItemKind::Beam, Made(Beam(Format("A.1, A.%d", end)))};
    };
    const PlanItem beam = draw();
    Made(Wall(Format("B.1, B.%d", end)));
    Group("Floor_Jst1").spacing = Metres(spacing);
    const std::string corners = Format("A.%d, B.%d, B.%d, A.%d", firstJoist + 1, firstJoist + 1, end, end);
    Made(Joists(corners));
    AreaLoad(corners, Type::Dead, load / 2);
    const ConceptResults results = Run();
    EXPECT_LT(std::ranges::find(results.members, beam, &ConceptMemberResult::item)->governing.ratio, 1);
    const std::string told = TakeLog();
    const size_t list = told.find("far apart: "), named = told.find("b1 (", std::min(list, told.size()));
    ASSERT_NE(named, std::string::npos) << told;

    float worst = 0;
    for (const std::vector<int>& joists : places) {
      draw();
      for (const int joist : joists)
        Made(AddPointLoad(plan, {Type::Dead, Kilonewtons(load * width)}, At(Format("A.%d", joist + 1)), 0));
      MemberContent taken = TakeOverMember(content, Workspace().settings, beam, {}, log_).value();
      taken.GetMember().beam->topLateralSupport = Metres(spacing);
      const RunResults own = Design(taken);
      ASSERT_TRUE(own.HasResults()) << TakeLog();
      const WProduct& product = own.member->results.designMode ? *FindLightestProduct(own.member->results.candidates)
                                                               : own.member->data.product;
      worst = std::max({worst, FindGoverningCheck(product, 0).ratio, GetFailedBearingRatio(product).ratio});
    }
    EXPECT_NEAR(std::stof(told.substr(named + 4)), worst, 0.015);
    EXPECT_GT(worst, 1);
  }
}

// The beam on B runs from 1 to 3. Joists of one or several areas end on it or cross it. `braces`: the lateral support
// of its top edge in m. 0: continuous, -1: only at the supports.
TEST_P(PlanWarnings, BeamsAreBracedWhereJoistsStand) {
  struct Floor {
    const char* corners;
    double spacing;
  };
  const struct {
    const char* description;
    std::vector<Floor> floors;
    const char* wall;
    double braces;
    bool isTicked = true, isPanel = false;
    double rise = 0;
  } cases[] = {
      {"close joists", {{"A.1, B.1, B.3, A.3", 0.61}}, "", 0},
      {"wide joists", {{"A.1, B.1, B.3, A.3", 0.62}}, "", 0.62},
      {"wide joists that run across the beam", {{"A.1, C.1, C.3, A.3", 1.2}}, "", 1.2},
      {"wide joists, but no support is ticked", {{"A.1, B.1, B.3, A.3", 1.2}}, "", -1, false},
      {"panels", {{"A.1, B.1, B.3, A.3", 1.2}}, "", 0, true, true},
      {"close joists on one side", {{"A.1, B.1, B.3, A.3", 1.2}, {"B.1, C.1, C.3, B.3", 0.4}}, "", 0},
      {"close joists on one half", {{"A.1, B.1, B.2, A.2", 0.4}, {"A.2, B.2, B.3, A.3", 1.2}}, "", 1.2},
      {"wide joists on one half", {{"A.1, B.1, B.2, A.2", 1.2}}, "", 1.2},
      {"areas shorter than the spacing", {{"A.1, B.1, B.2, A.2", 4}, {"A.2, B.2, B.3, A.3", 4}}, "", 3},
      {"wall on the beam", {{"A.1, B.1, B.3, A.3", 1.2}}, "B.1, B.3", 0},
      {"wall on one half", {{"A.1, B.1, B.3, A.3", 1.2}}, "B.1, B.2", 1.2},
      {"close joists on a slope", {{"A.1, B.1, B.3, A.3", 0.61}}, "", 0, true, false, 6},
      {"wide joists on a slope", {{"A.1, B.1, B.3, A.3", 0.7}}, "", 0.7 * std::sqrt(0.5), true, false, 6},
  };
  for (const auto& [description, floors, wall, braces, isTicked, isPanel, rise] : cases) {
    SCOPED_TRACE(description);
    Start({0, 3, 6}, {0, 3, 6}, {3, 16});
    for (const int row : {2, 3})
      for (const GRIDPOINT point : Points(Format("A.%d, B.%d, C.%d", row, row, row)))
        if (rise > 0) Made(SetGridpointElevation(plan, point, 0, Metres(3 + rise * (row - 1) / 2)));
    Columns("B.1, B.3");
    for (const char* side : {"A.1, A.3", "C.1, C.3"}) Made(Wall(side));
    const PlanItem beam{PlanItemKind::Beam, Made(Beam("B.1, B.3"))};
    Group("Beam1").supportTop = isTicked ? LateralSupport::Continuous : LateralSupport::AtSupports;
    if (*wall) Made(Wall(wall, 1));
    for (const auto& [corners, spacing] : floors) {
      DesignGroupRecord group = Group("Floor_Jst1");
      group.name = Format("Every %g", spacing);
      group.spacing = Metres(spacing);
      if (isPanel) group.kind = Usage::FloorPanel;
      plan.groups.Add(group);
      if (isPanel) EXPECT_TRUE(UseMaterial(group.name, MaterialType::CLT));
      Made(Joists(corners, 0, group.name));
    }
    AreaLoad("A.1, C.1, C.3, A.3", Type::Live, 1);
    const MemberContent taken = TakeOverMember(content, Workspace().settings, beam, {}, log_).value();
    EXPECT_NEAR(taken.GetMember().beam->topLateralSupport, braces < 0 ? braces : Metres(braces), Metres(1e-4));
  }
}

// A beam of 38 x 286 mm is braced every 1.2 m. By hand, with the values of Douglas fir, grade SS:
// US: le = 2.06 x 47.2 in, RB = 22.1, FbE = 1.2 x 690,000 / RB^2 = 1702 psi, Fb* = 1500 psi, CL = 0.863.
// Canada: CB = (1.92 x 1200 x 286)^0.5 / 38 = 21.4, CK = (0.97 x 12500 / 16.5)^0.5 = 27.1, KL = 1 - (CB / CK)^4 / 3.
TEST_P(PlanWarnings, NarrowBeamsBelowWideJoistsMayBuckle) {
  Workspace().settings.preferences.DesignByMember = false;
  const auto design = [&](double spacing, double depth) {
    Start({0, 4}, {0, 6});
    Columns("A.1, A.2");
    EXPECT_TRUE(UseMaterial("Beam1", MaterialType::Sawn));
    Fix("Beam1", 0.0381, depth);
    Made(Beam("A.1, A.2"));
    Made(Wall("B.1, B.2"));
    Group("Floor_Jst1").spacing = Metres(spacing);
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 0.2);
    const ConceptResults results = Run();
    const std::string report = results.GetText(ResultFile::DesignReport);
    EXPECT_EQ(report.find("held along top at least every") != std::string::npos, spacing > 0.61) << report;
    return std::ranges::find(results.members, PlanItemKind::Beam, [](const auto& of) { return of.item.kind; })
        ->ratios.at(0);
  };
  const double depth = 0.28575;
  EXPECT_NEAR(design(0.6, depth) / design(1.2, depth), IsUSA() ? 0.863 : 0.871, 0.002);
}

// Only the bearing of this beam fails, whether the joists load it evenly or not. So it is named once.
TEST_P(PlanWarnings, BearingsThatFailAnywayAreNamedOnce) {
  Start({0, 4}, {0, 6});
  Columns("A.1, A.2");
  Fix("Beam1", IsUSA() ? 0.0794 : 0.08, 0.6096);
  Fix("Column1", 0.089, 0.089);
  Made(Beam("A.1, A.2"));
  Made(Wall("B.1, B.2"));
  Group("Floor_Jst1").spacing = Metres(1.2);
  Made(Joists("A.1, B.1, B.2, A.2"));
  AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 6);
  Run();
  const std::string told = TakeLog();
  const size_t list = told.find("far apart: ");
  EXPECT_PRED_FORMAT2(IsSubstring, "fail in bearing: b1 (", told);
  EXPECT_EQ(told.substr(std::min(list, told.size()), 40).find("b1"), std::string::npos) << told;
}

// Roof joists that are 1.8 m apart stand on a beam of 1.8 m or on a column between two beams of 2.4 m, or on a wall
// above a beam or above floor joists that are 0.4 m apart. The lower member then carries `factor` times the even load.
TEST_P(PlanWarnings, MembersFartherBelowWideJoistsAreNamed) {
  Workspace().settings.preferences.DesignByMember = false;
  const struct {
    const char *description, *name;
    double load, factor;
  } cases[] = {{"column", "c2", 7, 1.125}, {"joists below a wall", "j1", 4, 4.5}, {"beam below a wall", "b1", 8, 0}};
  for (const auto& [description, name, load, factor] : cases) {
    SCOPED_TRACE(description);
    const std::string kind = description;
    const auto design = [&, name = std::string(name)](double load, double spacing, bool hasWall = true) {
      const bool onJoists = kind == "joists below a wall", onColumn = kind == "column";
      const double length = onColumn ? 2.4 : 1.8;
      Start({0, 2, 4}, {0, length, 2 * length}, onColumn || !hasWall ? std::vector<double>{3} : std::vector{3.0, 6.0});
      const int roof = plan.GetLevelCount() - 1;
      Fix("Column1", 0.089, 0.089);
      Fix("Beam1", IsUSA() ? 0.0794 : 0.08, onColumn ? 0.6096 : 0.1524);
      Fix("Floor_Jst1", 0.0381, 0.2349);
      Group("Floor_Jst1").spacing = Metres(0.4);
      Group("Roof_Jst1").spacing = Metres(spacing);
      // A joist that carries a whole joist gets no help from its neighbours.
      if (spacing < 1) Group("Floor_Jst1").loadSharing = LoadSharing::None;
      if (onJoists) {
        for (const char* wall : {"A.1, A.2", "C.1, C.2"}) Made(Wall(wall));
        Made(Joists("A.1, C.1, C.2, A.2"));
      } else {
        Columns(onColumn ? "B.1, B.2, B.3" : "B.1, B.2");
        Made(Beam("B.1, B.2"));
        if (onColumn) Made(Beam("B.2, B.3"));
      }
      if (roof > 0) Made(Wall("B.1, B.2", roof));
      Made(Wall(onColumn ? "C.1, C.3" : "C.1, C.2", roof));
      for (const char* corners : {"B.1, C.1, C.2, B.2", "B.2, C.2, C.3, B.3"}) {
        if (!onColumn && corners[2] == '2') continue;
        Made(Joists(corners, roof, "Roof_Jst1"));
        AreaLoad(corners, Type::Dead, load, roof);
      }
      const ConceptResults results = Run();
      const std::string told = TakeLog();
      const size_t list = told.find("far apart: ");
      const size_t named = list == std::string::npos ? list : told.find(name + " (", list);
      float even = 0;
      for (const ConceptMemberResult& member : results.members)
        if (plan.GetName(member.item) == name) even = std::max(even, member.governing.ratio);
      return std::pair(even, named == std::string::npos ? 0 : std::stof(told.substr(named + 4)));
    };
    const auto [even, named] = design(load, 1.8);
    EXPECT_LT(even, 1);
    EXPECT_GT(named, 1);
    EXPECT_EQ(design(load, 0.4).second, 0);
    EXPECT_NEAR(named, factor > 0 ? design(load * factor, 0.4).first : design(load, 1.8, false).second, 0.02);
  }
}

}  // namespace
