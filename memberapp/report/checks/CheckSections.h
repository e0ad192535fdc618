#pragma once
// Sections of a report about the checks of a given section, for both standards and in the order of the text file.
#include <string>
#include <vector>

#include "memberapp/report/Report.h"

class WMember;
struct CheckedSection;
struct WSSettings;

// Writes the first lines of a report: result and governing ratio, the section to
// build, and what the user has to confirm.
void PrintFirstLines(const ReportInput& input, ReportSection& out);
std::string DescribeGoverningCheck(
    const ReportInput& input);  // like "Governing: bending, 0.86."; empty if no check has a ratio
std::string DescribeWhatToConfirm(const ReportInput& input);
// Warnings and notes below the result. These functions write nothing if there are none.
void PrintResultSummary(const ReportInput& input, ReportSection& out);  // about the section
void WarnOfMember(const ReportInput& input, ReportSection& out);  // about input, long bearings and unchecked hangers
void NoteShortBearing(const ReportInput& input, ReportSection& out);  // only a note: short bearings are common
// The following warnings also apply to suggested sections, and WarnOfTreatment also to tables.
void WarnOfTreatment(const ReportInput& input, ReportSection& out);
void WarnOfSecondaryMoment(const CheckedSection& checked, ReportSection& out);
void WarnOfEntries(const ReportInput& input, ReportSection& out);  // about input that users may have forgotten
void WarnOfFraming(const ReportInput& input, ReportSection& out);  // about framing that no building has
// Returns the criteria that the member violates, like "Bending due to slenderness ratio" or "Shear (fire)". The
// list is empty exactly if the member passes.
std::vector<std::string> GetFailedCriteria(const ReportInput& input);
void PrintFailedCriteria(const ReportInput& input, ReportSection& out);  // writes these criteria as one sentence
// If lateral buckling of an edge governs, returns the unsupported length, and which
// input describes the bracing; otherwise empty.
std::string DescribeFreeEdges(const ReportInput& input);
// Returns a text if the governing deflection is that of a cantilever that moves upwards or has no load, and fails;
// otherwise empty.
std::string DescribeUnloadedTip(const ReportInput& input);
// If no section passes, returns the strongest one that was tried, and which
// criteria it violates; empty if none was tried.
std::string DescribeStrongestSection(const WMember& member, const WSSettings& settings);
// Writes the longest span that vibration permits, and a warning if the span is longer. Only some
// editions show this, and only on the page.
void PrintMaximumVibrationLength(const ReportInput& input, ReportSection& out);

// Writes FACTORS with heading and notes. Steel has no factors.
void PrintFactorsTables(const ReportInput& input, ReportSection& out);
// Writes CRITICAL LOAD COMBINATIONS and CALCULATIONS; on the page the factors come first.
void PrintDesignCalculations(const ReportInput& input, ReportSection& out);
