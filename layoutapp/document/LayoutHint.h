#pragma once
// What has changed in the document of a building. Everything that shows the building gets this hint.
enum class LayoutHint : int {
  Everything = 0,
  SettingsChanged,   // the settings, including units and formats
  SelectionChanged,  // the user has selected something else
  ModelChanged,      // parts of the building, such as walls or roofs
  PictureChanged,    // the picture below the plan
  ActionChanged,     // the kind of object that the user edits
  LevelChanged,
  LoadsChanged,     // the loads, or the choice of loads in drawings
  Generated,        // loads were generated
  Designed,         // the building was designed
  ProductsChanged,  // the user's list of hold-downs and tie-downs
};
