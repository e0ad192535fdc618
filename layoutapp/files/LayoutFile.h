#pragma once
// Reads and writes the files of buildings: .qswu and .qswc, and .qsw of older versions.
#include <string>
#include <vector>

#include "layoutapp/document/LayoutContent.h"

struct OpenedLayout {
  LayoutContent content;
  std::vector<std::string> notes;  // messages about converted values, shown once
  bool converted = false;          // the file would be different if it was saved now
  bool damaged = false;            // the file could be read, but has changed since it was saved
  bool isOlder = false;            // the file has an earlier version of the format
  bool hasOldWindLoads = false;    // US: wind loads by the standard before ASCE 7-16
  bool hasFramingGroups = false;   // the file stores which parts are designed together
};

// Reads a file. Settings that it lacks are taken from `application`, except design settings. Throws a SuiteError if the
// file is damaged or from the other country.
OpenedLayout ReadLayoutFile(const std::string& path, const LayoutSettings& application);
// Writes the new file completely before it replaces the old one. Throws a SuiteError.
void WriteLayoutFile(const std::string& path, const LayoutContent& content);
