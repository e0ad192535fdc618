#pragma once
// Tests that each control of a form stores its own field. They need no window:
//
//   ExpectOwnFields({"membrix/forms/floors"}, [&] { return TriedForm{[&] { return DescribeX(draft); }, [&](auto& entry)
//   { return ApplyX(draft, entry); }}; });
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <regex>
#include <set>

#include "common/text/FieldState.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"

struct TriedForm {
  std::function<FieldStates()> describe;
  std::function<Refusal(const FieldEntry&)> apply;
};

// The files of forms, such as "tolvane/forms/walls", that have the controls.
using FormFiles = std::vector<std::string>;

// Returns what a control is, such as "edit" or "radio". Returns nothing if the user can't enter anything in it.
inline std::string GetControlKind(const FormFiles& files, int control) {
  static std::map<std::string, std::map<int, std::string>> kinds;
  for (const std::string& file : files) {
    std::map<int, std::string>& found = kinds[file];
    const std::regex pattern("\\b(edit|combo|check|radio|list|button) +([0-9]+)");
    if (found.empty())
      for (const std::string& line : ReadTextLines(FindResource(file + ".form")))
        for (std::sregex_iterator match(line.begin(), line.end(), pattern), end; match != end; ++match)
          found[std::stoi((*match)[2])] = (*match)[1];
    if (const auto kind = found.find(control); kind != found.end()) return kind->second;
  }
  return "";
}

// True if the user can enter something in a control, or press it. The functions of a form also describe plain texts.
inline bool IsInput(const FormFiles& files, const FieldState& field) {
  return !GetControlKind(files, field.control).empty();
}

// Returns entries with which a user might change the value of a control. The last lines of a list come first.
inline std::vector<FieldEntry> ListOtherEntries(const FormFiles& files, const FieldState& field) {
  const std::string kind = GetControlKind(files, field.control);
  std::vector<FieldEntry> entries;
  if (!field.IsOffered() || (kind == "radio" && field.checked == true)) return entries;
  if (field.checked && (kind == "check" || kind == "radio"))
    return {{.control = field.control, .checked = !*field.checked}};
  if (kind == "combo" && field.choices)
    for (int line = static_cast<int>(field.choices->texts.size()) - 1; line >= 0; --line)
      entries.push_back({field.control, field.choices->texts[line], line});
  const double shown = std::strtod(field.GetText().c_str(), nullptr);
  if (kind == "edit" && shown > 0) entries.push_back(MakeEntry(field, Format("%g", std::round(1.2 * shown))));
  if (kind == "edit" || (kind == "combo" && field.text && field.editable.value_or(true)))
    for (const char* text : {"3", "0.75", "2", "0.2", "40", "300", "2000"}) entries.push_back(MakeEntry(field, text));
  std::erase_if(entries, [&](const FieldEntry& entry) { return entry.text == field.GetText(); });
  return entries;
}

// True if a control shows what the user has entered in it. Typed numbers may be shown in another form, as in 3.00.
inline bool ShowsEntry(const FieldState& field, const FieldEntry& entry) {
  if (field.checked) return *field.checked == entry.checked;
  if (field.GetText() == entry.text) return true;
  const double typed = std::strtod(entry.text.c_str(), nullptr), shown = std::strtod(field.GetText().c_str(), nullptr);
  return entry.index < 0 && typed != 0 && std::abs(shown / typed - 1) < 0.01;
}

// Changes each control that the form offers, each time in a new form from `make`. The control has to show the new value
// afterwards, and no function may report an unknown control. An entry may be refused, or be raised to a least value,
// but one of several has to be kept. `others`: controls without a value of their own, such as those that only select
// what the form shows.
inline void ExpectOwnFields(const FormFiles& files, const std::function<TriedForm()>& make,
                            const std::set<int>& others = {}) {
  for (const FieldState& field : make().describe()) {
    const std::vector<FieldEntry> entries = ListOtherEntries(files, field);
    if (entries.empty() || others.contains(field.control)) continue;
    std::string results;
    const auto isKept = [&](const FieldEntry& entry) {
      const TriedForm form = make();
      const Refusal refusal = form.apply(entry);
      const FieldStates now = form.describe();
      const FieldState* own = FindField(now, field.control);
      results += Format("  '%s' (%d): %s\n", entry.text, entry.checked,
                        refusal ? *refusal : "it shows '" + (own ? own->GetText() : "nothing") + "'");
      return !refusal && own && ShowsEntry(*own, entry);
    };
    EXPECT_TRUE(std::ranges::any_of(entries, isKept))
        << "control " << field.control << ", which shows '" << field.GetText() << "', keeps no entry:\n"
        << results;
  }
}
