#pragma once

// Databases store values above this for missing ones; they are shown as 0.
inline constexpr double NotGiven = 1e20;

inline constexpr int Tens = -1;      // rounds to the nearest 10
inline constexpr int BySize = -100;  // 3 decimals below 10, 2 below 100, 1 below 1000, otherwise none
inline constexpr int Exact = -200;   // all digits of the stored value

// Returns the number of decimals with which a value is shown; -1 if it is rounded to tens.
int CountShownDecimals(double value, int decimals);
double RoundForDisplay(double value, int decimals);
