#pragma once
// The way to a service that knows of newer versions. None comes with the suite.
#include <string>

struct InstalledVersion {
  std::string editionKey, product, versionText, country, fileVersion;
};

struct UpdateAnswer {
  bool mustEnd = false;      // so that the update can be installed
  bool userWasTold = false;  // by the checker itself
  int setting = 0;           // the checker's own, kept among the preferences until the next check
};

class VersionChecker {
 public:
  virtual ~VersionChecker() = default;
  virtual UpdateAnswer NeedUpdate(const InstalledVersion& installed, int setting) = 0;  // throws when it cannot tell
};
