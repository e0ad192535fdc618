#pragma once
#include <string>
#include <string_view>

// Returns a typed or pasted text with the marks of a keyboard, as in 12' 6" for 12’ 6”, and without blanks and line
// ends around it. In metric units:
// - Groups of digits become one number, as in 1200 for 1 200.
// - A decimal comma becomes a point, as in 4.25 for 4,25: many keyboards have only a comma next to the digits.
//   The comma stays if it may separate thousands, as in 1,200.
std::string WithDecimalPoint(std::string_view typed);

// Returns why a typed number was refused, if its comma may stand before decimals or separate thousands: "2,440" may
// mean 2.44 or 2440. Otherwise returns an empty text.
std::string DescribeUnclearComma(std::string_view typed);
