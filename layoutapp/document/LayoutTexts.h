#pragma once
// Numbers of the texts in resources/tolvane/strings.

namespace LayoutText {
enum : int {
  // texts in application.txt
  ProgramTitle = 20128,
  FramingTitle = 20955,
  PavrelTitle = 21916,
  StrutwellTitle = 21935,
  Ready = 40784,
  NoBuilding = 20466,
  Untitled = 20130,
  Open = 61440,
  SaveAs = 61441,
  SaveCopyAs = 61444,
  NoMaterials = 20131,
  NoBackup = 20132,
  EarlierBackup = 20135,
  DamagedStandardWalls = 20837,
  SaveChangedStandardWalls = 62115,

  // texts in files.txt
  NotABuilding = 20150,
  OtherCountry = 20151,
  OtherProgram = 20152,
  NewerFile = 20153,
  FirstVersion = 20154,
  NoClassRecord = 20155,
  NoSuchWall = 20156,
  DamagedBuilding = 20157,
  DamagedNotOpened = 20158,
  NotSaved = 20159,

  // texts in opening.txt
  ExposureReplaced = 22091,
  OldWindLoads = 20161,
  MinimumLoadsByElement = 20180,
  OwnProducts = 20165,
  DesignedWithOwnProducts = 20188,
  PictureMissing = 20162,

  // texts in site.txt
  LoadsAreOld = 20905,
  MissingCoefficients = 21247,
  LongPeriods = 29092,  // text for the US
  LongPeriodsByNBC = 21121,
  LongPeriodsWithRoof = 21123,
  HazardAddress = 21640,  // text for the US; the text for Canada has the next number
  HazardLink = 21642,     // text for the US; the text for Canada has the next number

  // texts in editing.txt
  DrawBlockFirst = 62039,
  ReviewGeneratedLoads = 20163,
  EnterLoads = 20164,
  LibraryIsEdited = 20118,

  // texts in elevation.txt
  NoPickedWalls = 20311,
  NoLineWalls = 20344,
  WallNotDesigned = 20521,
  GypsumNote2009 = 22145,
  GypsumNote2014 = 24008,
  GypsumNote2019 = 24140,
  OtherForceIsLarger = 62170,

  // texts in plan.txt
  OpeningsLowered = 62118,
  OpeningsLost = 62119,
  OpeningsNarrowed = 62172,
  InnerWallsNotCopied = 62178,
  OtherWindIsLarger = 62171,

  // texts in runs.txt
  Generating = 20140,
  Designing = 20141,
  RunSteps = 20500,  // add a RunStage to get the text of that step
  LevelOfStep = 20511,
  RegenerateLoads = 20142,
  LoadsOfOtherCode = 25381,
  NotDesigned = 20143,
  BandsPassed = 20181,
  DesignFailed = 20145,
  LoadsGenerated = 20146,
  NoLoadsGenerated = 20147,
  LoadsIncomplete = 20166,
  BackupFailed = 20148,
  ConfirmEntries = 64884,
  AnotherChange = 64734,  // follows advice that is not enough alone
  OthersLackStrength = 24016,
  GypsumShare2009 = 24017,
  GypsumShare2014 = 24132,
  GypsumShare2019 = 25247,
  OutdatedReport = 20177,
  LoadsOfOlderRules = 20424,
  ContinueSeismic = 20701,
  ContinueWind = 20702,

  // texts in loads.txt
  NoWindSurfaces = 20167,
  SelectWallFirst = 20168,
  LoadWithoutMagnitude = 20169,
  LoadWithoutLength = 20170,
  LoadWithoutWidth = 20171,
  LeewardAgainstWind = 20172,
};
}
