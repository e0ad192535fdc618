#include "layoutapp/files/LayoutWorkspace.h"

#include <algorithm>

#include "building/framing/SheathingTables.h"
#include "building/structure/ProjectProducts.h"
#include "building/walls/WallConstruction.h"
#include "common/app/OXRApp.h"
#include "common/edition/LayoutFeatures.h"
#include "common/errors/MError.h"
#include "common/materials/ProductColumns.h"
#include "common/materials/WLMaterialData.h"
#include "common/settings/SettingsProfile.h"
#include "common/text/NameList.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/NewBuilding.h"
#include "layoutapp/document/SettingsParts.h"
#include "layoutapp/files/ProductDatabase.h"
#include "layoutapp/files/StandardWallMatching.h"
#include "member/model/ModelMembers.h"
#include "member/model/joist/FloorLibrary.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// The lists from which this program reads materials.
constexpr DatabaseType MaterialLists[] = {DatabaseType::Beam, DatabaseType::Joist, DatabaseType::Column,
                                          DatabaseType::Wall, DatabaseType::Shearwall};

bool LoadMaterials(const std::string& iniPath) {
  using enum DatabaseType;
  WLMaterialData& catalogue = GetMaterialData();
  catalogue.Clear();
  catalogue.LoadDatabaseList(iniPath, MaterialLists);
  MErrorArray log;
  catalogue.ReportLoadFailures(log);
  if (catalogue.GetMaterialsInOrder(Wall).empty() && catalogue.GetMaterialsInOrder(Shearwall).empty()) {
    std::string text = LoadText(LayoutText::NoMaterials);
    for (const MError* error : log) text += "\n\n" + error->GetErrorText();  // files that exist but can't be read
    TellUser(text, Severity::Error);
    return false;
  }
  log.ShowAndEmpty();
  return true;
}

// Loads the floors of Membrix, which joists use.
void LoadFloors(const std::string& folder) {
  if (!GetLayoutFeatures().framing) return;
  TellFailures([&] { FloorLibrary(JoinPath(folder, "Floors.qss")).Load(GetFloorAssemblies()); });
}

// True if both walls would be the same after saving and loading. A file stores less of a wall than this program holds,
// whose studs also refer to the materials.
bool IsBuiltAlike(const WShearWall& one, const WShearWall& other) {
  const auto write = [](const WShearWall& wall) {
    StandardWalls alone;
    alone.walls.AddCopy(wall);
    return StandardWalls::Read(alone.Write()).Write();
  };
  return write(one) == write(other);
}

}  // namespace

std::unique_ptr<LayoutWorkspace> LayoutWorkspace::Start(OXRApp& app) {
  const std::string& ini = app.GetIniPath(OXRApp::DatabaseIni);
  // The state is taken before the files are read: somebody may change them meanwhile.
  MaterialStamps materials = StampMaterials(ini, MaterialLists);
  if (!LoadMaterials(ini)) return nullptr;
  return std::unique_ptr<LayoutWorkspace>(new LayoutWorkspace(app, std::move(materials)));
}

LayoutWorkspace::LayoutWorkspace(OXRApp& app, MaterialStamps materials)
    : app_(app), materialsRead_(std::move(materials)) {
  settings.LoadAllFromProfile(app.GetProfile());
  settings.Apply();
  // From now on, only what the user changes in this window is written: other windows save their settings, too.
  settings.SaveAllToProfile(app.GetProfile());
  app.GetProfile().CountAsKnown();
  LoadFloors(app_.GetFolder(OXRApp::ProgramIni));  // standard joists refer to floors by name
  standardWalls = StandardWallsFile(app_.GetUserDataFolder()).Load(settings.design.o86Edition);
  storedWalls_ = standardWalls;
  const std::string installed = JoinPath(app_.GetInstallation().GetDatabaseFolder(), ProductFileName);
  const std::string& folder = app_.GetUserDataFolder();
  productFile_ = std::make_unique<ProductDatabase>(folder.empty() ? "" : JoinPath(folder, ProductFileName), installed);
  SetProducts(productFile_->Read([](const std::string& text) { TellUser(text); }));
}

