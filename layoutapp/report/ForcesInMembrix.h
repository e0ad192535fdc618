#pragma once
// Says how to enter the forces of a building's design in Membrix. These forces include load factors, but Membrix
// expects loads without them.
#include <string>

#include "building/site/WSiteData.h"

struct ForceOrigin {
  bool wind = false, earthquake = false;
};
// Returns a sentence, or nothing if the forces can be entered as they are.
std::string ExplainForcesInMembrix(ForceOrigin origin, Importance importance);
