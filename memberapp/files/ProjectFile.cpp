#include "memberapp/files/ProjectFile.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "common/documents/ResultFiles.h"
#include "platform/core/File.h"
#include "platform/core/OneLine.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

constexpr const char *VersionHeading = "VERSION:", *DescriptionHeading = "PROJECT DESCRIPTION:",
                     *FilesHeading = "FILE DESCRIPTION:", *MaxOpenHeading = "MAXIMUM DEFAULT OPEN FILES:";
constexpr int DamagedProjectText = 64204;

class ProjectReader {
 public:
  explicit ProjectReader(const std::string& path) : path_(path), lines_(ReadTextLines(path)) {}

  const std::string& Line() {
    Require(next_++ < lines_.size());
    return lines_[next_ - 1];
  }
  void Heading(const char* heading) { Require(Line() == heading); }
  int Number(int least) {
    long long number = 0;
    Require(ParseInteger(Line(), number) && number >= least && number <= INT32_MAX);
    return static_cast<int>(number);
  }

 private:
  void Require(bool holds) const {
    if (!holds) throw FileError(FileError::Cause::Foreign, path_, Format(LoadText(DamagedProjectText), path_, next_));
  }

  std::string path_;
  std::vector<std::string> lines_;
  size_t next_ = 0;
};

bool IsConceptFile(const std::string& path) {
  return DocumentKindFromExtension(path) == DocumentKind::Concept;
}

// Returns the simplest path of a file, which can have several, like "job/./beam.qzbu". After a link to a folder, ".."
// may mean another folder: such a path isn't simplified.
std::string PlainPath(const std::string& path) {
  const std::string normal = NormalPath(path), plain = fs::path(normal).lexically_normal();
  std::error_code error;
  return normal.find("..") == normal.npos || fs::equivalent(normal, plain, error) ? plain : normal;
}

// Finds files regardless of upper and lower case. Reads each folder only once, since a
// project can list thousands of missing files.
class FileFinder {
 public:
  std::string Find(const std::string& path) {
    std::error_code error;
    if (fs::is_regular_file(path, error)) return path;
    const std::string folder = GetFolder(path);
    auto known = folders_.find(folder);
    if (known == folders_.end()) {
      known = folders_.emplace(folder, Names()).first;
      for (const std::string& file : ListFiles(folder.empty() ? "." : folder, "*"))
        known->second.emplace(ToLower(::GetFileName(file)), folder.empty() ? ::GetFileName(file) : file);
    }
    const auto found = known->second.find(ToLower(::GetFileName(path)));
    return found == known->second.end() ? "" : found->second;
  }

 private:
  using Names = std::map<std::string, std::string>;
  std::map<std::string, Names> folders_;
};

using PathSet = std::set<std::string>;
PathSet AsSet(const std::vector<std::string>& files) {
  return {files.begin(), files.end()};
}

std::string AsOneLine(const std::string& text) {
  return ReplaceAll(ReplaceAll(text, "\r", " "), "\n", " ") + "\n";
}

}  // namespace

ProjectFile::ProjectFile(std::string path) : path_(std::move(path)), modified_(true) {}

ProjectFile ProjectFile::Read(const std::string& path) {
  const FileStamp stamp = GetFileStamp(path);
  ProjectReader reader(path);
  ProjectFile project(path);
  project.stamp_ = stamp;
  reader.Heading(VersionHeading);
  project.versionMajor_ = reader.Number(1);
  project.versionMinor_ = reader.Number(0);
  reader.Heading(DescriptionHeading);
  for (std::string& line : project.description_.Lines) line = ToOneLine(reader.Line());
  reader.Heading(FilesHeading);
  PathSet known;
  std::optional<size_t> building;
  for (int count = reader.Number(INT32_MIN); count > 0; --count) {
    const std::string file = PlainPath(reader.Line());
    if (file.empty() || !known.insert(file).second) continue;
    const bool isConcept = IsConceptFile(file);
    if (isConcept && building) {
      project.files_[*building] = file;  // a second concept replaces the first one
      continue;
    }
    if (isConcept) building = project.files_.size();
    project.files_.push_back(file);
  }
  reader.Heading(MaxOpenHeading);
  project.maxOpenFiles_ = std::min(reader.Number(1), MostOpenFiles);
  project.modified_ = false;
  project.storedFiles_ = project.files_;
  project.RelocateMissingFiles();
  return project;
}

