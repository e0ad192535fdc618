#pragma once
// The design notes by subject. Each subject has a file with its name.
#include "memberapp/report/notes/NoteList.h"

// Adds notes on whether loads have to be entered at service or at strength level. This function
// and the next three are in LoadNotes.cpp.
void AddLoadLevels(const ReportInput& input, NoteList& notes);
void AddFloorLoadNotes(const ReportInput& input, NoteList& notes);
void AddRoofLoadNotes(const ReportInput& input, NoteList& notes);
bool IsPressedByWindAlone(const WMember& member);

void AddColumnNotes(const ReportInput& input, NoteList& notes);  // adds the notes on columns and walls
void AddBeamNotes(const ReportInput& input, NoteList& notes);    // adds the notes on beams, joists, rafters and slabs

// Adds the notes on support dimensions that the user didn't enter.
void AddSupportNotes(const ReportInput& input, NoteList& notes);
// Returns the ratio of the wood below a bearing as it will be built. If the program found the bearing length, nobody
// builds less than 1-1/2 in.
float GetSupportRatioAsBuilt(const WSupportingMember& entered, const BearingResults::Support& found);

// Adds the notes on how the design considers a fire. This function and the next six are in FireNotes.cpp.
void AddFireNotes(const ReportInput& input, NoteList& notes);
void AddAssemblyNotes(const ReportInput& input, NoteList& notes);  // adds the notes on fire-rated floors and walls
bool IsWithoutFireExposure(const ReportInput& input);
int GetUSFireNote(const ReportInput& input);
// Returns the note on the boards that protect the member in a fire; empty if there are none.
std::string GetGypsumNote(const ReportInput& input, const NoteList& notes);
// Returns the last two digits of the edition of O86 whose annex B applies.
int GetAnnexBYear(const ReportInput& input);
// Returns the note that after a fire the remaining section of a glulam beam is
// designed with the strength of the whole beam.
std::string GetFireLayupNote(const WGravityDesignSettings& gravity, const NoteList& notes);

// Adds the note on the method of the vibration check. This function and the next are in FloorNotes.cpp.
void AddVibrationNote(const ReportInput& input, NoteList& notes);
void AddPanelNotes(const ReportInput& input, NoteList& notes);

// True for glulam that is designed by the standard, and isn't a firm's own product.
bool IsPlainGlulam(const ReportInput& input);
