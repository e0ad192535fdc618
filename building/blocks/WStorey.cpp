#include "building/blocks/WStorey.h"

#include <algorithm>
#include <array>

#include "common/geometry/StoredNumber.h"
#include "common/loads/WGeneratedLoad.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/layout/HolddownSettings.h"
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
         AreEqual(height, other.height) && AreEqual(shrinkageLength, other.shrinkageLength) &&
         AreEqual(boltLength, other.boltLength) && same(directionValue, other.directionValue) &&
         directionSwitch == other.directionSwitch;
}

void WStorey::BuildFaces(const WWallArray& buildingWalls) {
  for (WFace& face : faces) face.BuildFromWalls(buildingWalls, blockIndex);
}

namespace {

void SerializeFaceLoads(CArchive& archive, int block, int level, int face) {
  auto* lent = archive.context.Borrow<GeneratedFaceLoads>();
  GeneratedFaceLoads none;
  WLoadArray& loads = lent ? lent->loads : none.loads;
  const auto isHere = [&](const WLoad& load) {
    return load.IsKindOf(WGeneratedLoad::Class()) && load.GetBlockIndex() == block && load.GetLevel() == level &&
           static_cast<int>(load.GetFace()) == face;
  };
  const std::vector<int> here = archive.IsStoring() ? loads.MatchIndices(isHere) : std::vector<int>();
  for (bool first : {true, false}) {  // files have two lists of loads for each face; the second is empty
    int count = first ? static_cast<int>(here.size()) : 0;
    archive& count;
    for (int i = 0; i < count; ++i) {
      if (archive.IsStoring()) {
        archive.WriteObject(loads[here[i]]);
        continue;
      }
      std::unique_ptr<CObject> read;
      archive.ReadObject(WLoad::Class(), read);
      if (!read) throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a generated load is missing.");
      loads.Add(std::unique_ptr<WLoad>(dynamic_cast<WLoad*>(read.release())));
    }
  }
}

}  // namespace

void WStorey::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  const auto all = [&](auto& values) {
    for (auto& value : values) archive& value;
  };
  archive& elevation& floorDepth& height& level;
  if (schema > 0) archive& blockIndex;
  if (schema > 1) {
    if (schema != 2 || !IsCanada()) archive& redundancyFactor;
    archive& deadWeight;
    all(seismicForce);
  }
  if (schema > 2) all(faceValues);
  if (archive.IsLoading()) {
    for (int i = 0; i < 4; ++i) faces[i] = WFace(i, level);
  }
  if (schema > 3) {
    archive& shrinkageLength& boltLength;
  } else {
    shrinkageLength = HolddownSettings().GetShrinkageLength(floorDepth);
    boltLength = HolddownSettings::GetBoltLength(shrinkageLength);
  }
  if (schema > 4) all(inputValues);
  if (GetFileProgram(archive) == ProgramId::Pavrel) {
    all(directionValue);
    archive& liveWeight;
    all(generationValue);
    if (schema > 5) all(directionSwitch);
  }
  if (archive.IsLoading() &&
      !std::ranges::all_of(std::array{elevation, floorDepth, height, shrinkageLength, boltLength}, IsStoredNumber))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: a measure of a storey is not a valid number.");
  if (schema > 0 && blockIndex != -1) {
    for (int face = 0; face < 4; ++face) SerializeFaceLoads(archive, blockIndex, level, face);
  }
}

std::optional<float> WStoreyArray::GetOutermostWallLine(Side side) const {
  std::optional<float> outermost;
  for (int i = 0; i < GetTopIndex(); ++i) {
    const std::optional<float> own = (*this)[i].faces[side].GetWallLine();
    if (!own) continue;
    outermost = !outermost ? *own : Sign(side) > 0 ? std::max(*outermost, *own) : std::min(*outermost, *own);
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
