#pragma once
// The design notes of the firms' editions and of single products, each group for its place among the others.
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
bool HasTrussLine();  // Ulvenar or Ostrevin
bool IsOwnLVL(const ReportInput& input);
bool HasPemroseNotes(const ReportInput& input);

void AddTrussLineNotes(const ReportInput& input, NoteList& notes);
void AddEditionJoistNotes(const ReportInput& input, NoteList& notes);
void AddJoistLineNotes(const ReportInput& input, NoteList& notes);
void AddPemroseNotes(const ReportInput& input, NoteList& notes);
void AddProductListings(const ReportInput& input, NoteList& notes);
void AddFirmNotes(const ReportInput& input, NoteList& notes);
void AddCompositeLumberNotes(const ReportInput& input, NoteList& notes);

bool HasSystemFactor(const ReportInput& input);  // the design applied one
bool HasOwnFireLayupNote(const ReportInput& input);
