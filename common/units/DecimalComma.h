#pragma once
#include <string>
#include <string_view>

// Returns a typed text with a decimal point instead of a comma, as in 4.25 for 4,25: many keyboards have only a comma
// next to the digits. Returns the text itself in imperial units, and if the comma may separate thousands, as in 1,200.
std::string WithDecimalPoint(std::string_view typed);

// Returns why a typed number was refused, if its comma may stand before decimals or separate thousands: "2,440" may
// mean 2.44 or 2440. Otherwise returns an empty text.
std::string DescribeUnclearComma(std::string_view typed);
