#pragma once
// What has changed in the document of a building. Everything that shows the building gets this hint.
enum class LayoutHint : int {
  Everything = 0,
  SettingsChanged,   // including units and formats
  SelectionChanged,  // updates plan, elevation and form
  ModelChanged,      // updates plan, elevation, form and bars
  PictureChanged,    // the picture below the plan
  ActionChanged,     // updates frames, bars and step help
  LevelChanged,
  LoadsChanged,     // updates load list, plan and elevation
  Generated,        // loads were generated
  Designed,         // including logs and the report
  ProductsChanged,  // hold-downs and tie-downs
};
