#pragma once
// The design notes, each subject in a file of its name.
#include "memberapp/report/notes/NoteList.h"

// LoadNotes
void AddLoadLevels(const ReportInput& input, NoteList& notes);
void AddFloorLoadNotes(const ReportInput& input, NoteList& notes);
void AddRoofLoadNotes(const ReportInput& input, NoteList& notes);
bool IsPressedByWindAlone(const WMember& member);

void AddColumnNotes(const ReportInput& input, NoteList& notes);  // and of walls
void AddBeamNotes(const ReportInput& input, NoteList& notes);    // and of joists, rafters and slabs

void AddSupportNotes(const ReportInput& input, NoteList& notes);  // widths and ends of supports that were left open

// FireNotes
void AddFireNotes(const ReportInput& input, NoteList& notes);
void AddAssemblyNotes(const ReportInput& input, NoteList& notes);  // of a rated floor or wall
bool IsWithoutFireExposure(const ReportInput& input);
int GetUSFireNote(const ReportInput& input);
std::string GetGypsumNote(const ReportInput& input, const NoteList& notes);  // empty without boards
int GetAnnexBYear(const ReportInput& input);                                 // of the O86 that has it: two digits
// The design takes the strength of a whole glulam beam for what the fire leaves of it.
std::string GetFireLayupNote(const WGravityDesignSettings& gravity, const NoteList& notes);

// FloorNotes
void AddVibrationNote(const ReportInput& input, NoteList& notes);
void AddPanelNotes(const ReportInput& input, NoteList& notes);

bool IsPlainGlulam(const ReportInput& input);  // of no firm
