#include "connection/module/dowels/LateralValue.h"

#include <algorithm>

#include "common/connections/DowelDesign.h"
#include "common/connections/DowelGroups.h"
#include "common/units/UnitConversion.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/GroupAction.h"
#include "connection/module/dowels/LagScrew.h"
#include "platform/core/Profile.h"

namespace {

// In psi: strength of bolts when they yield in bending, and bearing strengths of steel and concrete at a bolt.
constexpr float BoltBendingYield = 45000, SteelBearingStrength = 87000, ConcreteBearingStrength = 7500;

// Returns the bearing strength of a steel plate at a bolt, in psi. That of ASTM A36 steel is 1.5 times its tensile
// strength Fu, and weaker steels have the same ratio. Stronger steels count as A36, which is on the safe side.
float GetSteelBearingStrength(float Fu) {
  return std::min(SteelBearingStrength, MegapascalsToPsi(1.5f * Fu));
}

float GetDowelBearingStrength(float D, float G, float angle) {
  return HankinsonStrength(DowelBearingParallel(G), DowelBearingPerpendicular(D, G), angle);
}

// Returns the angle of load to grain in the side member. In an angled joint, a load at an angle to the grain of the
// main member acts along the side member. In other joints the members are at right angles, so the two angles of the
// load add up to 90 degrees.
float GetSideMemberAngle(const DowelTask& task) {
  if (!task.IsBothDirections()) return task.angle;
  return task.form.angled ? 0 : RightAngle - task.angle;
}

// Returns the factor K theta for the yield limits. It increases with the angle between load and grain. If the side
// member is of wood too, the member with the greater angle counts.
float GetAngleFactor(const DowelTask& task) {
  const float degrees = task.angle / RightAngle * 90;
  const bool sideCounts = task.form.ChecksWoodSideMember() && !task.IsParallelOnly();
  return GetKTheta(sideCounts ? std::max(degrees, task.form.memberAngle - degrees) : degrees);
}

struct BearingLengths {
  float main, side;  // bearing lengths in inches
};

BearingLengths GetBearingLengths(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  const float breadth = task.member.breadth;
  if (form.concreteEmbedment > 0) return {form.concreteEmbedment / Inch, breadth / Inch};
  if (form.woodSideMember) return {breadth / Inch, form.woodSideMember->breadth / Inch};
  return {(task.isLagScrew ? GetLagPenetration(layout) : breadth) / Inch, layout.thickness / Inch};
}

TQRDowel DescribeDowel(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  const float D = layout.diameter / Inch;
  const BearingLengths lengths = GetBearingLengths(task, layout);
  TQRDowel dowel{.diameter = task.isLagScrew ? GetDowelDimensions(layout.diameter).rootDiameter / Inch : D,
                 .bendingYield = task.isLagScrew ? GetLagBendingYield(layout.diameter) : BoltBendingYield,
                 .mainStrength = GetDowelBearingStrength(D, task.member.G, task.angle),
                 .sideStrength = GetSteelBearingStrength(task.plateSteelFu),
                 .mainBearing = lengths.main,
                 .sideBearing = lengths.side,
                 .angleFactor = GetAngleFactor(task),
                 .doubleShear = task.shearPlanes == 2,
                 .isRootDiameter = task.isLagScrew};
  if (form.concreteEmbedment > 0) {
    dowel.sideStrength = dowel.mainStrength;
    dowel.mainStrength =
        static_cast<float>(task.settings.profile->GetNumber("Concrete", "Fe", ConcreteBearingStrength));
  } else if (form.woodSideMember) {
    dowel.sideStrength = GetDowelBearingStrength(D, form.woodSideMember->G, GetSideMemberAngle(task));
  }
  if (form.checksBothMembers && form.centrePlate) {
    std::swap(dowel.mainBearing, dowel.sideBearing);
    if (!form.woodSideMember) std::swap(dowel.mainStrength, dowel.sideStrength);
  }
  return dowel;
}

// Returns the width of the wood within the group, which counts for the group action factor under a load perpendicular
// to grain (TQR 11.3.6.3).
float GetGroupWidth(const DowelTask& task, const DowelLayout& layout) {
  const float length = std::min(GetBearingLengths(task, layout).main * Inch, task.member.breadth);
  return layout.rows == 1 ? GetMinimumRowSpacing(task, layout.diameter, length) : layout.GetRowSpread();
}

// Returns the group action factor for a strip of wood of this width (mm).
float GetFactorForWidth(const DowelTask& task, const DowelLayout& layout, float plateWidth, float woodWidth) {
  const DowelJointForm& form = task.form;
  const IMember* wood = form.woodSideMember;
  const BearingLengths lengths = GetBearingLengths(task, layout);
  const bool woodIsPair = form.threeMember && form.centrePlate;
  const int sideMembers = woodIsPair ? 1 : form.threeMember ? 2 : task.shearPlanes;
  const float Am = lengths.main * woodWidth / Inch * (woodIsPair ? 2 : 1);
  const float As = lengths.side * (wood ? wood->depth : plateWidth) / Inch * static_cast<float>(sideMembers);
  return GetGroupActionFactor({.count = layout.perRow,
                               .spacing = layout.spacing / Inch,
                               .mainStiffness = MegapascalsToPsi(task.member.E) * Am,
                               .sideStiffness = (wood ? MegapascalsToPsi(wood->E) : SteelModulusPsi) * As,
                               .slipModulus = GetDowelSlipModulus(layout.diameter / Inch, wood != nullptr)});
}

float GetDowelGroupAction(const DowelTask& task, const DowelLayout& layout, float plateWidth) {
  if (layout.perRow == 1 || task.form.concreteEmbedment > 0) return 1;
  const auto factor = [&](float woodWidth) { return GetFactorForWidth(task, layout, plateWidth, woodWidth); };
  if (task.IsParallelOnly()) return factor(task.member.depth);
  const float ofGroup = factor(GetGroupWidth(task, layout));
  return IsNearerToGrain(task.angle) ? std::min(ofGroup, factor(task.member.depth)) : ofGroup;
}

float GetWetServiceFactor(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  const bool rowsAlongGrain = task.IsParallelOnly() != (form.checksBothMembers && form.reversesRows);
  // The number of rows decides about the wet service factor, since plates restrain the wood between the rows when it
  // shrinks. On a slope, the plates of one hanger are welded together, and their rows never lie in one line along
  // the grain: so the rows of all plates count.
  const int rows = layout.rows * (task.IsBothDirections() ? task.groups : 1);
  const auto of = [&](const IMember& member) {
    return ServiceConditionFactor(member.serviceCode, layout.diameter / Inch, rows, layout.perRow, rowsAlongGrain);
  };
  return form.ChecksWoodSideMember() ? std::min(of(task.member), of(*form.woodSideMember)) : of(task.member);
}

}  // namespace

YieldLimits ComputeYieldLimit(const DowelTask& task, const DowelLayout& layout) {
  const std::array<float, 6> pounds = GetYieldLimits(DescribeDowel(task, layout));
  YieldLimits limits{.Z = PoundsToKilonewtons(std::ranges::min(pounds))};
  std::ranges::transform(pounds, limits.modes.begin(),
                         [](float value) { return value == NoMode ? 0 : PoundsToKilonewtons(value); });
  return limits;
}

LateralValue ComputeLateralDesignValue(const DowelTask& task, const DowelLayout& layout, float Z, float plateWidth) {
  LateralValue v{.CD = GetLoadDurationFactorByCode(task.member.duration),
                 .CM = GetWetServiceFactor(task, layout),
                 .Ct = task.member.GetTemperatureFactor(MemberProperty::Compression),
                 .Cg = GetDowelGroupAction(task, layout, plateWidth),
                 .Cdelta = GetGeometryFactor(task, layout),
                 .Cft = task.member.GetTreatmentFactor()};
  v.capacity = Z * v.CD * v.CM * v.Ct * v.Cg * v.Cdelta * v.Cft * static_cast<float>(layout.GetCount() * task.groups);
  return v;
}
