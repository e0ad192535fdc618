#include "platform/core/File.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <optional>
#include <utility>

#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/LineFiles.h"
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
  Descriptor(Descriptor&& other) noexcept : number(std::exchange(other.number, -1)) {}
  ~Descriptor() {
    if (number >= 0) close(number);
  }
  int number;
};

// Removes an incomplete new file unless it has replaced the old one.
struct NewFile {
  std::string path;
  bool kept = false;
  ~NewFile() {
    if (!kept) unlink(path.c_str());
  }
};

enum class Kind { Document, Derived };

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

// Gives the new file the permissions of the old one, so that other users of its group can still write it, whatever the
// umask of this user is. If the group can't be kept, the new group gets only the permissions that everybody has.
void TakeRights(const Descriptor& file, const struct stat& old) {
  constexpr mode_t group = 070, everybody = 0777;
  mode_t mode = old.st_mode & everybody;
  if (fchown(file.number, -1, old.st_gid) != 0) mode &= ~group | (mode << 3);
  fchmod(file.number, mode);  // errors are ignored, since some file systems have no permissions
}

// Writes `content` into a new file at `path`, which will later replace `target`. Errors name `target`, since the
// user knows only that file. Permissions are set through the open file and not by its name, which somebody else
// could replace by a link in a shared folder.
void WriteNew(const std::string& path, std::span<const uint8_t> content, const struct stat* old,
              const std::string& target, Kind kind) {
  Descriptor file(open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, old ? 0600 : 0666));
  if (file.number < 0) Fail("Cannot write", target);
  if (old) TakeRights(file, *old);
  WriteAll(file, content, target);
  if (kind == Kind::Document && fsync(file.number) != 0) Fail("Cannot write", target);
  const int number = std::exchange(file.number, -1);
  if (close(number) != 0) Fail("Cannot write", target);
}

// Returns a text that identifies this machine and container. Process numbers are unique only within one container, and
// several containers may write into the same folder.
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

// Removes unfinished files that killed programs left next to the target. Their names are name.PID.SPACE.new.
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

bool IsLink(const std::string& path) {
  struct stat state {};
  return lstat(path.c_str(), &state) == 0 && S_ISLNK(state.st_mode);
}

// Returns the complete path to which a link leads, even if nothing is there, or an empty text if `path` isn't a link.
std::string FindLinkTarget(const std::string& path) {
  std::error_code error;
  if (!IsLink(path)) return {};
  if (const fs::path target = fs::canonical(path, error); !error) return target;
  return fs::weakly_canonical(fs::path(path).parent_path() / fs::read_symlink(path, error), error);
}

// Set by KnownPlace: the path of a document, and the file to which it led when it was read; empty if it was no link.
std::string knownPath, knownTarget;

// Returns the path to which a document is written: the file behind a link that the user knows, else the path itself.
std::string FollowLink(const std::string& path) {
  const std::string target = FindLinkTarget(path);
  std::error_code error;
  if (target.empty()) return path;
  return (path == knownPath ? target == knownTarget : fs::exists(target, error)) ? target : path;
}

// Returns the state of the file that will be replaced. Returns nothing if a link leads nowhere, or is itself replaced.
std::optional<struct stat> FindOld(const std::string& path, const std::string& target, Kind kind) {
  struct stat old {};
  if (lstat(target.c_str(), &old) != 0 || S_ISLNK(old.st_mode)) return {};
  if (S_ISDIR(old.st_mode)) Fail("Cannot write", path, EISDIR);
  const bool regular = S_ISREG(old.st_mode);
  if (kind == Kind::Derived && !regular) return {};
  if (!regular) Fail("Cannot write", path, EINVAL);
  const bool isProtected = kind == Kind::Document ? IsReadOnly(target) : (old.st_mode & 0222) == 0;
  // Users protect their own results to keep them. Protected results of other
  // users are replaced, since they are outdated.
  if (isProtected && kind == Kind::Derived && old.st_uid != geteuid()) return {};
  if (isProtected) Fail("Cannot write", path, EACCES);
  return old;
}

void ReplaceFile(const std::string& path, std::span<const uint8_t> content, Kind kind,
                 const std::function<void(const std::string&)>& check = {}) {
  const std::string place = PathForWriting(path), target = kind == Kind::Document ? FollowLink(place) : place;
  const std::optional<struct stat> old = FindOld(path, target, kind);
  const auto write = [&] {
    NewFile beside{Format("%s.%d.%s.new", target, getpid(), GetProcessSpace())};
    unlink(beside.path.c_str());
    WriteNew(beside.path, content, old ? &*old : nullptr, target, kind);
    if (check) check(beside.path);
    if (rename(beside.path.c_str(), target.c_str()) != 0) Fail("Cannot write", path);
    beside.kept = true;
    return !IsLink(target);
  };
  // False means that somebody replaced the new file by a link, which is possible in a shared folder.
  if (!write()) {
    unlink(target.c_str());
    if (!write()) {
      unlink(target.c_str());
      Fail("Cannot write", path, ELOOP);
    }
    TellUser(
        Format("%s was replaced by a link while it was being saved. The link has been removed, and the file is "
               "saved.\n\nFind out who else can write to its folder.",
               path));
  }
  RemoveAbandonedFiles(target);
}

