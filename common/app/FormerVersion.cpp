#include "common/app/FormerVersion.h"

#include <algorithm>
#include <filesystem>

#include "common/app/Installation.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/ProductColumns.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"

namespace {

constexpr const char* Unfinished = ".new";  // follows the name of a folder that isn't complete yet

bool IsOwnDatabase(const std::string& path) {
  try {
    return ReadDatabaseHeader(path).custom;
  } catch (const SuiteError&) {
    return false;
  }
}

// Removes databases from the list that neither the user nor the new version has.
void RemoveMissingDatabases(const std::string& folder, const std::string& installedDatabases) {
  const std::string path = JoinPath(folder, "Database.ini");
  if (!FileExists(path)) return;
  Profile list(path);
  for (int number = 0; number <= static_cast<int>(DatabaseType::WallSlab); ++number) {
    const auto type = static_cast<DatabaseType>(number);
    if (list.GetInt(GetDatabaseCountSection(), std::string(GetDatabaseKey(type))) == 0) continue;
    std::vector<DatabaseListEntry> entries = ReadDatabaseList(list, type);
    const auto isMissing = [&](const DatabaseListEntry& entry) {
      return !FileExists(JoinPath(folder, entry.file)) && !FileExists(JoinPath(installedDatabases, entry.file));
    };
    if (std::erase_if(entries, isMissing) > 0) WriteDatabaseList(list, type, entries);
  }
  list.Save();
}

std::string CreateUnfinishedFolder(const std::string& folder) {
  int number = 1;
  while (!std::filesystem::create_directory(folder + Unfinished + std::to_string(number))) ++number;
  return folder + Unfinished + std::to_string(number);
}

// Repeats the removal while another program writes into the same folder or removes its files, too.
void RemoveFolder(const std::string& folder) {
  constexpr int mostAttempts = 100;
  std::error_code ignored;
  for (int attempt = 0; attempt < mostAttempts && FolderExists(folder); ++attempt)
    std::filesystem::remove_all(folder, ignored);
}

// Removes the folders of other programs that are still copying, and of those that were ended meanwhile.
void RemoveUnfinishedFolders(const std::string& folder) {
  const std::string start = GetFileName(folder) + Unfinished;
  std::error_code error;
  for (std::filesystem::directory_iterator entry(GetFolder(folder), error), last; !error && entry != last;
       entry.increment(error))
    if (entry->path().filename().string().starts_with(start)) RemoveFolder(entry->path().string());
}

}  // namespace

std::optional<std::string> TakeOverOwnFiles(const std::string& former, const std::string& folder,
                                            const std::string& installedDatabases) {
  if (folder.empty() || FolderExists(folder)) return std::nullopt;
  std::vector<std::string> files;
  for (const char* pattern : {"*.ini", "*.qss", "*.qsz", "*.qsl", ProductFileName})
    for (const std::string& file : ListFiles(former, pattern)) files.push_back(file);
  for (const std::string& file : ListFiles(former, "*.ox*"))
    if (IsOwnDatabase(file)) files.push_back(file);
  // The folder gets its name only when it is complete. If the program is ended before, the next start begins again.
  // Several programs may start at once. Each copies into a folder of its own, and the first complete one counts.
  std::string unfinished;
  std::optional<std::string> failure;
  try {
    CreateFolders(GetFolder(folder));
    unfinished = CreateUnfinishedFolder(folder);
    failure = CopyFilesToFolder(unfinished, files);
    RemoveMissingDatabases(unfinished, installedDatabases);
    std::filesystem::rename(unfinished, folder);
  } catch (const std::exception& error) {
    // If the folder exists now, another program was faster, and has told the user.
    failure = FolderExists(folder) ? std::nullopt : std::optional<std::string>(error.what());
    RemoveFolder(unfinished);
  }
  if (FolderExists(folder)) RemoveUnfinishedFolders(folder);
  return failure;
}
