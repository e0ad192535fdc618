#pragma once
// Data of Tolvane that don't belong to a building: the settings of the user's profile, the products and the library of
// standard walls. Starting the workspace also loads the materials catalogue.
#include <array>
#include <memory>
#include <string>

#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/WLMaterialData.h"
#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/files/ProductDatabase.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/FileLock.h"

class OXRApp;

class LayoutWorkspace {
 public:
  // Starts the workspace. Returns null if the program has to end; the user then knows why. Call this after
  // OXRApp::InitInstance. The application has to exist as long as the workspace.
  static std::unique_ptr<LayoutWorkspace> Start(OXRApp& app);

  LayoutSettings settings;  // the settings for new buildings
  StandardWalls standardWalls;
  int standardJoistArea = 0;                      // index of the standard joist area that new ones are made from
  DrawnAngle beamAngle{.kept = true}, areaAngle;  // angles at which the user draws new beams and joist areas
  bool standardWallsChanged = false;              // the library has changes of design groups that aren't saved yet
  bool groupNoticeToCome = true;                  // the user will be told once that a change applies to the whole group
  bool lineLoadNoticeToCome = true;               // the same for a dead load that applies to all walls of a line
  // For beams, columns and joist areas: true if the user will be told once that a change applies to the whole group.
  std::array<bool, 3> framingNoticesToCome{true, true, true};

  const HolddownProducts& GetProducts() const { return products_; }  // the products in the user's file
  // Call this after the user's file has changed.
  void SetProducts(HolddownProducts products) { products_ = std::move(products); }
  ProductDatabase& GetProductFile() const { return *productFile_; }

  // Other windows and programs may change the materials and products. These functions read them again if their files
  // have changed.
  void FollowProducts();
  // Reads both. Has to be called before another building is opened or begun. The open building still refers to the
  // former materials: PutBack restores them if this building stays open.
  void FollowMaterialsAndProducts();
  bool HaveMaterialsChanged() const { return GetMaterialsNow() != materialsRead_; }
  // Tells the user that the open building is designed with former materials, once for each change.
  void TellOfFormerMaterials();
  // True if one of these database files has changed since the materials were read.
  bool HaveFilesChanged(std::span<const std::string> files) const;

  LayoutContent MakeNewContent() const;
  void AdoptUsualProducts(WStructure& structure) const;  // copies the user's default products to a building
  // Returns the constructions of new walls.
  WallModels MakeWallModels(const LayoutContent& content) const;

  // Returns the models for new beams, columns and joist areas: the standard ones that the forms show.
  FramingModels MakeFramingModels() const;

  // Links the walls of a building to the standard walls. Standard walls that only the building has are added: they stay
  // as long as it is open. They are saved only if the user changes or keeps them, since a building may be a stranger's.
  void MatchStandardWalls(WWallArray& walls);
  // Removes the standard walls of the building that was open before. `walls`: those of the building that is open now.
  void DropFormerStandardWalls(WWallArray& walls);
  // The standard walls and the materials before another building is opened, to put them back if the former building
  // stays open.
  struct StateInUse {
    StandardWalls all;
    WWallArray ofBuilding;
    MaterialStamps materials;
  };
  StateInUse GetStateInUse() const { return {standardWalls, wallsOfBuilding_, materialsRead_}; }
  void PutBack(const StateInUse& before);
  void ResetStandardWalls(int o86Edition);  // puts the built-in standard walls in place of all others
  // Asks the user whether to keep the standard walls of the open building for other buildings.
  void OfferStandardWallsOfBuilding();
  void SaveStandardWalls();  // throws a FileError
  // Takes over the settings from the dialog. `ofBuilding`: the settings are only for the open building, and the
  // defaults for new buildings stay. `defaultParts`: the parts that the user wants as defaults all the same, as bits of
  // SettingsPart. These parts are also saved in the profile.
  void TakeSettings(const LayoutSettings& chosen, bool ofBuilding, unsigned defaultParts);
  // Changes the defaults for new buildings, here and in the profile.
  void ChangeBuildingDefaults(const std::function<void(BuildingDefaults&)>& change);
  void SaveSettings() const;  // throws a SuiteError if the profile can't be written
  void SaveOptions() const;   // saves only the display options of the views and the report

  // Returns the path that is used for a building without a file: the name Untitled in the user's data folder. Each
  // running window has a path of its own, and also copies of its own.
  std::string GetUntitledPath() const;
  enum class Backup { BeforeRun, AfterRun };
  std::string GetBackupPath(Backup which) const;

 private:
  LayoutWorkspace(OXRApp& app, MaterialStamps materials);

  std::string GetPathOfWindow(const std::string& name, const std::string& extension = {}) const;
  StandardWalls JoinStandardWalls(const StandardWallsFile& file);
  bool IsOnlyOfBuilding(const WShearWall& standard) const;
  MaterialStamps GetMaterialsNow() const;
  void FindMaterialsAgain();

  OXRApp& app_;
  StandardWalls storedWalls_;   // standardWalls when the library was last read or saved
  WWallArray wallsOfBuilding_;  // standard walls that only the open building has, as they were when it was opened
  std::unique_ptr<ProductDatabase> productFile_;
  HolddownProducts products_;
  mutable std::unique_ptr<OwnNumber> window_;  // for the names of files; taken when such a name is first used
  MaterialStamps materialsRead_;               // the state of the materials when they were read
  MaterialStamps toldMaterials_;               // their state when the user was last told of a change
  WLMaterialData formerMaterials_;             // the materials before they were last read again
};