// Opens a file for reading, and returns its size.
std::pair<Descriptor, size_t> OpenToRead(const std::string& path) {
  const std::string found = FindPath(path);
  if (found.empty()) Fail("Cannot open", path, ENOENT);
  Descriptor file(open(found.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
  struct stat state {};
  if (file.number < 0 || fstat(file.number, &state) != 0) Fail("Cannot open", path);
  if (!S_ISREG(state.st_mode)) Fail("Cannot open", path, S_ISDIR(state.st_mode) ? EISDIR : EINVAL);
  return {std::move(file), static_cast<size_t>(state.st_size)};
}

std::vector<uint8_t> Read(const Descriptor& file, size_t size, const std::string& path) {
  std::vector<uint8_t> content(size);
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

}  // namespace

std::vector<uint8_t> ReadFile(const std::string& path, size_t largest) {
  const auto [file, size] = OpenToRead(path);
  if (size <= largest) return Read(file, size, path);
  throw FileError(
      FileError::Cause::Other, path,
      Format("Cannot open %s: The file has %d MB. The limit is %d MB.", path,
             static_cast<int>(std::min(size / Megabyte, size_t{INT_MAX})), static_cast<int>(largest / Megabyte)));
}

std::vector<uint8_t> ReadFileStart(const std::string& path, size_t most) {
  const auto [file, size] = OpenToRead(path);
  return Read(file, std::min(most, size), path);
}

void SaveFile(const std::string& path, std::span<const uint8_t> content,
              const std::function<void(const std::string&)>& check) {
  ReplaceFile(path, content, Kind::Document, check);
}

void SaveDerivedFile(const std::string& path, std::span<const uint8_t> content) {
  ReplaceFile(path, content, Kind::Derived);
}

void SaveDerivedFile(const std::string& path, std::string_view text) {
  SaveDerivedFile(path, std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

bool DerivedFileExists(const std::string& path) {
  struct stat state {};
  return lstat(FindPath(path).c_str(), &state) == 0 && S_ISREG(state.st_mode);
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
  const std::string text = DecodeText(ReadFile(path, LargestLineFile));
  std::vector<std::string> lines = Split(ReplaceAll(text, "\r\n", "\n"), '\n');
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

std::string SetAside(const std::string& path) {
  std::string aside;
  int number = 0;
  do aside = Format("%s.damaged%d", path, ++number);
  while (GetFileTime(aside) != 0);
  MoveFile(path, aside);
  return aside;
}

void RemoveFile(const std::string& path) {
  const std::string found = PathForWriting(path);  // also finds a link that leads nowhere
  // Another program may have removed the file already.
  if (unlink(found.c_str()) != 0 && errno != ENOENT && errno != ENOTDIR) Fail("Cannot remove", path);
}

bool IsReadOnly(const std::string& path) {
  const std::string found = FindPath(path);
  struct stat state {};
  if (found.empty() || stat(found.c_str(), &state) != 0) return false;
  // A file that another program has just removed doesn't count as read-only.
  return (state.st_mode & 0222) == 0 || (access(found.c_str(), W_OK) != 0 && errno != ENOENT);
}

int64_t GetFileTime(const std::string& path) {
  struct stat state {};
  return stat(FindPath(path).c_str(), &state) == 0 ? state.st_mtime : 0;
}

FileStamp GetFileStamp(const std::string& path) {
  const std::string found = PathForWriting(path);  // also finds a link that leads nowhere
  FileStamp stamp{.linkTarget = FindLinkTarget(found)};
  struct stat state {};
  if (stat(found.c_str(), &state) != 0) return stamp;
  stamp.exists = true;
  stamp.size = state.st_size;
  stamp.seconds = state.st_mtim.tv_sec;
  stamp.nanoseconds = state.st_mtim.tv_nsec;
  return stamp;
}

bool MayReplaceFile(const std::string& path, const FileStamp& known) {
  const FileStamp now = GetFileStamp(path);
  if (now == known) return true;
  const std::string name = GetFileName(path);
  std::string question;
  if (!now.linkTarget.empty() && now.linkTarget != known.linkTarget)
    question = Format(
        "After %s was read, it was replaced by a link to another file:\n%s\n\nSaving removes the link and does not "
        "change that file. Do you want to save?",
        name, now.linkTarget);
  else if (!now.exists)  // for example because the network drive is no longer connected
    question =
        Format("%s is no longer in the folder %s.\n\nDo you want to save it there again?", name, GetFolder(path));
  else
    question = Format(
        "After %s was read, another program changed it. If you save now, those changes are lost.\n\nDo you want to "
        "replace the file?",
        name);
  return AskUser({question, Severity::Warning, Buttons::YesNo}) == Answer::Yes;
}

KnownPlace::KnownPlace(const std::string& path, const FileStamp& known)
    : previousPath_(std::exchange(knownPath, PathForWriting(path))),
      previousTarget_(std::exchange(knownTarget, known.linkTarget)) {}
KnownPlace::~KnownPlace() {
  knownPath = previousPath_;
  knownTarget = previousTarget_;
}
