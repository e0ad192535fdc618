#include "memberapp/files/ProjectFile.h"

#include <algorithm>
#include <filesystem>

#include "common/documents/ResultFiles.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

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

std::string AsOneLine(const std::string& text) {
  return ReplaceAll(ReplaceAll(text, "\r", " "), "\n", " ") + "\n";
}

}  // namespace

ProjectFile::ProjectFile(std::string path) : path_(std::move(path)), modified_(true) {}

ProjectFile ProjectFile::Read(const std::string& path) {
  ProjectReader reader(path);
  ProjectFile project(path);
  reader.Heading(VersionHeading);
  project.versionMajor_ = reader.Number(1);
  project.versionMinor_ = reader.Number(0);
  reader.Heading(DescriptionHeading);
  for (std::string& line : project.description_.Lines) line = reader.Line();
  reader.Heading(FilesHeading);
  for (int count = reader.Number(INT32_MIN); count > 0; --count) project.AddFile(reader.Line());
  reader.Heading(MaxOpenHeading);
  project.maxOpenFiles_ = reader.Number(1);
  project.modified_ = false;
  project.storedFiles_ = project.files_;
  project.RelocateMissingFiles();
  return project;
}

// Another program may have added files to the project, or taken some out, since this one read it.
void ProjectFile::JoinChangesOfOthers() {
  if (storedFiles_.empty() && !FileExists(path_)) return;
  ProjectFile now;
  try {
    now = Read(path_);
  } catch (const FileError&) {
    return;  // gone or spoilt: it is written anew
  }
  const auto has = [](const std::vector<std::string>& files, const std::string& file) {
    return std::ranges::find(files, file) != files.end();
  };
  std::erase_if(files_,
                [&](const std::string& file) { return has(storedFiles_, file) && !has(now.storedFiles_, file); });
  for (const std::string& file : now.storedFiles_)
    if (!has(storedFiles_, file)) AddFile(file);
}

void ProjectFile::WriteAs(const std::string& path) {
  if (path == path_) JoinChangesOfOthers();
  std::string text = Format("%s\n%d\n%d\n%s\n", VersionHeading, versionMajor_, versionMinor_, DescriptionHeading);
  for (const std::string& line : description_.Lines) text += AsOneLine(line);
  text += Format("%s\n%d\n", FilesHeading, files_.size());
  for (const std::string& file : files_) text += AsOneLine(file);
  text += Format("%s\n%d\n", MaxOpenHeading, maxOpenFiles_);
  SaveTextFile(path, text);
  path_ = path;
  storedFiles_ = files_;
  modified_ = false;
}

std::string ProjectFile::GetFileName() const {
  return ::GetFileName(path_);
}

bool ProjectFile::ContainsFile(const std::string& path) const {
  return std::find(files_.begin(), files_.end(), path) != files_.end();
}

bool ProjectFile::AddFile(const std::string& path) {
  if (ContainsFile(path)) return false;
  modified_ = true;
  if (path.empty()) return false;  // a document without a name joins when it is saved
  const auto replaced = IsConceptFile(path) ? std::find_if(files_.begin(), files_.end(), IsConceptFile) : files_.end();
  if (replaced == files_.end())
    files_.push_back(path);
  else
    *replaced = path;
  return true;
}

bool ProjectFile::RemoveFile(const std::string& path) {
  const bool listed = std::erase(files_, path) > 0;
  modified_ |= listed;
  return listed;
}

std::string ProjectFile::FindBeside(const std::string& file) const {
  return FindPath(JoinPath(GetFolder(path_), ::GetFileName(file)));
}

void ProjectFile::Replace(const std::string& file, const std::string& beside) {
  if (ContainsFile(beside)) {
    RemoveFile(file);
  } else {
    std::replace(files_.begin(), files_.end(), file, beside);
    modified_ = true;
  }
}

std::vector<std::string> ProjectFile::RelocateMissingFiles() {
  std::vector<std::string> missing;
  for (const std::string& file : std::vector(files_)) {
    if (FileExists(file)) continue;
    const std::string beside = FindBeside(file);
    if (beside.empty())
      missing.push_back(file);
    else
      Replace(file, beside);
  }
  return missing;
}

std::vector<std::string> ProjectFile::FindCopiedFiles() const {
  std::vector<std::string> copied;
  std::error_code gone;
  for (const std::string& file : files_)
    if (const std::string beside = FindBeside(file); !beside.empty() && !ContainsFile(beside) && FileExists(file) &&
                                                     !std::filesystem::equivalent(FindPath(file), beside, gone))
      copied.push_back(file);
  return copied;
}

void ProjectFile::TakeCopiedFiles() {
  for (const std::string& file : FindCopiedFiles()) Replace(file, FindBeside(file));
}

void ProjectFile::SetDescription(const WLProjectSettings& description) {
  modified_ |= description != description_;
  description_ = description;
}

void ProjectFile::SetMaxOpenFiles(int count) {
  modified_ |= count != maxOpenFiles_;
  maxOpenFiles_ = count;
}
