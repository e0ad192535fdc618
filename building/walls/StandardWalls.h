#pragma once
// The library of standard walls, from which new walls take how they are built. Program 6 keeps other members there too.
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

  void NumberGroups();                      // the number of a wall that is a design group is its position
  int Find(const std::string& name) const;  // position in the walls; -1 when there is none
  bool operator==(const StandardWalls& other) const;

  // The bytes of its file. Reading a damaged one throws an ArchiveError.
  std::vector<uint8_t> Write() const;
  static StandardWalls Read(std::span<const uint8_t> bytes);
};

// What beams and columns are made of at first; a design finds their size.
void MakeOfTimber(WMember& member);

// Whether a wall can become a standard wall; `isNamed` knows the hold-down products.
bool IsDefinitionComplete(const WShearWall& wall, const std::function<bool(int holddown)>& isNamed);
