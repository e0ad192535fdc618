#pragma once
#include <array>

// By row of the table and kind of member: x of L/x; -1 where none is offered.
using DeflectionLimitTable = std::array<std::array<float, 13>, 4>;
