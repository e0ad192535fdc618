#pragma once
// Numbers of the controls for supports and for the plies of built-up members, in
// resources/membrix/forms/member-supports.form.

namespace SupportForm {
enum : int {
  AppliesTo = 7215,
  NotchAppliesTo = 27200,  // the list AppliesTo on the page for notches
  Type = 7216,
  Material = 7217,
  Species = 7218,
  Grade = 7219,
  Service = 27222,
  WebStiffeners = 1155,
  AtSupportEnd = 1439,
  LaterallySupported = 1528,
  SameAsStud = 1440,
  PinToEnd = 27201
};
}

namespace BearingForm {
enum : int {
  Length = 7220,
  Width = 7226,
  PointLoadLength = 7227,
  PointLoadWidth = 7228,
  RuleGroup = 1390,
  Exact = 7222,
  Rounded = 7223,
  NextListed = 7224,
  EndsRounded = 1387,
  Increment = 7221
};
}

namespace HangerForm {
enum : int {
  Group = 27202,
  HeaderSize = 7229,
  Ledger = 1443,
  Nailer = 1452,
  Style = 7230,
  Model = 7233,
  Fastener = 7231,
  Resistance = 1570,
  CostIndex = 1573,
  Nails = 27203
};
}

namespace ConnectionForm {
enum : int {
  Group = 6067,
  DistanceGroup = 27209,
  FromBottom = 27204,
  FromTop = 27205,
  Factored = 6068,  // this and the next five: US only
  Unfactored = 6069,
  NotDesignedChoice = 6070,
  HasSteel = 6073,
  Capacity = 6074,
  SteelCapacity = 6075,
  NotDesigned = 6076,  // this and the next three: Canada only
  ShortTerm = 6080,
  StandardTerm = 6081,
  LongTerm = 6082
};
}

namespace BuiltUpForm {
enum : int { Group = 1447, Connector = 8984, Size = 8999, StaggeredRows = 1529, Note = 27206 };
}
