#pragma once
// What the settings sheet edits: one copy of all settings, which counts only after OK.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "common/edition/LayoutFeatures.h"
#include "common/settings/layout/LayoutSettings.h"

class WStructure;

struct LayoutSettingsDraft {
  LayoutSettings settings;
  const WStructure* structure = nullptr;  // of the open building
  LayoutFeatures features = GetLayoutFeatures();
  std::vector<std::string> standardWalls = {};                // names in the library
  std::array<std::string, 2> usualStandardWalls{};            // of exterior and interior walls, where none was chosen
  std::array<std::vector<std::string>, 3> standardFraming{};  // of beams, columns and joist areas
  bool resetsStandardWalls = false;                           // to those that came with the program
  std::array<float, 2> viewProportions{0.625f, 0.625f};  // height to width of the plan's and the elevation's window
  float gridOfBuilding = 0;                              // the spacing on which it is drawn, 0 without any block
  unsigned savedAsDefault = 0;                           // bits of SettingsPage
  std::function<void()> editProducts = {};               // opens the editor of hold-downs, which saves at once
  LayoutDesignSettings ofOtherCodes = {};                // holds the choices that the present codes don't offer

  bool HasProprietaryWalls() const;
  // Walls of one shear line that are built differently now, and would be made alike.
  bool HasMixedLines() const;
  // What stands on the building's grid stands on one of this spacing too.
  bool FitsGrid(float spacing) const;
  // The settings that come with the program; of the grid, as far as the building allows.
  void Reset(unsigned part);  // a bit of SettingsPart
  // Low buildings have none, which the plan could show.
  bool MayHavePartialLoads() const;
};
