#pragma once
#include "platform/core/Archive.h"

// The schema of a settings class in the document being read; the current one while storing.
inline int SettingsSchema(const CArchive& archive, const char* name, int current) {
  if (archive.IsStoring()) return current;
  const auto known = archive.context.schemas.find(name);
  if (known == archive.context.schemas.end()) return current;
  if (known->second < 0 || known->second > current)
    throw ArchiveError(ArchiveError::Cause::BadSchema, "The file was written by a newer version of the program.");
  return known->second;
}
