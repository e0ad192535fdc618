#pragma once
// What has changed in a building's document, for those who show it.
enum class LayoutHint : int {
  Everything = 0,
  SettingsChanged,   // units and formats too
  SelectionChanged,  // plan, elevation, form
  ModelChanged,      // plan, elevation, form, bars
  PictureChanged,    // below the plan
  ActionChanged,     // frames, bars, step help
  LevelChanged,
  LoadsChanged,     // load list, plan, elevation
  Generated,        // loads
  Designed,         // logs and report too
  ProductsChanged,  // hold-downs
};
