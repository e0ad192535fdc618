#pragma once
// Finds the names of Membrix's documents and of their result files.
#include <string>
#include <string_view>

enum class DocumentKind : int { None = 0, Concept = 1, Beam = 2, Column = 3, FirstVersion = 4 };
enum class ResultFile : int {
  Document = -1,
  DesignReport = 0,  // results of a design; in concept mode: results by group
  CheckReport = 1,   // results of a design check; in concept mode: results by member
  Listing = 2,       // analysis results; in concept mode: the list of materials
  VibrationLog = 3,
  DiagramData = 4,
  None = -2,
  FirstVersionDocument = -3,
};

DocumentKind DocumentKindFromCode(unsigned templateCode);  // 769 concept, 770 beam, 771 column; None for other codes
DocumentKind DocumentKindFromExtension(std::string_view path);
ResultFile ResultIndexFromExtension(std::string_view path);
// Returns the extension of a result file, for example .qbd. Empty if this kind of document has no such file.
std::string_view GetResultExtension(DocumentKind kind, ResultFile file);

// The folder for the result files of a document.
struct OutputPlace {
  bool besideDocument = false;    // true: results are next to the document, if the user prefers that
  std::string documentName = {};  // name of the document's folder in the output folder; empty: none
};
std::string GetOutputFolder();  // the user's output folder

// Returns the path of a result file, or an empty text if this kind of document has none. An older file next to the
// document is first moved to the output folder.
std::string ResultFileName(DocumentKind kind, ResultFile file, std::string_view documentPath, const OutputPlace& place);
// Returns the new path, or the old one if the file can't be moved.
std::string MoveToOutputFolder(const std::string& path, const OutputPlace& place);
