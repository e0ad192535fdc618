#include "member/design/Reactions.h"

#include <algorithm>

void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight) {
  for (size_t i = 0; i < analysis.supports.size(); ++i) {
    SupportReactions& support = analysis.supports[i];
    support.selfWeight = support.unitSelfWeight * weight;
    support.selfWeightUnfactored = support.unitSelfWeightUnfactored * weight;
    support.maximum = support.uplift = 0;
    support.maximumEntry = support.upliftEntry = -1;
    for (size_t entry = 1; entry < curves.size(); ++entry) {
      const float reaction = curves[entry].reactions[i].Total(weight);
      if (reaction > support.maximum) support.maximum = reaction, support.maximumEntry = static_cast<int>(entry);
      if (reaction < support.uplift) support.uplift = reaction, support.upliftEntry = static_cast<int>(entry);
    }
  }
  AxialReactions& axial = analysis.axial;
  axial.dead += axial.unitSelfWeight * weight;
  axial.maximum = axial.uplift = 0;
  for (size_t entry = 1; entry < curves.size(); ++entry) {
    const float compression = -curves[entry].axialForce.Total(weight);
    axial.maximum = std::max(axial.maximum, compression);
    axial.uplift = std::min(axial.uplift, compression);
  }
}
