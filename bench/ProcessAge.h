#pragma once
// For benches that count the loading of the program too.
#include <unistd.h>

#include <fstream>
#include <string>

inline double SecondsSinceStart() {
  // The 22nd field of the process: its start, in ticks since the computer started.
  std::ifstream status("/proc/self/stat");
  std::string word;
  for (int field = 0; field < 22; ++field) status >> word;
  double up = 0;
  std::ifstream("/proc/uptime") >> up;
  return up - std::stod(word) / double(sysconf(_SC_CLK_TCK));
}
