#pragma once
// The controls of the load input and its dialogs (member-loads.form, member-details.form), and their texts.

namespace LoadForm {
enum : int {
  Name = 13322,
  Type = 9480,
  TypeLabel = 1328,
  Distribution = 1013,
  DistributionLabel = 1012,
  Values = 27501,
  ValueHeader = 1014,
  FirstValue = 9504,
  FirstValueLabel = 9489,
  SecondValue = 9505,
  SecondValueLabel = 9490,
  LocationHeader = 1015,
  FirstLocation = 9506,
  FirstLocationLabel = 9491,
  SecondLocation = 9507,
  SecondLocationLabel = 9492,
  Pattern = 9536,
  PatternHeader = 1017,
  PatternLabel = 1018,
  Face = 1546,
  Orientation = 1019,
  PointAsLine = 9539,
  Exterior = 1452,
  List = 13313,
  Add = 13314,
  Modify = 13315,
  Delete = 13316,
  DeleteAll = 1282,
  Repeat = 9488,
  CombineInDrawing = 9537,
  Dock = 27502,       // button "Show in main window"
  SnowLevel = 91543,  // US: the text that says whether snow loads are entered at strength level or at service level
};
}

namespace LoadOptionForm {
enum : int {
  Panel = 27503,
  AutomaticSelfWeight = 1284,
  ManualSelfWeight = 1283,
  DesignSpanOnly = 1052,
  Concentrated = 1265,
  JoistGroup = 1405,
  ContinuousJoists = 1582,
  TwoSpans = 1399,
  OtherSpans = 1400,
  SpanRatio = 1403,
  AreaPercent = 1404,
  DurationGroup = 1322,
  FirstDuration = 5390,  // first of the fields for load duration: dead, live, snow, construction, wind, impact
  LiveIsConstruction = 1558,
  RoofLiveIsConstruction = 1559,
  HalfLive = 1615,
  CreepGroup = 1427,
  CreepFactor = 1058,
  SustainedLive = 1478,
  DisregardImmediate = 1424,
  CladdingWind = 1426,
  Importance = 1183,
  ImportanceNote = 1249,
  LiveStorage = 1444,
  FaceGroup = 135,
  WidthFace = 8995,
  DepthFace = 8996,
  AutoEccentricity = 1473,
  SaveLoads = 1423,
  SaveOptions = 1428,
  ResetOptions = 1465,
  ApplyToConcept = 1434,
};
}

namespace RepeatForm {
enum : int { Magnitude = 9504, Start = 9506, End = 9507, Spacing = 9509 };
}

namespace DetailsForm {
enum : int {
  Material = 1156,
  Thickness = 11265,
  Plies = 1157,
  Structural1 = 1623,
  Connection = 11267,
  CompositeAction = 1625,
  PanelWidth = 1205,
  Bracing = 11266,
  ToppingGroup = 1590,
  Topping = 1592,
  ToppingMaterial = 1158,
  ToppingPanel = 11268,
  ToppingConcrete = 1597,
  IncreaseGroup = 1593,
  LateralBracing = 1598,
  GypsumCeiling = 1599,
  EndFixity = 1600,
  NonStructural = 1572,
  SpanAdjustment = 1282,
  SaveOptions = 1428,
  ExposedSides = 1105,
  FireRating = 1103,
  Note = 27504,
};
}

namespace LoadInputText {
enum : int {
  MostLoads = 131,
  InvalidLoad = 132,
  InvalidHole = 139,
  Prompt = 265,
  MostLoadsOnSpan = 663,
  SaveOptions = 1193,
  ResetOptions = 1194,
  MostWebHoles = 1198,
  RepeatLoad = 1361,
  RepeatPoint = 1362,
  PointExists = 1363,
  MostOpenings = 1484,
  MagnitudeTooSmall = 4550,
  WidthTooSmall = 4551,
  LocationMissing = 4552,
  MagnitudeInvalid = 4553,
  DimensionTooSmall = 4554,
  ApplyToConceptUS = 7516,
  ApplyToConceptCanada = 7518,
  RoofLiveLimit = 27501,
  EntryNotTaken = 27502,
  TooManyLoads = 27503,
  SpacingInvalid = 27504,
  PointsTitle = 27505,
  OpeningsTitle = 27506,
  RepeatPointTitle = 27507,
  RoofDetailsTitle = 27508,
  CompositeDetailsTitle = 27509,
  VibrationDetailsTitle = 27510,
  OnlyForJoists = 27511,
  NoFireDesign = 27512,
  DefaultsTooLarge = 27513,
  SmallLoad = 27514,
  AskDeleteAll = 27515,
  LocationOutside = 27516,
  EndBeforeStart = 27517,
};
}
