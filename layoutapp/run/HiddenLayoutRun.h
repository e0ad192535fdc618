#pragma once
// Runs Tolvane without a window: -r [-e] FILE. Messages go to the error stream.
#include <optional>
#include <string>
#include <vector>

#include "common/app/ExitCode.h"

struct SuiteBuild;

struct LayoutCommandLine {
  bool extended = false;  // -e: also the results under other design settings
  std::string file;
};
bool IsHiddenLayoutSwitch(const std::string& argument);  // true for -r and -e
// Returns the command line, or nothing if the arguments are wrong. `arguments`: without the program's name.
std::optional<LayoutCommandLine> ParseLayoutCommandLine(const std::vector<std::string>& arguments);

// Has to be called in main, before any window system starts. Returns the exit code, or nothing if
// the program has to start with its windows.
std::optional<int> RunHiddenLayout(const std::vector<std::string>& arguments, const SuiteBuild& build);
