#include "building/walls/SharedWall.h"

SharedWall::SharedWall(const WShearWall& first) : SharedFrame(first) {
  TakeShared(*this, first);
}

void SharedWall::Keep(const WShearWall& other) {
  SharedFrame::Keep(other);
  KeepShared(*this, other);
}

void SharedWall::ApplyTo(WShearWall& wall, bool sameMaterials, bool frameOnly) const {
  SharedFrame::ApplyTo(wall);
  if (frameOnly) {
    if (sameMaterials && type && wall.type != WallType::NotShearWall) wall.type = *type;
    if (standardWall) wall.standardWall = *standardWall;
    return;
  }
  ApplyShared(*this, wall);
  wall.SetOpeningsFollowHolddowns(wall.openingsFollowHolddowns);
}
