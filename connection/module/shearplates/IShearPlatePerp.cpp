#include "connection/module/shearplates/IShearPlatePerp.h"

#include <algorithm>

#include "connection/module/shearplates/WoodAtShearPlates.h"

IShearPlate::Span IShearPlatePerp::GetReach(const ShearPlateSize& size) const {
  const float steel = GetShearPlateEdgeDistance(size), wood = GetShearPlateMinEdgeDistance(size);
  return {std::max(wood, room_.loadedOffset + steel), task.member.depth - std::max(wood, room_.unloadedOffset + steel)};
}

// Returns how far from the loaded edge the last shear plate of a row should be. The member resists more shear if this
// distance is greater. It is as great as the shear requires, or as there is room for if that is less.
float IShearPlatePerp::GetMaxRowSpread(const ShearPlateSize& size) const {
  return std::min(GetRequiredDepth() - size.diameter / 2, GetReach(size).most);
}

float IShearPlatePerp::GetLengthForRows(const ShearPlateLayout& layout) const {
  const float steel = GetShearPlateEdgeDistance(layout.GetSize());
  const float end = std::max(layout.endDistance, GetShearPlateMinEndDistance(layout.GetSize(), false));
  return std::min(room_.length - steel, room_.endToPlateEnd - end) - steel;
}

bool IShearPlatePerp::HasRoom(const ShearPlateLayout& layout) const {
  const Span reach = GetReach(layout.GetSize());
  const float edge = std::max(layout.edgeDistance, reach.least);
  const float last = use_.bothEdgesLoaded ? std::min(reach.most, task.member.depth - edge) : reach.most;
  return edge + layout.GetRowLength() <= last + tolerance &&
         layout.GetRowSpread() <= GetLengthForRows(layout) + tolerance &&
         IsNetSectionAdequate(task, layout.GetSize(), layout.GetPerRow());
}

DepthCase IShearPlatePerp::ClassifyEffectiveDepth() const {
  const ShearPlateSize &small = GetShearPlateSize(SmallShearPlate), &large = GetShearPlateSize(LargestShearPlate);
  const float required = GetRequiredDepth();
  if (required <= GetReach(small).least + small.diameter / 2 + tolerance) return DepthCase::AnyPlace;
  if (required <= GetReach(large).most + large.diameter / 2) return DepthCase::AnySize;
  return required <= GetReach(small).most + small.diameter / 2 + tolerance ? DepthCase::SmallSizesOnly
                                                                           : DepthCase::Unreachable;
}

// Returns the range of spacings within a row that the search tries. If the user has given the edge distance,
// only the spacing can bring the last shear plate far enough from the loaded edge for the member's shear. So
// the range begins with a spacing that does.
IShearPlate::Span IShearPlatePerp::GetSpacingsToTry(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  float least = GetShearPlateMinSpacing(size);
  if (layout.edgeDistance != 0 && layout.GetPerRow() > 1)
    least = std::max(least, (GetMaxRowSpread(size) - layout.edgeDistance) / static_cast<float>(layout.GetPerRow() - 1));
  return {least, std::max(least, GetOptimalSpacingInRow(size))};
}

float IShearPlatePerp::PlaceGroup(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  const Span reach = GetReach(size);
  const float length = layout.GetRowLength(), most = reach.most - length;
  if (use_.bothEdgesLoaded) return std::min(most, (task.member.depth - length) / 2);
  return std::min(most, std::max({GetShearPlateFullEdgeDistance(size, WoodEdge::Loaded), GetMaxRowSpread(size) - length,
                                  use_.minLoadedEdge, reach.least}));
}

std::vector<IShearPlate::Level> IShearPlatePerp::GetSearchOrder() const {
  const Level spacings = [this](ShearPlateLayout& trial, int index) {
    return StepSpacingInRow(trial, index, GetSpacingsToTry(trial));
  };
  const Level edgeDistance = [this](ShearPlateLayout& trial, int index) {
    const float place = PlaceGroup(trial);
    return StepThrough(trial, &ShearPlateLayout::edgeDistance, index, 1, {place, place},
                       GetReach(trial.GetSize()).least);
  };
  const Level rowSpacing = [this](ShearPlateLayout& trial, int index) {
    const float full = GetOptimalRowSpacing(trial.GetSize());
    const SearchStep step = StepRowSpacing(trial, index, {full, full});
    if (trial.endDistance == 0) trial.endDistance = GetShearPlateFullEndDistance(trial.GetSize(), true);
    return step;
  };
  return {spacings, edgeDistance, rowSpacing};
}

ShearPlateResistance IShearPlatePerp::ComputeResistance(const ShearPlateLayout& layout) const {
  const float farEdge = task.member.depth - layout.edgeDistance - layout.GetRowLength();
  ShearPlateResistance r = GetFactors(
      layout, std::min(GetEdgeFactor(layout, layout.edgeDistance, WoodEdge::Loaded),
                       GetEdgeFactor(layout, farEdge, use_.bothEdgesLoaded ? WoodEdge::Loaded : WoodEdge::Unloaded)));
  AddUpRows(layout, LookupShearPlateValue(layout.GetSize(), task.member, task.faces).Q, GetGroupWidth(layout), r);
  r.perpendicular = r.capacity;
  return r;
}

std::optional<MemberShearCheck> IShearPlatePerp::CheckMemberShear(const ShearPlateLayout& layout) const {
  return MakeShearCheck(layout.edgeDistance + layout.GetRowLength() + layout.GetSize().diameter / 2,
                        ClassifyEffectiveDepth());
}
