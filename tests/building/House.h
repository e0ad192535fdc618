#pragma once
// Makes a house with everything that a file contains: two storeys and a lower wing, a hip roof, openings, a joist area,
// a beam on columns, and loads of each kind. All sizes are converted to the length unit that the current region stores.
#include "building/generation/wind/WWindLoad.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/UnitConversion.h"

inline WStructure MakeHouse() {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  const auto at = [&](float x, float y, float z = 0) { return WPoint(inches(x), inches(y), inches(z)); };
  WStructure house;
  const StoreyDefaults storey{inches(96), inches(10), inches(13.75f)};
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock(at(0, 0), at(480, 360), house.storeys, 1, {WRoofStyle::Hip});
  house.blocks.AddNewBlock(at(480, 60), at(720, 300), house.storeys, 1, {});
  SetLevelCount(house, 0, 2, storey);
  const WallModels models;
  SetUpLevel(house, 1, models);
  const int lowWalls = house.walls.GetSize();
  for (int i = 0; i < lowWalls; ++i) {
    WShearWall& wall = *house.walls[i];
    const WLine base = wall.GetBaseLine();
    const auto along = [&](float distance, float height) {
      WPoint place = base.GetPointAtPlanDistance(inches(distance));
      place.z = wall.GetBaseElevation() + inches(height);
      return place;
    };
    wall.type = WallType::Perforated;
    wall.AddOpening(along(24, 80), along(60, i % 2 == 0 ? 0 : 36), {WOpeningSide(1), WOpeningSide(1)});
  }
  CopyLevelUp(house, 1, 2, models);
  UpdateShearLines(house, {});

  house.holddowns.resize(2);
  house.holddowns[0].id = 1;
  house.holddowns[1].id = 7;
  house.holddowns[1].name = "HD7";
  house.holddowns[1].displacements.resize(3);
  house.tiedownComponents.resize(1);
  house.tiedownComponents[0].id = 2;
  house.walls[0]->ends[1].holddown = 7;
  house.walls[2]->pinnedLine = inches(10);

  WDiaphragm& area = *house.joistAreas.AddNew();
  area.SetPoints({at(0, 0, 130), at(480, 0, 130), at(480, 360, 130), at(0, 360, 130)}, house.points);
  area.label = "j1";
  house.beams.Add(std::make_unique<WBeam>());
  house.columns.Add(std::make_unique<WColumn>());
  for (int face = 0; face < 4; ++face) {
    WLoad& load = *house.loads.Add(std::make_unique<WWindLoad>());
    load.SetName("wind " + std::to_string(face));
    load.SetBlockIndex(face == 3 ? -1 : face % 2);  // one load belongs to no block
    load.SetFace(static_cast<WFaceIndex>(face));
    load.SetLoadType(WLoadType::WindShear);
    load.SetMagnitudes(10);
    if (face == 0) house.loads.AddNew()->SetName("entered");
  }
  return house;
}

// Makes the same house with equal walls without openings.
inline WStructure MakeHouseOfPlainWalls() {
  WStructure house = MakeHouse();
  for (WShearWall* wall : house.walls) {
    wall->openings.clear();
    wall->type = WallType::Segmented;
    wall->CopyConstruction(WShearWall(0, 2019));
  }
  return house;
}
