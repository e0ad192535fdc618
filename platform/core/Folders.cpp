#include "platform/core/Folders.h"

#include <cstdlib>
#include <filesystem>

#include "platform/core/Path.h"

namespace {

std::string Environment(const char* name) {
  const char* value = getenv(name);
  return value ? value : "";
}

}  // namespace

std::string UserDataRoot() {
  if (const std::string set = Environment("SUITE_DATA"); !set.empty()) return JoinPath(set, "user");
  // The desktop's convention lets a path that is not absolute count as not set.
  if (const std::string set = Environment("XDG_DATA_HOME"); set.starts_with('/')) return set;
  const std::string home = Environment("HOME");
  return home.starts_with('/') ? JoinPath(home, ".local/share") : "";
}

std::string CommonDataRoot() {
  const std::string set = Environment("SUITE_DATA");
  return set.empty() ? "/var/lib" : JoinPath(set, "common");
}

std::string ProgramPath() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).string();
}

std::string FindResource(std::string_view name) {
  const std::string set = Environment("SUITE_RESOURCES");
  return FindPath(JoinPath(set.empty() ? JoinPath(GetFolder(GetFolder(ProgramPath())), "resources") : set, name));
}
