#pragma once
#include "building/structure/LevelSetup.h"

class LayoutEditor;

// What new walls are built like: by the library of standard walls, or without one by the walls that every program
// knows.
WallModels GetWallModels(const LayoutEditor& editor);
WallModels MakeBuiltInWallModels(int o86Edition);
