#include "memberapp/files/FileKinds.h"

#include "common/units/Units.h"
#include "memberapp/document/DocumentTexts.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

char RegionLetter() {
  return IsUSA() ? 'u' : 'c';
}

bool IsProjectExtension(const std::string& extension) {
  const std::string plain = ".qprj";
  return EqualNoCase(extension, plain) || EqualNoCase(extension, plain + RegionLetter());
}

std::string FindDocumentOf(const std::string& resultPath, DocumentKind kind) {
  const std::string regional = WithExtension(resultPath, GetRegionalExtension(kind));
  return FileExists(regional) ? regional : WithExtension(resultPath, GetResultExtension(kind, ResultFile::Document));
}

}  // namespace

FileToOpen ClassifyFile(const std::string& path) {
  const std::string extension = GetExtension(path);
  if (IsProjectExtension(extension)) return {.type = FileClass::Project, .path = path};
  if (EqualNoCase(extension, ".xml")) return {.type = FileClass::Transfer, .path = path};
  const DocumentKind kind = DocumentKindFromExtension(path);
  if (kind == DocumentKind::None) return {.path = path};
  if (kind == DocumentKind::FirstVersion) return {FileClass::FirstVersion, kind, path};
  const ResultFile output = ResultIndexFromExtension(path);
  if (output == ResultFile::Document) return {FileClass::Document, kind, path};
  return {FileClass::Document, kind, FindDocumentOf(path, kind), output, path};
}

std::string GetRegionalExtension(DocumentKind kind) {
  return std::string(GetResultExtension(kind, ResultFile::Document)) + RegionLetter();
}

std::string GetConvertedPath(const std::string& path, DocumentKind kind) {
  if (DocumentKindFromExtension(path) != DocumentKind::FirstVersion) return path;
  const std::string letter(GetResultExtension(kind, ResultFile::Document).substr(3));
  return path + (path.back() == 'Z' ? ToUpper(letter) : letter);
}

bool HasExtensionOfOtherCountry(const std::string& path, DocumentKind kind) {
  return EqualNoCase(GetExtension(path),
                     std::string(GetResultExtension(kind, ResultFile::Document)) + (IsUSA() ? 'c' : 'u'));
}

void RequireDocumentExtension(const std::string& path, DocumentKind kind) {
  if (DocumentKindFromExtension(path) != kind || ResultIndexFromExtension(path) != ResultFile::Document ||
      HasExtensionOfOtherCountry(path, kind)) {
    const std::string plain(GetResultExtension(kind, ResultFile::Document).substr(1));
    throw SuiteError(
        FormatNumbered(LoadText(DocumentText::WrongExtension), plain + " or " + GetRegionalExtension(kind)));
  }
}
