#include "member/checks/ijoist/reinforcement/Reinforcement.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/IJoistBearing.h"
#include "member/checks/ijoist/JoistUnits.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"
#include "member/checks/ijoist/reinforcement/ReinforcementPlaces.h"
#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"

namespace {

using namespace JoistUnits;
using Kind = ReinforcementKind;
using Fitted = IJoistResults::Support;

// Returns the kinds of reinforcement in the order in which they are tried.
std::vector<Kind> GetReinforcementCandidates(const WReinforcement& reinforcement) {
  using enum ReinforcementKind;
  const CustomerOptions& customer = GetEdition();
  if (reinforcement.kind == None || !customer.reinforcesJoists) return {};
  if (reinforcement.iJoistCutoff) return {IJoist};
  if (reinforcement.kind != PanelSidesUnknown) return {reinforcement.kind};
  if (GetCantileverRules().layout == CantileverRules::AsEntered) {
    if (customer.joistsAsReinforcement) return {PanelOneSide, PanelTwoSides, IJoist};
  } else if (customer.joistsAsReinforcement) {
    return {PanelOneSide24, PanelOneSide, IJoist, PanelTwoSides24, PanelTwoSides};
  } else if (customer.cutoffBeforeTwoPanels) {
    return {PanelOneSide, IJoist, PanelTwoSides};
  }
  return {PanelOneSide, PanelTwoSides};
}

bool IsFittedWithoutNeed(const WReinforcement& reinforcement) {
  const bool chosen = reinforcement.kind != Kind::PanelSidesUnknown;
  switch (GetCantileverRules().fitting) {
    case CantileverRules::ChosenKindAtCantilevers: return chosen && GetEdition().reinforcesOnlyAtCantilevers;
    case CantileverRules::ChosenKind: return chosen;
    case CantileverRules::AsAsked: return !reinforcement.onlyIfNeeded;
    default: return false;
  }
}

// Returns the point with the largest value between two places of a span; null if there is none.
const WeightedPoint* FindLargest(const std::vector<WeightedPoint>& curve, float from, float to, float weight) {
  const WeightedPoint* largest = nullptr;
  for (const WeightedPoint& point : curve)
    if (point.x >= from - DefaultTolerance && point.x <= to + DefaultTolerance &&
        (!largest || std::fabs(point.Total(weight)) > std::fabs(largest->Total(weight))))
      largest = &point;
  return largest;
}

// Designs the reinforcement at one support of one candidate.
class SupportReinforcement {
 public:
  SupportReinforcement(const DesignRun& run, const Candidate& candidate, int support)
      : run_(run), candidate_(candidate), joist_(*run.member.joist), support_(support) {}

  Fitted Choose(const std::vector<Kind>& kinds) const {
    Fitted fitted;
    for (const Kind kind : kinds) {
      const std::optional<ReinforcementPlace> place = FindReinforcementPlace(run_, candidate_, support_, kind);
      if (!place) continue;
      if (fitted.reinforcement == Kind::None && !IsFittedWithoutNeed(joist_.reinforcement) &&
          Suffices({.reach = place->reach}))
        break;
      for (const int thickness :
           kind == Kind::IJoist ? std::vector{-1} : ListReinforcementThicknesses(joist_.reinforcement))
        if (fitted = Fit({kind, thickness, place->Length(), place->lever}, *place); Suffices(fitted)) return fitted;
    }
    return fitted;
  }

  // Checks the fasteners of the reinforcement. They carry the greater of two forces: the shear that exceeds the
  // resistance of the joist, and the moment that exceeds it, divided by the length of the cantilever.
  IJoistResults::Fasteners CheckFasteners(const Fitted& fitted) const {
    IJoistResults::Fasteners worst;
    if (!GetEdition().checksReinforcementFasteners || fitted.reinforcement == Kind::None) return worst;
    const float listed = GetReinforcementSupportShear({candidate_, joist_, {fitted.reinforcement}});
    ForEachEffect(fitted, [&](int span, float factor, float shear, float moment) {
      const DesignSpan& cantilever = run_.member.spans[span];
      if (!cantilever.IsCantilever()) return;
      const float load = std::max({0.0f, shear - candidate_.section.Vr * factor,
                                   (moment - candidate_.section.Mr * factor) / cantilever.length});
      const float capacity = listed * factor, ratio = load <= 0 ? 0 : capacity > 0 ? load / capacity : NoResistance;
      if (!worst.checked || ratio > worst.ratio) worst = {true, !run_.Exceeds(ratio), load, capacity, ratio};
    });
    return worst;
  }

