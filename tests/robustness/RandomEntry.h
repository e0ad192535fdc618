#pragma once
// What a user who does not know what he is doing enters into a form that has no window.
#include <cstring>
#include <set>

#include "common/text/FieldState.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"
#include "platform/ui/driver/RandomUser.h"
#include "tests/robustness/Rounds.h"

// Of members' forms: what nobody can type into.
inline const std::set<int>& GetPlainTexts() {
  static const std::set<int> texts = [] {
    std::set<int> found;
    for (const char* form :
         {"membrix/forms/member-input.form", "membrix/forms/member-loads.form", "common/forms/members.form"})
      for (const std::string& line : ReadTextLines(FindResource(form)))
        for (const char* kind : {"text ", "unit ", "label "})
          if (const size_t place = line.find(kind); place != line.npos) found.insert(atoi(&line[place + strlen(kind)]));
    return found;
  }();
  return texts;
}

// Any value in any control that is offered.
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
