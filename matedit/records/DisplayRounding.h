#pragma once

// A size that a table of the databases uses for "not given" reads as 0.
inline constexpr double NotGiven = 1e20;

inline constexpr int Tens = -1;      // rounds to the nearest 10
inline constexpr int BySize = -100;  // 3 decimals below 10, 2 below 100, 1 below 1000, else none
inline constexpr int Exact = -200;   // as many digits as a stored value has

int CountShownDecimals(double value, int decimals);  // -1 for tens
double RoundForDisplay(double value, int decimals);
