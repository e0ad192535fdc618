#include "connection/module/dowels/IBolt.h"

#include <algorithm>

#include "common/connections/DowelDesign.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/dowels/LagScrew.h"
#include "connection/module/dowels/WoodAtFasteners.h"
#include "connection/module/plates/PlateSteel.h"

namespace {

constexpr float SameDiameter = 0.1f;    // mm; diameters that differ by less are the same
constexpr float HalfMillimetre = 0.5f;  // tolerance for a spacing that the user typed in whole millimetres
constexpr float LongestPlate = 10000;   // mm; ends the search for spacings. Far longer and wider than any real plate
// The largest diameter that the search tries, in mm: TQR has lateral design values of lag screws only up to 1 in.
constexpr float LargestSearched = 25.4f;

// Returns the layout without spacings that have no effect: between rows if there is only one, and within rows of one
// fastener. Otherwise they would count as chosen by the user.
DowelLayout WithoutIdleSpacings(DowelLayout layout) {
  if (layout.rows == 1) layout.rowSpacing = 0;
  if (layout.perRow == 1) layout.spacing = 0;
  return layout;
}

}  // namespace

bool MemberShearCheck::IsBelowMiddle(const ModuleSettings& settings, const IMember& member) const {
  return centreDepth < member.depth / 2 - settings.GetTolerance(JointQuantity::Spacing);
}

MemberShearCheck CheckShearAtConnection(const IMember& member, float load, float effectiveDepth, DepthCase depthCase) {
  return {effectiveDepth,
          GetRequiredEffectiveDepth(member, load),
          depthCase,
          GetMemberShearAtConnectionUS(member, effectiveDepth),
          GetMemberShearAtConnectionUS(member, effectiveDepth, true),
          effectiveDepth,
          effectiveDepth};
}

IBolt::IBolt(const DowelTask& task) : task(task), tolerance(task.settings.GetTolerance(JointQuantity::Spacing)) {}

JointRefusal IBolt::CheckNetSection(float memberDepth, int text) const {
  if (GetMaxHolesInSection(task, GetSmallestDiameter(), memberDepth) > 0) return {};
  return Refuse(Headline::InvalidMethod, text);
}

float IBolt::GetSmallestDiameter() const {
  return GetDowelDiameters(task.isLagScrew).front().size;
}

float IBolt::GetLargestDiameter() const {
  return GetDowelDiameters(task.isLagScrew).back().size;
}

DowelLayout IBolt::WithLeastValues(DowelLayout layout) const {
  layout.rows = std::max(layout.rows, 1);
  layout.perRow = std::max(layout.perRow, 1);
  if (layout.rowSpacing == 0) layout.rowSpacing = GetMinimumRowSpacing(task, layout.diameter);
  if (layout.spacing == 0) layout.spacing = GetMinSpacingInRowTQR(layout.diameter);
  if (layout.thickness == 0) layout.thickness = task.settings.minPlateThickness;
  return layout;
}

bool IBolt::Fits(const DowelLayout& layout) const {
  const DowelLayout least = WithLeastValues(layout);
  return least.GetRowLength() <= std::min(GetAvailableInRowLength(least), LongestPlate) + tolerance &&
         least.GetRowSpread() <= LongestPlate;
}

int IBolt::GetMaxRows(DowelLayout layout) const {
  for (layout.rows = 1; layout.rows <= MostRows && Fits(layout);) ++layout.rows;
  return layout.rows - 1;
}

int IBolt::GetMaxBoltsPerRow(DowelLayout layout) const {
  for (layout.perRow = 1; layout.perRow <= MostPerRow && Fits(layout);) ++layout.perRow;
  return layout.perRow - 1;
}

// Returns the largest spacing that fits; 0 if not even the least spacing does. The calculation has no tolerance, so
// that the spacing still fits if the user types the rounded value that is shown.
float IBolt::GetLargestThatFits(DowelLayout layout, float DowelLayout::*spacing, float least) const {
  layout = WithLeastValues(layout);
  layout.*spacing = least;
  if (!Fits(layout)) return 0;
  for (float low = least, high = LongestPlate;;) {
    if (high - low < 0.002f) return low;
    layout.*spacing = (low + high) / 2;
    (layout.GetRowLength() <= GetAvailableInRowLength(layout) ? low : high) = layout.*spacing;
  }
}

