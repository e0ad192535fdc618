#pragma once
// Combines rows of wind loads. Opposite sides of a building often have the same load, each from the wind that blows on
// it. One row then lists all faces on which a load has this extent and magnitude.
#include <functional>
#include <string>
#include <vector>

#include "common/loads/LoadCodes.h"

class WLoad;
class WStructure;

struct WindLoadRow {
  const WLoad* load;  // the first of the combined loads
  std::string faces;  // the faces with this load, such as W,E
  std::string corners, direction, surface;
};

struct WindLoadTexts {
  using Text = std::function<std::string(const WLoad*)>;
  Text face, corner, direction, surface;
  Text rest;  // all other texts of the row: only loads with the same text are combined
};
// Returns the combined rows in the order of the loads. A row for two directions or surfaces says Both, and
// a row for four faces or corners says All.
std::vector<WindLoadRow> JoinWindLoads(const std::vector<const WLoad*>& loads, const WindLoadTexts& texts);

// Returns a note on roofs without wind loads, or an empty text. ASCE 7 doesn't allow a roof to reduce the force on the
// building, so loads on low roofs are left out.
std::string GetLowRoofNote(const WStructure& structure, WWindMethod method);
