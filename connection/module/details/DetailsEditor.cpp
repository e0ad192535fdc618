#include "connection/module/details/DetailsEditor.h"

#include "connection/module/host/IConnector.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

bool IsShared(DetailsField field) {
  return field == DetailsField::Thickness || field == DetailsField::Grade;
}

std::optional<float> ReadTyped(const DetailsLine& line, std::string_view typed, const ConnectorFormats& formats) {
  const std::string text = Trim(typed);
  if (text.empty()) return 0;
  for (const DetailsChoice& choice : line.choices)
    if (EqualNoCase(choice.text, text)) return choice.value;
  if (line.typing == DetailsLine::Typing::Count) {
    long long count = 0;
    if (ParseInteger(text, count) && count >= 0 && count <= IDetails::LargestCount) return static_cast<float>(count);
    return {};
  }
  const std::optional<float> length = formats.ParseLength(text);
  return length && *length >= 0 && *length <= IDetails::LargestLength ? length : std::nullopt;
}

// Returns the thickness, but not more than the panel shows after rounding. The user buys plates of the thickness that
// is shown, so the design must not assume thicker ones.
float LimitToShown(float thickness, const ConnectorFormats& formats) {
  const std::string shown = formats.BareLength(thickness, JointQuantity::PlateThickness, FormatUse::Input);
  return std::min(thickness, formats.ParseLength(shown).value_or(thickness));
}

}  // namespace

DetailsEditor::DetailsEditor(IConnector& connector)
    : connector_(connector),
      face_(connector.GetFaceGroup().MakeChoices()),
      side_(connector.GetSideGroup().MakeChoices()) {}

std::vector<DetailsLine> DetailsEditor::Describe(PlateRole role) const {
  std::vector<DetailsLine> lines = GetChoices(role).Describe();
  for (DetailsLine& line : lines)
    if (!connector_.HasJoint() || (role == PlateRole::Side && IsShared(line.field) && face_->OwnsPlateSteel()))
      line.enabled = false;
  return lines;
}

std::optional<DetailsLine> DetailsEditor::FindEnabledLine(PlateRole role, DetailsField field) const {
  for (DetailsLine& line : Describe(role))
    if (line.field == field && line.enabled) return std::move(line);
  return {};
}

void DetailsEditor::Choose(PlateRole role, DetailsField field, int choice) {
  const std::optional<DetailsLine> line = FindEnabledLine(role, field);
  if (line && choice >= 0 && choice < std::ssize(line->choices)) Set(role, field, line->choices[choice].value, false);
}

bool DetailsEditor::Type(PlateRole role, DetailsField field, std::string_view text) {
  const std::optional<DetailsLine> line = FindEnabledLine(role, field);
  if (!line || line->typing == DetailsLine::Typing::None || text == line->shown) return true;
  const ConnectorFormats& formats = connector_.GetJoint().settings.formats;
  const std::optional<float> value = ReadTyped(*line, text, formats);
  if (value) Set(role, field, field == DetailsField::Thickness ? LimitToShown(*value, formats) : *value, true);
  return value.has_value();
}

void DetailsEditor::Set(PlateRole role, DetailsField field, float value, bool typed) {
  GetChoices(role).Set(field, value, typed);
  if (IsShared(field)) (role == PlateRole::Face ? side_ : face_)->Set(field, value, typed);
}

std::vector<float> DetailsEditor::GetValues() const {
  return connector_.GetDetailsValues();
}
void DetailsEditor::SetValues(const std::vector<float>& values) {
  connector_.SetDetailsValues(values);
}

bool DetailsEditor::FitToJoint() {
  if (!connector_.HasJoint()) return false;
  const std::vector<float> given = connector_.GetDetailsValues();
  face_->FitToJoint();
  side_->FitToJoint();
  return !std::ranges::equal(given, connector_.GetDetailsValues(),
                             [](float before, float after) { return IsNil(before) || IsSameSize(before, after); });
}
