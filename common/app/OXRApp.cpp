#include "common/app/OXRApp.h"

#include "common/app/FormerVersion.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Folders.h"
#include "platform/core/LineFiles.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace StartupText {
enum : int {
  ProfileNotFound = 11002,
  OtherDesignCode = 11018,
  OtherEdition = 11019,
  StandardInstallation = 11020,
  Canada = 11290,
  USA = 11291,
  StandardFolder = 11292,
  ProfileNotInFolder = 11293,
  ServerPathNotSet = 11294,
  ServerPathNotFound = 11295,
  ServerProfilesMissing = 11296,
  NoTabwrightOnServer = 11298,
  InternalFolder = 11332,
  ExpandedFolder = 11333,
  NoUserFolder = 11297,
  TakenOver = 11349,
  SettingsTooLarge = 11401,
  Yes = 15015,
};
}  // namespace StartupText

bool OXRApp::InitInstance(const SuiteBuild& build) {
  RunningProgram = GetProgramId();
  SetProgramStrings(GetTextFolder(), GetPartnerProgram());
  StartUnits(build.region);
  InitEdition(build.edition, build.region);
  ReadProgramVersion(RunningProgram);
  installation_ = Installation::Find(RunningProgram, build.region);
  SetDataFolders();
  if (startOptions.findsProfile) {
    if (!FindProfile()) return false;
    profile_ = std::make_unique<Profile>(iniPaths_[ProgramIni]);
    CheckDesignCode();
    CheckEdition(build.edition);
    const std::string& text = GetEdition().regionVersionText[static_cast<size_t>(build.region)];
    if (!text.empty()) SetVersionText(text);
  } else {
    if (startOptions.commonFolderOnly) {
      folders_[DatabaseIni] = installation_.programFolder;
      iniPaths_[DatabaseIni] = JoinPath(installation_.programFolder, "Database.ini");
    }
    profile_ = std::make_unique<Profile>(iniPaths_[ProgramIni]);
  }
  if (RunningProgram == ProgramId::Tabwright) SetTabwrightReleaseKind();
  return true;
}

int OXRApp::GetIniDesignCode() const {
  const std::string code = profile_->Get("Definition", "DesignCode");
  return code == "USA-TQR" ? 1 : code == "CAN-CSA" ? 0 : -1;
}

std::string OXRApp::GetTextFolder() const {
  return ToLower(GetProgramName(GetProgramId()));
}

std::string OXRApp::GetProfileName() const {
  return ToUpper(GetProgramName(GetProgramId())) + ".INI";
}

void OXRApp::RequireUserDataFolder() const {
  if (userDataFolder_.empty()) throw FileError(FileError::Cause::NotFound, "", LoadText(StartupText::NoUserFolder));
}

bool OXRApp::Refuse(const std::string& message) const {
  TellUser(message, Severity::Error, LoadText(GetMainMenuId()));
  return false;
}

// Returns the folder for this edition, country and version, such as Fendral/OXR/USA/12. Special
// releases have a folder of their own in it.
std::string OXRApp::DataFolderBelow(const std::string& root, const std::string& version) const {
  if (root.empty()) return {};
  const std::string family = GetProgramId() == ProgramId::Pavrel ? "Pavrel" : "Fendral";
  const std::string country = LoadText(IsCanada() ? StartupText::Canada : StartupText::USA);
  const std::string folder = JoinPath(root, family, GetEditionRow(GetEdition().edition).key, country, version);
  switch (VersionKind) {
    case VERSION_KIND::Standard: return JoinPath(folder, LoadText(StartupText::StandardFolder));
    case VERSION_KIND::Internal: return JoinPath(folder, LoadText(StartupText::InternalFolder));
    case VERSION_KIND::Expanded: return JoinPath(folder, LoadText(StartupText::ExpandedFolder));
    case VERSION_KIND::None: break;
  }
  return folder;
}

void OXRApp::SetDataFolders() {
  std::string version;
  GetMajorVersion(&version);
  commonDataFolder_ = DataFolderBelow(CommonDataRoot(), version);
  userDataFolder_ = startOptions.commonFolderOnly ? commonDataFolder_ : DataFolderBelow(UserDataRoot(), version);
}

