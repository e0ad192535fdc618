#pragma once
#include <array>

// Deflection limits, x of L/x, by kind of limit (row) and kind of member (column). -1: not offered.
using DeflectionLimitTable = std::array<std::array<float, 13>, 4>;
