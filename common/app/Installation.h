#pragma once
#include <string>
#include <vector>

#include "common/edition/Program.h"
#include "common/units/Units.h"

// What came with the programs of one country: a folder for each program with its first profile, and the materials
// databases. The user's copies live in data folders of their own.
struct Installation {
  std::string root;           // holds the folders "Membrix", "Bindero", "Tolvane" and "Database"
  std::string programFolder;  // of the running program
  bool onServer = false;      // the programs run from another machine

  static Installation Find(ProgramId program, REGION region);

  std::string GetMemberFolder() const;    // Membrix's
  std::string GetDatabaseFolder() const;  // a firm's edition may keep both with the program

  // Creates the folder where it is missing and adds the installed files that it lacks; a file that is there stays as
  // the user has made it. False when the folder cannot be created; `failure` says why a file is still missing.
  bool PrepareDataFolder(const std::string& folder, bool withFiles, std::string* failure = nullptr) const;
  // On a server: the first profiles of the suite, looked for from the program's own folder. False when the program's
  // folder is missing or the destination cannot be created.
  bool CopyProfiles(const std::string& folder, ProgramId program) const;

 private:
  std::string GetSharedFolder(const char* name, const char* profile) const;
};

// Copies every file of a folder that the other one lacks. False when there is no such folder or the destination cannot
// be created.
bool CopyFolder(const std::string& destination, const std::string& source);
// Copies the listed files that exist, and never over one that is there. Returns why the first of those that failed did;
// empty when none has.
std::string CopyFilesToFolder(const std::string& folder, const std::vector<std::string>& files);
