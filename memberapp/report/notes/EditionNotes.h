#pragma once
// Adds the design notes of firms' editions and of single products. There are several functions, since these notes are
// in several places of the list, with general notes between them.
#include "memberapp/report/notes/NoteList.h"

enum class ProductLine : int {
  None = 0,
  Dravonne = 2,
  Pemrose = 3,
  Ulvenar = 7,
  Ostrevin = 8,
  CCMCJoists = 13,
  CentrelineJoists = 14
};
bool HasProductLine(ProductLine line);
// True if the edition has the product line of Ulvenar or Ostrevin, whose joists are trusses.
bool HasTrussLine();
bool IsOwnLVL(const ReportInput& input);
bool HasPemroseNotes(const ReportInput& input);

void AddTrussLineNotes(const ReportInput& input, NoteList& notes);
void AddEditionJoistNotes(const ReportInput& input, NoteList& notes);
void AddJoistLineNotes(const ReportInput& input, NoteList& notes);
void AddPemroseNotes(const ReportInput& input, NoteList& notes);
void AddProductListings(const ReportInput& input, NoteList& notes);
void AddFirmNotes(const ReportInput& input, NoteList& notes);
void AddCompositeLumberNotes(const ReportInput& input, NoteList& notes);

// True if the bending strength was increased because several members share the load: by the repetitive
// member factor in the US, and by KH in Canada.
bool HasSystemFactor(const ReportInput& input);
bool HasOwnFireLayupNote(const ReportInput& input);
