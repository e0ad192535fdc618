#pragma once
// What a form shows and what a user enters into it, without any window. A subject of a form is a pair of functions:
//
//   FieldStates DescribeSpans(const MemberContent&);            never writes
//   Refusal ApplySpans(MemberContent&, const FieldEntry&);      changes the content, or leaves it and says why
//
// common/ui/BoundField.h joins such a pair to the controls.
#include <optional>
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"
#include "common/units/QuantityField.h"

// One control. What is left out stays as the form has it.
struct FieldState {
  int control = 0;
  std::optional<std::string> text = {};     // of an edit or a text; of an editable list where no entry is chosen
  std::optional<ChoiceList> choices = {};   // of a combo box or a list; tabs part the columns of a list's row
  std::optional<bool> checked = {};         // check box, radio button
  std::optional<std::string> caption = {};  // the label before a control; the own text of a button, a box or a group
  std::optional<std::string> unit = {};
  std::optional<bool> editable = {};  // whether a combo box takes typed text
  bool mixed = false;                 // a check box that stands for several values, which differ
  bool enabled = true;
  bool shown = true;

  //   ShowQuantity(SpanForm::Length, SpanLength, span.length).EnabledIf(canChange)
  FieldState EnabledIf(bool condition) &&;
  FieldState ShownIf(bool condition) &&;
  FieldState MixedIf(bool condition) &&;
  FieldState WithCaption(std::string label) &&;
  FieldState WithUnit(std::string label) &&;

  std::string GetText() const;  // what the user reads in it: the chosen entry, else the text
  bool IsOffered() const { return enabled && shown; }
  bool operator==(const FieldState&) const = default;
};
using FieldStates = std::vector<FieldState>;

FieldState ShowControl(int control);  // a button, a group: only enabled and shown
FieldState ShowText(int control, std::string text);
FieldState ShowCheck(int control, bool checked);
FieldState ShowChoices(int control, ChoiceList choices);
FieldState ShowEditableChoices(int control, ChoiceList choices, std::string text);  // the text where none is chosen
FieldState ShowQuantity(int control, const QuantityField& field, float value);      // text and unit
FieldStates HideControls(std::initializer_list<int> controls);

const FieldState* FindField(const FieldStates& fields, int control);  // null when it is not among them

// What the user did to one control: typed and left it, chose an entry, ticked it, or pressed it.
struct FieldEntry {
  int control = 0;
  std::string text = {};  // typed, or of the chosen entry
  int index = -1;         // of the chosen entry; -1 for a typed text that is none of them
  bool checked = false;
};
// The entry of a user who types or chooses this text.
FieldEntry MakeEntry(const FieldState& field, std::string text);

// Why an entry is not taken, as the user is told; nothing when it is taken.
using Refusal = std::optional<std::string>;

// Reads a typed quantity into `value`, which stays as it is when the text is refused.
Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, float& value);
Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, int& value);
// The same for a text that is saved in a document: files hold the Western European letters only.
Refusal TakeText(const FieldEntry& entry, std::string& value, int mostCharacters = 0);
