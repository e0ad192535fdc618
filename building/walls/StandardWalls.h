#pragma once
// The library of standard walls, from which new walls take how they are built. Program 6 keeps other members there too.
#include <cstdint>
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

// The walls made from a standard wall. `alsoAlike`: and those made from none that are built as it is, but for end
// studs.
std::vector<int> FindWallsMadeFrom(const WWallArray& walls, int standardWall, const WShearWall* alsoAlike = nullptr);
