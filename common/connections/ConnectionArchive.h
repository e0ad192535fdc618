#pragma once
// Archive forms that the connection data share.
#include <cmath>
#include <memory>
#include <vector>

#include "platform/core/Archive.h"

// A size, a force or an angle. A file that holds anything but a number there is damaged, and so is one with a number
// far beyond what the fields take, which would be none in other units.
inline void ArchiveFinite(CArchive& archive, float& value) {
  constexpr float Largest = 1e20f;
  archive& value;
  if (archive.IsLoading() && !(std::abs(value) <= Largest))
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file holds a value that is not a number.");
}

// Count, then each object with its class tag. The list owns its objects, so none may be missing or stand in it twice.
template <class T>
void ArchiveOwnedObjects(CArchive& archive, std::vector<std::unique_ptr<T>>& objects) {
  const size_t count = archive.Count(objects.size(), sizeof(uint16_t));
  if (archive.IsStoring()) {
    for (auto& object : objects) archive.WriteObject(object.get());
    return;
  }
  objects.clear();
  for (size_t i = 0; i < count; ++i) {
    std::unique_ptr<CObject> owner;
    archive.ReadObject(T::Class(), owner);
    if (!owner) throw ArchiveError(ArchiveError::Cause::BadIndex, "An object is missing from the file.");
    objects.emplace_back(static_cast<T*>(owner.release()));
  }
}
