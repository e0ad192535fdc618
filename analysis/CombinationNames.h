#pragma once
// How factors and patterns are written in the names of combinations.
#include <string>

#include "analysis/Combination.h"

std::string FactorText(double factor);  // 1.25, 1.5, 1.0: no zeros at the end, one decimal at least

// "LL_": a letter for each span; those without the load read "_", or "s" where half the snow stays.
std::string FormatPattern(char letter, int spanCount, unsigned mask, bool halfSnow);
std::string InParentheses(const std::string& pattern);  // " (pattern: LL_)"
