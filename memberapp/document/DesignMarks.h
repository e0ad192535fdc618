#pragma once
// Design marks show whether results are still valid. A mark is a checksum of a member and its settings. Results are
// valid if the document's present mark is among those that were saved with them.
#include <cstdint>
#include <set>
#include <span>
#include <string>

#include "common/documents/ResultFiles.h"

class MemberContent;
struct WSSettings;

// Returns a checksum of everything that a Run would design now: the current member, and the settings that affect its
// design. Settings for units, pages and the project don't count.
std::string GetDesignMark(const MemberContent& content, const WSSettings& application);
std::string MakeDesignMark(std::span<const uint8_t> designed);

// The design marks, which are checksums, of the content before and after a run. They may differ, because a run changes
// the member: for example, it shortens loads that extend beyond it.
using DesignMarks = std::set<std::string>;

// Returns the path of the file with the design marks, which is next to the result files. Without this file it isn't
// known to which content the results belong.
std::string GetDesignMarksPath(DocumentKind kind, const std::string& documentPath, const OutputPlace& place);
void SaveDesignMarks(const std::string& path, const DesignMarks& marks);
DesignMarks ReadDesignMarks(const std::string& path);
