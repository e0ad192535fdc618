#pragma once
// The ratio of a demand to its capacity, as every report prints it.
#include <string>

// "0.86", or "85.6" where ratios are shown in percent. One just above 1 gets more decimals, so that it does not read
// as 1.00; one without a resistance, 10000 and more, is "inf.". Right-aligned; a longer text is not cut.
std::string FormatRatio(float ratio, int width = 5);
