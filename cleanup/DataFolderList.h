#pragma once
#include <optional>
#include <string>
#include <vector>

// The data folders that the suite's programs have made, one entry for each program version, with its folder for all
// users and its twin of the current user.
class DataFolderList {
 public:
  DataFolderList() { FillFolderList(); }
  void FillFolderList();

  size_t GetCount() const { return entries_.size(); }
  const std::string& GetName(size_t entry) const { return entries_.at(entry).name; }
  std::string GetAllUsersFolder(size_t entry) const;  // empty where the desktop has no such place
  std::string GetUserFolder(size_t entry) const;

  // What the user must agree to before RemoveDataFiles.
  std::string GetConfirmation(size_t entry, bool currentUserOnly) const;
  struct Failure {
    int error = 0;
    std::string text;
  };
  std::optional<Failure> RemoveDataFiles(size_t entry, bool currentUserOnly);  // and fills the list again

 private:
  struct Entry {
    std::string name;
    std::vector<std::string> below;  // the way from the family's folder
  };
  std::vector<std::string> ReadFolders(const std::vector<std::string>& below) const;
  void AddVersion(const std::vector<std::string>& below);

  std::string allUsersRoot_, userRoot_;
  std::vector<Entry> entries_;
};
