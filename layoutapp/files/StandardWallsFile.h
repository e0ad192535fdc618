#pragma once
// The user's library of standard walls, in the user's data folder.
#include "building/structure/LevelSetup.h"
#include "building/walls/StandardWalls.h"

struct BuildingDefaults;

class StandardWallsFile {
 public:
  explicit StandardWallsFile(const std::string& folder);
  const std::string& GetPath() const { return path_; }

  // Without a file the built-in walls. A file that can't be read gets another name, and the user is told where it is.
  StandardWalls Load(int o86Edition) const;
  void Save(const StandardWalls& library) const;  // whole or not at all; throws a FileError

 private:
  std::string path_;
};

// What new walls are built like: as the standard walls that the user has chosen for them.
WallModels MakeWallModels(const StandardWalls& library, const BuildingDefaults& defaults);
