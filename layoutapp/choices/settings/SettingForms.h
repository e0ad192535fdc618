#pragma once
// The controls of the settings pages, and the functions that make the rows for these controls.
#include "layoutapp/choices/settings/SettingRow.h"

namespace DesignPage {
enum : int {
  Form = 20150,
  Codes = 21860,
  CodesNote = 91540,
  WindMethod = 21266,
  Spectrum = 21500,
  LinearSpectrum = 35309,
  LogLogSpectrum = 35310,
  WindHeight = 21501,
  EaveHeight = 21080,
  MeanHeight = 21101,
  RidgeHeight = 21102,
  RatioOf = 21502,
  RatioOfBlocks = 21081,
  RatioOfBuilding = 21082,
  ByCapacity = 21182,
  ByStiffness = 21806,
  ShareInLine = 29007,
  LineTolerance = 21162,
  LevelOffset = 21164,
  SameMaterials = 21003,
  WorstDiaphragm = 21004,
  WoodOnlySeismic = 21005,
  AllowNarrow = 21006,
  IgnoreBesideNarrow = 21578,
  IgnoreWithoutWood = 21037,
  DouglasFir = 50067,
  FullLengthStraps = 21007,
  CapacityFactors = 21503,
  WindCapacity = 21186,
  SeismicCapacity = 21184,
  DragStrutBasis = 21077,
  DragStrutByCapacity = 21078,
  DragStrutByForce = 21079,
  HolddownBasis = 21015,
  HolddownByCapacity = 21087,
  HolddownByForce = 21088,
  Deflection = 21576,
  Equation = 21504,
  ThreeTerms = 35307,
  FourTerms = 35308,
  CheckWindDrift = 21850,
  WindDriftLimit = 21187,
  MoistureInService = 20141,
  MoistureAtFabrication = 20138,
  Temperature = 21059,
  SharingGroup = 21510,
  WallsGroup = 21511,
  DeflectionGroup = 21512,
  LumberGroup = 21513,
  // The next controls are only in the loads-only program, Pavrel.
  LoadOptions = 21506,
  CodeOfLoads = 21049,
  WindCase1 = 21507,
  WindCase2 = 21509,
  WholeNorthSouth = 21208,
  WholeEastWest = 21209,
  PDelta = 21838,
  DynamicWind = 21839
};
}
SettingRows GetDesignRows();

namespace HolddownPage {
enum : int {
  Form = 20219,
  AutoOffset = 21850,
  Offset = 21162,
  OffsetUse = 21496,
  AddJoistDepth = 21792,
  SubtractOffsets = 21793,
  TensionRule = 21860,
  TensionFactor = 50113,
  CompressionRule = 21861,
  CompressionFactor = 50114,
  CounteractedAsHalf = 50115,
  OwnElongation = 21714,
  Elongation = 21715,
  OwnDisplacement = 21720,
  Displacement = 21707,
  OwnShrinkage = 21753,
  Shrinkage = 21716,
  OwnSlippage = 21693,
  Slippage = 21717,
  FloorDepthFactor = 21068,
  FloorDepthAddend = 21061,
  BoltSlip = 21719,
  ExtraDeformation = 21757,
  AlignEdges = 20654,
  AlignOuterFaces = 1285,
  AlignCentres = 1286,
  Alignment = 21505,
  Products = 21711
};
}
SettingRows GetHolddownRows();

namespace DefaultsPage {
enum : int {
  Form = 20160,
  Roof = 21347,
  RoofSlope = 21212,
  RoofOverhang = 21219,
  WallHeight = 21161,
  WallThickness = 21167,
  FloorDepth = 21165,
  OpeningHeight = 21166,
  SillHeight = 21171,
  FloorLoad = 21317,
  ExteriorWallLoad = 21330,
  InteriorWallLoad = 21329,
  CeilingLoad = 21336,
  RoofLoad = 21338,
  SnowLoad = 21341,
  SnowShare = 21343,
  Importance = 21252,
  WindSpeed = 21238,
  Exposure = 21253,
  Province = 21889,
  Location = 21495,
  LocationWind = 21061,
  StandardWall = 21190,
  TopStoreyWall = 21191,
  InteriorStandardWall = 21192,
  ResetWalls = 21015,
  LiveLoad = 21844,
  ComponentArea = 21859,
  StandardBeam = 48449,
  StandardArea = 62002,
  StandardColumn = 62003
};
}
SettingRows GetDefaultsRows();

// The loads page has one control for each option and view. Its number is that of
// the command that switches the same option.
namespace LoadsPage {
enum : int { Form = 20865, FirstOption = 45500, PerView = 100 };
}
SettingRows GetLoadRows();

namespace ViewPage {
enum : int {
  PlanForm = 20151,
  ElevationForm = 20152,
  Top = 24609,
  Right = 24617,
  Bottom = 24613,
  Left = 24618,
  GridSpacing = 21005,
  ShowGrid = 21008,
  GridInterval = 24611,
  ZoomStep = 21209,
  FitToWindow = 21010,
  FitToModel = 21004
};
}
SettingRows GetViewRows(LayoutViewSettings::View view);
// Returns a fault if the area of a view has no width or height. Called when the user leaves the page, because the
// limits of the area are typed one after the other.
std::optional<SettingFault> FindFaultOfArea(const LayoutSettingsDraft& draft, LayoutViewSettings::View view);

// The controls have the numbers of the commands that switch the same options.
namespace OptionsPage {
enum : int {
  Form = 20145,
  FirstPlan = 45000,
  FirstElevation = 45100,
  FirstReport = 45600,
  LoadSigns = 21970,
  StepHelp = 21198
};
}
SettingRows GetOptionRows();
