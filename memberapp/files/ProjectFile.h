#pragma once
// The member files of one job, with its description: one concept at most, and any number of beams and columns.
#include <string>
#include <vector>

#include "common/settings/ProjectSettings.h"
#include "platform/core/File.h"

class ProjectFile {
 public:
  static constexpr int DefaultMaxOpenFiles = 10, MostOpenFiles = 30;

  ProjectFile() = default;                 // none is open
  explicit ProjectFile(std::string path);  // a new one, not written yet
  // Files that were moved with it are found again. Throws a FileError for a file that is missing, short or foreign.
  static ProjectFile Read(const std::string& path);
  void Write() { WriteAs(path_); }  // throws a FileError, as the next, and nothing has changed then
  void WriteAs(const std::string& path);

  bool IsOpen() const { return !path_.empty(); }
  bool IsModified() const { return modified_; }
  const std::string& GetPath() const { return path_; }
  std::string GetFileName() const;

  const std::vector<std::string>& GetFiles() const { return files_; }
  bool ContainsFile(const std::string& path) const;
  bool AddFile(const std::string& path);  // true when the list changed; a concept takes the place of another
  bool RemoveFile(const std::string& path);
  // A file that is not at its path is looked for beside the project. Returns those that are not there either; they stay
  // in the list.
  std::vector<std::string> RelocateMissingFiles();
  // A copy of a whole folder still lists the files of the original. Returns those that have a namesake beside the
  // project, which the next takes in their place.
  std::vector<std::string> FindCopiedFiles() const;
  void TakeCopiedFiles();

  const WLProjectSettings& GetDescription() const { return description_; }
  void SetDescription(const WLProjectSettings& description);
  int GetMaxOpenFiles() const { return maxOpenFiles_; }  // that open with the project
  void SetMaxOpenFiles(int count);

 private:
  void JoinChangesOfOthers();
  std::string GetPlaceBeside(const std::string& file) const;  // the path that its namesake beside the project has

  std::string path_;
  FileStamp stamp_;  // of the file as it was read or last written
  std::vector<std::string> files_;
  std::vector<std::string> storedFiles_;  // as this program last read or wrote them
  WLProjectSettings description_;
  int maxOpenFiles_ = DefaultMaxOpenFiles;
  int versionMajor_ = 1, versionMinor_ = 0;
  bool modified_ = false;
};
