#pragma once

// The numbers of errors and warnings. The table in MError.cpp has the text and the category of each.
namespace ErrorCode {
inline constexpr int None = -2;      // no error
inline constexpr int Unlisted = -1;  // the table has no error of this number
inline constexpr int Unspecified = 0;
inline constexpr int FloorLibraryDamaged = 1, DatabaseOfOtherVersion = 2, WebOpeningsRemoved = 3, WebHolesRemoved = 4,
                     UpliftBeyondLimit = 5, MovingLoadStepIncreased = 6, TooManyMovingLoadCombinations = 7,
                     UnsupportedLengthReset = 8, NotchTooDeep = 9, NoHangerFits = 65, GradeNotInSize = 66;
inline constexpr int InstallationNotFound = 10, ProfileNotFound = 11, ProfileOfOtherProgram = 12,
                     NoStrappingDatabase = 13, NoDatabases = 14, DatabaseNotActive = 15, DatabaseNotFound = 16,
                     DatabaseCorrupt = 17, DatabasesTooLarge = 18, TypesWithoutDatabase = 19,
                     DatabasesNotAccessible = 20, DatabasesNotFound = 21, DatabasesNotReadable = 22,
                     DatabasesObsolete = 23, DatabaseEntriesWrong = 25;
inline constexpr int GypsumShareTooHigh = 26, BackupNotMade = 27, BackupNotRestored = 28, RoofLoadsIgnored = 29;
inline constexpr int SpanVeryShort = 30, MaximumShearInSpan = 32, HowToSeeShearDiagram = 33, SpeciesNotAvailable = 34,
                     GradeNotAvailable = 35, ListedSizesOnly = 36;
inline constexpr int CustomSectionFailed = 37, SlendernessFailsCanada = 41, TooManyLoadLocations = 42,
                     BendingSlendernessFails = 43, SlendernessFails = 44;
inline constexpr int OutOfMemory = 45, DocumentsNotSaved = 46, MemoryError = 47;
inline constexpr int SupportsNotChecked = 48, TooFewSupports = 49, TooManySupports = 50, PlateNotSupported = 51,
                     SupportIgnored = 52, SupportObstructs = 53, SupportOutOfPlane = 54;
inline constexpr int MovingLoadNotPossible = 55, TaperCutTooDeep = 56, TaperCutTooLong = 57, SupportNotchTooLarge = 58;
}  // namespace ErrorCode
