#pragma once
#include <optional>
#include <string>
#include <vector>

// The data folders of the suite's programs. Each program version is one entry with two folders: one
// for all users, and one of the current user.
class DataFolderList {
 public:
  DataFolderList() { FillFolderList(); }
  void FillFolderList();

  size_t GetCount() const { return entries_.size(); }
  const std::string& GetName(size_t entry) const { return entries_.at(entry).name; }
  // Returns the folder with the files for all users, or nothing if the system has no place for such files.
  std::string GetAllUsersFolder(size_t entry) const;
  std::string GetUserFolder(size_t entry) const;

  // Returns the question that the user has to accept before RemoveDataFiles.
  std::string GetConfirmation(size_t entry, bool currentUserOnly) const;
  struct Failure {
    int error = 0;
    std::string text;
  };
  // Deletes the folders of an entry, or only that of the current user, and fills the list
  // again. Returns the first failure, or nothing.
  std::optional<Failure> RemoveDataFiles(size_t entry, bool currentUserOnly);

 private:
  struct Entry {
    std::string name;
    std::vector<std::string> below;  // names of the folders on the way from the suite's folder to that of the version
  };
  std::vector<std::string> ReadFolders(const std::vector<std::string>& below) const;
  void AddVersion(const std::vector<std::string>& below);

  std::string allUsersRoot_, userRoot_;
  std::vector<Entry> entries_;
};
