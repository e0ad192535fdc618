#pragma once
// The file of a building: .qswu and .qswc, and .qsw of older versions.
#include <string>
#include <vector>

#include "layoutapp/document/LayoutContent.h"

struct OpenedLayout {
  LayoutContent content;
  std::vector<std::string> notes;  // what became of older values: told once
  bool converted = false;          // saved now, the file would differ
  bool damaged = false;            // it could be read, but something in it is not as it was saved
  bool isOlder = false;            // of an earlier form
  bool hasOldWindLoads = false;    // US: of before ASCE 7-16
  bool hasFramingGroups = false;   // which parts are designed together
};

// What the file lacks is as in the application's settings for new buildings, but for the settings of the design. Throws
// a SuiteError when it is damaged, or of the other country.
OpenedLayout ReadLayoutFile(const std::string& path, const LayoutSettings& application);
// Puts the new file in the old one's place when it is complete. Throws a SuiteError.
void WriteLayoutFile(const std::string& path, const LayoutContent& content);
