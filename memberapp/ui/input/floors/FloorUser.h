#pragma once
// Documents name the floors of the library. They follow when it is edited.
#include <map>
#include <string>

class WFloorArray;

// For what is no beam: a concept with its design groups, and the dialog that edits a copy of them.
class FloorUser {
 public:
  virtual bool UsesFloor(const std::string& name) const = 0;
  // After the library has changed. `newNames`: by the old ones; they hold all at once, since two may be exchanged.
  virtual void FollowFloors(const WFloorArray& before, const std::map<std::string, std::string>& newNames) = 0;

 protected:
  ~FloorUser() = default;
};

// By an open document; the active beam does not count, since it takes the floor that the dialog shows.
bool IsFloorInUse(const std::string& name);
// Saves it too. A joist whose floor is gone takes `substitute`.
void ReplaceFloorLibrary(WFloorArray library, const std::map<std::string, std::string>& newNames,
                         const std::string& substitute);
