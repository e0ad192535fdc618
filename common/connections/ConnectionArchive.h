#pragma once
// Functions that store the data of connections.
#include <cmath>
#include <memory>
#include <vector>

#include "platform/core/Archive.h"

// Stores a size, a force or an angle. Throws an error if the file contains an invalid number, or one far above the
// limits of the fields, which would become invalid in other units.
inline void ArchiveFinite(CArchive& archive, float& value) {
  constexpr float Largest = 1e20f;
  archive& value;
  if (archive.IsLoading() && !(std::abs(value) <= Largest))
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: it contains a value that is not a number.");
}

// Stores the number of objects, then each object with its class tag. The list owns its
// objects, so none may be missing or occur twice.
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
    if (!owner)
      throw ArchiveError(ArchiveError::Cause::BadIndex, "The file is damaged: a part of the connection is missing.");
    objects.emplace_back(static_cast<T*>(owner.release()));
  }
}
