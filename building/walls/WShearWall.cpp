#include "building/walls/WShearWall.h"

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

RUNTIME_CLASS_IMPLEMENT(WShearWall, WFrame, 12);

std::array<WOpeningSide, 2> WShearWall::GetNewOpeningSides(
    const std::function<bool(int holddown)>& hasAnchorBolt) const {
  std::array<WOpeningSide, 2> made{WOpeningSide(level), WOpeningSide(level)};
  for (int side : {0, 1}) {
    made[side].endStuds = ends[side].endStuds;
    made[side].holddown = ends[1 - side].holddown;
    made[side].attachmentCode = ends[1 - side].attachmentCode;
    const bool bolted = made[side].holddown != NoRestraint && hasAnchorBolt(made[side].holddown);
    if (made[side].attachmentCode < 2 && level > 1 && bolted) made[side].attachmentCode = 2;
  }
  return made;
}

int WShearWall::FindGoverningPier(int direction, int forceCase) {
  const int governing = piers.FindGoverningPier(direction, forceCase);
  if (governing == NoPier) return NoPier;
  const WPier& pier = piers.GetPiers()[governing];
  for (int side : {0, 1}) sides[side].factorPair.fill(pier.aspectFactors[side]);
  return governing;
}

void WShearWall::RemoveOpeningsAbove(float height, bool isFinal) {
  const float clearance = ToInternalLength(isFinal ? 12 : 3, Imperial, Scale::Inch);
  const auto removed = std::erase_if(openings, [&](const WOpening& opening) {
    return opening.GetHeight(WHeightOf::Lower) + opening.GetBottomOffset(*this) > height - clearance;
  });
  if (removed > 0) piers = WWallPiers();
  UpdateFramingMembers();
}

float WShearWall::GetPerforationOpeningArea(float from, float to) const {
  const float third = GetHeight(WHeightOf::Lower) / 3;
  float area = 0;
  for (const WOpening& opening : openings) {
    if (opening.GetStart() >= to - DefaultTolerance || opening.GetEnd() <= from + DefaultTolerance) continue;
    area += opening.GetLength() * std::max(opening.GetHeight(WHeightOf::Mean), third);
  }
  return area;
}
