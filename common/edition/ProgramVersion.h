#pragma once
#include <string>

#include "common/edition/Program.h"

// Names and version of the running program, from "common/version.ini" in the
// resources. Entries that the file lacks are empty.
struct ProgramVersion {
  std::string companyName, fileDescription, fileVersion, internalName, legalCopyright, privateBuild, productName,
      specialBuild;
  std::string versionText;  // for example "12.1 Beta 1"
};
const ProgramVersion& GetProgramVersion();
void ReadProgramVersion(ProgramId program);          // reads the names and the version at start-up
void SetVersionText(const std::string& text);        // sets the version of an edition that has its own
int GetMajorVersion(std::string* digits = nullptr);  // returns 12 for "12.1"; `digits`: receives "12"

std::string GetProgramName(ProgramId program);  // for example "Membrix"; empty for a program that is not built here
// Returns the name of the company and that of the product, and the country if the edition prints it.
std::string GetEditionProductName();
