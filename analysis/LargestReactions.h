#pragma once
// Finds the greatest and least reaction at each support, and at the base of a column, in all combinations.
#include <algorithm>

#include "analysis/AnalysisResults.h"

// Finds the greatest and the least reactions. `reaction(entry, support)` and `compression(entry)` have to return the
// forces in a combination; entry 0 is the own weight of the member.
template <class Reaction, class Compression>
void FindLargestReactions(int entries, const Reaction& reaction, const Compression& compression,
                          std::vector<SupportReactions>& supports, AxialReactions& axial) {
  for (int i = 0; i < std::ssize(supports); ++i) {
    SupportReactions& support = supports[i];
    support.maximum = support.uplift = 0;
    support.maximumEntry = support.upliftEntry = -1;
    for (int entry = 1; entry < entries; ++entry) {
      const float force = reaction(entry, i);
      if (force > support.maximum) support.maximum = force, support.maximumEntry = entry;
      if (force < support.uplift) support.uplift = force, support.upliftEntry = entry;
    }
  }
  axial.maximum = axial.uplift = 0;
  for (int entry = 1; entry < entries; ++entry) {
    axial.maximum = std::max(axial.maximum, compression(entry));
    axial.uplift = std::min(axial.uplift, compression(entry));
  }
}
