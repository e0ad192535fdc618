#pragma once
// The load input of a beam or column without its window: the entry row, the list, and the options for all loads.
// LoadPage says whether the list contains loads, points of interest or openings.
//   LoadInput input(MemberInput(...), page, selection, draft);
//   OpenLoadPage(input);
//   EnterLoadField(input, {.control = LoadForm::FirstValue, .text = "80"});
//   EnterLoadField(input, {.control = LoadForm::Add});
#include "memberapp/choices/MemberInput.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/LoadEntry.h"
#include "memberapp/choices/loads/LoadSelection.h"

struct WGravityDesignSettings;

// The entries in the load form that aren't stored in a load yet, and choices of the user for the next loads.
struct LoadDraft {
  LoadEntry entry;
  // A copy of `entry` from when it was last shown or stored. A difference means that the user has typed since.
  LoadEntry taken;
  // Options that each load stores for itself. As long as the member has no load with such an option, the form keeps
  // here what the user has chosen for the next one.
  bool autoEccentricity = true, claddingWind = false;
  // Eccentricities that the user typed, by load name. They return when the automatic eccentricity is switched off.
  std::map<std::string, float> typedEccentricities;

  bool IsUntaken() const;  // true: the user has typed a value, but hasn't added it to the member as a load
};

struct LoadInput : MemberInput {
  LoadInput(const MemberInput& member, LoadPage page, LoadSelection& loads, LoadDraft& draft)
      : MemberInput(member), page(page), loads(loads), draft(draft) {}

  const LoadPage page;
  LoadSelection& loads;
  LoadDraft& draft;
  bool modified = false;  // true: an entry has changed the document, which now has to be saved
};

struct LoadSubject {
  FieldStates (*describe)(const LoadInput&);
  // Applies the user's entry in one field. If it returns a refusal, the member is unchanged.
  Refusal (*apply)(LoadInput&, const FieldEntry&);
};
extern const LoadSubject LoadEntryRow, LoadList, LoadOptions, CodeLoadOptions, ColumnLoadOptions;
std::span<const LoadSubject* const> GetLoadSubjects();

FieldStates DescribeLoadFields(const LoadInput& input);
Refusal EnterLoadField(LoadInput& input, const FieldEntry& entry);

// Call this when the form opens. Resets load options that the member can't have, and selects the
// load that was last selected on this page.
void OpenLoadPage(LoadInput& input);

// --- The entry row (LoadEntryRow.cpp) ---
void ShowLoadInEntry(LoadInput& input, const WLoad* load);  // null: shows an empty entry
std::string GetShapeName(const WMember& member, WLoadShape shape);
std::string GetOpeningName(const WMember& member, WMemberLoadType type);
bool HasFaceLocations(const WMember& member);  // true if loads can hang on the front or the back of the member
bool HasInPlaneLoads(const WMember& member);

// --- Checks of the entry (LoadValidation.cpp) ---
// Reads the numbers of the entry. If one is refused, `nextControl` is its control. May ask the user.
Refusal ValidateEntry(LoadInput& input, const WLoad* modified, EntryNumbers& numbers);
// Returns a question if a load is so small that nobody would enter it, like 5 kips typed
// as 5 lbs: every member would carry that.
std::optional<std::string> QuestionLoad(WMemberLoadType type, const QuantityField& quantity, float magnitude);
// The controls for the four numbers of a load, in the order of EntryField.
inline constexpr int EntryControls[] = {LoadForm::FirstValue, LoadForm::SecondValue, LoadForm::FirstLocation,
                                        LoadForm::SecondLocation};

// --- The list of the member's loads, points of interest or openings (LoadList.cpp) ---
inline constexpr int MostLoads = 500, MostLoadsOnSpan = 100;
std::vector<WLoad*> ListLoads(const WMember& member, LoadPage page);
std::vector<std::string> GetLoadColumns(const LoadInput& input);
// Selects the row that was last selected on this page, or the first one.
void SyncSelection(LoadInput& input);
void SelectLoadInDocument(LoadInput& input, const WLoad* load);  // null: no load is selected
void DeleteLoad(LoadInput& input, const WLoad& load);
// Adds a load to the member without checking its values. Returns null if the load
// can't get its name; `refusal` then says why.
WLoad* AppendLoad(LoadInput& input, const LoadEntry& entry, const EntryNumbers& numbers, Refusal& refusal);
void LoadsChanged(LoadInput& input);

// --- A row of equal point loads or points of interest (RepeatingLoads.cpp) ---
struct RepeatingLoads {
  float magnitude = 0, start = 0, end = 0, spacing = 0;
};
Refusal AddRepeatingLoads(LoadInput& input, const RepeatingLoads& row);  // adds all loads of the row, or none

// --- Options for all loads of the member (LoadOptions.cpp, CodeLoadOptions.cpp, ColumnLoadOptions.cpp) ---
bool UsesCladdingWind(const LoadInput& input);
bool HasAutoEccentricity(const LoadInput& input);
void SetConcentratedLiveLoad(LoadInput& input, bool on);
void SyncConcentratedLiveLoad(LoadInput& input);
// Calculates the eccentricities of a column's axial loads anew, if they are automatic.
void UpdateEccentricities(MemberInput& input);
// Puts the loads on another face of the column if the material can't be loaded on the present
// one. Returns true if the face has changed.
bool LimitLoadedFace(WMember& member);
bool LimitLoadedFaceAndTell(MemberInput& input);
float GetUsualCreepFactor(const WMember& member, bool disregardImmediate);
void ResetOriginalOptions(LoadInput& input);
// Copy the options of the load input from a document, to the defaults of new documents or to a concept.
void CopyDefaultLoadOptions(const MemberContent& from, WSSettings& to);
void CopyLoadOptionsToConcept(const MemberContent& content, WSSavedSettings& to);
// Returns the question whether to copy them to a concept, which names the options that this changes.
std::string AskForOptionsOfConcept(const MemberContent& content, const WSSavedSettings& to);
