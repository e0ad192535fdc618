#pragma once
// The interface to a service that knows about new versions. The suite contains no such service.
#include <string>

struct InstalledVersion {
  std::string editionKey, product, versionText, country, fileVersion;
};

struct UpdateAnswer {
  bool mustEnd = false;      // true: the program has to end before the update can be installed
  bool userWasTold = false;  // true: the checker has already shown a message
  int setting = 0;           // the program stores this number for the checker, and passes it to the next check
};

class VersionChecker {
 public:
  virtual ~VersionChecker() = default;
  // Looks for a newer version, and returns what the program has to do. `setting`: the number that the last check
  // returned, or 0. Throws if the check isn't possible.
  virtual UpdateAnswer NeedUpdate(const InstalledVersion& installed, int setting) = 0;
};
