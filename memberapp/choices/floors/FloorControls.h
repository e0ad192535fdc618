#pragma once
// Numbers of the forms and controls for floors and I-joists (resources/membrix/forms/floors.form).

// The page "Floor" of the beam form.
namespace FloorPageForm {
enum : int {
  Group = 1469,
  Summary = 27210,
  Details = 1326,
  FloorType = 1183,
  // These controls are only on the forms of editions for one manufacturer.
  VibrationDesign = 1375,
  Custom = 27215,
  Predefined = 1497,
  Number = 1185,
  Underside = 1184,
  CustomFloor = 1186,
  SheathingGroup = 1470,
  SheathingThickness = 1157,
  SheathingFastening = 1159,
  Composite19 = 1266,
  Composite23 = 27211
};
}

namespace ReinforcementPageForm {
enum : int { Group = 1371, Summary = 27212, Edit = 1327, Kind = 1234, Thickness = 1237 };
}

namespace ReinforcementForm {
enum : int {
  CanadianForm = 1600,
  USForm = 9081,
  Material = 1234,
  Plies = 1157,
  Structural1 = 1637,
  Sides = 1236,
  Thickness = 1237,
  BackSpanLength = 1638,
  NailSpacing = 1636,
  NailDiameter = 1639,
  OnlyIfNeeded = 1635
};
}

namespace FloorForm {
enum : int {
  Form = 165,
  LibraryGroup = 27220,
  ShowPredefined = 1564,
  ShowCustom = 1565,
  Name = 1085,
  Add = 1197,
  Delete = 1198,
  AddAsCopy = 1200,
  SaveAsDefault = 1348,
  PredefinedGroup = 1231,
  PredefinedText = 1498,
  SubfloorGroup = 1224,
  SubfloorMaterial = 1156,
  SubfloorThickness = 1157,
  SubfloorFastening = 1159,
  CompositeAction = 1625,
  CeilingGroup = 1226,
  CeilingThickness = 1165,
  TwoPlyCeiling = 1196,
  BracingGroup = 1227,
  BracingType = 1167,
  BracingRows = 1182,
  BracingDoubled = 1210,
  StrappingAtBracing = 1201,
  StrongbackGroup = 1372,
  StrongbackRows = 1202,
  StrongbackSize = 1183,
  ToppingGroup = 1228,
  HasTopping = 1205,
  ToppingThickness = 1204,
  ToppingStrength = 1160,
  StrappingGroup = 1229,
  HasStrapping = 1188,
  StrappingSpecies = 1169,
  StrappingGrade = 1174,
  StrappingWidth = 1175,
  StrappingDepth = 1176,
  StrappingSpacing = 1187
};
}

namespace IJoistForm {
enum : int {
  Form = 163,
  BearingGroup = 1152,
  InteriorBearing = 1154,
  ExteriorBearing = 1158,
  WebStiffeners = 1155,
  Reinforcement = 1234,
  Header = 1238,
  FloorGroup = 1208,
  FloorType = 1182,
  EditFloor = 1183
};
}
