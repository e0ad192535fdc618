#pragma once
// The logs that the runs write beside a project: which there are, and who makes their text.
#include <map>
#include <span>
#include <string>

#include "layoutapp/document/LayoutView.h"
#include "layoutapp/logs/LogInput.h"

struct RunLog {
  LayoutTab tab;
  const char* extension;
  bool ofDesign;                          // else of load generation
  std::string (*write)(const LogInput&);  // empty where the results have nothing for this log
};
std::span<const RunLog> GetRunLogs();  // of the running program
const RunLog* FindRunLog(LayoutTab tab);

// The log of load generation is the one that tells of the loads as they are, be it of an earlier run. Empty, too, where
// its run was not made. `path`: of the building.
std::string WriteRunLog(const RunLog& log, const LayoutResults& results, const std::string& path);

// The logs of load generation that lie beside a building's file and tell of its loads, by their extensions. One that
// can't be read is none.
std::map<std::string, std::string> ReadRunLogs(const std::string& path);
