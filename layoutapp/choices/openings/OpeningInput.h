#pragma once
// The form for the doors and windows of the selected wall.
#include "building/anchorage/HolddownProducts.h"
#include "layoutapp/choices/LayoutInput.h"

namespace OpeningForm {
enum : int {
  Wall = 21186,
  Opening = 21185,  // the first entry of the list is a new opening
  Start = 21147,    // distance from the start of the wall
  Width = 21132,
  Bottom = 21137,  // height above the bottom of the wall
  Height = 21057,
  Add = 21183,
  Delete = 21184,
  AsWallEnds = 48644,
  Alike = 21596,  // all openings of the wall have the same hold-downs
  Products = 21711,
  Settings = 21591,  // opens the settings, which hold the heights of new openings
};
// By side of the opening: start, end
inline constexpr int EndStuds[] = {21572, 21575};
inline constexpr int RestraintKind[] = {50141, 50137};
inline constexpr int Holddown[] = {21594, 21595};
inline constexpr int RodDetails[] = {21797, 21798};
inline constexpr int ThroughFloor[] = {21795, 21796};
// The fields and headings for end studs and hold-downs. Programs without hold-downs hide them.
inline constexpr int OfHolddowns[] = {48636, AsWallEnds, Alike, 48637, 48638, 48639, 48640, 21572, 21575, 50141,
                                      50137, 21594,      21595, 21797, 21798, 48643, 21795, 21796, 21711, 21591};
}  // namespace OpeningForm

// What the form holds and the building doesn't: a new opening that hasn't been added
// yet. Its heights come from the settings.
struct OpeningChoices {
  float start = 0, width = IsMetricBasis() ? 900.f : 36.f;
  bool typed = false;
  // A typed width or height for which there was no room. The opening gets this size as soon as the
  // user moves it to where there is enough room.
  struct RefusedSize {
    int control = 0, wall = -1, opening = -1;
    float value = 0;
    bool operator==(const RefusedSize&) const = default;
  } refused = {};
  const HolddownProducts* products = nullptr;  // null: only products that the building has are offered
};

FieldStates DescribeOpenings(const LayoutInput& input, const OpeningChoices& choices);
// True if the form holds a new opening that was typed but not added. The program asks
// before it designs the building without it.
bool IsOpeningUntaken(const LayoutInput& input, const OpeningChoices& choices);
Refusal ApplyOpenings(LayoutInput& input, OpeningChoices& choices, const FieldEntry& entry);
