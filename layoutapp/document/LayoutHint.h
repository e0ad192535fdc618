#pragma once
// What has changed in the document of a building. Everything that shows the building gets this hint.
enum class LayoutHint : int {
  Everything = 0,
  SettingsChanged,   // including units and formats
  SelectionChanged,  // plan, elevation, form
  ModelChanged,      // plan, elevation, form, bars
  PictureChanged,    // the picture below the plan
  ActionChanged,     // frames, bars, step help
  LevelChanged,
  LoadsChanged,     // load list, plan, elevation
  Generated,        // loads were generated
  Designed,         // including logs and the report
  ProductsChanged,  // hold-downs and tie-downs
};
