#pragma once
#include <string>

// Returns how much two pictures differ, from 0 to 1. Both are scaled to the same size and compared
// in small squares, so that lines half a pixel apart count as the same. `margin`: pixels that are
// cut off at each side of the second picture.
double ComparePictures(const std::string& first, const std::string& second, int margin = 0);
