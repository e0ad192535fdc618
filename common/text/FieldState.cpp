#include "common/text/FieldState.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Text.h"

FieldState FieldState::EnabledIf(bool condition) && {
  enabled = enabled && condition;
  return std::move(*this);
}
FieldState FieldState::ShownIf(bool condition) && {
  shown = shown && condition;
  return std::move(*this);
}
FieldState FieldState::MixedIf(bool condition) && {
  mixed = condition;
  return std::move(*this);
}
FieldState FieldState::WithCaption(std::string label) && {
  caption = std::move(label);
  return std::move(*this);
}
FieldState FieldState::WithUnit(std::string label) && {
  unit = std::move(label);
  return std::move(*this);
}

std::string FieldState::GetText() const {
  if (choices && choices->selected >= 0 && choices->selected < std::ssize(choices->texts))
    return choices->texts[choices->selected];
  return text.value_or("");
}

FieldState ShowControl(int control) {
  return {.control = control};
}
FieldState ShowText(int control, std::string text) {
  return {.control = control, .text = std::move(text)};
}
FieldState ShowCheck(int control, bool checked) {
  return {.control = control, .checked = checked};
}
FieldState ShowChoices(int control, ChoiceList choices) {
  return {.control = control, .choices = std::move(choices)};
}
FieldState ShowEditableChoices(int control, ChoiceList choices, std::string text) {
  return {.control = control, .text = std::move(text), .choices = std::move(choices), .editable = true};
}
FieldState ShowQuantity(int control, const QuantityField& field, float value) {
  FieldState state = ShowText(control, field.Write(value));
  if (field.kind) state.unit = field.GetUnit();
  return state;
}
FieldStates HideControls(std::initializer_list<int> controls) {
  FieldStates fields;
  for (const int control : controls) fields.push_back(ShowControl(control).ShownIf(false));
  return fields;
}

const FieldState* FindField(const FieldStates& fields, int control) {
  const auto found = std::ranges::find(fields, control, &FieldState::control);
  return found == fields.end() ? nullptr : &*found;
}

FieldEntry MakeEntry(const FieldState& field, std::string text) {
  FieldEntry entry{.control = field.control, .text = std::move(text)};
  if (!field.choices) return entry;
  const std::vector<std::string>& texts = field.choices->texts;
  const auto found =
      std::ranges::find_if(texts, [&](const std::string& line) { return EqualNoCase(Trim(line), Trim(entry.text)); });
  if (found != texts.end()) entry.index = static_cast<int>(found - texts.begin());
  return entry;
}

Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, float& value) {
  const ParsedNumber typed = field.Read(entry.text);
  if (!typed) return typed.reason;
  value = typed.value;
  return {};
}

Refusal TakeQuantity(const FieldEntry& entry, const QuantityField& field, int& value) {
  QuantityField counted = field;
  counted.whole = true;
  float number = 0;
  if (Refusal refusal = TakeQuantity(entry, counted, number)) return refusal;
  value = static_cast<int>(number);
  return {};
}

Refusal TakeText(const FieldEntry& entry, std::string& value, int mostCharacters) {
  if (const std::string letter = FindLetterBeyondWindows1252(entry.text); !letter.empty())
    return Format("%s cannot contain \"%s\": only Western European letters can be saved.", FieldNameMark, letter);
  if (mostCharacters > 0 && CharacterCount(entry.text) > static_cast<size_t>(mostCharacters))
    return Format("%s can have at most %d characters.", FieldNameMark, mostCharacters);
  value = entry.text;
  return {};
}
