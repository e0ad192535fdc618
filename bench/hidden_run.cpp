// Measures a hidden run of a typical beam as a whole process: the first run of a new user, and later ones.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

namespace {

// Returns the time in ms, or a value below 0 if the beam doesn't pass.
double TimeRun(std::string program, std::string request, std::string answer) {
  std::string option = "-x";
  char* arguments[] = {program.data(), option.data(), request.data(), answer.data(), nullptr};
  posix_spawn_file_actions_t quiet;
  posix_spawn_file_actions_init(&quiet);
  posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  const auto start = std::chrono::steady_clock::now();
  pid_t child = 0;
  int status = -1;
  if (posix_spawn(&child, program.c_str(), &quiet, nullptr, arguments, environ) == 0) waitpid(child, &status, 0);
  posix_spawn_file_actions_destroy(&quiet);
  return status != 0 ? -1 : std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

int main() {
  constexpr int runs = 21;
  std::string folder = std::filesystem::temp_directory_path() / "bench-XXXXXX";
  if (!mkdtemp(folder.data())) return 1;
  setenv("SUITE_DATA", folder.c_str(), 1);
  bool passed = true;
  for (const auto& [program, example] : {std::pair{"membrix", "beam-usa.xml"}, {"membrix-canada", "beam-canada.xml"}}) {
    std::vector<double> times(runs);
    for (double& time : times)
      time =
          TimeRun(std::string(PROGRAM_DIR "/") + program, std::string(EXAMPLE_DIR "/") + example, folder + "/out.xml");
    const double first = times.front();
    std::ranges::sort(times);
    passed = passed && times.front() >= 0;
    printf("%-15s first run %.0f ms, median %.0f ms\n", program, first, times[runs / 2]);
  }
  std::filesystem::remove_all(folder);
  return passed ? 0 : 1;
}
