// Tests which members support a joist area, and the elevations of its corners.
#include "memberapp/concept/JoistAreas.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

class JoistAreas : public ConceptTest {
 protected:
  JoistAreas() { Start({0, 2, 4, 6, 8, 10, 12, 14}, {0, 2, 4, 6}); }
  void Raise(const std::string& list, double metres) {
    for (GRIDPOINT point : Points(list)) Made(SetGridpointElevation(plan, point, 0, Metres(3 + metres)));
  }
  void Walls(const std::vector<std::string>& ends) {
    for (const std::string& one : ends) Made(Wall(one));
  }
  JOISTAREA Area(const std::string& list) const {
    JOISTAREA area{"j1", 0, Slot("Floor_Jst1")};
    const std::vector<GRIDPOINT> corners = Points(list);
    area.cornerCount = static_cast<int>(corners.size());
    std::ranges::copy(corners, area.corners.begin());
    return area;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, JoistAreas, testing::Values(REGION::USA, REGION::Canada));

}  // namespace

TEST_P(JoistAreas, NeedSupportsFromSideToSideInOnePlane) {
  using enum JoistAreaResult;
  const std::string whole = "A.1, H.1, H.4, A.4", narrow = "A.1, C.1, C.4, A.4", triangle = "A.1, C.1, B.4";
  const struct {
    const char* name;
    std::string corners;
    std::vector<std::string> walls;
    std::string raised;
    JoistAreaResult result;
  } cases[] = {
      {"two ends", narrow, {"A.1, A.4", "C.1, C.4"}, "", Supported},
      {"one end", narrow, {"A.1, A.4"}, "", NotSpanned},
      {"a third one", narrow, {"A.1, A.4", "B.1, B.4", "C.1, C.4"}, "", Supported},
      {"a third one that is higher", narrow, {"A.1, A.4", "B.1, B.4", "C.1, C.4"}, "B.1, B.4", SupportsNotInPlane},
      {"below some of the joists", narrow, {"B.1, B.3", "A.1, A.4", "C.1, C.4"}, "", PartialSupport},
      {"lower than all joists", narrow, {"B.1, B.3", "A.1, A.4", "C.1, C.4"}, "A.1, A.4, C.1, C.4", Supported},
      {"along the joists", narrow, {"A.2, C.2", "A.1, A.4", "C.1, C.4"}, "", Supported},
      {"crossed", narrow, {"A.1, C.4", "A.4, C.1"}, "", SupportsIntersect},
      {"six within",
       whole,
       {"B.1, B.4", "C.1, C.4", "D.1, D.4", "E.1, E.4", "F.1, F.4", "G.1, G.4"},
       "",
       TooManySupports},
      {"six from the end",
       whole,
       {"A.1, A.4", "C.1, C.4", "D.1, D.4", "E.1, E.4", "F.1, F.4", "G.1, G.4"},
       "",
       Supported},
      {"six, and two for joists in the other direction",
       whole,
       {"A.1, A.4", "C.1, C.4", "D.1, D.4", "E.1, E.4", "F.1, F.4", "G.1, G.4", "A.1, H.1", "A.4, H.4"},
       "",
       TooManyWalls},
      {"both sides of a triangle", triangle, {"A.1, B.4", "C.1, B.4"}, "", Supported},
      {"all three sides of it", triangle, {"A.1, B.4", "C.1, B.4", "A.1, C.1"}, "", Supported},
      {"one side of it", triangle, {"A.1, B.4"}, "", NotSpanned},
      {"a third one in it", triangle, {"A.1, B.4", "C.1, B.4", "B.1, B.2"}, "", SupportsIntersect},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    Start({0, 2, 4, 6, 8, 10, 12, 14}, {0, 2, 4, 6});
    if (!each.raised.empty()) Raise(each.raised, 0.5);
    Walls(each.walls);
    JOISTAREA area = Area(each.corners);
    EXPECT_EQ(CheckJoistArea(plan, area, NoSlot), each.result);
  }
}

// Joists that continue beyond their outermost supports stay in the plane of these supports.
TEST_P(JoistAreas, HaveTheElevationOfTheirSupports) {
  const auto expect = [&](const std::string& corners, const std::vector<double>& metres) {
    JOISTAREA area = Area(corners);
    ASSERT_EQ(CheckJoistArea(plan, area, NoSlot), JoistAreaResult::Supported);
    const std::vector<WPoint> found = GetJoistAreaCorners(plan, area);
    for (size_t i = 0; i < metres.size(); ++i) EXPECT_NEAR(found.at(i).z, Metres(3 + metres[i]), Metres(0.001)) << i;
  };
  Raise("C.1", 0.6);
  Raise("C.4", 0.2);
  Walls({"A.1, A.4", "C.1, C.4"});
  expect("A.1, D.1, D.4, A.4", {0, 0.9, 0.3, 0});

  Start({0, 2, 4}, {0, 2, 4, 6});
  Raise("B.4", 0.4);
  Raise("A.1", 0.1);
  Walls({"A.1, B.4", "C.1, B.4"});
  expect("A.1, C.1, B.4", {0.1, 0, 0.4});
}
