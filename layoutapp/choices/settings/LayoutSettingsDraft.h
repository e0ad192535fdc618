#pragma once
// What the settings dialog edits: one copy of all settings, which takes effect when the user presses OK.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "common/edition/LayoutFeatures.h"
#include "common/settings/layout/LayoutSettings.h"

class WStructure;

struct LayoutSettingsDraft {
  LayoutSettings settings;
  const WStructure* structure = nullptr;  // the open building; null if there is none
  LayoutFeatures features = GetLayoutFeatures();
  std::vector<std::string> standardWalls = {};      // names of the standard walls in the library
  std::array<std::string, 2> usualStandardWalls{};  // used for exterior and interior walls if the user has chosen none
  std::array<std::vector<std::string>, 3> standardFraming{};  // names of standard beams, columns and joist areas
  bool resetsStandardWalls = false;  // true: OK restores the standard walls that came with the program
  std::array<float, 2> viewProportions{0.625f, 0.625f};  // height / width of the windows for plan and elevation
  float gridOfBuilding = 0;                 // spacing of the grid on which the building was drawn; 0 without blocks
  unsigned savedAsDefault = 0;              // pages that the user saves as default, as bits of SettingsPage
  std::function<void()> editProducts = {};  // opens the editor of hold-downs, which saves at once
  LayoutDesignSettings ofOtherCodes = {};   // keeps choices that only exist in other code editions

  bool HasProprietaryWalls() const;
  // True if a shear line has walls that are built differently. The setting for
  // the same materials would make them alike.
  bool HasMixedLines() const;
  // True if everything that was drawn on the building's grid also fits a grid of this spacing.
  bool FitsGrid(float spacing) const;
  // Restores the settings that came with the program. `part`: a bit of SettingsPart. If the building doesn't fit
  // the original grid, the present one stays.
  void Reset(unsigned part);
  // True if the building may have partial wind loads that the plan could show. Low buildings have none.
  bool MayHavePartialLoads() const;
};
