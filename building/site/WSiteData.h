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
  // Only for the program that designs braced walls.
  bool bracingOption = true;
  bool bracedByLength = true;   // true: bracing is judged by the length of its panels; false: by their percentage
  std::array<int, 2> veneer{};  // by direction: 0 N-S, 1 E-W

  bool operator==(const WSiteData&) const = default;
  void Serialize(CArchive& archive);
};
