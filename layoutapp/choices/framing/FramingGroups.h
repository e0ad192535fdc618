#pragma once
// Beams, columns and joist areas that are designed as a group, with the standard of the library as which they are
// built: a change of one goes to all of them and to their standard.
#include <cstdint>
#include <string>
#include <vector>

#include "building/structure/SupportSearch.h"
#include "building/walls/StandardWalls.h"

// One of the structure or of the library; no wall.
struct BuiltPart {
  WMember* member = nullptr;  // of a joist area the joist that stands for all
  WDiaphragm* area = nullptr;

  std::string& GetName() const { return area ? area->name : member->data.description; }
  // The name of the standard of its group; empty: it is designed by itself. A standard names itself.
  std::string& GetGroup() const { return member->results.groupName; }
};
BuiltPart GetPart(const WStructure& structure, FramingKind kind, int position);
BuiltPart GetPart(const StandardWalls& library, FramingKind kind, int position);
int CountParts(const WStructure& structure, FramingKind kind);
int CountStandards(const StandardWalls& library, FramingKind kind);

// All that the forms offer. Place, name, loads and group are another matter.
void TakeConstruction(const BuiltPart& to, const BuiltPart& from);
std::vector<uint8_t> StoreConstruction(const BuiltPart& part);  // to be compared with that of the same part later

// Positions in the library; -1 for none.
int FindStandard(const StandardWalls& library, FramingKind kind, const BuiltPart& part);  // built as it is
int FindGroup(const StandardWalls& library, FramingKind kind, const BuiltPart& part);     // of its group

// The standard becomes what the part of its group is. False when it was that already.
bool FollowGroup(StandardWalls& library, FramingKind kind, const BuiltPart& part);
// All of them, after undo.
bool FollowFramingGroups(StandardWalls& library, const WStructure& structure);
// Whatever is built as a standard belongs to its group: for a building from an older file, which doesn't hold the
// groups.
void JoinFramingGroups(WStructure& structure, const StandardWalls& library);
// What is no longer built as the standard of its group is designed by itself: the library may have changed meanwhile.
void LeaveFramingGroups(WStructure& structure, const StandardWalls& library);
