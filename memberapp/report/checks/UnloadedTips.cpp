// Finds cantilevers that deflect upwards, or only because the adjacent span bends.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"

namespace {

// True if an entered load acts on this span in any combination. The own weight of the
// member isn't in the list of entered loads.
bool BearsLoad(const WAnalysis& analysis, size_t span) {
  return std::ranges::any_of(analysis.results, [&](const WAnalysisResults& combination) {
    return span < combination.loads.size() &&
           std::ranges::any_of(combination.loads[span].onSpan, [](const MemberLoad& load) { return load.source >= 0; });
  });
}

// True if the deflection with the greatest ratio is upwards. Stored deflections are positive upwards.
bool Rises(const DeflectionResults::Group& cantilever) {
  return std::ranges::max_element(cantilever.kind, {}, &DeflectionResults::Value::ratio)->value > 0;
}

}  // namespace

std::string DescribeUnloadedTip(const ReportInput& input) {
  const DeflectionResults& deflection = input.designData.deflection;
  const CheckedSection checked{input, input.designData};
  if (deflection.passed || !checked.IsCantileverWorst()) return {};
  const int governing = deflection.cantilever.span, last = input.member.GetSpanCount() - 1;
  if (governing < 0) return {};
  const bool loaded = BearsLoad(input.analysis, governing), rises = Rises(deflection.cantilever);
  if (loaded && !rises) return {};
  std::string text =
      Format("NOTE: The deflection of the tip beyond the %s support governs. ", governing == 0 ? "first" : "last");
  text += !loaded ? "There is no load on this cantilever, and its tip moves " : "The tip moves ";
  text += rises ? "upward because the adjacent span bends." : "because the adjacent span bends.";
  const bool noneIsLoaded = (!input.member.HasStartCantilever() || !BearsLoad(input.analysis, 0)) &&
                            (!input.member.HasEndCantilever() || !BearsLoad(input.analysis, last));
  // The setting that ignores cantilevers doesn't help if the deflection between the supports fails too.
  if (!GetEdition().offersIgnoringCantilevers || deflection.interior.ratio > 1) return text;
  text += noneIsLoaded ? " If the movement of the tip causes no damage,"
                       : " If no movement of the cantilevers causes damage, neither upward nor downward,";
  text += " tick \"Ignore cantilever deflections in design\" (Settings > Settings > Design).";
  return text;
}
