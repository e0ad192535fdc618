#include <gtest/gtest.h>

#include <filesystem>

#include "common/units/RegionScope.h"
#include "layoutapp/files/StandardWallMatching.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/platform/core/TestFolder.h"

namespace {

// Returns a library of two walls, whose studs are spaced at 16 and 24 in.
StandardWalls MakeLibrary() {
  StandardWalls library;
  for (const auto& [name, spacing] : {std::pair("Exterior", 16), std::pair("Interior", 24)}) {
    WShearWall& wall = *library.walls.AddNew();
    wall.name = name;
    wall.spacing = spacing;
    wall.standardWall = 0;
  }
  library.NumberGroups();
  return library;
}

void AddWall(WWallArray& walls, int standardWall, const char* name, float spacing) {
  WShearWall& wall = *walls.AddNew();
  wall.standardWall = standardWall;
  wall.standardWallName = name;
  wall.spacing = spacing;
}

TEST(StandardWallMatching, FindsWallsAnywhereInTheLibraryAndAddsMissingOnes) {
  const RegionScope usa(REGION::USA);
  StandardWalls library = MakeLibrary();
  WWallArray walls;
  AddWall(walls, 0, "Interior", 24);    // number 0 was its standard wall in another library
  AddWall(walls, 5, "Exterior 2", 16);  // built like the first standard wall, but with a name that the library lacks
  AddWall(walls, 7, "Exterior", 12);    // the name of a standard wall, but another construction
  AddWall(walls, -1, "", 19);           // made from no standard wall
  AddWall(walls, 0, "Interior", 24);
  AddWall(walls, 0, "Interior", 20);  // no longer built like its standard wall
  EXPECT_TRUE(MatchStandardWalls(walls, library));
  std::vector<int> found;
  for (const WShearWall* wall : walls) found.push_back(wall->standardWall);
  EXPECT_EQ(found, (std::vector{1, 0, 2, -1, 1, -1}));
  ASSERT_EQ(library.walls.GetSize(), 3);
  EXPECT_EQ(library.walls[2]->name, "Exterior 2");
  EXPECT_EQ(library.walls[2]->standardWall, 2);      // the added standard wall is a design group, too
  EXPECT_FALSE(MatchStandardWalls(walls, library));  // now the library has all these walls
}

TEST(StandardWallMatching, NamesNewWallsWithoutANameByTheirKind) {
  const std::pair<REGION, std::vector<std::string>> expected[] = {
      {REGION::USA, {"Segmented wall 1", "Segmented wall 2", "Perforated wall 1"}},
      {REGION::Canada, {"Shearwall 1", "Shearwall 2", "Non-shearwall 1"}}};
  for (const auto& [region, names] : expected) {
    const RegionScope scope(region);
    StandardWalls library = MakeLibrary();
    WWallArray walls;
    for (const int group : {7, 8, 9}) AddWall(walls, group, "", static_cast<float>(group));
    walls[0]->type = walls[1]->type = WallType::Segmented;
    walls[2]->type = IsUSA() ? WallType::Perforated : WallType::NotShearWall;
    EXPECT_TRUE(MatchStandardWalls(walls, library));
    ASSERT_EQ(library.walls.GetSize(), 5);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(library.walls[2 + i]->name, names[static_cast<size_t>(i)]);
  }
}

// The next change replaces neither a damaged library nor one that can't be read at all, such as a folder.
TEST(StandardWallsFile, AnUnreadableFileIsKeptNextToTheNewOne) {
  const RegionScope usa(REGION::USA);
  const TolvaneTexts texts;
  const TestFolder folder;
  const StandardWallsFile file(folder.path);
  const ScriptedUser user;
  SaveTextFile(file.GetPath(), "no walls");
  EXPECT_FALSE(file.Load(-1).walls.IsEmpty());
  std::filesystem::create_directory(file.GetPath());
  EXPECT_FALSE(file.Load(-1).walls.IsEmpty());
  EXPECT_EQ(user.asked.size(), 2u);
  file.Save(MakeLibrary());
  EXPECT_EQ(file.Load(-1).walls.GetSize(), 2);
  EXPECT_EQ(ReadTextFile(folder / "Walls.qsl.damaged1"), "no walls");
  EXPECT_TRUE(std::filesystem::is_directory(folder / "Walls.qsl.damaged2"));
}

}  // namespace
