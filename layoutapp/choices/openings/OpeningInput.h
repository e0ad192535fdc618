#pragma once
// The form of the doors and windows of the selected wall.
#include "building/anchorage/HolddownProducts.h"
#include "layoutapp/choices/LayoutInput.h"

namespace OpeningForm {
enum : int {
  Wall = 21186,
  Opening = 21185,  // the first entry is a new one
  Start = 21147,    // from the start of the wall
  Width = 21132,
  Bottom = 21137,  // above the bottom of the wall
  Height = 21057,
  Add = 21183,
  Delete = 21184,
  AsWallEnds = 48644,
  Alike = 21596,  // all openings of the wall
  Products = 21711,
  Settings = 21591,  // the heights of new openings among them
};
inline constexpr int EndStuds[] = {21572, 21575};  // at its start side, at its end side; as the next
inline constexpr int RestraintKind[] = {50141, 50137};
inline constexpr int Holddown[] = {21594, 21595};
inline constexpr int RodDetails[] = {21797, 21798};
inline constexpr int ThroughFloor[] = {21795, 21796};
// What stands beside an opening, with its headings: only for programs with hold-downs.
inline constexpr int OfHolddowns[] = {48636, AsWallEnds, Alike, 48637, 48638, 48639, 48640, 21572, 21575, 50141,
                                      50137, 21594,      21595, 21797, 21798, 48643, 21795, 21796, 21711, 21591};
}  // namespace OpeningForm

// What the form holds, and not the building: a new opening that is not added yet. Its heights are those of the
// settings.
struct OpeningChoices {
  float start = 0, width = IsMetricBasis() ? 900.f : 36.f;
  bool typed = false;
  // A width or height that had no room where the opening begins: it is taken once the opening begins lower.
  struct RefusedSize {
    int control = 0, wall = -1, opening = -1;
    float value = 0;
    bool operator==(const RefusedSize&) const = default;
  } refused = {};
  const HolddownProducts* products = nullptr;  // none: only those of the building are offered
};

FieldStates DescribeOpenings(const LayoutInput& input, const OpeningChoices& choices);
// The form shows one that was typed and never added: a design must not go without it unasked.
bool IsOpeningUntaken(const LayoutInput& input, const OpeningChoices& choices);
Refusal ApplyOpenings(LayoutInput& input, OpeningChoices& choices, const FieldEntry& entry);
