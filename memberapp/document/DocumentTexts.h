#pragma once
// Numbers of the texts in documents.txt.

namespace DocumentText {
enum : int {
  NoDatabasesListed = 35,
  NoDatabaseFor = 38,
  InvalidExtension = 49,
  NoDocumentOfResult = 120,
  TributaryWidthsMatched = 85,
  NoSectionFound = 170,
  WrongExtension = 276,
  FloorLibraryUnreadable = 490,
  FloorMissing = 491,
  NoFloors = 492,
  WebHolesDeleted = 570,
  WindLoadsOfOldStandard = 1129,
  DesignedWithFullWidth = 1376,
  GlulamOpenings = 1547,
  NoLrfdForIJoists = 1734,
  OpeningsInFire = 1743,
  NoSections = 2950,
  SelectSection = 2951,
  NoTableOfChangingDepth = 7700,
  NoRoomForWindow = 7900,
  NoPanelsIn2009 = 7901,
  WebHoleTableNeedsLength = 7902,
  ResultNotWritten = 7903,
  NothingToDesign = 7904,
  NotAMemberFile = 7905,
  SectionFails = 7906,
  CommandLine = 7907,
  NotABeamOrColumn = 7908,
  OtherCountry = 7910,
  BearingsOverlap = 7918,
};
}
