#include "tests/robustness/FileCalls.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdarg>
#include <filesystem>

namespace {

const std::string* home = nullptr;
void (*tellRefusal)(const std::string&) = nullptr;
int pointsLeft = 0;

void PassPoint() {
  if (pointsLeft > 0 && --pointsLeft == 0) raise(SIGKILL);
}

bool MayChange(const char* path) {
  PassPoint();
  if (!home) return true;
  std::error_code error;
  const std::string whole = std::filesystem::absolute(path, error).lexically_normal();
  if (error || whole.starts_with(*home)) return true;
  // The system's libraries keep caches, which they can do without.
  if (whole.find("fontconfig") == whole.npos && whole.find("/.cache") == whole.npos &&
      whole.find("/runtime-") == whole.npos)
    tellRefusal("a change outside the folder: " + whole);
  errno = EACCES;
  return false;
}

}  // namespace

void ConfineTo(const std::string& folder, void (*refused)(const std::string&)) {
  home = new std::string(folder);
  tellRefusal = refused;
}

void KillAtFileCall(int point) {
  pointsLeft = point;
}

extern "C" {

int open(const char* path, int flags, ...) {
  mode_t mode = 0;
  if ((flags & O_CREAT) || (flags & O_TMPFILE) == O_TMPFILE) {
    va_list more;
    va_start(more, flags);
    mode = va_arg(more, mode_t);
    va_end(more);
  }
  if ((flags & (O_CREAT | O_TRUNC)) && !MayChange(path)) return -1;
  return syscall(SYS_openat, AT_FDCWD, path, flags, mode);
}
[[gnu::alias("open")]] int open64(const char* path, int flags, ...);

ssize_t write(int file, const void* bytes, size_t count) {
  struct stat state {};
  if (pointsLeft > 0 && fstat(file, &state) == 0 && S_ISREG(state.st_mode) && file > STDERR_FILENO) {
    PassPoint();
    if (pointsLeft == 1) syscall(SYS_write, file, bytes, count / 2);
    PassPoint();
  }
  return syscall(SYS_write, file, bytes, count);
}

// What a killed process has written is not lost, and the rounds need not wait for the disk.
int fsync(int) {
  PassPoint();
  return 0;
}

int rename(const char* from, const char* to) noexcept {
  return MayChange(from) && MayChange(to) ? renameat(AT_FDCWD, from, AT_FDCWD, to) : -1;
}

int unlink(const char* path) noexcept {
  return MayChange(path) ? unlinkat(AT_FDCWD, path, 0) : -1;
}

int mkdir(const char* path, mode_t mode) noexcept {
  return access(path, F_OK) == 0 || MayChange(path) ? mkdirat(AT_FDCWD, path, mode) : -1;
}

int execvp(const char*, char* const*) noexcept {
  _exit(0);
}

}  // extern "C"
