#include "memberapp/document/MemberWorkspace.h"

#include <algorithm>

#include "common/app/OXRApp.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/errors/MError.h"
#include "common/settings/SettingsProfile.h"
#include "member/design/OldDatabases.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/StandardFloors.h"
#include "platform/core/AskUser.h"
#include "platform/core/FileLock.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

// All lists from which this program reads materials.
constexpr DatabaseType SharedLists[] = {DatabaseType::Beam,      DatabaseType::Joist,    DatabaseType::Column,
                                        DatabaseType::Wall,      DatabaseType::Slab,     DatabaseType::WallSlab,
                                        DatabaseType::SillPlate, DatabaseType::Strapping};

bool HasMaterials(DatabaseType list) {
  return !GetMaterialData().GetMaterialsInOrder(list).empty();
}

bool UsesFloorLibrary() {
  const CustomerOptions& edition = GetEdition();
  return edition.alwaysLoadsFloorLibrary || (IsCanada() && (edition.ijoistProductData || edition.floorLibrary));
}

bool LoadMaterials(const std::string& iniPath) {
  std::vector lists{DatabaseType::Beam, DatabaseType::Joist, DatabaseType::Column, DatabaseType::Wall};
  if (GetEdition().panelLimitRows) lists.insert(lists.end(), {DatabaseType::Slab, DatabaseType::WallSlab});
  const std::vector memberLists = lists;
  lists.push_back(DatabaseType::SillPlate);

  WLMaterialData& catalogue = GetMaterialData();
  catalogue.Clear();
  catalogue.LoadDatabaseList(iniPath, lists);
  MErrorArray log;
  catalogue.ReportLoadFailures(log);
  if (std::ranges::none_of(memberLists, HasMaterials)) {
    std::string text = LoadText(DocumentText::NoDatabasesListed);
    // Adds the reasons why databases can't be read.
    for (const MError* error : log) text += "\n\n" + error->GetErrorText();
    TellUser(text, Severity::Error);
    return false;
  }
  if (UsesFloorLibrary()) {
    const DatabaseType strapping[] = {DatabaseType::Strapping};
    catalogue.LoadDatabaseList(iniPath, strapping);
    MErrorArray details;  // not shown: the message below is enough
    catalogue.ReportLoadFailures(details);
    if (IsCanada() && !HasMaterials(DatabaseType::Strapping)) log.LogError(ErrorCode::NoStrappingDatabase);
  }
  log.ShowAndEmpty();
  return true;
}

// Returns the folder for documents without a name. This is the data folder or, if another
// running program uses that, a folder of its own.
const std::string& GetUntitledFolder(const std::string& dataFolder) {
  static std::string asked, folder;
  static std::unique_ptr<OwnNumber> place;
  if (asked == dataFolder) return folder;
  asked = folder = dataFolder;
  place = std::make_unique<OwnNumber>(JoinPath(dataFolder, ".untitled-"));
  if (place->Get() == 1) return folder;
  folder = JoinPath(dataFolder, Format("Untitled %d", place->Get()));
  CreateFolders(folder);
  return folder;
}

// The sustained part of the live load, in percent.
const ProfileKey PercentLive{.section = "Gravity Design", .key = "PercentLive", .least = 0, .most = 100};

float ReadPercentLive(const Profile& profile) {
  float share = 0;
  ProfileReader{profile}(PercentLive, share);
  return share;
}

}  // namespace

std::unique_ptr<MemberWorkspace> MemberWorkspace::Start(OXRApp& app) {
  const std::string& ini = app.GetIniPath(OXRApp::DatabaseIni);
  // The state is taken before the files are read: somebody may change them meanwhile.
  MaterialStamps materials = StampMaterials(ini, SharedLists);
  if (!LoadMaterials(ini)) return nullptr;
  return std::unique_ptr<MemberWorkspace>(new MemberWorkspace(app, std::move(materials)));
}

MemberWorkspace::MemberWorkspace(OXRApp& app, MaterialStamps materials)
    : app_(app), materialsRead_(std::move(materials)) {
  Profile& profile = app.GetProfile();
  settings.LoadAllFromProfile(profile);
  settings.Apply();
  viewOptions.LoadFromProfile(profile);
  // From now on, only what the user changes in this window is written: other windows save their settings, too.
  settings.SaveAllToProfile(profile);
  viewOptions.SaveToProfile(profile);
  profile.CountAsKnown();
  if (UsesFloorLibrary()) LoadFloorLibrary();
  LoadDefaultMembers();
}

