#include "connection/module/dowels/WoodAtFasteners.h"

#include <algorithm>

#include "connection/module/dowels/DowelDistances.h"

namespace {

constexpr float NewtonsPerKilonewton = 1000;

float GetServiceFactors(const IMember& member, MemberProperty property) {
  return GetLoadDurationFactorByCode(member.duration) * member.GetPropertyWetServiceFactor(property) *
         member.GetTemperatureFactor(property) * member.GetTreatmentFactor();
}

// Returns the thickness of the wood that resists the load: that of the member, or of two equal
// members if a steel plate lies between them.
float GetThickness(const DowelTask& task) {
  return task.member.breadth * (task.form.threeMember && task.form.centrePlate ? 2 : 1);
}

float GetRowTearOut(const DowelTask& task, const DowelLayout& layout) {
  const float critical = layout.perRow > 1 ? std::min(layout.endDistance, layout.spacing) : layout.endDistance;
  return static_cast<float>(layout.perRow) * GetAdjustedShear(task.member) * GetThickness(task) * critical /
         NewtonsPerKilonewton;
}

}  // namespace

float GetAdjustedTension(const IMember& member) {
  return member.Ft * member.sizeFactor * GetServiceFactors(member, MemberProperty::Tension);
}

float GetAdjustedShear(const IMember& member) {
  return member.Fv * (member.IsGlulam() ? 0.8f : 1) * member.shearMultiplier * member.GetShearReductionFactor() *
         GetServiceFactors(member, MemberProperty::Shear);
}

float GetNetSectionTension(const DowelTask& task, const DowelLayout& layout) {
  const IMember& wood = task.member;
  const float pierced = task.form.holesAcrossThickness && !task.isLagScrew ? wood.breadth : wood.depth;
  if (layout.rows > GetMaxHolesInSection(task, layout.diameter, pierced)) return 0;
  const float netShare = 1 - static_cast<float>(layout.rows) * GetHoleDiameter(layout.diameter) / pierced;
  return GetAdjustedTension(wood) * std::max(0.0f, netShare) * wood.depth * GetThickness(task) / NewtonsPerKilonewton;
}

float GetTotalRowTearOut(const DowelTask& task, const DowelLayout& layout) {
  return static_cast<float>(layout.rows) * GetRowTearOut(task, layout);
}

float GetGroupTearOut(const DowelTask& task, const DowelLayout& layout) {
  const float netWidth = GetRowSpan(layout.rows, layout.rowSpacing - GetHoleDiameter(layout.diameter));
  return GetAdjustedTension(task.member) * netWidth * GetThickness(task) / NewtonsPerKilonewton +
         GetRowTearOut(task, layout);
}

// Returns the share of the section that the holes of one row remove. All holes count as wide as those of bolts. The
// lead holes of lag screws are narrower (TQR 12.1.4.2), but they weaken the section on one side only, which costs more
// strength. The two effects are assumed to cancel out.
float GetShareOfHoles(const DowelTask& task, const DowelLayout& layout) {
  const IMember& wood = task.member;
  const float length = task.isLagScrew ? layout.screwLength - layout.thickness : wood.breadth;
  return static_cast<float>(layout.perRow) * GetHoleDiameter(layout.diameter) / wood.depth * length / wood.breadth;
}

float GetBendingLost(const HoleRow& holes, float highest) {
  const float each = holes.section / static_cast<float>(holes.count);
  // Area and moments of the section. They begin with those of a section without holes, with a width and depth of
  // 1. The moments are about its lower edge.
  float area = 1, firstMoment = 0.5f, secondMoment = 1.0f / 3;
  for (int n = 0; n < holes.count; ++n) {
    const float height = highest - static_cast<float>(n) * holes.spacing;
    area -= each;
    firstMoment -= each * height;
    secondMoment -= each * height * height;
  }
  const float axis = firstMoment / area;
  return 1 - 6 * (secondMoment - firstMoment * axis) / std::max(axis, 1 - axis);
}

int GetMaxHolesInSection(const DowelTask& task, float D, float memberDepth) {
  const float holes = task.settings.materialRemoved * memberDepth / GetHoleDiameter(D) + ModuleTolerance;
  return static_cast<int>(std::clamp(holes, 0.0f, 1e6f));
}

float GetMemberShearAtConnectionUS(const IMember& member, float effectiveDepth, bool nearEnd) {
  const float share = nearEnd ? effectiveDepth / member.depth : 1;
  return GetAdjustedShear(member) * 0.6667f * member.breadth * effectiveDepth * share * share / NewtonsPerKilonewton;
}

float GetMemberShearUS(const IMember& member) {
  return member.Fv * member.shearMultiplier * GetServiceFactors(member, MemberProperty::Shear) * 2 / 3 *
         member.breadth * member.depth / NewtonsPerKilonewton;
}
