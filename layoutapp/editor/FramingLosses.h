#pragma once
// What an edit takes from the framing of a building without a word, as a wall that carried joists.
#include <functional>
#include <string>
#include <vector>

#include "building/structure/WStructure.h"
#include "layoutapp/document/LayoutSelection.h"

// A sentence for each kind of loss. `drawn`: parts that the user is drawing, which may lack their supports still.
using FramingLosses = std::function<std::vector<std::string>(const WStructure& now, const LayoutSelection& drawn,
                                                             const std::string& cause)>;
FramingLosses RememberFraming(const WStructure& before);
