#pragma once
// The bill of materials of a concept building: by design group the material, species, grade and size, with the lengths,
// pieces and areas of its members.
#include <string>
#include <vector>

#include "common/materials/MaterialCodes.h"

class WLMaterialData;

struct MaterialsListMember {
  std::string name;  // the list shows only the names of joist areas, walls and panels
  float length = 0;  // beams: along their slope; columns: height; joist areas, walls and panels: longest piece
  // The following values are only for joist areas, walls and panels.
  int pieces = 0;
  float averageLength = 0;
  float firstEdge = 0, secondEdge = 0;
  float surfaceArea = 0;
  bool planar = true;
};

struct MaterialsListGroup {
  std::string name;
  Usage usage = Usage::None;
  std::string databaseFile;
  int species = 0, grade = 0, section = -1;  // positions in the database; section -1: the database has no such size
  float b = 0, d = 0;                        // only for sizes that the database doesn't list
  std::string shape;                         // steel: its designation, in place of width and depth
  int plies = 1;
  bool designed = true;  // false: the members have no design, and the list only gives their number
  bool loaded = true;
  std::vector<MaterialsListMember> members;
};

// Returns the lines below the page header, with lengths in display units.
std::string WriteMaterialsList(const std::vector<MaterialsListGroup>& groups, WLMaterialData& catalogue);
