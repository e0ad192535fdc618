#pragma once
// Beam and column files from before the archives: packed records behind the letters "OXR", as concepts still have them.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "common/documents/ResultFiles.h"
#include "common/materials/MaterialCodes.h"

class MemberContent;
class MErrorArray;
struct OpenedMember;

bool IsRawMemberFile(const std::string& path, std::span<const uint8_t> file);

// Which of concept, beam and column a file of version 1.0 holds, in this order. Throws a SuiteError.
std::vector<DocumentKind> ListFirstVersionParts(const std::string& path);

// Fills a new content with the member of its kind and with the file's settings. Throws a SuiteError.
void ReadRawMemberFile(const std::string& path, std::span<const uint8_t> file, OpenedMember& opened, MErrorArray& log);

// Throws an ArchiveError for a column in a beam's file, and the like.
void RequireUsageOfDocument(Usage usage, const MemberContent& content);
