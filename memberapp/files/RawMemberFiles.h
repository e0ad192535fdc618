#pragma once
// Reads beam and column files in the old format, which has packed records after
// the letters "OXR". Concepts still use it.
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

// Returns the documents in a file of version 1.0, in the order concept, beam, column. Throws a SuiteError.
std::vector<DocumentKind> ListFirstVersionParts(const std::string& path);

// Reads the member and the settings of the file into the empty document `opened`, which has to be of the same kind
// (beam or column) as the file. Throws a SuiteError.
void ReadRawMemberFile(const std::string& path, std::span<const uint8_t> file, OpenedMember& opened, MErrorArray& log);

// Throws an ArchiveError if the member is of another kind than the document, like a column in a beam document.
void RequireUsageOfDocument(Usage usage, const MemberContent& content);
