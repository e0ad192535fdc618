#pragma once
// A load on parallel lines as on a row of simple beams.
#include <vector>

class WLoad;

// What each support takes. Positions ascend; loads beyond the outermost supports go to these.
std::vector<double> SplitOverSupports(const WLoad& load, const std::vector<float>& positions);
