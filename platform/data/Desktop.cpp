#include "platform/data/Desktop.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

constexpr char kDesktopOpener[] = "xdg-open";

// In the child: only calls that are allowed between fork and exec. The grandchild belongs to nobody, so that nobody has
// to wait for it; the pipe closes when the program runs, or brings the reason why it does not.
[[noreturn]] void RunDetached(char* const* arguments, int reportTo) {
  setsid();
  const pid_t grandchild = fork();
  if (grandchild == 0) execvp(arguments[0], arguments);
  if (grandchild <= 0) {
    const int error = errno;
    [[maybe_unused]] const ssize_t written = write(reportTo, &error, sizeof error);
  }
  _exit(0);
}

}  // namespace

std::string StartProgram(const std::string& program, const std::vector<std::string>& arguments) {
  std::vector<char*> list{const_cast<char*>(program.c_str())};
  for (const std::string& argument : arguments) list.push_back(const_cast<char*>(argument.c_str()));
  list.push_back(nullptr);

  int ends[2];
  int error = 0;
  if (pipe2(ends, O_CLOEXEC) != 0) return Format("%s cannot be started: %s", program, strerror(errno));
  const pid_t child = fork();
  if (child == 0) RunDetached(list.data(), ends[1]);
  if (child < 0) error = errno;
  close(ends[1]);
  if (child > 0) {
    while (read(ends[0], &error, sizeof error) < 0 && errno == EINTR) {
    }
    while (waitpid(child, nullptr, 0) < 0 && errno == EINTR) {
    }
  }
  close(ends[0]);
  return error == 0 ? "" : Format("%s cannot be started: %s", program, strerror(error));
}

std::string OpenDocument(const std::string& path) {
  const std::string found = FindPath(path);
  if (found.empty()) return Format("%s cannot be found.", path);
  // A whole path is never taken for an option.
  return StartProgram(kDesktopOpener, {std::filesystem::absolute(found).string()});
}

std::string OpenAddress(const std::string& address) {
  const auto allowed = {"http://", "https://", "mailto:"};
  const bool known =
      std::any_of(allowed.begin(), allowed.end(), [&](const char* s) { return StartsWithNoCase(address, s); });
  return known ? StartProgram(kDesktopOpener, {address}) : Format("%s is not an address that can be opened.", address);
}
