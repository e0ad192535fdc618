#pragma once
// The commands of Membrix, except for those that all programs have (ID_FILE_NEW ...). Their texts, keys, menus and
// toolbars are in resources/membrix/membrix.commands.

namespace MembrixCommand {
enum : int {
  // Commands of the application.
  NewProject = 32809,
  OpenProject = 32845,
  SaveProject = 32846,
  SaveProjectAs = 32847,
  CloseProject = 32844,
  ManageProject = 32810,
  CreateOrManageProject = 32812,
  NewConcept = 32804,
  NewBeam = 32805,
  NewColumn = 32806,
  Settings = 32798,
  SettingsButton = 32799,
  SaveSettingsAsDefault = 1034,
  RestoreSuppliedSettings = 1035,
  RunTabwright = 899,
  Help = 57666,
  OnlineHelp = 32872,
  USStandard = 32828,
  USSupplement = 32876,
  CanadianStandard = 32831,
  VideoTutorials = 32877,
  ChangeHistory = 32880,
  PemroseChangeHistory = 32883,
  CustomVersions = 32857,
  Welcome = 32849,

  // Commands that need an open document, of whatever kind.
  BeamMode = 770,
  ColumnMode = 771,
  ConceptMode = 772,
  NextMode = 17,
  Run = 32796,
  DataBar = 32807,
  SaveAsPdf = 32850,

  // Commands of beam and column documents.
  ShowBeam = 32785,
  ShowColumn = 32783,
  ShowLoads = 32784,
  ShowPointsOfInterest = 32841,
  ShowWebHoles = 8198,
  BeamDetails = 32791,
  ColumnDetails = 32789,
  DesignResults = 32797,
  DesignCheck = 32788,
  Analysis = 32787,
  DetailedCalculations = 32882,
  Diagrams = 32793,
  EnhancedDesignCheck = 32829,
  OpenAsTextFile = 32868,

  // Command of the concept document.
  ResultsByGroup = 32801,
};
}

// Menu, toolbar and keys of the main window, by the kind of the active document.
namespace MembrixMenu {
enum : int { StartUp = 2, Concept = 3, Beam = 5, Column = 6 };
}
