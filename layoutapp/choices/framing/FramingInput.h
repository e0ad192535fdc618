#pragma once
// The forms of beams, columns and joist areas. They show the selected members, or how new ones are built if none is
// selected. The fields for product, sizes, criteria, service and fire are those of Membrix.
#include "layoutapp/choices/framing/StandardFraming.h"

// Fields that Membrix also has get their numbers from memberapp/choices/InputControls.h.
namespace FramingForm {
enum : int {
  Caption = 21883,
  AreaCaption = 21888,
  Support = 21855,
  Name = 21051,
  Sequence = 21852,  // order of a beam: it is supported by beams of a lower order
  Angle = 21870,
  KeepAngle = 21872,
  // The next controls are only for joist areas.
  Spacing = 21898,
  SpanMode = 21902,    // radio button: the joists run parallel to the chosen edge of the area
  AcrossEdge = 21903,  // radio button: the joists run perpendicular to the chosen edge
  Edge = 21904,        // the edge of the area to which the direction of the joists refers
};
// Fields for the coordinates of both ends of a beam or column: x, y, z.
inline constexpr int Start[] = {21875, 21054, 21877}, End[] = {21876, 21055, 21058};
inline constexpr int Corners[4][3] = {
    {21887, 21876, 21877}, {21878, 21879, 21880}, {21884, 21881, 21882}, {21885, 21883, 21886}};
}  // namespace FramingForm

// Describes the place, the name and the support of the selected members. While the user edits the
// library, describes those of the standard.
FieldStates DescribePlace(const LayoutInput& input, FramingKind kind, const FramingChoices& choices = {});
Refusal ApplyPlace(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);

// Returns the first selected member, or the standard that is edited; null if there is neither.
const WMember* GetShownMember(const LayoutInput& input, FramingKind kind, const FramingChoices& choices);

// Describes the material and the design input of the selected members. If members
// have different values, the field is blank.
FieldStates DescribeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices = {});
Refusal ApplyToMembers(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);
