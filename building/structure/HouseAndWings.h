#pragma once
// The parts of a level as everybody would draw them: a house with its wings and its garage, whatever blocks it has.
#include "building/structure/LevelOutline.h"

// Rectangles side by side. From each corner that points inwards the outline is cut the shorter way, so that a wing ends
// where it leaves the house. Steps of up to `least` stay with the part behind them.
std::vector<PlanRect> FindHouseAndWings(const LevelOutline& outline, float least);
