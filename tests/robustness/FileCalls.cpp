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
const std::string* readOnly = nullptr;
int pointsLeft = 0;
// 0: the disk never gets full; 1: it is full now; n: the next n - 2 writes succeed, and then it is full.
int writesLeft = 0;
bool hasRefused = false;

void PassPoint() {
  if (pointsLeft > 0 && --pointsLeft == 0) raise(SIGKILL);
}

bool IsDiskFull() {
  if (writesLeft > 1) --writesLeft;
  if (writesLeft != 1) return false;
  hasRefused = true;
  errno = ENOSPC;
  return true;
}

bool MayChange(const char* path) {
  PassPoint();
  if (!home && !readOnly) return true;
  std::error_code error;
  const std::string whole = std::filesystem::absolute(path, error).lexically_normal();
  if (readOnly && !error && whole.starts_with(*readOnly)) {
    errno = EACCES;
    return false;
  }
  if (!home) return true;
  if (error || whole.starts_with(*home)) return true;
  if (whole.starts_with("/proc/self/fd/")) return true;  // a file that is open already, such as one in memory
  // Refused changes of caches aren't reported: the system's libraries write them, but work without them.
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

void FillDiskAtFileCall(int point) {
  writesLeft = point + 1;
  hasRefused = false;
}

bool HasDiskRefused() {
  return hasRefused;
}

void MakeReadOnly(const std::string& folder) {
  readOnly = new std::string(folder);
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

static bool IsFileOfProgram(int file) {
  struct stat state {};
  return file > STDERR_FILENO && fstat(file, &state) == 0 && S_ISREG(state.st_mode);
}

ssize_t write(int file, const void* bytes, size_t count) {
  if ((pointsLeft > 0 || writesLeft > 0) && IsFileOfProgram(file)) {
    if (IsDiskFull()) return -1;
    PassPoint();
    if (pointsLeft == 1) syscall(SYS_write, file, bytes, count / 2);
    PassPoint();
  }
  return syscall(SYS_write, file, bytes, count);
}

// The database library writes its pages with this function.
ssize_t pwrite64(int file, const void* bytes, size_t count, off64_t place) {
  if ((pointsLeft > 0 || writesLeft > 0) && IsFileOfProgram(file)) {
    if (IsDiskFull()) return -1;
    PassPoint();
    if (pointsLeft == 1) syscall(SYS_pwrite64, file, bytes, count / 2, place);
    PassPoint();
  }
  return syscall(SYS_pwrite64, file, bytes, count, place);
}
ssize_t pwrite(int file, const void* bytes, size_t count, off_t place) {
  return pwrite64(file, bytes, count, place);
}

int fdatasync(int) {
  PassPoint();
  return 0;
}

// Returns at once: data that a killed process has written isn't lost, so rounds needn't wait for the disk.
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
