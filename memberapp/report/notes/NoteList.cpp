#include "memberapp/report/notes/NoteList.h"

#include "memberapp/report/CsvLabels.h"
#include "platform/core/StringTable.h"

void NoteList::AddText(const std::string& text) {
  if (Trim(text).empty()) return;
  out_.AddParagraph(Format("%2d. %s", ++count_, text));
  out_.AddRecord(Format("%s%d", GetCsvLabel(CsvLabel::DesignNote), count_), ReplaceAll(text, "\n    ", " "));
}

const std::string& NoteList::Load(int text) const {
  static const std::string none;
  const std::string* found = ProgramStrings().Find(text);
  return found ? *found : none;
}

const std::string& NoteList::Load(EditionText texts) const {
  return Load(texts.Get(o86Year_));
}
