#pragma once
// Concept documents on the disk.
#include <optional>
#include <string>

#include "memberapp/concept/ConceptContent.h"

class MErrorArray;

// Reads a file of any version; of a ".qz" file its concept. Nothing when the user cancels. A damaged or foreign file
// throws a SuiteError with the whole message. Materials that the catalogue lacks go to the log.
std::optional<ConceptContent> OpenConceptDocument(const std::string& path, const WSSettings& application,
                                                  MErrorArray& log);

// Marks the plan and the settings that a Run would design now; see DesignMarks.h.
std::string GetConceptMark(const ConceptContent& content, const WSSettings& application);

// Throws a SuiteError, also for an extension of another kind; the old file is whole then.
void SaveConceptDocument(const ConceptContent& content, const std::string& path);
