#pragma once
// What a file says of the places of walls and openings, against what its reader sees in the plan.
class WStructure;

// The reason why a file cannot be true: a wall is no upright rectangle as high as its storey, or an opening none on the
// line of its wall and between the wall's ends. The plan would show something else than what is designed. Null if all
// are.
const char* FindStrayPlace(const WStructure& structure);