 private:
  Fitted Fit(const ReinforcementPiece& piece, const ReinforcementPlace& place) const {
    const CustomerOptions& customer = GetEdition();
    const ReinforcedJoist reinforced{candidate_, joist_, piece};
    const ReinforcementShear shear = GetReinforcementShear(reinforced);
    const bool shortCantilever = place.cantilever >= 0 && IsUpTo(run_.member.spans[place.cantilever].length,
                                                                 Millimetres(customer.reinforcementReach));
    return {
        .reinforcement = piece.kind,
        .panelThickness = piece.thicknessIndex,
        .reach = place.reach,
        .addedShear = shear.resistance,
        .addedMoment =
            shortCantilever || !customer.reinforcesOnlyAtCantilevers ? GetReinforcementMoment(reinforced) : 0,
        .addedStiffness = shortCantilever && customer.reinforcementStiffens ? GetReinforcementStiffness(reinforced) : 0,
        .shearMode = shear.mode};
  }

  // Calls `visit` for each combination and side, with the factor on listed resistances, and with the largest shear and
  // moment within the reach of the reinforcement.
  template <class Visit>
  void ForEachEffect(const Fitted& fitted, Visit&& visit) const {
    const float weight = candidate_.weight;
    for (int entry = 1; entry < run_.analysis->combinationCount; ++entry) {
      for (const bool left : {true, false}) {
        const float reach = fitted.reach[!left];
        if (reach <= 0 || run_.Combination(entry).isFire) continue;
        const int span = support_ - left;
        const float from = left ? run_.member.spans[span].length - reach : 0;
        const SpanCurves& curves = run_.curves[entry].spans[span];
        const WeightedPoint *shear = FindLargest(curves.shears, from, from + reach, weight),
                            *moment = FindLargest(curves.moments, from, from + reach, weight);
        if (!shear || !moment) continue;
        visit(span, GetListedFactor(run_, candidate_, entry, LoadEffect::Shear, span, shear->x).factor,
              std::fabs(shear->Total(weight)), std::fabs(moment->Total(weight)));
      }
    }
  }

  bool Suffices(const Fitted& fitted) const {
    // If the user chose panels but not on how many sides, some editions choose the reinforcement for shear alone.
    // Against bending the user has to choose the reinforcement.
    const bool byShearAlone =
        GetEdition().reinforcesByShearWhereAsked && joist_.reinforcement.kind == Kind::PanelSidesUnknown;
    const DBSection& section = candidate_.section;
    bool holds = true;
    ForEachEffect(fitted, [&](int, float factor, float shear, float moment) {
      if (shear > (section.Vr + fitted.addedShear) * factor + DefaultTolerance) holds = false;
      if (!byShearAlone && moment > (section.Mr + fitted.addedMoment) * factor + DefaultTolerance) holds = false;
    });
    return holds && (byShearAlone || CheckFasteners(fitted).passed) &&
           (!GetEdition().reinforcementBears || CanBearReaction(run_, candidate_, support_, fitted));
  }

  const DesignRun& run_;
  const Candidate& candidate_;
  const DesignedJoist& joist_;
  const int support_;
};

}  // namespace

void ChooseReinforcement(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  results.iJoist.supports.assign(run.member.supports.size(), {});
  // Makers list no reinforcement for tapered and pitched joists, so these are checked without any.
  if (!run.member.joist || !candidate.Is(MaterialType::IJoist) || run.member.changingDepth) return;
  const std::vector<Kind> kinds = GetReinforcementCandidates(run.member.joist->reinforcement);
  for (int i = 0; !kinds.empty() && i < std::ssize(run.member.supports); ++i)
    results.iJoist.supports[i] = SupportReinforcement(run, candidate, i).Choose(kinds);
}

bool CheckReinforcementFasteners(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  IJoistResults::Fasteners& worst = results.iJoist.fasteners;
  for (int i = 0; run.member.joist && i < std::ssize(results.iJoist.supports); ++i) {
    const auto here = SupportReinforcement(run, candidate, i).CheckFasteners(results.iJoist.supports[i]);
    if (here.checked && (!worst.checked || here.ratio > worst.ratio)) worst = here;
  }
  return worst.passed;
}
