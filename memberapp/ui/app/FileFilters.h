#pragma once
// How the files of Membrix are named and offered in file dialogs. New files carry a last letter for their country.
#include "common/documents/ResultFiles.h"
#include "platform/ui/Document.h"
#include "platform/ui/FileDialog.h"

DocumentType DescribeDocumentType(DocumentKind kind);

// To save a document or a project that has this path, or only a title. A file of the older extension may keep it.
FileChoice ChooseDocumentName(DocumentKind kind, const std::string& pathOrTitle);
FileChoice ChooseProjectName(const std::string& path);
std::string GetProjectFilter();  // to open one
// "Beam files (*.a *.b)" and others as one: "NAME (*.a *.b *.c)".
std::string JoinFilters(const std::string& name, const std::vector<std::string>& filters);
