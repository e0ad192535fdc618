#include "cleanup/DeleteDirectory.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <utility>

namespace {

constexpr unsigned kState = STATX_TYPE | STATX_MODE | STATX_MNT_ID;

// An open folder. Its entries are reached through it, so that nobody can replace it with a link meanwhile.
class Folder {
 public:
  explicit Folder(const std::string& path) : number_(open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {}
  Folder(const Folder& parent, const std::string& name)
      : number_(openat(parent.number_, name.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC)) {}
  Folder(Folder&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
  Folder& operator=(Folder&& other) noexcept {
    std::swap(number_, other.number_);
    return *this;
  }
  ~Folder() {
    if (number_ >= 0) close(number_);
  }
  bool IsOpen() const { return number_ >= 0; }
  int Number() const { return number_; }

  std::vector<std::string> ReadNames() const {
    std::vector<std::string> names;
    DIR* list = fdopendir(dup(number_));
    if (!list) return names;
    while (const dirent* entry = readdir(list)) {
      const std::string name = entry->d_name;
      if (name != "." && name != "..") names.push_back(name);
    }
    closedir(list);
    return names;
  }

 private:
  int number_;
};

bool IsPlainName(const std::string& name) {
  return !name.empty() && name != "." && name != ".." && name.find('/') == std::string::npos;
}

int RemoveEntry(const Folder& parent, const std::string& name);

int RemoveContent(const Folder& folder) {
  fchmod(folder.Number(), 0700);  // the entries of a write-protected folder can't be deleted
  for (const std::string& name : folder.ReadNames()) {
    if (const int error = RemoveEntry(folder, name)) return error;
  }
  return 0;
}

// True if the entry is a mounted folder. It may be on the same device as its parent, so
// the numbers of the mounts are compared too.
bool IsMounted(const Folder& parent, const struct statx& entry) {
  struct statx above {};
  if (statx(parent.Number(), "", AT_EMPTY_PATH, kState, &above) != 0) return true;
  return entry.stx_mnt_id != above.stx_mnt_id || entry.stx_dev_major != above.stx_dev_major ||
         entry.stx_dev_minor != above.stx_dev_minor;
}

int RemoveEntry(const Folder& parent, const std::string& name) {
  struct statx entry {};
  if (statx(parent.Number(), name.c_str(), AT_SYMLINK_NOFOLLOW, kState, &entry) != 0)
    return errno == ENOENT ? 0 : errno;
  if (!S_ISDIR(entry.stx_mode)) return unlinkat(parent.Number(), name.c_str(), 0) == 0 ? 0 : errno;
  if (IsMounted(parent, entry)) return EXDEV;
  const Folder folder(parent, name);
  if (!folder.IsOpen()) return errno;
  if (const int error = RemoveContent(folder)) return error;
  return unlinkat(parent.Number(), name.c_str(), AT_REMOVEDIR) == 0 ? 0 : errno;
}

}  // namespace

int DeleteDirectory(const std::string& root, const std::vector<std::string>& below) {
  if (root.size() < 2 || root[0] != '/' || below.empty() || !std::ranges::all_of(below, IsPlainName)) return EINVAL;
  Folder folder(root);
  for (size_t i = 0; i + 1 < below.size() && folder.IsOpen(); ++i) folder = Folder(folder, below[i]);
  if (!folder.IsOpen()) return errno == ENOENT ? 0 : errno;
  return RemoveEntry(folder, below.back());
}
