#pragma once
// Whether the storeys are as high as the prescribed rules of a code take walls to be.
#include <string>

#include "building/structure/WStructure.h"

struct LayoutParts;

// Empty when all are; else which are not, for the user.
std::string CheckWallHeights(const WStructure& structure, const LayoutParts& settings);
