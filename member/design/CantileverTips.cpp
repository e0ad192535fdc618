#include "member/design/CantileverTips.h"

#include <algorithm>

bool BearsLoad(const WAnalysis& analysis, int span) {
  return std::ranges::any_of(analysis.results, [&](const WAnalysisResults& combination) {
    return span < std::ssize(combination.loads) &&
           std::ranges::any_of(combination.loads[span].onSpan, [](const MemberLoad& load) { return load.source >= 0; });
  });
}

bool IsTipRising(const DeflectionResults& deflection) {
  // Stored deflections are positive upwards.
  return std::ranges::max_element(deflection.cantilever.kind, {}, &DeflectionResults::Value::ratio)->value > 0;
}

bool IsUnloadedTip(const WAnalysis& analysis, const DeflectionResults& deflection) {
  const int span = deflection.cantilever.span;
  return !deflection.passed && deflection.cantilever.ratio > deflection.interior.ratio && span >= 0 &&
         (!BearsLoad(analysis, span) || IsTipRising(deflection));
}
