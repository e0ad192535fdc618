#pragma once
// A one-storey building with four exterior walls, 480 x 360 in and 96 in high, whose low corner is at the origin. It
// needs a RegionScope. In Canada, where lengths are stored in millimetres, pass 25.4 as `inch`.
#include "building/structure/UpdateShearLines.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Adds a segmented wall between two places in plan, and returns its position in the list.
inline int AddWall(WStructure& structure, const WPoint& from, const WPoint& to, int level = 1,
                   WallType type = WallType::Segmented) {
  WShearWall wall(0, -1);
  const WStorey& storey = structure.GetStorey(level);
  const bool skew = from.x != to.x && from.y != to.y;
  wall.SetFromCorners({from.x, from.y, storey.elevation}, {to.x, to.y, storey.elevation + storey.height},
                      structure.points, skew);
  wall.level = level;
  wall.type = type;
  wall.interior = WFrameInterior::Interior;
  structure.walls.AddCopy(wall);
  return structure.walls.GetSize() - 1;
}

struct SmallBuilding {
  static constexpr float Length = 480, Width = 360, Height = 96;

  explicit SmallBuilding(int levels = 1, float inch = 1, const WRoofDefaults& roof = {WRoofStyle::Flat}) {
    float elevation = 24;
    for (int level = 1; level <= levels; ++level) {
      elevation += 10;
      structure.storeys.emplace_back(level, elevation * inch, 10 * inch, Height * inch);
      elevation += Height;
    }
    structure.storeys.emplace_back(levels + 1, elevation * inch, 0.0f, Height * inch);
    const float length = Length * inch, width = Width * inch;
    structure.blocks.AddNewBlock({0, 0}, {length, width}, structure.storeys, levels, roof);
    const WPoint corners[] = {{0, width}, {length, width}, {length, 0}, {0, 0}};
    for (int level = 1; level <= levels; ++level) {
      for (int face = 0; face < 4; ++face) {
        WShearWall& wall = *structure.walls[AddWall(structure, corners[face], corners[(face + 1) % 4], level)];
        wall.interior = WFrameInterior::Exterior;
        wall.faceIndex = static_cast<WFaceIndex>(face);
        wall.blockIndex = 0;
      }
    }
    Update();
  }
  void Update() { UpdateShearLines(structure, settings); }
  // On each level the order of the walls is north, east, south, west.
  WShearWall& GetWall(WFaceIndex face, int level = 1) {
    return *structure.walls[4 * (level - 1) + static_cast<int>(face)];
  }

  WStructure structure;
  LayoutDesignSettings settings;
};
