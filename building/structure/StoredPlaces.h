#pragma once
// Checks that the places of walls and openings in a file agree with what the plan shows.
class WStructure;

// Returns a message if the places in a file are impossible, because the plan would then show something else than what
// is designed. Every wall has to be an upright rectangle as high as its storey, and every opening has to lie within its
// wall. Returns null if all places are valid.
const char* FindStrayPlace(const WStructure& structure);
