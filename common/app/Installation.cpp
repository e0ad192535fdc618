#include "common/app/Installation.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <optional>

#include "common/edition/EditionTable.h"
#include "common/edition/InstalledFiles.h"
#include "common/edition/ProgramVersion.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/ProductColumns.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* DatabaseList = "Database.ini";

// Returns the first of these paths that exists.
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
    return true;  // an unreadable database may be replaced
  }
}

// Copies the marks of the user, who can exclude species, grades and sections from the lists of the programs.
void TakeMarks(MaterialDatabase& database, const MaterialDatabase& marked) {
  const auto takeAll = [](auto& records, const auto& from, const auto& isSame, const auto& takeOne) {
    for (auto& record : records) {
      const auto found = std::ranges::find_if(from, [&](const auto& each) { return isSame(each, record); });
      if (found != from.end()) takeOne(record, *found);
    }
  };
  const auto isSameSize = [](const DBSection& a, const DBSection& b) {
    const auto isSame = [&](float DBSection::*size) {  // apart from the rounding by a conversion of units
      return std::fabs(a.*size - b.*size) <= 1e-4f * std::fabs(b.*size);
    };
    return isSame(&DBSection::b) && isSame(&DBSection::d) && isSame(&DBSection::nominalT) &&
           isSame(&DBSection::nominalMass);
  };
  const auto isSameGrade = [](const DatabaseGrade& a, const DatabaseGrade& b) {
    return a.records.front().name == b.records.front().name;
  };
  const auto isSameSpecies = [](const DatabaseSpecies& a, const DatabaseSpecies& b) {
    return a.record.name == b.record.name;
  };
  takeAll(database.species, marked.species, isSameSpecies, [&](DatabaseSpecies& species, const DatabaseSpecies& from) {
    species.record.useFlags = from.record.useFlags;
    takeAll(species.grades, from.grades, isSameGrade, [&](DatabaseGrade& grade, const DatabaseGrade& fromGrade) {
      for (DBGrade& set : grade.records) set.useFlags = fromGrade.records.front().useFlags;
      takeAll(grade.sections, fromGrade.sections, isSameSize,
              [](DBSection& section, const DBSection& other) { section.useFlags = other.useFlags; });
    });
  });
}

// Returns the installed database with the marks of the user's copy, or nothing if the copy is already the same.
std::optional<std::vector<uint8_t>> UpdateCopy(const std::string& installed, const std::string& copy) {
  const std::vector<uint8_t> content = ReadFile(installed), before = ReadFile(copy);
  if (content == before) return {};
  try {
    const auto update = [&](DatabaseUnits units) {
      MaterialDatabase database = ReadDatabase(content, installed, units);
      TakeMarks(database, ReadDatabase(before, copy, units));
      return EncodeDatabase(database);
    };
    // After the user has set marks in Tabwright, the copy is in metric units, whatever the units of the original.
    if (update(DatabaseUnits::Metric) == EncodeDatabase(ReadDatabase(before, copy, DatabaseUnits::Metric))) return {};
    const bool metric = ReadDatabaseHeader(installed).unitSystem != 0;
    return update(metric ? DatabaseUnits::Metric : DatabaseUnits::Imperial);
  } catch (const FileError&) {
    return content;  // a copy that can't be read has no marks
  }
}

// Copies an installed database unless the folder has a current copy. Returns true if the folder had none. Users can't
// change the values of standard databases, so the copy always gets the installed values. It keeps the user's marks.
bool BringDatabase(const std::string& installed, const std::string& folder) {
  // A copy gets the time of its original. Some file systems store times in steps of 2 s.
  constexpr std::chrono::seconds coarsestClock{2};
  const std::string path = JoinPath(folder, GetFileName(installed)), copy = FindPath(path);
  const auto time = fs::last_write_time(installed);
  std::optional<std::vector<uint8_t>> content;
  if (copy.empty())
    content = ReadFile(installed);
  else if (std::chrono::abs(fs::last_write_time(copy) - time) > coarsestClock && IsStandardDatabase(copy))
    content = UpdateCopy(installed, copy);
  if (!content) return false;
  SaveFile(path, *content);
  std::error_code notOurs;
  fs::last_write_time(FindPath(path), time, notOurs);
  return copy.empty();
}

