#pragma once
// A joist refers to its floor assembly by the name that it has in the library. So documents are
// updated when the user edits the library.
#include <map>
#include <string>

class WFloorArray;

// A document or dialog whose members refer to floor assemblies of the user's library: a plan of concept mode, or the
// dialog that edits its design groups. The library asks it before it deletes a floor, and notifies it after changes.
class FloorUser {
 public:
  virtual bool UsesFloor(const std::string& name) const = 0;
  // Gives the floors in this document their new names, and marks the document as modified if one of its floors has
  // changed. Called after the user has changed the library of floors. `newNames`: the new name of each floor by its old
  // one. They change all at once, since two floors may exchange their names.
  virtual void FollowFloors(const WFloorArray& before, const std::map<std::string, std::string>& newNames) = 0;

 protected:
  ~FloorUser() = default;
};

// True if an open document uses the floor. The active beam doesn't count, since
// it gets the floor that the dialog shows.
bool IsFloorInUse(const std::string& name);
// Replaces the library and saves it. A joist whose floor no longer exists gets `substitute`.
void ReplaceFloorLibrary(WFloorArray library, const std::map<std::string, std::string>& newNames,
                         const std::string& substitute);
