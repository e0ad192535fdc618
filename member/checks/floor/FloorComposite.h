#pragma once
#include "member/checks/DesignRun.h"

struct CompositeFloor;

// Returns how many times stiffer a joist is together with the sheathing that is nailed or glued to it. 1 for other
// members, and if the sheathing isn't to count.
float GetCompositeGain(const DesignRun& run, const Candidate& candidate);
// Returns how many times stiffer an I-joist is with its sheathing, for one of the sections along a tapered joist.
float GetCompositeGainOfIJoist(const CompositeFloor& floor, const DBSection& onePly, int plies, float spacing);
