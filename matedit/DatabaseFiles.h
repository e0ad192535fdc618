#pragma once
#include <string>

#include "common/materials/MaterialCodes.h"
#include "platform/ui/FileDialog.h"

// Names and places of database files.

// The kind of member that a file is for, by its extension. Panels are for floors or walls: that is `current`, or
// unknown.
DatabaseType TypeFromFileName(const std::string& fileName, DatabaseType current);
std::string GetMemberTypeExtension(DatabaseType type);  // "oxb"; empty for kinds without files of their own
// "US timber.oxb": what any system takes for the name of one file.
bool IsValidFileName(const std::string& name);
// The folder whose databases the suite's programs find.
bool IsDataFolder(const std::string& folder);
// A file dialog for databases, set to a kind of member.
FileChoice DatabaseChoice(DatabaseType memberType);

namespace DatabaseText {
enum : int {
  CopyToUse = 64011,
  CopyIsFor = 64012,
  StandardIsKept = 64005,
  ListedButUnreadable = 64006,
  OtherSteelValues = 64008
};
}
