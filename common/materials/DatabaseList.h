#pragma once
// Database.ini: which database files a program of a country uses, by the kind of member they are for.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/materials/MaterialCodes.h"

class Profile;

struct DatabaseListEntry {
  std::string key;       // "Beam1"
  std::string material;  // the name that pick lists show, up to 15 characters
  std::string file;      // beside Database.ini
};

std::string_view GetDatabaseKey(DatabaseType type);  // "Beam"; empty for lists that no file names
const char* GetDatabaseCountSection();               // "TQR Databases", in Canada "CSA Databases"
const char* GetDatabaseFileSection();

// `"Material name",file.oxb`; some programs wrote a blank after the comma
std::optional<DatabaseListEntry> ParseDatabaseEntry(std::string_view value);
std::string FormatDatabaseEntry(const DatabaseListEntry& entry);

// The entries of one list in order; those that cannot be understood have an empty file. Without a list of its own the
// shear-wall program's is that of the wall studs.
std::vector<DatabaseListEntry> ReadDatabaseList(const Profile& ini, DatabaseType type);
void WriteDatabaseList(Profile& ini, DatabaseType type, const std::vector<DatabaseListEntry>& entries);

// The databases that came with the program, with their Database.ini.
std::string InstalledDatabaseFolder();
