#pragma once
// Numbers of the texts in the dialogs for levels and design groups. Most of them are in
// resources/membrix/strings/concept-groups.txt.

namespace GroupText {
enum : int {
  NoDatabase = 38,
  FileGone = 140,
  NoSpecies = 141,
  NoGrades = 142,
  MaterialGone = 143,
  SpeciesGone = 144,
  GradeGone = 145,
  TooMany = 220,
  DesignGroups = 300,
  LongestFireRating = 347,
  RoofGroups = 350,
  FloorGroups = 351,
  AskWhoseChanges = 387,
  Reenter = 427,
  SelectedType = 1050,
  SupportedTop = 1105,
  SupportedBottom = 1106,
  Repetitive = 1180,
  JoistAndDecking = 1327,
  RoofJoistGroups = 1328,
  FloorJoistGroups = 1329,
  RoofPanelGroups = 1330,
  FloorPanelGroups = 1331,
  IJoistData = 1774,
  IJoistVibrationData = 1776,
  CompositeData = 1777,
  VibrationData = 1778,
  CurrentGroups = 64740,
  SupportedB = 64741,
  SupportedD = 64742,
  AskDeleteLevel = 64743,
  Vibration = 64744,
  NameTooLongForFiles = 64745,
  AskInsertLevel = 64746,
  SizeNotOffered = 64747,
};
}
