#pragma once
// Finds the rows for an I-joist in the tables of makers.
#include <optional>
#include <string_view>

// Returns the index of the depth among 9-1/2, 11-7/8, 14 and 16 in, or with `longList` among 9-1/4, 9-1/2, 11-7/8, 14,
// 16 and 18 in. Returns nothing for a depth below the first one in the list, and 0 for any other depth.
std::optional<int> GetDepthIndex(float depth, bool longList);

// The series of one maker. The names of its grades have two characters, and a third one for heavier series.
enum class JoistSeries : int { None = -1, Plain = 0, H = 1, U = 2 };
JoistSeries GetSeriesIndex(std::string_view gradeName);

// Returns how many joists the maker allows side by side. `materialPlies`: see DBMaterial::multiPly.
int GetMostJoistPlies(int materialPlies, std::string_view gradeName, bool header);