void LayoutWorkspace::FollowProducts() {
  if (!productFile_->HasChanged()) return;
  HolddownProducts now = productFile_->Read([](const std::string& text) { TellUser(text); });
  if (!now.holddowns.empty()) SetProducts(std::move(now));  // there are none if another program is writing the file
}

MaterialStamps LayoutWorkspace::GetMaterialsNow() const {
  return StampMaterials(app_.GetIniPath(OXRApp::DatabaseIni), MaterialLists);
}

bool LayoutWorkspace::HaveFilesChanged(std::span<const std::string> files) const {
  return HasChanged(files, materialsRead_, GetMaterialsNow());
}

void LayoutWorkspace::FollowMaterialsAndProducts() {
  FollowProducts();
  MaterialStamps now = GetMaterialsNow();
  if (now == materialsRead_) return;
  formerMaterials_ = std::exchange(GetMaterialData(), {});
  if (LoadMaterials(app_.GetIniPath(OXRApp::DatabaseIni)))
    materialsRead_ = std::move(now);
  else
    GetMaterialData() = std::exchange(formerMaterials_, {});
  FindMaterialsAgain();
}

// Lets the standard walls and framing refer to the materials that were read last.
void LayoutWorkspace::FindMaterialsAgain() {
  const auto find = [](WMember& member) {
    if (const std::string name = member.data.product.GetMaterialName(); !name.empty()) member.SetMaterial(name);
  };
  const auto findAll = [&](WWallArray& walls) {
    for (WShearWall* wall : walls) find(wall->studModel);
  };
  findAll(wallsOfBuilding_);
  for (StandardWalls* library : {&standardWalls, &storedWalls_}) {
    findAll(library->walls);
    for (WMember* beam : library->beams) find(*beam);
    for (WMember* column : library->columns) find(*column);
    for (WDiaphragm* area : library->joistAreas) find(area->GetJoistModel());
  }
}

void LayoutWorkspace::TellOfFormerMaterials() {
  constexpr int MaterialsChanged = 20202;
  MaterialStamps now = GetMaterialsNow();
  if (now != materialsRead_ && std::exchange(toldMaterials_, now) != now) TellUser(LoadText(MaterialsChanged));
}

LayoutContent LayoutWorkspace::MakeNewContent() const {
  LayoutContent content;
  content.settings = settings.GetSaved();
  BeginBuilding(content);
  AdoptUsualProducts(content.structure);
  return content;
}

void LayoutWorkspace::AdoptUsualProducts(WStructure& structure) const {
  TakeCatalogueData(structure, products_, FollowingProducts::Unused);
  if (const WHolddown* usual = products_.GetDefaultHolddown()) AdoptDefault(structure, *usual);
  if (const WTiedownComponents* usual = products_.GetDefaultTiedown()) AdoptDefault(structure, *usual);
}

WallModels LayoutWorkspace::MakeWallModels(const LayoutContent& content) const {
  WallModels models = ::MakeWallModels(standardWalls, content.settings.buildingDefaults);
  const auto follow = [&](WShearWall& model) {
    for (SheathingSide& side : model.sides) FollowEdition(side, content.settings.design.o86Edition);
  };
  for (WShearWall* model : {&models.exterior, &models.interior, &models.skew}) follow(*model);
  if (models.topStorey) follow(*models.topStorey);
  return models;
}

FramingModels LayoutWorkspace::MakeFramingModels() const {
  FramingModels models;
  const auto take = [](auto& model, const WMember* standard, int index) {
    if (!standard) return;
    model.CopyFrom(*standard);
    model.results.standardIndex = index;
  };
  take(models.beam, standardWalls.beams[CurrentStandardBeamIndex], CurrentStandardBeamIndex);
  take(models.column, standardWalls.columns[CurrentStandardColumnIndex], CurrentStandardColumnIndex);
  if (const WDiaphragm* area = standardWalls.joistAreas[standardJoistArea]) models.joistArea.CopyFrom(*area);
  models.beamAngle = beamAngle;
  models.areaAngle = areaAngle;
  return models;
}

