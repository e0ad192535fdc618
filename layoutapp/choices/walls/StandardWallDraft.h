#pragma once
// A copy of the library of standard walls while the user edits it, and the wall that the form shows.
#include "building/walls/StandardWalls.h"
#include "building/walls/WallConstruction.h"
#include "common/text/FieldState.h"

struct BuildingDefaults;

class StandardWallDraft {
 public:
  StandardWallDraft(const StandardWalls& library, int chosen);

  const StandardWalls& GetLibrary() const { return library_; }
  int GetChosen() const { return chosen_; }
  WShearWall& GetWall() { return *library_.walls.GetAt(chosen_); }
  const WShearWall& GetWall() const { return *library_.walls.GetAt(chosen_); }

  void Choose(int wall);
  // Adds a standard wall with the construction of the model and an unused name, and chooses it.
  void Add(const WShearWall& model);
  // Adds a standard wall for these walls of the building, which have the construction of the model. The walls become
  // the design group of the new standard wall.
  void AddFor(const std::vector<const WShearWall*>& walls, const WShearWall& model);
  bool IsLast() const { return library_.walls.GetSize() < 2; }
  Refusal Delete();  // deletes the chosen wall, unless it is the only one
  Refusal Rename(const std::string& name);
  void SetInGroup(bool isGroup);
  // Takes over changes of the library while this copy is edited: undo may change standard walls.
  // Walls that were edited here stay as they are.
  void TakeChangesOf(const StandardWalls& library);

  // Updates the building's walls after the library was edited. Members of a design group get the new name and position
  // of their standard wall, and its construction if that was changed. If a standard wall has become a design group,
  // walls with the same construction join it. Returns the indices of walls whose construction has changed.
  std::vector<int> Follow(WWallArray& walls) const;
  // A standard wall that was changed, and how many walls of the building keep its old
  // construction because they belong to no group.
  struct Unchanged {
    std::string standard;
    int walls = 0;
  };
  std::vector<Unchanged> FindUnchanged(const WWallArray& walls) const;
  // Updates the names of the standard walls on which new walls are based, if they were changed.
  void Follow(BuildingDefaults& defaults) const;

 private:
  std::string FindFreeName() const;
  // Returns the present position of the standard wall that had this name before editing; -1 if it was deleted.
  int FindNow(const std::string& formerName) const;
  int FindNewGroup(const WShearWall& wall) const;

  StandardWalls former_, library_;
  std::vector<std::string> formerNames_;  // names before editing, by position; empty for new standard walls
  struct Place {
    int level;
    WPoint low, high;
  };
  // The walls of the building from which the user has made a standard wall. They are found again by their places, since
  // their indices change when other walls are deleted.
  std::vector<Place> founders_;
  WallConstruction founded_;  // construction of the building's walls from which the user made the standard wall
  int chosen_ = 0;
};
