#pragma once
// Groups of beams, columns or joist areas that are designed together. Each group belongs to a standard of the library:
// a change of one member changes the whole group and its standard.
#include <cstdint>
#include <string>
#include <vector>

#include "building/structure/SupportSearch.h"
#include "building/walls/StandardWalls.h"

// A beam, column or joist area, either of the building or of the library. Walls aren't included.
struct BuiltPart {
  WMember* member = nullptr;  // in a joist area: the joist that represents all others
  WDiaphragm* area = nullptr;

  std::string& GetName() const { return area ? area->name : member->data.description; }
  // Returns the name of the part's group, which is also the name of the group's standard.
  // Empty if the part is designed by itself.
  std::string& GetGroup() const { return member->results.groupName; }
};
BuiltPart GetPart(const WStructure& structure, FramingKind kind, int position);
BuiltPart GetPart(const StandardWalls& library, FramingKind kind, int position);
int CountParts(const WStructure& structure, FramingKind kind);
int CountStandards(const StandardWalls& library, FramingKind kind);

// Copies everything that the forms offer, but not the place, the name, the loads and the group.
void TakeConstruction(const BuiltPart& to, const BuiltPart& from);
// Returns the construction as bytes, to find out later whether the part has changed.
std::vector<uint8_t> StoreConstruction(const BuiltPart& part);

// Return the position in the library of the standard that is built like `part`, and of the
// standard of its group; -1 if there is none.
int FindStandard(const StandardWalls& library, FramingKind kind, const BuiltPart& part);
int FindGroup(const StandardWalls& library, FramingKind kind, const BuiltPart& part);

// Changes the standard of the part's group, so that it is built like the part. Returns false if it was built so before.
bool FollowGroup(StandardWalls& library, FramingKind kind, const BuiltPart& part);
// Updates the standards of all groups from the members of the building, as is needed after
// undo. Returns true if a standard has changed.
bool FollowFramingGroups(StandardWalls& library, const WStructure& structure);
// Puts every member that is built like a standard into the group of that standard. Needed for buildings from
// older files, which don't hold the groups.
void JoinFramingGroups(WStructure& structure, const StandardWalls& library);
// Takes members out of their group if they are no longer built like its standard. The library may
// have changed since the building was saved.
void LeaveFramingGroups(WStructure& structure, const StandardWalls& library);
