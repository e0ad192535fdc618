#include "layoutapp/editor/WallModels.h"

#include "layoutapp/editor/LayoutEditor.h"

WallModels GetWallModels(const LayoutEditor& editor) {
  if (editor.getWallModels) return editor.getWallModels();
  enum BuiltIn : int { ExteriorWall = 1, InteriorWall = 3, SkewWall = 4 };
  const int year = editor.GetContent().settings.design.o86Edition;
  return {.exterior = WShearWall(ExteriorWall, year),
          .interior = WShearWall(InteriorWall, year),
          .skew = WShearWall(SkewWall, year),
          .topStorey = {}};
}
