#include "building/framing/WOpening.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "platform/core/Archive.h"
#include "platform/core/NewestForm.h"

const CRuntimeClass& WOpening::Class() {
  static const CRuntimeClass& known =
      RegisterClass({"WOpening", GetNewestForm<WOpening>(), &CObject::Class(), nullptr});
  return known;
}

std::array<WPoint, 2> WOpening::GetCornersWith(WOpeningDimension dimension, float value,
                                               const WQuadrilateral& wall) const {
  const auto get = [&](WOpeningDimension which, float current) { return dimension == which ? value : current; };
  // Measured along the base line of the wall, so that openings stay within skew walls.
  const WLine base = wall.GetBaseLine();
  const float start = get(WOpeningDimension::StartOffset, (GetLowEnd() - base.GetPoint1()).GetPlanLength());
  const float width = get(WOpeningDimension::Width, GetBaseDirection().GetPlanLength());
  const float bottom = wall.GetBaseElevation() + get(WOpeningDimension::BottomOffset, GetBottomOffset(wall));
  const float height = get(WOpeningDimension::Height, GetHeight(WHeightOf::Lower));
  WPoint from = base.GetPointAtPlanDistance(start), to = base.GetPointAtPlanDistance(start + width);
  from.z = bottom + height;
  to.z = bottom;
  return {from, to};
}

void WOpening::Serialize(CArchive& archive) {
  WQuadrilateral::Serialize(archive);
  int schema = archive.GetSchema(Class());
  if (schema == 0 && archive.context.program == static_cast<int>(ProgramId::Tolvane)) schema = 1;
  ArchiveFields(archive, *this, schema);
  if (schema >= 4) return;
  for (WOpeningSide& side : sides) side.tiedownComponents = DefaultRestraint;
}

void WOpeningArray::SortByStart() {
  std::stable_sort(begin(), end(), [](const WOpening& a, const WOpening& b) { return a.GetStart() < b.GetStart(); });
}

int WOpeningArray::FindOpeningAt(int side, float position, float tolerance) const {
  const auto found = std::find_if(begin(), end(), [&](const WOpening& opening) {
    const float distance = side == 1 ? position - opening.GetEnd() : opening.GetStart() - position;
    return (side == 0 || side == 1) && distance >= -GetPlanResolution() && distance <= tolerance;
  });
  return found == end() ? -1 : static_cast<int>(found - begin());
}

float WOpeningArray::GetOpeningArea() const {
  float area = 0;
  for (const WOpening& opening : *this) {
    if (!opening.excluded) area += opening.GetArea();  // measured along the wall, even if the wall is skew
  }
  return area;
}

void WOpeningArray::Serialize(CArchive& archive) {
  resize(archive.Count(size(), sizeof(int32_t)));
  for (WOpening& opening : *this) opening.Serialize(archive);
}
