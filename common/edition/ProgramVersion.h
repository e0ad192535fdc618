#pragma once
#include <string>

#include "common/edition/Program.h"

// Names and version of the running program, from "common/version.ini" of the resources. What that lacks is empty.
struct ProgramVersion {
  std::string companyName, fileDescription, fileVersion, internalName, legalCopyright, privateBuild, productName,
      specialBuild;
  std::string versionText;  // "12.1 Beta 1"
};
const ProgramVersion& GetProgramVersion();
void ReadProgramVersion(ProgramId program);          // at start-up
void SetVersionText(const std::string& text);        // an edition may have its own
int GetMajorVersion(std::string* digits = nullptr);  // the leading digits; 0 without any

std::string GetProgramName(ProgramId program);  // "Membrix"; empty for a program that is not built here
// The product name behind the edition's company, and before the country where the edition prints that.
std::string GetEditionProductName();
