#pragma once
// Numbers and units as reports print them: in display units, in columns of a fixed width.
#include <string>

#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"

inline constexpr float NotChecked = 0.001f;  // a ratio or a force up to this is none

// Decimals that do not fit are dropped; asterisks where the whole number does not.
std::string FormatNumberToWidth(double value, int width, int precision);
// A load or an effect, which must be legible however large it is: "-250e3" in place of the asterisks.
std::string FormatMagnitudeToWidth(double value, int width, int precision);
// They take stored values. Pounds have no decimals, kips and kilonewtons two.
std::string FormatForceToWidth(float force, int width);
std::string FormatMomentToWidth(float moment, int width);
// For a pattern with "%7.0fe06": small values get decimals.
std::string FormatExponentPrecision(std::string pattern, float millions);
// "0.75", "1.0", "10.0".
std::string FormatTrimmedFloat(double value, int mostDecimals = 6);

enum class ReportUnit { Size, Force, Stress, Moment, Length, LineLoad, Pressure };  // Size: in or mm; Length: ft or m
bool ShowsPounds();
float InReportUnit(ReportUnit unit, float stored);
std::string GetUnitText(ReportUnit unit);  // Stress: "psi" or "N/mm^2"
// A size, spacing or bearing length in inches, with the user's choice of fractions, or in millimetres.
std::string FormatSizeText(float length, NumberStyle style = {});
