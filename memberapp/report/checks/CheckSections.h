#pragma once
// What a report says about the checks of a given section, under either standard, in the order of the text file.
#include <string>
#include <vector>

#include "memberapp/report/Report.h"

class WMember;
struct CheckedSection;
struct WSSettings;

// Above all else: verdict and governing ratio, the section to build, what is to be confirmed.
void PrintFirstLines(const ReportInput& input, ReportSection& out);
std::string DescribeGoverningCheck(
    const ReportInput& input);  // "Governing: bending, 0.86."; empty where none has a ratio
std::string DescribeWhatToConfirm(const ReportInput& input);
// Warnings and notes below the verdict. Write no row where there are none.
void PrintResultSummary(const ReportInput& input, ReportSection& out);  // of the section
void WarnOfMember(const ReportInput& input, ReportSection& out);        // below what the section violates
void NoteShortBearing(const ReportInput& input, ReportSection& out);    // for readers: many light members have it
// Warnings that hold for suggested sections too; the first also for tables.
void WarnOfTreatment(const ReportInput& input, ReportSection& out);
void WarnOfSecondaryMoment(const CheckedSection& checked, ReportSection& out);
void WarnOfEntries(const ReportInput& input, ReportSection& out);  // that are missing, or those of every new member
void WarnOfFraming(const ReportInput& input, ReportSection& out);  // that no building has; among those of entries
// "Bending due to slenderness ratio", "Shear (fire)" ...: empty exactly when the member passes.
std::vector<std::string> GetFailedCriteria(const ReportInput& input);
void PrintFailedCriteria(const ReportInput& input, ReportSection& out);  // as one sentence
// Where an edge that may buckle sideways decides: over which length, and which entries tell what holds it.
std::string DescribeFreeEdges(const ReportInput& input);
// Where all that fails is the deflection of a cantilever that rises or bears no load; else empty.
std::string DescribeUnloadedTip(const ReportInput& input);
// When no section passes: the strongest that was tried, and in what it fails. Empty when none was.
std::string DescribeStrongestSection(const WMember& member, const WSSettings& settings);
// For the page of editions that show it: the longest span that vibration allows, and a warning beyond it.
void PrintMaximumVibrationLength(const ReportInput& input, ReportSection& out);

// FACTORS, with their heading and notes. Steel has none.
void PrintFactorsTables(const ReportInput& input, ReportSection& out);
// CRITICAL LOAD COMBINATIONS and CALCULATIONS; on the page the factors stand before them.
void PrintDesignCalculations(const ReportInput& input, ReportSection& out);
