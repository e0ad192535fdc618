#pragma once
// Finds what an edit silently removes from the framing of a building, such as a wall that supports joists.
#include <functional>
#include <string>
#include <vector>

#include "building/structure/WStructure.h"
#include "layoutapp/document/LayoutSelection.h"

// Returns a sentence for each kind of loss. `drawn`: parts that the user is drawing, which may still lack supports.
using FramingLosses = std::function<std::vector<std::string>(const WStructure& now, const LayoutSelection& drawn,
                                                             const std::string& cause)>;
FramingLosses RememberFraming(const WStructure& before);
