#include "building/anchorage/WTiedownSystem.h"

#include "platform/core/Archive.h"

WTiedownSystem::Floor& WTiedownSystem::GetFloor(int level) {
  const auto index = static_cast<size_t>(level - 1);
  if (index >= floors.size()) floors.resize(index + 1);
  return floors[index];
}

const WTiedownSystem::Floor* WTiedownSystem::FindFloor(int level) const {
  return level >= 1 && level <= std::ssize(floors) ? &floors[static_cast<size_t>(level - 1)] : nullptr;
}

// Reads or writes the tie-down run. Files begin with a floor 0, which no run uses. They store the products of floors up
// to 7, and the rod lengths of floors up to 8.
void WTiedownSystem::Serialize(CArchive& archive) {
  constexpr int lastWithProducts = 7, lastWithLengths = 8;
  Floor none;
  const auto floor = [&](int level) -> Floor& {
    return level == 0 || (archive.IsStoring() && !FindFloor(level)) ? none : GetFloor(level);
  };
  for (int level = 0; level <= lastWithProducts; ++level) {
    Floor& at = floor(level);
    archive& at.components& at.location& at.side& at.kind;
  }
  none = {};
  for (int level = 0; level <= lastWithLengths; ++level) {
    Floor& at = floor(level);
    archive& at.rodLength& at.secondRodLength;
  }
  archive& bottomFloor& topFloor& plane& position& id;
}
