#pragma once
// Tolvane without a window: -r [-e] FILE. What a window would have told goes to the error stream.
#include <optional>
#include <string>
#include <vector>

#include "common/app/ExitCode.h"

struct SuiteBuild;

struct LayoutCommandLine {
  bool extended = false;  // -e: also the results under other design settings
  std::string file;
};
bool IsHiddenLayoutSwitch(const std::string& argument);  // -r or -e
// The arguments behind the program's name; nothing when they are wrong.
std::optional<LayoutCommandLine> ParseLayoutCommandLine(const std::vector<std::string>& arguments);

// For main, before any window system starts. The exit code; nothing where the program must start with its windows.
std::optional<int> RunHiddenLayout(const std::vector<std::string>& arguments, const SuiteBuild& build);
