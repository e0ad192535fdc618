#include "platform/core/File.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <utility>

#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

FileError::Cause CauseOf(int error) {
  switch (error) {
    case ENOENT:
    case ENOTDIR: return FileError::Cause::NotFound;
    case EACCES:
    case EPERM:
    case EROFS: return FileError::Cause::AccessDenied;
    case ENOSPC:
    case EDQUOT:
    case EFBIG: return FileError::Cause::DiskFull;
    case EEXIST: return FileError::Cause::Exists;
    default: return FileError::Cause::Other;
  }
}

[[noreturn]] void Fail(std::string_view what, const std::string& path, int error = errno) {
  throw FileError(CauseOf(error), path, Format("%s %s: %s", what, path, strerror(error)));
}

class Descriptor {
 public:
  explicit Descriptor(int number) : number(number) {}
  ~Descriptor() {
    if (number >= 0) close(number);
  }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  int number;
};

// Removes the half-written file unless it has taken the old one's place.
struct NewFile {
  std::string path;
  bool kept = false;
  ~NewFile() {
    if (!kept) unlink(path.c_str());
  }
};

enum class Durability { OnDisk, Cached };

void WriteAll(const Descriptor& file, std::span<const uint8_t> content, const std::string& path) {
  for (size_t done = 0; done < content.size();) {
    const ssize_t written = write(file.number, content.data() + done, content.size() - done);
    if (written < 0 && errno != EINTR) Fail("Cannot write", path);
    if (written > 0) done += static_cast<size_t>(written);
  }
  struct stat state {};
  if (fstat(file.number, &state) != 0) Fail("Cannot write", path);
  if (static_cast<size_t>(state.st_size) != content.size()) Fail("Cannot write", path, ENOSPC);
}

// Failures name the file that the user knows.
void WriteNew(const std::string& path, std::span<const uint8_t> content, mode_t mode, const std::string& target,
              Durability durability) {
  Descriptor file(open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode));
  if (file.number < 0) Fail("Cannot write", target);
  WriteAll(file, content, target);
  if (durability == Durability::OnDisk && fsync(file.number) != 0) Fail("Cannot write", target);
  const int number = std::exchange(file.number, -1);
  if (close(number) != 0) Fail("Cannot write", target);
}

// The number of a process means something only within one container of one machine, and several may share a folder.
const std::string& GetProcessSpace() {
  static const std::string space = [] {
    char host[256] = "";
    gethostname(host, sizeof host - 1);
    std::error_code error;
    const std::string numbers = fs::read_symlink("/proc/self/ns/pid", error).string();
    return Format("%08x", static_cast<uint32_t>(std::hash<std::string>()(host + numbers)));
  }();
  return space;
}

// What a program that was killed while it saved has left beside the file: "name.PID.SPACE.new".
void RemoveAbandonedFiles(const std::string& target) {
  const std::string start = GetFileName(target) + ".", end = "." + GetProcessSpace() + ".new";
  std::error_code error;
  for (fs::directory_iterator entry(fs::absolute(target, error).parent_path(), error), last; !error && entry != last;
       entry.increment(error)) {
    const std::string name = entry->path().filename();
    long long process = 0;
    if (name.size() <= start.size() + end.size() || !name.starts_with(start) || !name.ends_with(end) ||
        !ParseInteger(name.substr(start.size(), name.size() - start.size() - end.size()), process) || process <= 0)
      continue;
    if (kill(static_cast<pid_t>(process), 0) != 0 && errno == ESRCH) unlink(entry->path().c_str());
  }
}

void ReplaceFile(const std::string& path, std::span<const uint8_t> content, Durability durability,
                 const std::function<void(const std::string&)>& check) {
  std::string target = PathForWriting(path);
  std::error_code error;
  if (fs::is_symlink(target, error)) target = fs::weakly_canonical(target, error).string();
  struct stat old {};
  const bool replaces = stat(target.c_str(), &old) == 0;
  if (replaces && !S_ISREG(old.st_mode)) Fail("Cannot write", path, S_ISDIR(old.st_mode) ? EISDIR : EINVAL);
  if (replaces && IsReadOnly(target)) Fail("Cannot write", path, EACCES);

  NewFile beside{Format("%s.%d.%s.new", target, getpid(), GetProcessSpace())};
  unlink(beside.path.c_str());
  WriteNew(beside.path, content, replaces ? old.st_mode & 0777 : 0666, target, durability);
  // Colleagues of the file's group could write it, whatever this user's umask says.
  if (replaces && chown(beside.path.c_str(), -1, old.st_gid) == 0) chmod(beside.path.c_str(), old.st_mode & 0777);
  if (check) check(beside.path);
  if (rename(beside.path.c_str(), target.c_str()) != 0) Fail("Cannot write", path);
  beside.kept = true;
  RemoveAbandonedFiles(target);
}

}  // namespace

