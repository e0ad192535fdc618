#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "common/edition/Program.h"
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

inline int SettingsSchema(const CArchive& archive, const CRuntimeClass& type) {
  return SettingsSchema(archive, type.name.c_str(), type.schema);
}

// The program whose document it is, which may hold more than those of others.
inline ProgramId GetFileProgram(const CArchive& archive) {
  return archive.context.program < 0 ? GetProgramId() : static_cast<ProgramId>(archive.context.program);
}

// What became of older settings while a document was read. Its reader lends one to the archive and tells it all at once
// when the document is open.
struct ConversionNotes {
  std::vector<std::string> texts;
};
inline void NoteConversion(const CArchive& archive, const std::string& text) {
  auto* notes = archive.context.Borrow<ConversionNotes>();
  if (notes && std::ranges::find(notes->texts, text) == notes->texts.end()) notes->texts.push_back(text);
}