// Takes over changes that other programs have made to the list of files since this program read it.
void ProjectFile::JoinChangesOfOthers() {
  if (storedFiles_.empty() && !FileExists(path_)) return;
  ProjectFile now;
  try {
    now = Read(path_);
  } catch (const FileError&) {
    return;  // the file is missing or damaged, and is written again
  }
  const PathSet before = AsSet(storedFiles_), after = AsSet(now.storedFiles_);
  std::erase_if(files_, [&](const std::string& file) { return before.contains(file) && !after.contains(file); });
  for (const std::string& file : now.storedFiles_)
    if (!before.contains(file)) AddFile(file);
}

bool ProjectFile::MayWrite() const {
  return FileExists(path_) || MayReplaceFile(path_, stamp_);
}

void ProjectFile::WriteAs(const std::string& path) {
  if (path == path_) JoinChangesOfOthers();
  std::string text = Format("%s\n%d\n%d\n%s\n", VersionHeading, versionMajor_, versionMinor_, DescriptionHeading);
  for (const std::string& line : description_.Lines) text += AsOneLine(line);
  text += Format("%s\n%d\n", FilesHeading, files_.size());
  for (const std::string& file : files_) text += AsOneLine(file);
  text += Format("%s\n%d\n", MaxOpenHeading, maxOpenFiles_);
  std::optional<KnownPlace> place;
  if (path == path_) place.emplace(path, stamp_);
  SaveTextFile(path, text);
  stamp_ = GetFileStamp(path);
  path_ = path;
  storedFiles_ = files_;
  modified_ = false;
}

std::string ProjectFile::GetFileName() const {
  return ::GetFileName(path_);
}

bool ProjectFile::ContainsFile(const std::string& path) const {
  return std::find(files_.begin(), files_.end(), PlainPath(path)) != files_.end();
}

bool ProjectFile::AddFile(const std::string& added) {
  const std::string path = PlainPath(added);
  if (ContainsFile(path)) return false;
  modified_ = true;
  if (path.empty()) return false;  // documents without a name are added when they are saved
  const auto replaced = IsConceptFile(path) ? std::find_if(files_.begin(), files_.end(), IsConceptFile) : files_.end();
  if (replaced == files_.end())
    files_.push_back(path);
  else
    *replaced = path;
  return true;
}

bool ProjectFile::RemoveFile(const std::string& path) {
  const bool listed = std::erase(files_, PlainPath(path)) > 0;
  modified_ |= listed;
  return listed;
}

void ProjectFile::AddOpenedFile(const std::string& path) {
  if (AddFile(path)) onlyOpened_.insert(PlainPath(path));
}

void ProjectFile::NoteSaved(const std::string& formerPath, const std::string& path) {
  const bool onlyOpened = onlyOpened_.erase(PlainPath(formerPath)) > 0;
  if (onlyOpened && PlainPath(path) != PlainPath(formerPath)) RemoveFile(formerPath);
}

std::string ProjectFile::GetPlaceBeside(const std::string& file) const {
  return JoinPath(GetFolder(path_), ::GetFileName(file));
}

std::vector<std::string> ProjectFile::RelocateMissingFiles() {
  FileFinder finder;
  PathSet listed = AsSet(files_);
  std::vector<std::string> files, missing;
  for (const std::string& file : files_) {
    const bool isThere = !finder.Find(file).empty();
    const std::string beside = isThere ? "" : finder.Find(GetPlaceBeside(file));
    if (!isThere && beside.empty()) missing.push_back(file);
    modified_ |= !beside.empty();
    if (beside.empty())
      files.push_back(file);
    else if (listed.insert(beside).second)
      files.push_back(beside);
  }
  files_ = std::move(files);
  return missing;
}

std::vector<std::string> ProjectFile::FindCopiedFiles() const {
  FileFinder finder;
  const PathSet listed = AsSet(files_);
  std::vector<std::string> copied;
  std::error_code gone;
  for (const std::string& file : files_) {
    const std::string beside = finder.Find(GetPlaceBeside(file)), found = beside.empty() ? "" : finder.Find(file);
    if (!found.empty() && !listed.contains(beside) && !fs::equivalent(found, beside, gone)) copied.push_back(file);
  }
  return copied;
}

void ProjectFile::TakeCopiedFiles() {
  FileFinder finder;
  for (const std::string& file : FindCopiedFiles()) {
    const std::string beside = finder.Find(GetPlaceBeside(file));
    if (ContainsFile(beside))
      RemoveFile(file);
    else
      std::replace(files_.begin(), files_.end(), file, beside);
    modified_ = true;
  }
}

void ProjectFile::SetDescription(const WLProjectSettings& description) {
  modified_ |= description != description_;
  description_ = description;
}

void ProjectFile::SetMaxOpenFiles(int count) {
  modified_ |= count != maxOpenFiles_;
  maxOpenFiles_ = count;
}
