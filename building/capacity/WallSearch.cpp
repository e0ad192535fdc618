#include "building/capacity/WallSearch.h"

#include "building/capacity/WallCandidates.h"
#include "building/framing/Fasteners.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

namespace {
bool IsGypsum(const SheathingSide& side) {
  return side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
}

// Returns the side of the wall for which the design first looks for a construction. If only one side has sheathing, it
// is that side. If one side has gypsum board and the other a stronger material, it is the stronger side. Otherwise it
// is side 0. If both sides were entered alike, side 1 then gets the same construction.
int GetDesignedSide(const BySide<SheathingSide>& sides) {
  if (!sides[0].HasSheathing()) return 1;
  return IsGypsum(sides[0]) && sides[1].HasSheathing() && !IsGypsum(sides[1]) ? 1 : 0;
}

template <class Value>
std::vector<Value> Choose(bool open, Value entered, const std::vector<Value>& candidates) {
  return open && !candidates.empty() ? candidates : std::vector<Value>{entered};
}

// Returns the kinds and sizes of fasteners to try, without their spacings. If the user entered a nail length that is in
// no list, returns nails of this length with each listed diameter.
std::vector<INailing> ListNails(const SheathingSide& side) {
  std::vector<INailing> nails;
  if (OpenValues(side).fastener) {
    for (int size : GetFastenerCandidates(side)) nails.emplace_back(side.fastening).size = size;
    if (nails.empty() && side.fastening.customLength > 0)
      for (float diameter : GetFastenerDiameters(side.fastening.kind))
        nails.emplace_back(side.fastening).customDiameter = diameter;
  }
  if (nails.empty()) nails.push_back(side.fastening);
  return nails;
}

// Returns the panels and nails to try for a side, from light to heavy. Thicker panels come before closer
// nails. There are two orders for nail sizes. If `nailsFirst` is true, all panels and spacings are tried with
// the smallest nails, then all of them with the next larger nails. Otherwise each panel is tried with all
// nail sizes before the next thicker panel.
std::vector<SheathingSide> ListSides(const SheathingSide& entered, bool nailsFirst) {
  const OpenValues open(entered);
  std::vector<SheathingSide> sides;
  const auto add = [&](const INailing& nails, float edge, const ISheathing& panel) {
    SheathingSide& side = sides.emplace_back(entered);
    side.fastening = nails;
    side.fastening.edgeSpacing = edge;
    side.sheathing = panel;
  };
  const std::vector<float> edges =
      Choose(open.edgeSpacing, entered.fastening.edgeSpacing, GetEdgeSpacingCandidates(entered));
  std::vector<ISheathing> panels;
  for (float thickness : Choose(open.thickness, entered.sheathing.thickness, GetThicknessCandidates(entered))) {
    panels.emplace_back(entered.sheathing).thickness = thickness;
    ChoosePanel(panels.back());
  }
  if (nailsFirst) {
    for (const INailing& nails : ListNails(entered))
      for (float edge : edges)
        for (const ISheathing& panel : panels) add(nails, edge, panel);
    return sides;
  }
  SheathingSide side = entered;
  for (float edge : edges)
    for (const ISheathing& panel : panels) {
      side.sheathing = panel;
      for (const INailing& nails : ListNails(side)) add(nails, edge, panel);
    }
  return sides;
}

std::vector<float> ListFieldSpacings(const SheathingSide& side, float studSpacing) {
  return Choose(OpenValues(side).fieldSpacing, side.fastening.fieldSpacing,
                GetFieldSpacingCandidates(side, studSpacing));
}

// Chooses the values that the user left open for the sheathing on one side of the wall: the lightest ones that are
// possible, or the heaviest.
void Complete(SheathingSide& side, float studSpacing, bool nailsFirst, bool heaviest) {
  if (!side.HasSheathing() || !OpenValues(side).Any()) return;
  const std::vector<SheathingSide> sides = ListSides(side, nailsFirst);
  side = heaviest ? sides.back() : sides.front();
  const std::vector<float> spacings = ListFieldSpacings(side, studSpacing);
  side.fastening.fieldSpacing = heaviest ? spacings.back() : spacings.front();
}
}  // namespace

namespace {
class Search {
 public:
  Search(const JudgeConstruction& judge, float limit) : judge_(judge), limit_(limit) {}

