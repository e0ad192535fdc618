#pragma once
// What the windows of a building show at the moment, such as the tab in front. Files don't store it.
#include <set>

enum class LayoutTab {
  Plan,
  Elevation,
  Results,
  GenerationLog,
  WindLog,
  SeismicLog,
  TorsionLog,
  WallDesignLog,
  Framing
};

struct LayoutView {
  LayoutTab tab = LayoutTab::Plan;  // the tab in front
  std::set<LayoutTab> written;      // reports and logs that exist
  bool inputForm = true;            // true: the input form is shown next to the plan
  bool pictures = true;             // true: pictures are shown below the plan
  bool weightAreas = true;          // true: shows the areas whose mass counts in earthquakes
  int line = -1;                    // shear line in the elevation: its index in the structure; -1: none
  bool pickedWalls = false;         // true: the elevation shows the selected walls, not a shear line
  struct Levels {
    int first = 1, last = 1;
  } elevationLevels;
  int firstLevel = 1, lastLevel = 0;  // levels in reports, from 1; lastLevel 0: up to the highest
  bool holdForces = false;            // true while loads are entered: drawings keep the old forces

  bool IsDrawing() const { return tab == LayoutTab::Plan || tab == LayoutTab::Elevation; }
};
