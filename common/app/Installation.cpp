#include "common/app/Installation.h"

#include <chrono>
#include <filesystem>

#include "common/edition/EditionTable.h"
#include "common/edition/InstalledFiles.h"
#include "common/edition/ProgramVersion.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/ProductColumns.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"

namespace fs = std::filesystem;

namespace {

// The first of the places that has the file.
std::string FirstOf(const std::vector<std::string>& places) {
  for (const std::string& place : places) {
    if (FileExists(place)) return place;
  }
  return {};
}

bool EnsureFolder(const std::string& folder) {
  if (folder.empty()) return false;
  try {
    CreateFolders(folder);
    return true;
  } catch (const FileError&) {
    return false;
  }
}

bool IsStandardDatabase(const std::string& path) {
  try {
    return !ReadDatabaseHeader(path).custom;
  } catch (const FileError&) {
    return true;  // what cannot be read is no loss
  }
}

// Standard databases are the maker's: users cannot change them, and design values that were corrected must reach them.
// A copy has the time of the file that it was made from; a newer one is the work of whoever maintains the databases.
void BringDatabase(const std::string& installed, const std::string& folder) {
  constexpr std::chrono::seconds coarsestClock{2};  // of file systems
  const std::string path = JoinPath(folder, GetFileName(installed)), copy = FindPath(path);
  const auto time = fs::last_write_time(installed);
  const bool outdated = !copy.empty() && fs::last_write_time(copy) + coarsestClock < time && IsStandardDatabase(copy);
  if (!copy.empty() && !outdated) return;
  SaveFile(path, ReadFile(installed));
  std::error_code notOurs;
  fs::last_write_time(FindPath(path), time, notOurs);
}

// Returns why the first of those that failed did.
std::string BringDatabases(const std::vector<std::string>& installed, const std::string& folder) {
  std::string failure;
  for (const std::string& file : installed) {
    try {
      BringDatabase(file, folder);
    } catch (const std::exception& error) {
      if (failure.empty()) failure = error.what();
    }
  }
  return failure;
}

}  // namespace

Installation Installation::Find(ProgramId program, REGION region) {
  Installation found;
  found.root = GetInstallationRoot(region);
  found.programFolder = JoinPath(found.root, GetProgramName(program));
  found.onServer = IsNetworkPath(ProgramPath());
  return found;
}

// A program that is not sold with the family has all in its own folder; what it lacks there is the family's.
std::string Installation::GetSharedFolder(const char* name, const char* profile) const {
  const std::string shared = JoinPath(root, name);
  const bool own = FileExists(JoinPath(programFolder, profile)) || !FolderExists(shared);
  return own && !GetEdition().suiteFolders ? programFolder : shared;
}
std::string Installation::GetMemberFolder() const {
  return GetSharedFolder("Membrix", "Membrix.ini");
}
std::string Installation::GetDatabaseFolder() const {
  return GetSharedFolder("Database", "Database.ini");
}

bool Installation::PrepareDataFolder(const std::string& folder, bool withFiles, std::string* failure) const {
  if (!withFiles) return EnsureFolder(folder);
  std::vector<std::string> files;
  for (const char* name : {"Membrix.ini", "Fendral.ini", "Floors.qss", "Loads.qsz"}) {
    files.push_back(JoinPath(GetMemberFolder(), name));
  }
  const std::string layout = GetProgramId() == ProgramId::Pavrel ? "Pavrel" : "Tolvane";
  for (const std::string& program : {layout, std::string("Bindero")}) {
    const std::string ini = program + ".ini";
    files.push_back(FirstOf({JoinPath(root, program, ini), JoinPath(root, "Release", ini)}));
  }
  const std::vector<std::string> databases = ListFiles(GetDatabaseFolder(), "*.ox*");
  for (const char* name : {ProductFileName, "Database.ini"}) files.push_back(JoinPath(GetDatabaseFolder(), name));
  std::erase_if(files, [](const std::string& file) { return !FileExists(file); });
  const bool installed = !files.empty() || !databases.empty();
  if (!installed && !FolderExists(folder)) return true;  // no folder stays behind
  if (!EnsureFolder(folder)) return false;
  const std::string reason = CopyFilesToFolder(folder, files), ofDatabases = BringDatabases(databases, folder);
  if (failure) *failure = reason.empty() ? ofDatabases : reason;
  return true;
}

bool Installation::CopyProfiles(const std::string& folder, ProgramId program) const {
  if (!FolderExists(programFolder) || !EnsureFolder(folder)) return false;
  const std::string beside = GetFolder(programFolder);
  const std::string bindero = JoinPath(beside, "Bindero/Bindero.ini"),
                    tolvane = JoinPath(beside, "Tolvane/Tolvane.ini"),
                    membrix = JoinPath(beside, "Membrix/Membrix.ini"), family = JoinPath(beside, "Membrix/Fendral.ini");
  switch (program) {
    case ProgramId::Membrix:
    case ProgramId::Bindero:
    case ProgramId::Tolvane:
    case ProgramId::ShearWalls: CopyFilesToFolder(folder, {membrix, family, tolvane, bindero}); break;
    default: break;
  }
  return true;
}

bool CopyFolder(const std::string& destination, const std::string& source) {
  if (!FolderExists(source) || !EnsureFolder(destination)) return false;
  std::vector<std::string> files = ListFiles(source);
  std::erase_if(files, [](const std::string& file) { return file.ends_with(".new"); });  // another program is saving
  CopyFilesToFolder(destination, files);
  return true;
}

std::string CopyFilesToFolder(const std::string& folder, const std::vector<std::string>& files) {
  std::string failure;
  for (const std::string& file : files) {
    if (!FileExists(file)) continue;
    try {
      CopyMissingFile(file, JoinPath(folder, GetFileName(file)));
    } catch (const FileError& error) {
      if (failure.empty()) failure = error.what();
    }
  }
  return failure;
}
