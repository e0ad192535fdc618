#pragma once
#include <string>

#include "common/materials/MaterialCodes.h"
#include "platform/ui/FileDialog.h"

// Names and folders of database files.

// Returns the kind of member that the extension of a file stands for. Panels for floors and for walls have the same
// extension: the result is `current` if that is one of the two, otherwise None.
DatabaseType TypeFromFileName(const std::string& fileName, DatabaseType current);
// Returns the extension of database files for a kind of member, like "oxb", or nothing if this kind has no files.
std::string GetMemberTypeExtension(DatabaseType type);
// True if every operating system accepts this as a file name, like "US timber.oxb".
bool IsValidFileName(const std::string& name);
// True for the folder in which the programs of the suite look for databases.
bool IsDataFolder(const std::string& folder);
// Returns the settings of a file dialog for databases of this kind of member.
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