float IBolt::GetMaxRowSpacing(DowelLayout layout) const {
  layout.rows = std::max(layout.rows, 2);
  return GetLargestThatFits(layout, &DowelLayout::rowSpacing, GetMinimumRowSpacing(task, layout.diameter));
}

float IBolt::GetMaxSpacingInRow(DowelLayout layout) const {
  layout.perRow = std::max(layout.perRow, 2);
  return GetLargestThatFits(layout, &DowelLayout::spacing, GetMinSpacingInRowTQR(layout.diameter));
}

// Returns the level of the layout search (see LayoutSearch.h) that tries 1, 2, 3 and more rows. It also sets the
// distance between rows if the user left it open. The distance is rounded up to the displayed step, since the
// holes are drilled by the displayed values.
IBolt::Level IBolt::Rows() const {
  return CountUp(&DowelLayout::rows, MostRows, [this](DowelLayout& trial) {
    if (trial.rowSpacing == 0)
      trial.rowSpacing =
          task.settings.RoundUpSpacing(std::max(GetMinimumRowSpacing(task, trial.diameter), trial.leastSpacing));
    return Fits(trial);
  });
}

IBolt::Level IBolt::PerRow() const {
  return CountUp(&DowelLayout::perRow, MostPerRow, [this](const DowelLayout& trial) { return Fits(trial); });
}

IBolt::Level IBolt::Spacings(int steps) const {
  return [this, steps](DowelLayout& trial, int index) {
    const bool isSettled = trial.spacing != 0 || trial.perRow == 1;
    if (index > (isSettled ? 0 : steps)) return SearchStep::End;
    if (isSettled) return Fits(trial) ? SearchStep::Try : SearchStep::End;
    const float spacing = std::lerp(GetMinSpacingInRowTQR(trial.diameter), GetFullSpacingInRow(trial.diameter),
                                    static_cast<float>(index) / static_cast<float>(steps));
    // The least spacing that leaves room for washers was tried with index 0, so smaller ones would only repeat it.
    if (index > 0 && spacing <= trial.leastSpacing) return SearchStep::Skip;
    trial.spacing = task.settings.RoundUpSpacing(std::max(spacing, trial.leastSpacing));
    return Fits(trial) ? SearchStep::Try : SearchStep::End;
  };
}

IBolt::Level IBolt::RoomForWashers() const {
  return [this](DowelLayout& trial, int index) {
    if (index > 1) return SearchStep::End;
    if (index == 1) return SearchStep::Try;
    trial.leastSpacing = GetLeastWasher(trial.diameter);
    return trial.leastSpacing > 0 ? SearchStep::Try : SearchStep::Skip;
  };
}

FastenerPull IBolt::GetEvenPull(int fasteners) const {
  const float load = IsNil(task.withdrawalLoad) ? 0 : task.withdrawalLoad / static_cast<float>(fasteners * task.groups);
  return {.count = fasteners, .all = load};
}

// True if even the strongest layout resists less than half of the load. The search then tries only full rows, since no
// layout can pass. The limit is half of the load, and not all of it, to be sure that no layout that suffices is
// skipped. For the same reason, all fasteners of a row are assumed to share the pull-out load, which is the most
// favourable case.
bool IBolt::IsHopeless(const DowelLayout& strongest) const {
  const FastenerPull all = GetEvenPull(strongest.perRow);
  return Fits(strongest) && (GetRatio(ComputeResistance(strongest, all)) > 2 || GetSteelRatio(strongest, all) > 2);
}

IBolt::Level IBolt::FullRowsWhereHopeless() const {
  return [this](DowelLayout& trial, int index) {
    if (index > 0) return SearchStep::End;
    DowelLayout full = trial;
    if (full.perRow == 0) {
      const float spacings = (GetAvailableInRowLength(WithLeastValues(full)) + tolerance) / full.spacing;
      full.perRow = static_cast<int>(std::clamp<float>(spacings + 1, 1, MostPerRow));
    }
    if (task.isLagScrew && full.screwLength == 0) full.screwLength = GetLongestLagLength(full, task.member.breadth);
    if (task.isLagScrew && !DoesLagScrewFit(full, task.member.breadth)) return SearchStep::End;
    if (IsHopeless(full)) trial = full;
    return SearchStep::Try;
  };
}

