#include "connection/module/shearplates/IShearPlate.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/GroupAction.h"
#include "connection/module/dowels/WoodAtFasteners.h"
#include "connection/module/plates/PlateSteel.h"
#include "connection/module/shearplates/ShearPlateTexts.h"
#include "connection/module/shearplates/WoodAtShearPlates.h"

namespace {

constexpr int SpacingSteps = 5;
constexpr float SameThickness = 0.05f;  // mm; a member may be too thin by this much

}  // namespace

IShearPlate::IShearPlate(const ShearPlateTask& task)
    : task(task),
      tolerance(task.settings.GetTolerance(JointQuantity::Spacing)),
      requiredDepth_(GetRequiredEffectiveDepth(task.member, task.GetPerpendicularLoad())),
      thinnestPlate_(GetPlateThicknesses(task.settings).front()),
      sine_(std::sin(task.angle)),
      cosine_(std::cos(task.angle)),
      fullSpacings_{GetShearPlateFullSpacings(GetShearPlateSize(SmallShearPlate), task.angle),
                    GetShearPlateFullSpacings(GetShearPlateSize(LargestShearPlate), task.angle)} {}

JointRefusal IShearPlate::CheckMember(float depthKeptFree) const {
  const auto refuse = [](int text) { return Refuse(Headline::InvalidMethod, text); };
  const IMember& member = task.member;
  const ShearPlateSize& smallest = GetShearPlateSize(SmallShearPlate);
  const float rounding = task.settings.GetTolerance(JointQuantity::Member);
  if (member.breadth < GetShearPlateMinThickness(smallest, 1) - rounding) return refuse(ShearPlateText::TooThin);
  if (member.isBuiltUp) return refuse(ShearPlateText::BuiltUp);
  if (!IsNetSectionAdequate(task, smallest, 1)) return refuse(ShearPlateText::OneTakesTooMuch);
  const float needed =
      std::max(2 * GetShearPlateMinEdgeDistance(smallest), 2 * GetShearPlateEdgeDistance(smallest) + depthKeptFree);
  if (member.depth < needed - rounding) return refuse(ShearPlateText::TooNarrow);
  return {};
}

ShearPlateLayout IShearPlate::WithLeastValues(ShearPlateLayout layout) const {
  const float least = GetShearPlateMinSpacing(layout.GetSize());
  layout.rows = std::max(layout.rows, 1);
  layout.total = std::max(layout.total, layout.rows);
  layout.rowSpacing = std::max(layout.rowSpacing, least);
  layout.spacing = std::max(layout.spacing, least);
  if (layout.thickness == 0) layout.thickness = thinnestPlate_;
  return layout;
}

bool IShearPlate::FitsInAnyRows(ShearPlateLayout layout) const {
  if (layout.total == 0) return Fits(layout);
  if (layout.rows != 0) return layout.IsArrangementAllowed() && Fits(layout);
  for (layout.rows = 1; layout.rows <= MostRows; ++layout.rows)
    if (FitsInAnyRows(layout)) return true;
  return false;
}

float IShearPlate::GetFullSpacing(const ShearPlateSize& size, float acrossRows, float alongRow) const {
  return InterpolateByAngle(fullSpacings_[size.isLarge], alongRow * cosine_ + acrossRows * sine_,
                            alongRow * sine_ - acrossRows * cosine_);
}

// Returns the least spacing factor of all neighbours: those in the same row, in the next row, and on
// the diagonal that is closer to the grain.
float IShearPlate::GetGroupSpacingFactor(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  const auto factor = [&](float acrossRows, float alongRow) {
    return GetShearPlateSpacingFactor(size, std::sqrt(acrossRows * acrossRows + alongRow * alongRow),
                                      GetFullSpacing(size, acrossRows, alongRow), tolerance);
  };
  const float shift = layout.GetShortRowShift();
  float least = layout.GetPerRow() > 1 ? factor(0, layout.spacing) : 1;
  if (layout.rows == 1) return least;
  least = std::min(least, factor(layout.rowSpacing, -shift));
  return layout.GetPerRow() > 1 ? std::min(least, factor(layout.rowSpacing, layout.spacing - shift)) : least;
}

