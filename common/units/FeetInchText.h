#pragma once
// Simple texts for feet and inches, as in 5' 6.5", without fractions. Values are in feet. With
// metric units, texts are plain decimal numbers.
#include <optional>
#include <string>
#include <string_view>

// Returns a length in feet. Accepts 5, 5.5, 5', 66", 5-6, 5'6, 5'-6.5" and -5' 6". Returns nothing for any other form.
std::optional<double> ParseFeetInchText(std::string_view text);

// Writes inches with |precision| decimals, without trailing zeros if `precision` is
// negative. Decimal feet have one decimal more.
std::string FormatFeetInchText(double feet, int precision, bool withInches = true);
