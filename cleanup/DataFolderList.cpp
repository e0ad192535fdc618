#include "cleanup/DataFolderList.h"

#include <cstring>
#include <filesystem>
#include <set>

#include "cleanup/DeleteDirectory.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

constexpr char kFamily[] = "Fendral", kResults[] = "OutputFiles";  // results of documents are no program's data
const std::set<std::string> kProgramVariants{"Standard", "Expanded", "Internal"};

std::vector<std::string> With(std::vector<std::string> folders, const std::string& name) {
  folders.push_back(name);
  return folders;
}

std::vector<std::string> FromRoot(const std::vector<std::string>& below) {
  std::vector<std::string> folders{kFamily};
  folders.insert(folders.end(), below.begin(), below.end());
  return folders;
}

std::string PathOf(const std::string& root, const std::vector<std::string>& below) {
  if (root.size() < 2) return {};
  std::string path = root;
  for (const std::string& name : FromRoot(below)) path = JoinPath(path, name);
  return path;
}

}  // namespace

// Folders of both places: without rights to write for all users there is only the user's own. Links are no folders.
std::vector<std::string> DataFolderList::ReadFolders(const std::vector<std::string>& below) const {
  std::set<std::string> names;
  for (const std::string& root : {allUsersRoot_, userRoot_}) {
    std::error_code error;
    const std::string path = PathOf(root, below);
    if (path.empty() || !fs::is_directory(fs::symlink_status(path, error))) continue;
    for (fs::directory_iterator entry(path, error), end; !error && entry != end; entry.increment(error)) {
      std::error_code unreadable;
      if (fs::is_directory(entry->symlink_status(unreadable))) names.insert(entry->path().filename().string());
    }
  }
  return {names.begin(), names.end()};
}

void DataFolderList::FillFolderList() {
  allUsersRoot_ = CommonDataRoot();
  userRoot_ = UserDataRoot();
  entries_.clear();
  for (const std::string& product : ReadFolders({})) {
    if (product == kResults) continue;
    for (const std::string& program : ReadFolders({product})) {
      for (const std::string& version : ReadFolders({product, program})) AddVersion({product, program, version});
    }
  }
}

void DataFolderList::AddVersion(const std::vector<std::string>& below) {
  const std::string program = below[0] == "OXR" ? below[1] : below[0] + " " + below[1];
  const std::string name = program + " Version " + below[2];
  // A folder with files of its own is a program's; what the user has put below it is no variant.
  const bool inUse = !ListFiles(PathOf(userRoot_, below)).empty() || !ListFiles(PathOf(allUsersRoot_, below)).empty();
  std::vector<std::string> variants = ReadFolders(below);
  std::erase_if(variants, [&](const std::string& folder) {
    return folder == "Backup" || (inUse && !kProgramVariants.contains(folder));
  });
  if (inUse || variants.empty()) entries_.push_back({name, below});
  for (const std::string& variant : variants) entries_.push_back({name + " " + variant, With(below, variant)});
}

std::string DataFolderList::GetAllUsersFolder(size_t entry) const {
  return PathOf(allUsersRoot_, entries_.at(entry).below);
}
std::string DataFolderList::GetUserFolder(size_t entry) const {
  return PathOf(userRoot_, entries_.at(entry).below);
}

std::string DataFolderList::GetConfirmation(size_t entry, bool currentUserOnly) const {
  const std::string own = GetUserFolder(entry), shared = GetAllUsersFolder(entry);
  if (currentUserOnly || own.empty()) {
    return Format("Are you sure you want to delete all the files in the following folder?\n\t%s",
                  currentUserOnly ? own : shared);
  }
  return Format("Are you sure you want to delete all the files in the following folders?\n\t%s\n\t%s", own, shared);
}

std::optional<DataFolderList::Failure> DataFolderList::RemoveDataFiles(size_t entry, bool currentUserOnly) {
  const std::vector<std::string> below = FromRoot(entries_.at(entry).below);
  std::optional<Failure> failure;
  for (const std::string& root : {userRoot_, currentUserOnly ? std::string() : allUsersRoot_}) {
    if (root.empty() || failure) continue;
    if (const int error = DeleteDirectory(root, below)) {
      failure = {error, Format("Failed to delete folder %s failed with error %d: %s",
                               PathOf(root, entries_.at(entry).below), error, strerror(error))};
    }
  }
  FillFolderList();
  return failure;
}
