#pragma once
// Splits a load among parallel lines, as if simple beams spanned between them.
#include <vector>

class WLoad;

// Returns the reaction of each support. Positions ascend. Loads beyond the outermost supports go to these.
std::vector<double> SplitOverSupports(const WLoad& load, const std::vector<float>& positions);
