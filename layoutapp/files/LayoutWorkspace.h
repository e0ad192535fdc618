#pragma once
// What Tolvane holds for every building, with windows or without: the settings of the profile, the products and the
// library of standard walls. Starting it loads the materials catalogue.
#include <array>
#include <memory>
#include <string>

#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/files/ProductDatabase.h"
#include "layoutapp/files/StandardWallsFile.h"

class OXRApp;

class LayoutWorkspace {
 public:
  // After OXRApp::InitInstance; the application must outlive the workspace. Null ends the program: the user has been
  // told why.
  static std::unique_ptr<LayoutWorkspace> Start(OXRApp& app);

  LayoutSettings settings;  // with which new buildings start
  StandardWalls standardWalls;
  int standardJoistArea = 0;                      // of new joist areas
  DrawnAngle beamAngle{.kept = true}, areaAngle;  // of new ones
  bool standardWallsChanged = false;              // by changes of walls in their design groups; not saved yet
  bool groupNoticeToCome = true;                  // that a change went to a whole group
  std::array<bool, 3> framingNoticesToCome{true, true, true};  // to all beams, columns or joist areas that are alike

  const HolddownProducts& GetProducts() const { return products_; }                 // of the user's file
  void SetProducts(HolddownProducts products) { products_ = std::move(products); }  // as they stand there now
  ProductDatabase& GetProductFile() const { return *productFile_; }

  LayoutContent MakeNewContent() const;
  void AdoptUsualProducts(WStructure& structure) const;  // a building has copies of them
  // What new walls are built like.
  WallModels MakeWallModels(const LayoutContent& content) const;

  // And new beams, columns and joist areas: as the standard ones that the forms show.
  FramingModels MakeFramingModels() const;

  void SaveStandardWalls();  // throws a FileError
  // What the settings sheet gives back. That of a building stays there, but for the parts that are to be the default
  // (bits of SettingsPart): those are in the profile too, for good.
  void TakeSettings(const LayoutSettings& chosen, bool ofBuilding, unsigned defaultParts);
  // Changes the defaults of new buildings: those in use, and those of the profile.
  void ChangeBuildingDefaults(const std::function<void(BuildingDefaults&)>& change);
  void SaveSettings() const;  // throws a SuiteError when the profile cannot be written
  void SaveOptions() const;   // of the views alone

  // Stands for the path of a building that has none: "Untitled" in the user's data folder.
  std::string GetUntitledPath() const;
  enum class Backup { BeforeRun, AfterRun };
  std::string GetBackupPath(Backup which) const;

 private:
  explicit LayoutWorkspace(OXRApp& app);

  StandardWalls JoinStandardWalls(const StandardWallsFile& file);

  OXRApp& app_;
  StandardWalls storedWalls_;  // as they were here when the library's file was read or saved last
  std::unique_ptr<ProductDatabase> productFile_;
  HolddownProducts products_;
};
