#pragma once
#include <string>

#include "common/loads/WLoadArray.h"

struct LoadNaming {
  int firstNumber = -1;          // number of the first default name; -1: one more than the number of loads
  bool openingsAreHoles = true;  // true: openings are named "Web hole1"; false: "Opening1"
};

// Gives a load in a list the name that was typed, or the next free name if none was typed. If the name isn't accepted,
// returns the reason, and the load keeps its name.
std::string ValidateLoadName(const WLoadArray& loads, WLoad& load, std::string_view typed,
                             const LoadNaming& naming = {});