// Adds new databases to the user's list, since programs only use databases in this list. If the list
// has the same material in a file that is no longer installed, that file is an old copy without
// corrections, and the new one replaces it.
void ListNewDatabases(const std::vector<std::string>& files, const std::string& source, const std::string& folder) {
  const Profile installed(JoinPath(source, DatabaseList));
  Profile own(JoinPath(folder, DatabaseList));
  const auto isOldCopy = [&](const std::string& file) {
    return !FileExists(JoinPath(source, file)) && IsStandardDatabase(JoinPath(folder, file));
  };
  bool changed = false;
  for (int number = 0; number <= static_cast<int>(DatabaseType::WallSlab); ++number) {
    const auto type = static_cast<DatabaseType>(number);
    if (installed.GetInt(GetDatabaseCountSection(), std::string(GetDatabaseKey(type))) == 0) continue;
    std::vector<DatabaseListEntry> entries = ReadDatabaseList(own, type);
    const size_t before = entries.size();
    bool replaced = false;
    for (const DatabaseListEntry& entry : ReadDatabaseList(installed, type)) {
      const auto isThis = [&](const std::string& file) { return EqualNoCase(file, entry.file); };
      if (std::ranges::none_of(files, isThis) || std::ranges::any_of(entries, isThis, &DatabaseListEntry::file))
        continue;
      const auto same = std::ranges::find_if(
          entries, [&](const DatabaseListEntry& each) { return EqualNoCase(each.material, entry.material); });
      if (same == entries.end())
        entries.push_back(entry);
      else if (isOldCopy(same->file))  // a user's own database stays in the list
        same->file = entry.file, replaced = true;
    }
    if (entries.size() == before && !replaced) continue;
    WriteDatabaseList(own, type, entries);
    changed = true;
  }
  if (changed) own.Save();
}

// Copies the databases and updates the list. Returns the reason of the first failure, or an empty text.
std::string BringDatabases(const std::vector<std::string>& installed, const std::string& folder, bool hadList) {
  std::string failure;
  const auto attempt = [&](const auto& step) {
    try {
      step();
    } catch (const std::exception& error) {
      if (failure.empty()) failure = error.what();
    }
  };
  std::vector<std::string> added;
  for (const std::string& file : installed)
    attempt([&] {
      if (BringDatabase(file, folder)) added.push_back(GetFileName(file));
    });
  if (hadList && !added.empty()) attempt([&] { ListNewDatabases(added, GetFolder(installed.front()), folder); });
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

// Returns the folder `name` of the suite. An edition without `suiteFolders` may keep the same files in
// the program's own folder. For such an edition, that folder is returned if it contains the file
// `profile`, or if the suite has no folder `name`.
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
  const std::string layout = IsPavrel() ? "Pavrel" : "Tolvane";
  for (const std::string& program : {layout, std::string("Bindero")}) {
    const std::string ini = program + ".ini";
    files.push_back(FirstOf({JoinPath(root, program, ini), JoinPath(root, "Release", ini)}));
  }
  const std::vector<std::string> databases = ListFiles(GetDatabaseFolder(), "*.ox*");
  for (const char* name : {ProductFileName, DatabaseList}) files.push_back(JoinPath(GetDatabaseFolder(), name));
  std::erase_if(files, [](const std::string& file) { return !FileExists(file); });
  const bool installed = !files.empty() || !databases.empty();
  if (!installed && !FolderExists(folder)) return true;  // don't create an empty folder
  if (!EnsureFolder(folder)) return false;
  const bool hadList = FileExists(JoinPath(folder, DatabaseList));
  const std::string reason = CopyFilesToFolder(folder, files), ofDatabases = BringDatabases(databases, folder, hadList);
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
  // Ignores files that another program is saving, and journals of databases: next to a copy, a journal could change it.
  constexpr std::string_view unfinished[] = {".new", "-journal", "-wal", "-shm"};
  std::vector<std::string> files = ListFiles(source);
  std::erase_if(files, [&](const std::string& file) {
    return std::ranges::any_of(unfinished, [&](std::string_view ending) { return ToLower(file).ends_with(ending); });
  });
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
