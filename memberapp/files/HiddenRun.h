#pragma once
// Membrix without a window: -d, -r and -x. The report goes to the output stream, all else to the error stream.
#include <optional>
#include <string>
#include <vector>

#include "common/app/ExitCode.h"

struct SuiteBuild;

struct MembrixCommandLine {
  enum class Switch { None, Design, DesignWithCsv, Transfer };
  Switch mode = Switch::None;
  std::string file = {};
  std::string transferOutput = {};  // of -x
};
bool IsDesignSwitch(const std::string& argument);  // -d, -r or -x
// The arguments behind the program's name; nothing when they are wrong.
std::optional<MembrixCommandLine> ParseCommandLine(const std::vector<std::string>& arguments);

// For main, before any window system starts. The exit code; nothing where the program must start with its windows:
// without a switch, with -r alone, and with -x and a request that is not silent.
std::optional<int> RunHidden(const std::vector<std::string>& arguments, const SuiteBuild& build);
