#include "building/blocks/BlockContacts.h"

#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// Blocks and walls that were drawn up to this far apart count as standing side by side.
float GetGap() {
  return ToInternalLength(6, Imperial, Scale::Inch);
}

float GetCommonLength(float start, float end, float otherStart, float otherEnd) {
  return std::max(std::min(end, otherEnd) - std::max(start, otherStart), 0.0f);
}
}  // namespace

WLineOrientation BlockContact::GetOrientation() const {
  return axis == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
}

bool BlockContact::IsIn(float low, float high) const {
  return low - GetGap() <= place && place <= high + GetGap();
}

bool BlockContact::HasWall(const WShearWall& wall) const {
  const float plane = wall.GetPlaneCoordinate();
  return wall.GetOrientation() == GetOrientation() && IsIn(plane, plane) &&
         GetCommonLength(start, end, wall.GetStart(), wall.GetEnd()) > GetGap();
}

float BlockContact::GetWalledShare(const WWallArray& walls, int level) const {
  float walled = 0;
  for (const WShearWall* wall : walls)
    if (wall->level == level && HasWall(*wall)) walled += GetCommonLength(start, end, wall->GetStart(), wall->GetEnd());
  return walled / (end - start);
}

std::vector<BlockContact> FindBlockContacts(const WBlockArray& blocks, int level) {
  const float least = ToInternalLength(4, Imperial, Scale::Foot);
  std::vector<BlockContact> contacts;
  for (const WBlock* first : blocks)
    for (const WBlock* second : blocks)
      for (const int axis : {0, 1}) {
        const int along = 1 - axis;
        const float place = first->GetHigh()[axis], start = std::max(first->GetLow()[along], second->GetLow()[along]),
                    end = std::min(first->GetHigh()[along], second->GetHigh()[along]);
        if (first != second && std::min(first->GetTopStoreyIndex(), second->GetTopStoreyIndex()) >= level &&
            std::abs(second->GetLow()[axis] - place) <= GetGap() && end - start >= least - DefaultTolerance)
          contacts.push_back({first, second, axis, place, start, end});
      }
  return contacts;
}
