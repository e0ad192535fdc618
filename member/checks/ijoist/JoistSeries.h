#pragma once
// The lines of the makers' tables to which an I-joist belongs.
#include <optional>
#include <string_view>

// Among 9-1/2, 11-7/8, 14 and 16 in, or with `longList` among 9-1/4, those and 18 in. Another depth takes the values of
// the first; none where it is shallower than that.
std::optional<int> GetDepthIndex(float depth, bool longList);

// The series of the maker whose grades are named by two characters, and a third for the heavier series.
enum class JoistSeries : int { None = -1, Plain = 0, H = 1, U = 2 };
JoistSeries GetSeriesIndex(std::string_view gradeName);

// How many joists the maker allows side by side. `materialPlies`: see DBMaterial::multiPly.
int GetMostJoistPlies(int materialPlies, std::string_view gradeName, bool header);
