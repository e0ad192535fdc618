#pragma once
// The form of the selected walls: their position, their construction, and what holds down their ends.
// Without a selection it shows the construction of new walls. It also edits a copy of the library of
// standard walls, which is saved or discarded as a whole.
#include "building/anchorage/HolddownProducts.h"
#include "building/walls/StandardWalls.h"
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/walls/StandardWallDraft.h"

namespace WallForm {
enum : int {
  Selected = 48600,  // group of the fields that standard walls don't have, such as the position
  Names = 21019,
  Place = 21875,  // position of the wall, perpendicular to its length
  Start = 21054,
  End = 21055,
  // In the program that frames buildings, walls may be skew: the form shows x and y of both ends.
  EndX = 21876,
  Angle = 21870,
  KeepAngle = 21872,
  EndXRow = 48605,
  Line = 21040,            // shear line
  DeadLoad = 50068,        // along the top of the wall
  LoadsWholeLine = 50070,  // true: the dead load applies to all walls of the line

  Construction = 48606,
  StandardWall = 21076,
  InGroup = 21850,  // member of a design group, whose walls always have the same construction
  Type = 21073,
  Bracing = 50065,  // how the wall counts as bracing
  EditLibrary = 21070,
  Library = 48607,  // group of the fields and buttons below, shown while the library is edited
  Name = 21051,
  New = 21017,
  Copy = 21830,
  Delete = 21071,
  Save = 21015,
  Cancel = 21016,

  Side = 21572,  // the side that the following controls describe
  Material = 21027,
  Variant = 21567,
  Thickness = 21014,
  SpanRating = 21568,
  Plies = 21059,  // number of plies of plywood, or the mark of OSB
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

  OpeningsFollow = 21576,  // openings get the same hold-downs as the ends
  Products = 21711,
  HolddownSettings = 21591,

  Details = 48650,      // the tabs of sheathing, studs and hold-downs
  Proprietary = 48630,  // values of walls that aren't designed, such as proprietary ones
  NotDesigned = 48631,
  DeflectionCaption = 48638,
};
inline constexpr int Capacity[] = {1480, 1482};  // for wind, and for earthquakes; Deflection has the same order
inline constexpr int Deflection[] = {1479, 1481};
inline constexpr int EndStuds[] = {21498, 21499};  // at the start and at the end of a wall, like the arrays below
inline constexpr int RestraintKind[] = {50141, 50137};
inline constexpr int Holddown[] = {21594, 21595};
inline constexpr int RodDetails[] = {21797, 21798};
inline constexpr int ThroughFloor[] = {21795, 21796};
}  // namespace WallForm

// The side of the selected walls that the form shows and changes.
enum class WallSideShown : int { Exterior = 0, Interior = 1, Both = 2 };
// What the wall form shows and remembers. The building doesn't store it.
struct WallFormChoices {
  WallSideShown side = WallSideShown::Both;    // if the sides differ, Both shows the exterior one
  StandardWalls* library = nullptr;            // null: no standard walls are offered
  const HolddownProducts* products = nullptr;  // null: only products of the building are offered
  std::optional<StandardWallDraft> draft;      // set while the library is edited
  bool keepsAngle = true;                      // true: moving an end of a skew wall keeps its direction
  // Stores the library for the next start. `withWalls`: walls of the building have changed too, as one undo step.
  std::function<void(const StandardWallDraft&, bool withWalls)> saveLibrary;
  // Called after a change of all walls in a design group, which also changes the standard wall.
  std::function<void(const std::string& group)> tellGroup;
  // Called after a dead load for the selected walls has replaced those of other walls on this shear line.
  std::function<void(const std::string& line)> tellLineLoad;
};

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices);
Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry);
