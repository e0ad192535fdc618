#include "platform/core/Folders.h"

#include <pwd.h>
#include <sys/stat.h>
#include <sys/vfs.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "platform/core/Path.h"

namespace {

std::string Environment(const char* name) {
  const char* value = getenv(name);
  return value ? value : "";
}

// Returns the home folder from the list of users. Services and containers may start programs without HOME.
std::string GetListedHome() {
  const passwd* user = getpwuid(getuid());
  std::error_code error;
  return user && std::filesystem::is_directory(user->pw_dir, error) && access(user->pw_dir, W_OK) == 0 ? user->pw_dir
                                                                                                       : "";
}

// Returns a temporary home folder for users who aren't in the list. Everybody can write into /tmp, so the folder
// is used only if it belongs to this user.
std::string GetTemporaryHome() {
  const std::string folder = "/tmp/fendral-" + std::to_string(getuid());
  mkdir(folder.c_str(), 0700);
  struct stat state {};
  const bool own = lstat(folder.c_str(), &state) == 0 && S_ISDIR(state.st_mode) && state.st_uid == getuid() &&
                   (state.st_mode & 0022) == 0;
  return own ? folder : "";
}

}  // namespace

std::string UserDataRoot() {
  if (const std::string set = Environment("SUITE_DATA"); !set.empty()) return JoinPath(set, "user");
  // By the desktop's convention a relative path counts as not set.
  if (const std::string set = Environment("XDG_DATA_HOME"); set.starts_with('/')) return set;
  std::string home = Environment("HOME");
  if (!home.starts_with('/')) home = GetListedHome();
  return home.starts_with('/') ? JoinPath(home, ".local/share") : GetTemporaryHome();
}

std::string CommonDataRoot() {
  const std::string set = Environment("SUITE_DATA");
  return set.empty() ? "/var/lib" : JoinPath(set, "common");
}

std::string ProgramPath() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).string();
}

bool IsNetworkPath(const std::string& path) {
  // Types of network file systems, as in the manual page statfs(2).
  constexpr uint32_t kNetworkSystems[] = {0x6969, 0x517B, 0xFF534D42, 0xFE534D42, 0x5346414F, 0x01021997};
  struct statfs state {};
  if (statfs(path.c_str(), &state) != 0) return false;
  return std::ranges::count(kNetworkSystems, static_cast<uint32_t>(state.f_type)) > 0;
}

std::string FindResource(std::string_view name) {
  const std::string set = Environment("SUITE_RESOURCES");
  return FindPath(JoinPath(set.empty() ? JoinPath(GetFolder(GetFolder(ProgramPath())), "resources") : set, name));
}