MaterialStamps MemberWorkspace::GetMaterialsNow() const {
  return StampMaterials(app_.GetIniPath(OXRApp::DatabaseIni), SharedLists);
}

void MemberWorkspace::ReloadMaterials() {
  materialsRead_ = GetMaterialsNow();
  LoadMaterials(app_.GetIniPath(OXRApp::DatabaseIni));
  defaultMembers.Reset();
  LoadDefaultMembers();
}

void MemberWorkspace::DropToldNotices(MErrorArray& log) {
  for (const int text : {LacksTrueModulusText, OldIJoistText}) {
    const auto isNotice = [&](const MError& error) { return error.messageId == text; };
    if (!log.FindMatch(isNotice) || toldNotices_.insert(text).second) continue;
    while (const MError* told = log.FindMatch(isNotice)) log.Delete(told);
  }
}

void MemberWorkspace::LoadDefaultMembers() {
  defaultMembers.Load(WDefaultMembers::GetFilePath(app_.GetUserDataFolder()));
  snowEdition_ = settings.gravity.ASCEEdition;
  RefreshDefaultMembers();
}

void MemberWorkspace::RefreshDefaultMembers() {
  defaultMembers.RefreshFromSettings(settings.gravity, ReadPercentLive(app_.GetProfile()));
  const int formerEdition = std::exchange(snowEdition_, settings.gravity.ASCEEdition);
  if (defaultMembers.HasSnowLoads())
    TellOfOtherSnow(formerEdition, snowEdition_, DocumentText::DefaultSnowOfOtherEdition);
}

void MemberWorkspace::LoadFloorLibrary() {
  WFloorArray& floors = GetFloorAssemblies();
  floors.clear();
  const std::string path = JoinPath(app_.GetFolder(OXRApp::ProgramIni), "Floors.qss");
  floorLibrary_.emplace(path);
  try {
    floorLibrary_->Load(floors);
    if (EditionHas(EditionTrait::OwnFloors) && IsCanada() && CompleteStandardFloors(floors))
      floorLibrary_->Save(floors);
  } catch (const SuiteError&) {
    TellUser(LoadText(DocumentText::FloorLibraryUnreadable) + "\n\n" +
             Format(LoadText(DocumentText::FloorLibraryPlace), path));
  }
}

bool MemberWorkspace::CheckDatabase(DocumentKind kind) {
  const bool column = kind == DocumentKind::Column;
  if (HasMaterials(column ? DatabaseType::Column : DatabaseType::Beam)) return true;
  TellUser(Format(LoadText(DocumentText::NoDatabaseFor), column ? "Column" : "Beam"), Severity::Error);
  return false;
}

std::string MemberWorkspace::GetUntitledPath(DocumentKind kind, int number) const {
  const std::string name = number > 1 ? Format("Untitled %d", number) : "Untitled";
  return JoinPath(GetUntitledFolder(app_.GetFolder(OXRApp::ProgramIni)), name) +
         std::string(GetResultExtension(kind, ResultFile::Document));
}

void MemberWorkspace::ResetSettings() {
  settings = WSSettings();
  settings.Apply();
  viewOptions = {};
  RefreshDefaultMembers();
}

void MemberWorkspace::SaveSettings() const {
  settings.SaveAllToProfile(app_.GetProfile());
  app_.GetProfile().Save();
}

void UpdateProfile(Profile& profile, const std::function<void(WSSettings&)>& change) {
  WSSettings stored;
  stored.LoadAllFromProfile(profile);
  change(stored);
  stored.SaveAllToProfile(profile);
  profile.Save();
}

void MemberWorkspace::SaveAsDefault(const std::function<void(WSSettings&)>& change) {
  change(settings);
  RefreshDefaultMembers();
  UpdateProfile(app_.GetProfile(), change);
}

void MemberWorkspace::SavePercentLive(float share) {
  app_.GetProfile().Set(PercentLive.section, PercentLive.key, Format("%.2f", share));
  RefreshDefaultMembers();
  app_.GetProfile().Save();
}

void MemberWorkspace::SaveViewOptions() const {
  viewOptions.SaveToProfile(app_.GetProfile());
  app_.GetProfile().Save();
}

void MemberWorkspace::SaveDefaultMembers() const {
  app_.RequireUserDataFolder();
  defaultMembers.Save(WDefaultMembers::GetFilePath(app_.GetUserDataFolder()));
}

void MemberWorkspace::SaveFloorLibrary() {
  if (floorLibrary_) floorLibrary_->Save(GetFloorAssemblies());
}
