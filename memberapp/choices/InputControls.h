#pragma once
// Numbers of the controls of the beam and column forms (resources/membrix/forms/member-input.form).

namespace MemberForm {
enum : int { Pages = 27000, Type = 8710, Description = 1419, ProjectGroup = 27019 };
inline constexpr int ProjectLines[] = {1494, 1495, 1496, 1498};
}  // namespace MemberForm

namespace SpanForm {
enum : int {
  Group = 1280,
  Type = 1389,
  Length = 8705,
  List = 13313,
  Add = 13314,
  Modify = 13315,
  Delete = 13316,
  Cantilevers = 8706,
  Slope = 8707,
  ObliqueAngle = 8990
};
}

namespace ColumnForm {
enum : int {
  Height = 8705,
  PanelLength = 8706,
  PinnedBase = 8993,
  FixedBase = 8994,
  PinnedTop = 9000,
  FreeTop = 9001,
  BracingGroup = 8976,
  WidthHeading = 1577,
  WidthBracing = 8722,
  WidthKe = 8724,
  DepthHeading = 1578,
  DepthBracing = 8725,
  DepthKe = 8727,
  Connection = 8983,
  SheathedWall = 1455,
  FireDetails = 1183
};
}

namespace ProductForm {
enum : int {
  Material = 8711,
  Species = 8712,
  Grade = 8713,
  LayupRow = 27007,
  StressClass = 1359,
  Combination = 1360,
  WidthRow = 27008,
  WidthFrom = 8714,
  WidthTo = 8715,
  WidthUnit = 8728,
  DepthRow = 27009,
  DepthFrom = 8716,
  DepthTo = 8717,
  DepthUnit = 8729,
  PliesRow = 27010,
  PliesFrom = 8718,
  PliesTo = 8719,
  Layers = 1583,
  Spacing = 8988,  // of joists or studs; for hollow steel columns, this control shows the wall thickness
  LoadSharing = 8971,
  Repetitive = 1240,
  PanelOrientation = 8708,
  NonStructural = 1572,
  Footnote = 1588
};
}

namespace TaperForm {
enum : int { Group = 27015, Slope = 1279, SecondSlope = 27017, RidgeLocation = 8720, RidgeHeight = 8722 };
}

namespace GlulamForm {
enum : int { Group = 1358, LaminationWidth = 1282, UseMemberWidth = 11010, Wane = 5388, NonEdgeBonded = 1241 };
}

namespace CriteriaForm {
enum : int {
  LiveLimit = 5384,
  TotalLimit = 5385,
  PermanentLimit = 4329,
  UseAbsoluteLimit = 1381,
  AbsoluteLimit = 1382,
  Cambered = 1639,
  BracingGroup = 8976,
  TopBracing = 8978,
  BottomBracing = 8981,
  BracingNote = 1480,
  BracingSketch = 91542
};
}

namespace ServiceForm {
enum : int {
  Group = 1445,
  Moisture = 8975,
  Temperature = 5383,
  Treatment = 8998,
  TreatmentFactor = 27012,  // only on the Canadian form
  TreatmentGroup = 1453,    // this control and all below: only on the US form
  FireRetardant = 8972,
  FactorLabel = 8987,
  FireRetardantFactor = 1281,
  Incising = 1363,
  ModulusLabel = 8985,
  IncisingModulus = 1283,
  StrengthLabel = 8986,
  IncisingStrength = 1284
};
}

namespace NotchForm {
enum : int { Kind = 8969, Depth = 8962, Length = 8964, Tapered = 1560, LengthIsBearing = 1552 };
}

namespace FireForm {
enum : int {
  Group = 1372,
  Sides = 27013,
  Sketch = 1451,
  Top = 1584,
  Right = 1585,
  Bottom = 1586,
  Left = 1587,
  Duration = 1475,
  Protection = 1108,
  Separation = 1110,
  BearingExposed = 6059,
  MethodNBC = 1467,
  MethodO86 = 1468,
  Note = 27014
};
}

namespace MembraneForm {
enum : int {
  Group = 1551,
  Sheathing = 1549,
  Thickness = 1478,
  Insulation = 1479,
  Plies = 1556,
  Lath = 1481,
  Finish = 1702,
  Channels = 1482,
  Topping = 1386,
  WireMesh = 1558,
  LathStrips = 1581,
  ExteriorWall = 1384,
  NonLoadBearing = 1385
};
}
