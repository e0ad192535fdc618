#pragma once
// Spacings of framing members and thicknesses of sheathing that forms offer. Lengths are in the stored unit.
#include <span>
#include <string>

std::span<const float> GetStandardSpacings();
std::span<const float> GetAlternateSpacings();  // Canada: 400, 500 and 600 mm; US: empty
// Returns the index of this spacing or of the next larger one; -1 if all are smaller.
int FindSpacingIndex(std::span<const float> spacings, float value);

std::span<const float> GetStandardThicknesses();
inline constexpr int NoThickness = -2, BelowStandardThickness = -3;
// Returns the index of this thickness, or that of the next thinner one.
int FindStandardThicknessIndex(float thickness);

// Formats a length for drawings: without trailing zeros, in inches or in feet and inches.
std::string FormatDimensionText(float value, bool label);
// Formats a spacing of framing members. Canada: as the trade names it, 19.2 in or 500 mm, otherwise
// rounded down to whole inches or centimetres.
std::string FormatRoundedDimensionText(float value, bool label);
