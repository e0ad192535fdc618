#pragma once
// A floor assembly: what makes joists stiffer and heavier than they are alone. Lengths in stored units.
#include <string>
#include <vector>

#include "common/materials/MaterialCodes.h"

class CArchive;
struct CRuntimeClass;

struct WFloor {
  WFloor();

  std::string name;  // its key in the library
  struct Subfloor {
    int kind = 0;  // 0 CS plywood, 1 DF plywood, 2 OSB
    float thickness = 0;
    int fastening = 0;  // 0 nailed, 1 nailed and glued
    bool operator==(const Subfloor&) const = default;
  } subfloor;
  struct Bracing {
    int type = 1;  // 0 none, 1 blocking, 2 bridging
    int rows = 1;
    float endOffset = 0;     // the bracing is lower than the joist by this
    bool doubleRow = false;  // of a single row: one on either side of midspan
    bool strapping = false;  // at the rows
    bool operator==(const Bracing&) const = default;
  } bracing;
  struct Topping {
    float strength = 0, thickness = 0;  // thickness 0: none
    bool operator==(const Topping&) const = default;
  } topping;
  struct Strapping {
    std::string material, species, grade, materialFile;
    float width = -1, depth = -1;  // nominal, inches
    bool present = false;
    float spacing = 0;
    int strongbackRows = 0;
    bool strongback2x6 = false;
    bool operator==(const Strapping&) const = default;
  } strapping;
  float ceilingThickness = 0;  // gypsum; 0 none
  float factor = 1;
  bool standard = false;  // of a firm's fixed list
  float deflectionLimit = 360, liveLoad = 40, deadLoad = 15;
  int spanCode = 2;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

using WFloorArray = std::vector<WFloor>;

// The library of floor assemblies of the program.
WFloorArray& GetFloorAssemblies();
