#pragma once
#include <optional>
#include <string>

#include "common/loads/LoadCodes.h"

// What a member and a load add to the name of the load's type.
struct LoadTypeNaming {
  bool plain = false;                                   // the type alone
  bool exterior = false;                                // Canada: live load straight from the exterior surface
  bool construction = false, roofConstruction = false;  // US: live loads of the construction
  bool componentsAndCladding = false;
  std::optional<int> storageKind = {};  // Canada: 0 storage and equipment, 1 liquids in tanks
  bool movesWithStorage = false;        // the moving live load stands for live storage
};
std::string GetLoadTypeName(WMemberLoadType type, const LoadTypeNaming& naming = {.plain = true});

std::string GetDistributionName(WLoadShape shape);  // "Full UDL"; empty for moments, points of interest and openings
