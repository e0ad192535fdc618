#include "matedit/DatabaseFiles.h"

#include <algorithm>

#include "matedit/CTabwrightApp.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

std::vector<DatabaseType> FilteredTypes() {
  std::vector<DatabaseType> types{DatabaseType::Beam, DatabaseType::Joist, DatabaseType::Column, DatabaseType::Wall};
  if (IsListOffered(DatabaseType::Slab)) types.push_back(DatabaseType::Slab);
  return types;
}

}  // namespace

DatabaseType TypeFromFileName(const std::string& fileName, DatabaseType current) {
  switch (fileName.empty() ? ' ' : fileName.back()) {
    case 'b':
    case 'B': return DatabaseType::Beam;
    case 'j':
    case 'J': return DatabaseType::Joist;
    case 'c':
    case 'C': return DatabaseType::Column;
    case 'w':
    case 'W': return DatabaseType::Wall;
    case 's':
    case 'S': return GetMemberTypeExtension(current) == "oxs" ? current : DatabaseType::None;
    default: return DatabaseType::None;
  }
}

std::string GetMemberTypeExtension(DatabaseType type) {
  switch (type) {
    case DatabaseType::Beam: return "oxb";
    case DatabaseType::Joist: return "oxj";
    case DatabaseType::Column: return "oxc";
    case DatabaseType::Wall: return "oxw";
    case DatabaseType::Slab:
    case DatabaseType::WallSlab: return "oxs";
    default: return "";
  }
}

bool IsValidFileName(const std::string& name) {
  if (GetFileTitle(name).empty() || name.find_first_of("/\\:*?\"<>|") != std::string::npos) return false;
  return std::ranges::none_of(name, [](unsigned char c) { return c < ' '; });
}

bool IsDataFolder(const std::string& folder) {
  return EqualNoCase(NormalPath(folder), NormalPath(CTabwrightApp::Get().GetLists().GetFolder()));
}

FileChoice DatabaseChoice(DatabaseType memberType) {
  FileChoice choice{.folder = CTabwrightApp::Get().GetLists().GetFolder()};
  const std::string extension = GetMemberTypeExtension(memberType);
  for (const DatabaseType type : FilteredTypes()) {
    if (GetMemberTypeExtension(type) == extension) choice.filter = static_cast<int>(choice.filters.size());
    choice.filters.push_back(LoadText(type == DatabaseType::Slab ? 293 : 287 + static_cast<int>(type)));
  }
  return choice;
}
