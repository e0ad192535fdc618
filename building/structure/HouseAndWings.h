#pragma once
// Divides a level into a house with its wings and its garage, as a person would,
// whatever blocks the building consists of.
#include "building/structure/LevelOutline.h"

// Returns adjacent rectangles that make up the outline. The outline is cut from each inward corner, along
// the shorter of two ways, so that a wing ends where it joins the house. Steps in the outline of up to
// `least` stay with the rectangle behind them.
std::vector<PlanRect> FindHouseAndWings(const LevelOutline& outline, float least);
