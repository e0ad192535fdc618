#pragma once
// Documents of the member-design program and the result files beside them.
#include <string>
#include <string_view>

enum class DocumentKind : int { None = 0, Concept = 1, Beam = 2, Column = 3, FirstVersion = 4 };
enum class ResultFile : int {
  Document = -1,
  DesignReport = 0,  // of a concept: results by group
  CheckReport = 1,   // results by member
  Listing = 2,       // of the analysis; of a concept: the materials list
  VibrationLog = 3,
  DiagramData = 4,
  None = -2,
  FirstVersionDocument = -3,
};

DocumentKind DocumentKindFromCode(unsigned templateCode);  // 769, 770, 771
DocumentKind DocumentKindFromExtension(std::string_view path);
ResultFile ResultIndexFromExtension(std::string_view path);
std::string_view GetResultExtension(DocumentKind kind, ResultFile file);  // ".qbd"; empty where there is none

// Where the result files of a document go.
struct OutputPlace {
  bool besideDocument = false;    // the user's preference
  std::string documentName = {};  // the document's own folder in the output folder
};
std::string GetOutputFolder();  // of the user

// The file of a document's results; empty where the kind has none. A file that still lies beside the document moves to
// the output folder first.
std::string ResultFileName(DocumentKind kind, ResultFile file, std::string_view documentPath, const OutputPlace& place);
// Returns where the file is: the old path if it could not be moved.
std::string MoveToOutputFolder(const std::string& path, const OutputPlace& place);
