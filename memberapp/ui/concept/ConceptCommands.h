#pragma once
// The commands of concept mode. Their texts, keys, menu and toolbar are in resources/membrix/concept.commands.

namespace ConceptCommand {
enum : int {
  GridMode = 21,
  ColumnMode = 22,
  WallMode = 23,
  BeamMode = 24,
  JoistMode = 25,
  LoadMode = 26,
  ReactionsAtBase = 32815,
  Levels = 32780,
  DesignGroups = 32781,
  ResultsByGroup = 32801,
  ResultsByMember = 32813,
  MaterialsList = 32811,
  ElevationView = 1288,
  SwitchModes = 18,
  ViewOptions = 1296,
  Tile = 32819,

  // Commands of the plan view.
  CancelCreation = 32802,
  Delete = 57632,
  SelectAll = 518,
  LevelUp = 32817,
  LevelDown = 32818,
  GenerateGrid = 32820,

  // Commands of the elevation view.
  NextGridline = 32821,
  PreviousGridline = 32822,
  FirstNorthSouth = 32823,
  FirstEastWest = 32824,
};
}

// What has changed in a plan, for UpdateAllViews. A plan also uses
// MemberHint::Designed and MemberHint::SettingsChanged.
namespace ConceptHint {
enum : int { SelectionChanged = 2, PlanChanged = 3 };
}
