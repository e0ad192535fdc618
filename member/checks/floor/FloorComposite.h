#pragma once
#include "member/checks/DesignRun.h"

struct CompositeFloor;

// How many times stiffer a joist is with the sheathing that is nailed or glued to it; 1 for other members and
// sheathings that are not to count.
float GetCompositeGain(const DesignRun& run, const Candidate& candidate);
// The same for one of the sections along a tapered joist.
float GetCompositeGainOfIJoist(const CompositeFloor& floor, const DBSection& onePly, int plies, float spacing);
