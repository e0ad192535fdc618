#pragma once
// The library of standard walls, which give new walls their construction. In the program that frames buildings it also
// holds standard beams, columns and joist areas.
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "building/framing/WDiaphragm.h"
#include "building/walls/WShearWall.h"

struct StandardWalls {
  static constexpr int Version = 1011, Unversioned = 998;

  WWallArray walls;
  WMemberArray beams, columns;
  WDiaphragmArray joistAreas;

  static StandardWalls MakeBuiltIn(int o86Edition);

  // Updates `standardWall` of the walls that are design groups: their index in this library.
  void NumberGroups();
  int Find(const std::string& name) const;  // returns the index of the wall with this name; -1: none
  bool operator==(const StandardWalls& other) const;

  // Write and read the library file. Reading a damaged file throws an ArchiveError.
  std::vector<uint8_t> Write() const;
  static StandardWalls Read(std::span<const uint8_t> bytes);
};

// Makes a beam or column of timber, the material that it has at first. A design finds the size.
void MakeOfTimber(WMember& member);

// True if a wall can become a standard wall. `isNamed`: returns whether a hold-down product with this number exists.
bool IsDefinitionComplete(const WShearWall& wall, const std::function<bool(int holddown)>& isNamed);
