#include "common/edition/InstalledFiles.h"

#include <cstdlib>

#include "platform/core/Folders.h"
#include "platform/core/Path.h"

std::string GetInstallationRoot(REGION region) {
  const char* set = getenv("SUITE_INSTALLED");
  const std::string beside = JoinPath(GetFolder(GetFolder(ProgramPath())), "installed");
  return JoinPath(set && *set ? set : beside, region == REGION::Canada ? "Canada" : "USA");
}
