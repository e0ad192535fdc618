#pragma once
// Reads and writes the user's library of standard walls, which is in the user's data folder.
#include "building/structure/LevelSetup.h"
#include "building/walls/StandardWalls.h"

struct BuildingDefaults;

class StandardWallsFile {
 public:
  explicit StandardWallsFile(const std::string& folder);
  const std::string& GetPath() const { return path_; }

  // Returns the built-in walls if there is no file. If the file can't be read, it is
  // renamed, and the user is told its new name.
  StandardWalls Load(int o86Edition) const;
  void Save(const StandardWalls& library) const;  // writes the whole library or nothing; throws a FileError

 private:
  std::string path_;
};

// Returns the constructions of new walls: the standard walls that the user has chosen for them.
WallModels MakeWallModels(const StandardWalls& library, const BuildingDefaults& defaults);
