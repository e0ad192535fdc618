#pragma once
#include <string>

// How much of two pictures differs, from 0 to 1. Both are taken as shapes of one size and compared in small squares, so
// that lines half a pixel apart count as the same. `margin` of the second is cut off at every side.
double ComparePictures(const std::string& first, const std::string& second, int margin = 0);
