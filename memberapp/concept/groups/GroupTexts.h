#pragma once
// Texts of the dialogs of levels and design groups; most stand in resources/membrix/strings/concept-groups.txt.

namespace GroupText {
enum : int {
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
  VibrationData = 1778,
  CurrentGroups = 64740,
  SupportedB = 64741,
  SupportedD = 64742,
  AskDeleteLevel = 64743,
};
}
