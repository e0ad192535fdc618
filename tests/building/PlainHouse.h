#pragma once
// Makes a building of one block with equal storeys, and walls along its outline. `PlainHouse` has the sizes in inches;
// `Build` converts them to the length unit that the current region stores.
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "common/units/UnitConversion.h"

struct PlainHouse {
  int levels = 1;
  float wallHeight = 96, floorDepth = 10, length = 480, width = 360;
  WRoofStyle roof = WRoofStyle::Gable;
  float slope = 30, overhang = 0;
};

inline WStructure Build(const PlainHouse& house) {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  WStructure structure;
  const StoreyDefaults storey{inches(house.wallHeight), inches(house.floorDepth), inches(13.75f)};
  ResetStoreys(structure, storey);
  structure.blocks.AddNewBlock({0, 0}, {inches(house.length), inches(house.width)}, structure.storeys, 1,
                               {house.roof, house.slope, inches(house.overhang)});
  SetLevelCount(structure, 0, house.levels, storey);
  SetUpLevel(structure, 1, {});
  for (int level = 2; level <= house.levels; ++level) CopyLevelUp(structure, level - 1, level, {});
  UpdateShearLines(structure, {});
  return structure;
}
