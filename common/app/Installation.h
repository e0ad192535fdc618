#pragma once
#include <string>
#include <vector>

#include "common/edition/Program.h"
#include "common/units/Units.h"

// The files that were installed with the programs of one country: a folder for each program with its initial settings
// file (profile), and the materials databases. The user's copies are in separate data folders.
struct Installation {
  std::string root;           // contains the folders of the programs and of the databases
  std::string programFolder;  // folder of the running program
  bool onServer = false;      // the programs run from another machine

  static Installation Find(ProgramId program, REGION region);

  std::string GetMemberFolder() const;    // folder of Membrix
  std::string GetDatabaseFolder() const;  // folder of the materials databases; may be that of the program

  // Creates the folder if necessary, and adds the installed files that it lacks. Existing files keep the user's
  // changes. Returns false if the folder can't be created. `failure`: why a file is still missing.
  bool PrepareDataFolder(const std::string& folder, bool withFiles, std::string* failure = nullptr) const;
  // For programs that run from a server: copies the initial settings files of all programs to `folder`. Returns false
  // if the installed folder of this program is missing, or `folder` can't be created.
  bool CopyProfiles(const std::string& folder, ProgramId program) const;

 private:
  std::string GetSharedFolder(const char* name, const char* profile) const;
};

// Copies each file of `source` that `destination` lacks. Returns false if `source` doesn't
// exist, or the destination can't be created.
bool CopyFolder(const std::string& destination, const std::string& source);
// Copies the listed files that exist, but doesn't overwrite any. Returns the
// reason of the first failure, or an empty text.
std::string CopyFilesToFolder(const std::string& folder, const std::vector<std::string>& files);
