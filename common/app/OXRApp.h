#pragma once
#include <array>
#include <memory>
#include <string>

#include "common/app/Installation.h"
#include "common/edition/Program.h"
#include "common/edition/SuiteBuild.h"
#include "platform/core/Profile.h"

// The part of start-up that all programs of the suite share, without windows: who is running, for which country and
// edition, where its data lie, and its profile. A program derives from it and calls InitInstance first.
class OXRApp {
 public:
  enum Ini { ProgramIni, FamilyIni, DatabaseIni };

  // Tests and embedded runs change these before InitInstance.
  struct StartOptions {
    bool interactive = true;  // a user is greeted by the welcome box
    bool copiesInstalledFiles = true;
    bool findsProfile = true;
    bool commonFolderOnly = false;  // the data folder for all users serves as the user's own
  };
  StartOptions startOptions;

  OXRApp() = default;
  virtual ~OXRApp() = default;
  OXRApp(const OXRApp&) = delete;
  OXRApp& operator=(const OXRApp&) = delete;

  // False ends the program; the user has been told why.
  bool InitInstance(const SuiteBuild& build);

  virtual ProgramId GetProgramId() const = 0;
  virtual int GetMainMenuId() const = 0;  // also the text that captions the messages of start-up
  virtual int GetIniDesignCode() const;   // what the profile was prepared for: 1 US, 0 Canada, -1 neither
  virtual std::string GetFamilyIniName() const { return "fendral.ini"; }
  virtual std::string GetProfileName() const;                        // "MEMBRIX.INI"
  virtual std::string GetTextFolder() const;                         // of its texts and forms: "membrix"
  virtual std::string_view GetPartnerProgram() const { return {}; }  // whose forms and texts it shows too

  const std::string& GetFolder(Ini which) const { return folders_[which]; }  // ProgramIni: the data folder in use
  const std::string& GetIniPath(Ini which) const { return iniPaths_[which]; }
  const std::string& GetUserDataFolder() const { return userDataFolder_; }  // empty where there can be none
  void RequireUserDataFolder() const;  // to save there: throws a FileError that says what to do
  const std::string& GetCommonDataFolder() const { return commonDataFolder_; }
  const Installation& GetInstallation() const { return installation_; }
  Profile& GetProfile() const { return *profile_; }

 protected:
  Installation installation_;

 private:
  struct Found {
    std::string path;
    bool inCommonFolder = false;
  };

  void SetDataFolders();
  std::string DataFolderBelow(const std::string& root) const;
  bool FindProfile();
  bool FindInDataFolders();
  bool FindInProgramFolder();
  Found FindProgramIni() const;
  bool FindDatabaseIni(const std::string& userFolder, bool networkInstall);
  bool FindDatabaseIniOnServer();
  bool IsNetworkInstall() const;
  void CheckDesignCode() const;
  void CheckEdition(OXRCustomer edition) const;
  void SetTabwrightReleaseKind() const;
  bool Refuse(const std::string& message) const;  // tells the user; false

  std::array<std::string, 3> names_, folders_, iniPaths_;
  std::string userDataFolder_, commonDataFolder_;
  std::unique_ptr<Profile> profile_;
};
