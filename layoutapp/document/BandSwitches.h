#pragma once
// What the plan of the program for braced walls can show or hide beside the rest.
#include "common/settings/layout/LayoutOptions.h"

namespace BandSwitch {
constexpr auto Bands = static_cast<PlanSwitch>(26);
constexpr auto LackOfBracing = static_cast<PlanSwitch>(27);  // areas
constexpr auto WallTypes = static_cast<PlanSwitch>(28);
constexpr auto LackOfStrength = static_cast<PlanSwitch>(29);  // likewise
}  // namespace BandSwitch
