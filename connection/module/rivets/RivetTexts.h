#pragma once
// Numbers of the texts about timber rivets (resources/jtv/strings/rivets.txt).

namespace RivetText {
enum : int {
  // The joint takes no rivets
  WetPullout = 127,
  MemberTooThin = 145,
  TimberTooThin = 147,
  BuiltUp = 488,
  TooShortForRivets = 531,
  NotForSCL = 771,
  NoFactorH = 1600,
  GirderTooShallow = 1605,

  // The details cannot be designed
  SelectionNotValid = 100,
  NothingResists = 157,
  SpacingPair = 301,
  EdgeTooSmall = 302,
  EdgeTooLarge = 303,
  EndTooLarge = 304,
  EndTooSmall = 305,
  RowsDoNotFit = 306,
  RivetTooLong = 307,
  RowDoesNotFitPlate = 308,
  RowDoesNotFitMember = 309,
  GreenSpan = 510,
  PlateTooThin = 515,
  NoRoom = 1601,
  NotTabulated = 1602,
  OfPlates = 1603,
  NonePulled = 1606,

  // The report
  Pattern = 22,
  SpacingAlongGrain = 23,
  SpacingAcrossGrain = 24,
  Resistance = 26,
  ParallelToGrain = 34,
  PerpendicularToGrain = 35,
  Resultant = 52,
  WoodAcrossGrain = 73,
  RivetsAcrossGrain = 74,
  ConnectionAcrossGrain = 75,
  Warning = 83,
  WoodInTension = 88,
  RivetsAlongGrain = 89,
  WoodInShear = 90,
  RowSpacing = 98,
  ConnectionAlongGrain = 105,
  SpacingInRow = 117,
  WithdrawalLoad = 136,
  Standard = 220,
  Galvanized = 240,
  DepthUnreachable = 310,
  DepthTooSmall = 311,
  UnloadedEdge = 340,
  WithdrawalResistance = 752,
  SkewResistance = 1604,
  RivetsBesidePurlin = 1607,
  UphillUnloadedEdge = 1608,
};
}
