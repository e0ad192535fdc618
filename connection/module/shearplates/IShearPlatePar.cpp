#include "connection/module/shearplates/IShearPlatePar.h"

#include <algorithm>

#include "connection/module/shearplates/WoodAtShearPlates.h"

bool IShearPlatePar::HasRoom(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  const float steel = GetShearPlateEdgeDistance(size), wood = GetShearPlateMinEdgeDistance(size);
  const float end = std::max(layout.endDistance, GetShearPlateMinEndDistance(size, use_.endInTension));
  const float along = std::min(room_.length - steel, room_.endToPlateEnd - end) - steel;
  const float across = task.member.depth - std::max({wood, layout.edgeDistance, room_.loadedOffset + steel}) -
                       std::max(wood, room_.unloadedOffset + steel);
  return layout.GetRowLength() <= along + tolerance && layout.GetRowSpread() <= across + tolerance &&
         IsNetSectionAdequate(task, size, layout.rows);
}

std::vector<IShearPlate::Level> IShearPlatePar::GetSearchOrder() const {
  const Level endDistances = [this](ShearPlateLayout& trial, int index) {
    constexpr int Steps = 8;
    if (!use_.endInTension) return index == 0 ? SearchStep::Try : SearchStep::End;
    const float least = GetShearPlateMinEndDistance(trial.GetSize(), true);
    return StepThrough(trial, &ShearPlateLayout::endDistance, index, Steps,
                       {least, GetShearPlateFullEndDistance(trial.GetSize(), true)}, least);
  };
  const Level spacings = [this](ShearPlateLayout& trial, int index) {
    return StepSpacingInRow(trial, index,
                            {GetShearPlateMinSpacing(trial.GetSize()), GetOptimalSpacingInRow(trial.GetSize())});
  };
  const Level rowSpacing = [this](ShearPlateLayout& trial, int index) {
    const float full = GetOptimalRowSpacing(trial.GetSize());
    return StepRowSpacing(trial, index, {full, full});
  };
  return {endDistances, spacings, rowSpacing};
}

ShearPlateResistance IShearPlatePar::ComputeResistance(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  const float edge = GetEdgeFactor(layout, (task.member.depth - layout.GetRowSpread()) / 2, WoodEdge::AlongLoad);
  const float end = use_.endInTension ? GetShearPlateEndFactor(size, layout.endDistance, tolerance) : 1;
  ShearPlateResistance r = GetFactors(layout, std::min(edge, end));
  r.Cst = GetShearPlateSpeciesFactor(size, task.member);
  AddUpRows(layout, LookupShearPlateValue(size, task.member, task.faces).P * r.Cst, task.member.depth, r);
  r.parallel = r.capacity;
  if (!use_.endInTension) return r;
  r.netTension = GetShearPlateNetTension(task, layout);
  r.rowTearOut = GetShearPlateRowsShearOut(task, layout);
  if (layout.rows > 1) r.groupTearOut = GetShearPlateGroupShearOut(task, layout);
  return r;
}
