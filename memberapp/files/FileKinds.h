#pragma once
// Finds out from the name of a file how Membrix opens it.
#include <string>

#include "common/documents/ResultFiles.h"

enum class FileClass {
  Unknown,
  Project,
  Transfer,      // an XML design request
  FirstVersion,  // may contain a concept, a beam and a column
  Document,      // a document or one of its result files
};

struct FileToOpen {
  FileClass type = FileClass::Unknown;
  DocumentKind kind = DocumentKind::None;
  std::string path = {};                     // for a result file: the path of its document
  ResultFile output = ResultFile::Document;  // the result file that the user chose
  std::string resultPath = {};
};
FileToOpen ClassifyFile(const std::string& path);

// Returns the extension for the country of the program: ".qzbu" for a beam in the US, ".qzbc" in Canada.
std::string GetRegionalExtension(DocumentKind kind);
bool HasExtensionOfOtherCountry(const std::string& path, DocumentKind kind);
// Returns the path of the document that a first-version file becomes: "Deck.qz" becomes
// "Deck.qzb". Other paths are returned unchanged.
std::string GetConvertedPath(const std::string& path, DocumentKind kind);
// Throws a SuiteError if a document of this kind can't be saved under this name.
void RequireDocumentExtension(const std::string& path, DocumentKind kind);
