#pragma once
// The plain notation of feet and inches, 5' 6.5", without fractions. Values are in feet; under metric display they are
// decimal numbers as they stand.
#include <optional>
#include <string>
#include <string_view>

// 5, 5.5, 5', 66", 5-6, 5'6, 5'-6.5", -5' 6". None for any other form.
std::optional<double> ParseFeetInchText(std::string_view text);

// Inches with |precision| decimals, without trailing zeros where it is negative. As decimal feet one decimal more.
std::string FormatFeetInchText(double feet, int precision, bool withInches = true);
