#pragma once
// A project: its description and the list of its member files, with one concept at
// most and any number of beams and columns.
#include <set>
#include <string>
#include <vector>

#include "common/settings/ProjectSettings.h"
#include "platform/core/File.h"

class ProjectFile {
 public:
  static constexpr int DefaultMaxOpenFiles = 10, MostOpenFiles = 30;

  ProjectFile() = default;                 // an object without a project: none is open
  explicit ProjectFile(std::string path);  // a new project, not yet saved
  // Opens a project, and finds member files that were moved together with it. Throws a FileError if the file
  // is missing, incomplete or of another kind.
  static ProjectFile Read(const std::string& path);
  void Write() { WriteAs(path_); }  // throws a FileError if writing fails, like WriteAs; the old file then stays
  void WriteAs(const std::string& path);
  // Asks the user if the file is gone, for example with a network drive. Returns false if it must not be written again.
  bool MayWrite() const;

  bool IsOpen() const { return !path_.empty(); }
  bool IsModified() const { return modified_; }
  const std::string& GetPath() const { return path_; }
  std::string GetFileName() const;

  const std::vector<std::string>& GetFiles() const { return files_; }
  bool ContainsFile(const std::string& path) const;
  // Returns true if the list of files changed. A project has only one concept, so a new one replaces the former.
  bool AddFile(const std::string& path);
  bool RemoveFile(const std::string& path);
  // A file that joins the project only because the user opens it may be a template: if it is then saved under another
  // name, the new file takes its place in the project. Call NoteSaved after each time a document was saved.
  void AddOpenedFile(const std::string& path);
  void NoteSaved(const std::string& formerPath, const std::string& path);
  // Looks for missing files in the folder of the project. Returns those that
  // aren't there either; they stay in the list.
  std::vector<std::string> RelocateMissingFiles();
  // In a copied folder, the project still lists the files of the original folder. Returns the listed files that have a
  // copy of the same name in the folder of the project. TakeCopiedFiles makes the project list these copies instead.
  std::vector<std::string> FindCopiedFiles() const;
  void TakeCopiedFiles();

  const WLProjectSettings& GetDescription() const { return description_; }
  void SetDescription(const WLProjectSettings& description);
  int GetMaxOpenFiles() const { return maxOpenFiles_; }  // greatest number of documents that open with the project
  void SetMaxOpenFiles(int count);

 private:
  void JoinChangesOfOthers();
  std::string GetPlaceBeside(const std::string& file) const;  // path of a file of this name in the project's folder

  std::string path_;
  FileStamp stamp_;  // identifies the state of the file when it was last read or written
  std::vector<std::string> files_;
  std::vector<std::string> storedFiles_;  // the member files in the list when the project was last read or written
  std::set<std::string> onlyOpened_;      // files that joined by AddOpenedFile, and were not saved since
  WLProjectSettings description_;
  int maxOpenFiles_ = DefaultMaxOpenFiles;
  int versionMajor_ = 1, versionMinor_ = 0;
  bool modified_ = false;
};
