#include <gtest/gtest.h>

#include "building/anchorage/HolddownProducts.h"
#include "building/structure/ProjectProducts.h"

namespace {

WHolddown MakeHolddown(int id, const char* name, float capacity) {
  WHolddown holddown;
  holddown.id = id;
  holddown.name = name;
  holddown.displacements.push_back({.capacity = capacity, .note = ""});
  return holddown;
}

// Two users number their products apart; each building keeps what it was designed with.
TEST(ProjectProducts, AreTheSameByTheirName) {
  WStructure structure;
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(3, "A", 1000)), 3);
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(3, "B", 2000)), 4);
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(9, "A", 5000)), 3);

  HolddownProducts catalogue;
  catalogue.holddowns = {MakeHolddown(1, "A", 1000), MakeHolddown(2, "B", 2500)};
  EXPECT_EQ(FindDifferingProducts(structure, catalogue), "");  // no wall has them
  WShearWall& wall = *structure.walls.Add(std::make_unique<WShearWall>());
  wall.ends[0].holddown = 3;
  wall.ends[1].holddown = 4;
  EXPECT_EQ(FindDifferingProducts(structure, catalogue), "B");

  HolddownProducts edited = catalogue;
  edited.holddowns[0] = MakeHolddown(1, "A2", 1200);
  edited.holddowns[1] = MakeHolddown(2, "B", 2600);
  FollowCatalogue(structure, catalogue, edited);
  EXPECT_EQ(structure.holddowns[0].name, "A2");
  EXPECT_EQ(structure.holddowns[0].id, 3);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2000);

  // What no wall has yet follows by itself, the rest when the user wants it.
  TakeCatalogueData(structure, edited, FollowingProducts::Unused);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2000);
  wall.ends[1].holddown = DefaultRestraint;
  TakeCatalogueData(structure, edited, FollowingProducts::Unused);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2600);
  EXPECT_EQ(structure.holddowns[1].id, 4);
}

}  // namespace
