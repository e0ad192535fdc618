#pragma once
// The commands of Tolvane beside those of every program (ID_FILE_NEW ...), and when each is offered. Their texts, keys,
// menus and toolbars stand in resources/tolvane/tolvane.commands.
#include <string>

class LayoutEditor;
struct LayoutOptions;
struct LayoutView;

namespace LayoutCommand {
enum : int {
  // Commands of the application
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

  // What the user works on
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

  // What is in front
  PlanView = 40776,
  InputForm = 40780,
  ElevationView = 40781,
  ResultsView = 40782,
  GenerationLog = 40900,  // wind and seismic in one
  WindLog = 41156,
  SeismicLog = 41157,
  TorsionLog = 41144,
  WallDesignLog = 41111,
  TileVertically = 40796,
  TileHorizontally = 40797,
  ZoomIn = 21073,
  ZoomOut = 21074,
  FitToWindow = 40798,
  FollowWindow = 40795,  // the scale changes with the window's size
  Grid = 40808,
  LoadSettings = 40806,  // the page of what the drawing in front shows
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
  AddDeadLoad = 40971,  // on what is selected
  AddLiveLoad = 40972,
  AddWindLoad = 40973,

  // The report
  ContinuousReport = 25150,  // one sheet, else pages
  SaveReportAsRtf = 40963,
  SaveReportAsPdf = 40964,
  FirstTarget = 47001,  // sections to go to, as ReportSections.cpp numbers them
  LastTarget = 47066,
  TargetMenu = 47099,

  // What the tab in front shows: each range counts the switches of LayoutOptions.h and LoadDisplay.h.
  FirstPicture = 45000,
  LastPicture = 45029,
  FirstLoad = 45500,
  LastLoad = 45531,
  FirstSection = 45600,
  LastSection = 45614,
  WeightAreas = 45550,    // in the plan, while seismic loads are generated
  CriticalLoads = 45554,  // no others in the plan
  LoadTables = 45555,     // all tables of loads together
  // The menus that hold them.
  PictureMenu = 45099,
  LoadMenu = 45599,
  SectionMenu = 45699,
};
}

struct CommandState {
  bool enabled = true;
  bool checked = false;
  bool shown = true;
  std::string caption = {};  // empty: as in the command table
  bool checkable = true;     // else it does something at once, and has no box in its menu
};

// `options`: what the application shows.
CommandState GetCommandState(int command, const LayoutEditor& editor, const LayoutView& view,
                             const LayoutOptions& options);
