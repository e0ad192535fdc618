#pragma once
// Formats numbers and units for reports: in display units and with a fixed width.
#include <string>

#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"

inline constexpr float NotChecked = 0.001f;  // ratios and forces up to this count as 0

// Formats a number. Decimals that don't fit are left out; asterisks replace a whole number that doesn't fit.
std::string FormatNumberToWidth(double value, int width, int precision);
// Formats a load or an effect, which has to be readable even if it is very large: as "-250e3" instead of asterisks.
std::string FormatMagnitudeToWidth(double value, int width, int precision);
// Format a stored force or moment. Pounds have no decimals, kips and kilonewtons two.
std::string FormatForceToWidth(float force, int width);
std::string FormatMomentToWidth(float moment, int width);
// Returns the format string `pattern`, in which "%7.0fe06" writes a value in millions. Small values get one or two
// decimals there. `millions`: the value that will be written.
std::string FormatExponentPrecision(std::string pattern, float millions);
// Formats a number like "0.75", "1.0" or "10.0".
std::string FormatTrimmedFloat(double value, int mostDecimals = 6);

enum class ReportUnit { Size, Force, Stress, Moment, Length, LineLoad, Pressure };  // Size: in or mm; Length: ft or m
bool ShowsPounds();
float InReportUnit(ReportUnit unit, float stored);
std::string GetUnitText(ReportUnit unit);  // returns the name of the unit: "psi" or "N/mm^2" for Stress
// Formats a size, spacing or bearing length: in inches, with the fractions that the user chose, or in millimetres.
std::string FormatSizeText(float length, NumberStyle style = {});
