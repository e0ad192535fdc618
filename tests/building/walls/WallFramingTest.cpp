#include <gtest/gtest.h>

#include "building/walls/WallFraming.h"
#include "tests/building/loadpath/FramedHouse.h"

namespace {

std::vector<float> GetPlaces(const WShearWall& wall, SpecialKind role) {
  std::vector<float> places;
  for (const WMember* member : wall.members)
    if (member->data.specialKind == role) places.push_back((member->GetPoint1() - wall.GetLowEnd()).GetPlanLength());
  return places;
}
using Places = std::vector<float>;

}  // namespace

TEST(WallFraming, StudsAreAtTheirSpacingAndAtBothEnds) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  for (const auto& [length, places] :
       {std::pair(96.0f, Places{0, 16, 32, 48, 64, 80, 96}), {100.0f, Places{0, 16, 32, 48, 64, 80, 96, 100}}}) {
    WShearWall& wall = *house.structure.walls[AddWall(house.structure, {100, 100}, {100 + length, 100})];
    FrameWall(wall);
    EXPECT_EQ(GetPlaces(wall, SpecialKind::Ordinary), places);
    const WMember& last = *wall.members[wall.members.GetSize() - 1];
    EXPECT_EQ(last.GetSpacing(), places.back() - places[places.size() - 2]);
    EXPECT_EQ(last.GetLength(), 96);
    EXPECT_EQ(FindPlate(wall, SpecialKind::TopPlate)->GetPoint1().z, 130);
    EXPECT_EQ(FindPlate(wall, SpecialKind::BottomPlate)->GetSupportedMembers().size(), places.size());
    wall.spacing = 0;
    FrameWall(wall);
    EXPECT_EQ(GetPlaces(wall, SpecialKind::Ordinary), (Places{0, length}));
  }
}

// Tests the framing of a window that reaches from 40 to 77 in along the wall. It
// is 30 in above the floor and 40 in high.
TEST(WallFraming, AnOpeningHasItsOwnFraming) {
  const RegionScope us(REGION::USA);
  FramedHouse house;
  WShearWall& wall = *house.structure.walls[AddWall(house.structure, {0, 100}, {160, 100})];
  ASSERT_TRUE(wall.AddOpening({40, 100, 64}, {77, 100, 104}, {WOpeningSide(1), WOpeningSide(1)}));
  FrameWall(wall);
  using namespace WallRole;
  EXPECT_EQ(GetPlaces(wall, JackStud), (Places{39.25f, 77.75f}));
  EXPECT_EQ(GetPlaces(wall, KingStud), (Places{37.75f, 79.25f}));
  EXPECT_EQ(GetPlaces(wall, Cripple), (Places{48, 48, 64, 64}));  // below the sill and above the lintel
  EXPECT_EQ(GetPlaces(wall, Lintel).size(), 1u);
  EXPECT_EQ(GetPlaces(wall, Sill).size(), 1u);
  // A stud at 80 in would overlap the king stud, so it stands next to it.
  EXPECT_EQ(GetPlaces(wall, SpecialKind::Ordinary), (Places{0, 16, 32, 80.75f, 96, 112, 128, 144, 160}));

  wall.openings.clear();  // an opening between two studs cuts none of them, and needs no sill
  ASSERT_TRUE(wall.AddOpening({100, 100, 64}, {108, 100, 104}, {WOpeningSide(1), WOpeningSide(1)}));
  FrameWall(wall);
  EXPECT_TRUE(GetPlaces(wall, Cripple).empty());
  EXPECT_TRUE(GetPlaces(wall, Sill).empty());

  // Between openings that are close to each other, there is only room for the jack studs.
  ASSERT_TRUE(wall.AddOpening({110, 100, 64}, {130, 100, 104}, {WOpeningSide(1), WOpeningSide(1)}));
  FrameWall(wall);
  EXPECT_EQ(GetPlaces(wall, JackStud), (Places{99.25f, 108.75f, 109.25f, 130.75f}));
  EXPECT_EQ(GetPlaces(wall, KingStud), (Places{97.75f, 132.25f}));
}
