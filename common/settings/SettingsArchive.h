#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "common/edition/Program.h"
#include "platform/core/Archive.h"

// Returns the schema of a settings class in the document being read, or the current one while storing.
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

// Returns the program that wrote the document. Some programs store more than others.
inline ProgramId GetFileProgram(const CArchive& archive) {
  return archive.context.program < 0 ? GetProgramId() : static_cast<ProgramId>(archive.context.program);
}

// Notes on how older settings were converted while reading a document. The reader lends this object to the archive, and
// shows all notes together when the document is open.
struct ConversionNotes {
  std::vector<std::string> texts;
};
inline void NoteConversion(const CArchive& archive, const std::string& text) {
  auto* notes = archive.context.Borrow<ConversionNotes>();
  if (notes && std::ranges::find(notes->texts, text) == notes->texts.end()) notes->texts.push_back(text);
}
