#pragma once
// Runs Membrix without a window. The switch -d designs a document or request, -r also writes the
// tables for other programs, and -x answers a request in XML. Writes the report to the standard
// output, and messages to the standard error output.
#include <optional>
#include <string>
#include <vector>

#include "common/app/ExitCode.h"

struct SuiteBuild;

struct MembrixCommandLine {
  enum class Switch { None, Design, DesignWithCsv, Transfer };
  Switch mode = Switch::None;
  std::string file = {};
  std::string transferOutput = {};  // the file for the answer, if the switch is -x
};
bool IsDesignSwitch(const std::string& argument);  // true for -d, -r and -x, which run Membrix without a window
// Returns the parsed arguments, which start after the name of the program; nothing if they are invalid.
std::optional<MembrixCommandLine> ParseCommandLine(const std::vector<std::string>& arguments);

// Call this in `main` before any window system starts. Returns the exit code, or nothing if the
// program has to start with its windows: without a switch, for -r without a file, or for -x with a
// request that asks for the document to be opened.
std::optional<int> RunHidden(const std::vector<std::string>& arguments, const SuiteBuild& build);