// If this major version has no data folder yet, creates it with the user's own files of the newest older version.
// Returns nothing if there is no older version. Otherwise returns why a file is missing, or an empty text.
std::optional<std::string> OXRApp::TakeOverFormerVersion(const std::string& root, const std::string& folder) const {
  if (root.empty() || FolderExists(folder)) return std::nullopt;
  for (int version = GetMajorVersion() - 1; version > 0; --version)
    if (const std::string former = DataFolderBelow(root, std::to_string(version)); FolderExists(former))
      return TakeOverOwnFiles(former, folder, installation_.GetDatabaseFolder());
  return std::nullopt;
}

// Renames files of settings that are too large to be read, so that the installed ones can replace them.
static void SetAsideLargeFiles(const std::string& folder, std::span<const std::string> names) {
  if (folder.empty()) return;
  for (const std::string& name : names) {
    const std::string path = FindPath(JoinPath(folder, name));
    if (path.empty() || GetFileStamp(path).size <= int64_t{LargestLineFile}) continue;
    TellFailures([&] {
      const std::string aside = SetAside(path);
      const int most = LargestLineFile / Megabyte;
      TellUser(Format(LoadText(StartupText::SettingsTooLarge), path, most, aside), Severity::Warning);
    });
  }
}

bool OXRApp::FindProfile() {
  names_ = {GetProfileName(), "Fendral.INI", "Database.ini"};
  const auto setAsideLargeFiles = [&] {
    for (const std::string& folder : {userDataFolder_, commonDataFolder_}) SetAsideLargeFiles(folder, names_);
  };
  const bool onServer = installation_.onServer;
  if (onServer && GetProgramId() == ProgramId::Tabwright) return Refuse(LoadText(StartupText::NoTabwrightOnServer));
  if (onServer) {
    setAsideLargeFiles();
    if (!installation_.CopyProfiles(userDataFolder_, GetProgramId()))
      return Refuse(LoadText(StartupText::ServerProfilesMissing));
    return FindInDataFolders();
  }
  if (startOptions.copiesInstalledFiles) {
    TakeOverFormerVersion(CommonDataRoot(), commonDataFolder_);
    const std::string root = startOptions.commonFolderOnly ? "" : UserDataRoot();
    if (const std::optional<std::string> missing = TakeOverFormerVersion(root, userDataFolder_))
      TellUser(missing->empty() ? LoadText(StartupText::TakenOver) : *missing,
               missing->empty() ? Severity::Information : Severity::Warning);
  }
  setAsideLargeFiles();
  std::string failure;
  const bool prepared = !userDataFolder_.empty() &&
                        installation_.PrepareDataFolder(userDataFolder_, startOptions.copiesInstalledFiles, &failure);
  if (!failure.empty()) TellUser(failure);  // for example a full disk: materials may be missing
  // The result isn't needed: some users may not write into the common folder, but
  // then have all files in their own folder.
  installation_.PrepareDataFolder(commonDataFolder_, startOptions.copiesInstalledFiles);
  CopyFolder(userDataFolder_, commonDataFolder_);
  return prepared ? FindInDataFolders() : FindInProgramFolder();
}

OXRApp::Found OXRApp::FindProgramIni() const {
  for (const Ini which : {ProgramIni, FamilyIni}) {
    if (auto path = FindPath(JoinPath(userDataFolder_, names_[which])); !path.empty()) return {path, false};
    if (auto path = FindPath(JoinPath(commonDataFolder_, names_[which])); !path.empty()) return {path, true};
    if (which == ProgramIni) {
      CopyFilesToFolder(commonDataFolder_, {JoinPath(installation_.programFolder, names_[which])});
      if (auto path = FindPath(JoinPath(commonDataFolder_, names_[which])); !path.empty()) return {path, true};
    }
  }
  return {};
}

bool OXRApp::IsNetworkInstall() const {
  const Profile database(JoinPath(commonDataFolder_, names_[DatabaseIni]));
  return EqualNoCase(database.Get("Network", "NetworkInstall"), LoadText(StartupText::Yes));
}

