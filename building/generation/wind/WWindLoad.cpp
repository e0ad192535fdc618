#include "building/generation/wind/WWindLoad.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "building/structure/WStructure.h"
#include "common/geometry/StoredNumber.h"
#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WWindLoad, WGeneratedLoad, 3);

namespace {

// Reads or writes a reference to the site of the building or to the face of a block. Files have room for
// both, but a reference that isn't empty is an error: a load stores the indices of its block and face
// instead, and uses the site of its building.
void SerializeReference(CArchive& archive, CObject* object) {
  if (archive.IsStoring()) return archive.WriteObject(object);
  std::unique_ptr<CObject> stray;
  archive.ReadObject(CObject::Class(), stray);
  if (stray)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: a wind load contains data that do not belong to it.");
}

}  // namespace

void WWindLoad::Serialize(CArchive& archive) {
  WLoad::Serialize(archive);
  const int schema = archive.GetSchema(Class());
  float area = GetArea();
  archive& pressure& area& target;
  SetArea(area);

  auto* structure = archive.context.Borrow<WStructure>();
  WBlock* block = structure ? structure->blocks[GetBlockIndex()] : nullptr;
  const auto face = static_cast<size_t>(GetFace());
  const bool onFace = block && face < block->buildingFaces.size();
  SerializeReference(archive, structure ? &structure->site : nullptr);
  SerializeReference(archive, onFace ? &block->buildingFaces[face] : nullptr);

  archive& baseElevation& tributaryExtent[0] & tributaryExtent[1];
  const std::array values{pressure, std::sqrt(std::abs(area)), baseElevation, tributaryExtent[0], tributaryExtent[1]};
  if (archive.IsLoading() && !std::ranges::all_of(values, IsStoredNumber))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: the pressure or position of a wind load is not a valid number.");
  if (schema < 3) return;
  constexpr int ownSlope = -1;  // stored if `countedSlope` is empty; as a float these bits are NaN
  int slope = countedSlope ? std::bit_cast<int>(*countedSlope) : ownSlope;
  WWindMethod method = GetWindMethod();
  archive& slope& method;
  const auto degrees = std::bit_cast<float>(slope);
  countedSlope = degrees >= 0 && degrees <= WRoofPanel::Vertical ? std::optional(degrees) : std::nullopt;
  SetWindMethod(method);
}