// True if this standard wall came with a building, and the user has not changed it.
bool LayoutWorkspace::IsOnlyOfBuilding(const WShearWall& standard) const {
  return std::ranges::any_of(wallsOfBuilding_, [&](const WShearWall* brought) {
    return brought->name == standard.name && IsBuiltAlike(*brought, standard);
  });
}

void LayoutWorkspace::MatchStandardWalls(WWallArray& walls) {
  const int own = standardWalls.walls.GetSize();
  ::MatchStandardWalls(walls, standardWalls);
  for (int i = own; i < standardWalls.walls.GetSize(); ++i) wallsOfBuilding_.AddCopy(*standardWalls.walls[i]);
}

void LayoutWorkspace::DropFormerStandardWalls(WWallArray& walls) {
  const auto isUsed = [&](const WShearWall& standard) {
    return std::ranges::any_of(walls, [&](const WShearWall* wall) {
      return wall->standardWall != -1 && wall->standardWallName == standard.name;
    });
  };
  WWallArray stays;
  for (const WShearWall* brought : wallsOfBuilding_) {
    const WShearWall* standard = standardWalls.walls[standardWalls.Find(brought->name)];
    if (!standard || !IsOnlyOfBuilding(*standard)) continue;  // it now belongs to the user
    if (isUsed(*standard))
      stays.AddCopy(*brought);
    else
      standardWalls.walls.RemoveObject(standard);
  }
  wallsOfBuilding_ = stays;
  standardWalls.NumberGroups();
  for (WShearWall* wall : walls)
    if (wall->standardWall != -1) wall->standardWall = standardWalls.Find(wall->standardWallName);
}

void LayoutWorkspace::PutBack(const StateInUse& before) {
  standardWalls = before.all;
  wallsOfBuilding_ = before.ofBuilding;
  if (materialsRead_ == before.materials) return;
  GetMaterialData() = std::exchange(formerMaterials_, {});
  materialsRead_ = before.materials;
  FindMaterialsAgain();
}

void LayoutWorkspace::ResetStandardWalls(int o86Edition) {
  standardWalls = StandardWalls::MakeBuiltIn(o86Edition);
  wallsOfBuilding_ = {};
}

void LayoutWorkspace::OfferStandardWallsOfBuilding() {
  constexpr int KeepStandardWalls = 20200;
  std::vector<std::string> names;
  for (const WShearWall* standard : standardWalls.walls)
    if (IsOnlyOfBuilding(*standard)) names.push_back(ShowName(standard->name));
  if (names.empty()) return;
  const std::string question = Format(LoadText(KeepStandardWalls), ListFirst(names));
  if (AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes) wallsOfBuilding_ = {};
}

