#include "connection/module/rivets/IRivet.h"

#include <algorithm>
#include <span>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/plates/PlateSteel.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"

namespace {

constexpr float ThickestSearched = Inch / 4;  // thicker plates add no resistance: the factor JY is 1
constexpr float ThickestPlate = 32;
constexpr float Unresisted = std::numeric_limits<float>::infinity();  // ratio of a load that nothing resists
constexpr float Rounding = 1.001f;

bool IsUnknownOrOneOf(float value, std::span<const float> values) {
  return value == 0 || std::ranges::count(values, value) != 0;
}

}  // namespace

bool RivetDistanceRange::PlaceAt(float distance, float tolerance, IRivetDetails& layout) const {
  if (distance < least - tolerance || distance > most + tolerance) return false;
  layout.edgeEndDistance = std::max(least, std::min(distance, most));
  return true;
}

float RivetShearCheck::GetRatio() const {
  return passes || !reachable ? 0 : requiredDepth / std::max(effectiveDepth, 1.0f);
}

float RivetSelection::GetRatio() const {
  return std::max(resistance.GetRatio(), shear ? shear->GetRatio() : 0);
}

IRivet::IRivet(const RivetTask& task) : task(task), tolerance(task.settings.GetTolerance(JointQuantity::PlateSize)) {}

IRivetDetails IRivet::WithLeastPattern(IRivetDetails layout) {
  if (layout.rowsPerPlate == 0) layout.rowsPerPlate = 2;
  if (layout.perRow == 0) layout.perRow = 2;
  if (layout.spacingPar == 0) layout.spacingPar = ParSpacings[0];
  if (layout.spacingPerp == 0) layout.spacingPerp = PerpSpacings[0];
  return layout;
}

bool IRivet::IsTabulated(const IRivetDetails& details) const {
  const auto isCount = [](int count, int most) { return count != 1 && count <= most; };
  return isCount(details.rowsPerPlate, GetMaxRows()) && isCount(details.perRow, GetMaxRivetsPerRow()) &&
         IsUnknownOrOneOf(details.rivetLength, RivetLengths) && IsUnknownOrOneOf(details.spacingPar, ParSpacings) &&
         IsUnknownOrOneOf(details.spacingPerp, PerpSpacings) && details.plateThickness <= ThickestPlate;
}

JointRefusal IRivet::CheckDetails(const IRivetDetails& details) const {
  const float thickness = details.plateThickness > 0 ? details.plateThickness : ThickestSearched;
  if (GetPlateThicknessFactorJY(thickness) == 0) return Refuse(Headline::InvalidDetails, RivetText::PlateTooThin);
  if (!IsTabulated(details))
    return Refuse(Headline::InvalidDetails, RivetText::NotTabulated, GetMaxRows(), GetMaxRivetsPerRow());
  if (GetPenetration(details.rivetLength, thickness) > task.GetMaxPenetration())
    return Refuse(Headline::InvalidDetails, RivetText::RivetTooLong);
  return {};
}

IRivet::Level IRivet::Counts(int IDetails::*field, int most) const {
  return [=, this](IRivetDetails& trial, int index) {
    const bool isGiven = trial.*field != 0;
    if (index >= (isGiven ? 1 : most - 1)) return SearchStep::End;
    if (!isGiven) trial.*field = index + 2;
    return Fits(trial) ? SearchStep::Try : SearchStep::End;
  };
}

IRivet::Level IRivet::Spacings(float IDetails::*field, const float (&spacings)[4]) const {
  return [field, &spacings, this](IRivetDetails& trial, int index) {
    if (index >= std::ssize(spacings)) return SearchStep::End;
    if (trial.*field != 0 && trial.*field != spacings[index]) return SearchStep::Skip;
    trial.*field = spacings[index];
    return AreSpacingsAllowed(trial.spacingPar, trial.spacingPerp) ? SearchStep::Try : SearchStep::Skip;
  };
}

IRivet::Level IRivet::Rows() const {
  return Counts(&IDetails::rowsPerPlate, GetMaxRows());
}

IRivet::Level IRivet::PerRow() const {
  return Counts(&IDetails::perRow, GetMaxRivetsPerRow());
}

IRivet::Level IRivet::SpacingsPar() const {
  return Spacings(&IDetails::spacingPar, ParSpacings);
}

IRivet::Level IRivet::SpacingsPerp() const {
  return Spacings(&IDetails::spacingPerp, PerpSpacings);
}

std::vector<float> IRivet::GetThicknesses(const IRivetDetails& details) const {
  if (details.plateThickness > 0) return {details.plateThickness};
  std::vector<float> thicknesses = GetPlateThicknesses(task.settings);
  std::erase_if(thicknesses,
                [](float t) { return GetPlateThicknessFactorJY(t) == 0 || t > ThickestSearched + ModuleTolerance; });
  return thicknesses;
}

// Returns the level of the layout search (see LayoutSearch.h) that chooses the rivet length. It tries the lengths in
// ascending order, starting with the preferred one, or with a shorter one if the member is too thin for that.
IRivet::Level IRivet::RivetLengthsFor(const IRivetDetails& details) const {
  const float thickness = details.plateThickness > 0 ? details.plateThickness : UsualThickness;
  float first = RivetLengths[0];
  for (const float length : RivetLengths)
    if (length <= task.preferredLength && GetPenetration(length, thickness) <= task.GetMaxPenetration()) first = length;
  return [first, this](IRivetDetails& trial, int index) {
    if (index >= std::ssize(RivetLengths)) return SearchStep::End;
    const float length = RivetLengths[index];
    if (trial.rivetLength != 0 ? length != trial.rivetLength : length < first) return SearchStep::Skip;
    trial.rivetLength = length;
    return GetPenetration(length, trial.plateThickness) <= task.GetMaxPenetration() ? SearchStep::Try : SearchStep::End;
  };
}