float IShearPlate::GetEdgeFactor(const ShearPlateLayout& layout, float distance, WoodEdge edge) const {
  return GetShearPlateEdgeFactor(layout.GetSize(), distance, edge, tolerance);
}

ShearPlateResistance IShearPlate::GetFactors(const ShearPlateLayout& layout, float distanceFactor) const {
  const IMember& member = task.member;
  return {.CD = GetLoadDurationFactorByCode(member.duration),
          .CM = GetShearPlateWetServiceFactor(member),
          .Ct = member.GetTemperatureFactor(MemberProperty::Compression),
          .Cft = member.GetTreatmentFactor(),
          .Cdelta = std::min(distanceFactor, GetGroupSpacingFactor(layout))};
}

float IShearPlate::GetGroupWidth(const ShearPlateLayout& layout) const {
  return layout.rows == 1 ? GetOptimalRowSpacing(layout.GetSize()) : layout.GetRowSpread() + layout.GetSize().diameter;
}

IShearPlate::RowFactors IShearPlate::GetGroupActionFactors(const ShearPlateLayout& layout, float woodWidth) const {
  const float Am = task.member.breadth * woodWidth / (Inch * Inch);
  const float As = layout.thickness * layout.GetPlateWidth() * static_cast<float>(task.sideMembers) / (Inch * Inch);
  const auto factor = [&](int count) {
    return GetGroupActionFactor({.count = count,
                                 .spacing = layout.spacing / Inch,
                                 .mainStiffness = MegapascalsToPsi(task.member.E) * Am,
                                 .sideStiffness = SteelModulusPsi * As,
                                 .slipModulus = GetShearPlateSlipModulus(layout.GetSize().isLarge)});
  };
  return {factor(layout.GetPerRow()), layout.GetShortRowNumber() > 0 ? factor(layout.GetShortRowCount()) : 0};
}

float IShearPlate::SumOverRows(const ShearPlateLayout& layout, float inFullRow, float inShortRow) {
  const int inShortRows = layout.GetShortRowNumber() * layout.GetShortRowCount();
  return static_cast<float>(layout.total - inShortRows) * inFullRow + static_cast<float>(inShortRows) * inShortRow;
}

void IShearPlate::AddUpRows(const ShearPlateLayout& layout, float unitValue, float woodWidth,
                            ShearPlateResistance& r) const {
  const RowFactors Cg = GetGroupActionFactors(layout, woodWidth);
  const float unit = unitValue * r.GetFactorProduct(), limit = GetSteelLimit(layout.GetSize());
  r.Cg = Cg.full;
  r.metalGoverns = Cg.full * unit > limit;
  r.capacity = static_cast<float>(task.groups) *
               SumOverRows(layout, std::min(limit, Cg.full * unit), std::min(limit, Cg.shortRow * unit));
}

MemberShearCheck IShearPlate::MakeShearCheck(float effectiveDepth, DepthCase depthCase) const {
  return CheckShearAtConnection(task.member, task.GetPerpendicularLoad(), effectiveDepth, depthCase);
}

SearchStep IShearPlate::StepThrough(ShearPlateLayout& trial, float ShearPlateLayout::*field, int index, int steps,
                                    Span tried, float leastAllowed) const {
  const bool isGiven = trial.*field != 0;
  if (index > (isGiven || tried.most <= tried.least + ModuleTolerance ? 0 : steps)) return SearchStep::End;
  if (!isGiven) {
    const float value = std::lerp(tried.least, tried.most, static_cast<float>(index) / static_cast<float>(steps));
    const bool single = steps == 1;  // true: `tried` is one exact value, which isn't rounded
    trial.*field = single ? value : task.settings.RoundUpSpacing(value);
  }
  return trial.*field >= leastAllowed - tolerance && Fits(trial) ? SearchStep::Try : SearchStep::End;
}

SearchStep IShearPlate::StepSpacingInRow(ShearPlateLayout& trial, int index, Span tried) const {
  if (trial.GetPerRow() == 1) return index == 0 ? SearchStep::Try : SearchStep::End;
  return StepThrough(trial, &ShearPlateLayout::spacing, index, SpacingSteps, tried,
                     GetShearPlateMinSpacing(trial.GetSize()));
}

