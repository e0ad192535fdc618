#pragma once
// Database.ini: which database files a program of a country uses, by the kind of member they are for.
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "common/materials/MaterialCodes.h"
#include "platform/core/File.h"

class Profile;

struct DatabaseListEntry {
  std::string key;       // for example "Beam1"
  std::string material;  // the name that pick lists show, up to 15 characters
  std::string file;      // name of a file in the folder of Database.ini
};

std::string_view GetDatabaseKey(DatabaseType type);  // for example "Beam"; empty if Database.ini has no such list
const char* GetDatabaseCountSection();               // returns "TQR Databases" in the US, "CSA Databases" in Canada
const char* GetDatabaseFileSection();

// Parses an entry like `"Material name",file.oxb`. Some programs wrote a blank after the comma.
std::optional<DatabaseListEntry> ParseDatabaseEntry(std::string_view value);
std::string FormatDatabaseEntry(const DatabaseListEntry& entry);

// Returns the entries of one list in order. Those that can't be understood have an empty file. If the program for shear
// walls has no list of its own, it uses that of the wall studs.
std::vector<DatabaseListEntry> ReadDatabaseList(const Profile& ini, DatabaseType type);
void WriteDatabaseList(Profile& ini, DatabaseType type, const std::vector<DatabaseListEntry>& entries);

// The state of the listed materials. It changes when a list names other materials or files, or when one of these files
// is written. Programs compare it with the state in which they have read the materials.
struct MaterialStamp {
  std::string material, file;  // as in DatabaseListEntry
  FileStamp state;
  bool operator==(const MaterialStamp&) const = default;
};
using MaterialStamps = std::vector<MaterialStamp>;
MaterialStamps StampMaterials(const std::string& iniPath, std::span<const DatabaseType> lists);
// True if one of these database files was changed, added or removed between the two states.
bool HasChanged(std::span<const std::string> files, const MaterialStamps& before, const MaterialStamps& now);

// Returns the folder with the databases that came with the program, and with their Database.ini.
std::string InstalledDatabaseFolder();
