#include "memberapp/transfer/AnswerFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <filesystem>

#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

// True if the path is in /dev or /proc, by its name or through links to folders. Names there lead to
// devices, and to files that a program has open.
bool IsOfSystem(const fs::path& path) {
  std::error_code error;
  const fs::path whole = fs::absolute(path, error).lexically_normal();
  const std::string folder = fs::weakly_canonical(whole.parent_path(), error).string() + "/";
  return std::ranges::any_of(std::array{whole.string(), folder}, [](const std::string& place) {
    return place.starts_with("/dev/") || place.starts_with("/proc/");
  });
}

bool IsLink(const fs::path& path) {
  std::error_code error;
  return fs::is_symlink(path, error);
}

// True for a link into /dev or /proc, even if it leads there through other links.
bool IsLinkToSystem(fs::path path) {
  constexpr int most = 40;  // greatest number of links that the system follows
  std::error_code error;
  for (int link = 0; link < most && IsLink(path); ++link) {
    path = path.parent_path() / fs::read_symlink(path, error);
    if (IsOfSystem(path)) return true;
  }
  return false;
}

// Makes an empty file with exactly the requested name before the answer is saved. SaveDerivedFile would otherwise write
// into a file whose name differs only in upper and lower case, and that file may hold the request.
class ExactName {
 public:
  explicit ExactName(const std::string& path) : path_(path) {
    std::error_code error;
    if (fs::exists(path_, error) || FindPath(path_).empty()) return;
    const int made = open(path_.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    made_ = made >= 0 && close(made) == 0;
  }
  ~ExactName() {
    std::error_code error;
    if (made_ && fs::file_size(path_, error) == 0 && !error) fs::remove(path_, error);
  }

 private:
  std::string path_;
  bool made_ = false;
};

}  // namespace

void SaveAnswer(const std::string& path, const std::string& text) {
  const std::string place = NormalPath(path);
  std::error_code error;
  const bool isNoFile =
      fs::exists(fs::symlink_status(place, error)) && !IsLink(place) && !fs::is_regular_file(place, error);
  if (IsOfSystem(place) || isNoFile) return SaveTextFile(place, text);
  if (IsLinkToSystem(place))
    throw FileError(FileError::Cause::Other, path,
                    Format("Cannot write %s, because it is a link to a device and not to a file", path));
  if (IsLink(place)) fs::remove(place, error);
  const ExactName name(place);
  SaveDerivedFile(place, text);
}

void RemoveAnswer(const std::string& path, const std::string& request) {
  // Removes only a file with exactly this name. One whose name differs in upper and lower case is another file.
  const fs::path place = NormalPath(path);
  std::error_code error;
  if (IsOfSystem(place) || IsLinkToSystem(place)) return;
  if (!request.empty() && fs::equivalent(place, FindPath(request), error)) return;
  if (!IsLink(place) && !fs::is_regular_file(place, error)) return;
  fs::remove(place, error);
  if (error)
    throw FileError(FileError::Cause::AccessDenied, path, Format("Cannot remove %s: %s", path, error.message()));
}
