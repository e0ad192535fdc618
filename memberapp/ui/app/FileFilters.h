#pragma once
// The names of Membrix files, and their filters in file dialogs. The extension of a
// new file ends in a letter for its country.
#include "common/documents/ResultFiles.h"
#include "platform/ui/Document.h"
#include "platform/ui/FileDialog.h"

DocumentType DescribeDocumentType(DocumentKind kind);

// Return what the file dialog offers when a document or a project is saved. `pathOrTitle`: the path or, without one,
// the title. A file with an older extension may keep it.
FileChoice ChooseDocumentName(DocumentKind kind, const std::string& pathOrTitle);
FileChoice ChooseProjectName(const std::string& path);
std::string GetProjectFilter();  // Returns the filter for dialogs that open a project.
// Joins filters such as "Beam files (*.a *.b)" into a single one: "NAME (*.a *.b *.c)".
std::string JoinFilters(const std::string& name, const std::vector<std::string>& filters);
