#pragma once
#include <optional>
#include <string>

#include "common/loads/LoadCodes.h"

// Properties of a member and its load that change the name of the load type.
struct LoadTypeNaming {
  bool plain = false;     // true: the name has no additions for the other properties
  bool exterior = false;  // Canada: live load that comes directly from an exterior surface
  bool construction = false, roofConstruction = false;  // US: live loads during construction
  bool componentsAndCladding = false;
  std::optional<int> storageKind = {};  // Canada: 0 storage and equipment, 1 liquids in tanks
  bool movesWithStorage = false;        // the moving live load is a storage load
};
std::string GetLoadTypeName(WMemberLoadType type, const LoadTypeNaming& naming = {.plain = true});

// Returns for example "Full UDL". Empty for moments, points of interest and openings.
std::string GetDistributionName(WLoadShape shape);