int IBolt::GetStartSizeIndex() const {
  const std::span<const StockSize> sizes = GetDowelDiameters(task.isLagScrew);
  const auto named = [&](std::string_view name) { return std::ranges::find(sizes, name, &StockSize::name); };
  // The size in the profile may have a unit: "5/8 in".
  const auto found = named(std::string_view(task.firstSize).substr(0, task.firstSize.find_first_of(" \"")));
  return static_cast<int>((found != sizes.end() ? found : named("3/4")) - sizes.begin());
}

std::vector<float> IBolt::GetThicknesses(const DowelLayout& seed) const {
  std::vector<float> stock = GetPlateThicknesses(task.settings);
  if (seed.thickness == 0) return stock;
  if (stock.empty() || seed.thickness > stock.back() + tolerance) return {};
  return {seed.thickness};
}

std::vector<float> IBolt::GetDiameters(const DowelLayout& seed, bool smallerSizesToo) const {
  std::vector<float> diameters;
  for (const StockSize& stock : GetDowelDiameters(task.isLagScrew))
    if (seed.diameter != 0 || stock.size <= LargestSearched) diameters.push_back(stock.size);
  if (seed.diameter == 0) {
    // The profile may name a size beyond those that are searched.
    const int first = std::min(GetStartSizeIndex(), static_cast<int>(std::ssize(diameters)) - 1);
    std::ranges::rotate(diameters, diameters.begin() + first);
    if (!smallerSizesToo) diameters.resize(diameters.size() - first);
  }
  const auto isTooClose = [&](float given, float least) {
    return given != 0 && given < least - std::max(tolerance, HalfMillimetre);
  };
  std::erase_if(diameters, [&](float D) {
    return (seed.diameter != 0 && std::abs(seed.diameter - D) > SameDiameter) ||
           isTooClose(seed.rowSpacing, GetMinimumRowSpacing(task, D)) ||
           isTooClose(seed.spacing, GetMinSpacingInRowTQR(D));
  });
  return diameters;
}

DowelResistance IBolt::ComputeResistance(const DowelLayout& layout, const FastenerPull& pull) const {
  if (known_.diameter != layout.diameter || known_.thickness != layout.thickness ||
      known_.screwLength != layout.screwLength)
    known_ = {layout.diameter, layout.thickness, layout.screwLength, ComputeYieldLimit(task, layout),
              task.HasWithdrawal() ? ComputeWithdrawalDesignValue(task, layout) : 0};
  DowelResistance resistance;
  resistance.yield = known_.yield;
  resistance.lateral = ComputeLateralDesignValue(task, layout, known_.yield.Z, GetGroupLength(layout));
  if (task.HasWithdrawal()) AddWithdrawal(layout, pull, resistance);
  ComputeMemberResistance(layout, resistance);
  return resistance;
}

// Checks the screws under gravity and pull-out load together, and then under gravity alone. Screws resist less
// under loads that last long, and gravity lasts longer than most pull-out loads. So gravity alone may be
// worse. The worse of the two results counts.
void IBolt::AddWithdrawal(const DowelLayout& layout, const FastenerPull& pull, DowelResistance& resistance) const {
  const float screws = static_cast<float>(pull.count * task.groups);
  const auto judge = [&](float load, float durationFactor) {
    DowelResistance judged = resistance;
    judged.withdrawalLoad = load * screws;
    judged.withdrawal = known_.withdrawal * durationFactor * screws;
    judged.combined = CheckCombinedLoad(layout, pull.count, judged);
    return judged;
  };
  const DowelResistance withAll = judge(pull.all, GetLoadDurationFactorByCode(task.withdrawalDuration));
  if (pull.gravity > 0 && !IsNil(task.withdrawalLoad)) {
    DowelResistance gravityAlone = judge(pull.gravity, GetLoadDurationFactorByCode(task.member.duration));
    gravityAlone.combined->withoutPullout = true;
    const auto getRatio = [](const CombinedCheck& check) { return check.load / check.resistance; };
    resistance = getRatio(*gravityAlone.combined) > getRatio(*withAll.combined) ? gravityAlone : withAll;
  } else {
    resistance = withAll;
  }
}

