#pragma once
// Writes the ratio of a demand to its capacity in the same way for all reports.
#include <string>

// Returns a text like 0.86, or 85.6 if ratios are shown in percent. A ratio slightly above 1 gets more decimals, since
// 1.00 would look as if the check passed. A ratio of 10000 or more, which means that there is no capacity, becomes
// "inf.". The text is right-aligned, and never shortened.
std::string FormatRatio(float ratio, int width = 5);