std::vector<float> IRivet::GetDistances(const IRivetDetails& layout) const {
  return layout.edgeEndDistance > 0 ? std::vector{layout.edgeEndDistance} : GetEdgeEndChoices(layout);
}

float IRivet::GetShearRatio(const IRivetDetails& layout) const {
  const std::optional<RivetShearCheck> shear = CheckMemberShear(layout);
  return shear ? shear->GetRatio() : 0;
}

// Returns the least ratio of load to resistance that the layout has at any of the given distances from the member's
// edge or end. The layout is usually strongest at the greatest distance at which it fits. Smaller distances are tried
// only if the pull-out force on the rivets is less there.
float IRivet::FindLeastRatio(IRivetDetails layout, const std::vector<float>& distances) const {
  const RivetDistanceRange range = GetFittingDistances(layout);
  float least = Unresisted;
  float leastPull = Unresisted;
  for (auto distance = distances.rbegin(); distance != distances.rend(); ++distance) {
    if (!range.PlaceAt(*distance, tolerance, layout)) continue;
    const RivetPlace place = GetPlace(layout);
    const float pull = place.pull.onFasteners.GetGreatest();
    if (least != Unresisted && pull >= leastPull) continue;
    leastPull = pull;
    const RivetResistance resistance = ComputeRivetResistance(task, layout, place);
    least = std::min(least, std::max(resistance.GetRatio(), GetShearRatio(layout)));
    if (pull == 0 || resistance.GetLateralRatio() >= least) break;
  }
  return least;
}

// The search first chooses plate thickness, rivet length and some other values (see SearchOrder). This function rates
// all layouts with these values, which are in `chosen`. Returns their least ratio of load to resistance, and puts the
// layouts with this ratio into `strongest`. Ratios below 1 count as 1, since all layouts that resist the loads are
// equally suitable. Skips layouts with too few rivets to reach the ratio `toBeat`.
float IRivet::RateChoices(const IRivetDetails& chosen, const std::vector<Level>& inner, float toBeat,
                          std::vector<IRivetDetails>& strongest) const {
  const std::vector<float> distances = GetDistances(chosen);
  const float strengthOfOne = GetStrengthOfOneRivet(task, chosen);
  float best = Unresisted;
  const auto rate = [&](const IRivetDetails& layout) {
    const float leastRivets =
        (task.GetLoad() + GetLoadOfCouple(task, layout) + GetLoadOfOffset(task, layout)) / strengthOfOne;
    if (leastRivets > std::min(best, toBeat) * Rounding * layout.rowsPerPlate * layout.perRow) return Unresisted;
    const float ratio = std::max(FindLeastRatio(layout, distances), 1.0f);
    if (ratio == Unresisted) return Unresisted;
    if (ratio < best) strongest.clear();
    if (ratio <= best) strongest.push_back(layout);
    best = std::min(best, ratio);
    // An infinite ratio never counts as sufficient, so the search goes on until it has seen all layouts.
    return Unresisted;
  };
  SearchOutcome<IRivetDetails> none;
  SearchLayouts(inner, chosen, rate, none);
  return best;
}

// Returns the first layout that carries the loads, or else the strongest; nothing if none fits. To save time, as there
// are up to two million layouts, plate thicknesses and rivet lengths are first compared at a few distances from the
// edge only. All distances are tried only for the best layouts.
std::optional<IRivetDetails> IRivet::Search(const IRivetDetails& details) const {
  auto [outer, inner] = GetSearchOrder();
  outer.insert(outer.begin(), {EachOf<IRivetDetails, float>(&IRivetDetails::plateThickness, GetThicknesses(details)),
                               RivetLengthsFor(details)});
  SearchOutcome<IRivetDetails> winner;
  std::vector<IRivetDetails> strongest;
  const auto rate = [&](const IRivetDetails& chosen) { return RateChoices(chosen, inner, winner.ratio, strongest); };
  SearchLayouts(outer, details, rate, winner);
  if (!winner.layout) return {};
  if (!winner.IsAdequate()) rate(*winner.layout);

  for (const float distance : GetDistances(*winner.layout))
    for (IRivetDetails layout : strongest) {
      if (GetFittingDistances(layout).PlaceAt(distance, tolerance, layout) && Fits(layout) &&
          std::max(ComputeResistance(layout).GetRatio(), GetShearRatio(layout)) <= winner.ratio)
        return layout;
    }
  return {};
}

RivetSelection IRivet::SelectFasteners(const IRivetDetails& details) const {
  if (JointRefusal refusal = CheckDetails(details)) return {refusal};
  if (GetMaterialFactorH(task.member) == 0) return {Refuse(Headline::InternalError, RivetText::NothingResists)};
  const std::optional<IRivetDetails> layout = Search(details);
  if (!layout) return {Refuse(Headline::InvalidGeometry, RivetText::NoRoom, ModuleText(RivetText::SelectionNotValid))};
  const RivetResistance resistance = ComputeResistance(*layout);
  if (resistance.withdrawal == 0) return {Refuse(Headline::InvalidGeometry, RivetText::NonePulled)};
  const std::optional<RivetShearCheck> shear = CheckMemberShear(*layout);
  return {.layout = *layout,
          .resistance = resistance,
          .shear = shear,
          .adequate = resistance.GetRatio() <= 1 && (!shear || shear->passes)};
}
