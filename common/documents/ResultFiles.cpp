#include "common/documents/ResultFiles.h"

#include "common/edition/Program.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view extensions[3][6] = {{".qza", ".qd", ".qdm", ".qml", "", ""},
                                               {".qzb", ".qbd", ".qbc", ".qba", ".xkd", ".qbg"},
                                               {".qzc", ".qcd", ".qcc", ".qca", ".xkd", ".qcg"}};

struct Known {
  std::string_view extension;  // stands for this extension, with or without one more letter
  DocumentKind kind;
  ResultFile file;
};
constexpr Known known[] = {
    {".qza", DocumentKind::Concept, ResultFile::Document},   {".qzb", DocumentKind::Beam, ResultFile::Document},
    {".qzc", DocumentKind::Column, ResultFile::Document},    {".qdm", DocumentKind::Concept, ResultFile::CheckReport},
    {".qml", DocumentKind::Concept, ResultFile::Listing},    {".qba", DocumentKind::Beam, ResultFile::Listing},
    {".qbc", DocumentKind::Beam, ResultFile::CheckReport},   {".qbd", DocumentKind::Beam, ResultFile::DesignReport},
    {".qbg", DocumentKind::Beam, ResultFile::DiagramData},   {".qca", DocumentKind::Column, ResultFile::Listing},
    {".qcc", DocumentKind::Column, ResultFile::CheckReport}, {".qcd", DocumentKind::Column, ResultFile::DesignReport},
    {".qcg", DocumentKind::Column, ResultFile::DiagramData}};

const Known& FindKnown(std::string_view path) {
  static constexpr Known none{"", DocumentKind::None, ResultFile::None},
      concept_{".qd", DocumentKind::Concept, ResultFile::DesignReport},
      firstVersion{".qz", DocumentKind::FirstVersion, ResultFile::FirstVersionDocument};
  const std::string extension = GetExtension(path);
  if (GetFileTitle(path).empty() || extension.size() > 5) return none;
  if (EqualNoCase(extension, concept_.extension)) return concept_;
  if (EqualNoCase(extension, firstVersion.extension)) return firstVersion;
  for (const Known& candidate : known)
    if (StartsWithNoCase(extension, candidate.extension)) return candidate;
  return none;
}

}  // namespace

DocumentKind DocumentKindFromCode(unsigned templateCode) {
  const unsigned code = templateCode & 0xFFFF;
  return code >= 769 && code <= 771 ? static_cast<DocumentKind>(code - 768) : DocumentKind::None;
}
DocumentKind DocumentKindFromExtension(std::string_view path) {
  return FindKnown(path).kind;
}
ResultFile ResultIndexFromExtension(std::string_view path) {
  return FindKnown(path).file;
}

std::string_view GetResultExtension(DocumentKind kind, ResultFile file) {
  const int row = static_cast<int>(kind) - 1, column = static_cast<int>(file) + 1;
  return row >= 0 && row < 3 && column >= 0 && column < 6 ? extensions[row][column] : std::string_view();
}

std::string GetOutputFolder() {
  return JoinPath(UserDataRoot(), "Fendral", "OutputFiles");
}

std::string ResultFileName(DocumentKind kind, ResultFile file, std::string_view documentPath,
                           const OutputPlace& place) {
  const std::string_view extension = GetResultExtension(kind, file);
  // In the program for buildings, the document paths of members have no extension.
  const bool needsExtension = GetProgramId() != ProgramId::ShearWalls;
  if (extension.empty() || documentPath.empty() || (needsExtension && GetExtension(documentPath).empty())) return {};
  const std::string path = WithExtension(documentPath, extension);
  return file == ResultFile::Document ? path : MoveToOutputFolder(path, place);
}

std::string MoveToOutputFolder(const std::string& path, const OutputPlace& place) {
  if (place.besideDocument || UserDataRoot().empty()) return path;
  const std::string name = GetFileName(place.documentName);  // the name comes from a document: a path in it is ignored
  try {
    const std::string folder = name.empty() || name == ".." ? GetOutputFolder() : JoinPath(GetOutputFolder(), name);
    CreateFolders(folder);
    const std::string target = JoinPath(folder, GetFileName(path));
    if (DerivedFileExists(path)) MoveFile(path, target);
    return target;
  } catch (const FileError&) {
    return path;
  }
}
