#pragma once
// The file with the user's floor assemblies: Floors.qss in the data folder.
#include "member/model/joist/WFloor.h"

class FloorLibrary {
 public:
  explicit FloorLibrary(std::string path) : path_(std::move(path)) {}

  // Fills the list. If there is no file, makes a default floor and saves it. Throws a SuiteError if the file can't be
  // read: the list then has at least a default floor, and the file is never overwritten.
  void Load(WFloorArray& floors);
  // Saves the whole library or nothing, and throws a SuiteError on failure. Changes that another window has saved since
  // the library was loaded stay, except in floors that were changed here, too.
  void Save(const WFloorArray& floors);

 private:
  std::string path_;
  bool unreadable_ = false;
  std::optional<WFloorArray> kept_;  // the floors as they were last loaded or saved
};

// Adds a floor that came with a document to the library, and returns it there. If the library has an equal floor (or
// with `byName` one of the same name), that one is used. A different floor of the same name is replaced. With `rename`
// it stays, and the new floor is called "Unnamed", "Unnamed1" and so on.
WFloor& AddFloorAssembly(WFloorArray& library, const WFloor& floor, bool rename, bool byName);
