#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>

#include "common/app/Installation.h"
#include "common/edition/Program.h"
#include "common/edition/SuiteBuild.h"
#include "platform/core/Profile.h"

// The start of a program without its windows, which all programs of the suite share. Finds the program, its country and
// edition, its data folders and its profile. Programs derive from this class and call InitInstance first.
class OXRApp {
 public:
  enum Ini { ProgramIni, FamilyIni, DatabaseIni };

  // Tests, and programs that run inside another one, change these before InitInstance.
  struct StartOptions {
    bool interactive = true;  // shows the welcome box
    bool copiesInstalledFiles = true;
    bool findsProfile = true;
    bool commonFolderOnly = false;  // the common data folder is also the user's own
  };
  StartOptions startOptions;

  OXRApp() = default;
  virtual ~OXRApp() = default;
  OXRApp(const OXRApp&) = delete;
  OXRApp& operator=(const OXRApp&) = delete;

  // Returns false if the program has to end; the user has been told why.
  bool InitInstance(const SuiteBuild& build);

  virtual ProgramId GetProgramId() const = 0;
  // Returns the id of the main menu. The text with this id is the title of messages during the start.
  virtual int GetMainMenuId() const = 0;
  virtual int GetIniDesignCode() const;  // country of the profile: 1 US, 0 Canada, -1 neither
  virtual std::string GetFamilyIniName() const { return "fendral.ini"; }
  virtual std::string GetProfileName() const;  // for example MEMBRIX.INI
  virtual std::string GetTextFolder() const;   // folder of the program's texts and forms, such as membrix
  // Returns the folder of another program whose forms and texts this program uses, too.
  virtual std::string_view GetPartnerProgram() const { return {}; }

  // Returns the folder in which this settings file was found. The folder of ProgramIni is the data folder in use.
  const std::string& GetFolder(Ini which) const { return folders_[which]; }
  const std::string& GetIniPath(Ini which) const { return iniPaths_[which]; }
  const std::string& GetUserDataFolder() const { return userDataFolder_; }  // empty if the folder can't be created
  void RequireUserDataFolder() const;  // Throws a FileError that says what to do if there is no such folder.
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
  std::string DataFolderBelow(const std::string& root, const std::string& version) const;
  std::optional<std::string> TakeOverFormerVersion(const std::string& root, const std::string& folder) const;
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
  bool Refuse(const std::string& message) const;  // Shows the message, and returns false.

  std::array<std::string, 3> names_, folders_, iniPaths_;
  std::string userDataFolder_, commonDataFolder_;
  std::unique_ptr<Profile> profile_;
};
