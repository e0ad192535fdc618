#include "building/blocks/WStorey.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

const CRuntimeClass& WStorey::Class() {
  static const CRuntimeClass& known = RegisterClass({"WStorey", 6, &CObject::Class(), nullptr});
  return known;
}

WStorey::WStorey(int level, float elevation, float floorDepth, float height)
    : elevation(elevation),
      floorDepth(floorDepth),
      height(height),
      level(level),
      faces{WFace(0, level), WFace(1, level), WFace(2, level), WFace(3, level)} {}

bool WStorey::operator==(const WStorey& other) const {
  const auto same = [](const auto& a, const auto& b) {
    return std::equal(a.begin(), a.end(), b.begin(), [](float x, float y) { return AreEqual(x, y); });
  };
  return level == other.level && AreEqual(elevation, other.elevation) && AreEqual(floorDepth, other.floorDepth) &&
         AreEqual(height, other.height) && same(floorZones, other.floorZones) &&
         same(directionValue, other.directionValue) && directionSwitch == other.directionSwitch;
}

void WStorey::BuildFaces(const WWallArray& buildingWalls) {
  for (WFace& face : faces) face.BuildFromWalls(buildingWalls);
}

void WStorey::UpdateFaces() {
  for (WFace& face : faces) face.UpdateFromWalls();
}

WFace* WStorey::GetFaceOf(const WShearWall& wall) {
  const WFaceIndex index = wall.GetStoreyWallIndex();
  return index == WFaceIndex::None ? nullptr : &faces.at(static_cast<int>(index));
}

bool WStorey::RemoveLoad(const WLoad& load) {
  if (load.GetFace() == WFaceIndex::None) return false;
  for (WLoadArray& list : faces.at(static_cast<int>(load.GetFace())).loads) list.Delete(&load);
  return true;
}

// Loads on faces 0 and 2 lie along x, the others along y.
WStorey::LoadExtents WStorey::GetLoadExtents() const {
  LoadExtents extents;
  for (int axis : {0, 1}) {
    WLoadArray along;
    for (int face : {axis, axis + 2}) {
      for (const WLoadArray& list : faces[face].loads) along.AppendAll(list);
    }
    const auto measure = [&](WLoadType type, WPoint& low, WPoint& high) {
      const WLoadArray found = along.FindByLoadType(type);
      if (found.IsEmpty()) return;
      low[axis] = found.GetExtent().low;
      high[axis] = found.GetExtent().high;
    };
    measure(WLoadType::WindShear, extents.windLow, extents.windHigh);
    measure(WLoadType::Seismic, extents.seismicLow, extents.seismicHigh);
  }
  return extents;
}

void WStorey::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  const auto all = [&](auto& values) {
    for (auto& value : values) archive& value;
  };
  archive& elevation& floorDepth& height& level;
  if (schema > 0) archive& blockIndex;
  if (schema > 1) {
    if (schema != 2 || !IsCanada()) archive& redundancyFactor;
    archive& faceLoadTotal[0];
    all(seismicForce);
  }
  if (schema > 2) all(faceValues);
  if (archive.IsLoading()) {
    for (int i = 0; i < 4; ++i) faces[i] = WFace(i, level);
  }
  if (schema > 3) all(floorZones);
  if (schema > 4) all(inputValues);
  if (GetProgramId() == ProgramId::Pavrel) {
    all(directionValue);
    archive& faceLoadTotal[1];
    all(generationValue);
    if (schema > 5) all(directionSwitch);
  }
  if (schema > 0 && blockIndex != -1) {
    for (WFace& face : faces) face.SerializeLoads(archive);
  }
}

std::optional<float> WStoreyArray::GetOutermostWallLine(int face) const {
  std::optional<float> outermost;
  for (int i = 0; i < GetTopIndex(); ++i) {
    const std::optional<float> own = (*this)[i].faces.at(face).GetWallLine();
    if (!own) continue;
    outermost = !outermost ? *own : face < 2 ? std::max(*outermost, *own) : std::min(*outermost, *own);
  }
  return outermost;
}

void WStoreyArray::SetBlockIndex(int index) {
  for (WStorey& storey : *this) storey.blockIndex = index;
}

void WStoreyArray::Serialize(CArchive& archive) {
  resize(archive.Count(size(), 4 * sizeof(float)));
  for (WStorey& storey : *this) storey.Serialize(archive);
}