SearchStep IShearPlate::StepRowSpacing(ShearPlateLayout& trial, int index, Span tried) const {
  if (trial.rows == 1) return index == 0 ? SearchStep::Try : SearchStep::End;
  return StepThrough(trial, &ShearPlateLayout::rowSpacing, index, SpacingSteps, tried,
                     GetShearPlateMinSpacing(trial.GetSize()));
}

std::vector<int> IShearPlate::GetSizes(int given) const {
  std::vector<int> sizes;
  for (const ShearPlateSize& size : GetShearPlateSizes())
    if ((given == 0 || given == size.number) &&
        GetShearPlateMinThickness(size, task.faces) <= task.member.breadth + SameThickness)
      sizes.push_back(size.number);
  return sizes;
}

IShearPlate::Level IShearPlate::Rows() const {
  return [this](ShearPlateLayout& trial, int index) {
    const int most = std::min(trial.total, MostRows);
    if (index >= (trial.rows != 0 ? 1 : most)) return SearchStep::End;
    if (trial.rows == 0) trial.rows = TriesMostRowsFirst() ? most - index : index + 1;
    // Spacings that a layout doesn't use are 0.
    if (trial.rows == 1) trial.rowSpacing = 0;
    if (trial.GetPerRow() == 1) trial.spacing = 0;
    return FitsInAnyRows(trial) ? SearchStep::Try : SearchStep::Skip;
  };
}

float IShearPlate::GetRatio(const ShearPlateResistance& r) const {
  float least = r.capacity;
  for (const std::optional<float> other : {r.netTension, r.rowTearOut, r.groupTearOut})
    least = std::min(least, other.value_or(least));
  return least > 0 ? task.load / least : std::numeric_limits<float>::infinity();
}

ShearPlateSelection IShearPlate::SelectFasteners(const ShearPlateLayout& given) const {
  ShearPlateSelection selection;
  const std::vector<int> sizes = GetSizes(given.size);
  if (sizes.empty()) {
    selection.refusal = Refuse(Headline::FailedDesign, ShearPlateText::TooThinForSize);
    return selection;
  }
  ShearPlateLayout seed = given;
  if (seed.thickness == 0) seed.thickness = thinnestPlate_;
  std::vector<Level> levels = GetSearchOrder();
  // The search tries every total number of shear plates, even if a smaller total didn't fit. Whether a total fits
  // depends on the number of rows, which is chosen only after the total.
  levels.insert(levels.begin(),
                {EachOf(&ShearPlateLayout::size, sizes),
                 CountUp(&ShearPlateLayout::total, MostTotal, [](const ShearPlateLayout&) { return true; }), Rows()});
  SearchOutcome<ShearPlateLayout> outcome;
  // Returns a ratio up to 1 for a layout that suffices. The ratios of all others are shifted, so that the search
  // prefers layouts that only fail in the steel of their bolts. Next come layouts that fail in the shear of the girder,
  // and last those that exceed the resistance of the wood at the shear plates.
  const auto getRatio = [&](const ShearPlateLayout& trial) {
    const float wood = GetRatio(ComputeResistance(trial)), steel = GetSteelRatio(trial);
    if (wood > 1) return 2 + wood;
    if (const auto shear = CheckMemberShear(trial); shear && !shear->Passes())
      return 3 - shear->effectiveDepth / shear->requiredDepth;
    return steel > 1 ? 2 - 1 / steel : wood;
  };
  SearchLayouts(levels, seed, getRatio, outcome);
  if (!outcome.layout) {
    selection.refusal = outcome.anythingTried ? Refuse(Headline::InternalError, DowelText::NothingResists)
                                              : Refuse(Headline::InvalidGeometry, DowelText::SelectionNotValid);
    return selection;
  }
  selection.layout = *outcome.layout;
  selection.resistance = ComputeResistance(selection.layout);
  selection.shear = CheckMemberShear(selection.layout);
  selection.adequate = GetRatio(selection.resistance) <= 1 && (!selection.shear || selection.shear->Passes());
  selection.steelHolds = GetSteelRatio(selection.layout) <= 1;
  return selection;
}
