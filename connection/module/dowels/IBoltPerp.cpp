#include "connection/module/dowels/IBoltPerp.h"

#include <algorithm>

#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/WoodAtFasteners.h"

// Returns the least distance from a fastener to the edge of the steel plate; 0 if the side member is of wood.
float IBoltPerp::GetSideDistance(float D) const {
  return task.form.woodSideMember ? 0 : GetSteelMinimumEdgeDistance(D);
}

float IBoltPerp::GetLoadedEdgeDistance(float D) const {
  return std::max(GetMinimumEdgeDistance(task, D, 0, true), GetSideDistance(D) + room.loadedOffset);
}

float IBoltPerp::GetUnloadedEdgeDistance(float D) const {
  return std::max(GetMinimumEdgeDistance(task, D, 0, room.bothEdgesLoaded), GetSideDistance(D) + room.unloadedOffset);
}

float IBoltPerp::GetAvailableInRowLength(const DowelLayout& layout) const {
  constexpr float NoRoom = -1e6f;
  const float D = layout.diameter, end = GetMinimumEndDistance(task, D);
  const float side = task.form.woodSideMember ? end : GetSideDistance(D);
  const float along = room.length - side - std::max(side, end - room.endOffset);
  if (layout.GetRowSpread() > along + tolerance || layout.perRow > GetMaxHolesInSection(task, D, room.width))
    return NoRoom;
  return room.width - GetLoadedEdgeDistance(D) - GetUnloadedEdgeDistance(D);
}

float IBoltPerp::GetGroupLength(const DowelLayout& layout) const {
  return 2 * GetSideDistance(layout.diameter) + layout.GetRowSpread();
}

JointRefusal IBoltPerp::CheckConnection() const {
  const float D = GetSmallestDiameter();
  if (GetLoadedEdgeDistance(D) + GetUnloadedEdgeDistance(D) - tolerance > room.width)
    return Refuse(Headline::InvalidMethod, task.isLagScrew ? DowelText::TooNarrowForScrews : DowelText::TooNarrow);
  return CheckNetSection(room.width, DowelText::BoltTakesTooMuch);
}

DepthCase IBoltPerp::ClassifyRequiredDepth() const {
  const float required = GetRequiredDepth(), smallest = GetSmallestDiameter();
  if (required <= GetLoadedEdgeDistance(smallest) + tolerance) return DepthCase::AnyPlace;
  if (required <= room.width - GetUnloadedEdgeDistance(GetLargestDiameter())) return DepthCase::AnySize;
  return required <= room.width - GetUnloadedEdgeDistance(smallest) + tolerance ? DepthCase::SmallSizesOnly
                                                                                : DepthCase::Unreachable;
}

// Returns the index of the first diameter that the search tries. Large fasteners need a large
// distance to the edge. If they can't be far enough from the loaded edge for the member to resist the
// shear, the search begins with a smaller size.
int IBoltPerp::GetStartSizeIndex() const {
  int index = IBolt::GetStartSizeIndex();
  if (ClassifyRequiredDepth() != DepthCase::SmallSizesOnly) return index;
  const float spare = room.width - GetRequiredDepth();
  while (index > 0 && spare < GetMinimumEdgeDistance(task, GetDowelDiameters(task.isLagScrew)[index].size, 0)) --index;
  return index;
}

// Returns the spacing in a row at which its last fastener is so far from the
// loaded edge that the member resists the shear.
float IBoltPerp::GetSpacingInRow(const DowelLayout& layout, DepthCase depthCase) const {
  const float least = GetMinSpacingInRowTQR(layout.diameter);
  if (depthCase == DepthCase::AnyPlace) return least;
  const float reach = GetRequiredDepth() - GetLoadedEdgeDistance(layout.diameter);
  return std::max(least, std::min(reach, GetAvailableInRowLength(layout)) / static_cast<float>(layout.perRow - 1));
}

std::vector<IBolt::Level> IBoltPerp::GetSearchOrder() const {
  const Level spread = [this, depthCase = ClassifyRequiredDepth()](DowelLayout& trial, int index) {
    if (index > 0) return SearchStep::End;
    if (trial.spacing == 0 && trial.perRow > 1) trial.spacing = GetSpacingInRow(trial, depthCase);
    return SearchStep::Try;
  };
  return {Rows(), PerRow(), spread};
}

// Checks the member in shear. Its resistance increases with the distance from the loaded edge to the farthest fastener.
// If that distance is too small, the whole group is moved away from the loaded edge.
std::optional<MemberShearCheck> IBoltPerp::CheckMemberShear(const DowelLayout& layout) const {
  const float lowest = GetLoadedEdgeDistance(layout.diameter) + layout.GetRowLength();
  const float highest = room.width - GetUnloadedEdgeDistance(layout.diameter);
  return MakeShearCheck(std::max(lowest, std::min(highest, GetRequiredDepth())), ClassifyRequiredDepth());
}

std::vector<IBolt::Level> ILagScrewPerp::GetSearchOrder() const {
  std::vector<Level> levels = IBoltPerp::GetSearchOrder();
  levels.push_back(ScrewLengths());
  return levels;
}