// Returns the library to save, joined with changes that another window of the program has saved since.
// Walls that were not changed in this window keep the version in the file. In this window they stay as
// they are, since a building may use them. The walls that only the open building has are left out.
StandardWalls LayoutWorkspace::JoinStandardWalls(const StandardWallsFile& file) {
  constexpr int ChangedElsewhere = 20198;
  const StandardWalls there = FileExists(file.GetPath()) ? file.Load(settings.design.o86Edition) : StandardWalls();
  for (const WShearWall* wall : there.walls)
    if (storedWalls_.Find(wall->name) == -1 && standardWalls.Find(wall->name) == -1) standardWalls.walls.AddCopy(*wall);
  standardWalls.NumberGroups();
  StandardWalls joined = standardWalls;
  std::vector<const WShearWall*> ofBuilding;
  for (WShearWall* own : joined.walls) {
    const WShearWall *former = storedWalls_.walls[storedWalls_.Find(own->name)],
                     *theirs = there.walls[there.Find(own->name)];
    const bool isOnlyOfBuilding = IsOnlyOfBuilding(*own);
    // The file has a wall of the building if this window has saved a change of it, which is undone now.
    const bool isUndone = former && theirs && IsBuiltAlike(*former, *theirs);
    if (isOnlyOfBuilding && (!theirs || isUndone))
      ofBuilding.push_back(own);
    else if (isOnlyOfBuilding)
      SetConstruction(*own, GetConstruction(*theirs));
    if (isOnlyOfBuilding || !former || !theirs || IsBuiltAlike(*former, *theirs) || IsBuiltAlike(*own, *theirs))
      continue;
    if (IsBuiltAlike(*own, *former))
      SetConstruction(*own, GetConstruction(*theirs));
    else
      TellUser(Format(LoadText(ChangedElsewhere), own->name), Severity::Warning);
  }
  // New walls need a standard wall. If the user has deleted all others, those of the building are the user's choice.
  if (std::ssize(ofBuilding) < joined.walls.GetSize())
    for (const WShearWall* wall : ofBuilding) joined.walls.RemoveObject(wall);
  joined.NumberGroups();
  return joined;
}

void LayoutWorkspace::SaveStandardWalls() {
  app_.RequireUserDataFolder();
  const StandardWallsFile file(app_.GetUserDataFolder());
  file.Save(JoinStandardWalls(file));
  storedWalls_ = standardWalls;
  for (const WShearWall* brought : wallsOfBuilding_)
    if (const WShearWall* stored = storedWalls_.walls[storedWalls_.Find(brought->name)];
        stored && IsOnlyOfBuilding(*stored))
      storedWalls_.walls.RemoveObject(stored);
  standardWallsChanged = false;
}

void LayoutWorkspace::TakeSettings(const LayoutSettings& chosen, bool ofBuilding, unsigned defaultParts) {
  settings = ofBuilding ? SettingsFor(chosen, settings.GetSaved()) : chosen;
  if (defaultParts == 0) return;
  CopyParts(defaultParts, chosen, settings);
  SaveParts(defaultParts, chosen, app_.GetProfile());
  app_.GetProfile().Save();
}
void LayoutWorkspace::ChangeBuildingDefaults(const std::function<void(BuildingDefaults&)>& change) {
  change(settings.buildingDefaults);
  BuildingDefaults stored;
  stored.LoadFromProfile(app_.GetProfile(), settings.design.nbcEdition);
  const BuildingDefaults before = stored;
  change(stored);
  if (stored == before) return;
  stored.SaveToProfile(app_.GetProfile());
  app_.GetProfile().Save();
}
void LayoutWorkspace::SaveSettings() const {
  settings.SaveAllToProfile(app_.GetProfile());
  app_.GetProfile().Save();
}
void LayoutWorkspace::SaveOptions() const {
  settings.options.SaveToProfile(app_.GetProfile());
  app_.GetProfile().Save();
}

// Adds a number to the name, unless this is the first running window. So after a crash, the next window finds the
// copies of the first one.
std::string LayoutWorkspace::GetPathOfWindow(const std::string& name, const std::string& extension) const {
  const std::string& folder = app_.GetFolder(OXRApp::ProgramIni);
  if (!window_) window_ = std::make_unique<OwnNumber>(JoinPath(folder, ".window-"));
  return JoinPath(folder, name + (window_->Get() > 1 ? Format(" %d", window_->Get()) : "") + extension);
}
std::string LayoutWorkspace::GetUntitledPath() const {
  return GetPathOfWindow("Untitled");
}
std::string LayoutWorkspace::GetBackupPath(Backup which) const {
  return GetPathOfWindow(which == Backup::BeforeRun ? "BackupPre" : "BackupPost", IsPavrel() ? ".pvp" : ".qsw");
}
