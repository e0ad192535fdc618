#pragma once
// The logs that the runs write next to a project's file, and the functions that write their text.
#include <map>
#include <span>
#include <string>

#include "layoutapp/document/LayoutView.h"
#include "layoutapp/logs/LogInput.h"

struct RunLog {
  LayoutTab tab;
  const char* extension;
  bool ofDesign;                          // true: log of a design; false: log of load generation
  std::string (*write)(const LogInput&);  // returns an empty text if the results have nothing for this log
};
std::span<const RunLog> GetRunLogs();  // all logs that the running program can write
const RunLog* FindRunLog(LayoutTab tab);

// Returns the text of a log, or an empty text if no run has made it. The log of load generation describes the present
// loads, even if an earlier run generated them. `path`: of the building's file.
std::string WriteRunLog(const RunLog& log, const LayoutResults& results, const std::string& path);

// Returns the logs of load generation that are next to a building's file and describe its loads, by their
// extensions. Leaves out logs that can't be read.
std::map<std::string, std::string> ReadRunLogs(const std::string& path);
