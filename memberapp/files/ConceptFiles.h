#pragma once
// Opens and saves concept documents.
#include <optional>
#include <string>

#include "memberapp/concept/ConceptContent.h"

class MErrorArray;

// Opens a file of any version, or the concept in a ".qz" file. Returns nothing if the user cancels.
// Throws a SuiteError with a complete message if the file is damaged or of another kind. Materials that
// the catalogue lacks are reported in `log`.
std::optional<ConceptContent> OpenConceptDocument(const std::string& path, const WSSettings& application,
                                                  MErrorArray& log);

// Returns a checksum of all that a design of the concept depends on: the plan and the settings. Results are valid as
// long as it stays the same; see DesignMarks.h.
std::string GetConceptMark(const ConceptContent& content, const WSSettings& application);

// Saves the concept. Throws a SuiteError if that fails, or if the path has the extension of another kind of
// document. The old file then stays as it was.
void SaveConceptDocument(const ConceptContent& content, const std::string& path);
