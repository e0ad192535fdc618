#include <gtest/gtest.h>

#include "building/anchorage/HolddownProducts.h"
#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"

namespace {

WHolddown MakeHolddown(int id, const char* name, float capacity) {
  WHolddown holddown;
  holddown.id = id;
  holddown.name = name;
  holddown.displacements.push_back({.capacity = capacity, .note = ""});
  return holddown;
}

// Products of different users may have the same number, so only their names identify them. Each building keeps
// the product data that it was designed with.
TEST(ProjectProducts, AreIdentifiedByTheirName) {
  WStructure structure;
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(3, "A", 1000)), 3);
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(3, "B", 2000)), 4);
  EXPECT_EQ(AdoptProduct(structure.holddowns, MakeHolddown(9, "A", 5000)), 3);

  HolddownProducts catalogue;
  catalogue.holddowns = {MakeHolddown(1, "A", 1000), MakeHolddown(2, "B", 2500)};
  EXPECT_EQ(FindDifferingProducts(structure, catalogue), "");  // no wall uses the products that differ
  WShearWall& wall = *structure.walls.Add(std::make_unique<WShearWall>());
  wall.ends[0].holddown = 3;
  wall.ends[1].holddown = 4;
  EXPECT_EQ(FindDifferingProducts(structure, catalogue), "B");
  std::swap(structure.holddowns[0], structure.holddowns[1]);
  wall.ends[1].holddown = DefaultRestraint;
  EXPECT_EQ(FindDifferingProducts(structure, catalogue), "B");
  std::swap(structure.holddowns[0], structure.holddowns[1]);
  wall.ends[1].holddown = 4;

  HolddownProducts edited = catalogue;
  edited.holddowns[0] = MakeHolddown(1, "A2", 1200);
  edited.holddowns[1] = MakeHolddown(2, "B", 2600);
  FollowCatalogue(structure, catalogue, edited);
  EXPECT_EQ(structure.holddowns[0].name, "A2");
  EXPECT_EQ(structure.holddowns[0].id, 3);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2000);

  // Products that no wall uses are updated at once. Products that a wall uses are updated only if the user wants it.
  TakeCatalogueData(structure, edited, FollowingProducts::Unused);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2000);
  wall.ends[1].holddown = DefaultRestraint;
  TakeCatalogueData(structure, edited, FollowingProducts::Unused);
  EXPECT_EQ(structure.holddowns[1].displacements[0].capacity, 2600);
  EXPECT_EQ(structure.holddowns[1].id, 4);
}

// The building has a product whose name looks like one in the list, but whose capacity is higher.
TEST(ProjectProducts, DifferingFromTheListAreReportedAlsoForNamesThatLookAlike) {
  HolddownProducts catalogue;
  catalogue.holddowns = {MakeHolddown(1, "Strap 4.5K", 4500)};
  WStructure structure;
  structure.walls.Add(std::make_unique<WShearWall>())->ends[0].holddown = 7;
  for (const char* name :
       {"Strap 4.5K", "Strap  4.5K", "Strap 4.5K ", "Strap\u00A04.5K", "Strap 4.5K\u00AD", "STRAP 4.5K"}) {
    structure.holddowns = {MakeHolddown(7, name, 45000)};
    EXPECT_EQ(FindForeignProducts(structure, catalogue).differing, name);
    structure.holddowns = {MakeHolddown(7, name, 4500)};
    EXPECT_EQ(FindForeignProducts(structure, catalogue).differing, "");
    EXPECT_EQ(FindForeignProducts(structure, catalogue).unlisted, "");
  }
  structure.holddowns = {MakeHolddown(7, "", 45000)};
  EXPECT_EQ(FindForeignProducts(structure, catalogue).unlisted, "(no name)");
  structure.holddowns = {MakeHolddown(7, "Strap 45K", 4500)};
  EXPECT_EQ(FindForeignProducts(structure, catalogue).unlisted, "Strap 45K");
  EXPECT_EQ(FindForeignProducts(structure, catalogue).differing, "");
}

// In the list, two products exchange their names. A third one gets the name of a product that only the building has.
TEST(ProjectProducts, StayDistinctWhenNamesInTheListAreExchanged) {
  WStructure structure;
  structure.holddowns = {MakeHolddown(1, "A", 1000), MakeHolddown(2, "B", 2000), MakeHolddown(3, "C", 3000),
                         MakeHolddown(4, "Of another user", 4000)};
  HolddownProducts before, edited;
  before.holddowns = {MakeHolddown(1, "A", 1000), MakeHolddown(2, "B", 2000), MakeHolddown(3, "C", 3000)};
  edited.holddowns = {MakeHolddown(1, "B", 1000), MakeHolddown(2, "A", 2000), MakeHolddown(3, "Of another user", 3500)};
  FollowCatalogue(structure, before, edited);
  std::string names;
  for (const WHolddown& holddown : structure.holddowns) names += holddown.name + ", ";
  EXPECT_EQ(names, "B, A, C, Of another user, ");
  EXPECT_EQ(structure.holddowns[2].displacements[0].capacity, 3500);
}

// A building gets the default hold-down of its user. On upper storeys, the anchor bolt
// of this hold-down goes through the floor.
TEST(ProjectProducts, TheDefaultHolddownIsThatOfTheUser) {
  WStructure structure;
  const WHolddown first = MakeHolddown(1, "A", 1000);
  WHolddown second = MakeHolddown(1, "B", 2000);
  second.anchor = HolddownAnchor::Bolt;
  AdoptDefault(structure, first);
  EXPECT_EQ(FindOtherDefault(structure, second), "");  // no wall uses the default hold-down
  for (int level : {1, 2}) {
    WShearWall& wall = *structure.walls.Add(std::make_unique<WShearWall>());
    wall.level = level;
    wall.ends[0].holddown = DefaultRestraint;
    wall.ends[1].holddown = 1;
  }
  EXPECT_EQ(FindOtherDefault(structure, first), "");
  // The name of the default hold-down is the same, so no other default is reported.
  // The program asks the user whose data count.
  EXPECT_EQ(FindOtherDefault(structure, MakeHolddown(7, "A", 900)), "");
  EXPECT_EQ(FindHolddown(structure, DefaultRestraint)->displacements[0].capacity, 1000);
  EXPECT_EQ(FindOtherDefault(structure, second), "A");

  AdoptDefault(structure, second);
  EXPECT_EQ(structure.holddowns.front().name, "B");
  EXPECT_EQ(FindHolddown(structure, 1)->name, "A");
  EXPECT_EQ(FindOtherDefault(structure, second), "");
  for (const auto& [wall, end, code] : {std::array{0, 0, 1}, {0, 1, 1}, {1, 0, 2}, {1, 1, 1}})
    EXPECT_EQ(structure.walls[wall]->ends[end].attachmentCode, code) << wall << end;

  // If a product gets an anchor bolt in the list, the bolt goes through the floor on upper storeys.
  HolddownProducts list, edited;
  list.holddowns = edited.holddowns = {first};
  edited.holddowns[0].anchor = HolddownAnchor::Bolt;
  FollowCatalogue(structure, list, edited);
  EXPECT_EQ(structure.walls[1]->ends[1].attachmentCode, 2);
}

}  // namespace
