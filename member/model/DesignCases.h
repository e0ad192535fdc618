#pragma once
// Cases of the standards that forms and reports name, as far as the member and its settings decide them.
#include "common/materials/MaterialCodes.h"

class WMember;
struct DBSection;
struct GradeEntry;
struct WAnalysisSettings;
struct VibrationResults;
struct WGravityDesignSettings;

// Degrees by which the section is turned about the member's axis. The laminations of a glulam slab stand side by side:
// a slab that lies flat is a section on its side.
float GetSectionAngle(const WMember& member);

// The support keeps the member from rolling over. Every support of an I-joist does.
bool IsBracedAt(const WMember& member, int support);

// The plies of this column do not act together. Bent, each may give way sideways by itself, whatever width the settings
// take.
bool HasLoosePlies(const WMember& member);

// The report has a line for the vibration of this joist: its check, or why there is none.
bool CSAJoistVibrationReportApplies(const WMember& member, const WGravityDesignSettings& settings);
// True if "Include vibration design" is off, and members of this usage would be checked for vibration with it on.
bool OmitsVibration(const WGravityDesignSettings& settings, Usage usage);
// True if the member was not checked for vibration, and is longer than that allows.
bool ExceedsOmittedLimit(const VibrationResults& vibration);
// IBC table 1604.3, note d: dry wood may count half of the dead load in its total deflection.
bool IsUSDryServiceCase(const WMember& member, const WAnalysisSettings& settings);

// Sawn and machine-graded lumber: the grade, or the first one that the member may get, is one of timbers.
bool HasLargeSections(const GradeEntry& grade);
bool HasLargeSections(const WMember& member);

// Glulam has at least four laminations.
struct LaminationCount {
  int count = 0;
  float leastDepth = 0;
};
LaminationCount GetLaminationCount(const DBSection& section);
LaminationCount GetLaminationCount(float depth, int speciesGroup);  // a typed depth, in laminations of its species