bool OXRApp::FindInDataFolders() {
  const std::string userFolder = userDataFolder_;
  Found found = FindProgramIni();
  const bool networkInstall = !found.inCommonFolder && !installation_.onServer && IsNetworkInstall();
  if (networkInstall && GetProgramId() == ProgramId::Tabwright) {
    found = {FindPath(JoinPath(commonDataFolder_, names_[DatabaseIni])), true};
  }
  if (found.inCommonFolder) userDataFolder_ = commonDataFolder_;
  if (found.path.empty())
    return Refuse(
        FolderExists(userDataFolder_)
            ? Format(LoadText(StartupText::ProfileNotInFolder), userDataFolder_, names_[ProgramIni])
            : Format(LoadText(StartupText::ProfileNotFound), names_[ProgramIni], installation_.programFolder));

  folders_[ProgramIni] = folders_[FamilyIni] = userDataFolder_;
  iniPaths_[ProgramIni] = found.path;
  iniPaths_[FamilyIni] = JoinPath(userDataFolder_, names_[FamilyIni]);
  return installation_.onServer ? FindDatabaseIniOnServer() : FindDatabaseIni(userFolder, networkInstall);
}

// Finds the file with the list of databases for this program, and always returns true. A network installation has one
// list for all users, so it ignores the list in the user's folder.
bool OXRApp::FindDatabaseIni(const std::string& userFolder, bool networkInstall) {
  const auto take = [&](const std::string& folder, Ini name) {
    folders_[DatabaseIni] = folder;
    iniPaths_[DatabaseIni] = JoinPath(folder, names_[name]);
    return FileExists(iniPaths_[DatabaseIni]);
  };
  for (const Ini name : {DatabaseIni, FamilyIni}) {
    if (!networkInstall && take(userFolder, name)) return true;
    if (take(commonDataFolder_, name)) return true;
  }
  take(commonDataFolder_, DatabaseIni);
  return true;
}

bool OXRApp::FindDatabaseIniOnServer() {
  const std::string folder = Profile(iniPaths_[ProgramIni]).Get("Network", "INI_Location");
  if (folder.empty()) return Refuse(Format(LoadText(StartupText::ServerPathNotSet), names_[ProgramIni]));
  if (!FolderExists(folder)) return Refuse(Format(LoadText(StartupText::ServerPathNotFound), folder));
  folders_[DatabaseIni] = folder;
  iniPaths_[DatabaseIni] = JoinPath(folder, names_[DatabaseIni]);
  return true;
}

// Uses the installed files directly if there are no data folders. Returns false, and
// tells the user, if a profile is missing.
bool OXRApp::FindInProgramFolder() {
  folders_ = {installation_.programFolder, installation_.root, installation_.GetDatabaseFolder()};
  for (const Ini which : {ProgramIni, FamilyIni, DatabaseIni}) {
    iniPaths_[which] = JoinPath(folders_[which], names_[which]);
    if (which == FamilyIni || FileExists(iniPaths_[which])) continue;
    iniPaths_[which] = JoinPath(installation_.programFolder, GetFamilyIniName());
    if (!FileExists(iniPaths_[which]))
      return Refuse(Format(LoadText(StartupText::ProfileNotFound), names_[which], folders_[which]));
  }
  return true;
}

void OXRApp::CheckDesignCode() const {
  if (GetIniDesignCode() == (IsUSA() ? 1 : 0)) return;
  TellUser(Format(LoadText(StartupText::OtherDesignCode), iniPaths_[ProgramIni], IsUSA() ? "TQR" : "CSA"));
}

void OXRApp::CheckEdition(OXRCustomer edition) const {
  if (GetProgramId() == ProgramId::Tabwright || IsEditionSelected(edition, profile_.get())) return;
  const std::string name =
      IsStandardEdition() ? LoadText(StartupText::StandardInstallation) : GetEditionRow(edition).displayName;
  TellUser(Format(LoadText(StartupText::OtherEdition), names_[ProgramIni], name));
}

void OXRApp::SetTabwrightReleaseKind() const {
  if (IsStandardEdition() || !FileExists(iniPaths_[DatabaseIni])) return;
  const std::string internal = Profile(iniPaths_[DatabaseIni]).Get("Tabwright", "InternalUse");
  if (EqualNoCase(internal, LoadText(StartupText::Yes))) VersionKind = VERSION_KIND::Internal;
}
