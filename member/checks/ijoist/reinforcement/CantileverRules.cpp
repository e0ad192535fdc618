#include "member/checks/ijoist/reinforcement/CantileverRules.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"

const CantileverRules& GetCantileverRules() {
  using R = CantileverRules;
  static constexpr R rules[] = {{-1, R::ThreeFeetOut, R::ChosenKindAtCantilevers, R::ByLength, 0, false, false},
                                {3, R::ToTheLoad, R::ChosenKind, R::ByPanelsOfMaker, 0.75f, true, true},
                                {5, R::FourFeet, R::WhereNeeded, R::ByPanelsOfMaker, 0.625f, true, false},
                                {7, R::AsEntered, R::AsAsked, R::ByChosenPanel, 0, false, true}};
  const auto found = std::ranges::find(rules, GetEdition().cantileverRuleSet, &R::kind);
  return found == std::end(rules) ? rules[0] : *found;
}
