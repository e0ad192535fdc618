#include "connection/module/rivets/IRivet.h"

#include <algorithm>
#include <span>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleSettings.h"
#include "connection/module/plates/PlateSteel.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"

namespace {

constexpr float ThickestSearched = Inch / 4;  // JY is 1 from here on
constexpr float ThickestPlate = 32;

bool IsUnknownOrOneOf(float value, std::span<const float> values) {
  return value == 0 || std::ranges::count(values, value) != 0;
}

}  // namespace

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

Refusal IRivet::CheckDetails(const IRivetDetails& details) const {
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

// From the preferred length up; from a shorter one where the member is too thin for that.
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

// There are up to two million layouts. Since a layout is strongest at the last distance at which it fits, the outer
// choices are judged by that distance alone, and all distances are walked only for the one that wins.
SearchOutcome<IRivetDetails> IRivet::Search(const IRivetDetails& details) const {
  auto [outer, inner] = GetSearchOrder();
  outer.insert(outer.begin(), {EachOf<IRivetDetails, float>(&IRivetDetails::plateThickness, GetThicknesses(details)),
                               RivetLengthsFor(details)});
  const auto getRatio = [&](const IRivetDetails& layout) {
    return ComputeRivetResistance(task, layout).GetRatio(task);
  };

  std::vector<float> distances;
  std::vector<Level> atBestDistance = inner;
  atBestDistance.push_back([&](IRivetDetails& trial, int index) {
    for (auto distance = distances.rbegin(); index == 0 && distance != distances.rend(); ++distance) {
      trial.edgeEndDistance = *distance;
      if (Fits(trial)) return SearchStep::Try;
    }
    return SearchStep::End;
  });
  SearchOutcome<IRivetDetails> winner, outcome;
  const auto getBestRatio = [&](const IRivetDetails& chosen) {
    distances = GetDistances(chosen);
    SearchOutcome<IRivetDetails> best;
    SearchLayouts(atBestDistance, chosen, getRatio, best);
    outcome.anythingTried |= best.anythingTried;
    return best.ratio;
  };
  SearchLayouts(outer, details, getBestRatio, winner);
  if (!winner.layout) return outcome;

  inner.insert(inner.begin(), EachOf(&IRivetDetails::edgeEndDistance, GetDistances(*winner.layout)));
  SearchLayouts(inner, *winner.layout, getRatio, outcome);
  return outcome;
}

RivetSelection IRivet::SelectFasteners(const IRivetDetails& details) const {
  if (Refusal refusal = CheckDetails(details)) return {refusal};
  const SearchOutcome<IRivetDetails> outcome = Search(details);
  if (!outcome.layout && outcome.anythingTried) return {Refuse(Headline::InternalError, RivetText::NothingResists)};
  if (!outcome.layout)
    return {Refuse(Headline::InvalidGeometry, RivetText::NoRoom, ModuleText(RivetText::SelectionNotValid))};
  const std::optional<RivetShearCheck> shear = CheckMemberShear(*outcome.layout);
  return {.layout = *outcome.layout,
          .resistance = ComputeRivetResistance(task, *outcome.layout),
          .shear = shear,
          .adequate = outcome.IsAdequate() && (!shear || shear->passes)};
}
