#include "connection/module/dowels/DowelDistances.h"

#include <algorithm>

#include "common/connections/DowelDesign.h"
#include "common/units/Numerics.h"

namespace {

constexpr float LeastSpacingInSteel = 8 / 3.0f;  // AISC 360 J3.3, in diameters of the bolt

float ByDirection(const DowelTask& task, float parallel, float perpendicular) {
  if (task.IsParallelOnly()) return parallel;
  return task.IsPerpendicularOnly() ? perpendicular : std::max(parallel, perpendicular);
}

// Returns the end distance for full strength if the load pulls towards the end, in diameters (TQR table 12.5.1A).
// Hardwoods with a specific gravity below 0.56 count as softwoods, which need a greater distance. That is on the safe
// side.
int GetTensionEndMultiple(const IMember& member) {
  constexpr float LightestHardwood = 0.56f;
  return member.isHardwood && member.G >= LightestHardwood ? 5 : 7;
}

float GetEndDistanceFactor(const DowelTask& task, float distance, float D, LoadedEnd end, bool ofSideMember = false) {
  if (end == LoadedEnd::None || distance <= 0) return 1;
  const auto factor = [&](int full) {
    return std::clamp(distance / (static_cast<float>(full) * D), task.isLagScrew ? 0 : 0.5f, 1.0f);
  };
  const DowelJointForm& form = task.form;
  int tension = GetTensionEndMultiple(task.member);
  if (form.ChecksWoodSideMember()) tension = std::max(tension, GetTensionEndMultiple(*form.woodSideMember));
  const float parallel = factor(end == LoadedEnd::Tension ? tension : 4);

  if (task.IsParallelOnly()) return parallel;
  if (task.IsPerpendicularOnly()) return form.checksBothMembers ? factor(4) : 1;
  if (!form.ChecksWoodSideMember()) return 1;
  return ofSideMember ? parallel : std::min(parallel, factor(4));
}

float GetEndFactorOfMembers(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  LoadedEnd main = task.endInTension ? LoadedEnd::Tension : LoadedEnd::None, side = LoadedEnd::None;
  if (form.checksBothMembers && form.twoLoadedEnds) {
    main = side = task.endInTension ? LoadedEnd::Tension : LoadedEnd::Compression;
  } else if (form.checksBothMembers && (form.angled || !form.spacingOnly)) {
    main = form.mainEnd;
    side = form.sideEnd;
  }
  const float factor = GetEndDistanceFactor(task, layout.endDistance, layout.diameter, main);
  if (!form.woodSideMember) return factor;
  return std::min(factor, GetEndDistanceFactor(task, form.sideEndDistance, layout.diameter, side, !form.twoLoadedEnds));
}

float GetSpacingFactor(const DowelTask& task, const DowelLayout& layout) {
  if (task.IsPerpendicularOnly()) return 1;
  const DowelJointForm& form = task.form;
  const float full = GetFullSpacingInRow(layout.diameter);
  const auto share = [](int count, float spacing, float required) {
    return count > 1 ? std::min(1.0f, spacing / required) : 1;
  };
  const float inRow = share(layout.perRow, layout.spacing, full);
  if (!form.checksBothMembers || form.twoLoadedEnds) return inRow;
  if (form.angled) {
    const float sine = std::sin(DegreesToRadians(form.memberAngle));
    const float fullAcross = std::max(GetMinSpacingInRowTQR(layout.diameter), full * sine);
    return std::min({share(layout.perRow, layout.spacing * sine, fullAcross),
                     share(layout.rows, layout.rowSpacing / sine, full), form.woodSideMember ? inRow : 1});
  }
  const bool rowsAlongSideGrain = !form.spacingOnly && form.woodSideMember && form.sideMemberOffset;
  return rowsAlongSideGrain ? std::min(inRow, share(layout.rows, layout.rowSpacing, full)) : inRow;
}

constexpr DowelDimensions InInches(float D, float edge, float wrench, float head, float headHeight, float root,
                                   float tipMillimetres) {
  return {D * Inch, edge * Inch, wrench * Inch, head * Inch, headHeight * Inch, root * Inch, tipMillimetres};
}

// Dimensions of bolts and lag screws. All are in inches, except the last column: the length of a lag screw's tip in mm.
// Some diameters exist only for lag screws: they have the edge distance in steel of the next larger bolt. Above 1 inch,
// the edge distances are those of AISC. A smaller edge distance would make the steel plates narrower.
constexpr DowelDimensions Dimensions[] = {
    InInches(0.25f, 0.4375f, 1.25f, 0.4375f, 0.1719f, 0.173f, 3.97f),
    InInches(0.3125f, 0.625f, 1.25f, 0.5f, 0.2188f, 0.227f, 4.76f),
    InInches(0.375f, 0.625f, 1.25f, 0.5625f, 0.25f, 0.265f, 5.56f),
    InInches(0.4375f, 0.75f, 1.25f, 0.625f, 0.2969f, 0.328f, 7.15f),
    InInches(0.5f, 0.75f, 1.25f, 0.75f, 0.3438f, 0.371f, 7.94f),
    InInches(0.625f, 0.875f, 1.25f, 0.9375f, 0.4219f, 0.471f, 10.32f),
    InInches(0.75f, 1.0f, 1.375f, 1.125f, 0.5f, 0.579f, 12.7f),
    InInches(0.875f, 1.125f, 1.4375f, 1.3125f, 0.5781f, 0.683f, 15.1f),
    InInches(1.0f, 1.25f, 1.5635f, 1.5f, 0.6719f, 0.780f, 17.47f),
    InInches(1.125f, 1.5f, 1.6875f, 1.6875f, 0.75f, 0.887f, 19.85f),
    InInches(1.25f, 1.625f, 1.75f, 1.875f, 0.8438f, 1.012f, 22.23f),
};

}  // namespace

