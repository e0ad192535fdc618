#pragma once
// A house of two storeys for tests of the report. It has openings in its walls, and can get
// wind on every surface and seismic loads.
#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"
#include "building/site/FollowSite.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/report/BuildingReport.h"
#include "tests/building/House.h"
#include "tests/building/forces/Loads.h"

// Returns a house of one block, 40 x 30 ft, with walls only.
inline WStructure DrawPlainHouse() {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  WStructure drawn;
  const StoreyDefaults storey{inches(96), inches(10), inches(13.75f)};
  ResetStoreys(drawn, storey);
  drawn.blocks.AddNewBlock({0, 0}, {inches(480), inches(360)}, drawn.storeys, 1, {});
  SetLevelCount(drawn, 0, 2, storey);
  SetUpLevel(drawn, 1, {});
  CopyLevelUp(drawn, 1, 2, {});
  UpdateShearLines(drawn, {});
  return drawn;
}

struct ReportHouse {
  explicit ReportHouse(const WStructure& drawn = MakeHouse()) {
    content.structure = drawn;
    WStructure& house = content.structure;
    house.site = WBuildingSite();
    if (IsCanada())
      FollowSite(house.site, SiteEntry::Location, {settings, SiteFacts(), FindLocation("Vancouver (City Hall)")});
    house.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
    house.site.wind.exposure = IsUSA() ? 2 : 0;
    house.site.wind.pressure = 0.45f;
    house.loads = {};
    const WShearWall model(0, settings.o86Edition);
    for (WShearWall* wall : house.walls) {
      wall->CopyConstruction(model);
      wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
      wall->spacing = ToInternalLength(16, Imperial, Scale::Inch);
      wall->studModel.SetSpecies("S-P-F");
    }
    settings.windMethod = IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General;
  }

  void SetWallTypes(WallType type) {
    for (WShearWall* wall : content.structure.walls) wall->type = type;
  }
  // Sets the hold-down at the ends of all wall segments.
  void SetHolddown(const WHolddown& product) {
    holddown = product;
    for (WShearWall* wall : content.structure.walls) {
      for (WOpeningSide& end : wall->ends) end.holddown = DefaultRestraint;
      for (WOpening& opening : wall->openings)
        for (WOpeningSide& side : opening.sides) side.holddown = DefaultRestraint;
    }
  }
  void AddQuake(float plf) {
    const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
    for (const int level : {1, 2})
      for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        AddFaceLoad(content.structure, {.face = face,
                                        .end = ToInternalLength(30, Imperial, Scale::Foot),
                                        .atStart = load,
                                        .atEnd = load,
                                        .level = level});
  }
  void GenerateWind() { Generate(WLoadGenerationPreferences()); }
  // Generates wind loads, and seismic loads from the usual weights of floors, roofs and walls.
  void GenerateAll() {
    Generate(WLoadGenerationPreferences(GenerationInput().settings.buildingDefaults.gravity, /*all=*/false));
  }
  void Generate(const WLoadGenerationPreferences& preferences) {
    GenerationInput input;
    input.settings.design = settings;
    input.preferences = preferences;
    input.preferences.SetAll(true);
    input.preferences.levels = {1, 7};
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(content.structure, input, progress);
    if (made.structure) content.structure = *made.structure;
  }
  void Design() {
    DesignInput input;
    input.settings.design = settings;
    input.defaultHolddown = holddown;
    input.confirmed = content.confirmedEntries;
    WProgress progress;
    results.design = std::make_shared<BuildingDesignResults>(DesignBuilding(content.structure, input, progress));
    results.settings.design = settings;
  }
  ReportDocument Write() const {
    ReportChoice choice;
    choice.settings.format.UnitSystem = DisplayUnitSystem;
    choice.settings.design = settings;
    return BuildBuildingReport(BuildingReportInput(content, results, choice));
  }
  std::string WriteText() const {
    std::string text;
    for (const DocumentSection& section : Write()) text += Describe(section);
    return text;
  }

  LayoutContent content;
  LayoutResults results;
  LayoutDesignSettings settings;
  WHolddown holddown;  // the default hold-down
};
