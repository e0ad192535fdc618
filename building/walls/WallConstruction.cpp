#include "building/walls/WallConstruction.h"

#include <algorithm>

#include "building/walls/EndStuds.h"

WallConstruction GetConstruction(const WShearWall& wall) {
  return {wall.type,       wall.holddownArrangement,    wall.sides,
          wall.spacing,    wall.studModel.data.product, {wall.ends[0].endStuds, wall.ends[1].endStuds},
          wall.proprietary};
}

namespace {

// Changes the hold-downs for a new type of wall. Proprietary walls have their own anchors. If a proprietary wall
// becomes another type, it gets the default hold-downs, which users may remove.
void HoldDownAs(WShearWall& wall, WallType type) {
  for (WOpeningSide& end : wall.ends) {
    if (type == WallType::Proprietary)
      end.holddown = NoRestraint;
    else if (wall.IsProprietary() && end.holddown == NoRestraint)
      end.holddown = DefaultRestraint;
  }
  wall.SetOpeningsFollowHolddowns(wall.openingsFollowHolddowns);
}

}  // namespace

void SetConstruction(WShearWall& wall, const WallConstruction& construction) {
  if (wall.type != construction.type) HoldDownAs(wall, construction.type);
  wall.type = construction.type;
  wall.holddownArrangement = construction.holddownArrangement;
  wall.sides = construction.sides;
  wall.spacing = construction.studSpacing;
  WWallStud& stud = wall.studModel;
  stud.data.product.CopySelection(construction.stud);
  // Files store these sizes too, since the product alone doesn't always determine them.
  stud.data.width = {stud.GetWidthValue(), stud.GetWidthValue()};
  stud.data.depth = {stud.GetDepthValue(), stud.GetDepthValue()};
  for (const size_t end : {0u, 1u}) SetEndStuds(wall, end, construction.endStuds[end]);
  wall.proprietary = construction.proprietary;
}

// True if two sides have the same construction. Without sheathing they do,
// whatever values remain from former sheathing.
static bool IsSameSide(const SheathingSide& a, const SheathingSide& b) {
  return a == b || !(a.HasSheathing() || b.HasSheathing());
}

bool IsSameDesign(const WallConstruction& a, const WallConstruction& b, IgnoreInDesign ignore) {
  if (a.type != b.type) return false;
  if (a.type == WallType::Proprietary)
    return ignore == IgnoreInDesign::ProprietaryValues || a.proprietary == b.proprietary;
  if (!std::ranges::equal(a.sides, b.sides, IsSameSide)) return false;
  if (!AreEqual(a.studSpacing, b.studSpacing) || !a.stud.IsSameSelection(b.stud)) return false;
  if (IsCanada() && a.holddownArrangement != b.holddownArrangement) return false;
  return ignore == IgnoreInDesign::EndStuds || a.endStuds == b.endStuds;
}