CombinedCheck IBolt::CheckCombinedLoad(const DowelLayout& layout, int pulled, const DowelResistance& r) const {
  const float share = static_cast<float>(pulled) / static_cast<float>(layout.GetCount()), lateral = share * task.load;
  const float angle = std::atan2(r.withdrawalLoad, lateral);
  const float resistance = pulled > 0 ? HankinsonStrength(share * r.lateral.capacity, *r.withdrawal, angle) : 0;
  return {pulled, std::hypot(lateral, r.withdrawalLoad), resistance, angle};
}

float IBolt::GetRatio(const DowelResistance& r) const {
  const auto ratio = [](float load, std::optional<float> resistance) {
    if (!resistance) return 0.0f;
    return *resistance > 0 ? std::abs(load) / *resistance : std::numeric_limits<float>::infinity();
  };
  return std::max({ratio(task.load, r.lateral.capacity), ratio(r.withdrawalLoad, r.withdrawal),
                   r.combined ? ratio(r.combined->load, r.combined->resistance) : 0, ratio(task.load, r.netTension),
                   ratio(task.load, r.rowTearOut), ratio(task.load, r.groupTearOut)});
}

float IBolt::GetSteelRatio(const DowelLayout& layout, const FastenerPull& pull) const {
  const float planes = static_cast<float>(task.shearPlanes);
  const float grip = task.member.breadth + planes * layout.thickness;
  const float shear = std::abs(task.load) / (static_cast<float>(layout.GetCount() * task.groups) * planes);
  return GetFastenerResistance(layout.diameter, task.isLagScrew, grip, shear, task.settings)
      .GetRatio(shear, pull.GetGreatest());
}

float IBolt::GetRequiredDepth() const {
  return GetRequiredEffectiveDepth(task.member, task.GetPerpendicularLoad());
}

MemberShearCheck IBolt::MakeShearCheck(float effectiveDepth, DepthCase depthCase) const {
  return CheckShearAtConnection(task.member, task.GetPerpendicularLoad(), effectiveDepth, depthCase);
}

float IBolt::GetMemberShearRatio(const DowelLayout& layout) const {
  if (task.form.checksBothMembers) return 0;
  const std::optional<MemberShearCheck> shear = CheckMemberShear(layout);
  if (!shear || shear->Passes() || shear->depthCase == DepthCase::Unreachable) return 0;
  return shear->requiredDepth / std::max(shear->effectiveDepth, 1.0f);
}

DowelSelection IBolt::SelectFasteners(const DowelLayout& given, bool smallerSizesToo) const {
  const DowelLayout seed = WithoutIdleSpacings(given);
  std::vector<Level> levels = GetSearchOrder();
  levels.insert(levels.begin(), {EachOf(&DowelLayout::thickness, GetThicknesses(seed)),
                                 EachOf(&DowelLayout::diameter, GetDiameters(seed, smallerSizesToo))});
  if (task.leastPulled > 0)
    levels.emplace_back([this](DowelLayout& trial, int index) {
      return index == 0 && GetPull(trial).count >= task.leastPulled ? SearchStep::Try : SearchStep::End;
    });
  SearchOutcome<DowelLayout> outcome;
  // A layout whose wood resists the load has a ratio below 2, even if the steel of its fasteners is much
  // too weak. One whose wood is too weak has a ratio above 2. So if no layout suffices, the search
  // prefers one that only fails in the steel.
  const auto getRatio = [&](const DowelLayout& trial) {
    const float wood = std::max(GetRatio(ComputeResistance(trial)), GetMemberShearRatio(trial));
    if (wood > 1) return 1 + wood;
    const float steel = GetSteelRatio(trial);
    return steel > 1 ? 2 - 1 / steel : wood;
  };
  SearchLayouts(levels, seed, getRatio, outcome);

  DowelSelection selection;
  if (!outcome.layout) {
    selection.refusal = outcome.anythingTried ? Refuse(Headline::InternalError, DowelText::NothingResists)
                                              : Refuse(Headline::InvalidGeometry, DowelText::SelectionNotValid);
    return selection;
  }
  selection.layout = WithoutIdleSpacings(*outcome.layout);
  selection.resistance = ComputeResistance(selection.layout);
  selection.shear = CheckMemberShear(selection.layout);
  const bool judgesShear = selection.shear && !task.form.checksBothMembers;
  selection.adequate = GetRatio(selection.resistance) <= 1 && (!judgesShear || selection.shear->Passes());
  selection.steelHolds = GetSteelRatio(selection.layout) <= 1;
  return selection;
}