std::vector<uint8_t> ReadFile(const std::string& path, size_t most) {
  const std::string found = FindPath(path);
  if (found.empty()) Fail("Cannot open", path, ENOENT);
  const Descriptor file(open(found.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
  struct stat state {};
  if (file.number < 0 || fstat(file.number, &state) != 0) Fail("Cannot open", path);
  if (!S_ISREG(state.st_mode)) Fail("Cannot open", path, S_ISDIR(state.st_mode) ? EISDIR : EINVAL);
  std::vector<uint8_t> content(std::min(most, static_cast<size_t>(state.st_size)));
  size_t done = 0;
  while (done < content.size()) {
    const ssize_t count = read(file.number, content.data() + done, content.size() - done);
    if (count < 0 && errno != EINTR) Fail("Cannot read", path);
    if (count == 0) break;
    if (count > 0) done += static_cast<size_t>(count);
  }
  content.resize(done);
  return content;
}

void SaveFile(const std::string& path, std::span<const uint8_t> content,
              const std::function<void(const std::string&)>& check) {
  ReplaceFile(path, content, Durability::OnDisk, check);
}

void SaveDerivedFile(const std::string& path, std::span<const uint8_t> content) {
  ReplaceFile(path, content, Durability::Cached, {});
}

void SaveDerivedFile(const std::string& path, std::string_view text) {
  SaveDerivedFile(path, std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

std::string DecodeText(std::span<const uint8_t> content) {
  std::string_view text(reinterpret_cast<const char*>(content.data()), content.size());
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  return IsUtf8(text) ? std::string(text) : FromWindows1252(text);
}

std::string ReadTextFile(const std::string& path) {
  return ReplaceAll(DecodeText(ReadFile(path)), "\r\n", "\n");
}

std::vector<std::string> ReadTextLines(const std::string& path) {
  std::vector<std::string> lines = Split(ReadTextFile(path), '\n');
  if (lines.back().empty()) lines.pop_back();
  return lines;
}

void SaveTextFile(const std::string& path, std::string_view text) {
  SaveFile(path, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void CreateFolders(const std::string& folder) {
  std::error_code error;
  fs::create_directories(PathForWriting(folder), error);
  if (error) Fail("Cannot create", folder, error.value());
}

bool CopyMissingFile(const std::string& from, const std::string& to) {
  if (!FindPath(to).empty()) return false;
  SaveFile(to, ReadFile(from));
  return true;
}

void MoveFile(const std::string& from, const std::string& to) {
  const std::string found = FindPath(from);
  if (found.empty()) Fail("Cannot move", from, ENOENT);
  if (rename(found.c_str(), PathForWriting(to).c_str()) == 0) return;
  if (errno != EXDEV) Fail("Cannot move", from);
  SaveFile(to, ReadFile(found));
  RemoveFile(found);
}

void RemoveFile(const std::string& path) {
  const std::string found = FindPath(path);
  // Another program may have been quicker.
  if (!found.empty() && unlink(found.c_str()) != 0 && errno != ENOENT) Fail("Cannot remove", path);
}

bool IsReadOnly(const std::string& path) {
  const std::string found = FindPath(path);
  struct stat state {};
  if (found.empty() || stat(found.c_str(), &state) != 0) return false;
  // Another program may have removed it meanwhile.
  return (state.st_mode & 0222) == 0 || (access(found.c_str(), W_OK) != 0 && errno != ENOENT);
}

int64_t GetFileTime(const std::string& path) {
  struct stat state {};
  return stat(FindPath(path).c_str(), &state) == 0 ? state.st_mtime : 0;
}

FileStamp GetFileStamp(const std::string& path) {
  struct stat state {};
  if (stat(FindPath(path).c_str(), &state) != 0) return {};
  return {state.st_ino, state.st_size, state.st_mtim.tv_sec, state.st_mtim.tv_nsec};
}

bool MayReplaceFile(const std::string& path, const FileStamp& known) {
  const FileStamp now = GetFileStamp(path);
  if (now == known || now == FileStamp()) return true;
  const std::string question = Format(
      "%s has been changed by another program since it was read. Saving loses those changes.\n\nReplace it anyway?",
      GetFileName(path));
  return AskUser({question, Severity::Warning, Buttons::YesNo}) == Answer::Yes;
}
