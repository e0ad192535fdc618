#include "platform/core/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "platform/core/Path.h"

FileLock::FileLock(const std::string& path)
    : file_(open(PathForWriting(path).c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0666)) {
  heldByOther_ = file_ >= 0 && flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FileLock::~FileLock() {
  if (file_ >= 0) close(file_);
}

OwnNumber::OwnNumber(const std::string& name) {
  constexpr int mostPrograms = 1000;
  for (int number = 1; number <= mostPrograms; ++number) {
    lock_ = std::make_unique<FileLock>(name + std::to_string(number));
    if (lock_->IsHeldByOther()) continue;
    number_ = number;
    return;
  }
}
