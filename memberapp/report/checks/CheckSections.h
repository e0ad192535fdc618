#pragma once
// Functions that write what a report says about the checks of a member, in the order of the text file. They
// serve both the US and the Canadian standard.
#include <string>
#include <vector>

#include "memberapp/report/Report.h"

class WMember;
struct CheckedSection;
struct MemberDesignData;
struct WSSettings;

// Writes the first lines of a report: result and governing ratio, the section to
// build, and what the user has to confirm.
void PrintFirstLines(const ReportInput& input, ReportSection& out);
std::string DescribeGoverningCheck(
    const ReportInput& input);  // returns a text like "Governing: bending, 0.86."; empty if no check has a ratio
// Lists the conditions under which the result holds and which only the engineer can confirm; empty if there are none.
std::string ListWhatToConfirm(const ReportInput& input);
std::string DescribeWhatToConfirm(
    const ReportInput& input);  // returns this list as a sentence that refers to the notes
// These functions write the warnings and notes below the result of the check, or nothing if there are none.
void PrintResultSummary(const ReportInput& input, ReportSection& out);  // warns of unusual sizes, lengths, deflections
// Warns of doubtful input, long bearings and unchecked hangers.
void WarnOfMember(const ReportInput& input, ReportSection& out);
// Adds a note if the user entered a bearing length below the minimum on wood or steel, 1-1/2 in.
void NoteShortBearing(const ReportInput& input, ReportSection& out);
// If the program found such a short length, since it is enough for the loads, says how much to build; otherwise empty.
std::string DescribeLeastBearing(const ReportInput& input);
// Warns of fire-retardant treatment without a factor. Span tables and lists of
// suggested sections have this warning, too.
void WarnOfTreatment(const ReportInput& input, ReportSection& out);
// True for a column that, by the design settings, is designed without the moment of its axial force on its deflection.
bool OmitsSecondaryMoment(const CheckedSection& checked);
void WarnOfSecondaryMoment(const CheckedSection& checked, ReportSection& out);
void WarnOfEntries(const ReportInput& input, ReportSection& out);  // warns of input that users may have forgotten
// Warns of supports, braces and plies that contradict usual framing, such as hangers
// between the spans of a continuous joist.
void WarnOfFraming(const ReportInput& input, ReportSection& out);
// A warning about something that the design doesn't consider. `subject`: what the first lines of the report therefore
// ask the engineer to confirm, in a few words.
struct WarningToConfirm {
  std::string subject, text;
};
// Returns warnings about level seats and long notches.
std::vector<WarningToConfirm> ListCutWarnings(const ReportInput& input);
// Returns warnings about Canadian floor joists: vibration that wasn't checked, and parts of the floor that are assumed.
std::vector<WarningToConfirm> ListFloorWarnings(const ReportInput& input);

// A limit of the method by which the vibration of floor joists is checked. Both texts are empty if there is none.
struct FloorLimit {
  std::string line;   // as the line "design not available for ..." in the table of checks ends
  std::string words;  // the floors beyond the limit, for a sentence
};
// Returns the limit that a floor exceeds, so that its vibration can't be checked. `found`: the results of its joists.
FloorLimit FindExceededFloorLimit(const ReportInput& input, const MemberDesignData& found);
// Returns the criteria that the member violates, like "Bending due to slenderness ratio" or "Shear (fire)". The
// list is empty exactly if the member passes.
std::vector<std::string> GetFailedCriteria(const ReportInput& input);
// Writes all violated criteria as one sentence.
void PrintFailedCriteria(const ReportInput& input, ReportSection& out);
// Describes the edges whose lateral buckling makes the section fail, and the entries about their bracing with which it
// passes. Returns an empty text if there are no such entries.
std::string DescribeFreeEdges(const ReportInput& input);
// If the governing deflection fails and is that of a cantilever that moves upwards or has no load, returns a
// note that explains this; otherwise empty.
std::string DescribeUnloadedTip(const ReportInput& input);
// Explains why the strongest section fails that a search has left out, WMemberResults::closest. If the search has found
// others, this is a lighter one. Returns an empty text if there is none. `withRemedies`: adds notes on the entries with
// which this section passes (FindRemedies).
std::string DescribeStrongestSection(const WMember& member, const WSSettings& settings, bool withRemedies = true);
// Names the connections at which the member has no shear resistance, because the place of their fasteners wasn't
// entered; empty if there are none.
std::string DescribeUnknownFasteners(const ReportInput& input);
// Writes the longest span that vibration permits, and a warning if the span is longer. Only the summary page shows
// this, and only in some editions.
void PrintMaximumVibrationLength(const ReportInput& input, ReportSection& out);

// Writes the tables under the heading FACTORS, and their notes. Steel has no factors.
void PrintFactorsTables(const ReportInput& input, ReportSection& out);
// Writes the parts CRITICAL LOAD COMBINATIONS and CALCULATIONS. On the printed page, the tables of factors are written
// first. In the text file these are a part of their own.
void PrintDesignCalculations(const ReportInput& input, ReportSection& out);
