#pragma once
// Rows of wind loads. Opposite sides of a building are loaded alike, each by the wind that blows on it: one row says so
// for all faces on which a load has the same extent and magnitude.
#include <functional>
#include <string>
#include <vector>

#include "common/loads/LoadCodes.h"

class WLoad;
class WStructure;

struct WindLoadRow {
  const WLoad* load;  // the first of them
  std::string faces;  // "W,E"
  std::string corners, direction, surface;
};

struct WindLoadTexts {
  using Text = std::function<std::string(const WLoad*)>;
  Text face, corner, direction, surface;
  Text rest;  // of the row: only what agrees in it is joined
};
// Several texts of a kind become "Both", four of them "All". In the order of the loads.
std::vector<WindLoadRow> JoinWindLoads(const std::vector<const WLoad*>& loads, const WindLoadTexts& texts);

// ASCE 7 lets no roof lighten the force on the building: why loads on low ones are missing. Empty where none is low.
std::string GetLowRoofNote(const WStructure& structure, WWindMethod method);
