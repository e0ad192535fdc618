#pragma once
// A copy of the library of standard walls while the user edits it, and the wall that he sees.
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
  // Built as the model is, with a name that no other one has; it is chosen.
  void Add(const WShearWall& model);
  // The same for these walls of the building, which are built as the model is: they become its design group.
  void AddFor(const std::vector<const WShearWall*>& walls, const WShearWall& model);
  bool IsLast() const { return library_.walls.GetSize() < 2; }
  Refusal Delete();  // the last one stays
  Refusal Rename(const std::string& name);
  void SetInGroup(bool isGroup);
  // Undo goes on while the copy is edited, and changes standard walls. Those that were not edited here follow.
  void TakeChangesOf(const StandardWalls& library);

  // The walls of the building that were made from a standard wall follow it: to its new name and place, and those of a
  // design group to its construction where that was changed. Of a standard wall that is a group now, those that are
  // built like it belong to it. The positions of those that are built differently now.
  std::vector<int> Follow(WWallArray& walls) const;
  // How many walls were built like standard walls that were changed, but in no group, and stay as they are.
  struct Unchanged {
    std::string standard;
    int walls = 0;
  };
  std::vector<Unchanged> FindUnchanged(const WWallArray& walls) const;
  // So do the settings, which name the ones that new walls are built like.
  void Follow(BuildingDefaults& defaults) const;

 private:
  std::string FindFreeName() const;
  int FindNow(const std::string& formerName) const;  // -1: it is gone
  int FindNewGroup(const WShearWall& wall) const;

  StandardWalls former_, library_;
  std::vector<std::string> formerNames_;  // by position; empty for new ones
  struct Place {
    int level;
    WPoint low, high;
  };
  std::vector<Place> founders_;  // walls that one was made for; others may go meanwhile
  WallConstruction founded_;     // as they were built then
  int chosen_ = 0;
};
