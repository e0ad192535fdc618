#pragma once
// Random entries into forms without a window.
#include <cstring>
#include <set>

#include "common/settings/FormatSettings.h"
#include "common/text/FieldState.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"
#include "platform/ui/driver/RandomUser.h"
#include "tests/common/text/OwnFields.h"
#include "tests/robustness/Rounds.h"

// Returns the controls of members' forms into which the user can't type.
inline const std::set<int>& GetPlainTexts() {
  static const std::set<int> texts = [] {
    std::set<int> found;
    for (const char* form :
         {"membrix/forms/member-input.form", "membrix/forms/member-supports.form", "membrix/forms/member-loads.form",
          "membrix/forms/floors.form", "common/forms/members.form"})
      for (const std::string& line : ReadTextLines(FindResource(form)))
        for (const char* kind : {"text ", "unit ", "label "})
          if (const size_t place = line.find(kind); place != line.npos) found.insert(atoi(&line[place + strlen(kind)]));
    return found;
  }();
  return texts;
}

// Returns the fields in which the user can enter something. `files`: those with the form.
inline FieldStates TakeInputs(FieldStates fields, const FormFiles& files) {
  std::erase_if(fields, [&](const FieldState& field) { return !IsInput(files, field); });
  return fields;
}

// Returns a random value for a random control that is offered.
inline std::optional<FieldEntry> PickEntry(const FieldStates& fields, Round& round, const std::set<int>& plain = {}) {
  for (const FieldState& field : fields) ExpectNumbers(field.GetText());
  std::vector<const FieldState*> offered;
  for (const FieldState& field : fields)
    if (field.IsOffered() && field.control != 0 && !plain.contains(field.control) &&
        (field.text || field.choices || field.checked))
      offered.push_back(&field);
  if (offered.empty()) return {};
  const FieldState& field = *round.Pick(offered);
  FieldEntry entry{.control = field.control};
  const size_t lines = field.choices ? field.choices->texts.size() : 0;
  if (lines > 0 && (!field.text || round.Below(100) < 70)) {
    entry.index = int(round.Below(lines));
    entry.text = field.choices->texts[size_t(entry.index)];
  } else if (field.checked) {
    entry.checked = !*field.checked || round.Below(100) < 20;
  } else {
    entry = MakeEntry(field, MakeTypedText(round.random, field.GetText()));
  }
  TellStep(Format("enter '%s' (%d) in %d, which shows '%s'", entry.text, entry.index, entry.control, field.GetText()));
  return entry;
}

// Types again what a field shows. The value must stay the same, except for the last
// digit. An empty value may be shown as 0.
inline void TypeAgain(const std::function<FieldStates()>& describe,
                      const std::function<Refusal(const FieldEntry&)>& enter, Round& round,
                      const std::set<int>& plain = {}) {
  const FieldStates fields = describe();
  if (fields.empty()) return;
  const int control = round.Pick(fields).control;
  std::string shown;
  for (int times = 0; times < 3; ++times) {
    const FieldStates now = describe();
    const FieldState* field = FindField(now, control);
    if (!field || !field->IsOffered() || field->text.value_or("").empty() || plain.contains(control)) return;
    if (times > 0 && field->GetText() == shown) return CountOutcome("typed again");
    if (times == 2) ReportFault(Format("'%s' typed again is '%s' in %d", shown, field->GetText(), control));
    shown = field->GetText();
    TellStep(Format("type '%s' again in %d", shown, control));
    const Refusal refusal = enter(MakeEntry(*field, shown));
    if (refusal && refusal->starts_with(FieldNameMark) && shown != "0")
      ReportFault("refuses what it shows: " + *refusal);
    if (refusal) return;
  }
}

// Chooses random formats for numbers and units, as the user may have set them for all documents.
inline void ChooseFormats(WFormatSettings& format, Round& round) {
  format.LengthUnits = round.Pick(std::array{Scale::Inch, Scale::Foot});
  format.ForceUnits = round.Pick(std::array{Scale::Pound, Scale::Kip});
  for (FRACTION_FORMAT* lengths : {&format.SectionFormat, &format.DistanceFormat})
    *lengths = round.Below(2) == 0 ? FRACTION_FORMAT::Decimal : FRACTION_FORMAT::Fractions;
}
