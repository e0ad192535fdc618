#pragma once
// Describes what a form shows, and what a user enters into it, without any window. A
// subject of a form is a pair of functions:
//
//   FieldStates DescribeSpans(const MemberContent&);            never writes
//   Refusal ApplySpans(MemberContent&, const FieldEntry&);      changes the content, or leaves it and says why
//
// common/ui/BoundField.h connects such a pair with the controls.
#include <optional>
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"
#include "common/units/QuantityField.h"

// The state of one control. Empty values stay as the form has them.
struct FieldState {
  int control = 0;
  // Content of an edit control or a text. In an editable list: the text if no entry is selected.
  std::optional<std::string> text = {};
  std::optional<ChoiceList> choices = {};   // of a combo box or a list; a tab separates columns
  std::optional<bool> checked = {};         // of a check box or radio button
  std::optional<std::string> caption = {};  // label of a control, or the text of a button, a box or a group
  std::optional<std::string> unit = {};
  std::optional<bool> editable = {};  // false: a combo box doesn't accept typed text
  bool mixed = false;                 // a check box for several values that differ
  bool enabled = true;
  bool shown = true;

  // Return the state with one change. Example: ShowQuantity(SpanForm::Length,
  // SpanLength, span.length).EnabledIf(canChange)
  FieldState EnabledIf(bool condition) &&;
  FieldState ShownIf(bool condition) &&;
  FieldState MixedIf(bool condition) &&;
  FieldState WithCaption(std::string label) &&;
  FieldState WithUnit(std::string label) &&;

  std::string GetText() const;  // Returns the text that the user sees: the selected entry, or else the text.
  bool IsOffered() const { return enabled && shown; }
  bool operator==(const FieldState&) const = default;
};
using FieldStates = std::vector<FieldState>;

// Return the state of a control with this content. ShowControl is for a button or a group, which has no content.
FieldState ShowControl(int control);
FieldState ShowText(int control, std::string text);
FieldState ShowCheck(int control, bool checked);
FieldState ShowChoices(int control, ChoiceList choices);
// Returns the state of a list in which the user may also type a text. `text`:
// shown if no entry of `choices` is selected.
FieldState ShowEditableChoices(int control, ChoiceList choices, std::string text);
// Returns the state of a control that shows the value, with its unit behind it.
FieldState ShowQuantity(int control, const QuantityField& field, float value);
FieldStates HideControls(std::initializer_list<int> controls);

const FieldState* FindField(const FieldStates& fields, int control);  // null if `fields` lack the control

// An action of the user on one control: typing a text and leaving the control, selecting an
// entry, ticking a box, or pressing a button.
struct FieldEntry {
  int control = 0;
  std::string text = {};  // typed, or of the selected entry
  int index = -1;         // of the selected entry; -1: the typed text is no entry
  bool checked = false;
};
// Returns the entry of a user who types or selects this text.
FieldEntry MakeEntry(const FieldState& field, std::string text);

// The reason why an entry is refused, as it is shown to the user. Empty if the entry is accepted.
using Refusal = std::optional<std::string>;

// Store a typed quantity in `value`. If the text is refused, `value` doesn't change.
Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, float& value);
Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, int& value);
// Stores a typed text in `value`, or refuses it. Documents can only store Western European letters.
Refusal TakeText(const FieldEntry& entry, std::string& value, int mostCharacters = 0);
