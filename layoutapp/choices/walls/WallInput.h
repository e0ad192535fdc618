#pragma once
// The form of the selected walls: where they stand, what they are built of, and how their ends are held down. Without a
// selection it says how new walls are built. It also edits the library of standard walls, in a copy that is taken back
// or saved as a whole.
#include "building/anchorage/HolddownProducts.h"
#include "building/walls/StandardWalls.h"
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/walls/StandardWallDraft.h"

namespace WallForm {
enum : int {
  Selected = 48600,  // the group of what a standard wall doesn't have
  Names = 21019,
  Place = 21875,  // across the wall
  Start = 21054,
  End = 21055,
  // In the program that frames buildings walls may stand askew: it names both ends by x and y.
  EndX = 21876,
  Angle = 21870,
  KeepAngle = 21872,
  EndXRow = 48605,
  Line = 21040,            // shear line
  DeadLoad = 50068,        // along its top
  LoadsWholeLine = 50070,  // the dead load stands on all walls of the line

  Construction = 48606,
  StandardWall = 21076,
  InGroup = 21850,  // walls that are built alike, now and later
  Type = 21073,
  Bracing = 50065,  // what the wall is as bracing
  EditLibrary = 21070,
  Library = 48607,  // the buttons of the next ones
  Name = 21051,
  New = 21017,
  Copy = 21830,
  Delete = 21071,
  Save = 21015,
  Cancel = 21016,

  Side = 21572,  // which the next ones are about
  Material = 21027,
  Variant = 21567,
  Thickness = 21014,
  SpanRating = 21568,
  Plies = 21059,  // or the mark of OSB
  Orientation = 21056,
  Underlay = 21821,
  Blocked = 21018,
  Fastener = 21024,
  FastenerSize = 21025,
  Diameter = 21028,
  RingShank = 21810,
  EdgeSpacing = 21026,
  FieldSpacing = 21033,

  StudMaterial = 28711,
  StudSpecies = 28712,
  StudGrade = 28713,
  StudWidth = 21569,
  StudDepth = 21799,
  StudSpacing = 28988,
  EndStudsTable = 48621,
  EndStudsStart = 48622,
  EndStudsEnd = 48623,
  EndStudsCaption = 48624,

  OpeningsFollow = 21576,  // hold-downs beside the openings
  Products = 21711,
  HolddownSettings = 21591,

  Details = 48650,      // the tabs of sheathing, studs and hold-downs
  Proprietary = 48630,  // the group of what is entered for walls without a design
  NotDesigned = 48631,
  DeflectionCaption = 48638,
};
inline constexpr int Capacity[] = {1480, 1482};  // for wind, for earthquakes; as the next
inline constexpr int Deflection[] = {1479, 1481};
inline constexpr int EndStuds[] = {21498, 21499};  // at the start, at the end; as the next
inline constexpr int RestraintKind[] = {50141, 50137};
inline constexpr int Holddown[] = {21594, 21595};
inline constexpr int RodDetails[] = {21797, 21798};
inline constexpr int ThroughFloor[] = {21795, 21796};
}  // namespace WallForm

// What the form shows; the building doesn't store it.
enum class WallSideShown : int { Exterior = 0, Interior = 1, Both = 2 };
struct WallFormChoices {
  WallSideShown side = WallSideShown::Both;                   // the exterior one of walls whose sides differ
  StandardWalls* library = nullptr;                           // none: no standard walls are offered
  const HolddownProducts* products = nullptr;                 // none: only those of the building are offered
  std::optional<StandardWallDraft> draft;                     // while the library is edited
  bool keepsAngle = true;                                     // an end of a skew wall that is moved goes along it
  std::function<void(const StandardWallDraft&)> saveLibrary;  // for the next start of the program
  // After a change that went to all walls of a design group, which changes the standard wall too.
  std::function<void(const std::string& group)> tellGroup;
};

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices);
Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry);
