#include "platform/core/FolderAccess.h"

#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "platform/core/Path.h"

std::string FindWriteObstacle(const std::string& folder) {
  const std::string found = FindPath(folder);
  return access(found.empty() ? folder.c_str() : found.c_str(), W_OK | X_OK) == 0 ? "" : strerror(errno);
}
