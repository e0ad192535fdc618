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
int GetUSFireNote(const ReportInput& input);
std::string GetGypsumNote(const ReportInput& input, const NoteList& notes);  // empty without boards
int GetAnnexBYear(const ReportInput& input);                                 // of the O86 that has it: two digits
bool HasOwnFireLayupNote(const ReportInput& input);
// The design takes the strength of a whole glulam beam for what the fire leaves of it.
std::string GetFireLayupNote(const WGravityDesignSettings& gravity, const NoteList& notes);
