#pragma once
// What Membrix makes of a file by its name.
#include <string>

#include "common/documents/ResultFiles.h"

enum class FileClass {
  Unknown,
  Project,
  Transfer,      // an XML design request
  FirstVersion,  // may hold a concept, a beam and a column
  Document,      // or one of its result files
};

struct FileToOpen {
  FileClass type = FileClass::Unknown;
  DocumentKind kind = DocumentKind::None;
  std::string path = {};                     // for a result file: of the document that made it
  ResultFile output = ResultFile::Document;  // the result that was asked for
  std::string resultPath = {};
};
FileToOpen ClassifyFile(const std::string& path);

// ".qzbu" in the US, ".qzbc" in Canada.
std::string GetRegionalExtension(DocumentKind kind);
bool HasExtensionOfOtherCountry(const std::string& path, DocumentKind kind);
// What a first-version file becomes: "Deck.qz" "Deck.qzb". Any other path stays.
std::string GetConvertedPath(const std::string& path, DocumentKind kind);
// Throws a SuiteError where a document of that kind may not be saved under the name.
void RequireDocumentExtension(const std::string& path, DocumentKind kind);
