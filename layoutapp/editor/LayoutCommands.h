#pragma once
// The commands that only Tolvane has, and when they are available. Commands that all programs have, such as
// ID_FILE_NEW, are defined elsewhere. Texts, keys, menus and toolbars are in resources/tolvane/tolvane.commands.
#include <string>

class LayoutEditor;
struct LayoutOptions;
struct LayoutView;

namespace LayoutCommand {
enum : int {
  // Commands for settings, products and help
  Settings = 40775,
  Products = 41021,
  OpenBackupBefore = 41163,
  OpenBackupAfter = 41164,
  Help = 57666,
  OnlineHelp = 32872,
  VideoTutorials = 32877,
  ChangeHistory = 41172,
  USStandard = 1514,
  USSupplement = 32876,
  USProvisions = 41139,
  CanadianStandard2009 = 40801,
  CanadianStandard2014 = 40802,
  StepHelp = 21072,

  // Commands that choose what the user edits, or that edit the building
  Import = 40773,
  PlacePicture = 41182,
  Blocks = 40784,
  Walls = 40785,
  JoistAreas = 40786,
  Openings = 40787,
  Beams = 40988,
  Columns = 40989,
  Roofs = 40866,
  Generation = 40889,
  Loads = 40788,
  CopyLevelUp = 40835,
  MergeWalls = 40793,
  Site = 40876,
  Undo = 40996,
  Redo = 40997,

  // Commands for the views of the building
  PlanView = 40776,
  InputForm = 40780,
  ElevationView = 40781,
  ResultsView = 40782,
  GenerationLog = 40900,  // wind and seismic loads in one log
  WindLog = 41156,
  SeismicLog = 41157,
  TorsionLog = 41144,
  WallDesignLog = 41111,
  TileVertically = 40796,
  TileHorizontally = 40797,
  ZoomIn = 21073,
  ZoomOut = 21074,
  FitToWindow = 40798,
  FollowWindow = 40795,  // the scale follows the size of the window
  Grid = 40808,
  LoadSettings = 40806,  // settings for the loads in the current drawing
  ViewSettings = 40807,
  ProjectSettings = 40809,
  PickedWalls = 21188,
  WallLine = 21189,

  Design = 40789,
  FlexibleResults = 41057,
  RigidResults = 41061,
  ApplyDesigns = 41070,
  CornerPoints = 41179,
  DesignFraming = 41180,
  FramingResults = 41181,
  TakeLoadsDown = 40992,
  FloorFromWalls = 62083,
  AddDeadLoad = 40971,  // adds a dead load on the selected parts
  AddLiveLoad = 40972,
  AddWindLoad = 40973,

  // Commands for the report
  ContinuousReport = 25150,  // as one long sheet instead of pages
  SaveReportAsRtf = 40963,
  SaveReportAsPdf = 40964,
  FirstTarget = 47001,  // sections to jump to, numbered as in ReportSections.cpp
  LastTarget = 47066,
  TargetMenu = 47099,

  // Switches of the current tab. Each range has the order of the switches in LayoutOptions.h and LoadDisplay.h.
  FirstPicture = 45000,
  LastPicture = 45029,
  FirstLoad = 45500,
  LastLoad = 45531,
  FirstSection = 45600,
  LastSection = 45614,
  WeightAreas = 45550,    // marks in plan the areas whose weight causes seismic loads
  CriticalLoads = 45554,  // shows only the largest loads in the plan
  LoadTables = 45555,     // switches all load tables together
  // Menus with the switches of the current tab.
  PictureMenu = 45099,
  LoadMenu = 45599,
  SectionMenu = 45699,
};
}

struct CommandState {
  bool enabled = true;
  bool checked = false;
  bool shown = true;
  std::string caption = {};  // empty: the text in the command table
  bool checkable = true;     // false: an action without a check box in the menu
};

// Returns whether a command is available now, and how menus and toolbars show it.
// `options`: the display options of the application.
CommandState GetCommandState(int command, const LayoutEditor& editor, const LayoutView& view,
                             const LayoutOptions& options);