float GetMinimumRowSpacing(const DowelTask& task, float D, float bearingLength) {
  return ByDirection(task, (task.form.checksBothMembers ? 1.5f : 2) * D, RowSpacingRule(D, bearingLength));
}
float GetMinimumRowSpacing(const DowelTask& task, float D) {
  const float inWood = GetMinimumRowSpacing(task, D, task.member.breadth);
  return task.form.checksBothMembers ? inWood : std::max(inWood, LeastSpacingInSteel * D);
}

float GetMinimumEndDistance(const DowelTask& task, float D) {
  const float inTension = static_cast<float>(GetTensionEndMultiple(task.member)) * D / 2;
  return ByDirection(task, task.endInTension ? inTension : 2 * D, 2 * D);
}

int GetFullEndDistanceMultiple(const DowelTask& task) {
  const DowelJointForm& form = task.form;
  const bool inCompression =
      form.checksBothMembers && !task.endInTension && (form.twoLoadedEnds || form.reversesRows || form.angled);
  return inCompression ? 4 : GetTensionEndMultiple(task.member);
}

float GetMinimumEdgeDistance(const DowelTask& task, float D, float rowSpacing, bool loadedEdge) {
  const bool isSlender = task.member.breadth / D > 6;
  const float parallel = std::max(1.5f * D, isSlender ? rowSpacing / 2 : 0);
  return ByDirection(task, parallel, EdgeDistanceRule(D, loadedEdge));
}

float GetGeometryFactor(const DowelTask& task, const DowelLayout& layout) {
  return std::min(GetSpacingFactor(task, layout), GetEndFactorOfMembers(task, layout));
}

std::span<const StockSize> GetDowelDiameters(bool lagScrews) {
  if (lagScrews) return LagScrewDiameters;
  return BoltDiameters;
}

const DowelDimensions& GetDowelDimensions(float D) {
  for (const DowelDimensions& row : Dimensions)
    if (D < row.diameter + 0.1f) return row;
  return Dimensions[std::size(Dimensions) - 1];
}

float GetSteelEdgeDistance(float D, float allowance) {
  const DowelDimensions& size = GetDowelDimensions(D);
  return std::max(size.steelEdge, size.wrenchClearance + allowance);
}
