#pragma once
// The logs that the runs write beside a project: which there are, and who makes their text.
#include <span>
#include <string>

#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/LayoutView.h"

struct RunLog {
  LayoutTab tab;
  const char* extension;
  bool ofDesign;  // else of load generation
  // The text, from the results alone; empty where they have nothing for this log.
  std::string (*write)(const LayoutResults&);
};
std::span<const RunLog> GetRunLogs();  // of the running program
const RunLog* FindRunLog(LayoutTab tab);
