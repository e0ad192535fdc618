// Writes a note on cantilevers that deflect upwards, or only because the adjacent span bends.
#include "member/design/CantileverTips.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"

std::string DescribeUnloadedTip(const ReportInput& input) {
  const DeflectionResults& deflection = input.designData.deflection;
  if (!IsUnloadedTip(input.analysis, deflection)) return {};
  const int governing = deflection.cantilever.span, last = input.member.GetSpanCount() - 1;
  std::string text =
      Format("NOTE: The deflection of the tip beyond the %s support governs. ", governing == 0 ? "first" : "last");
  text += !BearsLoad(input.analysis, governing) ? "There is no load on this cantilever, and its tip moves "
                                                : "The tip moves ";
  text += IsTipRising(deflection) ? "upward because the adjacent span bends." : "because the adjacent span bends.";
  if (!input.design.remedies.Has(Remedy::IgnoredCantilevers)) return text;
  const bool noneIsLoaded = (!input.member.HasStartCantilever() || !BearsLoad(input.analysis, 0)) &&
                            (!input.member.HasEndCantilever() || !BearsLoad(input.analysis, last));
  text += noneIsLoaded ? " If the movement of the tip causes no damage,"
                       : " If no movement of the cantilevers causes damage, neither upward nor downward,";
  text += " tick \"Ignore cantilever deflections in design\" (Settings > Settings > Design).";
  return text;
}
