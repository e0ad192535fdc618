#pragma once
// Spacings and sheathing thicknesses that forms of walls and joist areas offer, stored length.
#include <span>
#include <string>

std::span<const float> GetStandardSpacings();
std::span<const float> GetAlternateSpacings();  // Canada; none in the US
// The entry of this size, else the first larger one; -1 when all are smaller.
int FindSpacingIndex(std::span<const float> spacings, float value);

std::span<const float> GetStandardThicknesses();
inline constexpr int NoThickness = -2, BelowStandardThickness = -3;
int FindStandardThicknessIndex(float thickness);  // the entry of this thickness or the next thinner one

// Lengths on drawings: without trailing zeros, in inches or feet and inches.
std::string FormatDimensionText(float value, bool label);
// Canada: spacings as they are named in the trade, 19.2 in and 500 mm, else whole inches or centimetres.
std::string FormatRoundedDimensionText(float value, bool label);
