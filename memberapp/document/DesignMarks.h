#pragma once
// Results belong to the content and the settings that were designed. A mark is a digest of both: results hold as long
// as it is among those that their Run has left.
#include <cstdint>
#include <set>
#include <span>
#include <string>

#include "common/documents/ResultFiles.h"

class MemberContent;
struct WSSettings;

// Marks all that a Run would design now: the current member and the settings that count for it, not those of units,
// pages and the project.
std::string GetDesignMark(const MemberContent& content, const WSSettings& application);
std::string MakeDesignMark(std::span<const uint8_t> designed);

// The marks of the content as the Run met it and as it left it. They may differ: loads are cut to the member, for one.
using DesignMarks = std::set<std::string>;

// They lie beside the result files. Without a file there are none: such results are of unknown origin.
std::string GetDesignMarksPath(DocumentKind kind, const std::string& documentPath, const OutputPlace& place);
void SaveDesignMarks(const std::string& path, const DesignMarks& marks);
DesignMarks ReadDesignMarks(const std::string& path);
