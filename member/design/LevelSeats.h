#pragma once
// Checks the level seats that are cut into a sloped member where it bears on its supports. A user who enters no notch
// for a seat may still expect the carpenter to cut it.
#include "member/design/CandidateCheck.h"

// The code of a message that names a support, like "support 2", at which a level seat would leave too little of the
// section. Only reports read it, and write a sentence about it.
inline constexpr int WeakSeatMessage = 1001;

// A sloped member rests on a level support only if a notch is cut into its lower edge, the level seat. Adds a message
// with the code WeakSeatMessage for each support at which this notch would leave too little of the section. `results`:
// those of the checks without level seats, which the candidate has passed.
void FindWeakSeats(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                   CandidateResults& results);
