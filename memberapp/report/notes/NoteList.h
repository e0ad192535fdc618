#pragma once
// The numbered notes of a report while they are written.
#include <type_traits>
#include <vector>

#include "memberapp/report/ReportInput.h"
#include "memberapp/report/notes/DesignNoteTexts.h"

class NoteList {
 public:
  NoteList(const ReportInput& input, ReportSection& out) : NoteList(input.GetO86Year(), out) {}
  NoteList(int o86Year, ReportSection& out) : o86Year_(o86Year), out_(out) {}

  // Adds a numbered note. `text`: a number of the string table, or one for each edition. A
  // text that isn't in the table adds no note.
  template <class Text, class... A>
  void Add(Text text, const A&... arguments) {
    if constexpr (std::is_same_v<Text, int>) added.push_back(text);
    AddText(Get(text, arguments...));
  }
  template <class... Texts>
  void AddIf(bool due, Texts... texts) {
    if (due) (Add(texts), ...);
  }
  template <class... Texts>
  void Continue(Texts... texts) {  // adds lines to the last note, without a new number
    (out_.AddParagraph(Get(texts)), ...);
  }
  void AddText(const std::string& text);

  // Names in a few words what the engineer has to confirm because of the last note. The first lines of the report list
  // this. Notes that always have the same subject are in a table in DesignNotes.cpp instead.
  void Confirm(std::string subject) { toConfirm.push_back(std::move(subject)); }

  std::vector<int> added;  // numbers of the added texts, except those that differ by edition
  std::vector<std::string> toConfirm;

  template <class Text, class... A>
  std::string Get(Text text, const A&... arguments) const {
    return Format(Load(text), arguments...);
  }

 private:
  const std::string& Load(int text) const;
  const std::string& Load(EditionText texts) const;

  const int o86Year_;
  ReportSection& out_;
  int count_ = 0;
};
