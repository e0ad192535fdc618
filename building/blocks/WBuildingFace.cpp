#include "building/blocks/WBuildingFace.h"

#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WBuildingFace, CObject, 3);

void WBuildingFace::Serialize(CArchive& archive) {
  archive& topHeight& roofSlope& value3& meanRoofHeight& value5;
  if (archive.GetSchema(Class()) < 3) return;
  archive& value6;
  archive.As<uint8_t>(underRoofPlane);
  archive& eaveElevation& underHip;
}
