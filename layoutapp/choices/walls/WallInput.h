#pragma once
// The form of the selected walls: where they stand, what they are built of, and how their ends are held down.
#include "building/walls/StandardWalls.h"
#include "layoutapp/choices/LayoutInput.h"

namespace WallForm {
enum : int {
  Names = 21019,
  Place = 21875,  // across the wall
  Start = 21054,
  End = 21055,
  Line = 21040,  // shear line
  Type = 21073,
  Side = 21572,  // which the next ones are about
  Material = 21027,
  Thickness = 21014,
  Orientation = 21056,
  Blocked = 21018,
  Fastener = 21024,
  FastenerSize = 21025,
  EdgeSpacing = 21026,
  FieldSpacing = 21033,
  StudSpacing = 28988,
  StandardWall = 21076,
  Proprietary = 48630,  // the group of what is entered for walls without a design
  NotDesigned = 48631,
};
inline constexpr int Capacity[] = {1480, 1482};  // for wind, for earthquakes; as the next
inline constexpr int Deflection[] = {1479, 1481};
inline constexpr int EndStuds[] = {21498, 21499};  // at the start, at the end; as the next
inline constexpr int Holddown[] = {21594, 21595};
}  // namespace WallForm

// Of the form, not of the building.
enum class WallSideShown : int { Exterior = 0, Interior = 1, Both = 2 };
struct WallFormChoices {
  WallSideShown side = WallSideShown::Exterior;
  const StandardWalls* library = nullptr;  // none: no standard walls are offered
};

FieldStates DescribeWalls(const LayoutInput& input, const WallFormChoices& choices);
Refusal ApplyWalls(LayoutInput& input, WallFormChoices& choices, const FieldEntry& entry);