  // Tries the constructions `sides` of one side from light to heavy. `index`: this side. The other side of the wall
  // stays as it is, or gets the same construction if `alike` is true. Returns true at the first construction that
  // passes. If none passes, `tried` becomes the one with the lowest rating, which is the best.
  bool TryAll(WallConstruction& tried, int index, const std::vector<SheathingSide>& sides, bool alike) {
    WallConstruction closest = tried;
    // The lowest rating so far. It begins with infinity, so that even a construction that fails by far replaces the
    // entered one, in which some values are still open.
    float least = std::numeric_limits<float>::infinity();
    for (const SheathingSide& side : sides) {
      tried.sides[index] = side;
      for (float field : ListFieldSpacings(side, tried.studSpacing)) {
        tried.sides[index].fastening.fieldSpacing = field;
        if (alike) tried.sides[1 - index] = tried.sides[index];
        const ConstructionVerdict verdict = judge_(tried);
        if (verdict.passes) return true;
        if (verdict.worst < least) closest = tried, least = verdict.worst;
        if (verdict.worst < limit_) best_ = tried, limit_ = verdict.worst;
        // Closer nails in the field of a panel help only if wind pulls out the nails, or if the panel's edges are
        // unblocked. Otherwise only the widest spacing is tried.
        if (!verdict.nailsPulled && side.IsBlockedWoodPanel()) break;
      }
    }
    tried = closest;
    return false;
  }
  const std::optional<WallConstruction>& GetBest() const { return best_; }

 private:
  const JudgeConstruction& judge_;
  float limit_;
  std::optional<WallConstruction> best_;
};
}  // namespace

std::optional<WallConstruction> SearchConstruction(const JudgeConstruction& judge, const WallConstruction& entered,
                                                   const LayoutDesignSettings& settings, float limit) {
  const bool nailsFirst = IsCanada() && settings.IsO86AtLeast(2014);
  const bool alike = entered.sides[0] == entered.sides[1];
  const int designed = GetDesignedSide(entered.sides), other = 1 - designed;
  const bool bothOpen = !alike && entered.sides[other].HasSheathing() && OpenValues(entered.sides[other]).Any();
  const std::vector<SheathingSide> sides = ListSides(entered.sides[designed], nailsFirst);
  Search search(judge, limit);
  for (float studs : Choose(entered.studSpacing <= 0, entered.studSpacing, GetStudSpacingCandidates(entered.sides))) {
    // If both sides have open values, tries all constructions of the first side while the second side has its lightest
    // one, and then while the second side has its heaviest one. If the two sides share the force by stiffness, the best
    // pair may be far from the lightest construction of either side.
    for (const bool fromHeaviest : {false, true}) {
      WallConstruction tried = entered;
      tried.studSpacing = studs;
      if (!alike) Complete(tried.sides[other], studs, nailsFirst, fromHeaviest);
      if (search.TryAll(tried, designed, sides, alike)) return tried;
      if (!bothOpen) break;
      const bool passes = search.TryAll(tried, other, ListSides(entered.sides[other], nailsFirst), alike);
      // The second side may be stronger now, so that a lighter construction of the first side suffices.
      const WallConstruction found = tried;
      if (search.TryAll(tried, designed, sides, alike)) return tried;
      if (passes) return found;
    }
  }
  return search.GetBest();
}

WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings) {
  const auto judge = [&](const WallConstruction& tried) {
    const WallCheck::Verdict& verdict = check.Check(tried);
    return ConstructionVerdict{verdict.HasPassed(), verdict.withdrawal == CheckStatus::Failed, verdict.GetWorst()};
  };
  const WallConstruction found = SearchConstruction(judge, entered, settings).value_or(entered);
  if (!check.GetVerdict().HasPassed()) check.Check(found);
  return found;
}

std::vector<HolddownArrangement> GetArrangementsToTry(const LateralRun& run, HolddownArrangement now) {
  std::vector<HolddownArrangement> arrangements{now};
  if (!run.canada || !run.input.features.escalatesHolddowns ||
      run.Settings().anchorageRule == AnchorageRule::RestrictMaterials)
    return arrangements;
  for (auto next : {HolddownArrangement::LineEnds, HolddownArrangement::WallEnds, HolddownArrangement::AllSegments})
    if (next < now) arrangements.push_back(next);
  return arrangements;
}
