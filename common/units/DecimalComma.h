#pragma once
#include <string>
#include <string_view>

// Returns a typed text with a decimal point instead of a comma, as in 4.25 for 4,25: many keyboards have only a comma
// next to the digits. Returns the text itself in imperial units, and if the comma may separate thousands, as in 1,200.
std::string WithDecimalPoint(std::string_view typed);
