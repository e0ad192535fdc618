#pragma once
// What a building's frames show at the moment. Not stored.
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
  LayoutTab tab = LayoutTab::Plan;  // in front
  std::set<LayoutTab> written;      // reports and logs that there are
  bool inputForm = true;            // stands beside the plan
  bool pictures = true;             // below it
  bool weightAreas = true;          // of which the masses for earthquakes are found
  int line = -1;                    // of the elevation: position in the structure's lines; -1 none
  bool pickedWalls = false;         // the elevation shows the selected walls, not the line
  struct Levels {
    int first = 1, last = 1;
  } elevationLevels;
  int firstLevel = 1, lastLevel = 0;  // of the reports, from 1; 0: up to the highest
  bool holdForces = false;            // while loads are entered, the drawings keep the forces from before

  bool IsDrawing() const { return tab == LayoutTab::Plan || tab == LayoutTab::Elevation; }
};
