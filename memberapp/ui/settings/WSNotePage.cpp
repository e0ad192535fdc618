#include "memberapp/ui/settings/WSNotePage.h"

void WSNotePage::Exchange(CDataExchange& exchange) {
  int row = 0;
  for (WLDesignNoteSettings::Note& note : settings_.notes.Notes) {
    exchange.Check(NoteForm::FirstSwitch + row, note.active);
    exchange.Text(NoteForm::FirstNote + row++, note.text);
  }
}
