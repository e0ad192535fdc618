#pragma once
#include <vector>

#include "common/loads/WLoadArray.h"

// The attributes by which a list of loads is sorted.
enum class WLoadAttribute : int {
  Type = 0,
  Block = 1,
  Level = 2,  // the highest level comes first
  Direction = 3,
  Pattern = 4,
  Face = 5,  // order of the faces: west, east, south, north
  Name = 6,
  Kind = 7,
  Start = 8,
  WindCorner = 9,
  DirectionCode = 10,
  LineDirection = 11,  // N-S or E-W axis along which the load acts, whatever the side or corner of the wind
  LineConstant = 12,
  Source = 13,
  SortValue = 14,  // attributes that a sort order lists after this one have no effect
};

struct WLoadOrder {
  WLoadAttribute primary = WLoadAttribute::Type;
  std::vector<WLoadAttribute> others = {WLoadAttribute::Type,      WLoadAttribute::Block,   WLoadAttribute::Level,
                                        WLoadAttribute::Direction, WLoadAttribute::Pattern, WLoadAttribute::Face,
                                        WLoadAttribute::Name,      WLoadAttribute::Kind};
};

void SortByAttributes(WLoadArray& loads, const WLoadOrder& order, const WLoadListing& listing);
