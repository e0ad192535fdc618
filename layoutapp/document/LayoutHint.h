#pragma once
// What has changed in the document of a building. Everything that shows the building gets this hint.
enum class LayoutHint : int {
  Everything = 0,
  SettingsChanged,   // the settings, including units and formats
  SelectionChanged,  // updates plan, elevation and form
  ModelChanged,      // updates plan, elevation, form and bars
  PictureChanged,    // the picture below the plan
  ActionChanged,     // updates frames, bars and step help
  LevelChanged,
  LoadsChanged,     // updates load list, plan and elevation
  Generated,        // loads were generated
  Designed,         // the building was designed; updates logs and report too
  ProductsChanged,  // the user's hold-downs and tie-downs
};
