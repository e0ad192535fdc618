#include "memberapp/files/RawMemberFiles.h"

#include <algorithm>

#include "common/documents/ResultFiles.h"
#include "memberapp/document/DocumentTexts.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

bool IsRawMemberFile(const std::string& path, std::span<const uint8_t> file) {
  constexpr std::string_view signature = "OXR";
  return DocumentKindFromExtension(path) == DocumentKind::FirstVersion ||
         (file.size() >= signature.size() && std::ranges::equal(signature, file.first(signature.size())));
}

// The records are those of a concept plan, whose reader belongs here.
void ReadRawMemberFile(const std::string& path, std::span<const uint8_t>, MemberContent&, MErrorArray&) {
  throw SuiteError(Format(LoadText(DocumentText::OldFileNotRead), GetFileName(path)));
}

std::vector<DocumentKind> ListFirstVersionParts(const std::string& path) {
  throw SuiteError(Format(LoadText(DocumentText::OldFileNotRead), GetFileName(path)));
}
