#pragma once
// Formats factors and patterns for the names of combinations.
#include <string>

#include "analysis/Combination.h"

// Returns the factor with at least one decimal and no other trailing zeros, like 1.25, 1.5 or 1.0.
std::string FactorText(double factor);

// Returns a letter for each span, like "LL_": "_" for a span without the load, "s" for one with half the snow.
std::string FormatPattern(char letter, int spanCount, unsigned mask, bool halfSnow);
// Adds a text to the names that the combination has.
void AddToNames(const std::string& text, CombinationTexts& texts);
