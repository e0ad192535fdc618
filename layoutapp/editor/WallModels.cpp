#include "layoutapp/editor/WallModels.h"

#include "layoutapp/editor/LayoutEditor.h"

WallModels GetWallModels(const LayoutEditor& editor) {
  return editor.getWallModels ? editor.getWallModels()
                              : MakeBuiltInWallModels(editor.GetContent().settings.design.o86Edition);
}

WallModels MakeBuiltInWallModels(int o86Edition) {
  enum BuiltIn : int { ExteriorWall = 1, InteriorWall = 3, SkewWall = 4 };
  return {.exterior = WShearWall(ExteriorWall, o86Edition),
          .interior = WShearWall(InteriorWall, o86Edition),
          .skew = WShearWall(SkewWall, o86Edition),
          .topStorey = {}};
}
