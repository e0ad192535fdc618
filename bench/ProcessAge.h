#pragma once
// Time since the process was started, for benchmarks that include loading the program.
#include <unistd.h>

#include <fstream>
#include <string>

inline double SecondsSinceStart() {
  // The 22nd field is the start time of the process, in clock ticks since the start of the computer.
  std::ifstream status("/proc/self/stat");
  std::string word;
  for (int field = 0; field < 22; ++field) status >> word;
  double up = 0;
  std::ifstream("/proc/uptime") >> up;
  return up - std::stod(word) / double(sysconf(_SC_CLK_TCK));
}
