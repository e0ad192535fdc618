#pragma once
#include <string>

#include "common/loads/WLoadArray.h"

struct LoadNaming {
  int firstNumber = -1;          // of default names; -1: behind the number of loads
  bool openingsAreHoles = true;  // "Web hole1", else "Opening1"
};

// Gives a load of a list the name that was typed, or the next free one. Returns why it did not; the load then keeps its
// name.
std::string ValidateLoadName(const WLoadArray& loads, WLoad& load, std::string_view typed,
                             const LoadNaming& naming = {});
