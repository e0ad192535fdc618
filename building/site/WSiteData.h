#pragma once
// The entries about a building's place and use that wind and earthquakes share.
#include <array>

class CArchive;

enum class Importance : int {  // the categories of all codes
  Normal = 0,
  Low = 1,
  High = 2,
  PostDisaster = 3,  // "essential" in the US
  Hazardous = 4,     // UBC only
};

struct WSiteData {
  Importance importance = Importance::Normal;
  // Options for the design of braced walls in Strutwell. The first one has no effect, but stays in files.
  bool bracingOption = true;
  bool bracedByLength = true;   // true: bracing is judged by the length of its panels; false: by their percentage
  std::array<int, 2> veneer{};  // masonry veneer that clads the walls, by direction: 0 N-S, 1 E-W

  bool operator==(const WSiteData&) const = default;
  void Serialize(CArchive& archive);
};
