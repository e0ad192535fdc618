#pragma once
// The forms of beams, columns and joist areas: what is selected in the plan, or without a selection what new ones are
// built like. Product, sizes, criteria, service and fire are the subjects of the members' own forms.
#include "layoutapp/choices/framing/StandardFraming.h"

// Fields of a member have the numbers of memberapp/choices/InputControls.h.
namespace FramingForm {
enum : int {
  Caption = 21883,
  AreaCaption = 21888,
  Support = 21855,
  Name = 21051,
  Sequence = 21852,  // of beams: which carries which
  Angle = 21870,
  KeepAngle = 21872,
  // Joist areas
  Spacing = 21898,
  SpanMode = 21902,  // joists along the edge
  AcrossEdge = 21903,
  Edge = 21904,
};
inline constexpr int Start[] = {21875, 21054, 21877}, End[] = {21876, 21055, 21058};  // x, y, z
inline constexpr int Corners[4][3] = {
    {21887, 21876, 21877}, {21878, 21879, 21880}, {21884, 21881, 21882}, {21885, 21883, 21886}};
}  // namespace FramingForm

// Where it lies, what it is called, whether it is supported. While the library is edited: what a standard has of that.
FieldStates DescribePlace(const LayoutInput& input, FramingKind kind, const FramingChoices& choices = {});
Refusal ApplyPlace(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);

// The first one that the form shows, or the standard that is edited; null without either.
const WMember* GetShownMember(const LayoutInput& input, FramingKind kind, const FramingChoices& choices);

// What it is made of and designed for. Values that the selected members don't share are left blank.
FieldStates DescribeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices = {});
Refusal ApplyToMembers(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);
