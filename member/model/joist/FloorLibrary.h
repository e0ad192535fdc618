#pragma once
// The file that keeps the floor assemblies of the user: Floors.qss in the data folder.
#include "member/model/joist/WFloor.h"

class FloorLibrary {
 public:
  explicit FloorLibrary(std::string path) : path_(std::move(path)) {}

  // Fills the list. Without a file a default floor is made and saved. A file that cannot be read leaves the list with
  // at least a default floor, is never written over, and throws a SuiteError.
  void Load(WFloorArray& floors);
  // The whole library or nothing; a SuiteError when it fails. What another window of the program has saved meanwhile
  // stays, but for the floors that have changed here.
  void Save(const WFloorArray& floors);

 private:
  std::string path_;
  bool unreadable_ = false;
  std::optional<WFloorArray> kept_;  // as they were loaded or saved last
};

// Enters a floor that came with a document. An equal one, or with `byName` one of its name, is taken as it is. Another
// floor of that name is replaced or, with `rename`, keeps its place: the new one becomes "Unnamed", "Unnamed1" ...
// Returns the floor in the library.
WFloor& AddFloorAssembly(WFloorArray& library, const WFloor& floor, bool rename, bool byName);
