#include "platform/data/Desktop.h"

#include <fcntl.h>
#include <poll.h>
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

// How long the program that opens files is watched, and the time between two looks at it. If it finds no program for a
// file, it ends at once with an error. Otherwise it may run as long as the program that it started.
constexpr int kOpenerWatchMs = 2000, kWatchStepMs = 20;

struct StartFailure {
  int error = 0;     // errno, if the program didn't start
  int exitCode = 0;  // exit code of the program, if it ended while it was watched
};

// Runs in the child process, so it makes only calls that are permitted between fork and exec. The program runs
// in a grandchild, so that no process has to wait for it. The pipe closes when the program has started;
// otherwise it contains the reason for the failure.
[[noreturn]] void RunDetached(char* const* arguments, int watchMs, int reportTo) {
  const auto fail = [reportTo](StartFailure failure) {
    [[maybe_unused]] const ssize_t written = write(reportTo, &failure, sizeof failure);
    _exit(0);
  };
  setsid();
  const pid_t grandchild = fork();
  if (grandchild == 0) execvp(arguments[0], arguments);
  if (grandchild <= 0) fail({.error = errno});
  int status = 0;
  for (int waited = 0; waited < watchMs && waitpid(grandchild, &status, WNOHANG) == 0; waited += kWatchStepMs)
    poll(nullptr, 0, kWatchStepMs);
  if (WIFEXITED(status) && WEXITSTATUS(status) != 0) fail({.exitCode = WEXITSTATUS(status)});
  _exit(0);
}

StartFailure Start(const std::string& program, const std::vector<std::string>& arguments, int watchMs) {
  std::vector<char*> list{const_cast<char*>(program.c_str())};
  for (const std::string& argument : arguments) list.push_back(const_cast<char*>(argument.c_str()));
  list.push_back(nullptr);

  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return {.error = errno};
  StartFailure failure;
  const pid_t child = fork();
  if (child == 0) RunDetached(list.data(), watchMs, ends[1]);
  if (child < 0) failure.error = errno;
  close(ends[1]);
  if (child > 0) {
    while (read(ends[0], &failure, sizeof failure) < 0 && errno == EINTR) {
    }
    while (waitpid(child, nullptr, 0) < 0 && errno == EINTR) {
    }
  }
  close(ends[0]);
  return failure;
}

std::string OpenOnDesktop(const std::string& target) {
  const StartFailure failure = Start(kDesktopOpener, {target}, kOpenerWatchMs);
  if (failure.error != 0)
    return Format("%s cannot be opened, because %s cannot be started: %s", target, kDesktopOpener,
                  strerror(failure.error));
  return failure.exitCode == 0 ? "" : Format("No program was found that opens %s", target);
}

}  // namespace

std::string StartProgram(const std::string& program, const std::vector<std::string>& arguments) {
  const int error = Start(program, arguments, 0).error;
  return error == 0 ? "" : Format("%s cannot be started: %s", program, strerror(error));
}

std::string OpenDocument(const std::string& path) {
  const std::string found = FindPath(path);
  if (found.empty()) return Format("%s cannot be found.", path);
  // A complete path can't be mistaken for an option.
  return OpenOnDesktop(std::filesystem::absolute(found).string());
}

std::string OpenAddress(const std::string& address) {
  const auto allowed = {"http://", "https://", "mailto:"};
  const bool known =
      std::any_of(allowed.begin(), allowed.end(), [&](const char* s) { return StartsWithNoCase(address, s); });
  return known ? OpenOnDesktop(address) : Format("%s is not a web or e-mail address.", address);
}
